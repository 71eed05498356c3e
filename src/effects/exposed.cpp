#include "exposed.h"

#include "audio/music_manage.h"
#include "effects/effect_helpers.h"
#include "effects/effect_manager.h"
#include "effects/effects_manager.h"
#include "effects/game_object_state.h"
#include "effects/particle_effect.h"
#include "effects/particle_effect_ex.h"
#include "effects/particle_manager.h"
#include "effects/particle_resolution.h"
#include "effects/particle_update_color.h"
#include "effects/particle_update_order.h"
#include "effects/particle_update_ui_position.h"
#include "effects/particle_update_uv.h"
#include "effects/shake_manager.h"
#include "engine/animation/simple_animation.h"
#include "engine/animation/state_machine.h"
#include "engine/members/describe.h"
#include "engine/particles/particle_system.h"
#include "engine/widgets/label.h"
#include "engine/widgets/widget_root.h"
#include "tables/records/effect_info.h"
#include "ui/hud/ui_hud_float.h"
#include "world/creation/new_spawn_pool.h"

using engine::Describe;

// A component that only templates name, and that a copy of a model takes along.
template <class T>
static Describe<T>& AsEffectPart(Describe<T>&& description) {
    return description.Hidden().template Base<engine::Component>().Look(engine::ClassInfo::Look::Yes);
}

static void ExposeMaterialAnimators() {
    using Effect = CParticleEffect;
    AsEffectPart(Describe<Effect>("CParticleEffect"))
        .Field<&Effect::m_IndexMaterial>("m_IndexMaterial")
        .Field<&Effect::m_fDelayLastTime>("m_fDelayLastTime")
        .Field<&Effect::m_TypeEffectUV>("m_TypeEffectUV")
        .Field<&Effect::m_EMoveEffect>("m_EMoveEffect")
        .Field<&Effect::m_vecUVSpeed>("m_vecUVSpeed")
        .Field<&Effect::m_TypeEffectRoration>("m_TypeEffectRoration")
        .Field<&Effect::m_vecUVRotationSpeed>("m_vecUVRotationSpeed")
        .Field<&Effect::m_TypeEffectScale>("m_TypeEffectScale")
        .Field<&Effect::m_TimeScale>("m_TimeScale")
        .Field<&Effect::m_vecScaleRange>("m_vecScaleRange")
        .Field<&Effect::m_AnimationCurveScale>("m_AnimationCurveScale")
        .Field<&Effect::m_TypeEffectColor>("m_TypeEffectColor")
        .Field<&Effect::m_TimeColor>("m_TimeColor")
        .Field<&Effect::m_ColorFrom>("m_ColorFrom")
        .Field<&Effect::m_ColorTo>("m_ColorTo")
        .Field<&Effect::m_AnimationCurveColor>("m_AnimationCurveColor")
        .Field<&Effect::m_TypeEffectAlpha>("m_TypeEffectAlpha")
        .Field<&Effect::m_TimeAlpha>("m_TimeAlpha")
        .Field<&Effect::m_vecAlphaRange>("m_vecAlphaRange")
        .Field<&Effect::m_AnimationCurveAlpha>("m_AnimationCurveAlpha")
        .Field<&Effect::m_TypeEffectAmount>("m_TypeEffectAmount")
        .Field<&Effect::m_TimeAmount>("m_TimeAmount")
        .Field<&Effect::m_vecAmountRange>("m_vecAmountRange")
        .Field<&Effect::m_AnimationCurveAmount>("m_AnimationCurveAmount")
        .Field<&Effect::m_TypeEffectCurveUV>("m_TypeEffectCurveUV")
        .Field<&Effect::m_EMoveEffectCurveUV>("m_EMoveEffectCurveUV")
        .Field<&Effect::m_TimeCurveUV>("m_TimeCurveUV")
        .Field<&Effect::m_vecSpeedCurveUV>("m_vecSpeedCurveUV")
        .Field<&Effect::m_AnimationCurveUVPosX>("m_AnimationCurveUVPosX")
        .Field<&Effect::m_AnimationCurveUVPosY>("m_AnimationCurveUVPosY");
    AsEffectPart(Describe<CParticleEffectEx>("CParticleEffectEx"))
        .Field<&CParticleEffectEx::m_IndexMaterial>("m_IndexMaterial")
        .Field<&CParticleEffectEx::m_fDelayLastTime>("m_fDelayLastTime")
        .Field<&CParticleEffectEx::m_valueName>("m_valueName")
        .Field<&CParticleEffectEx::m_vecScaleRange>("m_vecScaleRange")
        .Field<&CParticleEffectEx::m_AnimationCurve>("m_AnimationCurve")
        .Field<&CParticleEffectEx::m_CurveTotalTime>("m_CurveTotalTime")
        .Field<&CParticleEffectEx::m_isLoop>("m_isLoop")
        .Method<&CParticleEffectEx::InitMaterial>("InitMaterial");

    using Progress = CParticleUpdateUV::CProgressBaseInfo;
    Describe<Progress>("CParticleUpdateUV.CProgressBaseInfo")
        .Hidden()
        .Field<&Progress::m_IndexMaterial>("m_IndexMaterial")
        .Field<&Progress::m_ETextureType>("m_ETextureType")
        .Field<&Progress::m_TPosOffsetType>("m_TPosOffsetType")
        .Field<&Progress::m_VecRange>("m_VecRange");
    AsEffectPart(Describe<CParticleUpdateUV>("CParticleUpdateUV"))
        .Field<&CParticleUpdateUV::m_MoveSpeed>("m_MoveSpeed")
        .Field<&CParticleUpdateUV::m_ListProgress>("m_ListProgress")
        .Field<&CParticleUpdateUV::m_RenderObject>("m_RenderObject")
        .Method<&CParticleUpdateUV::UpdateUVProgress>("UpdateUVProgress");

    using Palette = CParticleUpdateColor;
    Describe<Palette>("CParticleUpdateColor")
        .Base<engine::Component>()
        .Look(engine::ClassInfo::Look::Yes)
        .Field<&Palette::m_ListAllColor>("m_ListAllColor")
        .Field<&Palette::m_ListAllParticleSystem>("m_ListAllParticleSystem")
        .Field<&Palette::m_ListRenderModel>("m_ListRenderModel")
        .Field<&Palette::m_CurrentIndex>("m_CurrentIndex")
        .Method<engine::Takes<>(&Palette::UpdateColor)>("UpdateColor")
        .Method<engine::Takes<int>(&Palette::UpdateColor)>("UpdateColor")
        .Method<&Palette::OnEnable>("OnEnable")
        .Method<&Palette::UpdateModelColor>("UpdateModelColor");
}

