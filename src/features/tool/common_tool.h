#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/tools/objects.h"
#include "engine/base/callback.h"
#include "engine/maths/vectors.h"
#include "engine/objects/app.h"
#include "tables/kinds/move_layer.h"

namespace engine {
class Grid;
class Label;
class LuaFunction;
class Panel;
class SceneObject;
class Sprite;
class StateMachine;
class Transform;
class Widget;
struct StateInfo;
}  // namespace engine

// A set of helpers for the scripts. What C++ needs of what they reach here stands in the folder of its subject, and the
// data tables are looked up by features/exposed_lookups.cpp.
class CCommonTool {
    template <class T>
    using Ref = engine::Ref<T>;
    using Object = const Ref<engine::SceneObject>&;
    using Function = const std::shared_ptr<engine::LuaFunction>&;
    using Text = const std::string&;
    // Scripts may pass nil.
    using MaybeText = const std::optional<std::string>&;

 public:
    // The object that keeps the state of the whole run.
    static CCommonTool& Instance() { return engine::Single<CCommonTool>(); }
    // The screen that the user interface is laid out for.
    int m_normWidth = 1920, m_normHeight = 1080;
    std::vector<engine::Ref<engine::Panel>> m_grayPanels;

    // What forbids a player's text in a context ("name", "guild", "chat"): a banned word, or the whole text when it has
    // a character that names can't have. Empty when the text may be used.
    static std::string IsLegitimacyByText(MaybeText text, MaybeText key);
    // True for a name that is not correct, since it has a character beyond U+FFFF.
    static bool IsNameCorrent(MaybeText value);
    // The length in UTF-16 units, and in their bytes.
    static int GetStringLength(MaybeText str);
    static int GetStringChineseLength(MaybeText str) { return 2 * GetStringLength(str); }
    static int GetStringLengthByTextID(int textID);
    static std::vector<uint8_t> GetStringByteLength(MaybeText str);
    // A range that leaves the bytes or the text throws.
    static std::string GetString(const std::vector<uint8_t>& bytes, int start, int count);
    static std::string GetSubStr(Text str, int startIndex, int subLength);
    static int EndsWith(Text str, Text endsWithStr) { return str.ends_with(endsWithStr); }
    // The words after the first.
    static std::vector<std::string> GetListByString(MaybeText message, int splitType);
    static std::string GetTextString(int iTextID, MaybeText strTextContent);
    static std::string GetAttrNameByAttrID(int index);
    // 930 is "09:30".
    static std::string SocialTimeChange(int time);
    // The characters of the text that GB2312 has.
    static std::string GetGB2312_UTF8(Text text);

    static void OutPutLogVessic(Text /*ErrorLog*/) {}
    static void CallLuaFuncByLua(Text funcName);
    static std::string GetLuaPanelName(int panelId);
    // One function at a time hears of the server's minutes.
    static void AddOrRemoveOnPassMinuteEvent(Function func, bool isAdd);
    static float GetBatteryLevel();
    static int GetNetworkState();
    static bool GetIsTestUser();
    static int GetMoveLayer(uint8_t iLayer) { return MoveLayerMark(iLayer); }

