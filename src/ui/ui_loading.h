#pragma once

#include <memory>
#include <string>

#include "engine/objects/scene_object.h"

class ByteBuffer;
class CMainPlayerInfo;
class CPanelManager;
class CSceneManager;
namespace engine {
class Slider;
}

// The second half of a change of the scene, behind the loading panel. It stands in the small scene "Loading" and runs
// from its wake-up until it destroys itself: it clears what is left of the old scene, loads the new one, tells the
// server, waits for the main player, and opens the panels.
class CUILoading final : public engine::Component {
    using Object = engine::Ref<engine::SceneObject>;

 public:
    // The bar of the small scene, until that of the loading panel takes its place.
    engine::Ref<engine::Slider> slider;

    void Awake() override;
    void OnDestroy() override;

    // Another change of the scene begins: a loading that is still behind its panel goes no further.
    static void CutShort();
    // The player leaves the world: the loading ends wherever it is. It may itself be the caller.
    static void Abandon();

 private:
    void InitUILoading();
    engine::Routine ClearData();
    void Create3DUI();
    void OnBeforehandLoad();
    void LoadSceneResource();
    engine::Routine Load(std::string strSceneName);
    void AfterLoadedScene();
    void SendLoadScene();

    // The new world is there: goes on with its panels.
    void LoadResourceUI();
    void TellFirstScene();
    void OpenPanelOfSituation();
    void CreateEffectFinish(const Object& UIObject);
    void CreateMainFinish(const Object& UIObject);
    void CreateNeedOpenPanelFinish();
    void SendServerLoadFinish();
    void GoOnWithTravel();

    engine::Routine SetDeleteObject();
    bool CheckLoadNextScene();
    void LetPlayerGoOn();
    void Leave();

    void CheckNetWorkState();
    void OnRestartButtonClick(Object go);
    void OnPlotAwake(std::shared_ptr<ByteBuffer> buffer);
    void OnDeleteLoadingUI();

    // The loading's own object lies below the widgets' camera, which scripts and the entrance of a boss switch off. The
    // steps go on all the same.
    void Begin(const engine::Routine& step);
    void SetBar(float value);
    void AddToBar(float share);
    void CreatePanel(int panelID, void (CUILoading::*finish)(const Object&));
    CMainPlayerInfo& User() const;

    engine::Ref<CSceneManager> m_SceneMng;
    engine::Ref<CPanelManager> m_PanelMng;
    // The last step that has begun.
    engine::Routine m_Step;
    // The dialog of the loading panel for a load that takes too long.
    Object m_NetworkPanel;
    // How many seconds may pass before that dialog comes.
    float m_fLoadCheckNetWorkConnectTime = 15;
    // A cutscene was announced; the end of the loading waits for it.
    bool IsPlayPlot = false;
    int WaitPlotIndex = 0;
    // The panels of this scene are being created.
    bool m_bLoadUIExecute = false;
    // The loading panel is gone.
    bool m_bIsUncovered = false;
};
