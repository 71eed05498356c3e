#pragma once

#include "tables/record.h"

#define TABLE_EQUIP_ATTR_INDEX_COLUMNS(column)       \
    column(int, AttrID, "attrID")                    \
    column(uint8_t, FormulaType, "formulaType")      \
    column(float, Ratio, "ratio")                    \
    column(int, EffectTypeID, "propType")            \
    column(int, TextID, "textID")                    \
    column(int, PicterID, "pictureID")               \
    column(uint8_t, CalcFightAbility, "take_effect") \
    column(float, AttrPricePara, "attribute_value")  \
    column(float, LevelPara, "lv_value")             \
    column(float, UnitPara, "company")

// Which property of a character an attribute id changes, and how its value counts.
struct CTableEquipAttrIndex {
    TABLE_RECORD(CTableEquipAttrIndex, "attr_index", TABLE_EQUIP_ATTR_INDEX_COLUMNS)

    // How the value counts: added, multiplied, or multiplied with the property's base value.
    bool IsUseAdd() const { return FormulaType == 0; }
    bool IsUseMulti() const { return FormulaType == 1; }
    bool IsUseBaseMulti() const { return FormulaType == 2; }
    float CalculateEffectValue(int nEffectValue) const {
        return FormulaType > 2 ? 0.0f : static_cast<float>(nEffectValue) * Ratio;
    }
    // The attribute's name; empty when there is none.
    std::string GetTextContent() const;
};
