#pragma once

#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/objects/scene_object.h"
#include "tables/kinds/monster_boss_type.h"
#include "world/object_kinds.h"

class Agent;
class CDynamicObject;
class CFallItem;
class UIHUD;
class UIHUDFix;
class UIHUDFloat;
class UIHUDSorting;
struct CHandleParam;

// Keeps the templates of the head-up displays, makes one display for each world object, and has the nearer ones drawn
// over the farther ones. A script says which kind of object gets which template.
class UIHUDManager final : public engine::Referable {
    template <class T>
    using Ref = engine::Ref<T>;
    using Object = Ref<engine::SceneObject>;

 public:
    UIHUDManager();
    // The manager that was made last; null, with a report, when there is none.
    static Ref<UIHUDManager> Instance();

    // Runs the script and loads what it names.
    void Startup();
    void Shutdown();

    // What the script calls.
    void SetFilePath(const std::string& filePath) { _filePath = filePath; }
    void SetDefaultLocator(const std::string& locator) { _defaultLocator = locator; }
    void SetCustomLocator(const std::string& locator) { _customLocator = locator; }
    void AddHUD(const std::string& fileName) { _hudLoadList.insert(fileName); }
    void SetHUDPrefabName(int characterType, int bossType, const std::string& prefabName);

    void LoadHUD();
    void LoadHUDComplete(const Ref<engine::Object>& loadedObject, const std::shared_ptr<CHandleParam>& param);
    void LoadAirBladderSayCompelete(const Ref<engine::Object>& loadedObject,
                                    const std::shared_ptr<CHandleParam>& param);
    float GetLoadProgress() const;
    bool IsLoadComplete() const;

    // Templates are null until they are loaded. The first one is the speech bubble's.
    Object InstanceBladder() const { return m_airBladderSay; }
    Object GetHUDPrefab(int objectType, int bossType) const;
    static int GetHUDPrefabKey(int objectType, int bossType);

    // Replaces the display that the object has. Null, with a report, when there is no template for it.
    Ref<UIHUD> CreateHUD(const Ref<Agent>& agent);
    Ref<UIHUD> CreateHUD(const Ref<CFallItem>& item);
    // Finds the attach point by name: the owner's object itself, or one below it.
    Object GetLocator(const Ref<CDynamicObject>& owner, const std::string& locator) const;
    Ref<UIHUDFloat> CreateHUDFloat(const Ref<UIHUD>& hud, const Object& prefab, const engine::Vector3& position);
    Ref<UIHUDFix> CreateHUDFix(const Ref<UIHUD>& hud, const Object& prefab, const engine::Vector3& position);

    // Hides the displays of all actors along with the main screen, but not those of what lies on the ground.
    void FoldAway(bool folds);
    bool IsFoldedAway = false;

    std::vector<Ref<UIHUDSorting>> sortingObjects;
    void AddUIHUDSorting(const Ref<UIHUDSorting>& target);
    void RemoveUIHUDSorting(const Ref<UIHUDSorting>& target);
    // Hands out the depths, the farthest first.
    void UpdateUIHUDSortings();
    // Below 0 when the first is the farther one.
    int SortHUD(const Ref<UIHUDSorting>& s1, const Ref<UIHUDSorting>& s2) const;

 private:
    struct Part {
        Object Instance;
        Ref<engine::Transform> Pivot;
    };
    Ref<UIHUD> Create(const Ref<CDynamicObject>& owner, BrObjType type, MonsterBossType bossType, const char* noun);
    Object AttachPointOf(const Ref<CDynamicObject>& owner) const;
    static Part CreatePart(const char* kind, const Ref<UIHUD>& hud, const Object& prefab,
                           const engine::Vector3& position);

    // Copies of the templates by name, and their names by key.
    engine::OrderedMap<std::string, Object> _hudGameObjectList;
    std::unordered_map<int, std::string> _hudPrefabNameList;
    Object m_airBladderSay;
    std::vector<Ref<UIHUD>> m_ActorDisplays;
    std::set<std::string> _hudLoadList;
    std::string _filePath;
    // A display hangs on the custom attach point, else on the default one, else on the object itself.
    std::string _defaultLocator, _customLocator;
};
