#pragma once

#include "engine/base/enum_names.h"
#include "engine/objects/component.h"
#include "world/object_kinds.h"

class Agent;

// What the combined mesh of a character does next.
// Unfinished.
class CCombineSkinnedMeshRender {
 public:
    NAMED_ENUM(EMeshState, TypeNone, TypeRecover, TypeCombine, TypeDelete);
};

// Dresses a player: equipment, fashion, hair and face.
// Unfinished.
class CPlayerChangeEquip final : public engine::Component {
 public:
    void SetPlayerInfo(const engine::Ref<Agent>& /*agent*/) {}
    void SetSkinnedMeshState(CCombineSkinnedMeshRender::EMeshState /*state*/) {}
    void SetEquipOrFashion(EquipType /*type*/, int /*modelId*/, bool /*state*/) {}
    void SetScenePlayerEquipOrFashion(EquipType /*type*/, int /*modelId*/, bool /*state*/) {}
    void SetScenePlayerFashion(int /*type*/, int /*modelId*/, bool /*state*/, float /*time*/) {}
    void SetChangeEquip(int /*modelId*/) {}
    void SetChangeEquip(int /*modelId*/, bool /*combine*/, float /*time*/) {}

    // Looks that are still on their way.
    int ChangingCount = 0;
};
