/*
 * Registers the story's C++ types with the engine's descriptions, under the names by which scripts
 * reach them: missions, dialogue, the new player guide, films and seals. ExposeStory runs one
 * function for each group. MissionManager is spread over four of them: ExposeMissionData gives it
 * its name, constructor and data, and the next three add methods to the same description. Most
 * entries only list members, while small adapters such as CellOf turn a lookup into a call that
 * returns a plain number.
 */
#include "exposed.h"

#include "actors/agent_monster.h"
#include "core/ioo.h"
#include "engine/members/describe.h"
#include "features/items/item_attribute.h"
#include "net/byte_buffer.h"
#include "net/network_manager.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "story/new_player_guide_manager.h"
#include "story/npc_chat_info.h"
#include "story/seal/new_seal_mng.h"
#include "story/seal/ui_seal_mng.h"
#include "tables/records/jackaroo.h"
#include "tables/records/mission_info.h"
#include "ui/panel_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Describe;

static void ExposeMissionRecords() {
    // Of the records in this function, this is the one registered with a constructor, and it takes
    // no arguments.
    Describe<MissionStruct>("MissionStruct")
        .Constructor<>()
        .Fields<&MissionStruct::m_dwID, &MissionStruct::m_yIsComplete, &MissionStruct::m_yValue,
                &MissionStruct::m_yLoopTime, &MissionStruct::m_yStarLevel, &MissionStruct::m_nTaskAward,
                &MissionStruct::m_nTaskDailyType, &MissionStruct::m_nMissInfo, &MissionStruct::m_isUnlock,
                &MissionStruct::m_boxIndex, &MissionStruct::m_boxState, &MissionStruct::m_qurestRewardState>();
    // The string is the registered name, unusual spelling included. Changing it here alone would
    // break whatever looks the type up by that name.
    Describe<MisssionLuaStruct>("MisssionLuaStruct")
        .Hidden()
        .Fields<&MisssionLuaStruct::missionID, &MisssionLuaStruct::missionState, &MisssionLuaStruct::missionInfo>();
    using Sort = MisssionLuaStructSort;
    // An entry without a string can take its name only from the C++ member, so renaming such a
    // member also renames it for scripts. MissionSortType is listed twice for that reason: once
    // under its own name and once under the older-looking alias, both leading to the same member.
    Describe<Sort>("MisssionLuaStructSort")
        .Hidden()
        .Transient<&Sort::MissionSortType>()
        .Transient<&Sort::MissionSortType>("m_MissionSortType")
        .Methods<&Sort::Init, &Sort::Compare, &Sort::CompareType, &Sort::GetTaskTypeValue,
                 &Sort::GetEveryDayTaskTypeValue>();
    Describe<MissionRewardStruct>("MissionRewardStruct")
        .Hidden()
        .Fields<&MissionRewardStruct::rewardType, &MissionRewardStruct::rewardExcelID,
                &MissionRewardStruct::rewardNums>();
    Describe<MissionTipManager>("MissionTipManager")
        .Hidden()
        .Methods<&MissionTipManager::SetFirstEnterRoomTip, &MissionTipManager::GetFirstEnterRoomTip>();
    Describe<SealMissionData>("SealMissionData")
        .Hidden()
        .Fields<&SealMissionData::missionID, &SealMissionData::sealCode>();
}

