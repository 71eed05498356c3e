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
    Describe<MissionStruct>("MissionStruct")
        .Constructor<>()
        .Field<&MissionStruct::m_dwID>("m_dwID")
        .Field<&MissionStruct::m_yIsComplete>("m_yIsComplete")
        .Field<&MissionStruct::m_yValue>("m_yValue")
        .Field<&MissionStruct::m_yLoopTime>("m_yLoopTime")
        .Field<&MissionStruct::m_yStarLevel>("m_yStarLevel")
        .Field<&MissionStruct::m_nTaskAward>("m_nTaskAward")
        .Field<&MissionStruct::m_nTaskDailyType>("m_nTaskDailyType")
        .Field<&MissionStruct::m_nMissInfo>("m_nMissInfo")
        .Field<&MissionStruct::m_isUnlock>("m_isUnlock")
        .Field<&MissionStruct::m_boxIndex>("m_boxIndex")
        .Field<&MissionStruct::m_boxState>("m_boxState")
        .Field<&MissionStruct::m_qurestRewardState>("m_qurestRewardState");
    Describe<MisssionLuaStruct>("MisssionLuaStruct")
        .Hidden()
        .Field<&MisssionLuaStruct::missionID>("missionID")
        .Field<&MisssionLuaStruct::missionState>("missionState")
        .Field<&MisssionLuaStruct::missionInfo>("missionInfo");
    using Sort = MisssionLuaStructSort;
    Describe<Sort>("MisssionLuaStructSort")
        .Hidden()
        .Transient<&Sort::MissionSortType>("MissionSortType")
        .Transient<&Sort::MissionSortType>("m_MissionSortType")
        .Method<&Sort::Init>("Init")
        .Method<&Sort::Compare>("Compare")
        .Method<&Sort::CompareType>("CompareType")
        .Method<&Sort::GetTaskTypeValue>("GetTaskTypeValue")
        .Method<&Sort::GetEveryDayTaskTypeValue>("GetEveryDayTaskTypeValue");
    Describe<MissionRewardStruct>("MissionRewardStruct")
        .Hidden()
        .Field<&MissionRewardStruct::rewardType>("rewardType")
        .Field<&MissionRewardStruct::rewardExcelID>("rewardExcelID")
        .Field<&MissionRewardStruct::rewardNums>("rewardNums");
    Describe<MissionTipManager>("MissionTipManager")
        .Hidden()
        .Method<&MissionTipManager::SetFirstEnterRoomTip>("SetFirstEnterRoomTip")
        .Method<&MissionTipManager::GetFirstEnterRoomTip>("GetFirstEnterRoomTip");
    Describe<SealMissionData>("SealMissionData")
        .Hidden()
        .Field<&SealMissionData::missionID>("missionID")
        .Field<&SealMissionData::sealCode>("sealCode");
}

