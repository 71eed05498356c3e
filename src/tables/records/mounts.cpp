/*
 * Chooses the rider's animations by the mount's set number, and the mount's model by the rider's
 * profession. Bad data falls back to the first set or to Modelres.
 */
#include "tables/records/mounts.h"

#include "actors/agent_player.h"
#include "core/logger.h"
#include "engine/base/text.h"
#include "tables/records/role_date_info.h"
#include "world/role_attribute.h"

namespace {

// An unknown set of animations counts as the first one.
int KindOf(const int (&kinds)[3], int set, const char* caller) {
    if (set >= CMounts::EAnimationName::TypeAnimationName_1 && set <= CMounts::EAnimationName::TypeAnimationName_3) {
        // Sets count from 1 and the array from 0, so set 2 reads kinds[1].
        return kinds[set - 1];
    }
    Logger::LogError(fmt::format("{}::ERROR::AnimationName is ::{}", caller, set));
    return kinds[0];
}

}  // namespace

int CMounts::GetStandName() const {
    return KindOf({1256, 1258, 1259}, AnimationName, "GetStandName");
}

int CMounts::GetWalkName() const {
    // Keep the order of GetStandName: set 2 stands with 1258 and walks with 1260.
    return KindOf({1257, 1260, 1261}, AnimationName, "GetWalkName");
}

int CMounts::GetFinalModelID(const engine::Ref<Agent>& agent) const {
    auto* player = CondiType == MountCondiType::TypeProLoli ? dynamic_cast<AgentPlayer*>(agent.get()) : nullptr;
    if (!player || !player->RoleAttribute || player->RoleAttribute->ProID != RoleDateInfo::LOLI) return Modelres;
    // Text that does not parse as a number gives Modelres.
    return engine::TryParse<int>(CondiParam).value_or(Modelres);
}
