/*
 * Passes dungeon questions to the Lua scripts, and switches on automatic fighting where scene and
 * settings allow it.
 */
#include "features/dungeon_manager.h"

#include "core/ioo.h"
#include "features/player_setting_manager.h"
#include "scripting/lua_script_mgr.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

int CDungeonManager::GetDungeonIDByMapID(int mapID) const {
    auto results = CallLua("DungeonManager.GetDungeonIDByMapID", {mapID});
    // Only the first result counts.
    return results && !results->empty() ? results->front().ToInt() : -1;
}

void CDungeonManager::ClearData() {
    CallLua("DungeonManager.ClearData");
}

void CDungeonManager::CheckAutoFight() {
    auto scene = Ioo::SceneManager();
    // The scene is asked first, so outside a dungeon no script is called; a battlefield is ruled
    // out even inside one.
    if (!scene->IsInFuben() || AskLua("BattleFieldManager.IsInBattleFieldScene").ToBool()) return;
    if (AskLua("EatChickenManager.IsInEatChickenScene").ToBool()) return;
    if (m_PlayerSetting && m_PlayerSetting->IsAutoAttack() && scene->UserInfo()) scene->UserInfo()->AutoFightOn();
}
