// Bodies that are still to be written.
#include "actors/agent.h"
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "actors/camp_relation_manager.h"
#include "actors/dynamic_object.h"
#include "actors/scene_routes.h"
#include "actors/target_manager.h"

using engine::Ref;
using engine::Vector3;

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"
engine::Vector3 CDynamicObject::GetAgentPos(const engine::Vector3& pos, bool bIgnoreFlyLayer, bool& bSuccess) const {
    bSuccess = false;
    return pos;
}
void Agent::NPCSay(int textID, float stayduration) {}
void Agent::InitializeNavMeshAgent(bool bUpdatePosition) {}
void Agent::InitializeNavMeshData() {}
void Agent::SetMoveSpeed() {}
Vector3 Agent::GetAgentPos(const Vector3& pos) const {
    return pos;
}
Vector3 Agent::GetAgentPos(const Vector3& pos, bool bIgnoreFlyLayer) const {
    return pos;
}
void Agent::SetCurrentPosition() {}
std::vector<Vector3> Agent::GetMovePath(const Vector3& targetPos, const Ref<Agent>& target) {
    return {};
}
std::vector<Vector3> Agent::GetAutoMovePath() {
    return {};
}
bool Agent::SetMovePath(const Vector3& targetPos, const Ref<Agent>& target) {
    return {};
}
void Agent::SetStartMove() {}
void Agent::MoveFinish() {}
bool Agent::IsCanGoToTarget(const Vector3& targetPos) const {
    return {};
}
bool Agent::IsCanGoToTarget(const Vector3& targetPos, Vector3& lastCorner) const {
    return {};
}
void Agent::SetPosMove(const Vector3& targetPos, std::vector<Vector3>& path) const {}
bool Agent::SetMoveState(const Vector3& pos, std::vector<Vector3>& path) const {
    return {};
}
bool Agent::IsRotation(const Ref<Agent>& target) {
    return {};
}
void Agent::UpdateRotation() {}
float Agent::GetRotationTime(float angle) const {
    return {};
}
void Agent::SetRotationEngle(Vector3& start, Vector3& target) {}
void Agent::OnSetPlayerNavType(int monsterLayer, bool isOpen) {}
void Agent::OnSetPlayerNavMesh() {}
void Agent::OnSetMonsterLayer() {}
void Agent::OnAnimationEvent(const engine::Value& eventObject) {}
void Agent::OnAnimationExit(const std::string& animName) {}
bool Agent::OnPlayBornEffect(const std::string& animName) {
    return {};
}
void Agent::AddEffectByAnimation(const CAnimatorBaseEvent& animEvent, const std::string& animName) {}
void Agent::AddAudioAnimation(const CAnimatorBaseEvent& animEvent) {}
void Agent::DelEffectByAnimation(const std::string& animName) {}
void Agent::SetBuffEffect(const std::shared_ptr<CBaseBufferProperty>& buff, bool IsAdd) {}
void Agent::DelEffectByBuff(int nBuffId) {}
void Agent::ClearAirBulletEffect() {}
void Agent::DelAllBuffEffect() {}
bool Agent::OnAddAnimEffect(const engine::Value& param, uint32_t key, const Ref<engine::SceneObject>& effect) {
    return {};
}
bool Agent::OnAddBuffEffect(const engine::Value& param, uint32_t key, const Ref<engine::SceneObject>& effect) {
    return {};
}
bool Agent::OnAddAirBulletEffect(const engine::Value& param, uint32_t key, const Ref<engine::SceneObject>& effect) {
    return {};
}
void Agent::SetEquipEffect(int equipType, int lvl, int itemID) {}
void Agent::ObjectPlayEffectByID(int typeEffectID) {}
void Agent::OnAddChangeEffectCallBack() {}
void Agent::OnSetObjectSelectEffect(int effectTypeID) {}
void Agent::OnHideSelectEffect() {}
void Agent::ResetSelectEffect() {}
void Agent::OnPlayBoxEffect() {}
void Agent::PlayBoxOpenEffect() {}
void Agent::EffectComplete() {}
void Agent::OnSetOpenOrCloseState(const std::shared_ptr<ByteBuffer>& buffer) {}
void Agent::OnPlayDoorAnimation(const std::string& animationName) {}
void Agent::OnAnimationComplete() {}
void Agent::OnPlayDoorHandleState(EDoorStateType type) {}
void Agent::OnBronAnimationStar() {}
void Agent::OnPlayBronAction() {}
void Agent::OnBronCompleteCallBack() {}
void Agent::SetShadowState(bool bState) {}
void Agent::SetOutLineState(EOutLineState type) {}
void AgentMonster::InitAgentSuit() {}
void AgentMonster::Update() {
    Agent::Update();
}
void AgentMonster::OnDisable() {}
void AgentMonster::OnDestroy() {
    Agent::OnDestroy();
}
bool AgentMonster::IsHitEffect() const {
    return true;
}
void AgentMonster::InitHUDInfo() {}
void AgentMonster::InitFightState() {}
Ref<CDynamicObject> AgentMonster::GetMasterAgent() const {
    return {};
}
Vector3 AgentMonster::GetSummonPos(const Vector3& masterPos, float dir, float distance) const {
    return {};
}
void AgentMonster::InitMissionInfo() {}
void AgentMonster::SetMissionStateModel() {}
void AgentMonster::SetMissionIconState(int modelId) {}
void AgentMonster::InitExclamation() {}
void AgentMonster::CreateExclamation(int missionType) {}
void AgentMonster::DealExclamation(bool isShow, int missionType) {}
void AgentMonster::AddDoorButtonEffect() {}
void AgentMonster::OnClearEffect(bool state) {}
void AgentMonster::OnUpdateTriggerState(bool isTrigger, bool state) {}
void AgentMonster::PetCaptureInfoInit() {}
void AgentMonster::DisablePetCaptureTrigger() {}
void AgentPlayer::Update() {
    Agent::Update();
}
void AgentPlayer::OnDisable() {}
void AgentPlayer::Destroy() {
    Agent::Destroy();
}
bool AgentPlayer::IsCurPlayerByGlobalID(uint32_t globalId) const {
    return {};
}
void AgentPlayer::UpdateBossHud() {}
void AgentPlayer::InitPlayerData() {}
void AgentPlayer::InitUserInfo() {}
void AgentPlayer::InitMainCamera() {}
void AgentPlayer::SetCameraController() {}
engine::Routine AgentPlayer::InitMainCameraFoucus(Ref<engine::SceneObject> target, bool riding) {
    co_return;
}
void AgentPlayer::AddSimpleShadow() {}
void AgentPlayer::InitHpShowState() {}
void AgentPlayer::InitGuildInfo() {}
void AgentPlayer::InitTitleIcon() {}
void AgentPlayer::InitGuildWarTeamId() {}
void AgentPlayer::InitGuildWarWeaponSp() {}
void AgentPlayer::InitBorderWarLetterSp() {}
void AgentPlayer::InitVipLv() {}
void AgentPlayer::InitPKInfo(uint16_t type) {}
void AgentPlayer::SetSeekTarget(int targetSceneId, const Vector3& position) {}
void AgentPlayer::ResetSeekTarget() {}
void AgentPlayer::SetMovePathwithNoTarget(int sceneId, const Vector3& position) {}
void AgentPlayer::DelEffectBySeekTarget() {}
void AgentPlayer::DelCamionFollow() {}
bool AgentPlayer::SetMovePath(const Vector3& targetPos, const Ref<Agent>& target) {
    return {};
}
void AgentPlayer::MoveFinish() {}
void AgentPlayer::OnTouchMove() {}
void AgentPlayer::UseSkill(int skillId) {}
void AgentPlayer::UseIsCommonAttack(bool on) {}
bool AgentPlayer::IsAttackByMp(int skillId) const {
    return {};
}
void AgentPlayer::UpdateSkillLv() {}
void AgentPlayer::InitializeWing() {}
void AgentPlayer::WingFlight() {}
void AgentPlayer::WingFall() {}
void AgentPlayer::SetFlyPosition() {}
void AgentPlayer::SetFallPosition() {}
void AgentPlayer::CreateWingFlyEffect() {}
void AgentPlayerEvent::Release() {}
void AgentPlayerEvent::Update() {}
float AgentPlayerEvent::GetDistance() const {
    return {};
}
bool AgentPlayerEvent::IsLoseTarget(const engine::Ref<Agent>& target) const {
    return !target;
}
void AgentPlayerEvent::SetLoseTarget() {}
void AgentPlayerEvent::OnSkillStartCooldown() {}
void AgentPlayerEvent::OnMoveOrStop(bool isMove) {}
void AgentPlayerEvent::OnGather(uint8_t gatherType, uint8_t gatherStep, uint32_t gatherID, uint8_t gatherTime,
                                int txtID, int iconID) {}
