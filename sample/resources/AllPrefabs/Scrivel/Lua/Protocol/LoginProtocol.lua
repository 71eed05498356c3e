-- The messages of the login server.
LoginProtocol = {roles = {}}

-- The bytes of twenty characters.
LoginProtocol.LONGEST_NAME = 60

local LOGIN, LOGOUT, ENTER, ROLES, CREATE = 4001, 4002, 4004, 4006, 4007
local CONNECTED, NOT_CONNECTED = 101, 104
local LOGIN_RETURN, ENTER_RETURN, ROLES_RETURN, CREATE_RETURN, ROLES_END = 5001, 5004, 5006, 5007, 5009

local errors = {"这个名字不能用。 That name can't be used.", "这个名字已经有人用了。 That name is taken.", "角色已经满了。 No room for another role.", "没有这个角色。 There is no such role."}

local send = network.Send

-- Whether the player waits for the list of roles. He may turn back while the server is slow.
local is_waiting = false
-- The servers make a role or let one in. Further clicks ask for nothing more, unless the servers stay silent for so many
-- seconds.
local PATIENCE = 10
local busy_until = 0

-- False while an earlier click still counts.
local function begin()
    local is_free = Clock.Now >= busy_until
    if is_free then busy_until = Clock.Now + PATIENCE end
    return is_free
end

local function log_in()
    is_waiting, busy_until = true, 0
    send(LOGIN, function(message)
        message:WriteString(Preferences.GetText("AccountName"))
        message:WriteString("")
    end)
end

function LoginProtocol.TurnBack()
    is_waiting = false
end

-- Logs a player in the world out and in again, without the login screen.
function LoginProtocol.ChangeRole()
    send(LOGOUT)
    log_in()
    Ioo.GameManager:ChangeRoleClick()
end

-- Tells the player what went wrong; true when nothing did.
local function succeeded(result)
    if result ~= 0 then ParameterToMessageTextBox.Show(errors[result]) end
    return result == 0
end

function LoginProtocol.Enter(role)
    if not begin() then return end
    Widgets.Open(ENUM_PANEL_ENTERGAMEWAITPANEL)
    send(ENTER, function(message) message:WriteUInt(role) end)
end

function LoginProtocol.Create(profession, name)
    if not begin() then return end
    send(CREATE, function(message)
        message:WriteByte(profession)
        message:WriteStringByByte(name)
    end)
end

function LoginProtocol.RegisterProtocols()
    local on = network.listeners
    on[CONNECTED] = log_in
    on[NOT_CONNECTED] = function()
        Widgets.Close(ENUM_PANEL_WAITDONE)
        Widgets.Close(ENUM_PANEL_ENTERGAMEWAITPANEL)
        -- A player who has got past the login has to begin anew.
        if Ioo.PanelManager:IsOpenPanel(ENUM_PANEL_COMEINGAME) ~= 1 then return ParameterToMessageTextBox.RestartNetworkCasueNetwork() end
        ParameterToMessageTextBox.Show("连不上服务器，请稍后再试。 No server answers.")
    end
    on[LOGIN_RETURN] = function(body)
        if is_waiting and succeeded(body:ReadInt()) then send(ROLES) end
    end
    on[ROLES_RETURN] = function(body)
        LoginProtocol.roles = {}
        for i = 1, body:ReadByte() do
            LoginProtocol.roles[i] = {
                id = body:ReadUInt(), name = body:ReadStringByByte(), profession = body:ReadByte(), level = body:ReadByte(),
                worn = {Weapon = body:ReadByte() == 1, Body = body:ReadByte() == 1, Wings = body:ReadByte() == 1},
            }
        end
    end
    on[ROLES_END] = function()
        if is_waiting then Ioo.GameManager:OnListRoleOK(#LoginProtocol.roles) end
        is_waiting = false
    end
    on[CREATE_RETURN] = function(body)
        busy_until = 0
        if succeeded(body:ReadInt()) then
            Ioo.GameManager.CreateSuccessed = true
            LoginProtocol.Enter(body:ReadUInt())
        end
    end
    -- The client passes only failures on.
    on[ENTER_RETURN] = function(body)
        busy_until = 0
        body:ReadInt()
        succeeded(body:ReadInt())
    end
end
