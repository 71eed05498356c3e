// What missions put over a monster's head: an NPC's markers, and the exclamation mark on what is to be killed or
// gathered.
#include "actors/agent_monster.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "engine/rendering/renderer.h"
#include "models/global_fun.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "tables/records/table_define.h"
#include "world/creation/new_spawn_pool.h"
#include "world/creation/pool_manage.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;

namespace {

using TipState = ENUM_MISSION_NPC_STATE;

// The kinds of missions that mark their targets.
constexpr int KillMission = mission::Kind::E_MSSN_TYPE_BASE_KILL_MONSTER,
              GatherMission = mission::Kind::E_MSSN_TYPE_BASE_COLLECTION;

bool OffersMission(TipState state) {
    return state == TipState::ENUM_MISSION_NPC_STATE_CAN_ACCEPT_LESS_N_LEVEL ||
           state == TipState::ENUM_MISSION_NPC_STATE_CAN_ACCEPT;
}

bool AwaitsMission(TipState state) {
    return state == TipState::ENUM_MISSION_NPC_STATE_GOING || state == TipState::ENUM_MISSION_NPC_STATE_COMPLETE;
}

// Null where the constant or its model is missing.
std::shared_ptr<CModelResInfo> MarkerModel(int constant) {
    auto row = Row<CTableDefine>(constant);
    return row ? Row<CModelResInfo>(row->GetIntContent()) : nullptr;
}

// The finish marker looks one way while the mission runs, and another once it can be handed in.
void TintMarker(const Ref<SceneObject>& marker, const CModelResInfo& model, bool isGoing) {
    auto part = marker ? marker->Find(model.PathOriginalRes) : nullptr;
    auto renderer = part ? part->Get<engine::MeshRenderer>() : nullptr;
    if (renderer && renderer->SharedMaterial()) renderer->OwnMaterial()->SetFloat("_UseNormal", isGoing ? 1 : 0);
}

}  // namespace

void AgentMonster::InitMissionInfo() {
    // Markers may be left from another NPC with this model.
    ShowMarkers(false, false);
    if (!MonsterAttribute) return;
    if (IsNpc()) {
        MonsterAttribute->MissionState = SceneMng->UserInfo()->MissionManager->AnalyzeNpcTipState(ExcelId);
        SetMissionStateModel();
    } else if (IsMonster() || IsItemBox()) {
        InitExclamation();
    }
}

void AgentMonster::ShowMarkers(bool accept, bool finish) {
    SetObjectState(m_ObjectAccept, accept);
    SetObjectState(m_ObjectFinish, finish);
}

void AgentMonster::SetMissionStateModel() {
    if (!MonsterAttribute) return;
    TipState state = MonsterAttribute->MissionState;
    if (OffersMission(state))
        CreateTaskIcon(CTableDefine::TypeMissionModelIDAccept, &AgentMonster::m_ObjectAccept);
    else if (AwaitsMission(state))
        CreateTaskIcon(CTableDefine::TypeMissionModelIDFinish, &AgentMonster::m_ObjectFinish);
    else if (state == TipState::ENUM_MISSION_NPC_STATE_INVALID || state == TipState::ENUM_MISSION_NPC_STATE_OVER)
        ShowMarkers(false, false);
}

void AgentMonster::CreateTaskIcon(int constant, MarkerSlot slot) {
    auto model = MarkerModel(constant);
    if (!model) return;
    MonsterAttribute->ModelId = model->ModelID;
    if (this->*slot) return SetMissionIconState(model->ModelID);
    MonsterAttribute->TaskIconOffy = model->HudOffy;
    BuildMarker(*model, "创建OnCreatObj失败！！！！", [this, slot, model](const Ref<SceneObject>& marker) {
        if (this->*slot) {
            engine::DestroyNow(marker);
        } else {
            HangMarker(*marker, MonsterAttribute->HudOffy + model->HudOffy);
            this->*slot = marker;
        }
        SetMissionIconState(MonsterAttribute->ModelId);
    });
}

