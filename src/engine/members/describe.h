// Describes classes for scripts, templates, timed calls, messages and clip events.
#pragma once

#include <bit>
#include <functional>
#include <stdexcept>
#include <string_view>

#include "engine/members/function_of.h"

namespace engine {

class Asset;
class Object;
template <class T>
const ComponentClass& ComponentClassOf();
template <class T>
T& Single();

namespace detail {

// A member of the one object that a run has of its class, as functions without the object.
template <class T, auto M, class Type = decltype(M)>
struct MemberOfTheRun;
template <class T, auto M, class Type, class C>
struct MemberOfTheRun<T, M, Type C::*> {
    static Type& Get() { return Single<T>().*M; }
    static void Set(const Type& value) { Get() = value; }
};
template <class T, auto M, class R, class C, class... A>
struct MemberOfTheRun<T, M, R (C::*)(A...)> {
    static R Call(A... arguments) { return (Single<T>().*M)(std::forward<A>(arguments)...); }
};
template <class T, auto M, class R, class C, class... A>
struct MemberOfTheRun<T, M, R (C::*)(A...) const> : MemberOfTheRun<T, M, R (C::*)(A...)> {};

// A member that must not be nil.
template <auto M, class Type = decltype(M)>
struct Part;
template <auto M, class Type, class C>
struct Part<M, Type C::*> {
    static const Type& Get(const C& object) { return object.*M; }
    static void Set(C& object, const Type& value) {
        if (!value) throw std::invalid_argument("Expected an object, found nil");
        object.*M = value;
    }
};

// "Size" out of the compiler's own text for &CBagManager::Size.
const char* MemberName(std::string_view text);

}  // namespace detail

// What a member or function is called in the code. The text stays for the life of the process.
template <auto M>
const char* NameOf() {
    static_assert(!std::is_class_v<decltype(M)>, "A lambda has no name: give it one");
    return detail::MemberName(__PRETTY_FUNCTION__);
}

// Rules for authored numbers.
inline constexpr FieldRange AnyNumber;
inline constexpr FieldRange AbsoluteValue{.Absolute = true};
constexpr FieldRange AtLeast(double minimum) {
    return {.Minimum = minimum};
}

// Picks one function of several that have the same name: .Method<Takes<int, float>(&Bag::Add)>()
// Where templates are among them, a lambda does it: .Method<[](Bag& bag, int id) { bag.Add(id); }>("Add")
template <class... A>
struct Overload {
    template <class R, class T>
    constexpr auto operator()(R (T::*method)(A...)) const {
        return method;
    }
    template <class R, class T>
    constexpr auto operator()(R (T::*method)(A...) const) const {
        return method;
    }
    template <class R>
    constexpr auto operator()(R (*function)(A...)) const {
        return function;
    }
};
template <class... A>
inline constexpr Overload<A...> Takes;

// The part of a description that does not depend on the class.
class ClassBuilder {
 public:
    ClassBuilder(const ClassBuilder&) = delete;

 protected:
    // An earlier description of the class is replaced.
    ClassBuilder(ClassInfo& info, const char* name, const std::type_info& type, const ClassSteps& steps);
    explicit ClassBuilder(ClassInfo& info) : m_Info(info) {}
    enum class Use { All, Scripts, Reading };
    void AddMember(const char* name, const TypeInfo& type, ptrdiff_t offset, Use use, const FieldRange& range);
    // A field that is only known while the program runs, as the columns of a table are.
    void AddField(const FieldInfo& field);
    void AddStatic(const char* name, const TypeInfo& type, void* place, bool writable);
    void AddProperty(const char* name, const FunctionInfo& getter, const FunctionInfo* setter);
    // Makes the field that was added last an authored one.
    void SetAuthored(const FieldRange& range);
    void AddMethod(const char* name, const FunctionInfo& function, std::initializer_list<Value> defaults);

    ClassInfo& m_Info;
};

// engine::Describe<CBagManager>("CBagManager")
//     .Base<Manager>()
//     .Constructor<int>()
//     .Fields<&CBagManager::Size, &CBagManager::IsOpen>()
//     .Field<&CBagManager::Limit>("m_iLimit", AtLeast(1))
//     .Property<&CBagManager::Name, &CBagManager::SetName>()
//     .Methods<&CBagManager::Sort, &CBagManager::Clear>();
//
// Members have their own names, and properties that of their getter, where no other is given: a member that is renamed
// in the code needs its old one as a text, since scripts and files know it by that. A dotted name nests. Functions may
// be methods, plain functions and lambdas without captures; those whose first parameter is a T& work as methods. What
// scripts get, keeps what it belongs to alive or notices its end: return a Ref, a std::shared_ptr, a T& to a part of
// the object, or, from static functions, a T& that lives for the whole run. What is returned or held in a list by value
// reaches scripts as a copy. A last parameter that is a `Value::List` takes any number of arguments.
template <class T>
class Describe : public ClassBuilder {
 public:
    explicit Describe(const char* name) : ClassBuilder(ClassOf<T>(), name, typeid(T), Steps) {
        if constexpr (std::is_base_of_v<Component, T> && std::is_default_constructible_v<T>) {
            m_Info.Component = &ComponentClassOf<T>();
        }
        if constexpr (!std::is_base_of_v<Object, T>) m_Info.InPlace = &TypeOf<T>();
    }

