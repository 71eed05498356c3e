#include "ui/hud/ui_skill_touch.h"

#include "actors/agent_player.h"
#include "behaviour/auto_fight_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_damage_zone.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/cameras/camera.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/touch_events.h"
#include "models/player_wing.h"
#include "scene/ui_joystick.h"
#include "ui/hud/hud_tools.h"
#include "world/main_player_info.h"

using engine::Ref;
using engine::Vector3;

namespace {

constexpr Vector3 Parked{10000, 0, 0};

Ref<engine::Camera> WidgetCamera() {
    auto events = engine::EventCamera::Main();
    return events ? events->View() : nullptr;
}

void StopSteering() {
    if (auto joystick = CUIJoystick::Instance()) joystick->SetMoveState(false);
}

bool HasShape(EZoneType type) {
    return type == EZoneType::TypeRectangle || type == EZoneType::TypeSector || type == EZoneType::TypeCirle;
}

}  // namespace

void CUISkillTouch::Start() {
    if (m_TransformCursorBackground) m_vecOriginCursorBGPos = m_TransformCursorBackground->LocalPosition();
    if (m_TransformDirectionCursor) m_veOriginCursorPos = m_TransformDirectionCursor->LocalPosition();
    if (m_ObjectCancelReleaseSkillButton)
        m_vecCancelReleaseSkillPosition = m_ObjectCancelReleaseSkillButton->Placement().LocalPosition();
    if (m_ListUISprite.size() >= 2 && m_ListUISprite[0]) m_ColorOriginal = m_ListUISprite[0]->Color();
    m_IsStarted = true;
    SetState(false);
    Ioo::User()->AutoAttackManager->HideUI = {this, &CUISkillTouch::HideUI};
    Book();
}

void CUISkillTouch::OnDisable() {
    // The button that the joystick hangs in may be hidden while it is held, and then hears of no release.
    if (m_IsStarted) DropAim();
}

void CUISkillTouch::DropAim() {
    SetIconPosition(false);
    ClearCurrrentData(true);
}

std::shared_ptr<SkillManager> CUISkillTouch::Book() {
    m_AgentPlayer = Ioo::MainPlayer();
    if (!m_AgentPlayer) return nullptr;
    m_AgentPlayer->UpdateSkillTouchMoveDirection = engine::Callback<bool>(this, &CUISkillTouch::UpdateDirection);
    return m_AgentPlayer->SkillMng;
}

void CUISkillTouch::OpenTouchState(const Ref<engine::SceneObject>& position, const Ref<Agent>& target,
                                   const std::shared_ptr<Skill>& currentSkill) {
    auto book = Book();
    if (book && !book->HideSkillTouchUI) book->HideSkillTouchUI = {this, &CUISkillTouch::SetState};
    m_CurrentSkill = currentSkill;
    UpdateDirection(true);
    m_bCancelReleaseSkillByAutoAttack = false;
    if (book && target) {
        book->SetMoveSkillDistance(target, currentSkill, m_fMoveRatio);
        Vector3 way = target->Position() - m_AgentPlayer->Position();
        m_vecMoveDir = Vector3(way.x, 0, way.z).Normalized();
    } else if (m_AgentPlayer) {
        m_vecMoveDir = m_AgentPlayer->Placement().Forward();
        m_fMoveRatio = 0;
    }
    SetPosition(position, false);
}

void CUISkillTouch::SetPosition(const Ref<engine::SceneObject>& tran, bool bState) {
    ClearCurrrentData(false);
    if (tran) Placement().SetParent(&tran->Placement());
    auto book = m_AgentPlayer ? m_AgentPlayer->SkillMng : nullptr;
    m_SkillDamageZone =
        book ? book->InitCurrentDamageZone(m_CurrentSkill, bState, m_vecMoveDir, m_fMoveRatio) : nullptr;
    EZoneType type = m_SkillDamageZone ? m_SkillDamageZone->ZoneType : EZoneType::TypeNone;
    if (HasShape(type) || type == EZoneType::TypeNone) SetIconPosition(HasShape(type));
}

