#include "engine/scenes/scene_loader.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/template_builder.h"
#include "engine/log/log.h"
#include "engine/rendering/render_settings.h"
#include "engine/scenes/scene.h"
#include "engine/scenes/scene_content.h"

namespace engine {

struct SettingsOfScenes {
    std::map<std::string, RenderSettings> ByName;
};

const RenderSettings& AuthoredSettings(const std::string& sceneName) {
    return Single<SettingsOfScenes>().ByName[sceneName];
}

// Knows the scenes whose content is there until the end of the frame, and carries the changes out.
class SceneLoader {
 public:
    SceneLoader() {
        App::Get().ChangeScene = [this] { ChangeScenes(); };
    }

    int NextNumber() { return ++m_Requests; }
    void Enter(const std::shared_ptr<SceneLoad>& load) { m_Ready.push_back(load); }
    // The scene would replace the one that was to replace it.
    bool IsOvertaken(const SceneLoad& load) const {
        return load.Mode == SceneMode::Single && load.m_Number < m_Current;
    }

 private:
    void ChangeScenes();
    void ChangeTo(const SceneLoad& load);
    void CloseScenes();

    std::vector<std::shared_ptr<SceneLoad>> m_Ready;
    int m_Requests = 0;
    // The number of the single load that was carried out last.
    int m_Current = 0;
};

SceneLoad::SceneLoad(const std::string& name, SceneMode mode)
    : PendingLoad(name), Mode(mode), m_Number(Single<SceneLoader>().NextNumber()) {}

SceneLoad::~SceneLoad() = default;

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

std::unique_ptr<SceneContent> SceneLoad::Open() const {
    std::optional<AssetFile> file = Single<AssetStore>().FindFile(Name, ".scene");
    if (file) return std::make_unique<SceneContent>(std::move(*file));
    LogError("There is no scene " + Name + ": expected a " + Name + ".scene in an open bundle");
    return nullptr;
}

bool SceneLoad::GoOn() {
    SceneLoader& loader = Single<SceneLoader>();
    try {
        if (loader.IsOvertaken(*this)) {
            m_Content = nullptr;
        } else {
            if (!m_Content) m_Content = Open();
            if (m_Content && !m_Content->GoOn()) return false;
            // Whatever awakes too early waits itself.
            if (m_Content && !Single<LoadQueue>().IsAwaited() && !m_Content->IsMeasured()) return false;
        }
    } catch (const std::exception& error) {
        LogError(Name + ".scene: " + error.what());
        m_Content = nullptr;
    }
    m_Over = !m_Content;
    if (m_Content) loader.Enter(std::static_pointer_cast<SceneLoad>(shared_from_this()));
    return true;
}

void SceneLoader::ChangeScenes() {
    // Scenes that the new objects ask for wait for the next frame.
    for (const auto& load : std::exchange(m_Ready, {})) {
        load->m_Over = true;
        if (!IsOvertaken(*load)) ChangeTo(*load);
        load->m_Content = nullptr;
    }
}

void SceneLoader::ChangeTo(const SceneLoad& load) {
    App& app = App::Get();
    bool single = load.Mode == SceneMode::Single;
    const SceneContent& content = *load.m_Content;
    if (single) {
        m_Current = load.m_Number;
        CloseScenes();
    }
    Scene& scene = app.AddScene(load.Name);
    Single<SettingsOfScenes>().ByName[load.Name] = content.Settings;
    if (single) {
        app.SetActiveScene(scene);
        Single<RenderSettings>() = content.Settings;
        app.RestartSceneTime();
    }
    TemplateBuilder::Place(content.Roots(), scene);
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
