/*
 * Runs small effects that templates attach to objects. Two of the components work in each Update:
 * one shifts its object by the change of its own offset, the other turns it towards a target. The
 * rest act on a call or on being shown, and drive other objects, a tween or a delayed hiding.
 */
#include "ui/widgets/animators/small_animators.h"

#include "engine/cameras/camera.h"
#include "engine/objects/app.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/progress_bar.h"

using engine::App;

void AniTranPosY::Start() {
    RandomValue();
    IsUp = App::Get().Random.Range(0, 2) == 0;
}

void AniTranPosY::RandomValue() {
    JuLi = App::Get().Random.Range(0.0f, BianShu);
}

void AniTranPosY::Update() {
    m_Way += Placement().DirectionToWorld({0, (IsUp ? -PinLv : PinLv) * App::Get().Clock.Delta(), 0});
    auto parent = Placement().Parent();
    // The parent's scale may have changed since the last frame.
    engine::Vector3 localWay = parent ? parent->ToLocal(parent->Position() + m_Way) : m_Way;
    // Adds only what the offset has changed since the last frame: from 3 to 5 moves the object by
    // 2. Movement by others is thus kept.
    Placement().SetLocalPosition(Placement().LocalPosition() + localWay - std::exchange(m_LocalWay, localWay));
    if (IsUp ? m_Way.y > -JuLi : m_Way.y < JuLi) return;
    IsUp = !IsUp;
    RandomValue();
}

void LookAt::Update() {
    if (auto camera = target ? nullptr : engine::Camera::Main()) target = &camera->Placement();
    if (!target) return;
    if (!lockY) return Placement().LookAt(target->Position());
    engine::Vector3 way = target->Position() - Placement().Position();
    Placement().SetForward({way.x, 0, way.z});
}

void CUIRandAnimate::ShowOne() {
    auto shown = size_t(App::Get().Random.Range(0, int(m_RandShowGroup.size())));
    for (size_t i = 0; i < m_RandShowGroup.size(); ++i) {
        if (m_RandShowGroup[i]) m_RandShowGroup[i]->SetActive(i == shown);
    }
    if (!tp) return;
    tp->ToBeginning();
    tp->PlayForward();
}

void CUIMultiBar::SetValue(const engine::Ref<engine::ProgressBar>& bar) {
    // A value of 0.5 over three sprites gives 1.5, and the sprites are handed 1.5, 0.5 and -0.5.
    float filled = bar->Value() * float(m_sprites.size());
    for (size_t i = 0; i < m_sprites.size(); ++i) {
        if (m_sprites[i]) m_sprites[i]->SetFillAmount(filled - float(i));
    }
}

void CUIEffectShowState::Start() {
    // An OnEnable that comes before Start returns early; Start clears the flag and makes up for
    // that call.
    m_bFirstUse = false;
    OnEnable();
}

void CUIEffectShowState::OnEnable() {
    if (m_bFirstUse || !m_bStateHide) return;
    RestartCall("SetHide", m_fHideTime);
}
