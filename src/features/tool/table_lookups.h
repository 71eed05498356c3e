#pragma once

// The look-ups of CCommonTool that follow a common form: their names, what they give and the tables that they read.

// clang-format off

// The record of a key; null when there is none, which is reported.
#define RECORD_LOOKUPS(look)                                                                      \
    look(GetPartnerInfo, RoleDateInfo, ETT_ROLE_DATE)                                             \
    look(GetRoleDateInfo, RoleDateInfo, ETT_ROLE_DATE)                                            \
    look(GetRoleCultivateInfo, RoleCultivateInfo, ETT_ROLE_CULTIVATE)                             \
    look(GetRoleAttributeInfo, RoleAttributeInfo, ETT_ROLE_ATTRIBUTE)                             \
    look(GetModelresInfo, CModelResInfo, ETT_MODELRES)                                            \
    look(GetMonsterInfo, MonsterInfo, ETT_MONSTER)                                                \
    look(GetMonsterSuit, CMonsterSuit, ETT_MONSTER_SUIT)                                          \
    look(GetSkillMainData, SSkillMain, ETT_SKILL_MAIN)                                            \
    look(GetSkillDateByIndex, SSkillDate, ETT_SKILL_DATE)                                         \
    look(GetSkillNameData, CSSkillName, ETT_SKILL_NAME)                                           \
    look(GetMissionInfoData, MissionInfo, ETT_MISSION)                                            \
    look(GetEquipInfo, EquipInfo, ETT_EQUIP)                                                      \
    look(GetMapdateInfo, MapInfo, ETT_MAPDATA)                                                    \
    look(GetMapNpcInfo, MapNpc, ETT_MAPNPC)                                                       \
    look(GetMapWorldInfo, CMapWorld, ETT_MAPWORLD)                                                \
    look(GetAreaInfo, AreaInfo, ETT_AREA_DATA)                                                    \
    look(GetSkillDataDamageData, SSkillDataDamage, ETT_SKILL_DAMAGE)                              \
    look(GetSoundInfoByIndex, CGameAudio, ETT_MUSIC)                                              \
    look(GetAltasInfo, AltaInfo, ETT_ALTAS)                                                       \
    look(GetEquipCTableEquipForceInfo, CTableEquipForce, ETT_EQUIP_FORCE)                         \
    look(GetEquipForceInfo, CTableEquipForce, ETT_EQUIP_FORCE)                                    \
    look(GetEXPIndexInfo, CTableExp, ETT_EXP)                                                     \
    look(GetEffectInfo, EffectInfo, ETT_EFFECT)                                                   \
    look(GetDungeonInfo, CDungeonInfo, ETT_DUNGEON)                                               \
    look(GetRewardInfoByIndex, RewardInfo, ETT_REWARD)                                            \
    look(GetCompoundInfo, CCompoundInfo, ETT_COMPOUND)                                            \
    look(GetEquipForceNeed, CEquipForceNeed, EIT_EQUIPFORCENEED)                                  \
    look(GetCapsuleById, CCapsule, EIT_CAPSULE)                                                   \
    look(GetSystemFlowTipsInfo, CSystemFlowTips, ETT_SYSTEMFLOWTIPS)                              \
    look(GetPanelNameByKey, CPanelNameInfo, ETT_PANELNAME)                                        \
    look(GetBuffInfoById, CBuffInfo, ETT_BUFFINFO)                                                \
    look(GetAcachieveData, CAcachieve, EIT_ACACHIEVE)                                             \
    look(GetJackarooInfo, CJackaroo, EIT_JACKAROO)                                                \
    look(GetGuideTittleInfo, CGuideTittle, EIT_GUIDETITTLE)                                       \
    look(GetPlotInfoByIndex, CPlotInfo, EIT_CONVERSATION)                                         \
    look(GetRandomNameData, CRandomName, EIT_RANDOMNAME)                                          \
    look(GetMoveCameraDataInfo, CMoveDateInfo, EIT_MOVECAMERADATA)                                \
    look(GetGemHoleByIndex, CGemHole, EIT_GEM_HOLE)                                               \
    look(GetGemEffectByIndex, CGemEffect, EIT_GEM_EFFECT)                                         \
    look(GetShapeshiftingInfoByIndex, CShapeshiftingInfo, EIT_SHAPE_SHIFTING)                     \
    look(GetCreatePanelParaByID, CCreatePanelPara, EIT_CREATE_PANEL_PARA)                         \
    look(GetEquipMakeDataByID, CequipMake, EIT_EQUIP_MAKE)                                        \
    look(GetFilmTriggerByID, CFilmtriggerInfo, EIT_FILM_TRIGGER)                                  \
    look(GetFilmDataByID, CFilmdataInfo, EIT_FILM_DATA)                                           \
    look(GetFilmChangeByID, CFilmresChange, EIT_FILM_CHANGE)                                      \
    look(GetUI3dresInfo, CUI3dResInfo, ETT_UI3D_RES)                                              \
    look(GetCenchatHoleInfo, CEnchantHole, ETT_ENCHANT_HOLE)                                      \
    look(GetCenchantLevelInfo, CEnchantLevel, ETT_ENCHANT_LEVEL)                                  \
    look(GetCenchantNeedInfo, CEnchantNeed, ETT_ENCHANT_NEED)                                     \
    look(GetEquipForceEffectInfo, CTableEquipForceEffect, ETT_EQUIP_FORCE_EFFECT)                 \
    look(GetCreditDataInfo, CCredit, ETT_CREDIT)                                                  \
    look(GetBagCost, CbagCost, ETT_BAG_COST)                                                      \
    look(GetTalentTypeByID, CTalentType, ETT_TALENT_TYPE)                                         \
    look(GetTalentLevelByID, CTalentLevel, ETT_TALENT_LEVEL)                                      \
    look(GetTalentSkillByID, CTalentSkill, ETT_TALENT_SKILL)                                      \
    look(GetActiveRewardsInfoByIndex, CRewardLivenessInfo, EIT_ACTIVE_INFO)                       \
    look(GetRewardLogin, CRewardLogin, ETT_REWARD_LOGIN)                                          \
    look(GetDailyNecessaryInfoByIndex, CDailyNecessaryInfo, EIT_DAILY_NECESSARY_INFO)             \
    look(GetRewardLv, CRewardLv, ETT_REWARD_LV)                                                   \
    look(GetRewardOl, CRewardOl, ETT_REWARD_OL)                                                   \
    look(GetActivityListDataInfo, CActivityInfo, ETT_ACTIVITY_LIST)                               \
    look(GetActivityCoinAndExpDice, CActivityCoinAndExpDice, ETT_ACTIVITY_COINANDEXPDICE)         \
    look(GetCFaceInfo, CFace, ETT_FACE)                                                           \
    look(GetGuildInfoByIndex, CGuildInfo, ETT_GUILD_INFO)                                         \
    look(GetProfessionRewardInfo, CDropDispose, ETT_CDROPDISPOSE)                                 \
    look(GetResolveBackInfo, CEquipResolveBack, ETT_RESOLVE_BACK)                                 \
    look(GetDangerousSceneDataInfo, CDangerousSceneData, ETT_DANGERSCENEDATA)                     \
    look(GetMissionRandomInfo, CMission_Random, ETT_MISSION_RANDOM)                               \
    look(GetActivityEndlessFBDice, CActivityEndlessFB, ETT_ACTIVITY_ENDLESSFB)                    \
    look(GetDropPointInfo, CDropPointInfo, ETT_ITEM_GETWAY)                                       \
    look(GetFilmResByID, CFilmres, ETT_FILMRES)                                                   \
    look(GetTeamRoomInfo, CTeamRoom, ETT_TEAMROOM)                                                \
    look(GetActivityWeeklyDate, CActivityWeekly, ETT_ACTIVITY_WEEKLY)                             \
    look(GetActivityGeneralInfo, CActivityGeneralInfo, ETT_ACTIVITY_GENERAL)                      \
    look(GetAidateInfo, CAidate, ETT_AIDATE)                                                      \
    look(GetRankDateInfo, CTableRankInfo, ETT_Rank)                                               \
    look(GetMountsInfo, CMounts, ETT_MOUNTS)                                                      \
    look(GetMountsAttrInfo, CMountsAttr, ETT_MOUNT_ATTR)                                          \
    look(GetMountsFosterInfo, CMountsFoster, ETT_MOUNT_FOSTER)                                    \
    look(GetGuildDonationInfo, CGuildDonation, ETT_GUILD_DONATION)                                \
    look(GetFriendlinessInfo, CFriendliness, ETT_FRIENDLINESS)                                    \
    look(GetGuildBuildingInfo, CGuildBuilding, ETT_GUILD_BUILDING)                                \
    look(GetGuildBuildingTxtInfo, CGuildBuildingTxt, ETT_GUILD_BUILDING_TXT)                      \
    look(GetGuildSkillInfo, CGuildSkill, ETT_GUILD_SKILL)                                         \
    look(GetGuildSkillLevelInfo, CGuildSkillLevel, ETT_GUILD_SKILL_LEVEL)                         \
    look(GetEqupipSuitInfoById, CEquipSuit, ETT_EQUIPSUIT)                                        \
    look(GetActivityWeightInfo, CActivityWeightInfo, ETT_ACTIVITY_WEIGHT)                         \
    look(GetEquipRandAttr, CEquipRandAttr, ETT_EQUIP_RAND_EFF)                                    \
    look(GetRewardShowInfo, CRewardShowInfo, ETT_REWARDSHOW)                                      \
    look(GetFashion, CFashion, ETT_FASHION)                                                       \
    look(GetLifeSkill, CLifeSkills, ETT_LIFESKILL)                                                \
    look(GetPlaneInfo, CPlane, ETT_PLANE)                                                         \
    look(GetGuildRewardInfo, CGuildRewardInfo, ETT_GUILD_REWARD)                                  \
    look(GetSystemOpenInfo, CSystemOpenInfo, ETT_SYSTEMOPEN)                                      \
    look(GetUnionWineBossIndex, CUnionWineBoss, ETT_UNIONWINEBOSS)                                \
    look(GetGMCommandIndex, CGMCommand, ETT_GMCOMMAND)                                            \
    look(GetPetMainInfo, CPetMain, ETT_PET_MAIN)                                                  \
    look(GetPetIntimateInfo, CPetIntimate, ETT_PET_INTIMATE)                                      \
    look(GetPetAttrInfo, CPetAttr, ETT_PET_ATTR)                                                  \
    look(GetPetCaptureInfo, CPetCapture, ETT_PET_CAPTURE)                                         \
    look(GetActivityWarInfoIndex, CActivityWar, ETT_ACTIVITY_WAR)                                 \
    look(GetSystemTrailerInfoByIndex, CSystemTrailer, ETT_SYSTEM_TRAILER)                         \
    look(GetTitleInfo, CTitleInfo, ETT_TITLE)                                                     \
    look(GetActivityWarWeaponInfoIndex, CCorpsbattlestore, ETT_CORPS_BATTLE_STORE)                \
    look(GetCreatRoleInfo, CCreatRoleInfo, ETT_CREAT_ROLE)                                        \
    look(GetBattleFieldInfo, CBattleField, ETT_BATTLEFIELD)                                       \
    look(GetAllExplainInfoByIndex, CSystemExplainInfo, ETT_SYSTEMEXPAIN)                          \
    look(GetPKSystemByIndex, CPKSystemInfo, ETT_PKSYSTEM)                                         \
    look(GetPetStarQualityInfo, CPetStarQuality, ETT_PET_STAR_QUALITY)                            \
    look(GetPetStarUpInfo, CPetStarUp, ETT_PET_STAR_UP)                                           \
    look(GetPetCombineInfo, CPetCombine, ETT_PET_COMBINE)                                         \
    look(GetArtifactInfo, CArtifact, ETT_ARTIFACT)                                                \
    look(GetArtifactFragmentInfo, CArtifactFragment, ETT_ARTIFACT_FRAGMENT)                       \
    look(GetArtifactFragmentLevelUpInfo, CArtifactFragmentLevelup, ETT_ARTIFACT_FRAGMENT_LEVELUP) \
    look(GetArtifactLevelUpInfo, CArtifactLevelup, ETT_ARTIFACT_LEVELUP)                          \
    look(GetCampSealInfo, CCampSeal, ETT_CAMP_SEAL)                                               \
    look(GetResourcesBackInfo, CResourcesBack, ETT_RESOURCES_BACK)                                \
    look(GetArenaRewardInfo, CArenaReward, ETT_ARENA_REWARD)                                      \
    look(GetActivityGodInfo, CActivityGod, ETT_ACTIVITY_GOD)                                      \
    look(GetActivityJewelInfo, CActivityJewel, ETT_ACTIVITY_JEWEL)