// Scripts know some of them by two names.
static void ExposeMissionData() {
    using M = MissionManager;
    constexpr auto owner = [](const M& missions) { return &missions.UserInfo(); };
    Describe<M>("MissionManager")
        .Constructor<CMainPlayerInfo&>()
        .Property<owner>("UserInfo")
        .Property<owner>("m_userInfo")
        .Property<&LuaScriptMgr::Instance>("m_LurMng")
        .Property<&Ioo::NetworkManager>("m_netMng")
        .Property<&Ioo::SceneManager>("m_sceneMng")
        .Property<&Ioo::PanelManager>("m_panelMng")
        .Part<&M::MissionTipMng>("MissionTipMng")
        .Part<&M::CanCollectDic>("CanCollectDic")
        .Part<&M::CurTaskMonsterDic>("CurTaskMonsterDic")
        .Part<&M::sealMissionData>("sealMissionData")
        .Part<&M::m_missionSort>("m_missionSort")
        .Part<&M::MissionTipMng>("m_MissionTipManager")
        .Part<&M::CanCollectDic>("m_CanCollectDic")
        .Part<&M::CurTaskMonsterDic>("m_CurTaskMonsterDic")
        .Transient<&M::m_MissionDic>("m_MissionDic")
        .Transient<&M::m_AllMissionDic>("m_AllMissionDic")
        .Transient<&M::m_IsInitMissionManger>("m_IsInitMissionManger")
        .Transient<&M::ShowBranchLineEffect>("ShowBranchLineEffect")
        .Transient<&M::m_NeedLevelupMissionList>("m_NeedLevelupMissionList")
        .Transient<&M::m_NeedCultivateLevelMissionList>("m_NeedCultivateLevelMissionList")
        .Transient<&M::m_AllMissions>("m_AllMissions")
        .Transient<&M::m_cMssnAcceptNpcMap>("m_cMssnAcceptNpcMap")
        .Transient<&M::m_cMssnCompleteNpcMap>("m_cMssnCompleteNpcMap")
        .Transient<&M::m_allMissionNpcTipState>("m_allMissionNpcTipState")
        .Transient<&M::m_allMissionState>("m_allMissionState")
        .Transient<&M::m_allMissionOpenConditionDic>("m_allMissionOpenConditionDic")
        .Transient<&M::taskRandom>("taskRandom")
        .Transient<&M::IsMissionTrace>("IsMissionTrace")
        .Transient<&M::IsAutoDoTaskAfterReachPos>("IsAutoDoTaskAfterReachPos")
        .Transient<&M::AutoDoTaskIDAfterReachPos>("AutoDoTaskIDAfterReachPos")
        .Transient<&M::CurTraceMissionID>("CurTraceMissionID")
        .Transient<&M::FindNpcExcelId>("FindNpcExcelId")
        .Transient<&M::CurMissionType>("CurMissionType")
        .Transient<&M::FindPos>("FindPos")
        .Transient<&M::CurMissionId>("CurMissionId")
        .Transient<&M::agentMonster>("agentMonster")
        .Transient<&M::IsShouldCreateSendPB>("IsShouldCreateSendPB")
        .Transient<&M::m_CreateSendBarID>("m_CreateSendBarID")
        .Transient<&M::FindNpcExcelId>("m_nFindNpcExcelId")
        .Transient<&M::CurMissionType>("m_nCurMissionType")
        .Transient<&M::FindPos>("m_vFindPos")
        .Transient<&M::CurMissionId>("m_nCurMissionId");
}

static void ExposeMissionModel() {
    using M = MissionManager;
    Describe<M>()
        .Method<&M::InitMissionData>("InitMissionData")
        .Method<&M::ClearData>("ClearData")
        .Method<&M::ClientExplain_MapMessage>("ClientExplain_MapMessage")
        .Method<&M::SerializeServerMissionList>("SerializeServerMissionList")
        .Method<&M::UpdateMission>("UpdateMission")
        .Method<&M::DayMissionInfo>("DayMissionInfo")
        .Method<&M::AddMission>("AddMission")
        .Method<&M::ChangeMissionValue>("ChangeMissionValue")
        .Method<&M::ChangeMissionComplete>("ChangeMissionComplete")
        .Method<&M::DelMission>("DelMission")
        .Method<&M::GetMission>("GetMission")
        .Method<&M::GetMissionStructById>("GetMissionStructById")
        .Method<&M::GetMissionOperateTypeById>("GetMissionOperateTypeById")
        .Method<&M::GetMissionBigType>("GetMissionBigType")
        .Method<&M::IsMissioncomplete>("IsMissioncomplete")
        .Method<&M::GetMissionNeedValueById>("GetMissionNeedValueById")
        .Method<&M::GetMissionDialogId>("GetMissionDialogId")
        .Method<&M::IsChangeModelTask>("IsChangeModelTask")
        .Method<&M::GetCollectDic>("GetCollectDic")
        .Method<&M::AnalyzePlayerMissionState>("AnalyzePlayerMissionState")
        .Method<&M::ChangeMissionState>("ChangeMissionState")
        .Method<&M::GetMissionState>("GetMissionState")
        .Method<[](const M& missions, int id) { return int(missions.GetMissionState(id)); }>("GetMissionStateById")
        .Method<&M::InitAllMissionsState>("InitAllMissionsState")
        .Method<&M::ChangeMissionStateByFormerMission>("ChangeMissionStateByFormerMission")
        .Method<&M::CheckMissionsByLevelUp>("CheckMissionsByLevelUp")
        .Method<&M::CheckMissionsByCultivateLevelUp>("CheckMissionsByCultivateLevelUp")
        .Method<&M::CheckAutoAcceptMission>("CheckAutoAcceptMission")
        .Method<&M::CalcMissionTipState>("CalcMissionTipState")
        .Method<&M::AnalyzeNpcTipState>("AnalyzeNpcTipState")
        .Method<&M::RefreshThisNpcTipState>("RefreshThisNpcTipState")
        .Method<&M::IterateMissionAtCompletNpc>("IterateMissionAtCompletNpc")
        .Method<&M::IterateMissionAtAcceptNpc>("IterateMissionAtAcceptNpc")
        .Method<&M::IterateDoMissionAtCompletNpc>("IterateDoMissionAtCompletNpc")
        .Method<&M::SetFirstEnterRoomFlag>("SetFirstEnterRoomFlag")
        .Method<&M::AutoFly>("AutoFly");
}

