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
