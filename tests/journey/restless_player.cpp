/*
 * Plays the client by hand, without a plan and then with one. Touch makes one random act of input
 * per call, and m_IsDown remembers between calls which fingers are still on the screen.
 * GetsAboutAgain is the counterpart: it clicks away whatever stands in the way, one thing at a
 * time, until the figure really walks. Note keeps the latest events, so that a failure can tell
 * what led to it.
 */
#include "tests/journey/restless_player.h"

#include "actors/agent_player.h"
#include "behaviour/states/animator_state.h"
#include "core/ioo.h"
#include "engine/assets/loading.h"
#include "engine/input/input.h"
#include "net/network_manager.h"
#include "scene/ui_joystick.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

void RestlessPlayer::Note(const std::string& event) {
    constexpr size_t most = 12;
    Events.push_back(event);
    if (Events.size() > most) Events.pop_front();
}

std::vector<engine::Ref<engine::EventListener>> RestlessPlayer::Buttons() {
    return engine::FindByPath("UIRoot(2D)")->GetAllInChildren<engine::EventListener>(false);
}

// Does nothing for a finger that is up, so it may be called for all of them. The mark is cleared
// before the event goes out. One time in ten the touch is cancelled instead of ended, as a system
// may do.
void RestlessPlayer::Lift(int finger) {
    auto& input = engine::Single<engine::Input>();
    if (!std::exchange(m_IsDown[finger], false)) return;
    OneIn(10) ? input.TouchCancel(1 + finger) : input.TouchUp(1 + finger);
}

void RestlessPlayer::LiftFingers() {
    for (int finger = 0; finger < Fingers; ++finger) Lift(finger);
}

void RestlessPlayer::Touch() {
    auto& input = engine::Single<engine::Input>();
    int finger = Below(Fingers);
    auto buttons = Buttons();
    if (OneIn(30)) {
        // The one added lets the middle button itself be drawn too.
        auto key = engine::Key(Below(int(engine::Key::MiddleButton) + 1));
        input.KeyDown(key), input.KeyUp(key);
    } else if (OneIn(30)) {
        input.TurnWheel(float(Below(7) - 3));
    } else if (m_IsDown[finger]) {
        OneIn(3) ? input.TouchMove(1 + finger, AnyPixel()) : Lift(finger);
    } else {
        // Three touches in four aim at a button if there is one, the rest land anywhere.
        bool aims = !buttons.empty() && !OneIn(4);
        auto button = aims ? buttons[Below(int(buttons.size()))] : nullptr;
        if (button) Note("a touch on " + button->Name());
        input.TouchDown(1 + finger, button ? PixelOf(button->Host()) : AnyPixel());
        m_IsDown[finger] = true;
        // Half of the touches end at once, as a tap. The others stay down, for later calls to move
        // or lift.
        if (OneIn(2)) Lift(finger);
    }
}

// Gives up after 100 attempts of half a second each, but an attempt counts just when no load is
// pending. A queue that never ran empty would keep it here for good.
bool RestlessPlayer::GetsAboutAgain() {
    const auto& loads = engine::Single<engine::LoadQueue>();
    // Slow loads don't count. Each may take seconds, and a lost connection begins them all anew.
    for (int attempt = 0; attempt < 100; attempt += loads.IsEmpty() ? 1 : 0) {
        // A lost connection shows when something is sent.
        if (Shown("Main/Joystick")) Ioo::NetworkManager()->SendPingTimeTest();
        Wait(0.5f);
        // Walking is tried when nothing was left to click. After a click the screen gets its half
        // second first.
        if (!ClearsTheWay() && Walks()) return true;
    }
    return false;
}

std::string RestlessPlayer::Plight() {
    std::string text = !Me() ? "no figure"
                             : fmt::format("a figure at {} {} {}, alive: {}", Me()->Position().x, Me()->Position().y,
                                           Me()->Position().z, Me()->IsAlive());
    // There may be no figure, or one without a state, and the description must work even then.
    if (auto state = Me() ? Me()->CurrentAnimState() : nullptr) {
        text += fmt::format(", in the state {}, shown: {}, steered: {}", engine::EnumName(state->Kind),
                            Me()->Host().ActiveInTree(), CUIJoystick::IsSteering());
    }
    const CSceneManager& scene = *Ioo::SceneManager();
    text += fmt::format(", scene {}, next {}, in the game: {}, awaits the player: {}, health {}", scene.SceneID,
                        scene.NextScenceId, scene.isInGame(), scene.CurrentSceneWaitMainPlayerFinish,
                        Ioo::User()->RoleAttribute->Health);
    for (const auto& button : Buttons()) text += ", " + button->Name();
    return text;
}

// Makes one click at most and tells whether it did. Message boxes come first, then the known
// screens, then any button that closes something.
bool RestlessPlayer::ClearsTheWay() {
    auto press = [this](auto&& button, const std::string& name) {
        Note("a click on " + name);
        Click(button);
        return true;
    };
    for (const char* answer : {"MessageTextBox/OK", "MessageTextBox/No"}) {
        if (Shown(answer)) return press(answer, answer);
    }
    for (const char* path : {"MoviePlotPanel/Skip", "PlayerRevivePanel/Revive", "SelectServer/Back", "SelectRole/Enter",
                             "CreateRole/Create", "CreateRole/Back", "ComeInGame/Enter", "OnLogin/Login"}) {
        // A screen is passed over one time in four. Otherwise a first button that leads nowhere,
        // such as CreateRole/Create, would keep CreateRole/Back from ever being tried.
        if (Shown(path) && !OneIn(4)) return press(path, path);
    }
    auto buttons = Buttons();
    // Shuffled, so that a button without effect doesn't hold up the others each time.
    std::ranges::shuffle(buttons, Dice);
    for (const auto& button : buttons) {
        if (button->Name() == "Close" || button->Name() == "Button_OK") return press(button->Host(), button->Name());
    }
    return false;
}

bool RestlessPlayer::Walks() {
    if (!Shown("Main/Joystick") || !Me()) return false;
    engine::Vector3 start = Me()->Position();
    // Pulls the stick 60 pixels towards a random point as seen from the middle of the screen. For
    // the pixel 940, 760 the difference is 300, 400 and the pull is 36, 48.
    Drag("Main/Joystick", (AnyPixel() - engine::Vector2(640, 360)).Normalized() * 60);
    Wait(0.5f);
    Release();
    // The figure may have gone during the walk, so it is asked for again. Height doesn't count,
    // and a step of one unit or less is no walk.
    return Me() && DistanceTo(*Me(), start.x, start.z) > 1;
}
