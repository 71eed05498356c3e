#include "engine/objects/app.h"

#include <sys/resource.h>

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

// Open bundles keep their files open, and a long game has more of them than a process may have at first.
static void AllowManyOpenFiles() {
    rlimit files;
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

App::App() {
    if (s_Current) throw std::logic_error("There is a run already: only one engine::App at a time");
    s_Current = this;
    AllowManyOpenFiles();
    m_Log = std::make_unique<EngineLog>();
    [[maybe_unused]] static const bool exposed = (ExposeEngine(), true);
    // The first scene holds what survives single loads.
    AddScene("");
    m_ActiveScene = &AddScene("");
    AddServices(*this);
}

App::~App() {
    m_Quitting = true;
    Notify([](Component& component) { component.OnQuit(); });
    while (m_Scenes.size() > 1) CloseScene(*m_Scenes.back());
    // Objects that survive scenes go last.
    DestroyRoots(*m_Scenes.front());
    CleanUp();
    DropSingles();
    while (!m_Assets.empty()) DestroyNow(m_Assets.back().get());
    CleanUp();
    s_Current = nullptr;
}

void App::DropSingles() {
    while (!m_SingleOrder.empty()) {
        size_t index = size_t(m_SingleOrder.back());
        m_SingleOrder.pop_back();
        // The destructor may ask for other singles, which moves the slots.
        SingleSlot slot = m_Singles[index];
        slot.Drop(slot.Instance);
        m_Singles[index].Instance = nullptr;
    }
}

int App::NextSingle() {
    static int next = 0;
    return next++;
}

void App::Step(float dt) {
    Clock.Begin(dt);
    // Phase 1: input.
    for (FrameService* service : m_Services) Guarded([&] { service->OnInput(); });
    // Phase 2: physics.
    for (FrameService* service : m_Services) Guarded([&] { service->OnMovement(); });
    RunFixedSteps();
    // Phase 3: update.
    RunStarts();
    Tick(m_Updates, [](Component& component) { component.Update(); });

    // Phase 4: calls.
    m_Log->TellStepsOfWorkers();
    Single<TimedCalls>().BeginPhase();
    for (FrameService* service : m_Services) Guarded([&] { service->OnCalls(); });
    Single<TimedCalls>().RunDue();
    Single<Routines>().RunDue();

    // Phase 5: motion.
    for (FrameService* service : m_Services) Guarded([&] { service->OnMotion(); });
    // Phase 6: late updates.
    for (auto& [rank, components] : m_LateUpdates) {
        Tick(components, [](Component& component) { component.LateUpdate(); });
    }
    // Phase 7: drawing.
    for (FrameService* service : m_Services) Guarded([&] { service->OnDrawing(); });

    // Phase 8: the frame's end.
    Single<Routines>().RunFrameEnd();
    // Phase 9: clean-up.
    CleanUp();
    if (ChangeScene) Guarded(ChangeScene);
    for (FrameService* service : m_Services) Guarded([&] { service->OnFrameEnd(); });
}

void App::RunFixedSteps() {
    m_FixedTime += double(Clock.Delta());
    // A hundredth of a millisecond is lost to rounding sooner or later; it must not cost a step.
    while (m_FixedTime >= double(Clock.FixedDelta) - 1e-5) {
        // Steps of no length would never come to an end.
        Clock.FixedDelta = std::max(0.0001f, Clock.FixedDelta);
        m_FixedTime = std::max(0.0, m_FixedTime - double(Clock.FixedDelta));
        for (FrameService* service : m_Services) Guarded([&] { service->OnFixedStep(Clock.FixedDelta); });
        Tick(m_FixedUpdates, [](Component& component) { component.FixedUpdate(); });
        Single<Routines>().RunFixedStep();
    }
}

static bool IsOlder(const Object* a, const Object* b) {
    return a->InstanceId() < b->InstanceId();
}

void App::RunStarts() {
    if (m_Starting.empty()) return;
    // Components that are added meanwhile start in the next frame.
    std::vector<Ref<Component>> starting = std::exchange(m_Starting, {});
    std::erase(starting, nullptr);
    std::stable_sort(starting.begin(), starting.end(),
                     [](const auto& a, const auto& b) { return IsOlder(a.get(), b.get()); });
    for (const Ref<Component>& component : starting) {
        if (!component || component->m_Started || !component->m_Running) continue;
        component->m_Started = true;
        Guarded([&] { component->Start(); });
    }
}

void App::Ticking::Add(Component& component) {
    InOrder = InOrder && (List.empty() || IsOlder(List.back(), &component));
    List.push_back(&component);
}

template <class Call>
void App::Tick(Ticking& ticking, const Call& call) {
    if (!std::exchange(ticking.InOrder, true)) std::sort(ticking.List.begin(), ticking.List.end(), IsOlder);
    // New components join at the end, and the ended ones leave in the clean-up: the index stays good.
    bool started = &ticking != &m_FixedUpdates;
    for (size_t i = 0, count = ticking.List.size(); i < count; ++i) {
        Component& component = *ticking.List[i];
        if (component.m_Running && (component.m_Started || !started)) Guarded([&] { call(component); });
    }
}

void App::Enlist(Component& component) {
    const ComponentClass& kind = *component.m_Class;
    if (kind.Update) m_Updates.Add(component);
    if (kind.FixedUpdate) m_FixedUpdates.Add(component);
    if (kind.Notices) m_Noticed.push_back(&component);
    // The physics must look again at what the component's object touches.
    if (kind.Triggers) component.Placement().ReportNow();
    if (kind.LateUpdate) m_LateUpdates[kind.LateRank].Add(component);
}

void App::CleanUp() {
    double now = Clock.PreciseNow();
    std::erase_if(m_DestroyLater, [&](const LaterDestruction& later) {
        if (later.Target && later.Time > now) return false;
        Destroy(later.Target);
        return true;
    });
    while (!m_DestroyRequests.empty()) {
        for (const Ref<Object>& object : std::exchange(m_DestroyRequests, {})) DestroyNow(object);
    }
    auto gone = [](Component* component) { return component->m_Dismantled; };
    while (!m_Graveyard.empty()) {
        std::erase_if(m_Updates.List, gone);
        std::erase_if(m_FixedUpdates.List, gone);
        std::erase_if(m_Noticed, gone);
        for (auto& [rank, late] : m_LateUpdates) std::erase_if(late.List, gone);
        // A destructor may destroy others.
        auto dead = std::exchange(m_Graveyard, {});
    }
}

template <class Call>
void App::Notify(const Call& call) {
    for (size_t i = 0, count = m_Noticed.size(); i < count; ++i) {
        Component& component = *m_Noticed[i];
        if (!component.m_Dismantled) Guarded([&] { call(component); });
    }
}

void App::Pause(bool paused) {
    Notify([paused](Component& component) {
        if (component.m_Host->m_ActiveInTree) component.OnPause(paused);
    });
    for (FrameService* service : m_Services) Guarded([&] { service->OnPause(paused); });
}

Scene& App::AddScene(const std::string& name) {
    return *m_Scenes.emplace_back(std::make_unique<Scene>(name));
}

void App::CloseScene(Scene& scene) {
    Scene& surviving = *m_Scenes.front();
    std::vector<Ref<Transform>> marked;
    scene.Walk(true, [&](const SceneObject& object) {
        bool inMarked = !marked.empty() && object.Placement().IsChildOf(marked.back());
        if (object.m_Survives && !inMarked) marked.push_back(&object.Placement());
        return false;
    });
    for (const Ref<Transform>& transform : marked) {
        // At the end of the run nothing wakes up any more.
        if (m_Quitting && !transform->Host().m_ActiveInTree) transform->Host().m_Active = false;
        transform->MoveTo(nullptr, &surviving, Attaching::KeepWorld);
    }
    for (const Ref<Transform>& transform : marked) {
        if (transform) transform->Settle();
    }
    DestroyRoots(scene);
    if (m_ActiveScene == &scene) m_ActiveScene = &surviving;
    std::erase_if(m_Scenes, [&](const auto& one) { return one.get() == &scene; });
}

void App::DestroyRoots(Scene& scene) {
    while (!scene.m_Roots.empty()) DestroyNow(&scene.m_Roots.front()->Host());
}

void App::SetLayers(std::vector<std::string> names) {
    if (names.size() > 31)
        throw std::invalid_argument("Expected at most 31 layers, found " + std::to_string(names.size()));
    m_Layers = std::move(names);
}

int App::LayerNumber(std::string_view name) const {
    auto found = std::find(m_Layers.begin(), m_Layers.end(), name);
    return found == m_Layers.end() || name.empty() ? -1 : int(found - m_Layers.begin());
}

std::string App::LayerName(int layer) const {
    return layer >= 0 && size_t(layer) < m_Layers.size() ? m_Layers[size_t(layer)] : "";
}

}  // namespace engine
