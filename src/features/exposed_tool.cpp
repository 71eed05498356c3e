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

static void ExposeTextHelpers() {
    Describe<CCommonTool>()
        .Method<&CCommonTool::IsLegitimacyByText>("IsLegitimacyByText")
        .Method<&CCommonTool::IsNameCorrent>("IsNameCorrent")
        .Method<[] { return Constants::Instance().GetRegional(); }>("GetRegional")
        .Method<&CCommonTool::GetStringLength>("GetStringLength")
        .Method<&CCommonTool::GetStringChineseLength>("GetStringChineseLength")
        .Method<&CCommonTool::GetStringLengthByTextID>("GetStringLengthByTextID")
        .Method<&CCommonTool::GetStringByteLength>("GetStringByteLength")
        .Method<&CCommonTool::GetString>("GetString")
        .Method<&CCommonTool::GetSubStr>("GetSubStr")
        .Method<&CCommonTool::EndsWith>("EndsWith")
        .Method<&CCommonTool::GetListByString>("GetListByString")
        .Method<&CCommonTool::GetTextString>("GetTextString")
        .Method<&CCommonTool::GetAttrNameByAttrID>("GetAttrNameByAttrID")
        .Method<&CCommonTool::SocialTimeChange>("SocialTimeChange")
        .Method<&CCommonTool::GetGB2312_UTF8>("GetGB2312_UTF8");
}

static void ExposeServices() {
    Describe<CCommonTool>()
        .Method<&WriteLocalFile>("WriteLocalFile")
        .Method<&CCommonTool::OutPutLogVessic>("OutPutLogVessic")
        .Method<&CCommonTool::CallLuaFuncByLua>("CallLuaFuncByLua")
        .Method<&CCommonTool::GetLuaPanelName>("GetLuaPanelName")
        .Method<&CCommonTool::AddOrRemoveOnPassMinuteEvent>("AddOrRemoveOnPassMinuteEvent")
        .Method<[](const std::shared_ptr<engine::LuaTable>& table) {
            SkillTransitions::Instance().GetSkillAnimationTable(table);
        }>("GetSkillAnimationTable")
        .Method<[](const std::string& clip, const std::string& next, int position) {
            return SkillTransitions::Instance().GetSkillAnimationValue(clip, next, position);
        }>("GetSkillAnimationValue")
        .Method<&CCommonTool::GetBatteryLevel>("GetBatteryLevel")
        .Method<&CCommonTool::GetNetworkState>("GetNetworkState")
        .Method<&CCommonTool::GetIsTestUser>("GetIsTestUser")
        .Method<[](const std::string& text, const std::string& trace, int kind) {
            HandleLog(text, trace, engine::LogKind(kind));
        }>("HandleLog");
}

// Scripts may have no list at all.
static void SetObjectPosOfAny(const std::optional<std::vector<Ref<Transform>>>& transforms, float x, float y, float z) {
    if (transforms) SetObjectPos(*transforms, x, y, z);
}

static void ExposeObjectHelpers() {
    Describe<CCommonTool>()
        .Method<&SetObjectPosOfAny>("SetObjectPos")
        .Method<&CCommonTool::GetGameObject>("GetGameObject")
        .Method<&SetLayer>("SetLayer")
        .Method<&CCommonTool::OnSetObjectLayerByLayerName>("OnSetObjectLayerByLayerName")
        .Method<&CCommonTool::SetWidgetPivot>("SetWidgetPivot")
        .Method<&CCommonTool::SetUIGridPivot>("SetUIGridPivot")
        .Method<&CCommonTool::ItemsWidget>("ItemsWidget")
        .Method<&CCommonTool::ItemsSprite>("ItemsSprite")
        .Method<&CCommonTool::ItemsLabel>("ItemsLabel")
        .Method<&CCommonTool::ChangeAllChildrenDepth>("ChangeAllChildrenDepth")
        .Method<&SetGameObjectGreyWithValue>("SetGameObjectGreyWithValue")
        .Method<&CCommonTool::SetGameObjectGrey>("SetGameObjectGrey")
        .Method<&CCommonTool::SetGameObjectAlpha>("SetGameObjectAlpha")
        .Method<&CCommonTool::GetBoundsSize>("GetBoundsSize")
        .Method<&CCommonTool::GetResolutionValue>("GetResolutionValue")
        .Method<&CCommonTool::AreaClip>("AreaClip")
        .Method<&CCommonTool::RevertAreaClip>("RevertAreaClip")
        .Method<&CCommonTool::SetPanelsGrayscaleMode>("SetPanelsGrayscaleMode")
        .Method<&CCommonTool::RevertPanelsGrayscaleMode>("RevertPanelsGrayscaleMode")
        .Method<Takes<const Ref<SceneObject>&, bool>(&SetObjectState)>("SetObjectState")
        .Method<Takes<const Ref<engine::Widget>&, bool>(&SetObjectState)>("SetObjectState")
        .Method<Takes<const std::vector<Ref<SceneObject>>&, bool>(&SetObjectState)>("SetObjectState")
        .Method<Takes<const std::vector<Ref<Transform>>&, bool>(&SetObjectState)>("SetObjectState");
}

