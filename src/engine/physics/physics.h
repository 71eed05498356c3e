// Rays and trigger volumes.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/objects/app.h"
#include "engine/physics/collider.h"

namespace engine {

struct RayHit {
    Ref<engine::Collider> Collider;
    Vector3 Point;
    float Distance = 0;

    Ref<SceneObject> Object() const { return Collider ? &Collider->Host() : nullptr; }
};

// Knows all colliders at work: `Single<Physics>()`. Nothing pushes anything; shapes are only found and noticed.
class Physics final : public FrameService {
 public:
    static constexpr float Unlimited = 10000;
    static constexpr int AllLayers = -1;

    Physics();
    ~Physics() override;

    // The first hit. Every collider counts with the first point at which the ray enters it, triggers too; a shape in
    // which the ray starts does not. The direction may have any length; layers are a mask with a bit for each number.
    std::optional<RayHit> Raycast(const Ray& ray, float length = Unlimited, int layers = AllLayers);
    // Writes the hits into the buffer, the nearest first, and tells how many there are. When it is full the farther
    // ones are left out.
    int RaycastAll(const Ray& ray, std::span<RayHit> hits, float length = Unlimited, int layers = AllLayers);

    // Pairs of layers whose solid shapes would not meet. Triggers notice them all the same.
    void IgnoreLayers(int one, int other, bool ignore = true);
    bool LayersIgnored(int one, int other) const { return m_IgnoredLayers[one & 31] >> (other & 31) & 1; }

    // For tests: may put the hits of RaycastAll into another order.
    std::function<void(std::span<RayHit>)> ReorderHits;

    void OnFixedStep(float) override;

 private:
    friend class Collider;
    struct Contact {
        ColliderBody* One;  // created before the other
        ColliderBody* Other;
        bool Entered = false;  // in this step

        bool operator<(const Contact& contact) const;
        bool Lives() const;
    };
    struct Search;  // the tree of all bodies

    void Enter(Collider& collider);
    void Leave(Collider& collider);
    void ShapeChanged(Collider& collider) { m_Moved.push_back(&collider.Placement()); }
    // Takes over what has moved or changed since the last time.
    void Follow();
    void Place(ColliderBody& body);

    std::vector<Contact> FindContacts();
    // Brings the contacts up to date, and gives those that have ended.
    std::vector<Contact> UpdateContacts();
    void Tell(const Contact& contact, void (Component::*callback)(Collider&));

    std::unique_ptr<Search> m_Search;
    std::vector<Ref<Transform>> m_Moved;
    std::vector<ColliderBody*> m_Changed;                  // since the last step
    std::vector<std::unique_ptr<ColliderBody>> m_Retired;  // contacts may still speak of them
    std::vector<Contact> m_Contacts;                       // in order
    std::array<uint32_t, 32> m_IgnoredLayers{};
};

}  // namespace engine
