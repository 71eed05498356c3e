/*
 * Registers the classes of the models by name, so that templates and scripts can reach their
 * members. ExposeModels is the way in and runs one static function for each group of classes. Each
 * chain starts with Describe and the registered name, may add a base and Hidden, and then lists
 * members as template arguments. A member that is renamed or removed in its class therefore stops
 * the build here, but the names given as texts have no such check.
 */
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

// Classes that the scripts are meant to name have a global table; the rest is there for templates and calls by name.

static void ExposeMotion() {
    using Animation = CMotionManager::AnimationData;
    // The dot in the name stands for the nesting in CMotionManager. clipName is registered twice,
    // once with the text ClipName and once in the plain list, so callers may rely on either
    // spelling; look for both before dropping one.
    Describe<Animation>("CMotionManager.AnimationData")
        .Hidden()
        .Field<&Animation::clip>()
        .Transient<&Animation::clipName>("ClipName")
        .Transient<&Animation::speed, &Animation::clipName, &Animation::clipMirror, &Animation::timesPlayed,
                   &Animation::secondsPlayed, &Animation::length>();
    using Motion = CMotionManager;
    // Takes spells out the parameters of one overload, because the bare address of an overloaded
    // method is ambiguous as a template argument. Play has three entries, and
    // Takes<>(&Motion::Play) is the one without arguments. If a method listed bare, such as Stop,
    // gets a second overload, its entry needs Takes too.
    Describe<Motion>("CMotionManager")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&Motion::m_AnimationClipDefault, &Motion::m_AllAnimations, &Motion::debugMode, &Motion::alwaysPlay,
                &Motion::defaultTransitionDuration, &Motion::defaultWrapMode>()
        .Transient<&Motion::AgentObject, &Motion::PlayerAnimator, &Motion::OnAnimationBegin, &Motion::OnAnimationEnd,
                   &Motion::OnAnimationLoop>()
        .Methods<Takes<const std::string&>(&Motion::GetAnimationData),
                 Takes<const std::string&, float>(&Motion::CrossFade),
                 Takes<const std::string&, float, float, bool>(&Motion::CrossFade), Takes<>(&Motion::Play),
                 Takes<const std::string&>(&Motion::Play), Takes<const std::string&, bool>(&Motion::Play),
                 &Motion::Stop, &Motion::Pause, &Motion::RestoreSpeed, &Motion::Rewind, Takes<float>(&Motion::SetSpeed),
                 Takes<const std::string&, float>(&Motion::SetSpeed), Takes<>(&Motion::GetSpeed),
                 Takes<const std::string&>(&Motion::GetSpeed), &Motion::GetMirror,
                 Takes<const std::string&>(&Motion::IsPlaying), &Motion::GetCurrentAnimationData,
                 &Motion::GetCurrentClipName, &Motion::GetCurrentClipPlayCount, &Motion::GetCurrentClipTime,
                 &Motion::GetCurrentClipLength, &Motion::GetCurrentClipPosition>()
        .Method<&Motion::SetMirror>("SetMirror", {0});
    // No members are listed: what is registered is the name and the tie to engine::StateBehaviour.
    Describe<CMotionStateMachineBehaviour>("CMotionStateMachineBehaviour").Base<engine::StateBehaviour>().Hidden();
    // Both members are data, and no method is registered, so nothing can be called on it by name.
    Describe<CBindModelInfo>("CBindModelInfo")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CBindModelInfo::m_GameObjects, &CBindModelInfo::m_AnimatorControllers>();
    // Without Hidden, this class gets a global table that scripts can name.
    // GetBoneTransformBySingPlace is also the lookup of ShownModelEffects::AttachToBone, so a
    // change to its parameters or result concerns scripts and C++ alike.
    Describe<GlobalFun>("GlobalFun")
        .Methods<&GlobalFun::InitData, &GlobalFun::GetBoneTransformBySingPlace, &GlobalFun::CombinObj>();
}

