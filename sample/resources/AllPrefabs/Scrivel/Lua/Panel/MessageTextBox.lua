-- Tells the player something, and does what belongs to it afterwards.
MessageTextBox = {}
ParameterToMessageTextBox = {}

local PANEL = ENUM_PANEL_MESSAGETEXTBOX
-- The first is on the screen, the others wait for it.
local messages = {}

local function show_first()
    if messages[1] and Ioo.PanelManager:IsOpenPanel(PANEL) ~= 1 then Widgets.Open(PANEL, messages[1]) end
end

function MessageTextBox.functionParameter(message)
    Widgets.SetText(PANEL, "Message", message.text)
end

function MessageTextBox.Start()
    Widgets.OnClick(PANEL, "OK", MessageTextBox.OnCloseClick)
end

function MessageTextBox.OnCloseClick()
    local read = table.remove(messages, 1)
    Widgets.Close(PANEL)
    if read and read.after then read.after() end
    show_first()
end

function ParameterToMessageTextBox.Show(text, after)
    local is_known = false
    for _, message in ipairs(messages) do is_known = is_known or message.text == text end
    if not is_known then table.insert(messages, {text = text, after = after}) end
    show_first()
end

-- The panel is gone, and with it whatever it had to tell.
function ParameterToMessageTextBox.Forget()
    messages = {}
end

-- The client has lost its connection.
function ParameterToMessageTextBox.RestartNetworkCasueNetwork()
    ParameterToMessageTextBox.Show("网络断开了，请重新登录。 The connection is lost.", function()
        ParameterToMessageTextBox.Forget()
        Ioo.GameManager:RestartNetWork()
    end)
end

-- The player has pressed the back key where nothing is open.
function ParameterToMessageTextBox.ShowExitGamePanel()
    ParameterToMessageTextBox.Show("离开游戏？ Leave the game?", Application.Quit)
end
