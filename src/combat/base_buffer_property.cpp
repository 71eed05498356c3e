/*
 * Hands out buff records from a queue of ended ones and makes a new record only when the queue is
 * empty.
 */
#include "combat/base_buffer_property.h"

#include "combat/buffer_property_pool.h"
#include "tables/find.h"
#include "tables/records/buff_info.h"

std::shared_ptr<CBaseBufferProperty> CBaseBufferProperty::Create() {
    return CObjectBufferPool::Instance().GetBuff();
}

void CBaseBufferProperty::Delete(const std::shared_ptr<CBaseBufferProperty>& buff) {
    CObjectBufferPool::Instance().ReturnBuff(buff);
}

void CBaseBufferProperty::SetBuffId(int buffId) {
    m_BuffId = buffId;
    // With no row for the id, Type keeps its value, which is BT_Invalid in a fresh record.
    if (auto row = BuffInfo()) Type = EBaseBufferType(row->BuffType);
}

std::shared_ptr<CBuffInfo> CBaseBufferProperty::BuffInfo() const {
    return Row<CBuffInfo>(m_BuffId);
}

std::shared_ptr<CBaseBufferProperty> CObjectBufferPool::GetBuff() {
    if (_pool.empty()) return std::make_shared<CBaseBufferProperty>();
    auto buff = _pool.front();
    _pool.pop_front();
    *buff = {};
    return buff;
}

// Give a record back once, and only when nobody uses it any more: the pool does not look for
// duplicates, and GetBuff will reset the record for its next holder.
void CObjectBufferPool::ReturnBuff(const std::shared_ptr<CBaseBufferProperty>& buff) {
    if (buff) _pool.push_back(buff);
}
