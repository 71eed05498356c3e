#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>

#include "engine/base/callback.h"
#include "engine/base/enum_names.h"
#include "engine/base/ref.h"
#include "engine/base/value.h"
#include "engine/maths/vectors.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/transform.h"
#include "models/sing_place.h"

struct EffectInfo;

// How an effect stays with its owner. NONE and BIRTH: placed once. ALLWAY: a child of the owner, or at the places that
// are no bones moved and turned with the owner. NO_ALLWAY: moved to the owner in every frame.
NAMED_ENUM(ENUM_ASS_OBJ_TYPE, ASS_OBJ_TYPE_NONE, ASS_OBJ_TYPE_BIRTH, ASS_OBJ_TYPE_ALLWAY, ASS_OBJ_TYPE_NO_ALLWAY);

// The request for an effect. The particle manager reads it when the effect's object is there, which may be frames
// later, so it must stay as it is from then on.
class CParticleInfo {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    // A scene effect is only put down and started; a UI effect hangs below its owner.
    NAMED_ENUM(CREATETYPE, NORMALEFFECT, SCENEEFFECT, UIEFFECT);

    // Takes the parameter, the effect's key and its object, and answers whether the effect is still wanted; a UI effect
    // stays in any case. Made like a callback: {this, &Agent::OnEffect}, {Ref(this), lambda} or a lambda. A target that
    // is gone wants nothing.
    class EffectCreateAfterHandle {
        using Object = Ref<engine::SceneObject>;

     public:
        EffectCreateAfterHandle() = default;
        EffectCreateAfterHandle(std::nullptr_t) {}
        template <class Callable>
        requires std::is_invocable_r_v<bool, Callable&, const engine::Value&, uint32_t, const Object&> &&
            (!std::is_same_v<Callable, EffectCreateAfterHandle>)EffectCreateAfterHandle(Callable callable)
            : m_Call(std::move(callable)) {}
        template <class Target, class Callable>
        EffectCreateAfterHandle(Target target, Callable callable)
            : m_Call([hold = engine::detail::MakeHold(target), callable](const engine::Value& param, uint32_t key,
                                                                         const Object& effect) mutable -> bool {
                  if (!hold.get()) return false;
                  if constexpr (std::is_member_function_pointer_v<Callable>)
                      return (hold.get()->*callable)(param, key, effect);
                  else
                      return callable(param, key, effect);
              }) {}

        explicit operator bool() const { return bool(m_Call); }
        bool operator()(const engine::Value& param, uint32_t key, const Object& effect) const {
            return m_Call(param, key, effect);
        }

     private:
        std::function<bool(const engine::Value&, uint32_t, const Object&)> m_Call;
    };

    // The row must exist.
    explicit CParticleInfo(std::shared_ptr<EffectInfo> effect);

    const std::shared_ptr<EffectInfo>& GetEffectInfo() const { return m_EffectBaseInfo; }
    // Takes size and offset from the override for OwerModelId, where there is one.
    void SetEffectExtensionInfo();

    // The template.
    std::string ParticleObjName;
    ENUM_ASS_OBJ_TYPE BIsAssType = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NONE;
    // For the requester alone: an effect lives as long as its particle system says.
    float FlifeTime = -1;
    // A place in the world; for scene and UI effects, below their parent.
    engine::Vector3 Inipos;
    engine::Quaternion Quaterniondir;
    // What the effect is placed on, and follows.
    Ref<engine::Transform> Ower;
    int OwerModelId = 0;
    // Null for the holder of all effects.
    Ref<engine::Transform> ParentObject;
    ENUM_SING_PLACE ESingPlace = ENUM_SING_PLACE::SING_PLACE_BIP;
    // Called once, when the effect ends.
    engine::Callback<> OnOverFun;
    // Called once, when the effect has been placed: the only way to learn its key. 0 is never a key.
    EffectCreateAfterHandle HCreateAfterFun;
    engine::Value CreateFunParam;
    // Added to the position, and turned with the owner.
    engine::Vector3 PosOffset;
    // A turn about the effect's own axes, in degrees.
    engine::Vector3 DirOffset;
    float Expansion = 1;
    CREATETYPE createType = CREATETYPE::NORMALEFFECT;
    // Effects that the main player causes are shown however many there are.
    bool MainPlayerTrigger = false;
    // The effect's object, once there is one.
    Ref<engine::SceneObject> SelfObject;

 private:
    void InitBaseInfo();

    std::shared_ptr<EffectInfo> m_EffectBaseInfo;
};

// The request for an effect that stays with its owner in the given way. Null when the table lacks the effect.
std::shared_ptr<CParticleInfo> EffectOn(const engine::Ref<engine::Transform>& owner, int effectId,
                                        ENUM_SING_PLACE place,
                                        ENUM_ASS_OBJ_TYPE binding = ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_ALLWAY);