static void ExposeEffectParts() {
    AsEffectPart(Describe<CEffectLookAtCamera>("CEffectLookAtCamera"));
    AsEffectPart(Describe<CEffectPlayAnim>("CEffectPlayAnim"))
        .Field<&CEffectPlayAnim::AnimationName>("AnimationName")
        .Field<&CEffectPlayAnim::AnimatorComp>("AnimatorComp");
    AsEffectPart(Describe<CParticleTimeDelay>("CParticleTimeDelay"))
        .Field<&CParticleTimeDelay::m_bExecute>("m_bExecute")
        .Field<&CParticleTimeDelay::m_DelayTime>("m_DelayTime");
    AsEffectPart(Describe<CParticleUpdateOrder>("CParticleUpdateOrder"))
        .Field<&CParticleUpdateOrder::m_AddOrderValue>("m_AddOrderValue")
        .Method<&CParticleUpdateOrder::SetStartSortingOrder>("SetStartSortingOrder");
    AsEffectPart(Describe<CParticleUpdateUIPosition>("CParticleUpdateUIPosition"))
        .Field<&CParticleUpdateUIPosition::m_ListParticleSystem>("m_ListParticleSystem")
        .Field<&CParticleUpdateUIPosition::m_UIRoot>("m_UIRoot");
    AsEffectPart(Describe<CParticleResolution>("CParticleResolution"))
        .Field<&CParticleResolution::m_normWidth>("m_normWidth")
        .Field<&CParticleResolution::m_normHeight>("m_normHeight")
        .Field<&CParticleResolution::m_particleObjectList>("m_particleObjectList");
    Describe<CGameObjectState>("CGameObjectState")
        .Hidden()
        .Base<engine::Component>()
        .Method<&CGameObjectState::SetObjectState>("SetObjectState")
        .Method<&CGameObjectState::SetHide>("SetHide")
        .Method<&CGameObjectState::SetShow>("SetShow")
        .Field<&CGameObjectState::m_bStateShow>("m_bStateShow")
        .Field<&CGameObjectState::m_fShowTime>("m_fShowTime")
        .Field<&CGameObjectState::m_bStateDestroy>("m_bStateDestroy")
        .Field<&CGameObjectState::m_fDestroyTime>("m_fDestroyTime")
        .Field<&CGameObjectState::m_bStateHide>("m_bStateHide")
        .Field<&CGameObjectState::m_fHideTime>("m_fHideTime")
        .Field<&CGameObjectState::m_ParticleEffect>("m_ParticleEffect")
        .Field<&CGameObjectState::m_Animation>("m_Animation")
        .Field<&CGameObjectState::m_ParticleSystem>("m_ParticleSystem");
}

