/*
 * Registers the classes for items, equipment, pets and player settings, so that scripts can reach
 * their members by name. ExposeFeatures runs the parts of this folder in order, those here and
 * those for lookups, tool helpers and managers. Members are passed as template arguments, so one
 * that has gone from its class stops the build, while a name given as a string is not checked
 * against anything.
 */
#include "exposed.h"

#include "engine/members/describe.h"
#include "features/items/item_attribute.h"
#include "features/items/item_tables.h"
#include "features/player_setting_manager.h"
#include "features/tool/common_tool.h"

using engine::Describe;

namespace {

void ExposeItemTables() {
    // Apart from GetMoveLayer these are free functions, which scripts call as if they were methods
    // of CCommonTool. The two lambdas turn the kind into a plain int, so that a script can compare
    // it with a number.
    Describe<CCommonTool>()
        .Methods<&GetItemTypeByExcelID, &GetNameIDByExcelID, &GetIntroIDByExcelID, &GetImageIDByExcelID,
                 &GetAptitudeIDByExcelID, &GetMaxNumByExcelID, &GetUIEffectIDByExcelID, &GetEquipSuitID,
                 &GetFashionModleId, &GetProfessionItemId, &GetMoneyId, &GetRewardShowItemIds, &GetOperatingState,
                 &CCommonTool::GetMoveLayer>()
        .Method<[](int excelID) { return int(GetItemTypeByExcelID(excelID)); }>("GetItemTypeByExcelIDLua")
        .Method<[](int excelID) { return int(TagTypeOf(excelID)); }>("GetTagTypeByExcelID");
}

void ExposeItems() {
    using Item = ItemAttribute;
    // SellChilling is registered a second time as m_SellChilling, and both names reach the same
    // member. A write to ItemType runs SetItemType, while TagType and ItemCategory accept a write
    // and drop it. GetEquipType has two forms under one name: one asks an item, the other needs
    // only an excel id. The lambdas for GetItemType, GetTagType and GetItemCategory give the kinds
    // as int.
    Describe<Item>("ItemAttribute")
        .Base<BaseInitData>()
        .Constructor<int>()
        .Fields<&Item::AllEquipAttribute, &Item::AllPetAttribute, &Item::PlayerGlobleID, &Item::LeftTime,
                &Item::SceneID, &Item::Position, &Item::Rotation, &Item::ModelScale, &Item::ItemNum, &Item::UserNum,
                &Item::PanelPos, &Item::PakID, &Item::BagPanelPos, &Item::IsNewItem, &Item::ItemDealType,
                &Item::LevelupItemLevel, &Item::CurrentForceLvTime, &Item::StarItemLevel, &Item::ItemOrigin,
                &Item::UnlockTime, &Item::SellChilling>()
        .Field<&Item::SellChilling>("m_SellChilling")
        .Field<&Item::Experience>()
        .Property<&Item::ItemType, &Item::SetItemType>()
        // The kinds follow from the id whatever a script sets.
        .Property<&Item::TagType, [](Item&, TagType) {}>()
        .Property<&Item::ItemCategory, [](Item&, ItemCategory) {}>()
        .Method<[](const Item& item) { return int(item.ItemType()); }>("GetItemType")
        .Method<[](const Item& item) { return int(item.TagType()); }>("GetTagType")
        .Method<[](const Item& item) { return int(item.ItemCategory()); }>("GetItemCategory")
        .Method<[](const Item& item) { return item.GetEquipType(); }>("GetEquipType")
        .Method<[](int excelID) { return Item::GetEquipType(excelID); }>("GetEquipType")
        .Methods<&Item::Initialize, &Item::InitEquipAttribute, &Item::GetEquipInfo, &Item::GetItemInfo,
                 &Item::GetAptitudeID, &Item::GetDiamond, &Item::GetCoin, &Item::GetImageIdById, &Item::GetNameIdById,
                 &Item::GetIntroID, &Item::GetSaleValue, &Item::GetNeeedLv, &Item::GetAuctionValue, &Item::GetTypeTxtID,
                 &Item::GetCompoundType, &Item::GetItemName, &Item::GetItemNameWithColor,
                 &Item::GetItemNameAndNumWithColor>();
}

void ExposeEquipParts() {
    // The base of the random and suit attributes below, so EffectType is described once for both.
    Describe<EquipAttribute>("EquipAttribute").Hidden().Field<&EquipAttribute::EffectType>();

    using Random = EquipRandomAttribute;
    // ITEM_MAX_RANDOM_EFFECT_MAX_NUM is called without an object and its result is assigned to, so
    // the number is shared: a script that sets it changes it for all items at once.
    Describe<Random>("EquipRandomAttribute")
        .Base<EquipAttribute>()
        .Constructor<>()
        .Fields<&Random::EquipRandomAttrs, &Random::IsHasRandomNoReplacementValue>()
        .Property<&Random::ITEM_MAX_RANDOM_EFFECT_MAX_NUM,
                  [](int count) { Random::ITEM_MAX_RANDOM_EFFECT_MAX_NUM() = count; }>();
    using RandomEffect = Random::RandomEffectAttr;
    // A nested class is registered under the name of its outer class, a dot and its own name;
    // whoever looks it up by name must use the whole string.
    Describe<RandomEffect>("EquipRandomAttribute.RandomEffectAttr")
        .Hidden()
        .Fields<&RandomEffect::EffectRandomAttrID, &RandomEffect::EffectRandomAttrValue,
                &RandomEffect::EffectRandomGroupID, &RandomEffect::EffectRandomGroupIndex,
                &RandomEffect::EffectRandomNoReplaceValue>();

    using Suit = EquipSuitAttribute;
    // The count is shared here as well, which is why its setter takes no object.
    Describe<Suit>("EquipSuitAttribute")
        .Base<EquipAttribute>()
        .Constructor<>()
        .Field<&Suit::EquipSuitAttrs>()
        .Property<&Suit::MAX_ITEM_EFFECT_TAOZHUANG_NUMBER,
                  [](int count) { Suit::MAX_ITEM_EFFECT_TAOZHUANG_NUMBER() = count; }>();
    Describe<Suit::EquipSuitAttr>("EquipSuitAttribute.EquipSuitAttr")
        .Hidden()
        .Fields<&Suit::EquipSuitAttr::EquipSuitAttrID, &Suit::EquipSuitAttr::EquipSuitAttrValue>();
}

void ExposePetParts() {
    // The three PET_ numbers are static, so they belong to the class and need no pet; the fields
    // after them belong to one pet each.
    Describe<PetAttribute>("PetAttribute")
        .Constructor<>()
        .Static<&PetAttribute::PET_ALL_QUALITY_NUM, &PetAttribute::PET_ADD_QUALITY_USEITEM_NUM,
                &PetAttribute::PET_ALL_SKILL_NUM>()
        .Fields<&PetAttribute::PetState, &PetAttribute::PetSex, &PetAttribute::PetLevel, &PetAttribute::PetExp,
                &PetAttribute::PetIntimateNum, &PetAttribute::PetIntimateTime, &PetAttribute::PetStar,
                &PetAttribute::SavvyNum, &PetAttribute::NextCanOutTime, &PetAttribute::IsHaveNotSavedQulaityInfo,
                &PetAttribute::PetQualityInfo, &PetAttribute::PetAddQualityUseItemInfo,
                &PetAttribute::PetAllSkillInfo>();
    using Quality = PetAttribute::PetSingleQualityAttr;
    // The minimum and maximum each have a NotSaved twin, but QualityCur has none.
    Describe<Quality>("PetAttribute.PetSingleQualityAttr")
        .Hidden()
        .Fields<&Quality::QualityMin, &Quality::QualityMax, &Quality::QualityCur, &Quality::QualityMinNotSaved,
                &Quality::QualityMaxNotSaved>();
    using Skill = PetAttribute::PetSingleSkillInfo;
    Describe<Skill>("PetAttribute.PetSingleSkillInfo").Hidden().Fields<&Skill::SkillID, &Skill::SkillType>();
    // Unlike the two nested types above, this one has a constructor here, so scripts can make
    // their own.
    Describe<CDragonSoulData>("CDragonSoulData")
        .Constructor<>()
        .Fields<&CDragonSoulData::m_level, &CDragonSoulData::m_exp, &CDragonSoulData::m_id>();
}

// A stored setting is a plain property to the scripts.
using Settings = CPlayerSettingManager;
// Declared without a body, so a member that is not a StoredSetting fails to compile instead of
// getting the wrong accessors.
template <auto Setting>
struct Stored;
// Takes T from the type of the member pointer, so Get and Set deal in the plain value and not in
// the wrapper.
template <class T, StoredSetting<T> Settings::*Setting>
struct Stored<Setting> {
    static T Get(const Settings& settings) { return settings.*Setting; }
    // Assigns through the wrapper, so a write from a script does whatever a write from the game's
    // own code does.
    static void Set(Settings& settings, T value) { settings.*Setting = value; }
};
// Registers the settings one after the other in the order of the list. The name comes from the
// member itself, so renaming a member renames it for the scripts too.
template <auto... Setting>
void ExposeStored(Describe<Settings>& settings) {
    (settings.Property<&Stored<Setting>::Get, &Stored<Setting>::Set>(engine::NameOf<Setting>()), ...);
}

void ExposePlayerSettings() {
    // Held in a variable because the class is described in two goes: first the stored settings
    // through ExposeStored, then the plain fields and the methods.
    Describe<Settings> settings("CPlayerSettingManager");
    ExposeStored<&Settings::GameQuality, &Settings::HideOtherPlayer, &Settings::ShowTeamPlayer,
                 &Settings::ShowSociatyPlayer, &Settings::IsOpenMusic, &Settings::IsOpenMusicEffect,
                 &Settings::IsOpenMusicVolume, &Settings::IsOpenMusicEffectVolume, &Settings::AutoAttack,
                 &Settings::AutoResolve, &Settings::IsFrientChat, &Settings::IsSystemMessage,
                 &Settings::SameScreenPlayerNum, &Settings::SameScreenPlayer, &Settings::IsShowWing,
                 &Settings::IsShowTeamPlayer, &Settings::IsShowSociatyPlayer, &Settings::CameraType>(settings);
    // These three are ordinary members and need no accessors. Takes picks the SetCameraEffect with
    // an int and a bool, since the bare address of an overloaded method would be ambiguous.
    settings.Fields<&Settings::IsCloseFrientInvite, &Settings::IsCloseTeamInvite, &Settings::IsNotAddSociatyInvite>()
        .Methods<&Settings::GetCurrentModileSetting, &Settings::GetCurrentLevel, &Settings::IsClearResource,
                 &Settings::IsIOSLow, &Settings::IsAutoAttack, engine::Takes<int, bool>(&Settings::SetCameraEffect),
                 &Settings::OnSetQuality, &Settings::SetShadowQuality, &Settings::SetShadowHighState,
                 &Settings::UpdateCameraEffect, &Settings::UpdateSetsameScreenPlayer, &Settings::SetSettingValue,
                 &Settings::ClearData>();
}

}  // namespace

void ExposeFeatures() {
    ExposePlayerSettings();
    // Gives the class its name. ExposeLookups and ExposeItemTables add to the same class without
    // naming it, so keep this line ahead of them.
    Describe<CCommonTool>("CCommonTool");
    ExposeLookups();
    ExposeItemTables();
    ExposeToolHelpers();
    ExposeFeatureManagers();
    ExposeItems();
    ExposeEquipParts();
    ExposePetParts();
}
