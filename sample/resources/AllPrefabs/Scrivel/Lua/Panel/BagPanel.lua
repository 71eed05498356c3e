-- What the player owns.
BagPanel = {}

local PANEL = ENUM_PANEL_BAGPANEL

function BagPanel.Start()
    Widgets.OnClick(PANEL, "Close", BagPanel.OnCloseClick)
end

function BagPanel.OnEnable()
    local user = Ioo.SceneManager.UserInfo
    Widgets.SetText(PANEL, "Money", "铜钱 " .. tostring(user.NotBindCoin) .. "  元宝 " .. tostring(user.NotBindDiamond))
end

function BagPanel.OnCloseClick()
    Widgets.Close(PANEL)
end
