-- The chain of missions: its tracker on the main screen, the elder's talk, and the seal.
ENUM_PANEL_TALKPANEL = 142
ENUM_PANEL_SEALPANEL = 171

Missions = {}

local CHAIN = {1001, 1002, 1003}
local ACCEPT, HAND_IN, COMPLETED = 11160, 11161, 1
-- A change of a mission, and two kinds of missions.
local PROGRESSED, FIGHTING, GATHERING = 2, 101, 102

-- After the chain the tracker names what else there is to try. A click leads there or opens the panel for it. Once the
-- player is there, the next one comes.
local HINTS = {
    {"金环 Fly from the golden ring >>", "Ring"},
    {"山洞 Wake the king in his cave >>", "Cave"},
    {"Bag: coat, horse, wings, mask >>", ENUM_PANEL_BAGPANEL},
    {"跟随 Team: follow somebody >>", ENUM_PANEL_TEAMPANEL},
    {"入会 Mail: join the guild >>", ENUM_PANEL_MAILPANEL},
    {"聊天 Chat: write and talk >>", ENUM_PANEL_CHAT},
    {"拍卖 Auction: look things up >>", ENUM_PANEL_AUCTIONPANEL},
    {"地图 Map: travel by a click >>", ENUM_PANEL_WORLDMAPPANEL},
    {"设置 Settings: view and role >>", ENUM_PANEL_SETPANEL},
}

-- How many of them the player has followed, which outlasts the run.
local function hints_followed() return "HintsFollowed" .. Ioo.SceneManager.UserInfo.GlobalDBID end
local function hint() return HINTS[Preferences.GetInt(hints_followed()) % #HINTS + 1] end

local function missions() return Ioo.SceneManager.UserInfo.MissionManager end
local function text(id) return CCommonTool.GetTxtData(id).m_str end

-- The row of the first mission that is not over, and what the player has of it.
local function current()
    for _, id in ipairs(CHAIN) do
        local held = missions():GetMissionStructById(id)
        if not held or held.m_yIsComplete ~= COMPLETED then return missions():GetMission(id), held end
    end
end

-- Whether a newcomer who stands about should click on the tracker, as for the missions, the flight and the cave.
function Missions.LeadOn()
    if Dungeon.Step() then return not Dungeon.IsThere() end
    return current() ~= nil or type(hint()[2]) == "string"
end

-- Whether the player stands before the enemies of a mission.
function Missions.AwaitsFight()
    local row, held = current()
    local is_mission = held and row.CompleteKey == FIGHTING and held.m_yValue < row.CompleteKeyValue2
    if not is_mission and not Dungeon.Step() then return false end
    return Ioo.SceneManager.UserInfo:GetCurPlayer().TargetMng:GetMainPlayerEnemy() ~= nil
end

local function step_of(row, held)
    if not row then return hint()[1] end
    if not held then return "找村长谈谈 Talk to the elder" end
    if held.m_yValue >= row.CompleteKeyValue2 then return "回去见村长 Back to the elder" end
    return ("%s %d/%d"):format(text(row.AcceptTraceId), held.m_yValue, row.CompleteKeyValue2)
end

Main_LeftMiddle = Main_LeftMiddle or {}
MissionBeyond3DPanel = {InitMissionInfoOut = function() end}
TaskBeyond3DPanel = {IsHuntTask = function() return false end}
Main_LeftMiddle.ChangeTraceMissionId = MissionBeyond3DPanel.InitMissionInfoOut

function Main_LeftMiddle.InitTaskOut(_, change)
    if not Ioo.PanelManager:GetPanel(ENUM_PANEL_MAIN) then return end
    local row, held = current()
    local cave = Dungeon.Step()
    local name = cave and "石王洞 The king's cave" or row and text(row.TaskNameId) or "任务完成 All done"
    Widgets.SetText(ENUM_PANEL_MAIN, "Tracker/Name", name)
    Widgets.SetText(ENUM_PANEL_MAIN, "Tracker/Step", cave and cave.text or step_of(row, held))
    -- The herb is gone: on to the next one.
    if change == PROGRESSED and held and row.CompleteKey == GATHERING and held.m_yValue < row.CompleteKeyValue2 then
        missions():TraceTypeOperate(row.Id, false, false)
    end
end

table.insert(Main.starts, function()
    Main_LeftMiddle.InitTaskOut()
    Widgets.OnClick(ENUM_PANEL_MAIN, "Tracker", function()
        local row, cave = current(), Dungeon.Step()
        if cave then return WorldMapPanel.Travel(Ioo.SceneManager.SceneID, cave.place) end
        if row then return missions():TraceTypeOperate(row.Id, true, false) end
        local goal = hint()[2]
        if type(goal) == "string" then WorldMapPanel.TravelTo(goal) else Widgets.Open(goal) end
    end)
end)

local function is_there(goal)
    if type(goal) == "string" then return WorldMapPanel.IsAt(goal) end
    return Ioo.PanelManager:IsOpenPanel(goal) == 1
end

-- Also while the bag hides the main screen.
table.insert(Frames.updates, function()
    if not is_there(hint()[2]) or current() then return end
    Preferences.SetInt(hints_followed(), Preferences.GetInt(hints_followed()) + 1)
    Main_LeftMiddle.InitTaskOut()
end)

SealPanel = Company.Window(ENUM_PANEL_SEALPANEL)
TalkBeyond3DPanel = Company.Window(ENUM_PANEL_TALKPANEL)

-- The elder's words, the text of the player's answer, and the request that the answer sends.
local function talk()
    local row, held = current()
    if not row then return "多亏了你。 The village is safe, thanks to you." end
    if not held then return text(row.WordPublishId), "接受 Accept", ACCEPT end
    if held.m_yValue < row.CompleteKeyValue2 then return text(row.WordPublishId) end
    return text(row.WordCompleteId), "完成 Hand in", HAND_IN
end

-- The mission may have gone on since the panel was opened.
function TalkBeyond3DPanel.InitTalkInfo()
    Widgets.Open(ENUM_PANEL_TALKPANEL)
    TalkBeyond3DPanel.Refresh()
end

function TalkBeyond3DPanel.Show()
    local words, answer = talk()
    Widgets.SetText(ENUM_PANEL_TALKPANEL, "Text", words)
    Widgets.Find(ENUM_PANEL_TALKPANEL, "Answer").Active = answer ~= nil
    if answer then Widgets.SetText(ENUM_PANEL_TALKPANEL, "Answer", answer) end
end
TalkBeyond3DPanel.Prepare = TalkBeyond3DPanel.Show

function TalkBeyond3DPanel.clicks.Answer()
    local _, _, request = talk()
    if request then network.Send(request, function(message) message:WriteUInt(current().Id) end) end
    TalkBeyond3DPanel.OnCloseClick()
end
