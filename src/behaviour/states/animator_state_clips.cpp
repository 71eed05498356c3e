// Which clip a state plays, and for how long.
#include "actors/agent.h"
#include "behaviour/states/animator_state.h"
#include "core/logger.h"
#include "models/animation/animator_manage.h"
#include "models/ride_mount_manager.h"
#include "tables/find.h"
#include "tables/records/mounts.h"
#include "tables/records/table_define.h"

using EAnimationType = CAnimatorState::EAnimationType;

namespace {

// The play times of an actor without clips, and of one that plays none yet.
constexpr float TimeWithoutClips = -1;
constexpr float TimeWithoutTransition = 3.5f;

// The row of the table of constants that holds the clip's name; 0 for none.
int RowOfClip(EAnimationType type) {
    using enum CAnimatorState::EAnimationTypeScope::EAnimationType;
    static constexpr std::pair<int, int> rows[] = {
        {TypeIdle_1, 1001},
        {TypeIdle_2, 1002},
        {TypeRun_1, 1003},
        {TypeRun_2, 1032},
        {TypeHit, 1004},
        {TypeDeath, 1005},
        {TypeFly, 1007},
        {TypeFly01, 1203},
        {TypeFly02, 1204},
        {TypeFly03, 1205},
        {TypeFlyIdle01, 1206},
        {TypeCollect_1, 1013},
        {TypeCollect_2, 1014},
        {TypeCollect_3, 1015},
        {TypeBorn, 1026},
        {TypeFastMove, 1030},
        {TypeAttackHitStraight_Left, 1111},
        {TypeAttackHitStraight_Middle, 1110},
        {TypeAttackHitStraight_Right, 1112},
        {TypeAttackHitRetreat_Left, 1111},
        {TypeAttackHitRetreat_Middle, 1110},
        {TypeAttackHitRetreat_Right, 1112},
        {TypeAttackHitFlight_1, 1113},
        {TypeAttackHitFlight_2, 1114},
        {TypeAttackHitFlight_3, 1115},
        {TypeAttackHitFlySky_1, 1116},
        {TypeAttackHitFlySky_2, 1117},
        {TypeAttackHitFlySky_3, 1118},
        {TypeAttackHitFlySky_4, 1119},
        {TypeOpenDoor, 1201},
        {TypeCloseDoor, 1202},
        {TypePlayerWingOpen, 1130},
        {TypePlayerWingFly, 1204},
        {TypePlayerWingClose, 1131},
        {TypeRideFly_1, 1046},
        {TypeRideFly_2, 1047},
        {TypeRideFly_3, 1048},
        {TypePeaceRideIdle_2, 1270},
        {TypePeaceRideIdle_3, 1272},
        {TypePeaceRideRun_2, 1269},
        {TypePeaceRideRun_3, 1271},
    };
    for (auto [kind, row] : rows)
        if (kind == type) return row;
    bool isOwnRow = (type >= TypeFly_01_1 && type <= TypeWingFly) || (type >= TypeStand_1 && type <= TypeWalk) ||
                    (type >= TypeRelive && type <= TypePeaceRideRun_1);
    return isOwnRow ? type : 0;
}

}  // namespace

bool CAnimatorState::IsPeaceful() const {
    return !m_Agent->IsAttackState();
}

EAnimationType CAnimatorState::GetNewAnimationType(EAnimationType type) const {
    if (!IsPeaceful()) return type;
    if (type == EAnimationType::TypeIdle_1) return EAnimationType::TypePeaceIdle;
    if (type == EAnimationType::TypeRun_1) return EAnimationType::TypePeaceRun;
    if (type >= EAnimationType::TypeFly01 && type <= EAnimationType::TypeFlyIdle01)
        return EAnimationType(type - EAnimationType::TypeFly01 + EAnimationType::TypePeaceFly_1);
    return type;
}

