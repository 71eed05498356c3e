/*
 * Describes the effect classes to the engine by name, each with the fields, properties and methods
 * that are to be reachable through its description. ExposeEffects is the entry point and runs
 * three static functions: one for the classes that animate materials, one for the other parts of
 * an effect, and one for the managers. AsEffectPart holds the settings that most of the parts
 * share, and classes that differ from them spell out their own chain. The functions keep no state
 * here; what they produce goes into the descriptions.
 */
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
    // The result refers to the caller's temporary, which lives until the end of the full
    // expression, so further calls have to be chained in the same statement and the reference must
    // not be stored. The word "template" is required because the type depends on T; without it the
    // "<" after Base would be parsed as a comparison.
    return description.Hidden().template Base<engine::Component>().Look(engine::ClassInfo::Look::Yes);
}

static void ExposeMaterialAnimators() {
    using Effect = CParticleEffect;
    // The name is a string of its own, so renaming the C++ class does not change it, while
    // renaming a member breaks the build here. The fields follow the tracks: a switch, then the
    // time, range and curve that belong to it. Private state such as m_Material cannot be listed,
    // since its address is not accessible outside the class.
    AsEffectPart(Describe<Effect>("CParticleEffect"))
        .Fields<&Effect::m_IndexMaterial, &Effect::m_fDelayLastTime, &Effect::m_TypeEffectUV, &Effect::m_EMoveEffect,
                &Effect::m_vecUVSpeed, &Effect::m_TypeEffectRoration, &Effect::m_vecUVRotationSpeed,
                &Effect::m_TypeEffectScale, &Effect::m_TimeScale, &Effect::m_vecScaleRange,
                &Effect::m_AnimationCurveScale, &Effect::m_TypeEffectColor, &Effect::m_TimeColor, &Effect::m_ColorFrom,
                &Effect::m_ColorTo, &Effect::m_AnimationCurveColor, &Effect::m_TypeEffectAlpha, &Effect::m_TimeAlpha,
                &Effect::m_vecAlphaRange, &Effect::m_AnimationCurveAlpha, &Effect::m_TypeEffectAmount,
                &Effect::m_TimeAmount, &Effect::m_vecAmountRange, &Effect::m_AnimationCurveAmount,
                &Effect::m_TypeEffectCurveUV, &Effect::m_EMoveEffectCurveUV, &Effect::m_TimeCurveUV,
                &Effect::m_vecSpeedCurveUV, &Effect::m_AnimationCurveUVPosX, &Effect::m_AnimationCurveUVPosY>();
    // InitMaterial is the one method described; PlayAgain and OnHidden are left to C++ callers.
    AsEffectPart(Describe<CParticleEffectEx>("CParticleEffectEx"))
        .Fields<&CParticleEffectEx::m_IndexMaterial, &CParticleEffectEx::m_fDelayLastTime,
                &CParticleEffectEx::m_valueName, &CParticleEffectEx::m_vecScaleRange,
                &CParticleEffectEx::m_AnimationCurve, &CParticleEffectEx::m_CurveTotalTime,
                &CParticleEffectEx::m_isLoop>()
        .Method<&CParticleEffectEx::InitMaterial>();

    using Progress = CParticleUpdateUV::CProgressBaseInfo;
    // Described without a component base and without Look, so it does not go through AsEffectPart.
    // Its name carries the outer class in front of the dot.
    Describe<Progress>("CParticleUpdateUV.CProgressBaseInfo")
        .Hidden()
        .Fields<&Progress::m_IndexMaterial, &Progress::m_ETextureType, &Progress::m_TPosOffsetType,
                &Progress::m_VecRange>();
    AsEffectPart(Describe<CParticleUpdateUV>("CParticleUpdateUV"))
        .Fields<&CParticleUpdateUV::m_MoveSpeed, &CParticleUpdateUV::m_ListProgress,
                &CParticleUpdateUV::m_RenderObject>()
        .Method<&CParticleUpdateUV::UpdateUVProgress>();

    using Palette = CParticleUpdateColor;
    // Has the same base and Look as the parts above but is not hidden, which is why it does not
    // use AsEffectPart. UpdateColor is overloaded, so Takes has to pick each version by its
    // parameters: none for the first, one int for the second. A bare member pointer would be
    // ambiguous.
    Describe<Palette>("CParticleUpdateColor")
        .Base<engine::Component>()
        .Look(engine::ClassInfo::Look::Yes)
        .Fields<&Palette::m_ListAllColor, &Palette::m_ListAllParticleSystem, &Palette::m_ListRenderModel,
                &Palette::m_CurrentIndex>()
        .Methods<engine::Takes<>(&Palette::UpdateColor), engine::Takes<int>(&Palette::UpdateColor), &Palette::OnEnable,
                 &Palette::UpdateModelColor>();
}

