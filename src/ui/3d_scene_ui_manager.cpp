/*
 * Decides what stays on the screen while panels open and close: world camera, model scene, HUD,
 * main panel, coin panel and border. Opening a panel records its id in m_PanelsState and applies
 * its CCreatePanelPara row; closing removes the id and works out anew what the remaining panels
 * demand. The model scene is loaded when first needed, and the ambient light then changes between
 * its own and the world's. GetRenderSetting has to store the world's light and fog before they can
 * be given back.
 */
#include "ui/3d_scene_ui_manager.h"

#include "assets/asset_manager.h"
#include "core/constants.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/cameras/camera.h"
#include "engine/rendering/render_settings.h"
#include "engine/rendering/renderer.h"
#include "engine/widgets/widget_root.h"
#include "engine/window/window.h"
#include "scene/cameras/fashion_camera.h"
#include "scene/cameras/shown_cameras.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/panel_name_info.h"
#include "ui/panel_manager.h"
#include "ui/root_ui.h"
#include "world/scene_manager.h"

using engine::Single;

namespace {

// Modest panels never change what else is on the screen.
bool IsModest(int panelID) {
    // Both callers ask this after RaiseBorder, so the border still follows these panels.
    return panelID == ENUM_PANEL_MAIN || panelID == ENUM_PANEL_COINPANEL ||
           panelID == ENUM_PANEL_NEW_PLAYER_GUIDE_PANEL;
}

void SetDisplaysShown(bool show) {
    if (auto root = RootUIHUD::Root()) root->SetActive(show);
}

}  // namespace

// Start and the methods for panels use these pointers unchecked, so this has to run first.
void C3DSceneUIManager::Awake() {
    m_panelMng = Ioo::PanelManager();
    m_sceneMng = Ioo::SceneManager();
}

void C3DSceneUIManager::Start() {
    auto root = m_panelMng->GetUIRoot();
    engine::Vector2 screen = engine::WidgetRoot::ScreenSize();
    // How much wider the UI's design is than the screen, as a factor for the camera's angle. A
    // design of 1280 x 720 on a screen of 1024 x 768 gives 1.78 / 1.33 = 1.33, so a FieldOfView of
    // 30 becomes 40.
    if (root) m_currentHeightResolution = float(root->ManualWidth) / float(root->ManualHeight) / (screen.x / screen.y);
}

C3DSceneUIManager::Light C3DSceneUIManager::Light::Now() {
    const auto& settings = Single<engine::RenderSettings>();
    return {settings.AmbientSky, settings.AmbientEquator, settings.AmbientGround};
}

void C3DSceneUIManager::SceneUIInit(const EventHandleInitOK& initOK) {
    m_PanelsState.Clear();
    SetMainCamera(true);
    m_DicpanelObject.Clear();
    m_Choices.clear();
    // An earlier waiter has given up.
    InitOK = initOK;
    // With the scene already asked for, the caller is answered at once; otherwise LoadSceneUI
    // answers when it is done.
    if (!IsHave3DSceneUI) {
        StartRoutine(LoadSceneUI(ENUM_PANEL_NONE));
        return;
    }
    InitOK();
    InitOK = nullptr;
}

// Loads the scene of the models. A panel that has asked for it meanwhile is shown then.
engine::Routine C3DSceneUIManager::LoadSceneUI(int panelID) {
    // Set before the wait, not after it, so that a panel that opens meanwhile does not start a
    // second load.
    IsHave3DSceneUI = true;
    GetUI3dResInfoByModelID();
    auto bundles = Ioo::AssetBundleManager();
    // The login scene may not have been given back yet; loading another scene would lose track of it.
    bundles->UnLoadLastScene();
    engine::Routine loading = bundles->LoadSceneAsync("scene_UI", engine::SceneMode::Additive);
    co_await loading;
    bundles->UnLoadLastScene();
    FindSceneUI();
    // A panel that closed during the wait has left m_PanelsState and is not shown any more.
    if (m_PanelsState.Contains(panelID)) ShowSceneUI(panelID);
    InitOK();
    InitOK = nullptr;
}