// These types nest: a CAnimatorExecuteEventObject carries one CAnimatorBaseEvent as AnimEvent, and
// that holds lists of CAnimatorEffectEvent and CAnimatorAudioEvent. A new member of any of them
// has to be added to its list here before it can be reached by name.
static void ExposeClipEvents() {
    using Effect = CAnimatorEffectEvent;
    // EffectId decides whether an entry counts. Below 1 nothing is built:
    // CompanionModel::PlayClipEffect reports such an entry, CPlayerOnUIAnim passes over it.
    Describe<Effect>("CAnimatorEffectEvent")
        .Hidden()
        .Fields<&Effect::EffectPrefab, &Effect::EffectPrefabName, &Effect::EffectId, &Effect::SubSkillAffectEffect,
                &Effect::IsModelResourceEffect, &Effect::ModelResourceID, &Effect::EffectPlace, &Effect::BIsAssType,
                &Effect::EffectTime, &Effect::PosOffset, &Effect::DirOffset, &Effect::IsDeathFollowAnmi,
                &Effect::IsManualPoint, &Effect::IsCancelRelevacneFollowAnmiFinish>();
    using Sound = CAnimatorAudioEvent;
    // For wings and mounts, AddAudioAnimation reads only AudioId and plays the sound at the model.
    Describe<Sound>("CAnimatorAudioEvent")
        .Hidden()
        .Fields<&Sound::AudioId, &Sound::SubSkillAffectAudio, &Sound::IsModelResourceEffect, &Sound::ModelResourceID>();
    using Event = CAnimatorBaseEvent;
    // EventType tells which of the other members matter. In CompanionModel::HandleClipEvent,
    // PlaySound uses AudioDataList, TypeShakeCamera uses ShakeCameraID and TypeTargetVisible uses
    // TargetVisible; a type without a case there is ignored.
    Describe<Event>("CAnimatorBaseEvent")
        .Hidden()
        .Fields<&Event::FireType, &Event::FireTime, &Event::EventType, &Event::EffectDataList, &Event::ShakeCameraID,
                &Event::TimeScaleValue, &Event::TargetVisible, &Event::CameraVisible, &Event::SkyMaterialPath,
                &Event::AudioDataList>();
    // ReadOnly, unlike the members of the event inside it. Handlers receive this object as a plain
    // engine::Object and get the event out with From, testing both for null.
    Describe<CAnimatorExecuteEventObject>("CAnimatorExecuteEventObject")
        .Base<engine::Asset>()
        .Hidden()
        .ReadOnly<&CAnimatorExecuteEventObject::AnimEvent, &CAnimatorExecuteEventObject::AnimName>();
}

static void ExposeExtensions() {
    Describe<CAnimatorExtendData>("CAnimatorExtendData")
        .Hidden()
        .Fields<&CAnimatorExtendData::AnimName, &CAnimatorExtendData::Speed,
                &CAnimatorExtendData::SkinnedMeshRemoveRootBone, &CAnimatorExtendData::EventList>();
    Describe<CAnimatorExtend>("CAnimatorExtend")
        .Base<engine::Asset>()
        .Hidden()
        .Field<&CAnimatorExtend::ExtensionDataList>()
        .Methods<&CAnimatorExtend::InitAnimation, &CAnimatorExtend::IsInitFinish>();
    using Registry = CAnimatorExtendManage;
    // Scripts start from the shared object, so Instance is registered as a property and not among
    // the methods. This is the only description here with a Constructor entry. LoadExtension is
    // listed in the form that takes a single text.
    Describe<Registry>("CAnimatorExtendManage")
        .Constructor<>()
        .Property<&Registry::Instance>()
        .Methods<&Registry::Startup, &Registry::Shutdown, &Registry::SetFilePath, &Registry::AddExtension,
                 Takes<const std::string&>(&Registry::LoadExtension), &Registry::GetLoadProgress,
                 &Registry::IsLoadComplete, &Registry::GetExtension>();
}

static void ExposeLook() {
    using Look = CPlayerChangeEquip;
    // SetChangeEquip has two entries, one for a lone int and one with a bool and a float added. A
    // change to either parameter list must be repeated in its Takes, or the address no longer
    // matches.
    Describe<Look>("CPlayerChangeEquip")
        .Base<engine::Component>()
        .Transient<&Look::UI3DLayer, &Look::ChangingCount>()
        .Methods<&Look::SetPlayerInfo, &Look::DestroyUI3DWing, &Look::SetSkinnedMeshState,
                 Takes<int>(&Look::SetChangeEquip), Takes<int, bool, float>(&Look::SetChangeEquip), &Look::SetUIFashion,
                 &Look::SetScenePlayerFashion, &Look::SetScenePlayerFashionWing, &Look::SetEquipOrFashion,
                 &Look::SetScenePlayerEquipOrFashion, &Look::AddFlyItem, &Look::RemoveFlyItem, &Look::CombineMesh>();
}

