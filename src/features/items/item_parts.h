#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/enum_names.h"

// Records that the scripts attach to items, fill from the server's messages and read themselves.

NAMED_ENUM(ENUM_ITEM_EFFECT_TYPE, ENUM_ITEM_EFFECT_TYPE_BEGIN, ENUM_ITEM_EFFECT_TYPE_RANDOM_EFFECT = 0,
           ENUM_ITEM_EFFECT_TYPE_TAOZHUANG, ENUM_ITEM_EFFECT_TYPE_NUM);

// The effects of one kind on a piece of equipment.
class EquipAttribute {
 public:
    explicit EquipAttribute(::ENUM_ITEM_EFFECT_TYPE type = {}) : EffectType(type) {}
    // Scripts tell the kinds apart by their class.
    virtual ~EquipAttribute() = default;

    ENUM_ITEM_EFFECT_TYPE EffectType;
};

class EquipRandomAttribute final : public EquipAttribute {
 public:
    struct RandomEffectAttr {
        uint16_t EffectRandomAttrID = 0;
        float EffectRandomAttrValue = 0;
        uint16_t EffectRandomGroupID = 0;
        uint8_t EffectRandomGroupIndex = 0;
        float EffectRandomNoReplaceValue = 0;
    };

    EquipRandomAttribute();
    // How many effects each new object has.
    static int& ITEM_MAX_RANDOM_EFFECT_MAX_NUM();

    std::vector<std::shared_ptr<RandomEffectAttr>> EquipRandomAttrs;
    bool IsHasRandomNoReplacementValue = false;
};

// The effect of wearing several pieces of a set.
class EquipSuitAttribute final : public EquipAttribute {
 public:
    struct EquipSuitAttr {
        uint16_t EquipSuitAttrID = 0;
        float EquipSuitAttrValue = 0;
    };

    EquipSuitAttribute();
    // How many effects each new object has.
    static int& MAX_ITEM_EFFECT_TAOZHUANG_NUMBER();

    std::vector<std::shared_ptr<EquipSuitAttr>> EquipSuitAttrs;
};

// The creature behind a pet item.
class PetAttribute {
 public:
    static constexpr int PET_ALL_QUALITY_NUM = 5;
    static constexpr int PET_ADD_QUALITY_USEITEM_NUM = 4;
    static constexpr int PET_ALL_SKILL_NUM = 10;

    // A quality with its range, and the range that the player has not accepted yet.
    struct PetSingleQualityAttr {
        int QualityMin = 0;
        int QualityMax = 0;
        int QualityCur = 0;
        int QualityMinNotSaved = 0;
        int QualityMaxNotSaved = 0;
    };
    struct PetSingleSkillInfo {
        int SkillID = 0;
        uint8_t SkillType = 0;
    };

    PetAttribute();

    uint8_t PetState = 0;
    uint8_t PetSex = 0;
    int PetLevel = 0;
    int64_t PetExp = 0;
    int PetIntimateNum = 0;
    int PetIntimateTime = 0;
    int PetStar = 0;
    int SavvyNum = 0;
    int64_t NextCanOutTime = 0;
    bool IsHaveNotSavedQulaityInfo = false;
    std::vector<std::shared_ptr<PetSingleQualityAttr>> PetQualityInfo;
    std::array<int, PET_ADD_QUALITY_USEITEM_NUM> PetAddQualityUseItemInfo = {};
    std::vector<std::shared_ptr<PetSingleSkillInfo>> PetAllSkillInfo;
};

// How the characters of a pet help one of its skills.
struct CPetCharacterToSkill {
    int Id = 0;
    int Character1Value = 0;
    int Character2Value = 0;
    int Character3Value = 0;
    int Character4Value = 0;
    int Character5Value = 0;
    int Character6Value = 0;
};

struct CDragonSoulData {
    uint16_t m_level = 0;
    uint16_t m_exp = 0;
    int m_id = 0;
};
