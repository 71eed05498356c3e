#include "engine/scenes/scene_loader.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/object_reader.h"
#include "engine/assets/template_builder.h"
#include "engine/base/json.h"
#include "engine/files/file.h"
#include "engine/log/log.h"
#include "engine/members/describe.h"
#include "engine/rendering/render_settings.h"
#include "engine/scenes/scene.h"

namespace engine {

struct SettingsOfScenes {
    std::map<std::string, RenderSettings> ByName;
};

const RenderSettings& AuthoredSettings(const std::string& sceneName) {
    return Single<SettingsOfScenes>().ByName[sceneName];
}

// Holds the scenes whose content is there until the end of the frame, and carries the changes out.
class SceneLoader {
 public:
    SceneLoader() {
        App::Get().ChangeScene = [this] { ChangeScenes(); };
    }
    ~SceneLoader();

    void Read(const std::shared_ptr<SceneLoad>& load, const AssetFile& file);
    int NextNumber() { return ++m_Requests; }

 private:
    struct Ready {
        std::shared_ptr<SceneLoad> Load;
        std::vector<Ref<SceneObject>> Roots;
        RenderSettings Settings;
    };

    void ChangeScenes();
    void CloseScenes();

    std::vector<Ready> m_Ready;
    int m_Requests = 0;
    // The number of the single load that was carried out last.
    int m_Current = 0;
};

SceneLoad::SceneLoad(const std::string& name, SceneMode mode)
    : PendingLoad(name), Mode(mode), m_Number(Single<SceneLoader>().NextNumber()) {}

void LoadScene(const std::string& name, SceneMode mode) {
    Single<LoadQueue>().Finish(*std::make_shared<SceneLoad>(name, mode));
}

std::shared_ptr<SceneLoad> LoadSceneAsync(const std::string& name, SceneMode mode) {
    auto load = std::make_shared<SceneLoad>(name, mode);
    Single<LoadQueue>().Enter(load);
    return load;
}

const std::string& ActiveSceneName() {
    return App::Get().ActiveScene().Name;
}

void SceneLoad::Finish() {
    // The load is over, unless there is content to wait for.
    m_Over = true;
    std::optional<AssetFile> file = Single<AssetStore>().FindFile(Name, ".scene");
    if (!file) {
        LogError("There is no scene " + Name + ": expected a " + Name + ".scene in an open bundle");
        return;
    }
    try {
        Single<SceneLoader>().Read(std::static_pointer_cast<SceneLoad>(shared_from_this()), *file);
        m_Over = false;
    } catch (const std::exception& error) {
        LogError(file->Path + ": " + error.what());
    }
}

SceneLoader::~SceneLoader() {
    for (const Ready& ready : m_Ready) {
        for (const Ref<SceneObject>& root : ready.Roots) DestroyNow(root);
    }
}

void SceneLoader::Read(const std::shared_ptr<SceneLoad>& load, const AssetFile& file) {
    const Json scene = ParseJson(DecodeText(file.Bytes));
    Ready ready{load, ObjectReader(file).Read(scene.at("objects")), {}};
    if (auto settings = scene.find("render"); settings != scene.end()) {
        AuthoredFile(file).ReadFields(ClassOf<RenderSettings>(), &ready.Settings, *settings);
    }
    m_Ready.push_back(std::move(ready));
}

void SceneLoader::ChangeScenes() {
    App& app = App::Get();
    // Scenes that the new objects ask for wait for the next frame.
    for (const Ready& ready : std::exchange(m_Ready, {})) {
        bool single = ready.Load->Mode == SceneMode::Single;
        ready.Load->m_Over = true;
        if (single && ready.Load->m_Number < m_Current) {
            // This scene would replace the one that was to replace it.
            for (const Ref<SceneObject>& root : ready.Roots) DestroyNow(root);
            continue;
        }
        if (single) {
            m_Current = ready.Load->m_Number;
            CloseScenes();
        }
        Scene& scene = app.AddScene(ready.Load->Name);
        Single<SettingsOfScenes>().ByName[ready.Load->Name] = ready.Settings;
        if (single) {
            app.SetActiveScene(scene);
            Single<RenderSettings>() = ready.Settings;
            app.RestartSceneTime();
        }
        TemplateBuilder::Place(ready.Roots, scene);
    }
}

void SceneLoader::CloseScenes() {
    App& app = App::Get();
    std::vector<Scene*> closing;
    // The first scene holds the surviving objects. The active one goes last: objects that are still created meanwhile
    // go with it.
    for (size_t i = 1; i < app.Scenes().size(); ++i) closing.push_back(app.Scenes()[i].get());
    std::stable_partition(closing.begin(), closing.end(), [&](Scene* scene) { return scene != &app.ActiveScene(); });
    for (Scene* scene : closing) app.CloseScene(*scene);
}

}  // namespace engine
