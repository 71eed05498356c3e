#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/base/round.h"
#include "engine/objects/scene_object.h"

class Agent;
class ByteBuffer;
class CPanelManager;
class CPlayerChangeEquip;
class CSceneManager;
class RoleAttribute;
struct CCreatePanelPara;
struct CModelResInfo;
struct CUI3dResInfo;
namespace engine {
class Camera;
}

// What an open panel does to the rest of the screen, as its row says: which other panels, displays and cameras stay.
// And the models that panels show: the camera of the scene "scene_UI" draws them between the world and the widgets.
class C3DSceneUIManager final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using Object = engine::Ref<engine::SceneObject>;
    using Placement = std::shared_ptr<CUI3dResInfo>;

 public:
    using EventHandleInitOK = engine::Callback<>;

    void Awake() override;
    void Start() override;

    // Forgets all panels. The callback comes when the scene of the models is there: it is loaded once in a run.
    void SceneUIInit(const EventHandleInitOK& initOK);
    // The scene of the models has been asked for.
    bool IsHave3DSceneUI = false;
    // Null until the scene of the models is there.
    Ref<engine::Camera> Camera3D;
    void SetCameraState(bool state);
    // Keeps the light of the new world scene.
    void GetRenderSetting();
    // The light of the models, or that of the world.
    void SetRenderSettingColor(bool openSceneUI);
    void SetBackgroundShadow(bool received);

    // A panel opens, or closes.
    void SetSceneUIDataShowByPanelID(int panelID);
    void SetSceneUIDataNotShowByPanelID(int panelID);
    void DontShowAnything();
    // Points the camera as the panel's row says.
    void SetSceneUIDataByPanelID(int panelID);
    void SetSceneUIObjNotShowByPanelID(int panelID);
    // Some panels put fog behind the models.
    void SetMainCameraBeautifyCompState(bool isOpenPanel, int panelID);

    // A script wants to see a model in a panel: the panel's id, then what that panel needs.
    void SetSceneUIDataThroughLua(const std::shared_ptr<ByteBuffer>& buffer);

    // Where a model stands in a panel. Some have several places there: the condition tells which, 0 the first.
    Placement GetMatchInfo(int modelID, int panelID, int conditionID) const;

    // Shows a model of the table. It comes out of a pool, so it may arrive later.
    void ShowModel(int id, int panelID, int key1);
    void ShowCampModel(int modelID, int panelID, int key1) { ShowMember(modelID, panelID, key1); }
    void ShowTeamModel(int modelId, int panelID, int posIndex) { ShowMember(modelId, panelID, posIndex); }
    // A copy of the main player as he looks now; null when there is none to copy.
    Object Create3dUIPlayer(const Placement& info);
    // Puts a model in its place, given as its row.
    void CreateFinish(const Ref<engine::Object>& obj, const engine::Value& paramObj);
    // The model of a monster or an NPC of the scene; null for anything else.
    std::shared_ptr<CModelResInfo> GetModelInfoByCrid(int crid) const;

    // The main player has put something on or taken it off.
    void UpdatePlayerModel(int equipType, int excelID, bool isRemove);
    void UpdatePlayerEffects(int equipType, int equipExcelId, int lvl);
    void UpdateEquipEffect(const Object& newPlayer, const RoleAttribute& attr);
    // Ends all effects below the target, except those with this text in their name.
    void RemoveEffects(const Ref<engine::Transform>& target, int layer, const std::string& except);
    void DealWithPlayEffect(const Object& player);
    void SetEffectDeactive(const Object& go);

 private:
    // What the panels that stay open ask for.
    struct ShowPanelData {
        bool setSceneUIData = false;
        bool showUIHUD = true;
        bool showMainPanel = true;
        bool showCoinPanel = false;
        bool showMainCamera = true;
    };
    using Models = engine::OrderedMap<std::string, Object>;

    engine::Routine LoadSceneUI(int panelID);
    void FindSceneUI();
    void GetUI3dResInfoByModelID();

    static std::shared_ptr<CCreatePanelPara> RowOf(int panelID);
    bool RaiseBorder(const std::vector<int>& panels);
    std::optional<ShowPanelData> GatherDemands(const std::vector<int>& panels);
    bool CloseSecondPanels(const CCreatePanelPara& opening, const std::vector<int>& panels);
    void ShowSceneUI(int panelID);
    void HideSceneUI(int panelID);
    void SetMainCamera(bool show);
    static void CreateCoinPanel(int panelID, const CCreatePanelPara& row);

    void ShowMainPlayer(int panelID);
    Object ShowMainPlayer(int panelID, int condition);
    void ShowOtherPlayer(int panelID, int proId);
    void ShowMember(int modelId, int panelID, int key1);
    void ShowAs(const char* variant, int id, int panelID, int key1);
    void Build(const CModelResInfo& model, const engine::Value& placement, const char* variant);
    void Place(const Ref<engine::Object>& obj, const engine::Value& paramObj, const char* variant);
    engine::Round& ChoiceAt(const CUI3dResInfo* row);
    Ref<Agent> MainPlayer() const;

    // The model that the panel has under this key; null when there is none.
    Object HeldModel(int panelID, const std::string& key) const;
    static void Hide(const Object& model);
    static std::string KeyOf(const CModelResInfo& model, const CUI3dResInfo& row);
    Object GetDestroyOnLoadObj();
    void SetObjPosAfterCreate(const Object& obj, const Placement& resInfo, const char* variant);
    void Dress(const Object& obj, const Placement& resInfo);
    void DressForFashion(const Object& obj);
    void OnSetModelInfo(const Object& mGameObj);
    void RefreshFashion(const Object& obj);
    // Dresses the model as the main player is now. What it has worn so far may be old, or a stranger's.
    Ref<CPlayerChangeEquip> DressAsMainPlayer(const Object& obj) const;
    // Plays the idle state, or the other one on models that lack it.
    void PlayIdle(const Object& obj, const char* otherwise);
    engine::Routine SetObjectShow(Object go);

    Ref<CSceneManager> m_sceneMng;
    Ref<CPanelManager> m_panelMng;
    EventHandleInitOK InitOK;
    // Open panels, in the order in which they were opened.
    engine::OrderedMap<int, bool> m_PanelsState;
    // What the player's model stands on, and what is behind it.
    Object m_StoneObj, m_Background;
    // The design's aspect ratio, as a share of the screen's.
    float m_currentHeightResolution = 1;

    struct Light {
        engine::Color Sky = engine::Color::Black, Equator = engine::Color::Black, Ground = engine::Color::Black;

        static Light Now();
    };
    Light m_UILight, m_SceneLight;
    bool m_IsFogOn = false;

    // The places of each model, by their key.
    engine::OrderedMap<int, engine::OrderedMap<int, Placement>> m_DicmodelResInfos;
    // The models of each panel. They stand below an object that goes with the world scene.
    engine::OrderedMap<int, Models> m_DicpanelObject;
    Object m_destroyOnLoadObjs;
    // The models that panels wait for, by panel and place. A request ends when the panel closes or shows another model
    // there.
    std::map<int, std::map<int, engine::Round>> m_Choices;
    // The clothes of the player's models that follow the player.
    engine::OrderedMap<int, Ref<CPlayerChangeEquip>> m_ChangeEquipComps;
    // What the cutscene panel was last asked to show.
    int m_PlotByTaskModelId = 0;
};