void C3DSceneUIManager::FindSceneUI() {
    const auto& authored = engine::AuthoredSettings("scene_UI");
    m_UILight = {authored.AmbientSky, authored.AmbientEquator, authored.AmbientGround};
    m_StoneObj = engine::FindByPath(CConstDefine::SceneUIStoneObjStr);
    if (!m_StoneObj) Logger::LogError("cannot find stoneObj in scene_UI");
    m_Background = engine::FindByPath(CConstDefine::SceneUIBackgroundPath);
    if (!m_Background) Logger::LogError("cannot find background object in scene_UI");
    if (auto object = engine::FindTagged("Camera3D")) Camera3D = object->Get<engine::Camera>();
    if (!Camera3D) return;
    // The scene starts out hidden, with the world's light in force, until ShowSceneUI turns both
    // round.
    SetRenderSettingColor(false);
    SetCameraState(false);
}

void C3DSceneUIManager::SetCameraState(bool state) {
    ShownCameras::Get().HideModels(CameraUser::Panels, !state);
}

// Call this while the world's own light is in force. After SetRenderSettingColor(true) it would
// store the panels' light as the world's.
void C3DSceneUIManager::GetRenderSetting() {
    m_SceneLight = Light::Now();
    m_IsFogOn = Single<engine::RenderSettings>().Fog;
}

void C3DSceneUIManager::SetRenderSettingColor(bool openSceneUI) {
    const Light& light = openSceneUI ? m_UILight : m_SceneLight;
    auto& settings = Single<engine::RenderSettings>();
    settings.AmbientSky = light.Sky;
    settings.AmbientEquator = light.Equator;
    settings.AmbientGround = light.Ground;
}

void C3DSceneUIManager::SetBackgroundShadow(bool received) {
    auto renderer = m_Background ? m_Background->Get<engine::Renderer>() : nullptr;
    if (renderer) renderer->ReceivesShadows = received;
}

// Logs a missing row and returns null, on which the callers stop.
std::shared_ptr<CCreatePanelPara> C3DSceneUIManager::RowOf(int panelID) {
    auto row = Row<CCreatePanelPara>(panelID);
    if (!row) Logger::LogError("createPanelPara table does not contain this key:::" + std::to_string(panelID));
    return row;
}

// False when a row is missing: then no later rule applies either.
bool C3DSceneUIManager::RaiseBorder(const std::vector<int>& panels) {
    bool isAllowed = true;
    // The first panel that forbids the border settles it, and the rows after it are not looked up.
    // Values of 1, 0, 1 stop at the second panel and give false; with no panel open the border is
    // allowed.
    for (size_t i = 0; i < panels.size() && isAllowed; ++i) {
        auto row = RowOf(panels[i]);
        if (!row) return false;
        isAllowed = row->IsShowBorder != 0;
    }
    m_panelMng->UpdateBorder(isAllowed);
    return true;
}

void C3DSceneUIManager::SetSceneUIDataShowByPanelID(int panelID) {
    // Recorded first, so that the panel's own row counts for the border too. The keys are then
    // copied, and later changes to m_PanelsState do not disturb the loops over them.
    m_PanelsState.Set(panelID, true);
    std::vector<int> panels = m_PanelsState.Keys();
    if (!RaiseBorder(panels) || IsModest(panelID)) return;
    auto row = Row<CCreatePanelPara>(panelID);
    if (!row) {
        return Logger::LogError("createPanelPara Table does not contain this data::which key value is::::" +
                                std::to_string(panelID));
    }
    if (!CloseSecondPanels(*row, panels)) return;
    if (row->RelationWithHud == 0) SetDisplaysShown(false);
    // A main panel that is still on its way belongs to the loading.
    if (row->RelationWithMainPanel == 0 && m_panelMng->IsOpenPanel(ENUM_PANEL_MAIN))
        m_panelMng->DisablePanel(ENUM_PANEL_MAIN, panelID, true);
    if (row->IsCreateCoinPanel == 1) CreateCoinPanel(panelID, *row);
    if (row->IsCreateSceneUI == 1) {
        if (IsHave3DSceneUI)
            ShowSceneUI(panelID);
        else
            StartRoutine(LoadSceneUI(panelID));
    }
    if (row->IsShowMainCamera == 0) SetMainCamera(false);
}

