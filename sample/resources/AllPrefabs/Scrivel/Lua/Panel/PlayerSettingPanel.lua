-- The settings. The client keeps them, and puts them into force.
local PANEL = ENUM_PANEL_SETPANEL
PlayerSettingPanel = Company.Window(PANEL)

local QUALITIES = {[1] = "低 low", [2] = "中 middle", [4] = "高 high"}
-- Whether the player fights other players, by the server's numbers. Beginners are safe from each other.
local PEACE, FIGHTS_ALL = 1, 2
local CHANGE_MODE = 11048
-- How many other players the screen shows.
local FEWEST, MOST = 5, 30

local function settings()
    return Ioo.SceneManager.UserInfo.PlayerSettingManager
end

local function fights()
    return Ioo.SceneManager.UserInfo.RoleAttribute.PKType == FIGHTS_ALL
end

function PlayerSettingPanel.Show()
    local now = settings()
    Widgets.SetText(PANEL, "Music/Text", "音乐 Music: " .. (now.IsOpenMusic == 1 and "开 on" or "关 off"))
    Widgets.SetText(PANEL, "Camera/Text", "视角 View: " .. (now.CameraType == 1 and "3D" or "2.5D"))
    Widgets.SetText(PANEL, "Quality/Text", "画质 Quality: " .. QUALITIES[now.GameQuality])
    Widgets.SetText(PANEL, "Fights/Text", "五级起 From level 5: " .. (fights() and "对战 I fight players" or "和平 I keep peace"))
    Widgets.SetText(PANEL, "CrowdText", "同屏人数 Players shown: " .. now.SameScreenPlayerNum)
    LuaHelper.GetComponent(Widgets.Find(PANEL, "Crowd"), "Slider").Value = now.SameScreenPlayer
end

function PlayerSettingPanel.OnSameScreenPlayer(share)
    local now = settings()
    if share == now.SameScreenPlayer then return end
    now.SameScreenPlayer, now.SameScreenPlayerNum = share, FEWEST + math.ceil(share * (MOST - FEWEST))
    now:UpdateSetsameScreenPlayer(nil)
    PlayerSettingPanel.Refresh()
end

function PlayerSettingPanel.clicks.Music()
    settings().IsOpenMusic = 1 - settings().IsOpenMusic
end

function PlayerSettingPanel.clicks.Camera()
    settings().CameraType = 3 - settings().CameraType
end

function PlayerSettingPanel.clicks.Quality()
    settings().GameQuality = settings().GameQuality * 2 % 7
end

function PlayerSettingPanel.clicks.Fights()
    network.Send(CHANGE_MODE, function(message) message:WriteUShort(fights() and PEACE or FIGHTS_ALL) end)
end

function Main_LeftTop.RefreshPKModeOut()
    PlayerSettingPanel.Refresh()
end

function PlayerSettingPanel.clicks.Role()
    LoginProtocol.ChangeRole()
end

function PlayerSettingPanel.clicks.Logout()
    Ioo.GameManager:ChangeAccount()
end
