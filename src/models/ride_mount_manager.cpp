#include "models/ride_mount_manager.h"

#include "actors/agent_player.h"
#include "behaviour/planner/world_state.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "engine/base/ref.h"
#include "engine/navigation/navigation_agent.h"
#include "features/team_manager.h"
#include "models/animation/animator_manage.h"
#include "models/global_fun.h"
#include "models/player_pool.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "net/byte_buffer.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/mounts.h"
#include "tables/records/table_define.h"
#include "ui/hud/ui_hud.h"
#include "ui/widgets/tween_position_ex.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::NavigationAgent;
using engine::Ref;
using engine::SceneObject;

namespace {

constexpr float RidingHudOffset = -1;

// Null, and reported, when the table lacks the mount.
std::shared_ptr<CMounts> FindMountRow(int mountId) {
    auto row = Row<CMounts>(mountId);
    if (!row) Logger::LogError("当前坐骑表中不存在此坐骑ID的数据:::::" + std::to_string(mountId));
    return row;
}

// The barriers that are open or shut are the same on foot and in the saddle.
void HandOverAreas(const Ref<NavigationAgent>& from, const Ref<NavigationAgent>& to) {
    if (from && to) to->AreaMask = from->AreaMask;
}

}  // namespace

CRideMountManager::CRideMountManager(Agent& go) : m_agent(&go), m_sceneMng(Ioo::SceneManager()) {}

bool CRideMountManager::IsOnRide() const {
    return m_agent->BaseAttribute()->IsOnRide;
}

bool CRideMountManager::IsForbiddenHere() const {
    return m_sceneMng->MapInfo && m_sceneMng->MapInfo->IsForbidMount();
}

Ref<AgentPlayer> CRideMountManager::AsMainPlayer() const {
    return m_agent->SelfMainPlayer ? engine::As<AgentPlayer>(m_agent) : nullptr;
}

void CRideMountManager::InitMountState() {
    // A property that came during the start-up may have built the mount already.
    if (!IsOnRide() || MountObj || m_Request) return;
    if (!IsForbiddenHere()) return StateBornInitMount();
    Logger::LogError("服务器错误，当前人物在骑乘状态，但是地图不能上马");
    m_agent->BaseAttribute()->IsOnRide = false;
}

void CRideMountManager::StateBornInitMount() {
    auto attribute = m_agent->BaseAttribute();
    m_WantsToRide = true;
    if (attribute->MountID > 0) GetOnMount(true);
    if (!attribute->IsOnRide || !attribute->IsChangeModelState()) return;
    GetOffMount();
    Logger::LogError("出错，此人变身前没有下马");
}

void CRideMountManager::NUPLAgentRide(bool state) {
    if (state && !IsOnRide())
        GetOnMount(false);
    else if (!state && (IsOnRide() || m_WantsToRide))
        GetOffMount();
}

void CRideMountManager::StoCGetOnMount(const std::shared_ptr<ByteBuffer>& buffer) {
    int result = engine::Need(buffer).ReadInt();
    bool rides = buffer->ReadByte() == 1;
    if (result != 1) return Logger::LogError("服务器回复上坐骑失败:::错误号:::" + std::to_string(result));
    NUPLAgentRide(rides);
}

void CRideMountManager::SendGetOnMountMsg(bool isGetOn) {
    // The mount is on its way, or the player is dead.
    if (isGetOn && (m_Request || !m_agent->IsAlive())) return;
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(GMI_CTOS_LGS_RIDESTATE);
    message->WriteByte(isGetOn ? E_VEHICLE_RQSTYPE::E_VEHICLE_RQSTYPE_UP : E_VEHICLE_RQSTYPE::E_VEHICLE_RQSTYPE_DOWN);
    if (isGetOn)
        GetOnMount(false);
    else
        GetOffMount();
    Ioo::NetworkManager()->SendMessage(message);
}

void CRideMountManager::StateChangeGetOffMount() {
    if (!IsOnRide() && !m_Request) return;
    if (AsMainPlayer())
        SendGetOnMountMsg(false);
    else
        GetOffMount();
}

void CRideMountManager::GetOnMount(bool isInit) {
    if (m_Request) return Logger::LogError("正在创建坐骑，禁止再次创建坐骑，执行上马逻辑");
    if (MountObj) return;
    m_WantsToRide = true;
    m_isInit = isInit;
    if (m_agent->BaseAttribute()->MountID == 0) return;
    if (auto model = FindModel())
        RequestMount(model);
    else if (IsOnRide())
        EndRiding();
}

void CRideMountManager::ChangeMount() {
    if (!m_WantsToRide || m_agent->BaseAttribute()->MountID == 0) return;
    auto model = FindModel();
    if (!model) return;
    ReleaseMount();
    // The camera must leave the old mount before the new one is there.
    if (auto mainPlayer = AsMainPlayer()) mainPlayer->SetCameraController();
    RequestMount(model);
}

std::shared_ptr<CModelResInfo> CRideMountManager::FindModel() {
    auto row = FindMountRow(m_agent->BaseAttribute()->MountID);
    if (!row) return nullptr;
    CurrentMounts = row;
    auto model = Row<CModelResInfo>(row->GetFinalModelID(m_agent));
    if (!model) Logger::LogError("坐骑模型数据不存在:::::模型ID" + std::to_string(row->Modelres));
    return model;
}