// The same without the report.
#define QUIET_LOOKUPS(look)                                                      \
    look(GetTradableInfo, CTradable, ETT_NOTBIND_MATCH_BIND)                     \
    look(GetUnionConvoyInfo, CUnionConvoy, ETT_UNION_CONVOY)                     \
    look(GetStrongerByIndex, CStronger, ETT_STRONGER)                            \
    look(GetStrongerActivityByIndex, CStrongerActivity, ETT_STRONGER_ACTIVITY)   \
    look(GetStrongerDivisionByIndex, CStrongerDivision, ETT_STRONGER_DIVISION)   \
    look(GetPushInfo, CPushInfo, ETT_PUSH)                                       \
    look(GetHonorMainByIndex, CHonorMain, ETT_HONOR_MAIN)                        \
    look(GetHonorShowByIndex, CHonorShow, ETT_HONOR_SHOW)                        \
    look(GetHonorShownByIndex, CHonorType, ETT_HONOR_TYPE)                       \
    look(GetBorderTaskTypeByIndex, CCampbordertasktype, ETT_CAMP_BORDERTASKTYPE) \
    look(GetBorderTaskByIndex, CCampbordertask, ETT_CAMP_BORDERTASK)             \
    look(GetCampDonatioByIndex, CCampDonation, ETT_CAMP_DONATION)                \
    look(GetCampLvByIndex, CCampLv, ETT_CAMP_LV)                                 \
    look(GetLimitTimeActByIndex, CLimitRankAward, ETT_LIMIT_TIME)                \
    look(GetGodShapeShiftsByIndex, CGenieData, ETT_TABLE_GENDATA)