static void ExposeEffectManagers() {
    Describe<CEffectsManager>("CEffectsManager")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CEffectsManager::m_musicManager>("m_musicManager")
        .Field<&CEffectsManager::m_getExpHUD>("m_getExpHUD")
        .Field<&CEffectsManager::m_effectsList>("m_effectsList")
        .Field<&CEffectsManager::m_completeTaskTweenObj>("m_completeTaskTweenObj")
        .Field<&CEffectsManager::m_acceptTaskTweenObj>("m_acceptTaskTweenObj")
        .Field<&CEffectsManager::m_canSubmitTaskTweenObj>("m_canSubmitTaskTweenObj")
        .Field<&CEffectsManager::m_sceneNameObj>("m_sceneNameObj")
        .Field<&CEffectsManager::m_LevelUpObj>("m_LevelUpObj")
        .Field<&CEffectsManager::m_LevelUpLabel>("m_LevelUpLabel");
    Describe<CParticleManager>("CParticleManager")
        .Hidden()
        .Property<&CParticleManager::TransformParent>("TransformParent")
        .Property<&CParticleManager::ParticlePoolMng, &CParticleManager::SetParticlePoolMng>("ParticlePoolMng")
        .Method<&CParticleManager::StopParticle>("StopParticle")
        .Method<&CParticleManager::RemoveElem>("RemoveElem")
        .Method<&CParticleManager::RemoveAllElem>("RemoveAllElem")
        .Method<&CParticleManager::StopParticleByObject>("StopParticleByObject")
        .Method<&CParticleManager::SetNewParent>("SetNewParent")
        .Method<&CParticleManager::GetCurrentEffect>("GetCurrentEffect")
        .Method<&CParticleManager::GetMaxNum>("GetMaxNum")
        .Method<&CParticleManager::ClearData>("ClearData")
        .Method<&CParticleManager::SetInvalidKeIndex>("SetInvalidKeIndex");
    Describe<CEffectManager>("CEffectManager")
        .Hidden()
        .Base<engine::Component>()
        .Method<&CEffectManager::IsExist>("IsExist")
        .Method<&CEffectManager::GetEffectExtension>("GetEffectExtension");
    Describe<CShakeManager>("CShakeManager")
        .Hidden()
        .Method<&CShakeManager::SetCameraShakeData>("SetCameraShakeData")
        .Method<&CShakeManager::InitShakeData>("InitShakeData")
        .Method<&CShakeManager::GetShakeDataByTypeID>("GetShakeDataByTypeID")
        .Method<&CShakeManager::ClearData>("ClearData");
}

void ExposeEffects() {
    ExposeMaterialAnimators();
    ExposeEffectParts();
    ExposeEffectManagers();
}
