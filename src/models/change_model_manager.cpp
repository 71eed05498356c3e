/*
 * Changes an actor's shape by building a new actor on the old one's attributes. SetChangeModelID
 * finds the row and model through InitBaseInfo, writes the state of the change into the attributes
 * and then calls OnCreateModel. ShowChange and the calls from the birth clip go on from what the
 * attributes hold. For the main player, the countdown of SetChangeTime tells the server that the
 * shape has ended, and the end of the clip starts a change waiting in NextChangeID.
 */
#include "models/change_model_manager.h"

#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "assets/handle_param.h"
#include "audio/music_manage.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/time_base_info.h"
#include "core/time_manager.h"
#include "engine/base/integers.h"
#include "engine/navigation/navigation_agent.h"
#include "models/ride_mount_manager.h"
#include "net/byte_buffer.h"
#include "net/candgs_msg.h"
#include "net/network_manager.h"
#include "scene/cameras/shown_cameras.h"
#include "tables/find.h"
#include "tables/records/monster_info.h"
#include "tables/records/role_date_info.h"
#include "tables/records/shapeshifting_info.h"
#include "world/creation/dynamic_object_manage.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

// The id with which the servers, and the countdown, end a transformation.
constexpr int ChangeBackId = -1;
// The countdown is added, replaced and removed by this name alone, so another timer must not share
// it.
constexpr const char* ShapeCountdown = "ChangeModelEvent";

// The profession of a player; null for all other actors.
std::shared_ptr<RoleDateInfo> ProfessionOf(const Agent& actor) {
    auto role = std::dynamic_pointer_cast<RoleAttribute>(actor.BaseAttribute());
    return role ? role->RoleDateInfo() : nullptr;
}

}  // namespace

CChangeModelManager::CChangeModelManager(Agent& agent, CSceneManager& sceneMng)
    : m_Agent(&agent), m_SceneMng(&sceneMng) {}

// An id above 0 names the row directly. Otherwise the actor's own tables supply the row and the
// model: a profession with TransformBackID 7 and RoleRes 300 leads to row 7 and model 300. An
// actor with neither table keeps its id for the lookup.
bool CChangeModelManager::InitBaseInfo(int cofigID) {
    auto attribute = m_Agent->BaseAttribute();
    if (cofigID <= 0) {
        auto monster = std::dynamic_pointer_cast<MonsterAttribute>(attribute);
        if (auto profession = ProfessionOf(*m_Agent)) {
            cofigID = profession->TransformBackID;
            m_currentModelID = profession->RoleRes;
        } else if (auto kind = monster ? monster->MonsterInfo() : nullptr) {
            cofigID = kind->ShapeShiftingId;
            m_currentModelID = kind->RoleRes;
        }
    }
    m_shapeShiftingInfo = Row<CShapeshiftingInfo>(cofigID);
    if (!m_shapeShiftingInfo) {
        Logger::LogError("不存在的变身配置 ");
        return false;
    }
    // This finding and the next are only logged; the change goes on.
    if (m_shapeShiftingInfo->IsCanBeReplaced == 0) Logger::LogError("当前变身不能被替换");
    if (m_currentModelID == m_shapeShiftingInfo->ModelID)
        Logger::LogError("要变身的模型跟当前变身的模型相同 变身模型ID错误");
    // While the attributes report no changed shape, the RoleRes chosen above stays, even though
    // the row has a ModelID too.
    if (attribute->IsChangeModelState()) m_currentModelID = m_shapeShiftingInfo->ModelID;
    return true;
}

