/*
 * Decodes the record of a player entering the world and copies it into the live player state.
 * Serialize works by position alone: the fields carry no tags, so one read of the wrong width or
 * in the wrong place shifts everything after it. SetMainBaseInfo then spreads the values over the
 * scene's player info, its role attributes and its settings manager. A new value therefore needs a
 * field, a read at the right place and an assignment.
 */
#include "world/player_enter_game_info.h"

#include "core/ioo.h"
#include "features/player_setting_manager.h"
#include "net/byte_buffer.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// The order of the pointers is the order in the buffer. An initializer list is walked from front
// to back, so reordering the list changes which value lands in which field.
void ReadFloats(ByteBuffer& buffer, std::initializer_list<float*> fields) {
    for (float* field : fields) *field = buffer.ReadFloat();
}

}  // namespace

bool CPlayerEnterGameInfo::Serialize(ByteBuffer& dataBuffer) {
    // These two values are not kept, but they must be read to move the buffer on to the quality
    // level.
    dataBuffer.ReadInt64();
    dataBuffer.ReadInt64();
    m_wQualityLevel = dataBuffer.ReadUShort();
    m_wQualitySubLevel = dataBuffer.ReadUShort();
    m_n64Money = dataBuffer.ReadInt64();
    m_n64BindMoney = dataBuffer.ReadInt64();
    m_nGoldReserve = dataBuffer.ReadInt();
    m_nBindGoldReserve = dataBuffer.ReadInt();
    m_wFastRunNum = dataBuffer.ReadUShort();
    ReadFloats(dataBuffer, {&m_fAp_Bas, &m_fMap_Bas, &m_fDp_Bas, &m_fMdp_Bas, &m_fAc_Bas, &m_fDh_Bas, &m_fAh_Bas,
                            &m_fCh_Bas, &m_fDc_Bas, &m_fSb_Bas, &m_fPt_Bas, &m_fAs_Bas});
    // Two more unused values, skipped so that the percentages start at the right place.
    dataBuffer.ReadFloat();
    dataBuffer.ReadFloat();
    ReadFloats(dataBuffer,
               {&m_fAc_Percent_Sum, &m_fDh_Percent_Sum, &m_fFeedBack_Sum, &m_fReduce_Damage_Sum, &m_fAdd_Damage_Sum,
                &m_fIce_Hurt_Sum, &m_fFire_Hurt_Sum, &m_fThunder_Hurt_Sum, &m_fWind_Hurt_Sum, &m_fLight_Hurt_Sum,
                &m_fDark_Hurt_Sum, &m_fIce_Ant_Sum, &m_fFire_Ant_Sum, &m_fThunder_Ant_Sum, &m_fWind_Ant_Sum,
                &m_fLight_Ant_Sum, &m_fDark_Ant_Sum, &m_fAdd_PSN_Damage_Sum});
    m_yElementType = dataBuffer.ReadByte();
    m_nThew = dataBuffer.ReadInt();
    m_byBuyThewNum = dataBuffer.ReadByte();
    m_byClearDungNum = dataBuffer.ReadByte();
    // The fight ability travels as a float, and the talent number after it as an int, whatever
    // their prefixes suggest.
    ReadFloats(dataBuffer, {&m_fNuQiVal, &m_nFightAbility});
    m_fTalentNumber = dataBuffer.ReadInt();
    m_fAhPercent_Base_Sum = dataBuffer.ReadFloat();
    m_nTotal64Exploits = dataBuffer.ReadInt64();
    m_n64Exploits = dataBuffer.ReadInt64();
    m_nEWExploit = dataBuffer.ReadInt();
    m_nEWKillEnemy = dataBuffer.ReadInt();
    m_playerSettingValue = dataBuffer.ReadUInt();
    ReadFloats(dataBuffer, {&m_fXuanYunQD, &m_fXuanYunKX, &m_fJIANSUQD, &m_fJIANSUKX, &m_fDINGSHENQD, &m_fDINGSHENKX,
                            &m_fCHENMOQD, &m_fCHENMOKX, &m_fZHONGDUQD, &m_fZHONGDUKX});
    m_yIsGetCorpsWelfare = dataBuffer.ReadByte();
    m_isGetMilitaryReward = dataBuffer.ReadByte();
    m_n64PkChangeTime = dataBuffer.ReadInt64();
    m_fDc_Percent_Sum = dataBuffer.ReadFloat();
    m_nHonourValue = dataBuffer.ReadInt();
    m_nCurHonourValue = dataBuffer.ReadInt();
    for (int* field : {&m_nCurSignUpActivityID, &m_LevelUpTime, &m_nHuntMagicMoney, &m_nGodNessTear}) {
        // Each of these needs four bytes, so each is read only if more than three remain. With 8
        // bytes left the first two are read and the others keep their value, 0 in a new record. As
        // they are told apart by position alone, a further optional field belongs at the end.
        if (dataBuffer.Length() - dataBuffer.Postion > 3) *field = dataBuffer.ReadInt();
    }
    return true;
}

