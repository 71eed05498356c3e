/*
 * Turns the JSON of a scene file into objects and gets ready what they need, in steps that can be
 * spread over frames. GoOn first reads the objects one by one, then searches their trees once for
 * collision shapes, navigation grounds, meshes and pictures, and then gives meshes and pictures to
 * the window one at a time. The shapes are worked out on another thread, and IsMeasured tells when
 * they and the grounds are finished. Steps report their cost to the load queue in bytes, which
 * decides whether another one follows.
 */
#include "engine/scenes/scene_content.h"

#include "engine/assets/bundle.h"
#include "engine/assets/loading.h"
#include "engine/files/file.h"
#include "engine/members/describe.h"
#include "engine/physics/collider.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/texture.h"
#include "engine/window/window.h"

namespace engine {

// An object, a component or a vertex takes about as long as so many bytes of a file.
static constexpr size_t BytesOfAnObject = 1 << 11, BytesOfAVertex = 1 << 6;

SceneContent::SceneContent(AssetFile file)
    : m_File(std::move(file)), m_Bundle(&m_File.From), m_Scene(ParseJson(DecodeText(m_File.Bytes))) {
    if (auto settings = m_Scene.find("render"); settings != m_Scene.end()) {
        AuthoredFile(m_File).ReadFields(ClassOf<RenderSettings>(), &Settings, *settings);
    }
    m_Reader.Begin(m_Scene.at("objects"));
}

SceneContent::~SceneContent() {
    // The future of std::async waits for its thread when it is destroyed. The stop request lets
    // the thread leave after the shape it is at, instead of going through all that remain.
    m_Ended.request_stop();
    for (const Ref<SceneObject>& root : Roots()) {
        if (root && !root->InScene()) DestroyNow(root);
    }
}

bool SceneContent::GoOn() {
    // At least one step is tried in each call, so a load gets ahead even when the queue has little
    // left for this frame.
    do {
        if (!m_Bundle) throw std::runtime_error("its bundle was closed before all of it was read");
        if (!TakeStep()) return true;
    } while (Single<LoadQueue>().MayGoOn());
    return false;
}

bool SceneContent::TakeStep() {
    if (m_Reader.ReadNext()) {
        Single<LoadQueue>().CountBytes(BytesOfAnObject);
        return true;
    }
    // The exchange gives false just once, after the last object: that step prepares, and the later
    // ones hand over.
    if (std::exchange(m_IsRead, true)) return HandOver();
    Prepare();
    return true;
}

// Begins with all that would otherwise hold up the first frame of the scene.
void SceneContent::Prepare() {
    std::vector<std::shared_ptr<TriangleMesh>> shapes;
    for (const Ref<SceneObject>& root : Roots()) Prepare(*root, shapes);
    if (!shapes.empty()) {
        m_Shapes = std::async(std::launch::async, [shapes = std::move(shapes), ended = m_Ended.get_token()] {
            for (size_t i = 0; i < shapes.size() && !ended.stop_requested(); ++i) shapes[i]->Search();
        });
    }
    const auto& window = Single<Window>();
    std::unordered_set<Ref<const Referable>> known;
    m_Pictures.insert(m_Pictures.end(), Settings.Lightmaps.begin(), Settings.Lightmaps.end());
    // Drops pictures that the window doesn't lack and keeps one for each source: sources A, B, A
    // leave A and B. The same set then serves the meshes.
    std::erase_if(m_Pictures,
                  [&](const auto& one) { return !window.Lacks(one) || !known.insert(one->Source()).second; });
    std::erase_if(m_Meshes, [&](const auto& one) { return !window.IsOpen() || !one || !known.insert(one).second; });
}

void SceneContent::Prepare(const SceneObject& object, std::vector<std::shared_ptr<TriangleMesh>>& shapes) {
    // An inactive object ends the search here, so its children are left out too.
    if (!object.Active()) return;
    Single<LoadQueue>().CountBytes(BytesOfAnObject);
    for (const Ref<NavigationMesh>& ground : object.GetAll<NavigationMesh>()) {
        ground->Measure();
        m_Grounds.push_back(ground);
    }
    for (const Ref<MeshCollider>& collider : object.GetAll<MeshCollider>()) {
        if (collider->Triangles()) shapes.push_back(collider->Triangles());
    }
    if (Ref<MeshRenderer> renderer = object.Get<MeshRenderer>()) m_Meshes.push_back(renderer->Mesh);
    if (Ref<SkinnedRenderer> renderer = object.Get<SkinnedRenderer>()) m_Meshes.push_back(renderer->Mesh);
    for (const Ref<Renderer>& renderer : object.GetAll<Renderer>()) {
        for (const Ref<Material>& material : renderer->SharedMaterials()) {
            if (material) m_Pictures.push_back(material->GetTexture("_MainTex"));
        }
    }
    for (const Ref<Transform>& child : object.Placement().Children()) Prepare(child->Host(), shapes);
}

// Gives the window one thing that it will draw. False when there is no more.
bool SceneContent::HandOver() {
    auto& window = Single<Window>();
    auto& queue = Single<LoadQueue>();
    if (!m_Meshes.empty()) {
        Ref<Mesh> mesh = m_Meshes.back();
        m_Meshes.pop_back();
        if (mesh) window.Prepare(mesh);
        queue.CountBytes(mesh ? mesh->Vertices.size() * BytesOfAVertex : 0);
        return true;
    }
    if (m_Pictures.empty()) return false;
    // The pictures are decoded side by side, but not all at once: they would take too much memory.
    constexpr size_t SideBySide = 8;
    for (size_t i = 1; i < std::min(SideBySide, m_Pictures.size()); ++i) {
        if (m_Pictures[i]) m_Pictures[i]->DecodeAhead();
    }
    Ref<Texture> picture = m_Pictures.front();
    // Until the front picture is decoded it stays in the queue, and a whole frame's worth of bytes
    // is counted to end the steps of this frame. When the queue is awaited, the picture goes to
    // the window without this delay.
    if (picture && !picture->DecodeAhead() && !queue.IsAwaited()) {
        // Nothing more in this frame.
        queue.CountBytes(queue.BytesPerFrame);
        return true;
    }
    m_Pictures.pop_front();
    if (picture) window.Prepare(picture);
    queue.CountBytes(picture ? size_t(picture->Width()) * size_t(picture->Height()) * sizeof(Color32) : 0);
    return true;
}

bool SceneContent::IsMeasured() const {
    // A frame that has nothing else to do leaves its core to the threads.
    constexpr std::chrono::milliseconds rest(5);
    // wait_for leaves the future valid, so this can be asked again in every frame. While the
    // shapes aren't ready, the grounds aren't asked at all.
    return (!m_Shapes.valid() || m_Shapes.wait_for(rest) == std::future_status::ready) &&
           std::ranges::all_of(m_Grounds, [&](const auto& ground) { return !ground || ground->IsMeasured(rest); });
}

}  // namespace engine