void CUISkillTouch::SetIconPosition(bool bState) {
    if (m_ObjectCancelReleaseSkillButton)
        m_ObjectCancelReleaseSkillButton->Placement().SetLocalPosition(bState ? m_vecCancelReleaseSkillPosition
                                                                              : Parked);
    Placement().SetLocalPosition(bState ? Vector3::Zero : Parked);
}

void CUISkillTouch::UpdateDirection(bool bStartState) {
    if (!m_CurrentSkill) return;
    if (bStartState) {
        // A player who takes off or lands can't aim yet, but the joystick already follows his finger.
        TrackNewFinger();
        if (m_TransformDirectionCursor) m_TransformDirectionCursor->SetLocalPosition(Vector3::Zero);
        return;
    }
    auto wing = m_AgentPlayer ? m_AgentPlayer->PlayerWingOpen : nullptr;
    if (wing && !wing->IsMovement()) return;
    std::optional<engine::Touch> touch = TrackedTouch();
    if (m_bClickingState && (!touch || touch->Over())) return CloseJoystick();
    if (m_bClickingState && HasMoved(*touch) && m_TransformDirectionCursor && m_TransformCursorBackground) {
        if (touch->Phase == engine::TouchPhase::Moved) MoveKnobTo(touch->Position);
        AimByKnob();
    }
    if (m_SkillDamageZone) m_SkillDamageZone->UpdateDirection(m_vecMoveDir, m_fMoveRatio);
    SetCancelReleaseSkill();
}

void CUISkillTouch::TrackNewFinger() {
    m_bClickingState = m_HasMoved = false;
    const auto& touches = engine::Single<engine::Input>().Touches();
    auto began = std::ranges::find(touches, engine::TouchPhase::Began, &engine::Touch::Phase);
    if (began == touches.end()) return;
    const auto& pressing = engine::Single<engine::TouchEvents>().Current();
    m_iFingerId = pressing ? pressing->Id : began->FingerId;
    m_PressedAt = pressing ? pressing->Position : began->Position;
    m_bClickingState = true;
}

// No finger rests quite still.
bool CUISkillTouch::HasMoved(const engine::Touch& touch) {
    float tremor = engine::Single<engine::TouchEvents>().DragDistance;
    m_HasMoved |= (touch.Position - m_PressedAt).SquaredLength() > tremor * tremor;
    return m_HasMoved;
}

std::optional<engine::Touch> CUISkillTouch::TrackedTouch() const {
    const auto& touches = engine::Single<engine::Input>().Touches();
    auto touch = std::ranges::find(touches, m_iFingerId, &engine::Touch::FingerId);
    return touch == touches.end() ? std::nullopt : std::optional(*touch);
}

void CUISkillTouch::MoveKnobTo(engine::Vector2 screenPoint) {
    if (auto camera = WidgetCamera()) {
        // The point in the ring's plane, however far the camera stands from it.
        Vector3 point = camera->ScreenToWorld(screenPoint);
        point.z = m_TransformCursorBackground->Position().z;
        m_TransformDirectionCursor->SetPosition(point);
    }
    m_vecCurrentClickPosition = screenPoint;
    Logger::Log(engine::Format(
        "UpdateDirection::::m_TransformDirectionCursor.position ::::{0}:::m_vecCurrentClickPosition:::{1}"
        ":::m_iCurrentTouchID::::{2}",
        m_TransformDirectionCursor->Position(), m_vecCurrentClickPosition, m_iFingerId));
}

void CUISkillTouch::AimByKnob() {
    Vector3 centre = m_TransformCursorBackground->LocalPosition();
    float radius = float(std::max(0, m_iDirectionRadius));
    Vector3 pull = m_TransformDirectionCursor->LocalPosition() - centre;
    Vector3 inRing = engine::ClampLength(pull, radius);
    m_TransformDirectionCursor->SetLocalPosition(centre + inRing);
    m_fMoveRatio = radius > 0 ? inRing.Length() / radius : 0;
    // Up on the screen is away from the camera, whether that looks ahead or down.
    Vector3 direction = pull.Normalized();
    auto camera = hud::MainCamera();
    Vector3 inWorld =
        camera ? camera->Placement().Rotation() * Vector3(direction.x, direction.y, direction.y) : Vector3::Zero;
    m_vecMoveDir = Vector3(inWorld.x, 0, inWorld.z).Normalized();
}

