/*
 * Turns an attach place into a bone of a model. `GetBoneTransformBySingPlace` maps the place to a
 * name and searches the model's list of transforms, which is collected at the first look-up and
 * kept in one shared `BoneCache`. A list is collected again when one of its transforms has been
 * destroyed, when the bone found no longer lies under the model, or after `ForgetBones`.
 * `CombinObj` and `HangUpright` put other transforms on a bone.
 */
#include "models/global_fun.h"

#include <algorithm>
#include <unordered_map>

#include "actors/agent.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/objects/app.h"
#include "tables/records/model_res_info.h"
#include "world/base_attribute.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;

namespace {

// The names of the bones, in the order of the places.
constexpr std::string_view szBoneName[] = {"Bip001",
                                           "Bip001 Head",
                                           "Bip001 L Hand",
                                           "Bip001 R Hand",
                                           "Bip001 L Toe0",
                                           "Bip001 R Toe0",
                                           "Bip001 Spine1",
                                           "HitPos_2",
                                           "HitPos_3",
                                           "Clavicle_L",
                                           "Clavicle_R",
                                           "Forearm_L",
                                           "Forearm_R",
                                           "Upperarm_L",
                                           "Upperarm_R",
                                           "Calf_L",
                                           "Calf_R",
                                           "Thigh_L",
                                           "Thigh_R",
                                           "Bip001 Spine1",
                                           "Back",
                                           "HairBind",
                                           "LHandBind",
                                           "RHandBind",
                                           "BackWingBind",
                                           "BackCapeBind",
                                           "WQ_gen_01",
                                           "WQ_gen",
                                           "CB_gen",
                                           "CB_Bip001 L Finger1",
                                           "CB_Bip001 R Finger1",
                                           "CB_Bip001 L Hand",
                                           "CB_Bip001 R Hand",
                                           "ROOT",
                                           "Bip001 Prop1",
                                           "QIXING_ROOT",
                                           "Bip001 Neck",
                                           "WQ_gen",
                                           "WQ_gen_01",
                                           "TAG_Footsteps",
                                           "TAG_L_Hand",
                                           "TAG_R_Hand",
                                           "TAG_Head",
                                           "TAG_Head_01",
                                           "TAG_Spine",
                                           "CB_gen",
                                           "TAG_Spine_01",
                                           "WQ_gen_02",
                                           "QIXING_ROOT"};
// A place is used directly as an index, so the order must follow the enum. The check stops the
// build when a place is added without a name, but cannot notice two names that were swapped.
static_assert(std::ssize(szBoneName) == ENUM_SING_PLACE::SING_PLACE_BODY_POS_MAX_NUM);

// The name of the place's bone; empty for a place that is no bone.
std::string_view BoneName(int place) {
    // This place is answered before the table is consulted. Other places past the table's end get
    // an empty name, which `FindBone` takes as no bone. The caller has to rule out negative
    // places, which would index in front of the table.
    if (place == ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER) return "Bip001 Footsteps";
    return place < std::ssize(szBoneName) ? szBoneName[place] : "";
}

// The transforms of all models that have been asked for a bone.
class BoneCache {
 public:
    // The reference points into the map and ends with a `Forget` for this model. Pruning comes
    // before the entry is looked up, so it cannot remove what is about to be returned.
    const GlobalFun::Transforms& Of(const Ref<SceneObject>& model) {
        if (m_DicCurrentTranform.size() >= m_PruneAt) Prune();
        GlobalFun::Transforms& transforms = m_DicCurrentTranform[model];
        // A filled list holds at least the model's own transform, so an empty one has not been
        // collected yet.
        if (transforms.empty() || GlobalFun::IsNullObject(transforms)) transforms = GlobalFun::ActiveTransforms(*model);
        return transforms;
    }
    void Forget(const Ref<SceneObject>& model) { m_DicCurrentTranform.erase(model); }

