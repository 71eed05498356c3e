#include "engine/lua/lua_value.h"
#include "engine/members/function_of.h"

namespace engine {

bool LuaTarget::Calls(const LuaTarget* other) const {
    return other && Function->RawEquals(*other->Function);
}

// Unfinished.
void LuaTarget::Call(const TypeInfo* const*, Slot*, size_t) const {}

}  // namespace engine
