/*
 * Passes an actor's buff changes on to the CBufferManage it creates, and keeps no buff state of
 * its own beside that shared manager.
 */
#pragma once

#include <memory>

#include "combat/buffer_manage.h"

// Where an actor's buffs come in.
class CBufferPropertyEffect {
 public:
    explicit CBufferPropertyEffect(Agent& agent) : BuffManager(std::make_shared<CBufferManage>(agent)) {}

    void AddEffect(int buffId, int level, float time) { BuffManager->AddBuff(buffId, level, time); }
    void DelBuff(int buffId) { BuffManager->DelBuff(buffId); }
    void Clear() { BuffManager->Clear(); }

    std::shared_ptr<CBufferManage> BuffManager;
};
