#pragma once

#include "engine/tweens/tween_kinds.h"

// Moves an object between two positions, if wanted along one axis alone, so that others can move it along the rest.
class CTweenPositionEx final : public engine::ValueTween<engine::Vector3> {
    using Vector3 = engine::Vector3;
    using Object = const engine::Ref<engine::SceneObject>&;

 public:
    NAMED_ENUM(EPositionType, TypeAll, TypeX, TypeY, TypeZ);
    // An anchored widget moves along x and y, whatever the type says.
    EPositionType m_PositionType = EPositionType::TypeAll;
    bool worldSpace = false;

    Vector3 Value() const override { return worldSpace ? Placement().Position() : Placement().LocalPosition(); }
    void SetValue(const Vector3& position) override;

    // Both methods start the engine's own tween.
    static engine::Ref<engine::PositionTween> Begin(Object go, float duration, const Vector3& pos);
    static engine::Ref<engine::PositionTween> Begin(Object go, float duration, const Vector3& pos, bool inWorld);
    static engine::Ref<CTweenPositionEx> NewBegin(Object go, float duration, const Vector3& ToPos,
                                                  const Vector3& FromPos, float delay, bool inWorld);
};
