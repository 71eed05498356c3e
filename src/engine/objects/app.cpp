#include "engine/objects/app.h"

#include "engine/assets/asset.h"
#include "engine/exposed.h"
#include "engine/log/log.h"
#include "engine/routines/routines.h"
#include "engine/routines/timed_calls.h"
#include "engine/scenes/scene.h"
#include "engine/services.h"

namespace engine {

App* App::s_Current = nullptr;

App& App::Get() {
    if (!s_Current) throw std::logic_error("There is no run: make an engine::App first");
    return *s_Current;
}

App::App() {
    if (s_Current) throw std::logic_error("There is a run already: only one engine::App at a time");
    s_Current = this;
    m_Log = std::make_unique<EngineLog>();
    [[maybe_unused]] static const bool exposed = (ExposeEngine(), true);
    // The first scene holds what survives single loads.
    AddScene("");
    m_ActiveScene = &AddScene("");
    AddServices(*this);
}

App::~App() {
    for (Component* component : std::vector<Component*>(m_Noticed)) {
        if (!component->m_Dismantled) Guarded([&] { component->OnQuit(); });
    }
    m_Quitting = true;
    for (size_t i = m_Scenes.size(); i-- > 0;) {
        auto& roots = m_Scenes[i]->m_Roots;
        while (!roots.empty()) DestroyNow(&roots.front()->Host());
    }
    CleanUp();
    DropSingles();
    m_Assets.clear();
    m_Graveyard.clear();
    s_Current = nullptr;
}

void App::DropSingles() {
    while (!m_SingleOrder.empty()) {
        SingleSlot& slot = m_Singles[size_t(m_SingleOrder.back())];
        m_SingleOrder.pop_back();
        void* instance = slot.Instance;
        slot.Drop(instance);
        slot.Instance = nullptr;
    }
}

int App::NextSingle() {
    static int next = 0;
    return next++;
}

void App::Step(float dt) {
    Clock.Begin(dt);
    for (FrameService* service : m_Services) Guarded([&] { service->OnInput(); });
    RunFixedSteps();
    RunStarts();
    Tick(m_Updates, [](Component& component) { component.Update(); });

    for (FrameService* service : m_Services) Guarded([&] { service->OnCalls(); });
    Single<TimedCalls>().RunDue();
    Single<Routines>().RunDue();

    for (FrameService* service : m_Services) Guarded([&] { service->OnMotion(); });
    for (size_t i = 0; i < m_LateUpdates.size(); ++i) {
        Tick(m_LateUpdates[i], [](Component& component) { component.LateUpdate(); });
    }
    for (FrameService* service : m_Services) Guarded([&] { service->OnDrawing(); });

    Single<Routines>().RunFrameEnd();
    CleanUp();
    if (ChangeScene) Guarded(ChangeScene);
    for (FrameService* service : m_Services) Guarded([&] { service->OnFrameEnd(); });
}

void App::RunFixedSteps() {
    m_FixedTime += double(Clock.Delta());
    // A tenth of a millisecond is lost to rounding sooner or later; it must not cost a step.
    while (m_FixedTime >= double(Clock.FixedDelta) - 1e-5) {
        m_FixedTime = std::max(0.0, m_FixedTime - double(Clock.FixedDelta));
        for (FrameService* service : m_Services) Guarded([&] { service->OnFixedStep(Clock.FixedDelta); });
        Tick(m_FixedUpdates, [](Component& component) { component.FixedUpdate(); });
        Single<Routines>().RunFixedStep();
    }
}

void App::RunStarts() {
    // What is added meanwhile starts in the next frame.
    for (const Ref<Component>& component : std::exchange(m_Starting, {})) {
        if (!component || component->m_Started || !component->m_Running) continue;
        component->m_Started = true;
        Guarded([&] { component->Start(); });
    }
}

template <class Call>
void App::Tick(Ticking& ticking, const Call& call) {
    // New ones join at the end, and the ended ones leave in the clean-up: the index stays good.
    bool started = &ticking != &m_FixedUpdates;
    for (size_t i = 0, count = ticking.List.size(); i < count; ++i) {
        Component& component = *ticking.List[i];
        if (component.m_Running && (component.m_Started || !started)) Guarded([&] { call(component); });
    }
}

void App::Enlist(Component& component) {
    const ComponentClass& kind = *component.m_Class;
    if (kind.Update) m_Updates.List.push_back(&component);
    if (kind.FixedUpdate) m_FixedUpdates.List.push_back(&component);
    if (kind.Notices) m_Noticed.push_back(&component);
    // The physics must look again at what its object touches.
    if (kind.Triggers) component.Placement().Changed();
    if (!kind.LateUpdate) return;
    auto rank = std::find_if(m_LateUpdates.begin(), m_LateUpdates.end(),
                             [&](const Ticking& ticking) { return ticking.LateRank >= kind.LateRank; });
    if (rank == m_LateUpdates.end() || rank->LateRank != kind.LateRank) {
        rank = m_LateUpdates.insert(rank, Ticking{{}, kind.LateRank});
    }
    rank->List.push_back(&component);
}

void App::CleanUp() {
    double now = Clock.PreciseNow();
    std::erase_if(m_DestroyLater, [&](const LaterDestruction& later) {
        if (later.Time > now) return false;
        Destroy(later.Target);
        return true;
    });
    while (!m_DestroyRequests.empty()) {
        for (const Ref<Object>& object : std::exchange(m_DestroyRequests, {})) DestroyNow(object);
    }
    if (m_Graveyard.empty()) return;
    auto gone = [](Component* component) { return component->m_Dismantled; };
    std::erase_if(m_Updates.List, gone);
    std::erase_if(m_FixedUpdates.List, gone);
    std::erase_if(m_Noticed, gone);
    for (Ticking& late : m_LateUpdates) std::erase_if(late.List, gone);
    m_Graveyard.clear();
}

void App::Pause(bool paused) {
    for (size_t i = 0; i < m_Noticed.size(); ++i) {
        Component& component = *m_Noticed[i];
        if (!component.m_Dismantled && component.m_Host->m_ActiveInTree) Guarded([&] { component.OnPause(paused); });
    }
    for (FrameService* service : m_Services) Guarded([&] { service->OnPause(paused); });
}

Scene& App::AddScene(const std::string& name) {
    return *m_Scenes.emplace_back(std::make_unique<Scene>(name));
}

void App::CloseScene(Scene& scene) {
    Scene& surviving = *m_Scenes.front();
    std::vector<Transform*> marked;
    scene.Walk(true, [&](const SceneObject& object) {
        bool inMarked = !marked.empty() && object.Placement().IsChildOf(marked.back());
        if (object.m_Survives && !inMarked) marked.push_back(&object.Placement());
        return false;
    });
    for (Transform* transform : marked) {
        transform->SetParent(nullptr);
        std::erase(transform->Siblings(), transform);
        transform->Host().PlaceAtRoot(surviving);
    }
    while (!scene.m_Roots.empty()) DestroyNow(&scene.m_Roots.front()->Host());
    if (m_ActiveScene == &scene) m_ActiveScene = &surviving;
    std::erase_if(m_Scenes, [&](const auto& one) { return one.get() == &scene; });
}

int App::LayerNumber(std::string_view name) const {
    auto found = std::find(m_Layers.begin(), m_Layers.end(), name);
    return found == m_Layers.end() || name.empty() ? -1 : int(found - m_Layers.begin());
}

std::string App::LayerName(int layer) const {
    return layer >= 0 && size_t(layer) < m_Layers.size() ? m_Layers[size_t(layer)] : "";
}

}  // namespace engine
