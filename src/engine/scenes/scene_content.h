// What a scene file holds, on its way into the run.
#pragma once

#include <deque>
#include <future>
#include <vector>

#include "engine/assets/object_reader.h"
#include "engine/base/json.h"
#include "engine/navigation/navigation_mesh.h"
#include "engine/rendering/render_settings.h"

namespace engine {

class Mesh;
class TriangleMesh;

// Comes in steps, and with the help of threads, so that no frame has to wait for a large scene. Objects that no scene
// takes over go with it.
class SceneContent {
 public:
    // Throws when the file is no scene.
    explicit SceneContent(AssetFile file);
    ~SceneContent();
    SceneContent(const SceneContent&) = delete;

    // Goes on as long as the load queue lets it. False while there is more to do. Throws when the bundle of the file
    // has been closed meanwhile.
    bool GoOn();
    // Whether the threads have come to their end.
    bool IsMeasured() const;

    const std::vector<Ref<SceneObject>>& Roots() const { return m_Reader.Roots(); }
    RenderSettings Settings;

 private:
    bool TakeStep();
    void Prepare();
    void Prepare(const SceneObject& object, std::vector<std::shared_ptr<TriangleMesh>>& shapes);
    bool HandOver();

    const AssetFile m_File;
    const Ref<Bundle> m_Bundle;
    const Json m_Scene;
    ObjectReader m_Reader{m_File};
    bool m_IsRead = false;
    // For the window.
    std::vector<Ref<Mesh>> m_Meshes;
    std::deque<Ref<Texture>> m_Pictures;
    // What the threads work at, until they have done it or the content goes.
    std::future<void> m_Shapes;
    std::stop_source m_Ended;
    std::vector<Ref<NavigationMesh>> m_Grounds;
};

}  // namespace engine
