#include "effects/effect_manager.h"

#include "core/logger.h"
#include "engine/base/format.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/effect_info.h"

void CEffectManager::Awake() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CEffectManager::OnInitAuctionData};
}

void CEffectManager::OnDestroy() {
    DataTableManager::Instance().OnFinishLoadTable -= {this, &CEffectManager::OnInitAuctionData};
}

void CEffectManager::OnInitAuctionData() {
    for (const auto& [id, row] : Rows<CEffectExtensions>()) {
        if (!m_EffectExtensions.try_emplace({row->EffectId, row->ModelId}, row).second) {
            Logger::LogError(engine::Format("请检查effect_extensions表中Id为：{0}的数据是否有重复！！！", row->Id));
        }
        m_EffectIds.insert(row->EffectId);
    }
}

std::shared_ptr<CEffectExtensions> CEffectManager::GetEffectExtension(int effectId, int modelId) const {
    auto found = m_EffectExtensions.find({effectId, modelId});
    return found == m_EffectExtensions.end() ? nullptr : found->second;
}
