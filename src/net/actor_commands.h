// What the main player wants to do, as the game server takes it. Each record builds one message. Positions are x and z
// on the ground, directions radians.
#pragma once

#include <cstdint>
#include <memory>

#include "net/pack_game_msg.h"

class ByteBuffer;

struct CCTOSMoveInfo : PositionPacking {
    CCTOSMoveInfo(float fNowX, float fNowY, float fTargetX, float fTargetY)
        : m_fPosX(fNowX), m_fPosZ(fNowY), m_fDesPosX(fTargetX), m_fDesPosZ(fTargetY) {}

    float m_fPosX, m_fPosZ;
    float m_fDesPosX, m_fDesPosZ;

    std::shared_ptr<ByteBuffer> MakeMoveCmd() const;
};

struct CCTOSMoveStop : PositionPacking {
    // Bits.
    enum MoveType { IDLE_NORMAL = 0, IDLE_FROMCLIENT = 1, IDLE_FROMSERVER = 2, IDLE_STOP = 4 };

    CCTOSMoveStop(float fNowX, float fNowY, float fTargetZ) : m_fPosX(fNowX), m_fPosZ(fNowY), m_fDir(fTargetZ) {}

    float m_fPosX, m_fPosZ;
    float m_fDir;

    std::shared_ptr<ByteBuffer> MakeMoveCmd() const;
};

struct CCTOSUseUpDataSkillInfo {
    // The message has no place for the last flag.
    CCTOSUseUpDataSkillInfo(uint16_t wMainSkillID, uint8_t iSelectType, uint32_t ySkillIndex, float fTargetX,
                            float fTargetZ, float fNowX, float fNowZ, float fDir, uint32_t dwTargetID,
                            uint8_t ySkillPhase, uint8_t yFlag, uint8_t yFlagBreakBefore);

    uint8_t m_ySkillPhase, m_yFlag;
    float m_fDesPosX, m_fDesPosZ;
    float m_fNowX, m_fNowZ;
    float m_fDir;
    uint32_t m_dwTargetLGID;
    uint16_t m_wMainSkillID;
    // Counts the uses.
    uint32_t m_iSkillIndex;
    // 0 when it is aimed at the target, 1 without one.
    uint8_t m_iSelectType;

    std::shared_ptr<ByteBuffer> MakeUseSkillCmd() const;
};

struct CCTOSTouchInfo {
    CCTOSTouchInfo(uint32_t nNpcCRID, float fNowX, float fNowY, float fDir)
        : m_nNpcCRID(nNpcCRID), m_fPosX(fNowX), m_fPosZ(fNowY), m_fDir(fDir) {}
    // Reads another form than the one that is sent: here the direction is a plain float.
    explicit CCTOSTouchInfo(ByteBuffer& buffer);

    uint32_t m_nNpcCRID;
    float m_fPosX, m_fPosZ;
    float m_fDir;

    std::shared_ptr<ByteBuffer> MakeTouchCmd() const;
};

struct CCTOSFlyInfo {
    uint8_t m_yFlyState, m_yLineIndex, m_yPointIndex;

    std::shared_ptr<ByteBuffer> FlyCmd() const;
};

struct CCTOSCollectionInfo {
    enum ENUM_BATTLEUNIT_GATHER_TYPE {
        GATHER_TYPE_COLLECTION,
        GATHER_TYPE_MINE,
        GATHER_TYPE_CUT_FUR,
        GATHER_TYPE_EXPLORE,
        GATHER_TYPE_FISHING,
        GATHER_TYPE_CATCH_INSECT,
        GATHER_TYPE_NUMBER
    };
    enum ENUM_BATTLEUNIT_COLLECTION_STEP {
        COLLECTION_STEP_START = -1,
        COLLECTION_STEP_GODOWN,
        COLLECTION_STEP_COLLECTING,
        COLLECTION_STEP_GOUP,
        COLLECTION_STEP_COMPLETE
    };

    uint8_t m_yGatherType, m_eCollectionStep;
    uint32_t m_dwCollectionID;

    std::shared_ptr<ByteBuffer> CollectionCmd() const;
};

// Keeps the connection alive.
struct CCTOSTimeInfo {
    std::shared_ptr<ByteBuffer> TimeCmd() const;
};
