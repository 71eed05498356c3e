#include "engine/lua/lua_value.h"

#include "engine/log/log.h"
#include "engine/lua/lua_core.h"
#include "engine/members/function_of.h"

namespace engine {

void LuaLife::FreeReleased() {
    // Other threads hold the lock for a moment only; values that are missed now are freed in the next frame.
    std::unique_lock lock(Lock, std::try_to_lock);
    if (!lock) return;
    std::vector<int> released = std::exchange(Released, {});
    lock.unlock();
    for (int reference : released) luaL_unref(State, LUA_REGISTRYINDEX, reference);
}

static int Refer(lua_State* lua, int index) {
    lua_pushvalue(lua, index);
    return luaL_ref(lua, LUA_REGISTRYINDEX);
}

std::shared_ptr<LuaFunction> TakeFunction(lua_State* lua, int index) {
    return std::make_shared<LuaFunction>(LuaCore::Get().Life, Refer(lua, index));
}

std::shared_ptr<LuaValue> TakeValue(lua_State* lua, int index) {
    const auto& life = LuaCore::Get().Life;
    switch (lua_type(lua, index)) {
        case LUA_TFUNCTION:
            return TakeFunction(lua, index);
        case LUA_TTABLE:
            return std::make_shared<LuaTable>(life, Refer(lua, index));
        default:
            return std::make_shared<LuaValue>(life, Refer(lua, index));
    }
}

LuaValue::~LuaValue() {
    if (std::this_thread::get_id() == m_Life->Thread) {
        if (m_Life->State) luaL_unref(m_Life->State, LUA_REGISTRYINDEX, m_Reference);
        return;
    }
    std::lock_guard lock(m_Life->Lock);
    m_Life->Released.push_back(m_Reference);
}

void LuaValue::Push(lua_State* stack) const {
    if (Alive())
        lua_rawgeti(stack, LUA_REGISTRYINDEX, m_Reference);
    else
        lua_pushnil(stack);
}

bool LuaValue::RawEquals(const LuaValue& other) const {
    if (this == &other) return true;
    if (!Alive() || m_Life != other.m_Life) return false;
    lua_State* lua = m_Life->State;
    Push(lua);
    other.Push(lua);
    bool equal = lua_rawequal(lua, -1, -2);
    lua_pop(lua, 2);
    return equal;
}

std::string LuaValue::ToText() const {
    if (!Alive()) return "null";
    lua_State* lua = m_Life->State;
    Push(lua);
    std::string text = luaL_typename(lua, -1);
    lua_pop(lua, 1);
    return text;
}

LuaResults CallOnTop(lua_State* lua, const LuaArguments& arguments) {
    int function = lua_gettop(lua);
    luaL_checkstack(lua, int(arguments.size()) + 6, "arguments");
    for (const Value& argument : arguments) Push(lua, argument);
    lua_call(lua, int(arguments.size()), LUA_MULTRET);
    int count = lua_gettop(lua) - function + 1;
    if (count == 0) return std::nullopt;
    Value::List results;
    results.reserve(size_t(count));
    luaL_checkstack(lua, 6, "results");
    for (int i = 0; i < count; ++i) results.push_back(ToValue(lua, function + i));
    lua_settop(lua, function - 1);
    return results;
}

LuaResults LuaFunction::CallOrThrow(const LuaArguments& arguments) const {
    LuaResults results;
    if (!Alive()) return results;
    RunProtected(
        [&](lua_State* lua) {
            Push(lua);
            results = CallOnTop(lua, arguments);
        },
        arguments.size());
    return results;
}

LuaResults LuaFunction::Call(const LuaArguments& arguments) const {
    return RunReported([&] { return CallOrThrow(arguments); });
}

void LuaFunction::CallWithNumbers(std::initializer_list<double> arguments) const {
    if (!Alive()) return;
    RunProtected([&](lua_State* lua) {
        Push(lua);
        for (double argument : arguments) lua_pushnumber(lua, argument);
        lua_call(lua, int(arguments.size()), 0);
    });
}

Value LuaTable::Get(const Value& key) const {
    Value value;
    if (!Alive()) return value;
    RunProtected([&](lua_State* lua) {
        Push(lua);
        engine::Push(lua, key);
        lua_rawget(lua, -2);
        value = ToValue(lua, -1);
    });
    return value;
}

void LuaTable::Set(const Value& key, const Value& value) const {
    if (!Alive()) return;
    RunProtected([&](lua_State* lua) {
        Push(lua);
        engine::Push(lua, key);
        engine::Push(lua, value);
        lua_rawset(lua, -3);
    });
}

std::vector<std::pair<Value, Value>> LuaTable::Entries() const {
    std::vector<std::pair<Value, Value>> entries;
    if (!Alive()) return entries;
    RunProtected([&](lua_State* lua) {
        Push(lua);
        lua_pushnil(lua);
        while (lua_next(lua, -2)) {
            entries.emplace_back(ToValue(lua, -2), ToValue(lua, -1));
            lua_pop(lua, 1);
        }
    });
    return entries;
}

bool LuaTarget::IsOpen() const {
    return Function->Alive();
}

bool LuaTarget::Calls(const LuaTarget* other) const {
    return other && Function->RawEquals(*other->Function);
}

void LuaTarget::Call(const TypeInfo* const* types, Slot* slots, size_t count) const {
    struct Cleaner {
        ~Cleaner() {
            for (size_t i = 0; i < Count; ++i) {
                if (Types[i]->Handle) Types[i]->Handle(Step::Destroy, &Slots[i], nullptr);
            }
        }
        const TypeInfo* const* Types;
        Slot* Slots;
        size_t Count;
    } cleaner{types, slots, count};

    // Arguments that are handed over by reference may end with the call; what scripts keep of them is gone then.
    struct : Referable {
    } call;
    const LuaObject holder{.Target = AnyRef(&call, call), .Class = nullptr, .Owner = nullptr};
    RunReported([&] {
        RunProtected([&](lua_State* lua) {
            Function->Push(lua);
            for (size_t i = 0; i < count; ++i) {
                Push(lua, *types[i], &slots[i], types[i]->Kind == TypeKind::Reference ? &holder : nullptr);
            }
            lua_call(lua, int(count), 0);
        });
        return LuaResults();
    });
}

}  // namespace engine