void AgentMonster::BuildMarker(const CModelResInfo& model, const char* failure, const MarkerHandler& use) {
    auto arrived = [self = Ref<AgentMonster>(this), life = std::weak_ptr(MonsterAttribute),
                    pool = Ref<CNewSpawnPool>(PoolMng->Npc.get()), failure,
                    use](const Ref<engine::Object>& created, const engine::Value&) {
        auto marker = engine::As<SceneObject>(created);
        if (!marker) return Logger::Log(failure);
        bool isWanted = self && self->Running() && self->MonsterAttribute == life.lock();
        if (isWanted && self->IsHidden()) marker->SetLayerOfAll(self->Host().Layer());
        if (isWanted) return use(marker);
        if (pool) pool->ReleaseObj(marker);
    };
    PoolMng->Npc->BuildObj(model.ResourceName, arrived, nullptr);
}

void AgentMonster::HangMarker(SceneObject& marker, float height) {
    auto feet = GlobalFun::GetBoneTransformBySingPlace(&Host(), ENUM_SING_PLACE::SING_PLACE_FootSteps_New);
    auto bone = feet ? feet : GlobalFun::GetBoneTransformBySingPlace(&Host(), ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER);
    if (!bone) return;
    engine::Transform& placement = marker.Placement();
    GlobalFun::CombinObj(bone, &placement);
    // The second bone has z upwards.
    placement.SetLocalEulerAngles(feet ? Vector3::Zero : Vector3(90, 0, 0));
    placement.SetLocalPosition(feet ? Vector3(0, height, 0) : Vector3(0, 0, height));
}

void AgentMonster::SetMissionIconState(int modelId) {
    auto model = MonsterAttribute ? Row<CModelResInfo>(modelId) : nullptr;
    if (!model) return;
    MonsterAttribute->TaskIconOffy = model->HudOffy;
    TipState state = MonsterAttribute->MissionState;
    if (state < TipState::ENUM_MISSION_NPC_STATE_INVALID || state > TipState::ENUM_MISSION_NPC_STATE_COMPLETE) return;
    ShowMarkers(OffersMission(state), AwaitsMission(state));
    if (AwaitsMission(state)) TintMarker(m_ObjectFinish, *model, state == TipState::ENUM_MISSION_NPC_STATE_GOING);
}

void AgentMonster::InitExclamation() {
    const auto& missions = SceneMng->UserInfo()->MissionManager;
    bool isToKill = missions->CurTaskMonsterDic->Contains(ExcelId);
    DealExclamation(isToKill || missions->CanCollectDic->Contains(ExcelId), isToKill ? KillMission : GatherMission);
}

// The mark goes with the life, though the mission may want more of the kind.
void AgentMonster::SetRoleDeath(int iDamageID) {
    Agent::SetRoleDeath(iDamageID);
    DealExclamation(false, KillMission);
}

void AgentMonster::DealExclamation(bool isShow, int missionType) {
    isShow = isShow && (missionType != KillMission || IsAlive());
    m_TaskExclamationState = isShow;
    if (m_TaskExclamation)
        m_TaskExclamation->SetActive(isShow);
    else if (isShow)
        CreateExclamation(missionType);
}

void AgentMonster::CreateExclamation(int missionType) {
    auto own = MonsterAttribute ? MonsterAttribute->ModelResInfo : nullptr;
    if (!own || !own->IsShowTaskExclamation || (missionType != KillMission && missionType != GatherMission)) return;
    auto model = MarkerModel(missionType == KillMission ? CTableDefine::TypeMissionModelIDMonsterExclamation
                                                        : CTableDefine::TypeMissionMdelIDCollectExclamation);
    if (!model) return;
    BuildMarker(*model, "创建头顶叹号失败！！！！",
                [this, model](const Ref<SceneObject>& mark) { OnCreateExclamationFinish(mark, model->HudOffy); });
}

void AgentMonster::OnCreateExclamationFinish(const Ref<SceneObject>& mark, float height) {
    if (m_TaskExclamation) return engine::DestroyNow(mark);
    engine::Transform& placement = mark->Placement();
    placement.SetParent(Transform, engine::Attaching::Reset);
    // The mark keeps its size on a scaled monster.
    Vector3 scale = Transform->LocalScale();
    if (scale.x != 0 && scale.y != 0 && scale.z != 0) placement.SetLocalScale({1 / scale.x, 1 / scale.y, 1 / scale.z});
    placement.SetLocalPosition({0, height + MonsterAttribute->HudOffy, 0});
    m_TaskExclamation = mark;
    mark->SetActive(m_TaskExclamationState);
}
