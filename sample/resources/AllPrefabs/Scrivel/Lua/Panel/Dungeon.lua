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

-- The player has begun something that takes a moment: he pulls a lever, or spreads his wings.
local A_LEVER = 2
CollectBar = {InitCollectBar = function(_, step)
    ShowSystemFlowTips(step == A_LEVER and "拉动拉杆…… Pulling the lever..." or "起飞…… Taking off...")
end}
