-- Tells or asks the player something, and does what belongs to it afterwards.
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
    Widgets.Find(PANEL, "OK").Active = not message.is_question
    Widgets.Find(PANEL, "Yes").Active = message.is_question
    Widgets.Find(PANEL, "No").Active = message.is_question
end

local function close(is_accepted)
    local read = table.remove(messages, 1)
    Widgets.Close(PANEL)
    if read and read.after and is_accepted then read.after() end
    show_first()
end

function MessageTextBox.Start()
    Widgets.OnClick(PANEL, "OK", MessageTextBox.OnCloseClick)
    Widgets.OnClick(PANEL, "Yes", function() close(true) end)
    Widgets.OnClick(PANEL, "No", MessageTextBox.OnCloseClick)
end

-- The button, and the back key, which answers a question with no. Since the panel is created ahead of time, the key comes
-- here when nothing is open, too.
function MessageTextBox.OnCloseClick()
    if Ioo.PanelManager:IsOpenPanel(PANEL) ~= 1 then return ParameterToMessageTextBox.ShowExitGamePanel() end
    close(messages[1] and not messages[1].is_question)
end

local function add(text, after, is_question)
    local is_known = false
    for _, other in ipairs(messages) do is_known = is_known or other.text == text end
    if not is_known then table.insert(messages, {text = text, after = after, is_question = is_question}) end
    show_first()
end

function ParameterToMessageTextBox.Show(text, after)
    add(text, after, false)
end

-- Asks the player, and calls the function only after a yes.
function ParameterToMessageTextBox.Ask(text, after)
    add(text, after, true)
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

-- The player has pressed the back key where nothing is open. While a door or a strong enemy has the whole screen, the
-- question would be seen only afterwards.
function ParameterToMessageTextBox.ShowExitGamePanel()
    if not Ioo.PanelManager:GetUIRoot().Host.ActiveInTree then return end
    ParameterToMessageTextBox.Ask("离开游戏？ Leave the game?", Application.Quit)
end
