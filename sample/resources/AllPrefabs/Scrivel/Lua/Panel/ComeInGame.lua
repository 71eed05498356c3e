-- Shows the zone, and lets the player into it.
ComeInGame = {}

local PANEL = ENUM_PANEL_COMEINGAME

function ComeInGame.Start()
    Widgets.OnClick(PANEL, "Change", function() Widgets.Open(ENUM_PANEL_SELECTSERVER) end)
    Widgets.OnClick(PANEL, "Enter", ComeInGame.Enter)
    Widgets.OnClick(PANEL, "Back", ComeInGame.OnBackClick)
end

function ComeInGame.OnEnable()
    Widgets.SetText(PANEL, "Zone", Zones.Current().ZoneName)
end

function ComeInGame.Enter()
    Widgets.Open(ENUM_PANEL_WAITDONE)
    Ioo.GameManager:OnLoginClick()
    Zones.Connect()
end

function ComeInGame.OnBackClick()
    LoginProtocol.TurnBack()
    -- Without this logout the player would be told when the server leaves.
    Ioo.NetworkManager:Logout()
    Widgets.Close(ENUM_PANEL_WAITDONE)
    Widgets.Close(PANEL)
    Widgets.Open(ENUM_PANEL_ONLOGIN)
end
ComeInGame.OnCloseClick = ComeInGame.OnBackClick
