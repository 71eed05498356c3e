#include "tables/records/mounts.h"

#include "core/logger.h"

namespace {

// An unknown set of animations counts as the first one.
int KindOf(const int (&kinds)[3], int set, const char* caller) {
    if (set >= CMounts::EAnimationName::TypeAnimationName_1 && set <= CMounts::EAnimationName::TypeAnimationName_3) {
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
    return KindOf({1257, 1260, 1261}, AnimationName, "GetWalkName");
}
