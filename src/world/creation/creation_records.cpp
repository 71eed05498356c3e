/*
 * Decodes the records with which the server creates characters, monsters, NPCs, item boxes, doors
 * and dropped items. The records build on each other: a CSloderInitInfo first reads all of a
 * monster, which reads an NPC, then a dynamic object, then the base, while boxes, doors and items
 * start straight from the base. Most levels read flags of their own that tell which optional
 * fields follow, so the same bit means something else at each level. Nothing marks a field in the
 * stream, so the order and width of the reads must match it exactly.
 */
#include "world/creation/creation_records.h"

#include <algorithm>

#include "net/byte_buffer.h"
#include "net/pack_game_msg.h"
#include "tables/find.h"
#include "tables/records/equip_info.h"

namespace {

bool Has(uint32_t flags, uint32_t flag) {
    return PackGameMsg::IsHaveFlag(flags, flag);
}

float ReadCoordinate(ByteBuffer& buffer) {
    return PackGameMsg::UnpackMsgPosValue(buffer.ReadUShort());
}

bool BitAt(const std::array<uint8_t, 8>& bytes, int bit) {
    // The remainder is taken first, then the shift, then the mask: bit 10 is bit 2 of byte 1.
    return bytes[size_t(bit / 8)] >> bit % 8 & 1;
}

// Doors with a handle and collection points can be gathered.
bool IsGathered(MonsterSecondType type) {
    return type == MonsterSecondType::NPC_SECOND_TYPE_CAN_OPEN_DOOR ||
           type == MonsterSecondType::NPC_SECOND_TYPE_FUBEN_COLLECTION;
}

}  // namespace

bool CBaseInitDataBase::SerializeBase(ByteBuffer& buffer) {
    m_nCRID = buffer.ReadInt();
    m_dwExcelID = buffer.ReadUInt();
    uint8_t flags = buffer.ReadByte();
    m_idScene = buffer.ReadUInt();
    m_fPosX = ReadCoordinate(buffer);
    m_fPosY = ReadCoordinate(buffer);
    m_fPosZ = ReadCoordinate(buffer);
    // This flag works the other way round: when it is set, no direction follows and m_fDir keeps
    // the value it had.
    if (!Has(flags, 0x01)) m_fDir = PackGameMsg::ReadDir256(buffer.ReadByte());
    m_yMoveMode = buffer.ReadByte();
    m_nPlanesId = buffer.ReadInt();
    return true;
}

bool CDynamicInitDataBase::SerializeDynamic(ByteBuffer& buffer) {
    SerializeBase(buffer);
    uint8_t flags = buffer.ReadByte();
    m_yGameSide = buffer.ReadByte();
    // Here too a set flag means absence. A destination is in the stream only for an object that
    // moves by itself, so the two reads must depend on the same test.
    AutoMove = !Has(flags, 0x01);
    if (AutoMove) {
        m_fDesPosX = ReadCoordinate(buffer);
        m_fDesPosZ = ReadCoordinate(buffer);
    }
    // The scale comes in twentieths, so 20 means 1 and 30 means 1.5. Flag 0x20 only chooses the
    // width: one byte reaches up to 12.75, two bytes go further. Flag 0x02 leaves the scale out
    // altogether.
    if (!Has(flags, 0x02)) m_fScaling = float(Has(flags, 0x20) ? buffer.ReadByte() : buffer.ReadUShort()) / 20;
    return true;
}

bool CFuncNPCInitData::SerializeNPC(ByteBuffer& buffer) {
    SerializeDynamic(buffer);
    uint8_t flags = buffer.ReadByte();
    if (Has(flags, 0x04)) {
        m_chSeeMode = buffer.ReadByte();
        m_chSeeModeVal = buffer.ReadByte();
    }
    m_yObjType = buffer.ReadByte();
    if (Has(flags, 0x10)) m_yGatherNumber = buffer.ReadByte();
    if (Has(flags, 0x20)) m_yIdleActionID = buffer.ReadByte();
    m_wLevel = buffer.ReadUShort();
    m_yRunState = buffer.ReadByte();
    m_nMapNpcId = buffer.ReadInt();
    m_dwAppearanceId = buffer.ReadUInt();
    m_fRunSpeed = buffer.ReadFloat();
    m_fWalkSpeed = buffer.ReadFloat();
    m_wFightState = buffer.ReadByte();
    // The stream has no health at this level, so an NPC gets a fixed 5 of 5. A monster replaces
    // all three values right after this call, which is why SerializeNPC has to run before its own
    // reads.
    m_fMaxHP = m_fMaxHP0 = m_fHP = 5;
    return true;
}

