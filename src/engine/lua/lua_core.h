// What the parts of the Lua binding share. Nothing outside this folder needs it.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>

#include <lua.hpp>

#include "engine/lua/lua_state.h"
#include "engine/members/class_info.h"

namespace engine {

class CallFrame;

struct LuaCore {
    lua_State* Main = nullptr;
    // How many calls between scripts and C++ are under way.
    int Depth = 0;
    std::shared_ptr<LuaLife> Life = std::make_shared<LuaLife>();
    MemberAccess Access;

    // References in the registry.
    struct ClassReferences {
        int Metatable = LUA_NOREF;
        int Objects = LUA_NOREF;  // userdata by address, weak
        int Maker = LUA_NOREF, Reader = LUA_NOREF;
        bool HasMembers = false;
        bool IsGlobal = false;
    };
    std::unordered_map<const ClassInfo*, ClassReferences> Classes;
    int Referables = LUA_NOREF;  // userdata by slot, weak
    int ProtectedCall = LUA_NOREF;

    // The methods that share a name in their class.
    std::deque<std::vector<const MethodInfo*>> Overloaded;
    // Each value of an enumeration has one place, so that it is one object for the scripts.
    std::map<std::pair<const EnumNames*, int64_t>, EnumValue> Enums;
    const EnumValue& PlaceOf(const EnumValue& value) {
        return Enums.try_emplace({value.Names, value.Number}, value).first->second;
    }

    // The core of the open state.
    static inline LuaCore* Current = nullptr;
    static LuaCore& Get() { return *Current; }
};

// Stands in every function that leads from scripts to C++ or back.
class LuaEntry {
 public:
    static constexpr int MaxDepth = 180;

    explicit LuaEntry(lua_State* lua) : m_Core(*LuaCore::Current), m_Before(m_Core.Life->State) {
        if (m_Core.Depth > MaxDepth) throw LuaStackOverflow();
        ++m_Core.Depth;
        m_Core.Life->State = lua;
    }
    ~LuaEntry() {
        --m_Core.Depth;
        m_Core.Life->State = m_Before;
    }
    LuaEntry(const LuaEntry&) = delete;

 private:
    LuaCore& m_Core;
    lua_State* m_Before;
};

// Pushes the text with the place in the script where the error is.
void PushError(lua_State* lua, const char* text);

// The function as scripts can call it: an exception becomes an error of the script with its text.
template <lua_CFunction Function>
int ForScript(lua_State* lua) {
    try {
        LuaEntry entry(lua);
        return Function(lua);
    } catch (const LuaError& error) {
        lua_pushstring(lua, error.what());
    } catch (const std::exception& exception) {
        PushError(lua, exception.what());
    }
    return lua_error(lua);
}

// Runs the body where errors of Lua are caught, and throws them as a LuaError. The stack has room for as many values.
void RunProtected(void (*body)(lua_State* lua, const void* data), const void* data, size_t values);
template <class Body>
void RunProtected(const Body& body, size_t values = 0) {
    RunProtected([](lua_State* lua, const void* data) { (*static_cast<const Body*>(data))(lua); }, &body, values);
}
// Runs the call; an error of Lua is reported, and the answer is then an empty list.
template <class Call>
LuaResults RunReported(const Call& call) {
    try {
        return call();
    } catch (const LuaError& error) {
        LuaState::Get().ReportError(error.what());
        return Value::List();
    }
}
// Calls the function on top of the stack.
LuaResults CallOnTop(lua_State* lua, const LuaArguments& arguments);

// An object of C++ as scripts hold it: the content of a userdata.
struct LuaObject {
    // Tells our userdata from that of others.
    static inline const char Ours = 0;
    const void* Mark = &Ours;
    // The object, dead when it or what it is part of is.
    AnyRef Target;
    const ClassInfo* Class;
    std::shared_ptr<void> Owner;

