#include "exposed.h"

#include "actors/agent.h"
#include "combat/attributes/lg_person.h"
#include "combat/buffer_property_effect.h"
#include "combat/bullets/air_bullet.h"
#include "combat/bullets/bullet_move.h"
#include "combat/damage/damage_data_info.h"
#include "combat/damage/use_up_data_skill_damage.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill_damage_zone.h"
#include "engine/members/describe.h"

using engine::Describe;
using engine::Takes;

namespace {

void ExposeAttributeSheet() {
    engine::DescribeEnum<ENUM_LGS_PERSON_ATT_TYPE>("ENUM_LGS_PERSON_ATT_TYPE");
    Describe<CLGPerson>("CLGPerson")
        .Constructor<>()
        .Field<&CLGPerson::m_sEffectPropList>("m_sEffectPropList")
        .Field<&CLGPerson::nPlayerLevel>("nPlayerLevel")
        .Method<&CLGPerson::Clear>("Clear")
        .Method<&CLGPerson::GetFloat>("GetFloat")
        .Method<&CLGPerson::SetFloat>("SetFloat")
        .Method<[](CLGPerson& sheet, ENUM_LGS_PERSON_ATT_TYPE type, float value) {
            sheet.SetFloat(uint16_t(type), value);
        }>("SetFloat")
        .Method<&CLGPerson::AddSkillSubEffect>("AddSkillSubEffect")
        .Method<&CLGPerson::SetEffectProp>("SetEffectProp")
        .Method<&CLGPerson::CalcFightAbility>("CalcFightAbility")
        .Method<&CLGPerson::GetMaxHp>("GetMaxHp")
        .Method<&CLGPerson::GetMaxMp>("GetMaxMp")
        .Method<&CLGPerson::GetAp>("GetAp")
        .Method<&CLGPerson::GetMap>("GetMap")
        .Method<&CLGPerson::GetDp>("GetDp")
        .Method<&CLGPerson::GetMdp>("GetMdp")
        .Method<&CLGPerson::GetAc>("GetAc")
        .Method<&CLGPerson::GetDh>("GetDh")
        .Method<&CLGPerson::GetAh>("GetAh")
        .Method<&CLGPerson::GetCh>("GetCh")
        .Method<&CLGPerson::GetDc>("GetDc")
        .Method<&CLGPerson::GetSb>("GetSb")
        .Method<&CLGPerson::GetPt>("GetPt")
        .Method<&CLGPerson::GetAs>("GetAs")
        .Method<&CLGPerson::GetMs>("GetMs")
        .Method<&CLGPerson::GetAcPercent>("GetAcPercent")
        .Method<&CLGPerson::GetDhPercent>("GetDhPercent")
        .Method<&CLGPerson::GetFeedBack>("GetFeedBack")
        .Method<&CLGPerson::GetReduceDamage>("GetReduceDamage")
        .Method<&CLGPerson::GetAddDamage>("GetAddDamage")
        .Method<&CLGPerson::GetIceAnt>("GetIceAnt")
        .Method<&CLGPerson::GetFireAnt>("GetFireAnt")
        .Method<&CLGPerson::GetThunderAnt>("GetThunderAnt")
        .Method<&CLGPerson::GetWindAnt>("GetWindAnt")
        .Method<&CLGPerson::GetLightAnt>("GetLightAnt")
        .Method<&CLGPerson::GetDarkAnt>("GetDarkAnt")
        .Method<&CLGPerson::GetIceHurt>("GetIceHurt")
        .Method<&CLGPerson::GetFireHurt>("GetFireHurt")
        .Method<&CLGPerson::GetThunderHurt>("GetThunderHurt")
        .Method<&CLGPerson::GetWindHurt>("GetWindHurt")
        .Method<&CLGPerson::GetLightHurt>("GetLightHurt")
        .Method<&CLGPerson::GetDarkHurt>("GetDarkHurt")
        .Method<&CLGPerson::GetAhPercent>("GetAhPercent")
        .Method<&CLGPerson::GetDcPercent>("GetDcPercent")
        .Method<&CLGPerson::GetXuanYunQD>("GetXuanYunQD")
        .Method<&CLGPerson::GetXuanYunKX>("GetXuanYunKX")
        .Method<&CLGPerson::GetJianSuQD>("GetJianSuQD")
        .Method<&CLGPerson::GetJianSuKX>("GetJianSuKX")
        .Method<&CLGPerson::GetDingShenQD>("GetDingShenQD")
        .Method<&CLGPerson::GetDingShenKX>("GetDingShenKX")
        .Method<&CLGPerson::GetChenMoQD>("GetChenMoQD")
        .Method<&CLGPerson::GetChenMoKX>("GetChenMoKX")
        .Method<&CLGPerson::GetZhongDuQD>("GetZhongDuQD")
        .Method<&CLGPerson::GetZhongDuKX>("GetZhongDuKX");
    Describe<CLGEffectPropMng>("CLGEffectPropMng")
        .Hidden()
        .Method<&CLGEffectPropMng::Clear>("Clear")
        .Method<&CLGEffectPropMng::ChangeAddValue>("ChangeAddValue")
        .Method<&CLGEffectPropMng::ChangeAttValue>("ChangeAttValue")
        .Method<&CLGEffectPropMng::GetPropValue>("GetPropValue")
        .Method<&CLGEffectPropMng::GetPropValueByHowManyLayers>("GetPropValueByHowManyLayers")
        .Method<&CLGEffectPropMng::InitPropValue>("InitPropValue")
        .Method<&CLGEffectPropMng::GetEffectValueListSize>("GetEffectValueListSize")
        .Method<Takes<uint16_t>(&CLGEffectPropMng::CalcPropValue)>("CalcPropValue")
        .Method<Takes<uint16_t, float>(&CLGEffectPropMng::CalcPropValue)>("CalcPropValue");
}

// Scripts get at these through actors and the main player's learned skills.
void ExposeSkills() {
    Describe<Skill>("Skill")
        .Hidden()
        .ReadOnly<&Skill::SkillId>("SkillId")
        .ReadOnly<&Skill::SkillIndex>("SkillIndex")
        .ReadOnly<&Skill::SkillMain>("SkillMain")
        .ReadOnly<&Skill::SkillDate>("SkillDate")
        .Field<&Skill::SkillLv>("SkillLv")
        .Field<&Skill::SkillRuneIndex>("SkillRuneIndex")
        .Field<&Skill::ESkillIndexPlayer>("ESkillIndexPlayer")
        .Field<&Skill::IsRealSkill>("IsRealSkill")
        .Property<&Skill::NeedTarget>("NeedTarget")
        .Property<&Skill::NeedTargetType>("NeedTargetType")
        .Property<&Skill::IsAttackMove>("IsAttackMove")
        .Method<&Skill::IsCooldown>("IsCooldown")
        .Method<&Skill::IsPublicdown>("IsPublicdown")
        .Method<&Skill::GetCooldownEndTime>("GetCooldownEndTime")
        .Method<&Skill::GetCooldownTime>("GetCooldownTime")
        .Method<&Skill::GetPublicTime>("GetPublicTime")
        .Method<&Skill::IsCommonAttack>("IsCommonAttack")
        .Method<&Skill::IsMoveSkill>("IsMoveSkill");
    Describe<SkillManager>("SkillManager")
        .Hidden()
        .ReadOnly<&SkillManager::ActivatedSkillList>("ActivatedSkillList")
        .Field<&SkillManager::DesiredSkillIndex>("DesiredSkillIndex")
        .Field<&SkillManager::LastSkillIndex>("LastSkillIndex")
        .Field<&SkillManager::IsClickAttack>("IsClickAttack")
        .Field<&SkillManager::IsClickFastFly>("IsClickFastFly")
        .Field<&SkillManager::IsClickWing>("IsClickWing")
        .Field<&SkillManager::IsClickFastRun>("IsClickFastRun")
        .Field<&SkillManager::IsReticent>("IsReticent")
        .Method<&SkillManager::GetActivatedSkill>("GetActivatedSkill")
        .Method<&SkillManager::SetDesiredSkillIndex>("SetDesiredSkillIndex")
        .Method<&SkillManager::GetReticentSkill>("GetReticentSkill")
        .Method<&SkillManager::InerruptSkill>("InerruptSkill");
    Describe<AttackManager>("AttackManager")
        .Hidden()
        .Field<&AttackManager::Skill>("Skill")
        .Field<&AttackManager::HisSkill>("HisSkill")
        .Field<&AttackManager::CurrentTarget>("CurrentTarget")
        .Field<&AttackManager::IsAutoFight>("IsAutoFight")
        .Property<&AttackManager::IsAttacking>("IsAttacking");
    Describe<CBufferPropertyEffect>("CBufferPropertyEffect")
        .Hidden()
        .ReadOnly<&CBufferPropertyEffect::BuffManager>("BuffManager")
        .Method<&CBufferPropertyEffect::AddEffect>("AddEffect")
        .Method<&CBufferPropertyEffect::DelBuff>("DelBuff");
    Describe<CBufferManage>("CBufferManage")
        .Hidden()
        .Method<&CBufferManage::IsMove>("IsMove")
        .Method<&CBufferManage::IsUseSkill>("IsUseSkill")
        .Method<&CBufferManage::IsDizzyEffect>("IsDizzyEffect")
        .Method<&CBufferManage::IsHaveBuff>("IsHaveBuff");
    Describe<SDamageDataInfo>("SDamageDataInfo")
        .Hidden()
        .Field<&SDamageDataInfo::m_wAttackerCRID>("m_wAttackerCRID")
        .Field<&SDamageDataInfo::m_fDamageValue>("m_fDamageValue")
        .Field<&SDamageDataInfo::m_nBeHitState>("m_nBeHitState")
        .Field<&SDamageDataInfo::m_eHurtType>("m_eHurtType")
        .Field<&SDamageDataInfo::IsPlayer>("IsPlayer");
}

// What templates and data assets are written with.
void ExposeBullets() {
    Describe<UnitBeHitEffect>("UnitBeHitEffect")
        .Hidden()
        .Constructor<>()
        .Field<&UnitBeHitEffect::EffctObjId>("EffctObjId")
        .Field<&UnitBeHitEffect::HitAudioId>("HitAudioId")
        .Field<&UnitBeHitEffect::EffctDirOffset>("EffctDirOffset")
        .Field<&UnitBeHitEffect::eSingPlace>("eSingPlace")
        .Field<&UnitBeHitEffect::bIsAssType>("bIsAssType")
        .Field<&UnitBeHitEffect::EffctObj>("EffctObj")
        .Field<&UnitBeHitEffect::EffctObjName>("EffctObjName")
        .Field<&UnitBeHitEffect::EffctPosOffset>("EffctPosOffset");
    Describe<BulletLib>("BulletLib")
        .Hidden()
        .Base<engine::Asset>()
        .Field<&BulletLib::AttackType>("AttackType")
        .Field<&BulletLib::BlastOffPoint>("BlastOffPoint")
        .Field<&BulletLib::BlastOffPointPlace>("BlastOffPointPlace")
        .Field<&BulletLib::ManualPoint>("ManualPoint")
        .Field<&BulletLib::BlastOffPointOffset>("BlastOffPointOffset")
        .Field<&BulletLib::OffsetBySelf>("OffsetBySelf")
        .Field<&BulletLib::Angle>("Angle")
        .Field<&BulletLib::SelfDir>("SelfDir")
        .Field<&BulletLib::SelfDirBySelf>("SelfDirBySelf")
        .Field<&BulletLib::FlightMode>("FlightMode")
        .Field<&BulletLib::IsDirTraceTargetPosition>("IsDirTraceTargetPosition")
        .Field<&BulletLib::Range>("Range")
        .Field<&BulletLib::Speed>("Speed")
        .Field<&BulletLib::ParabolaParam>("ParabolaParam")
        .Field<&BulletLib::Duration>("Duration")
        .Field<&BulletLib::KillAfterDoAttack>("KillAfterDoAttack")
        .Field<&BulletLib::HitType>("HitType")
        .Field<&BulletLib::ColliderSize>("ColliderSize")
        .Field<&BulletLib::Radius>("Radius")
        .Field<&BulletLib::Height>("Height")
        .Field<&BulletLib::BowedAngle>("BowedAngle")
        .Field<&BulletLib::CenterPos>("CenterPos")
        .Field<&BulletLib::BIsRenderMesh>("BIsRenderMesh")
        .Field<&BulletLib::HitNum>("HitNum")
        .Field<&BulletLib::AttackFrameGap>("AttackFrameGap")
        .Field<&BulletLib::RepetitiousHit>("RepetitiousHit")
        .Field<&BulletLib::Missile>("Missile")
        .Field<&BulletLib::IsEnemy>("IsEnemy")
        .Field<&BulletLib::IsNeutral>("IsNeutral")
        .Field<&BulletLib::IsAllied>("IsAllied")
        .Field<&BulletLib::IsSelf>("IsSelf")
        .Field<&BulletLib::IsTeamFriend>("IsTeamFriend")
        .Field<&BulletLib::IsAttackParentObj>("IsAttackParentObj")
        .Field<&BulletLib::AttackHitEffect>("AttackHitEffect")
        .Field<&BulletLib::HitDuration>("HitDuration")
        .Field<&BulletLib::HitSpeed>("HitSpeed")
        .Field<&BulletLib::HitRetreatAngle>("HitRetreatAngle")
        .Field<&BulletLib::UnitBeHitEffectObj>("UnitBeHitEffectObj")
        .Field<&BulletLib::EffectIDStart>("EffectIDStart")
        .Field<&BulletLib::MovingEffctObjId>("MovingEffctObjId")
        .Field<&BulletLib::MovingAudioId>("MovingAudioId")
        .Field<&BulletLib::AutoDieEffctObjId>("AutoDieEffctObjId")
        .Field<&BulletLib::AutoDieAudioId>("AutoDieAudioId")
        .Field<&BulletLib::ShakeCameraID>("ShakeCameraID")
        .Field<&BulletLib::AttackCreateBulletName>("AttackCreateBulletName")
        .Field<&BulletLib::AttackCreateDamageId>("AttackCreateDamageId")
        .Field<&BulletLib::DieCreateBulletName>("DieCreateBulletName")
        .Field<&BulletLib::DieCreateDamageId>("DieCreateDamageId")
        .Field<&BulletLib::EffectOffset>("EffectOffset")
        .Field<&BulletLib::AttackGrabMoveOffset>("AttackGrabMoveOffset")
        .Field<&BulletLib::BullletCreator>("BullletCreator")
        .Field<&BulletLib::MovingEffectName>("MovingEffectName")
        .Field<&BulletLib::AutoDieEffectName>("AutoDieEffectName")
        .Field<&BulletLib::MovingEffect>("MovingEffect")
        .Field<&BulletLib::AutoDieEffect>("AutoDieEffect")
        .Field<&BulletLib::MoveCreateBulletId>("MoveCreateBulletId")
        .Field<&BulletLib::HitDistance>("HitDistance")
        .Field<&BulletLib::AttackGrabMoveTime>("AttackGrabMoveTime")
        .Field<&BulletLib::AttackMonCorrect>("AttackMonCorrect");
    Describe<LGC_Bullet>("LGC_Bullet").Hidden().Base<engine::Component>();
    Describe<CBulletMove>("CBulletMove")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CBulletMove::BulletID>("BulletID")
        .Field<&CBulletMove::VecCurrentEuler>("VecCurrentEuler")
        .Field<&CBulletMove::VecStartPosition>("VecStartPosition")
        .Field<&CBulletMove::VecTargetPosition>("VecTargetPosition")
        .Field<&CBulletMove::BulletRadius>("BulletRadius")
        .Method<&CBulletMove::Init>("Init");
    Describe<CSkillDamageZone>("CSkillDamageZone")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CSkillDamageZone::m_ObjectDamageZoneMax>("m_ObjectDamageZoneMax")
        .Field<&CSkillDamageZone::m_ObjectDamageZone>("m_ObjectDamageZone")
        .Field<&CSkillDamageZone::m_ArrayCirleOject>("m_ArrayCirleOject");
}

}  // namespace

void ExposeCombat() {
    ExposeAttributeSheet();
    ExposeSkills();
    ExposeBullets();
}
