/*
 * Finds the actors and timeline containers that stand in for the player in a clip, hangs wings on
 * the player's figure, and looks up effects by name. On waking, the clip's children are matched
 * with the actors by container name, and the later lookups work on those lists. A wing's model
 * arrives through a callback, so the component and the bone are checked again before it is hung.
 */
#include "story/films/plot_roles.h"

#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "models/global_fun.h"
#include "models/player_pool.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "world/creation/pool_manage.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::TimelineContainer;

constexpr int MostProfessionsInAClip = 8;

void CPlotRoleManager::Awake() {
    GetTimelineContainers();
    GetSameTimelineContainers();
}

std::string CPlotRoleManager::GetRoleModelName(int index) const {
    auto actor = index >= 0 && index < std::ssize(m_AllRoleGos) ? m_AllRoleGos[size_t(index)] : nullptr;
    return actor ? TimelineContainer::NameFor(*actor) : "";
}

void CPlotRoleManager::GetTimelineContainers() {
    // The list follows the order of the children, not of the professions, so later lookups compare
    // names instead of using proId as an index.
    for (const auto& child : Placement().Children()) {
        for (int index = 0; index < MostProfessionsInAClip; ++index) {
            if (child->Name() == GetRoleModelName(index)) m_TimelineContainers.push_back(&child->Host());
        }
    }
}

void CPlotRoleManager::GetSameTimelineContainers() {
    for (const auto& child : Placement().Children()) {
        for (const auto& actor : m_SameRoles) {
            if (actor && child->Name() == TimelineContainer::NameFor(*actor))
                m_SameTimelineContainers.push_back(&child->Host());
        }
    }
}

std::vector<Ref<TimelineContainer>> CPlotRoleManager::GetPlotRoleTimelineContainers() const {
    std::vector<Container> containers;
    for (const auto& object : m_SameTimelineContainers) {
        if (auto container = object ? object->Get<TimelineContainer>() : nullptr) containers.push_back(container);
    }
    return containers;
}

Ref<TimelineContainer> CPlotRoleManager::GetPlotRoleTimelineContainer(int proId) {
    // proId counts from 1 and the list of actors from 0, so profession 3 looks for
    // GetRoleModelName(2).
    SetPlotRole(proId);
    for (const auto& object : m_TimelineContainers) {
        if (object && object->Name == GetRoleModelName(proId - 1)) return object->Get<TimelineContainer>();
    }
    return nullptr;
}

void CPlotRoleManager::SetPlotRole(int proId) {
    // A list shorter than proId is left as it is. With three actors and proId 2 the counter runs
    // 1, 2, 3, and only the second actor is switched on.
    if (std::ssize(m_AllRoleGos) >= proId) {
        int profession = 0;
        for (const auto& actor : m_AllRoleGos) SetObjectState(actor, ++profession == proId);
    }
    if (std::ssize(m_TimelineContainers) < proId) return;
    for (const auto& object : m_TimelineContainers) {
        if (object) object->SetActive(object->Name == GetRoleModelName(proId - 1));
    }
}

void CPlotRoleWing::SetWingModel(const Model& copy) {
    // Must be set before anything else here, because WingBone searches this figure, also when the
    // wings are only to be removed.
    m_PlayerGo = copy;
    if (!m_IsShow) return RemoveWing();
    // The wings of a fashion came with the copy.
    const RoleAttribute& role = *Ioo::User()->RoleAttribute;
    if (role.FashionWingId == 0) CreatWing(role.WingModelID);
}

Ref<engine::Transform> CPlotRoleWing::WingBone() const {
    if (!m_PlayerGo) return nullptr;
    return GlobalFun::GetBoneTransformBySingPlace(m_PlayerGo, ENUM_SING_PLACE::SING_PLACE_Wing_BIND);
}

void CPlotRoleWing::RemoveWing() {
    auto bone = WingBone();
    if (!bone) return;
    for (const auto& child : bone->Children()) engine::Destroy(&child->Host());
}

void CPlotRoleWing::CreatWing(int modelID) {
    auto row = Row<CModelResInfo>(modelID);
    if (!row) return;
    // The component may be gone by the time the model arrives. The Ref is null then, and the model
    // is released instead of being hung.
    BuildPlayerInstance(row->ResourceName, [self = Ref(this)](const Model& wing) {
        if (self)
            self->OnCreatWing(wing);
        else
            ReleasePlayerInstance(wing);
    });
}

void CPlotRoleWing::OnCreatWing(const Model& wing) {
    if (!wing) return Logger::Log("创建失败！");
    auto bone = WingBone();
    if (!bone) return ReleasePlayerInstance(wing);
    // Empties the bone first, so that a second wing replaces the one before it.
    RemoveWing();
    // The wing ends with the clip.
    Ioo::SceneManager()->PoolMng->Player->Disown(wing);
    GlobalFun::HangUpright(bone, &wing->Placement());
    // CSequenceManager changes the figure's layer after SetWingModel, so a wing that arrives later
    // has to take the layer from the figure.
    wing->SetLayerOfAll(m_PlayerGo->Layer());
}

void MovieEffectAction::Awake() {
    for (const auto& effect : m_AllEffects) {
        // The names are read once, on waking; an effect that is renamed later is still found by
        // its old name.
        if (effect) m_AllEffectDic.Set(effect->Name, effect);
    }
}

Ref<SceneObject> MovieEffectAction::GetGameObjectByName(const std::string& name) const {
    const auto* effect = m_AllEffectDic.TryGet(name);
    return effect ? *effect : nullptr;
}
