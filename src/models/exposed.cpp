#include "exposed.h"

#include "actors/agent.h"
#include "effects/particle_effect_ex.h"
#include "engine/animation/state_machine.h"
#include "engine/members/describe.h"
#include "engine/particles/particle_system.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_extend_manage.h"
#include "models/animation/animator_manage.h"
#include "models/animation/bind_model_info.h"
#include "models/animation/motion_state_machine_behaviour.h"
#include "models/animation/play_animator_demo.h"
#include "models/animation/player_on_login_anim.h"
#include "models/animation/player_on_ui_anim.h"
#include "models/change_model_manager.h"
#include "models/global_fun.h"
#include "models/look/equip_effect_manager.h"
#include "models/look/player_change_equip.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "models/wing_alpha_effect.h"
#include "tables/records/skill_date.h"

using engine::Describe;
using engine::Takes;

// Only what the scripts are meant to name has a global table; the rest is there for templates and calls by name.

static void ExposeMotion() {
    using Animation = CMotionManager::AnimationData;
    Describe<Animation>("CMotionManager.AnimationData")
        .Hidden()
        .Field<&Animation::clip>("clip")
        .Transient<&Animation::clipName>("ClipName")
        .Transient<&Animation::speed>("speed");
    Describe<CMotionManager>("CMotionManager")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CMotionManager::m_AnimationClipDefault>("m_AnimationClipDefault")
        .Field<&CMotionManager::m_AllAnimations>("m_AllAnimations")
        .Field<&CMotionManager::debugMode>("debugMode")
        .Field<&CMotionManager::alwaysPlay>("alwaysPlay")
        .Field<&CMotionManager::defaultTransitionDuration>("defaultTransitionDuration")
        .Field<&CMotionManager::defaultWrapMode>("defaultWrapMode");
    Describe<CMotionStateMachineBehaviour>("CMotionStateMachineBehaviour").Base<engine::StateBehaviour>().Hidden();
    Describe<CBindModelInfo>("CBindModelInfo")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CBindModelInfo::m_GameObjects>("m_GameObjects")
        .Field<&CBindModelInfo::m_AnimatorControllers>("m_AnimatorControllers");
    Describe<GlobalFun>("GlobalFun")
        .Method<&GlobalFun::InitData>("InitData")
        .Method<&GlobalFun::GetBoneTransformBySingPlace>("GetBoneTransformBySingPlace")
        .Method<&GlobalFun::CombinObj>("CombinObj");
}

static void ExposeClipEvents() {
    using Effect = CAnimatorEffectEvent;
    Describe<Effect>("CAnimatorEffectEvent")
        .Hidden()
        .Field<&Effect::EffectPrefab>("EffectPrefab")
        .Field<&Effect::EffectPrefabName>("EffectPrefabName")
        .Field<&Effect::EffectId>("EffectId")
        .Field<&Effect::SubSkillAffectEffect>("SubSkillAffectEffect")
        .Field<&Effect::IsModelResourceEffect>("IsModelResourceEffect")
        .Field<&Effect::ModelResourceID>("ModelResourceID")
        .Field<&Effect::EffectPlace>("EffectPlace")
        .Field<&Effect::BIsAssType>("BIsAssType")
        .Field<&Effect::EffectTime>("EffectTime")
        .Field<&Effect::PosOffset>("PosOffset")
        .Field<&Effect::DirOffset>("DirOffset")
        .Field<&Effect::IsDeathFollowAnmi>("IsDeathFollowAnmi")
        .Field<&Effect::IsManualPoint>("IsManualPoint")
        .Field<&Effect::IsCancelRelevacneFollowAnmiFinish>("IsCancelRelevacneFollowAnmiFinish");
    using Sound = CAnimatorAudioEvent;
    Describe<Sound>("CAnimatorAudioEvent")
        .Hidden()
        .Field<&Sound::AudioId>("AudioId")
        .Field<&Sound::SubSkillAffectAudio>("SubSkillAffectAudio")
        .Field<&Sound::IsModelResourceEffect>("IsModelResourceEffect")
        .Field<&Sound::ModelResourceID>("ModelResourceID");
    using Event = CAnimatorBaseEvent;
    Describe<Event>("CAnimatorBaseEvent")
        .Hidden()
        .Field<&Event::FireType>("FireType")
        .Field<&Event::FireTime>("FireTime")
        .Field<&Event::EventType>("EventType")
        .Field<&Event::EffectDataList>("EffectDataList")
        .Field<&Event::ShakeCameraID>("ShakeCameraID")
        .Field<&Event::TimeScaleValue>("TimeScaleValue")
        .Field<&Event::TargetVisible>("TargetVisible")
        .Field<&Event::CameraVisible>("CameraVisible")
        .Field<&Event::SkyMaterialPath>("SkyMaterialPath")
        .Field<&Event::AudioDataList>("AudioDataList");
    Describe<CAnimatorExecuteEventObject>("CAnimatorExecuteEventObject")
        .Base<engine::Asset>()
        .Hidden()
        .ReadOnly<&CAnimatorExecuteEventObject::AnimEvent>("AnimEvent")
        .ReadOnly<&CAnimatorExecuteEventObject::AnimName>("AnimName");
}

