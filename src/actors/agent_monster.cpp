#include "actors/agent_monster.h"

#include "world/monster_attribute.h"

void AgentMonster::Initialize() {
    MonsterAttribute = std::dynamic_pointer_cast<::MonsterAttribute>(m_baseAttribute);
    if (MonsterAttribute) {
        BrType = MonsterAttribute->BrObjType;
        ExcelId = MonsterAttribute->ExcelID;
    }
    Agent::Initialize();
}

void AgentMonster::UpdateActor(uint16_t sPropID, const std::shared_ptr<ByteBuffer>& buffer, uint16_t sPropSize) {
    Agent::UpdateActor(sPropID, buffer, sPropSize);
    if (MonsterAttribute != m_baseAttribute)
        MonsterAttribute = std::dynamic_pointer_cast<::MonsterAttribute>(m_baseAttribute);
}
