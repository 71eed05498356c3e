/*
 * Keeps the scene's objects by CRID and bridges the time between a server message and the moment
 * its object is there. MakeRoomFor clears what an earlier life of the CRID has left and stamps the
 * time of the new record. Until AddSceneObj enters the object, KeepCommand stores its commands
 * with time and number, and DealWithBuff later replays them at those times. A removal for an
 * unknown CRID becomes a note in DicNoDeleteObj, which turns further commands away until the next
 * record. Several containers speak of the same CRID, so a change to one usually needs the matching
 * change in the others.
 */
#include "world/scene_objects.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "core/logger.h"
#include "engine/base/guard.h"
#include "engine/base/ref.h"
#include "engine/objects/app.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "net/byte_buffer.h"
#include "story/missions/mission_manager.h"
#include "ui/hud/ui_buff_manager.h"
#include "world/agent_manager.h"
#include "world/command_records.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/creation/new_spawn_pool.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;

// The kind lies four bytes behind the kept start. It is read straight from the buffer, so Postion
// stays where the replay has to begin.
static int KindOf(const ByteBuffer& keptCommand) {
    return keptCommand.Buffer()[size_t(keptCommand.Postion) + sizeof(int)];
}

// The scene manager makes this object as a member while it is itself under construction, so the
// reference may only be stored here. Its managers come later, in `Awake`.
SceneObjects::SceneObjects(CSceneManager& scene) : m_Scene(scene) {
    auto make = []<class... T>(std::shared_ptr<T>&... parts) { ((parts = std::make_shared<T>()), ...); };
    make(CreateSceneObjs, CreateObjs, DicNoDeleteObj, TestCreateSceneObjs, NeedRefreshHudDic, m_SceneRoleAttributes);
}

void SceneObjects::AddSceneObj(int CRID, const Ref<CDynamicObject>& object) {
    // Scripts may pass an actor without attributes, and so without managers.
    if (auto actor = engine::As<Agent>(object)) engine::Need(actor->WorldState);
    auto last = GetSceneObj(uint32_t(CRID));
    // Entering the same object twice is no change of body. Without this line the object would take
    // over from itself and then be destroyed.
    if (last == object) last = nullptr;
    CreateSceneObjs->Remove(CRID);
    CreateSceneObjs->Set(CRID, object);
    bool isNewBody = bool(last);
    if (isNewBody) {
        // The new body takes over while the old one still exists. Only then do the pools disown
        // the old host and is it destroyed. Its pool is not known here, so three of them are
        // asked.
        object->TakeOver(*last);
        const CPoolManage& pools = *m_Scene.PoolMng;
        for (const auto& pool : {pools.Player, pools.Npc, pools.SpdItem}) pool->Disown(&last->Host());
        engine::DestroyNow(&last->Host());
    }
    m_Scene.CreateBrObjectManager->OnEntered(object);
    TestCreateSceneObjs->Remove(CRID);
    m_Scene.GetSceneResLoadMng()->FinishLoadResource(CSceneResourceLoad::ELoadType::TypeScene, std::to_string(CRID),
                                                     CSceneResourceLoad::ELoadState::TypeCreateFinish);

    // This ends the last walk, and so comes before the next one.
    if (CRID == m_Scene.UserInfo()->RoleAttribute->CRID) m_Scene.UserInfo()->OnEnteredScene(isNewBody);
    auto agent = engine::As<Agent>(object);
    bool walks = agent && (engine::As<AgentMonster>(object) || engine::As<AgentPlayer>(object));
    // A new body has taken over from the old one and starts no walk of its own here.
    if (walks && !isNewBody && agent->BaseAttribute()->IsAutoMove()) {
        // The walk starts when the record came, not when the body was ready. With a frame time of
        // 100.0 and a record 0.4 seconds old, the actor lives at 99.6 while it is sent off, and
        // then returns to the present.
        agent->LiveAt(engine::App::Get().Clock.PreciseFrameTime() - double(AgeOfRecord(CRID)));
        agent->SendTo({agent->BaseAttribute()->VecTargetPos, agent->Position()});
        agent->LiveAt({});
    }
    if (auto monster = engine::As<AgentMonster>(object)) m_Scene.UserInfo()->MissionManager->OnAppeared(*monster);
}

Ref<CDynamicObject> SceneObjects::GetSceneObj(uint32_t CRID) const {
    const auto* object = CreateSceneObjs->TryGet(int(CRID));
    // Null also comes back for a CRID that is entered with a null object, so Contains and this
    // method can differ.
    return object ? *object : nullptr;
}

