// Where a scene object is, and its place in the tree.
#pragma once

#include <vector>

#include "engine/objects/component.h"

namespace engine {

class Scene;

// How a new parent treats the placement.
enum class Attaching {
    KeepWorld,  // the world placement stays
    KeepLocal,  // the local values stay
    Centered,   // at the parent's place and rotation, in its world size
    Reset,      // local position, rotation and scale as on a new object
};

// Position, rotation and scale, local and in the world; parent and ordered children. Writing costs no callback but
// where `Moved` is set, and every query of the same frame sees it.
class Transform final : public Component {
 public:
    static constexpr bool OnePerObject = true;

    Vector3 LocalPosition() const { return m_Position; }
    Quaternion LocalRotation() const { return m_Rotation; }
    Vector3 LocalScale() const { return m_Scale; }
    Vector3 LocalEulerAngles() const { return m_Rotation.EulerAngles(); }
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalScale(const Vector3& scale);
    void SetLocalEulerAngles(const Vector3& degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }

    // For all that moves together: pose each, then tell all. That way a bone hears once that it has moved, and not once
    // more for every bone above it. Nothing may be asked of them in between.
    void PoseUntold(const Vector3& position, const Quaternion& rotation, const Vector3& scale);
    static void TellPoses(const std::vector<Ref<Transform>>& posed);

    Vector3 Position() const;
    Quaternion Rotation() const;
    // The world scale, as far as one can be told.
    Vector3 Scale() const;
    Vector3 EulerAngles() const { return Rotation().EulerAngles(); }
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetEulerAngles(const Vector3& degrees) { SetRotation(Quaternion::Euler(degrees)); }

    Vector3 Forward() const { return Rotation() * Vector3::Forward; }
    Vector3 Right() const { return Rotation() * Vector3::Right; }
    Vector3 Up() const { return Rotation() * Vector3::Up; }
    void SetForward(const Vector3& direction) { SetRotation(Quaternion::LookRotation(direction)); }

    enum class Space { Own, World };
    void Move(const Vector3& offset, Space space = Space::Own);
    void Rotate(const Vector3& degrees, Space space = Space::Own);
    void RotateAbout(const Vector3& point, const Vector3& axis, float degrees);
    // The object's own position leaves the rotation as it is.
    void LookAt(const Vector3& point, const Vector3& up = Vector3::Up);

    // Points carry position and scale; directions only the rotation.
    Vector3 ToWorld(const Vector3& localPoint) const;
    Vector3 ToLocal(const Vector3& worldPoint) const;
    // From own space to another object's, or to the world for null. Only what lies between the two counts, so the
    // result is right below a parent that is scaled to zero, too.
    Vector3 ToSpaceOf(const Transform* other, const Vector3& localPoint) const;
    Vector3 DirectionToWorld(const Vector3& direction) const { return Rotation() * direction; }
    Vector3 DirectionToLocal(const Vector3& direction) const { return Rotation().Inverse() * direction; }
    const glm::mat4& ToWorldMatrix() const;
    glm::mat4 ToLocalMatrix() const { return glm::inverse(ToWorldMatrix()); }

    Ref<Transform> Parent() const { return m_Parent; }
    // Null detaches.
    void SetParent(const Ref<Transform>& parent, Attaching attaching = Attaching::KeepWorld);
    int ChildCount() const { return int(m_Children.size()); }
    // Null outside the range.
    Ref<Transform> Child(int index) const;
    std::vector<Ref<Transform>> Children() const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    bool IsChildOf(const Ref<Transform>& ancestor) const;
    Transform& Root();
    Ref<Transform> Find(std::string_view path) const;

    // Grows with every change of the world placement, so that others can tell whether they must follow.
    uint32_t Version() const { return m_Version; }
    // Enters this into the list at the next change of the world placement, and then not again until asked anew.
    void ReportNextChange(std::vector<Ref<Transform>>& list) { m_ReportTo = &list; }
    // Does so now, for a change of something else that the owner of the list looks at.
    void ReportNow();
    // For the few objects that must follow at once: called after every change of the world placement.
    Callback<> Moved;

 private:
    friend class App;
    friend class SceneObject;
    friend class TemplateBuilder;

    template <class T>
    void Store(T& stored, const T& value);
    void TellPose();
    void Changed();
    void MarkChanged(std::vector<Callback<>>& followers);
    static void Call(const std::vector<Callback<>>& followers);
    std::vector<Transform*>& Siblings();
    // Below the parent, or at the root of the scene. The caller tells of it by Settle.
    void MoveTo(Transform* parent, Scene* scene, Attaching attaching);
    void Settle();
    // From the space of a parent further up, or from the world for null.
    Vector3 FromSpaceAbove(const Transform* above, const Vector3& point) const;

    Transform* m_Parent = nullptr;
    std::vector<Transform*> m_Children;
    Vector3 m_Position;
    Quaternion m_Rotation;
    Vector3 m_Scale = Vector3::One;
    uint32_t m_Version = 1;
    std::vector<Ref<Transform>>* m_ReportTo = nullptr;
    bool m_IsUntold = false;
    mutable bool m_MatrixValid = false;
    mutable glm::mat4 m_Matrix{1};
};

// The matrix applied to a point, with the homogeneous divide.
Vector3 TransformPoint(const glm::mat4& matrix, const Vector3& point);
// Keeps directions at right angles to their surface whatever the scale, which may be 0 along an axis. Their length
// changes.
glm::mat3 NormalMatrix(const glm::mat4& placement);

}  // namespace engine
