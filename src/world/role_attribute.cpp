#include "world/role_attribute.h"

#include "actors/agent.h"
#include "core/ioo.h"
#include "engine/members/type_of.h"
#include "features/individuation_manager.h"
#include "features/items/item_tables.h"
#include "models/look/equip_effect_manager.h"
#include "models/look/player_change_equip.h"
#include "tables/find.h"
#include "tables/records/fashion.h"
#include "tables/records/role_cultivate_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/talent_type.h"
#include "ui/hud/fight_value_show.h"
#include "ui/panel_manager.h"
#include "world/scene_manager.h"

using Slot = SkillIndexPlayer;

namespace {

int FashionModel(uint32_t id) {
    return id != 0 ? GetFashionModleId(int(id)) : 0;
}

}  // namespace

void RoleAttribute::Initialize() {
    BaseAttribute::Initialize();
    m_Skills = std::make_shared<SkillList::element_type>();
    m_ChangeSkills = std::make_shared<SkillList::element_type>();
}

const std::shared_ptr<::RoleDateInfo>& RoleAttribute::RoleDateInfo() {
    if (!m_RoleDateInfo) m_RoleDateInfo = Row<::RoleDateInfo>(ExcelID);
    return m_RoleDateInfo;
}

uint8_t RoleAttribute::MaxCultivate() {
    return RoleDateInfo() ? RoleDateInfo()->MaxCultivate : uint8_t(0);
}

int RoleAttribute::CultivateID() {
    return RoleDateInfo() ? RoleDateInfo()->CultivateId + std::min(CultivateLv, MaxCultivate()) - 1 : 0;
}

std::shared_ptr<::RoleCultivateInfo> RoleAttribute::RoleCultivateInfo() {
    return Row<::RoleCultivateInfo>(CultivateID());
}

std::shared_ptr<::RoleAttributeInfo> RoleAttribute::RoleAttributeInfo() {
    auto cultivation = RoleCultivateInfo();
    if (!cultivation) return nullptr;
    return Row<::RoleAttributeInfo>(cultivation->AttributeId);
}

std::shared_ptr<CShapeshiftingInfo> RoleAttribute::ChangeDateInfo() const {
    return Row<CShapeshiftingInfo>(ChangeID);
}

const std::string& RoleAttribute::PlayerName() {
    if (m_strPlayerName.empty()) m_strPlayerName = "Player::::" + std::to_string(GlobalDBID);
    return m_strPlayerName;
}

void RoleAttribute::Offer(const SkillList& list, int skillId, Slot slot, bool indexed) {
    bool added = AddSkillInfo(list, std::make_shared<SkillInfo>(skillId, slot));
    if (added && indexed) DicSkillIndex->Set(slot, int(list->size()) - 1);
}

SkillList RoleAttribute::Skills() {
    m_Skills->clear();
    DicSkillIndex = std::make_shared<engine::OrderedMap<int, int>>();
    const auto row = RoleDateInfo();
    if (!row) return m_Skills;
    Offer(m_Skills, row->SkillCommon1, Slot::SkillSerial1, true);
    Offer(m_Skills, row->SkillCommon2, Slot::SkillSerial2, true);
    Offer(m_Skills, row->SkillCommon3, Slot::SkillSerial3, true);
    Offer(m_Skills, row->SkillCommon4, Slot::SkillSerial4, true);
    Offer(m_Skills, row->SkillId6, Slot::SkillRoll, true);
    Offer(m_Skills, row->SkillId9, Slot::SkillFastMove_1, true);
    Offer(m_Skills, row->SkillId10, Slot::SkillFastMove_2, true);
    for (int id : {row->SkillUnique, row->SkillId1, row->SkillId2, row->SkillId3, row->SkillId4, row->SkillId5,
                   row->SkillId7, row->SkillId8}) {
        Offer(m_Skills, id, Slot::SkillCommon, false);
    }
    for (int type : {row->TalentType1, row->TalentType2, row->TalentType3}) {
        if (type != 0) OfferTalents(type);
    }
    return m_Skills;
}

void RoleAttribute::OfferTalents(int talentType) {
    auto type = Row<CTalentType>(talentType);
    if (!type) return;
    for (int id : {type->TalentIdSkill1, type->TalentIdSkill2, type->TalentIdSkill3}) {
        auto talent = id >= 1 ? Row<CTalentSkill>(id) : nullptr;
        if (talent && talent->TalentSkilltype == 1) Offer(m_Skills, talent->Value, Slot::SkillCommon, false);
    }
}

SkillList RoleAttribute::ChangeSkills() {
    m_ChangeSkills->clear();
    DicSkillIndex = std::make_shared<engine::OrderedMap<int, int>>();
    const auto shape = ChangeDateInfo();
    if (!shape) return m_ChangeSkills;
    Offer(m_ChangeSkills, shape->TransformAttack1, Slot::SkillSerial1, true);
    Offer(m_ChangeSkills, shape->TransformAttack2, Slot::SkillSerial2, true);
    Offer(m_ChangeSkills, shape->TransformAttack3, Slot::SkillSerial3, true);
    Offer(m_ChangeSkills, shape->TransformAttack4, Slot::SkillSerial4, true);
    for (int id : {shape->TransformSkill1, shape->TransformSkill2, shape->TransformSkill3, shape->TransformSkill4,
                   shape->TransformSkill5, shape->TransformSkill6}) {
        Offer(m_ChangeSkills, id, Slot::Invalid, false);
    }
    return m_ChangeSkills;
}

