-- What the client tells the scripts as a whole.
LuaGameManager = {}

-- When the data tables are loaded.
function LuaGameManager.DealTableData()
end

-- The panels that are created ahead of time.
function LuaGameManager.InitPanels()
    return ENUM_PANEL_WAITDONE, ENUM_PANEL_MESSAGETEXTBOX
end

-- When the login scene is there.
function LuaGameManager.OnInitOK()
    Widgets.Open(ENUM_PANEL_ONLOGIN)
end

network = {listeners = {}}

-- The messages that the client does not handle itself.
function network.OnSocket(id, buffer)
    local listener = network.listeners[id]
    if listener then listener(buffer) end
end
