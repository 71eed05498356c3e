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
#include "models/look/combined_materials.h"
#include "models/look/equip_effect_manager.h"
#include "models/look/player_change_equip.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "models/wing_alpha_effect.h"
#include "tables/records/model_res_info.h"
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
        .Transient<&Animation::speed>("speed")
        .Transient<&Animation::clipName>("clipName")
        .Transient<&Animation::clipMirror>("clipMirror")
        .Transient<&Animation::timesPlayed>("timesPlayed")
        .Transient<&Animation::secondsPlayed>("secondsPlayed")
        .Transient<&Animation::length>("length");
    Describe<CMotionManager>("CMotionManager")
        .Base<engine::Component>()
        .Hidden()
        .Field<&CMotionManager::m_AnimationClipDefault>("m_AnimationClipDefault")
        .Field<&CMotionManager::m_AllAnimations>("m_AllAnimations")
        .Field<&CMotionManager::debugMode>("debugMode")
        .Field<&CMotionManager::alwaysPlay>("alwaysPlay")
        .Field<&CMotionManager::defaultTransitionDuration>("defaultTransitionDuration")
        .Field<&CMotionManager::defaultWrapMode>("defaultWrapMode")
        .Transient<&CMotionManager::AgentObject>("AgentObject")
        .Transient<&CMotionManager::PlayerAnimator>("PlayerAnimator")
        .Transient<&CMotionManager::OnAnimationBegin>("OnAnimationBegin")
        .Transient<&CMotionManager::OnAnimationEnd>("OnAnimationEnd")
        .Transient<&CMotionManager::OnAnimationLoop>("OnAnimationLoop")
        .Method<Takes<const std::string&>(&CMotionManager::GetAnimationData)>("GetAnimationData")
        .Method<Takes<const std::string&, float>(&CMotionManager::CrossFade)>("CrossFade")
        .Method<Takes<const std::string&, float, float, bool>(&CMotionManager::CrossFade)>("CrossFade")
        .Method<Takes<>(&CMotionManager::Play)>("Play")
        .Method<Takes<const std::string&>(&CMotionManager::Play)>("Play")
        .Method<Takes<const std::string&, bool>(&CMotionManager::Play)>("Play")
        .Method<&CMotionManager::Stop>("Stop")
        .Method<&CMotionManager::Pause>("Pause")
        .Method<&CMotionManager::RestoreSpeed>("RestoreSpeed")
        .Method<&CMotionManager::Rewind>("Rewind")
        .Method<Takes<float>(&CMotionManager::SetSpeed)>("SetSpeed")
        .Method<Takes<const std::string&, float>(&CMotionManager::SetSpeed)>("SetSpeed")
        .Method<Takes<>(&CMotionManager::GetSpeed)>("GetSpeed")
        .Method<Takes<const std::string&>(&CMotionManager::GetSpeed)>("GetSpeed")
        .Method<&CMotionManager::SetMirror>("SetMirror", {0})
        .Method<&CMotionManager::GetMirror>("GetMirror")
        .Method<Takes<const std::string&>(&CMotionManager::IsPlaying)>("IsPlaying")
        .Method<&CMotionManager::GetCurrentAnimationData>("GetCurrentAnimationData")
        .Method<&CMotionManager::GetCurrentClipName>("GetCurrentClipName")
        .Method<&CMotionManager::GetCurrentClipPlayCount>("GetCurrentClipPlayCount")
        .Method<&CMotionManager::GetCurrentClipTime>("GetCurrentClipTime")
        .Method<&CMotionManager::GetCurrentClipLength>("GetCurrentClipLength")
        .Method<&CMotionManager::GetCurrentClipPosition>("GetCurrentClipPosition");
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
        .Field<&CAnimatorExtend::ExtensionDataList>("ExtensionDataList")
        .Method<&CAnimatorExtend::InitAnimation>("InitAnimation")
        .Method<&CAnimatorExtend::IsInitFinish>("IsInitFinish");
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
        .Transient<&CPlayerWing::VecTargetPos>("VecTargetPos")
        .Method<&CPlayerWing::OnWingAnimationEvent>("OnWingAnimationEvent")
        .Method<&CPlayerWing::Init>("Init")
        .Method<Takes<>(&CPlayerWing::InitWingState)>("InitWingState")
        .Method<Takes<bool>(&CPlayerWing::InitWingState)>("InitWingState")
        .Method<&CPlayerWing::CrossFade>("CrossFade")
        .Method<&CPlayerWing::SetSceneAndPlayer>("SetSceneAndPlayer")
        .Method<&CPlayerWing::SetSceneLayer>("SetSceneLayer")
        .Method<&CPlayerWing::CancelAttackTarget>("CancelAttackTarget")
        .Method<&CPlayerWing::CreateWingEffect>("CreateWingEffect")
        .Method<&CPlayerWing::RemoveWingEffect>("RemoveWingEffect")
        .Method<&CPlayerWing::GetMoveTime>("GetMoveTime")
        .Method<&CPlayerWing::OnClickWing>("OnClickWing")
        .Method<&CPlayerWing::IsMovement>("IsMovement")
        .Method<&CPlayerWing::IsCanClickMove>("IsCanClickMove")
        .Method<&CPlayerWing::SetFlyMode>("SetFlyMode")
        .Method<&CPlayerWing::SetFlyDifferentLayerMoveMode>("SetFlyDifferentLayerMoveMode")
        .Method<&CPlayerWing::ClearMoveData>("ClearMoveData")
        .Method<&CPlayerWing::IsPostionSameLayer>("IsPostionSameLayer")
        .Method<&CPlayerWing::SendWingFallMsg>("SendWingFallMsg")
        .Method<&CPlayerWing::GetTargetPosition>("GetTargetPosition")
        .Method<&CPlayerWing::RandomPoint>("RandomPoint")
        .Method<&CPlayerWing::SetWingEffectState>("SetWingEffectState")
        .Method<&CPlayerWing::SetWingDeath>("SetWingDeath")
        .Method<&CPlayerWing::SetEffectState>("SetEffectState")
        .Transient<&CPlayerWing::AnimManager>("AnimManager")
        .Transient<&CPlayerWing::AnimExtensionFiles>("AnimExtensionFiles")
        .Transient<&CPlayerWing::ModelResInfo>("ModelResInfo");
    Describe<CPlayerRide>("CPlayerRide")
        .Base<CDynamicObject>()
        .Hidden()
        .Transient<&CPlayerRide::Agent>("Agent")
        .Method<&CPlayerRide::OnRideAnimationEvent>("OnRideAnimationEvent")
        .Method<&CPlayerRide::Init>("Init")
        .Method<&CPlayerRide::PlayAnimation>("PlayAnimation")
        .Method<&CPlayerRide::OnDisble>("OnDisble")
        .Method<&CPlayerRide::SetBindPlace>("SetBindPlace")
        .Method<&CPlayerRide::SetBindPos>("SetBindPos")
        .Transient<&CPlayerRide::AnimManager>("AnimManager")
        .Transient<&CPlayerRide::AnimExtensionFiles>("AnimExtensionFiles")
        .Transient<&CPlayerRide::ModelResInfo>("ModelResInfo");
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
    Describe<CAnimatorManage>("CAnimatorManage")
        .Hidden()
        .Transient<&CAnimatorManage::MotionManager>("MotionManager")
        .Transient<&CAnimatorManage::AnimtorState>("AnimtorState")
        .Method<&CAnimatorManage::Initialize>("Initialize")
        .Method<&CAnimatorManage::CrossFade>("CrossFade")
        .Method<Takes<const std::string&>(&CAnimatorManage::GetAnimationLength)>("GetAnimationLength")
        .Method<Takes<const std::string&, float>(&CAnimatorManage::GetAnimationLength)>("GetAnimationLength")
        .Method<&CAnimatorManage::IsCameraIn>("IsCameraIn")
        .Method<&CAnimatorManage::IsPlaying>("IsPlaying")
        .Method<&CAnimatorManage::GetAnimatorManager>("GetAnimatorManager");
    Describe<CChangeModelManager>("CChangeModelManager")
        .Hidden()
        .Transient<&CChangeModelManager::IsPlayCameraAni>("IsPlayCameraAni")
        .Transient<&CChangeModelManager::ChangeModelTime>("ChangeModelTime")
        .Method<&CChangeModelManager::SetChangeModelID>("SetChangeModelID")
        .Method<&CChangeModelManager::SetChangeTime>("SetChangeTime")
        .Method<&CChangeModelManager::OnChangeCallBackOver>("OnChangeCallBackOver")
        .Method<&CChangeModelManager::OnPlayCameraAnimation>("OnPlayCameraAnimation")
        .Method<&CChangeModelManager::OnNotCameraAnimation>("OnNotCameraAnimation")
        .Method<&CChangeModelManager::ChangOverCallBack>("ChangOverCallBack")
        .Method<&CChangeModelManager::IsActionfusion>("IsActionfusion")
        .Method<&CChangeModelManager::GetSkillList>("GetSkillList")
        .Method<&CChangeModelManager::OnSetLongYu>("OnSetLongYu")
        .Method<&CChangeModelManager::SetCameraEffect>("SetCameraEffect");
    using Combined = CombinedMaterials::CCombineMaterial;
    Describe<Combined>("CMapManager.CCombineMaterial")
        .Hidden()
        .Transient<&Combined::MatCurrentNew>("MatCurrentNew")
        .Transient<&Combined::RectNewUV>("RectNewUV")
        .Method<&Combined::ClearData>("ClearData");
    Describe<CEquipEffectManager>("CEquipEffectManager")
        .Hidden()
        .Method<&CEquipEffectManager::SetEquipEffect>("SetEquipEffect")
        .Method<Takes<const CEquipEffectManager::Model&, int>(&CEquipEffectManager::CancelEffect)>("CancelEffect")
        .Method<&CEquipEffectManager::ClearEffect>("ClearEffect")
        .Method<&CEquipEffectManager::Clear>("Clear")
        .Method<&CEquipEffectManager::GetParticlesIndex>("GetParticlesIndex")
        .Method<&CEquipEffectManager::IsValidEffect>("IsValidEffect");
    Describe<CRideMountManager>("CRideMountManager")
        .Hidden()
        .Transient<&CRideMountManager::MountObj>("MountObj")
        .Transient<&CRideMountManager::MountNavMeshAgent>("MountNavMeshAgent")
        .Transient<&CRideMountManager::CurrentMounts>("CurrentMounts")
        .Transient<&CRideMountManager::afterGetOnMountEvent>("afterGetOnMountEvent")
        .Method<&CRideMountManager::InitMountState>("InitMountState")
        .Method<&CRideMountManager::NUPLAgentRide>("NUPLAgentRide")
        .Method<&CRideMountManager::ChangeMount>("ChangeMount")
        .Method<&CRideMountManager::StoCGetOnMount>("StoCGetOnMount")
        .Method<&CRideMountManager::SendGetOnMountMsg>("SendGetOnMountMsg")
        .Method<&CRideMountManager::StateChangeGetOffMount>("StateChangeGetOffMount")
        .Method<&CRideMountManager::CheckCanGetOnMount>("CheckCanGetOnMount")
        .Method<&CRideMountManager::GetOnMount>("GetOnMount")
        .Method<&CRideMountManager::GetOffMount>("GetOffMount")
        .Method<&CRideMountManager::DestroyObj>("DestroyObj")
        .Method<&CRideMountManager::PlayAnimation>("PlayAnimation");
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
