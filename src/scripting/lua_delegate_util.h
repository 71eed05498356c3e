#pragma once

#include <memory>
#include <vector>

#include "engine/base/callback.h"
#include "engine/lua/lua_value.h"

// How scripts add functions of theirs to an event that has listeners already, and take them out again:
//     chat.OnMessage = LuaDelegateUtil.Combine(chat.OnMessage, show)
class LuaDelegateUtil {
    using Function = std::shared_ptr<engine::LuaFunction>;

 public:
    // The listeners, with the function as the last one. Nil without any, since only they tell what the event passes.
    static engine::Value Combine(const engine::Value& source, const Function& luaFunction);
    // The listeners without the oldest one that Combine made for the function; nil when none is left. What came there
    // in another way stays.
    static engine::Value Remove(const engine::Value& source, const Function& luaFunction);

 private:
    // The listeners that Combine made, the oldest first. They belong to their events.
    std::vector<std::weak_ptr<const engine::AnyTarget>> s_Dict;
};
