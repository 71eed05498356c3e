#include "ui/panel_manager.h"

#include <algorithm>

#include "core/constants.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_manager.h"
#include "engine/assets/asset_store.h"
#include "engine/base/format.h"
#include "engine/base/ref.h"
#include "engine/input/screen.h"
#include "engine/lua/lua_value.h"
#include "engine/members/type_of.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/widget_root.h"
#include "scripting/lua_script_mgr.h"
#include "sdk/sdk_manager.h"
#include "tables/find.h"
#include "tables/records/panel_name_info.h"
#include "ui/3d_scene_ui_manager.h"
#include "ui/base_lua.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_jump_manager.h"
#include "ui/ui_anchor_adaptive.h"
#include "ui/ui_atlas_manager.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using LoadType = CSceneResourceLoad::ELoadType;
using LoadState = CSceneResourceLoad::ELoadState;

namespace {

// A template whose bundle can't be had is never answered for. After so many seconds nobody waits for it any longer.
constexpr float LongestCreation = 20;

void LogMissingRow(int panelID) {
    Logger::LogError("panelName table does not contain this data:which keyValue is:::" + std::to_string(panelID));
}

// The queue goes on to the next item.
void ReportCreated(const CPanelNameInfo& row) {
    auto scene = Ioo::SceneManager();
    auto queue = scene ? scene->GetSceneResLoadMng() : nullptr;
    if (queue) queue->FinishLoadResource(LoadType::TypeUIPrefab, row.ResourcePath(), LoadState::TypeCreateFinish);
}

}  // namespace

CPanelManager::PanelData::PanelData(int panelID, bool bState, const engine::Value& bPanelParameter, int causePanelID,
                                    const EventHandleCreateFinish& createFinish)
    : PanelID(panelID),
      CausePanelID(causePanelID),
      Active(bState),
      PanelNameInfo(Row<CPanelNameInfo>(panelID)),
      table(std::dynamic_pointer_cast<engine::LuaTable>(bPanelParameter.Get<std::shared_ptr<engine::LuaValue>>())),
      CreateFinish(createFinish) {
    if (!table) PanelParameter = bPanelParameter;
}

CPanelManager::CPanelManager() : JumpMng(std::make_shared<CPanelJumpManager>(*this)) {}

CPanelManager::~CPanelManager() = default;

void CPanelManager::Start() {
    ReadScreen();
    m_UIAtlaseManager = Host().Add<CUIAtlasManager>();
    M_3dSceneUIManager = Host().Add<C3DSceneUIManager>();
    PlayerUIHUDManager = std::make_shared<UIHUDManager>();
    m_SceneMng = Ioo::SceneManager();
    if (auto border = CUIAnchorAdaptive::Instance()) border->InitUpdateBorderEvent();
}

// Long screens have panels of their own. They are known by their exact shapes.
void CPanelManager::ReadScreen() {
    const auto& screen = engine::Single<engine::Screen>();
    float ratio = float(screen.Width) / float(screen.Height);
    auto root = GetUIRoot();
    m_fScreenRatio = ratio / (root ? float(root->ManualWidth) / float(root->ManualHeight) : 16.0f / 9.0f);
    engine::LogText(engine::Format("width{0}height{1}ratio{2}", screen.Width, screen.Height, ratio));

    Constants& constants = Constants::Instance();
    constants.IsLGResolution = constants.ISIos10Resolution = constants.IsS8Resolution = false;
    if (ratio == 37.0f / 18.0f || ratio == 2436.0f / 1125.0f) {
        constants.IsS8Resolution = true;
        Logger::LogError("this is S8 resolution");
    } else if (ratio == 2.0f) {
        constants.IsLGResolution = constants.IsS8Resolution = true;
        Logger::LogError("this is LG 2:1 resolution");
    }
}

