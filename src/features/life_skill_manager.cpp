/*
 * Turns the craft tables into lookups for the rest of the game. The maps are empty until the
 * tables have finished loading; that event fills maps by row id and lists by craft, and the
 * getters only read them. Level-up rows and recipes are shared between both kinds of map, while
 * lists of products and materials are built anew on each call. A recipe leads to its products
 * through a separate preview table.
 */
#include "features/life_skill_manager.h"

#include "features/catalogue.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/life_skills.h"

using CraftItems = std::vector<std::shared_ptr<CLifeSkillManager::ItemInfo>>;

// An ExcelId of 0 or less marks an unused slot and is dropped, so a position in the list does not
// tell the slot number. Each kept slot is copied into an object of its own.
static void AddFilledSlots(CraftItems& list, std::initializer_list<CLifeSkillManager::ItemInfo> slots) {
    for (const auto& slot : slots) {
        if (slot.ExcelId > 0) list.push_back(std::make_shared<CLifeSkillManager::ItemInfo>(slot));
    }
}

template <class T, class Test>
static std::shared_ptr<T> FirstRow(const std::vector<std::shared_ptr<T>>& rows, Test test) {
    // The order of the rows decides between several matches. Each row is dereferenced before the
    // test, so the lists must not hold null.
    auto found = std::ranges::find_if(rows, [&](const auto& row) { return test(*row); });
    return found != rows.end() ? *found : nullptr;
}

void CLifeSkillManager::Awake() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CLifeSkillManager::OnInitLifeSkillData};
}

void CLifeSkillManager::OnDestroy() {
    // Takes off the handler that Awake added, so that the event does not call a destroyed
    // component.
    DataTableManager::Instance().OnFinishLoadTable -= {this, &CLifeSkillManager::OnInitLifeSkillData};
}

void CLifeSkillManager::OnInitLifeSkillData() {
    m_LifeSkillDic = Rows<CLifeSkills>();
    m_LifeSkillsLvupDic = Rows<CLifeSkillsLvup>();
    // The craft is the row id without its last two digits: 1203 / 100 puts the row under craft 12.
    for (const auto& [id, row] : m_LifeSkillsLvupDic) m_LifeSkillsLvupDics[row->ID / 100].push_back(row);
    for (const auto& [id, row] : Rows<CLifeSkillsLvupPreview>())
        m_LifeSkillsLvupPreviewDics[row->ID / 100].push_back(row);
    m_LifeSkillsCreateDic = Rows<CLifeSkillsCreate>();
    for (const auto& [id, recipe] : m_LifeSkillsCreateDic) {
        m_LifeSkillsCreateDics[recipe->SkillType].push_back(recipe);
        auto& parts = m_LifeSkillPartDics[recipe->SkillType];
        // A part is listed once, at its first recipe, however many recipes share it.
        if (!std::ranges::count(parts, recipe->Part)) parts.push_back(recipe->Part);
    }
    m_LifeSkillsCreatePreviewDic = Rows<CLifeSkillsCreatePreview>();
}

std::shared_ptr<CLifeSkills> CLifeSkillManager::GetLifeSkill(int id) const {
    return ValueOf(m_LifeSkillDic, id);
}

std::shared_ptr<CLifeSkillsLvup> CLifeSkillManager::GetLifeSkillLvup(int id) const {
    return ValueOf(m_LifeSkillsLvupDic, id);
}

std::shared_ptr<CLifeSkillsLvup> CLifeSkillManager::GetLifeSkillLvup(int id, int level) const {
    return FirstRow(ValueOf(m_LifeSkillsLvupDics, id), [&](const auto& row) { return row.Level == level; });
}

CLifeSkillManager::List<CLifeSkillsLvupPreview> CLifeSkillManager::GetLifeSkillsLvupPreviews(int id) const {
    return ValueOf(m_LifeSkillsLvupPreviewDics, id);
}

CLifeSkillManager::Recipe CLifeSkillManager::GetCLifeSkillsCreate(int id) const {
    return ValueOf(m_LifeSkillsCreateDic, id);
}

CLifeSkillManager::Recipe CLifeSkillManager::GetItemLevelToLifeSkillsCreate(int id, int itemLevel, int part) const {
    return FirstRow(ValueOf(m_LifeSkillsCreateDics, id),
                    [&](const auto& row) { return row.ItemLevel == itemLevel && row.Part == part; });
}

CLifeSkillManager::Recipe CLifeSkillManager::GetSkillLevelToLifeSkillsCreate(int id, int skillLevel, int part) const {
    return FirstRow(ValueOf(m_LifeSkillsCreateDics, id),
                    [&](const auto& row) { return row.SkillLevel == skillLevel && row.Part == part; });
}

std::vector<int> CLifeSkillManager::GetLifeSkillParts(int id) const {
    return ValueOf(m_LifeSkillPartDics, id);
}

std::vector<int> CLifeSkillManager::GetLifeSkillLevels(int id, int skillLevel, int part) const {
    std::vector<int> levels;
    for (const auto& recipe : ValueOf(m_LifeSkillsCreateDics, id)) {
        // The limit is inclusive: with skillLevel 3, recipes for 1, 2 and 3 count. Two recipes
        // with the same ItemLevel give it twice.
        if (recipe->SkillLevel <= skillLevel && recipe->Part == part) levels.push_back(recipe->ItemLevel);
    }
    return levels;
}

void CLifeSkillManager::AddProducts(const CLifeSkillsCreate& recipe, CraftItems& products) const {
    const auto& row = ValueOf(m_LifeSkillsCreatePreviewDic, recipe.PreviewId);
    if (!row) return;
// PRODUCT(3) reads CreateItem3 and CreateItem3Level; Num stays 0, as no count is read for
// products.
#define PRODUCT(n) ItemInfo{row->CreateItem##n, 0, row->CreateItem##n##Level}
    AddFilledSlots(products, {PRODUCT(1), PRODUCT(2), PRODUCT(3), PRODUCT(4), PRODUCT(5), PRODUCT(6), PRODUCT(7),
                              PRODUCT(8), PRODUCT(9), PRODUCT(10), PRODUCT(11), PRODUCT(12)});
#undef PRODUCT
}

CraftItems CLifeSkillManager::GetOutputItems(int id) const {
    CraftItems products;
    if (Recipe recipe = GetCLifeSkillsCreate(id)) AddProducts(*recipe, products);
    return products;
}

CraftItems CLifeSkillManager::GetPreviewOutputItems(int skillType) const {
    CraftItems products;
    // Nothing is merged here, so a product that several recipes share appears again for each of
    // them.
    for (const Recipe& recipe : ValueOf(m_LifeSkillsCreateDics, skillType)) AddProducts(*recipe, products);
    return products;
}

CraftItems CLifeSkillManager::GetLifeSkillProductionMaterials(int id) const {
    CraftItems materials;
    if (Recipe row = GetCLifeSkillsCreate(id)) {
        // The two values fill ExcelId and Num, and Level keeps its default of 0.
        AddFilledSlots(materials, {{row->Item1, row->ItemNum1},
                                   {row->Item2, row->ItemNum2},
                                   {row->Item3, row->ItemNum3},
                                   {row->Item4, row->ItemNum4},
                                   {row->Item5, row->ItemNum5}});
    }
    return materials;
}
