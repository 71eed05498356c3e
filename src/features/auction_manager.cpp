/*
 * Builds two indexes once the data tables have loaded: the rows of the auction menu by main type,
 * and the names of sellable items and equipment with the ids that share them. The menus, the
 * sub-category lookups and the lists of qualities and levels read the first index, the name search
 * the second. Awake hooks the build to the end of loading, so a query made earlier finds nothing.
 */
#include "features/auction_manager.h"

#include "engine/base/regex.h"
#include "features/catalogue.h"
#include "tables/all_records.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/auction_info.h"
#include "tables/records/equip_info.h"
#include "tables/records/item_info.h"

void CAuctionManager::Awake() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CAuctionManager::OnInitAuctionData};
}

// The event holds a pointer to this object, so the same pair must be removed before the component
// goes away.
void CAuctionManager::OnDestroy() {
    DataTableManager::Instance().OnFinishLoadTable -= {this, &CAuctionManager::OnInitAuctionData};
}

void CAuctionManager::OnInitAuctionData() {
    // A main type enters the index together with its first row, so no list in it is empty.
    // MainMenu relies on this when it takes the front row.
    for (const auto& [id, row] : Rows<CAuctionInfo>()) m_AuctionInfoDic[row->MainType].push_back(row);
    for (const auto& [id, row] : Rows<CItemInfo>()) {
        if (row->IsAuction == 1) AddName(row->ItemID, row->NameTextID);
    }
    for (const auto& [id, row] : Rows<EquipInfo>()) {
        if (row->IsAuction == 1) AddName(row->ItemID, row->NameID);
    }
}

void CAuctionManager::AddName(int excelID, int textID) {
    std::string name = Text(textID);
    if (name.empty()) return;
    // Ids with the same name share one entry: items 11 and 12 with one name give the ids {11, 12}.
    auto& entry = m_PropTextInfos[name];
    if (!entry) entry = std::make_shared<PropTextInfo>(PropTextInfo{{}, name});
    if (!std::ranges::count(entry->ExcelIds, excelID)) entry->ExcelIds.push_back(excelID);
}

std::vector<std::shared_ptr<CAuctionManager::PropTextInfo>> CAuctionManager::GetPropTextInfos(
    const std::string& text) const {
    engine::Regex punctuation(R"([`~!@#$^&*()=|{}':;',\[\].<>/?~！@#￥……&*（）&;—|{}【】‘；：”“'。，、？])");
    if (punctuation.IsMatch(text)) return {};
    engine::Regex pattern(text);
    std::vector<std::shared_ptr<PropTextInfo>> found;
    for (const auto& [name, entry] : m_PropTextInfos) {
        if (pattern.IsMatch(name)) found.push_back(entry);
    }
    return found;
}

// The member pointer chooses which number of the first row goes into Type; the text id is that of
// the main type in either case.
CAuctionManager::Menu CAuctionManager::MainMenu(int CAuctionInfo::*type) const {
    Menu menu;
    for (const auto& [mainType, rows] : m_AuctionInfoDic)
        menu.push_back(
            std::make_shared<MenuTypeInfo>(MenuTypeInfo{(*rows.front()).*type, rows.front()->MaintypeTxtid}));
    return menu;
}

CAuctionManager::Menu CAuctionManager::GetMainTypeInfos() const {
    return MainMenu(&CAuctionInfo::MainType);
}

CAuctionManager::Menu CAuctionManager::GetMainTypeTxtIds() const {
    return MainMenu(&CAuctionInfo::SubType);
}

CAuctionManager::Menu CAuctionManager::GetSubTypeInfos(int mainType) const {
    Menu menu;
    for (const auto& row : ValueOf(m_AuctionInfoDic, mainType))
        menu.push_back(std::make_shared<MenuTypeInfo>(MenuTypeInfo{row->SubType, row->SubtypeTxtid}));
    return menu;
}

std::vector<int> CAuctionManager::GetSubTypeTxtIds(int mainType) const {
    std::vector<int> ids;
    for (const auto& row : ValueOf(m_AuctionInfoDic, mainType)) ids.push_back(row->SubtypeTxtid);
    return ids;
}

std::shared_ptr<CAuctionInfo> CAuctionManager::GetAuctionInfo(int mainType, int subType) const {
    // If a pair of types occurs twice, the first row in table order wins.
    for (const auto& row : ValueOf(m_AuctionInfoDic, mainType)) {
        if (row->SubType == subType) return row;
    }
    return nullptr;
}

std::vector<int> CAuctionManager::GetQualitys(int mainType, int subType) const {
    auto row = GetAuctionInfo(mainType, subType);
    // A negative number would bring its minus sign in among the digits.
    if (!row || row->EffectQuality < 0) return {};
    std::vector<int> grades;
    // Each decimal digit is one quality, in the order written: 135 gives {1, 3, 5}.
    for (char digit : std::to_string(row->EffectQuality)) grades.push_back(digit - '0');
    return grades;
}

std::vector<int> CAuctionManager::GetLevels(int mainType, int subType) const {
    constexpr int Step = 10, MostSteps = 10000;
    auto row = GetAuctionInfo(mainType, subType);
    if (!row || row->EffectLevelstart <= 0 || row->EffectLevelend <= 0) return {};
    // The division drops a last part of under ten levels: 20 to 45 gives 2 steps and the list {20,
    // 30, 40}. An end ten or more below the start gives a negative count and so an empty list.
    int steps = std::min((row->EffectLevelend - row->EffectLevelstart) / Step, MostSteps);
    std::vector<int> levels;
    for (int i = 0; i <= steps; ++i) levels.push_back(row->EffectLevelstart + i * Step);
    return levels;
}