int RoleAttribute::GetSpecialSkillIndex(Slot Index) const {
    const int* place = DicSkillIndex->TryGet(Index);
    return place ? *place : -1;
}

void RoleAttribute::RefreshFightValue(int fightValue, bool isHigher, int changeValue) {
    auto panels = Ioo::PanelManager();
    if (!panels) return;
    auto created = [](const engine::Ref<engine::SceneObject>& popup) {
        if (!popup) CFightValueShow::ReportEnd();
    };
    auto table = std::make_shared<CFightValueShow::CFightTable>();
    table->fightValue = fightValue;
    table->isHigher = isHigher;
    table->changeValue = changeValue;
    if (panels->IsOpenPanel(ENUM_PANEL_FIGHTVALUESHOWPANEL)) {
        auto panel = panels->GetPanel(ENUM_PANEL_FIGHTVALUESHOWPANEL);
        if (auto display = panel ? panel->Get<CFightValueShow>() : nullptr) display->InitData(table);
    } else if (panels->IsExistsPanel(ENUM_PANEL_FIGHTVALUESHOWPANEL)) {
        panels->EnablePanel(ENUM_PANEL_FIGHTVALUESHOWPANEL, table, -1);
    } else {
        CPanelManager::Queue(
            std::make_shared<CPanelManager::PanelData>(ENUM_PANEL_FIGHTVALUESHOWPANEL, true, table, -1, created));
    }
}

void RoleAttribute::SetPlayerResInfo(const engine::Ref<Agent>& agent) {
    auto clothes = agent ? agent->PlayerChangerEquip : nullptr;
    if (!clothes) return;
    clothes->SetSkinnedMeshState(CCombineSkinnedMeshRender::EMeshState::TypeRecover);
    DressUp(*clothes);
    // The whole look is combined later, not for all players in the same frame.
    float delay = IsChangeModelBack ? 1.0f : engine::App::Get().Random.Range(6.0f, 10.0f);
    clothes->SetChangeEquip(0, true, delay);
    ShowGlow(&agent->Host(), "Effect");
}

void RoleAttribute::DressUp(CPlayerChangeEquip& clothes) const {
    clothes.SetFashion(*this, FT_Face, FashionModel(FashionFaceId));
    SetHair(clothes);
    clothes.SetFashion(*this, FT_Weapon, FashionModel(FashionWeaponId));
    clothes.SetFashion(*this, FT_Clothes, FashionModel(FashionClothesId));
    clothes.SetChangeEquip(HeadModelID);
    clothes.SetFashion(*this, FT_Wing, FashionModel(FashionWingId));
}

void RoleAttribute::ShowGlow(const engine::Ref<engine::SceneObject>& model, const std::string& layer) const {
    auto scene = Ioo::SceneManager();
    if (!scene) return;
    const auto& glows = scene->EquipEffectMng;
    glows->SetEquipEffect(EquipType::ET_Helmet, EquipHeadID, EquipHeadForceLevel, model, layer);
    glows->SetEquipEffect(EquipType::ET_Cuirass, EquipBodyID, EquipBodyForceLevel, model, layer);
    glows->SetEquipEffect(EquipType::ET_Arm, EquipWeaponID, EquipWeaponForceLevel, model, layer);
    glows->SetEquipEffect(EquipType::ET_Wing, EquipWingID, EquipWingForceLevel, model, layer);
}

void RoleAttribute::SetHair(CPlayerChangeEquip& clothes) const {
    if (FashionHairId != 0) {
        auto row = Row<CFashion>(int(FashionHairId));
        if (!row) return;
        clothes.SetFashion(*this, FT_Hair, row->ModelresId);
        clothes.SetFashion(*this, FT_HairMaterial, row->MaterialId);
        return;
    }
    auto scene = Ioo::SceneManager();
    if (!scene) return;
    clothes.SetChangeEquip(scene->IndividuationMng->GetHairResID(ProID, HairID));
    clothes.SetChangeEquip(scene->IndividuationMng->GetHairColorResID(ProID, HairID, HairColor));
}

void RoleAttribute::SetEquipEffect(int equipType, uint8_t level, uint32_t excelID, const engine::Ref<Agent>& player) {
    auto item = int(excelID);
    if (item == 0) {
        switch (equipType) {
            case EquipType::ET_Arm:
                item = EquipWeaponID;
                break;
            case EquipType::ET_Helmet:
                item = EquipHeadID;
                break;
            case EquipType::ET_Cuirass:
                item = EquipBodyID;
                break;
            case EquipType::ET_Wing:
                item = EquipWingID;
                break;
            default:
                return;
        }
    }
    if (player) player->SetEquipEffect(equipType, level, item);
}

void RoleAttribute::UpdateEquipInfo(int equipType, int forceLevel, int excelID) {
    switch (equipType) {
        case EquipType::ET_Cuirass:
            EquipBodyID = excelID;
            EquipBodyForceLevel = forceLevel;
            break;
        case EquipType::ET_Helmet:
            EquipHeadID = excelID;
            EquipHeadForceLevel = forceLevel;
            break;
        case EquipType::ET_Arm:
            EquipWeaponID = excelID;
            EquipWeaponForceLevel = forceLevel;
            break;
        default:
            break;
    }
}

bool RoleAttribute::IsInCommonSkillRectangleRange(const engine::Vector3& pos) {
    const auto row = RoleDateInfo();
    return row && std::abs(pos.x) <= row->JudgeWidth / 2 && pos.z >= 0 && pos.z <= row->JudgeLength;
}