static void ExposeTweensAndBinders() {
    Describe<CCommonTool>()
        .Method<&TweenPositionBegin>("TweenPositionBegin")
        .Method<&TweenRotationBegin>("TweenRotationBegin")
        .Method<&TweenAlphaNewBegin>("TweenAlphaNewBegin")
        .Method<&TweenScaleNewBegin>("TweenScaleNewBegin")
        .Method<&CCommonTool::OnAddObjectEvent>("OnAddObjectEvent")
        .Method<&CCommonTool::OnAddSpringPanelObjectEvent>("OnAddSpringPanelObjectEvent")
        .Method<&CCommonTool::TweenPositionOnFinishEvent>("TweenPositionOnFinishEvent")
        .Method<&CCommonTool::TweenPositionOriginalOnFinishEvent>("TweenPositionOriginalOnFinishEvent")
        .Method<&CCommonTool::TweenScaleOnFinishEvent>("TweenScaleOnFinishEvent")
        .Method<&CCommonTool::TweenAlphaOnFinishEvent>("TweenAlphaOnFinishEvent")
        .Method<&CCommonTool::TweenRotationOnFinishEvent>("TweenRotationOnFinishEvent")
        .Method<&CCommonTool::OnAddListSpringPanelObjectEvent>("OnAddListSpringPanelObjectEvent")
        .Method<&CCommonTool::AccelerateSpringOnFinishEvent>("AccelerateSpringOnFinishEvent")
        .Method<&CCommonTool::SetEraseProgressCallBack>("SetEraseProgressCallBack")
        .Method<&CCommonTool::OpenPanelCallLuaFunc>("OpenPanelCallLuaFunc")
        .Method<&CCommonTool::AnimationOnFinishEvent>("AnimationOnFinishEvent")
        .Method<&CCommonTool::OnAnimationStateExit>("OnAnimationStateExit")
        .Method<&CCommonTool::TweenPositionOnFinish>("TweenPositionOnFinish")
        .Method<&CCommonTool::TweenScaleOnFinish>("TweenScaleOnFinish")
        .Method<&CCommonTool::TweenAlphaOnFinish>("TweenAlphaOnFinish")
        .Method<&CCommonTool::TweenRotationOnFinish>("TweenRotationOnFinish")
        .Method<&CCommonTool::SpringPanelOnFinished>("SpringPanelOnFinished")
        .Method<&CCommonTool::AccelerateSpringOnFinish>("AccelerateSpringOnFinish")
        .Method<&CCommonTool::ListSpringPanelOnFinished>("ListSpringPanelOnFinished")
        .Method<&CCommonTool::ListSpringPanelUpdate>("ListSpringPanelUpdate");
}

static void ExposeEffectsAndCameras() {
    Describe<CCommonTool>()
        .Method<&CCommonTool::CreateSceneEffect>("CreateSceneEffect")
        .Method<&GoShakeCamera>("GoShakeCamera")
        .Method<&CCommonTool::HandleMotionBlur>("HandleMotionBlur")
        .Method<&CCommonTool::HandleGrayscale>("HandleGrayscale")
        .Method<&OnSetMainCameraShow>("OnSetMainCameraShow")
        .Method<&OnSetUICameraShow>("OnSetUICameraShow")
        .Method<&CCommonTool::SetCameraControlState>("SetCameraControlState")
        .Method<&CCommonTool::SetCameraControlMaxY>("SetCameraControlMaxY")
        .Method<Takes<const Ref<Transform>&, int, int, int>(&CCommonTool::CreateUIEffect)>("CreateUIEffect")
        .Method<Takes<const Ref<Transform>&, int, int, const std::shared_ptr<engine::LuaFunction>&, int>(
            &CCommonTool::CreateUIEffect)>("CreateUIEffect");
}

// Adds to the look-ups, which are described first.
void ExposeToolHelpers() {
    ExposeTextHelpers();
    ExposeServices();
    ExposeObjectHelpers();
    ExposeTweensAndBinders();
    ExposeEffectsAndCameras();
}
