-- A line that stands on the main screen for a moment.

-- Rows of the table "SystemFlowTips".
ENUM_SYS_FLOWTIPS_EVENT = {
    ENUM_EVENT_EQUIPBAGFULLNOIN = 2,
    ENUM_EVENT_SKILL_TIPS3 = 3,
    ENUM_EVENT_SKILL_TIPS2 = 4,
    ENUM_EVENT_SKILL_TIPS5 = 6,
    ENUM_CANNOTUSERIDE_NOTSETMOUNTID = 7,
    ENUM_EVENT_SKILL_NOT_WING = 8,
    ENUM_CANNOTUSERIDE_FLYANDDOWN = 31,
    ENUM_CANNOTUSERIDE_FLYING = 31,
    ENUM_EVENT_SKILL_TIPS1 = 31,
    ENUM_EVENT_SKILL_TIPS4 = 31,
    ENUM_CANNOTUSERIDE_FIGHTING = 32,
    ENUM_MSG_FLY_NO_ATTACK = 32,
    ENUM_MSG_FALL_NO_ATTACK = 32,
    ENUM_CANNOTUSERIDE_SCENE = 33,
    ENUM_MSG_FLY_NO_SCENE = 33,
    ENUM_MSG_FALL_NO_SCENE = 33,
    ENUM_CANNOTUSERIDE_CHANGINGMODEL = 34,
}

local SECONDS, ITEM = 2.5, 7
local tip, shown_until = "", 0

-- A row, or a text. The second language gets a line of its own.
function ShowSystemFlowTips(what)
    if what == 0 then return end
    tip = type(what) == "number" and CCommonTool.GetTxtData(CCommonTool.GetSystemFlowTipsInfo(what).TextID).m_str or what
    tip = tip:gsub("。 ", "。\n"):gsub("！ ", "！\n"):gsub("…… ", "……\n")
    shown_until = Clock.Now + SECONDS
end

-- The player has gained something.
function GetTispInfoByItemType(_, kind, amount, item)
    if kind ~= ITEM then return end
    ShowSystemFlowTips("获得 Got " .. ItemAttribute.New(item):GetItemName() .. " ×" .. amount)
end

table.insert(Main.updates, function()
    Widgets.Tell(ENUM_PANEL_MAIN, "Tip", Clock.Now < shown_until and tip or "")
end)

-- The broadcasts that the servers repeat to everybody.
BroadcastMsgPanel = {}

local BROADCAST_SECONDS = 6
local broadcast, broadcast_until = "", 0

function BroadcastMsgPanel.BroadCastMsg(text)
    broadcast, broadcast_until = text, Clock.Now + BROADCAST_SECONDS
end

table.insert(Main.updates, function()
    -- A broadcast behind the loading screen is not read, so its time begins afterwards.
    if Clock.Now < broadcast_until and Ioo.PanelManager:IsOpenPanel(ENUM_PANEL_LOADING) == 1 then
        broadcast_until = Clock.Now + BROADCAST_SECONDS
    end
    Widgets.Tell(ENUM_PANEL_MAIN, "Broadcast", Clock.Now < broadcast_until and broadcast or "")
end)

-- A badly hurt player is told of the skill that heals, whenever it can be used and there is no other tip.
local MEND, MANA = 12, 25
table.insert(Main.updates, function()
    local user = Ioo.SceneManager.UserInfo
    local player = user.RoleAttribute
    local is_hurt = player.Health > 0 and player.Health <= player.MaxHealth / 2
    if not is_hurt or player.Mp < MANA or Clock.Now < shown_until then return end
    if not user:IsCoolingDownSkill(player.ProID * 100 + MEND) then ShowSystemFlowTips("点回春疗伤。 Press Mend to heal.") end
end)

-- A player who comes close to the ring in the village is told what it is for.
local RING = {scene = 1, x = 60, z = 46, reach = 5}
table.insert(Main.updates, function()
    if Ioo.SceneManager.SceneID == RING.scene and Clock.Now >= shown_until and Main.IsNear(RING, RING.reach) then
        ShowSystemFlowTips("踏进金环，飞到石门。 Step into the ring to fly to the gate.")
    end
end)