void CUISkillTouch::SetCancelReleaseSkill() {
    bool isOver = IsCancelReleaseSkill(m_vecCurrentClickPosition);
    bool wasOver = std::exchange(m_bCancelReleaseSkillButton, isOver);
    // A joystick that automatic fighting has parked stays parked until the release.
    if ((isOver || wasOver) && !m_bCancelReleaseSkillByAutoAttack) SetPosition(nullptr, isOver);
}

bool CUISkillTouch::IsCancelReleaseSkill(const Vector3& screenPoint) const {
    auto camera = WidgetCamera();
    if (!camera) return false;
    const auto& button = m_ObjectCancelReleaseSkillButton;
    std::array<engine::RayHit, 64> hits;
    int count = engine::Single<engine::Physics>().RaycastAll(camera->ScreenRay(screenPoint), hits);
    bool isHit = button && engine::App::Get().LayerName(button->Layer()) == "UI(2D)" &&
                 std::any_of(hits.begin(), hits.begin() + count, [&](auto& hit) { return hit.Object() == button; });
    Logger::LogStep(isHit ? "IsCancelReleaseSkill::::true::::" : "IsCancelReleaseSkill::::false::::",
                    engine::LogKind::Warning);
    return isHit;
}

bool CUISkillTouch::SetState(bool bState) {
    if (!bState) {
        ClearCurrrentData(false);
        m_bCancelReleaseSkillButton =
            m_bCancelReleaseSkillByAutoAttack || IsCancelReleaseSkill(m_vecCurrentClickPosition);
    }
    SetIconPosition(bState);
    return m_bCancelReleaseSkillButton;
}

void CUISkillTouch::ClearCurrrentData(bool bState) {
    if (m_SkillDamageZone) m_SkillDamageZone->SetState(false);
    if (m_ColorOriginal && !m_ListUISprite.empty() && m_ListUISprite[0]) m_ListUISprite[0]->SetColor(*m_ColorOriginal);
    if (!bState || !m_IsStarted) return;
    CloseJoystick();
    // No release will come, and the player's next move must not aim this skill again.
    ForgetSkill();
}

void CUISkillTouch::CloseJoystick() {
    m_bClickingState = false;
    if (m_TransformCursorBackground) m_TransformCursorBackground->SetLocalPosition(m_vecOriginCursorBGPos);
    if (m_TransformDirectionCursor) m_TransformDirectionCursor->SetLocalPosition(m_veOriginCursorPos);
    m_vecMoveDir = Vector3::Zero;
    StopSteering();
}

void CUISkillTouch::ForgetSkill() {
    m_vecCurrentClickPosition = Vector3::Zero;
    m_bCancelReleaseSkillButton = false;
    m_CurrentSkill = nullptr;
}

bool CUISkillTouch::CloseSkillState(bool& bTip) {
    if (m_TransformDirectionCursor && m_TransformCursorBackground)
        m_TransformDirectionCursor->SetLocalPosition(m_TransformCursorBackground->LocalPosition());
    bool isCancelled = SetState(false);
    auto book = m_AgentPlayer ? m_AgentPlayer->SkillMng : nullptr;
    bTip = !isCancelled && book && m_CurrentSkill && !WriteAim(*book);
    CloseJoystick();
    ForgetSkill();
    return isCancelled || bTip;
}

bool CUISkillTouch::WriteAim(SkillManager& book) {
    auto zone = m_SkillDamageZone;
    if (!zone) {
        book.SetMoveSkillDistance(m_CurrentSkill);
        return true;
    }
    int id = m_CurrentSkill->SkillId;
    if (zone->ZoneType == EZoneType::TypeCirle && !zone->ReleaseSkill) return false;
    if (HasShape(zone->ZoneType))
        book.SetManualSelectEulerAngles(id, engine::Quaternion::LookRotation(m_vecMoveDir).EulerAngles());
    book.SetManualSelectDistance(id, zone->GetCurrentDamageDistance(), false);
    book.SetManualSelectPosition(id, zone->GetReleasePosition(), true);
    return true;
}

void CUISkillTouch::HideUI(int SkillID) {
    if (!m_CurrentSkill || m_CurrentSkill->SkillId != SkillID) return;
    m_bCancelReleaseSkillByAutoAttack = true;
    SetState(false);
}
