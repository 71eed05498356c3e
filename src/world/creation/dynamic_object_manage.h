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

// Makes world objects: fills the attributes from a creation record, has an instance of the model built, and hands both
// to the actor.
class CDynamicObjectManage : public engine::Referable {
 public:
    explicit CDynamicObjectManage(CSceneManager& scene);

    // Makes the object of a record. While it lives, other records with its CRID are refused.
    void CreateBrObject(BrObjType type, const std::shared_ptr<CBaseInitDataBase>& bData);
    // Has the model built: for a new object, or for a living actor that changes its shape.
    void CreateBrObject(BrObjType type, int modelId, const std::shared_ptr<BaseAttribute>& baseAttribute);
    void CreateBrObject(const std::shared_ptr<ItemAttribute>& itemAttribute);

    // At the end of a scene. Instances that the pools still bring for it go back to them.
    void ForgetRequests();
    // Takes an object away that has not entered the scene yet, and frees its CRID.
    void BreakOff(int crid);
    void OnEntered(const engine::Ref<CDynamicObject>& object) { std::erase(m_Starting, object); }
    // Whether an object with the CRID is on its way into the scene.
    bool IsComing(int crid) const;

    // The parent of all objects of the kind.
    engine::Ref<engine::Transform> GetBrObjTypeParent(BrObjType type);
    engine::Ref<engine::SceneObject> ObjectParent;

    // A random point near the position that the main player can reach, or zero.
    engine::Vector3 GetRandomVector3(const engine::Vector3& position) const;

 private:
    void CreateAgentMonster(BrObjType type, const CMonsterInitData& record);
    void CreateAgentPlayer(BrObjType type, const CSloderInitInfo& record);
    void CreateAgentNpc(BrObjType type, const CFuncNPCInitData& record);
    void CreateAgentItemBox(BrObjType type, const CItemBoxInitData& record);
    void CreateMachIneDoor(BrObjType type, const CMachineDoorInitData& record);
    void CreateItem(BrObjType type, const CItemObjInitData& record);
    void RequestMonster(const std::shared_ptr<MonsterAttribute>& attribute);
    // The model of the actor's present shape, else its own.
    static int ModelOf(const BaseAttribute& attribute, int ownModel);
    CNewSpawnPool& PoolOf(BrObjType type) const;
    // Whether the instance for these attributes is still wanted; it is from then on no longer awaited.
    bool IsAwaited(const std::shared_ptr<BaseInitData>& attribute);
    // The pool has built the instance, or failed to.
    void OnCreatBrObject(const engine::Ref<engine::Object>& obj, const engine::Value& paramObj);
    void Place(engine::SceneObject& instance, BaseAttribute& attribute) const;
    void Start(Agent& actor, const std::shared_ptr<BaseAttribute>& attribute);
    void StartPlayer(engine::SceneObject& instance, const std::shared_ptr<RoleAttribute>& attribute);
    void StartMonster(engine::SceneObject& instance, const std::shared_ptr<MonsterAttribute>& attribute);
    void ShowDoorHandle(AgentMonster& agent, const MonsterAttribute& attribute) const;
    void StartItem(engine::SceneObject& instance, const std::shared_ptr<ItemAttribute>& attribute);
    // Lets the creation queue go on without the object.
    void ReportFailure(int crid) const;

    CSceneManager& m_SceneMng;
    // The attributes of objects whose instances the pools are building, and the actors that are starting up.
    std::vector<std::shared_ptr<BaseInitData>> m_Awaited;
    std::vector<engine::Ref<CDynamicObject>> m_Starting;
    engine::OrderedMap<BrObjType, engine::Ref<engine::Transform>> m_DicParent;
};
