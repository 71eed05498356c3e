#include "combat/damage/use_up_data_skill_damage.h"

#include <limits>

#include "net/byte_buffer.h"
#include "net/candgs_msg.h"
#include "net/pack_game_msg.h"

namespace {

// Bit 0: it hit; bit 1: critically; bits 2 to 5: the four knocks in their order.
uint8_t EffectBits(const CCTOSUseUpDataSkillDamage::Hit& hit) {
    bool knocks = hit.Effect >= ENUM_HIT_EFFECT::TYPE_HIT_STRAIGHT && hit.Effect <= ENUM_HIT_EFFECT::TYPE_HIT_FLYSKY;
    return uint8_t(1 | (hit.IsCritical ? 2 : 0) | (knocks ? 2 << hit.Effect : 0));
}

void WritePacked(ByteBuffer& message, float first, float second) {
    message.WriteUShort(PackGameMsg::PackMsgPosValue(first));
    message.WriteUShort(PackGameMsg::PackMsgPosValue(second));
}

}  // namespace

void CCTOSUseUpDataSkillDamage::Add(const Hit& hit) {
    if (Hits.size() < MaxHits) Hits.push_back(hit);
}

std::shared_ptr<ByteBuffer> CCTOSUseUpDataSkillDamage::MakeUseSkillDamageCmd() const {
    constexpr float Nowhere = std::numeric_limits<float>::lowest();
    auto message = std::make_shared<ByteBuffer>();
    if (Hits.empty()) return message;
    message->WriteUShort(GMI_CTOS_GS_CLIENT_DAMAGE);
    message->WriteInt(m_dwSkillIndex);
    message->WriteInt(m_dwSkillDamageID);
    message->WriteByte(uint8_t(Hits.size()));
    for (const Hit& hit : Hits) {
        message->WriteInt(hit.CRID);
        message->WriteFloat(hit.Damage);
        message->WriteByte(EffectBits(hit));
        if (hit.CriticalRoll > 0) WritePacked(*message, hit.CriticalRoll, hit.DamageRoll);
        if (hit.Landing.x > Nowhere && hit.Landing.y > Nowhere) WritePacked(*message, hit.Landing.x, hit.Landing.y);
    }
    return message;
}
