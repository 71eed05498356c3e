-- The main screen: the player, the target and the map. The client names its parts after the screen's corners.
Main = {
    -- Functions of other scripts, for when the screen is made, and for each of its frames.
    starts = {},
    updates = {},
}
Main_LeftTop, Main_MiddleTop, Main_MiddleBottom, Main_RightBottom = {}, {}, {}, {}

local PANEL = ENUM_PANEL_MAIN
-- What each level asks for before the next.
local EXPERIENCE = {100, 220, 400, 700}
-- Each scene has a main screen of its own; the old one must not fetch the next map.
local is_mapped = false

-- Whether the player is within reach of the place.
function Main.IsNear(place, reach)
    local player = Ioo.SceneManager.UserInfo:GetCurPlayer()
    return player ~= nil and (player.Position.x - place.x) ^ 2 + (player.Position.z - place.z) ^ 2 < reach ^ 2
end

local function is_open()
    return Ioo.PanelManager:IsOpenPanel(PANEL) == 1
end

-- The share of a bar that can just be seen: whoever has the least health left still lives.
local SLIVER = 0.03

local function fill(path, amount, whole)
    local share = whole > 0 and amount > 0 and math.max(amount / whole, SLIVER) or 0
    LuaHelper.GetComponent(Widgets.Find(PANEL, path), "Slider").Value = share
end

local function show_player()
    if not is_open() then return end
    local player = Ioo.SceneManager.UserInfo.RoleAttribute
    Widgets.SetText(PANEL, "Player/Name", player.Name)
    Widgets.SetText(PANEL, "Player/Level", player.Level .. "级 Level " .. player.Level)
    fill("Player/Health", player.Health, player.MaxHealth)
    fill("Player/Mana", player.Mp, player.MaxMp)
    local gained, needed = tonumber(tostring(player.Experience)), EXPERIENCE[player.Level] or 0
    fill("Experience", gained, needed)
    Widgets.SetText(PANEL, "Experience", needed > 0 and ("经验 Experience %d/%d"):format(gained, needed) or "满级 Highest level")
end

local function show_target()
    if not is_open() then return end
    local target = Ioo.SceneManager.CurrentSelectAgent or Ioo.SceneManager.CurrentBossAgent
    Widgets.Find(PANEL, "Target").Active = target ~= nil
    if not target then return end
    local attribute = target.BaseAttribute
    Widgets.SetText(PANEL, "Target/Name", attribute.Name)
    -- Villagers and levers have no health to show.
    Widgets.Find(PANEL, "Target/Health").Active = attribute.BrObjType ~= BrObjType.CtNpc and attribute.MaxHealth > 0
    fill("Target/Health", attribute.Health, attribute.MaxHealth)
end

local function show_map()
    local scene = Ioo.SceneManager
    is_mapped = true
    Widgets.Tell(PANEL, "Minimap/Scene", CCommonTool.GetTxtData(scene.MapInfo.SceneName).m_str)
    scene:GetMapManager():SetMapIcon(scene.MapInfo.RadarmapStr, "", nil,
                                     Widgets.Find(PANEL, "Minimap/Turning/Map"), nil)
end

function Main.Start()
    is_mapped = false
    Widgets.OnClick(PANEL, "Bag", function() Widgets.Open(ENUM_PANEL_BAGPANEL) end)
    for _, start in ipairs(Main.starts) do start() end
end

function Main.Update()
    if not is_open() then return end
    if not is_mapped then show_map() end
    -- Nobody names the buffs again that the player has brought along, nor tells of an end that comes while he loads.
    Ioo.SceneManager.UIBuffManager:UpdateBuffInfos(Ioo.SceneManager.UserInfo.RoleAttribute.CRID)
    -- Nothing tells of a new target, nor of each new name and level.
    show_player()
    show_target()
    for _, update in ipairs(Main.updates) do update() end
end

Main_LeftTop.InitHpOut = show_player
Main_LeftTop.InitMpOut = show_player
Main_MiddleBottom.InitExpOut = show_player

Main_MiddleTop.OnUpdateTargetHp = show_target
Main_MiddleTop.ShowBossHudOut = show_target
Main_MiddleTop.HideBossHudOut = show_target
Main_MiddleBottom.OnUpdateTargetMp = show_target
Main_MiddleBottom.UpdateTargetLevel = show_target
Main_MiddleBottom.HideHudOut = show_target

-- This screen shows neither the ping nor a full bag.
function Main_MiddleBottom.InitNetworkState()
end

function Main_MiddleBottom.ShowBagFullEffectOut()
end

-- After a flight along a line that does not lead downhill the client puts the wing button away. Here one may always fly.
table.insert(Main.updates, function()
    if Ioo.SceneManager.UserInfo.RoleAttribute.ChangeID <= 0 then Widgets.Find(PANEL, "Fly").Active = true end
end)
