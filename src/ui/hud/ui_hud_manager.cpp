/*
 * Has a script name the display templates, loads them, and hangs a copy on each actor or fallen
 * item that asks for one. Startup runs the script before it starts the loads; their answers fill
 * _hudGameObjectList, and Create finds its template there by way of the key. CreatePart joins a
 * widget under the UI root to a pivot under a display. UpdateUIHUDSortings orders the registered
 * sortings by camera distance and hands out their depths. FoldAway and Create share IsFoldedAway,
 * so that actors' displays made later are hidden as well.
 */
#include "ui/hud/ui_hud_manager.h"

#include "actors/agent_monster.h"
#include "actors/fall_item.h"
#include "assets/resource_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/instantiate.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "features/items/item_attribute.h"
#include "scripting/lua_script_mgr.h"
#include "tables/records/monster_info.h"
#include "ui/hud/ui_follow_target.h"
#include "ui/hud/ui_hud.h"
#include "ui/hud/ui_hud_fix.h"
#include "ui/hud/ui_hud_float.h"
#include "ui/hud/ui_hud_sorting.h"
#include "ui/panel_manager.h"
#include "ui/root_ui.h"
#include "world/monster_attribute.h"

using engine::Format;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

UIHUDManager::UIHUDManager() {
    engine::Single<Ref<UIHUDManager>>() = this;
}

Ref<UIHUDManager> UIHUDManager::Instance() {
    auto& instance = engine::Single<Ref<UIHUDManager>>();
    if (instance) return instance;
    if (auto panels = Ioo::PanelManager()) instance = panels->PlayerUIHUDManager.get();
    Logger::LogStep(Format("_instance::::(null == _instance):::::{0}", !instance));
    return instance;
}

void UIHUDManager::Startup() {
    try {
        // The script has to run first, since LoadHUD goes through the path and the names that it
        // sets. An exception from it skips the loading and is only logged.
        LuaScriptMgr::Instance().DoFile("Configs/UI/HUDInit");
        CallLua("Configs.UI.HUDInit.Init");
        LoadHUD();
    } catch (const std::exception& error) {
        Logger::LogError(std::string("UIHUDManager::Startup::") + error.what());
    }
}

void UIHUDManager::Shutdown() {
    Logger::Log("Shutdown HUD manager.");
    _hudPrefabNameList.clear();
    // The copies were made by LoadHUDComplete, so they are destroyed here. The names in
    // _hudLoadList stay, so IsLoadComplete then answers false until they are loaded again, unless
    // that list is empty.
    for (const auto& [name, copy] : _hudGameObjectList) engine::Destroy(copy);
    _hudGameObjectList.Clear();
    sortingObjects.clear();
    Logger::Log("Shutdown HUD manager done.");
}

void UIHUDManager::SetHUDPrefabName(int characterType, int bossType, const std::string& prefabName) {
    _hudPrefabNameList[GetHUDPrefabKey(characterType, bossType)] = prefabName;
}

void UIHUDManager::LoadHUD() {
    auto load = [](const std::string& path, const std::string& name, const LoadResObjHandle& answer) {
        auto param = std::make_shared<CHandleParam>();
        param->AssetName = name;
        Ioo::ResourceManager()->LoadResource(path, answer, param);
    };
    for (const std::string& name : _hudLoadList)
        load(_filePath + name + ".prefab", name, {this, &UIHUDManager::LoadHUDComplete});
    std::string bubble = _filePath + "NPCSayBg.prefab";
    load(bubble, bubble, {this, &UIHUDManager::LoadAirBladderSayCompelete});
}

void UIHUDManager::LoadHUDComplete(const Ref<engine::Object>& loadedObject,
                                   const std::shared_ptr<CHandleParam>& param) {
    if (!param) return;
    const std::string& name = param->AssetName;
    Object prefab = engine::As<SceneObject>(loadedObject);
    if (!prefab) return Logger::LogError(Format("Load HUD {0} failed, invalid object type.", name));
    Object copy = engine::Instantiate(prefab);
    if (!copy) return Logger::LogError(Format("Load HUD {0} failed, invalid object type, instantiate failed.", name));
    // The copy serves only as a template: it stays hidden and switched off, and Create reverses
    // both on each instance.
    copy->Marks |= SceneObject::Hidden | SceneObject::NotEditable;
    copy->SetActive(false);
    copy->Survive();
    // Loading a name again replaces its copy and destroys the old one, so the count behind
    // IsLoadComplete grows once for each name.
    engine::Destroy(std::exchange(_hudGameObjectList[name], copy));
}

