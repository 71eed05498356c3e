// How the meshes of a part come onto the character's skeleton, and how they are merged later.
#include "actors/agent.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/instantiate.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/rendering/renderer.h"
#include "models/animation/motion_manager.h"
#include "models/global_fun.h"
#include "models/look/player_change_equip.h"
#include "models/player_pool.h"
#include "tables/records/model_res_info.h"
#include "world/creation/load_order_manager.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::SkinnedRenderer;

namespace {

// How long merging waits for loads.
constexpr int WaitFrameNum = 500;

bool LacksSkin(const Ref<SceneObject>& object) {
    return !object || !object->Get<SkinnedRenderer>();
}

// How a bone is turned at rest, and how large it is, from its bind pose: that may have no depth.
glm::mat3 AxesOf(const glm::mat4& bindPose) {
    const float size = std::max({glm::length(bindPose[0]), glm::length(bindPose[1]), glm::length(bindPose[2])});
    return glm::mat3_cast(glm::quat(engine::Quaternion::OfAxes(bindPose))) * size;
}

// Copies of each mesh, for bones that have other axes than in its file.
struct FittedMeshes {
    std::unordered_map<Ref<engine::Mesh>, std::vector<Ref<engine::Mesh>>> Of;
};

void EmptySkin(SkinnedRenderer& renderer) {
    renderer.SetMaterials({nullptr});
    renderer.Mesh = nullptr;
    renderer.Bones.clear();
    renderer.RootBone = nullptr;
    renderer.Quality = engine::SkinQuality::Auto;
}

}  // namespace

void CPlayerChangeEquip::OnCreateEquip(const Ref<SceneObject>& obj, const Part& part) {
    if (!obj) return Logger::LogError("资源创建失败");
    const CModelResInfo& row = *part->ModelResource;
    for (const std::string& slot : {row.PathChangeRes, row.TypeHead, row.TypeBody, row.TypeArm}) {
        if (CModelResInfo::IsNullResource(slot)) continue;
        // Parts of different kinds share slots, which belong to the part that was asked for last.
        uint64_t& filledBy = m_SlotRequests[engine::LowerCase(slot)];
        if (filledBy <= part->Number && GraftSlot(obj, slot)) filledBy = part->Number;
    }
    if (m_MotionMng) m_MotionMng->InitSkinnedMeshRenderData();
    Park(obj, part);

    // The colour of the hair has overtaken its mesh.
    bool hasHair = row.GetChangeType() == EChangeType::TypeHead || row.GetChangeType() == EChangeType::TypeHelmet;
    Part colour = Worn(EChangeType::TypeHair);
    if (hasHair && colour && colour->Number > part->Number) SetMaterial(colour->ModelResource);
}

bool CPlayerChangeEquip::GraftSlot(const Ref<SceneObject>& source, const std::string& slot) {
    Objects oldParts = FindPart(&Host(), slot, false);
    DeletePart(&Host(), slot);
    Objects newParts = FindPart(source, slot, true);
    if (newParts.empty()) return false;
    DropMergedMeshes();
    std::erase_if(oldParts, LacksSkin);
    for (const auto& object : oldParts) {
        auto renderer = object->Get<SkinnedRenderer>();
        EmptySkin(*renderer);
        m_WantedMaterials[renderer].clear();
    }
    SetBone(newParts, oldParts);
    return true;
}

void CPlayerChangeEquip::Park(const Ref<SceneObject>& obj, const Part& part) {
    const CModelResInfo& row = *part->ModelResource;
    // One instance of a part is enough to keep at hand.
    if (Worn(row.GetChangeType()) != part || CountPlayerInstances(row.ResourceName) >= 2)
        return ReleasePlayerInstance(obj);
    part->ObjectCurrent = obj;
    obj->Placement().SetParent(Ioo::SceneManager()->LoadOrderMng()->GetBrObjTypeParent(LOAD_RESOURCES_TYPE(0)));
    obj->SetActive(false);
}

CPlayerChangeEquip::Objects CPlayerChangeEquip::FindPart(const Ref<SceneObject>& root, const std::string& strName,
                                                         bool bSkinnedMeshRenderer) {
    if (strName == "nul") return {};
    auto unfit = [&](const Ref<SceneObject>& object) { return bSkinnedMeshRenderer ? LacksSkin(object) : !object; };
    if (auto last = m_DicAllParts.find(root); last != m_DicAllParts.end() && last->second.Name == strName) {
        Objects found = last->second.Found;
        std::erase_if(found, unfit);
        return found;
    }
    Objects found;
    for (const auto& child : root->Placement().Children()) {
        if (engine::ContainsIgnoringCase(child->Name(), strName) && !unfit(&child->Host()))
            found.push_back(&child->Host());
    }
    if (!found.empty())
        m_DicAllParts[root] = {strName, found};
    else if (bSkinnedMeshRenderer)
        Logger::LogError("root::::::" + root->Name + ":::: do not find part Name is :::" + strName);
    return found;
}

