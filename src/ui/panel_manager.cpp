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
#include "engine/widgets/panel.h"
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

// A template whose bundle can't be had is never answered for. A request after so many seconds has it looked for again.
constexpr float LongestBuilding = 2;

void LogMissingRow(int panelID) {
    Logger::LogError("panelName table does not contain this data:which keyValue is:::" + std::to_string(panelID));
}

// The queue goes on to the next item.
void ReportCreated(const CPanelNameInfo& row) {
    Ioo::SceneManager()->GetSceneResLoadMng()->FinishLoadResource(LoadType::TypeUIPrefab, row.ResourcePath(),
                                                                  LoadState::TypeCreateFinish);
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

CPanelManager::CPanelManager()
    : PlayerUIHUDManager(std::make_shared<UIHUDManager>()), JumpMng(std::make_shared<CPanelJumpManager>(*this)) {}

CPanelManager::~CPanelManager() = default;

void CPanelManager::Start() {
    ReadScreen();
    m_UIAtlaseManager = Host().Add<CUIAtlasManager>();
    M_3dSceneUIManager = Host().Add<C3DSceneUIManager>();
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
        Logger::LogStep("this is S8 resolution");
    } else if (ratio == 2.0f) {
        constants.IsLGResolution = constants.IsS8Resolution = true;
        Logger::LogStep("this is LG 2:1 resolution");
    }
}

Ref<engine::Transform> CPanelManager::GuiCamera() const {
    // The camera's object can't be looked up while a door or a boss hides the widgets.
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
    if (isEnable) TakeBackRivals(panelID);
    OpenPanel(panelID, isEnable, table, causePanelID);
}

void CPanelManager::OpenPanel(int panelID, bool isEnable, const Table& table, int causePanelID) {
    auto row = Row<CPanelNameInfo>(panelID);
    if (!row) return LogMissingRow(panelID);
    if (IsOpenPanel(panelID)) return;
    if (!IsExistsPanel(panelID)) {
        if (JumpMng->IsLoadingJumpPanels)
            return JumpMng->DealCreatePanelInLoadingJumpPanels(panelID, isEnable, table, causePanelID);
        return Queue(std::make_shared<PanelData>(panelID, isEnable, table, causePanelID));
    }
    // The panel that is on its way is about to be hidden anyway.
    if (!isEnable && m_Creations.contains(panelID)) return;

    bool isStarting = OpensOnceStarted(panelID, causePanelID);
    if (!MakeRoomFor(panelID)) return;
    Object panel = GetPanel(panelID);
    if (!panel) return;
    panel->SetActive(true);
    if (table && IsOpenPanel(panelID)) CallLua(ModuleOf(*row) + ".functionParameter", {table});
    // The module of a panel may close the panel as soon as it opens.
    if (isStarting || !IsOpenPanel(panelID)) return;
    JumpMng->DealOpenPanelJumpData(panelID, causePanelID);
    CallLua("RedHintMng.RefreshPanelRedHintsState", {panelID});
    PushEscapable(*row);
    TriggerPanelEvent(Events::UIEvent::OnPanelOpened, panelID);
}

void CPanelManager::Queue(const std::shared_ptr<PanelData>& request) {
    auto panels = Ioo::PanelManager();
    if (panels->AnswersAtOnce(*request)) return;
    panels->Expect(request);
    Ioo::SceneManager()->GetSceneResLoadMng()->AddLoadResource(request, LoadType::TypeUIPrefab, LoadState::TypeStart);
}

void CPanelManager::CreateWholePanel(const std::shared_ptr<PanelData>& baseInfo) {
    int panelID = engine::Need(baseInfo).PanelID;
    auto row = Row<CPanelNameInfo>(panelID);
    if (!row) return LogMissingRow(panelID);
    if (AnswersAtOnce(*baseInfo)) return ReportCreated(*row);
    Expect(baseInfo);
    float now = engine::App::Get().Clock.Now();
    Creation& creation = m_Creations[panelID];
    if (now - creation.BuiltSince <= LongestBuilding) return;
    creation.BuiltSince = now;
    m_CreatePanelFinish.Set(panelID, false);
    Pool().BuildObj(row->ResourcePath(), {this, &CPanelManager::OnCreatePanel}, baseInfo);
}

// Everybody who waits for the panel is told, even after a newer request. A request to have it made ahead of time takes
// nothing from one to show it.
void CPanelManager::Expect(const std::shared_ptr<PanelData>& request) {
    Creation& creation = m_Creations[request->PanelID];
    creation.IsMadeAhead |= !request->Active;
    std::shared_ptr<PanelData>& wanted = creation.Request;
    if (wanted && wanted->Active && !request->Active) {
        if (request->CreateFinish) wanted->CreateFinish = request->CreateFinish;
        return;
    }
    auto older = std::exchange(wanted, request);
    if (older && !request->CreateFinish) request->CreateFinish = older->CreateFinish;
}

