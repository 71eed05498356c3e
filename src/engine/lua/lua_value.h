// Lua values held by C++.
#pragma once

#include <initializer_list>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/value.h"

struct lua_State;

namespace engine {

// What the handles of one Lua state share. The state belongs to the thread that made it.
struct LuaLife {
    // The main state or the coroutine that runs right now. Null once the state is closed: every handle is inert then.
    lua_State* State = nullptr;
    std::thread::id Thread = std::this_thread::get_id();
    std::mutex Lock;
    std::vector<int> Released;  // dropped on other threads, to be freed by the state's own

    void FreeReleased();
};

// A function, a table or any other Lua value, kept for as long as a handle to it lives. Handles may be dropped on any
// thread.
class LuaValue {
 public:
    LuaValue(std::shared_ptr<LuaLife> life, int reference) : m_Life(std::move(life)), m_Reference(reference) {}
    virtual ~LuaValue();
    LuaValue(const LuaValue&) = delete;

    // False once the state is closed.
    bool Alive() const { return m_Life->State != nullptr; }
    // Pushes the value onto this stack of the state; nil once the state is closed.
    void Push(lua_State* stack) const;

    // The same Lua value, be it under another handle.
    bool RawEquals(const LuaValue& other) const;
    std::string ToText() const;

 private:
    std::shared_ptr<LuaLife> m_Life;
    int m_Reference;  // in the registry
};

// What a call gives: nothing when there is no function or it returned nothing, an empty list when an error ended it,
// else the results.
using LuaResults = std::optional<Value::List>;

// What a call gets: {5, "all"}, or a list.
class LuaArguments {
 public:
    LuaArguments() = default;
    LuaArguments(std::initializer_list<Value> values) : LuaArguments(values.begin(), values.size()) {}
    LuaArguments(const Value::List& values) : LuaArguments(values.data(), values.size()) {}

    size_t size() const { return m_Count; }
    const Value* begin() const { return m_First; }
    const Value* end() const { return m_First + m_Count; }

 private:
    LuaArguments(const Value* first, size_t count) : m_First(first), m_Count(count) {}

    const Value* m_First = nullptr;  // the caller's
    size_t m_Count = 0;
};

class LuaFunction final : public LuaValue {
 public:
    using LuaValue::LuaValue;

    // An error is reported and goes no further.
    LuaResults Call(const LuaArguments& arguments = {}) const;
    // An error goes through to the caller as a LuaError.
    LuaResults CallOrThrow(const LuaArguments& arguments = {}) const;
    // For calls in every frame: no list is made, and errors go through.
    void CallWithNumbers(std::initializer_list<double> arguments) const;
};

class LuaTable final : public LuaValue {
 public:
    using LuaValue::LuaValue;

    // Raw access: what a metatable adds is not seen.
    Value Get(const Value& key) const;
    void Set(const Value& key, const Value& value) const;
    // In the table's own order.
    std::vector<std::pair<Value, Value>> Entries() const;
};

}  // namespace engine
