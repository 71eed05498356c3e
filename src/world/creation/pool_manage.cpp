/*
 * Sets up eight instance pools and clears them out from time to time. UpdateReleasePool counts a
 * timer down frame by frame and, when it runs out, sweeps the pools and starts the next period.
 * Startup subscribes InitTime to the end of the table load, and InitTime then replaces the default
 * period. Shutdown destroys what the pools hold.
 */
#include "world/creation/pool_manage.h"

#include "core/ioo.h"
#include "engine/assets/asset_store.h"
#include "features/player_setting_manager.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

// The folder is appended as it stands: Npc/ becomes AllPrefabs/Npc/, and the empty one of Plot
// leaves AllPrefabs/ itself.
static CPoolManage::Pool MakePool(const char* name, LOAD_RESOURCES_TYPE type, const char* folder) {
    return std::make_shared<CNewSpawnPool>(name, type, std::string("AllPrefabs/") + folder);
}

CPoolManage::CPoolManage()
    : UI(MakePool("UI", RESOURCES_TYPE_PANELNAME, "UI/")),
      Particle(MakePool("Particle", RESOURCES_TYPE_EFFECTS, "Effect/")),
      Bullet(MakePool("Bullet", RESOURCES_TYPE_BULLET, "Other/Bullet/")),
      Npc(MakePool("Npc", RESOURCES_TYPE_NPC, "Npc/")),
      Player(MakePool("Player", RESOURCES_TYPE_PLAYER, "Npc/")),
      SpdItem(MakePool("SpdItem", RESOURCES_TYPE_ITEM, "Item/")),
      Plot(MakePool("Plot", RESOURCES_TYPE_PLOT, "")),
      MapEffect(MakePool("MapEffect", RESOURCES_TYPE_EFFECTS, "MapPrefabs/MapEffect/")) {}

void CPoolManage::Startup() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CPoolManage::InitTime};
}

void CPoolManage::InitTime() {
    m_fClearPoolTime = Constant<float>(CTableDefine::TypeClearPoolTimeAndroid);
    // A period of 1 or less would sweep at least once a second, so it falls back to 60 seconds.
    if (m_fClearPoolTime <= 1) m_fClearPoolTime = 60;
}

void CPoolManage::UpdateReleasePool(bool bIsComeIn) {
    // The timer starts at 0, so the first frame that takes any time already sweeps.
    m_fCurrentPoolLeaveTime -= engine::App::Get().Clock.Delta();
    if (m_fCurrentPoolLeaveTime >= 0) return;
    m_fCurrentPoolLeaveTime = m_fClearPoolTime;
    for (const Pool& pool : {UI, Particle, Bullet, Npc, Player, SpdItem, Plot, MapEffect}) pool->ForgetDestroyed();
    if (!bIsComeIn) return;
    if (PlayerSetting()->IsClearResource()) {
        // UI and Plot keep their idle instances here, though both take part in ForgetDestroyed
        // above.
        for (const Pool& pool : {Particle, Bullet, Npc, Player, SpdItem, MapEffect}) pool->ClearReleaseObject();
    }
    // Needed on devices with much memory, too: each player who is destroyed leaves a merged mesh behind, and a scene
    // may last for hours.
    engine::UnloadUnusedAssets();
}

void CPoolManage::Shutdown(bool bWholeResouce) {
    for (const Pool& pool : {Particle, Bullet, Npc, Player, SpdItem, Plot, MapEffect}) pool->Destroy(bWholeResouce);
    engine::UnloadUnusedAssets();
}

std::shared_ptr<CPlayerSettingManager> CPoolManage::PlayerSetting() {
    return Ioo::User()->PlayerSettingManager;
}
