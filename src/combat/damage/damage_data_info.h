#pragma once

#include <cstdint>

#include "engine/base/enum_names.h"

class ByteBuffer;

// What one hit did to an actor, as the server tells it or as the client has worked it out.
class SDamageDataInfo {
 public:
    NAMED_ENUM(ENUM_HURT_TYPE, E_HURT_TYPE_NONE = 0, E_HURT_TYPE_HP = 1, E_HURT_TYPE_MP = 2, E_HURT_TYPE_EXP = 4,
               E_HURT_TYPE_STRENGTH = 8, E_HURT_TYPE_HUNGER = 16);

    // Servers may send other states, which count as plain hits.
    enum BeHitState { Deadly = -1, Missed = 0, Hit = 1, Critical = 6, Absorbed = 10 };

    SDamageDataInfo() = default;
    explicit SDamageDataInfo(ByteBuffer& buffer);

    bool m_bIsRebound = false;
    int m_nBeHitState = Missed;
    ENUM_HURT_TYPE m_eHurtType = ENUM_HURT_TYPE::E_HURT_TYPE_NONE;
    uint32_t m_wAttackerCRID = 0;
    // A value above 0 heals.
    float m_fDamageValue = 0;
    // Sent only with a deadly hit.
    uint16_t m_wResurrectTime = 0;
    uint32_t m_nDamageID = 0;
    // 1 where the attacker's client has shown the hit already.
    uint8_t m_bIsCheckClientDamage = 0;
    // A player was hit.
    bool IsPlayer = false;
};
