/*
 * Queues loading work by kind and key and starts it in small portions from a repeating tick.
 * AddLoadResource stores an item, UpdateLoadResource starts it through StartLoading and Build, and
 * the report to FinishLoadResource frees its slot, moves the current CLoadProgress on and drops
 * the item. m_DicLoadObject holds the items and m_DicLoadingResource the names that occupy slots;
 * the two are cleared separately. Callbacks may change the queue or the step midway, so the code
 * works on copies and compares item pointers.
 */
#include "world/creation/scene_resource_load.h"

#include "actors/dynamic_object.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/date_time.h"
#include "engine/members/type_of.h"
#include "models/animation/animator_extend_manage.h"
#include "net/byte_buffer.h"
#include "tables/data_table_manager.h"
#include "tables/find.h"
#include "tables/records/panel_name_info.h"
#include "tables/records/table_define.h"
#include "ui/panel_manager.h"
#include "world/creation/creation_records.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/creation/load_order_manager.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Value;
using Item = std::shared_ptr<CSceneResourceLoad::CLoadResourceInfo>;

namespace {

// An item that nobody reports counts as done after so many ticks.
constexpr int MostTicks = 20;
// When nothing was started for so long, the items that are being built no longer hold up others.
constexpr float MostSeconds = 2.5f;

// One map holds the names of all kinds, so the kind goes in front to keep equal keys apart: the
// object 42 becomes TypeScene42.
std::string NameOf(CSceneResourceLoad::ELoadType type, const std::string& key) {
    return engine::EnumName(type) + key;
}

}  // namespace

void CSceneResourceLoad::Awake() {
    DataTableManager::Instance().OnFinishLoadTable += {this, &CSceneResourceLoad::InitLoadSpeed};
    CallRepeating(&CSceneResourceLoad::UpdateLoadResource, 0, 0.1f);
}

void CSceneResourceLoad::InitLoadSpeed() {
    const std::pair<int, ELoadSpeedLevel> constants[] = {
        {CTableDefine::TypeResoureLoadSpeedVeryHight, ELoadSpeedLevel::TypeVeryHight},
        {CTableDefine::TypeResoureLoadSpeedHight, ELoadSpeedLevel::TypeHight},
        {CTableDefine::TypeResoureLoadSpeedMiddle, ELoadSpeedLevel::TypeMiddle},
        {CTableDefine::TypeResoureLoadSpeedLow, ELoadSpeedLevel::TypeLow}};
    // A constant that is missing leaves the default of the header in force. TypeNone and
    // TypeSingleFile are not looked up and stay at 1.
    for (auto [id, level] : constants) {
        if (auto constant = Row<CTableDefine>(id)) m_DicLoadSpeed[level] = constant->GetIntContent();
    }
    m_bDeleteRepeatObject = Constant<int>(CTableDefine::TypeResourceDeleteRepeatObject) == 1;
}

// An empty key means that nothing is queued. The tick starts only items in TypeStart, so panels
// are put into that state whatever the caller passed.
void CSceneResourceLoad::AddLoadResource(const Value& ResInfo, ELoadType type, ELoadState state) {
    std::string key;
    switch (type) {
        case ELoadType::TypeUIPrefab:
            if (auto data = ResInfo.GetRecord<CPanelManager::PanelData>()) {
                auto panel = Row<CPanelNameInfo>(data->PanelID);
                if (panel) key = panel->ResourcePath();
            }
            state = ELoadState::TypeStart;
            break;
        case ELoadType::TypeScene:
            if (state == ELoadState::TypeStart) key = AnnounceSceneObject(ResInfo.GetRecord<ByteBuffer>());
            break;
        case ELoadType::TypeAnimationRes:
            key = ResInfo.Get<std::string>();
            break;
        case ELoadType::TypeAdvancedLoadResource:
            if (auto preload = ResInfo.GetRecord<CloadInfo>()) key = preload->GetKey();
            break;
        default:
            break;
    }
    if (key.empty()) return;
    // A fresh item is made even for a known key, so that code which still holds the old one
    // notices the change by comparing pointers.
    m_DicLoadObject[type].Set(key, std::make_shared<CLoadResourceInfo>(CLoadResourceInfo{type, key, ResInfo, state}));
}

