// Changes from scene to scene.
//
// A scene file has the suffix ".scene" and is found by its file name, in the open bundles and then in the built-in
// content. It is JSON: {"objects": [...], "render": {...}}, with objects as in templates and the fields of the render
// settings.
#pragma once

#include <memory>
#include <string>

#include "engine/assets/loading.h"
#include "engine/rendering/render_settings.h"

namespace engine {

class SceneContent;

enum class SceneMode {
    Single,    // replaces all open scenes
    Additive,  // comes beside them
};

// A scene on its way. Done once it is there, and also when it can't be had, or when a single load that was
// asked for later has overtaken it.
class SceneLoad final : public PendingLoad {
 public:
    SceneLoad(const std::string& name, SceneMode mode);
    ~SceneLoad() override;
    bool Done() const override { return m_Over; }

    const SceneMode Mode;

 private:
    friend class SceneLoader;
    bool GoOn() override;
    std::unique_ptr<SceneContent> Open() const;

    // In the order of the requests.
    const int m_Number;
    std::unique_ptr<SceneContent> m_Content;
    bool m_Over = false;
};

// Carried out at the end of this frame.
void LoadScene(const std::string& name, SceneMode mode = SceneMode::Single);
// Carried out at the end of the frame in which its content is ready.
std::shared_ptr<SceneLoad> LoadSceneAsync(const std::string& name, SceneMode mode = SceneMode::Single);
// The old scene's name until the change; scenes that come beside it don't count.
const std::string& ActiveSceneName();

// What the file of a loaded scene says, also of one that came beside the others and changed nothing.
const RenderSettings& AuthoredSettings(const std::string& sceneName);

}  // namespace engine
