// How objects of C++ stand in Lua: userdata and their identity.
#include "engine/lua/lua_core.h"
#include "engine/members/type_of.h"

namespace engine {

namespace {

// Makes a userdata, and leaves it on the stack.
void Create(lua_State* lua, const ClassInfo& info, const AnyRef& target, const std::shared_ptr<void>& owner) {
    auto* object = static_cast<LuaObject*>(lua_newuserdata(lua, sizeof(LuaObject)));
    new (object) LuaObject{.Target = target, .Class = &info, .Owner = owner};
    PushMetatable(lua, info);
    lua_setmetatable(lua, -2);
}

// The userdata of what a Ref can follow is found by its slot.
bool PushKnown(lua_State* lua, int slot, const AnyRef& target, const std::shared_ptr<void>& owner) {
    lua_rawgeti(lua, LUA_REGISTRYINDEX, LuaCore::Get().Referables);
    lua_rawgeti(lua, -1, slot);
    auto* known = static_cast<LuaObject*>(lua_touserdata(lua, -1));
    if (known && known->Target.IsSame(target)) {
        if (owner) known->Owner = owner;
        lua_remove(lua, -2);
        return true;
    }
    lua_pop(lua, 1);
    return false;
}

void PushReferable(lua_State* lua, const DescribedObject& object, const Referable& referable,
                   const std::shared_ptr<void>& owner) {
    AnyRef target(object.Pointer, referable);
    int slot = int(target.Slot()) + 1;
    if (PushKnown(lua, slot, target, owner)) return;
    Create(lua, *object.Class, target, owner);
    lua_pushvalue(lua, -1);
    lua_rawseti(lua, -3, slot);
    lua_remove(lua, -2);
}

}  // namespace

const LuaObject& HeldByTheRun() {
    static struct Undying : Referable {
    } undying;
    static const LuaObject holder{.Target = AnyRef(&undying, undying), .Class = nullptr, .Owner = nullptr};
    return holder;
}

int NewWeakTable(lua_State* lua) {
    lua_newtable(lua);
    lua_createtable(lua, 0, 1);
    lua_pushliteral(lua, "v");
    lua_setfield(lua, -2, "__mode");
    lua_setmetatable(lua, -2);
    return luaL_ref(lua, LUA_REGISTRYINDEX);
}

void PushReference(lua_State* lua, const ClassInfo& info, const AnyRef& reference) {
    void* pointer = reference.get();
    if (!pointer) return lua_pushnil(lua);
    int slot = int(reference.Slot()) + 1;
    if (PushKnown(lua, slot, reference, nullptr)) return;
    DescribedObject object = Identify(info, pointer);
    Create(lua, *object.Class, reference.As(object.Pointer), nullptr);
    lua_pushvalue(lua, -1);
    lua_rawseti(lua, -3, slot);
    lua_remove(lua, -2);
}

void PushObject(lua_State* lua, const ClassInfo& info, void* pointer, const std::shared_ptr<void>& owner,
                const LuaObject* holder) {
    if (!pointer) return lua_pushnil(lua);
    DescribedObject object = Identify(info, pointer);
    if (object.Class->Steps && object.Class->Steps->ToReferable) {
        return PushReferable(lua, object, *object.Class->Steps->ToReferable(object.Pointer), owner);
    }
    LuaCore::ClassReferences& references = LuaCore::Get().Classes[object.Class];
    if (references.Objects == LUA_NOREF) references.Objects = NewWeakTable(lua);
    lua_rawgeti(lua, LUA_REGISTRYINDEX, references.Objects);
    lua_pushlightuserdata(lua, object.Pointer);
    lua_rawget(lua, -2);
    auto* known = static_cast<LuaObject*>(lua_touserdata(lua, -1));
    const LuaObject& keeper = holder && !owner ? *holder : HeldByTheRun();
    // Scripts may still hold the object that lay at this address before.
    if (known && known->Target.Alive()) {
        // The object was reached as part of another before; now it is known to live by itself.
        if (owner && !known->Owner) {
            known->Target = keeper.Target.As(object.Pointer);
            known->Owner = owner;
        }
        return lua_remove(lua, -2);
    }
    lua_pop(lua, 1);

    lua_pushlightuserdata(lua, object.Pointer);
    Create(lua, *object.Class, keeper.Target.As(object.Pointer), owner ? owner : keeper.Owner);
    lua_pushvalue(lua, -1);
    lua_insert(lua, -4);
    lua_rawset(lua, -3);
    lua_pop(lua, 1);
}

}  // namespace engine
