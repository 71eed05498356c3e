/*
 * Holds what a seal screen needs apart from its drawing: it takes the code from the mission, ties
 * the events of the points to DragOver and OnPress, and reports success to the servers. A derived
 * screen supplies those handlers and InitGuide, and calls ReadCode and Complete itself. InitGuide
 * runs from Start the first time and from OnEnable at later openings, with isCreate telling the
 * two apart.
 */
#include "story/seal/seal_screen.h"

#include "audio/music_manage.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/event_listener.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "story/missions/mission_manager.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;

static std::shared_ptr<SealMissionData> SealOfMission() {
    return Ioo::User()->MissionManager->sealMissionData;
}

float SealScreen::GetLineLengthByDelta(int num) {
    // This is the chord between two points of a regular hexagon, 60 degrees per step. Before
    // scaling, 1 step gives 1, 2 steps about 1.73 and 3 steps 2. The sign does not matter, and 5
    // steps equal 1, so differences need no wrapping.
    return std::sqrt(2 - 2 * std::cos(float(num) * engine::Pi / 3)) * c_radiusScale;
}

void SealScreen::OnEnable() {
    // The code has to be in place before InitGuide reads it. Without a seal from the mission the
    // previous code stays.
    if (auto seal = SealOfMission()) code = seal->sealCode;
    PlaySound(ShownSound);
    if (isCreate) InitGuide();
}

void SealScreen::Start() {
    InitEvent();
    isCreate = true;
    InitGuide();
}

void SealScreen::InitEvent() {
    using Object = Ref<SceneObject>;
    for (int order = 0; order < c_pointNums; ++order) {
        auto listener = engine::EventListener::Of(Point(order).pointObj);
        // The number is captured by value because the loop's variable is gone when the event
        // arrives. Assigning, rather than adding, replaces any handler that was there.
        listener->DragOver =
            engine::Callback<Object, Object>(Ref(this), [this, order](Object, Object) { DragOver(order); });
        listener->Press =
            engine::Callback<Object, bool>(Ref(this), [this, order](Object, bool state) { OnPress(state, order); });
    }
}

std::vector<int> SealScreen::ReadCode() {
    std::vector<int> points;
    for (char digit : code) {
        if (digit < '0' || digit >= '0' + c_pointNums) {
            Logger::LogError("检查当前任务填写有密码错误，密码为::" + code);
            Host().SetActive(false);
            // One bad character discards the points read so far and switches the screen off, so
            // callers must cope with an empty list.
            return {};
        }
        points.push_back(digit - '0');
    }
    return points;
}

void SealScreen::MoveCursor(engine::Vector2 screenPosition) const {
    auto camera = engine::EventCamera::Main();
    if (cursor && camera) cursor->SetPosition(camera->View()->ScreenToWorld(screenPosition));
}

void SealScreen::Complete() {
    auto network = Ioo::NetworkManager();
    auto seal = SealOfMission();
    // Without a network or a seal nothing is sent and the panel is not closed, so the caller goes
    // on with the screen still open.
    if (!network || !seal) return;
    auto message = NetworkManager::Begin(GMI_CTOS_LGS_SPECIAL_PANEL_COMPLETE);
    message->WriteInt(seal->missionID);
    network->SendMessage(message);
    Ioo::PanelManager()->DisablePanel(ENUM_PANEL_SEALPANEL, -1, true);
}

void SealScreen::PlaySound(Sound sound) {
    if (auto music = Ioo::MusicManager()) music->OnLoadMusic(sound);
}

void SealScreen::Play(const Ref<engine::ParticleSystem>& effect) {
    if (effect) effect->Play();
}

void SealScreen::Show(const Ref<SceneObject>& object, bool isShown) {
    SetObjectState(object, isShown);
}

void SealScreen::Show(const Ref<engine::Transform>& object, bool isShown) {
    if (object) object->Host().SetActive(isShown);
}

float SealScreen::Now() {
    return engine::App::Get().Clock.Now();
}
