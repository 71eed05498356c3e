// Makes the `FunctionInfo` of each function that the member tables call, and the types of callbacks.
#pragma once

#include "engine/members/type_of.h"

namespace engine {

// A callback's target that is a Lua function.
class LuaTarget {
 public:
    explicit LuaTarget(std::shared_ptr<LuaFunction> function) : Function(std::move(function)) {}
    virtual ~LuaTarget() = default;

    // Shared and const: the target keeps its `LuaFunction` alive and calls the same one for its
    // whole life.
    const std::shared_ptr<LuaFunction> Function;

 protected:
    bool IsOpen() const;
    // Takes a pointer since `Equals` passes the result of a dynamic_cast, which is null for a
    // target that is no Lua function.
    bool Calls(const LuaTarget* other) const;
    // Each slot holds a value of its type, and is emptied.
    void Call(const TypeInfo* const* types, Slot* slots, size_t count) const;
};

namespace detail {

template <class T>
using Plain = std::remove_cvref_t<T>;

// Whether a value is handed over as a pointer to where it stands.
template <class T>
constexpr bool InPlace = [] {
    // References and const are stripped first, so `T`, `T&` and `const T&` get the same answer.
    constexpr TypeKind kind = TypeMaker<Plain<T>>::Kind;
    return kind == TypeKind::Class || kind == TypeKind::List || kind == TypeKind::Map;
}();

template <class A>
constexpr ParameterInfo MakeParameter() {
    static_assert(TypeMaker<Plain<A>>::Kind != TypeKind::Pointer || std::is_pointer_v<Plain<A>>,
                  "Scripts cannot give away what is owned: take a Ref or a std::shared_ptr");
    // Only a non-const lvalue reference is an output: `int&` gives true, `int` and `const int&`
    // give false.
    constexpr bool output = std::is_lvalue_reference_v<A> && !std::is_const_v<std::remove_reference_t<A>>;
    if constexpr (InPlace<A>)
        return {&TypeSlot<Plain<A>&>, output};
    else
        return {&TypeSlot<Plain<A>>, output};
}

template <class A>
inline constexpr ParameterInfo ParameterOf = MakeParameter<A>();
// The object of a method.
template <class T>
struct Self {};
// The object is passed as a pointer but is no output, so a method does not get `HasOutputs` merely
// because it can change its object.
template <class T>
inline constexpr ParameterInfo ParameterOf<Self<T>> = {&TypeSlot<T&>, false};

// Turns a slot back into what the function expects. For an `int&` the result refers to the slot
// itself, so what the function writes is found there after the call.
template <class A>
decltype(auto) Argument(Slot& slot) {
    if constexpr (!InPlace<A>)
        return static_cast<A&&>(slot.As<Plain<A>>());
    else if constexpr (std::is_lvalue_reference_v<A>)
        return static_cast<A>(*slot.As<Plain<A>*>());
    else
        return static_cast<const Plain<A>&>(*slot.As<Plain<A>*>());
}

// How a result, or the argument of a callback, goes into a slot.
template <class R>
struct Result {
    using T = Plain<R>;
    // Only a string returned by reference becomes a view. One returned by value would be gone
    // before the view is read.
    static constexpr bool IsView = std::is_reference_v<R> && std::is_same_v<T, std::string>;
    static constexpr bool FitsSlot = std::is_trivially_destructible_v<T> && sizeof(T) <= sizeof(Slot);

