// What the binding adds to the standard libraries: the log behind `print`, script files, and the C modules.
#include "engine/log/log.h"
#include "engine/lua/lua_core.h"

extern "C" {
int luaopen_cjson(lua_State* lua);
int luaopen_cjson_safe(lua_State* lua);
int luaopen_lpeg(lua_State* lua);
// These modules are not to be had everywhere: null where the build has found none.
[[gnu::weak]] int luaopen_pb(lua_State* lua);
[[gnu::weak]] int luaopen_protobuf_c(lua_State* lua);
[[gnu::weak]] int luaopen_sproto_core(lua_State* lua);
}

namespace engine {

namespace {

// Members are looked up through the metatables of the class and its bases, and stay in the first one once found.
constexpr const char* IndexSource = R"(
local getmetatable, rawget, rawset, type, tostring, error = getmetatable, rawget, rawset, type, tostring, error
return function(object, name)
    local first = getmetatable(object)
    local class = first
    while class do
        local member = rawget(class, name)
        if member ~= nil then
            if class ~= first then rawset(first, name, member) end
            if type(member) == 'function' then return member end
            return member[1](object)
        end
        class = getmetatable(class)
    end
    error('unknown member name ' .. tostring(name), 2)
end)";

// Fields and properties are {read, write} tables in the metatables, and methods are functions, so
// a write skips methods and goes on to the bases. The nil in the middle keeps the value at
// position 3, where SetField and SetProperty expect it. Access to the metatables is raw, since
// they have metatables of their own that raise errors for unknown names.
constexpr const char* NewIndexSource = R"(
local getmetatable, rawget, rawset, type, tostring, error = getmetatable, rawget, rawset, type, tostring, error
return function(object, name, value)
    local first = getmetatable(object)
    local class = first
    while class do
        local member = rawget(class, name)
        if type(member) == 'table' then
            if class ~= first then rawset(first, name, member) end
            member[2](object, nil, value)
            return
        end
        class = getmetatable(class)
    end
    error('field or property ' .. tostring(name) .. ' does not exist', 2)
end)";

constexpr const char* TableCallSource = R"(
local getmetatable, rawget, error = getmetatable, rawget, error
return function(class, ...)
    local new = rawget(getmetatable(class), 'New')
    if not new then error('unknow function __call', 2) end
    return new(...)
end)";

// The metatable holds one function for each name. The first read of a name runs it and keeps the
// value in the enum's own table, so later reads no longer come here and give the same value.
constexpr const char* EnumIndexSource = R"(
local getmetatable, rawget, rawset, tostring, error = getmetatable, rawget, rawset, tostring, error
return function(enum, name)
    local make = rawget(getmetatable(enum), name)
    if not make then error('field ' .. tostring(name) .. ' does not exist', 2) end
    local value = make()
    rawset(enum, name, value)
    return value
end)";

int Print(lua_State* lua) {
    std::string text = "LUA: ";
    int count = lua_gettop(lua);
    // Fetched for each call, so a `tostring` that scripts have replaced is used. It stays above
    // the arguments, and each round copies it.
    lua_getglobal(lua, "tostring");
    for (int i = 1; i <= count; ++i) {
        lua_pushvalue(lua, -1);
        lua_pushvalue(lua, i);
        lua_call(lua, 1, 1);
        size_t length = 0;
        const char* part = lua_tolstring(lua, -1, &length);
        if (!part) throw std::logic_error("'tostring' must return a string to 'print'");
        if (i > 1) text += '\t';
        text.append(part, length);
        lua_pop(lua, 1);
    }
    LogText(text);
    return 0;
}

// "a.b" and "a.b.lua" are the file "a/b.lua".
std::string FileName(std::string name) {
    // The ending goes first, or its dot would turn into a slash: "a.b.lua" becomes "a.b", then
    // "a/b", then "a/b.lua".
    if (name.ends_with(".lua")) name.resize(name.size() - 4);
    std::replace(name.begin(), name.end(), '.', '/');
    return name + ".lua";
}

// Leaves the chunk on the stack. Without a file it leaves a message and answers false; faults in the text are errors.
bool LoadFile(lua_State* lua, const std::string& name) {
    const auto& read = LuaState::Get().ReadSource;
    std::optional<std::string> source = read ? read(name) : std::nullopt;
    if (!source) {
        lua_pushfstring(lua, "no script '%s'", name.c_str());
        return false;
    }
    // The "@" marks the chunk name as a file name, which Lua then shows in messages and
    // tracebacks.
    if (luaL_loadbuffer(lua, source->data(), source->size(), ("@" + name).c_str()) == 0) return true;
    throw LuaError(lua_tostring(lua, -1));
}

// Answers nil and a message both for a missing file and for a faulty one. It is registered without
// ForScript, so it catches the exceptions itself.
int LoadFile(lua_State* lua) {
    std::string name = FileName(luaL_checkstring(lua, 1));
    try {
        LuaEntry entry(lua);
        if (LoadFile(lua, name)) return 1;
    } catch (const std::exception& exception) {
        lua_pushstring(lua, exception.what());
    }
    lua_pushnil(lua);
    lua_insert(lua, -2);
    return 2;
}

int RunFile(lua_State* lua) {
    std::string name = FileName(luaL_checkstring(lua, 1));
    // With the argument gone, all that is on the stack after the call is the file's results, so
    // their count is the top.
    lua_settop(lua, 0);
    if (!LoadFile(lua, name)) throw LuaError(lua_tostring(lua, -1));
    lua_call(lua, 0, LUA_MULTRET);
    return lua_gettop(lua);
}

