#include "engine/physics/physics.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include "engine/base/guard.h"
#include "engine/physics/bullet.h"

namespace engine {

// A collider at work. Each time that a collider is switched on it gets a new body, so that old contacts are forgotten.
struct ColliderBody {
    Collider* Owner;  // null from the moment it is switched off
    int Order;
    Shape Form{};
    btDbvtNode* Leaf = nullptr;
    bool Changed = false;
    bool IsHeard = false;  // by a component of the collider's object

    // Only contacts that somebody hears of are kept: most boxes just wait for touches. Bodies of one object never meet.
    bool Meets(const ColliderBody& other) const {
        return (IsHeard || other.IsHeard) && (Owner->IsTrigger() || other.Owner->IsTrigger()) &&
               &Owner->Host() != &other.Owner->Host();
    }
};

struct Physics::Search {
    btDbvt Tree;
    btNodeStack Stack;
    int NewLeaves = 0;  // since the tree was built afresh
};

Physics::Physics() : m_Search(std::make_unique<Search>()) {}

Physics::~Physics() = default;

void Physics::Enter(Collider& collider) {
    collider.m_Body = new ColliderBody{&collider, collider.InstanceId()};
    ShapeChanged(collider);
}

void Physics::Leave(Collider& collider) {
    ColliderBody* body = std::exchange(collider.m_Body, nullptr);
    if (body->Leaf) m_Search->Tree.remove(body->Leaf);
    body->Owner = nullptr;
    m_Retired.emplace_back(body);
}

// The search tree computes with volumes, which must not overflow. A box outside the world, or with a size that is no
// number, has no volume, and meets nothing.
static std::optional<btDbvtVolume> VolumeOf(const Bounds& box) {
    constexpr float WorldReach = 1e9f;
    if (!(box.Center.Length() < WorldReach && box.Extents.Length() < WorldReach)) return std::nullopt;
    // The volume is a little larger than the shape, so that nothing that touches it is missed.
    return btDbvtVolume::FromCE(ToBullet(box.Center), ToBullet(box.Extents + Vector3::One * 0.001f));
}

void Physics::Place(ColliderBody& body) {
    body.Form = body.Owner->Stand();
    const auto& components = body.Owner->Host().Components();
    body.IsHeard =
        std::any_of(components.begin(), components.end(), [](const auto& one) { return one->HearsTriggers(); });

    std::optional<btDbvtVolume> volume = VolumeOf(body.Form.Box());
    if (!volume) {
        if (body.Leaf) m_Search->Tree.remove(std::exchange(body.Leaf, nullptr));
    } else if (body.Leaf) {
        m_Search->Tree.update(body.Leaf, *volume);
    } else {
        body.Leaf = m_Search->Tree.insert(*volume, &body);
        ++m_Search->NewLeaves;
    }

    if (!body.Changed) m_Changed.push_back(&body);
    body.Changed = true;
    body.Owner->Placement().ReportNextChange(m_Moved);
}

void Physics::Follow() {
    if (m_Moved.empty()) return;
    // Bodies that come in sorted, as rows of widgets do, would make the tree a long chain. So they are taken in
    // scattered order, by steps that are prime to every count.
    constexpr uint64_t step = 2654435761;
    for (uint64_t i = 0; i < m_Moved.size(); ++i) {
        const Ref<Transform>& transform = m_Moved[i * step % m_Moved.size()];
        if (!transform) continue;
        for (const auto& component : transform->Host().Components()) {
            auto* collider = dynamic_cast<Collider*>(component.get());
            if (collider && collider->m_Body) Place(*collider->m_Body);
        }
    }
    m_Moved.clear();
    if (m_Search->NewLeaves < 64 + m_Search->Tree.m_leaves / 2) return;
    m_Search->Tree.optimizeTopDown(8);
    m_Search->NewLeaves = 0;
}

std::optional<RayHit> Physics::Raycast(const Ray& ray, float length, int layers) {
    RayHit first;
    return RaycastAll(ray, {&first, 1}, length, layers) ? std::optional(first) : std::nullopt;
}

int Physics::RaycastAll(const Ray& ray, std::span<RayHit> hits, float length, int layers) {
    Follow();
    struct Collector : btDbvt::ICollide {
        void Process(const btDbvtNode* leaf) override {
            const ColliderBody& body = *static_cast<ColliderBody*>(leaf->data);
            if (!(Layers >> (body.Owner->Host().Layer() & 31) & 1)) return;
            std::optional<float> way = body.Form.Meet(Line, Length);
            if (!way) return;

            int place = Count;
            while (place > 0 && IsBefore(*way, body.Order, Hits[place - 1])) --place;
            if (place == int(Hits.size())) return;
            if (Count < int(Hits.size())) ++Count;
            std::move_backward(Hits.begin() + place, Hits.begin() + Count - 1, Hits.begin() + Count);
            Hits[place] = {body.Owner, Line.At(*way), *way};
        }
        static bool IsBefore(float way, int order, const RayHit& hit) {
            return way < hit.Distance || (way == hit.Distance && order < hit.Collider->InstanceId());
        }
        Ray Line;
        float Length;
        uint32_t Layers;
        std::span<RayHit> Hits;
        int Count = 0;
    } collector;
    collector.Line = {ray.Origin, ray.Direction.Normalized()};
    collector.Length = length;
    collector.Layers = uint32_t(layers);
    collector.Hits = hits;
    if (hits.empty() || collector.Line.Direction.SquaredLength() == 0) return 0;

    const Vector3& direction = collector.Line.Direction;
    auto inverse = [](float value) { return value == 0 ? BT_LARGE_FLOAT : 1 / value; };
    btVector3 inverses(inverse(direction.x), inverse(direction.y), inverse(direction.z));
    unsigned signs[3] = {inverses.x() < 0, inverses.y() < 0, inverses.z() < 0};
    btVector3 none(0, 0, 0);
    m_Search->Tree.rayTestInternal(m_Search->Tree.m_root, ToBullet(ray.Origin), none, inverses, signs, length, none,
                                   none, m_Search->Stack, collector);
    if (ReorderHits) ReorderHits(hits.first(collector.Count));
    return collector.Count;
}

void Physics::IgnoreLayers(int one, int other, bool ignore) {
    auto set = [&](int row, int layer) {
        uint32_t bit = 1u << (layer & 31);
        uint32_t& ignored = m_IgnoredLayers[row & 31];
        ignored = ignore ? ignored | bit : ignored & ~bit;
    };
    set(one, other);
    set(other, one);
}

bool Physics::Contact::operator<(const Contact& contact) const {
    return std::pair(One->Order, Other->Order) < std::pair(contact.One->Order, contact.Other->Order);
}

bool Physics::Contact::Lives() const {
    return One->Owner && Other->Owner;
}

void Physics::OnFixedStep(float) {
    Follow();
    std::vector<Contact> ended = UpdateContacts();
    // Callbacks change no contact: the body of a collider that they switch off says so, and the rest waits for the next
    // step.
    for (const Contact& contact : m_Contacts) {
        if (contact.Entered) Tell(contact, &Component::OnTriggerEnter);
    }
    for (const Contact& contact : m_Contacts) {
        if (!contact.Entered) Tell(contact, &Component::OnTriggerStay);
    }
    for (const Contact& contact : ended) Tell(contact, &Component::OnTriggerExit);
}

// The contacts of all bodies that have moved or changed, in order.
std::vector<Physics::Contact> Physics::FindContacts() {
    struct Collector : btDbvt::ICollide {
        void Process(const btDbvtNode* leaf) override {
            auto* other = static_cast<ColliderBody*>(leaf->data);
            // Of two that have changed, the one created first finds the pair.
            if (other == Body || (other->Changed && other->Order < Body->Order)) return;
            if (!Body->Meets(*other) || !Body->Form.Touches(other->Form)) return;
            Found.push_back(Body->Order < other->Order ? Contact{Body, other} : Contact{other, Body});
        }
        ColliderBody* Body = nullptr;
        std::vector<Contact> Found;
    } collector;
    for (ColliderBody* body : m_Changed) {
        if (!body->Owner || !body->Leaf) continue;
        collector.Body = body;
        m_Search->Tree.collideTVNoStackAlloc(m_Search->Tree.m_root, body->Leaf->volume, m_Search->Stack, collector);
    }
    std::sort(collector.Found.begin(), collector.Found.end());
    return std::move(collector.Found);
}

std::vector<Physics::Contact> Physics::UpdateContacts() {
    std::vector<Contact> found = FindContacts(), contacts, ended;
    for (Contact& contact : m_Contacts) {
        contact.Entered = false;
        if (!contact.Lives() || !contact.One->Meets(*contact.Other)) continue;
        bool changed = contact.One->Changed || contact.Other->Changed;
        bool lasts = !changed || std::binary_search(found.begin(), found.end(), contact);
        (lasts ? contacts : ended).push_back(contact);
    }
    size_t lasting = contacts.size();
    for (Contact& contact : found) {
        contact.Entered = true;
        if (!std::binary_search(contacts.begin(), contacts.begin() + lasting, contact)) contacts.push_back(contact);
    }
    std::inplace_merge(contacts.begin(), contacts.begin() + lasting, contacts.end());
    m_Contacts = std::move(contacts);

    for (ColliderBody* body : m_Changed) body->Changed = false;
    m_Changed.clear();
    m_Retired.clear();
    return ended;
}

void Physics::Tell(const Contact& contact, void (Component::*callback)(Collider&)) {
    auto tell = [&](ColliderBody* self, ColliderBody* other) {
        if (!contact.Lives()) return;
        for (const Ref<Component>& component : self->Owner->Host().GetAll<Component>()) {
            if (!component || !component->HearsTriggers() || !contact.Lives()) continue;
            Guarded([&] { (*component.*callback)(*other->Owner); });
        }
    };
    tell(contact.One, contact.Other);
    tell(contact.Other, contact.One);
}

}  // namespace engine
