/*
 * Replaces the separate skinned parts of a model by one merged renderer for each shader.
 * `SetCombineObject` compares the parts' materials with those it recorded, clears the old merge,
 * groups the parts and lets `CombineObject` build each group from a mesh and a material that the
 * map manager supplies. The record of a model keeps both the merged renderers and the parts they
 * replace, so `SetSkinnedMeshState` can switch between them without building anything.
 */
#include "models/look/combine_skinned_mesh_render.h"

#include <algorithm>

#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/rendering/renderer.h"
#include "scene/map_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::SkinnedRenderer;

namespace {

using Combiner = CCombineSkinnedMeshRender;

// The parts by the name of their shader.
engine::OrderedMap<std::string, Combiner::Renderers> GroupByShader(const Combiner::Renderers& parts) {
    // Parts that are null or have no shared material join no group, so they are neither merged nor
    // switched off.
    engine::OrderedMap<std::string, Combiner::Renderers> groups;
    for (const auto& part : parts) {
        if (part && part->SharedMaterial()) groups[part->SharedMaterial()->ShaderName()].push_back(part);
    }
    return groups;
}

// The merged mesh numbers the bones part after part, so every bone keeps its place, also where it is missing.
std::vector<Ref<engine::Transform>> BonesOfGroup(const Combiner::Renderers& parts, const Combiner::Bones& known) {
    std::vector<Ref<engine::Transform>> bones;
    for (const auto& part : parts) {
        // The number of bind poses decides how many places a part takes. With 3 and 2 poses the
        // parts own bones 0 to 2 and 3 to 4; if the first lists just 2 bones, a null fills place 2
        // and the second still starts at 3.
        size_t end = bones.size() + part->Mesh->BindPoses.size();
        for (const auto& bone : part->Bones) {
            auto found = bone ? known.find(bone->Name()) : known.end();
            if (found == known.end()) Logger::LogError("smr.bones[j].name:::::" + (bone ? bone->Name() : ""));
            // A bone whose name is unknown is logged, and the part's own bone takes the place.
            bones.push_back(found == known.end() ? bone : found->second);
        }
        bones.resize(end);
    }
    return bones;
}

}  // namespace

void CCombineSkinnedMeshRender::SetCombineObject(const Renderers& listSkinned, const Ref<SceneObject>& currentObject,
                                                 const Bones& DicBone, bool bMainPlayer, bool bPlayer) {
    const CCombinePart* last = m_DicAllCombineObject.TryGet(currentObject);
    if (last && last->IsSameSkinMesh(listSkinned)) return;
    // This clears the records of all models held here, not just this one, and shows their parts
    // again. It has to come before `SetOldSkin`, because clearing also empties the recorded
    // material ids.
    SetSkinnedMeshState(EMeshState::TypeDelete);
    CCombinePart& record = m_DicAllCombineObject[currentObject];
    record.SetOldSkin(listSkinned);
    if (!record.ObjectTarget) record.ObjectTarget = SceneObject::Create("CombineObject", &currentObject->Placement());
    if (bMainPlayer) m_MapMng->SetReflectLayer(record.ObjectTarget, currentObject->Layer());

    for (const auto& [shader, parts] : GroupByShader(listSkinned)) {
        // The object for a shader outlives a clear and is used again by the next merge.
        Ref<SceneObject>& group = record.GroupObjects[shader];
        if (!group) {
            group = SceneObject::Create(shader, &record.ObjectTarget->Placement());
            if (!bPlayer) group->SetLayer(engine::App::Get().LayerNumber("Monster"));
        }
        auto merged = CombineObject({group, parts, shader, currentObject->Name + "|" + shader}, DicBone);
        // A group that cannot be merged stays visible and out of the lists, so later switches of
        // state do not touch its parts.
        if (!merged) continue;
        record.ListNewSkinned.push_back(merged);
        record.ListOldSkinned.insert(record.ListOldSkinned.end(), parts.begin(), parts.end());
    }
}

