// Callables with an identity, so that they can be compared and taken out of a list again.
#pragma once

#include <cstring>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/guard.h"
#include "engine/base/ref.h"

namespace engine {

class AnyMulticast;

// What a callback calls. Bindings of other languages derive their own from CallTarget.
class AnyTarget {
 public:
    virtual ~AnyTarget() = default;
    virtual bool Alive() const { return true; }
    virtual bool Equals(const AnyTarget& other) const { return this == &other; }
    // The list that this target stands for, if any.
    virtual const AnyMulticast* Parts() const { return nullptr; }
};
template <class... Args>
class CallTarget : public AnyTarget {
 public:
    virtual void Call(Args... args) const = 0;
};

namespace detail {

template <class Target>
struct Hold {  // a plain object, which outlives the callback
    Target* target;
    Target* get() const { return target; }
};
template <class Target>
auto MakeHold(Target* target) {
    if constexpr (std::is_base_of_v<Referable, Target>)
        return Ref<Target>(target);
    else
        return Hold<Target>{target};
}
template <class Target>
Ref<Target> MakeHold(const Ref<Target>& target) {
    return target;
}

template <class Holder, class Member, class... Args>
class MemberTarget final : public CallTarget<Args...> {
 public:
    MemberTarget(Holder holder, Member member) : m_Holder(holder), m_Member(member) {}
    void Call(Args... args) const override {
        if (auto* target = m_Holder.get()) (target->*m_Member)(std::forward<Args>(args)...);
    }
    bool Alive() const override { return m_Holder.get() != nullptr; }
    bool Equals(const AnyTarget& other) const override {
        auto* same = dynamic_cast<const MemberTarget*>(&other);
        return same && same->m_Holder.get() == m_Holder.get() && same->m_Member == m_Member;
    }

 private:
    Holder m_Holder;
    Member m_Member;
};

template <class... Args>
class FunctionTarget final : public CallTarget<Args...> {
 public:
    explicit FunctionTarget(void (*function)(Args...)) : m_Function(function) {}
    void Call(Args... args) const override { m_Function(std::forward<Args>(args)...); }
    bool Equals(const AnyTarget& other) const override {
        auto* same = dynamic_cast<const FunctionTarget*>(&other);
        return same && same->m_Function == m_Function;
    }

 private:
    void (*m_Function)(Args...);
};

template <class Callable, class... Args>
class LambdaTarget final : public CallTarget<Args...> {
 public:
    explicit LambdaTarget(Callable callable) : m_Callable(std::move(callable)) {}
    void Call(Args... args) const override { m_Callable(std::forward<Args>(args)...); }

 private:
    mutable Callable m_Callable;
};

template <class Target, class Callable, class... Args>
class BoundLambdaTarget final : public CallTarget<Args...> {
 public:
    BoundLambdaTarget(Ref<Target> target, Callable callable) : m_Target(target), m_Callable(std::move(callable)) {}
    void Call(Args... args) const override {
        if (m_Target) m_Callable(std::forward<Args>(args)...);
    }
    bool Alive() const override { return bool(m_Target); }

 private:
    Ref<Target> m_Target;
    mutable Callable m_Callable;
};

}  // namespace detail

// What callbacks have in common, whatever they pass.
class AnyCallback {
 public:
    explicit operator bool() const { return m_Target && m_Target->Alive(); }
    const std::shared_ptr<const AnyTarget>& Target() const { return m_Target; }

    friend bool operator==(const AnyCallback& a, std::nullptr_t) { return !a; }
    friend bool operator==(const AnyCallback& a, const AnyCallback& b);

 protected:
    std::shared_ptr<const AnyTarget> m_Target;
};

// One slot for a callable. Made of a target and its member function, of a function, or of a lambda (equal only to
// its own copies), alone or with a target whose end unsets it:
//     Callback<int>(this, &Panel::OnValue)    Callback<int>(Ref(this), [](int value) { ... })
template <class... Args>
class Callback : public AnyCallback {
 public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    explicit Callback(std::shared_ptr<const CallTarget<Args...>> target) { m_Target = std::move(target); }
    Callback(void (*function)(Args...)) {
        if (function) m_Target = std::make_shared<detail::FunctionTarget<Args...>>(function);
    }