// Scripts know some of the members by two names.
static void ExposeMissionData() {
    using M = MissionManager;
    // UserInfo() returns a reference, and the lambda passes on its address, so both property names
    // below lead to the manager's own player record and not to a copy. It captures nothing, which
    // lets it serve as a template argument.
    constexpr auto owner = [](const M& missions) { return &missions.UserInfo(); };
    // The constructor needs a CMainPlayerInfo, so a manager cannot be made without its player's
    // record. The properties from m_LurMng to m_panelMng are bound to global accessor functions
    // and not to members of MissionManager. Where a second name is given, as with FindPos and
    // m_vFindPos, both entries point at one member, so a value written under either name is seen
    // under the other. When a member is renamed or removed, look for its alias entry too.
    Describe<M>("MissionManager")
        .Constructor<CMainPlayerInfo&>()
        .Property<owner>("UserInfo")
        .Property<owner>("m_userInfo")
        .Property<&LuaScriptMgr::Instance>("m_LurMng")
        .Property<&Ioo::NetworkManager>("m_netMng")
        .Property<&Ioo::SceneManager>("m_sceneMng")
        .Property<&Ioo::PanelManager>("m_panelMng")
        .Part<&M::MissionTipMng, &M::CanCollectDic, &M::CurTaskMonsterDic, &M::sealMissionData, &M::m_missionSort>()
        .Part<&M::MissionTipMng>("m_MissionTipManager")
        .Part<&M::CanCollectDic>("m_CanCollectDic")
        .Part<&M::CurTaskMonsterDic>("m_CurTaskMonsterDic")
        .Transient<&M::m_MissionDic, &M::m_AllMissionDic, &M::m_IsInitMissionManger, &M::ShowBranchLineEffect,
                   &M::m_NeedLevelupMissionList, &M::m_NeedCultivateLevelMissionList, &M::m_AllMissions,
                   &M::m_cMssnAcceptNpcMap, &M::m_cMssnCompleteNpcMap, &M::m_allMissionNpcTipState,
                   &M::m_allMissionState, &M::m_allMissionOpenConditionDic, &M::taskRandom, &M::IsMissionTrace,
                   &M::IsAutoDoTaskAfterReachPos, &M::AutoDoTaskIDAfterReachPos, &M::CurTraceMissionID,
                   &M::FindNpcExcelId, &M::CurMissionType, &M::FindPos, &M::CurMissionId, &M::agentMonster,
                   &M::IsShouldCreateSendPB, &M::m_CreateSendBarID>()
        .Transient<&M::FindNpcExcelId>("m_nFindNpcExcelId")
        .Transient<&M::CurMissionType>("m_nCurMissionType")
        .Transient<&M::FindPos>("m_vFindPos")
        .Transient<&M::CurMissionId>("m_nCurMissionId");
}

static void ExposeMissionModel() {
    using M = MissionManager;
    // Describe without a name adds to the description that ExposeMissionData opened.
    // GetMissionStateById is a small wrapper: it calls GetMissionState and converts the result to
    // int, so a script that wants a bare number need not deal with the state's own type.
    // GetMissionState itself stays in the list as well.
    Describe<M>()
        .Methods<&M::InitMissionData, &M::ClearData, &M::ClientExplain_MapMessage, &M::SerializeServerMissionList,
                 &M::UpdateMission, &M::DayMissionInfo, &M::AddMission, &M::ChangeMissionValue,
                 &M::ChangeMissionComplete, &M::DelMission, &M::GetMission, &M::GetMissionStructById,
                 &M::GetMissionOperateTypeById, &M::GetMissionBigType, &M::IsMissioncomplete,
                 &M::GetMissionNeedValueById, &M::GetMissionDialogId, &M::IsChangeModelTask, &M::GetCollectDic,
                 &M::AnalyzePlayerMissionState, &M::ChangeMissionState, &M::GetMissionState, &M::InitAllMissionsState,
                 &M::ChangeMissionStateByFormerMission, &M::CheckMissionsByLevelUp, &M::CheckMissionsByCultivateLevelUp,
                 &M::CheckAutoAcceptMission, &M::CalcMissionTipState, &M::AnalyzeNpcTipState,
                 &M::RefreshThisNpcTipState, &M::IterateMissionAtCompletNpc, &M::IterateMissionAtAcceptNpc,
                 &M::IterateDoMissionAtCompletNpc, &M::SetFirstEnterRoomFlag, &M::AutoFly>()
        .Method<[](const M& missions, int id) { return int(missions.GetMissionState(id)); }>("GetMissionStateById");
}