void AgentPlayerEvent::OnTouch(const engine::Ref<Agent>& agent) {}
void AgentPlayerEvent::OnSeek(int targetSceneId, const engine::Vector3& targetPos) {}
void AgentPlayerEvent::SendCollectMsgToServer(const engine::Ref<AgentMonster>& monster) {}
void AgentPlayerEvent::GetMovePath(int curSceneId, int targetSceneId) {}
CampRelationType CampRelationMatrix::GetRelation(CampType row, CampType col) {
    return {};
}
bool CampRelationManager::IsValidCamp(CampType camp) {
    return {};
}
CampRelationType CampRelationManager::GetCampRelation(const engine::Ref<Agent>& pUser,
                                                      const engine::Ref<Agent>& pBeUser) {
    return CampRelationType::Allied;
}
CampRelationType CampRelationManager::GetCampRelation(CampType campA, CampType campB) const {
    return CampRelationType::Allied;
}
CampRelationType CampRelationManager::GetCampRelation(CampType campA, CampType campB, BrObjType eType) const {
    return CampRelationType::Allied;
}
int CampRelationManager::CofLevel() {
    return {};
}
void TargetManager::Update() {}
void TargetManager::UpdateTarget() {}
void TargetManager::SetFightState(const std::shared_ptr<Skill>& info) {}
engine::Ref<Agent> TargetManager::DesiredTarget() const {
    return m_DesiredTarget;
}
std::shared_ptr<RoleAttribute> TargetManager::CurrentRoleAttribute() const {
    return {};
}
engine::Ref<Agent> TargetManager::GetMainPlayerEnemy() {
    return {};
}
engine::Ref<Agent> TargetManager::FindEnemy(float range, CSearchCondition& condition) {
    return {};
}
engine::Ref<Agent> TargetManager::FindFriend(float range, CSearchCondition& condition, bool bFriend) {
    return {};
}
AgentPlayerEvent::AgentPlayerEvent(AgentPlayer& owner) {}
AgentPlayerEvent::~AgentPlayerEvent() = default;
TargetManager::TargetManager(Agent& agent) : m_UpdateController(1) {}
#pragma GCC diagnostic pop
void Agent::InitCampIcon() {}
void Agent::ShowNameColor() {}
void AgentPlayer::ShowHpBar() {}
std::shared_ptr<TargetManager> TargetManagerFactory::Create(Agent&) {
    return nullptr;
}
