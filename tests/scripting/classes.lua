-- The game's classes that scripts name.

local names = [[
    Agent AgentPlayer AssetPath BaseAttribute BaseInitData BaseLua BitUtil ByteBuffer CActivityManager
    CAnimatorExtendManage CapsuleInfo CAuctionManager CBagManager CCapsule CCommonTool CDangerSceneBossManager
    CDragonSoulData CFashionCamera CFashionManager CGuildManager CIndividuationManager CLGPerson CLifeSkillManager
    CLocalNotificationManager CMainPlayerInfo CMapManager CMoveCameraManager CMoviePlotManager CMusicManage
    CNewPlayerGuideManager Const Constants CPanelManager CParticleUpdateColor CPlayerChangeEquip CPlayerOnLoginAnim
    CPlayerSettingManager CPlotDialogInfo CRadarMap CRewardManager CSceneManager CSDKManager CSDKResultData
    CTableDataMng CTableDefine CTableEquipAttrIndex CTeamManager CTimeBaseInfo CTimeManager CTweenPositionEx
    CUIAccelerateSpringPanel CUIAtlasManager CUIButtonEx CUITooltip CUseMedicineManager CVoiceManager CVoiceMsgData
    CWebBundleManager CWebBundlePromptManager DataTable DataTableManager EmojiComponent ENUM_LGS_PERSON_ATT_TYPE
    EquipRandomAttribute EquipSuitAttribute FileTool GameManager GameSDK.CSDKInterface GlobalFun Ioo ItemAttribute
    Logger LoginManager LuaDelegateUtil LuaEventDispatcher LuaHelper LuaInt64 MailInfo MissionManager MissionStruct
    MoviePlotEvent NetworkManager PetAttribute ResourceManager ReviveDate RoleAttribute RoleDateInfo SSkillMain
    Timer UIBuffManager UIHUD UIHUDFix UIHUDManager UIListCell UIListCellTrigger UIListView UIRecordOperate Util
    WebBundleInfo
]]

local missing = {}
for name in names:gmatch("%S+") do
    local class = _G
    for word in name:gmatch("[^.]+") do class = class and rawget(class, word) end
    if type(class) ~= "table" then missing[#missing + 1] = name end
end
assert(#missing == 0, "missing: " .. table.concat(missing, " "))
