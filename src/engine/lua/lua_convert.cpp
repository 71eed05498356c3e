// Values on their way between Lua's stack and C++.
#include <cstring>

#include <fmt/format.h>

#include "engine/base/text.h"
#include "engine/lua/lua_core.h"
#include "engine/members/call_frame.h"
#include "engine/members/convert.h"
#include "engine/members/function_of.h"
#include "engine/objects/object.h"

namespace engine {

namespace {

// TakeContent casts the place to a std::vector of bytes on the strength of this test. The Insert
// step is asked for to keep arrays of fixed length out.
bool IsBytes(const TypeInfo& type) {
    return type.Kind == TypeKind::List && type.List->Insert && type.Inner->Kind == TypeKind::UInt8;
}

// Relies on the order of TypeKind: the whole number kinds must stay together between Int8 and
// UInt64.
bool IsWhole(TypeKind kind) {
    return kind >= TypeKind::Int8 && kind <= TypeKind::UInt64;
}

// The length goes along, so text with zero bytes inside arrives whole.
void PushText(lua_State* lua, std::string_view text) {
    lua_pushlstring(lua, text.data(), text.size());
}

// UInt64 has its own case so that values of 2^63 and above stay positive. Beyond 2^53 a double no
// longer holds every whole number, so large ones may be rounded.
double ToDouble(const TypeInfo& type, const void* place) {
    switch (type.Kind) {
        case TypeKind::UInt64:
            return double(*static_cast<const uint64_t*>(place));
        case TypeKind::Float:
            return *static_cast<const float*>(place);
        case TypeKind::Double:
            return *static_cast<const double*>(place);
        default:
            return double(GetNumber(type, place));
    }
}

// A script function of a class that scripts make themselves: "Vector3.New" or "Vector3.Get".
void PushScriptFunction(lua_State* lua, const ClassInfo& info, const char* name, int& reference) {
    // The function is searched for once and then kept in the registry under the reference. Scripts
    // that replace it in the class's table later are not noticed.
    if (reference == LUA_NOREF) {
        lua_pushstring(lua, info.Name);
        lua_rawget(lua, LUA_GLOBALSINDEX);
        if (lua_istable(lua, -1)) {
            lua_pushstring(lua, name);
            lua_rawget(lua, -2);
        }
        if (!lua_isfunction(lua, -1))
            throw LuaError(fmt::format("The scripts have no function {}.{}", info.Name, name));
        reference = luaL_ref(lua, LUA_REGISTRYINDEX);
        // luaL_ref has already popped the function, so this drops the class's table. The stack is
        // as it was at the start, and the function is then pushed from the registry.
        lua_settop(lua, -2);
    }
    lua_rawgeti(lua, LUA_REGISTRYINDEX, reference);
}

// The copy is its own owner, so the script's object does not depend on the place it was copied
// from.
void PushCopy(lua_State* lua, const TypeInfo& type, const void* place) {
    std::shared_ptr<void> copy = type.Make(place);
    PushObject(lua, *type.Class, copy.get(), copy);
}

void PushMember(lua_State* lua, const FieldInfo& field, void* object) {
    if (!field.Getter) return Push(lua, *field.Type, field.Place(object));
    // The getter's result lives in this frame, so it has to be pushed before the frame ends.
    CallFrame get(*field.Getter);
    get.AddObject(object);
    get.Invoke();
    Push(lua, *field.Getter->Result, &get.Result());
}

bool TakeMember(lua_State* lua, int index, const FieldInfo& field, void* object) {
    if (!field.Setter) return Take(lua, index, *field.Type, field.Place(object));
    CallFrame set(*field.Setter);
    set.AddObject(object);
    // Parameter 0 of a setter is the object, so the value is parameter 1. When the value does not
    // fit, the setter is not run.
    bool fits = TakeArgument(lua, index, *field.Setter->Parameters[1].Type, set);
    if (fits) set.Invoke();
    return fits;
}

// The fields are handed to the scripts' New one by one, in the order of Fields(): a vector of 1,
// 2, 3 becomes New(1, 2, 3). The stack gets room for all of them and a few helpers.
void PushMade(lua_State* lua, const ClassInfo& info, void* object) {
    luaL_checkstack(lua, int(info.Fields().size()) + 4, info.Name);
    // The scripts' function may change or destroy what holds the value.
    Slot copy;
    // Copying raw bytes demands a class that may be copied that way and that fits into a Slot.
    std::memcpy(&copy, object, info.InPlace->Size);
    PushScriptFunction(lua, info, "New", LuaCore::Get().Classes[&info].Maker);
    for (const FieldInfo& field : info.Fields()) PushMember(lua, field, &copy);
    lua_call(lua, int(info.Fields().size()), 1);
}

// Whether there is a table of this class that the scripts made.
bool IsMade(lua_State* lua, int index, const ClassInfo& info) {
    if (!info.MadeByScripts || !lua_istable(lua, index)) return false;
    // This lookup follows metatables, so the name may stand in the table itself or in what its
    // __index leads to.
    lua_getfield(lua, index, "class");
    const char* name = lua_type(lua, -1) == LUA_TSTRING ? lua_tostring(lua, -1) : "";
    // Compared before the pop, because the text belongs to the string on the stack.
    bool same = std::strcmp(name, info.Name) == 0;
    lua_pop(lua, 1);
    return same;
}

// Asks the scripts' Get for the fields and puts them into a copy. The object is written only when
// all of them fit, so a failure leaves it as it was.
bool TakeMade(lua_State* lua, int index, const ClassInfo& info, void* object) {
    if (!IsMade(lua, index, info)) return false;
    int count = int(info.Fields().size()), top = lua_gettop(lua);
    // A negative index counts from the top, which is about to move. With 5 values on the stack, -1
    // becomes -1 + 5 + 1 = 5.
    if (index < 0) index += top + 1;
    PushScriptFunction(lua, info, "Get", LuaCore::Get().Classes[&info].Reader);
    lua_pushvalue(lua, index);
    // Lua cuts or fills the results to exactly this count, with nil for those that are missing.
    // They stand at top + 1 and up.
    lua_call(lua, 1, count);
    // Only a whole value counts.
    Slot made;
    // Starts from the object's present bytes, so whatever no field covers keeps its value.
    std::memcpy(&made, object, info.InPlace->Size);
    bool fits = true;
    for (int i = 0; i < count && fits; ++i) {
        const FieldInfo& field = info.Fields()[size_t(i)];
        // With a top of 5 and 3 fields, the results are read from 6, 7 and 8.
        fits = TakeMember(lua, top + 1 + i, field, &made);
    }
    if (fits) std::memcpy(object, &made, info.InPlace->Size);
    lua_settop(lua, top);
    return fits;
}

// Takes a string byte for byte, or a table of numbers from 1 up. Anything else is refused before
// the bytes are touched.
bool TakeBytes(lua_State* lua, int index, std::vector<uint8_t>& bytes) {
    if (lua_type(lua, index) == LUA_TSTRING) {
        size_t length = 0;
        const char* text = lua_tolstring(lua, index, &length);
        bytes.assign(text, text + length);
        return true;
    }
    if (!lua_istable(lua, index)) return false;
    bytes.resize(lua_objlen(lua, index));
    for (size_t i = 0; i < bytes.size(); ++i) {
        lua_rawgeti(lua, index, int(i + 1));
        // Only the low 8 bits are kept: 300 becomes 44, and -1 becomes 255. An entry that is no
        // number counts as 0.
        bytes[i] = uint8_t(int64_t(lua_tonumber(lua, -1)));
        lua_pop(lua, 1);
    }
    return true;
}

// Takes a list of the scripts' own, which begins at 1. Only a whole one counts.
bool TakeSequence(lua_State* lua, int index, const TypeInfo& type, void* place) {
    // Pointers that own their target cannot be filled from scripts, as in a list's single
    // elements. Arrays of fixed length are refused too, since the list is built by inserting.
    bool ownsElements = type.Inner->Kind == TypeKind::Pointer && type.Inner->Handle;
    if (!lua_istable(lua, index) || !type.List->Insert || !type.Make || ownsElements) return false;
    std::shared_ptr<void> list = type.Make(nullptr);
    luaL_checkstack(lua, 6, "list");
    // The length is asked for in each round, because taking an element may run scripts that change
    // the table.
    for (size_t i = 0; i < lua_objlen(lua, index); ++i) {
        lua_rawgeti(lua, index, int(i + 1));
        // The element is read straight into its place. That is possible because no script can
        // reach this new list yet, unlike a list that scripts already hold.
        bool fits = Take(lua, lua_gettop(lua), *type.Inner, type.List->Insert(list.get(), i));
        lua_pop(lua, 1);
        if (!fits) return false;
    }
    // Reached only when every element fitted, so a bad one in the middle leaves the old list
    // alone.
    type.Handle(Step::Assign, place, list.get());
    return true;
}

// Copies classes, lists and maps from where they stand.
bool TakeContent(lua_State* lua, int index, const TypeInfo& type, void* place) {
    LuaObject* object = ObjectAt(lua, index);
    // An object of the right class is tried first and copied as a whole. What follows deals with
    // plain Lua values.
    if (void* from = object ? object->As(*type.Class) : nullptr) {
        type.Handle(Step::Assign, place, from);
        return true;
    }
    if (type.Kind == TypeKind::Class) return TakeMade(lua, index, *type.Class, place);
    // Must come before TakeSequence, which would accept a table of numbers but not a string.
    if (IsBytes(type)) return TakeBytes(lua, index, *static_cast<std::vector<uint8_t>*>(place));
    // A map is taken from an object only; a plain table gives false.
    return type.Kind == TypeKind::List && TakeSequence(lua, index, type, place);
}

bool TakeWhole(lua_State* lua, int index, const TypeInfo& type, void* place) {
    if (lua_type(lua, index) == LUA_TNUMBER) {
        double number = lua_tonumber(lua, index);
        // From 2^63 up to 2^64 a number fits uint64_t but not int64_t, so it goes by way of the
        // unsigned type and keeps its bits: 2^63 is stored with just the top bit set.
        bool large =
            type.Kind == TypeKind::UInt64 && number >= 9223372036854775808.0 && number < 18446744073709551616.0;
        bool fits = number > -9223372036854775808.0 && number < 9223372036854775808.0;
        // Fractions are cut towards zero, 2.9 to 2 and -2.9 to -2. NaN and numbers far out of
        // range become 0, as casting them would be undefined, and still count as taken.
        SetNumber(type, place, large ? int64_t(uint64_t(number)) : fits ? int64_t(number) : 0);
        return true;
    }
    // Text can carry whole numbers that a double would round: 9007199254740993 is one more than
    // 2^53 and has no double of its own.
    if (lua_type(lua, index) == LUA_TSTRING) {
        const char* text = lua_tostring(lua, index);
        std::optional<int64_t> number = TryParse<int64_t>(text);
        // Parsed as unsigned, since the upper half of the range does not fit int64_t. The bits are
        // kept: 18446744073709551615 is held as -1 until it is stored.
        if (type.Kind == TypeKind::UInt64) number = TryParse<uint64_t>(text);
        if (number) SetNumber(type, place, *number);
        return number.has_value();
    }
    LuaObject* object = ObjectAt(lua, index);
    void* target = object ? object->Target.get() : nullptr;
    // Other objects count as whole numbers only if their class has a ToInteger step and the target
    // is still there.
    if (!target || !object->Class->ToInteger) return false;
    SetNumber(type, place, object->Class->ToInteger(target));
    return true;
}

bool TakeReal(lua_State* lua, int index, const TypeInfo& type, void* place) {
    // lua_isnumber also accepts text that reads as a number, such as "1.5".
    if (!lua_isnumber(lua, index)) return false;
    double number = lua_tonumber(lua, index);
    if (type.Kind == TypeKind::Float)
        *static_cast<float*>(place) = float(number);
    else
        *static_cast<double*>(place) = number;
    return true;
}

bool TakeRecord(lua_State* lua, int index, const TypeInfo& type, void* place) {
    LuaObject* object = ObjectAt(lua, index);
    if (void* target = object ? object->As(*type.Class) : nullptr) {
        // An object that no shared pointer owns cannot be kept by others.
        if (object->Owner) type.Record->Set(place, object->Owner, target);
        return object->Owner != nullptr;
    }
    const TypeInfo* content = type.Class->InPlace;
    // An object of another class is refused here instead of being converted. Only plain Lua values
    // go on to build a new object.
    if (object || !content || !content->Make || lua_isuserdata(lua, index)) return false;
    // The record becomes the owner of this new object. It is filled once, so later changes to the
    // script's table do not reach it.
    std::shared_ptr<void> made = content->Make(nullptr);
    if (!made || !TakeContent(lua, index, *content, made.get())) return false;
    type.Record->Set(place, made, made.get());
    return true;
}

// The type of the callback or list of callbacks that the object is; null when it passes other types.
const TypeInfo* FindCallback(const LuaObject* object, const TypeInfo& type) {
    const TypeInfo* found = object ? object->Class->InPlace : nullptr;
    // The kinds are not compared, so a single callback and a list with the same signature match.
    // TakeCallback sorts out the difference.
    bool same = found && found->Callback && type.Callback && found->Callback->Signature == type.Callback->Signature;
    return same ? found : nullptr;
}

bool TakeCallback(lua_State* lua, int index, const TypeInfo& type, void* place) {
    // A Lua function has no signature to compare, so it is bound to any callback type.
    if (lua_isfunction(lua, index)) {
        type.Callback->Bind(place, TakeFunction(lua, index));
        return true;
    }
    LuaObject* object = ObjectAt(lua, index);
    const TypeInfo* found = FindCallback(object, type);
    if (!found) return false;
    // Not null: Take has already treated objects that are gone as null.
    void* from = object->Target.get();
    if (found->Kind == type.Kind) {
        type.Handle(Step::Assign, place, from);
        return true;
    }
    if (type.Kind == TypeKind::Multicast) {
        auto& list = *static_cast<AnyMulticast*>(place);
        // Assigning replaces, so what the list held goes before the single callback is added.
        list.Clear();
        list.Add(*static_cast<AnyCallback*>(from));
        return true;
    }
    // What remains is a list going into a single callback.
    type.Callback->Join(place, from);
    return true;
}

// Functions and tables are tested before TakeValue, so that a place for one cannot receive the
// other. The cast to LuaTable rests on that test.
bool TakeLua(lua_State* lua, int index, const TypeInfo& type, void* place) {
    if (type.LuaValue == TypeInfo::Holds::Function) {
        if (!lua_isfunction(lua, index)) return false;
        *static_cast<std::shared_ptr<LuaFunction>*>(place) = TakeFunction(lua, index);
    } else if (type.LuaValue == TypeInfo::Holds::Table) {
        if (!lua_istable(lua, index)) return false;
        *static_cast<std::shared_ptr<LuaTable>*>(place) = std::static_pointer_cast<LuaTable>(TakeValue(lua, index));
    } else {
        *static_cast<std::shared_ptr<LuaValue>*>(place) = TakeValue(lua, index);
    }
    return true;
}

// A class as a value: a type object, or the class's global table.
const ClassInfo* TypeAt(lua_State* lua, int index) {
    // An object answers for itself: if it is no type object, the result is null and no metatable
    // is searched.
    if (LuaObject* object = ObjectAt(lua, index)) return static_cast<ClassInfo*>(object->As(ClassOf<ClassInfo>()));
    // lua_getmetatable pushes nothing when there is none, so leaving here keeps the stack even.
    if (!lua_istable(lua, index) || !lua_getmetatable(lua, index)) return nullptr;
    lua_pushliteral(lua, "__class");
    lua_rawget(lua, -2);
    // A metatable without this entry yields nil, for which lua_touserdata returns null.
    auto* info = static_cast<const ClassInfo*>(lua_touserdata(lua, -1));
    lua_pop(lua, 2);
    return info;
}

bool TakeEnum(lua_State* lua, int index, const TypeInfo& type, void* place) {
    // A bare number is taken without asking whether the enum has a name for it.
    if (lua_type(lua, index) == LUA_TNUMBER) return TakeWhole(lua, index, type, place);
    LuaObject* object = ObjectAt(lua, index);
    auto* value = object ? static_cast<EnumValue*>(object->As(ClassOf<EnumValue>())) : nullptr;
    // A value of another enum is refused, even if its number would fit.
    if (!value || value->Names != type.Names()) return false;
    SetNumber(type, place, value->Number);
    return true;
}

bool TakeText(lua_State* lua, int index, const TypeInfo& type, void* place) {
    size_t length = 0;
    // If the value is a number, this turns it into a string right on the stack.
    const char* text = lua_tolstring(lua, index, &length);
    if (!text) return false;
    if (type.Kind == TypeKind::Text)
        static_cast<std::string*>(place)->assign(text, length);
    else if (type.Kind == TypeKind::TextView)
        *static_cast<std::string_view*>(place) = {text, length};
    else
        *static_cast<const char**>(place) = text;
    return true;
}

bool TakeOptional(lua_State* lua, int index, const TypeInfo& type, void* place) {
    // Read apart from the optional, so a value that does not fit leaves it as it was. Nil does not
    // get here, because Take resets the optional for it.
    Temporary value(*type.Inner);
    if (!Take(lua, index, *type.Inner, value.Place())) return false;
    value.CopyTo(type.Optional->Fill(place));
    return true;
}

bool TakeReference(lua_State* lua, int index, const TypeInfo& type, void* place) {
    LuaObject* object = ObjectAt(lua, index);
    void* target = object ? object->As(*type.Class) : nullptr;
    if (!target) return false;
    // The reference is made for the pointer that As returned, which is the one that fits the
    // wanted class.
    AnyRef reference = object->Target.As(target);
    // The reference begins with its pointer, which is all that a plain pointer takes.
    std::memcpy(place, &reference, type.Size);
    return true;
}

bool TakeType(lua_State* lua, int index, void* place) {
    const ClassInfo* info = TypeAt(lua, index);
    if (info) *static_cast<const ClassInfo**>(place) = info;
    return info != nullptr;
}

// Takes something that is there as one of the types that can be null.
bool TakeNullable(lua_State* lua, int index, const TypeInfo& type, void* place) {
    // Kinds without a case take nothing but null, which Take has dealt with already.
    switch (type.Kind) {
        case TypeKind::Text:
        case TypeKind::TextView:
        case TypeKind::CText:
            return TakeText(lua, index, type, place);
        case TypeKind::Optional:
            return TakeOptional(lua, index, type, place);
        case TypeKind::Object:
        case TypeKind::Pointer:
            return TakeReference(lua, index, type, place);
        case TypeKind::Record:
            return TakeRecord(lua, index, type, place);
        case TypeKind::Callback:
        case TypeKind::Multicast:
            return TakeCallback(lua, index, type, place);
        case TypeKind::Lua:
            return TakeLua(lua, index, type, place);
        case TypeKind::Type:
            return TakeType(lua, index, place);
        default:
            return false;
    }
}

// TakeMade goes by the class name in the table, and the value is set only when every field fitted.
template <class T>
bool Read(lua_State* lua, int index, Value& value) {
    T made;
    if (!TakeMade(lua, index, ClassOf<T>(), &made)) return false;
    value = made;
    return true;
}

Value TableToValue(lua_State* lua, int index) {
    // A table names one class, so at most one of these fits and the first success ends the chain.
    // A table that names none of them, or whose fields do not fit, stays a Lua table.
    Value value;
    bool made = Read<Vector3>(lua, index, value) || Read<Vector2>(lua, index, value) ||
                Read<Vector4>(lua, index, value) || Read<Quaternion>(lua, index, value) ||
                Read<Color>(lua, index, value);
    return made ? value : TakeValue(lua, index);
}

Value ObjectToValue(lua_State* lua, int index) {
    LuaObject* object = ObjectAt(lua, index);
    if (!object) return TakeValue(lua, index);
    void* target = object->Target.get();
    if (!target) return {};
    const ClassInfo& info = *object->Class;
    // A class with its own way into a Value goes first. Enum values are copied next, and only then
    // does shared ownership count.
    if (info.Steps && info.Steps->ToObject) return info.Steps->ToObject(target);
    if (&info == &ClassOf<EnumValue>()) return Value(*static_cast<EnumValue*>(target));
    // Shares the owner's lifetime but points at the target, so an object inside a larger one keeps
    // the larger one alive.
    if (object->Owner) return Value(Record{std::shared_ptr<void>(object->Owner, target), &info});
    // Nothing shared keeps this object, so the Value holds on to Lua's own value instead.
    return TakeValue(lua, index);
}

}  // namespace

// The holder is the object that place lies in, if there is one. It decides whether scripts get the
// thing itself or a copy of it.
void Push(lua_State* lua, const TypeInfo& type, void* place, const LuaObject* holder) {
    switch (type.Kind) {
        case TypeKind::Int32:
            return lua_pushnumber(lua, *static_cast<int32_t*>(place));
        case TypeKind::Double:
            return lua_pushnumber(lua, *static_cast<double*>(place));
        case TypeKind::Bool:
            return lua_pushboolean(lua, *static_cast<bool*>(place));
        case TypeKind::Enum:
            return PushEnum(lua, {GetNumber(type, place), type.Names()});
        case TypeKind::Text:
            return PushText(lua, *static_cast<std::string*>(place));
        case TypeKind::TextView:
            return PushText(lua, *static_cast<std::string_view*>(place));
        case TypeKind::CText:
            // For a null pointer, lua_pushstring pushes nil.
            return lua_pushstring(lua, *static_cast<const char**>(place));
        case TypeKind::Optional: {
            void* value = type.Optional->Get(place);
            // An empty optional is nil. Otherwise the holder is passed on, so the value inside can
            // still be live.
            return value ? Push(lua, *type.Inner, value, holder) : lua_pushnil(lua);
        }
        case TypeKind::Object:
            return PushReference(lua, *type.Class, *static_cast<AnyRef*>(place));
        case TypeKind::Pointer:
            return PushObject(lua, *type.Class, type.Pointee(place), nullptr);
        case TypeKind::Reference: {
            void* pointer = *static_cast<void**>(place);
            // Classes that scripts make themselves arrive as tables of their own, cut off from the
            // object. Others stay live behind the pointer.
            if (type.Class->MadeByScripts) return PushMade(lua, *type.Class, pointer);
            return PushObject(lua, *type.Class, pointer, nullptr, holder);
        }
        case TypeKind::Record: {
            std::shared_ptr<void> record = type.Record->Get(place);
            return PushObject(lua, *type.Class, record.get(), record);
        }
        case TypeKind::Class:
            if (type.Class->MadeByScripts) return PushMade(lua, *type.Class, place);
            [[fallthrough]];
        case TypeKind::List:
        case TypeKind::Map:
            // With a holder, scripts change the original in its place. Without one the place may
            // not last, so they get a copy that owns itself.
            return holder ? PushObject(lua, *type.Class, place, nullptr, holder) : PushCopy(lua, type, place);
        case TypeKind::Callback:
            // An empty callback becomes nil, so scripts can test for it with a plain if.
            return *static_cast<AnyCallback*>(place) ? PushCopy(lua, type, place) : lua_pushnil(lua);
        case TypeKind::Multicast:
            return *static_cast<AnyMulticast*>(place) ? PushCopy(lua, type, place) : lua_pushnil(lua);
        case TypeKind::Lua: {
            const auto& value = *static_cast<std::shared_ptr<LuaValue>*>(place);
            return value ? value->Push(lua) : lua_pushnil(lua);
        }
        case TypeKind::Value:
            return Push(lua, *static_cast<Value*>(place));
        case TypeKind::Type:
            return PushType(lua, *static_cast<const ClassInfo**>(place));
        default:
            lua_pushnumber(lua, ToDouble(type, place));
    }
}

// False means that the Lua value does not fit the type. It is up to the caller to throw or to try
// something else.
bool Take(lua_State* lua, int index, const TypeInfo& type, void* place) {
    if (TakePlain(lua, index, type, place)) return true;
    if (IsWhole(type.Kind)) return TakeWhole(lua, index, type, place);
    switch (type.Kind) {
        case TypeKind::Bool:
            // Only true and false are taken. Lua's habit of counting every value but nil and false
            // as true does not apply.
            if (!lua_isboolean(lua, index)) return false;
            *static_cast<bool*>(place) = lua_toboolean(lua, index);
            return true;
        case TypeKind::Float:
        case TypeKind::Double:
            return TakeReal(lua, index, type, place);
        case TypeKind::Enum:
            return TakeEnum(lua, index, type, place);
        case TypeKind::Reference:
            return false;
        // These are handled before the test for null, so nil does not empty a list or reset a
        // class: it is refused.
        case TypeKind::Class:
        case TypeKind::List:
        case TypeKind::Map:
            return TakeContent(lua, index, type, place);
        case TypeKind::Value:
            *static_cast<Value*>(place) = ToValue(lua, index);
            return true;
        default:
            break;
    }
    // Nil and objects that are gone count as null.
    LuaObject* object = ObjectAt(lua, index);
    // The question is asked only for kinds that can be null. Numbers and contents have returned
    // above.
    bool isNull = lua_isnoneornil(lua, index) || (object && !object->Target.get());
    if (!isNull) return TakeNullable(lua, index, type, place);
    Reset(type, place);
    return true;
}

// Lets a sequence find the overload that takes a list of its kind.
static bool ElementsFit(lua_State* lua, int index, const TypeInfo& type) {
    luaL_checkstack(lua, 6, "list");
    for (size_t i = 0; i < lua_objlen(lua, index); ++i) {
        lua_rawgeti(lua, index, int(i + 1));
        bool fits = Fitness(lua, lua_gettop(lua), type) > 0;
        lua_pop(lua, 1);
        if (!fits) return false;
    }
    return true;
}

// Rates how well a value suits a parameter: 0 means not at all, 100 is the best, and 1 is a last
// resort.
int Fitness(lua_State* lua, int index, const TypeInfo& type) {
    int found = lua_type(lua, index);
    LuaObject* object = found == LUA_TUSERDATA ? ObjectAt(lua, index) : nullptr;
    if (found == LUA_TNIL) {
        // Relies on the order of TypeKind: the kinds up to Enum are those that cannot be nil.
        bool plain = type.Kind <= TypeKind::Enum || type.Kind == TypeKind::Reference;
        return plain ? 0 : 1;
    }
    if (type.Kind == TypeKind::Optional) return Fitness(lua, index, *type.Inner);
    if (type.Class && object) {
        // The nearer the class is to the object's own, the better.
        int fitness = 100;
        // The object's own class gives 100, its base 99 and the base of that 98, so an overload
        // for the derived class wins.
        for (const ClassInfo* info = object->Class; info; info = info->Base, --fitness) {
            if (info == type.Class) return fitness;
        }
        return FindCallback(object, type) ? 50 : 0;
    }
    // Somewhere for the trial conversions below to write, wide enough for any whole number. The
    // result is thrown away.
    int64_t number = 0;
    switch (type.Kind) {
        case TypeKind::Bool:
            return found == LUA_TBOOLEAN ? 100 : 0;
        // For a number, Int32 comes first with 100, then other whole kinds with 90, Float and
        // Double with 80, enums with 70 and text with 1. The number itself is not looked at, so
        // even 1.5 prefers Int32.
        case TypeKind::Int32:
            return found == LUA_TNUMBER ? 100 : 0;
        case TypeKind::Float:
        case TypeKind::Double:
            return found == LUA_TNUMBER ? 80 : 0;
        case TypeKind::Enum:
            return found == LUA_TNUMBER ? 70 : Take(lua, index, type, &number) ? 100 : 0;
        case TypeKind::Text:
        case TypeKind::TextView:
        case TypeKind::CText:
            return found == LUA_TSTRING ? 100 : found == LUA_TNUMBER ? 1 : 0;
        case TypeKind::Lua:
            if (type.LuaValue == TypeInfo::Holds::Anything) return 1;
            return found == (type.LuaValue == TypeInfo::Holds::Function ? LUA_TFUNCTION : LUA_TTABLE) ? 90 : 0;
        case TypeKind::Value:
            return 1;
        case TypeKind::Type:
            return TypeAt(lua, index) ? 100 : 0;
        case TypeKind::Callback:
        case TypeKind::Multicast:
            return found == LUA_TFUNCTION ? 100 : 0;
        default:
            break;
    }
    if (IsWhole(type.Kind)) {
        if (found == LUA_TNUMBER) return 90;
        // Text that parses and objects with a ToInteger step can pass, but rank below real
        // numbers.
        return TakeWhole(lua, index, type, &number) ? 50 : 0;
    }
    const TypeInfo* content = type.Class ? type.Class->InPlace : nullptr;
    if (!content) return 0;
    // A table is not searched here, so bytes get 50 where another list of fitting elements gets
    // 20.
    if (IsBytes(*content)) return found == LUA_TTABLE || found == LUA_TSTRING ? 50 : 0;
    if (content->Kind == TypeKind::List)
        return found == LUA_TTABLE && ElementsFit(lua, index, *content->Inner) ? 20 : 0;
    return IsMade(lua, index, *type.Class) ? 100 : 0;
}

// The argument's slot is made, and the Lua value put into it.
bool TakeArgument(lua_State* lua, int index, const TypeInfo& type, CallFrame& frame) {
    // The slot stays in the frame even when the value does not fit, so the frame must not be
    // invoked after a false.
    Slot& slot = frame.Make();
    if (Take(lua, index, type, &slot)) return true;
    // Vectors and lists out of the scripts' own tables become an object for the length of the call.
    if (type.Kind != TypeKind::Reference || !(type.Class->MadeByScripts || !type.Class->Described())) return false;
    // The object belongs to the frame, and the reference in the slot is good only as long as the
    // frame lives.
    void* object = frame.MakeReferenced();
    return object && Take(lua, index, *type.Class->InPlace, object);
}

// Words for error messages: the class's title, a note that the object is gone, or Lua's name for
// the type.
std::string DescribeValue(lua_State* lua, int index) {
    if (LuaObject* object = ObjectAt(lua, index)) {
        return object->Target.get() ? object->Class->Title() : "a " + object->Class->Title() + " that is gone";
    }
    return luaL_typename(lua, index);
}

void PushEnum(lua_State* lua, const EnumValue& value) {
    // Without names there is nothing to show but the number.
    if (!value.Names) return lua_pushnumber(lua, double(value.Number));
    // The value handed in may be a temporary, so the object points at the one that PlaceOf gives.
    PushObject(lua, ClassOf<EnumValue>(), const_cast<EnumValue*>(&LuaCore::Get().PlaceOf(value)), nullptr);
}

void PushType(lua_State* lua, const ClassInfo* info) {
    PushObject(lua, ClassOf<ClassInfo>(), const_cast<ClassInfo*>(info), nullptr);
}

void Push(lua_State* lua, const Value& value) {
    // Each alternative picks its branch at compile time. Those without one of their own go through
    // the typed Push, which takes a plain void pointer, hence the cast.
    std::visit(
        [&](const auto& data) {
            using T = std::decay_t<decltype(data)>;
            if constexpr (std::is_same_v<T, std::monostate>)
                lua_pushnil(lua);
            else if constexpr (std::is_same_v<T, EnumValue>)
                PushEnum(lua, data);
            else if constexpr (std::is_same_v<T, Record>)
                PushObject(lua, *data.Class, data.Pointer.get(), data.Pointer);
            else if constexpr (std::is_same_v<T, std::shared_ptr<LuaValue>>)
                data->Push(lua);
            else
                Push(lua, TypeOf<T>(), const_cast<T*>(&data));
        },
        value.Data());
}

Value ToValue(lua_State* lua, int index) {
    switch (lua_type(lua, index)) {
        // A missing argument and nil both become the empty Value.
        case LUA_TNONE:
        case LUA_TNIL:
            return {};
        case LUA_TBOOLEAN:
            // lua_toboolean returns an int, so without the cast the Value would not be given a
            // bool.
            return bool(lua_toboolean(lua, index));
        case LUA_TNUMBER:
            return lua_tonumber(lua, index);
        case LUA_TSTRING: {
            size_t length = 0;
            const char* text = lua_tolstring(lua, index, &length);
            return std::string(text, length);
        }
        case LUA_TTABLE:
            return TableToValue(lua, index);
        case LUA_TUSERDATA:
            return ObjectToValue(lua, index);
        default:
            // Functions and whatever else has no C++ counterpart are kept as Lua values.
            return TakeValue(lua, index);
    }
}

}  // namespace engine
