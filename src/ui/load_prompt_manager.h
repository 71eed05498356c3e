#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/scene_object.h"
#include "ui/loading_picture.h"

class CMainPlayerInfo;
struct CLoadPrompt;
namespace engine {
class Label;
class Picture;
}  // namespace engine

// Puts up the loading screen when the server sends the player to another scene: a tip, a picture and the panel with
// the bar. Then it takes the old scene down and loads the small scene "Loading", in which CUILoading goes on.
class CLoadPromptManager final : public engine::Component {
    using Object = engine::Ref<engine::SceneObject>;

 public:
    void Start() override;
    void OnDestroy() override;
    // Reads the tables.
    void Initialize();

    // Begins a change of the scene.
    void InitUI(CMainPlayerInfo& UserInfo);
    // The player returns to the login: a change that is under way goes no further. Its panel stays until ClearData.
    void Abandon();
    // The small scene is there, and its loading goes on from here. False when it belongs to a change that was overtaken
    // or abandoned.
    bool HandOver();
    // A change has begun and not yet asked for the small scene.
    bool IsPreparing() const { return m_Stage == Stage::AwaitsPicture || m_Stage == Stage::AwaitsPanel; }
    // The player is on his way out of the scene, or out of the world.
    bool IsLeaving() const { return m_Stage != Stage::HasLeftScene; }
    // Ends the loading screen: the panel and the picture go.
    void ClearData();

    // Shows a line below the bar, or the tip again.
    void SetMessage(const std::string& message);
    void ResetMessage() { SetMessage(m_strContent); }

    // A random tip for this level, and the path of its picture; both are empty while there are no tips.
    void GetLoadPromptInfo(int level, std::string& message, std::string& texture) const;
    std::vector<std::shared_ptr<CLoadPrompt>> GetLoadPrompts(int level) const;

    engine::OrderedMap<int, std::shared_ptr<CLoadPrompt>> LoadPrompts;

 private:
    engine::Routine CheckLoadingTexture(LoadingPicture::Held chosen);
    // Shows the loading panel. Its picture may be missing.
    void ShowPanel(const LoadingPicture::Held& picture);
    void CreateUILoadingFinish(const Object& UIObject);
    engine::Routine Load();
    void ClearOldScene();

    // The picture of the current change.
    LoadingPicture::Held m_Picture;
    engine::Ref<engine::Label> m_LabelMessage;
    engine::Ref<engine::Picture> m_UITexBackground;
    // The tip.
    std::string m_strContent;
    // The picture that stands in for one that can't be had.
    std::string m_strTextureDefaultPath;
    // Where the last change is. A change that has overtaken another one begins anew with its picture.
    enum class Stage { AwaitsPicture, AwaitsPanel, AwaitsLoading, HasLeftScene, IsAbandoned };
    Stage m_Stage = Stage::HasLeftScene;
    engine::Routine m_CoroutineLoadingTexture, m_Load;
};