bool CMonsterInitData::Serialize(ByteBuffer& buffer) {
    SerializeNPC(buffer);
    m_fMaxHP = buffer.ReadFloat();
    m_fMaxHP0 = buffer.ReadFloat();
    m_fHP = buffer.ReadFloat();
    m_fAttackSpeed = buffer.ReadFloat();
    m_fMaxMP = buffer.ReadFloat();
    m_fMaxMP0 = buffer.ReadFloat();
    m_fMP = buffer.ReadFloat();

    uint32_t flags = buffer.ReadUInt();
    if (Has(flags, 0x01)) {
        m_dwFactionID = buffer.ReadInt();
        // An id of -1 means no faction, and then the two scene numbers are not sent either,
        // although the flag is set.
        if (m_dwFactionID != -1) {
            m_wFactionSceneID = buffer.ReadUShort();
            m_wFactionSceneNGSID = buffer.ReadUShort();
        }
    }
    if (Has(flags, 0x02)) m_followingObjectCRID = buffer.ReadUInt();
    // The country is always sent; the flag only tells whether it takes one byte or four.
    m_nCountry = Has(flags, 0x40) ? buffer.ReadByte() : buffer.ReadInt();
    // ReadStates writes into this array, so it must exist before the calls below. If both halves
    // are left out, it stays all false.
    bit1024StateHeader = NewStateBits<1024>();
    // For both halves a set flag means that the half is missing. The first fills states 0 to 511,
    // the second 512 to 1023.
    if (!Has(flags, 0x1000)) ReadStates(buffer, bit64StateHeader1, 0);
    if (!Has(flags, 0x2000000)) ReadStates(buffer, bit64StateHeader2, 512);
    // Any of the three flags brings the owner's id and name, and ReadOwner tests them again for
    // the fields that only some of them bring.
    if (flags & (0x04 | 0x08 | 0x80000)) ReadOwner(buffer, flags);
    if (Has(flags, 0x80)) m_dwAbnormityState = buffer.ReadUInt();
    if (Has(flags, 0x100)) m_nCampID = buffer.ReadByte();
    if (Has(flags, 0x200)) m_dwCustomShapeID = buffer.ReadUInt();
    if (Has(flags, 0x400)) m_yTaskSign = buffer.ReadByte();
    if (Has(flags, 0x800)) m_yHousecarlAttribFlag = buffer.ReadByte();
    if (Has(flags, 0x40000)) {
        m_yAttachInfo = buffer.ReadByte();
        m_dwAttachID = buffer.ReadUInt();
    }
    // 255 is assigned when no position is sent, so that 0 remains a value that the server can
    // send.
    m_byFormPos = Has(flags, 0x4000) ? buffer.ReadByte() : uint8_t(255);
    if (Has(flags, 0x8000)) m_byForm = buffer.ReadByte();
    if (Has(flags, 0x10000)) m_fPassBirthTime = buffer.ReadFloat();
    m_yFightState = buffer.ReadByte();
    if (Has(flags, 0x100000)) m_yHideLevel = buffer.ReadByte();
    if (Has(flags, 0x200000)) m_yAntiHideLevel = buffer.ReadByte();
    if (Has(flags, 0x400000)) m_wLogicHideZone = buffer.ReadUShort();
    if (Has(flags, 0x800000)) m_fCommonLifeTime = buffer.ReadFloat();
    if (Has(flags, 0x1000000)) m_yUnionID = buffer.ReadByte();
    yFireMode = buffer.ReadByte();
    m_yIsBirthAnimPlay = buffer.ReadByte();
    m_wNotHitNum = buffer.ReadUShort();
    m_yUnBatable = buffer.ReadByte();
    if (Has(flags, 0x8000000)) ReadCombatValues(buffer);
    if (Has(flags, 0x10000000)) {
        m_nCapturePetOwnerID = buffer.ReadInt();
        m_nCapturePetID = buffer.ReadInt();
    }
    // This list has a marker byte of its own instead of a flag. The vector is made only when the
    // marker is 1, and it can be empty if the count is 0.
    if (buffer.ReadByte() == 1) {
        m_AttrTextIds = std::make_shared<std::vector<int>>();
        for (int left = buffer.ReadByte(); left > 0; --left) m_AttrTextIds->push_back(buffer.ReadInt());
    }
    return true;
}