    template <class Target, class Base, class Result, class... Parameters>
    Callback(Target target, Result (Base::*member)(Parameters...)) {
        auto hold = detail::MakeHold(target);
        m_Target = std::make_shared<detail::MemberTarget<decltype(hold), decltype(member), Args...>>(hold, member);
    }
    template <class Target, class Callable>
    requires std::is_invocable_v<Callable&, Args...> Callback(const Ref<Target>& target, Callable callable) {
        m_Target = std::make_shared<detail::BoundLambdaTarget<Target, Callable, Args...>>(target, std::move(callable));
    }
    template <class Callable>
    requires(std::is_class_v<Callable>&& std::is_invocable_v<Callable&, Args...> &&
             !std::is_base_of_v<Callback, Callable>) Callback(Callable callable) {
        m_Target = std::make_shared<detail::LambdaTarget<Callable, Args...>>(std::move(callable));
    }

    // Unset, or its target is gone: nothing happens. The callable may replace this very callback while it runs.
    void operator()(Args... args) const {
        auto target = m_Target;
        if (!target || !target->Alive()) return;
        static_cast<const CallTarget<Args...>&>(*target).Call(std::forward<Args>(args)...);
    }
};

// What lists of callbacks have in common, whatever they pass.
class AnyMulticast {
 public:
    explicit operator bool() const;
    void Clear() { m_List = nullptr; }

    // A callback that stands for a list adds the entries of the list.
    void Add(const AnyCallback& callback);
    void Add(const AnyMulticast& other);
    // Takes out the last entry that is equal.
    void Remove(const AnyCallback& callback);
    void Remove(const AnyMulticast& other);
    // Takes out the last entry with this very target, and none that is merely equal. False when there is none.
    bool RemoveTarget(const AnyTarget& target);

    friend bool operator==(const AnyMulticast& list, std::nullptr_t) { return !list; }
    friend bool operator==(const AnyMulticast& a, const AnyMulticast& b);

    using List = std::vector<AnyCallback>;
    List Copy() const { return m_List ? *m_List : List(); }

 protected:
    std::shared_ptr<const List> m_List;
};

// An ordered list of callbacks that is raised as one. Copying is cheap; raising walks a snapshot: what is added
// meanwhile waits for the next time, what is removed meanwhile is still called, a dead target never.
template <class... Args>
class Multicast : public AnyMulticast {
 public:
    using Entry = Callback<Args...>;

    Multicast() = default;
    Multicast(std::nullptr_t) {}
    Multicast(const Entry& callback) { Add(callback); }

    Multicast& operator+=(const Entry& callback) { return Add(callback), *this; }
    Multicast& operator+=(const Multicast& other) { return Add(other), *this; }
    // Takes out the last entry that is equal.
    Multicast& operator-=(const Entry& callback) { return Remove(callback), *this; }

    // An exception of a callback goes through to the caller, and the rest is not called.
    void operator()(Args... args) const {
        ForEach([&](const CallTarget<Args...>& target) { target.Call(args...); });
    }
    // For notices that the engine gives: each callback is guarded on its own.
    void Raise(Args... args) const {
        ForEach([&](const CallTarget<Args...>& target) { Guarded([&] { target.Call(args...); }); });
    }

    // Walks a snapshot of the targets that live, for callers with a guard of their own.
    template <class Visit>
    void ForEach(const Visit& visit) const {
        auto list = m_List;
        if (!list) return;
        for (const AnyCallback& callback : *list) {
            if (callback) visit(static_cast<const CallTarget<Args...>&>(*callback.Target()));
        }
    }

    std::vector<Entry> Entries() const {
        std::vector<Entry> entries;
        for (const AnyCallback& callback : Copy()) {
            entries.push_back(Entry(std::static_pointer_cast<const CallTarget<Args...>>(callback.Target())));
        }
        return entries;
    }
    // The whole list as one callback, for a slot that takes only one.
    Entry Joined() const;
};

template <class... Args>
Callback<Args...> Multicast<Args...>::Joined() const {
    struct ListTarget final : CallTarget<Args...> {
        explicit ListTarget(const Multicast& list) : List(list) {}
        void Call(Args... args) const override { List(args...); }
        bool Alive() const override { return bool(List); }
        const AnyMulticast* Parts() const override { return &List; }

        Multicast List;
    };
    std::vector<Entry> entries = Entries();
    if (entries.size() == 1) return entries.front();
    return Entry(std::make_shared<ListTarget>(*this));
}

}  // namespace engine