int FindModule(lua_State* lua) {
    std::string name = FileName(luaL_checkstring(lua, 1));
    // `require` joins the texts of the loaders that found nothing into its error, hence the line
    // break and tab. A file that is there but does not compile throws instead of handing on a
    // text.
    if (!LoadFile(lua, name)) {
        lua_pushliteral(lua, "\n\t");
        lua_insert(lua, -2);
        lua_concat(lua, 2);
    }
    return 1;
}

// `load` and `loadstring`. They take texts alone: a chunk that is compiled already could reach any memory.
int LoadText(lua_State* lua) {
    constexpr int Name = 2, Environment = 4;
    // Looked up before anything is pushed: with three arguments given, the next push lands on slot
    // 4, which then holds no argument.
    const bool isInPieces = lua_isfunction(lua, 1), hasEnvironment = lua_istable(lua, Environment);
    std::string text;
    int failure = 0;
    if (isInPieces) {
        // Pieces are joined until one is empty or nil. If the function fails, the pop is left out,
        // so its error stays on top for the return of nil and message; the text is then not
        // loaded.
        for (size_t length = 1; length > 0 && failure == 0; lua_pop(lua, failure == 0 ? 1 : 0)) {
            lua_pushvalue(lua, 1);
            failure = lua_pcall(lua, 0, 1, 0);
            const char* piece = lua_tolstring(lua, -1, &length);
            if (length > 0) text.append(piece, length);
        }
    } else {
        size_t length = 0;
        const char* whole = luaL_checklstring(lua, 1, &length);
        text.assign(whole, length);
    }
    const char* name = luaL_optstring(lua, Name, isInPieces ? "=(load)" : text.c_str());
    if (failure == 0) failure = luaL_loadbufferx(lua, text.data(), text.size(), name, "t");
    if (failure != 0) {
        lua_pushnil(lua);
        lua_insert(lua, -2);
        return 2;
    }
    if (hasEnvironment) {
        lua_pushvalue(lua, Environment);
        lua_setfenv(lua, -2);
    }
    return 1;
}

int RefuseModule(lua_State* lua) {
    return luaL_error(lua, "the module '%s' is not part of this build", luaL_checkstring(lua, 1));
}

// Scripts come from servers, so they are given nothing that starts programs or reaches the client's memory. A hostile
// one gets there all the same, through files or `debug`, which the others need.
void Confine(lua_State* lua) {
    lua_register(lua, "load", LoadText);
    lua_register(lua, "loadstring", LoadText);
    // Lua fills missing values with nil, so one nil clears each whole list. The preload entry has
    // to go too, or `require` would load ffi again.
    constexpr const char* Source = R"(
        package.loaded.ffi, package.preload.ffi, package.preload['string.buffer'] = nil
        package.loadlib, io.popen, os.execute = nil)";
    if (luaL_dostring(lua, Source)) lua_error(lua);
}

}  // namespace

void OpenBase(lua_State* lua) {
    Confine(lua);
    lua_register(lua, "print", ForScript<Print>);
    lua_register(lua, "loadfile", LoadFile);
    lua_register(lua, "dofile", ForScript<RunFile>);
    if (luaL_dostring(lua, "function traceback(message) return debug.traceback(message, 1) end")) lua_error(lua);

    // Modules come out of `package.preload` or through the binding, never from the disk.
    lua_getglobal(lua, "package");
    lua_getfield(lua, -1, "loaders");
    lua_pushcfunction(lua, ForScript<FindModule>);
    // Loader 1, which looks in `package.preload`, stays. The second slot takes FindModule in place
    // of the search for Lua files, and 3 and 4, which look for C libraries, are emptied.
    lua_rawseti(lua, -2, 2);
    for (int i = 3; i <= 4; ++i) {
        lua_pushnil(lua);
        lua_rawseti(lua, -2, i);
    }
    lua_pop(lua, 2);

    // AddMetamethods and ExposeEnum fetch these from the registry by the same keys, so they must
    // be there before the first metatable is made: it is kept, and would go without member lookup.
    MemberAccess access;
    LuaState& state = LuaState::Get();
    state.Register(access.Read, IndexSource);
    state.Register(access.Write, NewIndexSource);
    state.Register(access.Call, TableCallSource);
    state.Register(access.EnumRead, EnumIndexSource);
}

void LuaState::OpenModule(const std::string& name) {
    const struct {
        const char* Name;
        lua_CFunction Open;
    } modules[] = {{"pb", luaopen_pb},       {"protobuf.c", luaopen_protobuf_c}, {"lpeg", luaopen_lpeg},
                   {"cjson", luaopen_cjson}, {"cjson.safe", luaopen_cjson_safe}, {"sproto.core", luaopen_sproto_core}};
    auto module =
        std::find_if(std::begin(modules), std::end(modules), [&](const auto& one) { return one.Name == name; });
    if (module == std::end(modules)) throw std::invalid_argument("There is no Lua module \"" + name + "\"");
    RunProtected([&](lua_State* lua) {
        lua_getglobal(lua, "package");
        lua_getfield(lua, -1, "preload");
        lua_pushcfunction(lua, module->Open ? module->Open : RefuseModule);
        lua_setfield(lua, -2, module->Name);
        // A module without an open function is no failure here; the script that requires it gets
        // the error from RefuseModule. The others are required at once, which leaves them in
        // `package.loaded`.
        if (!module->Open) return;
        lua_getglobal(lua, "require");
        lua_pushstring(lua, module->Name);
        lua_call(lua, 1, 0);
    });
}

}  // namespace engine
