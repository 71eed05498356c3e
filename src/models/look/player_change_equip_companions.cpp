// The companions of a character, which are models of their own: wings, a mount, the prop of a flight.
#include "actors/agent.h"
#include "behaviour/planner/world_state.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "engine/particles/particle_system.h"
#include "models/global_fun.h"
#include "models/look/equip_effect_manager.h"
#include "models/look/player_change_equip.h"
#include "models/player_pool.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "models/wing_alpha_effect.h"
#include "scene/flights/spline_controller.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;

namespace {

// Takes the wings off their bone. Effects stay there: they belong to the particle manager.
void ClearWingBone(engine::Transform& bone) {
    for (const auto& child : bone.Children()) {
        SceneObject& object = child->Host();
        auto wing = object.Get<CPlayerWing>();
        if (!wing && object.Get<engine::ParticleSystem>()) continue;
        if (wing) wing->ForgetOwner();
        // Wings that came with a copied model last until the end of the frame, and their bones must not be found.
        object.SetActive(false);
        ReleasePlayerInstance(&object);
    }
}

}  // namespace

void CPlayerChangeEquip::ReleaseWing(const Ref<CPlayerWing>& wing) {
    if (!wing) return;
    // The glow sits on the wings' own bones, and would go to the next character that wears them.
    auto scene = engine::App::Get().Quitting() ? nullptr : Ioo::SceneManager();
    if (scene) scene->EquipEffectMng->CancelEffect(&Host(), EquipType::ET_Wing);
    wing->ForgetOwner();
    ReleasePlayerInstance(&wing->Host());
}

void CPlayerChangeEquip::ReleaseRide() {
    Ref<CPlayerRide> ride = std::exchange(m_ActorsRide, nullptr);
    if (!ride) return;
    if (m_AgentPlayer && m_AgentPlayer->PlayerRide == ride) m_AgentPlayer->PlayerRide = nullptr;
    ReleasePlayerInstance(&ride->Host());
}

void CPlayerChangeEquip::ReleaseCompanions() {
    Cancel(EChangeType::TypeWing);
    Cancel(EChangeType::TypeRide);
    RemoveFlyItem();
    ReleaseWing(std::exchange(m_ScenePlayerWing, nullptr));
    Ref<CPlayerWing> wing = std::exchange(m_ActorsWing, nullptr);
    if (m_AgentPlayer && m_AgentPlayer->PlayerWingOpen == wing) m_AgentPlayer->PlayerWingOpen = nullptr;
    ReleaseWing(wing);
    ReleaseRide();
}

void CPlayerChangeEquip::CreatWing(const Part& part) {
    m_ShowsPanelsWing = true;
    Load(part, &CPlayerChangeEquip::OnCreatWing);
}

void CPlayerChangeEquip::OnCreatWing(const Ref<SceneObject>& obj, const Part& part) {
    if (!obj) return Logger::Log("创建失败！");
    auto bone = GlobalFun::GetBoneTransformBySingPlace(&Host(), ENUM_SING_PLACE::SING_PLACE_Wing_BIND);
    if (!bone) return ReleasePlayerInstance(obj);
    ClearWingBone(*bone);
    obj->SetLayerOfAll(bone->Host().Layer());
    GlobalFun::HangUpright(bone, &obj->Placement());
    GlobalFun::ForgetBones(&Host());
    if (auto wing = obj->Get<CPlayerWing>()) wing->ModelResInfo = part->ModelResource;
    if (auto fading = obj->Get<CWingAlphaEffect>()) {
        fading->showInScene = bool(m_AgentPlayer);
        fading->isSelfWing = m_AgentPlayer && m_AgentPlayer->SelfMainPlayer;
    }
    if (m_AgentPlayer)
        BindActorsWing(*obj);
    else
        BindPanelsWing(*obj);
    SetBoneObject();
    // The glow sits on the wings' own bones, which are new.
    Ioo::SceneManager()->EquipEffectMng->RestartEffect(&Host(), EquipType::ET_Wing);
}

void CPlayerChangeEquip::BindActorsWing(SceneObject& obj) {
    m_AgentPlayer->PlayerWingOpen = m_ActorsWing = obj.Get<CPlayerWing>();
    if (m_ActorsWing) m_ActorsWing->Init(m_AgentPlayer);
    m_AgentPlayer->InitializeWing();
    if (ActorsRole()) SetScenePlayerFashionWing(IsWingWanted());
}