// An entered object only begins its end here and stays in CreateSceneObjs. The overload without a
// die type takes it out. The main player's buffs are not forgotten.
void SceneObjects::DestroySceneObj(uint8_t dieType, int CRID) {
    if (CRID != m_Scene.UserInfo()->RoleAttribute->CRID) m_Scene.UIBuffManager->ForgetBuffs(CRID);
    if (!CreateSceneObjs->Contains(CRID)) {
        RememberRemoval(CRID);
    } else if (auto object = GetSceneObj(uint32_t(CRID))) {
        object->DestroyBrObj(dieType, CRID);
    }
}

void SceneObjects::DestroySceneObj(int CRID) {
    if (CreateSceneObjs->Contains(CRID)) {
        auto object = GetSceneObj(uint32_t(CRID));
        // The entry goes first, so that nobody finds the object by its CRID while it is being
        // returned to its pool.
        CreateSceneObjs->Remove(CRID);
        if (object) ReturnToPool(object);
        // The object's next shape may still be on its way.
        m_Scene.CreateBrObjectManager->BreakOff(CRID);
        if (CRID == m_Scene.UserInfo()->RoleAttribute->CRID)
            Logger::LogStep("Main Agent Player's CRID Removed From SceneManger.CreateSceneObjs Dictionary!!!");
    } else {
        RememberRemoval(CRID);
    }
    // With the CRID gone from CreateObjs, MakeRoomFor no longer refuses the next record for it.
    std::erase(*CreateObjs, CRID);
    TestCreateSceneObjs->Remove(CRID);
    m_RecordTimes.erase(CRID);
}

// Bodies are destroyed here and not given back to the pools. The shared containers are emptied in
// place, so those who hold one see it empty. The command numbers count on and never start again.
void SceneObjects::Clear() {
    for (int crid : CreateSceneObjs->Keys()) {
        if (auto object = GetSceneObj(uint32_t(crid))) engine::DestroyNow(&object->Host());
    }
    CreateSceneObjs->Clear();
    CreateObjs->clear();
    DicNoDeleteObj->Clear();
    TestCreateSceneObjs->Clear();
    NeedRefreshHudDic->Clear();
    m_DicAllCreateUnFinish.Clear();
    m_RecordTimes.clear();
}

bool SceneObjects::MakeRoomFor(int CRID) {
    bool wasTakenAway = DicNoDeleteObj->Remove(CRID);
    if (wasTakenAway) m_Scene.CreateBrObjectManager->BreakOff(CRID);
    // The object's last life may still lie there, dying.
    auto dying = engine::As<Agent>(GetSceneObj(uint32_t(CRID)));
    // This has to come before the check of CreateObjs: it erases the CRID there, and so a dying
    // object does not block its successor.
    if (dying && dying->IsCallPending(&Agent::OnRelease)) DestroySceneObj(CRID);
    // While the object lives, the record will be refused, and what is known of the object holds.
    if (std::ranges::count(*CreateObjs, CRID) != 0) return false;
    // Only an accepted record gets this far. Old properties and commands must go before new ones
    // gather, or they would be replayed on the new object.
    m_Scene.AgentManager->ForgetWhatRecordTells(CRID);
    m_DicAllCreateUnFinish.Remove(CRID);
    m_RecordTimes[CRID] = engine::App::Get().Clock.Now();
    return wasTakenAway;
}

float SceneObjects::AgeOfRecord(int CRID) const {
    auto time = m_RecordTimes.find(CRID);
    // Without a record the age is 0, and a walk then starts at the present.
    return time == m_RecordTimes.end() ? 0 : engine::App::Get().Clock.Now() - time->second;
}

void SceneObjects::KeepCommand(int CRID, const ByteBuffer& body, int start) {
    bool isComing = IsHereOrComing(CRID) || std::ranges::find(*CreateObjs, CRID) != CreateObjs->end();
    // A command for an object that nobody expects, or whose removal is already noted, would never
    // be replayed.
    if (!isComing || DicNoDeleteObj->Contains(CRID)) return;
    auto command = std::make_shared<ByteBuffer>(body.Buffer());
    // The new buffer has its own position, set to the start of the command, however far the caller
    // has read.
    command->Postion = start;
    auto& kept = m_DicAllCreateUnFinish[CRID];
    // A walk ends the skills and the blows before it.
    if (KindOf(*command) == NUCL_MOVE) {
        std::erase_if(kept, [&](const auto& earlier) {
            int kind = KindOf(*earlier.Body);
            return kind == NUCL_USE_LGS_ITEM || kind == NUCL_BEAT_BACK || kind == NUCL_BEATACK || kind == NUCL_GRAB;
        });
    }
    kept.push_back({command, engine::App::Get().Clock.PreciseFrameTime(), NextNumber()});
    // The 65th command for an object pushes out its first one.
    if (kept.size() > MostKeptCommands) kept.pop_front();
    if (auto overdue = FindOverdue(m_DicAllCreateUnFinish)) m_DicAllCreateUnFinish.Remove(*overdue);
}