void CMonsterInitData::ReadStates(ByteBuffer& buffer, std::array<uint8_t, 8>& header, int firstBit) {
    for (uint8_t& byte : header) byte = buffer.ReadByte();
    // Each set header bit stands for a group of eight states and is followed by two bytes: the
    // states of the group and its releaser. With firstBit 512, group 3 and a status of 5, states
    // 536 and 538 are set. Groups without a header bit take no bytes.
    for (int i = 0; i < 64; ++i) {
        if (!BitAt(header, i)) continue;
        uint8_t status = buffer.ReadByte();
        m_cBuffStatusFlag.push_back(status);
        for (int j = 0; j < 8; ++j) {
            if (status >> j & 1) (*bit1024StateHeader)[size_t(firstBit + 8 * i + j)] = 1;
        }
        // One entry goes into each list per group, so equal indexes in the two lists belong
        // together, also across both calls.
        m_cBuffFlagReleaser.push_back(buffer.ReadByte());
    }
}

void CMonsterInitData::ReadOwner(ByteBuffer& buffer, uint32_t flags) {
    m_dwMasterCRID = buffer.ReadUInt();
    m_wszMasterName = buffer.ReadStringByByte();
    if (flags & (0x04 | 0x80000)) m_dwPosFlag = buffer.ReadUInt();
    if (Has(flags, 0x08)) m_fCamionLife = buffer.ReadFloat();
}

void CMonsterInitData::ReadCombatValues(ByteBuffer& buffer) {
    // The order of the pointers is the order in the stream, so a new value has to go where the
    // server puts it.
    for (float* value :
         {&m_fMonsterAtt_Dp_Base, &m_fMonsterAtt_Mdp_Base, &m_fMonsterAtt_Dh_Base, &m_fMonsterAtt_Dc_Base,
          &m_fMonsterAtt_Ice_Ant_Base, &m_fMonsterAtt_Fire_Ant_Base, &m_fMonsterAtt_Thunder_Ant_Base,
          &m_fMonsterAtt_Wind_Ant_Base, &m_fMonsterAtt_Light_Ant_Base, &m_fMonsterAtt_Dark_Ant_Base}) {
        *value = buffer.ReadFloat();
    }
    // Tells values that were sent from those that merely kept their defaults.
    m_ServerSendMonAtt = true;
}

bool CChangeEquipmentInfo::Serialize(ByteBuffer& buffer) {
    // This byte is not kept, but it has to be consumed before the level.
    buffer.ReadByte();
    m_uSmeltLv = buffer.ReadByte();
    m_dwExcelID = buffer.ReadUInt();
    return true;
}

std::shared_ptr<EquipInfo> CChangeEquipmentInfo::GetModelInfo() const {
    return Row<EquipInfo>(GetEquipID());
}

int CChangeEquipmentInfo::GetModelID() const {
    auto row = GetModelInfo();
    // Equipment without a row in the table gives model 0.
    return row ? row->ModelResourceID : 0;
}

