/*
 * Holds the entry record between two steps: Serialize fills the fields from the buffer, then
 * SetMainBaseInfo hands them to the current scene's player. The order matters, since the fields
 * start at zero and applying an unread record would overwrite the player's values with zeros.
 */
#pragma once

#include <cstdint>

class ByteBuffer;

// What the game server tells of the main player when he enters the world. The record is read, copied into his state,
// and dropped.
class CPlayerEnterGameInfo {
 public:
    // Reads from the buffer's present position and leaves it behind the last field read.
    bool Serialize(ByteBuffer& dataBuffer);
    // Const because it changes the scene's player, not the record.
    void SetMainBaseInfo() const;
    void GetAllMoney(int64_t& money, int64_t& gold) const { money = m_n64BindMoney, gold = m_nGoldReserve; }

    int64_t m_n64Money = 0, m_n64BindMoney = 0;
    uint16_t m_wQualityLevel = 0, m_wQualitySubLevel = 0;
    int m_nGoldReserve = 0, m_nBindGoldReserve = 0;
    uint16_t m_wFastRunNum = 0;
    float m_fAp_Bas = 0, m_fMap_Bas = 0, m_fDp_Bas = 0, m_fMdp_Bas = 0, m_fAc_Bas = 0, m_fDh_Bas = 0, m_fAh_Bas = 0,
          m_fCh_Bas = 0, m_fDc_Bas = 0, m_fSb_Bas = 0, m_fPt_Bas = 0, m_fAs_Bas = 0;
    float m_fAc_Percent_Sum = 0, m_fDh_Percent_Sum = 0, m_fFeedBack_Sum = 0, m_fReduce_Damage_Sum = 0,
          m_fAdd_Damage_Sum = 0;
    float m_fIce_Hurt_Sum = 0, m_fFire_Hurt_Sum = 0, m_fThunder_Hurt_Sum = 0, m_fWind_Hurt_Sum = 0,
          m_fLight_Hurt_Sum = 0, m_fDark_Hurt_Sum = 0;
    float m_fIce_Ant_Sum = 0, m_fFire_Ant_Sum = 0, m_fThunder_Ant_Sum = 0, m_fWind_Ant_Sum = 0, m_fLight_Ant_Sum = 0,
          m_fDark_Ant_Sum = 0;
    float m_fAdd_PSN_Damage_Sum = 0;
    uint8_t m_yElementType = 0;
    int m_nThew = 0;
    uint8_t m_byBuyThewNum = 0, m_byClearDungNum = 0;
    float m_fNuQiVal = 0;
    // A float despite its prefix: it is read together with m_fNuQiVal through float pointers.
    float m_nFightAbility = 0;
    int m_fTalentNumber = 0;
    float m_fAhPercent_Base_Sum = 0;
    int64_t m_nTotal64Exploits = 0, m_n64Exploits = 0;
    int m_nEWExploit = 0, m_nEWKillEnemy = 0;
    // A bit each against invitations by friends, teams and guilds.
    uint32_t m_playerSettingValue = 0;
    float m_fXuanYunQD = 0, m_fXuanYunKX = 0, m_fJIANSUQD = 0, m_fJIANSUKX = 0, m_fDINGSHENQD = 0, m_fDINGSHENKX = 0,
          m_fCHENMOQD = 0, m_fCHENMOKX = 0, m_fZHONGDUQD = 0, m_fZHONGDUKX = 0;
    // Flags kept as raw bytes; SetMainBaseInfo turns them into booleans.
    uint8_t m_yIsGetCorpsWelfare = 0, m_isGetMilitaryReward = 0;
    int64_t m_n64PkChangeTime = 0;
    float m_fDc_Percent_Sum = 0;
    int m_nHonourValue = 0, m_nCurHonourValue = 0;
    // Older servers leave these out.
    int m_nCurSignUpActivityID = 0, m_LevelUpTime = 0, m_nHuntMagicMoney = 0, m_nGodNessTear = 0;
};
