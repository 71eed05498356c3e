// Makes the `TypeInfo` of each C++ type, and the `ClassInfo` of each class.
#pragma once

#include <array>
#include <cstring>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/ordered_map.h"
#include "engine/members/class_info.h"

namespace engine {

class LuaTable;

namespace detail {

// "Agent" out of the compiler's own text for the function.
template <class T>
std::string_view CppName() {
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("T = ") + 4);
    return text.substr(0, text.find_first_of(";]"));
}

template <class T>
struct TypeMaker;
template <class T>
inline constexpr TypeInfo TypeSlot = TypeMaker<T>::Make();
template <class T>
constexpr const TypeInfo* ContainerType() {
    constexpr TypeKind kind = TypeMaker<T>::Kind;
    if constexpr (kind == TypeKind::List || kind == TypeKind::Map || kind == TypeKind::Callback ||
                  kind == TypeKind::Multicast)
        return &TypeSlot<T>;
    else
        return nullptr;
}
template <class T>
inline constinit ClassInfo ClassSlot(ContainerType<T>(), CppName<T>);

template <class T>
void Handle(Step step, void* place, const void* from) {
    if (step == Step::Construct) {
        if constexpr (std::is_default_constructible_v<T>) new (place) T();
    } else if (step == Step::Destroy) {
        if constexpr (std::is_destructible_v<T>) static_cast<T*>(place)->~T();
    } else {
        if constexpr (std::is_copy_assignable_v<T>) *static_cast<T*>(place) = *static_cast<const T*>(from);
    }
}

// Like std::make_shared, which compiles a family of functions for each class.
std::shared_ptr<void> Share(void* object, void (*remove)(void* object));
template <class T, class... A>
std::shared_ptr<T> MakeShared(A&&... arguments) {
    // The compiled family is needed by classes that hand out pointers to themselves.
    if constexpr (requires(T & object) { object.weak_from_this(); }) {
        return std::make_shared<T>(std::forward<A>(arguments)...);
    } else {
        T* object = new T(std::forward<A>(arguments)...);
        return {Share(object, [](void* shared) { delete static_cast<T*>(shared); }), object};
    }
}

template <class T>
std::shared_ptr<void> Make(const void* from) {
    if constexpr (std::is_copy_constructible_v<T>) {
        if (from) return MakeShared<T>(*static_cast<const T*>(from));
    }
    if constexpr (std::is_default_constructible_v<T>) {
        if (!from) return MakeShared<T>();
    }
    return nullptr;
}

// What has no form of its own below is a class.
template <class T>
struct TypeMaker {
    static constexpr TypeKind Kind = TypeKind::Class;
    static constexpr TypeInfo Make() {
        static_assert(std::is_class_v<T>, "The member tables cannot hold values of this type");
        return {.Kind = Kind, .Size = sizeof(T), .Handle = Handle<T>, .Class = &ClassSlot<T>, .Make = detail::Make<T>};
    }
};

template <class T>
requires std::is_arithmetic_v<T>
struct TypeMaker<T> {
    static constexpr TypeKind KindOf() {
        if (std::is_same_v<T, bool>) return TypeKind::Bool;
        if (std::is_floating_point_v<T>) return sizeof(T) == 4 ? TypeKind::Float : TypeKind::Double;
        int width = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
        return TypeKind(int(std::is_signed_v<T> ? TypeKind::Int8 : TypeKind::UInt8) + width);
    }
    static constexpr TypeKind Kind = KindOf();
    static constexpr TypeInfo Make() { return {.Kind = Kind, .Size = sizeof(T)}; }
};

template <class T>
requires std::is_enum_v<T>
struct TypeMaker<T> {
    static constexpr TypeKind Kind = TypeKind::Enum;
    static constexpr TypeInfo Make() { return {.Kind = Kind, .Size = sizeof(T), .Names = FindEnumNames<T>}; }
};

template <class T, TypeKind K>
struct ValueMaker {
    static constexpr TypeKind Kind = K;
    static constexpr TypeInfo Make() { return {.Kind = K, .Size = sizeof(T), .Handle = Handle<T>}; }
};
template <>
struct TypeMaker<std::string> : ValueMaker<std::string, TypeKind::Text> {};
template <>
struct TypeMaker<Value> : ValueMaker<Value, TypeKind::Value> {};
template <class T, TypeKind K>
struct PlainMaker {
    static constexpr TypeKind Kind = K;
    static constexpr TypeInfo Make() { return {.Kind = K, .Size = sizeof(T)}; }
};
template <>
struct TypeMaker<std::string_view> : PlainMaker<std::string_view, TypeKind::TextView> {};
template <>
struct TypeMaker<const char*> : PlainMaker<const char*, TypeKind::CText> {};
template <>
struct TypeMaker<const ClassInfo*> : PlainMaker<const ClassInfo*, TypeKind::Type> {};

template <class T>
struct TypeMaker<std::optional<T>> {
    static constexpr TypeKind Kind = TypeKind::Optional;
    using Type = std::optional<T>;
    static constexpr OptionalSteps Steps = {[](void* place) -> void* {
                                                auto& value = *static_cast<Type*>(place);
                                                return value ? &*value : nullptr;
                                            },
                                            [](void* place) -> void* { return &static_cast<Type*>(place)->emplace(); }};
    static constexpr TypeInfo Make() {
        return {.Kind = Kind, .Size = sizeof(Type), .Handle = Handle<Type>, .Inner = &TypeSlot<T>, .Optional = &Steps};
    }
};

template <class T>
struct TypeMaker<Ref<T>> {
    static constexpr TypeKind Kind = TypeKind::Object;
    static constexpr TypeInfo Make() { return {.Kind = Kind, .Size = sizeof(Ref<T>), .Class = &ClassSlot<T>}; }
};

template <class T, class Holder>
struct PointerMaker {
    static_assert(
        std::is_base_of_v<Referable, T>,
        "Nothing tells scripts when this pointer dies: derive the class from engine::Referable, or hold it by "
        "std::shared_ptr");
    static constexpr TypeKind Kind = TypeKind::Pointer;
    static constexpr TypeInfo Make() {
        return {.Kind = Kind,
                .Size = sizeof(Holder),
                .Handle = std::is_pointer_v<Holder> ? nullptr : Handle<Holder>,
                .Class = &ClassSlot<std::remove_const_t<T>>,
                .Pointee = [](const void* place) -> void* {
                    const Holder& holder = *static_cast<const Holder*>(place);
                    return holder ? const_cast<std::remove_const_t<T>*>(&*holder) : nullptr;
                }};
    }
};
template <class T>
struct TypeMaker<T*> : PointerMaker<T, T*> {};
template <class T>
struct TypeMaker<std::unique_ptr<T>> : PointerMaker<T, std::unique_ptr<T>> {};

template <class T>
struct TypeMaker<T&> {
    static constexpr TypeKind Kind = TypeKind::Reference;
    static constexpr TypeInfo Make() { return {.Kind = Kind, .Size = sizeof(T*), .Class = &ClassSlot<T>}; }
};

template <class T>
struct TypeMaker<std::shared_ptr<T>> {
    static constexpr TypeKind Kind = TypeKind::Record;
    using Type = std::shared_ptr<T>;
    static constexpr RecordSteps Steps = {
        [](const void* place) {
            return std::const_pointer_cast<void>(std::shared_ptr<const void>(*static_cast<const Type*>(place)));
        },
        [](void* place, const std::shared_ptr<void>& owner, void* pointer) {
            *static_cast<Type*>(place) = Type(owner, static_cast<T*>(pointer));
        }};
    static constexpr TypeInfo Make() {
        return {.Kind = Kind,
                .Size = sizeof(Type),
                .Handle = Handle<Type>,
                .Class = &ClassSlot<std::remove_const_t<T>>,
                .Record = &Steps};
    }
};

template <class T, TypeInfo::Holds What>
struct LuaMaker {
    static constexpr TypeKind Kind = TypeKind::Lua;
    static constexpr TypeInfo Make() {
        using Type = std::shared_ptr<T>;
        return {.Kind = Kind, .Size = sizeof(Type), .Handle = Handle<Type>, .LuaValue = What};
    }
};

template <>
struct TypeMaker<std::shared_ptr<LuaValue>> : LuaMaker<LuaValue, TypeInfo::Holds::Anything> {};
template <>
struct TypeMaker<std::shared_ptr<LuaFunction>> : LuaMaker<LuaFunction, TypeInfo::Holds::Function> {};
template <>
struct TypeMaker<std::shared_ptr<LuaTable>> : LuaMaker<LuaTable, TypeInfo::Holds::Table> {};

template <class List, class T>
struct ListMaker {
    static_assert(!std::is_same_v<List, std::vector<bool>>,
                  "A std::vector<bool> has no elements of its own: use uint8_t");
    static constexpr TypeKind Kind = TypeKind::List;
    static constexpr bool Grows = requires(List list) { list.emplace_back(); };
    static List& In(void* place) { return *static_cast<List*>(place); }
    static constexpr ListSteps MakeSteps() {
        ListSteps steps = {};
        steps.Count = [](const void* place) { return static_cast<const List*>(place)->size(); };
        steps.At = [](void* place, size_t index) -> void* { return &In(place)[index]; };
        if constexpr (Grows && std::is_default_constructible_v<T> && std::is_move_assignable_v<T>) {
            steps.Insert = [](void* place, size_t index) -> void* {
                return &*In(place).insert(In(place).begin() + ptrdiff_t(index), T());
            };
        }
        if constexpr (Grows && std::is_move_assignable_v<T>) {
            steps.Erase = [](void* place, size_t index) { In(place).erase(In(place).begin() + ptrdiff_t(index)); };
        }
        return steps;
    }
    static constexpr ListSteps Steps = MakeSteps();
    static constexpr TypeInfo Make() {
        return {.Kind = Kind,
                .Size = sizeof(List),
                .Handle = Handle<List>,
                .Class = &ClassSlot<List>,
                .Inner = &TypeSlot<T>,
                .Make = detail::Make<List>,
                .List = &Steps};
    }
};
template <class T>
struct TypeMaker<std::vector<T>> : ListMaker<std::vector<T>, T> {};
template <class T, size_t N>
struct TypeMaker<std::array<T, N>> : ListMaker<std::array<T, N>, T> {};

template <class Map, class K, class V>
struct MapMaker {
    static_assert(sizeof(K) <= sizeof(Slot));
    static constexpr TypeKind Kind = TypeKind::Map;
    static constexpr bool Ordered = requires(Map map) { map.EntryAt(0); };
    static Map& In(void* place) { return *static_cast<Map*>(place); }
    static constexpr MapSteps MakeSteps() {
        MapSteps steps = {};
        steps.Count = [](const void* place) { return static_cast<const Map*>(place)->size(); };
        if constexpr (Ordered) {
            steps.Find = [](void* place, const void* key, bool add) -> void* {
                return add ? &In(place)[*static_cast<const K*>(key)] : In(place).TryGet(*static_cast<const K*>(key));
            };
            steps.Erase = [](void* place, const void* key) { return In(place).Remove(*static_cast<const K*>(key)); };
            steps.Entry = [](void* place, size_t index) -> std::pair<const void*, void*> {
                auto& entry = In(place).EntryAt(index);
                return {&entry.first, &entry.second};
            };
        } else {
            steps.Find = [](void* place, const void* key, bool add) -> void* {
                if (add) return &In(place)[*static_cast<const K*>(key)];
                auto found = In(place).find(*static_cast<const K*>(key));
                return found == In(place).end() ? nullptr : &found->second;
            };
            steps.Erase = [](void* place, const void* key) {
                return In(place).erase(*static_cast<const K*>(key)) != 0;
            };
        }
        return steps;
    }
    static constexpr MapSteps Steps = MakeSteps();
    static constexpr TypeInfo Make() {
        return {.Kind = Kind,
                .Size = sizeof(Map),
                .Handle = Handle<Map>,
                .Class = &ClassSlot<Map>,
                .Inner = &TypeSlot<V>,
                .Key = &TypeSlot<K>,
                .Make = detail::Make<Map>,
                .Map = &Steps};
    }
};
template <class K, class V>
struct TypeMaker<OrderedMap<K, V>> : MapMaker<OrderedMap<K, V>, K, V> {};
template <class K, class V, class Hash, class Equal>
struct TypeMaker<std::unordered_map<K, V, Hash, Equal>> : MapMaker<std::unordered_map<K, V, Hash, Equal>, K, V> {};

// Callbacks have their makers in function_of.h.
template <class... A>
struct TypeMaker<Callback<A...>>;
template <class... A>
struct TypeMaker<Multicast<A...>>;

}  // namespace detail

template <class T>
ClassInfo& ClassOf() {
    return detail::ClassSlot<T>;
}
template <class T>
constexpr const TypeInfo& TypeOf() {
    return detail::TypeSlot<T>;
}

}  // namespace engine
