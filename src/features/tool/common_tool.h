#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/ordered_map.h"
#include "engine/log/log.h"
#include "engine/maths/vectors.h"
#include "engine/objects/app.h"
#include "features/items/item_kinds.h"
#include "features/tool/table_lookups.h"
#include "tables/kinds/move_layer.h"

struct AreaInfo;
struct CItemInfo;
struct CMapRadar;
struct CMapWorld;
struct COfflineExp;
struct CSSkillLvUp;
struct CTableDefine;
struct CTableEquipAttrIndex;
struct TxtInfo;

namespace engine {
class AlphaTween;
class Grid;
class Label;
class LuaFunction;
class LuaTable;
class Panel;
class PositionTween;
class RotationTween;
class ScaleTween;
class SceneObject;
class Sprite;
class StateMachine;
class Transform;
class Value;
class Widget;
struct StateInfo;
}  // namespace engine

// The region that the client was built for.
NAMED_ENUM(Regional, R_CN = 1, R_KR, R_TW);

// What the scripts, and many classes of the game, use to reach the data tables and a set of helpers.
class CCommonTool {
    template <class T>
    using Ref = engine::Ref<T>;
    using Object = const Ref<engine::SceneObject>&;
    using Function = const std::shared_ptr<engine::LuaFunction>&;
    using Text = const std::string&;
    // Scripts may pass nil.
    using MaybeText = const std::optional<std::string>&;

 public:
    // What it keeps for the whole run.
    static CCommonTool& Instance() { return engine::Single<CCommonTool>(); }
    // How skills go over into each other: texts by name, for each animation.
    engine::OrderedMap<std::string, engine::OrderedMap<std::string, std::vector<std::string>>> m_DicAnimationInfo;
    // The screen that the user interface is laid out for.
    int m_normWidth = 1920, m_normHeight = 1080;
    std::vector<engine::Ref<engine::Panel>> m_grayPanels;

    // Records belong to their tables and are for reading; lists are the caller's own.
#define TABLE_LOOKUP(name, Record, table) static std::shared_ptr<struct Record> name(int key);
    RECORD_LOOKUPS(TABLE_LOOKUP)
    QUIET_LOOKUPS(TABLE_LOOKUP)
#undef TABLE_LOOKUP
#define TABLE_LOOKUP(name, Record, table) static std::vector<std::shared_ptr<struct Record>> name();
    LIST_LOOKUPS(TABLE_LOOKUP)
#undef TABLE_LOOKUP
#define TABLE_LOOKUP(name, table) static engine::Value name(int keyID, int column);
    CELL_LOOKUPS(TABLE_LOOKUP)
#undef TABLE_LOOKUP

    // These answer with an empty record where the table has none.
    static std::shared_ptr<CTableDefine> GetDefineInfo(int Index);
    static std::shared_ptr<TxtInfo> GetTxtData(int index);
    static std::shared_ptr<CItemInfo> GetItemInfo(int index);
    static std::shared_ptr<CTableEquipAttrIndex> GetAttrIndexInfo(int index);
    static std::shared_ptr<COfflineExp> GetOfflineExpInfoByIndex(int Index);

    static std::shared_ptr<CSSkillLvUp> GetSkillLvUpData(int index, int level);
    static std::string GetEffectNameById(int Index);
    // Of one scene.
    static std::vector<std::shared_ptr<AreaInfo>> GetAreaInfoById(int Index);
    static std::vector<std::shared_ptr<CMapRadar>> GetMapRadarInfoBySceneID(int SceneID);
    // All of them, whatever the argument.
    static std::vector<std::shared_ptr<CMapWorld>> GetMapWorldInfoByIndex(int Index);

    // What the id of an item tells. The type is reported when there is none.
    static ItemType GetItemTypeByExcelID(int excelID);
    static int GetItemTypeByExcelIDLua(int excelID) {
        return GetItemTypeByExcelID(excelID);
    }
    static int GetTagTypeByExcelID(int excelID) {
        return TagTypeOf(excelID);
    }

    // What the item's row says, in whatever table it stands; -1 without a row.
    static int GetNameIDByExcelID(int excelID);
    static int GetIntroIDByExcelID(int excelID);
    static int GetImageIDByExcelID(int excelID);
    static int GetAptitudeIDByExcelID(int excelID);
    static int GetMaxNumByExcelID(int excelID);
    // Without a row, 0 for these three.
    static int GetUIEffectIDByExcelID(int excelID);
    static int GetEquipSuitID(int excelId);
    static int GetFashionModleId(int id);