// Of the second panels one is open at a time. False when a row is missing.
bool C3DSceneUIManager::CloseSecondPanels(const CCreatePanelPara& opening, const std::vector<int>& panels) {
    // The list contains the opening panel itself, which the comparison with opening.Id keeps open.
    for (int panelID : panels) {
        auto row = RowOf(panelID);
        if (!row) return false;
        if (opening.isSecondPanel == 1 && row->isSecondPanel == 1 && panelID != opening.Id)
            m_panelMng->DisablePanel(panelID, opening.Id, true);
    }
    return true;
}

void C3DSceneUIManager::CreateCoinPanel(int panelID, const CCreatePanelPara& row) {
    CallLua("CoinPanel.CreateCoinPanelByPanelID", {panelID, row.CoinPanelShowType});
}

void C3DSceneUIManager::ShowSceneUI(int panelID) {
    SetRenderSettingColor(true);
    SetCameraState(true);
    SetMainCameraBeautifyCompState(true, panelID);
    // The stone belongs to three panels only. The others hide it, as they share the scene.
    if (m_StoneObj) {
        m_StoneObj->SetActive(panelID == ENUM_PANEL_ROLE || panelID == ENUM_PANEL_BAGPANEL ||
                              panelID == ENUM_PANEL_CULTIVATECHANGEPANEL);
    }
    SetSceneUIDataByPanelID(panelID);
}

void C3DSceneUIManager::SetSceneUIDataByPanelID(int panelID) {
    auto row = RowOf(panelID);
    if (!row || !Camera3D) return;
    Camera3D->Depth = row->CameraDepth;
    Camera3D->FieldOfView = row->FieldOfView * m_currentHeightResolution;
    Camera3D->Placement().SetLocalPosition(row->GetLocalPos());
    Camera3D->Placement().SetLocalEulerAngles(row->GetRotationPos());
}

void C3DSceneUIManager::SetMainCamera(bool show) {
    // Without a world camera nothing draws over the last picture.
    if (!show && m_sceneMng->GetMainCamera()) Single<engine::Window>().Clear();
    ShownCameras::Get().HideWorld(CameraUser::Panels, !show);
}

void C3DSceneUIManager::SetSceneUIDataNotShowByPanelID(int panelID) {
    m_PanelsState.Remove(panelID);
    std::vector<int> panels = m_PanelsState.Keys();
    if (!RaiseBorder(panels) || IsModest(panelID)) return;
    // The closed panel is already out of the list, so each setting below follows the panels that
    // remain.
    auto demands = GatherDemands(panels);
    if (!demands) return;

    if (Camera3D && panelID == ENUM_PANAEL_FASHION) {
        if (auto preview = Camera3D->Host().Get<CFashionCamera>()) preview->SetEnabled(false);
    }
    if (!demands->setSceneUIData) HideSceneUI(panelID);
    if (demands->showUIHUD) SetDisplaysShown(true);
    // Outside the game the main panel is not brought back, even if no open panel objects.
    if (demands->showMainPanel && m_sceneMng->isInGame()) m_panelMng->CreatePanel(ENUM_PANEL_MAIN, true, nullptr, -1);
    if (panelID != ENUM_PANEL_COINPANEL && !demands->showCoinPanel)
        m_panelMng->DisablePanel(ENUM_PANEL_COINPANEL, -1, true);
    SetMainCamera(demands->showMainCamera);
    SetSceneUIObjNotShowByPanelID(panelID);
}

