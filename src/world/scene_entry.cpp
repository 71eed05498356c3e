// How the client goes from scene to scene, and how the objects of a scene come into it.
#include "actors/slow_motion.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/base/ref.h"
#include "engine/objects/app.h"
#include "net/byte_buffer.h"
#include "story/films/movie_plot_manager.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "ui/load_prompt_manager.h"
#include "ui/panel_manager.h"
#include "world/creation/creation_records.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/creation/pool_manage.h"
#include "world/creation/scene_resource_load.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

void CSceneManager::LoadScene(int16_t scenceId, int16_t scenceServerLogicId, int activityId) {
    Logger::Log(engine::Format("LoadScene:::scenceId:::{0}:::scenceServerLogicId::{1}::::activityId::::{2}", scenceId,
                               scenceServerLogicId, activityId));
    if (isAlreadyInGame && !m_IsInGame) {
        Logger::Log(
            engine::Format("LoadScene::::isAlreadyInGame == true && isInGame == false:::scenceId:::{0}:::"
                           "scenceServerLogicId::{1}::m_bCurrentSceneWaitMainPlayerFinish::{2}::::"
                           "activityId::::{3}",
                           scenceId, scenceServerLogicId, CurrentSceneWaitMainPlayerFinish, activityId));
        if (!CurrentSceneWaitMainPlayerFinish) {
            NextScenceId = scenceId;
            NextSceneServerLogicId = scenceServerLogicId;
            NextActivityId = activityId;
            return;
        }
        CurrentSceneWaitMainPlayerFinish = false;
    }
    // A parked change of scene is older than this order.
    NextScenceId = NextSceneServerLogicId = -1;
    NextActivityId = -1;
    m_SceneResLoad->ClearLoadProgressEvent();
    EndSlowMotion();

    LastSceneID = SceneID;
    SceneID = scenceId;
    ScenceServerLogicId = scenceServerLogicId;
    ActivityID = activityId;
    MapInfo = Row<::MapInfo>(SceneID);
    if (MapInfo) SceneType = EMapType(MapInfo->Category);
    if (scenceId < 0) return Logger::Log("config.txt Lua配置文件中没有找到对应的场景");

    SetIsInGame(false);
    m_UserInfo->GetMoviePlotManager->PutOff();
    if (m_PanelMng) m_PanelMng->DisablePanel(ENUM_PANEL_WAITDONE, -1, true);
    m_UserInfo->LoadPromptManager->InitUI(*m_UserInfo);
    PoolMng->m_fCurrentPoolLeaveTime = PoolMng->m_fClearPoolTime;
}

void CSceneManager::LoadNextScene() {
    LoadScene(NextScenceId, NextSceneServerLogicId, NextActivityId);
}

bool CSceneManager::CreateSceneObj(const std::shared_ptr<ByteBuffer>& body) {
    ByteBuffer& buffer = engine::Need(body);
    buffer.Postion = 0;
    buffer.ReadByte();
    buffer.ReadByte();
    auto kind = BrObjType(buffer.ReadByte());
    auto secondType = MonsterSecondType(buffer.ReadByte());
    buffer.ReadByte();
    buffer.ReadUInt();

    std::shared_ptr<CBaseInitDataBase> record;
    switch (kind) {
        case BrObjType::CtMonster:
        case BrObjType::CtNumen:
        case BrObjType::Ct_CAMION: {
            auto monster = std::make_shared<CMonsterInitData>();
            monster->Serialize(buffer);
            monster->m_secondType = secondType;
            record = monster;
            break;
        }
        case BrObjType::CtPlayer: {
            auto player = std::make_shared<CSloderInitInfo>();
            player->Serialize(buffer);
            record = player;
            break;
        }
        case BrObjType::CtNpc: {
            auto npc = std::make_shared<CFuncNPCInitData>();
            npc->SerializeNPC(buffer);
            record = npc;
            break;
        }
        case BrObjType::Ct_ITEMBOX: {
            auto box = std::make_shared<CItemBoxInitData>();
            box->m_secondType = secondType;
            box->Serialize(buffer);
            record = box;
            break;
        }
        case BrObjType::Ct_MonsterDoor: {
            auto door = std::make_shared<CMachineDoorInitData>();
            door->Serialize(buffer);
            door->m_secondType = secondType;
            record = door;
            break;
        }
        case BrObjType::CtItem: {
            auto item = std::make_shared<CItemObjInitData>();
            item->Serialize(buffer);
            // Only the player's own drops are shown.
            if (item->m_dwPlayerGlobleID != int64_t(m_UserInfo->RoleAttribute->GlobalDBID)) return true;
            record = item;
            break;
        }
        default:
            return true;
    }
    CreateBrObjectManager->CreateBrObject(kind, record);
    return true;
}