static void ExposeMissionTrace() {
    using M = MissionManager;
    // TraceTypeOperate has a Method call of its own because the pair {false, false} belongs to it
    // alone. Moving it into the Methods list below would lose that pair.
    Describe<M>()
        .Method<&M::TraceTypeOperate>("TraceTypeOperate", {false, false})
        .Methods<&M::TraceCurMission, &M::TraceMissionAfterDialog, &M::StopTracMission, &M::GoToMissionPos,
                 &M::GetMissionPosById, &M::GetMissionNpcExcelIdById, &M::GetMissionNpcSceneId,
                 &M::CreateSendProgressBar, &M::StartSendProgressBar, &M::ResetSendPBPara, &M::SendRransmitMsgToServer,
                 &M::BreakTransmitEffect, &M::NpcInteraction, &M::SearchNpc, &M::NextOperateAfterReach>();
}

// A column of the task table; `Missing` where the table has no such mission.
template <auto Column, int Missing = 0, auto Find = &MissionManager::GetMission>
static int CellOf(const MissionManager& missions, int id) {
    // Find is a pointer to a member function, so the same template can search with GetMission or
    // with FindRow.
    auto row = (missions.*Find)(id);
    // The row is dereferenced before the column is picked, which also works for smart pointers, as
    // they have no ->* operator. For an unknown id GetMissionTypeById returns -1, while
    // GetMissionExpById returns 0, which a caller cannot tell from a mission that really gives 0.
    return row ? (*row).*Column : Missing;
}

static void ExposeMissionQueries() {
    using M = MissionManager;
    // The CellOf entries have no method behind them in MissionManager: each instantiation is a
    // function for one column. Choose Missing by what the caller must tell apart: -1 marks a
    // missing row where 0 could be a real value. IsShowTracePanel returns the column's number and
    // not a bool, so compare it with the expected value, since -1 also counts as nonzero. The two
    // entries for collecting search with FindRow, the others with GetMission.
    Describe<M>()
        .Methods<&M::GetPlayerCurrentMissions, &M::GetCanAcceptMissionId, &M::GetMissionName, &M::GetMissionTraceTxt,
                 &M::GetMissionAcceptTxt, &M::GetMissionCompleteTxt, &M::GetNpcInquiry, &M::GetMissionValueById,
                 &M::GetRewardItemId, &M::GetRewardItemNum, &M::GetCurrentMissionRewards, &M::GetDayMissionLoopTimeById,
                 &M::GetDayMissionStarById, &M::DayMisssionStarRewardValue, &M::DayMisssionLoopRewardValue,
                 &M::IsHaveEmpireBountyMission, &M::GetNpcNameById, &M::GetNpcExcelIdById, &M::IsRightNpc>()
        .Method<&CellOf<&MissionInfo::TaskType, -1>>("GetMissionTypeById")
        .Method<&CellOf<&MissionInfo::TracePubilishShow, -1>>("IsShowTracePanel")
        .Method<&CellOf<&MissionInfo::RewardsExp>>("GetMissionExpById")
        .Method<&CellOf<&MissionInfo::RewardsMoney>>("GetMissionMoneyById")
        .Method<&CellOf<&MissionInfo::CompleteKeyValue3, -1, &M::FindRow>>("GetMissionCollectTxtId")
        .Method<&CellOf<&MissionInfo::CompleteKeyValue6, -1, &M::FindRow>>("GetMissionCollectIconId")
        .Method<&CellOf<&MissionInfo::TraceAcceptType>>("GetTraceType")
        .Method<&CellOf<&MissionInfo::TraceCanAcceptType>>("GetCanTraceType")
        .Method<&CellOf<&MissionInfo::TraceFinishType>>("GetCompleteType");
}

