-- The main screen's buttons for playing with others, and for the map and the settings.
ENUM_PANEL_MAILPANEL = 123
ENUM_PANEL_SETPANEL = 124
ENUM_PANEL_WORLDMAPPANEL = 135
ENUM_PANEL_CHAT = 150
ENUM_PANEL_TEAMPANEL = 162
ENUM_PANEL_AUCTIONPANEL = 180

Company = {}

local BUTTONS = {
    Team = ENUM_PANEL_TEAMPANEL, Chat = ENUM_PANEL_CHAT, Mail = ENUM_PANEL_MAILPANEL,
    Auction = ENUM_PANEL_AUCTIONPANEL, Map = ENUM_PANEL_WORLDMAPPANEL, Settings = ENUM_PANEL_SETPANEL,
}

table.insert(Main.starts, function()
    for name, panel in pairs(BUTTONS) do
        Widgets.OnClick(ENUM_PANEL_MAIN, "Company/" .. name, function()
            for _, other in pairs(BUTTONS) do
                if other ~= panel then Widgets.Close(other) end
            end
            Widgets.Open(panel)
        end)
    end
end)

-- The module of a panel with a button "Close". The panel's buttons are entered in "clicks"; the function "Show", if there
-- is one, fills the panel.
function Company.Window(panel)
    local module = {clicks = {}}
    function module.Refresh()
        if module.Show and Ioo.PanelManager:IsOpenPanel(panel) == 1 then module.Show() end
    end
    function module.OnCloseClick()
        Widgets.Close(panel)
    end
    function module.Start()
        Widgets.OnClick(panel, "Close", module.OnCloseClick)
        for path, click in pairs(module.clicks) do
            Widgets.OnClick(panel, path, function()
                click()
                module.Refresh()
            end)
        end
        if module.Prepare then module.Prepare() end
    end
    function module.OnEnable()
        module.Refresh()
    end
    return module
end
