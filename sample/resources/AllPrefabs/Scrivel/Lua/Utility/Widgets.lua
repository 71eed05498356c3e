-- Short ways to what panels show. Every path begins below the panel.
Widgets = {}

function Widgets.Find(panel, path)
    return Ioo.PanelManager:GetPanel(panel).Transform:Find(path).Host
end

-- Sets the text of a label, or of the label "Text" of a button; also while the screen is hidden.
function Widgets.SetText(panel, path, text)
    local label = LuaHelper.GetComponent(Widgets.Find(panel, path), "Label")
    label = label or LuaHelper.GetComponent(Widgets.Find(panel, path .. "/Text"), "Label")
    label.Text = text
end

-- For what is there only while it says something.
function Widgets.Tell(panel, path, text)
    Widgets.Find(panel, path).Active = text ~= ""
    Widgets.SetText(panel, path, text)
end

function Widgets.Input(panel, path)
    return LuaHelper.GetComponent(Widgets.Find(panel, path), "TextInput")
end

-- The texts that inputs propose, by panel and path.
local proposals = {}

-- Typing replaces the proposed text, and the Backspace key edits it: the panel calls TakeTyped in every frame, and to have
-- the text.
function Widgets.Propose(panel, path, text)
    proposals[panel .. path] = text
    Widgets.Input(panel, path).Text = text
end

function Widgets.TakeTyped(panel, path)
    local input, proposed = Widgets.Input(panel, path), proposals[panel .. path]
    if proposed and input.Text ~= proposed then
        proposals[panel .. path] = nil
        if input.Text:sub(1, #proposed) == proposed then input.Text = input.Text:sub(#proposed + 1) end
    end
    return input.Text
end

-- The functions of clicks, by panel and path.
local actions = {}

function Widgets.OnClick(panel, path, action)
    actions[panel .. path] = action
    LuaHelper.AddObjOnClickEvent(Widgets.Find(panel, path), function()
        Widgets.NoteClick(panel, path)
        action()
    end)
end

-- So many seconds may lie between the two clicks of a double click, and so far apart they may be, as a share of the
-- screen's height.
local SECONDS, DISTANCE = 0.5, 0.02
local last

-- A click may take away what it was for, at once or a little later. The second one of a double click would then reach the
-- main screen or the ground behind it, and send the player across the field: something unseen takes it. Answers whether
-- this is a second click.
function Widgets.NoteClick(panel, path)
    local place = TouchEvents.LastHitPoint
    local way = last and last.panel == panel and last.path == path and place - last.place
    last = {panel = panel, path = path, place = place, seconds = SECONDS}
    return way and way.x ^ 2 + way.y ^ 2 < (2 * DISTANCE) ^ 2
end

table.insert(Frames.updates, function(delta)
    if not last then return end
    last.seconds = last.seconds - delta
    local is_there = Ioo.PanelManager:IsOpenPanel(last.panel) == 1 and Widgets.Find(last.panel, last.path).ActiveInTree
    local catcher = Ioo.PanelManager:GetUIRoot().Transform:Find("SecondClick")
    catcher.Position = last.place
    catcher.Host.Active = last.seconds > 0 and not is_there
    if last.seconds <= 0 then last = nil end
end)

-- Does what a click of the player would do.
function Widgets.Click(panel, path)
    actions[panel .. path]()
end

function Widgets.Open(panel, parameter)
    Ioo.PanelManager:CreatePanel(panel, true, parameter, -1)
end

function Widgets.Close(panel)
    Ioo.PanelManager:DisablePanel(panel, -1, true)
end
