-- The map of the scene, and the names of all scenes. The client loads the map and moves the player's marker; a click on
-- the map or on a name sends the player there.
local PANEL = ENUM_PANEL_WORLDMAPPANEL
WorldMapPanel = Company.Window(PANEL)

-- A way that the player chooses ends the trace of a mission, which would lead him away again behind the next door.
function WorldMapPanel.Travel(scene, goal)
    local user = Ioo.SceneManager.UserInfo
    user.MissionManager:StopTracMission()
    user.MissionManager.CurTraceMissionID = 0
    user:GetCurPlayer():SetSeekTarget(scene, goal)
end

-- The distance from the ground's middle to its edge.
local HALF = 50

function WorldMapPanel.clicks.Map()
    WorldMapPanel.OnCloseClick()
    local middle, corner = Widgets.Find(PANEL, "Map").Transform.Position, Widgets.Find(PANEL, "Map/Corner").Transform.Position
    local hit, scale = TouchEvents.LastHitPoint, HALF / (corner.x - middle.x)
    local goal = Vector3.New(HALF + (hit.x - middle.x) * scale, 0, HALF + (hit.y - middle.y) * scale)
    WorldMapPanel.Travel(Ioo.SceneManager.SceneID, goal)
end

-- Where a journey to each scene ends, and one to a spot in a scene, which has a reach.
local PLACES = {
    Village = {scene = 1, x = 50, z = 55}, Valley = {scene = 2, x = 50, z = 34}, Ridge = {scene = 3, x = 50, z = 36},
    Cave = {scene = 4, x = 50, z = 22}, Ring = {scene = 1, x = 60, z = 46, reach = 2},
}

function WorldMapPanel.TravelTo(name)
    local place = PLACES[name]
    WorldMapPanel.Travel(place.scene, Vector3.New(place.x, 0, place.z))
end

-- Whether the player is in the scene, or at the spot.
function WorldMapPanel.IsAt(name)
    local place = PLACES[name]
    return Ioo.SceneManager.SceneID == place.scene and (not place.reach or Main.IsNear(place, place.reach))
end

for name in pairs(PLACES) do
    WorldMapPanel.clicks[name] = function()
        WorldMapPanel.OnCloseClick()
        WorldMapPanel.TravelTo(name)
    end
end

-- A journey leads through several scenes: behind each door the client goes on when it is told to.
function Event.DispatchEvent(name)
    if name == "OnEnterScene" then Ioo.SceneManager.UserInfo.SelfSeek = true end
end

-- A player who has a horse rides on long ways.
SystemOpenMng = {IsRideSystemUnlock = function() return true end}

-- This map marks no goal.
function WorldMapPanel.HideTargetPos()
end