// All records in the order of their table.
#define LIST_LOOKUPS(look)                                                                          \
    look(GetPartnerInfos, RoleDateInfo, ETT_ROLE_DATE)                                              \
    look(GetAllSkillMainInfo, SSkillMain, ETT_SKILL_MAIN)                                           \
    look(GetAllExpInfo, CTableExp, ETT_EXP)                                                         \
    look(GetAllDungeonInfo, CDungeonInfo, ETT_DUNGEON)                                              \
    look(GetCapsuleInfo, CCapsule, EIT_CAPSULE)                                                     \
    look(GetAllAchieveData, CAcachieve, EIT_ACACHIEVE)                                              \
    look(GetHardeCodeInfo, CHardcode, EIT_HARDCODE)                                                 \
    look(GetAllUI3dresInfo, CUI3dResInfo, ETT_UI3D_RES)                                             \
    look(GetCreditDataInfos, CCredit, ETT_CREDIT)                                                   \
    look(GetAllTalentTypeInfo, CTalentType, ETT_TALENT_TYPE)                                        \
    look(GetAllActivityLivenessInfo, CRewardLivenessInfo, EIT_ACTIVE_INFO)                          \
    look(GetAllDailyNecessaryInfo, CDailyNecessaryInfo, EIT_DAILY_NECESSARY_INFO)                   \
    look(GetRewardLvData, CRewardLv, ETT_REWARD_LV)                                                 \
    look(GeActivityListData, CActivityInfo, ETT_ACTIVITY_LIST)                                      \
    look(GetAllChatFaceInfo, CFace, ETT_FACE)                                                       \
    look(GetAllGuildInfo, CGuildInfo, ETT_GUILD_INFO)                                               \
    look(GetAllRedHintTable, CRedhint, ETT_REDHINT)                                                 \
    look(GetProfessionRewardInfos, CDropDispose, ETT_CDROPDISPOSE)                                  \
    look(GetResolveBackInfos, CEquipResolveBack, ETT_RESOLVE_BACK)                                  \
    look(GetIndividuationInfo, CIndividuationInfo, ETT_INDIVIDUATION)                               \
    look(GetWorldBossInfo, CWorldBossInfo, ETT_WORLD_BOSS)                                          \
    look(GetMissionRandomInfos, CMission_Random, ETT_MISSION_RANDOM)                                \
    look(GetActivityEndlessFBDices, CActivityEndlessFB, ETT_ACTIVITY_ENDLESSFB)                     \
    look(GetAllTeamRoomInfo, CTeamRoom, ETT_TEAMROOM)                                               \
    look(GetAllActivityWeeklyInfo, CActivityWeekly, ETT_ACTIVITY_WEEKLY)                            \
    look(GetRankDataInfos, CTableRankInfo, ETT_Rank)                                                \
    look(GetAllMountsInfo, CMounts, ETT_MOUNTS)                                                     \
    look(GetAllGuildDonationInfo, CGuildDonation, ETT_GUILD_DONATION)                               \
    look(GetAllFriendlinessInfo, CFriendliness, ETT_FRIENDLINESS)                                   \
    look(GetAllGuildBuildingInfo, CGuildBuilding, ETT_GUILD_BUILDING)                               \
    look(GetAllGuildSkillInfo, CGuildSkill, ETT_GUILD_SKILL)                                        \
    look(GetAllGuildSkillLevelInfo, CGuildSkillLevel, ETT_GUILD_SKILL_LEVEL)                        \
    look(GetAllRewardAchieveInfo, CRewardAchieve, ETT_REWARD_ACHIEVE)                               \
    look(GetEqupipSuitList, CEquipSuit, ETT_EQUIPSUIT)                                              \
    look(GetAllActivityWeightInfo, CActivityWeightInfo, ETT_ACTIVITY_WEIGHT)                        \
    look(GetAllLosePromptInfo, CLosePromptInfo, ETT_LOSE_PROMPT)                                    \
    look(GetAllShopInfo, CShop, ETT_SHOP)                                                           \
    look(GetAllShopItem1Info, CShopItem1, ETT_SHOP_ITEM_1)                                          \
    look(GetAllShopItem2Info, CShopItem2, ETT_SHOP_ITEM_2)                                          \
    look(GetAllShopItem3Info, CShopItem3, ETT_SHOP_ITEM_3)                                          \
    look(GetAllShopItem4Info, CShopItem4, ETT_SHOP_ITEM_4)                                          \
    look(GetAllShopItem5Info, CShopItem5, ETT_SHOP_ITEM_5)                                          \
    look(GetAllShopItem6Info, CShopItem6, ETT_SHOP_ITEM_6)                                          \
    look(GetAllShopItem7Info, CShopItem7, ETT_SHOP_ITEM_7)                                          \
    look(GetAllShopItem8Info, CShopItem8, ETT_SHOP_ITEM_8)                                          \
    look(GetAllShopItem9Info, CShopItem9, ETT_SHOP_ITEM_9)                                          \
    look(GetAllShopItem10Info, CShopItem10, ETT_SHOP_ITEM_10)                                       \
    look(GetAllMagicForgeInfo, CMagicForge, ETT_MAGICFORGE)                                         \
    look(GetAllUnionWineBossInfo, CUnionWineBoss, ETT_UNIONWINEBOSS)                                \
    look(GetAllGMCommandInfo, CGMCommand, ETT_GMCOMMAND)                                            \
    look(GetAllPetCaptureInfo, CPetCapture, ETT_PET_CAPTURE)                                        \
    look(GetAllActivityWarInfo, CActivityWar, ETT_ACTIVITY_WAR)                                     \
    look(GetAllPetIntroductionInfo, CPetIntroduction, ETT_PET_INTRO)                                \
    look(GetAllPetLearnSkillInfo, CPetLearnSkill, ETT_PET_LEARNSKILL)                               \
    look(GetAllSystemTrailerInfo, CSystemTrailer, ETT_SYSTEM_TRAILER)                               \
    look(GetAllTitleInfo, CTitleInfo, ETT_TITLE)                                                    \
    look(GetAllActivityWarWeaponInfo, CCorpsbattlestore, ETT_CORPS_BATTLE_STORE)                    \
    look(GetAllUnionConvoyInfo, CUnionConvoy, ETT_UNION_CONVOY)                                     \
    look(GetAllCreatRoleInfo, CCreatRoleInfo, ETT_CREAT_ROLE)                                       \
    look(GetAllBattleFieldSeasonRewardInfo, CBattleFieldSeasonReward, ETT_BATTLEFIELD_SEASONREWARD) \
    look(GetMonthCards, CMonthCard, ETT_MONTHCARD)                                                  \
    look(GetAllExplainInfo, CSystemExplainInfo, ETT_SYSTEMEXPAIN)                                   \
    look(GetPKSystemInfo, CPKSystemInfo, ETT_PKSYSTEM)                                              \
    look(GetStrongerInfo, CStronger, ETT_STRONGER)                                                  \
    look(GetStrongerActivityInfo, CStrongerActivity, ETT_STRONGER_ACTIVITY)                         \
    look(GetStrongerDivisionInfo, CStrongerDivision, ETT_STRONGER_DIVISION)                         \
    look(GetAllCPushInfo, CPushInfo, ETT_PUSH)                                                      \
    look(GetAllGrowFund1Info, CGrowfund1, ETT_GROW_FUND_1)                                          \
    look(GetAllGrowFund2Info, CGrowfund2, ETT_GROW_FUND_2)                                          \
    look(GetHonorMainInfo, CHonorMain, ETT_HONOR_MAIN)                                              \
    look(GetHonorShowInfo, CHonorShow, ETT_HONOR_SHOW)                                              \
    look(GetHonorTypeInfo, CHonorType, ETT_HONOR_TYPE)                                              \
    look(GetAllArtifactInfo, CArtifact, ETT_ARTIFACT)                                               \
    look(GetBorderTaskTypeInfo, CCampbordertasktype, ETT_CAMP_BORDERTASKTYPE)                       \
    look(GetBorderTaskInfo, CCampbordertask, ETT_CAMP_BORDERTASK)                                   \
    look(GetCampDonatioInfo, CCampDonation, ETT_CAMP_DONATION)                                      \
    look(GetCampLvInfo, CCampLv, ETT_CAMP_LV)                                                       \
    look(GetLimitTimeActInfo, CLimitRankAward, ETT_LIMIT_TIME)                                      \
    look(GetArenaRewards, CArenaReward, ETT_ARENA_REWARD)                                           \
    look(GetAllGodShapeShifts, CGenieData, ETT_TABLE_GENDATA)                                       \
    look(GetActivityGodInfos, CActivityGod, ETT_ACTIVITY_GOD)                                       \
    look(GetActivityJewelInfos, CActivityJewel, ETT_ACTIVITY_JEWEL)

