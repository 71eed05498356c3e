#include "engine/objects/transform.h"

#include <cstring>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/log/log.h"
#include "engine/objects/app.h"
#include "engine/scenes/scene.h"

namespace engine {

void Transform::Changed() {
    std::vector<Callback<>> followers;
    MarkChanged(followers);
    Call(followers);
}

void Transform::Call(const std::vector<Callback<>>& followers) {
    for (const Callback<>& follower : followers) Guarded([&] { follower(); });
}

void Transform::MarkChanged(std::vector<Callback<>>& followers) {
    ++m_Version;
    m_MatrixValid = m_IsUntold = false;
    ReportNow();
    if (Moved) followers.push_back(Moved);
    for (Transform* child : m_Children) child->MarkChanged(followers);
}

void Transform::ReportNow() {
    if (m_ReportTo) std::exchange(m_ReportTo, nullptr)->push_back(this);
}

template <class T>
void Transform::Store(T& stored, const T& value) {
    // Many placements are written in every frame and seldom change: without a change their followers have nothing to
    // do.
    if (std::memcmp(&stored, &value, sizeof value) == 0) return;
    stored = value;
    m_IsUntold = true;
}

void Transform::SetLocalPosition(const Vector3& position) {
    Store(m_Position, position);
    TellPose();
}

void Transform::SetLocalRotation(const Quaternion& rotation) {
    Store(m_Rotation, Quaternion(glm::normalize(glm::quat(rotation))));
    TellPose();
}

void Transform::SetLocalScale(const Vector3& scale) {
    Store(m_Scale, scale);
    TellPose();
}

void Transform::PoseUntold(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    Store(m_Position, position);
    Store(m_Rotation, rotation);
    Store(m_Scale, scale);
}

void Transform::TellPose() {
    if (m_IsUntold) Changed();
}

void Transform::TellPoses(const std::vector<Ref<Transform>>& posed) {
    // Whoever follows one of them finds all in their places.
    std::vector<Callback<>> followers;
    for (const Ref<Transform>& transform : posed) {
        if (transform && transform->m_IsUntold) transform->MarkChanged(followers);
    }
    Call(followers);
}

const glm::mat4& Transform::ToWorldMatrix() const {
    if (!m_MatrixValid) {
        glm::mat3 axes = glm::mat3_cast(glm::quat(m_Rotation));
        glm::mat4 local(glm::vec4(axes[0] * m_Scale.x, 0), glm::vec4(axes[1] * m_Scale.y, 0),
                        glm::vec4(axes[2] * m_Scale.z, 0), glm::vec4(glm::vec3(m_Position), 1));
        m_Matrix = m_Parent ? m_Parent->ToWorldMatrix() * local : local;
        m_MatrixValid = true;
    }
    return m_Matrix;
}

Vector3 Transform::Position() const {
    return m_Parent ? Vector3(glm::vec3(ToWorldMatrix()[3])) : m_Position;
}

Quaternion Transform::Rotation() const {
    return m_Parent ? m_Parent->Rotation() * m_Rotation : m_Rotation;
}

Vector3 Transform::Scale() const {
    if (!m_Parent) return m_Scale;
    // The matrix without its rotation; the diagonal keeps the signs.
    glm::mat3 rest = glm::transpose(glm::mat3_cast(glm::quat(Rotation()))) * glm::mat3(ToWorldMatrix());
    return {rest[0][0], rest[1][1], rest[2][2]};
}

void Transform::SetPosition(const Vector3& position) {
    SetLocalPosition(m_Parent ? m_Parent->ToLocal(position) : position);
}

void Transform::SetRotation(const Quaternion& rotation) {
    SetLocalRotation(m_Parent ? m_Parent->Rotation().Inverse() * rotation : rotation);
}

void Transform::Move(const Vector3& offset, Space space) {
    SetPosition(Position() + (space == Space::Own ? DirectionToWorld(offset) : offset));
}

void Transform::Rotate(const Vector3& degrees, Space space) {
    Quaternion turn = Quaternion::Euler(degrees);
    if (space == Space::Own)
        SetLocalRotation(m_Rotation * turn);
    else
        SetRotation(turn * Rotation());
}

void Transform::RotateAbout(const Vector3& point, const Vector3& axis, float degrees) {
    Quaternion turn = Quaternion::AngleAxis(degrees, axis);
    SetPosition(point + turn * (Position() - point));
    SetRotation(turn * Rotation());
}

void Transform::LookAt(const Vector3& point, const Vector3& up) {
    Vector3 direction = point - Position();
    if (direction.Normalized().SquaredLength() > 0) SetRotation(Quaternion::LookRotation(direction, up));
}

Vector3 Transform::ToWorld(const Vector3& localPoint) const {
    return glm::vec3(ToWorldMatrix() * glm::vec4(glm::vec3(localPoint), 1));
}

Vector3 Transform::ToLocal(const Vector3& worldPoint) const {
    return FromSpaceAbove(nullptr, worldPoint);
}

Vector3 Transform::FromSpaceAbove(const Transform* above, const Vector3& outerPoint) const {
    if (this == above) return outerPoint;
    // One parent after the other, so that an axis scaled to zero gives zero and not a broken number.
    Vector3 point = m_Parent ? m_Parent->FromSpaceAbove(above, outerPoint) : outerPoint;
    point = m_Rotation.Inverse() * (point - m_Position);
    auto divide = [](float value, float scale) { return scale == 0 ? 0 : value / scale; };
    return {divide(point.x, m_Scale.x), divide(point.y, m_Scale.y), divide(point.z, m_Scale.z)};
}

Vector3 Transform::ToSpaceOf(const Transform* other, const Vector3& localPoint) const {
    if (!other) return ToWorld(localPoint);
    auto holdsOther = [&](const Transform* step) {
        const Transform* at = other;
        while (at && at != step) at = at->m_Parent;
        return at == step;
    };
    const Transform* step = this;
    Vector3 point = localPoint;
    for (; !holdsOther(step); step = step->m_Parent) {
        point = {point.x * step->m_Scale.x, point.y * step->m_Scale.y, point.z * step->m_Scale.z};
        point = step->m_Position + step->m_Rotation * point;
    }
    return other->FromSpaceAbove(step, point);
}

Vector3 TransformPoint(const glm::mat4& matrix, const Vector3& point) {
    glm::vec4 result = matrix * glm::vec4(glm::vec3(point), 1);
    return result.w == 0 ? Vector3(glm::vec3(result)) : Vector3(glm::vec3(result) / result.w);
}

glm::mat3 NormalMatrix(const glm::mat4& placement) {
    const glm::vec3 right(placement[0]), up(placement[1]), forward(placement[2]);
    glm::mat3 normals(glm::cross(up, forward), glm::cross(forward, right), glm::cross(right, up));
    return glm::determinant(glm::mat3(placement)) < 0 ? -normals : normals;
}

std::vector<Transform*>& Transform::Siblings() {
    if (m_Parent) return m_Parent->m_Children;
    // The root of a template has no siblings.
    static std::vector<Transform*> none;
    return Host().m_Scene ? Host().m_Scene->m_Roots : none;
}

void Transform::SetParent(const Ref<Transform>& parent, Attaching attaching) {
    Transform* to = parent.get();
    // An object that is being destroyed stays in its tree and goes with it.
    if (Host().m_Dismantled) return;
    if (to == m_Parent && attaching == Attaching::KeepWorld) return;
    if (to == this || (to && to->IsChildOf(this))) {
        LogWarning(Describe() + " cannot become a child of itself", this);
        return;
    }
    Scene* scene = Host().m_Scene;
    if (to != m_Parent) scene = to ? to->Host().m_Scene : scene ? &App::Get().ActiveScene() : nullptr;
    MoveTo(to, scene, attaching);
    Settle();
}

void Transform::Settle() {
    Changed();
    Host().Refresh();
}

void Transform::MoveTo(Transform* to, Scene* scene, Attaching attaching) {
    Vector3 position = Position(), scale = Scale();
    Quaternion rotation = Rotation();
    bool isNew = to != m_Parent;
    if (isNew || scene != Host().m_Scene) {
        std::erase(Siblings(), this);
        m_Parent = to;
        Host().EnterScene(scene);
        if (to || scene) Siblings().push_back(this);
    }

    switch (attaching) {
        case Attaching::KeepLocal:
            break;
        case Attaching::KeepWorld:
            m_Position = to ? to->ToLocal(position) : position;
            m_Rotation = to ? to->Rotation().Inverse() * rotation : rotation;
            break;
        case Attaching::Centered:
        case Attaching::Reset:
            m_Position = {};
            m_Rotation = {};
            break;
    }
    if (attaching == Attaching::Reset) m_Scale = Vector3::One;
    if (attaching == Attaching::KeepWorld || attaching == Attaching::Centered) {
        Vector3 outer = to ? to->Scale() : Vector3::One;
        auto divide = [](float value, float by) { return by == 0 ? 0 : value / by; };
        m_Scale = {divide(scale.x, outer.x), divide(scale.y, outer.y), divide(scale.z, outer.z)};
    }
    if (isNew && scene) App::Get().TellParentChanged(Host());
}

Ref<Transform> Transform::Child(int index) const {
    return index >= 0 && index < ChildCount() ? m_Children[size_t(index)] : nullptr;
}

std::vector<Ref<Transform>> Transform::Children() const {
    return {m_Children.begin(), m_Children.end()};
}

int Transform::SiblingIndex() const {
    const auto& siblings = const_cast<Transform*>(this)->Siblings();
    auto found = std::find(siblings.begin(), siblings.end(), this);
    return found == siblings.end() ? 0 : int(found - siblings.begin());
}

void Transform::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    if (std::erase(siblings, this) == 0) return;
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

bool Transform::IsChildOf(const Ref<Transform>& ancestor) const {
    for (const Transform* transform = this; transform; transform = transform->m_Parent) {
        if (transform == ancestor.get()) return true;
    }
    return false;
}

Transform& Transform::Root() {
    Transform* root = this;
    while (root->m_Parent) root = root->m_Parent;
    return *root;
}

Ref<Transform> Transform::Find(std::string_view path) const {
    Ref<SceneObject> found = Host().Find(path);
    return found ? &found->Placement() : nullptr;
}

}  // namespace engine
