-- The scripts' part in a dungeon.

-- The client hands this message to itself at the end of a loading screen: which panel the situation calls for. A film
-- opens its panel when the main screen is there; another panel opens at once.
local OPEN_PANEL, FILM_PANEL = 22099, 144

network.listeners[OPEN_PANEL] = function(body)
    local panel = body:ReadInt()
    if panel ~= FILM_PANEL then return Widgets.Open(panel) end
    local film = ByteBuffer.New()
    film:WriteInt(Ioo.SceneManager.UserInfo.MoviePlotID)
    film.Postion = 0
    LuaEventDispatcher.TriggerByteBufferEvent(MoviePlotEvent.Awake, film)
end

local CAVE = 4

-- The player's tasks in the cave, step by step. The tracker tells the present one, and a click there leads to it.
local STEP = 22570
local STEPS = {
    "打败石卫 Beat both stone guards", "拉动拉杆 At the lever, press Use", "往里走 Go on: he sleeps ahead",
    "Leave red rings! Mend heals you", "洞口开了 The way out is open",
}
Dungeon = {}

network.listeners[STEP] = function(body)
    local text, place = STEPS[body:ReadByte() + 1], Vector3.New(body:ReadInt(), 0, body:ReadInt())
    Dungeon.step = {text = text, place = place, reach = body:ReadByte(), is_reached = false}
    Main_LeftMiddle.InitTaskOut()
end

-- Nothing outside of the cave.
function Dungeon.Step()
    return Ioo.SceneManager.SceneID == CAVE and Dungeon.step or nil
end

-- Whether the player is where the step is to be done.
function Dungeon.IsThere()
    local step = Dungeon.Step()
    return Main.IsNear(step.place, step.reach)
end

-- The arrow that leads there would point away from those whom he fights.
table.insert(Main.updates, function()
    local step, user = Dungeon.Step(), Ioo.SceneManager.UserInfo
    if not step or step.is_reached == Dungeon.IsThere() then return end
    step.is_reached = not step.is_reached
    if step.is_reached then user:DelLeaderEffect() else user:CreateLeaderInfoEffect() end
end)

-- The client pulls the lever, and hides the button.
table.insert(Main.starts, function()
    Widgets.OnClick(ENUM_PANEL_MAIN, "Skills/Collect", function() end)
end)

-- The player has begun something that takes a moment: work with the hands, or spreading the wings. Levers are only in the
-- cave.
local BY_HAND, NO_WINGS = 2, 8
CollectBar = {InitCollectBar = function(_, step)
    local role = Ioo.SceneManager.UserInfo.RoleAttribute
    -- The wings that were lent for a flight from the ring stay with him, but carry him nowhere else.
    if step ~= BY_HAND and role.WingModelID == 0 and role.FashionWingId == 0 then return ShowSystemFlowTips(NO_WINGS) end
    local work = Ioo.SceneManager.SceneID == CAVE and "拉动拉杆…… Pulling the lever..." or "采药…… Picking the herb..."
    ShowSystemFlowTips(step == BY_HAND and work or "起飞…… Taking off...")
end}
