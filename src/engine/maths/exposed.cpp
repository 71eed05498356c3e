#include "engine/exposed.h"
#include "engine/maths/curve.h"
#include "engine/maths/shapes.h"
#include "engine/maths/vectors.h"
#include "engine/members/describe.h"

namespace engine {

void ExposeMaths() {
    Describe<Vector2>("Vector2").MadeByScripts().Field<&Vector2::x>("x").Field<&Vector2::y>("y");
    Describe<Vector3>("Vector3").MadeByScripts().Field<&Vector3::x>("x").Field<&Vector3::y>("y").Field<&Vector3::z>(
        "z");
    Describe<Vector4>("Vector4")
        .MadeByScripts()
        .Field<&Vector4::x>("x")
        .Field<&Vector4::y>("y")
        .Field<&Vector4::z>("z")
        .Field<&Vector4::w>("w");
    Describe<Quaternion>("Quaternion")
        .MadeByScripts()
        .Field<&Quaternion::x>("x")
        .Field<&Quaternion::y>("y")
        .Field<&Quaternion::z>("z")
        .Field<&Quaternion::w>("w");
    Describe<Color>("Color")
        .MadeByScripts()
        .Field<&Color::r>("r")
        .Field<&Color::g>("g")
        .Field<&Color::b>("b")
        .Field<&Color::a>("a");
    Describe<Ray>("Ray").MadeByScripts().Field<&Ray::Origin>("Origin").Field<&Ray::Direction>("Direction");
    Describe<Bounds>("Bounds")
        .MadeByScripts()
        .Field<&Bounds::Center>("Center")
        .AuthoredProperty<&Bounds::Size, [](Bounds& self, const Vector3& size) { self.Extents = size * 0.5f; }>("Size");
    Describe<Rect>("Rect")
        .Constructor<float, float, float, float>()
        .Field<&Rect::x>("x")
        .Field<&Rect::y>("y")
        .Field<&Rect::width>("width")
        .Field<&Rect::height>("height");
    Describe<Curve::Key>("Curve.Key")
        .Field<&Curve::Key::Time>("Time")
        .Field<&Curve::Key::Value>("Value")
        .Field<&Curve::Key::InSlope>("InSlope")
        .Field<&Curve::Key::OutSlope>("OutSlope");
    Describe<Curve>("Curve")
        .AuthoredProperty<&Curve::Keys, [](Curve& self, const std::vector<Curve::Key>& keys) { self = Curve(keys); }>(
            "Keys")
        .Method<&Curve::Evaluate>("Evaluate");
}

}  // namespace engine
