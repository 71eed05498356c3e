#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"
#include "engine/objects/component.h"
#include "engine/widgets/progress_bar.h"

class ByteBuffer;
class CLoadProgress;

// Spreads work over the frames that would hold up a single one: world objects, panels, animation extensions and
// preloads. The queue starts a few items at a time; the builder of each reports when it is done.
class CSceneResourceLoad final : public engine::Component {
 public:
    // Items of lower types go first.
    NAMED_ENUM(ELoadType, TypeNone = 0, TypeUIPrefab = 1, TypeScene = 2, TypeAnimationRes = 3,
               TypeAdvancedLoadResource = 6);
    NAMED_ENUM(ELoadState, TypeNone, TypeStart, TypeGoing, TypeCreateFinish, TypeDelete, TypeDeleleFinish,
               TypeDeleleFinalFinish);
    // How many items are started in one tick, and how many are being built at the same time.
    NAMED_ENUM(ELoadSpeedLevel, TypeNone, TypeLow, TypeMiddle, TypeHight, TypeSingleFile, TypeVeryHight);

    // A loading step: the next one comes when all queued items of a kind are done.
    struct CloadProgressInfo;

    void Awake() override;

    // Queues an item:
    //     TypeUIPrefab               a CPanelManager::PanelData
    //     TypeScene                  the body of the message that announces a world object
    //     TypeAnimationRes           the name of the asset
    //     TypeAdvancedLoadResource   a CloadInfo
    // A new item takes the place of one with the same key. Items of another form are not queued.
    void AddLoadResource(const engine::Value& ResInfo, ELoadType type, ELoadState state);
    // An item is done. The keys are the panel's path, the object's CRID, the asset's name and CloadInfo::GetKey.
    void FinishLoadResource(ELoadType type, const std::string& key, ELoadState state);
    // Forgets the items of a kind.
    void ClearLoadResource(ELoadType type);

    // Begins a loading step in the place of the current one, whose next step is then never called.
    void SetLoadProgress(const CloadProgressInfo& temp, ELoadSpeedLevel lvl);
    void SetLoadSpeed(ELoadSpeedLevel level);
    // Ends the current step if nothing of the kind is queued.
    void ContinueIfEmpty(ELoadType type);
    // Before a change of the scene: the end of the current step has no consequence any more.
    void ClearLoadProgressEvent();

    struct CLoadResourceInfo {
        ELoadType m_EResLoadType;
        std::string m_strKeyBaseInfo;
        engine::Value m_BaseInfo;
        ELoadState m_EPlantState;
        // The ticks since the build began.
        int m_iGOingNum = 0;

        void Log() const;
    };
    using Items = engine::OrderedMap<std::string, std::shared_ptr<CLoadResourceInfo>>;
    // All queued items of a kind, by key.
    const Items& GetResourceData(ELoadType type) const;
    // Null for a key that is not queued.
    std::shared_ptr<CLoadResourceInfo> GetResourceData(ELoadType type, const std::string& key) const;
    // Whether the item's object has been destroyed. The item leaves the queue as soon as all have heard of it.
    bool IsDeleted(ELoadType type, const std::string& key) const;

    // For debugging, and not called otherwise: logs what a world object is, as its build starts or is given up.
    static void HandleSceneLog(const CLoadResourceInfo& item, bool isLoading);

    // The tick, ten times a second.
    void UpdateLoadResource();
    // Takes the speeds from the constants.
    void InitLoadSpeed();

 private:
    // The key of the object that the message announces; empty when it belongs to another scene.
    std::string AnnounceSceneObject(const std::shared_ptr<ByteBuffer>& message);
    bool IsBusy() const;
    void ForgetStalledItems();
    void StartLoading(CLoadResourceInfo& item);
    static void Build(ELoadType type, const engine::Value& info);

    std::map<ELoadType, Items> m_DicLoadObject;
    // The names of the items that are being built.
    engine::OrderedMap<std::string, bool> m_DicLoadingResource;
    int m_iMaxLoadingNum = 1;
    // How many items were started in the current tick.
    int m_iCurrentLoadingNum = 0;
    // When the last item was started, in game time.
    float m_fLoadingTime = 0;
    std::map<ELoadSpeedLevel, int> m_DicLoadSpeed = {
        {ELoadSpeedLevel::TypeNone, 1},  {ELoadSpeedLevel::TypeLow, 3},        {ELoadSpeedLevel::TypeMiddle, 5},
        {ELoadSpeedLevel::TypeHight, 8}, {ELoadSpeedLevel::TypeSingleFile, 1}, {ELoadSpeedLevel::TypeVeryHight, 12}};
    // Whether a world object that is announced again is destroyed first.
    bool m_bDeleteRepeatObject = false;
    std::shared_ptr<CLoadProgress> m_LoadProgress;
};

// Counts the items of a loading step and moves its progress bar.
class CLoadProgress {
 public:
    using CurrentLoadFinished = engine::Callback<>;
    NAMED_ENUM(ECompnentType, TypeNone, TypeProgressBar, TypeSlider, TypeHasNoProgressBar);

    explicit CLoadProgress(const CSceneResourceLoad::CloadProgressInfo& step);

    // Counts one more item of the kind, which is done but still in the queue.
    void SetCurrentPercent(const CSceneResourceLoad& queue, CSceneResourceLoad::ELoadType type);

    CurrentLoadFinished ContinueLoad;

 private:
    ECompnentType m_CompnentType;
    CSceneResourceLoad::ELoadType m_LoadType;
    float m_Value;
    engine::Ref<engine::ProgressBar> m_UIObject;
    int m_CountNum = 0;
    // How many items the step waits for: those that were queued when the first one was done.
    int m_FirstCount = 0;
};

struct CSceneResourceLoad::CloadProgressInfo {
    CLoadProgress::ECompnentType CompnentType = CLoadProgress::ECompnentType::TypeNone;
    // The share of the bar that the whole step fills.
    float Value = 0;
    // The bar may be missing.
    engine::Ref<engine::ProgressBar> UIObject;
    ELoadType LoadType = ELoadType::TypeNone;
    CLoadProgress::CurrentLoadFinished NextStep;
};