void CRideMountManager::RequestMount(const std::shared_ptr<CModelResInfo>& model) {
    auto mine = m_Request.Begin();
    m_agent->AttributeEffect->BuffManager->HideBuffEffects();
    BuildPlayerInstance(model->ResourceName,
                        [self = Ref<CRideMountManager>(this), mine, model](const Ref<SceneObject>& obj) {
                            if (!self || !self->m_agent) {
                                Logger::LogStep("创建的坐骑失败，不存在此人物");
                            } else if (!self->IsOwnerThere()) {
                                Logger::LogStep("创建的坐骑失败，主人不存在");
                                if (mine) self->DestroyObj();
                            } else if (mine) {
                                return self->CreateFinish(obj, model);
                            }
                            ReleasePlayerInstance(obj);
                        });
}

void CRideMountManager::CancelRequest() {
    m_Request.End();
    m_WantsToRide = false;
}

bool CRideMountManager::IsOwnerThere() const {
    const auto& attribute = m_agent->m_baseAttribute;
    return !attribute || m_sceneMng->Objects.CreateSceneObjs->Contains(attribute->CRID);
}

void CRideMountManager::CreateFinish(const Ref<SceneObject>& obj, const std::shared_ptr<CModelResInfo>& model) {
    m_Request.End();
    if (!obj) Logger::LogError("创建" + m_agent->Name() + "的坐骑失败");
    if (obj && Seat(obj, model)) return BeginRiding();
    ReleasePlayerInstance(obj);
    StayOnFoot();
}

bool CRideMountManager::Seat(const Ref<SceneObject>& mount, const std::shared_ptr<CModelResInfo>& model) {
    engine::Transform &rider = m_agent->Placement(), &placement = mount->Placement();
    mount->Name = m_agent->Name() + "+" + model->ResourceName;
    placement.SetParent(
        m_sceneMng->GetCreateBrObjectManager()->GetBrObjTypeParent(m_agent->BaseAttribute()->BrObjType));
    placement.SetLocalPosition(m_agent->GroundUnder(rider.LocalPosition()));
    placement.SetLocalEulerAngles({0, rider.LocalEulerAngles().y, 0});
    mount->SetLayerOfAll(m_agent->Host().Layer());
    Logger::LogStep("设置坐骑层为玩家的layer" + mount->Name);
    auto saddle = GlobalFun::GetBoneTransformBySingPlace(mount, ENUM_SING_PLACE::SING_PLACE_QIXING_ROOT);
    if (!saddle) {
        Logger::LogError("坐骑绑点查找失败，资源名称为:::" + model->ResourceName);
        return false;
    }

    MountObj = mount;
    if (auto own = m_agent->Host().Get<NavigationAgent>()) own->SetEnabled(false);
    // A hit may have launched the rider, who would rise on above the saddle.
    if (auto launch = m_agent->Host().Get<CTweenPositionEx>()) launch->SetEnabled(false);
    GlobalFun::HangUpright(saddle, &rider);
    MountNavMeshAgent = mount->GetOrAdd<NavigationAgent>();
    HandOverAreas(m_agent->NavMeshAgent, MountNavMeshAgent);
    // Switched off and on, the agent takes its place on the ground anew.
    MountNavMeshAgent->SetEnabled(false);
    MountNavMeshAgent->SetEnabled(true);
    m_playerRide = mount->GetOrAdd<CPlayerRide>();
    m_playerRide->ModelResInfo = model;
    m_playerRide->Init(m_agent);
    m_agent->Transform = &placement;
    m_agent->NavMeshAgent = MountNavMeshAgent;
    return true;
}

void CRideMountManager::BeginRiding() {
    auto mainPlayer = AsMainPlayer();
    auto attribute = m_agent->BaseAttribute();
    attribute->IsOnRide = true;
    if (mainPlayer) m_sceneMng->UserInfo()->DelegateSetMainPanelRideState(true);
    PlaceHud(RidingHudOffset);
    m_agent->InitializeNavMeshData();
    if (!m_isInit) PlayEffect();
    // A rider that runs already would keep its clip, and this mount would never be told one.
    if (attribute->MotionType == MotionType::TypePeaceRideRun) attribute->MotionType = MotionType::None;
    RefreshClip();
    if (mainPlayer) {
        DealCallBackLoadState();
        mainPlayer->ResetSeekTarget();
        mainPlayer->FocusCamera();
    }
    m_agent->ResetSelectEffect();
}

void CRideMountManager::GetOffMount() {
    bool wasCreating = bool(m_Request), wasWanted = m_WantsToRide;
    CancelRequest();
    if (wasWanted && !IsOnRide() && !MountObj) return StayOnFoot();
    PlayEffect();
    if (!MountObj && !wasCreating) {
        if (m_agent->Host().Get<NavigationAgent>()) Logger::LogError("严重错误:::下马，找不到对应的坐骑obj1");
        if (AsMainPlayer()) Logger::LogError("严重错误:::下马，找不到对应的坐骑obj2");
    }
    ReleaseMount();
    EndRiding();
}

