#pragma once

#include <memory>

#include "engine/base/ordered_map.h"
#include "engine/base/ref.h"
#include "engine/routines/routine.h"

class CBagManager;
class CMainPlayerInfo;
class ItemAttribute;
struct CItemInfo;
struct MapInfo;
namespace engine {
class ProgressBar;
}

// Drinks the main player's potion when the player's health is low, or when the player asks for it.
class CUseMedicineManager : public engine::Referable {
    using Potion = std::shared_ptr<CItemInfo>;

 public:
    explicit CUseMedicineManager(CMainPlayerInfo& userInfo);
    // Whenever the main player gets an actor.
    void Initialize();
    // Cooldowns run on.
    void ClearData();

    // The potion that is set and its row; 0 and null for none.
    int CurrentSetMedExcelID = 0;
    Potion CurrentItemInfo;
    // The share of full health at which it is drunk.
    float CurrentHpRecoverPercent = 0;
    // Shows its cooldown; may be null.
    engine::Ref<engine::ProgressBar> MainPanelUseMed;
    // The scene's; null when it has no row.
    std::shared_ptr<MapInfo> CurrentSceneMapInfo;
    // Whether the player lets it choose a potion.
    bool AutoChangeSetMed() const;

    // The player hears why there is nothing to drink only if he asked for the potion himself.
    void UseMed(bool isAutoCheck, int excelID);
    void AutoCheckHpUseMed(bool isAutoCheck);
    void ChangeHpCheckUseMed();
    void CheckByLevelUp();
    // An item has come, or has changed.
    void AddItemCheckUseMed(int excelID);
    void AutoUpdateSettingMed(const std::shared_ptr<ItemAttribute>& itemAttr);

    // The functions with StoC repeat the server's word. The others that choose a potion tell the server.
    void SetCurrentUseMedExcelID(int excelID);
    void SetCurrentUseMedExcelIDByLua(int excelID);
    void StoCSetCurrentUseMedExcelID(int excelID);
    void SetCurrentHpPercent(float percent);
    void StoCSetCurrentHpPercent(float percent) { CurrentHpRecoverPercent = percent; }

    void InitPbValue();
    // False when the bag has none.
    bool SendUseMedMessage(const Potion& itemInfo);
    void SendSetUseMedExcelID(int mType, int formerExcelID, int currentExcelID);
    // The cooldown of the potion's group, from its start.
    void UpdateCdTime(const Potion& itemInfo);

 private:
    // The name of the tip that says what stands against it; null when nothing does.
    const char* Obstacle(const Potion& potion) const;
    float HealthShare() const;
    float CoolDownOf(const CItemInfo& potion) const;
    // Sets it, shows it, and drinks it if need be.
    void Adopt(int excelID);
    static engine::Routine UseMedCoolDown(engine::Ref<CUseMedicineManager> self, Potion itemInfo);
    CBagManager& Bag() const;

    // By group: the share of its cooldown that is left, and what counts it down.
    engine::OrderedMap<int, float> m_GlobalCoolDownTimeDic;
    engine::OrderedMap<int, engine::Routine> m_GlobalCoolDownCoroutineDic;
    engine::Ref<CMainPlayerInfo> m_userInfo;
};