bool CPanelManager::AnswersAtOnce(const PanelData& request) {
    Object panel = GetPanel(request.PanelID);
    if (!panel) return false;
    if (request.Active) OpenPanel(request.PanelID, true, request.table, request.CausePanelID);
    request.CreateFinish(panel);
    JumpMng->AfterCreateNeedOpenPanel(request.PanelID);
    return true;
}

// The panel is closed before it is there. Those who wait for it, or have it made ahead of time, get it hidden.
void CPanelManager::TakeBack(int panelID, int causePanelID, bool dealJumpData) {
    auto request = AwaitedToShow(panelID);
    if (!request) return;
    JumpMng->DealClosePanelJumpData(panelID, causePanelID, dealJumpData);
    request->Active = false;
    auto creation = m_Creations.find(panelID);
    bool isNeeded = request->CreateFinish || (creation != m_Creations.end() && creation->second.IsMadeAhead);
    if (!isNeeded) GiveUp(panelID);
}

// Of the second panels one is shown at a time: the one that was asked for last, however long the others load. When it
// closes, the one comes back that was seen before, or else the one that was on its way. A film is shown in any case.
void CPanelManager::TakeBackRivals(int panelID) {
    if (!IsSecondPanel(panelID)) return;
    for (int rival : AwaitedPanels()) {
        if (rival != panelID && rival != ENUM_PANEL_MOVIEPLOTPANEL && IsSecondPanel(rival) && !IsExistsPanel(rival))
            DisablePanel(rival, panelID, !HasSecondPanelOpened());
    }
}

// The panel does not come, and those who wait for it are told. What is still being built for it goes back to the pool.
void CPanelManager::GiveUp(int panelID) {
    auto creation = m_Creations.extract(panelID);
    if (!creation) return;
    m_CreatePanelFinish.Remove(panelID);
    std::shared_ptr<PanelData> request = creation.mapped().Request;
    if (request->PanelNameInfo) ReportCreated(*request->PanelNameInfo);
    JumpMng->AfterCreateNeedOpenPanel(panelID);
    request->CreateFinish(nullptr);
}

std::vector<int> CPanelManager::AwaitedPanels() const {
    std::vector<int> panels;
    for (const auto& [panelID, creation] : m_Creations) panels.push_back(panelID);
    return panels;
}

std::shared_ptr<CPanelManager::PanelData> CPanelManager::AwaitedToShow(int panelID) const {
    auto creation = m_Creations.find(panelID);
    return creation != m_Creations.end() && creation->second.Request->Active ? creation->second.Request : nullptr;
}

// A panel that was asked for before a clearing does not come after it.
void CPanelManager::GiveUpAllExcept(const std::vector<int>& panelIds) {
    for (int panelID : AwaitedPanels()) {
        if (std::ranges::count(panelIds, panelID) == 0) GiveUp(panelID);
    }
}

// While the panel's module starts, only notes that it opens; the rest follows at the end of the start.
bool CPanelManager::OpensOnceStarted(int panelID, int causePanelID) {
    auto creation = m_Creations.find(panelID);
    if (creation == m_Creations.end()) return false;
    creation->second.Request->Active = true;
    creation->second.Request->CausePanelID = causePanelID;
    creation->second.IsClosed = false;
    return true;
}

// Closes what the panel does not want beside it. False when the panel is not to be shown any more: the module of one
// that closes has destroyed it, or has opened a third one, which takes its place.
bool CPanelManager::MakeRoomFor(int panelID) {
    m_Opening.push_back(panelID);
    M_3dSceneUIManager->SetSceneUIDataShowByPanelID(panelID);
    if (std::erase(m_Opening, panelID) > 0 && IsExistsPanel(panelID)) return true;
    if (!IsOpenPanel(panelID)) M_3dSceneUIManager->SetSceneUIDataNotShowByPanelID(panelID);
    return false;
}