void CRideMountManager::StayOnFoot() {
    if (IsOnRide())
        EndRiding();
    else
        ShowBuffEffects();
}

void CRideMountManager::EndRiding() {
    m_agent->BaseAttribute()->IsOnRide = false;
    if (auto mainPlayer = AsMainPlayer()) {
        m_sceneMng->UserInfo()->DelegateSetMainPanelRideState(false);
        mainPlayer->FocusCamera();
    }
    m_agent->InitializeNavMeshData();
    PlaceHud(0);
    RefreshClip();
    m_agent->ResetSelectEffect();
    ShowBuffEffects();
}

void CRideMountManager::TakeOver(const CRideMountManager& last) {
    auto attribute = m_agent->BaseAttribute();
    // The new body gets its mount at the end of its start-up.
    if (last.m_WantsToRide && !attribute->IsChangeModelState()) attribute->IsOnRide = true;
}

void CRideMountManager::DestroyObj() {
    CancelRequest();
    ReleaseMount();
}

void CRideMountManager::ReleaseMount() {
    Ref<SceneObject> mount = std::exchange(MountObj, nullptr);
    MountNavMeshAgent = nullptr;
    if (auto ride = std::exchange(m_playerRide, nullptr)) ride->Agent = nullptr;
    Unseat(mount);
    ReleasePlayerInstance(mount);
}

void CRideMountManager::Unseat(const Ref<SceneObject>& mount) {
    engine::Transform& rider = m_agent->Placement();
    m_agent->Transform = &rider;
    auto own = m_agent->Host().Get<NavigationAgent>();
    HandOverAreas(std::exchange(m_agent->NavMeshAgent, own), own);
    // A rider that has gone back to its pool is off already.
    if (!mount || !rider.IsChildOf(&mount->Placement())) return;
    const engine::Transform& place = mount->Placement();
    rider.SetParent(place.Parent());
    rider.SetPosition(m_agent->GroundUnder(place.Position()));
    rider.SetEulerAngles({0, place.EulerAngles().y, 0});
    if (own) own->SetEnabled(true);
}

void CRideMountManager::PlaceHud(float offset) const {
    auto model = m_agent->BaseAttribute()->ModelResInfo;
    if (!m_agent->HUD) return Logger::LogError("严重错误:::这个人的hud不存在");
    if (!model) return Logger::LogError("严重错误:::这个人的模型信息不存在");
    m_agent->HUD->SetPosition(model->HudOffy + offset);
}

void CRideMountManager::RefreshClip() const {
    m_agent->AnimManager->AnimtorState();
}

void CRideMountManager::ShowBuffEffects() const {
    m_agent->AttributeEffect->BuffManager->ShowBuffEffects();
}

void CRideMountManager::PlayEffect() const {
    // Who can't be seen is not to be heard either.
    if (m_agent->IsHidden()) return;
    auto request = EffectOn(&m_agent->Placement(), Constant<int>(CTableDefine::TypeRideMountEffect),
                            ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER);
    if (!request) return;
    request->ParentObject = request->Ower;
    m_sceneMng->ParticleMng->BuildParticle(request);
}

void CRideMountManager::PlayAnimation(const std::string& animation) {
    if (m_playerRide) m_playerRide->PlayAnimation(animation);
}

bool CRideMountManager::DealCallBackLoadState() {
    if (!afterGetOnMountEvent) return false;
    if (std::exchange(m_callBackState, CallBackState::LOAD_ONE) != CallBackState::LOAD_ONE) return false;
    afterGetOnMountEvent();
    m_callBackState = CallBackState::MAX;
    afterGetOnMountEvent = nullptr;
    return true;
}

bool CRideMountManager::IsFreeToMount() const {
    auto attribute = m_agent->BaseAttribute();
    if (attribute->GetAttackState() || attribute->IsChangeModelState() || attribute->IsChangeModelIng) return false;
    if (m_agent->SkillMng->IsClickWing) return false;
    if (m_agent->PlayerWingOpen && !m_agent->PlayerWingOpen->IsMovement()) return false;
    return !m_agent->WorldState->GetBool(PropKey::Fly);
}

bool CRideMountManager::IsTravelling() const {
    const auto& user = m_sceneMng->UserInfo();
    return user->TeamManager->IsFollowing() || user->AutoSeekEffectIsOn() ||
           AskLua("EveryDayTaskManager.GetIsCamionFollow").ToBool();
}

bool CRideMountManager::CheckCanGetOnMount() {
    auto player = AsMainPlayer();
    if (!player || !IsFreeToMount() || !IsTravelling() || IsOnRide()) return false;
    if (!AskLua("SystemOpenMng.IsRideSystemUnlock").ToBool() || IsForbiddenHere()) return false;
    int mountId = m_sceneMng->UserInfo()->RoleAttribute->MountID;
    if (mountId != 0 && FindMountRow(mountId)) SendGetOnMountMsg(true);
    afterGetOnMountEvent = {player, [player] { player->ResetSeekTarget(); }};
    return true;
}