// Null when a row is missing.
std::optional<C3DSceneUIManager::ShowPanelData> C3DSceneUIManager::GatherDemands(const std::vector<int>& panels) {
    // One panel is enough to turn a demand: the world camera, HUD and main panel only ever go to
    // false here, the model scene and coin panel only to true.
    ShowPanelData demands;
    for (int panelID : panels) {
        auto row = RowOf(panelID);
        if (!row) return std::nullopt;
        if (row->IsShowMainCamera == 0) demands.showMainCamera = false;
        // The first panel that asks for it decides on the camera.
        if (row->IsCreateSceneUI == 1 && !std::exchange(demands.setSceneUIData, true) && panelID != ENUM_PANAEL_FASHION)
            SetSceneUIDataByPanelID(panelID);
        if (row->RelationWithHud == 0) demands.showUIHUD = false;
        if (row->RelationWithMainPanel == 0) demands.showMainPanel = false;
        // std::exchange returns the old value, so only the first panel that wants coins creates
        // the coin panel.
        if (row->IsCreateCoinPanel == 1 && !std::exchange(demands.showCoinPanel, true)) CreateCoinPanel(panelID, *row);
    }
    return demands;
}

// The panel is the one that closes, 0 for none.
void C3DSceneUIManager::HideSceneUI(int panelID) {
    if (!Camera3D) return;
    SetRenderSettingColor(false);
    SetCameraState(false);
    if (m_sceneMng->GetMainCamera()) SetMainCameraBeautifyCompState(false, panelID);
}

// ENUM_PANEL_NONE is among the ids that change the fog, so the world's fog comes back too if there
// is a world camera.
void C3DSceneUIManager::DontShowAnything() {
    m_PanelsState.Clear();
    SetMainCamera(true);
    HideSceneUI(ENUM_PANEL_NONE);
}

void C3DSceneUIManager::SetMainCameraBeautifyCompState(bool isOpenPanel, int panelID) {
    // A reference, so the assignment below changes the setting itself. For the listed panels fog
    // is on while they open and returns to m_IsFogOn when they close; for others it stays as it
    // is.
    bool& fog = Single<engine::RenderSettings>().Fog;
    if (panelID == ENUM_PANEL_TALKPANEL || panelID == ENUM_PANEL_MISSIONACCEPTPANEL ||
        panelID == ENUM_PANEL_MOVIEPLOTPANEL || panelID == ENUM_PANEL_NONE)
        fog = isOpenPanel || m_IsFogOn;
    Logger::Log(engine::Format("RenderSettings.fog = {0}", fog));
}

// Groups the rows by model, so that GetMatchInfo searches those of one model only. Before this has
// run it finds nothing.
void C3DSceneUIManager::GetUI3dResInfoByModelID() {
    for (const auto& [id, row] : Rows<CUI3dResInfo>()) m_DicmodelResInfos[row->modelID].Set(row->keyID, row);
}

// Returns the first row of the model that fits the panel. A conditionID of 0 accepts any key1,
// while 2 accepts only rows whose key1 is 2. Without a match it logs an error and returns null,
// which callers have to check.
C3DSceneUIManager::Placement C3DSceneUIManager::GetMatchInfo(int modelID, int panelID, int conditionID) const {
    if (const auto* places = m_DicmodelResInfos.TryGet(modelID)) {
        for (const auto& [key, row] : *places) {
            if (row->panelID == panelID && (conditionID == 0 || row->key1 == conditionID)) return row;
        }
    }
    Logger::LogError(
        engine::Format("请检查数据表（ui3d_res）中是否存在模型ID为：{0}所属面板ID号为：{1} 键值1为：{2}的数据是否存在?",
                       modelID, panelID, conditionID));
    return nullptr;
}
