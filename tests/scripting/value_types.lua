-- Values cross between the scripts and the client, and come back as they were.

local function check(name, value)
    Const.playerData = value
    assert(Const.playerData == value, name .. ": " .. tostring(Const.playerData))
end

check("vector", Vector3.New(1, 2, 3))
check("colour", Color.New(1, 0.5, 0.25, 1))
check("text", "城")
check("table", {5})
check("nothing", nil)

local box = SceneObject.New("Box")
box.Transform.Position = Vector3.New(1, 2, 3)
assert(box.Transform.Position == Vector3.New(1, 2, 3))

local vector = Vector3.New(2, 4, 6)
for name, result in pairs {["2 * v"] = 2 * vector, ["v * 2"] = vector * 2, ["v / 0.5"] = vector / 0.5, ["-v"] = -vector * -2} do
    assert(result == Vector3.New(4, 8, 12), name .. ": " .. tostring(result))
end
assert(Color.New(1, 0, 0) == Color.New(1, 0, 0, 1), "a colour without a fourth part can be seen")
