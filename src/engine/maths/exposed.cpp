#include "engine/exposed.h"
#include "engine/maths/curve.h"
#include "engine/maths/shapes.h"
#include "engine/maths/vectors.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeMaths() {
    Describe<Vector2>("Vector2").MadeByScripts().Fields<&Vector2::x, &Vector2::y>();
    Describe<Vector3>("Vector3").MadeByScripts().Fields<&Vector3::x, &Vector3::y, &Vector3::z>();
    Describe<Vector4>("Vector4").MadeByScripts().Fields<&Vector4::x, &Vector4::y, &Vector4::z, &Vector4::w>();
    Describe<Quaternion>("Quaternion")
        .MadeByScripts()
        .Fields<&Quaternion::x, &Quaternion::y, &Quaternion::z, &Quaternion::w>();
    Describe<Color>("Color").MadeByScripts().Fields<&Color::r, &Color::g, &Color::b, &Color::a>();
    Describe<Ray>("Ray").MadeByScripts().Fields<&Ray::Origin, &Ray::Direction>();
    Describe<Bounds>("Bounds")
        .MadeByScripts()
        .Field<&Bounds::Center>()
        .AuthoredProperty<&Bounds::Size, [](Bounds& self, const Vector3& size) { self.Extents = size * 0.5f; }>();
    Describe<Rect>("Rect")
        .Constructor<float, float, float, float>()
        .Fields<&Rect::x, &Rect::y, &Rect::width, &Rect::height>();
    Describe<Curve::Key>("Curve.Key")
        .Fields<&Curve::Key::Time, &Curve::Key::Value, &Curve::Key::InSlope, &Curve::Key::OutSlope>();
    Describe<Curve>("Curve")
        .AuthoredProperty<&Curve::Keys, [](Curve& self, const std::vector<Curve::Key>& keys) { self = Curve(keys); }>()
        .Method<&Curve::Evaluate>();
}

}  // namespace engine