    // Rewards name some items by placeholders that stand for another item in each profession. Any other id comes back
    // as it is; -1 when the main player's item cannot be found.
    static int GetProfessionItemId(int itemId);
    // The item that stands for a currency, by the kind of a reward entry; -1 for kinds that are none.
    static int GetMoneyId(int type);
    // The items to show for a reward, those of the main player's profession.
    static std::vector<int> GetRewardShowItemIds(int id);
    // The bit of a flag word that belongs to a state.
    static int GetOperatingState(int mState, int singleItemFlag);

    // What stands against a player's text in a context ("name", "guild", "chat"): a banned word, or all of it when it
    // has a character that names can't have. Empty when it may be used.
    static std::string IsLegitimacyByText(MaybeText text, MaybeText key);
    // True for a name that is not correct: it has a character beyond U+FFFF.
    static bool IsNameCorrent(MaybeText value);
    static Regional GetRegional();
    // In UTF-16 units, and in their bytes.
    static int GetStringLength(MaybeText str);
    static int GetStringChineseLength(MaybeText str) {
        return 2 * GetStringLength(str);
    }
    static int GetStringLengthByTextID(int textID);
    static std::vector<uint8_t> GetStringByteLength(MaybeText str);
    // A range that leaves the bytes or the text throws.
    static std::string GetString(const std::vector<uint8_t>& bytes, int start, int count);
    static std::string GetSubStr(Text str, int startIndex, int subLength);
    static int EndsWith(Text str, Text endsWithStr) {
        return str.ends_with(endsWithStr);
    }
    // The words after the first.
    static std::vector<std::string> GetListByString(MaybeText message, int splitType);
    static std::string GetTextString(int iTextID, MaybeText strTextContent);
    static std::string GetAttrNameByAttrID(int index);
    // 930 is "09:30".
    static std::string SocialTimeChange(int time);
    // What is left of it in GB2312.
    static std::string GetGB2312_UTF8(Text text);

    // A receiver of the engine's log that writes all of it to the run's file.
    static void HandleLog(Text theLogString, Text theStackTrace, engine::LogKind theLogType);
    // The file's path; empty when it can't be written.
    static std::string WriteLocalFile(Text Log);
    static void OutPutLogVessic(Text /*ErrorLog*/) {}
    static void CallLuaFuncByLua(Text funcName);
    static std::string GetLuaPanelName(int panelId);
    // One function at a time hears of the server's minutes.
    static void AddOrRemoveOnPassMinuteEvent(Function func, bool isAdd);
    // Takes entries like run_and_attack = "0.9|0.1|1.2".
    static void GetSkillAnimationTable(const std::shared_ptr<engine::LuaTable>& table);
    // Counted from 1: how much of the clip plays, how much blends, its length. Empty when there is none.
    static std::string GetSkillAnimationValue(Text key1, Text key2, int position);
    static float GetBatteryLevel();
    static int GetNetworkState();
    static bool GetIsTestUser();
    static int GetMoveLayer(uint8_t iLayer) {
        return MoveLayerMark(iLayer);
    }

    // What is missing is skipped.
    static void SetObjectState(const std::vector<Ref<engine::SceneObject>>& objects, bool state);
    static void SetObjectState(const std::vector<Ref<engine::Transform>>& transforms, bool state);
    static void SetObjectState(Object obj, bool state);
    // Off leaves its object active.
    static void SetObjectState(const Ref<engine::Widget>& widget, bool state);
    static void SetObjectPos(const std::vector<Ref<engine::Transform>>& transforms, float x, float y, float z);
    static Ref<engine::SceneObject> GetGameObject(Object parent, Text childName);
    // On the object and all below it.
    static void SetLayer(Object obj, Text layerName);
    // The same for the main player.
    static void OnSetObjectLayerByLayerName(Text layerName);
    static void SetWidgetPivot(const Ref<engine::Widget>& widget, int pivot);
    static void SetUIGridPivot(const Ref<engine::Grid>& grid, int pivot);
    // On the object and below it, as far as it is active.
    static std::vector<Ref<engine::Widget>> ItemsWidget(Object obj);
    static std::vector<Ref<engine::Sprite>> ItemsSprite(Object obj);
    static std::vector<Ref<engine::Label>> ItemsLabel(Object obj);
    // Replaces the hundreds of each depth.
    static void ChangeAllChildrenDepth(const std::vector<Ref<engine::Widget>>& widgets, int value);
    static void SetGameObjectGreyWithValue(Object obj, bool isGrey, float spriteBrightness, float spriteSaturation,
                                           float labelBrightness, float labelSaturation);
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
    // All panels that show, but the one on this very object.
    static void SetPanelsGrayscaleMode(Object except);
    static void RevertPanelsGrayscaleMode();

