-- The Enter key presses the main button of the topmost panel.

-- The main buttons of the panels, from the topmost panel down: of each, the first that shows. A panel without one keeps the
-- key from those below.
local BUTTONS = {
    {ENUM_PANEL_MESSAGETEXTBOX, "OK", "Yes"},
    {ENUM_PANEL_WEBBUNDLE, "Button_OK"},
    {ENUM_PANEL_WAITDONE},
    {ENUM_PANEL_ENTERGAMEWAITPANEL},
    {ENUM_NOTICE_PANEL, "Close"},
    {ENUM_PANEL_SELECTSERVER, "Back"},
    {ENUM_PANEL_ONLOGIN, "Login"},
    {ENUM_PANEL_COMEINGAME, "Enter"},
    {ENUM_PANEL_CREATEROLE, "Create"},
    {ENUM_PANEL_SELECTROLE, "Enter"},
    {ENUM_PANEL_PLAYERREVIVEPANEL, "Revive"},
    {ENUM_PANEL_TALKPANEL, "Answer"},
    {ENUM_PANEL_CHAT, "Send"},
}

table.insert(Frames.updates, function()
    if not Input.WentDown(Key.Enter) then return end
    for _, entry in ipairs(BUTTONS) do
        local panel = entry[1]
        if Ioo.PanelManager:IsOpenPanel(panel) == 1 then
            for i = 2, #entry do
                if Widgets.Find(panel, entry[i]).Active then return Widgets.Click(panel, entry[i]) end
            end
            return
        end
    end
end)
