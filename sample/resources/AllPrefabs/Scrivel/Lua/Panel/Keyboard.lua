-- The keyboard is for the topmost panel: what the player types goes into its input, and the Enter key presses its main
-- button.

-- The panels, from the topmost one down, with their main buttons: of each, the first that shows. A panel without one keeps
-- the key from those below.
local PANELS = {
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
    {ENUM_PANEL_AUCTIONPANEL},
}

local INPUTS = {
    [ENUM_PANEL_ONLOGIN] = "Account", [ENUM_PANEL_CREATEROLE] = "Name", [ENUM_PANEL_CHAT] = "Input",
    [ENUM_PANEL_AUCTIONPANEL] = "Search",
}

local function topmost()
    for _, entry in ipairs(PANELS) do
        if Ioo.PanelManager:IsOpenPanel(entry[1]) == 1 then return unpack(entry) end
    end
end

local function press_main_button(panel, ...)
    for _, button in ipairs {...} do
        if Widgets.Find(panel, button).Active then return Widgets.Click(panel, button) end
    end
end

-- The input that has the keyboard from its panel being the topmost one.
local given

table.insert(Frames.updates, function()
    if Input.WentDown(Key.Enter) then press_main_button(topmost()) end
    -- An input of any other panel has it from the player's click until the next one.
    local selected = TouchEvents.Selected
    local is_clicked = selected and selected ~= given and selected.ActiveInTree
    if is_clicked and LuaHelper.GetComponent(selected, "TextInput") then return end
    local panel = topmost()
    given = INPUTS[panel] and Widgets.Find(panel, INPUTS[panel])
    TouchEvents.Selected = given
end)