    static Ref<engine::SceneObject> GetGameObject(Object parent, Text childName);
    // Moves the main player, with all that he carries, to a layer.
    static void OnSetObjectLayerByLayerName(Text layerName);
    static void SetWidgetPivot(const Ref<engine::Widget>& widget, int pivot);
    static void SetUIGridPivot(const Ref<engine::Grid>& grid, int pivot);
    // The widgets and sprites on the object and below it, as far as they are active.
    static std::vector<Ref<engine::Widget>> ItemsWidget(Object obj);
    static std::vector<Ref<engine::Sprite>> ItemsSprite(Object obj);
    static std::vector<Ref<engine::Label>> ItemsLabel(Object obj);
    // Replaces the hundreds of each depth.
    static void ChangeAllChildrenDepth(const std::vector<Ref<engine::Widget>>& widgets, int value);
    static void SetGameObjectGrey(Object obj, bool isGrey) {
        SetGameObjectGreyWithValue(obj, isGrey, 0.75f, 0, 0.75f, 0);
    }
    static void SetGameObjectAlpha(Object obj, float alpha);
    static engine::Vector3 GetBoundsSize(const Ref<engine::Transform>& transform);
    // Grows with the screen's aspect.
    static engine::Vector3 GetResolutionValue(float x, float y, float z);
    // Writes to shared materials, so that all their users are clipped.
    static void AreaClip(Object obj, float x, float y, float z, float w, bool clipChildren);
    static void RevertAreaClip(Object obj, bool revertChildren) {
        AreaClip(obj, -10000, -10000, 10000, 10000, revertChildren);
    }
    // Greys all panels that show, but the one on this very object.
    static void SetPanelsGrayscaleMode(Object except);
    static void RevertPanelsGrayscaleMode();

    // Bind a script's function to an event of the object. Type 1 adds it, any other takes it out again; of a tween, it
    // takes out all.
    static void OnAddObjectEvent(Object obj, Function func, int eventType);
    static void OnAddSpringPanelObjectEvent(Object obj, Function func, int eventType);
    static void TweenPositionOnFinishEvent(Object obj, Function func, int eventType);
    static void TweenPositionOriginalOnFinishEvent(Object obj, Function func, int eventType);
    static void TweenScaleOnFinishEvent(Object obj, Function func, int eventType);
    static void TweenAlphaOnFinishEvent(Object obj, Function func, int eventType);
    static void TweenRotationOnFinishEvent(Object obj, Function func, int eventType, int index);
    // Both events take one function. Type 1 is for the item that came to rest, 2 for the one that passes the centre.
    static void OnAddListSpringPanelObjectEvent(Object obj, Function func, int eventType);
    static void AccelerateSpringOnFinishEvent(Object obj, Function func, int eventType);
    static void SetEraseProgressCallBack(Object obj, Function func, float progress, bool isSet);
    // Called once, when the main panels are there after the next change of the scene.
    static engine::Callback<> OpenPanelCallLuaFunc(Function func);
    // Lets the scripts of the role selection hear when the object leaves a state; type 0 ends that.
    static void AnimationOnFinishEvent(Object obj, int type);
    static void OnAnimationStateExit(Ref<engine::StateMachine> animator, engine::StateInfo stateInfo, int layerIndex);

    // The callbacks that the binders bind; unset without a function.
    using Notice = engine::Callback<>;
    using ObjectNotice = engine::Callback<Ref<engine::SceneObject>>;
    static Notice TweenPositionOnFinish(Function func);
    static Notice TweenScaleOnFinish(Function func) { return TweenPositionOnFinish(func); }
    static Notice TweenAlphaOnFinish(Function func) { return TweenPositionOnFinish(func); }
    static Notice TweenRotationOnFinish(Function func, Object obj, int index);
    static Notice SpringPanelOnFinished(Function func) { return TweenPositionOnFinish(func); }
    static Notice AccelerateSpringOnFinish(Function func) { return TweenPositionOnFinish(func); }
    static ObjectNotice ListSpringPanelOnFinished(Function func);
    static ObjectNotice ListSpringPanelUpdate(Function func) { return ListSpringPanelOnFinished(func); }

    static void CreateSceneEffect(int effectId, float x, float y, float z);
    // The effect ends with the panel. The function gets the effect's object and key.
    static void CreateUIEffect(const Ref<engine::Transform>& parent, int effectId, int startOrder, Function func,
                               int panelId);
    static void CreateUIEffect(const Ref<engine::Transform>& parent, int effectId, int startOrder, int panelId);
    // 1 is on.
    static void HandleMotionBlur(int option);
    static void HandleGrayscale(int option);
    static void SetCameraControlState(Object obj, bool state, Text componentName);
    static void SetCameraControlMaxY(Object obj, float maxY);
};
