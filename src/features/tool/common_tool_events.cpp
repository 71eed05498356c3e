/*
 * Connects functions of the scripts to events of widgets, tweens and animations. A function is
 * first wrapped in a callback, which is unset when there is no function. The callback then goes
 * one of three ways: into a list of handlers through BindOrUnbind, into a tween's list through
 * BindToTween, or into a single slot that it replaces. The methods that only return a callback
 * serve the binders here. Animation exits take another path: one fixed C++ handler passes them on
 * to a script function found by name.
 */
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/animation/state_machine.h"
#include "engine/members/function_of.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/center_on_child.h"
#include "engine/widgets/event_listener.h"
#include "features/tool/common_tool.h"
#include "models/animation/motion_state_machine_behaviour.h"
#include "scripting/lua_script_mgr.h"
#include "ui/widgets/scrolling/ui_accelerate_spring_panel.h"
#include "ui/widgets/scrolling/ui_wrap_content_ex.h"
#include "ui/widgets/tween_position_ex.h"
#include "ui/widgets/ui_erase_texture.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;

namespace {

constexpr int Bind = 1;

// Two of one function are equal, so that the second takes the first out of a list.
template <class... Args>
engine::Callback<Args...> CallbackOf(const std::shared_ptr<engine::LuaFunction>& function) {
    // Gives an unset callback rather than one around null, so that the binders can test it.
    if (!function) return nullptr;
    return engine::Callback<Args...>(std::make_shared<engine::detail::LuaCallTarget<Args...>>(function));
}

template <class T>
Ref<T> ComponentToBind(const Ref<SceneObject>& object, const char* complaint) {
    // Logs the object's name with the complaint when the component is missing; callers then have
    // only to stop at null.
    Ref<T> component = object->Get<T>();
    if (!component) Logger::LogError(object->Name + complaint);
    return component;
}

template <class... Args>
void BindOrUnbind(engine::Multicast<Args...>& event, const engine::Callback<Args...>& handler, int eventType) {
    // Without a function there is nothing to add and nothing to look for, so the list stays as it
    // is, whatever the type.
    if (!handler) return;
    if (eventType == Bind)
        event += handler;
    else
        event -= handler;
}

template <class T>
void BindToTween(const Ref<SceneObject>& object, const engine::Callback<>& handler, int eventType,
                 const char* complaint) {
    Ref<T> tween = ComponentToBind<T>(object, complaint);
    if (!tween) return;
    // Looks at the type before the handler, so taking out works without a function too. It also
    // drops handlers that others have bound to this tween.
    if (eventType != Bind)
        tween->Finished.Clear();
    else if (handler)
        tween->Finished.AddAgain(handler);
}

}  // namespace

CCommonTool::Notice CCommonTool::TweenPositionOnFinish(Function func) {
    return CallbackOf<>(func);
}

CCommonTool::Notice CCommonTool::TweenRotationOnFinish(Function func, Object obj, int index) {
    if (!func) return nullptr;
    // The object and the index go to the script along with the call, so that one function can
    // serve several tweens and tell them apart.
    return [func, obj, index] { func->Call({obj, index}); };
}

CCommonTool::ObjectNotice CCommonTool::ListSpringPanelOnFinished(Function func) {
    return CallbackOf<Ref<SceneObject>>(func);
}

void CCommonTool::OnAddObjectEvent(Object obj, Function func, int eventType) {
    // The callback is made anew at each call. Taking out still works, because two callbacks of one
    // function are equal.
    BindOrUnbind(engine::EventListener::Of(obj)->Click, CallbackOf<Ref<SceneObject>>(func), eventType);
}

void CCommonTool::OnAddSpringPanelObjectEvent(Object obj, Function func, int eventType) {
    if (auto centring = ComponentToBind<engine::CenterOnChild>(obj, "CenterOnChild does find"))
        BindOrUnbind(centring->onFinished, SpringPanelOnFinished(func), eventType);
}

void CCommonTool::TweenPositionOnFinishEvent(Object obj, Function func, int eventType) {
    BindToTween<CTweenPositionEx>(obj, TweenPositionOnFinish(func), eventType, "CTweenPositionEx doesn't find");
}

