#pragma once

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/round.h"
#include "engine/objects/component.h"
#include "engine/rendering/renderer.h"
#include "models/look/combine_skinned_mesh_render.h"
#include "tables/kinds/change_type.h"
#include "world/object_kinds.h"

class Agent;
class CMotionManager;
class CPlayerRide;
class CPlayerWing;
class RoleAttribute;
struct CModelResInfo;

// The parts of a player's look that fashion changes. The hair's material comes with the hair.
enum FashionType : int { FT_HairMaterial = -1, FT_Invalid, FT_Hair, FT_Face, FT_Clothes, FT_Wing, FT_Weapon, FT_Count };

// Dresses a character, in the world or in a panel. The character wears one part of each kind: meshes that are grafted
// onto its skeleton, the hair's material, wings. Some seconds after a change the meshes are merged.
class CPlayerChangeEquip final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    using EChangeType = ::EChangeType;
    using Objects = std::vector<Ref<engine::SceneObject>>;

    void Awake() override;
    void OnEnable() override;
    void OnDestroy() override;

    // A copy of a character as it looks now, for a panel or a film. The copy's parts are separate, since merged meshes
    // end with the character's next change. Parts that are still loading follow. Null when there is nothing to copy.
    static Ref<engine::SceneObject> CopyFigure(const Agent& actor, const Ref<engine::Transform>& parent);

    // Models in panels have no actor.
    void SetPlayerInfo(const Ref<Agent>& info);
    // The actor goes back to its pool, and with it go its wings, the parked parts, and all that is still loading. A
    // monster is undressed; a player may come again and keeps its clothes.
    void OnActorReleased();

    // Puts a part on. Nothing changes for 0, an unknown model, or a model that is worn already.
    void SetChangeEquip(int ModelID);
    // With bState, the meshes are merged after so many seconds, in the place of an earlier request.
    void SetChangeEquip(int ModelID, bool bState, float iTime);
    void CombineMesh();
    void SetSkinnedMeshState(CCombineSkinnedMeshRender::EMeshState state);

    // Put on equipment of the main player, and of the actor. Equipment stays unseen under a fashion item, and on the
    // body of another shape. A helmet without a model is taken off.
    void SetEquipOrFashion(EquipType equipType, int modelId, bool bState);
    void SetScenePlayerEquipOrFashion(EquipType equipType, int modelId, bool bState);
    // The type is a `FashionType`. Without a model the player's own part comes back.
    void SetScenePlayerFashion(int type, int modelId, bool bState, float iTime);
    void SetUIFashion(int type, int modelId, bool isPlayer);
    // Puts a fashion item on a model that is to look like the given player.
    void SetFashion(const RoleAttribute& role, int type, int modelId);

    // Shows or hides the wings. Fashion wings always show.
    void SetUIFashionWing(bool isShow);
    void SetScenePlayerFashionWing(bool isShow);
    void DestroyUI3DWing();

    // The prop on which the character travels during a flight.
    void AddFlyItem(int modelId);
    void RemoveFlyItem();

    // Whether the part has been given something else since this material was asked for.
    bool IsMaterialOutdated(const Ref<engine::SkinnedRenderer>& part, const std::string& path) const;

    // The layer for the wings of a model in a panel.
    std::string UI3DLayer = "UI(3D)";
    // How many loads are under way.
    int ChangingCount = 0;

 private:
    using ModelRow = std::shared_ptr<CModelResInfo>;
    // One part, from the request on.
    struct CDynamicModelResource {
        ModelRow ModelResource;
        // The number of the request; later requests have higher ones.
        uint64_t Number = 0;
        // The instance whose meshes were taken, while it is parked.
        Ref<engine::SceneObject> ObjectCurrent = {};
        // Nobody waits for the part any more.
        bool Cancelled = false;
    };
    using Part = std::shared_ptr<CDynamicModelResource>;
    using Arrival = void (CPlayerChangeEquip::*)(const Ref<engine::SceneObject>&, const Part&);

    Part Worn(EChangeType type) const;
    void Forget(EChangeType type);
    // Forgets the part, and gives up its load too.
    void Cancel(EChangeType type);
    void Load(const Part& part, Arrival arrival);
    std::shared_ptr<RoleAttribute> ActorsRole() const;
    static std::shared_ptr<RoleAttribute> MainPlayersRole();
    void ChangeEquipment(RoleAttribute* role, EquipType equipType, int modelId, bool bState);
    void SetMaterial(const ModelRow& modelRes);
    void HandOverLoads(engine::SceneObject& copy) const;

    // Wings, mounts and the prop of a flight.
    void SetWingState(EChangeType changeType);
    bool IsWingWanted() const;
    void CreatWing(const Part& part);
    void OnCreatWing(const Ref<engine::SceneObject>& obj, const Part& part);
    void BindActorsWing(engine::SceneObject& obj);
    void BindPanelsWing(engine::SceneObject& obj);
    void ShowPanelsWing(bool isShow);
    void CreateRide(const Part& part);
    void OnCreatRide(const Ref<engine::SceneObject>& obj, const Part& part);
    void OnFlyItem(const Ref<engine::SceneObject>& obj);
    void ReleaseCompanions();
    void ReleaseWing(const Ref<CPlayerWing>& wing);
    void ReleaseRide();

    // Grafting.
    void OnCreateEquip(const Ref<engine::SceneObject>& obj, const Part& part);
    // False when the source has nothing for the slot.
    bool GraftSlot(const Ref<engine::SceneObject>& source, const std::string& slot);
    void Park(const Ref<engine::SceneObject>& obj, const Part& part);
    // The root's children that have the slot's name in theirs. To find none is a fault only where meshes are needed.
    Objects FindPart(const Ref<engine::SceneObject>& root, const std::string& strName, bool bSkinnedMeshRenderer);
    void DeletePart(const Ref<engine::SceneObject>& root, const std::string& strName);
    void SetBone(const Objects& newPartObj, const Objects& listOldPartObject);
    void Rebind(const engine::SkinnedRenderer& source, engine::SkinnedRenderer& target) const;
    // The part's mesh for the bones of this model, whose axes may be others than those in the part's file.
    Ref<engine::Mesh> Fit(const engine::SkinnedRenderer& part) const;
    void NoteBonesAtRest();
    void SetBoneObject();
    // Merged meshes show the parts before a change.
    void DropMergedMeshes();
    void NoteOwnSkins();
    void BringOwnSkinsBack();
    engine::Routine UpdateSkinMeshRender();
    void MergeParts();
    // Whether a merge is still to come; a model that is hidden waits.
    bool m_AwaitsMerge = false;

    Ref<Agent> m_AgentPlayer;
    Ref<CMotionManager> m_MotionMng;
    std::unique_ptr<CCombineSkinnedMeshRender> m_CombineSkinnedMeshRender;

    std::map<EChangeType, Part> m_DicTypeModel;
    std::vector<Part> m_Loads;
    uint64_t m_Requests = 0;
    // The number of the request that filled each slot.
    std::unordered_map<std::string, uint64_t> m_SlotRequests;
    // The paths of the materials that parts were told to take.
    std::unordered_map<Ref<engine::SkinnedRenderer>, std::string> m_WantedMaterials;

    // The template's own skin in the place of the actor's suit. Only for monsters.
    struct OwnSkin {
        Ref<engine::SkinnedRenderer> Renderer;
        Ref<engine::Mesh> Mesh;
        std::vector<Ref<engine::Material>> Materials;
        std::vector<Ref<engine::Transform>> Bones;
        Ref<engine::Transform> RootBone;
        engine::SkinQuality Quality;
    };
    std::vector<OwnSkin> m_OwnSkins;

    // The last search below each root that found something.
    struct Search {
        std::string Name;
        Objects Found;
    };
    std::unordered_map<Ref<engine::SceneObject>, Search> m_DicAllParts;
    // The model's transforms by name: the first of each for grafting, the last for merging.
    CCombineSkinnedMeshRender::Bones m_ListSelfTranform, m_DicAllBone;
    // The way from the model's axes into those of each bone at rest, by the bones' names.
    std::unordered_map<std::string, glm::mat3> m_BonesAtRest;

    Ref<CPlayerWing> m_ActorsWing;
    Ref<CPlayerRide> m_ActorsRide;
    // The wings of a model in a panel, and whether they are to show, also when they come later.
    Ref<CPlayerWing> m_ScenePlayerWing;
    bool m_ShowsPanelsWing = true;
    Ref<engine::SceneObject> m_FlyItem;
    engine::Round m_FlyItemRequest{this};
};