static void ExposeMissionTrace() {
    using M = MissionManager;
    Describe<M>()
        .Method<&M::TraceTypeOperate>("TraceTypeOperate", {false, false})
        .Method<&M::TraceCurMission>("TraceCurMission")
        .Method<&M::TraceMissionAfterDialog>("TraceMissionAfterDialog")
        .Method<&M::StopTracMission>("StopTracMission")
        .Method<&M::GoToMissionPos>("GoToMissionPos")
        .Method<&M::GetMissionPosById>("GetMissionPosById")
        .Method<&M::GetMissionNpcExcelIdById>("GetMissionNpcExcelIdById")
        .Method<&M::GetMissionNpcSceneId>("GetMissionNpcSceneId")
        .Method<&M::GetTraceType>("GetTraceType")
        .Method<&M::GetCanTraceType>("GetCanTraceType")
        .Method<&M::GetCompleteType>("GetCompleteType")
        .Method<&M::CreateSendProgressBar>("CreateSendProgressBar")
        .Method<&M::StartSendProgressBar>("StartSendProgressBar")
        .Method<&M::ResetSendPBPara>("ResetSendPBPara")
        .Method<&M::SendRransmitMsgToServer>("SendRransmitMsgToServer")
        .Method<&M::BreakTransmitEffect>("BreakTransmitEffect")
        .Method<&M::NpcInteraction>("NpcInteraction")
        .Method<&M::SearchNpc>("SearchNpc")
        .Method<&M::NextOperateAfterReach>("NextOperateAfterReach");
}

static void ExposeMissionQueries() {
    using M = MissionManager;
    Describe<M>()
        .Method<&M::GetPlayerCurrentMissions>("GetPlayerCurrentMissions")
        .Method<&M::GetCanAcceptMissionId>("GetCanAcceptMissionId")
        .Method<&M::GetMissionName>("GetMissionName")
        .Method<&M::GetMissionTraceTxt>("GetMissionTraceTxt")
        .Method<&M::GetMissionAcceptTxt>("GetMissionAcceptTxt")
        .Method<&M::GetMissionCompleteTxt>("GetMissionCompleteTxt")
        .Method<&M::GetNpcInquiry>("GetNpcInquiry")
        .Method<&M::GetMissionTypeById>("GetMissionTypeById")
        .Method<&M::IsShowTracePanel>("IsShowTracePanel")
        .Method<&M::GetMissionExpById>("GetMissionExpById")
        .Method<&M::GetMissionMoneyById>("GetMissionMoneyById")
        .Method<&M::GetMissionCollectTxtId>("GetMissionCollectTxtId")
        .Method<&M::GetMissionCollectIconId>("GetMissionCollectIconId")
        .Method<&M::GetMissionValueById>("GetMissionValueById")
        .Method<&M::GetRewardItemId>("GetRewardItemId")
        .Method<&M::GetRewardItemNum>("GetRewardItemNum")
        .Method<&M::GetCurrentMissionRewards>("GetCurrentMissionRewards")
        .Method<&M::GetDayMissionLoopTimeById>("GetDayMissionLoopTimeById")
        .Method<&M::GetDayMissionStarById>("GetDayMissionStarById")
        .Method<&M::DayMisssionStarRewardValue>("DayMisssionStarRewardValue")
        .Method<&M::DayMisssionLoopRewardValue>("DayMisssionLoopRewardValue")
        .Method<&M::IsHaveEmpireBountyMission>("IsHaveEmpireBountyMission")
        .Method<&M::GetNpcNameById>("GetNpcNameById")
        .Method<&M::GetNpcExcelIdById>("GetNpcExcelIdById")
        .Method<&M::IsRightNpc>("IsRightNpc");
}

