#include "scene/cameras/fashion_camera.h"

#include "engine/maths/interpolation.h"
#include "engine/objects/transform.h"

void CFashionCamera::LateUpdate() {
    Depth depth = NextDepth(m_MinDistance.z, m_MaxDistance.z);
    engine::Vector3 place = engine::LerpUnclamped(m_MinDistance, m_MaxDistance, m_CameraCurve.Evaluate(depth.Share));
    Placement().SetLocalPosition({place.x, place.y, depth.Z});
}
