// Which parts a character wears.
#include "models/look/player_change_equip.h"

#include <algorithm>

#include "actors/agent_player.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/assets/instantiate.h"
#include "engine/physics/collider.h"
#include "engine/rendering/renderer.h"
#include "features/individuation_manager.h"
#include "models/animation/animator_manage.h"
#include "models/player_pool.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "world/agent_manager.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;

namespace {

// Bounds of the seconds until a merge, which are drawn by chance: not all players are to be merged in one frame.
constexpr float EarliestMerge = 1, LatestMerge = 5;

// The model that the player has in a slot under its fashion.
int OwnPart(const RoleAttribute& role, int type, int otherwise) {
    switch (type) {
        case FT_Hair:
            return Ioo::SceneManager()->IndividuationMng->GetHairResID(role.ProID, role.HairID);
        case FT_Face:
            return Ioo::SceneManager()->IndividuationMng->GetHeadResID(role.ProID, role.FaceID);
        case FT_Clothes:
            return role.BodyModelID;
        case FT_Wing:
            return role.WingModelID;
        case FT_Weapon:
            return role.WeaponModelID;
        default:
            return otherwise;
    }
}

// Answers whether a fashion item covers the slot.
bool RecordEquipment(RoleAttribute& role, EquipType equipType, int modelId) {
    switch (equipType) {
        case EquipType::ET_Cuirass:
            role.BodyModelID = modelId;
            return role.FashionClothesId != 0;
        case EquipType::ET_Helmet:
            role.HeadModelID = modelId;
            return role.FashionHairId != 0;
        case EquipType::ET_Arm:
            role.WeaponModelID = modelId;
            return role.FashionWeaponId != 0;
        case EquipType::ET_Wing:
            // The figure that returns from a transformation wears the wings of this record.
            role.WingModelID = modelId;
            return false;
        default:
            return false;
    }
}

}  // namespace

void CPlayerChangeEquip::Awake() {
    if (auto scene = Ioo::SceneManager())
        m_CombineSkinnedMeshRender = std::make_unique<CCombineSkinnedMeshRender>(scene->GetMapManager());
    SetBoneObject();
    NoteBonesAtRest();
}

void CPlayerChangeEquip::OnEnable() {
    if (m_AwaitsMerge) CombineMesh();
}

void CPlayerChangeEquip::OnDestroy() {
    m_OwnSkins.clear();
    OnActorReleased();
}

Ref<SceneObject> CPlayerChangeEquip::CopyFigure(const Agent& actor, const Ref<engine::Transform>& parent) {
    using enum CCombineSkinnedMeshRender::EMeshState;
    auto clothes = actor.PlayerChangerEquip;
    if (clothes) clothes->SetSkinnedMeshState(TypeRecover);
    auto copy = engine::CopyModel(&actor.Host(), parent);
    if (clothes) clothes->SetSkinnedMeshState(TypeCombine);
    if (!copy) return nullptr;
    // The copy's collider counts as part of the look, but a copy must not collide.
    engine::DestroyNow(copy->Get<engine::CharacterController>());
    if (clothes) clothes->HandOverLoads(*copy);
    return copy;
}

void CPlayerChangeEquip::HandOverLoads(SceneObject& copy) const {
    if (ChangingCount == 0) return;
    // The copy asks for the parts in their old order. Its wings are not handed over.
    std::map<uint64_t, int> worn;
    for (const auto& [type, part] : m_DicTypeModel) {
        if (type != EChangeType::TypeWing && type != EChangeType::TypeRide)
            worn[part->Number] = part->ModelResource->ModelID;
    }
    auto clothes = copy.GetOrAdd<CPlayerChangeEquip>();
    for (const auto& [number, model] : worn) clothes->SetChangeEquip(model);
}

void CPlayerChangeEquip::SetPlayerInfo(const Ref<Agent>& info) {
    m_AgentPlayer = info;
    if (info) m_MotionMng = info->AnimManager->MotionManager;
    if (info && !info->BaseAttribute()->IsPlayer && m_OwnSkins.empty()) NoteOwnSkins();
}

void CPlayerChangeEquip::OnActorReleased() {
    CancelCalls("CombineMesh");
    m_AwaitsMerge = false;
    // A player's grafted meshes stay, and with them the record of what is worn.
    for (const Part& part : m_Loads) part->Cancelled = true;
    std::erase_if(m_DicTypeModel, [](const auto& entry) { return entry.second->Cancelled; });
    for (const auto& [type, part] : m_DicTypeModel) ReleasePlayerInstance(std::exchange(part->ObjectCurrent, nullptr));
    ReleaseCompanions();
    if (!m_OwnSkins.empty()) BringOwnSkinsBack();
}

CPlayerChangeEquip::Part CPlayerChangeEquip::Worn(EChangeType type) const {
    auto found = m_DicTypeModel.find(type);
    return found == m_DicTypeModel.end() ? nullptr : found->second;
}

void CPlayerChangeEquip::Forget(EChangeType type) {
    Part part = Worn(type);
    if (!part) return;
    m_DicTypeModel.erase(type);
    ReleasePlayerInstance(std::exchange(part->ObjectCurrent, nullptr));
}

void CPlayerChangeEquip::Cancel(EChangeType type) {
    if (Part part = Worn(type)) part->Cancelled = true;
    Forget(type);
}

