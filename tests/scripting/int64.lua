-- Numbers that Lua's own cannot hold.

local bytes = {255, 255, 255, 255, 255, 255, 255, 127}
local big, small, one = LuaInt64.New(bytes), LuaInt64.New(-1), LuaInt64.New(1)

local cases = {
    {tostring(big), "9223372036854775807"},
    {big:ToString(), "9223372036854775807"},
    {small:ToString("000"), "-001"},
    {small:ToString("D3"), "-001"},
    {small:ToString("X"), "FFFFFFFFFFFFFFFF"},
    {LuaInt64.New(171):ToString("x4"), "00ab"},
    {big:GetBytes()[7], 127},
    {LuaInt64.GetBytes("-2")[0], 254},
    {LuaInt64.ToString(bytes), "9223372036854775807"},
    {LuaInt64.Convert({7, 0, 0, 0, 0, 0, 0, 0}).value, 7},
    {one:CompareTo(nil), 1},
    {small:CompareTo(one), -1},
    {small:CompareTo(-1), 0},
    {one:Equals(1), true},
    {one:Equals(LuaInt64.New(1)), true},
    {one:Equals("1x"), false},
}
for i, case in ipairs(cases) do
    assert(case[1] == case[2], i .. ": " .. tostring(case[1]))
end
assert(not pcall(one.CompareTo, one, {}))
assert(not pcall(LuaInt64.GetBytes, "many"))

-- Messages take them.
local buffer = ByteBuffer.New()
buffer:WriteInt64(big)
assert(buffer:ReadInt64ToString() == "9223372036854775807")
