/*
 * Drives a card by the ends of its tweens: each finished turn or move reads State, sets the next
 * step and begins the next tween. Two turns lead to a flight aside and back, after which the card
 * waits for a click. The first turn and the step TurningToReward are set off from outside the
 * class.
 */
#include "ui/widgets/animators/change_sprite_and_go.h"

#include <algorithm>

#include "core/ioo.h"
#include "core/logger.h"
#include "engine/physics/collider.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/sprite.h"
#include "scripting/lua_script_mgr.h"
#include "shell/game_manager.h"
#include "ui/widgets/begin_tweens.h"

static constexpr float CardStepSeconds = 0.2f;

static engine::Value TellCardPanel(const std::string& function, const engine::Value::List& arguments) {
    // Without a game manager the scripts are not called, and the answer is nil.
    return Ioo::GameManager() ? AskLua(function, arguments) : engine::Value();
}

void ChangeSpriteAndGo::Start() {
    engine::EventListener::Of(&Host())->Click += {this, &ChangeSpriteAndGo::OnClicked};
    // Remembered before the card flies aside, since OnMoved sends it back to this place.
    m_StartPosition = Placement().LocalPosition();
    if (auto tween = Host().Get<engine::PositionTween>()) tween->Finished.Add({this, &ChangeSpriteAndGo::OnMoved});
    if (auto tween = Host().Get<engine::RotationTween>()) tween->Finished.Add({this, &ChangeSpriteAndGo::OnTurned});
}

void ChangeSpriteAndGo::OnTurned() {
    constexpr engine::Vector3 Aside(-719, 4, 0);
    auto sprite = Host().Get<engine::Sprite>();
    if (State == TurningAway) {
        // State moves on before the next tween begins, because the end of that tween comes back
        // here and reads it.
        State = TurningToItsBack;
        sprite->SetSpriteName("UI_FB_FanPai_001");
        TellCardPanel("RollOverCardPanel.ItemShow", {&Host(), 0});
        Turn(0, 180);
    } else if (State == TurningToItsBack) {
        State = FlyingAside;
        TellCardPanel("RollOverCardPanel.ChangeState", {&Host()});
        MoveTo(Aside);
    } else if (State == TurningToReward) {
        State = ShowingReward;
        sprite->SetSpriteName("UI_FB_FanPai_002");
        sprite->ResizeToPixels();
        TellCardPanel("RollOverCardPanel.ItemShow", {&Host(), WhichTime});
        Turn(90, 0);
    }
}

void ChangeSpriteAndGo::OnMoved() {
    if (State == FlyingAside) {
        // Set when the flight back begins, not when it ends, so a click on the way already counts.
        // The end of that flight then finds Waiting and reports TweenOver.
        State = Waiting;
        MoveTo(m_StartPosition);
    } else if (State == Waiting) {
        TellCardPanel("RollOverCardPanel.TweenOver", {&Host()});
    }
}

void ChangeSpriteAndGo::OnClicked(const engine::Ref<engine::SceneObject>& /*card*/) {
    Logger::Log("玩家点击了翻牌1");
    if (State != Waiting) return;
    std::string answer = TellCardPanel("RollOverCardPanel.ButtonClick", {this}).ToText();
    auto lower = [](unsigned char letter) { return char(std::tolower(letter)); };
    // Only the answer is put in lower case, so "True" matches too; surrounding spaces would not.
    if (std::ranges::equal(answer, std::string_view("true"), {}, lower)) EnableCollider();
}

void ChangeSpriteAndGo::Turn(float fromDegrees, float toDegrees) {
    // Only the second of the three angles changes; the others stay at zero.
    TweenRotationBegin(&Host(), CardStepSeconds, 0, 0, fromDegrees, 0, 0, toDegrees, 0);
}

void ChangeSpriteAndGo::MoveTo(const engine::Vector3& position) {
    // Starts from where the card is now, so that it does not jump when a move begins.
    engine::Vector3 from = Placement().LocalPosition();
    TweenPositionBegin(&Host(), CardStepSeconds, 0, from.x, from.y, from.z, position.x, position.y, position.z);
}

void ChangeSpriteAndGo::EnableCollider() const {
    if (auto collider = Host().Get<engine::BoxCollider>()) collider->SetEnabled(true);
}