MotionType CAnimatorState::UpdateCurrentMotionType(MotionType motion) const {
    if (!IsPeaceful()) return motion;
    if (motion == MotionType::TypeIdle) return MotionType::TypePeaceIdle;
    if (motion == MotionType::TypeRun_1) return MotionType::TypePeaceRun;
    if (motion >= MotionType::Fly01 && motion <= MotionType::FlyIdle01)
        return MotionType(motion - MotionType::Fly01 + MotionType::TypePeaceFly_1);
    return motion;
}

std::string CAnimatorState::GetAnimationName(EAnimationType type) const {
    auto row = RowIfAny<CTableDefine>(RowOfClip(GetNewAnimationType(type)));
    std::string name = row ? row->GetStrContent() : "";
    if (type == EAnimationType::TypeFly02 && Clips() && !HasClip(name))
        return GetAnimationName(EAnimationType::TypeRun_1);
    return name;
}

std::string CAnimatorState::GetIdleName() const {
    std::string idle = GetAnimationName(EAnimationType::TypeIdle_1);
    if (IsOnWings()) {
        std::string hovering = GetAnimationName(EAnimationType::TypeFlyIdle01);
        return HasClip(hovering) ? hovering : idle;
    }
    if (Attributes()->IsOnRide) {
        auto mount = m_Agent->RideMountManager->CurrentMounts;
        return GetAnimationName(mount ? EAnimationType(mount->GetStandName()) : EAnimationType::TypePeaceRideIdle_1);
    }
    if (std::string alert = GetAnimationName(EAnimationType::TypeIdle_2); HasClip(alert))
        return m_Agent->IsMonster() || m_Agent->IsNumen() ? alert : idle;
    if (!m_Agent->IsItemBox() && !m_Agent->IsDoor()) return idle;

    auto door = m_Agent->m_currentDoorState = Agent::EDoorStateType(Attributes()->MachineDoorState);
    if (door == Agent::EDoorStateType::Door_OpenType) return GetAnimationName(EAnimationType::TypeOpenDoor);
    if (door == Agent::EDoorStateType::Door_CloseType) return GetAnimationName(EAnimationType::TypeCloseDoor);
    return idle;
}

std::string CAnimatorState::GetBornName() const {
    std::string born = GetAnimationName(EAnimationType::TypeBorn);
    if (!HasClip(born) || !Attributes()->IsPlayBorn()) return GetIdleName();
    return Attributes()->IsChangeModelState() ? Attributes()->ChangeModelAction : born;
}

float CAnimatorState::GetAnimationPlayTime(const std::string& name, bool bState) const {
    auto clips = Clips();
    if (!clips) return TimeWithoutClips;
    auto transition = clips->GetAnimationTransitionDurationRatio(name);
    if (!transition) {
        Logger::Log("ERROR::::GetAnimationPlayTime::::::Agent:::name:::::" + m_Agent->Name() + ":::AnimName:::" + name);
        return TimeWithoutTransition;
    }
    return transition->GetAnimationLenth() * (bState ? 1 : transition->TransitionPlayRatio);
}

float CAnimatorState::GetAnimationPlayTime(EAnimationType type, bool bState) const {
    return GetAnimationPlayTime(GetAnimationName(type), bState);
}

bool CAnimatorState::CrossFade(const std::string& animationName, float fadeLength, float normalizedTime,
                               bool bMirror) const {
    if (auto clips = Clips()) {
        auto transition = clips->GetAnimationTransitionDurationRatio(animationName);
        if (!transition) return false;
        fadeLength = transition->TranstionBlendRatio;
    }
    return m_Agent->AnimManager->CrossFade(animationName, fadeLength, normalizedTime, bMirror);
}

void CAnimatorState::PlayClip(const std::string& name, float fadeLength, float normalizedTime) const {
    m_Agent->AnimManager->CrossFade(name, fadeLength, normalizedTime, true);
}

engine::Ref<CMotionManager> CAnimatorState::Clips() const {
    return m_Agent->AnimManager->MotionManager;
}

bool CAnimatorState::HasClip(const std::string& name) const {
    auto clips = Clips();
    return clips && clips->GetAnimationData(name);
}