    // Adds to the description that was made before, for members that a higher folder has.
    Describe() : ClassBuilder(ClassOf<T>()) {}

    // The base may be described earlier, later or never.
    template <class B>
    Describe& Base() {
        // Any address will do to measure the way to the base class.
        T* object = reinterpret_cast<T*>(alignof(T) * 4096);
        m_Info.Base = &ClassOf<B>();
        m_Info.BaseOffset = reinterpret_cast<char*>(static_cast<B*>(object)) - reinterpret_cast<char*>(object);
        return *this;
    }

    // Scripts call Name(...) or Name.New(...).
    template <class... A>
    Describe& Constructor(std::initializer_list<Value> defaults = {}) {
        AddMethod("New", FunctionOf<void, &Construct<A...>>, defaults);
        return *this;
    }

    // Scripts read and write these fields, templates set them, copies take them along.
    template <auto... M>
    Describe& Fields() {
        return (AddMember(NameOf<M>(), M, Use::All), ...);
    }
    template <auto M>
    Describe& Field(const char* name = NameOf<M>(), const FieldRange& range = AnyNumber) {
        return AddMember(name, M, Use::All, range);
    }
    // Scripts read and write these fields; they are neither authored nor copied.
    template <auto... M>
    Describe& Transient() {
        return (AddMember(NameOf<M>(), M, Use::Scripts), ...);
    }
    template <auto M>
    Describe& Transient(const char* name) {
        return AddMember(name, M, Use::Scripts);
    }
    // Parts that the object always has: scripts may put another one in their place, but not nil.
    template <auto... M>
    Describe& Part() {
        return (Part<M>(NameOf<M>()), ...);
    }
    template <auto M>
    Describe& Part(const char* name) {
        return Property<&detail::Part<M>::Get, &detail::Part<M>::Set>(name);
    }
    // Scripts only read these fields.
    template <auto... M>
    Describe& ReadOnly() {
        return (AddMember(NameOf<M>(), M, Use::Reading), ...);
    }
    template <auto M>
    Describe& ReadOnly(const char* name) {
        return AddMember(name, M, Use::Reading);
    }
    // Variables and constants of the class.
    template <auto*... V>
    Describe& Static() {
        return (Static<V>(NameOf<V>()), ...);
    }
    template <auto* V>
    Describe& Static(const char* name) {
        using Type = std::remove_pointer_t<decltype(V)>;
        using Plain = std::remove_const_t<Type>;
        AddStatic(name, TypeOf<Plain>(), const_cast<Plain*>(V), !std::is_const_v<Type>);
        return *this;
    }

    // Variables and methods of the class that belong to the run's one object, `Single<T>()`. Scripts need no object.
    template <auto... M>
    Describe& OfTheRun() {
        return (OfTheRun<M>(NameOf<M>()), ...);
    }
    template <auto M>
    Describe& OfTheRun(const char* name, std::initializer_list<Value> defaults = {}) {
        using Member = detail::MemberOfTheRun<T, M>;
        if constexpr (std::is_member_function_pointer_v<decltype(M)>)
            return Method<&Member::Call>(name, defaults);
        else
            return Property<&Member::Get, &Member::Set>(name);
    }
    // A property of the run's one object with functions of its own.
    template <auto Getter, auto Setter = nullptr>
    Describe& PropertyOfTheRun(const char* name = NameOf<Getter>()) {
        if constexpr (std::is_null_pointer_v<decltype(Setter)>)
            return Property<&detail::MemberOfTheRun<T, Getter>::Call>(name);
        else
            return Property<&detail::MemberOfTheRun<T, Getter>::Call, &detail::MemberOfTheRun<T, Setter>::Call>(name);
    }

