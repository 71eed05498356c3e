#include "exposed.h"

#include "engine/members/describe.h"
#include "features/items/item_attribute.h"
#include "features/items/item_tables.h"
#include "features/player_setting_manager.h"
#include "features/tool/common_tool.h"

using engine::Describe;

namespace {

void ExposeItemTables() {
    Describe<CCommonTool>()
        .Method<&GetItemTypeByExcelID>("GetItemTypeByExcelID")
        .Method<[](int excelID) { return int(GetItemTypeByExcelID(excelID)); }>("GetItemTypeByExcelIDLua")
        .Method<[](int excelID) { return int(TagTypeOf(excelID)); }>("GetTagTypeByExcelID")
        .Method<&GetNameIDByExcelID>("GetNameIDByExcelID")
        .Method<&GetIntroIDByExcelID>("GetIntroIDByExcelID")
        .Method<&GetImageIDByExcelID>("GetImageIDByExcelID")
        .Method<&GetAptitudeIDByExcelID>("GetAptitudeIDByExcelID")
        .Method<&GetMaxNumByExcelID>("GetMaxNumByExcelID")
        .Method<&GetUIEffectIDByExcelID>("GetUIEffectIDByExcelID")
        .Method<&GetEquipSuitID>("GetEquipSuitID")
        .Method<&GetFashionModleId>("GetFashionModleId")
        .Method<&GetProfessionItemId>("GetProfessionItemId")
        .Method<&GetMoneyId>("GetMoneyId")
        .Method<&GetRewardShowItemIds>("GetRewardShowItemIds")
        .Method<&GetOperatingState>("GetOperatingState")
        .Method<&CCommonTool::GetMoveLayer>("GetMoveLayer");
}

void ExposeItems() {
    Describe<ItemAttribute>("ItemAttribute")
        .Base<BaseInitData>()
        .Constructor<int>()
        .Method<&ItemAttribute::Initialize>("Initialize")
        .Field<&ItemAttribute::AllEquipAttribute>("AllEquipAttribute")
        .Field<&ItemAttribute::AllPetAttribute>("AllPetAttribute")
        .Method<&ItemAttribute::InitEquipAttribute>("InitEquipAttribute")
        .Field<&ItemAttribute::PlayerGlobleID>("PlayerGlobleID")
        .Field<&ItemAttribute::LeftTime>("LeftTime")
        .Field<&ItemAttribute::SceneID>("SceneID")
        .Field<&ItemAttribute::Position>("Position")
        .Field<&ItemAttribute::Rotation>("Rotation")
        .Field<&ItemAttribute::ModelScale>("ModelScale")
        .Field<&ItemAttribute::ItemNum>("ItemNum")
        .Field<&ItemAttribute::UserNum>("UserNum")
        .Field<&ItemAttribute::PanelPos>("PanelPos")
        .Field<&ItemAttribute::PakID>("PakID")
        .Field<&ItemAttribute::BagPanelPos>("BagPanelPos")
        .Field<&ItemAttribute::IsNewItem>("IsNewItem")
        .Field<&ItemAttribute::ItemDealType>("ItemDealType")
        .Field<&ItemAttribute::LevelupItemLevel>("LevelupItemLevel")
        .Field<&ItemAttribute::CurrentForceLvTime>("CurrentForceLvTime")
        .Field<&ItemAttribute::StarItemLevel>("StarItemLevel")
        .Field<&ItemAttribute::ItemOrigin>("ItemOrigin")
        .Field<&ItemAttribute::UnlockTime>("UnlockTime")
        .Field<&ItemAttribute::SellChilling>("SellChilling")
        .Field<&ItemAttribute::SellChilling>("m_SellChilling")
        .Field<&ItemAttribute::Experience>("Experience")
        .Property<&ItemAttribute::ItemType, &ItemAttribute::SetItemType>("ItemType")
        // These follow from the id whatever a script sets.
        .Property<&ItemAttribute::TagType, [](ItemAttribute&, TagType) {}>("TagType")
        .Property<&ItemAttribute::ItemCategory, [](ItemAttribute&, ItemCategory) {}>("ItemCategory")
        .Method<[](const ItemAttribute& item) { return int(item.ItemType()); }>("GetItemType")
        .Method<[](const ItemAttribute& item) { return int(item.TagType()); }>("GetTagType")
        .Method<[](const ItemAttribute& item) { return int(item.ItemCategory()); }>("GetItemCategory")
        .Method<[](const ItemAttribute& item) { return item.GetEquipType(); }>("GetEquipType")
        .Method<[](int excelID) { return ItemAttribute::GetEquipType(excelID); }>("GetEquipType")
        .Method<&ItemAttribute::GetEquipInfo>("GetEquipInfo")
        .Method<&ItemAttribute::GetItemInfo>("GetItemInfo")
        .Method<&ItemAttribute::GetAptitudeID>("GetAptitudeID")
        .Method<&ItemAttribute::GetDiamond>("GetDiamond")
        .Method<&ItemAttribute::GetCoin>("GetCoin")
        .Method<&ItemAttribute::GetImageIdById>("GetImageIdById")
        .Method<&ItemAttribute::GetNameIdById>("GetNameIdById")
        .Method<&ItemAttribute::GetIntroID>("GetIntroID")
        .Method<&ItemAttribute::GetSaleValue>("GetSaleValue")
        .Method<&ItemAttribute::GetNeeedLv>("GetNeeedLv")
        .Method<&ItemAttribute::GetAuctionValue>("GetAuctionValue")
        .Method<&ItemAttribute::GetTypeTxtID>("GetTypeTxtID")
        .Method<&ItemAttribute::GetCompoundType>("GetCompoundType")
        .Method<&ItemAttribute::GetItemName>("GetItemName")
        .Method<&ItemAttribute::GetItemNameWithColor>("GetItemNameWithColor")
        .Method<&ItemAttribute::GetItemNameAndNumWithColor>("GetItemNameAndNumWithColor");
}

void ExposeEquipParts() {
    Describe<EquipAttribute>("EquipAttribute").Hidden().Field<&EquipAttribute::EffectType>("EffectType");

    using Random = EquipRandomAttribute;
    Describe<Random>("EquipRandomAttribute")
        .Base<EquipAttribute>()
        .Constructor<>()
        .Field<&Random::EquipRandomAttrs>("EquipRandomAttrs")
        .Field<&Random::IsHasRandomNoReplacementValue>("IsHasRandomNoReplacementValue")
        .Property<&Random::ITEM_MAX_RANDOM_EFFECT_MAX_NUM, [](int count) {
            Random::ITEM_MAX_RANDOM_EFFECT_MAX_NUM() = count;
        }>("ITEM_MAX_RANDOM_EFFECT_MAX_NUM");
    using RandomEffect = Random::RandomEffectAttr;
    Describe<RandomEffect>("EquipRandomAttribute.RandomEffectAttr")
        .Hidden()
        .Field<&RandomEffect::EffectRandomAttrID>("EffectRandomAttrID")
        .Field<&RandomEffect::EffectRandomAttrValue>("EffectRandomAttrValue")
        .Field<&RandomEffect::EffectRandomGroupID>("EffectRandomGroupID")
        .Field<&RandomEffect::EffectRandomGroupIndex>("EffectRandomGroupIndex")
        .Field<&RandomEffect::EffectRandomNoReplaceValue>("EffectRandomNoReplaceValue");

    using Suit = EquipSuitAttribute;
    Describe<Suit>("EquipSuitAttribute")
        .Base<EquipAttribute>()
        .Constructor<>()
        .Field<&Suit::EquipSuitAttrs>("EquipSuitAttrs")
        .Property<&Suit::MAX_ITEM_EFFECT_TAOZHUANG_NUMBER, [](int count) {
            Suit::MAX_ITEM_EFFECT_TAOZHUANG_NUMBER() = count;
        }>("MAX_ITEM_EFFECT_TAOZHUANG_NUMBER");
    Describe<Suit::EquipSuitAttr>("EquipSuitAttribute.EquipSuitAttr")
        .Hidden()
        .Field<&Suit::EquipSuitAttr::EquipSuitAttrID>("EquipSuitAttrID")
        .Field<&Suit::EquipSuitAttr::EquipSuitAttrValue>("EquipSuitAttrValue");
}

void ExposePetParts() {
    Describe<PetAttribute>("PetAttribute")
        .Constructor<>()
        .Static<&PetAttribute::PET_ALL_QUALITY_NUM>("PET_ALL_QUALITY_NUM")
        .Static<&PetAttribute::PET_ADD_QUALITY_USEITEM_NUM>("PET_ADD_QUALITY_USEITEM_NUM")
        .Static<&PetAttribute::PET_ALL_SKILL_NUM>("PET_ALL_SKILL_NUM")
        .Field<&PetAttribute::PetState>("PetState")
        .Field<&PetAttribute::PetSex>("PetSex")
        .Field<&PetAttribute::PetLevel>("PetLevel")
        .Field<&PetAttribute::PetExp>("PetExp")
        .Field<&PetAttribute::PetIntimateNum>("PetIntimateNum")
        .Field<&PetAttribute::PetIntimateTime>("PetIntimateTime")
        .Field<&PetAttribute::PetStar>("PetStar")
        .Field<&PetAttribute::SavvyNum>("SavvyNum")
        .Field<&PetAttribute::NextCanOutTime>("NextCanOutTime")
        .Field<&PetAttribute::IsHaveNotSavedQulaityInfo>("IsHaveNotSavedQulaityInfo")
        .Field<&PetAttribute::PetQualityInfo>("PetQualityInfo")
        .Field<&PetAttribute::PetAddQualityUseItemInfo>("PetAddQualityUseItemInfo")
        .Field<&PetAttribute::PetAllSkillInfo>("PetAllSkillInfo");
    using Quality = PetAttribute::PetSingleQualityAttr;
    Describe<Quality>("PetAttribute.PetSingleQualityAttr")
        .Hidden()
        .Field<&Quality::QualityMin>("QualityMin")
        .Field<&Quality::QualityMax>("QualityMax")
        .Field<&Quality::QualityCur>("QualityCur")
        .Field<&Quality::QualityMinNotSaved>("QualityMinNotSaved")
        .Field<&Quality::QualityMaxNotSaved>("QualityMaxNotSaved");
    using Skill = PetAttribute::PetSingleSkillInfo;
    Describe<Skill>("PetAttribute.PetSingleSkillInfo")
        .Hidden()
        .Field<&Skill::SkillID>("SkillID")
        .Field<&Skill::SkillType>("SkillType");
    Describe<CDragonSoulData>("CDragonSoulData")
        .Constructor<>()
        .Field<&CDragonSoulData::m_level>("m_level")
        .Field<&CDragonSoulData::m_exp>("m_exp")
        .Field<&CDragonSoulData::m_id>("m_id");
}

// A stored setting is a plain property to the scripts.
using Settings = CPlayerSettingManager;
template <auto Setting>
struct Stored;
template <class T, StoredSetting<T> Settings::*Setting>
struct Stored<Setting> {
    static T Get(const Settings& settings) { return settings.*Setting; }
    static void Set(Settings& settings, T value) { settings.*Setting = value; }
    static void Expose(Describe<Settings>& settings, const char* name) { settings.Property<&Get, &Set>(name); }
};

void ExposePlayerSettings() {
    Describe<Settings> settings("CPlayerSettingManager");
    Stored<&Settings::GameQuality>::Expose(settings, "GameQuality");
    Stored<&Settings::HideOtherPlayer>::Expose(settings, "HideOtherPlayer");
    Stored<&Settings::ShowTeamPlayer>::Expose(settings, "ShowTeamPlayer");
    Stored<&Settings::ShowSociatyPlayer>::Expose(settings, "ShowSociatyPlayer");
    Stored<&Settings::IsOpenMusic>::Expose(settings, "IsOpenMusic");
    Stored<&Settings::IsOpenMusicEffect>::Expose(settings, "IsOpenMusicEffect");
    Stored<&Settings::IsOpenMusicVolume>::Expose(settings, "IsOpenMusicVolume");
    Stored<&Settings::IsOpenMusicEffectVolume>::Expose(settings, "IsOpenMusicEffectVolume");
    Stored<&Settings::AutoAttack>::Expose(settings, "AutoAttack");
    Stored<&Settings::AutoResolve>::Expose(settings, "AutoResolve");
    Stored<&Settings::IsFrientChat>::Expose(settings, "IsFrientChat");
    Stored<&Settings::IsSystemMessage>::Expose(settings, "IsSystemMessage");
    Stored<&Settings::SameScreenPlayerNum>::Expose(settings, "SameScreenPlayerNum");
    Stored<&Settings::SameScreenPlayer>::Expose(settings, "SameScreenPlayer");
    Stored<&Settings::IsShowWing>::Expose(settings, "IsShowWing");
    Stored<&Settings::IsShowTeamPlayer>::Expose(settings, "IsShowTeamPlayer");
    Stored<&Settings::IsShowSociatyPlayer>::Expose(settings, "IsShowSociatyPlayer");
    Stored<&Settings::CameraType>::Expose(settings, "CameraType");
    settings.Field<&Settings::IsCloseFrientInvite>("IsCloseFrientInvite")
        .Field<&Settings::IsCloseTeamInvite>("IsCloseTeamInvite")
        .Field<&Settings::IsNotAddSociatyInvite>("IsNotAddSociatyInvite")
        .Method<&Settings::GetCurrentModileSetting>("GetCurrentModileSetting")
        .Method<&Settings::GetCurrentLevel>("GetCurrentLevel")
        .Method<&Settings::IsClearResource>("IsClearResource")
        .Method<&Settings::IsIOSLow>("IsIOSLow")
        .Method<&Settings::IsAutoAttack>("IsAutoAttack")
        .Method<engine::Takes<int, bool>(&Settings::SetCameraEffect)>("SetCameraEffect")
        .Method<&Settings::OnSetQuality>("OnSetQuality")
        .Method<&Settings::SetShadowQuality>("SetShadowQuality")
        .Method<&Settings::SetShadowHighState>("SetShadowHighState")
        .Method<&Settings::UpdateCameraEffect>("UpdateCameraEffect")
        .Method<&Settings::UpdateSetsameScreenPlayer>("UpdateSetsameScreenPlayer")
        .Method<&Settings::SetSettingValue>("SetSettingValue")
        .Method<&Settings::ClearData>("ClearData");
}

}  // namespace

void ExposeFeatures() {
    ExposePlayerSettings();
    Describe<CCommonTool>("CCommonTool");
    ExposeLookups();
    ExposeItemTables();
    ExposeToolHelpers();
    ExposeFeatureManagers();
    ExposeItems();
    ExposeEquipParts();
    ExposePetParts();
}