std::string CSceneResourceLoad::AnnounceSceneObject(const std::shared_ptr<ByteBuffer>& message) {
    auto scene = Ioo::SceneManager();
    if (!message || !scene) return "";
    message->ReadInt();  // what it is; read again when it is created
    int sceneId = message->ReadByte();
    int crid = message->ReadInt();

    if (m_bDeleteRepeatObject && scene->Objects.GetSceneObj(uint32_t(crid))) scene->Objects.DestroySceneObj(crid);
    if (scene->Objects.MakeRoomFor(crid))
        m_DicLoadingResource.Remove(NameOf(ELoadType::TypeScene, std::to_string(crid)));
    int64_t milliseconds = engine::DateTime::Now().Ticks() / engine::TimeSpan::PerMillisecond;
    // Only the place within the minute is kept, which fits an int: 125,250 milliseconds are stored
    // as 5,250.
    scene->Objects.TestCreateSceneObjs->Set(crid, int(milliseconds % 60'000));
    return sceneId == scene->SceneID ? std::to_string(crid) : "";
}

// Slots of items that were being built stay occupied, as FinishLoadResource finds no item for them
// any more. SetLoadSpeed or ForgetStalledItems frees them later.
void CSceneResourceLoad::ClearLoadResource(ELoadType type) {
    auto items = m_DicLoadObject.find(type);
    if (items != m_DicLoadObject.end()) items->second.Clear();
}

// Kinds without an entry share one empty map, so callers need no null check and a lookup adds no
// entry for the tick to visit.
const CSceneResourceLoad::Items& CSceneResourceLoad::GetResourceData(ELoadType type) const {
    static const Items none;
    auto items = m_DicLoadObject.find(type);
    return items == m_DicLoadObject.end() ? none : items->second;
}

Item CSceneResourceLoad::GetResourceData(ELoadType type, const std::string& key) const {
    const Item* item = GetResourceData(type).TryGet(key);
    return item ? *item : nullptr;
}

bool CSceneResourceLoad::IsDeleted(ELoadType type, const std::string& key) const {
    Item item = GetResourceData(type, key);
    return item && item->m_EPlantState == ELoadState::TypeDeleleFinish;
}

void CSceneResourceLoad::CLoadResourceInfo::Log() const {
    Logger::LogStep(fmt::format("m_EResLoadType::::{}:::m_EPlantState:::{}", engine::EnumName(m_EResLoadType),
                                engine::EnumName(m_EPlantState)));
}

void CSceneResourceLoad::HandleSceneLog(const CLoadResourceInfo& item, bool isLoading) {
    auto message = item.m_BaseInfo.GetRecord<ByteBuffer>();
    if (!message) return;
    // The builder still has to read the message, so a copy is read here.
    ByteBuffer body(message->Buffer());
    int mark = body.ReadByte();
    body.ReadByte();
    auto kind = BrObjType(body.ReadByte());
    auto secondType = MonsterSecondType(body.ReadByte());
    body.ReadByte();
    int crid = body.ReadInt();
    int start = body.Postion;
    CBaseInitDataBase record;
    record.SerializeBase(body);
    std::string text = fmt::format("{}{}:::CRID:::{}:::{}:::{}:::ExcelID:::{}",
                                   isLoading ? "<正在加载资源>" : "<强制结束加载资源(超时)>", engine::EnumName(kind),
                                   crid, mark, engine::EnumName(secondType), record.m_dwExcelID);
    if (kind == BrObjType::CtPlayer) {
        CSloderInitInfo player;
        body.Postion = start;
        player.Serialize(body);
        text += fmt::format(":::ModelID:::{}", player.m_ModelID);
    }
    return isLoading ? Logger::LogStep(text) : Logger::LogError(text);
}

void CSceneResourceLoad::UpdateLoadResource() {
    // The kinds are copied because finishing an item can erase entries of the map or add some
    // while the loop runs. The map is sorted, which gives lower kinds the first free slots.
    std::vector<ELoadType> types;
    for (const auto& [type, items] : m_DicLoadObject) types.push_back(type);
    m_iCurrentLoadingNum = 0;
    for (ELoadType type : types) {
        if (IsBusy()) ForgetStalledItems();
        if (GetResourceData(type).empty()) {
            m_DicLoadObject.erase(type);
            continue;
        }
        // Preloads wait until nothing else is queued.
        if (type == ELoadType::TypeAdvancedLoadResource && types.size() > 1) continue;

        // A build may finish at once and alter the queue, so the loop walks over a copy, which
        // also keeps each item alive while StartLoading uses it.
        Items snapshot = GetResourceData(type);
        for (const auto& [key, item] : snapshot) {
            // The items before this one may have replaced or dropped it.
            if (GetResourceData(type, key) != item) continue;
            // The count exceeds 20 on the 21st tick after the start, about 2.1 seconds later. The
            // item is then reported as created, so that a loading step does not wait for ever.
            if (item->m_EPlantState == ELoadState::TypeStart && !IsBusy())
                StartLoading(*item);
            else if (item->m_EPlantState == ELoadState::TypeGoing && ++item->m_iGOingNum > MostTicks)
                FinishLoadResource(type, key, ELoadState::TypeCreateFinish);
        }
    }
}

// The first limit bounds the starts in one tick, the second the builds that run at the same time.
// With a maximum of 3 and two builds running, one more may start.
bool CSceneResourceLoad::IsBusy() const {
    return m_iCurrentLoadingNum >= m_iMaxLoadingNum || int(m_DicLoadingResource.Count()) >= m_iMaxLoadingNum;
}

void CSceneResourceLoad::ForgetStalledItems() {
    // The time runs from the latest start of any item, not from each item's own.
    if (engine::App::Get().Clock.Now() - m_fLoadingTime <= MostSeconds) return;
    std::string names;
    for (const auto& [name, flag] : m_DicLoadingResource) names += name + "|";
    Logger::LogError(fmt::format("HandleLoadingResource:::clear all resource:::::{}::m_DicLoadingResource:::count:::{}",
                                 names, m_DicLoadingResource.Count()));
    m_DicLoadingResource.Clear();
}

// Slot and state are set before Build, since a builder may report at once. Set afterwards, they
// would undo that report: the slot would stay taken and the finished item would be back in
// TypeGoing.
void CSceneResourceLoad::StartLoading(CLoadResourceInfo& item) {
    ++m_iCurrentLoadingNum;
    m_fLoadingTime = engine::App::Get().Clock.Now();
    m_DicLoadingResource.Add(NameOf(item.m_EResLoadType, item.m_strKeyBaseInfo), false);
    item.m_EPlantState = ELoadState::TypeGoing;
    Build(item.m_EResLoadType, item.m_BaseInfo);
}

void CSceneResourceLoad::Build(ELoadType type, const Value& info) {
    auto scene = Ioo::SceneManager();
    switch (type) {
        case ELoadType::TypeUIPrefab:
            if (auto panels = Ioo::PanelManager()) panels->CreateWholePanel(info.GetRecord<CPanelManager::PanelData>());
            break;
        case ELoadType::TypeScene:
            if (scene) scene->CreateSceneObj(info.GetRecord<ByteBuffer>());
            break;
        case ELoadType::TypeAnimationRes:
            CAnimatorExtendManage::Instance().LoadExtension(info.Get<std::string>());
            break;
        default:
            if (scene)
                scene->LoadOrderMng()->OnCreateResources(info.GetRecord<CloadInfo>());
            else
                Logger::LogError("LoadOrderMng  is   null  无法加载资源");
            break;
    }
}

void CSceneResourceLoad::FinishLoadResource(ELoadType type, const std::string& key, ELoadState state) {
    Item item = GetResourceData(type, key);
    if (!item) return;
    item->m_EPlantState = state;
    if (state == ELoadState::TypeCreateFinish || state == ELoadState::TypeDeleleFinish)
        m_DicLoadingResource.Remove(NameOf(type, key));
    // The next step may begin here, and may queue the same thing again.
    if (auto progress = m_LoadProgress) progress->SetCurrentPercent(*this, type);
    // An item that was queued under the same key during the callback is a different pointer and
    // must stay.
    if (GetResourceData(type, key) == item) m_DicLoadObject[type].Remove(key);
    if (GetResourceData(type).empty()) m_DicLoadObject.erase(type);
}

void CSceneResourceLoad::SetLoadProgress(const CloadProgressInfo& temp, ELoadSpeedLevel lvl) {
    // A panel that somebody has asked for still comes, and the step waits for it too.
    if (temp.LoadType != ELoadType::TypeUIPrefab) ClearLoadResource(temp.LoadType);
    m_LoadProgress = std::make_shared<CLoadProgress>(temp);
    SetLoadSpeed(lvl);
}

// With nothing queued, SetCurrentPercent takes 1 as the number of items, so one call ends a fresh
// step.
void CSceneResourceLoad::ContinueIfEmpty(ELoadType type) {
    if (auto progress = m_LoadProgress; progress && GetResourceData(type).empty())
        progress->SetCurrentPercent(*this, type);
}

// Builds that still run give up their slots, so new items can start beside them. An unknown level
// leaves the old limit.
void CSceneResourceLoad::SetLoadSpeed(ELoadSpeedLevel level) {
    m_DicLoadingResource.Clear();
    auto speed = m_DicLoadSpeed.find(level);
    if (speed != m_DicLoadSpeed.end()) m_iMaxLoadingNum = speed->second;
}

void CSceneResourceLoad::ClearLoadProgressEvent() {
    if (m_LoadProgress) m_LoadProgress->ContinueLoad = nullptr;
    if (auto user = Ioo::User()) user->MainPlayerFinish = nullptr;
}

CLoadProgress::CLoadProgress(const CSceneResourceLoad::CloadProgressInfo& step)
    : ContinueLoad(step.NextStep), m_CompnentType(step.CompnentType), m_LoadType(step.LoadType), m_Value(step.Value) {
    if (m_CompnentType != ECompnentType::TypeHasNoProgressBar) m_UIObject = step.UIObject;
}

void CLoadProgress::SetCurrentPercent(const CSceneResourceLoad& queue, CSceneResourceLoad::ELoadType type) {
    if (type != m_LoadType || m_CompnentType == ECompnentType::TypeNone) return;
    // With 4 items queued and a share of 0.2, each moves the bar by 0.05 and the fourth ends the
    // step. Items queued later do not raise the number. The lower bound of 1 avoids a division by
    // zero when ContinueIfEmpty calls with an empty queue.
    if (m_CountNum == 0) m_FirstCount = std::max(1, int(queue.GetResourceData(type).Count()));
    ++m_CountNum;
    if (m_UIObject) m_UIObject->SetValue(m_UIObject->Value() + m_Value * (1.0f / float(m_FirstCount)));
    if (m_CountNum < m_FirstCount) return;

    m_UIObject = nullptr;
    m_CountNum = 0;
    // The callback is taken out before it is called, so it runs once even if it leads back here.
    std::exchange(ContinueLoad, nullptr)();
}
