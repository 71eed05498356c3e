#include "exposed.h"

#include "actors/agent.h"
#include "combat/attributes/lg_person.h"
#include "combat/base_buffer_property.h"
#include "combat/buffer_property_effect.h"
#include "combat/bullets/air_bullet.h"
#include "combat/bullets/bullet_move.h"
#include "combat/damage/damage_data_info.h"
#include "combat/damage/use_up_data_skill_damage.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_damage_zone.h"
#include "engine/members/describe.h"
#include "scripting/lua_script_mgr.h"
#include "tables/records/buff_info.h"

using engine::Describe;
using engine::Takes;

namespace {

void ExposeAttributeSheet() {
    engine::DescribeEnum<ENUM_LGS_PERSON_ATT_TYPE>("ENUM_LGS_PERSON_ATT_TYPE");
    Describe<CLGPerson>("CLGPerson")
        .Constructor<>()
        .Fields<&CLGPerson::m_sEffectPropList, &CLGPerson::nPlayerLevel>()
        .Methods<&CLGPerson::Clear, &CLGPerson::GetFloat, &CLGPerson::SetFloat, &CLGPerson::AddSkillSubEffect,
                 &CLGPerson::SetEffectProp, &CLGPerson::CalcFightAbility, &CLGPerson::GetMaxHp, &CLGPerson::GetMaxMp,
                 &CLGPerson::GetAp, &CLGPerson::GetMap, &CLGPerson::GetDp, &CLGPerson::GetMdp, &CLGPerson::GetAc,
                 &CLGPerson::GetDh, &CLGPerson::GetAh, &CLGPerson::GetCh, &CLGPerson::GetDc, &CLGPerson::GetSb,
                 &CLGPerson::GetPt, &CLGPerson::GetAs, &CLGPerson::GetMs, &CLGPerson::GetAcPercent,
                 &CLGPerson::GetDhPercent, &CLGPerson::GetFeedBack, &CLGPerson::GetReduceDamage,
                 &CLGPerson::GetAddDamage, &CLGPerson::GetIceAnt, &CLGPerson::GetFireAnt, &CLGPerson::GetThunderAnt,
                 &CLGPerson::GetWindAnt, &CLGPerson::GetLightAnt, &CLGPerson::GetDarkAnt, &CLGPerson::GetIceHurt,
                 &CLGPerson::GetFireHurt, &CLGPerson::GetThunderHurt, &CLGPerson::GetWindHurt, &CLGPerson::GetLightHurt,
                 &CLGPerson::GetDarkHurt, &CLGPerson::GetAhPercent, &CLGPerson::GetDcPercent, &CLGPerson::GetXuanYunQD,
                 &CLGPerson::GetXuanYunKX, &CLGPerson::GetJianSuQD, &CLGPerson::GetJianSuKX, &CLGPerson::GetDingShenQD,
                 &CLGPerson::GetDingShenKX, &CLGPerson::GetChenMoQD, &CLGPerson::GetChenMoKX, &CLGPerson::GetZhongDuQD,
                 &CLGPerson::GetZhongDuKX>()
        .Method<[](CLGPerson& sheet, ENUM_LGS_PERSON_ATT_TYPE type, float value) {
            sheet.SetFloat(uint16_t(type), value);
        }>("SetFloat");
    Describe<CLGEffectPropMng>("CLGEffectPropMng")
        .Hidden()
        .Methods<&CLGEffectPropMng::Clear, &CLGEffectPropMng::ChangeAddValue, &CLGEffectPropMng::ChangeAttValue,
                 &CLGEffectPropMng::GetPropValue, &CLGEffectPropMng::GetPropValueByHowManyLayers,
                 &CLGEffectPropMng::InitPropValue, &CLGEffectPropMng::GetEffectValueListSize,
                 Takes<uint16_t>(&CLGEffectPropMng::CalcPropValue),
                 Takes<uint16_t, float>(&CLGEffectPropMng::CalcPropValue)>();
}

// Scripts reach these classes through actors and the main player's learned skills.
void ExposeSkills() {
    Describe<Skill>("Skill")
        .Hidden()
        .ReadOnly<&Skill::SkillId, &Skill::SkillIndex, &Skill::SkillMain, &Skill::SkillDate>()
        .Fields<&Skill::SkillLv, &Skill::SkillRuneIndex, &Skill::ESkillIndexPlayer, &Skill::IsRealSkill>()
        .Properties<&Skill::NeedTarget, &Skill::NeedTargetType, &Skill::IsAttackMove>()
        .Transient<&Skill::SkillType, &Skill::CommonAttackLastFire, &Skill::SkillBreakSelectMonster,
                   &Skill::VecManualSelectPosition, &Skill::VecRorationEulerAngles, &Skill::ManualSelectPosition,
                   &Skill::MoveDistance, &Skill::SkillDamageZone>()
        .Methods<&Skill::IsCooldown, &Skill::IsPublicdown, &Skill::GetCooldownEndTime, &Skill::GetCooldownTime,
                 &Skill::GetPublicTime, &Skill::IsCommonAttack, &Skill::IsMoveSkill,
                 Takes<const SSkillMain&, int>(&Skill::SetSubSkill), Takes<int>(&Skill::SetSubSkill),
                 &Skill::StartCooldown, &Skill::SetCommonAttackLastFire, &Skill::ClearData, &Skill::GetMoveDir,
                 &Skill::IsManualAutoZoneSkill, &Skill::GetSkillDamageZoneType, &Skill::IsNumenBySkill>();
    using Skills = SkillManager;
    Describe<Skills>("SkillManager")
        .Hidden()
        .ReadOnly<&Skills::ActivatedSkillList>()
        .Fields<&Skills::DesiredSkillIndex, &Skills::LastSkillIndex, &Skills::IsClickAttack, &Skills::IsClickFastFly,
                &Skills::IsClickWing, &Skills::IsClickFastRun, &Skills::IsReticent>()
        .Property<&Skills::DesiredSkill>()
        .Property<&Skills::MainSkillID, &Skills::SetMainSkillID>()
        .Transient<&Skills::ReticentSkills, &Skills::BornSkill, &Skills::SkillCurrentAttack, &Skills::ShiYongSkillIndex,
                   &Skills::DesiredSkillId, &Skills::AttackAction, &Skills::IsCommonAttack, &Skills::CommonAttackState,
                   &Skills::IsManualClickSkill, &Skills::IsHitBreak, &Skills::AutoMoveBreak, &Skills::ESkillBreakType,
                   &Skills::DirectionHit, &Skills::MoveSpeed, &Skills::HitDuration, &Skills::HitAnimationDirection,
                   &Skills::HitRetreatDistance, &Skills::GrabTime, &Skills::SetWingStateAfter,
                   &Skills::HideSkillTouchUI>()
        .Methods<
            &Skills::GetActivatedSkill, &Skills::SetDesiredSkillIndex, &Skills::GetReticentSkill,
            &Skills::InerruptSkill, &Skills::SetUsableSkillList, &Skills::GetNextCommonSkill, &Skills::SetSkillEnd,
            &Skills::SetDefaultCommomAttack, &Skills::InitCurrentDamageZone, &Skills::SetCurrentClickSkill,
            &Skills::InitDamageAllEffect, &Skills::UpdateDirection, &Skills::IsUseMustExistTargetSkill,
            &Skills::CreateSkillList, &Skills::SetSkill, &Skills::GetSkillLv, &Skills::GetSkillRuneIndex,
            &Skills::OnClearSkillData, Takes<int>(&Skills::GetSkill), Takes<SkillIndexPlayer>(&Skills::GetSkill),
            &Skills::GetCurrentCommonSkill, &Skills::GetAttackMng, &Skills::IsMonsterUseSkill,
            &Skills::SetMatchConditionSkill, &Skills::SkillReset, &Skills::ClearData, &Skills::SetManualSelectPosition,
            &Skills::SetManualSelectEulerAngles, &Skills::SetManualSelectDamageZone, &Skills::SetManualSelectDistance,
            &Skills::IsManualSelectCirleSkill, &Skills::GetManualSelectPosition, &Skills::GetMoveSkillTargetPosition,
            &Skills::SetMoveSkill, Takes<const std::shared_ptr<Skill>&>(&Skills::SetMoveSkillDistance),
            Takes<const engine::Ref<Agent>&, const std::shared_ptr<Skill>&, float&>(&Skills::SetMoveSkillDistance),
            &Skills::AlterMoveDistance, Takes<int>(&Skills::IsFastMoveSkill),
            Takes<const std::shared_ptr<Skill>&>(&Skills::IsFastMoveSkill), Takes<>(&Skills::IsFastMoveSkill),
            &Skills::GetFastSkillRange, &Skills::SetHitDirection, &Skills::GetMoveTargetPosition>();
    using Attack = AttackManager;
    Describe<Attack>("AttackManager")
        .Hidden()
        .Fields<&Attack::Skill, &Attack::HisSkill, &Attack::CurrentTarget, &Attack::IsAutoFight>()
        .Properties<&Attack::IsAttacking, &Attack::CofLevel, &Attack::Tips1, &Attack::Tips2,
                    &Attack::TargetInAttackRange, &Attack::LookingAtTarget, &Attack::Interruptible,
                    &Attack::NeedForceInterrupt>()
        // A run has one host, whatever scripts write here.
        .Property<[](Attack&) -> LuaScriptMgr& { return LuaScriptMgr::Instance(); },
                  [](Attack&, const engine::Value&) {}>("LuaMsg")
        .Static<&Attack::MaxBullet>()
        .Transient<&Attack::FightToStandSkill, &Attack::CurrentSelectTarget, &Attack::SubSkillID,
                   &Attack::AutoAttackSearchDistance, &Attack::SkillIndex, &Attack::FlagBreakBefore>()
        .Methods<&Attack::GetCurrentAttackState, &Attack::CreateAttack, &Attack::CanUseSkill, &Attack::GetSkillTarget,
                 &Attack::IsSameTarget, &Attack::SkillTip, &Attack::SetAttackData, &Attack::BeginAttack,
                 &Attack::EndAttack, &Attack::ClearAttackData, &Attack::GetAddHeathTarget, &Attack::CanAttack,
                 &Attack::GetAttackRange, &Attack::SetReachTargetState, &Attack::IsReachTarget,
                 &Attack::SetSkillBreakState, &Attack::SetMoveBreak, &Attack::ClearAttackDataWhenBreak,
                 &Attack::IsBreakSkillMonster, &Attack::UpdateSkillChangeDir, &Attack::UpdateNPCDir,
                 &Attack::StopRotation, &Attack::SetChangeDir, &Attack::FireBullet, &Attack::FillBullet,
                 &Attack::ClearBullet, &Attack::JewelFireBullet>();
    Describe<CBufferPropertyEffect>("CBufferPropertyEffect")
        .Hidden()
        .ReadOnly<&CBufferPropertyEffect::BuffManager>()
        .Methods<&CBufferPropertyEffect::AddEffect, &CBufferPropertyEffect::DelBuff, &CBufferPropertyEffect::Clear>();
    Describe<CBufferManage>("CBufferManage")
        .Hidden()
        .Methods<&CBufferManage::IsMove, &CBufferManage::IsUseSkill, &CBufferManage::IsDizzyEffect,
                 &CBufferManage::IsHaveBuff, &CBufferManage::AddBuff, Takes<int>(&CBufferManage::DelBuff),
                 Takes<const std::shared_ptr<CBaseBufferProperty>&>(&CBufferManage::DelBuff), &CBufferManage::Clear,
                 &CBufferManage::ShowBuffEffects, &CBufferManage::HideBuffEffects, &CBufferManage::GetBuff,
                 &CBufferManage::SetBuffTime, &CBufferManage::SetBuffLevel, &CBufferManage::SetBuffLayer,
                 &CBufferManage::GetBuffTime, &CBufferManage::GetBuffLevel, &CBufferManage::GetBuffLayer,
                 &CBufferManage::GetBuffMaxLayer>();
    using Buff = CBaseBufferProperty;
    Describe<Buff>("CBaseBufferProperty")
        .Hidden()
        .Transient<&Buff::Type, &Buff::Time, &Buff::Level, &Buff::Layer, &Buff::MaxLayer, &Buff::IsTimeValid>()
        .Property<&Buff::BuffId, &Buff::SetBuffId>()
        .Property<&Buff::BuffInfo>()
        .Method<&Buff::IsValid>();
    Describe<SDamageDataInfo>("SDamageDataInfo")
        .Hidden()
        .Fields<&SDamageDataInfo::m_wAttackerCRID, &SDamageDataInfo::m_fDamageValue, &SDamageDataInfo::m_nBeHitState,
                &SDamageDataInfo::m_eHurtType, &SDamageDataInfo::IsPlayer>();
}

// The classes that templates and data assets are written with.
void ExposeBullets() {
    Describe<UnitBeHitEffect>("UnitBeHitEffect")
        .Hidden()
        .Constructor<>()
        .Fields<&UnitBeHitEffect::EffctObjId, &UnitBeHitEffect::HitAudioId, &UnitBeHitEffect::EffctDirOffset,
                &UnitBeHitEffect::eSingPlace, &UnitBeHitEffect::bIsAssType, &UnitBeHitEffect::EffctObj,
                &UnitBeHitEffect::EffctObjName, &UnitBeHitEffect::EffctPosOffset>();
    Describe<BulletLib>("BulletLib")
        .Hidden()
        .Base<engine::Asset>()
        .Fields<&BulletLib::AttackType, &BulletLib::BlastOffPoint, &BulletLib::BlastOffPointPlace,
                &BulletLib::ManualPoint, &BulletLib::BlastOffPointOffset, &BulletLib::OffsetBySelf, &BulletLib::Angle,
                &BulletLib::SelfDir, &BulletLib::SelfDirBySelf, &BulletLib::FlightMode,
                &BulletLib::IsDirTraceTargetPosition, &BulletLib::Range, &BulletLib::Speed, &BulletLib::ParabolaParam,
                &BulletLib::Duration, &BulletLib::KillAfterDoAttack, &BulletLib::HitType, &BulletLib::ColliderSize,
                &BulletLib::Radius, &BulletLib::Height, &BulletLib::BowedAngle, &BulletLib::CenterPos,
                &BulletLib::BIsRenderMesh, &BulletLib::HitNum, &BulletLib::AttackFrameGap, &BulletLib::RepetitiousHit,
                &BulletLib::Missile, &BulletLib::IsEnemy, &BulletLib::IsNeutral, &BulletLib::IsAllied,
                &BulletLib::IsSelf, &BulletLib::IsTeamFriend, &BulletLib::IsAttackParentObj,
                &BulletLib::AttackHitEffect, &BulletLib::HitDuration, &BulletLib::HitSpeed, &BulletLib::HitRetreatAngle,
                &BulletLib::UnitBeHitEffectObj, &BulletLib::EffectIDStart, &BulletLib::MovingEffctObjId,
                &BulletLib::MovingAudioId, &BulletLib::AutoDieEffctObjId, &BulletLib::AutoDieAudioId,
                &BulletLib::ShakeCameraID, &BulletLib::AttackCreateBulletName, &BulletLib::AttackCreateDamageId,
                &BulletLib::DieCreateBulletName, &BulletLib::DieCreateDamageId, &BulletLib::EffectOffset,
                &BulletLib::AttackGrabMoveOffset, &BulletLib::BullletCreator, &BulletLib::MovingEffectName,
                &BulletLib::AutoDieEffectName, &BulletLib::MovingEffect, &BulletLib::AutoDieEffect,
                &BulletLib::MoveCreateBulletId, &BulletLib::HitDistance, &BulletLib::AttackGrabMoveTime,
                &BulletLib::AttackMonCorrect>();
    Describe<LGC_Bullet>("LGC_Bullet").Hidden().Base<engine::Component>();
    Describe<CBulletMove>("CBulletMove")
        .Hidden()
        .Base<engine::Component>()
        .Fields<&CBulletMove::BulletID, &CBulletMove::VecCurrentEuler, &CBulletMove::VecStartPosition,
                &CBulletMove::VecTargetPosition, &CBulletMove::BulletRadius>()
        .Method<&CBulletMove::Init>();
    Describe<CSkillDamageZone>("CSkillDamageZone")
        .Hidden()
        .Base<engine::Component>()
        .Fields<&CSkillDamageZone::m_ObjectDamageZoneMax, &CSkillDamageZone::m_ObjectDamageZone,
                &CSkillDamageZone::m_ArrayCirleOject>();
}

}  // namespace

void ExposeCombat() {
    ExposeAttributeSheet();
    ExposeSkills();
    ExposeBullets();
}
