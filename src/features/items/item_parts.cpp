#include "features/items/item_parts.h"

#include "engine/objects/app.h"

namespace {

struct EffectCounts {
    int Random = 5;
    int Suit = 5;
};

template <class T>
void Fill(std::vector<std::shared_ptr<T>>& list, int count) {
    for (int i = 0; i < count; ++i) list.push_back(std::make_shared<T>());
}

}  // namespace

int& EquipRandomAttribute::ITEM_MAX_RANDOM_EFFECT_MAX_NUM() {
    return engine::Single<EffectCounts>().Random;
}

EquipRandomAttribute::EquipRandomAttribute()
    : EquipAttribute(ENUM_ITEM_EFFECT_TYPE::ENUM_ITEM_EFFECT_TYPE_RANDOM_EFFECT) {
    Fill(EquipRandomAttrs, ITEM_MAX_RANDOM_EFFECT_MAX_NUM());
}

int& EquipSuitAttribute::MAX_ITEM_EFFECT_TAOZHUANG_NUMBER() {
    return engine::Single<EffectCounts>().Suit;
}

EquipSuitAttribute::EquipSuitAttribute() : EquipAttribute(ENUM_ITEM_EFFECT_TYPE::ENUM_ITEM_EFFECT_TYPE_TAOZHUANG) {
    Fill(EquipSuitAttrs, MAX_ITEM_EFFECT_TAOZHUANG_NUMBER());
}

PetAttribute::PetAttribute() {
    Fill(PetQualityInfo, PET_ALL_QUALITY_NUM);
    Fill(PetAllSkillInfo, PET_ALL_SKILL_NUM);
}
