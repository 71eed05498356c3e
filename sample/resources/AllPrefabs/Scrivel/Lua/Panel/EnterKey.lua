-- The Enter key does what the main button of the topmost panel does.
-- From the top.
local PANELS = {
    {ENUM_PANEL_MESSAGETEXTBOX, MessageTextBox.OnCloseClick},
    {ENUM_PANEL_WAITDONE, function() end},
    {ENUM_PANEL_ENTERGAMEWAITPANEL, function() end},
    {ENUM_NOTICE_PANEL, NoticePanel.OnCloseClick},
    {ENUM_PANEL_SELECTSERVER, SelectServer.OnBackClick},
    {ENUM_PANEL_ONLOGIN, OnLogin.LogIn},
    {ENUM_PANEL_COMEINGAME, ComeInGame.Enter},
    {ENUM_PANEL_CREATEROLE, CreateRole.Create},
    {ENUM_PANEL_SELECTROLE, SelectRole.Enter},
    {ENUM_PANEL_TALKPANEL, TalkBeyond3DPanel.clicks.Answer},
    {ENUM_PANEL_CHAT, Chat.clicks.Send},
}

table.insert(Frames.updates, function()
    if not Input.WentDown(Key.Enter) then return end
    for _, panel in ipairs(PANELS) do
        if Ioo.PanelManager:IsOpenPanel(panel[1]) == 1 then return panel[2]() end
    end
end)