static void ExposeDialogue() {
    using Parameter = NpcChatInfo::SChatDataParam;
    using Item = NpcChatInfo::SChatItem;
    using Reply = NpcChatInfo::SChatReply;
    Describe<Parameter>("SChatDataParam")
        .Hidden()
        .Field<&Parameter::m_yChatType>("m_yChatType")
        .Field<&Parameter::m_nParam>("m_nParam");
    Describe<Item>("SChatItem")
        .Hidden()
        .Field<&Item::m_dwInquiryID>("m_dwInquiryID")
        .Field<&Item::m_yInquiryGfxType>("m_yInquiryGfxType")
        .Field<&Item::m_sParamArry>("m_sParamArry");
    Describe<Reply>("SChatReply")
        .Hidden()
        .Field<&Reply::m_yReplyType>("m_yReplyType")
        .Field<&Reply::m_sNormalReply>("m_sNormalReply");
    Describe<NpcChatInfo>("NpcChatInfo")
        .Hidden()
        .Transient<&NpcChatInfo::m_nNpcLGID>("m_nNpcLGID")
        .Transient<&NpcChatInfo::m_dwPortraitID>("m_dwPortraitID")
        .Transient<&NpcChatInfo::m_bIsClientAutoShowMission>("m_bIsClientAutoShowMission")
        .ReadOnly<&NpcChatInfo::m_sChatInquiry>("m_sChatInquiry")
        .ReadOnly<&NpcChatInfo::m_sChatReply>("m_sChatReply")
        .Method<&NpcChatInfo::ClientExplain_ShowInquiryDlg>("ClientExplain_ShowInquiryDlg")
        .Method<&NpcChatInfo::NpcChatInfoSendToPanel>("NpcChatInfoSendToPanel")
        .Method<&NpcChatInfo::ClearData>("ClearData");
}

static void ExposeGuide() {
    using Guide = CNewPlayerGuideManager;
    Describe<Guide>("CNewPlayerGuideManager")
        .Base<engine::Component>()
        .Method<&Guide::StartGuide>("StartGuide")
        .Method<&Guide::StopGuide>("StopGuide")
        .Method<&Guide::SetCurrentClickButton>("SetCurrentClickButton")
        .Method<&Guide::RemoveButtonClickEvent>("RemoveButtonClickEvent")
        .Method<&Guide::GetGameObjectWorldPosition>("GetGameObjectWorldPosition")
        .Method<&Guide::ClearData>("ClearData");
}

static void ExposeSeal() {
    using Point = SealScreen::SealPointData;
    Describe<Point>("SealPointData")
        .Hidden()
        .Field<&Point::pointObj>("pointObj")
        .Field<&Point::activeEffect>("activeEffect")
        .Field<&Point::failEffect>("failEffect")
        .Field<&Point::successEffect>("successEffect");
    Describe<SealScreen>("SealScreen")
        .Hidden()
        .Base<engine::Component>()
        .Field<&SealScreen::pointData>("pointData")
        .Field<&SealScreen::cursor>("cursor")
        .Field<&SealScreen::successEffect>("successEffect")
        .Field<&SealScreen::failEffect>("failEffect")
        .Field<&SealScreen::code>("code");
    Describe<NewSealMng>("NewSealMng")
        .Hidden()
        .Base<SealScreen>()
        .Field<&NewSealMng::guide>("guide")
        .Field<&NewSealMng::linesParent>("linesParent")
        .Field<&NewSealMng::dragLine>("dragLine")
        .Field<&NewSealMng::showGuideLineSpeed>("showGuideLineSpeed")
        .Field<&NewSealMng::showSuccessLineSpeed>("showSuccessLineSpeed")
        .Field<&NewSealMng::allGuideNotShowTime>("allGuideNotShowTime")
        .Field<&NewSealMng::allGuideShowTime>("allGuideShowTime")
        .Field<&NewSealMng::showFailTime>("showFailTime")
        .Field<&NewSealMng::showSuccessTime>("showSuccessTime");
    Describe<CUISealMng>("CUISealMng")
        .Hidden()
        .Base<SealScreen>()
        .Field<&CUISealMng::line>("line")
        .Field<&CUISealMng::guidePointData>("guidePointData")
        .Field<&CUISealMng::GuideHandObj>("GuideHandObj")
        .Field<&CUISealMng::playSpeed>("playSpeed")
        .Field<&CUISealMng::guidePlaySpeed>("guidePlaySpeed")
        .Field<&CUISealMng::guideWaitTime>("guideWaitTime")
        .Field<&CUISealMng::guideDontShowTime>("guideDontShowTime");
}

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
