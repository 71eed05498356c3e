#include "ui/load_prompt_manager.h"

#include "assets/asset_manager.h"
#include "assets/asset_path.h"
#include "assets/resource_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/util.h"
#include "core/tools/utility_tools.h"
#include "effects/particle_manager.h"
#include "engine/assets/asset_store.h"
#include "engine/base/format.h"
#include "engine/rendering/texture.h"
#include "engine/widgets/label.h"
#include "engine/widgets/picture.h"
#include "engine/widgets/slider.h"
#include "engine/window/window.h"
#include "scene/cameras/move_camera_manager.h"
#include "shell/game_manager.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/load_prompt.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/panel_jump_manager.h"
#include "ui/panel_manager.h"
#include "ui/ui_atlas_manager.h"
#include "ui/ui_loading.h"
#include "update/on_demand/web_bundle_prompt_manager.h"
#include "world/creation/pool_manage.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// Stops waiting for the scene of an earlier change that is still being downloaded.
void ForgetAwaitedScene() {
    if (auto bundles = Ioo::AssetBundleManager()) bundles->ForgetAwaitedScene();
    Ioo::User()->WebBundlePromptManager->Forget();
}

}  // namespace

void CLoadPromptManager::Start() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CLoadPromptManager::Initialize};
}

void CLoadPromptManager::OnDestroy() {
    DataTableManager::Instance().OnFinishLoadTable -= {this, &CLoadPromptManager::Initialize};
}

void CLoadPromptManager::Initialize() {
    LoadPrompts = Rows<CLoadPrompt>();
    m_strTextureDefaultPath = Constant<std::string>(CTableDefine::TypeLoadingDefualtPath);
}

std::vector<std::shared_ptr<CLoadPrompt>> CLoadPromptManager::GetLoadPrompts(int level) const {
    std::vector<std::shared_ptr<CLoadPrompt>> prompts;
    for (const auto& [id, prompt] : LoadPrompts) {
        if (prompt->LevelMin <= level && level <= prompt->LevelMax) prompts.push_back(prompt);
    }
    if (prompts.empty() && !LoadPrompts.empty()) prompts.push_back(LoadPrompts.First().second);
    return prompts;
}

void CLoadPromptManager::GetLoadPromptInfo(int level, std::string& message, std::string& texture) const {
    message.clear();
    texture.clear();
    auto prompts = GetLoadPrompts(level);
    if (prompts.empty()) return;
    const CLoadPrompt& prompt = *prompts[size_t(engine::App::Get().Random.Range(0, int(prompts.size())))];
    message = Text(prompt.Txt);
    texture = prompt.Picture;
}

void CLoadPromptManager::InitUI(CMainPlayerInfo& UserInfo) {
    CUILoading::CutShort();
    ForgetAwaitedScene();
    UserInfo.GetMoveCameraManager->BreakOff();
    m_Stage = Stage::AwaitsPicture;
    StopRoutine(m_Load);
    std::string path;
    GetLoadPromptInfo(UserInfo.RoleAttribute->Level, m_strContent, path);
    // Four times in ten the picture is the one that the application brings along.
    bool isBuiltIn = engine::App::Get().Random.Range(0, 10) >= 6 || path.empty();
    StopRoutine(m_CoroutineLoadingTexture);
    m_CoroutineLoadingTexture =
        StartRoutine(CheckLoadingTexture(isBuiltIn ? LoadingPicture::BuiltIn() : LoadingPicture::Of(path)));
}

void CLoadPromptManager::Abandon() {
    Ioo::User()->GetMoveCameraManager->BreakOff();
    m_Stage = Stage::IsAbandoned;
    StopRoutine(m_CoroutineLoadingTexture);
    StopRoutine(m_Load);
    CUILoading::Abandon();
    ForgetAwaitedScene();
    Ioo::PanelManager()->JumpMng->CannotFinishLoadingClear();
    Ioo::SceneManager()->CurrentSceneWaitMainPlayerFinish = false;
}