Ref<engine::Transform> CPanelManager::GuiCamera() const {
    // It can't be looked up while a door or a boss hides the widgets.
    if (!m_GuiCamera) m_GuiCamera = engine::FindTagged("UI(2D)");
    if (m_GuiCamera) return &m_GuiCamera->Placement();
    Logger::LogError("UIRoot(2D) doesn't find gameObject with tagName::UI(2D)");
    return nullptr;
}

Ref<engine::WidgetRoot> CPanelManager::GetUIRoot() {
    auto camera = GuiCamera();
    if (!camera) return nullptr;
    if (!m_UIRoot) m_UIRoot = camera->Host().Get<engine::WidgetRoot>();
    return m_UIRoot;
}

Ref<engine::Camera> CPanelManager::Get2DCamera() {
    if (m_2DCamera) return m_2DCamera;
    auto root = GetUIRoot();
    auto found = root ? root->Host().GetInChildren<engine::EventCamera>() : nullptr;
    if (found) m_2DCamera = found->View();
    return m_2DCamera;
}

std::string CPanelManager::ModuleOf(const CPanelNameInfo& row) {
    const std::string& path = row.ResourcePath();
    return path.substr(path.rfind('/') + 1);
}

CNewSpawnPool& CPanelManager::Pool() const {
    return *m_SceneMng->PoolMng->UI;
}

void CPanelManager::CreatePanel(int panelID, bool isEnable, const Table& table, int causePanelID) {
    auto row = Row<CPanelNameInfo>(panelID);
    if (!row) return LogMissingRow(panelID);
    if (IsOpenPanel(panelID)) return;
    if (!IsExistsPanel(panelID)) {
        if (JumpMng->IsLoadingJumpPanels)
            return JumpMng->DealCreatePanelInLoadingJumpPanels(panelID, isEnable, table, causePanelID);
        return Queue(std::make_shared<PanelData>(panelID, isEnable, table, causePanelID));
    }

    M_3dSceneUIManager->SetSceneUIDataShowByPanelID(panelID);
    Object panel = GetPanel(panelID);
    if (!panel) return;
    panel->SetActive(true);
    if (table) CallLua(ModuleOf(*row) + ".functionParameter", {table});
    JumpMng->DealOpenPanelJumpData(panelID, causePanelID);
    CallLua("RedHintMng.RefreshPanelRedHintsState", {panelID});
    PushEscapable(*row);
    TriggerPanelEvent(Events::UIEvent::OnPanelOpened, panelID);
}

void CPanelManager::Queue(const std::shared_ptr<PanelData>& request) {
    auto scene = Ioo::SceneManager();
    auto queue = scene ? scene->GetSceneResLoadMng() : nullptr;
    if (queue) queue->AddLoadResource(request, LoadType::TypeUIPrefab, LoadState::TypeStart);
}

void CPanelManager::CreateWholePanel(const std::shared_ptr<PanelData>& baseInfo) {
    int panelID = engine::Need(baseInfo).PanelID;
    float now = engine::App::Get().Clock.Now();
    auto begun = m_CreationTimes.find(panelID);
    bool isGivenUp = begun != m_CreationTimes.end() && now - begun->second > LongestCreation;
    if (m_CreatePanelFinish.Contains(panelID) && !isGivenUp) return;
    auto row = Row<CPanelNameInfo>(panelID);
    if (!row) return LogMissingRow(panelID);
    m_CreatePanelFinish.Set(panelID, false);
    m_CreationTimes[panelID] = now;
    Pool().BuildObj(row->ResourcePath(), {this, &CPanelManager::OnCreatePanel}, baseInfo);
}

void CPanelManager::GiveUpCreation(int panelID) {
    auto begun = m_CreationTimes.find(panelID);
    if (begun != m_CreationTimes.end()) begun->second = -std::numeric_limits<float>::infinity();
}

