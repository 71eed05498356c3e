// References that read as null from the moment their target is destroyed.
#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <type_traits>

namespace engine {

// Thrown where a reference that leads nowhere is used.
struct NullReference : std::runtime_error {
    NullReference() : std::runtime_error("Nothing is there any more (null reference)") {}
};

// What a pointer or an optional holds, where nothing can be done without it. Where it is missing, a message's handler
// loses its message, and a script gets an error.
template <class Holder>
auto& Need(const Holder& holder) {
    if (holder) return *holder;
    throw NullReference();
}

// The base of everything that `Ref` can follow. References die with it, or earlier by `CutReferences`.
class Referable {
 public:
    Referable();
    Referable(const Referable&) : Referable() {}
    Referable& operator=(const Referable&) { return *this; }

 protected:
    ~Referable() { CutReferences(); }
    // From now on every reference to this reads as null, also one that is made later.
    void CutReferences();

 private:
    template <class T>
    friend class Ref;
    friend class AnyRef;

    static constexpr int ChunkBits = 12;
    static uint32_t* s_Chunks[1 << 14];
    static uint32_t Generation(uint32_t slot) { return s_Chunks[slot >> ChunkBits][slot & ((1 << ChunkBits) - 1)]; }

    uint32_t m_Slot;
    uint32_t m_Generation;
};

// A weak reference. Compares by what it leads to, so all dead ones equal null; as a key of a map it keeps its
// identity for ever (see std::hash and std::equal_to below). Using a dead one throws.
template <class T>
class Ref {
 public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_Target(target) {
        if (!target) return;
        const Referable& referable = *target;
        m_Slot = referable.m_Slot;
        m_Generation = referable.m_Generation;
    }
    template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
        : m_Target(other.m_Target), m_Slot(other.m_Slot), m_Generation(other.m_Generation) {}

    T* get() const { return m_Target && Referable::Generation(m_Slot) == m_Generation ? m_Target : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const { return Need(get()); }
    explicit operator bool() const { return get() != nullptr; }

    // Unique among all that ever lived, 0 for a reference that was never set.
    uint64_t Identity() const { return m_Target ? uint64_t(m_Generation) << 32 | m_Slot : 0; }

    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.get(); }
    template <class U>
    friend bool operator==(const Ref& a, const Ref<U>& b) {
        return a.get() == b.get();
    }
    template <class U>
    friend bool operator==(const Ref& a, U* b) {
        return a.get() == b;
    }

 private:
    template <class U>
    friend class Ref;

    T* m_Target = nullptr;
    uint32_t m_Slot = 0;
    uint32_t m_Generation = 0;
};

// A reference without its type, for tables that treat all classes alike. Laid out like every `Ref`, so that its bytes
// can be copied from and into one.
class AnyRef {
 public:
    AnyRef() = default;
    // The target is the referable as whatever class the reference is to.
    AnyRef(void* target, const Referable& referable)
        : m_Target(target), m_Slot(referable.m_Slot), m_Generation(referable.m_Generation) {}

    void* get() const { return m_Target && Alive() ? m_Target : nullptr; }
    bool Alive() const { return Referable::Generation(m_Slot) == m_Generation; }
    uint32_t Slot() const { return m_Slot; }
    // Whether both references lead to the same object, be it as another class.
    bool IsSame(const AnyRef& other) const { return m_Slot == other.m_Slot && m_Generation == other.m_Generation; }
    // A reference to the same target as another of the target's classes.
    AnyRef As(void* target) const {
        AnyRef reference = *this;
        reference.m_Target = target;
        return reference;
    }

 private:
    void* m_Target = nullptr;
    uint32_t m_Slot = 0;
    uint32_t m_Generation = 0;
};

// The derived class, or null when the target is of another class or gone.
template <class T, class U>
Ref<T> As(const Ref<U>& reference) {
    return Ref<T>(dynamic_cast<T*>(reference.get()));
}

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
    size_t operator()(const engine::Ref<T>& reference) const { return std::hash<uint64_t>()(reference.Identity()); }
};

template <class T>
struct std::equal_to<engine::Ref<T>> {
    bool operator()(const engine::Ref<T>& a, const engine::Ref<T>& b) const { return a.Identity() == b.Identity(); }
};
