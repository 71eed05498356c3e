#include "engine/lua/lua_value.h"

#include <lua.hpp>

namespace engine {

void LuaLife::FreeReleased() {
    // Whoever drops a value holds the lock for a moment only; what is missed now is freed in the next frame.
    std::unique_lock lock(Lock, std::try_to_lock);
    if (!lock) return;
    std::vector<int> released = std::move(Released);
    Released.clear();
    lock.unlock();
    for (int reference : released) luaL_unref(State, LUA_REGISTRYINDEX, reference);
}

LuaValue::LuaValue(std::shared_ptr<LuaLife> life)
    : m_Life(std::move(life)), m_Reference(luaL_ref(m_Life->State, LUA_REGISTRYINDEX)) {}

LuaValue::~LuaValue() {
    if (std::this_thread::get_id() == m_Life->Thread) {
        if (m_Life->State) luaL_unref(m_Life->State, LUA_REGISTRYINDEX, m_Reference);
        return;
    }
    std::lock_guard lock(m_Life->Lock);
    m_Life->Released.push_back(m_Reference);
}

void LuaValue::Push() const {
    lua_rawgeti(State(), LUA_REGISTRYINDEX, m_Reference);
}

bool LuaValue::RawEquals(const LuaValue& other) const {
    if (this == &other) return true;
    if (!State() || State() != other.State()) return false;
    Push();
    other.Push();
    bool equal = lua_rawequal(State(), -1, -2);
    lua_pop(State(), 2);
    return equal;
}

std::string LuaValue::ToText() const {
    if (!State()) return "null";
    Push();
    std::string text = lua_typename(State(), lua_type(State(), -1));
    if (lua_isstring(State(), -1)) text = lua_tostring(State(), -1);
    lua_pop(State(), 1);
    return text;
}

}  // namespace engine
