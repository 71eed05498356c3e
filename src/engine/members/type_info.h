// How the member tables treat the values of C++ types. Each type has one constant `TypeInfo` (see type_of.h), from
// which scripts, templates, copies and calls by name work without code of their own for each type.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <utility>

namespace engine {

class ClassInfo;
class EnumNames;
class LuaFunction;
struct FunctionInfo;
struct TypeInfo;

enum class TypeKind : uint8_t {
    Bool,
    Int8,
    Int16,
    Int32,
    Int64,
    UInt8,
    UInt16,
    UInt32,
    UInt64,
    Float,
    Double,
    Enum,
    Text,       // std::string
    TextView,   // std::string_view, good for as long as the call lasts
    CText,      // const char*, likewise
    Optional,   // std::optional
    Object,     // Ref
    Pointer,    // T* or std::unique_ptr<T>, where a Ref could follow T; only the second has a Handle
    Reference,  // T&: a class or a container where it stands
    Record,     // std::shared_ptr
    Class,      // a class in place
    List,       // std::vector and std::array
    Map,        // OrderedMap and std::unordered_map
    Callback,
    Multicast,
    Lua,    // std::shared_ptr of LuaValue, LuaFunction or LuaTable
    Value,  // engine::Value
    Type,   // const ClassInfo*: a described class itself
};

// What is done to a value; `place` is where it stands.
enum class Step { Construct, Destroy, Assign };

struct ListSteps {
    size_t (*Count)(const void* place);
    void* (*At)(void* place, size_t index);
    // A new element with its default value. Null for arrays, whose length is fixed.
    void* (*Insert)(void* place, size_t index);
    void (*Erase)(void* place, size_t index);
};

struct MapSteps {
    size_t (*Count)(const void* place);
    // The value. Null when the key is not there and shall not be added.
    void* (*Find)(void* place, const void* key, bool add);
    bool (*Erase)(void* place, const void* key);
    // Key and value by place in the map's order. Null for maps whose order means nothing.
    std::pair<const void*, void*> (*Entry)(void* place, size_t index);
};

struct RecordSteps {
    std::shared_ptr<void> (*Get)(const void* place);
    // The pointer is to the record as the class that the place holds.
    void (*Set)(void* place, const std::shared_ptr<void>& owner, void* pointer);
};

struct OptionalSteps {
    void* (*Get)(void* place);  // null when it is empty
    void* (*Fill)(void* place);
};

struct CallbackSteps {
    // Makes the callback call the Lua function.
    void (*Bind)(void* place, const std::shared_ptr<LuaFunction>& function);
    const FunctionInfo* Call;
    // The same address for all callbacks, single ones and lists, that pass the same types.
    const void* Signature;
    // The type of a list of such callbacks, and how a single callback comes to call the whole of one.
    const TypeInfo& (*ListType)();
    void (*Join)(void* callback, const void* list);
};

struct TypeInfo {
    TypeKind Kind;
    uint32_t Size = 0;
    // Null for plain bytes that start as zeros.
    void (*Handle)(Step step, void* place, const void* from) = nullptr;
    // The class itself, or that of what the value leads to.
    ClassInfo* Class = nullptr;
    // What a list, a map or an optional holds; and a map's keys.
    const TypeInfo* Inner = nullptr;
    const TypeInfo* Key = nullptr;
    // A copy of its own, or a default value when there is nothing to copy. Null when the class has none.
    std::shared_ptr<void> (*Make)(const void* from) = nullptr;

    const EnumNames* (*Names)() = nullptr;
    void* (*Pointee)(const void* place) = nullptr;
    const ListSteps* List = nullptr;
    const MapSteps* Map = nullptr;
    const RecordSteps* Record = nullptr;
    const OptionalSteps* Optional = nullptr;
    const CallbackSteps* Callback = nullptr;
    // For Lua values.
    enum class Holds : uint8_t { Anything, Function, Table } LuaValue = Holds::Anything;
};

// Room for one argument or result of a call that goes through the tables.
struct alignas(8) Slot {
    std::byte Bytes[80];

    template <class T>
    T& As() {
        return *reinterpret_cast<T*>(Bytes);
    }
};

struct ParameterInfo {
    const TypeInfo* Type;
    // A reference that the function may write to.
    bool Output;
};

// A function as the tables call it. Methods take their object as the first parameter.
struct FunctionInfo {
    // One slot for each parameter, then one for the result.
    void (*Invoke)(Slot* slots);
    const TypeInfo* Result;  // null when there is none
    const ParameterInfo* Parameters;
    uint8_t Count;
    bool TakesObject;
    bool HasOutputs;

    static constexpr int MaxCount = 20;
};

}  // namespace engine
