#include "combat/damage/damage_data_info.h"

#include "net/byte_buffer.h"

SDamageDataInfo::SDamageDataInfo(ByteBuffer& buffer) {
    buffer.ReadByte();
    m_bIsRebound = buffer.ReadByte() == 0;
    m_nBeHitState = buffer.ReadInt();
    m_eHurtType = ENUM_HURT_TYPE(buffer.ReadByte());
    m_wAttackerCRID = buffer.ReadUInt();
    m_fDamageValue = buffer.ReadFloat();
    if (m_nBeHitState == Deadly) {
        m_wResurrectTime = buffer.ReadUShort();
        m_nDamageID = buffer.ReadUInt();
    }
    m_bIsCheckClientDamage = buffer.ReadByte();
}
