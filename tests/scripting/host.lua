-- The host of the scripts, as panels hand it to them.

local host = SceneObject.New("Panel"):AddComponent("BaseLua").luaMgr

function Count(...) return select("#", ...), ... end
local results = host:CallLuaFunction("Count", {"whole"}, nil, 5)
assert(results.Length == 4 and results[0] == 3 and results[1][1] == "whole" and results[2] == nil and results[3] == 5)
assert(host:CallLuaFunction("Count")[0] == 0)
assert(host:CallLuaFunction("Missing.Function", 1) == nil)

-- The commands of a console.
local heard
for _, name in ipairs({"GMMsg", "PrintLua", "mem_report"}) do
    _G[name] = function(text) heard = name .. "(" .. (text or "") .. ")" end
end
local cases = {
    {"SendGMmsg", {"gm", "add", 5}, "GMMsg( add 5)"},
    {"PrintLua", {"print", "Bag", "more"}, "PrintLua(Bag)"},
    {"PrintLua", {"print"}, nil},
    {"LuaMem", {"mem"}, "mem_report()"},
}
for _, case in ipairs(cases) do
    heard = nil
    host[case[1]](host, case[2])
    assert(heard == case[3], case[1] .. ": " .. tostring(heard))
end

local kept = setmetatable({{}}, {__mode = "v"})
host:LuaGC()
assert(kept[1] == nil)