// Of these three, only CPlayerOnLoginAnim lacks Hidden, so it is the one that scripts can name
// through a global table.
static void ExposeShownModels() {
    using Login = CPlayerOnLoginAnim;
    Describe<Login>("CPlayerOnLoginAnim")
        .Base<engine::Component>()
        .Fields<&Login::m_ModelID, &Login::m_AllAnimations>()
        .Methods<&Login::Init, &Login::SetSubSkillData, &Login::CloseAllEffects, &Login::OnOnLoginAnimationEvent>();
    // The base given is engine::Component and not ShownModelEffects, so OnPlayEffectCallBack gets
    // no entry; it is passed on as a member pointer instead. Init is not listed either, so C++
    // code has to call it before the first event arrives.
    Describe<CPlayerOnUIAnim>("CPlayerOnUIAnim")
        .Base<engine::Component>()
        .Hidden()
        .Method<&CPlayerOnUIAnim::OnAnimationEvent>();
    Describe<CPlayAnimatorDemo>("CPlayAnimatorDemo")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CPlayAnimatorDemo::mirror, &CPlayAnimatorDemo::rotate>();
}

static void ExposeCompanions() {
    // CompanionModel has no description here, so its public AnimManager, AnimExtensionFiles and
    // ModelResInfo are listed for the wing and again for the ride. A further public member there
    // needs an entry in both. InitWingState is registered with and without its bool.
    Describe<CPlayerWing>("CPlayerWing")
        .Base<CDynamicObject>()
        .Hidden()
        .Fields<&CPlayerWing::m_ListWingParticle, &CPlayerWing::m_ObjectWingEffect>()
        .Transient<&CPlayerWing::VecTargetPos, &CPlayerWing::AnimManager, &CPlayerWing::AnimExtensionFiles,
                   &CPlayerWing::ModelResInfo>()
        .Methods<&CPlayerWing::OnWingAnimationEvent, &CPlayerWing::Init, Takes<>(&CPlayerWing::InitWingState),
                 Takes<bool>(&CPlayerWing::InitWingState), &CPlayerWing::CrossFade, &CPlayerWing::SetSceneAndPlayer,
                 &CPlayerWing::SetSceneLayer, &CPlayerWing::CancelAttackTarget, &CPlayerWing::CreateWingEffect,
                 &CPlayerWing::RemoveWingEffect, &CPlayerWing::GetMoveTime, &CPlayerWing::OnClickWing,
                 &CPlayerWing::IsMovement, &CPlayerWing::IsCanClickMove, &CPlayerWing::SetFlyMode,
                 &CPlayerWing::SetFlyDifferentLayerMoveMode, &CPlayerWing::ClearMoveData,
                 &CPlayerWing::IsPostionSameLayer, &CPlayerWing::SendWingFallMsg, &CPlayerWing::GetTargetPosition,
                 &CPlayerWing::RandomPoint, &CPlayerWing::SetWingEffectState, &CPlayerWing::SetWingDeath,
                 &CPlayerWing::SetEffectState>();
    // Members listed without a text go by their C++ spelling, OnDisble included, so correcting a
    // spelling in the class also changes what callers by name have to write.
    Describe<CPlayerRide>("CPlayerRide")
        .Base<CDynamicObject>()
        .Hidden()
        .Transient<&CPlayerRide::Agent, &CPlayerRide::AnimManager, &CPlayerRide::AnimExtensionFiles,
                   &CPlayerRide::ModelResInfo>()
        .Methods<&CPlayerRide::OnRideAnimationEvent, &CPlayerRide::Init, &CPlayerRide::PlayAnimation,
                 &CPlayerRide::OnDisble, &CPlayerRide::SetBindPlace, &CPlayerRide::SetBindPos>();
    using Faded = CWingAlphaEffectData;
    Describe<Faded>("CWingAlphaEffectData")
        .Hidden()
        .Fields<&Faded::renderer, &Faded::materialIndex, &Faded::propType, &Faded::propName, &Faded::defaultValue>();
    // The times and m_WingRenders are plain data; with no method registered, the fading can be set
    // up by name but not driven by calls.
    Describe<CWingAlphaEffect>("CWingAlphaEffect")
        .Base<engine::Component>()
        .Hidden()
        .Fields<&CWingAlphaEffect::MaxTime, &CWingAlphaEffect::keepSeconds, &CWingAlphaEffect::gradientSeconds,
                &CWingAlphaEffect::hideSeconds, &CWingAlphaEffect::m_WingRenders>();
}

