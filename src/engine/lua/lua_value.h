// Lua values held by C++.
#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

struct lua_State;

namespace engine {

// What the handles of one Lua state share. The state belongs to the thread that made it.
struct LuaLife {
    lua_State* State = nullptr;  // null once it is closed: every handle is inert from then on
    std::thread::id Thread = std::this_thread::get_id();
    std::mutex Lock;
    std::vector<int> Released;  // dropped on other threads, to be freed by the state's own

    void FreeReleased();
};

// A function, a table or any other Lua value, kept in the registry.
class LuaValue {
 public:
    // Takes the value on top of the stack.
    explicit LuaValue(std::shared_ptr<LuaLife> life);
    virtual ~LuaValue();
    LuaValue(const LuaValue&) = delete;

    // Null once the state is closed.
    lua_State* State() const { return m_Life->State; }
    const std::shared_ptr<LuaLife>& Life() const { return m_Life; }
    int Reference() const { return m_Reference; }
    void Push() const;

    bool RawEquals(const LuaValue& other) const;
    std::string ToText() const;

 private:
    std::shared_ptr<LuaLife> m_Life;
    int m_Reference;
};

class LuaFunction final : public LuaValue {
 public:
    using LuaValue::LuaValue;
};

class LuaTable final : public LuaValue {
 public:
    using LuaValue::LuaValue;
};

}  // namespace engine