void CPanelManager::OnCreatePanel(const Ref<engine::Object>& prefabObj, const engine::Value& paramObjs) {
    Object panel = engine::As<SceneObject>(prefabObj);
    auto built = paramObjs.GetRecord<PanelData>();
    if (!built)
        return Logger::LogError(engine::Format("创建{0}是获取属性失败！！！！", panel ? panel->Name : std::string()));
    int panelID = built->PanelID;
    auto creation = m_Creations.find(panelID);
    // The panel is not wanted any more, or an earlier answer has brought it.
    if (creation == m_Creations.end() || GetPanel(panelID)) return Pool().ReleaseObj(panel);
    std::shared_ptr<PanelData> request = creation->second.Request;
    if (!panel) return OnCreationFailed(*request);

    Place(*request, panel);
    SavePanel(panelID, panel);
    if (request->Active) MakeRoomFor(panelID);
    if (GetPanel(panelID) != panel) return;
    // The panel's module wakes up in here.
    auto component = panel->GetOrAdd<BaseLua>();
    // The module may have destroyed the panel.
    if (GetPanel(panelID) != panel) return;
    if (!request->PanelParameter.IsNil()) component->PanelParameter = request->PanelParameter;
    component->CurrentPanelData = request;
    component->InitSuccess = {this, &CPanelManager::InitUIFinish};
    if (!request->PanelNameInfo) return LogMissingRow(panelID);
    if (request->table) CallLua(ModuleOf(*request->PanelNameInfo) + ".functionParameter", {request->table});
    if (GetPanel(panelID) == panel) PushEscapable(*request->PanelNameInfo);
}

// The panel can be asked for again.
void CPanelManager::OnCreationFailed(const PanelData& request) {
    if (!request.PanelNameInfo) LogMissingRow(request.PanelID);
    Logger::LogError("创建OnCreatePanel失败！！！！");
    GiveUp(request.PanelID);
}

void CPanelManager::Place(const PanelData& request, const Object& panel) const {
    engine::Transform& placement = panel->Placement();
    placement.SetParent(GuiCamera());
    bool isNarrowed = Constants::Instance().IsLGResolution && request.PanelNameInfo &&
                      request.PanelNameInfo->ResourcePath().find("S8") != std::string::npos;
    placement.SetLocalScale({isNarrowed ? 0.972973f : 1, 1, 1});
    placement.SetLocalPosition({});
    // A panel that is made hidden is active until its module has started, but nobody is to see or touch it.
    if (auto layer = panel->Get<engine::Panel>()) layer->IsUnseen = !request.Active;
}

void CPanelManager::InitUIFinish(const std::shared_ptr<PanelData>& data, const Object& panelObject) {
    int panelID = data->PanelID;
    // The panel's module may destroy the panel, and even ask for it anew.
    auto isKept = [&] { return panelObject && GetPanel(panelID) == panelObject; };
    if (!isKept()) return;
    auto creation = m_Creations.extract(panelID);
    panelObject->SetActive(data->Active);
    if (auto layer = panelObject->Get<engine::Panel>()) layer->IsUnseen = false;
    if (isKept() && data->Active) JumpMng->DealOpenPanelJumpData(panelID, data->CausePanelID);
    if (isKept()) m_CreatePanelFinish.Set(panelID, true);
    CallLua("RedHintMng.RefreshPanelRedHintsState", {panelID});
    if (data->PanelNameInfo) ReportCreated(*data->PanelNameInfo);
    data->CreateFinish(panelObject);
    JumpMng->AfterCreateNeedOpenPanel(panelID);
    if (!isKept()) return;
    if (panelID == ENUM_PANEL_ITEMTOOLTIPSPANEL && !IsOpenPanel(ToolTipPanelID)) DisablePanel(panelID, -1, true);
    TriggerPanelEvent(Events::UIEvent::OnPanelOpened, panelID);
    if (!creation || !creation.mapped().IsClosed) return;
    // The module may have opened the panel again as it closed.
    if (IsOpenPanel(panelID)) return ForgetEscapable(panelID);
    // The module may have asked for its models all the same.
    M_3dSceneUIManager->SetSceneUIObjNotShowByPanelID(panelID);
    Hide(panelID);
}

void CPanelManager::EnablePanel(int panelID, const engine::Value& bPanelParameter, int causePanelID) {
    Object panel = GetPanel(panelID);
    if (!panel) return;
    auto component = panel->Get<BaseLua>();
    if (component && !bPanelParameter.IsNil()) component->PanelParameter = bPanelParameter;
    TakeBackRivals(panelID);
    bool isStarting = OpensOnceStarted(panelID, causePanelID);
    if (!MakeRoomFor(panelID) || !panel) return;
    panel->SetActive(true);
    if (isStarting || !IsOpenPanel(panelID)) return;
    JumpMng->DealOpenPanelJumpData(panelID, causePanelID);
    TriggerPanelEvent(Events::UIEvent::OnPanelOpened, panelID);
}

void CPanelManager::DisablePanel(int panelID, int causePanelID, bool dealJumpData) {
    if (!IsExistsPanel(panelID)) return TakeBack(panelID, causePanelID, dealJumpData);
    if (causePanelID != -1) std::erase(m_Opening, panelID);
    // What makes room for the panel may close all that was opened from it. This panel is meant to stay.
    if (!IsOpenPanel(panelID) || std::ranges::count(m_Opening, panelID) > 0) return;
    if (panelID != ENUM_PANEL_ITEMTOOLTIPSPANEL && panelID == ToolTipPanelID)
        DisablePanel(ENUM_PANEL_ITEMTOOLTIPSPANEL, -1, true);
    M_3dSceneUIManager->SetSceneUIDataNotShowByPanelID(panelID);
    JumpMng->DealClosePanelJumpData(panelID, causePanelID, dealJumpData);
    // If it were hidden now, the panel's module would never start.
    if (auto creation = m_Creations.find(panelID); creation != m_Creations.end()) {
        creation->second.Request->Active = false;
        creation->second.IsClosed = true;
        return;
    }
    Hide(panelID);
}

