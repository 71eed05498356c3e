#pragma once

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/members/type_of.h"
#include "net/byte_buffer.h"
#include "tests/support/bare_shell.h"
#include "tests/support/log_recorder.h"
#include "world/agent_manager.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

// A message, written value by value: Message(uint8_t(1), 42, 0.5f). It may hold other messages and plain bytes.
template <class... Values>
std::shared_ptr<ByteBuffer> Message(const Values&... values) {
    auto message = std::make_shared<ByteBuffer>();
    [[maybe_unused]] auto write = [&message](const auto& value) {
        using T = std::decay_t<decltype(value)>;
        if constexpr (std::is_same_v<T, uint8_t>)
            message->WriteByte(value);
        else if constexpr (std::is_same_v<T, int16_t>)
            message->WriteShort(value);
        else if constexpr (std::is_same_v<T, uint16_t>)
            message->WriteUShort(value);
        else if constexpr (std::is_same_v<T, int>)
            message->WriteInt(value);
        else if constexpr (std::is_same_v<T, uint32_t>)
            message->WriteUInt(value);
        else if constexpr (std::is_same_v<T, int64_t>)
            message->WriteInt64(value);
        else if constexpr (std::is_same_v<T, float>)
            message->WriteFloat(value);
        else if constexpr (std::is_same_v<T, std::vector<uint8_t>>)
            message->WriteBytes(value);
        else if constexpr (std::is_same_v<T, std::shared_ptr<ByteBuffer>>)
            message->WriteBytes(value->Buffer());
        else
            message->WriteStringByByte(value);
    };
    (write(values), ...);
    return message;
}

// A shell with the world's managers, and actors without models.
struct WorldOfActors {
    engine::App App;
    LogRecorder Errors{engine::LogKind::Error};
    engine::Ref<engine::SceneObject> Shell = engine::SceneObject::Create("Shell");
    engine::Ref<CSceneManager> Scene = MakeScene();

    engine::Ref<CSceneManager> MakeScene() {
        App.SetLayers({"Default", "Player", "Monster", "Item", "NavMesh", "NotRender"});
        Ioo::SetManager(Shell->Add<BareShell>());
        return Shell->Add<CSceneManager>();
    }
    // The actor begins to start; after two frames it is registered.
    template <class Actor, class Attribute>
    engine::Ref<Actor> Bind(const std::shared_ptr<Attribute>& attribute, BrObjType kind, int crid) {
        attribute->CRID = crid;
        attribute->BrObjType = kind;
        attribute->Camp = CampType::CT_Opposed_N;
        attribute->Health = attribute->MaxHealth = 100;
        auto actor = engine::SceneObject::Create("Actor")->Add<Actor>();
        actor->SetAgentAttribute(attribute);
        return actor;
    }
    engine::Ref<AgentMonster> AddMonster(int crid) {
        auto monster = Bind<AgentMonster>(std::make_shared<MonsterAttribute>(), BrObjType::CtMonster, crid);
        Step(2);
        return monster;
    }
    engine::Ref<AgentPlayer> AddPlayer(int crid, uint32_t globalId) {
        auto role = std::make_shared<RoleAttribute>();
        role->GlobalDBID = globalId;
        auto player = Bind<AgentPlayer>(role, BrObjType::CtPlayer, crid);
        Step(2);
        return player;
    }
    engine::Ref<AgentPlayer> AddMainPlayer(int crid) {
        auto user = Scene->UserInfo();
        user->GlobalDBID = user->RoleAttribute->GlobalDBID = 1;
        auto player = Bind<AgentPlayer>(user->RoleAttribute, BrObjType::CtPlayer, crid);
        Step(2);
        return player;
    }
    void Step(int frames = 1) {
        while (frames-- > 0) App.Step(0.1f);
    }
};