void CPlayerEnterGameInfo::SetMainBaseInfo() const {
    // Without a scene there is no player info to fill, and the record is left unapplied.
    auto scene = Ioo::SceneManager();
    if (!scene) return;
    CMainPlayerInfo& user = *scene->UserInfo();
    RoleAttribute& role = *user.RoleAttribute;
    // The level arrives in 16 bits but is kept in 8, so it has to stay within 255; the sublevel is
    // not narrowed.
    role.CultivateLv = uint8_t(m_wQualityLevel);
    role.CultivateSubLv = m_wQualitySubLevel;
    // The currencies belong to the player info, while the combat values below go to the role
    // attributes.
    user.NotBindCoin = m_n64Money;
    user.BindCoin = m_n64BindMoney;
    user.NotBindDiamond = m_nGoldReserve;
    user.BindDiamond = m_nBindGoldReserve;

    role.Ap = m_fAp_Bas;
    role.Map = m_fMap_Bas;
    role.Dp = m_fDp_Bas;
    role.Mdp = m_fMdp_Bas;
    role.Ac = m_fAc_Bas;
    role.Dh = m_fDh_Bas;
    role.Ah = m_fAh_Bas;
    role.Ch = m_fCh_Bas;
    role.Dc = m_fDc_Bas;
    role.Sb = m_fSb_Bas;
    role.Pt = m_fPt_Bas;
    role.As = m_fAs_Bas;
    role.AcPercent = m_fAc_Percent_Sum;
    role.DhPercent = m_fDh_Percent_Sum;
    role.FeedBack = m_fFeedBack_Sum;
    role.ReduceDamage = m_fReduce_Damage_Sum;
    role.AddDamage = m_fAdd_Damage_Sum;
    role.IceHurt = m_fIce_Hurt_Sum;
    role.FireHurt = m_fFire_Hurt_Sum;
    role.ThunderHurt = m_fThunder_Hurt_Sum;
    role.WindHurt = m_fWind_Hurt_Sum;
    role.LightHurt = m_fLight_Hurt_Sum;
    role.DarkHurt = m_fDark_Hurt_Sum;
    role.IceAnt = m_fIce_Ant_Sum;
    role.FireAnt = m_fFire_Ant_Sum;
    role.ThunderAnt = m_fThunder_Ant_Sum;
    role.WindAnt = m_fWind_Ant_Sum;
    role.LightAnt = m_fLight_Ant_Sum;
    role.DarkAnt = m_fDark_Ant_Sum;
    role.AddDamageByPsn = m_fAdd_PSN_Damage_Sum;

    role.ElementType = m_yElementType;
    role.Thew = m_nThew;
    role.BuyThewNum = m_byBuyThewNum;
    role.ClearDungNum = m_byClearDungNum;
    role.FastRunNum = m_wFastRunNum;
    role.NuQiValue = m_fNuQiVal;
    role.BattlePower = m_nFightAbility;
    role.TalentNumber = m_fTalentNumber;
    role.FAhPercentBaseSum = m_fAhPercent_Base_Sum;
    role.N64AllExploits = m_nTotal64Exploits;
    role.N64Exploits = m_n64Exploits;
    role.WeekExploit = m_nEWExploit;
    role.WeekKillNum = m_nEWKillEnemy;

    // The setting bits are handed to their manager as one number, not unpacked here.
    user.PlayerSettingManager->SetSettingValue(uint32_t(m_playerSettingValue));

    role.XuanYunQD = m_fXuanYunQD;
    role.XuanYunKX = m_fXuanYunKX;
    role.JIANSUQD = m_fJIANSUQD;
    role.JIANSUKX = m_fJIANSUKX;
    role.DINGSHENQD = m_fDINGSHENQD;
    role.DINGSHENKX = m_fDINGSHENKX;
    role.CHENMOQD = m_fCHENMOQD;
    role.CHENMOKX = m_fCHENMOKX;
    role.ZHONGDUQD = m_fZHONGDUQD;
    role.ZHONGDUKX = m_fZHONGDUKX;
    // Only the value 1 counts as received; any other byte gives false. The next line follows the
    // same rule.
    role.IsGetGuildWelfare = m_yIsGetCorpsWelfare == 1;
    role.IsGetMilitaryReward = m_isGetMilitaryReward == 1;
    role.N64PkChangeTime = m_n64PkChangeTime;
    role.FDcpercentBaseSum = m_fDc_Percent_Sum;
    role.HonourValue = m_nHonourValue;
    role.CurHonourValue = m_nCurHonourValue;
    // Assigned even when the buffer ended before them, in which case the player gets the record's
    // zeros.
    role.CurSignUpActivityID = m_nCurSignUpActivityID;
    role.LastLevelUpTime = m_LevelUpTime;
    role.HuntMagicMoney = m_nHuntMagicMoney;
    role.GodNessTear = m_nGodNessTear;
}
