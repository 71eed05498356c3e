#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "world/base_attribute.h"

class ByteBuffer;
struct EquipInfo;

// What the servers send when an object comes into view: one class for each kind of object. A record is read once, fills
// the object's attributes and is dropped. Every reader returns true; a record that ends too early throws a ReadError.

class CBaseInitDataBase {
 public:
    virtual ~CBaseInitDataBase() = default;
    bool SerializeBase(ByteBuffer& buffer);

    int m_nCRID = -1;
    // The object's row in the table of its kind.
    uint32_t m_dwExcelID = 0;
    uint32_t m_idScene = 0;
    float m_fPosX = 0, m_fPosY = 0, m_fPosZ = 0;
    // In radians.
    float m_fDir = 0;
    uint8_t m_yMoveMode = 0;
    int m_nPlanesId = 0;
};

class CDynamicInitDataBase : public CBaseInitDataBase {
 public:
    bool SerializeDynamic(ByteBuffer& buffer);

    uint8_t m_yGameSide = 0;
    float m_fDesPosX = 0, m_fDesPosZ = 0;
    float m_fScaling = 0;
    // The object is on its way to a destination.
    bool AutoMove = false;
};

class CFuncNPCInitData : public CDynamicInitDataBase {
 public:
    bool SerializeNPC(ByteBuffer& buffer);

    uint8_t m_chSeeMode = 0, m_chSeeModeVal = 0;
    uint8_t m_yObjType = 0;
    uint8_t m_yGatherNumber = 0;
    uint8_t m_yIdleActionID = 0;
    uint16_t m_wLevel = 0;
    uint8_t m_yRunState = 0;
    int m_nMapNpcId = 0;
    uint32_t m_dwAppearanceId = 0;
    float m_fRunSpeed = 0, m_fWalkSpeed = 0, m_fTurnSpeed = 0;
    uint8_t m_wFightState = 0;
    float m_fMaxHP = 0, m_fMaxHP0 = 0, m_fHP = 0;
};

class CMonsterInitData : public CFuncNPCInitData {
 public:
    virtual bool Serialize(ByteBuffer& buffer);

    MonsterSecondType m_secondType = MonsterSecondType::NPC_SECOND_TYPE_COMMON;
    float m_fAttackSpeed = 0;
    float m_fMaxMP = 0, m_fMaxMP0 = 0, m_fMP = 0;
    // The guild, and the guild's scene.
    int m_dwFactionID = 0;
    uint16_t m_wFactionSceneID = 0, m_wFactionSceneNGSID = 0;
    uint32_t m_followingObjectCRID = 0;
    int m_nCountry = 0;
    // The states as they were sent: a header bit for each status byte.
    std::array<uint8_t, 8> bit64StateHeader1{}, bit64StateHeader2{};
    std::vector<uint8_t> m_cBuffStatusFlag, m_cBuffFlagReleaser;
    StateBits<1024> bit1024StateHeader;
    uint32_t m_dwMasterCRID = 0;
    std::string m_wszMasterName;
    uint32_t m_dwPosFlag = 0;
    float m_fCamionLife = 0;
    uint32_t m_dwAbnormityState = 0;
    int m_nCampID = 0;
    uint32_t m_dwCustomShapeID = 0;
    uint8_t m_yTaskSign = 0;
    uint8_t m_yHousecarlAttribFlag = 0;
    uint8_t m_yAttachInfo = 0;
    uint32_t m_dwAttachID = 0;
    uint8_t m_byFormPos = 255, m_byForm = 0;
    float m_fPassBirthTime = 0;
    uint8_t m_yFightState = 0;
    uint8_t m_yHideLevel = 0, m_yAntiHideLevel = 0;
    uint16_t m_wLogicHideZone = 0;
    // Seconds.
    float m_fCommonLifeTime = 0;
    uint8_t m_yUnionID = 0;
    uint8_t yFireMode = 0;
    uint8_t m_yIsBirthAnimPlay = 0;
    uint16_t m_wNotHitNum = 0;
    uint8_t m_yUnBatable = 0;
    bool m_ServerSendMonAtt = false;
    float m_fMonsterAtt_Dp_Base = 0, m_fMonsterAtt_Mdp_Base = 0, m_fMonsterAtt_Dh_Base = 0, m_fMonsterAtt_Dc_Base = 0;
    float m_fMonsterAtt_Ice_Ant_Base = 0, m_fMonsterAtt_Fire_Ant_Base = 0, m_fMonsterAtt_Thunder_Ant_Base = 0,
          m_fMonsterAtt_Wind_Ant_Base = 0, m_fMonsterAtt_Light_Ant_Base = 0, m_fMonsterAtt_Dark_Ant_Base = 0;
    int m_nCapturePetOwnerID = 0, m_nCapturePetID = 0;
    std::shared_ptr<std::vector<int>> m_AttrTextIds;

 private:
    void ReadOwner(ByteBuffer& buffer, uint32_t flags);
    void ReadStates(ByteBuffer& buffer, std::array<uint8_t, 8>& header, int firstBit);
    void ReadCombatValues(ByteBuffer& buffer);
};

// One slot of a player's equipment.
class CChangeEquipmentInfo {
 public:
    bool Serialize(ByteBuffer& buffer);
    int GetEquipID() const { return int(m_dwExcelID); }
    int GetEquipForceLevel() const { return m_uSmeltLv; }
    std::shared_ptr<EquipInfo> GetModelInfo() const;
    // 0 for equipment without a row.
    int GetModelID() const;

