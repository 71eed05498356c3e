/*
 * Chooses one boss and remembers it, even a null result, until alreadySetBossInfo is set back to
 * false.
 */
#include "features/danger_scene_boss_manager.h"

#include <utility>

std::shared_ptr<CDangerSceneBossManager::DangerBossInfo> CDangerSceneBossManager::GetBossInfo() {
    if (std::exchange(alreadySetBossInfo, true)) return curBossInfo;
    // Pairs compare the living flag first: a living boss 3 beats a dead boss 9.
    auto rank = [](const DangerBossInfo& boss) { return std::pair(boss.aliveType == 1, boss.excelID); };
    curBossInfo = nullptr;
    for (const auto& [id, boss] : m_AllDangerBossInfoDic) {
        if (boss && (!curBossInfo || rank(*boss) > rank(*curBossInfo))) curBossInfo = boss;
    }
    return curBossInfo;
}
