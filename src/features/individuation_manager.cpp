/*
 * Indexes the individuation table so that hair models, hair colours and heads can be looked up by
 * profession. The constructor only subscribes the three fill methods, so the getters answer 0
 * until the tables have loaded. Hair keys are digits taken from the row ids, and callers' indexes
 * are shifted by one to match them, while heads go by their position in a list.
 */
#include "features/individuation_manager.h"

#include "engine/base/integers.h"
#include "features/catalogue.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/individuation_info.h"

static int HairKeyOf(const CIndividuationInfo& row) {
    // The tens digit of the id is the style and the last digit the colour: 1234 gives 1234 / 10 =
    // 123, then 123 % 10 = 3.
    return row.ID / 10 % 10;
}

CIndividuationManager::CIndividuationManager() {
    auto& loaded = DataTableManager::Instance().OnFinishLoadTable;
    loaded += {this, &CIndividuationManager::InitHairColorResData};
    loaded += {this, &CIndividuationManager::InitHeadResData};
    loaded += {this, &CIndividuationManager::InitHairResData};
}

void CIndividuationManager::InitHairColorResData() {
    for (const auto& [id, row] : Rows<CIndividuationInfo>()) {
        auto& colours = m_hairColorResDic[row->ProID][HairKeyOf(*row)];
        // A row that ends in 0 is stored only if its style has no colour yet.
        if (int colour = row->ID % 10; colour != 0 || colours.empty()) colours.Add(colour, row->ColorRes);
    }
}

void CIndividuationManager::InitHeadResData() {
    constexpr int Hair = 1;
    for (const auto& [id, row] : Rows<CIndividuationInfo>()) {
        if (row->Part != Hair || m_headResDic.Contains(row->ProID)) m_headResDic[row->ProID].push_back(row->Res);
    }
}

void CIndividuationManager::InitHairResData() {
    for (const auto& [id, row] : Rows<CIndividuationInfo>()) m_hairResDic[row->ProID].Add(HairKeyOf(*row), row->Res);
}

int CIndividuationManager::GetHairResID(int iPro, int iHairIndex) const {
    // Index 2 looks up key 3, which is the style of a row such as 1234.
    return ValueOf(ValueOf(m_hairResDic, iPro), engine::WrappingAdd(iHairIndex, 1));
}

int CIndividuationManager::GetHairColorResID(int iPro, int iHairIndex, uint32_t iHairColorIndex) const {
    const auto& colours = ValueOf(ValueOf(m_hairColorResDic, iPro), engine::WrappingAdd(iHairIndex, 1));
    return ValueOf(colours, int(iHairColorIndex + 1));
}

int CIndividuationManager::GetHeadResID(int iPro, int iHeadIndex) const {
    const auto& heads = ValueOf(m_headResDic, iPro);
    // No shift here, because the list itself counts from 0. The range test turns a bad index into
    // 0.
    return iHeadIndex >= 0 && iHeadIndex < std::ssize(heads) ? heads[iHeadIndex] : 0;
}