// One cell by key and column; nil when the table has no such row or column. A missing row is reported.
#define CELL_LOOKUPS(look)                                      \
    look(GetValueInRewardInfo, ETT_REWARD)                      \
    look(GetValueInGemNeedInfo, ETT_GEM_NEED)                   \
    look(GetValueInCenchatLevelInfo, ETT_ENCHANT_LEVEL)         \
    look(GetValueInCenchatNeedInfo, ETT_ENCHANT_NEED)           \
    look(GetValueInCoinAndExpDice, ETT_ACTIVITY_COINANDEXPDICE) \
    look(GetValueInEquipSuitInfo, ETT_EQUIPSUIT)                \
    look(GetValueInPetIntimateInfo, ETT_PET_INTIMATE)           \
    look(GetValueInPetQualityInfo, ETT_PET_QUALITY)             \
    look(GetValueInPetSkillInfo, ETT_PET_SKILL)                 \
    look(GetValueInPetStarQualityInfo, ETT_PET_STAR_QUALITY)    \
    look(GetValueInPetStarUpInfo, ETT_PET_STAR_UP)              \
    look(GetValueInPetCombineInfo, ETT_PET_COMBINE)             \
    look(GetValueInArtifactInfo, ETT_ARTIFACT)                  \
    look(GetValueInArtifactFragmentInfo, ETT_ARTIFACT_FRAGMENT) \
    look(GetValueInCampSealInfo, ETT_CAMP_SEAL)

// clang-format on
