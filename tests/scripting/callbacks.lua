-- Functions of the scripts as listeners of the client.

local calls = ""
local function note(text)
    return function() calls = calls .. text end
end
local a, b = note("a"), note("b")

-- Without a listener nothing tells what the event passes.
assert(LuaDelegateUtil.Combine(nil, a) == nil)

-- A single listener is no list to take one out of.
assert(LuaDelegateUtil.Remove(a, b) == a)

local object = SceneObject.New("Button")
local listener = EventListener.Of(object)
listener.Click = a
listener.Click = LuaDelegateUtil.Combine(listener.Click, b)
listener.Click = LuaDelegateUtil.Combine(listener.Click, a)
listener.Click(object)
assert(calls == "aba", calls)
listener.Click = LuaDelegateUtil.Remove(listener.Click, a)
listener.Click(object)
assert(calls == "ababa", calls)

-- The functions of the helper fit every event that passes the same.
assert(LuaHelper.OnClick(nil) == nil)
local clicked
LuaHelper.AddObjOnClickEvent(object, function(which) clicked = which end)
LuaHelper.AddObjOnClickEvent(object, nil)
listener.Click(object)
assert(clicked == object)

local pressed
listener.Press = LuaHelper.OnPress(function(which, down, id) pressed = {which, down, id} end, 7)
listener.Press(object, true)
assert(pressed[1] == object and pressed[2] == true and pressed[3] == 7)

listener.Click = LuaHelper.OnClickWithLuaTable(function(_, data) calls = data.text end, {text = "table"})
listener.Click(object)
assert(calls == "table")

local events = 0
local count = LuaHelper.Action(function() events = events + 1 end)
LuaEventDispatcher.AddEventListener("Door", count)
LuaEventDispatcher.TriggerEvent("Door")
assert(events == 1)
assert(not pcall(LuaHelper.Action(error)))
