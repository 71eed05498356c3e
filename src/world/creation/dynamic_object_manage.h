#pragma once

#include <memory>

#include "engine/base/ordered_map.h"
#include "engine/maths/vectors.h"
#include "engine/objects/scene_object.h"
#include "world/object_kinds.h"

class Agent;
class AgentMonster;
class BaseAttribute;
class BaseInitData;
class CBaseInitDataBase;
class CDynamicObject;
class CFuncNPCInitData;
class CItemBoxInitData;
class CItemObjInitData;
class CMachineDoorInitData;
class CMonsterInitData;
class CNewSpawnPool;
class CSceneManager;
class CSloderInitInfo;
class ItemAttribute;
class MonsterAttribute;
class RoleAttribute;

// Makes world objects: it fills the attributes from a creation record, has an instance of the model built, and hands
// both to the actor.
class CDynamicObjectManage : public engine::Referable {
 public:
    explicit CDynamicObjectManage(CSceneManager& scene);

    // A CRID is made once, until its object is destroyed.
    void CreateBrObject(BrObjType type, const std::shared_ptr<CBaseInitDataBase>& bData);
    // Also for a living actor that gets another model.
    void CreateBrObject(BrObjType type, int modelId, const std::shared_ptr<BaseAttribute>& baseAttribute);
    void CreateBrObject(const std::shared_ptr<ItemAttribute>& itemAttribute);

    // After the end of a scene: what the pools still bring for it goes back to them.
    void ForgetRequests();
    // An object goes that has not entered the scene yet, and its CRID is free.
    void BreakOff(int crid);
    void OnEntered(const engine::Ref<CDynamicObject>& object) { std::erase(m_Starting, object); }
    // It will enter the scene.
    bool IsComing(int crid) const;

    // What objects of the kind are below.
    engine::Ref<engine::Transform> GetBrObjTypeParent(BrObjType type);
    engine::Ref<engine::SceneObject> ObjectParent;

    // Near the position and within the main player's reach, or zero.
    engine::Vector3 GetRandomVector3(const engine::Vector3& position) const;

 private:
    void CreateAgentMonster(BrObjType type, const CMonsterInitData& record);
    void CreateAgentPlayer(BrObjType type, const CSloderInitInfo& record);
    void CreateAgentNpc(BrObjType type, const CFuncNPCInitData& record);
    void CreateAgentItemBox(BrObjType type, const CItemBoxInitData& record);
    void CreateMachIneDoor(BrObjType type, const CMachineDoorInitData& record);
    void CreateItem(BrObjType type, const CItemObjInitData& record);
    void RequestMonster(const std::shared_ptr<MonsterAttribute>& attribute);
    // That of another shape, while it has one.
    static int ModelOf(const BaseAttribute& attribute, int ownModel);
    CNewSpawnPool& PoolOf(BrObjType type) const;
    // Asked for, and not forgotten since.
    bool IsAwaited(const std::shared_ptr<BaseInitData>& attribute);
    // The pool has built the instance, or failed to.
    void OnCreatBrObject(const engine::Ref<engine::Object>& obj, const engine::Value& paramObj);
    void Start(Agent& actor, const std::shared_ptr<BaseAttribute>& attribute);
    void StartPlayer(engine::SceneObject& instance, const std::shared_ptr<RoleAttribute>& attribute);
    void StartMonster(engine::SceneObject& instance, const std::shared_ptr<MonsterAttribute>& attribute);
    void ShowDoorHandle(AgentMonster& agent, const MonsterAttribute& attribute) const;
    void StartItem(engine::SceneObject& instance, const std::shared_ptr<ItemAttribute>& attribute);
    // The creation queue goes on without it.
    void ReportFailure(int crid) const;

    CSceneManager& m_SceneMng;
    // The attributes of the objects whose instances the pools are to build, and the actors that start up on theirs.
    std::vector<std::shared_ptr<BaseInitData>> m_Awaited;
    std::vector<engine::Ref<CDynamicObject>> m_Starting;
    engine::OrderedMap<BrObjType, engine::Ref<engine::Transform>> m_DicParent;
};
