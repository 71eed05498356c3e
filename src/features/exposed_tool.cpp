/*
 * Registers the helper functions that scripts can call under the CCommonTool type.
 * ExposeToolHelpers runs five static steps, and each adds one themed group to the description of
 * that same type, so the split serves only the reader. Functions whose signature already suits are
 * listed by address, while small lambdas or wrappers stand in where a call has to go through a
 * singleton or an argument needs converting. Free functions such as WriteLocalFile and SetLayer
 * are put beside the members, so scripts find both in one place.
 */
#include "exposed.h"

#include "core/constants.h"
#include "core/log_file.h"
#include "core/tools/objects.h"
#include "effects/shake_manager.h"
#include "engine/animation/state_machine.h"
#include "engine/lua/lua_value.h"
#include "engine/members/describe.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/grid.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "features/tool/common_tool.h"
#include "models/animation/skill_transitions.h"
#include "scene/cameras/shown_cameras.h"
#include "ui/widgets/begin_tweens.h"

using engine::Describe;
using engine::Ref;
using engine::SceneObject;
using engine::Takes;
using engine::Transform;
using Tool = CCommonTool;

// The functions in the Methods list carry no name string, so their script names can only come from
// the functions themselves. A lambda has no name of its own, which is why GetRegional is spelled
// out.
static void ExposeTextHelpers() {
    Describe<Tool>()
        .Methods<&Tool::IsLegitimacyByText, &Tool::IsNameCorrent, &Tool::GetStringLength, &Tool::GetStringChineseLength,
                 &Tool::GetStringLengthByTextID, &Tool::GetStringByteLength, &Tool::GetString, &Tool::GetSubStr,
                 &Tool::EndsWith, &Tool::GetListByString, &Tool::GetTextString, &Tool::GetAttrNameByAttrID,
                 &Tool::SocialTimeChange, &Tool::GetGB2312_UTF8>()
        .Method<[] { return Constants::Instance().GetRegional(); }>("GetRegional");
}

static void ExposeServices() {
    Describe<Tool>()
        .Methods<&WriteLocalFile, &Tool::OutPutLogVessic, &Tool::CallLuaFuncByLua, &Tool::GetLuaPanelName,
                 &Tool::AddOrRemoveOnPassMinuteEvent, &Tool::GetBatteryLevel, &Tool::GetNetworkState,
                 &Tool::GetIsTestUser>()
        .Method<[](const std::shared_ptr<engine::LuaTable>& table) {
            // The lambda returns nothing, so a result can reach the script only through the table
            // that it passed in. The singleton is fetched when the script calls, not when the
            // function is registered.
            SkillTransitions::Instance().GetSkillAnimationTable(table);
        }>("GetSkillAnimationTable")
        .Method<[](const std::string& clip, const std::string& next, int position) {
            return SkillTransitions::Instance().GetSkillAnimationValue(clip, next, position);
        }>("GetSkillAnimationValue")
        .Method<[](const std::string& text, const std::string& trace, int kind) {
            // The kind arrives as a plain integer and is cast without a range check, so the
            // numbers that scripts use have to stay in step with the enumerators of LogKind.
            HandleLog(text, trace, engine::LogKind(kind));
        }>("HandleLog");
}

// Scripts may have no list at all.
static void SetObjectPosOfAny(const std::optional<std::vector<Ref<Transform>>>& transforms, float x, float y, float z) {
    // An absent list means no call at all, while a list that is present but empty is still passed
    // on.
    if (transforms) SetObjectPos(*transforms, x, y, z);
}

// The wrapper above is registered under the name of the function it wraps, so scripts need not
// know of it. SetObjectState is overloaded and its bare address would be ambiguous; Takes picks
// one overload by its parameter list. A new overload stays out of the scripts' reach until it gets
// its own entry here.
static void ExposeObjectHelpers() {
    Describe<Tool>()
        .Method<&SetObjectPosOfAny>("SetObjectPos")
        .Methods<&Tool::GetGameObject, &SetLayer, &Tool::OnSetObjectLayerByLayerName, &Tool::SetWidgetPivot,
                 &Tool::SetUIGridPivot, &Tool::ItemsWidget, &Tool::ItemsSprite, &Tool::ItemsLabel,
                 &Tool::ChangeAllChildrenDepth, &SetGameObjectGreyWithValue, &Tool::SetGameObjectGrey,
                 &Tool::SetGameObjectAlpha, &Tool::GetBoundsSize, &Tool::GetResolutionValue, &Tool::AreaClip,
                 &Tool::RevertAreaClip, &Tool::SetPanelsGrayscaleMode, &Tool::RevertPanelsGrayscaleMode,
                 Takes<const Ref<SceneObject>&, bool>(&SetObjectState),
                 Takes<const Ref<engine::Widget>&, bool>(&SetObjectState),
                 Takes<const std::vector<Ref<SceneObject>>&, bool>(&SetObjectState),
                 Takes<const std::vector<Ref<Transform>>&, bool>(&SetObjectState)>();
}

static void ExposeTweensAndBinders() {
    Describe<Tool>()
        .Methods<&TweenPositionBegin, &TweenRotationBegin, &TweenAlphaNewBegin, &TweenScaleNewBegin,
                 &Tool::OnAddObjectEvent, &Tool::OnAddSpringPanelObjectEvent, &Tool::TweenPositionOnFinishEvent,
                 &Tool::TweenPositionOriginalOnFinishEvent, &Tool::TweenScaleOnFinishEvent,
                 &Tool::TweenAlphaOnFinishEvent, &Tool::TweenRotationOnFinishEvent,
                 &Tool::OnAddListSpringPanelObjectEvent, &Tool::AccelerateSpringOnFinishEvent,
                 &Tool::SetEraseProgressCallBack, &Tool::OpenPanelCallLuaFunc, &Tool::AnimationOnFinishEvent,
                 &Tool::OnAnimationStateExit, &Tool::TweenPositionOnFinish, &Tool::TweenScaleOnFinish,
                 &Tool::TweenAlphaOnFinish, &Tool::TweenRotationOnFinish, &Tool::SpringPanelOnFinished,
                 &Tool::AccelerateSpringOnFinish, &Tool::ListSpringPanelOnFinished, &Tool::ListSpringPanelUpdate>();
}

// The two forms of CreateUIEffect differ in the script function that stands before the last
// number, so one takes four arguments and the other five.
static void ExposeEffectsAndCameras() {
    Describe<Tool>()
        .Methods<&Tool::CreateSceneEffect, &GoShakeCamera, &Tool::HandleMotionBlur, &Tool::HandleGrayscale,
                 &OnSetMainCameraShow, &OnSetUICameraShow, &Tool::SetCameraControlState, &Tool::SetCameraControlMaxY,
                 Takes<const Ref<Transform>&, int, int, int>(&Tool::CreateUIEffect),
                 Takes<const Ref<Transform>&, int, int, const std::shared_ptr<engine::LuaFunction>&, int>(
                     &Tool::CreateUIEffect)>();
}

// Adds to the look-ups, which are described first.
void ExposeToolHelpers() {
    // No step uses a result of another. A new group needs its own call here, since the steps are
    // static and nothing else runs them.
    ExposeTextHelpers();
    ExposeServices();
    ExposeObjectHelpers();
    ExposeTweensAndBinders();
    ExposeEffectsAndCameras();
}