void UIHUDManager::LoadAirBladderSayCompelete(const Ref<engine::Object>& loadedObject,
                                              const std::shared_ptr<CHandleParam>&) {
    if (!loadedObject) return Logger::LogError("no NPCSayBg prefab found");
    m_airBladderSay = engine::As<SceneObject>(loadedObject);
}

float UIHUDManager::GetLoadProgress() const {
    // Four names and three copies give 0.75. An empty list counts as done, which also avoids a
    // division by zero. The speech bubble is not counted.
    return _hudLoadList.empty() ? 1 : float(_hudGameObjectList.size()) / float(_hudLoadList.size());
}

bool UIHUDManager::IsLoadComplete() const {
    return size_t(_hudGameObjectList.size()) >= _hudLoadList.size();
}

int UIHUDManager::GetHUDPrefabKey(int objectType, int bossType) {
    // The boss type takes the last decimal digit: type 3 with boss type 2 gives 3 * 10 + 2 = 32.
    // Keys stay distinct only while the boss type lies between 0 and 9, since 3 with 12 and 4 with
    // 2 would both give 42.
    return engine::WrappingAdd(engine::WrappingMultiply(objectType, 10), bossType);
}

Ref<SceneObject> UIHUDManager::GetHUDPrefab(int objectType, int bossType) const {
    auto name = _hudPrefabNameList.find(GetHUDPrefabKey(objectType, bossType));
    const Object* prefab = name == _hudPrefabNameList.end() ? nullptr : _hudGameObjectList.TryGet(name->second);
    return prefab ? *prefab : nullptr;
}

Ref<UIHUD> UIHUDManager::CreateHUD(const Ref<Agent>& agent) {
    BrObjType type;
    MonsterBossType bossType;
    UIHUD::SetCreateType(agent, type, bossType);
    auto monster = engine::As<AgentMonster>(agent);
    auto row = monster && monster->MonsterAttribute ? monster->MonsterAttribute->MonsterInfo() : nullptr;
    // A difference from the monster's table row is only reported; the template is still chosen by
    // what SetCreateType gave.
    if (row && row->MonsterType != bossType)
        Logger::LogError(Format("monsterInfo's monsterType value is invalid,which keyID is:::{0}", row->Id));
    return Create(agent, type, bossType, "Agent");
}

Ref<UIHUD> UIHUDManager::CreateHUD(const Ref<CFallItem>& item) {
    return Create(item, BrObjType(item->ItemAttribute()->BrObjType), MonsterBossType::MonsterNormal, "Item");
}

Ref<UIHUD> UIHUDManager::Create(const Ref<CDynamicObject>& owner, BrObjType type, MonsterBossType bossType,
                                const char* noun) {
    // The old display goes before the new template is looked up, so an owner whose template is
    // missing ends up with no display. It is detached as well as destroyed, so that it is no
    // longer among the owner's children when the new one is attached.
    if (auto old = owner->Host().GetInChildren<UIHUD>()) {
        old->Host().SetActive(false);
        old->Placement().SetParent(nullptr);
        engine::Destroy(&old->Host());
    }
    auto fail = [&](const char* reason) -> Ref<UIHUD> {
        Logger::LogError(Format("{6} Key: {0} {5}名称：{1} {5}类型：{2} {5}级别：{3} {5}阵营：{4}",
                                GetHUDPrefabKey(type, bossType), owner->Name(), type, bossType,
                                CampRelationType::Allied, noun, reason));
        return nullptr;
    };
    Object prefab = GetHUDPrefab(type, bossType);
    if (!prefab) return fail("创建HUD失败");
    Object instance = engine::AddChild(&AttachPointOf(owner)->Placement(), prefab);
    if (!instance) return fail("创建HUD失败, AddChild返回 Null！！！");
    instance->SetActive(true);
    instance->Marks = 0;
    auto display = instance->Get<UIHUD>();
    if (!display) return fail("创建HUD失败");
    display->Agent = owner;
    display->CreateUIObject(type, bossType);
    // Only actors go into the list that FoldAway walks. Null entries are dropped before each
    // addition, so that they do not pile up.
    if (!engine::As<Agent>(owner)) return display;
    std::erase(m_ActorDisplays, nullptr);
    m_ActorDisplays.push_back(display);
    // FoldAway ran before this display existed, so it has to be hidden here.
    if (IsFoldedAway) display->HideBy(DisplayHider::Screen);
    return display;
}

void UIHUDManager::FoldAway(bool folds) {
    IsFoldedAway = folds;
    for (const auto& display : m_ActorDisplays) {
        if (display) display->HideBy(DisplayHider::Screen, folds);
    }
}

