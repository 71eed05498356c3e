-- The player's one mail, fetched whenever the panel opens.
local PANEL = ENUM_PANEL_MAILPANEL
local ASK, MAIL = 11163, 22241
MailPanel = Company.Window(PANEL)

function MailPanel.OnEnable()
    network.Send(ASK)
end

MailPanel.clicks.Accept = GuildProtocol.Join

network.listeners[MAIL] = function(body)
    if not Ioo.PanelManager:GetPanel(PANEL) then return end
    local sender, title = body:ReadStringByByte(), body:ReadStringByByte()
    Widgets.SetText(PANEL, "Subject", sender .. ": " .. title)
    Widgets.SetText(PANEL, "Text", body:ReadStringByByte())
    Widgets.Find(PANEL, "Accept").Active = body:ReadByte() == 0
end
