// Lists, maps, callbacks and enumerators in the hands of scripts. They are live: what one side changes, the other sees.
#include "engine/lua/lua_core.h"
#include "engine/members/convert.h"
#include "engine/members/type_of.h"

namespace engine {

namespace {

// Walks a list or a map by index, so that it may change meanwhile.
struct Enumerator {
    // A copy of the script's object, not of its elements. Each step goes through its Target again,
    // so no pointer into the list is kept between steps.
    LuaObject Container;
    // The index after the current element, which is therefore at Next - 1.
    size_t Next = 0;
};

// Borrows the object at argument 1 and owns nothing. A script that runs in between may change or
// free the place, so the functions below fetch the container again after reading a value.
struct Container {
    LuaObject& Object;
    const TypeInfo& Type;
    void* Place;

    const ListSteps& List() const { return *Type.List; }
    const MapSteps& Map() const { return *Type.Map; }
    // ContainerAt has made sure that one of the two sets of steps is there.
    size_t Count() const { return Type.List ? List().Count(Place) : Map().Count(Place); }
};

// The list or map that is the first argument of each function here.
Container ContainerAt(lua_State* lua) {
    // A value that is no object, an object whose target is gone and a class without list or map
    // steps all end in the same error. Past it, the place is not null.
    LuaObject* object = ObjectAt(lua, 1);
    void* place = object ? object->Target.get() : nullptr;
    const TypeInfo* type = place ? object->Class->InPlace : nullptr;
    if (!type || (!type->List && !type->Map)) throw std::invalid_argument("trying to index an invalid Array reference");
    return {*object, *type, place};
}
Container ListAt(lua_State* lua) {
    Container list = ContainerAt(lua);
    if (!list.Type.List) throw std::invalid_argument("expected a list, found " + DescribeValue(lua, 1));
    return list;
}
Container MapAt(lua_State* lua) {
    Container map = ContainerAt(lua);
    if (!map.Type.Map) throw std::invalid_argument("expected a map, found " + DescribeValue(lua, 1));
    return map;
}

// A new element, made first and put in its place afterwards: reading it may run scripts, and they may change the list.
struct Element : Temporary {
    Element(lua_State* lua, int index, const TypeInfo& type) : Temporary(type) {
        // On a pointer type, a Handle marks ownership. Such elements are refused before Take can
        // touch them.
        bool owned = type.Kind == TypeKind::Pointer && type.Handle;
        if (owned) throw std::logic_error("scripts cannot give away what is owned");
        if (Take(lua, index, type, Place())) return;
        throw std::invalid_argument("expected " + TypeTitle(type) + ", found " + DescribeValue(lua, index));
    }
};

// Indices count from 0, unlike those of Lua's own tables. With a count of 3, the numbers 0, 1 and
// 2 pass, 1.7 is cut to 1, and 3 throws. The comparison is made in doubles, before the cast, so a
// huge number cannot wrap into range.
size_t IndexAt(lua_State* lua, int index, size_t count) {
    double number = luaL_checknumber(lua, index);
    if (number >= 0 && number < double(count)) return size_t(number);
    throw std::out_of_range("array index out of bounds: " + std::to_string(int64_t(number)));
}

int GetCount(lua_State* lua) {
    lua_pushnumber(lua, double(ContainerAt(lua).Count()));
    return 1;
}

// A member by name goes the way of all members.
int CallAccess(lua_State* lua, const char* access, int results) {
    // The function goes below the arguments already on the stack. For a read these are the object
    // and the name; with the function the stack holds 3, so lua_call is told of 3 - 1 = 2
    // arguments.
    lua_getfield(lua, LUA_REGISTRYINDEX, access);
    lua_insert(lua, 1);
    lua_call(lua, lua_gettop(lua) - 1, results);
    return results;
}

int GetElement(lua_State* lua) {
    // Only a real number is an index. The text "1" is looked up as a member name.
    if (lua_type(lua, 2) != LUA_TNUMBER) return CallAccess(lua, LuaCore::Get().Access.Read, 1);
    Container list = ListAt(lua);
    size_t index = IndexAt(lua, 2, list.Count());
    Push(lua, *list.Type.Inner, list.List().At(list.Place, index));
    // A list without an Insert step has a fixed length. There a null element is an error, while a
    // growing list gives nil.
    bool isArray = !list.List().Insert;
    if (isArray && lua_isnil(lua, -1)) throw std::out_of_range("array index " + std::to_string(index) + " is null");
    return 1;
}

int SetElement(lua_State* lua) {
    if (lua_type(lua, 2) != LUA_TNUMBER) return CallAccess(lua, LuaCore::Get().Access.Write, 0);
    Element element(lua, 3, *ListAt(lua).Type.Inner);
    // Fetched again because reading the value may have run a script. The index is tested against
    // the count as it is now: if the list shrank from 3 to 2 meanwhile, index 2 throws instead of
    // writing past the end.
    Container list = ListAt(lua);
    element.CopyTo(list.List().At(list.Place, IndexAt(lua, 2, list.Count())));
    return 0;
}

// The position comes from a function because the count to measure it by is known only after the
// value has been read. The Insert step returns the place of the new element, and the value is
// copied there.
void InsertElement(lua_State* lua, int value, const std::function<size_t(size_t count)>& where) {
    Element element(lua, value, *ListAt(lua).Type.Inner);
    Container list = ListAt(lua);
    if (!list.List().Insert) throw std::logic_error("the length of an array is fixed");
    element.CopyTo(list.List().Insert(list.Place, where(list.Count())));
}

int Add(lua_State* lua) {
    InsertElement(lua, 2, [](size_t count) { return count; });
    return 0;
}

int Insert(lua_State* lua) {
    // The end itself is a valid position, hence the count plus one: a list of 3 takes 0 to 3.
    InsertElement(lua, 3, [&](size_t count) { return IndexAt(lua, 2, count + 1); });
    return 0;
}

// An index past the end is passed over in silence, but a list without an Erase step throws
// whatever the index.
void Erase(const Container& list, size_t index) {
    if (!list.List().Erase) throw std::logic_error("the length of an array is fixed");
    // Scripts that ran to find the place may have made the list shorter.
    if (index < list.Count()) list.List().Erase(list.Place, index);
}

int RemoveAt(lua_State* lua) {
    Container list = ListAt(lua);
    Erase(list, IndexAt(lua, 2, list.Count()));
    return 0;
}

// The first element that scripts find equal; -1 when there is none.
int Find(lua_State* lua) {
    // The list is fetched afresh in each round, as lua_equal may run a comparison that shortens or
    // frees it.
    for (size_t i = 0; i < ListAt(lua).Count(); ++i) {
        Container list = ListAt(lua);
        Push(lua, *list.Type.Inner, list.List().At(list.Place, i));
        bool same = lua_equal(lua, -1, 2);
        lua_pop(lua, 1);
        if (same) return int(i);
    }
    return -1;
}

int IndexOf(lua_State* lua) {
    lua_pushnumber(lua, Find(lua));
    return 1;
}

// Takes away the first match only: removing 5 from 5, 7, 5 leaves 7, 5. The result tells whether a
// match was found.
int Remove(lua_State* lua) {
    int index = Find(lua);
    if (index >= 0) Erase(ListAt(lua), size_t(index));
    lua_pushboolean(lua, index >= 0);
    return 1;
}

int Clear(lua_State* lua) {
    Container container = ContainerAt(lua);
    // A missing Erase step marks a list of fixed length. Maps are not tested and go straight to
    // Reset.
    if (container.Type.List && !container.List().Erase) throw std::logic_error("the length of an array is fixed");
    Reset(container.Type, container.Place);
    return 0;
}

int GetValue(lua_State* lua) {
    // The key is read before the map is fetched for use, because reading it may run scripts that
    // change the map.
    Element key(lua, 2, *MapAt(lua).Type.Key);
    Container map = MapAt(lua);
    // With false, a missing key yields null, which scripts see as nil and not as an error.
    void* value = map.Map().Find(map.Place, key.Place(), false);
    value ? Push(lua, *map.Type.Inner, value) : lua_pushnil(lua);
    return 1;
}

int SetValue(lua_State* lua) {
    // Both are converted before the map is touched, so a key or value of the wrong type throws
    // without leaving an entry behind.
    Element key(lua, 2, *MapAt(lua).Type.Key), value(lua, 3, *MapAt(lua).Type.Inner);
    Container map = MapAt(lua);
    // With true, the result is used untested: the step has to give a place for a new key as well.
    value.CopyTo(map.Map().Find(map.Place, key.Place(), true));
    return 0;
}

int Contains(lua_State* lua) {
    Element key(lua, 2, *MapAt(lua).Type.Key);
    Container map = MapAt(lua);
    lua_pushboolean(lua, map.Map().Find(map.Place, key.Place(), false) != nullptr);
    return 1;
}

int RemoveKey(lua_State* lua) {
    Element key(lua, 2, *MapAt(lua).Type.Key);
    Container map = MapAt(lua);
    lua_pushboolean(lua, map.Map().Erase(map.Place, key.Place()));
    return 1;
}

int GetEnumerator(lua_State* lua) {
    Container container = ContainerAt(lua);
    // The walk goes by index, which a map supports only through its Entry step.
    if (container.Type.Map && !container.Map().Entry) throw std::logic_error("this map has no order to walk it in");
    auto enumerator = std::make_shared<Enumerator>(Enumerator{container.Object});
    // The shared pointer goes along as the owner, so the enumerator outlives this call.
    PushObject(lua, ClassOf<Enumerator>(), enumerator.get(), enumerator);
    return 1;
}

Enumerator& EnumeratorAt(lua_State* lua) {
    LuaObject* object = ObjectAt(lua, 1);
    auto* enumerator = object ? static_cast<Enumerator*>(object->As(ClassOf<Enumerator>())) : nullptr;
    if (!enumerator) throw std::invalid_argument("expected an enumerator, found " + DescribeValue(lua, 1));
    return *enumerator;
}

// A container that is gone counts as empty, so a walk over it ends instead of failing.
size_t CountOf(const LuaObject& object) {
    const TypeInfo& type = *object.Class->InPlace;
    void* place = object.Target.get();
    return !place ? 0 : type.List ? type.List->Count(place) : type.Map->Count(place);
}

int MoveNext(lua_State* lua) {
    Enumerator& enumerator = EnumeratorAt(lua);
    // The test comes before the step. Over 2 elements the calls give true, true, false and leave
    // Next at 1, 2, 3, so that Current throws after the end.
    lua_pushboolean(lua, enumerator.Next < CountOf(enumerator.Container));
    ++enumerator.Next;
    return 1;
}

// An element of a list, or a table with Key and Value for an entry of a map.
int GetCurrent(lua_State* lua) {
    const Enumerator& enumerator = EnumeratorAt(lua);
    // Before the first MoveNext, 0 - 1 wraps round to the largest size_t, and the test below
    // refuses it like any index past the end.
    size_t index = enumerator.Next - 1;
    if (index >= CountOf(enumerator.Container)) throw std::out_of_range("the enumerator is at no element");
    const TypeInfo& type = *enumerator.Container.Class->InPlace;
    // Not null, since a container that is gone has a count of 0 and was refused above.
    void* place = enumerator.Container.Target.get();
    if (type.List) {
        Push(lua, *type.Inner, type.List->At(place, index));
        return 1;
    }
    auto [key, value] = type.Map->Entry(place, index);
    // The table is made anew on each call. Assigning to its Value changes the table, not the map.
    lua_createtable(lua, 0, 2);
    Push(lua, *type.Key, const_cast<void*>(key));
    lua_setfield(lua, -2, "Key");
    Push(lua, *type.Inner, value);
    lua_setfield(lua, -2, "Value");
    return 1;
}

// A callback of C++ with its steps; null for anything else.
struct CallbackAt {
    CallbackAt(lua_State* lua, int index) {
        LuaObject* object = ObjectAt(lua, index);
        Place = object ? object->Target.get() : nullptr;
        // Type alone tells whether this is a callback: Place can also be set for an object of
        // another kind.
        if (Place && object->Class->InPlace && object->Class->InPlace->Callback) Type = object->Class->InPlace;
    }
    explicit operator bool() const { return Type != nullptr; }
    // Null for a single callback.
    AnyMulticast* List() const {
        return Type && Type->Kind == TypeKind::Multicast ? static_cast<AnyMulticast*>(Place) : nullptr;
    }
    // Both sides must have the same Type, which EqualCallbacks tests first. Otherwise the other's
    // List() could be null where it is dereferenced.
    bool Equals(const CallbackAt& other) const {
        if (List()) return *List() == *other.List();
        return *static_cast<AnyCallback*>(Place) == *static_cast<AnyCallback*>(other.Place);
    }

