// Bodies that are still to be written.
#include "actors/agent.h"
#include "models/animation/player_on_ui_anim.h"
#include "models/change_model_manager.h"
#include "models/companion_model.h"
#include "models/look/combined_materials.h"
#include "models/look/equip_effect_manager.h"
#include "models/look/player_change_equip.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "models/ride_mount_manager.h"
#include "models/wing_alpha_effect.h"
#include "world/scene_manager.h"
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"
auto CPlayerChangeEquip::Awake() -> void {}
auto CPlayerChangeEquip::OnDestroy() -> void {}
auto CPlayerChangeEquip::SetPlayerInfo(const Ref<Agent>& info) -> void {}
auto CPlayerChangeEquip::OnActorReleased() -> void {}
auto CPlayerChangeEquip::SetChangeEquip(int ModelID) -> void {}
// The number of arguments picks the overload: one argument reaches the version above, three reach
// this one, and neither calls the other.
auto CPlayerChangeEquip::SetChangeEquip(int ModelID, bool bState, float iTime) -> void {}
auto CPlayerChangeEquip::CombineMesh() -> void {}
auto CPlayerChangeEquip::SetSkinnedMeshState(CCombineSkinnedMeshRender::EMeshState state) -> void {}
auto CPlayerChangeEquip::SetEquipOrFashion(EquipType equipType, int modelId, bool bState) -> void {}
auto CPlayerChangeEquip::SetScenePlayerEquipOrFashion(EquipType equipType, int modelId, bool bState) -> void {}
auto CPlayerChangeEquip::SetScenePlayerFashion(int type, int modelId, bool bState, float iTime) -> void {}
auto CPlayerChangeEquip::SetUIFashion(int type, int modelId, bool isPlayer) -> void {}
auto CPlayerChangeEquip::SetUIFashionWing(bool isShow) -> void {}
auto CPlayerChangeEquip::SetScenePlayerFashionWing(bool isShow) -> void {}
auto CPlayerChangeEquip::DestroyUI3DWing() -> void {}
auto CPlayerChangeEquip::AddFlyItem(int modelId) -> void {}
auto CPlayerChangeEquip::RemoveFlyItem() -> void {}
auto CPlayerChangeEquip::IsMaterialOutdated(const Ref<engine::SkinnedRenderer>& part, const std::string& path) const
    -> bool {
    // The value of an empty initialiser for bool is false, so no part is reported as outdated,
    // whatever its renderer or path.
    return {};
}
auto CEquipEffectManager::SetEquipEffect(int equipType, int excelID, int level, const Model& go,
                                         const std::string& layer) -> void {}
auto CEquipEffectManager::ClearEffect(const Model& go) -> void {}
auto CEquipEffectManager::Clear() -> void {}
auto CEquipEffectManager::GetParticlesIndex(const Model& go) const -> std::vector<uint32_t> {
    // An empty vector, not an error: a caller that loops over the indices simply makes no pass.
    return {};
}
auto CChangeModelManager::SetChangeModelID(int cofigID) -> void {}
auto CChangeModelManager::SetChangeTime(float time) -> void {}
auto CChangeModelManager::OnChangeCallBackOver() -> void {}
auto CChangeModelManager::OnPlayCameraAnimation() -> void {}
auto CChangeModelManager::OnNotCameraAnimation() -> void {}
auto CChangeModelManager::ChangOverCallBack() -> void {}
auto CChangeModelManager::IsActionfusion() -> uint8_t {
    // The return type is uint8_t, so the answer is the number 0 and compares as a number, not as a
    // bool.
    return {};
}
auto CChangeModelManager::GetSkillList() -> std::vector<int> {
    // The list is empty and returned by value, so the caller owns its copy and must check the size
    // before it takes a first element.
    return {};
}
auto CChangeModelManager::OnSetLongYu() -> void {}
// Both arguments are references to shared handles and neither is copied, so the call does not
// prolong the life of the loaded object or of the parameter.
auto CChangeModelManager::SetMateral(const engine::Ref<engine::Object>& loadedObject,
                                     const std::shared_ptr<CHandleParam>& param) -> void {}
