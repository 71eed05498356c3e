-- Asks for the account.
OnLogin = {}

local PANEL = ENUM_PANEL_ONLOGIN
local SEASONS = {["春"] = "Spring", ["冬"] = "Winter"}

function OnLogin.Start()
    Widgets.SetText(PANEL, "Season", "云溪的" .. SEASON .. "天 " .. SEASONS[SEASON] .. " at the brook")
    local last = Preferences.GetText("AccountName")
    -- A player who comes for the first time gets an account of his own.
    Widgets.Propose(PANEL, "Account", last ~= "" and last or "旅人 Traveller " .. Util.Random(100, 1000))
    Widgets.OnClick(PANEL, "Login", OnLogin.LogIn)
end

function OnLogin.Update()
    Widgets.TakeTyped(PANEL, "Account")
end

function OnLogin.LogIn()
    local account = Widgets.TakeTyped(PANEL, "Account")
    if account == "" then return ParameterToMessageTextBox.Show("请输入账号。 Type any name.") end
    Preferences.SetText("AccountName", account)
    Widgets.Close(PANEL)
    Widgets.Open(ENUM_PANEL_COMEINGAME)
end
