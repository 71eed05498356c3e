-- The client's calls about things that this small world does not have. Later scripts may take their place.
local function nothing() end
local function no() return false end

BattleFieldManager = {IsInBattleFieldScene = no}
Event = {DispatchEvent = nothing}
EveryDayTaskManager = {CheckIsCamionFollow = nothing, GetIsCamionFollow = no, GetIsStopAutoFight = no}
RedHintMng = {RefreshPanelRedHintsState = nothing, ServerSendInitAllSysDataOK = nothing}
VipManager = {CheckIsTargetPos = no, SetIsTargetPos = nothing}
EquipMng = {GetEquipLvByEquipType = function() return 0 end}

-- Of several people whom a tap meets, the one nearest to the player is meant.
SelectAgentPanel = {Show = function(choices)
    local place, nearest, least = Ioo.SceneManager.UserInfo:GetCurPlayer().Position, nil, math.huge
    for i = 0, choices.Count - 1 do
        local there = choices[i].Position
        local distance = (there.x - place.x) ^ 2 + (there.z - place.z) ^ 2
        if distance < least then nearest, least = choices[i], distance end
    end
    LuaEventDispatcher.TriggerEvent("SelectAgentPanel.SelectAgent", {nearest})
end}
