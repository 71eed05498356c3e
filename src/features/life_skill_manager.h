#pragma once

#include <memory>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"

struct CLifeSkills;
struct CLifeSkillsCreate;
struct CLifeSkillsCreatePreview;
struct CLifeSkillsLvup;
struct CLifeSkillsLvupPreview;

// The crafts, their levels and their recipes. What is not there reads as null or as an empty list.
class CLifeSkillManager final : public engine::Component {
    template <class T>
    using List = std::vector<std::shared_ptr<T>>;
    template <class T>
    using By = engine::OrderedMap<int, T>;
    using Recipe = std::shared_ptr<CLifeSkillsCreate>;

 public:
    // A product with its level, or a material with its count.
    struct ItemInfo {
        int ExcelId = 0, Num = 0, Level = 0;
    };

    void Awake() override;
    void OnDestroy() override;
    void OnInitLifeSkillData();

    // The rows by the key of their table.
    std::shared_ptr<CLifeSkills> GetLifeSkill(int id) const;
    std::shared_ptr<CLifeSkillsLvup> GetLifeSkillLvup(int id) const;
    Recipe GetCLifeSkillsCreate(int id) const;
    List<ItemInfo> GetOutputItems(int id) const;
    List<ItemInfo> GetLifeSkillProductionMaterials(int id) const;

    // The rows by craft.
    std::shared_ptr<CLifeSkillsLvup> GetLifeSkillLvup(int id, int level) const;
    List<CLifeSkillsLvupPreview> GetLifeSkillsLvupPreviews(int id) const;
    Recipe GetItemLevelToLifeSkillsCreate(int id, int itemLevel, int part) const;
    Recipe GetSkillLevelToLifeSkillsCreate(int id, int skillLevel, int part) const;
    std::vector<int> GetLifeSkillParts(int id) const;
    // The levels of the items that can be made with this skill.
    std::vector<int> GetLifeSkillLevels(int id, int skillLevel, int part) const;
    List<ItemInfo> GetPreviewOutputItems(int skillType) const;

 private:
    void AddProducts(const CLifeSkillsCreate& recipe, List<ItemInfo>& products) const;

    By<std::shared_ptr<CLifeSkills>> m_LifeSkillDic;
    By<std::shared_ptr<CLifeSkillsLvup>> m_LifeSkillsLvupDic;
    By<Recipe> m_LifeSkillsCreateDic;
    By<std::shared_ptr<CLifeSkillsCreatePreview>> m_LifeSkillsCreatePreviewDic;
    // The rows by craft.
    By<List<CLifeSkillsLvup>> m_LifeSkillsLvupDics;
    By<List<CLifeSkillsLvupPreview>> m_LifeSkillsLvupPreviewDics;
    By<List<CLifeSkillsCreate>> m_LifeSkillsCreateDics;
    By<std::vector<int>> m_LifeSkillPartDics;
};
