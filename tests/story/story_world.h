// A field with panels over it, scripts that write down what they are told, and a server that listens.
#pragma once

#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "engine/widgets/event_camera.h"
#include "engine/widgets/panel.h"
#include "story/missions/mission_manager.h"
#include "tables/all_records.h"
#include "tests/actors/cast.h"
#include "tests/support/cameras.h"
#include "tests/support/network.h"
#include "tests/support/panels.h"

using u8 = uint8_t;
using Texts = std::vector<std::string>;

struct Story : testing::Test, PanelShell, Cast {
    using Object = engine::Ref<engine::SceneObject>;
    static constexpr int Field = 1;

    Story() {
        Ioo::Manager()->Add<CTimeManager>();
        Network = AddNetwork();
        Play();
        ConnectTo(Server);
        engine::NavigationMesh::MakeFlat(std::vector(20, std::string(20, '.')));
        Scene->SceneID = Field;
        RunScript("user = Ioo.SceneManager.UserInfo missions = user.MissionManager");
    }

    // One unit of the widgets is one pixel, from the screen's middle.
    void TakeTouches() {
        Object root = engine::FindTagged("UI(2D)");
        root->SetLayer(App.LayerNumber("UI(2D)"));
        AddWidgetCamera(root, root->Layer());
        root->Add<engine::EventCamera>();
    }
    // Draws from the first place over the others. The finger stays down.
    static void Stroke(const std::vector<engine::Vector2>& places, int finger = 0) {
        constexpr engine::Vector2 middle{960, 540};
        auto& input = engine::Single<engine::Input>();
        input.TouchDown(finger, places.front() + middle);
        Play();
        for (size_t i = 1; i < places.size(); ++i) input.TouchMove(finger, places[i] + middle), Play();
    }
    static void Lift(int finger = 0) { engine::Single<engine::Input>().TouchUp(finger), Play(); }
    static void Wait(float seconds) { Play(int(seconds * 30 + 0.5f)); }

    void Receive(int id, const std::shared_ptr<ByteBuffer>& body) {
        NetworkManager::AddEvent(uint16_t(id), body);
        Play();
    }
    // The messages with these ids since the last time, as Wrote gives them.
    Texts Sent(std::initializer_list<int> ids) {
        Texts messages;
        for (const auto& [id, body] : TakeSentTo(Server))
            if (std::ranges::count(ids, id)) messages.push_back(Wrote(id, std::vector<u8>(body.begin(), body.end())));
        return messages;
    }
    template <class... Values>
    static std::string Wrote(int id, const Values&... values) {
        return fmt::format("{}: {}", id, fmt::join(Message(values...)->Buffer(), " "));
    }
    // The calls since the last time of functions whose names hold this.
    static std::string Calls(const std::string& part) {
        auto calls = engine::Split(TakeCalls(), ' ');
        std::erase_if(calls, [&](const std::string& call) { return !engine::Contains(call, part); });
        return engine::Join(calls, " ");
    }

    MessageServer Server;
    LogRecorder Errors{engine::LogKind::Error};
    engine::Ref<NetworkManager> Network;
    std::shared_ptr<CMainPlayerInfo> User = Scene->UserInfo();
    MissionManager& Missions = *User->MissionManager;
};