    // Null when the object is dead, or of no such class.
    void* As(const ClassInfo& info) const {
        void* target = Target.get();
        return target ? Class->Cast(target, info) : nullptr;
    }
};

// Stands for the holder of what lives as long as the run.
const LuaObject& HeldByTheRun();
// A reference to a new table that does not keep its values alive.
int NewWeakTable(lua_State* lua);
// Null when there is something else at the index.
inline LuaObject* ObjectAt(lua_State* lua, int index) {
    auto* object = static_cast<LuaObject*>(lua_touserdata(lua, index));
    bool ours = object && lua_objlen(lua, index) == sizeof(LuaObject) && object->Mark == &LuaObject::Ours;
    return ours ? object : nullptr;
}
// An object where it stands: of its own, or as part of the holder, which it then keeps alive or dies with; without
// either it must live as long as the run. The same object is the same userdata for as long as Lua holds it.
void PushObject(lua_State* lua, const ClassInfo& info, void* pointer, const std::shared_ptr<void>& owner,
                const LuaObject* holder = nullptr);
void PushReference(lua_State* lua, const ClassInfo& info, const AnyRef& reference);
void PushMetatable(lua_State* lua, const ClassInfo& info);
void ExposeClasses(lua_State* lua);

// A value of the type from its place. With a holder, classes and lists are pushed as its live parts, else as copies.
void Push(lua_State* lua, const TypeInfo& type, void* place, const LuaObject* holder = nullptr);
void Push(lua_State* lua, const Value& value);
void PushEnum(lua_State* lua, const EnumValue& value);
void PushType(lua_State* lua, const ClassInfo* info);
Value ToValue(lua_State* lua, int index);
std::shared_ptr<LuaValue> TakeValue(lua_State* lua, int index);
std::shared_ptr<LuaFunction> TakeFunction(lua_State* lua, int index);

// Objects and most numbers, which nearly all arguments are: they take no more than a look. False for anything else.
inline bool TakePlain(lua_State* lua, int index, const TypeInfo& type, void* place) {
    if (type.Kind == TypeKind::Reference) {
        LuaObject* object = ObjectAt(lua, index);
        void* target = object ? object->As(*type.Class) : nullptr;
        *static_cast<void**>(place) = target;
        return target != nullptr;
    }
    if (type.Kind != TypeKind::Int32 && type.Kind != TypeKind::Float && type.Kind != TypeKind::Double) return false;
    double number = lua_tonumber(lua, index);
    // What is no number reads as zero too.
    if (number == 0 || !(std::abs(number) < 2e9)) return false;
    if (type.Kind == TypeKind::Int32)
        *static_cast<int32_t*>(place) = int32_t(number);
    else if (type.Kind == TypeKind::Float)
        *static_cast<float*>(place) = float(number);
    else
        *static_cast<double*>(place) = number;
    return true;
}
// Puts the Lua value at the index where a value of the type stands. False when it does not fit; that leaves everything
// as it was.
bool Take(lua_State* lua, int index, const TypeInfo& type, void* place);
// Makes the next argument of a call from the Lua value.
bool TakeArgument(lua_State* lua, int index, const TypeInfo& type, CallFrame& frame);
// How well the Lua value would fit the type: 0 not at all.
int Fitness(lua_State* lua, int index, const TypeInfo& type);
// For messages.
std::string DescribeValue(lua_State* lua, int index);

// Calls the function with the arguments on the stack, and leaves its results there.
int CallFromScript(lua_State* lua, const MethodInfo& method);

// All lists share one metatable, as do all maps and all callbacks.
const ClassInfo& MetatableClass(const ClassInfo& info);
const ClassInfo& EnumeratorClass();
// False when the class is no list, map, callback or enumerator.
bool AddContainerMembers(lua_State* lua, const ClassInfo& info);
// The functions of the standard libraries that the binding replaces.
void OpenBase(lua_State* lua);

}  // namespace engine