Ref<SkinnedRenderer> CCombineSkinnedMeshRender::CombineObject(const CCombineBaseInfo& baseInfo, const Bones& DicBone) {
    auto materials = CombinedMaterials::MaterialsOf(baseInfo);
    auto combined = materials.empty() ? nullptr : m_MapMng->GetCurrentMaterial(materials);
    if (!combined) return nullptr;
    // Both checks are done before anything is changed. The object may still carry the renderer of
    // an earlier merge, which must be gone before the new one is added.
    engine::DestroyNow(baseInfo.ObjectTarget->Get<SkinnedRenderer>());
    auto merged = baseInfo.ObjectTarget->Add<SkinnedRenderer>();
    merged->Mesh = m_MapMng->GetNewMesh(baseInfo);
    merged->Mesh->Owner = merged;
    merged->Bones = BonesOfGroup(baseInfo.ListCombineSkinned, DicBone);
    merged->UpdateWhenUnseen = true;
    merged->SetMaterial(combined->MatCurrentNew);
    CCombinePart::SetSkinnedState(baseInfo.ListCombineSkinned, false);
    return merged;
}

void CCombineSkinnedMeshRender::SetSkinnedMeshState(EMeshState state) {
    for (auto& [model, record] : m_DicAllCombineObject) {
        if (state == EMeshState::TypeDelete) record.ClearSkinnnedMesh();
        if (state == EMeshState::TypeCombine) record.CombineSkinnedMesh();
        if (state == EMeshState::TypeRecover) record.RecoverSkinnedMesh();
    }
}

void CCombineSkinnedMeshRender::CCombinePart::RecoverSkinnedMesh() const {
    SetSkinnedState(ListNewSkinned, false);
    SetSkinnedState(ListOldSkinned, true);
}

void CCombineSkinnedMeshRender::CCombinePart::CombineSkinnedMesh() const {
    SetSkinnedState(ListNewSkinned, true);
    SetSkinnedState(ListOldSkinned, false);
}

void CCombineSkinnedMeshRender::CCombinePart::ClearSkinnnedMesh() {
    // The ids go even when nothing was merged. Otherwise those of earlier parts would remain and
    // could make `IsSameSkinMesh` skip a merge that is needed.
    m_DicOldSkinMesh.clear();
    if (ListNewSkinned.empty()) return;
    // Reads both lists, so it has to run before they are emptied.
    RecoverSkinnedMesh();
    for (const auto& merged : std::exchange(ListNewSkinned, {})) {
        // The mesh was built for this renderer alone and ends with it. The material is shared with
        // other characters and is left alone.
        if (merged) engine::Destroy(merged->Mesh);
        engine::Destroy(merged);
    }
    ListOldSkinned.clear();
    Logger::Log(engine::Format("ClearSkinnnedMesh:::m_ObjectTarget:::{0}", ObjectTarget));
}

void CCombineSkinnedMeshRender::CCombinePart::SetSkinnedState(const Renderers& renderers, bool bState) {
    for (const auto& renderer : renderers) {
        if (renderer) renderer->SetEnabled(bState);
    }
}

void CCombineSkinnedMeshRender::CCombinePart::SetOldSkin(const Renderers& parts) {
    for (const auto& part : parts) {
        if (part && part->OwnMaterial()) m_DicOldSkinMesh.insert(part->OwnMaterial()->InstanceId());
    }
}

// Null parts and parts without a material count as unchanged, matching `SetOldSkin`, which records
// no id for them.
bool CCombineSkinnedMeshRender::CCombinePart::IsSameSkinMesh(const Renderers& newList) const {
    return std::ranges::all_of(newList, [this](const auto& part) {
        return !part || !part->OwnMaterial() || m_DicOldSkinMesh.contains(part->OwnMaterial()->InstanceId());
    });
}
