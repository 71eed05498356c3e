#include "features/items/use_medicine_manager.h"

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "engine/preferences/preferences.h"
#include "engine/widgets/progress_bar.h"
#include "features/items/bag_manager.h"
#include "features/items/item_attribute.h"
#include "net/byte_buffer.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "scripting/flow_tips.h"
#include "scripting/lua_script_mgr.h"
#include "shell/game_manager.h"
#include "tables/find.h"
#include "tables/records/item_info.h"
#include "tables/records/map_info.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Need;

namespace {

enum ShortcutChange { ShortcutSet = 1, ShortcutRemoved, ShortcutReplaced };

void ShowPotionButton() {
    CallLua("Main_RightBottom.InitMedicineUseOut");
}

void ShowSetPotion() {
    ShowPotionButton();
    CallLua("PlayerSettingPanel.SettingCurrentMed");
}

void WriteShortcut(ByteBuffer& message, int excelID, const ItemAttribute* item) {
    constexpr uint8_t PotionShortcut = 90;
    message.WriteInt(excelID);
    message.WriteByte(PotionShortcut);
    message.WriteByte(0);
    message.WriteByte(item ? item->PanelPos : 0);
    message.WriteByte(item ? item->PakID : 0);
}

}  // namespace

CUseMedicineManager::CUseMedicineManager(CMainPlayerInfo& userInfo) : m_userInfo(&userInfo) {}

CBagManager& CUseMedicineManager::Bag() const {
    return Need(m_userInfo->BagManager);
}

void CUseMedicineManager::Initialize() {
    auto isInStock = [this] { return CurrentSetMedExcelID != 0 && Bag().IsExistItemByExcelID(CurrentSetMedExcelID); };
    if (AutoChangeSetMed() && !isInStock()) SetCurrentUseMedExcelID(Bag().GetMedExcelID());
    if (isInStock()) AutoCheckHpUseMed(true);
}

void CUseMedicineManager::ClearData() {
    CurrentSetMedExcelID = 0;
    m_GlobalCoolDownTimeDic.Clear();
    CurrentHpRecoverPercent = 0;
    MainPanelUseMed = nullptr;
    CurrentSceneMapInfo = nullptr;
    CurrentItemInfo = nullptr;
}

bool CUseMedicineManager::AutoChangeSetMed() const {
    const auto& stored = engine::Single<engine::Preferences>();
    return stored.GetInt(fmt::format("UseMedTip{}", engine::WrappingAdd(stored.GetInt("SelectRoleIndex"), 1))) == 0;
}

float CUseMedicineManager::HealthShare() const {
    return Need(m_userInfo->RoleAttribute).GetHPRatio();
}

float CUseMedicineManager::CoolDownOf(const CItemInfo& potion) const {
    const float* left = m_GlobalCoolDownTimeDic.TryGet(potion.GlobalCoolDownID);
    return left ? *left : 0;
}

const char* CUseMedicineManager::Obstacle(const Potion& potion) const {
    const RoleAttribute& role = Need(m_userInfo->RoleAttribute);
    const auto& player = m_userInfo->GetCurPlayer();
    if (!potion) return "ENUM_USEMED_NOINFO";
    if (potion->NeedLevel > role.Level) return "ENUM_USEMED_LEVELLIMIT";
    if (CoolDownOf(*potion) != 0) return "ENUM_USEMED_CD";
    if (!player) return "ENUM_USEMED_NOUSER";
    if (!player->IsAlive()) return "ENUM_USEMED_DEAD";
    if (!CurrentSceneMapInfo) return "ENUM_USEMED_NOSCENEINFO";
    if (CurrentSceneMapInfo->OptionsDrug != 1) return "ENUM_USEMED_SCENELIMIT";
    if (engine::ToInt32(role.MaxHealth) == engine::ToInt32(role.Health)) return "ENUM_USEMED_FULLHP";
    return nullptr;
}

void CUseMedicineManager::UseMed(bool isAutoCheck, int excelID) {
    Potion potion = excelID == CurrentSetMedExcelID ? CurrentItemInfo : RowOrEmpty<CItemInfo>(excelID);
    if (const char* obstacle = Obstacle(potion)) {
        int tip = isAutoCheck ? 0 : FlowTipId(obstacle);
        if (tip != 0) ShowFlowTip(tip);
    } else if (SendUseMedMessage(potion)) {
        UpdateCdTime(potion);
    } else {
        SetCurrentUseMedExcelID(0);
    }
}

void CUseMedicineManager::AutoCheckHpUseMed(bool isAutoCheck) {
    if (HealthShare() <= CurrentHpRecoverPercent) UseMed(isAutoCheck, CurrentSetMedExcelID);
}

void CUseMedicineManager::Adopt(int excelID) {
    SetCurrentUseMedExcelID(excelID);
    ShowSetPotion();
    AutoCheckHpUseMed(true);
}

void CUseMedicineManager::ChangeHpCheckUseMed() {
    if (!(HealthShare() <= CurrentHpRecoverPercent)) return;
    if (CurrentSetMedExcelID != 0 || !AutoChangeSetMed()) return UseMed(true, CurrentSetMedExcelID);
    if (int offered = Bag().GetMedExceptStoreMedExcelID()) Adopt(offered);
}