 private:
    static constexpr size_t FewModels = 64;

    void Prune() {
        std::erase_if(m_DicCurrentTranform, [](const auto& entry) { return !entry.first; });
        // The limit grows with the surviving models to keep sweeps rare: with 100 left the next
        // one comes at 264 entries, with none left at 64.
        m_PruneAt = m_DicCurrentTranform.size() * 2 + FewModels;
    }

    std::unordered_map<Ref<SceneObject>, GlobalFun::Transforms> m_DicCurrentTranform;
    size_t m_PruneAt = FewModels;
};

// Among transforms of the same name the first in depth-first order wins, so a parent goes before
// its children. An empty name returns early and cannot match a nameless transform.
Ref<Transform> FindBone(const Ref<SceneObject>& model, std::string_view name) {
    if (name.empty()) return nullptr;
    for (const auto& transform : engine::Single<BoneCache>().Of(model)) {
        if (transform->Name() == name) return transform;
    }
    return nullptr;
}

std::string DescribeModel(const SceneObject& model) {
    auto actor = model.Get<Agent>();
    auto row = actor ? actor->BaseAttribute()->ModelResInfo : nullptr;
    return row ? engine::Format("模型ID::{0}模型名称::{1}", row->ModelID, row->ResourceName) : "模型ID:::无";
}

// Adds the transform itself without asking whether it is active. A child that is switched off is
// left out with its whole subtree, even where objects further down are switched on.
void CollectActive(Transform& transform, GlobalFun::Transforms& found) {
    found.push_back(&transform);
    for (int i = 0; i < transform.ChildCount(); ++i) {
        Transform& child = *transform.Child(i);
        if (child.Host().Active()) CollectActive(child, found);
    }
}

}  // namespace

Ref<Transform> GlobalFun::GetBoneTransformBySingPlace(const Ref<SceneObject>& model, int place) {
    if (!model || place < 0 || place >= ENUM_SING_PLACE::SING_PLACE_ANY_BONE_INDEX_BEGIN) return nullptr;
    std::string_view name = BoneName(place);
    Ref<Transform> bone = FindBone(model, name);
    // The bone belonged to a model that has gone back to its pool.
    if (bone && &bone->Host() != model.get() && !bone->IsChildOf(&model->Placement())) {
        // The second search runs on a list collected afresh from this model downwards, so its
        // result needs no further check.
        ForgetBones(model);
        bone = FindBone(model, name);
    }
    if (bone) return bone;
    Logger::LogError(
        engine::Format("请核对模型信息和绑点关系:::重要错误，查找骨骼挂点失败:::对象名称:::{0}{1}部位名称为::::{2}"
                       "要查找的骨骼挂点名称为:::{3}",
                       model, DescribeModel(*model), ENUM_SING_PLACE(place), name));
    return nullptr;
}

void GlobalFun::ForgetBones(const Ref<SceneObject>& model) {
    engine::Single<BoneCache>().Forget(model);
}

// An empty list gives false, which is why `BoneCache::Of` tests for emptiness separately.
bool GlobalFun::IsNullObject(const Transforms& transforms) {
    return std::ranges::any_of(transforms, [](const auto& transform) { return !transform; });
}

GlobalFun::Transforms GlobalFun::ActiveTransforms(const SceneObject& model) {
    Transforms found;
    CollectActive(model.Placement(), found);
    return found;
}

// Does nothing when either side is null, so the result of a failed bone search can be passed in.
void GlobalFun::CombinObj(const Ref<Transform>& parent, const Ref<Transform>& child) {
    if (parent && child) child->SetParent(parent, engine::Attaching::Centered);
}

void GlobalFun::HangUpright(const Ref<Transform>& bone, const Ref<Transform>& model) {
    // The angles are relative to the parent, so they are set once the model hangs on the bone.
    CombinObj(bone, model);
    model->SetLocalEulerAngles({90, 0, 0});
}
