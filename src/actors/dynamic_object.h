#pragma once

#include "engine/base/ordered_map.h"
#include "engine/maths/vectors.h"
#include "engine/objects/component.h"
#include "world/object_kinds.h"

// Shows an object that the servers know: an actor, a drop, a wing or a mount.
class CDynamicObject : public engine::Component {
 public:
    // Frees what the object took, when it goes back to its pool.
    virtual void ReleaseResource() {}
    // Takes the place of the last object in the scene: the actor has changed shape.
    virtual void TakeOver(CDynamicObject& /*last*/) {}
    // The object dies or vanishes, as the servers say.
    virtual void DestroyBrObj(uint8_t /*dieType*/, int /*nCRID*/) {}

    bool IsMonster() const { return BrType == BrObjType::CtMonster; }
    bool IsNumen() const { return BrType == BrObjType::CtNumen; }
    bool IsCt_CAMION() const { return BrType == BrObjType::Ct_CAMION; }
    bool IsPlayer() const { return BrType == BrObjType::CtPlayer; }
    bool IsNpc() const { return BrType == BrObjType::CtNpc; }
    bool IsItemBox() const { return BrType == BrObjType::Ct_ITEMBOX; }
    bool IsDoor() const { return BrType == BrObjType::Ct_MonsterDoor; }
    bool IsItem() const { return BrType == BrObjType::CtItem; }
    bool IsBuild() const { return BrType == BrObjType::CtBuild; }
    bool IsAgentObj() const;
    // A monster is told to attack, or a player has the weapon in the hand.
    bool IsAttackState() const;

    void ClearAnimationEvent();
    // The clip starts now, and its events may fire again.
    void SetAnimationStartPlayTime(const std::string& clip);
    bool IsFireTimeCorrect(float /*time*/, const std::string& /*clip*/, float /*length*/) const { return true; }
    // Of a clip that moves the camera only one event fires.
    bool IsFireTimeCorrect(float time, bool isCameraIn);

    // The point of the ground, or of the flight layer, below or above; the point itself where there is none. The lowest
    // of several floors wins: servers and taps tell no heights.
    engine::Vector3 GetAgentPos(const engine::Vector3& pos, bool bIgnoreFlyLayer, bool& bSuccess) const;
    // Where somebody stands, or lands, whose feet are there.
    engine::Vector3 GroundUnder(const engine::Vector3& feet, bool bIgnoreFlyLayer) const;
    // The flight layer among the areas of navigation.
    static int FlyAreaMask();
    // The ground among the layers that rays meet.
    static int GroundLayerMask();

    // The row in the table of the object's kind.
    int ExcelId = 0;
    BrObjType BrType = BrObjType::CtNone;
    // Adds to the animations of the model.
    std::string AnimExtensionFile;
    // The object's start-up got through.
    bool LoadFinish = false;

 private:
    engine::OrderedMap<std::string, float> m_DicAnimationEvent;
    bool m_FiredInClip = false;
};
