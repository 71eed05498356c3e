-- Bars that the client moves for the scripts. A frame lasts a thirtieth of a second.

local function wait(seconds)
    for _ = 1, seconds * 30 do
        coroutine.yield()
    end
end

local function add_bar()
    local object = SceneObject.New("Skill")
    return object:AddComponent("ProgressBar"), object:AddComponent("Label"), object:AddComponent("BoxCollider")
end

-- A skill cools down, and its button takes no touches meanwhile.
local bar, label, button = add_bar()
LuaHelper.CoolDown(bar, label, button, 3, 1)
assert(label.Text == "3" and bar.Value == 1 and not button.Enabled)
wait(1.5)
assert(label.Text == "2" and bar.Value > 0.4 and bar.Value < 0.6, label.Text .. " " .. bar.Value)
wait(2)
assert(label.Text == "" and bar.Value == 0 and button.Enabled)

-- A skill that is cool already is ready at once.
LuaHelper.CoolDown(bar, label, button, 3, 0)
assert(label.Text == "" and button.Enabled)

-- A second start takes the place of the first.
LuaHelper.HpMpTweenShow(bar, 1, 0, 1)
LuaHelper.HpMpTweenShow(bar, 1, 0.5, 0.8)
wait(0.5)
assert(bar.Value > 0.6 and bar.Value < 0.7, bar.Value)
wait(1)
assert(bar.Value > 0.45 and bar.Value <= 0.5, bar.Value)

-- A bar may end before its skill is cool: the button works again.
LuaHelper.CoolDown(bar, label, button, 3, 1)
Object.DestroyNow(bar)
wait(0.2)
assert(label.Text == "" and button.Enabled)