void CUseMedicineManager::CheckByLevelUp() {
    if (CurrentSetMedExcelID != 0) return;
    SetCurrentUseMedExcelID(Bag().GetMedExceptStoreMedExcelID());
    AutoCheckHpUseMed(true);
}

void CUseMedicineManager::AddItemCheckUseMed(int /*excelID*/) {
    if (!Ioo::SceneManager()->isInGame() || CurrentSetMedExcelID != 0 || !AutoChangeSetMed()) return;
    if (int offered = Bag().GetMedExceptStoreMedExcelID()) Adopt(offered);
}

void CUseMedicineManager::AutoUpdateSettingMed(const std::shared_ptr<ItemAttribute>& itemAttr) {
    ItemCategory category = Need(itemAttr).ItemCategory();
    bool isPotion = category >= ItemCategory::IC_MedBackItem && category <= ItemCategory::IC_StoreMedBackItem;
    if (!isPotion || itemAttr->ExcelID != CurrentSetMedExcelID) return;
    if (Bag().GetExcelItemNum(CBagManager::Bag, CurrentSetMedExcelID) != 0) return ShowPotionButton();
    SetCurrentUseMedExcelID(0);
    int offered = Bag().GetMedExceptStoreMedExcelID();
    if (offered != 0 && AutoChangeSetMed()) return Adopt(offered);
    ShowSetPotion();
}

void CUseMedicineManager::SetCurrentUseMedExcelID(int excelID) {
    if (int former = CurrentSetMedExcelID; excelID != former)
        SendSetUseMedExcelID(excelID == 0  ? ShortcutRemoved
                             : former == 0 ? ShortcutSet
                                           : ShortcutReplaced,
                             former, excelID);
    StoCSetCurrentUseMedExcelID(excelID);
}

void CUseMedicineManager::SetCurrentUseMedExcelIDByLua(int excelID) {
    if (excelID != CurrentSetMedExcelID) Adopt(excelID);
}

void CUseMedicineManager::StoCSetCurrentUseMedExcelID(int excelID) {
    CurrentItemInfo = excelID != 0 ? RowOrEmpty<CItemInfo>(excelID) : nullptr;
    CurrentSetMedExcelID = excelID;
}

void CUseMedicineManager::SetCurrentHpPercent(float percent) {
    CurrentHpRecoverPercent = percent;
    AutoCheckHpUseMed(true);
}

void CUseMedicineManager::InitPbValue() {
    if (MainPanelUseMed && CurrentSetMedExcelID != 0 && CurrentItemInfo)
        MainPanelUseMed->SetValue(CoolDownOf(*CurrentItemInfo));
}

bool CUseMedicineManager::SendUseMedMessage(const Potion& itemInfo) {
    auto item = Bag().GetItemByExcelID(CBagManager::Bag, Need(itemInfo).ItemID);
    if (!item) return false;
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(GMI_CTOS_LGS_USEUIITEM);
    message->WriteInt(Need(m_userInfo->RoleAttribute).CRID);
    message->WriteByte(item->PanelPos);
    message->WriteByte(item->PakID);
    message->WriteByte(1);
    Ioo::NetworkManager()->SendMessage(message);
    return true;
}

void CUseMedicineManager::SendSetUseMedExcelID(int mType, int formerExcelID, int currentExcelID) {
    auto current = Bag().GetItemByExcelID(CBagManager::Bag, currentExcelID);
    auto former = Bag().GetItemByExcelID(CBagManager::Bag, formerExcelID);
    if ((mType != ShortcutRemoved && !current) || (mType == ShortcutReplaced && !former)) return;
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(GMI_CTOS_UPDATE_SHORTCUT);
    message->WriteByte(uint8_t(mType));
    if (mType == ShortcutRemoved)
        WriteShortcut(*message, formerExcelID, nullptr);
    else
        WriteShortcut(*message, currentExcelID, current.get());
    if (mType == ShortcutReplaced) WriteShortcut(*message, formerExcelID, former.get());
    Ioo::NetworkManager()->SendMessage(message);
}

void CUseMedicineManager::UpdateCdTime(const Potion& itemInfo) {
    int group = Need(itemInfo).GlobalCoolDownID;
    m_GlobalCoolDownTimeDic.Set(group, 1);
    auto shell = Ioo::GameManager();
    shell->StopRoutine(m_GlobalCoolDownCoroutineDic[group]);
    m_GlobalCoolDownCoroutineDic.Set(group, shell->StartRoutine(UseMedCoolDown(this, itemInfo)));
}

engine::Routine CUseMedicineManager::UseMedCoolDown(engine::Ref<CUseMedicineManager> self, Potion itemInfo) {
    const engine::Clock& clock = engine::App::Get().Clock;
    float start = clock.Now(), total = std::max<float>(itemInfo->GlobalCoolDownTime, 1);
    int group = itemInfo->GlobalCoolDownID;
    for (float left = 1; left > 0;) {
        co_await engine::Seconds(0.1f);
        if (!self) co_return;
        left = std::max(0.0f, 1 - (clock.Now() - start) / total);
        self->m_GlobalCoolDownTimeDic.Set(group, left);
        if (!self->CurrentItemInfo || self->CurrentItemInfo->GlobalCoolDownID != group) continue;
        if (self->MainPanelUseMed) self->MainPanelUseMed->SetValue(left);
        if (left == 0) self->AutoCheckHpUseMed(true);
    }
}
