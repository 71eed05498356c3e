#pragma once

#include <memory>

#include "engine/base/enum_names.h"

struct CBuffInfo;

// What a buff does: stun, freeze, poison, and so on.
NAMED_ENUM(EBaseBufferType, BT_Invalid, BT_Stn, BT_Frz, BT_Psn, BT_CannotAttack, BT_CannotMove, BT_Attribute = 100,
           Count);

// One buff on an actor.
class CBaseBufferProperty {
 public:
    // Take a record from the pool, and give it back. Only taking resets it.
    static std::shared_ptr<CBaseBufferProperty> Create();
    static void Delete(const std::shared_ptr<CBaseBufferProperty>& buff);

    int BuffId() const { return m_BuffId; }
    // Takes the type from the buff's row too.
    void SetBuffId(int buffId);
    // Null when the table lacks it.
    std::shared_ptr<CBuffInfo> BuffInfo() const;
    bool IsValid() const { return Time > 0.0000001f; }

    EBaseBufferType Type = EBaseBufferType::BT_Invalid;
    // The buff's time is not counted down: the server ends buffs.
    float Time = 0;
    int Level = 0;
    int Layer = 0;
    int MaxLayer = 1;
    bool IsTimeValid = true;

 private:
    int m_BuffId = -1;
};
