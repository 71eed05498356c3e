// The shapes that rays hit and that trigger volumes are made of.
#pragma once

#include "engine/objects/component.h"
#include "engine/physics/shape.h"

namespace engine {

class Mesh;

// One shape of a scene object. It follows the object's placement and is scaled with it.
class Collider : public Component {
 public:
    // A trigger tells what enters, stays in and leaves it.
    bool IsTrigger() const { return m_IsTrigger; }
    void SetIsTrigger(bool isTrigger) { Set(m_IsTrigger, isTrigger); }
    // Around the shape as it stands now, also while the collider is switched off.
    Bounds WorldBounds() const { return Stand().Box(); }

    void OnEnable() override;
    void OnDisable() override;

 protected:
    // The shape in the world.
    virtual Shape Stand() const = 0;
    template <class T>
    void Set(T& field, const T& value) {
        field = value;
        if (m_Body) Changed();
    }

 private:
    friend class Physics;
    void Changed();

    bool m_IsTrigger = false;
    struct ColliderBody* m_Body = nullptr;  // while it is at work
};

class BoxCollider final : public Collider {
 public:
    const Vector3& Center() const { return m_Center; }
    const Vector3& Size() const { return m_Size; }
    void SetCenter(const Vector3& center) { Set(m_Center, center); }
    void SetSize(const Vector3& size) { Set(m_Size, size); }

 private:
    Shape Stand() const override;

    Vector3 m_Center, m_Size = Vector3::One;
};

// Grows with the largest axis of the scale.
class SphereCollider final : public Collider {
 public:
    const Vector3& Center() const { return m_Center; }
    float Radius() const { return m_Radius; }
    void SetCenter(const Vector3& center) { Set(m_Center, center); }
    void SetRadius(float radius) { Set(m_Radius, radius); }

 private:
    Shape Stand() const override;

    Vector3 m_Center;
    float m_Radius = 0.5f;
};

// Upright; the height includes the round ends.
class CapsuleCollider : public Collider {
 public:
    const Vector3& Center() const { return m_Center; }
    float Radius() const { return m_Radius; }
    float Height() const { return m_Height; }
    void SetCenter(const Vector3& center) { Set(m_Center, center); }
    void SetRadius(float radius) { Set(m_Radius, radius); }
    void SetHeight(float height) { Set(m_Height, height); }

 private:
    Shape Stand() const override;

    Vector3 m_Center;
    float m_Radius = 0.5f, m_Height = 2;
};

// The body of a character.
class CharacterController final : public CapsuleCollider {};

// Walkable ground and other triangles. Rays meet them from their front only.
class MeshCollider final : public Collider {
 public:
    // May be null. Later changes to the mesh itself are not seen.
    const Ref<Mesh>& Source() const { return m_Source; }
    void SetSource(const Ref<Mesh>& source);
    // In the object's own space; null without a mesh.
    const std::shared_ptr<TriangleMesh>& Triangles() const { return m_Triangles; }

 private:
    Shape Stand() const override;

    Ref<Mesh> m_Source;
    std::shared_ptr<TriangleMesh> m_Triangles;
};

}  // namespace engine