void CPlayerChangeEquip::BindPanelsWing(SceneObject& obj) {
    m_ScenePlayerWing = obj.Get<CPlayerWing>();
    SetLayer(&obj, UI3DLayer);
    ShowPanelsWing(m_ShowsPanelsWing);
}

void CPlayerChangeEquip::DestroyUI3DWing() {
    if (m_AgentPlayer) return;
    Cancel(EChangeType::TypeWing);
    ReleaseWing(std::exchange(m_ScenePlayerWing, nullptr));
}

bool CPlayerChangeEquip::IsWingWanted() const {
    auto role = ActorsRole();
    // Wings that are lent for a flight line arrive when the flight has begun.
    auto line = Host().Get<SplineController>();
    bool fliesLine = line && line->m_FlyType == FlyType::FT_Wing && m_AgentPlayer->WorldState->GetBool(PropKey::Fly);
    return role->FashionWingId != 0 || !role->IsFlyMove() || fliesLine;
}

void CPlayerChangeEquip::SetWingState(EChangeType changeType) {
    if (changeType != EChangeType::TypeWing || !ActorsRole() || !m_AgentPlayer->PlayerWingOpen) return;
    SetScenePlayerFashionWing(IsWingWanted());
    m_AgentPlayer->PlayerWingOpen->Init(m_AgentPlayer);
}

void CPlayerChangeEquip::ShowPanelsWing(bool isShow) {
    m_ShowsPanelsWing = isShow;
    if (m_ScenePlayerWing) m_ScenePlayerWing->InitWingState(isShow);
}

void CPlayerChangeEquip::SetUIFashionWing(bool isShow) {
    auto role = MainPlayersRole();
    isShow = isShow || (role && role->FashionWingId != 0);
    if (!m_AgentPlayer) return ShowPanelsWing(isShow);
    if (auto wing = m_AgentPlayer->PlayerWingOpen) wing->InitWingState(isShow);
}

void CPlayerChangeEquip::SetScenePlayerFashionWing(bool isShow) {
    auto role = ActorsRole();
    if (!role) return ShowPanelsWing(isShow);
    if (auto wing = m_AgentPlayer->PlayerWingOpen) wing->InitWingState(isShow || role->FashionWingId != 0);
}

void CPlayerChangeEquip::CreateRide(const Part& part) {
    if (m_AgentPlayer && m_AgentPlayer->SelfMainPlayer) Load(part, &CPlayerChangeEquip::OnCreatRide);
}

// The instance that arrives here stays hidden under the model. The player sits on another one.
void CPlayerChangeEquip::OnCreatRide(const Ref<SceneObject>& obj, const Part& part) {
    if (!obj) return Logger::LogError("OnCreatRide:::::创建失败！");
    auto saddle = GlobalFun::GetBoneTransformBySingPlace(obj, ENUM_SING_PLACE::SING_PLACE_RIDE);
    if (!saddle || !m_AgentPlayer) return ReleasePlayerInstance(obj);
    obj->SetActive(false);
    engine::Transform& placement = obj->Placement();
    engine::Vector3 offset = saddle->Position() - placement.Position();
    placement.SetParent(&Placement());
    placement.SetLocalPosition(-offset);
    placement.SetLocalRotation({});
    ReleaseRide();
    m_AgentPlayer->PlayerRide = m_ActorsRide = obj->GetOrAdd<CPlayerRide>();
    m_ActorsRide->ModelResInfo = part->ModelResource;
    m_ActorsRide->Init(m_AgentPlayer);
    m_ActorsRide->SetEnabled(false);
}

void CPlayerChangeEquip::AddFlyItem(int modelId) {
    ModelRow row = Row<CModelResInfo>(modelId);
    if (!row) return;
    RemoveFlyItem();
    BuildPlayerInstance(row->ResourceName, [this, mine = m_FlyItemRequest.Begin()](const Ref<SceneObject>& obj) {
        if (mine)
            OnFlyItem(obj);
        else
            ReleasePlayerInstance(obj);
    });
}

void CPlayerChangeEquip::OnFlyItem(const Ref<SceneObject>& obj) {
    if (!obj) return Logger::LogError("OnFlyItem:::::创建失败！");
    auto root = GlobalFun::GetBoneTransformBySingPlace(&Host(), ENUM_SING_PLACE::SING_PLACE_ROOT);
    if (!root) return ReleasePlayerInstance(obj);
    m_FlyItem = obj;
    GlobalFun::HangUpright(root, &obj->Placement());
}

void CPlayerChangeEquip::RemoveFlyItem() {
    m_FlyItemRequest.End();
    ReleasePlayerInstance(std::exchange(m_FlyItem, nullptr));
}
