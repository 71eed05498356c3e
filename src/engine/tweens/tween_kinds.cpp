/*
 * Reads and writes the values that the tweens lead. ValueTween blends the two ends and passes the
 * result to SetValue, which looks up the component that carries the value on each call. For alpha,
 * colour and height, an object without a fitting component gives a default when read and ignores
 * what is written.
 */
#include "engine/tweens/tween_kinds.h"

#include "engine/base/integers.h"
#include "engine/maths/interpolation.h"
#include "engine/rendering/light.h"
#include "engine/rendering/renderer.h"
#include "engine/widgets/widget.h"

namespace engine {

float AlphaTween::Value() const {
    Ref<AnchoredRect> rect = Host().Get<AnchoredRect>();
    return rect ? rect->Alpha() : 1;
}

void AlphaTween::SetValue(const float& alpha) {
    if (Ref<AnchoredRect> rect = Host().Get<AnchoredRect>()) rect->SetAlpha(alpha);
}

void AlphaTween::Apply(float factor) {
    // A curve may lead beyond its ends. A factor of 1.2 becomes 1 here, so that the alpha stays
    // between From and To.
    ValueTween::Apply(Clamp01(factor));
}

static Ref<Material> MaterialOf(const SceneObject& object) {
    Ref<Renderer> renderer = object.Get<Renderer>();
    return renderer ? renderer->OwnMaterial() : nullptr;
}

Color ColorTween::Value() const {
    // The order is the same as in SetValue, so that a start value read here comes from the
    // component that is written later.
    if (Ref<Widget> widget = Host().Get<Widget>()) return widget->Color();
    if (Ref<Material> material = MaterialOf(Host())) return material->GetColor("_Color");
    if (Ref<Light> light = Host().Get<Light>()) return light->Color;
    return {};
}

void ColorTween::SetValue(const Color& color) {
    if (Ref<Widget> widget = Host().Get<Widget>()) {
        widget->SetColor(color);
    } else if (Ref<Material> material = MaterialOf(Host())) {
        material->SetColor("_Color", color);
    } else if (Ref<Light> light = Host().Get<Light>()) {
        light->Color = color;
    }
}

Vector3 PositionTween::Value() const {
    return WorldSpace ? Placement().Position() : Placement().LocalPosition();
}

void PositionTween::SetValue(const Vector3& position) {
    if (WorldSpace) return Placement().SetPosition(position);
    Ref<AnchoredRect> rect = Host().Get<AnchoredRect>();
    if (!rect || !rect->IsAnchored()) return Placement().SetLocalPosition(position);
    // Anchors would pull the rectangle back if only its position changed, so the difference goes
    // through MoveBy, which shifts the offsets as well. From (10, 5) to (14, 5) that is 4 and 0;
    // only x and y take part.
    Vector3 way = position - Placement().LocalPosition();
    rect->MoveBy(way.x, way.y);
}

void RotationTween::Apply(float factor) {
    // Keeps the angles between the two ends even where the curve overshoots.
    ValueTween::Apply(Clamp01(factor));
}

float HeightTween::Value() const {
    Ref<Widget> widget = Host().Get<Widget>();
    return widget ? float(widget->Height()) : 0;
}

void HeightTween::SetValue(const float& height) {
    if (Ref<Widget> widget = Host().Get<Widget>()) widget->SetHeight(RoundToInt32(double(height)));
}

}  // namespace engine
