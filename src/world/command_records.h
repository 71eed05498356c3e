#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

class Agent;
class ByteBuffer;

// The commands that the server gives to one object. Two numbers have two names.
enum NEED_UPDATE_COMMAND_LIST {
    NUCL_NONE = -1,
    NUCL_IDLE,
    NUCL_LIE,
    NUCL_MOVE,
    NUCL_USE_LGS_ITEM,
    NUCL_BEAT_BACK,
    NUCL_DISSABLE_OP,
    NUCL_PICK_ITEM,
    NUCL_PICKTOUCH_ITEM,
    NUCL_TOUCH_OFF_EVENT,
    NUCL_RUN_EVENT,
    NUCL_DEATH,
    NUCL_DO_ACTION,
    NUCL_FLYSTATE,
    NUCL_TOJUMP,
    NUCL_RELIVE,
    NUCL_SKILL_INTONE,
    NUCL_SCALING,
    NUCL_CHANGE_HOLDWEAPONSTATE,
    NUCL_DO_COLLECTION,
    NUCL_MOUNT,
    NUCL_DISPLACEMENT,
    NUCL_CHANGE_MACHINE,
    NUCL_APPEARANCE,
    NUCL_RIDE,
    NUCL_FOLLOW_CAMION,
    NUCL_GRAB,
    NUCL_FREE_FLY,
    NUCL_LOGIC_END,
    NUCL_DO_ATTACK = 27,
    NUCL_STATE_END = 28,
    NUCL_SETPOS = 28,
    NUCL_UPDATE_GATHER_NUMBER = 60,
    NUCL_SETDIR,
    NUCL_DAMAGE,
    NUCL_CHANGE_EQUIPMENT,
    NUCL_CHANGE_RIDE_EQUIP,
    NUCL_SPECIAL_ACTION,
    NUCL_FABAO_SKILL,
    NUCL_DRESS_MODE,
    NUCL_HOLDHORSE,
    NUCL_CHANGE_FIGHT_STATE,
    NUCL_CHANGE_PET_ACTION,
    NUCL_ELEVATOR_ADD_PERSON,
    NUCL_ELEVATOR_DEL_PERSON,
    NUCL_ELEVATOR_TRANS_CMD,
    NUCL_CLEARBULLET,
    NUCL_CHANGE_EQUIPMENT_SMELT,
    NUCL_CREATE_CLIENT_EFFECT,
    NUCL_BEATACK,
    NUCL_UPDATE_GATHER_STATE,
    NUCL_SKILL_2_MOVE_STOP,
    NUCL_CHANGE_FADCLOTHES,
    NUCL_NUMBER,
};

// What commands carry. Positions are on the ground, directions in radians.
struct CSTOCMoveStopInfo {
    NAMED_ENUM(MoveType, IDLE_NORMAL = 0, IDLE_FROMCLIENT = 1, IDLE_FROMSERVER = 2, IDLE_STOP = 4);

    explicit CSTOCMoveStopInfo(ByteBuffer& buffer);

    float m_fPosX, m_fPosZ;
    float m_fDir;
    MoveType m_MoveType;
};

struct CSTOCMoveInfo {
    explicit CSTOCMoveInfo(ByteBuffer& buffer);
    // The object is at its destination already.
    bool IsStop() const;
    static float UnpackMsgPosValue(uint16_t value) { return float(value) * 0.05f; }
    static uint16_t PackMsgPosValue(float value);

    float m_fPosX, m_fPosZ;
    float m_fDesPosX, m_fDesPosZ;
    uint8_t m_iWalkState;
};

// What another character does with a skill.
struct CSTOCUseUpDataSkillInfo {
    explicit CSTOCUseUpDataSkillInfo(ByteBuffer& buffer);

    // Whether the actor is too far from where it uses the skill.
    bool IsMovePosition(const Agent& agent) const;
    // The caster's place on the ground once the skill is over: a dash ends at its aim.
    engine::Vector3 GetPlaceAfterwards(const Agent& agent) const;
    engine::Ref<Agent> GetTargetInfo() const;
    engine::Vector3 GetTargetPosition(const Agent& agent) const;
    // From the caster to the point, on the ground.
    float GetDistance(const engine::Vector3& target) const;

    uint8_t m_ySkillPhase;
    uint8_t m_yFlag;
    float m_fDesPosX, m_fDesPosZ;
    float m_fNowX, m_fNowZ;
    float m_fDir;
    uint32_t m_dwTargetLGID;
    uint16_t m_wMainSkillID;
    uint16_t m_usSubSkillID;
    // 1 when the point was chosen by hand.
    uint8_t m_iSelectType;
};

struct CSTOCCollectionInfo {
    explicit CSTOCCollectionInfo(ByteBuffer& buffer);

    uint8_t m_yGatherType;
    uint32_t m_dwCollectionID;
    uint8_t m_eCollectionStep;
    uint8_t m_CollectionTime;
    int m_nCollectTxtID;
    int m_nCollectIconID;
};

struct CSTOFfyState {
    explicit CSTOFfyState(ByteBuffer& buffer);

    uint8_t m_yFlyState;
    uint8_t m_yLineIndex;
    uint8_t m_yPointIndex;
    uint32_t FlyItemID;
};

// The slots to which items have gone.
class CSTOCUpdateItemPos {
 public:
    struct UpdateItemPosInfo {
        int m_ItemCRID = 2147483647;
        uint8_t m_bDesPanel = 255;
        uint8_t m_bDesPos = 255;
    };

    explicit CSTOCUpdateItemPos(ByteBuffer& buffer);

    std::vector<UpdateItemPosInfo> m_vUpdateInfo;
};