void CPanelManager::Hide(int panelID) {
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
        if (auto creation = m_Creations.find(panelID); creation != m_Creations.end())
            creation->second.Request->Active = false;
        else if (Object panel = GetPanel(panelID))
            panel->SetActive(false);
    }
}

void CPanelManager::DestroyPanel(int panelID) {
    Logger::Log("DestroyPanel::::panelID::::" + std::to_string(panelID));
    if (!IsExistsPanel(panelID)) {
        Logger::Log("DestroyPanel::::m_OpenPanelsByPanelID.ContainsKey(panelID)::false::");
        return TakeBack(panelID, -1, true);
    }
    Logger::Log("DestroyPanel::::m_OpenPanelsByPanelID.ContainsKey(panelID)::true::");
    GiveUp(panelID);
    std::erase(m_Opening, panelID);
    DisablePanel(panelID, -1, true);
    // The panel's module may have opened it again as it closed.
    if (IsOpenPanel(panelID)) M_3dSceneUIManager->SetSceneUIDataNotShowByPanelID(panelID);
    Drop(panelID, true);
}

void CPanelManager::Drop(int panelID, bool withTemplate) {
    Pool().DestroyObject(GetPanel(panelID), withTemplate);
    m_OpenPanelsByPanelID.Remove(panelID);
    m_CreatePanelFinish.Remove(panelID);
    std::erase(m_CanEscapePanels, panelID);
}

void CPanelManager::DestroyAllPanelsExcepts(const std::vector<int>& panelIds) {
    std::vector<int> leaving = m_OpenPanelsByPanelID.Keys();
    std::erase_if(leaving, [&](int panelID) { return std::ranges::count(panelIds, panelID) > 0; });
    for (int panelID : leaving) JumpMng->AddAfterLoadSceneOpen(panelID);
    for (int panelID : leaving) RemovePanel(panelID);
    JumpMng->DealJumpScene();
    GiveUpAllExcept(panelIds);
    M_3dSceneUIManager->DontShowAnything();
}

void CPanelManager::DestroyAllPanelsExceptChangeLoadingPanel() {
    for (int panelID : m_OpenPanelsByPanelID.Keys()) {
        if (panelID != ENUM_PANEL_CHANGELOADINGPANEL) RemovePanel(panelID);
    }
    JumpMng->ClearData();
    GiveUpAllExcept({ENUM_PANEL_CHANGELOADINGPANEL});
    M_3dSceneUIManager->DontShowAnything();
}

void CPanelManager::RemovePanel(int panelID) {
    if (!IsExistsPanel(panelID)) return;
    Drop(panelID, false);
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
    GiveUpAllExcept({});
    m_CreatePanelFinish.Clear();
    engine::UnloadUnusedAssets();
    M_3dSceneUIManager->DontShowAnything();
}

int CPanelManager::IsOpenPanel(int panelID) const {
    Object panel = GetPanel(panelID);
    if (!panel || !panel->Active()) return 0;
    // A panel that is made hidden is active while its module starts.
    auto creation = m_Creations.find(panelID);
    return creation == m_Creations.end() || creation->second.Request->Active;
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

bool CPanelManager::IsSecondPanel(int panelID) {
    auto row = Row<CCreatePanelPara>(panelID);
    return row && row->isSecondPanel == 1;
}

bool CPanelManager::HasSecondPanelOpened() const {
    return std::ranges::any_of(GetOpenedPanelIds(),
                               [this](int panelID) { return IsOpenPanel(panelID) && IsSecondPanel(panelID); });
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

// Puts the panel on top, even when it is on the stack already.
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

engine::Round::Ticket CPanelManager::AwaitPanelEffect(int panelId) {
    return m_PanelEffectRequests.try_emplace(panelId, this).first->second.Join();
}

void CPanelManager::ClearPanelEffect(int panelId) {
    if (auto awaited = m_PanelEffectRequests.find(panelId); awaited != m_PanelEffectRequests.end())
        awaited->second.End();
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
    M_3dSceneUIManager->SetBackgroundShadow(received);
}

void CPanelManager::Startup() {
    PlayerUIHUDManager->Startup();
}

void CPanelManager::Shutdown() {
    PlayerUIHUDManager->Shutdown();
}