    uint8_t m_uSmeltLv = 0;
    uint32_t m_dwExcelID = 0;
};

// A player.
class CSloderInitInfo final : public CMonsterInitData {
 public:
    bool Serialize(ByteBuffer& buffer) override;
    // Null for an empty slot.
    const std::shared_ptr<CChangeEquipmentInfo>& Equipment(EquipType slot) const {
        return m_acChangeEquipmentInfo[size_t(slot)];
    }

    int m_nBattleUnitLogic = 0;
    uint8_t m_yLevel = 0;
    uint8_t m_nProfession = 0;
    int m_ModelID = 0;
    int m_nChangeMode = 0, m_nChangeSkill = 0;
    uint16_t m_wPKType = 0;
    uint32_t m_dwGlobalDBID = 0;
    int m_nPlayerState = 0;
    int m_nRideState = 0;
    uint32_t m_dwRideExcelID = 0;
    int m_fPKValue = 0;
    std::string m_wszPlayerName;
    std::array<std::shared_ptr<CChangeEquipmentInfo>, EquipType::ET_Count> m_acChangeEquipmentInfo;
    int16_t m_usFactionMemberLevel = -1;
    int16_t m_usKindredType = 0;
    std::string m_wszTeamName;
    uint32_t m_dwTeamLeader = 0;
    uint16_t m_wPlayerRights = 0;
    uint8_t m_bIsApplyPlayer = 0;
    uint8_t m_bBlueName = 0;
    uint32_t m_dwObjAction = 0;
    uint32_t m_dwCamionID = 0;
    float m_fWalkQuotiety = 0;
    uint8_t m_yHoldWeaponState = 0;
    uint8_t m_yDressMode = 0;
    int titleId = 0;
    uint16_t m_wforcepraiseNameInfo = 0;
    uint8_t m_yVIPLevel = 0;
    uint8_t m_cWingFlyState = 0;
    uint8_t m_joinCampType = 0;
    uint8_t m_yIsNewPlayer = 0;
    uint8_t m_dwFaceID = 0, m_dwHairID = 0;
    uint32_t m_dwComplexionColor = 0, m_dwHairColor = 0;
    int m_teamID = 0;
    // 1 on a flight line.
    uint8_t m_yIsFlying = 0;
    uint32_t m_dwFlyExlID = 0;
    uint8_t m_yLineIndex = 0, m_yPointIndex = 0;
    uint32_t m_dwFlyTime_Lt = 0;
    // 1 while riding.
    uint8_t m_yVehicleState = 0;
    int m_nMountID = 0;
    // Combat power.
    float m_nAttackAbilityCreateObj = 0;
    // Worn fashion: face, hair, clothes, wing and weapon.
    uint32_t m_dwFadCloth_LX = 0, m_dwFadCloth_FX = 0, m_dwFadCloth_FZ = 0, m_dwFadCloth_CB = 0, m_dwFadCloth_WQ = 0;
    uint8_t m_nGuildWarTeamID = 0;
    int m_nGuildWarWeaponID = 0;
    int m_nPkRiskState = 0;
    int m_nBorderWarLetterID = 0;

 private:
    void ReadFlight(ByteBuffer& buffer);
};

class CItemBoxInitData final : public CBaseInitDataBase {
 public:
    // What follows depends on the second type, which must be set before.
    bool Serialize(ByteBuffer& buffer);

    MonsterSecondType m_secondType = MonsterSecondType::NPC_SECOND_TYPE_COMMON;
    int m_nItemBoxState = 0;
    int m_nMapNpcId = 0;
    uint8_t m_yGatherNumber = 0, m_yGatherState = 0;
    uint8_t m_yMachineDoorState = 0, m_yMachineGatherAbility = 0;
};

class CMachineDoorInitData final : public CBaseInitDataBase {
 public:
    bool Serialize(ByteBuffer& buffer);

    MonsterSecondType m_secondType = MonsterSecondType::NPC_SECOND_TYPE_COMMON;
    int m_nMapNpcId = 0;
    uint8_t m_yMachineDoorState = 0;
};

// A drop.
class CItemObjInitData final : public CBaseInitDataBase {
 public:
    bool Serialize(ByteBuffer& buffer);

    uint8_t m_yMoneyType = 0;
    int m_dwMoney = 0;
    // The player to whom the drop belongs, -1 for nobody.
    int m_dwPlayerGlobleID = -1;
    // The seconds for which the drop still belongs to that player.
    float m_fLeftTime = 0;
    int m_dwSubEffectFlag = 0;
    int m_nContain = 0;
    int m_nMatchingLevel = 0;
    // Where the drop fell from.
    float m_fOrigPosX = 0, m_fOrigPosZ = 0;
    uint8_t m_bGuildDistribItem = 0;
    uint8_t m_bJumpLogic = 0;
};

// The states of an actor as a property update brings them: a header bit for each pair of state and releaser.
class CExcepStateInfo {
 public:
    bool Serialize(ByteBuffer& buffer);

    int m_eCommandId = 108;
    StateBits<128> bit128StateHeader = NewStateBits<128>();
    uint8_t m_ySize = 0;
    std::vector<uint8_t> m_StateData, m_StateReleaser;
};
