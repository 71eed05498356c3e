-- Scripts come from servers: they are given nothing that starts programs or reaches the client's memory.

-- A number of this kind opens the library behind it.
assert(tostring(loadstring("return 1LL")()) == "1LL")

-- The hyphen would let a library that is loaded already answer to another name.
package.cpath = "/usr/lib/x86_64-linux-gnu/lua/5.1/lpeg.so"
for _, module in ipairs({"ffi", "string.buffer", "again-lpeg"}) do
    assert(not pcall(require, module), module)
end

-- Wherever tables, metatables, upvalues and environments lead.
local FORBIDDEN = {cdef = true, execute = true, loadlib = true, popen = true, reserve = true}
local seen, waiting = {}, {_G, debug.getregistry(), debug.getmetatable(1LL), debug.getmetatable("")}
local function visit(value)
    local kind = type(value)
    if (kind == "table" or kind == "function" or kind == "userdata") and not seen[value] then
        seen[value] = true
        waiting[#waiting + 1] = value
    end
end
while #waiting > 0 do
    local value = table.remove(waiting)
    visit(debug.getmetatable(value))
    visit(debug.getfenv(value))
    if type(value) == "table" then
        for key, entry in next, value do
            assert(not (FORBIDDEN[key] and type(entry) == "function"), key)
            visit(key)
            visit(entry)
        end
    elseif type(value) == "function" then
        for i = 1, 255 do
            local name, entry = debug.getupvalue(value, i)
            if not name then break end
            visit(entry)
        end
    end
end

-- A compiled chunk could do all that by itself.
local compiled = string.dump(function() end)
assert(not loadstring(compiled) and not load(compiled, "name", "b"))
assert(not load(function()
    local piece = compiled
    compiled = nil
    return piece
end))

-- Texts are taken as ever.
local pieces = {"return ...,", " place"}
assert(select("#", load(function() return table.remove(pieces, 1) end)(1)) == 2)
assert(select(2, loadstring("return ..., place", "=name", "t", {place = 5})(1)) == 5)
assert(load("return 5", "=name", "t", nil)() == 5 and load("return 5", "=name", "t", 7)() == 5)
assert(select(2, loadstring("error('x')", "=name")) == nil and select(2, pcall(loadstring("error('x')", "=name"))) == "name:1: x")
assert(not load(function() error("lost") end) and select(2, load("x x")):find("x x"))
