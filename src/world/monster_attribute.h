#pragma once

#include "story/missions/mission_npc_state.h"
#include "world/base_attribute.h"

struct CShapeshiftingInfo;
struct MapNpc;
struct MonsterInfo;

// How players deal with a monster, an NPC, a box or a door.
NAMED_ENUM(ENUM_NPC_TYPE_PHONE, NPC_TYPE_NPC_PHONE, NPC_TYPE_MONST_PHONE, NPC_TYPE_GATHER_PHONE, NPC_TYPE_MACHINE_DOOR,
           NPC_TYPE_NO_INTERACTIVE_PHONE);

// What a pet is told to do.
NAMED_ENUM(EHirelingAction, HCM_IDLE, HCM_FOLLOW, HCM_ATTACK);

// A monster, a summoned creature, an escorted cart, an NPC, a box or a door.
class MonsterAttribute final : public BaseAttribute {
 public:
    // Empties the skill list too.
    void Initialize() override;

    // Rows that are looked up once.
    const std::shared_ptr<::MonsterInfo>& MonsterInfo();
    const std::shared_ptr<::MapNpc>& MapNpc();
    // The row of the present shape. A boss may take on several.
    std::shared_ptr<CShapeshiftingInfo> ChangeDateInfo() const;
    // The skills of the present shape. Each read builds the list anew.
    SkillList Skills();
    // Something is left in it, and the servers let players take it.
    bool CanBeGathered() const { return GatherState == 1 && GatherNumber != 0; }

    int MapMosterID = 0;
    ENUM_MISSION_NPC_STATE MissionState = ENUM_MISSION_NPC_STATE::ENUM_MISSION_NPC_STATE_INVALID;
    int ModelId = 0;
    // How many more hits do no damage.
    uint16_t NotHitNum = 0;
    uint16_t FightState = 0;
    ENUM_NPC_TYPE_PHONE MonsterType = ENUM_NPC_TYPE_PHONE::NPC_TYPE_NPC_PHONE;
    uint8_t GatherNumber = 0;
    uint8_t GatherState = 0;
    std::string WszMasterName;
    // The table's name, in the colour of the monster's relation to the main player. `Name` differs once the servers
    // have renamed the monster.
    std::string NameInTable;
    // The servers sent its combat values.
    bool ServerSendMonAtt = false;
    // Seconds.
    int LifeTime = 0;
    int64_t CreatTime = 0;
    // The monster's place in a formation, 255 for none.
    uint8_t FormPos = 255;
    EHirelingAction CurAction = EHirelingAction::HCM_IDLE;

 private:
    template <class T>
    struct Cached {
        std::shared_ptr<T> Row;
        bool Known = false;
    };
    template <class T>
    const std::shared_ptr<T>& LookUpOnce(Cached<T>& cache, int key);

    SkillList m_Skills = std::make_shared<SkillList::element_type>();
    Cached<::MonsterInfo> m_MonsterInfo;
    Cached<::MapNpc> m_MapNpc;
};
