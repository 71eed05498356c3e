// How scripts reach the members of described classes.
#include <fmt/format.h>

#include "engine/log/log.h"
#include "engine/lua/lua_core.h"
#include "engine/members/call_frame.h"
#include "engine/members/convert.h"
#include "engine/members/function_of.h"
#include "engine/objects/object.h"

namespace engine {

namespace {

// `parameter` is the place in the function and `index` the place on the Lua stack; they differ
// once outputs are left out. The message counts without the object: stack index 2 of a method is
// "argument 1".
[[noreturn]] void RefuseArgument(lua_State* lua, const MethodInfo& method, int parameter, int index) {
    const TypeInfo& type = *method.Function->Parameters[parameter].Type;
    bool self = parameter == 0 && method.Function->TakesObject;
    throw std::invalid_argument(
        fmt::format("{}.{}: expected {} as {}, found {}", method.Class->Title(), method.Name, TypeTitle(type),
                    self ? "the object before \":\"" : fmt::format("argument {}", index - method.Function->TakesObject),
                    DescribeValue(lua, index)));
}

// References to plain values, and to what scripts make themselves, are there for the function to write to.
bool IsOutput(const ParameterInfo& parameter) {
    return parameter.Output && (parameter.Type->Kind != TypeKind::Reference || parameter.Type->Class->MadeByScripts);
}

int CountOutputs(const FunctionInfo& function) {
    if (!function.HasOutputs) return 0;
    return int(std::count_if(function.Parameters, function.Parameters + function.Count, IsOutput));
}

// How many arguments scripts have given; last ones that are nil may be too many.
int CountArguments(lua_State* lua, int most) {
    // With two parameters, (1, 2, nil) counts as 2, while (1, 2, 3) stays 3 and does not fit.
    int given = lua_gettop(lua);
    while (given > most && lua_isnil(lua, given)) --given;
    return given;
}

bool AcceptsCount(const MethodInfo& method, int given) {
    // Counts include the object. With four parameters, the last one defaulted, and two outputs, 3
    // or 4 arguments fit, and also 2, which leaves out both outputs.
    int most = method.Function->Count;
    return (given <= most && given >= most - int(method.Defaults.size())) ||
           given == most - CountOutputs(*method.Function);
}

// The log tells of vectors that go to a class without a global table.
void TakeOrRefuse(lua_State* lua, const MethodInfo& method, int parameter, int index, CallFrame& frame) {
    const TypeInfo& type = *method.Function->Parameters[parameter].Type;
    if (!TakeArgument(lua, index, type, frame)) RefuseArgument(lua, method, parameter, index);
    if (!method.Class->Hidden || !type.Class || !type.Class->MadeByScripts) return;
    if (std::string_view(type.Class->Name).starts_with("Vector"))
        LogText("checkType::::paramType::::" + TypeTitle(type));
}

// For calls that leave arguments out, or have some that the function writes to.
void TakeSomeArguments(lua_State* lua, const MethodInfo& method, CallFrame& frame) {
    const FunctionInfo& function = *method.Function;
    int count = function.Count;
    int given = CountArguments(lua, count);
    if (!AcceptsCount(method, given)) {
        throw std::invalid_argument(fmt::format("{}.{}: expected {} arguments, found {}", method.Class->Title(),
                                                method.Name, count - function.TakesObject,
                                                given - function.TakesObject));
    }
    // Outputs are left out all together or not at all. Where the count would fit both defaults and
    // this, this wins: of three parameters with one output and one default, two arguments are read
    // as all but the output.
    bool skipOutputs = given < count && given == count - CountOutputs(function);
    for (int i = 0, index = 1; i < count; ++i) {
        const ParameterInfo& parameter = function.Parameters[i];
        if (IsOutput(parameter) && (skipOutputs || lua_isnil(lua, index))) {
            frame.Make();
            if (parameter.Type->Kind == TypeKind::Reference) frame.MakeReferenced();
            // A nil in the place of an output is stepped over, while an output left out has no
            // place: for (a, output b, c), c is at 3 in (1, nil, 3) and at 2 in (1, 3).
            index += !skipOutputs;
        } else if (index > given) {
            // Defaults belong to the last parameters. With five parameters and two defaults, i = 3
            // takes entry 2 - 2 = 0 and i = 4 takes entry 1. AcceptsCount has made sure that i is
            // not before the first default.
            frame.Add(method.Defaults[method.Defaults.size() - size_t(count - i)]);
        } else {
            TakeOrRefuse(lua, method, i, index++, frame);
        }
    }
}

// A last parameter that is a list of values gets whatever follows the other arguments.
bool TakesTheRest(const FunctionInfo& function) {
    return function.Count > 0 && function.Parameters[function.Count - 1].Type == &TypeOf<Value::List&>();
}

void TakeAllArguments(lua_State* lua, const MethodInfo& method, CallFrame& frame) {
    int last = method.Function->Count - 1;
    for (int i = 0; i < last; ++i) TakeOrRefuse(lua, method, i, i + 1, frame);
    // The last parameter gets a new list, which stays empty if nothing follows. From (1, 2, 3)
    // with two parameters, the first takes 1 and the list 2 and 3; nils at the end count too.
    frame.Make();
    auto& rest = *static_cast<Value::List*>(frame.MakeReferenced());
    for (int index = last + 1; index <= lua_gettop(lua); ++index) rest.push_back(ToValue(lua, index));
}

void TakeArguments(lua_State* lua, const MethodInfo& method, CallFrame& frame) {
    const FunctionInfo& function = *method.Function;
    if (TakesTheRest(function)) return TakeAllArguments(lua, method, frame);
    if (function.HasOutputs || lua_gettop(lua) != function.Count) return TakeSomeArguments(lua, method, frame);
    for (int i = 0; i < function.Count; ++i) {
        // A plain value goes straight into its slot of the frame. What TakePlain turns down gets
        // the full conversion, which throws if it fails as well.
        if (TakePlain(lua, i + 1, *function.Parameters[i].Type, &frame.Argument(i)))
            frame.Accept();
        else
            TakeOrRefuse(lua, method, i, i + 1, frame);
    }
}

}  // namespace

// The results are the function's own, then its outputs in the order of the parameters: a bool
// function with one output gives two. The frame must live until they are all pushed, as Push reads
// them from it.
int CallFromScript(lua_State* lua, const MethodInfo& method) {
    const FunctionInfo& function = *method.Function;
    CallFrame frame(function);
    TakeArguments(lua, method, frame);
    frame.Invoke();
    int results = 0;
    if (function.Result) {
        // A reference from a method may point into its object, so the object at index 1 goes along
        // as the owner.
        bool isPart = function.TakesObject && function.Result->Kind == TypeKind::Reference;
        Push(lua, *function.Result, &frame.Result(), isPart ? ObjectAt(lua, 1) : nullptr);
        ++results;
    }
    for (int i = 0; i < function.Count && function.HasOutputs; ++i) {
        if (!IsOutput(function.Parameters[i])) continue;
        // Lua gives a C function 20 free slots on entry, and many outputs may need more.
        luaL_checkstack(lua, 8, method.Name);
        Push(lua, *function.Parameters[i].Type, &frame.Argument(i));
        ++results;
    }
    return results;
}

namespace {

// The closure holds just an address, so the data must stay in place for as long as Lua can call
// the function.
template <class T>
const T& Upvalue(lua_State* lua, int index = 1) {
    return *static_cast<const T*>(lua_touserdata(lua, lua_upvalueindex(index)));
}

int CallMethod(lua_State* lua) {
    return CallFromScript(lua, Upvalue<MethodInfo>(lua));
}

int CallOverloaded(lua_State* lua) {
    const MethodInfo* best = nullptr;
    int bestFitness = 0;
    const auto& methods = Upvalue<std::vector<const MethodInfo*>>(lua);
    for (const MethodInfo* method : methods) {
        int given = CountArguments(lua, method->Function->Count);
        if (!AcceptsCount(*method, given)) continue;
        // Starts at 1, so a form that takes no arguments still beats 0. Each argument adds its
        // fitness, and one without any rules the form out: 2 and 3 give 6. Among equals the first
        // form stays.
        int fitness = 1;
        for (int i = 0; i < given && fitness > 0; ++i) {
            int one = Fitness(lua, i + 1, *method->Function->Parameters[i].Type);
            fitness = one > 0 ? fitness + one : 0;
        }
        if (fitness > bestFitness) best = method, bestFitness = fitness;
    }
    if (best) return CallFromScript(lua, *best);

    std::string found;
    for (int i = 1; i <= lua_gettop(lua); ++i) found += (i > 1 ? ", " : "") + DescribeValue(lua, i);
    throw std::invalid_argument(fmt::format("{}.{}: none of its {} forms takes ({})", methods[0]->Class->Title(),
                                            methods[0]->Name, methods.size(), found));
}

// The object that a member belongs to, as the class that has the member.
void* Holder(lua_State* lua, const FieldInfo& field) {
    if (field.Static) return nullptr;
    LuaObject* object = ObjectAt(lua, 1);
    void* target = object ? object->As(*field.Class) : nullptr;
    if (target) return target;
    throw std::invalid_argument(fmt::format("{}.{}: expected an object of the class, found {}", field.Class->Title(),
                                            field.Name, DescribeValue(lua, 1)));
}

int GetField(lua_State* lua) {
    const auto& field = Upvalue<FieldInfo>(lua);
    void* holder = Holder(lua, field);
    // The holder goes along as the owner, since what is pushed may lie inside it; a static field
    // has none, so the run stands in.
    Push(lua, *field.Type, field.Place(holder), field.Static ? &HeldByTheRun() : ObjectAt(lua, 1));
    return 1;
}

// Scripts call it with the object, nil and the value.
int SetField(lua_State* lua) {
    const auto& field = Upvalue<FieldInfo>(lua);
    void* holder = Holder(lua, field);
    if (Take(lua, 3, *field.Type, field.Place(holder))) return 0;
    throw std::invalid_argument(fmt::format("{}.{}: expected {}, found {}", field.Class->Title(), field.Name,
                                            TypeTitle(*field.Type), DescribeValue(lua, 3)));
}

int RefuseWritingField(lua_State* lua) {
    const auto& field = Upvalue<FieldInfo>(lua);
    throw std::logic_error(fmt::format("{}.{} can only be read", field.Class->Title(), field.Name));
}

int GetProperty(lua_State* lua) {
    const auto& field = Upvalue<FieldInfo>(lua);
    lua_settop(lua, field.Getter->TakesObject ? 1 : 0);
    return CallFromScript(lua, {field.Name, field.Getter, {}, field.Class});
}

int SetProperty(lua_State* lua) {
    const auto& field = Upvalue<FieldInfo>(lua);
    // (object, nil, value) becomes (object, value), and just (value) for a static setter. Filling
    // up to 3 first makes a missing value nil.
    lua_settop(lua, 3);
    lua_remove(lua, 2);
    if (!field.Setter->TakesObject) lua_remove(lua, 1);
    return CallFromScript(lua, {field.Name, field.Setter, {}, field.Class});
}

// Metatables have metatables themselves, so nothing but raw access will do. The value is on top of the stack.
void SetRaw(lua_State* lua, int table, const char* name) {
    // Pushing the name moves relative indexes by one: a table at -2 is at -3 afterwards.
    if (table < 0) --table;
    lua_pushstring(lua, name);
    lua_insert(lua, -2);
    lua_rawset(lua, table);
}

// The function finds the data with Upvalue.
template <lua_CFunction Function>
void PushClosure(lua_State* lua, const void* data) {
    lua_pushlightuserdata(lua, const_cast<void*>(data));
    lua_pushcclosure(lua, ForScript<Function>, 1);
}

// Adds to the metatable on top of the stack.
void AddMembers(lua_State* lua, const ClassInfo& info) {
    for (const FieldInfo& field : info.Fields()) {
        // Slot 1 reads and slot 2 writes, the shape that the helper scripts in lua_base.cpp
        // expect. Methods go in as plain functions, by which the helpers tell them apart.
        lua_createtable(lua, 2, 0);
        field.Getter ? PushClosure<GetProperty>(lua, &field) : PushClosure<GetField>(lua, &field);
        lua_rawseti(lua, -2, 1);
        if (!field.Writable)
            PushClosure<RefuseWritingField>(lua, &field);
        else
            field.Getter ? PushClosure<SetProperty>(lua, &field) : PushClosure<SetField>(lua, &field);
        lua_rawseti(lua, -2, 2);
        SetRaw(lua, -2, field.Name);
    }
    std::map<std::string_view, std::vector<const MethodInfo*>> names;
    for (const MethodInfo& method : info.Methods()) names[method.Name].push_back(&method);
    for (auto& [name, methods] : names) {
        // Several methods of one name share a list, moved into LuaCore because the closure keeps
        // its address and `names` ends with this function. Overloaded must not move its elements
        // when it grows.
        if (methods.size() == 1)
            PushClosure<CallMethod>(lua, methods[0]);
        else
            PushClosure<CallOverloaded>(lua, &LuaCore::Get().Overloaded.emplace_back(std::move(methods)));
        SetRaw(lua, -2, name.data());
    }
}

int CollectObject(lua_State* lua) {
    LuaObject* object = ObjectAt(lua, 1);
    if (!object) return 0;
    object->Target = {};
    // The owner's end may drop values of Lua; that must happen on the stack that runs, unless the state is closing.
    lua_State*& state = LuaCore::Get().Life->State;
    // While the state closes, its pointer is null and stays so. Otherwise it is put back
    // afterwards, so code that was interrupted goes on with its own stack.
    lua_State* before = std::exchange(state, state ? lua : nullptr);
    object->Owner = nullptr;
    state = before;
    return 0;
}

int ObjectToText(lua_State* lua) {
    LuaObject* object = ObjectAt(lua, 1);
    void* target = object ? object->Target.get() : nullptr;
    std::string text = "null";
    if (target && object->Class->ToText)
        text = object->Class->ToText(target);
    else if (target && object->Class->Steps && object->Class->Steps->ToObject)
        text = object->Class->Steps->ToObject(target)->Describe();
    else if (target)
        text = object->Class->Title();
    lua_pushlstring(lua, text.data(), text.size());
    return 1;
}

void AddMetamethods(lua_State* lua, const ClassInfo& info) {
    lua_pushlightuserdata(lua, const_cast<ClassInfo*>(&info));
    SetRaw(lua, -2, "__class");
    const MemberAccess& access = LuaCore::Get().Access;
    const std::pair<const char*, const char*> helpers[] = {
        {"__index", access.Read}, {"__newindex", access.Write}, {"__call", access.Call}};
    for (auto [name, key] : helpers) {
        lua_getfield(lua, LUA_REGISTRYINDEX, key);
        SetRaw(lua, -2, name);
    }
    lua_pushcfunction(lua, CollectObject);
    SetRaw(lua, -2, "__gc");
    lua_pushcfunction(lua, ForScript<ObjectToText>);
    SetRaw(lua, -2, "__tostring");
}

// The table at a dotted path below the globals, made where there is none.
void PushGlobalTable(lua_State* lua, std::string_view path) {
    lua_pushvalue(lua, LUA_GLOBALSINDEX);
    while (!path.empty()) {
        std::string_view step = path.substr(0, path.find('.'));
        // For "A.B" the steps are "A" and "B". The last step has no dot after it, so removing size
        // + 1 must stop at the end of the path.
        path.remove_prefix(std::min(path.size(), step.size() + 1));
        lua_pushlstring(lua, step.data(), step.size());
        // Raw, because a table on the way may be a class with a metatable, whose lookup raises an
        // error for a name it lacks.
        lua_rawget(lua, -2);
        if (!lua_istable(lua, -1)) {
            lua_pop(lua, 1);
            lua_newtable(lua);
            lua_pushlstring(lua, step.data(), step.size());
            lua_pushvalue(lua, -2);
            lua_rawset(lua, -4);
        }
        lua_remove(lua, -2);
    }
}

int GiveEnumValue(lua_State* lua) {
    PushEnum(lua, Upvalue<EnumValue>(lua));
    return 1;
}

void ExposeEnum(lua_State* lua, const DescribedEnum& description) {
    PushGlobalTable(lua, description.Name);
    lua_newtable(lua);
    for (const EnumNames::Entry& entry : description.Names->Entries()) {
        // The closures keep an address, so the values live in LuaCore. Names are copied, since a
        // view need not have a null at its end.
        PushClosure<GiveEnumValue>(lua, &LuaCore::Get().PlaceOf({entry.Value, description.Names}));
        SetRaw(lua, -2, std::string(entry.Name).c_str());
    }
    lua_getfield(lua, LUA_REGISTRYINDEX, LuaCore::Get().Access.EnumRead);
    SetRaw(lua, -2, "__index");
    lua_setmetatable(lua, -2);
    lua_pop(lua, 1);
}

}  // namespace

void PushMetatable(lua_State* lua, const ClassInfo& whole) {
    const ClassInfo& info = MetatableClass(whole);
    // This reference is used again after the call for the base has added its own entry, so adding
    // to Classes must not move entries.
    LuaCore::ClassReferences& references = LuaCore::Get().Classes[&info];
    if (references.Metatable == LUA_NOREF) {
        lua_newtable(lua);
        AddMetamethods(lua, info);
        // The base's metatable becomes the metatable of this one, which gives the chain that the
        // helper scripts climb.
        if (info.Base) {
            PushMetatable(lua, *info.Base);
            lua_setmetatable(lua, -2);
        }
        references.Metatable = luaL_ref(lua, LUA_REGISTRYINDEX);
    }
    lua_rawgeti(lua, LUA_REGISTRYINDEX, references.Metatable);
    // A class that is not described yet keeps HasMembers false unless it has container members, so
    // a later push adds its members again and picks up what has been described since.
    if (references.HasMembers) return;
    AddMembers(lua, info);
    references.HasMembers = AddContainerMembers(lua, info) || info.Described();
}

void ExposeClasses(lua_State* lua) {
    for (const ClassInfo* info : ClassInfo::All()) {
        bool& isGlobal = LuaCore::Get().Classes[info].IsGlobal;
        if (isGlobal || info->Hidden || info->MadeByScripts) continue;
        isGlobal = true;
        PushGlobalTable(lua, info->Name);
        // The global table gets the same metatable as the objects, so Name.Method goes through
        // __index and Name(...) through __call.
        PushMetatable(lua, *info);
        lua_setmetatable(lua, -2);
        lua_pop(lua, 1);
    }
    for (const DescribedEnum& description : AllEnums()) ExposeEnum(lua, description);

    // These are kept in the registry under fixed names. Type and Enum are hidden, so the loop over
    // the classes passes them by.
    const std::pair<const char*, const ClassInfo*> shared[] = {{"luaNet_array", &ClassOf<std::vector<int>>()},
                                                               {"luaNet_enum", &ClassOf<EnumValue>()},
                                                               {"luaNet_type", &ClassOf<ClassInfo>()},
                                                               {"luaNet_delegate", &ClassOf<Multicast<>>()},
                                                               {"luaNet_iterator", &EnumeratorClass()}};
    for (auto [name, info] : shared) {
        PushMetatable(lua, *info);
        lua_setfield(lua, LUA_REGISTRYINDEX, name);
    }
}

}  // namespace engine
