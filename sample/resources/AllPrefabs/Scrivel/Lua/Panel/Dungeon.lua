-- What the client asks of the scripts in a dungeon.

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

-- The player has begun something that takes a moment: he works with his hands, or spreads his wings. Levers are only in
-- the cave.
local BY_HAND, CAVE = 2, 4
CollectBar = {InitCollectBar = function(_, step)
    local work = Ioo.SceneManager.SceneID == CAVE and "拉动拉杆…… Pulling the lever..." or "采药…… Picking the herb..."
    ShowSystemFlowTips(step == BY_HAND and work or "起飞…… Taking off...")
end}
