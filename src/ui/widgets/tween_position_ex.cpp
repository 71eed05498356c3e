#include "ui/widgets/tween_position_ex.h"

#include "engine/widgets/anchored_rect.h"

using engine::PositionTween;
using engine::Ref;

void CTweenPositionEx::SetValue(const Vector3& position) {
    Vector3 place = Value();
    if (auto rect = Host().Get<engine::AnchoredRect>(); rect && rect->IsAnchored() && !worldSpace)
        return rect->MoveBy(position.x - place.x, position.y - place.y);

    if (m_PositionType == EPositionType::TypeAll) place = position;
    if (m_PositionType == EPositionType::TypeX) place.x = position.x;
    if (m_PositionType == EPositionType::TypeY) place.y = position.y;
    if (m_PositionType == EPositionType::TypeZ) place.z = position.z;
    if (worldSpace)
        Placement().SetPosition(place);
    else
        Placement().SetLocalPosition(place);
}

Ref<PositionTween> CTweenPositionEx::Begin(Object go, float duration, const Vector3& pos) {
    return engine::BeginTween<PositionTween>(go, duration, pos);
}

Ref<PositionTween> CTweenPositionEx::Begin(Object go, float duration, const Vector3& pos, bool inWorld) {
    go->GetOrAdd<PositionTween>()->WorldSpace = inWorld;
    return Begin(go, duration, pos);
}

Ref<CTweenPositionEx> CTweenPositionEx::NewBegin(Object go, float duration, const Vector3& ToPos,
                                                 const Vector3& FromPos, float delay, bool inWorld) {
    auto tween = Tween::Begin<CTweenPositionEx>(go, duration, {.Delay = delay});
    tween->SetValue(FromPos);
    tween->worldSpace = inWorld;
    tween->SetStartToCurrentValue();
    tween->To = ToPos;
    tween->SkipIfInstant();
    return tween;
}
