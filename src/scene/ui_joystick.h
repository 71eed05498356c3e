#pragma once

#include "engine/objects/scene_object.h"

class AgentPlayer;
namespace engine {
class Sprite;
}

// The stick of the main screen that steers the main player. The stick only offers a direction, which the actor reads.
class CUIJoystick final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using Vector3 = engine::Vector3;

 public:
    // The joystick that started last; null when it is gone.
    static Ref<CUIJoystick> Instance();
    // There is a joystick, and it points somewhere.
    static bool IsSteering();

    void Start() override;
    void OnDisable() override { CloseJoystick(); }
    void OnPause(bool /*paused*/) override { CloseJoystick(); }

    // The direction on the ground, as the main camera sees it now, of length 1; zero while nobody steers.
    Vector3 GetMovementDir() const;
    void SetMoveState(bool bState) { m_bMoveState = bState; }
    Ref<::AgentPlayer> AgentPlayer();
    void SetAgentPlayer(const Ref<::AgentPlayer>& player) { m_AgentPlayer = player; }

    void PressJoystick(const Ref<engine::SceneObject>& go, bool state);
    void DragJoystick(const Ref<engine::SceneObject>& go, engine::Vector2 delta);
    void CloseJoystick();

    // The knob, its base, and the area that takes the touches.
    Ref<engine::Transform> cursor, cursorBG;
    Ref<engine::Sprite> m_sprite;
    // How far the knob goes, and how far it must go to steer.
    int m_radius = 0, m_stayRadius = 10;
    bool m_bMoveState = false;

 private:
    void MoveKnobToFinger();
    void Steer(const Vector3& offset);

    bool m_Bound = false;
    bool m_isClicking = false;
    int m_fingerId = 0;
    Vector3 originCursorBGPos, originCursorPos;
    Vector3 m_moveDir;  // as the finger pulls the knob: z is up on the screen
    Ref<::AgentPlayer> m_AgentPlayer;
};