    // Properties are read and written through functions; without a setter they are only read. Functions without a T
    // make a property one of the class.
    template <auto... Getter>
    Describe& Properties() {
        static_assert(((FunctionOf<T, Getter>.Count == FunctionOf<T, Getter>.TakesObject) && ...),
                      "A getter takes nothing: setters belong into Property<Getter, Setter>");
        (AddProperty(NameOf<Getter>(), FunctionOf<T, Getter>, nullptr), ...);
        return *this;
    }
    template <auto Getter, auto Setter = nullptr>
    Describe& Property(const char* name = NameOf<Getter>()) {
        if constexpr (std::is_null_pointer_v<decltype(Setter)>)
            AddProperty(name, FunctionOf<T, Getter>, nullptr);
        else
            AddProperty(name, FunctionOf<T, Getter>, &FunctionOf<T, Setter>);
        return *this;
    }
    // A property that templates set too, and that copies take along.
    template <auto Getter, auto Setter>
    Describe& AuthoredProperty(const char* name = NameOf<Getter>(), const FieldRange& range = AnyNumber) {
        Property<Getter, Setter>(name);
        SetAuthored(range);
        return *this;
    }

    template <auto... F>
    Describe& Methods() {
        (AddMethod(NameOf<F>(), FunctionOf<T, F>, {}), ...);
        return *this;
    }
    // The defaults stand for last arguments that are left out: .Method<&Bag::Open>("Open", {0, false})
    template <auto F>
    Describe& Method(const char* name = NameOf<F>(), std::initializer_list<Value> defaults = {}) {
        AddMethod(name, FunctionOf<T, F>, defaults);
        return *this;
    }

    // Whether copies of an actor's looks have such a component; No leaves out the whole object that carries it.
    Describe& Look(ClassInfo::Look partOfLook) {
        m_Info.PartOfLook = partOfLook;
        return *this;
    }
    // Scripts meet objects of this class, but find no global table of its name.
    Describe& Hidden() {
        m_Info.Hidden = true;
        return *this;
    }
    // Scripts hold values of this class as tables of their own: the script function "Name.New" makes one from the
    // fields in their order, and "Name.Get" gives them back.
    Describe& MadeByScripts() {
        static_assert(std::is_trivially_destructible_v<T> && sizeof(T) <= sizeof(Slot) - sizeof(void*));
        m_Info.MadeByScripts = true;
        return *this;
    }
    // Scripts may pass objects of this class wherever a whole number is expected.
    template <int64_t T::*M>
    Describe& Integer() {
        m_Info.ToInteger = [](const void* object) { return static_cast<const T*>(object)->*M; };
        return *this;
    }
    // How texts and messages show an object.
    template <auto F>
    Describe& Text() {
        m_Info.ToText = [](const void* object) -> std::string {
            return std::invoke(F, *static_cast<const T*>(object));
        };
        return *this;
    }

 private:
    template <class... A>
    static auto Construct(A... arguments) {
        if constexpr (std::is_base_of_v<Object, T>)
            return Ref<T>(new T(std::forward<A>(arguments)...));
        else
            return detail::MakeShared<T>(std::forward<A>(arguments)...);
    }

    template <class Type, class C>
    Describe& AddMember(const char* name, Type C::*member, Use use, const FieldRange& range = AnyNumber) {
        // A pointer to a data member is the distance from the beginning of the object.
        ptrdiff_t offset = std::bit_cast<ptrdiff_t>(static_cast<Type T::*>(member));
        ClassBuilder::AddMember(name, TypeOf<std::remove_const_t<Type>>(), offset,
                                std::is_const_v<Type> ? Use::Reading : use, range);
        return *this;
    }

    static constexpr ClassSteps MakeSteps() {
        ClassSteps steps = {};
        if constexpr (std::is_polymorphic_v<T>) {
            steps.Whole = [](void* object) -> std::pair<const std::type_info*, void*> {
                return {&typeid(*static_cast<T*>(object)), dynamic_cast<void*>(static_cast<T*>(object))};
            };
        }
        if constexpr (std::is_base_of_v<Object, T>) {
            steps.ToObject = [](void* object) -> Object* { return static_cast<T*>(object); };
        }
        if constexpr (std::is_base_of_v<Referable, T>) {
            steps.ToReferable = [](void* object) -> const Referable* { return static_cast<T*>(object); };
        }
        if constexpr (std::is_base_of_v<Asset, T> && std::is_default_constructible_v<T>) {
            steps.MakeAsset = []() -> Asset* { return new T; };
        }
        return steps;
    }
    static constexpr ClassSteps Steps = MakeSteps();
};

// Makes the enumeration a global table of the scripts. It must have names (see enum_names.h).
void DescribeEnum(const char* name, const EnumNames& names);
template <class E>
void DescribeEnum(const char* name) {
    DescribeEnum(name, EnumNamesOf(E()));
}

}  // namespace engine