void CPlayerChangeEquip::SetChangeEquip(int ModelID) {
    // What is taken off has no model.
    ModelRow row = ModelID > 0 ? Row<CModelResInfo>(ModelID) : nullptr;
    if (!row) return;
    EChangeType type = row->GetChangeType();
    if (Part worn = Worn(type); worn && worn->ModelResource->ModelID == ModelID) return SetWingState(type);
    Cancel(type);
    Part part = m_DicTypeModel[type] =
        std::make_shared<CDynamicModelResource>(CDynamicModelResource{row, ++m_Requests});

    // A helmet takes the place of head and hair, and the other way round.
    if (type == EChangeType::TypeHead || type == EChangeType::TypeHair) Forget(EChangeType::TypeHelmet);
    if (type == EChangeType::TypeHelmet) Forget(EChangeType::TypeHead);
    // Helmet and head both come with a material of their own.
    if (type == EChangeType::TypeHelmet || type == EChangeType::TypeHead) Forget(EChangeType::TypeHair);

    switch (type) {
        case EChangeType::TypeWing:
            return CreatWing(part);
        case EChangeType::TypeRide:
            return CreateRide(part);
        case EChangeType::TypeHair:
            return SetMaterial(row);
        case EChangeType::TypeHead:
        case EChangeType::TypeClothes:
        case EChangeType::TypeWeapon:
        case EChangeType::TypeFace:
        case EChangeType::TypeHelmet:
            return Load(part, &CPlayerChangeEquip::OnCreateEquip);
        default:
            return;
    }
}

void CPlayerChangeEquip::SetChangeEquip(int ModelID, bool bState, float iTime) {
    SetChangeEquip(ModelID);
    if (!bState) return;
    RestartCall("CombineMesh", iTime);
}

void CPlayerChangeEquip::Load(const Part& part, Arrival arrival) {
    ++ChangingCount;
    m_Loads.push_back(part);
    BuildPlayerInstance(part->ModelResource->ResourceName,
                        [self = Ref<CPlayerChangeEquip>(this), part, arrival](const Ref<SceneObject>& obj) {
                            if (!self) {
                                Logger::LogStep("GameObject execute OnDestroy");
                                return ReleasePlayerInstance(obj);
                            }
                            // The count is 0 already when the wait for this load has been given up.
                            self->ChangingCount = std::max(self->ChangingCount - 1, 0);
                            std::erase(self->m_Loads, part);
                            if (part->Cancelled) return ReleasePlayerInstance(obj);
                            EChangeType type = part->ModelResource->GetChangeType();
                            if (!obj && self->Worn(type) == part) self->Forget(type);
                            ((*self).*arrival)(obj, part);
                        });
}

void CPlayerChangeEquip::SetMaterial(const ModelRow& modelRes) {
    for (const auto& object : FindPart(&Host(), modelRes->ResourceName, true)) {
        auto renderer = object->Get<engine::SkinnedRenderer>();
        if (!renderer->Mesh) continue;
        DropMergedMeshes();
        m_WantedMaterials[renderer] = modelRes->PathChangeRes;
        Ioo::SceneManager()->AgentManager->SetMaterial(modelRes, renderer, this);
    }
}

bool CPlayerChangeEquip::IsMaterialOutdated(const Ref<engine::SkinnedRenderer>& part, const std::string& path) const {
    auto wanted = m_WantedMaterials.find(part);
    return wanted != m_WantedMaterials.end() && wanted->second != path;
}

std::shared_ptr<RoleAttribute> CPlayerChangeEquip::ActorsRole() const {
    auto player = engine::As<AgentPlayer>(m_AgentPlayer);
    return player ? player->RoleAttribute : nullptr;
}

std::shared_ptr<RoleAttribute> CPlayerChangeEquip::MainPlayersRole() {
    auto user = Ioo::User();
    return user ? user->RoleAttribute : nullptr;
}

void CPlayerChangeEquip::SetEquipOrFashion(EquipType equipType, int modelId, bool bState) {
    ChangeEquipment(MainPlayersRole().get(), equipType, modelId, bState);
}

void CPlayerChangeEquip::SetScenePlayerEquipOrFashion(EquipType equipType, int modelId, bool bState) {
    ChangeEquipment(ActorsRole().get(), equipType, modelId, bState);
}

void CPlayerChangeEquip::ChangeEquipment(RoleAttribute* role, EquipType equipType, int modelId, bool bState) {
    bool isOtherShape = role && m_AgentPlayer && m_AgentPlayer->IsOtherShape;
    if (bState && !isOtherShape) SetSkinnedMeshState(CCombineSkinnedMeshRender::EMeshState::TypeRecover);
    bool isHelmetOff = role && equipType == EquipType::ET_Helmet && modelId < 1;
    bool isCovered = role && (modelId > 0 || isHelmetOff) && RecordEquipment(*role, equipType, std::max(modelId, 0));
    if (isCovered || isOtherShape) return;
    if (isHelmetOff) role->SetHair(*this);
    SetChangeEquip(modelId, bState, engine::App::Get().Random.Range(EarliestMerge, LatestMerge));
}

void CPlayerChangeEquip::SetScenePlayerFashion(int type, int modelId, bool bState, float iTime) {
    auto role = modelId < 1 ? ActorsRole() : nullptr;
    SetChangeEquip(role ? OwnPart(*role, type, modelId) : modelId, bState, iTime);
}

void CPlayerChangeEquip::SetFashion(const RoleAttribute& role, int type, int modelId) {
    SetChangeEquip(modelId < 1 ? OwnPart(role, type, modelId) : modelId);
}

void CPlayerChangeEquip::SetUIFashion(int type, int modelId, bool isPlayer) {
    auto role = modelId < 1 && isPlayer ? MainPlayersRole() : nullptr;
    SetChangeEquip(role ? OwnPart(*role, type, modelId) : modelId);
    if (type == FT_Wing) SetUIFashionWing(!role);
}