    // Must choose the same case as `Store`, since the slot is read by this type. A class by
    // reference gives a pointer, a small trivially destructible one by value lies in the slot, and
    // a larger one goes behind a shared_ptr.
    static constexpr const TypeInfo* Type() {
        if constexpr (IsView)
            return &TypeSlot<std::string_view>;
        else if constexpr (!InPlace<R>)
            return &TypeSlot<T>;
        else if constexpr (std::is_reference_v<R>)
            return &TypeSlot<T&>;
        else if constexpr (FitsSlot)
            return &TypeSlot<T>;
        else
            return &TypeSlot<std::shared_ptr<T>>;
    }
    // Constructs without destroying what was there, so the slot must not hold a live value. A view
    // or a pointer copies nothing: the string or object referred to must outlive the use of the
    // slot.
    static void Store(Slot& slot, R&& result) {
        if constexpr (IsView)
            new (&slot) std::string_view(result);
        else if constexpr (InPlace<R> && std::is_reference_v<R>)
            slot.As<const T*>() = &result;
        else if constexpr (InPlace<R> && !FitsSlot)
            new (&slot) std::shared_ptr<T>(MakeShared<T>(std::move(result)));
        else
            new (&slot) T(static_cast<R&&>(result));
    }
};
template <>
struct Result<void> {
    static constexpr const TypeInfo* Type() { return nullptr; }
};

// What functions with the same parameters share.
template <class R, class... A>
struct Signature {
    static_assert(sizeof...(A) <= FunctionInfo::MaxCount);
    // The last entry keeps the array from being empty when there are no parameters; `Count` leaves
    // it out.
    static constexpr ParameterInfo Parameters[] = {ParameterOf<A>..., {nullptr, false}};
    static constexpr const TypeInfo* ResultType = Result<R>::Type();
    // Includes the object of a method: a getter without arguments has 1, a method with two
    // arguments has 3.
    static constexpr int Count = sizeof...(A);
    static constexpr bool HasOutputs = (ParameterOf<A>.Output || ...);
};

// Slot 0 holds the pointer to the object, the arguments follow, and the result comes last. With
// two arguments they are in slots 1 and 2 and the result goes into slot 3.
template <class T, auto F, class R, class... A, size_t... I>
void InvokeMethod(Slot* slots, std::index_sequence<I...>) {
    T& object = *slots[0].As<T*>();
    if constexpr (std::is_void_v<R>)
        (object.*F)(Argument<A>(slots[I + 1])...);
    else
        Result<R>::Store(slots[sizeof...(A) + 1], (object.*F)(Argument<A>(slots[I + 1])...));
}
// Has no slot for an object: arguments begin at 0, and with two of them the result goes into slot
// 2. A leading `T&` thus takes slot 0, just where a method has its object.
template <auto F, class R, class... A, size_t... I>
void InvokeFunction(Slot* slots, std::index_sequence<I...>) {
    if constexpr (std::is_void_v<R>)
        F(Argument<A>(slots[I])...);
    else
        Result<R>::Store(slots[sizeof...(A)], F(Argument<A>(slots[I])...));
}

template <class T, auto F, class Type>
struct Function;
// `C` may be a base of `T`, as for an inherited method. The slot still holds a `T*`, and the call
// converts it to the base.
template <class T, auto F, class R, class C, class... A>
struct Function<T, F, R (C::*)(A...)> : Signature<R, Self<T>, A...> {
    static constexpr bool TakesObject = true;
    static void Invoke(Slot* slots) { InvokeMethod<T, F, R, A...>(slots, std::index_sequence_for<A...>()); }
};
template <class T, auto F, class R, class C, class... A>
struct Function<T, F, R (C::*)(A...) const> : Function<T, F, R (C::*)(A...)> {};
template <class T, auto F, class R, class C, class... A>
struct Function<T, F, R (C::*)(A...) noexcept> : Function<T, F, R (C::*)(A...)> {};
template <class T, auto F, class R, class C, class... A>
struct Function<T, F, R (C::*)(A...) const noexcept> : Function<T, F, R (C::*)(A...)> {};

// Only `T&` or `const T&` in first place counts. A function that takes a `T*`, a `T` by value or a
// reference to a base is not treated as a method.
template <class T, class... A>
inline constexpr bool BeginsWith = false;
template <class T, class... A>
inline constexpr bool BeginsWith<T, T&, A...> = true;
template <class T, class... A>
inline constexpr bool BeginsWith<T, const T&, A...> = true;

template <class T, auto F, class R, class... A>
struct Function<T, F, R (*)(A...)> : Signature<R, A...> {
    static constexpr bool TakesObject = BeginsWith<T, A...>;
    static void Invoke(Slot* slots) { InvokeFunction<F, R, A...>(slots, std::index_sequence_for<A...>()); }
};
template <class T, auto F, class R, class... A>
struct Function<T, F, R (*)(A...) noexcept> : Function<T, F, R (*)(A...)> {};

// Lambdas are taken for the function that they turn into.
template <class F>
auto PointerType(F function) {
    // The plus converts a lambda to a function pointer, which fails to compile if it has captures.
    // Only the type is used; the call still goes to the lambda.
    if constexpr (std::is_class_v<F>)
        return +function;
    else
        return function;
}

}  // namespace detail

// The description of a member function of T or its bases, of a plain function, or of a lambda without captures.
template <class T, auto F, class Function = detail::Function<T, F, decltype(detail::PointerType(F))>>
inline constexpr FunctionInfo FunctionOf = {Function::Invoke, Function::ResultType,  Function::Parameters,
                                            Function::Count,  Function::TakesObject, Function::HasOutputs};

namespace detail {

template <class... A>
class LuaCallTarget final : public CallTarget<A...>, public LuaTarget {
 public:
    using LuaTarget::LuaTarget;
    void Call(A... args) const override {
        static constexpr const TypeInfo* types[] = {Result<A>::Type()..., nullptr};
        Slot slots[sizeof...(A) + 1];
        // The comma fold runs from left to right, so each argument lands in the slot with the same
        // index as its entry in `types`.
        Slot* slot = slots;
        (Result<A>::Store(*slot++, std::forward<A>(args)), ...);
        LuaTarget::Call(types, slots, sizeof...(A));
    }
    bool Alive() const override { return IsOpen(); }
    bool Equals(const AnyTarget& other) const override { return Calls(dynamic_cast<const LuaTarget*>(&other)); }
};

// Its address stands for the parameter list, and the value means nothing. `Callback<int>` and
// `Multicast<int>` share one address, while `Callback<float>` has another.
template <class... A>
inline constexpr char CallSignature = 0;

template <class T, TypeKind K, class... A>
struct CallbackMaker {
    static constexpr TypeKind Kind = K;
    // Assigns rather than constructs, so the place must already hold a `T`. Each call makes a new
    // target, even for the same function.
    static void Bind(void* place, const std::shared_ptr<LuaFunction>& function) {
        *static_cast<T*>(place) = Callback<A...>(std::make_shared<LuaCallTarget<A...>>(function));
    }
    static const TypeInfo& ListType() { return TypeOf<Multicast<A...>>(); }
    // Casts without a check: whichever of the two types `T` is, the first pointer must be to a
    // `Callback` and the second to a `Multicast` with the same parameters.
    static void Join(void* callback, const void* list) {
        *static_cast<Callback<A...>*>(callback) = static_cast<const Multicast<A...>*>(list)->Joined();
    }
    // `operator()` is described like any method, so a callback is called through slots with itself
    // in slot 0.
    static constexpr CallbackSteps Steps = {Bind, &FunctionOf<T, &T::operator()>, &CallSignature<A...>, ListType, Join};
    static constexpr TypeInfo Make() {
        return {.Kind = Kind,
                .Size = sizeof(T),
                .Handle = Handle<T>,
                .Class = &ClassSlot<T>,
                .Make = detail::Make<T>,
                .Callback = &Steps};
    }
};
template <class... A>
struct TypeMaker<Callback<A...>> : CallbackMaker<Callback<A...>, TypeKind::Callback, A...> {};
template <class... A>
struct TypeMaker<Multicast<A...>> : CallbackMaker<Multicast<A...>, TypeKind::Multicast, A...> {};

}  // namespace detail

}  // namespace engine
