-- Functions of the scripts as listeners of the client.

local calls = ""
local function note(text)
    return function() calls = calls .. text end
end
local a, b = note("a"), note("b")

local Combine, Remove = LuaDelegateUtil.Combine, LuaDelegateUtil.Remove
local object = SceneObject.New("Button")
local listener = EventListener.Of(object)
local function expect(event, heard)
    calls = ""
    event(object)
    assert(calls == heard, "expected " .. heard .. ", found " .. calls)
end

-- Without a listener nothing tells what the event passes.
assert(Combine(nil, a) == nil)

-- A bare function is no list to take one out of.
assert(Remove(a, b) == a)

-- The assigned function stays; of the combined ones the oldest goes first.
listener.Click = a
listener.Click = Combine(Combine(Combine(listener.Click, a), b), a)
expect(listener.Click, "aaba")
for _, heard in ipairs({"aba", "ab", "ab"}) do
    listener.Click = Remove(listener.Click, a)
    expect(listener.Click, heard)
end

-- One function on two events leaves each by itself.
listener.DragStart, listener.DragEnd = LuaHelper.OnDragStart(a), LuaHelper.OnDragEnd(a)
listener.DragStart, listener.DragEnd = Combine(listener.DragStart, b), Combine(listener.DragEnd, b)
listener.DragEnd = Remove(listener.DragEnd, b)
expect(listener.DragStart, "ab")
expect(listener.DragEnd, "a")
listener.DragStart = Remove(listener.DragStart, b)
expect(listener.DragStart, "a")

-- A single callback takes further listeners too, and so does a place for just one.
listener.Click = Combine(LuaHelper.OnClick(a), b)
expect(listener.Click, "ab")
local content = object:AddComponent("WrapContent")
local function initialize() content.InitializeItem(object, 0, 0) end
content.InitializeItem = a
content.InitializeItem = Combine(content.InitializeItem, b)
content.InitializeItem = Combine(content.InitializeItem, a)
expect(initialize, "aba")
content.InitializeItem = Remove(content.InitializeItem, b)
expect(initialize, "aa")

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
listener.Hover = LuaHelper.OnHover(function(_, over, id) pressed = {over, id} end, 8)
listener.Hover(object, false)
assert(pressed[1] == false and pressed[2] == 8)

listener.Click = LuaHelper.OnClickWithLuaTable(function(_, data) calls = data.text end, {text = "table"})
listener.Click(object)
assert(calls == "table")

local events = 0
local count = LuaHelper.Action(function() events = events + 1 end)
LuaEventDispatcher.AddEventListener("Door", count)
LuaEventDispatcher.TriggerEvent("Door")
assert(events == 1)
assert(not pcall(LuaHelper.Action(error)))