void CPanelManager::OnCreatePanel(const Ref<engine::Object>& prefabObj, const engine::Value& paramObjs) {
    Object panel = engine::As<SceneObject>(prefabObj);
    auto request = paramObjs.GetRecord<PanelData>();
    if (!request)
        return Logger::LogError(engine::Format("创建{0}是获取属性失败！！！！", panel ? panel->Name : std::string()));
    int panelID = request->PanelID;
    m_CreationTimes.erase(panelID);
    if (!panel) return OnCreationFailed(*request);
    // Two answers came for it, since the first one was late.
    if (GetPanel(panelID)) return Pool().ReleaseObj(panel);

    Place(*request, panel);
    SavePanel(panelID, panel);
    if (request->Active) M_3dSceneUIManager->SetSceneUIDataShowByPanelID(panelID);
    // Its module wakes up in here.
    auto component = panel->GetOrAdd<BaseLua>();
    if (!request->PanelParameter.IsNil()) component->PanelParameter = request->PanelParameter;
    component->CurrentPanelData = request;
    component->InitSuccess = {this, &CPanelManager::InitUIFinish};
    if (!request->PanelNameInfo) return LogMissingRow(panelID);
    if (request->table) CallLua(ModuleOf(*request->PanelNameInfo) + ".functionParameter", {request->table});
    PushEscapable(*request->PanelNameInfo);
}

// The panel can be asked for again.
void CPanelManager::OnCreationFailed(const PanelData& request) {
    m_CreatePanelFinish.Remove(request.PanelID);
    if (request.PanelNameInfo)
        ReportCreated(*request.PanelNameInfo);
    else
        LogMissingRow(request.PanelID);
    Logger::LogError("创建OnCreatePanel失败！！！！");
    JumpMng->AfterCreateNeedOpenPanel(request.PanelID);
}

void CPanelManager::Place(const PanelData& request, const Object& panel) const {
    engine::Transform& placement = panel->Placement();
    placement.SetParent(GuiCamera());
    bool isNarrowed = Constants::Instance().IsLGResolution && request.PanelNameInfo &&
                      request.PanelNameInfo->ResourcePath().find("S8") != std::string::npos;
    placement.SetLocalScale({isNarrowed ? 0.972973f : 1, 1, 1});
    placement.SetLocalPosition({});
}

void CPanelManager::InitUIFinish(const std::shared_ptr<PanelData>& data, const Object& panelObject) {
    int panelID = data->PanelID;
    // Its module may have destroyed it already. With a mark left behind it could never be created again.
    auto isKept = [&] { return panelObject && GetPanel(panelID) == panelObject; };
    if (isKept()) panelObject->SetActive(data->Active);
    if (isKept() && data->Active) JumpMng->DealOpenPanelJumpData(panelID, data->CausePanelID);
    if (isKept()) m_CreatePanelFinish.Set(panelID, true);
    CallLua("RedHintMng.RefreshPanelRedHintsState", {panelID});
    if (data->PanelNameInfo) ReportCreated(*data->PanelNameInfo);
    data->CreateFinish(panelObject);
    if (panelID == ENUM_PANEL_ITEMTOOLTIPSPANEL && !IsOpenPanel(ToolTipPanelID)) DisablePanel(panelID, -1, true);
    TriggerPanelEvent(Events::UIEvent::OnPanelOpened, panelID);
}

void CPanelManager::EnablePanel(int panelID, const engine::Value& bPanelParameter, int causePanelID) {
    Object panel = GetPanel(panelID);
    if (!panel) return;
    auto component = panel->Get<BaseLua>();
    if (component && !bPanelParameter.IsNil()) component->PanelParameter = bPanelParameter;
    M_3dSceneUIManager->SetSceneUIDataShowByPanelID(panelID);
    panel->SetActive(true);
    JumpMng->DealOpenPanelJumpData(panelID, causePanelID);
    TriggerPanelEvent(Events::UIEvent::OnPanelOpened, panelID);
}

