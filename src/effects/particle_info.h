#pragma once

#include <memory>

#include "engine/base/callback.h"
#include "engine/base/enum_names.h"
#include "engine/base/ref.h"
#include "engine/base/value.h"
#include "engine/maths/vectors.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/transform.h"

struct EffectInfo;

// Where on its owner an effect sits.
// Unfinished.
NAMED_ENUM(ESingPlace, SING_PLACE_SOLE_CENTER = 502);
// How an effect follows its owner.
// Unfinished.
NAMED_ENUM(EAssObjType, ASS_OBJ_TYPE_ALLWAY = 2, ASS_OBJ_TYPE_NO_ALLWAY = 3);

// The request for an effect.
// Unfinished.
class CParticleInfo {
 public:
    // Takes the parameter, the effect's key and its object. False refuses the effect.
    using CreateAfter = engine::Callback<const engine::Value&, uint32_t, const engine::Ref<engine::SceneObject>&>;

    explicit CParticleInfo(std::shared_ptr<EffectInfo> effect) : Effect(std::move(effect)) {}

    // What the model changes about it.
    void SetEffectExtensionInfo(int /*modelId*/) {}

    std::shared_ptr<EffectInfo> Effect;
    ::ESingPlace ESingPlace = ::ESingPlace::SING_PLACE_SOLE_CENTER;
    engine::Ref<engine::Transform> Parent;
    engine::Ref<engine::Transform> Ower;
    engine::Vector3 Inipos;
    EAssObjType BIsAssType = EAssObjType::ASS_OBJ_TYPE_ALLWAY;
    CreateAfter HCreateAfterFun;
    engine::Value CreateFunParam;
};
