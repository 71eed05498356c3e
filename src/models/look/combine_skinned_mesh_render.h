#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"
#include "engine/objects/scene_object.h"

class CMapManager;
namespace engine {
class SkinnedRenderer;
}

// Merges the parts of a character into one mesh for each shader. The parts stay, switched off, and can be shown again.
class CCombineSkinnedMeshRender {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    // Show the parts, show the merged mesh, or destroy the merged mesh.
    NAMED_ENUM(EMeshState, TypeNone, TypeRecover, TypeCombine, TypeDelete);
    using Renderers = std::vector<Ref<engine::SkinnedRenderer>>;
    using Bones = std::unordered_map<std::string, Ref<engine::Transform>>;

    // Parts that share a shader.
    struct CCombineBaseInfo {
        // The object that gets the merged renderer.
        Ref<engine::SceneObject> ObjectTarget;
        Renderers ListCombineSkinned;
        // The shader's name.
        std::string MaterialName;
        std::string MeshName;
    };

    explicit CCombineSkinnedMeshRender(std::shared_ptr<CMapManager> mng) : m_MapMng(std::move(mng)) {}

    // Does nothing while the parts have the materials that they had the last time.
    void SetCombineObject(const Renderers& listSkinned, const Ref<engine::SceneObject>& currentObject,
                          const Bones& DicBone, bool bMainPlayer, bool bPlayer);
    void SetSkinnedMeshState(EMeshState state);
    // The merged renderer. Null when the parts cannot be merged; they stay as they are.
    Ref<engine::SkinnedRenderer> CombineObject(const CCombineBaseInfo& baseInfo, const Bones& DicBone);

 private:
    // The merged parts of one model.
    struct CCombinePart {
        void RecoverSkinnedMesh() const;
        void CombineSkinnedMesh() const;
        void ClearSkinnnedMesh();
        static void SetSkinnedState(const Renderers& renderers, bool bState);
        void SetOldSkin(const Renderers& parts);
        bool IsSameSkinMesh(const Renderers& newList) const;

        // The model's child that holds an object for each shader.
        Ref<engine::SceneObject> ObjectTarget;
        std::unordered_map<std::string, Ref<engine::SceneObject>> GroupObjects;
        // The parts that went into the merged meshes, and the merged renderers.
        Renderers ListOldSkinned;
        Renderers ListNewSkinned;
        // The instance ids of the materials of all parts.
        std::unordered_set<int> m_DicOldSkinMesh;
    };

    engine::OrderedMap<Ref<engine::SceneObject>, CCombinePart> m_DicAllCombineObject;
    std::shared_ptr<CMapManager> m_MapMng;
};