// ChangeID in the attributes must be set before the call, as OnCreateEffectComplete does: the
// parameter picks the row, but the countdown test below and Shape go by ChangeID.
void CChangeModelManager::SetChangeModelID(int cofigID) {
    // Building the new actor may be the end of the old one, and of its managers such as this.
    auto self = weak_from_this().lock();
    auto attribute = m_Agent->BaseAttribute();
    // Read early, since m_Agent may be gone when this is tested again after OnCreateModel.
    bool isMainPlayer = m_Agent->SelfMainPlayer;
    if (cofigID <= 0) DropPendingChanges();
    // The clip whose end would bring the camera back is not played to its end.
    IsPlayCameraAni = false;
    if (isMainPlayer) OnHideMainCamera(true);
    // An unknown shape ends here with no new actor; the dropped changes and the returned camera
    // stay as they are.
    if (!InitBaseInfo(cofigID)) return;

    // A countdown ends with its shape.
    if (isMainPlayer && attribute->TimedChangeID != attribute->ChangeID)
        Ioo::TimerManager()->RemoveTimeTask(ShapeCountdown);
    if (cofigID == ChangeBackId) attribute->IsChangeModelBack = true;
    attribute->ChangeModelAction = m_shapeShiftingInfo->TransformActionName;
    attribute->IsCameraAnimation = m_shapeShiftingInfo->isPlayCameraAni;
    // Taken from the old actor while it is still there, so that the setting outlives the exchange
    // of bodies.
    attribute->IsAutoFight = m_Agent->AttackManager->IsAutoFight;
    // Only stored here; ShowChange plays it once the new body stands.
    attribute->ChangeEffectID = m_shapeShiftingInfo->TranformGoEffectID;
    Ioo::MusicManager()->LoadMusic(m_shapeShiftingInfo->TransformSoundID);
    attribute->IsBirthAnimPlay = 1;
    if (attribute->IsChangeModelState()) {
        m_Agent->RideMountManager->StateChangeGetOffMount();
        attribute->ChangeModelState = true;
    }
    // Only the main player has a camera's animation for further changes to wait for.
    attribute->IsChangeModelIng = isMainPlayer && attribute->IsChangeModelState();
    // Fetched before the creation, because the old body's area mask is handed to the user
    // afterwards.
    auto navigation = m_Agent->NavMeshAgent;
    OnCreateModel();

    if (!isMainPlayer) return;
    auto user = m_SceneMng->UserInfo();
    if (navigation) user->UserAreaMask = navigation->AreaMask;
    user->InitMainPanelShow();
}

void CChangeModelManager::DropPendingChanges() {
    auto attribute = m_Agent->BaseAttribute();
    attribute->NextChangeID = 0;
    attribute->IsChangeModelIng = false;
    if (m_Agent->SelfMainPlayer) Ioo::TimerManager()->RemoveTimeTask(ShapeCountdown);
}

void CChangeModelManager::OnCreateModel() {
    auto attribute = m_Agent->BaseAttribute();
    m_Agent->SkillMng->ClearData(true);
    // The new actor gets the same attributes object, which is how ChangeEffectID, NextChangeID and
    // the flags reach its manager.
    m_SceneMng->GetCreateBrObjectManager()->CreateBrObject(attribute->BrObjType, m_currentModelID, attribute);
}

void CChangeModelManager::ShowChange() {
    // Swapped for 0, so a second call plays nothing.
    int effect = std::exchange(m_Agent->BaseAttribute()->ChangeEffectID, 0);
    if (effect != 0) m_Agent->ObjectPlayEffectByID(effect);
}

void CChangeModelManager::SetChangeTime(float time) {
    ChangeModelTime = time;
    auto countdown = std::make_shared<CTimeBaseInfo>();
    countdown->EventName = ShapeCountdown;
    countdown->SetOverTimeBySecond(engine::ToInt32(time));
    countdown->ShowType = CTimeBaseInfo::EShowType::TypeNumberOne;
    countdown->OverTime = &OnChangeCallBackOver;
    // Removing first keeps a single countdown: a call with 10 and then one with 30 leave only the
    // timer of 30 seconds.
    Ioo::TimerManager()->RemoveTimeTask(ShapeCountdown);
    Ioo::TimerManager()->AddTimeTask(countdown);
}

void CChangeModelManager::OnChangeCallBackOver() {
    RoleAttribute& role = *Ioo::User()->RoleAttribute;
    auto message = std::make_shared<ByteBuffer>();
    message->WriteUShort(GMI_CTOS_LGS_CLINET_END_APPEARANCE);
    // Must be written before ChangeID is overwritten below, so that the server reads the shape
    // that ended, say 12, and not -1.
    message->WriteUInt(uint32_t(role.ChangeID));
    // Between two scenes the player's next body is being made for this shape. It changes back when the servers say so.
    if (auto body = engine::As<AgentPlayer>(Ioo::SceneManager()->Objects.GetSceneObj(uint32_t(role.CRID)))) {
        role.ChangeID = ChangeBackId;
        body->OnSetChangeModelID();
    }
    Ioo::NetworkManager()->SendMessage(message);
}