    // Tweens that start anew and keep who waits for their end. Only the position's is not added where it is missing.
    static Ref<engine::PositionTween> TweenPositionBegin(Object obj, float duration, float delay, float fromX,
                                                         float fromY, float fromZ, float toX, float toY, float toZ);
    static Ref<engine::RotationTween> TweenRotationBegin(Object obj, float duration, float delay, float fromX,
                                                         float fromY, float fromZ, float toX, float toY, float toZ);
    static Ref<engine::AlphaTween> TweenAlphaNewBegin(Object obj, float duration, float to, float from, float delay);
    static Ref<engine::ScaleTween> TweenScaleNewBegin(Object obj, float duration, float toX, float toY, float toZ,
                                                      float fromX, float fromY, float fromZ, float delay);

    // Bind a script's function to an event of the object. Type 1 adds it, any other takes it out again; of a tween, it
    // takes out all.
    static void OnAddObjectEvent(Object obj, Function func, int eventType);
    static void OnAddSpringPanelObjectEvent(Object obj, Function func, int eventType);
    static void TweenPositionOnFinishEvent(Object obj, Function func, int eventType);
    static void TweenPositionOriginalOnFinishEvent(Object obj, Function func, int eventType);
    static void TweenScaleOnFinishEvent(Object obj, Function func, int eventType);
    static void TweenAlphaOnFinishEvent(Object obj, Function func, int eventType);
    static void TweenRotationOnFinishEvent(Object obj, Function func, int eventType, int index);
    // These events take one function. Type 1 is for the item that came to rest, 2 for the one that passes the centre.
    static void OnAddListSpringPanelObjectEvent(Object obj, Function func, int eventType);
    static void AccelerateSpringOnFinishEvent(Object obj, Function func, int eventType);
    static void SetEraseProgressCallBack(Object obj, Function func, float progress, bool isSet);
    // Called once, when the main panels are there after the next change of the scene.
    static engine::Callback<> OpenPanelCallLuaFunc(Function func);
    // Lets the scripts of the role selection hear when the object leaves a state; type 0 ends that.
    static void AnimationOnFinishEvent(Object obj, int type);
    static void OnAnimationStateExit(Ref<engine::StateMachine> animator, engine::StateInfo stateInfo, int layerIndex);

    // What the binders bind; unset without a function.
    using Notice = engine::Callback<>;
    using ObjectNotice = engine::Callback<Ref<engine::SceneObject>>;
    static Notice TweenPositionOnFinish(Function func);
    static Notice TweenScaleOnFinish(Function func) {
        return TweenPositionOnFinish(func);
    }
    static Notice TweenAlphaOnFinish(Function func) {
        return TweenPositionOnFinish(func);
    }
    static Notice TweenRotationOnFinish(Function func, Object obj, int index);
    static Notice SpringPanelOnFinished(Function func) {
        return TweenPositionOnFinish(func);
    }
    static Notice AccelerateSpringOnFinish(Function func) {
        return TweenPositionOnFinish(func);
    }
    static ObjectNotice ListSpringPanelOnFinished(Function func);
    static ObjectNotice ListSpringPanelUpdate(Function func) {
        return ListSpringPanelOnFinished(func);
    }

    static void CreateSceneEffect(int effectId, float x, float y, float z);
    // It ends with the panel. The function gets the effect's object and key.
    static void CreateUIEffect(const Ref<engine::Transform>& parent, int effectId, int startOrder, Function func,
                               int panelId);
    static void CreateUIEffect(const Ref<engine::Transform>& parent, int effectId, int startOrder, int panelId);
    static void GoShakeCamera(int shakeId, bool isMove);
    // 1 is on.
    static void HandleMotionBlur(int option);
    static void HandleGrayscale(int option);
    static void OnSetMainCameraShow(bool state);
    static void OnSetUICameraShow(bool state);
    static void SetCameraControlState(Object obj, bool state, Text componentName);
    static void SetCameraControlMaxY(Object obj, float maxY);
};