void CPlayerChangeEquip::DeletePart(const Ref<SceneObject>& root, const std::string& strName) {
    auto last = m_DicAllParts.find(root);
    if (last != m_DicAllParts.end() && last->second.Name == strName) m_DicAllParts.erase(last);
}

void CPlayerChangeEquip::SetBone(const Objects& newPartObj, const Objects& listOldPartObject) {
    if (m_ListSelfTranform.empty()) {
        for (const auto& bone : GlobalFun::ActiveTransforms(Host())) m_ListSelfTranform.emplace(bone->Name(), bone);
    }
    for (size_t i = 0; i < newPartObj.size(); ++i) {
        auto source = newPartObj[i]->Get<SkinnedRenderer>();
        Ref<SkinnedRenderer> target;
        if (i < listOldPartObject.size()) {
            target = listOldPartObject[i]->Get<SkinnedRenderer>();
            target->SetMaterials(source->SharedMaterials());
            target->Quality = source->Quality;
        } else {
            auto clone = engine::Instantiate(newPartObj[i], &Placement());
            clone->SetLayer(Host().Layer());
            target = clone->Get<SkinnedRenderer>();
            target->UpdateWhenUnseen = true;
        }
        Rebind(*source, *target);
        target->SetEnabled(true);
    }
}

void CPlayerChangeEquip::Rebind(const SkinnedRenderer& source, SkinnedRenderer& target) const {
    target.Mesh = Fit(source);
    auto namesake = [this](const Ref<engine::Transform>& bone) {
        auto found = bone ? m_ListSelfTranform.find(bone->Name()) : m_ListSelfTranform.end();
        return found == m_ListSelfTranform.end() ? nullptr : found->second;
    };
    target.RootBone = namesake(source.RootBone);
    target.Bones.clear();
    for (const auto& bone : source.Bones) {
        target.Bones.push_back(namesake(bone));
        if (target.Bones.back()) continue;
        Logger::LogError(bone ? "SetBone::::find fail:::bone.name::" + bone->Name()
                              : "SetBone::::find fail:::bone is null::");
    }
}

void CPlayerChangeEquip::NoteBonesAtRest() {
    for (const auto& child : Placement().Children()) {
        auto skin = child->Host().Get<SkinnedRenderer>();
        if (!skin || !skin->Mesh) continue;
        for (size_t i = 0; i < std::min(skin->Bones.size(), skin->Mesh->BindPoses.size()); ++i) {
            if (skin->Bones[i]) m_BonesAtRest.try_emplace(skin->Bones[i]->Name(), AxesOf(skin->Mesh->BindPoses[i]));
        }
    }
    // Nothing hangs on the others yet. A clip may be moving them, but hardly against the bone above.
    m_BonesAtRest.try_emplace(Placement().Name(), 1);
    for (const auto& bone : GlobalFun::ActiveTransforms(Host())) {
        if (m_BonesAtRest.contains(bone->Name())) continue;
        const glm::mat4 fromAbove = bone->ToLocalMatrix() * bone->Parent()->ToWorldMatrix();
        m_BonesAtRest[bone->Name()] = glm::mat3(fromAbove) * m_BonesAtRest.at(bone->Parent()->Name());
    }
}

Ref<engine::Mesh> CPlayerChangeEquip::Fit(const SkinnedRenderer& part) const {
    if (!part.Mesh) return nullptr;
    std::vector<glm::mat4> bindPoses = part.Mesh->BindPoses;
    bool fits = true;
    for (size_t i = 0; i < std::min(part.Bones.size(), bindPoses.size()); ++i) {
        auto own = part.Bones[i] ? m_BonesAtRest.find(part.Bones[i]->Name()) : m_BonesAtRest.end();
        if (own == m_BonesAtRest.end()) continue;
        glm::mat3 change = own->second * glm::inverse(AxesOf(bindPoses[i]));
        // Units differ by a hundred or more. Any other difference is the figure's own size, and its clothes have that.
        const float size = glm::length(change[0]), tens = std::round(std::log10(size));
        change *= (std::abs(tens) < 2 ? 1 : std::pow(10.0f, tens)) / size;
        const glm::mat3 none = change - glm::mat3(1);
        const float difference = glm::dot(none[0], none[0]) + glm::dot(none[1], none[1]) + glm::dot(none[2], none[2]);
        if (difference < 1e-6f || !std::isfinite(difference)) continue;
        bindPoses[i] = glm::mat4(change) * bindPoses[i];
        fits = false;
    }
    if (fits) return part.Mesh;

    auto& copies = engine::Single<FittedMeshes>().Of[part.Mesh];
    for (const auto& copy : copies) {
        if (copy && copy->BindPoses == bindPoses) return copy;
    }
    Ref<engine::Mesh> copy = copies.emplace_back(new engine::Mesh(part.Mesh));
    copy->BindPoses = std::move(bindPoses);
    copy->Owner = part.Mesh->Owner;
    return copy;
}