bool CSloderInitInfo::Serialize(ByteBuffer& buffer) {
    CMonsterInitData::Serialize(buffer);
    // These flags are separate from those that the monster part has just read, and all tests below
    // refer to them.
    uint32_t flags = buffer.ReadUInt();
    if (Has(flags, 0x01)) m_nBattleUnitLogic = buffer.ReadByte();
    m_yLevel = buffer.ReadByte();
    m_nProfession = buffer.ReadByte();
    m_ModelID = buffer.ReadInt();
    m_nChangeMode = buffer.ReadInt();
    m_nChangeSkill = buffer.ReadInt();
    // Without the flag the mode is 1, the number that PK_SWITCH_PEACE_NEW has in BaseAttribute.
    m_wPKType = Has(flags, 0x02) ? buffer.ReadUShort() : uint16_t(1);
    m_dwGlobalDBID = buffer.ReadUInt();
    if (Has(flags, 0x08)) m_nPlayerState = buffer.ReadByte();
    if (Has(flags, 0x10)) m_nRideState = buffer.ReadByte();
    if (Has(flags, 0x20)) m_dwRideExcelID = buffer.ReadUInt();
    if (Has(flags, 0x40)) m_fPKValue = buffer.ReadInt();
    m_wszPlayerName = buffer.ReadStringByByte();
    // Bit i tells whether slot i has equipment: a mask of 5 is followed by entries for slots 0 and
    // 2. The other slots are not touched, so a reader must expect null there. The array can have
    // 32 slots at most, the width of the mask.
    uint32_t slots = buffer.ReadUInt();
    for (size_t i = 0; i < m_acChangeEquipmentInfo.size(); ++i) {
        if (!(slots >> i & 1)) continue;
        m_acChangeEquipmentInfo[i] = std::make_shared<CChangeEquipmentInfo>();
        m_acChangeEquipmentInfo[i]->Serialize(buffer);
    }
    if (Has(flags, 0x80)) {
        m_usFactionMemberLevel = buffer.ReadShort();
        m_usKindredType = buffer.ReadShort();
    }
    // From here on the fields do not come in the order of their flag bits. Sorting the tests by
    // bit would break the reading.
    if (Has(flags, 0x200000)) m_wszTeamName = buffer.ReadStringByByte();
    if (Has(flags, 0x400)) m_dwTeamLeader = buffer.ReadUInt();
    if (Has(flags, 0x2000)) m_wPlayerRights = buffer.ReadUShort();
    m_bIsApplyPlayer = buffer.ReadByte();
    m_bBlueName = buffer.ReadByte();
    if (Has(flags, 0x80000)) m_dwObjAction = buffer.ReadUInt();
    if (Has(flags, 0x100000)) {
        m_dwCamionID = buffer.ReadUInt();
        m_fWalkQuotiety = buffer.ReadFloat();
    }
    if (Has(flags, 0x8000)) m_yHoldWeaponState = buffer.ReadByte();
    if (Has(flags, 0x10000)) m_yDressMode = buffer.ReadByte();
    m_byForm = buffer.ReadByte();
    m_yRunState = buffer.ReadByte();
    if (Has(flags, 0x400000)) titleId = buffer.ReadInt();
    if (Has(flags, 0x800000)) m_wforcepraiseNameInfo = buffer.ReadUShort();
    if (Has(flags, 0x1000000)) m_yVIPLevel = buffer.ReadByte();
    m_cWingFlyState = buffer.ReadByte();
    m_joinCampType = buffer.ReadByte();
    m_yIsNewPlayer = buffer.ReadByte();
    m_yIsBirthAnimPlay = buffer.ReadByte();
    m_dwFaceID = buffer.ReadByte();
    m_dwHairID = buffer.ReadByte();
    m_dwComplexionColor = buffer.ReadUInt();
    m_dwHairColor = buffer.ReadUInt();
    if (Has(flags, 0x2000000)) m_teamID = buffer.ReadInt();
    // The length of this part depends on its own first byte, not on the flags.
    ReadFlight(buffer);
    m_yVehicleState = buffer.ReadByte();
    m_nMountID = buffer.ReadInt();
    m_nAttackAbilityCreateObj = buffer.ReadFloat();
    // As with the combat values, the order of this list is the order in the stream.
    for (uint32_t* fashion :
         {&m_dwFadCloth_LX, &m_dwFadCloth_FX, &m_dwFadCloth_FZ, &m_dwFadCloth_CB, &m_dwFadCloth_WQ}) {
        *fashion = buffer.ReadUInt();
    }
    m_nGuildWarTeamID = buffer.ReadByte();
    m_nGuildWarWeaponID = buffer.ReadInt();
    if (Has(flags, 0x4000000)) m_nPkRiskState = buffer.ReadInt();
    m_nBorderWarLetterID = buffer.ReadInt();
    return true;
}

