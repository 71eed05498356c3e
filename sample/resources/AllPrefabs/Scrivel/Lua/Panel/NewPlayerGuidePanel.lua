-- Points a newcomer at the tracker, until he has clicked it.
local PANEL, FIRST_MISSION, BY_CLICK = 157, 1001, 1
NewPlayerGuideManager = NewPlayerGuideManager or {}
NewPlayerGuidePanel = {}

local isDone = false
local function guide() return Ioo.SceneManager.UserInfo.GetPlayerGuideManager end

table.insert(Main.starts, function()
    if isDone or Ioo.SceneManager.UserInfo.MissionManager:GetMissionStructById(FIRST_MISSION) then return end
    guide():StartGuide(nil)
end)

function NewPlayerGuideManager.UpdateGuide()
    if Ioo.PanelManager:IsOpenPanel(ENUM_PANEL_MAIN) ~= 1 then return NewPlayerGuidePanel.closetPanel() end
    if Ioo.PanelManager:IsOpenPanel(PANEL) ~= 1 then return Widgets.Open(PANEL) end
    local tracker = Widgets.Find(ENUM_PANEL_MAIN, "Tracker")
    Widgets.Find(PANEL, "Pointer").Transform.Position = tracker.Transform:Find("Edge").Position
    guide():SetCurrentClickButton(tracker, BY_CLICK)
end

function NewPlayerGuidePanel.closetPanel()
    if Ioo.PanelManager:IsOpenPanel(PANEL) == 1 then Widgets.Close(PANEL) end
end

function NewPlayerGuideManager.SaveAndGuideNextStep()
    isDone = true
end

function NewPlayerGuideManager.ClearData()
    guide():StopGuide()
    isDone = false
end