static void ExposeEffectParts() {
    // Has no fields to set, yet the class itself still needs its description.
    AsEffectPart(Describe<CEffectLookAtCamera>("CEffectLookAtCamera"));
    AsEffectPart(Describe<CEffectPlayAnim>("CEffectPlayAnim"))
        .Fields<&CEffectPlayAnim::AnimationName, &CEffectPlayAnim::AnimatorComp>();
    AsEffectPart(Describe<CParticleTimeDelay>("CParticleTimeDelay"))
        .Fields<&CParticleTimeDelay::m_bExecute, &CParticleTimeDelay::m_DelayTime>();
    AsEffectPart(Describe<CParticleUpdateOrder>("CParticleUpdateOrder"))
        .Field<&CParticleUpdateOrder::m_AddOrderValue>()
        .Method<&CParticleUpdateOrder::SetStartSortingOrder>();
    AsEffectPart(Describe<CParticleUpdateUIPosition>("CParticleUpdateUIPosition"))
        .Fields<&CParticleUpdateUIPosition::m_ListParticleSystem, &CParticleUpdateUIPosition::m_UIRoot>();
    AsEffectPart(Describe<CParticleResolution>("CParticleResolution"))
        .Fields<&CParticleResolution::m_normWidth, &CParticleResolution::m_normHeight,
                &CParticleResolution::m_particleObjectList>();
    // Spelled out because, unlike the parts above, it does not ask for Look. The fields are three
    // pairs of a switch and its seconds, then the parts to be stopped and started. The saved layer
    // and the first-use flag are private and stay out.
    Describe<CGameObjectState>("CGameObjectState")
        .Hidden()
        .Base<engine::Component>()
        .Fields<&CGameObjectState::m_bStateShow, &CGameObjectState::m_fShowTime, &CGameObjectState::m_bStateDestroy,
                &CGameObjectState::m_fDestroyTime, &CGameObjectState::m_bStateHide, &CGameObjectState::m_fHideTime,
                &CGameObjectState::m_ParticleEffect, &CGameObjectState::m_Animation,
                &CGameObjectState::m_ParticleSystem>()
        .Methods<&CGameObjectState::SetObjectState, &CGameObjectState::SetHide, &CGameObjectState::SetShow>();
}

static void ExposeEffectManagers() {
    // Lists just the parts that the template fills in. The notices themselves arrive through the
    // hooks that Start sets, so no method is described.
    Describe<CEffectsManager>("CEffectsManager")
        .Hidden()
        .Base<engine::Component>()
        .Fields<&CEffectsManager::m_musicManager, &CEffectsManager::m_getExpHUD, &CEffectsManager::m_effectsList,
                &CEffectsManager::m_completeTaskTweenObj, &CEffectsManager::m_acceptTaskTweenObj,
                &CEffectsManager::m_canSubmitTaskTweenObj, &CEffectsManager::m_sceneNameObj,
                &CEffectsManager::m_LevelUpObj, &CEffectsManager::m_LevelUpLabel>();
    // TransformParent comes with one accessor and ParticlePoolMng with a getter and a setter, so
    // only the latter can be assigned through its property.
    Describe<CParticleManager>("CParticleManager")
        .Hidden()
        .Property<&CParticleManager::TransformParent>()
        .Property<&CParticleManager::ParticlePoolMng, &CParticleManager::SetParticlePoolMng>()
        .Methods<&CParticleManager::StopParticle, &CParticleManager::RemoveElem, &CParticleManager::RemoveAllElem,
                 &CParticleManager::StopParticleByObject, &CParticleManager::SetNewParent,
                 &CParticleManager::GetCurrentEffect, &CParticleManager::GetMaxNum, &CParticleManager::ClearData,
                 &CParticleManager::SetInvalidKeIndex>();
    // Not to be confused with CEffectsManager above. These are the two lookups that
    // CParticleInfo::SetEffectExtensionInfo makes, one after the other.
    Describe<CEffectManager>("CEffectManager")
        .Hidden()
        .Base<engine::Component>()
        .Methods<&CEffectManager::IsExist, &CEffectManager::GetEffectExtension>();
    Describe<CShakeManager>("CShakeManager")
        .Hidden()
        .Methods<&CShakeManager::SetCameraShakeData, &CShakeManager::InitShakeData,
                 &CShakeManager::GetShakeDataByTypeID, &CShakeManager::ClearData>();
}

// A new effect class has to be added to one of these three functions to get its description.
void ExposeEffects() {
    ExposeMaterialAnimators();
    ExposeEffectParts();
    ExposeEffectManagers();
}
