#include "engine/lua/lua_view.h"

#include "engine/lua/lua_core.h"

namespace engine {

bool EqualInLua(const Value& a, const Value& b) {
    if (a == b) return true;
    auto first = a.Get<std::shared_ptr<LuaValue>>(), second = b.Get<std::shared_ptr<LuaValue>>();
    if (!first || !second || !first->Alive()) return false;
    bool equal = false;
    RunProtected([&](lua_State* lua) {
        first->Push(lua);
        second->Push(lua);
        equal = lua_equal(lua, -2, -1);
    });
    return equal;
}

Value::List ElementsOf(const Value& list) {
    Value::List elements;
    if (list.IsNil()) return elements;
    RunProtected([&](lua_State* lua) {
        Push(lua, list);
        bool isTable = lua_istable(lua, -1);
        LuaObject* object = ObjectAt(lua, -1);
        void* place = object ? object->Target.get() : nullptr;
        const TypeInfo* type = place ? object->Class->InPlace : nullptr;
        if (!isTable && !(type && type->List))
            throw std::invalid_argument("Expected a list, found " + DescribeValue(lua, -1));

        size_t count = isTable ? lua_objlen(lua, -1) : type->List->Count(place);
        for (size_t i = 0; i < count; ++i) {
            if (isTable)
                lua_rawgeti(lua, -1, int(i) + 1);
            else
                Push(lua, *type->Inner, type->List->At(place, i), object);
            elements.push_back(ToValue(lua, lua_gettop(lua)));
            lua_pop(lua, 1);
        }
    });
    return elements;
}

}  // namespace engine
