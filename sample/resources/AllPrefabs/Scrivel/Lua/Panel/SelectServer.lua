-- Lists the zones.
SelectServer = {}

local PANEL, MOST = ENUM_PANEL_SELECTSERVER, 4

function SelectServer.Start()
    local zones = Zones.All()
    for i = 1, MOST do
        local zone, button = zones[i], "Zone" .. i
        Widgets.Find(PANEL, button).Active = zone ~= nil
        if zone then
            Widgets.SetText(PANEL, button, zone.ZoneName)
            Widgets.OnClick(PANEL, button, function()
                Zones.Choose(zone)
                SelectServer.OnBackClick()
            end)
        end
    end
    Widgets.OnClick(PANEL, "Back", SelectServer.OnBackClick)
end

function SelectServer.OnBackClick()
    Widgets.Close(PANEL)
    ComeInGame.OnEnable()
end
SelectServer.OnCloseClick = SelectServer.OnBackClick