auto CChangeModelManager::SetCameraEffect() const -> void {}
auto CPlayerRide::Init(const engine::Ref<::Agent>& player) -> void {}
auto CPlayerRide::PlayAnimation(const std::string& name) -> void {}
auto CPlayerRide::SetBindPlace(int animationType, const engine::Vector3& pos) -> void {}
auto CPlayerRide::SetBindPos(int animationType) -> void {}
auto CPlayerRide::AddEffectByAnimation(const CAnimatorBaseEvent& event, const std::string& animName) -> void {}
auto CPlayerRide::IsMainPlayers() const -> bool {
    // False for any rider, because the answer does not depend on what Init was given.
    return {};
}
auto CPlayerWing::OnEnable() -> void {}
auto CPlayerWing::Init(const engine::Ref<Agent>& player) -> void {}
auto CPlayerWing::InitWingState() -> void {}
// Shares its name with the version without arguments; the bool alone decides which one is called.
auto CPlayerWing::InitWingState(bool bState) -> void {}
auto CPlayerWing::CrossFade(int type) -> void {}
auto CPlayerWing::SetSceneAndPlayer() -> void {}
auto CPlayerWing::SetSceneLayer() -> void {}
auto CPlayerWing::CancelAttackTarget() -> void {}
auto CPlayerWing::CreateWingEffect(EEffectType type) -> void {}
auto CPlayerWing::RemoveWingEffect(EEffectType type) -> void {}
auto CPlayerWing::GetMoveTime(float fFlySpeed, Vector3& moveDir) -> float {
    // The glide takes zero seconds. The direction is an output by reference that is not written,
    // so the caller has to initialise it before the call, and a division by the result needs a
    // check for zero.
    return {};
}
auto CPlayerWing::OnClickWing() -> void {}
auto CPlayerWing::IsMovement() const -> bool {
    // Spelled out as true because an empty initialiser would give false, and false is the answer
    // that stands for a main player who is taking off or landing.
    return true;
}
auto CPlayerWing::IsCanClickMove() const -> bool {
    // False, in contrast to IsMovement above, so the two answers cannot stand in for each other.
    return {};
}
auto CPlayerWing::SetFlyMode(Vector3 pos, Vector3& newPos) -> bool {
    // False tells the caller that the order has to wait for the take-off. The new position is not
    // written, so the caller's variable keeps the value it had before.
    return {};
}
auto CPlayerWing::SetFlyDifferentLayerMoveMode() -> void {}
auto CPlayerWing::ClearMoveData() -> void {}
auto CPlayerWing::IsPostionSameLayer(Vector3& pos) const -> bool {
    // False for every position. The argument is an in-out reference and stays as it came in,
    // height included.
    return {};
}
auto CPlayerWing::SendWingFallMsg() -> void {}
auto CPlayerWing::GetTargetPosition() -> Vector3 {
    // A default-constructed vector; the field VecTargetPos is not read.
    return {};
}
auto CPlayerWing::RandomPoint(const Vector3& center) const -> Vector3 {
    // A default-constructed vector that does not depend on the centre, so repeated calls give the
    // same point.
    return {};
}
auto CPlayerWing::SetWingEffectState() -> void {}
auto CPlayerWing::SetWingDeath() -> void {}
auto CPlayerWing::SetEffectState(bool bState) -> void {}
auto CPlayerWing::AddEffectByAnimation(const CAnimatorBaseEvent& event, const std::string& animName) -> void {}
auto CPlayerWing::IsMainPlayers() const -> bool {
    // False even when the wings belong to the main player, so branches that depend on it take the
    // path for other wearers.
    return {};
}
auto CRideMountManager::InitMountState() -> void {}
auto CRideMountManager::NUPLAgentRide(bool state) -> void {}
auto CRideMountManager::ChangeMount() -> void {}
// The buffer is not read, so its read position does not move: whoever reads from it next starts at
// the same byte.
auto CRideMountManager::StoCGetOnMount(const std::shared_ptr<ByteBuffer>& buffer) -> void {}
auto CRideMountManager::SendGetOnMountMsg(bool isGetOn) -> void {}
auto CRideMountManager::StateChangeGetOffMount() -> void {}
auto CRideMountManager::CheckCanGetOnMount() -> bool {
    // False means that a caller who asks before mounting will not go on to GetOnMount.
    return {};
}
auto CRideMountManager::GetOnMount(bool isInit) -> void {}
auto CRideMountManager::GetOffMount() -> void {}
auto CRideMountManager::DestroyObj() -> void {}
auto CRideMountManager::PlayAnimation(const std::string& animation) -> void {}
auto CPlayerOnUIAnim::Init() -> void {}
auto CPlayerOnUIAnim::OnAnimationEvent(const engine::Ref<engine::Object>& eventObject) -> void {}
auto CompanionModel::HandleClipEvent(const engine::Ref<engine::Object>& eventObject) -> void {}
auto CompanionModel::PlayClipEffect(const CAnimatorEffectEvent& entry, const std::string& animName) -> void {}
auto CombinedMaterials::GetCurrentMaterial(const Materials& materials) -> std::shared_ptr<CCombineMaterial> {
    // A null pointer whatever the materials are; the caller must test it before use.
    return {};
}
auto CombinedMaterials::GetCombineTextureName(const Materials& materials) -> std::string {
    // The name is empty for every set of materials. Two different sets therefore get equal names,
    // and the result cannot tell them apart as a key.
    return {};
}
auto CombinedMaterials::GetNewMesh(const CCombineSkinnedMeshRender::CCombineBaseInfo& baseInfo)
    -> engine::Ref<engine::Mesh> {
    // An empty handle, so the caller has to test it before assigning or reading the mesh.
    return {};
}
auto CombinedMaterials::MaterialsOf(const CCombineSkinnedMeshRender::CCombineBaseInfo& baseInfo) -> Materials {
    return {};
}
auto CombinedMaterials::ClearCombinedMaterials() -> void {}
auto CWingAlphaEffect::isShowWing() const -> bool {
    // False, so wings count as not shown, and neither ChangeAlpha nor Hide has an influence on the
    // answer.
    return {};
}
auto CWingAlphaEffect::InitMaterial() -> void {}
auto CWingAlphaEffect::ChangeAlpha() -> void {}
auto CWingAlphaEffect::Hide() -> void {}
// There is no initialiser list, so the members start from their defaults in the class, and the
// agent's reference is not kept here.
CRideMountManager::CRideMountManager(Agent& go) {}
// Neither reference is stored in this body; the members start from their defaults in the class.
CChangeModelManager::CChangeModelManager(Agent& agent, CSceneManager& sceneMng) {}
#pragma GCC diagnostic pop
