-- Asks for the account.
OnLogin = {}

local PANEL = ENUM_PANEL_ONLOGIN

function OnLogin.Start()
    Widgets.SetText(PANEL, "Season", "云溪的" .. SEASON .. "天")
    Widgets.Input(PANEL, "Account").Text = Preferences.GetText("AccountName")
    Widgets.OnClick(PANEL, "Login", OnLogin.LogIn)
end

function OnLogin.LogIn()
    local account = Widgets.Input(PANEL, "Account").Text
    if account == "" then return ParameterToMessageTextBox.Show("请输入账号。 Type any name.") end
    Preferences.SetText("AccountName", account)
    Widgets.Close(PANEL)
    Widgets.Open(ENUM_PANEL_COMEINGAME)
end
