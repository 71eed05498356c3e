#include "engine/lua/lua_state.h"

#include <cstring>

#include "engine/log/log.h"
#include "engine/lua/lua_core.h"

namespace engine {

LuaState* LuaState::s_Current = nullptr;

namespace {

struct ProtectedBody {
    void (*Run)(lua_State* lua, const void* data);
    const void* Data;
};

int RunBody(lua_State* lua) {
    auto& body = *static_cast<const ProtectedBody*>(lua_touserdata(lua, 1));
    body.Run(lua, body.Data);
    return 0;
}

// The function that turns an error into its text while the failed functions are still on the stack.
void PushErrorHandler(lua_State* lua, const std::shared_ptr<LuaFunction>& traceback) {
    if (traceback) return traceback->Push(lua);
    lua_pushliteral(lua, "traceback");
    lua_rawget(lua, LUA_GLOBALSINDEX);
}

// Leaves the table at the dotted path on the stack, or nothing.
bool PushTable(lua_State* lua, std::string_view path, bool reports = true) {
    int table = LUA_GLOBALSINDEX;
    for (size_t start = 0; start <= path.size();) {
        size_t end = std::min(path.find('.', start), path.size());
        lua_pushlstring(lua, path.data() + start, end - start);
        lua_rawget(lua, table);
        if (table != LUA_GLOBALSINDEX) lua_replace(lua, table);
        if (!lua_istable(lua, -1)) {
            lua_pop(lua, 1);
            if (reports && start != 0) LogError(fmt::format("Push lua table {} failed", path));
            return false;
        }
        table = lua_gettop(lua);
        start = end + 1;
    }
    return true;
}

// Leaves the value at the dotted path on the stack, or nil.
void PushPath(lua_State* lua, const std::string& path, bool reports = true) {
    size_t dot = path.rfind('.');
    if (dot == std::string::npos || dot == 0) {
        lua_getglobal(lua, path.c_str());
    } else if (PushTable(lua, std::string_view(path).substr(0, dot), reports)) {
        lua_pushlstring(lua, path.data() + dot + 1, path.size() - dot - 1);
        lua_rawget(lua, -2);
        lua_replace(lua, -2);
    } else {
        lua_pushnil(lua);
    }
}

}  // namespace

// Errors name the script's own line: the functions of member access only stand between the script and what it did.
constexpr const char* AccessChunk = "=member access";

void PushError(lua_State* lua, const char* text) {
    lua_Debug place;
    int level = 1;
    while (lua_getstack(lua, level, &place) && lua_getinfo(lua, "S", &place) &&
           std::strcmp(place.source, AccessChunk) == 0) {
        ++level;
    }
    luaL_where(lua, level);
    lua_pushstring(lua, text);
    lua_concat(lua, 2);
}

void RunProtected(void (*body)(lua_State* lua, const void* data), const void* data, size_t values) {
    LuaCore& core = LuaState::Get().Core();
    lua_State* lua = core.Life->State;
    if (core.Depth >= LuaEntry::MaxDepth || !lua_checkstack(lua, int(values) + 6)) throw LuaStackOverflow();
    int top = lua_gettop(lua);
    PushErrorHandler(lua, LuaState::Get().Traceback);
    int handler = lua_isfunction(lua, -1) ? top + 1 : 0;

    ProtectedBody both{body, data};
    lua_rawgeti(lua, LUA_REGISTRYINDEX, core.ProtectedCall);
    lua_pushlightuserdata(lua, &both);
    int status = lua_pcall(lua, 1, 0, handler);
    if (status == 0) return lua_settop(lua, top);
    std::string message = lua_type(lua, -1) == LUA_TSTRING ? lua_tostring(lua, -1) : "Unknown Lua Error";
    lua_settop(lua, top);
    throw LuaError(message);
}

LuaState& LuaState::Get() {
    if (!s_Current) throw std::logic_error("No Lua state is open");
    return *s_Current;
}

LuaState::LuaState() : m_Core(std::make_unique<LuaCore>()) {
    if (s_Current) throw std::logic_error("A Lua state is open already: there is one for the run");
    lua_State* lua = luaL_newstate();
    if (!lua) throw std::runtime_error("There is no memory for a Lua state");
    // Scripts may not have the library of foreign functions, but the first number like 1LL would open it and hand it to
    // them. So it is open from the start, and lies at the bottom of the stack, where no script can look.
    lua_pushcfunction(lua, luaopen_ffi);
    lua_call(lua, 0, 1);
    s_Current = this;
    LuaCore::Current = m_Core.get();
    m_Core->Main = m_Core->Life->State = lua;
    ReportError = [](const std::string& message) { LogError(message); };
    lua_pushcfunction(lua, ForScript<RunBody>);
    m_Core->ProtectedCall = luaL_ref(lua, LUA_REGISTRYINDEX);
    RunProtected([](lua_State* lua) {
        LuaCore::Get().Referables = NewWeakTable(lua);
        luaL_openlibs(lua);
        OpenBase(lua);
    });
}

LuaState::~LuaState() {
    Traceback = nullptr;
    // Collected objects may still drop handles while the state closes.
    m_Core->Life->State = nullptr;
    lua_close(m_Core->Main);
    s_Current = nullptr;
}

void LuaState::Register(const std::string& key, const std::string& source) {
    RunProtected([&](lua_State* lua) {
        if (luaL_loadbuffer(lua, source.data(), source.size(), AccessChunk) != 0) lua_error(lua);
        lua_call(lua, 0, 1);
        lua_setfield(lua, LUA_REGISTRYINDEX, key.c_str());
    });
}

void LuaState::Expose(const MemberAccess& access) {
    m_Core->Access = access;
    RunProtected([](lua_State* lua) { ExposeClasses(lua); });
}

LuaResults LuaState::Run(const std::string& source, const std::string& chunkName) {
    std::shared_ptr<LuaFunction> chunk;
    RunProtected([&](lua_State* lua) {
        if (luaL_loadbuffer(lua, source.data(), source.size(), chunkName.c_str()) != 0) lua_error(lua);
        chunk = TakeFunction(lua, -1);
    });
    return chunk->CallOrThrow();
}

std::shared_ptr<LuaFunction> LuaState::FindFunction(const std::string& path) {
    std::shared_ptr<LuaFunction> function;
    RunProtected([&](lua_State* lua) {
        PushPath(lua, path);
        if (lua_isfunction(lua, -1)) function = TakeFunction(lua, -1);
    });
    return function;
}

std::shared_ptr<LuaTable> LuaState::FindTable(const std::string& path) {
    std::shared_ptr<LuaTable> table;
    RunProtected([&](lua_State* lua) {
        if (PushTable(lua, path)) table = std::static_pointer_cast<LuaTable>(TakeValue(lua, -1));
    });
    return table;
}

Value LuaState::Read(const std::string& path) {
    Value value;
    RunProtected([&](lua_State* lua) {
        PushPath(lua, path, false);
        value = ToValue(lua, -1);
    });
    return value;
}

LuaResults LuaState::Call(const std::string& path, const LuaArguments& arguments) {
    return RunReported([&] {
        LuaResults results;
        RunProtected(
            [&](lua_State* lua) {
                PushPath(lua, path);
                if (lua_isfunction(lua, -1)) results = CallOnTop(lua, arguments);
            },
            arguments.size());
        return results;
    });
}

bool LuaState::Running() const {
    return m_Core->Depth > 0;
}

void LuaState::SetGlobal(const std::string& name, const Value& value) {
    RunProtected([&](lua_State* lua) {
        lua_pushlstring(lua, name.data(), name.size());
        Push(lua, value);
        lua_rawset(lua, LUA_GLOBALSINDEX);
    });
}

void LuaState::CollectGarbage() {
    lua_gc(m_Core->Main, LUA_GCCOLLECT, 0);
}

void LuaState::FreeReleased() {
    m_Core->Life->FreeReleased();
}

lua_State* LuaState::Stack() const {
    return m_Core->Life->State;
}

}  // namespace engine
