#include "world/safe_zone_manager.h"

#include "actors/agent.h"
#include "core/ioo.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/area_info.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

namespace {

// Bits of the types of areas and maps.
constexpr int SafeArea = 64, LockMode = 16;

}  // namespace

CSafeZoneManager::CSafeZoneManager(const engine::Ref<Agent>& actor) : m_CurrentAgent(actor) {
    m_iTipSafeZone = Constant<int>(CTableDefine::TypeSafeZoneNoAttack);
    m_isInTipID = Constant<int>(CTableDefine::TypeSafeZoneIn);
    m_isOutTipID = Constant<int>(CTableDefine::TypeSafeZoneOut);
    InitAllAreaInfo();
    if (auto scene = Ioo::SceneManager()) m_sceneID = scene->SceneID;
}

void CSafeZoneManager::InitAllAreaInfo() {
    if (m_areaInfoDic.empty()) m_areaInfoDic = Rows<AreaInfo>();
    if (!m_sceneAreaDic.empty()) return;
    for (const auto& [id, area] : m_areaInfoDic) m_sceneAreaDic[area->SceneId].push_back(area);
}

bool CSafeZoneManager::GetSafeState(bool bState) const {
    if (bState && m_bInSafeState) ShowTip(m_iTipSafeZone);
    return m_bInSafeState;
}

bool CSafeZoneManager::UpdateZoneState() {
    const auto* areas = m_sceneAreaDic.TryGet(m_sceneID);
    if (!areas || !m_CurrentAgent) return false;
    bool isMainPlayer = m_CurrentAgent->SelfMainPlayer;
    for (size_t i = 0; i < areas->size() && !m_showStateIn; ++i) {
        const AreaInfo& area = *(*areas)[i];
        if (!(area.Type & SafeArea) || !IsInside(area)) continue;
        m_bInSafeState = m_showStateIn = true;
        m_iCurrentSceneIndex = i;
        if (isMainPlayer) ShowTip(m_isInTipID);
        return true;
    }
    if (!isMainPlayer || m_iCurrentSceneIndex >= areas->size() || IsInside(*(*areas)[m_iCurrentSceneIndex]))
        return false;
    m_bInSafeState = false;
    if (m_showStateIn) ShowTip(m_isOutTipID);
    m_showStateIn = false;
    return false;
}

bool CSafeZoneManager::IsInside(const AreaInfo& area) const {
    engine::Vector3 place = m_CurrentAgent->Position();
    return place.x >= area.DownLeftX && place.x <= area.TopRightX && place.z >= area.DownLeftZ &&
           place.z <= area.TopRightZ;
}

void CSafeZoneManager::ShowTip(int id) const {
    LuaScriptMgr::Instance().CallLuaFunction("ShowSystemFlowTips", {id});
}

void CSafeZoneManager::GetMapType(uint16_t type) const {
    if (auto scene = Ioo::SceneManager()) scene->UserInfo()->IsLockMode = (type & LockMode) != 0;
}

void CSafeZoneManager::ClearData() {
    m_areaInfoDic.Clear();
    m_sceneAreaDic.Clear();
}
