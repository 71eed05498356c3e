#pragma once

#include "actors/agent.h"
#include "engine/base/round.h"

class AgentPlayerEvent;
class CameraController;
class CMainPlayerInfo;
class CTouchInputProvider;
class RoleAttribute;
class SplineController;

// A player: the main player, or another one.
class AgentPlayer final : public Agent {
 public:
    void Initialize() override;
    void Update() override;
    void OnEnable() override;
    void OnDisable() override;
    void Destroy() override;
    void FillHUD() override;
    // The main player's new body goes on with automatic fighting, and keeps his arrow and his button.
    void TakeOver(CDynamicObject& object) override;
    void UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize) override;
    // The other player is in the main player's team, and is not the main player himself.
    bool IsTeamFriend(const Ref<Agent>& currentAgent) const override;
    void ShowRelation() override;
    // Judges by this player's own id, whatever is passed.
    bool IsCurPlayerByGlobalID(uint32_t globalId) const;
    // Creatures in the scene that serve the player.
    std::vector<Ref<AgentMonster>> GetPets() const;
    // Chooses the boss that the main screen shows.
    void UpdateBossHud() override;

    // Steps of the start-up.
    void InitPlayerData();
    void InitUserInfo();
    void InitMainCamera();
    void SetCameraController();
    // Aims the camera at the player, or at his mount. While the player is hidden, that waits.
    void FocusCamera();
    // Lets the camera look at the middle of the player, or at the saddle of the mount. The player runs this routine.
    engine::Routine InitMainCameraFoucus(Ref<engine::SceneObject> target, bool riding);
    void AddSimpleShadow();

    // Lines of the head-up display.
    void InitOtherPalyerNameColor() { ShowNameColor(); }
    void InitHpShowState();
    void InitGuildInfo();
    void InitTitleIcon();
    void InitGuildWarTeamId();
    void InitGuildWarWeaponSp();
    void InitBorderWarLetterSp();
    void InitVipLv();
    void InitPKInfo(uint16_t type);

    // Sends the main player to a place in this or another scene.
    void SetSeekTarget(int targetSceneId, const Vector3& position);
    void ResetSeekTarget();
    void SetMovePathwithNoTarget(int sceneId, const Vector3& position);
    void DelEffectBySeekTarget();
    void DelCamionFollow();
    // Unlike for other actors, true means that no walk began: the player is there already, or can't get there.
    bool SetMovePath(const Vector3& targetPos, const Ref<Agent>& target) override;
    void PutAt(const Vector3& position) override;
    void MoveFinish() override;
    void MoveBreak() override;
    // The joystick ends every travel.
    void OnTouchMove();

    void UseSkill(int skillId);
    void UseIsCommonAttack(bool on);
    bool IsAttackByMp(int skillId) const;
    void UpdateSkillLv();
    // The player is at a lever, or at something else that takes its time.
    bool IsGathering() const;
    // Gathering begins within so many seconds after the touch, if ever.
    static constexpr float GatheringBegins = 2;

    void InitializeWing() override;
    void WingFlight() override;
    void WingFall() override;
    // The take-off, or the landing, is over.
    void SetFlyPosition();
    void SetFallPosition();
    // Puts the player at the end of the take-off or the landing that is due, if any. Of both, the later one holds.
    void EndLayerChange();
    void CreateWingFlyEffect();

    std::shared_ptr<::RoleAttribute> RoleAttribute;
    // Only the main player has these.
    std::shared_ptr<::AgentPlayerEvent> AgentPlayerEvent;
    Ref<CameraController> MainCameraController;
    Ref<CTouchInputProvider> TouchInput;
    Ref<SplineController> m_SplineController;
    // Set by the control that aims skills; takes whether the aiming starts.
    engine::Multicast<bool> UpdateSkillTouchMoveDirection;
    // For the scripts.
    engine::Multicast<bool> UseAttack;

    // The joystick moves the player.
    bool m_IsTouchMove = false;
    // The player is in the trigger of a door or a collection point.
    bool m_IsTriggerDoor = false;
    bool m_IsTriggerBossAnim = false;
    bool m_IsSendWingFly = false;
    // The scene to which the travel leads, 0 without a travel.
    int TargetSceneId = 0;

 protected:
    void EndWhatNeedsFeet() override;

 private:
    void ForgetEarlierLife();
    // The button is for what the main player stands at.
    void ForgetButton() const;
    float FocusHeightOnFoot(const Ref<engine::SceneObject>& model);
    void ShowHpBar();
    // False when the stick turns a skill, which is all that the player does in this frame.
    bool FollowJoystick(const Vector3& direction);
    bool IsSkillSteerable() const;
    // A shape with a view of its own holds the camera and the player.
    bool IsViewLocked() const;
    void HideTravelMarker();
    // No walk to the goal has begun. True when the player is there already, false when no way leads there.
    bool IsAt(const Vector3& goal) const;
    void ChangeTeam(int team);
    void ShowPkMode();
    // The player's wings still load. Once loaded, they would treat him as somebody who had just appeared there.
    void ChangeLayerWithoutWings(ByteBuffer& landingPlace);
    // What the main screen shows follows the main player's properties.
    void RefreshMainScreen(int property);
    void CelebrateLevel(CMainPlayerInfo& user);

    // Lasts from the order to travel to the arrival, or to whatever else ends the journey.
    engine::Round m_Journey{this};
    // Below 0 until the height has been measured.
    float m_fCameraToPlayerCenterHeightNoRide = -1;
    bool m_AwaitsFocus = false;
};