void CSloderInitInfo::ReadFlight(ByteBuffer& buffer) {
    m_yIsFlying = buffer.ReadByte();
    // Only a state of 1 is followed by the flight's data. For other states the next byte already
    // belongs to the vehicle state that the caller reads.
    if (m_yIsFlying != 1) return;
    m_dwFlyExlID = buffer.ReadUInt();
    m_yLineIndex = buffer.ReadByte();
    m_yPointIndex = buffer.ReadByte();
    m_dwFlyTime_Lt = buffer.ReadUInt();
}

bool CItemBoxInitData::Serialize(ByteBuffer& buffer) {
    SerializeBase(buffer);
    m_nItemBoxState = buffer.ReadInt();
    m_nMapNpcId = buffer.ReadInt();
    // The second type is not in this stream, so m_secondType must be set before the call. It
    // decides whether the four gathering bytes are read.
    if (!IsGathered(m_secondType)) return true;
    m_yGatherNumber = buffer.ReadByte();
    m_yGatherState = buffer.ReadByte();
    m_yMachineDoorState = buffer.ReadByte();
    m_yMachineGatherAbility = buffer.ReadByte();
    return true;
}

bool CMachineDoorInitData::Serialize(ByteBuffer& buffer) {
    SerializeBase(buffer);
    m_nMapNpcId = buffer.ReadInt();
    m_yMachineDoorState = buffer.ReadByte();
    return true;
}

bool CItemObjInitData::Serialize(ByteBuffer& buffer) {
    SerializeBase(buffer);
    buffer.ReadByte();
    uint8_t flags = buffer.ReadByte();
    // The type takes four bytes in the stream, though only the lowest is kept. Type and amount
    // share one flag, as do the two fields after them, and each field gets a fixed value when its
    // flag is missing.
    m_yMoneyType = Has(flags, 0x01) ? uint8_t(buffer.ReadInt()) : uint8_t(0);
    m_dwMoney = Has(flags, 0x01) ? buffer.ReadInt() : 0;
    m_dwPlayerGlobleID = Has(flags, 0x02) ? buffer.ReadInt() : -1;
    m_fLeftTime = Has(flags, 0x02) ? buffer.ReadFloat() : 0;
    m_dwSubEffectFlag = Has(flags, 0x04) ? buffer.ReadInt() : 0;
    // A count below 1 is raised to 1, so an item that comes with 0 still counts as one.
    m_nContain = Has(flags, 0x08) ? std::max(buffer.ReadInt(), 1) : 1;
    m_nMatchingLevel = Has(flags, 0x10) ? buffer.ReadByte() : 0;
    // Without an origin of its own the item starts where it lies. This relies on SerializeBase
    // having read the position already.
    m_fOrigPosX = Has(flags, 0x20) ? ReadCoordinate(buffer) : m_fPosX;
    m_fOrigPosZ = Has(flags, 0x20) ? ReadCoordinate(buffer) : m_fPosZ;
    if (Has(flags, 0x40)) m_bGuildDistribItem = buffer.ReadByte();
    m_bJumpLogic = 1;
    return true;
}

bool CExcepStateInfo::Serialize(ByteBuffer& buffer) {
    for (size_t i = 0; i < 128; i += 8) {
        uint8_t byte = buffer.ReadByte();
        // Every flag is written, so earlier states are cleared as well as set. A value of 9 in the
        // third byte sets flags 16 and 19 and clears the other six from 16 to 23.
        for (size_t j = 0; j < 8; ++j) (*bit128StateHeader)[i + j] = byte >> j & 1;
    }
    // The tail is optional: if the buffer ends after the 16 state bytes, the size is 0 and no
    // pairs are read.
    m_ySize = buffer.Postion < buffer.Length() ? buffer.ReadByte() : uint8_t(0);
    for (int left = m_ySize; left > 0; --left) {
        // State and releaser alternate in the stream, so both lists grow together and share their
        // indexes.
        m_StateData.push_back(buffer.ReadByte());
        m_StateReleaser.push_back(buffer.ReadByte());
    }
    return true;
}
