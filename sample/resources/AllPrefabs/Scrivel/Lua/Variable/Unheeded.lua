-- The client's calls about things that this small world does not have. Later scripts may take their place.
local function nothing() end
local function no() return false end

BattleFieldManager = {IsInBattleFieldScene = no}
Event = {DispatchEvent = nothing}
EveryDayTaskManager = {CheckIsCamionFollow = nothing, GetIsCamionFollow = no, GetIsStopAutoFight = no}
RedHintMng = {RefreshPanelRedHintsState = nothing, ServerSendInitAllSysDataOK = nothing}
VipManager = {CheckIsTargetPos = no, SetIsTargetPos = nothing}
EquipMng = {GetEquipLvByEquipType = function() return 0 end}
