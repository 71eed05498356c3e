#pragma once

#include <memory>
#include <vector>

#include "engine/objects/component.h"
#include "engine/objects/transform.h"

class Agent;
class AgentPlayer;
class CPlayerWing;
class CUIMainSkillView;
class SDamageDataInfo;
namespace engine {
class Label;
class ScaleTween;
class Sprite;
class TweenGroup;
}  // namespace engine

// The controls of the main screen around the skill bar: riding, flying, automatic fighting, the combo counter, the
// ping, and folding the screen away. The callbacks that it hands out end with it.
class CUIMain final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using Object = Ref<engine::SceneObject>;

 public:
    Ref<CUIMainSkillView> m_SkillView;
    Object m_ObjectCameraAngle;
    // Buttons, each with what shows that it is on.
    Object m_WingFly, m_flyButtonSelect;
    Object m_rideButton, m_rideButtonSelect;
    Object m_AutoFight, m_AutoFightEffect;
    Object m_HideMainPanel, m_ShowMainPanel;
    // The combo counter, the template of its digits, and where they go.
    Ref<engine::TweenGroup> m_MultiHit;
    Ref<engine::Sprite> m_MultiHitNum;
    Ref<engine::Transform> m_MultiHitNumParentTrans;
    Object m_autoSeekEffect;
    Ref<engine::Label> m_pingValueLabel;
    // How many frames have passed.
    int m_iUpdateTime = 0;

    void Start() override;
    void OnEnable() override;
    void Update() override;
    void OnDestroy() override;

    void Init();
    void OnSetRideShow(bool clickRideState);
    void OnSetFlyShow(bool clickFlyState);

 private:
    struct ComboDigit {
        Ref<engine::Sprite> Sprite;
        Ref<engine::ScaleTween> Tween;
    };

    void Connect();
    void InitShow();
    void InitSkillShow();
    void InitWingShow(bool bState);
    void PlayAutoFightEffect();
    void StopAutoFightEffect();

    void OnRideClick(const Object& button);
    void GetOnMount(AgentPlayer& player) const;
    void OnClickFly(const Object& button);
    void OnAutoFightClick(const Object& button);
    void OnClickHideMainPanel(const Object& button);
    void OnClickShowMainPanel(const Object& button);
    // Ends the folding, also when a panel brings the screen back.
    void Unfold();
    void CameraDefaultAngle(const Object& button);

    void InitMultiHit();
    void OnMultiHitAdd(int beHitState, const std::shared_ptr<SDamageDataInfo>& damage, const Ref<Agent>& damaged);
    void ShowMultiHit();
    void AddComboDigit();
    void HideMultiHit();

    void RefreshPingValue(double value);
    void StartNetworkReports();
    engine::Routine CheckNetWorkState();

    // The rest of the scene's resources is loaded once the screen is up.
    void UpdateAdvanceLoading();
    void OnBeforehandLoad();

    // The player whom the screen showed last.
    Ref<AgentPlayer> m_MainAgentPlayer;
    Ref<CPlayerWing> m_CPlayerWingOpen;
    bool m_bCreateSuccess = false;
    bool m_IsFoldedAway = false;
    // Whether the advance loading is due, and whether it has begun.
    bool m_bFirstLoadResource = true, m_bResourceLoadSuccess = false;
    int m_SysFlowTipsEventIDNoWing = 0;
    int m_iLevelUnlockWing = 0;
    float m_downRideTime = 0;
    // The ping in milliseconds.
    double m_curPingValue = 0;
    engine::Routine m_NetworkReports;
    int m_startMultiHitShowNum = 0, m_multiHitMaxNum = 0, m_disappearMultiHitShowTime = 0;
    int m_currentMultiHitNum = 0;
    // The digits of the combo counter, the units first.
    std::vector<ComboDigit> m_multiHitNums;
    engine::Vector3 startXPos;
};