    void* Place;
    const TypeInfo* Type = nullptr;
};

int CallCallback(lua_State* lua) {
    CallbackAt callback(lua, 1);
    if (!callback) throw std::invalid_argument("expected a callback, found " + DescribeValue(lua, 1));
    return CallFromScript(lua, {"Call", callback.Type->Callback->Call, {}, ObjectAt(lua, 1)->Class});
}

int EqualCallbacks(lua_State* lua) {
    CallbackAt a(lua, 1), b(lua, 2);
    // If a is a callback and the types are the same, b is one too and needs no test of its own.
    lua_pushboolean(lua, a && a.Type == b.Type && a.Equals(b));
    return 1;
}

// A list of callbacks and one more, or one less: a new list, as with numbers.
int ChangeCallbacks(lua_State* lua, void (*change)(AnyMulticast& list, const AnyMulticast& other)) {
    // Lua runs an operator's function when either operand has it, so the list may be the second
    // one, as in f + list.
    int list = CallbackAt(lua, 1) ? 1 : 2;
    CallbackAt before(lua, list);
    if (!before.List()) throw std::invalid_argument("this callback is no list");
    std::shared_ptr<void> after = before.Type->Make(before.Place);
    // The other operand is 3 - list: 2 for 1, and 1 for 2. It is taken as the list's own type, so
    // a function or a single callback becomes a list first.
    Element other(lua, 3 - list, *before.Type);
    change(*static_cast<AnyMulticast*>(after.get()), *static_cast<AnyMulticast*>(other.Place()));
    Push(lua, *before.Type, after.get());
    return 1;
}

int AddCallbacks(lua_State* lua) {
    return ChangeCallbacks(lua, [](AnyMulticast& list, const AnyMulticast& other) { list.Add(other); });
}

int RemoveCallbacks(lua_State* lua) {
    return ChangeCallbacks(lua, [](AnyMulticast& list, const AnyMulticast& other) { list.Remove(other); });
}

// AnyList and AnyMap stand for all lists and maps, which share a metatable each, as all callbacks do.
struct AnyList {};
struct AnyMap {};

struct Member {
    const char* Name;
    lua_CFunction Function;
};

// Expects the table to fill on top of the stack and leaves it there. After the two pushes it is at
// -3, and lua_rawset takes both off again.
void AddFunctions(lua_State* lua, std::initializer_list<Member> members) {
    for (const Member& member : members) {
        lua_pushstring(lua, member.Name);
        lua_pushcfunction(lua, member.Function);
        lua_rawset(lua, -3);
    }
}

int RefuseWriting(lua_State*) {
    throw std::logic_error("this member can only be read");
}

// Each member is stored as a pair, the getter at 1 and the setter at 2. The setter throws, so
// assigning to such a member is an error.
void AddGetters(lua_State* lua, std::initializer_list<Member> members) {
    for (const Member& member : members) {
        lua_pushstring(lua, member.Name);
        lua_createtable(lua, 2, 0);
        lua_pushcfunction(lua, member.Function);
        lua_rawseti(lua, -2, 1);
        lua_pushcfunction(lua, ForScript<RefuseWriting>);
        lua_rawseti(lua, -2, 2);
        lua_rawset(lua, -3);
    }
}

}  // namespace

// Lists of all element types lead to one class, and so do maps, while single callbacks and lists
// of callbacks share a third. A class with no InPlace type, or one of another kind, stands for
// itself.
const ClassInfo& MetatableClass(const ClassInfo& info) {
    if (!info.InPlace) return info;
    switch (info.InPlace->Kind) {
        case TypeKind::List:
            return ClassOf<AnyList>();
        case TypeKind::Map:
            return ClassOf<AnyMap>();
        case TypeKind::Callback:
        case TypeKind::Multicast:
            return ClassOf<AnyCallback>();
        default:
            return info;
    }
}

const ClassInfo& EnumeratorClass() {
    return ClassOf<Enumerator>();
}

// Classes are told apart by address, so info has to be what MetatableClass returns: the class of
// one particular list matches nothing here and gives false. The table to fill must be on top of
// the stack.
bool AddContainerMembers(lua_State* lua, const ClassInfo& info) {
    if (&info == &ClassOf<AnyList>()) {
        AddGetters(lua, {{"Count", ForScript<GetCount>}, {"Length", ForScript<GetCount>}});
        AddFunctions(lua, {{"__index", ForScript<GetElement>},
                           {"__newindex", ForScript<SetElement>},
                           {"Add", ForScript<Add>},
                           {"Insert", ForScript<Insert>},
                           {"Remove", ForScript<Remove>},
                           {"RemoveAt", ForScript<RemoveAt>},
                           {"Clear", ForScript<Clear>},
                           {"IndexOf", ForScript<IndexOf>},
                           {"GetEnumerator", ForScript<GetEnumerator>}});
    } else if (&info == &ClassOf<AnyMap>()) {
        AddGetters(lua, {{"Count", ForScript<GetCount>}});
        AddFunctions(lua, {{"Get", ForScript<GetValue>},
                           {"Set", ForScript<SetValue>},
                           {"Contains", ForScript<Contains>},
                           {"Remove", ForScript<RemoveKey>},
                           {"Clear", ForScript<Clear>},
                           {"GetEnumerator", ForScript<GetEnumerator>}});
    } else if (&info == &ClassOf<Enumerator>()) {
        AddGetters(lua, {{"Current", ForScript<GetCurrent>}});
        AddFunctions(lua, {{"MoveNext", ForScript<MoveNext>}});
    } else if (&info == &ClassOf<AnyCallback>()) {
        // Lua calls __eq only for two values of the same basic type, so comparing a callback with
        // a plain function is false without coming here.
        AddFunctions(lua, {{"__call", ForScript<CallCallback>},
                           {"__eq", ForScript<EqualCallbacks>},
                           {"__add", ForScript<AddCallbacks>},
                           {"__sub", ForScript<RemoveCallbacks>}});
    } else {
        return false;
    }
    return true;
}

}  // namespace engine
