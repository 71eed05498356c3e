#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/base/ref.h"

class Agent;
class AgentMonster;
class AgentPlayer;
class ByteBuffer;
class CDynamicObject;
class CSceneManager;
class RoleAttribute;

// Every object that the servers have put into the scene, by its CRID, and the notes for those that are still to come.
// Scripts know its members as those of the scene manager.
class SceneObjects {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    explicit SceneObjects(CSceneManager& scene);

    // An object is entered once it has started up.
    void AddSceneObj(int CRID, const Ref<CDynamicObject>& object);
    // Null for an unknown CRID.
    Ref<CDynamicObject> GetSceneObj(uint32_t CRID) const;
    // The object dies or vanishes, as the server says, and is taken away later.
    void DestroySceneObj(uint8_t dieType, int CRID);
    // The object goes back to its pool.
    void DestroySceneObj(int CRID);
    void ReturnToPool(const Ref<CDynamicObject>& object);
    // Destroys all objects and drops all notes, at the end of a scene.
    void Clear();

    // A creation record has come, and its object will be built in its turn. The record is newer than all that is known
    // of the CRID, so nothing stays of an earlier life that was taken away. True when that earlier object had not yet
    // entered the scene.
    bool MakeRoomFor(int CRID);
    // How long ago the object's latest record came, in seconds.
    float AgeOfRecord(int CRID) const;
    // Commands and properties of objects that are still to come are numbered in the order in which they arrive.
    uint64_t NextNumber() { return ++m_LastNumber; }
    // Keeps a command whose object is still to come.
    void KeepCommand(int CRID, const ByteBuffer& body, int start);
    // Carries out the kept commands of an object, each after the properties that have come before it.
    void DealWithBuff(int CRID);

    Ref<AgentPlayer> GetPlayerByGlobalId(int globalId) const;
    // The monsters by the CRID of their master, for callers that ask about many masters.
    std::unordered_map<int, std::vector<Ref<AgentMonster>>> PetsByMaster() const;
    void DealMonsterExclamation(int monsterID, bool isShow, int type);
    // The attributes of all players; the same list each time.
    const std::shared_ptr<std::vector<std::shared_ptr<RoleAttribute>>>& SceneRoleAttributes();

    std::shared_ptr<engine::OrderedMap<int, Ref<CDynamicObject>>> CreateSceneObjs;
    // The CRIDs whose creation has begun. Another record for one of them is refused.
    std::shared_ptr<std::vector<int>> CreateObjs;
    // Objects that were taken away before they had come.
    std::shared_ptr<engine::OrderedMap<int, bool>> DicNoDeleteObj;
    // When the objects were announced that have not come yet, in milliseconds of the minute.
    std::shared_ptr<engine::OrderedMap<int, int>> TestCreateSceneObjs;
    // Actors whose head-up display waits for the object with the CRID.
    std::shared_ptr<engine::OrderedMap<uint32_t, std::vector<Ref<Agent>>>> NeedRefreshHudDic;

    // Notes for objects that never come would pile up for hours. Of too many, this is the oldest that nobody awaits.
    template <class Note>
    std::optional<int> FindOverdue(const engine::OrderedMap<int, Note>& notesByCrid) const {
        if (notesByCrid.Count() <= MostNotes) return std::nullopt;
        for (const auto& [crid, note] : notesByCrid) {
            if (!IsHereOrComing(crid)) return crid;
        }
        return std::nullopt;
    }
    static constexpr size_t MostNotes = 4096;

 private:
    struct KeptCommand {
        std::shared_ptr<ByteBuffer> Body;
        double Time;
        uint64_t Number;
    };

    bool IsHereOrComing(int CRID) const;
    void RememberRemoval(int CRID);

    CSceneManager& m_Scene;
    // When the latest record of each CRID came.
    std::unordered_map<int, float> m_RecordTimes;
    uint64_t m_LastNumber = 0;
    // Commands by CRID, in their order. Of too many for one object the first ones go.
    static constexpr size_t MostKeptCommands = 64;
    engine::OrderedMap<int, std::deque<KeptCommand>> m_DicAllCreateUnFinish;
    std::shared_ptr<std::vector<std::shared_ptr<RoleAttribute>>> m_SceneRoleAttributes;
};
