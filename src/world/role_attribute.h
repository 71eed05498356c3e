#pragma once

#include <optional>

#include "engine/base/ordered_map.h"
#include "world/base_attribute.h"

class CPlayerChangeEquip;
struct CShapeshiftingInfo;
struct RoleAttributeInfo;
struct RoleCultivateInfo;
struct RoleDateInfo;

// A player: who he is, how he looks and what he wears, his skills and his honours.
class RoleAttribute final : public BaseAttribute {
 public:
    // Empties the skill lists too.
    void Initialize() override;

    // The row of the profession. It is looked up once.
    const std::shared_ptr<::RoleDateInfo>& RoleDateInfo();
    uint8_t MaxCultivate();
    int CultivateID();
    std::shared_ptr<::RoleCultivateInfo> RoleCultivateInfo();
    std::shared_ptr<::RoleAttributeInfo> RoleAttributeInfo();
    // The row of the player's present shape.
    std::shared_ptr<CShapeshiftingInfo> ChangeDateInfo() const;
    // The name of the player's scene object. Other players read `Name`.
    const std::string& PlayerName();

    // The skills of the profession. Each read builds the list anew, and with it the places of the slots.
    SkillList Skills();
    // The skills of the player's present shape.
    SkillList ChangeSkills();
    // Where the skill of the slot is in the list built last, or -1.
    int GetSpecialSkillIndex(SkillIndexPlayer Index) const;

    bool IsUseFlyItem() const { return FlyExlID != 0; }
    // Shows a change of the combat power.
    void RefreshFightValue(int fightValue, bool isHigher, int changeValue);
    // Dresses the player's model.
    void SetPlayerResInfo(const engine::Ref<Agent>& agent);
    // Clothes and hair, and the glow of the gear, for any model with the player's bones.
    void DressUp(CPlayerChangeEquip& clothes) const;
    void SetHair(CPlayerChangeEquip& clothes) const;
    void ShowGlow(const engine::Ref<engine::SceneObject>& model, const std::string& layer) const;
    // An item of 0 stands for the one in the slot.
    void SetEquipEffect(int equipType, uint8_t level, uint32_t excelID, const engine::Ref<Agent>& player);
    // Only armour, helmet and weapon are kept.
    void UpdateEquipInfo(int equipType, int forceLevel, int excelID);
    // Whether a position, seen from the player, is close in front of him.
    bool IsInCommonSkillRectangleRange(const engine::Vector3& pos);

    // Worn fashion, 0 for none.
    uint32_t FashionFaceId = 0, FashionHairId = 0, FashionClothesId = 0, FashionWingId = 0, FashionWeaponId = 0;
    // The combat power that came while the record of the main player's next body waited for its turn. It is newer than
    // the record's.
    std::optional<float> BattlePowerBeforeRecord;
    // The player's id among all servers.
    uint32_t GlobalDBID = 0;
    // Profession.
    uint8_t ProID = 0;
    int HeadModelID = 0, EquipHeadID = 0, EquipHeadForceLevel = 0;
    int BodyModelID = 0, EquipBodyID = 0, EquipBodyForceLevel = 0;
    int WingModelID = 0, EquipWingID = 0, EquipWingForceLevel = 0;
    int WeaponModelID = 0;
    uint8_t HairID = 0, FaceID = 0;
    uint32_t HairColor = 0, ComplexionColor = 0;
    int EquipWeaponID = 0, EquipWeaponForceLevel = 0;
    // DeadOnArrival for a player who came into sight dead, and has not been revived since.
    static constexpr int DeadOnArrival = 10;
    int BattleUnitLogic = 0;
    // Stamina.
    int Thew = 0;
    int ClearDungNum = 0;
    uint16_t FastRunNum = 0;
    int BuyThewNum = 0;
    int ChangeMode = 0, ChangeSkill = 0;
    std::string TeamName;
    int TeamID = 0;
    bool IsGetGuildWelfare = false;
    // 1 on a flight line.
    uint8_t IsFlying = 0;
    uint32_t FlyExlID = 0;
    uint8_t LineIndex = 0, PointIndex = 0;
    // Milliseconds.
    uint32_t FlyTime_Lt = 0;
    bool GmRightsLevel = false;
    int TitleId = 0;
    bool PlayReliveAction = false;
    int64_t N64Exploits = 0, N64AllExploits = 0;
    int WeekExploit = 0, WeekKillNum = 0;
    bool HasGetMilitaryReward = true;
    bool IsGetMilitaryReward = false;
    int HonourValue = 0, CurHonourValue = 0;
    int CurSignUpActivityID = 0;
    int HuntMagicMoney = 0, GodNessTear = 0;
    std::shared_ptr<engine::OrderedMap<int, int>> DicSkillIndex = std::make_shared<engine::OrderedMap<int, int>>();
    int64_t N64PkChangeTime = 0;

 private:
    void Offer(const SkillList& list, int skillId, SkillIndexPlayer slot, bool indexed);
    void OfferTalents(int talentType);

    std::string m_strPlayerName;
    SkillList m_Skills = std::make_shared<SkillList::element_type>();
    SkillList m_ChangeSkills = std::make_shared<SkillList::element_type>();
    std::shared_ptr<::RoleDateInfo> m_RoleDateInfo;
};