void CCommonTool::TweenPositionOriginalOnFinishEvent(Object obj, Function func, int eventType) {
    BindToTween<engine::PositionTween>(obj, TweenPositionOnFinish(func), eventType, "CTweenPosition doesn't find");
}

void CCommonTool::TweenScaleOnFinishEvent(Object obj, Function func, int eventType) {
    BindToTween<engine::ScaleTween>(obj, TweenScaleOnFinish(func), eventType, "CTweenScale doesn't find");
}

void CCommonTool::TweenAlphaOnFinishEvent(Object obj, Function func, int eventType) {
    BindToTween<engine::AlphaTween>(obj, TweenAlphaOnFinish(func), eventType, "AlphaTween doesn't find");
}

void CCommonTool::TweenRotationOnFinishEvent(Object obj, Function func, int eventType, int index) {
    BindToTween<engine::RotationTween>(obj, TweenRotationOnFinish(func, obj, index), eventType,
                                       "RotationTween doesn't find");
}

void CCommonTool::OnAddListSpringPanelObjectEvent(Object obj, Function func, int eventType) {
    auto content = ComponentToBind<CUIWrapContentEx>(obj, "CUIWrapContentEx does find");
    if (!content) return;
    // Here the type chooses the event and does not unbind. Each assignment replaces the function
    // set before, a null function clears the slot, and a type other than 1 or 2 changes nothing.
    if (eventType == 1) content->OnCenterObject = ListSpringPanelOnFinished(func);
    if (eventType == 2) content->OnUpdateCenterObject = ListSpringPanelUpdate(func);
}

void CCommonTool::AccelerateSpringOnFinishEvent(Object obj, Function func, int eventType) {
    if (auto spring = ComponentToBind<CUIAccelerateSpringPanel>(obj, "CUIAccelerateSpringPanel doesn't find"))
        spring->onFinished = AccelerateSpringOnFinish(eventType == Bind ? func : nullptr);
}

void CCommonTool::SetEraseProgressCallBack(Object obj, Function func, float progress, bool isSet) {
    auto texture = obj->Get<CUIEraseTexture>();
    if (!texture) return;
    // The threshold is set before the callback and only when there is one to call; unbinding
    // leaves the old threshold in place.
    if (isSet && func) texture->TargetProgess = progress;
    texture->EraseMoveProgress = CallbackOf<>(isSet ? func : nullptr);
}

engine::Callback<> CCommonTool::OpenPanelCallLuaFunc(Function func) {
    // Returns before the assignment, so a call without a function doesn't take away one that is
    // already waiting.
    if (!func) return nullptr;
    // An error of the script must not keep the loading screen up.
    return Ioo::SceneManager()->OpenPanelSendByServer = [func] { func->Call(); };
}

void CCommonTool::AnimationOnFinishEvent(Object obj, int type) {
    if (!obj) return Logger::LogError("function name::AnimationOnFinishEvent::object is null");
    auto machine = obj->Get<engine::StateMachine>();
    if (!machine)
        return Logger::LogError("function name::AnimationOnFinishEvent::" + obj->Name +
                                " object does not have animator component");
    // Built from the address of a static method, which is the same at each call, so that a later
    // call with type 0 can find the handler again.
    engine::StateBehaviour::StateEvent::Entry handler(&OnAnimationStateExit);
    // One machine may have several of these behaviours, and each gets the handler. The comparison
    // turns the type into 1 or 0 for BindOrUnbind: a type of 5 becomes 1 and binds, where 5 itself
    // would unbind.
    for (const auto& behaviour : machine->Behaviours<CMotionStateMachineBehaviour>())
        BindOrUnbind(behaviour->EventOnStateExit(), handler, type != 0);
}

void CCommonTool::OnAnimationStateExit(Ref<engine::StateMachine> animator, engine::StateInfo stateInfo,
                                       int /*layerIndex*/) {
    // The state's data is copied into a shared object, so the script may hold on to it after this
    // call has ended.
    CallLua("CreateAndSelectRoleScene.OnAnimationStateExit",
            {animator, std::make_shared<engine::StateInfo>(stateInfo)});
}