// Scripts reach these managers as members of actors and of the scene.
static void ExposeManagers() {
    // There is no base, as this is not a component: CompanionModel::BindClips makes one for its
    // model and holds it in AnimManager. GetAnimationLength is registered for a name alone and for
    // a name with a float.
    Describe<CAnimatorManage>("CAnimatorManage")
        .Hidden()
        .Transient<&CAnimatorManage::MotionManager, &CAnimatorManage::AnimtorState>()
        .Methods<&CAnimatorManage::Initialize, &CAnimatorManage::CrossFade,
                 Takes<const std::string&>(&CAnimatorManage::GetAnimationLength),
                 Takes<const std::string&, float>(&CAnimatorManage::GetAnimationLength), &CAnimatorManage::IsCameraIn,
                 &CAnimatorManage::IsPlaying, &CAnimatorManage::GetAnimatorManager>();
    // ShowChange and SetMateral have no entry and are left to C++ callers. OnChangeCallBackOver is
    // static but stands in the same list as the member functions. IsActionfusion returns a uint8_t
    // and not a bool; in Lua the number 0 counts as true, so a script should compare the result
    // with 0.
    Describe<CChangeModelManager>("CChangeModelManager")
        .Hidden()
        .Transient<&CChangeModelManager::IsPlayCameraAni, &CChangeModelManager::ChangeModelTime>()
        .Methods<&CChangeModelManager::SetChangeModelID, &CChangeModelManager::SetChangeTime,
                 &CChangeModelManager::OnChangeCallBackOver, &CChangeModelManager::OnPlayCameraAnimation,
                 &CChangeModelManager::OnNotCameraAnimation, &CChangeModelManager::ChangOverCallBack,
                 &CChangeModelManager::IsActionfusion, &CChangeModelManager::GetSkillList,
                 &CChangeModelManager::OnSetLongYu, &CChangeModelManager::SetCameraEffect>();
    using Combined = CombinedMaterials::CCombineMaterial;
    // The registered name says CMapManager, though the C++ type is nested in CombinedMaterials.
    // Callers by name depend on the text, so it must stay even if the type moves.
    Describe<Combined>("CMapManager.CCombineMaterial")
        .Hidden()
        .Transient<&Combined::MatCurrentNew, &Combined::RectNewUV>()
        .Method<&Combined::ClearData>();
    Describe<CEquipEffectManager>("CEquipEffectManager")
        .Hidden()
        .Methods<&CEquipEffectManager::SetEquipEffect,
                 Takes<const CEquipEffectManager::Model&, int>(&CEquipEffectManager::CancelEffect),
                 &CEquipEffectManager::ClearEffect, &CEquipEffectManager::Clear,
                 &CEquipEffectManager::GetParticlesIndex, &CEquipEffectManager::IsValidEffect>();
    // SetChangeModelID also calls StateChangeGetOffMount when an actor takes a shape, so a change
    // to that method affects transformations as well as scripts.
    Describe<CRideMountManager>("CRideMountManager")
        .Hidden()
        .Transient<&CRideMountManager::MountObj, &CRideMountManager::MountNavMeshAgent,
                   &CRideMountManager::CurrentMounts, &CRideMountManager::afterGetOnMountEvent>()
        .Methods<&CRideMountManager::InitMountState, &CRideMountManager::NUPLAgentRide, &CRideMountManager::ChangeMount,
                 &CRideMountManager::StoCGetOnMount, &CRideMountManager::SendGetOnMountMsg,
                 &CRideMountManager::StateChangeGetOffMount, &CRideMountManager::CheckCanGetOnMount,
                 &CRideMountManager::GetOnMount, &CRideMountManager::GetOffMount, &CRideMountManager::DestroyObj,
                 &CRideMountManager::PlayAnimation>();
}

// The group functions are static, so this is their only way to run: a new group stays unregistered
// until it is called here.
void ExposeModels() {
    ExposeMotion();
    ExposeClipEvents();
    ExposeExtensions();
    ExposeLook();
    ExposeShownModels();
    ExposeCompanions();
    ExposeManagers();
}
