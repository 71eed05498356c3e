#pragma once

#include <limits>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/base/round.h"
#include "engine/objects/scene_object.h"
#include "ui/panel_id.h"

class ByteBuffer;
class C3DSceneUIManager;
class CNewSpawnPool;
class CPanelJumpManager;
class CSceneManager;
class CUIAtlasManager;
class UIHUDManager;
struct CPanelNameInfo;
namespace engine {
class Camera;
class LuaTable;
class WidgetRoot;
}  // namespace engine

// Opens, hides, destroys and finds the panels of the screen by their id. A panel is an instance of the template that
// its table names, bound to a module of the scripts. Closing only hides it; it stays until it is destroyed.
//
// Opening a panel can close and open others before it is shown itself, and every step may run scripts that do the same.
class CPanelManager final : public engine::Component {
    using Object = engine::Ref<engine::SceneObject>;
    using Table = std::shared_ptr<engine::LuaTable>;

 public:
    // A panel that is to be created. It travels through the creation queue and stays with the panel.
    struct PanelData {
        // Gets null when the panel doesn't come.
        using EventHandleCreateFinish = engine::Callback<const Object&>;

        PanelData() = default;
        // A table of the scripts goes to the panel's module, anything else to its component.
        PanelData(int panelID, bool bState, const engine::Value& bPanelParameter, int causePanelID,
                  const EventHandleCreateFinish& createFinish = nullptr);

        int PanelID = 0;
        // The panel from which it is opened, -1 for none.
        int CausePanelID = -1;
        // Whether the panel is shown once it is there.
        bool Active = false;
        // Null when the table has no such panel.
        std::shared_ptr<CPanelNameInfo> PanelNameInfo;
        Table table;
        engine::Value PanelParameter;
        EventHandleCreateFinish CreateFinish;
    };
    using EventHandleUpdateBorder = engine::Callback<bool>;
    using PanelEventDelegate = engine::Callback<int>;

    CPanelManager();
    ~CPanelManager() override;
    void Start() override;

    // The object below which the panels stand; null, which is logged, while the scene has none.
    engine::Ref<engine::Transform> GuiCamera() const;
    engine::Ref<engine::WidgetRoot> GetUIRoot();
    engine::Ref<engine::Camera> Get2DCamera();
    // The screen's width by height, in terms of the design's.
    float GetScreenRatio() const { return m_fScreenRatio; }

    // Shows the panel, or has it created first, hidden if that is wanted.
    void CreatePanel(int panelID, bool isEnable, const Table& table = nullptr, int causePanelID = -1);
    // Shows a panel that comes back by itself, and so takes nothing away that the player has asked for meanwhile.
    void OpenPanel(int panelID, bool isEnable, const Table& table, int causePanelID);
    // Called by the creation queue when the panel's turn has come.
    void CreateWholePanel(const std::shared_ptr<PanelData>& baseInfo);
    // Has the panel created when its turn comes. The request replaces an older one, unless it asks for a hidden panel
    // and the older one for a shown one. A panel that is there by now answers at once.
    static void Queue(const std::shared_ptr<PanelData>& request);
    // Shows the panel only if it has been created already.
    void EnablePanel(int panelID, const engine::Value& bPanelParameter, int causePanelID);
    // The cause is the panel that takes this one's place, -1 when it closes by itself. A request for the panel is taken
    // back.
    void DisablePanel(int panelID, int causePanelID, bool dealJumpData);
    void DisablePanel(const Object& panelObject);
    // Hides the panels without telling anyone.
    void DisableAllPanelsExceptThis(int panelID1, int panelID2);

    void DestroyPanel(int panelID);
    // Clears the screen for another scene, in which some of the panels come back.
    void DestroyAllPanelsExcepts(const std::vector<int>& panelIds);
    void DestroyAllPanelsExceptThis(int iPanelID) { DestroyAllPanelsExcepts({iPanelID}); }
    void DestroyAllPanelsExceptChangeLoadingPanel();
    void DestroyAllPanel();

    // 1 or 0, as the scripts expect.
    int IsOpenPanel(int panelID) const;
    bool IsOpenPanel(ENUMPANELID panelEnum) const { return IsOpenPanel(int(panelEnum)) == 1; }
    // Whether the panel has been created, hidden or not.
    bool IsExistsPanel(int panelID) const { return m_OpenPanelsByPanelID.Contains(panelID); }
    Object GetPanel(int panelID) const;
    // The panel's id; 0 for an object that is no panel.
    int GetPanelId(const Object& go) const;
    std::vector<int> GetOpenedPanelIds() const { return m_OpenPanelsByPanelID.Keys(); }
    bool HasSecondPanelOpened() const;
    // The request for a panel that is on its way to be shown, and not only made ahead of time; null for all others.
    std::shared_ptr<PanelData> AwaitedToShow(int panelID) const;
    void SavePanel(int panelID, const Object& go) { m_OpenPanelsByPanelID.Set(panelID, go); }

