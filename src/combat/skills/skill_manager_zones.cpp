// The main player's aim zones.
#include "actors/agent.h"
#include "actors/effect_requests.h"
#include "actors/target_manager.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_damage_zone.h"
#include "combat/skills/skill_manager_player.h"
#include "core/logger.h"
#include "effects/particle_manager.h"
#include "tables/find.h"
#include "tables/records/skill_scope.h"
#include "tables/records/table_define.h"
#include "world/scene_manager.h"

namespace {

using ZoneKind = SkillManager::EDamageZoneType;

// The kinds of aim zone, each with the constant that names its effect.
constexpr struct {
    ZoneKind Kind;
    // TypeNone is a shape of its own here: it matches a scope whose zone type is TypeNone, not a
    // skill without a scope.
    EZoneType Shape;
    bool Red;
    // The name of a table constant, not an effect id; GetEffectID looks the id up when it is
    // needed.
    CTableDefine::EDefineContentID Effect;
} ZoneKinds[] = {
    {ZoneKind::TypeEffectSkillDamageBlueSector, EZoneType::TypeSector, false,
     CTableDefine::TypeEffectSkillDamageBlueSector},
    {ZoneKind::TypeEffectSkillDamageBlueCirle, EZoneType::TypeCirle, false,
     CTableDefine::TypeEffectSkillDamageBlueCirle},
    {ZoneKind::TypeEffectSkillDamageBlueRectangle, EZoneType::TypeRectangle, false,
     CTableDefine::TypeEffectSkillDamageBlueRectangle},
    {ZoneKind::TypeEffectSkillDamageBlue, EZoneType::TypeNone, false, CTableDefine::TypeEffectSkillDamageBlue},
    {ZoneKind::TypeEffectSkillDamageRedSector, EZoneType::TypeSector, true,
     CTableDefine::TypeEffectSkillDamageRedSector},
    {ZoneKind::TypeEffectSkillDamageRedCirle, EZoneType::TypeCirle, true, CTableDefine::TypeEffectSkillDamageRedCirle},
    {ZoneKind::TypeEffectSkillDamageRedRectangle, EZoneType::TypeRectangle, true,
     CTableDefine::TypeEffectSkillDamageRedRectangle},
    {ZoneKind::TypeEffectSkillDamageRed, EZoneType::TypeNone, true, CTableDefine::TypeEffectSkillDamageRed},
};

}  // namespace

// Shape and colour together pick the row, so each pair may occur once in the table; a second row
// with the same pair would never be reached. A skill without a scope gets ZoneKind::TypeNone.
ZoneKind SkillManagerPlayer::GetDamageZoneType(const Skill& skill, bool bRed) {
    for (const auto& zone : ZoneKinds) {
        if (skill.SkillScope && zone.Shape == skill.SkillScope->GetZoneType() && zone.Red == bRed) return zone.Kind;
    }
    return ZoneKind::TypeNone;
}

int SkillManagerPlayer::GetEffectID(EDamageZoneType eType) {
    for (const auto& zone : ZoneKinds) {
        if (zone.Kind == eType) return Constant<int>(zone.Effect);
    }
    return 0;
}

void SkillManagerPlayer::InitDamageAllEffect() {
    if (!IsMainPlayer()) return;
    for (const auto& zone : ZoneKinds) InitDamageEffect(zone.Kind);
}

// The effect may arrive later than this call, so the zone is filled in by the handler. Until then,
// or if creation fails, Zone stays null and InitCurrentDamageZone returns null.
void SkillManagerPlayer::InitDamageEffect(EDamageZoneType eType) {
    auto request = EffectOnActor(*m_Agent, GetEffectID(eType), ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER,
                                 ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NO_ALLWAY);
    if (!request) return;
    // The handler keeps a reference to this entry. That works because a std::map does not move its
    // entries when others are added; a container that does would leave the reference dangling.
    AimZone& place = m_Zones[eType];
    request->HCreateAfterFun = [&place, eType](const engine::Value&, uint32_t, const Ref<engine::SceneObject>& effect) {
        place.Zone = effect ? effect->Get<CSkillDamageZone>() : nullptr;
        if (place.Zone)
            place.Zone->SetState(false);
        else if (effect)
            Logger::LogError("OnCreateEffectComplete::::no caompont:::CSkillDamageZone::");
        else
            Logger::LogError("OnCreateEffectComplete::::fail:::::" + engine::EnumName(eType));
        return true;
    };
    // Shown only after the handler is set, so the handler is in place however soon the effect is
    // ready.
    place.Effect.Show(request);
}

// The effects end before the entries go, because their handlers write into those entries.
void SkillManagerPlayer::RemoveZones() {
    for (auto& [kind, place] : m_Zones) place.Effect.End();
    m_Zones.clear();
}

void SkillManagerPlayer::SetCurrentClickSkill(int skillId, Ref<Agent>& target, std::shared_ptr<Skill>& currentSkill) {
    // Both outputs are set on every path, so an unknown skill leaves null in each and nothing from
    // an earlier click.
    target = nullptr;
    currentSkill = GetActivatedSkill(skillId);
    if (!currentSkill) return;
    target = currentSkill->SkillBreakSelectMonster
                 ? m_Agent->TargetMng->DesiredTarget()
                 : GetAttackMng()->GetSkillTarget(currentSkill, ESearchConditionType::TypeDistance);
}

engine::Ref<CSkillDamageZone> SkillManagerPlayer::InitCurrentDamageZone(const std::shared_ptr<Skill>& currentSkill,
                                                                        bool bRed, const Vector3& vecdir,
                                                                        float fRatio) {
    if (!currentSkill) return nullptr;
    // Looking up a kind that was never created adds an empty entry, whose null Zone ends the call
    // below. This also covers ZoneKind::TypeNone.
    Ref<CSkillDamageZone> zone = m_Zones[GetDamageZoneType(*currentSkill, bRed)].Zone;
    if (!zone) return nullptr;
    // The zone is set up before the skill receives it, since UpdateDirection reads the ZoneType of
    // the skill's zone.
    zone->Init(currentSkill->SkillScope, vecdir, fRatio, m_Agent);
    SetManualSelectDamageZone(currentSkill->SkillId, zone);
    return zone;
}

// A position aimed by hand goes before the target. For a target the player looks at its x and z
// but at his own height, so he turns without tilting: a target at (3, 5, 4) and a player at height
// 1 give the point (3, 1, 4). With neither, the rotation stays as it is.
void SkillManagerPlayer::UpdateDirection() {
    auto skill = CurrentSkill();
    if (!skill || !IsMainPlayer()) return;
    // A zone that was only shown is no aim.
    if (skill->ManualSelectPosition && skill->SkillDamageZone &&
        skill->SkillDamageZone->ZoneType != EZoneType::TypeNone)
        m_Agent->Transform->SetEulerAngles(skill->VecRorationEulerAngles);
    else if (auto target = GetAttackMng()->CurrentTarget)
        m_Agent->Transform->LookAt({target->Position().x, m_Agent->Position().y, target->Position().z});
}