void CPanelManager::DisablePanel(int panelID, int causePanelID, bool dealJumpData) {
    if (!IsOpenPanel(panelID)) return;
    if (panelID != ENUM_PANEL_ITEMTOOLTIPSPANEL && panelID == ToolTipPanelID)
        DisablePanel(ENUM_PANEL_ITEMTOOLTIPSPANEL, -1, true);
    M_3dSceneUIManager->SetSceneUIDataNotShowByPanelID(panelID);
    JumpMng->DealClosePanelJumpData(panelID, causePanelID, dealJumpData);
    if (Object panel = GetPanel(panelID)) panel->SetActive(false);
    ForgetEscapable(panelID);
    TriggerPanelEvent(Events::UIEvent::OnPanelClosed, panelID);
}

void CPanelManager::DisablePanel(const Object& panelObject) {
    DisablePanel(GetPanelId(panelObject), -1, true);
}

void CPanelManager::DisableAllPanelsExceptThis(int panelID1, int panelID2) {
    for (int panelID : m_OpenPanelsByPanelID.Keys()) {
        if (panelID == panelID1 || panelID == panelID2) continue;
        M_3dSceneUIManager->SetSceneUIDataNotShowByPanelID(panelID);
        if (Object panel = GetPanel(panelID)) panel->SetActive(false);
    }
}

void CPanelManager::DestroyPanel(int panelID) {
    Logger::Log("DestroyPanel::::panelID::::" + std::to_string(panelID));
    if (!IsExistsPanel(panelID))
        return Logger::Log("DestroyPanel::::m_OpenPanelsByPanelID.ContainsKey(panelID)::false::");
    Logger::Log("DestroyPanel::::m_OpenPanelsByPanelID.ContainsKey(panelID)::true::");
    DisablePanel(panelID, -1, true);
    Pool().DestroyObject(GetPanel(panelID), true);
    m_OpenPanelsByPanelID.Remove(panelID);
    m_CreatePanelFinish.Remove(panelID);
}

void CPanelManager::DestroyAllPanelsExcepts(const std::vector<int>& panelIds) {
    std::vector<int> leaving = m_OpenPanelsByPanelID.Keys();
    std::erase_if(leaving, [&](int panelID) { return std::ranges::count(panelIds, panelID) > 0; });
    for (int panelID : leaving) JumpMng->AddAfterLoadSceneOpen(panelID);
    for (int panelID : leaving) RemovePanel(panelID);
    JumpMng->DealJumpScene();
    M_3dSceneUIManager->DontShowAnything();
}

void CPanelManager::DestroyAllPanelsExceptChangeLoadingPanel() {
    for (int panelID : m_OpenPanelsByPanelID.Keys()) {
        if (panelID != ENUM_PANEL_CHANGELOADINGPANEL) RemovePanel(panelID);
    }
    JumpMng->ClearData();
    M_3dSceneUIManager->DontShowAnything();
}

void CPanelManager::RemovePanel(int panelID) {
    if (!IsExistsPanel(panelID)) return;
    Pool().DestroyObject(GetPanel(panelID), false);
    m_OpenPanelsByPanelID.Remove(panelID);
    m_CreatePanelFinish.Remove(panelID);
    ForgetEscapable(panelID);
    TriggerPanelEvent(Events::UIEvent::OnPanelClosed, panelID);
}

void CPanelManager::DestroyAllPanel() {
    for (int panelID : m_OpenPanelsByPanelID.Keys()) {
        Pool().DestroyObject(GetPanel(panelID), true);
        TriggerPanelEvent(Events::UIEvent::OnPanelClosed, panelID);
    }
    Pool().Destroy(true);
    JumpMng->ClearData();
    m_OpenPanelsByPanelID.Clear();
    m_CanEscapePanels.clear();
    m_CreatePanelFinish.Clear();
    m_CreationTimes.clear();
    engine::UnloadUnusedAssets();
    M_3dSceneUIManager->DontShowAnything();
}

