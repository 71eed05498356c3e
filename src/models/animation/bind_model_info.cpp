/*
 * Moves props from one skeleton to another by the names of the bones. GetBindModels notes each
 * prop's bone and local placement and detaches it, and SetBindModels attaches it to the target
 * with those values, so it has to come second.
 */
#include "models/animation/bind_model_info.h"

#include "models/global_fun.h"

void CBindModelInfo::GetBindModels() {
    for (const auto& prop : m_GameObjects) {
        if (!prop || !prop->Placement().Parent()) continue;
        engine::Transform& placement = prop->Placement();
        m_ModelInfos.push_back({prop, placement.Parent()->Name(), placement.LocalPosition(), placement.LocalRotation(),
                                placement.LocalScale()});
        placement.SetParent(nullptr);
    }
}

void CBindModelInfo::SetBindModels(const engine::Ref<engine::SceneObject>& target) {
    if (!target) return;
    GlobalFun::Transforms bones = GlobalFun::ActiveTransforms(*target);
    for (const ModelInfo& info : std::exchange(m_ModelInfos, {})) {
        for (const auto& bone : bones) {
            // The search goes on after a match, so among active bones of one name the last gets
            // the prop.
            if (!info.item || !bone || bone->Name() != info.parentName) continue;
            engine::Transform& placement = info.item->Placement();
            placement.SetParent(bone);
            placement.SetLocalPosition(info.localPosition);
            placement.SetLocalRotation(info.localRotation);
            placement.SetLocalScale(info.localScale);
        }
    }
}
