-- Points at the tracker whenever it waits for a click, and tells how to fight.
local PANEL, BY_CLICK = 157, 1
-- How long the player stands about before the guide comes, in seconds.
local PATIENCE = 3.5
NewPlayerGuideManager = NewPlayerGuideManager or {}
NewPlayerGuidePanel = {}

local busy_until = 0
local function guide() return Ioo.SceneManager.UserInfo.GetPlayerGuideManager end

function NewPlayerGuidePanel.Start()
    Widgets.OnClick(PANEL, "Pointer/Bubble", function() Widgets.Click(ENUM_PANEL_MAIN, "Tracker") end)
end

table.insert(Main.starts, function()
    busy_until = Clock.Now
    guide():StartGuide(nil)
end)

local function is_busy()
    local player = Ioo.SceneManager.UserInfo:GetCurPlayer()
    return not player or not player.IsAlive or not player.AnimFsm:IsDefaultState()
        or Ioo.PanelManager:IsOpenPanel(ENUM_PANEL_MAIN) ~= 1 or Ioo.PanelManager:HasSecondPanelOpened()
end

function NewPlayerGuideManager.UpdateGuide()
    if is_busy() then busy_until = Clock.Now end
    if not Missions.LeadOn() or Clock.Now < busy_until + PATIENCE then return NewPlayerGuidePanel.closetPanel() end
    if Missions.AwaitsFight() then
        ShowSystemFlowTips("点右下角的攻击。 Press Attack, at the lower right.")
        return NewPlayerGuidePanel.closetPanel()
    end
    if Ioo.PanelManager:IsOpenPanel(PANEL) ~= 1 then return Widgets.Open(PANEL) end
    local tracker = Widgets.Find(ENUM_PANEL_MAIN, "Tracker")
    Widgets.Find(PANEL, "Pointer").Transform.Position = tracker.Transform:Find("Edge").Position
    guide():SetCurrentClickButton(tracker, BY_CLICK)
end

function NewPlayerGuidePanel.closetPanel()
    if Ioo.PanelManager:IsOpenPanel(PANEL) == 1 then Widgets.Close(PANEL) end
end

-- The client stops with every click.
function NewPlayerGuideManager.SaveAndGuideNextStep()
    busy_until = Clock.Now
    guide():StartGuide(nil)
end

function NewPlayerGuideManager.ClearData()
    guide():StopGuide()
end