Ref<SceneObject> UIHUDManager::AttachPointOf(const Ref<CDynamicObject>& owner) const {
    for (const std::string& locator : {_customLocator, _defaultLocator}) {
        if (Object found = locator.empty() ? nullptr : GetLocator(owner, locator)) return found;
    }
    return &owner->Host();
}

Ref<SceneObject> UIHUDManager::GetLocator(const Ref<CDynamicObject>& owner, const std::string& locator) const {
    return owner->Host().FindDescendant(locator);
}

UIHUDManager::Part UIHUDManager::CreatePart(const char* kind, const Ref<UIHUD>& hud, const Object& prefab,
                                            const Vector3& position) {
    Object root = RootUIHUD::Root();
    if (!root || !hud || !prefab) {
        std::string missing = !root ? "RootUIHUD" : !hud ? "HUD" : Format("{0}Prefab", kind);
        Logger::LogWarning(Format("Create{0}, {1} does not exist.", kind, missing));
        return {};
    }
    Part part;
    // The pivot hangs on the display in the world, while the instance lies under the UI root; the
    // follower links the two.
    part.Pivot = &SceneObject::Create(Format("{0}Pivot", kind), &hud->Placement())->Placement();
    part.Instance = engine::AddChild(&root->Placement(), prefab);
    if (auto follower = part.Instance->Get<UIFollowTarget>()) {
        follower->target = part.Pivot;
        follower->SetCurrentTarget(hud->Agent);
        follower->offsetPosition = position;
        // The follower starts in the next frame; until then the widgets would flash up in the middle of the screen.
        follower->MoveOutOfSight();
    }
    return part;
}

Ref<UIHUDFloat> UIHUDManager::CreateHUDFloat(const Ref<UIHUD>& hud, const Object& prefab, const Vector3& position) {
    Part part = CreatePart("HUDFloat", hud, prefab, position);
    return part.Instance ? part.Instance->Get<UIHUDFloat>() : nullptr;
}

Ref<UIHUDFix> UIHUDManager::CreateHUDFix(const Ref<UIHUD>& hud, const Object& prefab, const Vector3& position) {
    Part part = CreatePart("HUDFix", hud, prefab, position);
    if (!part.Instance) return nullptr;
    // The sorting gets the same pivot and offset as the follower, so that it measures the camera's
    // distance to the pivot plus position.
    if (auto sorting = part.Instance->Get<UIHUDSorting>()) {
        sorting->dynamicTarget = part.Pivot;
        sorting->offset = position;
    }
    return part.Instance->Get<UIHUDFix>();
}

void UIHUDManager::AddUIHUDSorting(const Ref<UIHUDSorting>& target) {
    if (target && std::ranges::find(sortingObjects, target) == sortingObjects.end()) sortingObjects.push_back(target);
}

void UIHUDManager::RemoveUIHUDSorting(const Ref<UIHUDSorting>& target) {
    std::erase(sortingObjects, target);
}

int UIHUDManager::SortHUD(const Ref<UIHUDSorting>& s1, const Ref<UIHUDSorting>& s2) const {
    float first = s1->GetDistanceToGameCamera(), second = s2->GetDistanceToGameCamera();
    // Distances 10 and 4 give 0 - 1 = -1, so the farther one comes first; equal distances give 0.
    return (second > first) - (second < first);
}

void UIHUDManager::UpdateUIHUDSortings() {
    // Each distance is measured once.
    std::vector<std::pair<float, Ref<UIHUDSorting>>> order;
    order.reserve(sortingObjects.size());
    for (const auto& sorting : sortingObjects) {
        if (sorting) order.emplace_back(sorting->GetDistanceToGameCamera(), sorting);
    }
    // A stable sort keeps displays at equal distance in their former order, so they do not swap
    // depths from one pass to the next. Without a camera all distances are 0 and the order stays
    // as it was.
    std::ranges::stable_sort(order, [](const auto& a, const auto& b) { return a.first > b.first; });

    sortingObjects.clear();
    int addDepth = 0;
    for (const auto& [distance, sorting] : order) {
        sortingObjects.push_back(sorting);
        // A display with no running widget keeps its place in the list but uses up no depths. If
        // the farthest visible one has 3 widgets, it gets 0 and the next one 3, each added to its
        // own startDepth.
        if (!sorting->IsVisible()) continue;
        sorting->UpdateDepth(addDepth);
        addDepth += sorting->GetWidgetCount();
    }
}
