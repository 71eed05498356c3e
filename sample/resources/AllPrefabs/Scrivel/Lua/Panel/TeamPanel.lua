-- Finds a team, and follows its leader.
local PANEL = ENUM_PANEL_TEAMPANEL
TeamPanel = Company.Window(PANEL)

local function team()
    return Ioo.SceneManager.UserInfo.TeamManager
end

function TeamPanel.Show()
    local has, leads = team().HasTeam, team().IsLeader
    local leader = leads and "你是队长 You lead the team" or "队长 Leader: " .. TeamProtocol.leader
    Widgets.SetText(PANEL, "Leader", has and leader or "没有队伍 No team")
    Widgets.SetText(PANEL, "Join/Text", has and "离队 Leave" or "找同伴 Find a team")
    Widgets.SetText(PANEL, "Follow/Text", team().IsFollowing and "停止跟随 Stay" or "跟随 Follow")
    Widgets.Find(PANEL, "Follow").Active = has and not leads
end

function TeamPanel.clicks.Join()
    if team().HasTeam then TeamProtocol.Leave() else TeamProtocol.Join() end
end

function TeamPanel.clicks.Follow()
    team().FollowState = 1 - team().FollowState
    Widgets.Close(PANEL)
end

table.insert(Main.updates, function()
    Widgets.Find(ENUM_PANEL_MAIN, "Following").Active = team().IsFollowing
end)