// A missing picture holds up nobody: another one takes its place, and if that is missing too, there is none.
engine::Routine CLoadPromptManager::CheckLoadingTexture(LoadingPicture::Held chosen) {
    LoadingPicture::Held standIn;
    auto& clock = engine::App::Get().Clock;
    float begin = clock.Now();
    while (!chosen->Texture && !(standIn && standIn->Texture) &&
           clock.Now() - begin < 2 * LoadingPicture::LongestWait) {
        if (!standIn && clock.Now() - begin >= LoadingPicture::LongestWait)
            standIn = LoadingPicture::Of(m_strTextureDefaultPath);
        co_await engine::NextFrame();
    }
    ShowPanel(chosen->Texture || !standIn ? chosen : standIn);
}

void CLoadPromptManager::ShowPanel(const LoadingPicture::Held& picture) {
    // A change that this one has overtaken leaves its picture behind.
    m_Picture = picture;
    m_Stage = Stage::AwaitsPanel;
    auto panels = Ioo::PanelManager();
    panels->M_3dSceneUIManager->SetCameraState(false);
    if (Object panel = panels->GetPanel(ENUM_PANEL_LOADING)) return CreateUILoadingFinish(panel);
    CPanelManager::Queue(std::make_shared<CPanelManager::PanelData>(
        ENUM_PANEL_LOADING, false, nullptr, -1,
        CPanelManager::PanelData::EventHandleCreateFinish(this, &CLoadPromptManager::CreateUILoadingFinish)));
}

void CLoadPromptManager::CreateUILoadingFinish(const Object& UIObject) {
    Logger::Log(engine::Format("CreateUILoadingFinish:::::::{0}", UIObject));
    // An overtaken change may have asked for the panel, too. That answer begins no loading: the last change begins its
    // own once its picture is there, and a second loading would take the new scene away.
    if (!UIObject || m_Stage != Stage::AwaitsPanel) return;
    m_LabelMessage = Util::Get<engine::Label>(UIObject, "Message");
    m_UITexBackground = Util::Get<engine::Picture>(UIObject, "LoadingBackground");
    ResetMessage();
    if (m_UITexBackground) m_UITexBackground->SetTexture(m_Picture ? m_Picture->Texture : nullptr);
    if (auto slider = UIObject->GetInChildren<engine::Slider>(true)) slider->SetValue(0.01f);
    UIObject->SetActive(true);
    StopRoutine(m_Load);
    m_Load = StartRoutine(Load());
}

engine::Routine CLoadPromptManager::Load() {
    engine::Single<engine::Window>().Clear();
    co_await engine::Seconds(0.3f);
    ClearOldScene();
    m_Stage = Stage::AwaitsLoading;
    auto bundles = Ioo::AssetBundleManager();
    engine::Routine loading = bundles->LoadSceneAsync("Loading", engine::SceneMode::Single);
    co_await loading;
    // The small scene can't be had, and nobody else would go on.
    if (m_Stage == Stage::AwaitsLoading) co_return Ioo::GameManager()->RestartNetWork();
    co_await engine::Seconds(0.01f);
    bundles->UnLoadLastScene();
}

bool CLoadPromptManager::HandOver() {
    if (IsPreparing() || m_Stage == Stage::IsAbandoned) return false;
    m_Stage = Stage::HasLeftScene;
    return true;
}

void CLoadPromptManager::ClearOldScene() {
    auto panels = Ioo::PanelManager();
    auto scene = Ioo::SceneManager();
    panels->DestroyAllPanelsExcepts({ENUM_PANEL_LOADING});
    scene->ParticleMng->ClearData();
    scene->PoolMng->Shutdown(false);
    scene->ReleaseSceneData();
    Ioo::ResourceManager()->ClearData();
    scene->UserInfo()->ClearMainPlayer();
    panels->GetUIAtlasManager()->ClearData();
    engine::UnloadUnusedAssets();
    Ioo::GameManager()->LoginSceneShut();
}

void CLoadPromptManager::SetMessage(const std::string& message) {
    if (m_LabelMessage) m_LabelMessage->SetText(message);
}

void CLoadPromptManager::ClearData() {
    m_Picture = nullptr;
    if (m_UITexBackground) engine::Destroy(m_UITexBackground);
    Ioo::PanelManager()->DestroyPanel(ENUM_PANEL_LOADING);
}
