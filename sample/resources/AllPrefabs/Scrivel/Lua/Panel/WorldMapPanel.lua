-- The map of the scene. The client loads it and moves the player's marker; a click sends him there.
local PANEL = ENUM_PANEL_WORLDMAPPANEL
WorldMapPanel = Company.Window(PANEL)

-- From the ground's middle to its edge.
local HALF = 50

function WorldMapPanel.clicks.Map()
    local middle, corner = Widgets.Find(PANEL, "Map").Transform.Position, Widgets.Find(PANEL, "Map/Corner").Transform.Position
    local hit, scale = TouchEvents.LastHitPoint, HALF / (corner.x - middle.x)
    local goal = Vector3.New(HALF + (hit.x - middle.x) * scale, 0, HALF + (hit.y - middle.y) * scale)
    Ioo.SceneManager.UserInfo:GetCurPlayer():SetSeekTarget(Ioo.SceneManager.SceneID, goal)
end

-- This map marks no goal.
function WorldMapPanel.HideTargetPos()
end