void SceneObjects::DealWithBuff(int CRID) {
    auto* kept = m_DicAllCreateUnFinish.TryGet(CRID);
    if (!kept) return;
    // The list is taken out before the replay. A command kept meanwhile starts a new list and does
    // not disturb the loop.
    const auto commands = std::exchange(*kept, {});
    m_DicAllCreateUnFinish.Remove(CRID);
    auto actor = engine::As<Agent>(GetSceneObj(uint32_t(CRID)));
    for (const auto& command : commands) {
        if (actor) {
            // The actor lives at the command's arrival while the command runs. One that came at
            // 50.2 and is replayed at 51.0 acts as from 50.2. The number tells HandOver which
            // properties came earlier.
            actor->LiveAt(command.Time);
            m_Scene.AgentManager->HandOver(*actor, command.Number);
        }
        // The object is looked up each time, because an earlier command may have removed it.
        if (GetSceneObj(uint32_t(CRID))) engine::Guarded([&] { m_Scene.ClientReceiveUpDateCmd(command.Body); });
    }
    if (actor) actor->LiveAt({});
}

void SceneObjects::RememberRemoval(int CRID) {
    m_DicAllCreateUnFinish.Remove(CRID);
    DicNoDeleteObj->Add(CRID, false);
    // At most one note is added per call, so dropping one is enough. The 4097th note drops the
    // oldest whose object is neither here nor coming, together with its traces in the other
    // containers.
    auto overdue = FindOverdue(*DicNoDeleteObj);
    if (!overdue) return;
    DicNoDeleteObj->Remove(*overdue);
    std::erase(*CreateObjs, *overdue);
    TestCreateSceneObjs->Remove(*overdue);
}

bool SceneObjects::IsHereOrComing(int CRID) const {
    return CreateSceneObjs->Contains(CRID) || m_Scene.CreateBrObjectManager->IsComing(CRID) ||
           m_Scene.GetSceneResLoadMng()->GetResourceData(CSceneResourceLoad::ELoadType::TypeScene,
                                                         std::to_string(CRID));
}

void SceneObjects::ReturnToPool(const Ref<CDynamicObject>& object) {
    const CPoolManage& pools = *m_Scene.PoolMng;
    // The host is fetched before the release, and the wing is reset while the player still has his
    // body. The later tests of `player` and `object` matter if the release has ended them.
    Ref<engine::SceneObject> instance = &object->Host();
    if (object->IsItem()) {
        pools.SpdItem->ReleaseObj(instance);
    } else if (auto player = engine::As<AgentPlayer>(object)) {
        if (player->PlayerWingOpen) player->PlayerWingOpen->InitWingState(false);
        pools.Player->ReleaseObj(instance);
        if (player) player->RideMountManager->DestroyObj();
    } else {
        pools.Npc->ReleaseObj(instance);
    }
    if (object) object->ReleaseResource();
    // The next who gets this body may be somebody else.
    if (object == m_Scene.UserInfo()->GetCurPlayer()) m_Scene.UserInfo()->ClearMainPlayer();
}

Ref<AgentPlayer> SceneObjects::GetPlayerByGlobalId(int globalId) const {
    // No player has a negative id.
    if (globalId <= 0) return nullptr;
    for (const auto& [crid, object] : *CreateSceneObjs) {
        auto player = engine::As<AgentPlayer>(object);
        if (player && player->RoleAttribute->GlobalDBID == uint32_t(globalId)) return player;
    }
    return nullptr;
}

const std::shared_ptr<std::vector<std::shared_ptr<RoleAttribute>>>& SceneObjects::SceneRoleAttributes() {
    // The one shared list is refilled, so a caller who still holds it from an earlier call sees it
    // change.
    m_SceneRoleAttributes->clear();
    for (const auto& [crid, object] : *CreateSceneObjs) {
        auto player = engine::As<AgentPlayer>(object);
        if (player) m_SceneRoleAttributes->push_back(player->RoleAttribute);
    }
    return m_SceneRoleAttributes;
}

std::unordered_map<int, std::vector<Ref<AgentMonster>>> SceneObjects::PetsByMaster() const {
    std::unordered_map<int, std::vector<Ref<AgentMonster>>> pets;
    for (const auto& [crid, object] : *CreateSceneObjs) {
        auto monster = engine::As<AgentMonster>(object);
        // One pass sorts the monsters of the whole scene. A master without monsters has no key in
        // the result.
        if (monster) pets[int(monster->BaseAttribute()->MasterCRID)].push_back(monster);
    }
    return pets;
}

void SceneObjects::DealMonsterExclamation(int monsterID, bool isShow, int type) {
    for (int crid : CreateSceneObjs->Keys()) {
        auto monster = engine::As<AgentMonster>(GetSceneObj(uint32_t(crid)));
        // Several monsters can share an ExcelId, so the loop goes on after a match.
        if (monster && monster->ExcelId == monsterID) monster->DealExclamation(isShow, type);
    }
}
