-- Tells the player something, and does what belongs to it afterwards.
MessageTextBox = {}
ParameterToMessageTextBox = {}

local PANEL = ENUM_PANEL_MESSAGETEXTBOX
local after

function MessageTextBox.functionParameter(parameter)
    after = parameter.after
    Widgets.SetText(PANEL, "Message", parameter.text)
end

function MessageTextBox.Start()
    Widgets.OnClick(PANEL, "OK", MessageTextBox.OnCloseClick)
end

function MessageTextBox.OnCloseClick()
    Widgets.Close(PANEL)
    if after then after() end
end

function ParameterToMessageTextBox.Show(text, after)
    Widgets.Open(PANEL, {text = text, after = after})
end

-- The client has lost its connection.
function ParameterToMessageTextBox.RestartNetworkCasueNetwork()
    ParameterToMessageTextBox.Show("网络断开了，请重新登录。 The connection is lost.", function() Ioo.GameManager:RestartNetWork() end)
end

-- The player has pressed the back key where nothing is open.
function ParameterToMessageTextBox.ShowExitGamePanel()
    ParameterToMessageTextBox.Show("离开游戏？ Leave the game?", Application.Quit)
end
