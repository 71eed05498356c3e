#include "features/items/item_attribute.h"

#include "core/logger.h"
#include "features/items/item_row.h"
#include "tables/find.h"
#include "tables/records/equip_info.h"
#include "tables/records/item_info.h"
#include "tables/records/txt_info.h"

namespace {

// What is reported when a row is missing: an id of no type, a type that no item has, or the row itself.
enum Reported { Nothing = 0, NoType = 1, OddType = 2, NoRow = 4 };

template <class... Columns>
int ReadRow(const ItemAttribute& item, int reported, Columns... columns) {
    ItemType type = item.ItemType();
    if (auto value = ReadItemRow(type, item.ExcelID, columns...)) return *value;
    bool hasTable = type == ItemType::IT_Equip || type == ItemType::IT_Prop || type == ItemType::IT_Pet;
    if (hasTable) {
        if (reported & NoRow) Logger::LogError(fmt::format("ExcelID ={}", item.ExcelID));
    } else if (reported & (type == ItemType::IT_None ? NoType : OddType)) {
        Logger::LogError("物品类型错误");
    }
    return 0;
}

constexpr const char* MoneyColor = "fef9c1";

const char* QualityColor(int aptitude) {
    static constexpr const char* colors[] = {"", "e8da9b", "91e464", "3bbdee", "d719ff", "fff437", "f63333"};
    return aptitude >= 1 && aptitude <= 6 ? colors[aptitude] : "";
}

}  // namespace

ItemAttribute::ItemAttribute(int nExcelId) {
    Initialize(nExcelId);
}

void ItemAttribute::Initialize(int nExcelId) {
    PlayerGlobleID = 0;
    LeftTime = 0;
    ExcelID = nExcelId;
    ItemNum = 0;
    m_ItemType = ::ItemType::IT_None;
    PakID = 0;
    SceneID = 0;
    ModelScale = 1;
}

void ItemAttribute::InitEquipAttribute() {
    using Type = ENUM_ITEM_EFFECT_TYPE;
    AllEquipAttribute = std::make_shared<std::vector<std::shared_ptr<EquipAttribute>>>();
    AllEquipAttribute->push_back(std::make_shared<EquipAttribute>(Type::ENUM_ITEM_EFFECT_TYPE_RANDOM_EFFECT));
    AllEquipAttribute->push_back(std::make_shared<EquipAttribute>(Type::ENUM_ITEM_EFFECT_TYPE_TAOZHUANG));
}

ItemType ItemAttribute::ItemType() const {
    ::ItemType type = ItemTypeOf(ExcelID);
    if (type != ::ItemType::IT_None) m_ItemType = type;
    return m_ItemType;
}

ItemCategory ItemAttribute::ItemCategory() const {
    ::ItemCategory category = ItemCategoryOf(ExcelID);
    if (category == ::ItemCategory::IC_None) {
        Logger::LogError(fmt::format("Important Errror:this item has no category::::{}", ExcelID));
    }
    return category;
}

std::shared_ptr<EquipInfo> ItemAttribute::GetEquipInfo() const {
    auto info = Row<EquipInfo>(ExcelID);
    return info ? info : std::make_shared<EquipInfo>();
}

std::shared_ptr<CItemInfo> ItemAttribute::GetItemInfo() const {
    return Row<CItemInfo>(ExcelID);
}

int ItemAttribute::GetAptitudeID() const {
    return ReadRow(*this, OddType, &EquipInfo::AptitudeID, &CItemInfo::AptitudeID, &CPetMain::AptitudeID);
}

int ItemAttribute::GetDiamond() const {
    return ReadRow(*this, OddType, &EquipInfo::Diamond, &CItemInfo::Diamond, &CPetMain::Diamond);
}

int ItemAttribute::GetCoin() const {
    return ReadRow(*this, OddType, &EquipInfo::Currency, &CItemInfo::Currency, &CPetMain::Currency);
}

int ItemAttribute::GetImageIdById() const {
    return ReadRow(*this, OddType, &EquipInfo::PictureID, &CItemInfo::PictureID, &CPetMain::PictureID);
}

int ItemAttribute::GetNameIdById() const {
    return ReadRow(*this, OddType | NoRow, &EquipInfo::NameID, &CItemInfo::NameTextID, &CPetMain::NameTextID);
}

int ItemAttribute::GetIntroID() const {
    return ReadRow(*this, OddType | NoRow, &EquipInfo::Introduction, &CItemInfo::TextIntroductionID,
                   &CPetMain::Introduction);
}

int ItemAttribute::GetSaleValue() const {
    return ReadRow(*this, OddType | NoRow, &EquipInfo::Value, &CItemInfo::ItemValue, &CPetMain::Value);
}

int ItemAttribute::GetNeeedLv() const {
    int reported = ItemType() == ::ItemType::IT_Equip ? Nothing : NoRow;
    return ReadRow(*this, reported, &EquipInfo::NeedLv, &CItemInfo::NeedLevel, &CPetMain::NeedLv);
}

int ItemAttribute::GetAuctionValue() const {
    return ReadRow(*this, NoType | OddType | NoRow, &EquipInfo::IsAuction, &CItemInfo::IsAuction, &CPetMain::IsAuction);
}

int ItemAttribute::GetTypeTxtID() const {
    return ReadRow(*this, NoType | OddType | NoRow, &EquipInfo::TypeTxtID, &CItemInfo::TypeTxtID, &CPetMain::TypeTxt);
}

int ItemAttribute::GetCompoundType() const {
    ::ItemType type = ItemType();
    if (type == ::ItemType::IT_Equip) {
        if (auto row = Row<EquipInfo>(ExcelID)) return row->CompoundType;
    } else if (type == ::ItemType::IT_Prop) {
        if (auto row = GetItemInfo()) return row->CompoundType;
    }
    return -1;
}

std::optional<std::string> ItemAttribute::GetItemName() const {
    int id = GetNameIdById();
    auto text = Row<TxtInfo>(id);
    if (text) return text->m_str();
    Logger::Log(fmt::format("txt id ===== {}", id));
    return std::nullopt;
}

std::optional<std::string> ItemAttribute::GetItemNameWithColor() const {
    const char* color = ItemCategory() == ::ItemCategory::IC_Money ? MoneyColor : QualityColor(GetAptitudeID());
    auto name = GetItemName();
    if (name) name = fmt::format("[{}]{}[-]", color, *name);
    return name;
}

std::optional<std::string> ItemAttribute::GetItemNameAndNumWithColor() const {
    auto name = GetItemName();
    if (!name) return name;
    if (ItemCategory() == ::ItemCategory::IC_Money) return fmt::format("[{}]{}{}[-]", MoneyColor, ItemNum, *name);
    // Common things stand a little paler over a drop.
    int aptitude = GetAptitudeID();
    return fmt::format("[{}]{}[-]", aptitude == 1 ? "ece9dd" : QualityColor(aptitude), *name);
}