static void ExposeDialogue() {
    using Parameter = NpcChatInfo::SChatDataParam;
    using Item = NpcChatInfo::SChatItem;
    using Reply = NpcChatInfo::SChatReply;
    Describe<Parameter>("SChatDataParam").Hidden().Fields<&Parameter::m_yChatType, &Parameter::m_nParam>();
    Describe<Item>("SChatItem").Hidden().Fields<&Item::m_dwInquiryID, &Item::m_yInquiryGfxType, &Item::m_sParamArry>();
    Describe<Reply>("SChatReply").Hidden().Fields<&Reply::m_yReplyType, &Reply::m_sNormalReply>();
    // The inquiry and the reply are read-only here, so scripts can look at them but cannot put
    // others in their place. The three Transient members carry no such limit.
    Describe<NpcChatInfo>("NpcChatInfo")
        .Hidden()
        .Transient<&NpcChatInfo::m_nNpcLGID, &NpcChatInfo::m_dwPortraitID, &NpcChatInfo::m_bIsClientAutoShowMission>()
        .ReadOnly<&NpcChatInfo::m_sChatInquiry, &NpcChatInfo::m_sChatReply>()
        .Methods<&NpcChatInfo::ClientExplain_ShowInquiryDlg, &NpcChatInfo::NpcChatInfoSendToPanel,
                 &NpcChatInfo::ClearData>();
}

static void ExposeGuide() {
    using Guide = CNewPlayerGuideManager;
    // Only methods are registered, so scripts steer the guide through calls and see none of its
    // state here.
    Describe<Guide>("CNewPlayerGuideManager")
        .Base<engine::Component>()
        .Methods<&Guide::StartGuide, &Guide::StopGuide, &Guide::SetCurrentClickButton, &Guide::RemoveButtonClickEvent,
                 &Guide::GetGameObjectWorldPosition, &Guide::ClearData>();
}

static void ExposeSeal() {
    using Point = SealScreen::SealPointData;
    // A point has its own successEffect and failEffect, apart from the members of the same names
    // in SealScreen.
    Describe<Point>("SealPointData")
        .Hidden()
        .Fields<&Point::pointObj, &Point::activeEffect, &Point::failEffect, &Point::successEffect>();
    // Both seal screens below name this type as their base, so the shared members, such as
    // pointData and code, are listed here once and need no repeating there.
    Describe<SealScreen>("SealScreen")
        .Hidden()
        .Base<engine::Component>()
        .Fields<&SealScreen::pointData, &SealScreen::cursor, &SealScreen::successEffect, &SealScreen::failEffect,
                &SealScreen::code>();
    Describe<NewSealMng>("NewSealMng")
        .Hidden()
        .Base<SealScreen>()
        .Fields<&NewSealMng::guide, &NewSealMng::linesParent, &NewSealMng::dragLine, &NewSealMng::showGuideLineSpeed,
                &NewSealMng::showSuccessLineSpeed, &NewSealMng::allGuideNotShowTime, &NewSealMng::allGuideShowTime,
                &NewSealMng::showFailTime, &NewSealMng::showSuccessTime>();
    Describe<CUISealMng>("CUISealMng")
        .Hidden()
        .Base<SealScreen>()
        .Fields<&CUISealMng::line, &CUISealMng::guidePointData, &CUISealMng::GuideHandObj, &CUISealMng::playSpeed,
                &CUISealMng::guidePlaySpeed, &CUISealMng::guideWaitTime, &CUISealMng::guideDontShowTime>();
}

// Keep ExposeMissionData before the three calls that follow it, as it is the one that gives
// MissionManager its name. ExposeFilms is the only step defined outside this file, and a new group
// has no effect until it is called from here.
void ExposeStory() {
    ExposeMissionRecords();
    ExposeMissionData();
    ExposeMissionModel();
    ExposeMissionTrace();
    ExposeMissionQueries();
    ExposeDialogue();
    ExposeGuide();
    ExposeFilms();
    ExposeSeal();
}
