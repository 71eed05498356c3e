/*
 * Sets up the movement, camp, level and state fields of an actor's attributes and derives figures
 * from what is stored there: full health, the PK mode and the progress within a level. Reset runs
 * from the constructor and again from Initialize. Both experience getters share one helper, so the
 * text and the share agree.
 */
#include "world/base_attribute.h"

#include <cmath>

#include "engine/base/format.h"
#include "engine/objects/app.h"
#include "tables/find.h"
#include "tables/records/table_exp.h"

using engine::Vector3;

namespace {

// The experience of the level so far, and the experience that the whole level takes.
std::pair<int64_t, int64_t> ExperienceOfLevel(const BaseAttribute& attribute) {
    // The table holds running totals, and a level without a row counts as 0. With totals of 100 at
    // level 1 and 300 at level 2, 150 experience at level 2 gives 50 of 200.
    auto totalAt = [](int level) {
        auto row = Row<CTableExp>(level);
        return row ? int64_t(row->NeedExp) : 0;
    };
    int64_t start = totalAt(attribute.Level - 1);
    return {attribute.Experience - start, totalAt(attribute.Level) - start};
}

}  // namespace

void BaseAttribute::Reset() {
    IsPlayer = false;
    Camp = CampType::Invalid;
    ReactOnHit = true;
    MotionType = ::MotionType::None;
    Speed = 0;
    Level = 1;
    MoveDir = DesiredPosition = DesiredDirection = Vector3::Zero;
    DontUpdate = false;
    IdleTimer = 0;
    BattlePower = 0;
    MaxRunSpeed = MaxSprintSpeed = MaxWalkSpeed = MaxRotationSpeed = DistanceToTarget = 0;
    Impuls = Vector3::Zero;
    SearchRange = ChaseRange = HudOffy = 0;
    ModelScale = 1;
    CultivateLv = 1;
    // New arrays are made instead of clearing the old ones, so whoever still holds an old pointer
    // no longer sees this actor's states.
    Bit128StateHeader = NewStateBits<128>();
    Bit1024StateHeader = NewStateBits<1024>();
}

bool BaseAttribute::AddSkillInfo(const SkillList& skills, const std::shared_ptr<SkillInfo>& skillInfo) {
    if (!skills || !skillInfo || skillInfo->m_ID < 1) return false;
    skills->push_back(skillInfo);
    return true;
}

void BaseAttribute::Update() {
    IdleTimer += engine::App::Get().Clock.Delta();
}

bool BaseAttribute::IsFullHP() const {
    // Health is a float, so a gap below 1 counts as full: 99.5 of 100 passes.
    return std::abs(Health - MaxHealth) < 1;
}

uint8_t BaseAttribute::FightModelType() {
    using Mode = ENUM_PK_CHANGE_TYPE;
    // Of several modes that are set, the last one in this order counts.
    for (int mode : {Mode::PK_SWITCH_PEACE_NEW, Mode::PK_SWITCH_ALL_NEW, Mode::PK_SWITCH_GUILD_NEW,
                     Mode::PK_SWITCH_TEAM_NEW, Mode::PK_SWITCH_TYPE_CAMP}) {
        // A PKType of 18 (16 + 2) gives 2, since the lock bit is not in the list. With no listed
        // bit set, FightType keeps its former value.
        if (PKType & mode) FightType = uint8_t(mode);
    }
    return FightType;
}

std::string BaseAttribute::GetCurExp() const {
    auto [gained, needed] = ExperienceOfLevel(*this);
    return engine::Format("{0}/{1}", gained, needed);
}

float BaseAttribute::GetCurExpPercent() const {
    auto [gained, needed] = ExperienceOfLevel(*this);
    return needed ? float(gained) / float(needed) : 0;
}
