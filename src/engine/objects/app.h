// The run: everything that lives for it, and its frames.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/random.h"
#include "engine/objects/clock.h"
#include "engine/objects/scene_object.h"

namespace engine {

class Asset;
class EngineLog;
class Scene;

// A part of the engine that works in every frame. services.cpp lists them all: within a phase they run in the list's
// order.
class FrameService {
 public:
    virtual ~FrameService() = default;
    virtual void OnInput() {}           // phase 1
    virtual void OnMovement() {}        // phase 2, before the fixed steps
    virtual void OnFixedStep(float) {}  // phase 2, before the components' FixedUpdate
    virtual void OnCalls() {}           // phase 4, before the timed calls: loads answer here
    virtual void OnMotion() {}          // phase 5
    virtual void OnDrawing() {}         // phase 7
    virtual void OnFrameEnd() {}        // phase 9, after the clean-up
    virtual void OnPause(bool) {}       // after the components were told
    // At once, before any callback hears of it. Nothing may be called out to.
    virtual void OnParentChanged(SceneObject&) {}
};

// Owns everything that lives for one run. Tests make one, step it, and drop it.
class App {
 public:
    App();
    ~App();
    App(const App&) = delete;

    // The run of this process; there must be one.
    static App& Get();
    static bool Exists() { return s_Current != nullptr; }

    // Runs one frame of dt seconds.
    void Step(float dt = 1.0f / 30);
    void Step(int frames, float dt = 1.0f / 30) {
        while (frames-- > 0) Step(dt);
    }
    // Tells all components, as the system does when the application leaves the screen and comes back.
    void Pause(bool paused);
    // Ends the run after this frame.
    void Quit() { m_QuitRequested = true; }
    bool QuitRequested() const { return m_QuitRequested; }
    // True from OnQuit on.
    static bool Quitting() { return s_Current && s_Current->m_Quitting; }

    engine::Clock Clock;
    engine::Random Random;
    EngineLog& Log() { return *m_Log; }

    // The names of the layers, in the order of their numbers. At most 31: the last number stays free.
    void SetLayers(std::vector<std::string> names);
    int LayerNumber(std::string_view name) const;
    std::string LayerName(int layer) const;

    void AddService(FrameService& service) { m_Services.push_back(&service); }
    void TellParentChanged(SceneObject& object) {
        for (FrameService* service : m_Services) service->OnParentChanged(object);
    }

    // Called in phase 9, after the destructions: a requested scene change is carried out there.
    std::function<void()> ChangeScene;
    // The scene that new objects go to.
    Scene& ActiveScene() { return *m_ActiveScene; }
    void SetActiveScene(Scene& scene) { m_ActiveScene = &scene; }
    const std::vector<std::unique_ptr<Scene>>& Scenes() const { return m_Scenes; }
    Scene& AddScene(const std::string& name);
    // Destroys the scene's objects but those that survive, with all callbacks.
    void CloseScene(Scene& scene);
    void RestartSceneTime() { Clock.m_SceneStart = Clock.m_Now; }

    // All assets of the run, in no order that means anything.
    const std::vector<std::unique_ptr<Asset>>& Assets() const { return m_Assets; }

 private:
    friend class Asset;
    friend class Component;
    friend class Object;
    friend class SceneObject;
    friend void Destroy(const Ref<Object>& object);
    friend void DestroyAfter(const Ref<Object>& object, float seconds);
    friend void DestroyNow(const Ref<Object>& object);
    template <class T>
    friend T& Single();

    struct Ticking {  // components that have this callback
        std::vector<Component*> List;
        bool InOrder = true;  // of creation; false until the next frame when a component wakes late

        void Add(Component& component);
    };
    struct SingleSlot {
        void* Instance = nullptr;
        void (*Drop)(void*) = nullptr;
    };

    void Enlist(Component& component);
    template <class Call>
    void Tick(Ticking& ticking, const Call& call);
    // Calls call(component) for all awake ones that want notices.
    template <class Call>
    void Notify(const Call& call);
    void RunFixedSteps();
    void RunStarts();
    void CleanUp();
    static void DestroyRoots(Scene& scene);
    void DropSingles();

    static App* s_Current;
    static int NextSingle();

    std::unique_ptr<EngineLog> m_Log;
    std::vector<std::string> m_Layers;
    std::vector<FrameService*> m_Services;
    std::vector<std::unique_ptr<Scene>> m_Scenes;
    Scene* m_ActiveScene = nullptr;
    std::vector<Component*> m_Noticed;  // those that want OnPause and OnQuit
    std::vector<Ref<Component>> m_Starting;
    Ticking m_Updates, m_FixedUpdates;
    std::map<int, Ticking> m_LateUpdates;  // by rank
    std::vector<Ref<Object>> m_DestroyRequests;
    struct LaterDestruction {
        Ref<Object> Target;
        double Time;
    };
    std::vector<LaterDestruction> m_DestroyLater;
    std::vector<std::unique_ptr<Object>> m_Graveyard;  // gone, but perhaps still on the stack
    std::vector<std::unique_ptr<Asset>> m_Assets;
    std::vector<SingleSlot> m_Singles;
    std::vector<int> m_SingleOrder;
    int m_NextInstanceId = 1;
    double m_FixedTime = 0;
    bool m_QuitRequested = false;
    bool m_Quitting = false;
};

// One instance for the run, made at first use and dropped with the run in reverse order.
template <class T>
T& Single() {
    static const int index = App::NextSingle();
    App& app = App::Get();
    if (size_t(index) >= app.m_Singles.size()) app.m_Singles.resize(size_t(index) + 1);
    if (void* instance = app.m_Singles[size_t(index)].Instance) return *static_cast<T*>(instance);
    T* instance = new T;
    app.m_Singles[size_t(index)] = {instance, [](void* single) { delete static_cast<T*>(single); }};
    app.m_SingleOrder.push_back(index);
    return *instance;
}

}  // namespace engine
