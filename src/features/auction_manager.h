#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"

struct CAuctionInfo;

// The menus of the auction house, and the names that its search knows.
class CAuctionManager final : public engine::Component {
 public:
    // All that can be sold under one name.
    struct PropTextInfo {
        std::vector<int> ExcelIds;
        std::string Text;
    };
    struct MenuTypeInfo {
        int Type = -1, TextId = -1;
    };
    using Menu = std::vector<std::shared_ptr<MenuTypeInfo>>;

    void Awake() override;
    void OnDestroy() override;

    // The names that hold the text; none for a text with punctuation.
    std::vector<std::shared_ptr<PropTextInfo>> GetPropTextInfos(const std::string& text) const;
    Menu GetMainTypeInfos() const;
    // The menu of the main types, each with the type of its first sub-category.
    Menu GetMainTypeTxtIds() const;
    Menu GetSubTypeInfos(int mainType) const;
    std::vector<int> GetSubTypeTxtIds(int mainType) const;
    std::shared_ptr<CAuctionInfo> GetAuctionInfo(int mainType, int subType) const;
    // The qualities and levels that a sub-category can be narrowed to.
    std::vector<int> GetQualitys(int mainType, int subType) const;
    std::vector<int> GetLevels(int mainType, int subType) const;

 private:
    void OnInitAuctionData();
    void AddName(int excelID, int textID);
    Menu MainMenu(int CAuctionInfo::*type) const;

    // By main type.
    engine::OrderedMap<int, std::vector<std::shared_ptr<CAuctionInfo>>> m_AuctionInfoDic;
    engine::OrderedMap<std::string, std::shared_ptr<PropTextInfo>> m_PropTextInfos;
};
