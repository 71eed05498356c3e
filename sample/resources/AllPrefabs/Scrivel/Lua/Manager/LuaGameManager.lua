-- The client's calls that concern all scripts.
LuaGameManager = {}

-- The data tables are loaded.
function LuaGameManager.DealTableData()
end

-- The panels that are created ahead of time.
function LuaGameManager.InitPanels()
    return ENUM_PANEL_WAITDONE, ENUM_PANEL_MESSAGETEXTBOX
end

-- The player returns to the login.
function LuaGameManager.ClearLogicData()
    ChatProtocol.lines = {}
    ParameterToMessageTextBox.Forget()
    -- No logout follows this kind of return, and a server that is still there would go on sending the player from scene to
    -- scene.
    local CHANGE_ROLE, RESTART_NETWORK = 2, 3
    local reason = Ioo.GameManager:GetBackState()
    if reason == RESTART_NETWORK then Ioo.NetworkManager:Logout() end
    if reason ~= CHANGE_ROLE then LoginProtocol.TurnBack() end
end

-- The login scene is there.
function LuaGameManager.OnInitOK()
    -- In the cave, too, the player fights automatically only if he wants to.
    Ioo.SceneManager.UserInfo.PlayerSettingManager.AutoAttack = 0
    Widgets.Open(ENUM_PANEL_ONLOGIN)
end

network = {listeners = {}}

-- Sends a message to the login server, or to the game server once the player is there; write adds the body.
function network.Send(id, write)
    local message = ByteBuffer.New()
    message:WriteUShort(id)
    if write then write(message) end
    Ioo.NetworkManager:SendMessage(message)
end

-- The messages that the client does not handle itself.
function network.OnSocket(id, buffer)
    local listener = network.listeners[id]
    if listener then listener(buffer) end
end
