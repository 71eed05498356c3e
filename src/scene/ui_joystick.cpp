#include "scene/ui_joystick.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/touch_events.h"
#include "engine/window/window.h"
#include "scene/scene_tools.h"

namespace {

constexpr float RestingAlpha = 76.0f / 255;

struct LatestJoystick {
    engine::Ref<CUIJoystick> Joystick;
};

// The finger of the event that is being delivered.
int EventFinger() {
    const auto& touch = engine::Single<engine::TouchEvents>().Current();
    return touch ? touch->Id : -1;
}

// Where the joystick's base is on the screen; nothing while a finger could not take hold of the joystick there.
std::optional<engine::Vector2> PlaceOfJoystick() {
    auto joystick = CUIJoystick::Instance();
    auto camera = engine::EventCamera::Main();
    if (!joystick || !joystick->Host().ActiveInTree() || !joystick->cursorBG || !camera) return {};
    if (engine::Single<engine::TouchEvents>().IsCovered(&joystick->cursorBG->Host(), joystick->Host())) return {};
    return engine::Vector2(camera->View()->WorldToScreen(joystick->cursorBG->Position()));
}

}  // namespace

engine::Ref<CUIJoystick> CUIJoystick::Instance() {
    return engine::Single<LatestJoystick>().Joystick;
}

bool CUIJoystick::IsSteering() {
    auto joystick = Instance();
    return joystick && joystick->GetMovementDir() != Vector3::Zero;
}

void CUIJoystick::Start() {
    engine::Single<LatestJoystick>().Joystick = this;
    engine::Single<engine::Window>().StickPlace = PlaceOfJoystick;
    originCursorBGPos = cursorBG->LocalPosition();
    originCursorPos = cursor->LocalPosition();
    m_Bound = true;
    if (!m_sprite) return;
    auto listener = engine::EventListener::Of(&m_sprite->Host());
    listener->Press += {this, &CUIJoystick::PressJoystick};
    listener->Drag += {this, &CUIJoystick::DragJoystick};
}

engine::Vector3 CUIJoystick::GetMovementDir() const {
    auto camera = engine::Camera::Main();
    if (!Host().ActiveInTree() || !m_isClicking || !camera) return Vector3::Zero;
    Vector3 seen = camera->Placement().Rotation() * m_moveDir;
    return Vector3(seen.x, 0, seen.z).Normalized();
}

engine::Ref<AgentPlayer> CUIJoystick::AgentPlayer() {
    // Actors are pooled, so one that still exists may be somebody else by now.
    if (!m_AgentPlayer || !m_AgentPlayer->SelfMainPlayer) m_AgentPlayer = Ioo::MainPlayer();
    return m_AgentPlayer;
}

void CUIJoystick::PressJoystick(const Ref<engine::SceneObject>& /*go*/, bool state) {
    if (!state || m_isClicking) {
        if (EventFinger() == m_fingerId) CloseJoystick();
        return;
    }
    m_isClicking = true;
    m_fingerId = EventFinger();
    MoveKnobToFinger();
    if (m_sprite) m_sprite->SetAlpha(1);
    cursorBG->SetPosition(cursor->Position());
    Steer(cursor->LocalPosition() - cursorBG->LocalPosition());
}

void CUIJoystick::DragJoystick(const Ref<engine::SceneObject>& /*go*/, engine::Vector2 /*delta*/) {
    if (!m_isClicking || EventFinger() != m_fingerId) return;
    MoveKnobToFinger();
    Vector3 offset = cursor->LocalPosition() - cursorBG->LocalPosition();
    cursor->SetLocalPosition(cursorBG->LocalPosition() + ClampLength(offset, float(m_radius)));
    Steer(offset);
}

void CUIJoystick::MoveKnobToFinger() {
    const engine::Touch* touch = TouchOfFinger(m_fingerId);
    const auto& event = engine::Single<engine::TouchEvents>().Current();
    if (touch && event && event->View) cursor->SetPosition(event->View->ScreenToWorld(touch->Position));
}

// Up on the screen is forward.
void CUIJoystick::Steer(const Vector3& offset) {
    Vector3 direction = offset.Normalized();
    m_moveDir = offset.Length() > float(m_stayRadius) ? Vector3(direction.x, 0, direction.y) : Vector3::Zero;
}

void CUIJoystick::CloseJoystick() {
    m_isClicking = false;
    m_moveDir = {};
    if (m_sprite) m_sprite->SetAlpha(RestingAlpha);
    // Before the start the resting places of knob and base are not known.
    if (!m_Bound || !cursor || !cursorBG) return;
    cursorBG->SetLocalPosition(originCursorBGPos);
    cursor->SetLocalPosition(originCursorPos);
}