static void ExposeExtensions() {
    Describe<CAnimatorExtendData>("CAnimatorExtendData")
        .Hidden()
        .Field<&CAnimatorExtendData::AnimName>("AnimName")
        .Field<&CAnimatorExtendData::Speed>("Speed")
        .Field<&CAnimatorExtendData::SkinnedMeshRemoveRootBone>("SkinnedMeshRemoveRootBone")
        .Field<&CAnimatorExtendData::EventList>("EventList");
    Describe<CAnimatorExtend>("CAnimatorExtend")
        .Base<engine::Asset>()
        .Hidden()
        .Field<&CAnimatorExtend::ExtensionDataList>("ExtensionDataList");
    using Registry = CAnimatorExtendManage;
    Describe<Registry>("CAnimatorExtendManage")
        .Constructor<>()
        .Property<&Registry::Instance>("Instance")
        .Method<&Registry::Startup>("Startup")
        .Method<&Registry::Shutdown>("Shutdown")
        .Method<&Registry::SetFilePath>("SetFilePath")
        .Method<&Registry::AddExtension>("AddExtension")
        .Method<Takes<const std::string&>(&Registry::LoadExtension)>("LoadExtension")
        .Method<&Registry::GetLoadProgress>("GetLoadProgress")
        .Method<&Registry::IsLoadComplete>("IsLoadComplete")
        .Method<&Registry::GetExtension>("GetExtension");
}

static void ExposeLook() {
    using Look = CPlayerChangeEquip;
    Describe<Look>("CPlayerChangeEquip")
        .Base<engine::Component>()
        .Transient<&Look::UI3DLayer>("UI3DLayer")
        .Transient<&Look::ChangingCount>("ChangingCount")
        .Method<&Look::SetPlayerInfo>("SetPlayerInfo")
        .Method<&Look::DestroyUI3DWing>("DestroyUI3DWing")
        .Method<&Look::SetSkinnedMeshState>("SetSkinnedMeshState")
        .Method<Takes<int>(&Look::SetChangeEquip)>("SetChangeEquip")
        .Method<Takes<int, bool, float>(&Look::SetChangeEquip)>("SetChangeEquip")
        .Method<&Look::SetUIFashion>("SetUIFashion")
        .Method<&Look::SetScenePlayerFashion>("SetScenePlayerFashion")
        .Method<&Look::SetScenePlayerFashionWing>("SetScenePlayerFashionWing")
        .Method<&Look::SetEquipOrFashion>("SetEquipOrFashion")
        .Method<&Look::SetScenePlayerEquipOrFashion>("SetScenePlayerEquipOrFashion")
        .Method<&Look::AddFlyItem>("AddFlyItem")
        .Method<&Look::RemoveFlyItem>("RemoveFlyItem")
        .Method<&Look::CombineMesh>("CombineMesh");
}

static void ExposeShownModels() {
    using Login = CPlayerOnLoginAnim;
    Describe<Login>("CPlayerOnLoginAnim")
        .Base<engine::Component>()
        .Field<&Login::m_ModelID>("m_ModelID")
        .Field<&Login::m_AllAnimations>("m_AllAnimations")
        .Method<&Login::Init>("Init")
        .Method<&Login::SetSubSkillData>("SetSubSkillData")
        .Method<&Login::CloseAllEffects>("CloseAllEffects")
        .Method<&Login::OnOnLoginAnimationEvent>("OnOnLoginAnimationEvent");
    Describe<CPlayerOnUIAnim>("CPlayerOnUIAnim")
        .Base<engine::Component>()
        .Hidden()
        .Method<&CPlayerOnUIAnim::OnAnimationEvent>("OnAnimationEvent");
    Describe<CPlayAnimatorDemo>("CPlayAnimatorDemo")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CPlayAnimatorDemo::mirror>("mirror")
        .Field<&CPlayAnimatorDemo::rotate>("rotate");
}

static void ExposeCompanions() {
    Describe<CPlayerWing>("CPlayerWing")
        .Base<CDynamicObject>()
        .Hidden()
        .Field<&CPlayerWing::m_ListWingParticle>("m_ListWingParticle")
        .Field<&CPlayerWing::m_ObjectWingEffect>("m_ObjectWingEffect")
        .Method<&CPlayerWing::OnWingAnimationEvent>("OnWingAnimationEvent");
    Describe<CPlayerRide>("CPlayerRide")
        .Base<CDynamicObject>()
        .Hidden()
        .Method<&CPlayerRide::OnRideAnimationEvent>("OnRideAnimationEvent");
    using Faded = CWingAlphaEffectData;
    Describe<Faded>("CWingAlphaEffectData")
        .Hidden()
        .Field<&Faded::renderer>("renderer")
        .Field<&Faded::materialIndex>("materialIndex")
        .Field<&Faded::propType>("propType")
        .Field<&Faded::propName>("propName")
        .Field<&Faded::defaultValue>("defaultValue");
    Describe<CWingAlphaEffect>("CWingAlphaEffect")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CWingAlphaEffect::MaxTime>("MaxTime")
        .Field<&CWingAlphaEffect::keepSeconds>("keepSeconds")
        .Field<&CWingAlphaEffect::gradientSeconds>("gradientSeconds")
        .Field<&CWingAlphaEffect::hideSeconds>("hideSeconds")
        .Field<&CWingAlphaEffect::m_WingRenders>("m_WingRenders");
}

// Scripts meet them as members of actors and of the scene.
static void ExposeManagers() {
    Describe<CAnimatorManage>("CAnimatorManage").Hidden();
    Describe<CChangeModelManager>("CChangeModelManager").Hidden();
    Describe<CEquipEffectManager>("CEquipEffectManager").Hidden();
    Describe<CRideMountManager>("CRideMountManager").Hidden();
}

void ExposeModels() {
    ExposeMotion();
    ExposeClipEvents();
    ExposeExtensions();
    ExposeLook();
    ExposeShownModels();
    ExposeCompanions();
    ExposeManagers();
}