int CPanelManager::IsOpenPanel(int panelID) const {
    Object panel = GetPanel(panelID);
    return panel && panel->Active() ? 1 : 0;
}

CPanelManager::Object CPanelManager::GetPanel(int panelID) const {
    const Object* panel = m_OpenPanelsByPanelID.TryGet(panelID);
    return panel ? *panel : nullptr;
}

int CPanelManager::GetPanelId(const Object& go) const {
    for (const auto& [panelID, panel] : m_OpenPanelsByPanelID) {
        if (go && panel == go) return panelID;
    }
    return 0;
}

bool CPanelManager::HasSecondPanelOpened() const {
    for (int panelID : m_OpenPanelsByPanelID.Keys()) {
        auto row = IsOpenPanel(panelID) ? Row<CCreatePanelPara>(panelID) : nullptr;
        if (row && row->isSecondPanel == 1) return true;
    }
    return false;
}

void CPanelManager::TriggerPanelEvent(const std::string& eventName, int panelId) {
    if (panelId == 0) return;
    if (eventName == Events::UIEvent::OnPanelOpened) PanelOpenEvent(panelId);
    if (eventName == Events::UIEvent::OnPanelClosed) {
        PanelCloseEvent(panelId);
        ClearPanelEffect(panelId);
    }
    CallLua("Event.DispatchEvent", {eventName, panelId});
}

void CPanelManager::DealEscapeEvent() {
    if (!m_CanEscapePanels.empty()) {
        auto row = Row<CPanelNameInfo>(m_CanEscapePanels.back());
        if (row) CallLua(ModuleOf(*row) + ".OnCloseClick");
    } else if (CSDKManager::sdk().hasExitUI()) {
        CSDKManager::ShowExitUI();
    } else {
        CallLua("ParameterToMessageTextBox.ShowExitGamePanel");
    }
}

// Also when it is on the stack already.
void CPanelManager::PushEscapable(const CPanelNameInfo& row) {
    if (row.m_IsCanEscape != 0) m_CanEscapePanels.push_back(row.m_Id);
}

void CPanelManager::ForgetEscapable(int panelID) {
    auto found = std::ranges::find(m_CanEscapePanels, panelID);
    if (found != m_CanEscapePanels.end()) m_CanEscapePanels.erase(found);
}

void CPanelManager::AddPanelEffect(int panelId, uint32_t effectKey) {
    std::vector<uint32_t>& effects = m_PanelUIEffects[panelId];
    // Some panels never close.
    std::erase_if(effects, [this](uint32_t key) { return m_SceneMng->ParticleMng->HasEnded(key); });
    effects.push_back(effectKey);
}

void CPanelManager::ClearPanelEffect(int panelId) {
    const std::vector<uint32_t>* found = m_PanelUIEffects.TryGet(panelId);
    if (!found) return;
    std::vector<uint32_t> effects = *found;
    m_PanelUIEffects.Remove(panelId);
    for (uint32_t key : effects) m_SceneMng->ParticleMng->RemoveElem(key);
}

void CPanelManager::SetSceneUIdataByLua(const std::shared_ptr<ByteBuffer>& buffer) {
    M_3dSceneUIManager->SetSceneUIDataThroughLua(buffer);
}

void CPanelManager::SetSceneUIObjNotShowByLua(int panelID) {
    M_3dSceneUIManager->SetSceneUIObjNotShowByPanelID(panelID);
}

void CPanelManager::SetBackgroundShadow(bool received) {
    if (M_3dSceneUIManager) M_3dSceneUIManager->SetBackgroundShadow(received);
}

void CPanelManager::Startup() {
    if (PlayerUIHUDManager) PlayerUIHUDManager->Startup();
}

void CPanelManager::Shutdown() {
    if (PlayerUIHUDManager) PlayerUIHUDManager->Shutdown();
}