    // Tells the callback of the event, and the scripts.
    void TriggerPanelEvent(const std::string& eventName, int panelId);
    // The back key: the panel on top is asked to close; without one, the player is asked whether to quit.
    void DealEscapeEvent();

    // Effects inside a panel end when it closes.
    void AddPanelEffect(int panelId, uint32_t effectKey);
    // The ticket of an effect that still loads: stale once the panel has closed.
    engine::Round::Ticket AwaitPanelEffect(int panelId);
    void ClearPanelEffect(int panelId);

    // For the scripts: the 3D views of the panels.
    void SetSceneUIdataByLua(const std::shared_ptr<ByteBuffer>& buffer);
    void SetSceneUIObjNotShowByLua(int panelID);
    void SetBackgroundShadow(bool received);

    engine::Ref<CUIAtlasManager> GetUIAtlasManager() const { return m_UIAtlaseManager; }
    void Startup();
    void Shutdown();
    void ClearData() {}

    // Every panel that has been created, open or hidden.
    engine::OrderedMap<int, Object> m_OpenPanelsByPanelID;
    // Panels whose creation has begun; true once it is through.
    engine::OrderedMap<int, bool> m_CreatePanelFinish;
    // The panel that the item tooltip belongs to; the scripts set it.
    int ToolTipPanelID = 0;
    // Whether the open panels allow borders beside the screen.
    EventHandleUpdateBorder UpdateBorder;
    PanelEventDelegate PanelOpenEvent, PanelCloseEvent;
    engine::OrderedMap<int, std::vector<uint32_t>> m_PanelUIEffects;

    engine::Ref<C3DSceneUIManager> M_3dSceneUIManager;
    std::shared_ptr<UIHUDManager> PlayerUIHUDManager;
    std::shared_ptr<CPanelJumpManager> JumpMng;

 private:
    std::map<int, engine::Round> m_PanelEffectRequests;

    // A panel that is asked for, from then on until its module has started. Nothing else says whether it is wanted.
    struct Creation {
        // The newest request for the panel.
        std::shared_ptr<PanelData> Request;
        // Somebody has the panel made ahead of time, and needs it even when nobody wants to see it any more.
        bool IsMadeAhead = false;
        // When the panel's template was last asked for, in game time.
        float BuiltSince = -std::numeric_limits<float>::infinity();
        // The panel was closed while its module started, and is hidden as soon as that is over.
        bool IsClosed = false;
    };

    void ReadScreen();
    // The name of the panel's module in the scripts.
    static std::string ModuleOf(const CPanelNameInfo& row);
    CNewSpawnPool& Pool() const;

    void Expect(const std::shared_ptr<PanelData>& request);
    bool AnswersAtOnce(const PanelData& request);
    void TakeBack(int panelID, int causePanelID, bool dealJumpData);
    void TakeBackRivals(int panelID);
    static bool IsSecondPanel(int panelID);
    std::vector<int> AwaitedPanels() const;
    void GiveUp(int panelID);
    void GiveUpAllExcept(const std::vector<int>& panelIds);
    bool OpensOnceStarted(int panelID, int causePanelID);
    bool MakeRoomFor(int panelID);

    void OnCreatePanel(const engine::Ref<engine::Object>& prefabObj, const engine::Value& paramObjs);
    void OnCreationFailed(const PanelData& request);
    void Place(const PanelData& request, const Object& panel) const;
    void InitUIFinish(const std::shared_ptr<PanelData>& data, const Object& panelObject);
    void PushEscapable(const CPanelNameInfo& row);
    void ForgetEscapable(int panelID);
    void Hide(int panelID);
    void Drop(int panelID, bool withTemplate);
    // Destroys the panel and tells that it is closed.
    void RemovePanel(int panelID);

    // The panels that the back key closes, the top last.
    std::vector<int> m_CanEscapePanels;
    std::map<int, Creation> m_Creations;
    // Panels that are about to be shown again, while others make room.
    std::vector<int> m_Opening;
    engine::Ref<CSceneManager> m_SceneMng;
    engine::Ref<CUIAtlasManager> m_UIAtlaseManager;
    mutable engine::Ref<engine::SceneObject> m_GuiCamera;
    engine::Ref<engine::WidgetRoot> m_UIRoot;
    engine::Ref<engine::Camera> m_2DCamera;
    float m_fScreenRatio = 1;
};
