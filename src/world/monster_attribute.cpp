/*
 * Serves a monster's table rows and builds its skill list from them. The two fixed rows are cached
 * on first use, so ExcelID and MapMosterID must be set before that. The shape row is looked up
 * each time, because ChangeID may change.
 */
#include "world/monster_attribute.h"

#include "tables/find.h"
#include "tables/records/map_npc.h"
#include "tables/records/monster_info.h"
#include "tables/records/shapeshifting_info.h"

void MonsterAttribute::Initialize() {
    BaseAttribute::Initialize();
    m_Skills = std::make_shared<SkillList::element_type>();
}

template <class T>
const std::shared_ptr<T>& MonsterAttribute::LookUpOnce(Cached<T>& cache, int key) {
    // Known is kept apart from the row, so a key without a row is not searched for again.
    if (!cache.Known) cache = {Row<T>(key), true};
    return cache.Row;
}

const std::shared_ptr<::MonsterInfo>& MonsterAttribute::MonsterInfo() {
    return LookUpOnce(m_MonsterInfo, ExcelID);
}

const std::shared_ptr<::MapNpc>& MonsterAttribute::MapNpc() {
    return LookUpOnce(m_MapNpc, MapMosterID);
}

std::shared_ptr<CShapeshiftingInfo> MonsterAttribute::ChangeDateInfo() const {
    return Row<CShapeshiftingInfo>(ChangeID);
}

SkillList MonsterAttribute::Skills() {
    // The same list is refilled and returned, so a result kept from an earlier call changes too.
    m_Skills->clear();
    auto offer = [this](std::initializer_list<int> ids) {
        for (int id : ids) AddSkillInfo(m_Skills, std::make_shared<SkillInfo>(id, SkillIndexPlayer::Invalid));
    };
    if (IsChangeModelState()) {
        if (auto shape = ChangeDateInfo())
            offer({shape->TransformAttack1, shape->TransformSkill1, shape->TransformSkill2, shape->TransformSkill3,
                   shape->TransformSkill4, shape->TransformSkill5});
    } else if (auto row = MonsterInfo()) {
        offer({row->SkillCommon1, row->SkillCommon2, row->SkillCommon3, row->SkillCommon4, row->SkillId1, row->SkillId2,
               row->SkillId3, row->SkillId4, row->SkillId5});
    }
    return m_Skills;
}