void CPlayerChangeEquip::SetBoneObject() {
    m_DicAllBone.clear();
    for (const auto& bone : GlobalFun::ActiveTransforms(Host())) m_DicAllBone[bone->Name()] = bone;
}

void CPlayerChangeEquip::SetSkinnedMeshState(CCombineSkinnedMeshRender::EMeshState state) {
    if (m_CombineSkinnedMeshRender) m_CombineSkinnedMeshRender->SetSkinnedMeshState(state);
}

void CPlayerChangeEquip::DropMergedMeshes() {
    SetSkinnedMeshState(CCombineSkinnedMeshRender::EMeshState::TypeDelete);
}

void CPlayerChangeEquip::NoteOwnSkins() {
    for (const auto& child : Placement().Children()) {
        auto skin = child->Host().Get<SkinnedRenderer>();
        if (skin)
            m_OwnSkins.push_back(
                {skin, skin->Mesh, skin->SharedMaterials(), skin->Bones, skin->RootBone, skin->Quality});
    }
}

void CPlayerChangeEquip::BringOwnSkinsBack() {
    if (m_DicTypeModel.empty()) return;
    m_DicTypeModel.clear();
    DropMergedMeshes();
    for (const auto& child : Placement().Children()) {
        auto skin = child->Host().Get<SkinnedRenderer>();
        if (!skin) continue;
        // Hits and merging have made copies of the materials.
        for (const auto& material : skin->SharedMaterials()) {
            if (material && material->Owner == skin) engine::Destroy(material);
        }
        EmptySkin(*skin);
        // A colour that is still loading is for the last owner's hair.
        m_WantedMaterials[skin].clear();
    }
    for (const OwnSkin& own : m_OwnSkins) {
        if (!own.Renderer) continue;
        own.Renderer->SetMaterials(own.Materials);
        own.Renderer->Mesh = own.Mesh;
        own.Renderer->Bones = own.Bones;
        own.Renderer->RootBone = own.RootBone;
        own.Renderer->Quality = own.Quality;
    }
    if (m_MotionMng) m_MotionMng->InitSkinnedMeshRenderData();
}

void CPlayerChangeEquip::CombineMesh() {
    m_AwaitsMerge = true;
    if (Host().ActiveInTree()) StartRoutine(UpdateSkinMeshRender());
}

engine::Routine CPlayerChangeEquip::UpdateSkinMeshRender() {
    const Ref<SceneObject> model = &Host();
    Logger::Log(engine::Format("UpdateSkinMeshRender::start:::gameObject:::{0}::::LoadChangingCount::::{1}", model,
                               ChangingCount));
    for (int frames = 0; frames < WaitFrameNum && ChangingCount > 0; ++frames) {
        Logger::Log(engine::Format("UpdateSkinMeshRender::end::::::gameObject:::{0}::::LoadChangingCount::::{1}", model,
                                   ChangingCount));
        co_await engine::EndOfFrame();
    }
    if (ChangingCount > 0) {
        Logger::LogError(
            engine::Format("ERROR:::::UpdateSkinMeshRender::end:::gameObject:::{0}::::::LoadChangingCount::::{1}",
                           model, ChangingCount));
        ChangingCount = 0;
    }
    MergeParts();
}

void CPlayerChangeEquip::MergeParts() {
    m_AwaitsMerge = false;
    if (!m_AgentPlayer || !m_CombineSkinnedMeshRender) return;
    // The merged mesh would keep the light of a hit for good.
    m_AgentPlayer->EndFlashes();
    CCombineSkinnedMeshRender::Renderers parts;
    for (const auto& child : Placement().Children()) {
        auto renderer = child->Host().Get<SkinnedRenderer>();
        if (!renderer || !renderer->Mesh || !renderer->OwnMaterial() || !child->Host().Active()) continue;
        parts.push_back(renderer);
        // Wings may have bones of the same names.
        for (const auto& bone : renderer->Bones) {
            if (bone && m_DicAllBone.contains(bone->Name())) m_DicAllBone[bone->Name()] = bone;
        }
    }
    if (!parts.empty())
        m_CombineSkinnedMeshRender->SetCombineObject(parts, &Host(), m_DicAllBone, m_AgentPlayer->SelfMainPlayer, true);
}
