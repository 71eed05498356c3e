#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/input/input.h"
#include "engine/objects/component.h"
#include "engine/objects/transform.h"

class Agent;
class AgentPlayer;
class CSkillDamageZone;
class Skill;
class SkillManager;
namespace engine {
class Sprite;
}

// The joystick that opens over a skill's button while it is held. Its knob aims the skill, which a zone on the ground
// shows; a release over the cancel button drops the skill. The callbacks that it hands out end with it.
class CUISkillTouch final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using Vector3 = engine::Vector3;

 public:
    // The knob and its ring.
    Ref<engine::Transform> m_TransformDirectionCursor, m_TransformCursorBackground;
    int m_iDirectionRadius = 0;
    Ref<engine::SceneObject> m_ObjectCancelReleaseSkillButton;
    std::vector<Ref<engine::Sprite>> m_ListUISprite;

    void Start() override;
    void OnDisable() override;

    // Opens the joystick, aimed at the target, or straight ahead without one.
    void OpenTouchState(const Ref<engine::SceneObject>& position, const Ref<Agent>& target,
                        const std::shared_ptr<Skill>& currentSkill);
    // Writes the aim into the skill. True when the use is cancelled; with bTip, because the aim cannot be reached.
    bool CloseSkillState(bool& bTip);
    // Follows the finger. At the start the knob stays in the middle, and until the finger has moved the aim stays what
    // it was at the opening.
    void UpdateDirection(bool bStartState);
    // Shows or parks the joystick and its cancel button.
    void SetIconPosition(bool bState);
    // Hides the zone; with true the finger is dropped too.
    void ClearCurrrentData(bool bState);
    // Ends the aiming without casting the skill.
    void DropAim();
    // Moves the joystick under the object, if there is one, and shows the zone anew; with true in red.
    void SetPosition(const Ref<engine::SceneObject>& tran, bool bState);
    // Shows the joystick, or parks it and hides the zone. True when a release would be cancelled.
    bool SetState(bool bState);

 private:
    // The main player's skill book; he reports his moves to this joystick from then on. Null while there is no player.
    std::shared_ptr<SkillManager> Book();
    void HideUI(int SkillID);
    void TrackNewFinger();
    bool HasMoved(const engine::Touch& touch);
    std::optional<engine::Touch> TrackedTouch() const;
    void MoveKnobTo(engine::Vector2 screenPoint);
    void AimByKnob();
    void SetCancelReleaseSkill();
    bool IsCancelReleaseSkill(const Vector3& screenPoint) const;
    void CloseJoystick();
    void ForgetSkill();
    // False when the aim cannot be reached.
    bool WriteAim(SkillManager& book);

    std::optional<engine::Color> m_ColorOriginal;
    Vector3 m_vecOriginCursorBGPos, m_veOriginCursorPos, m_vecCancelReleaseSkillPosition;
    // The joystick is tracking a finger.
    bool m_bClickingState = false;
    int m_iFingerId = 0;
    engine::Vector2 m_PressedAt;
    bool m_HasMoved = false;
    // Where the finger is; zero until it has moved.
    Vector3 m_vecCurrentClickPosition;
    // The aim's direction in the world, and its distance as a share of the skill's reach.
    Vector3 m_vecMoveDir;
    float m_fMoveRatio = 0;
    bool m_bCancelReleaseSkillButton = false;
    // Automatic fighting has used the skill meanwhile.
    bool m_bCancelReleaseSkillByAutoAttack = false;
    Ref<AgentPlayer> m_AgentPlayer;
    std::shared_ptr<Skill> m_CurrentSkill;
    Ref<CSkillDamageZone> m_SkillDamageZone;
    bool m_IsStarted = false;
};