void CChangeModelManager::OnPlayCameraAnimation() {
    OnHideMainCamera(false);
    IsPlayCameraAni = true;
}

void CChangeModelManager::OnNotCameraAnimation() {
    auto attribute = m_Agent->BaseAttribute();
    // While the actor is changed, the first test holds and ChangeModelState stays set. After the
    // change back the flag lets the scene be shown once more and is cleared by the same step, so a
    // further call does nothing.
    if (attribute->IsChangeModelState() || std::exchange(attribute->ChangeModelState, false)) SetSceneVisible();
}

void CChangeModelManager::ChangOverCallBack() {
    auto attribute = m_Agent->BaseAttribute();
    Logger::LogStep("m_Agent.BaseAttribute.ChangeID==== " + std::to_string(attribute->ChangeID));
    if (attribute->IsChangeModelState()) OnCreateEffectComplete();
}

void CChangeModelManager::OnCreateEffectComplete() {
    auto attribute = m_Agent->BaseAttribute();
    OnHideMainCamera(true);
    IsPlayCameraAni = false;
    attribute->IsCameraAnimation = 0;
    // Emptied before it is applied, so a waiting change starts only once; 0 means that none waits.
    if (int next = std::exchange(attribute->NextChangeID, 0)) {
        attribute->ChangeID = next;
        SetChangeModelID(next);
    }
    attribute->IsChangeModelIng = false;
}

void CChangeModelManager::OnHideMainCamera(bool show) {
    // The sense turns round here: to show the main camera, the clip gives up its hold on the
    // world.
    ShownCameras::Get().TakeWorld(CameraUser::Clip, !show);
}

void CChangeModelManager::SetSceneVisible() {
    ShowSceneLayers(true);
    m_Agent->BaseAttribute()->IsChangeModelIng = false;
}

void CChangeModelManager::ShowSceneLayers(bool show) {
    for (const char* layer : {"LongYuLayer", "TerrainObj"}) m_SceneMng->OnSetMainCameraLeayer(layer, show);
}

void CChangeModelManager::SetMateral(const engine::Ref<engine::Object>& loadedObject,
                                     const std::shared_ptr<CHandleParam>& param) {
    // The loaded object only has to exist. A null param is caught as well, and then the log shows
    // an empty name.
    if (!loadedObject || !param)
        return Logger::LogError("SetMateral::do not find resource:::" + (param ? param->AssetName : ""));
    // The layers stay hidden until SetSceneVisible shows them again.
    ShowSceneLayers(false);
    OnCreateModel();
}

void CChangeModelManager::OnSetLongYu() {
    Shape();
    OnCreateModel();
}

void CChangeModelManager::SetCameraEffect() const {
    Logger::LogStep("SetCameraEffect");
}

const std::shared_ptr<CShapeshiftingInfo>& CChangeModelManager::Shape() {
    // A row that was found is kept even if ChangeID changes later; InitBaseInfo is what replaces
    // it. A null result is looked up again at the next call.
    if (!m_shapeShiftingInfo) m_shapeShiftingInfo = Row<CShapeshiftingInfo>(m_Agent->BaseAttribute()->ChangeID);
    return m_shapeShiftingInfo;
}

uint8_t CChangeModelManager::IsActionfusion() {
    return m_Agent->BaseAttribute()->IsChangeModelState() && Shape() ? Shape()->Actionfusion : 0;
}

std::vector<int> CChangeModelManager::GetSkillList() {
    // A shape that uses no skills gives an empty list and does not fall back on the profession's.
    if (m_Agent->BaseAttribute()->IsChangeModelState())
        return Shape() && Shape()->IsUseSkill() ? Shape()->GetSkillList() : std::vector<int>();
    auto profession = ProfessionOf(*m_Agent);
    return profession ? profession->GetSkillList() : std::vector<int>();
}
