// The small things that show on an actor: its ring, a box's glow, a door's swing, birth, speech, shadow and flash.
#include "actors/agent.h"
#include "actors/effect_requests.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "engine/assets/instantiate.h"
#include "engine/base/ref.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/rendering/renderer.h"
#include "features/player_setting_manager.h"
#include "models/animation/animator_manage.h"
#include "models/change_model_manager.h"
#include "net/byte_buffer.h"
#include "scene/cameras/move_camera_manager.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "ui/hud/ui_air_bladder_say.h"
#include "ui/hud/ui_follow_target.h"
#include "ui/hud/ui_hud.h"
#include "ui/panel_manager.h"
#include "ui/root_ui.h"
#include "world/base_attribute.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Ref;

// A renderer that can flash, and its material from before.
struct Agent::CHitEffectInfo {
    // Anew when the renderer has got another material since, as the parts of a suit do.
    void RememberMaterial() {
        if (Given && Given == Renderer->SharedMaterial()) return;
        engine::Destroy(CurrentMaterial);
        CurrentMaterial = new engine::Material(Renderer->SharedMaterial());
        CurrentMaterial->Owner = Renderer;
    }
    void GiveMaterialBack() {
        if (!Renderer || Renderer->SharedMaterial() != Given || Given == CurrentMaterial) return;
        Renderer->SetMaterial(CurrentMaterial);
        // Every flash makes a copy of its own.
        engine::Destroy(std::exchange(Given, CurrentMaterial));
    }

    Ref<engine::SkinnedRenderer> Renderer;
    Ref<engine::Material> CurrentMaterial;
    // The material that the renderer was last left with.
    Ref<engine::Material> Given;
    engine::Routine Flash;
    bool bPlayFinish = true;
};

namespace {

constexpr float DoorFadeLength = 0.2f;
// So long a monster is lit, and so long again no other flash begins.
constexpr float FlashSeconds = 0.2f;

// Empty for a state that is neither open nor closed.
std::string DoorClip(Agent::EDoorStateType state) {
    if (state == Agent::EDoorStateType::Door_OpenType) return Constant<std::string>(CTableDefine::TypeOpenDoor);
    if (state == Agent::EDoorStateType::Door_CloseType) return Constant<std::string>(CTableDefine::TypeCloseDoor);
    return {};
}

void SetLit(engine::Material& material, bool lit) {
    if (material.HasProperty("_EmissionColor"))
        material.SetColor("_EmissionColor", lit ? engine::Color::White : engine::Color::Black);
    else if (material.HasProperty("_MainTexShininess"))
        material.SetFloat("_MainTexShininess", lit ? 1.2f : 1);
}

}  // namespace

bool Agent::IsHidden() const {
    return IsOutOfSight(Host());
}

void Agent::MoveToLayer(const std::string& layerName) {
    SetLayer(Transform ? &Transform->Host() : &Host(), layerName);
    // Films show a player on other layers. Back in the world, the glows of his gear are known by their own again.
    if (layerName == "Player") SceneMng->EquipEffectMng->TakeOwnLayers(&Host());
    if (HUD) HUD->HideBy(DisplayHider::Actor, IsHidden());
}

void Agent::InitCampIcon() {
    if (!HUD) return;
    // Whoever has left his camp loses its mark.
    int icon = 0;
    uint8_t camp = BaseAttribute()->JoinCampType;
    if (camp == 1) icon = Constant<int>(CTableDefine::LianMengCampIcon);
    if (camp == 2) icon = Constant<int>(CTableDefine::BuLuoCampIcon);
    HUD->Tell(&UIHUDFix::SetBattleModeState, true);
    HUD->SetBattleMode(icon);
}

void Agent::OnSetObjectSelectEffect(int effectTypeID) {
    if (m_Ring.Key != 0 || (IsMonster() && !IsAlive()) || !NavMeshAgent) return;
    auto request = EffectUnderActor(*this, Constant<int>(effectTypeID));
    if (!request) return;
    // Whichever actor wears the ring, the main player has selected it.
    request->MainPlayerTrigger = true;
    request->Ower = &NavMeshAgent->Placement();
    m_Ring.Show(request);
}

void Agent::OnHideSelectEffect() {
    m_Ring.End();
}

void Agent::ResetSelectEffect() {
    if (m_Ring.Key == 0 || !IsAlive()) return;
    OnHideSelectEffect();
    OnSetObjectSelectEffect(SceneMng->GetSelectEffectID(this));
}

void Agent::OnPlayBoxEffect() {
    auto request = EffectUnderActor(*this, Constant<int>(CTableDefine::TypeBoxStarEffect));
    if (request) request->Ower = &Placement();
    BoxEffect.Show(request);
}

void Agent::PlayBoxOpenEffect() {
    auto request = EffectUnderActor(*this, Constant<int>(CTableDefine::TypeBoxOpenEffect),
                                    ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_NO_ALLWAY);
    if (request) request->OnOverFun = {this, &Agent::EffectComplete};
    BoxEffect.Show(request);
}

void Agent::EffectComplete() {
    BoxEffect.End();
}

void Agent::OnSetOpenOrCloseState(const std::shared_ptr<ByteBuffer>& buffer) {
    engine::Need(buffer);
    auto state = EDoorStateType(buffer->ReadByte());
    uint8_t shake = buffer->ReadByte();
    int cameraAnimation = buffer->ReadInt();
    if (!IsDoorState(state)) return;
    m_currentDoorState = state;
    // A door that comes to rest takes its pose from the attributes.
    BaseAttribute()->MachineDoorState = uint8_t(state);
    auto camera = CurrentCameraManager();
    if (state != EDoorStateType::Door_OpenType) {
        if (std::exchange(IsPlayDoorAnimation, false)) camera->OnDoorShut();
        m_IsDoorOpen = false;
        OnSetPlayerNavMesh();
    }
    if (state != EDoorStateType::Door_OpenType || cameraAnimation <= 0 || IsHidden())
        return OnPlayDoorAnimation(DoorClip(state));
    IsPlayDoorAnimation = true;
    camera->OnSetCurrentAgentAndAnimation(this, DoorClip(state), shake);
    camera->SetMoveCameraData(cameraAnimation, CMoveCameraManager::CAMERA_MOVE_TYPE::OPEN_DOOR_CAMERA_MOVE);
}

void Agent::OnPlayDoorAnimation(const std::string& animationName) {
    AnimManager->CrossFade(animationName, DoorFadeLength, 0, true);
    RestartCall(&Agent::OnAnimationComplete, AnimManager->GetAnimationLength(animationName));
}

void Agent::OnAnimationComplete() {
    bool isDoor = BaseAttribute()->BrObjType == BrObjType::Ct_MonsterDoor;
    if (!isDoor || m_currentDoorState != EDoorStateType::Door_OpenType) return;
    if (std::exchange(IsPlayDoorAnimation, false)) CurrentCameraManager()->OnAnimationComplete();
    m_IsDoorOpen = true;
    OnSetPlayerNavMesh();
}

void Agent::OnPlayDoorHandleState(EDoorStateType type) {
    Logger::Log("门把手的播放的类型 =type = " + engine::EnumName(type));
    AnimManager->CrossFade(DoorClip(type), DoorFadeLength, 0, true);
    if (IsDoorState(type)) m_currentDoorHandlerState = type;
}

void Agent::OnBronAnimationStar() {
    if (IsMonster()) return OnPlayBronAction();
    if (!SelfMainPlayer) return;
    auto shapes = GetModelManager;
    auto attribute = BaseAttribute();
    if (attribute->ChangeID > 0 && attribute->IsCameraAnimation != 0)
        shapes->OnPlayCameraAnimation();
    else if (attribute->ChangeModelState && attribute->ChangeID < 1)
        shapes->OnNotCameraAnimation();
}

void Agent::OnPlayBronAction() {
    auto row = MonsterRow();
    auto camera = CurrentCameraManager();
    if (!row || row->BornEffect != MonsterInfo::EPlayEffectType::TypePlay) return;
    // A common monster must not take the place of a boss that waits, nor one that can't be seen.
    if (row->BossCamera <= 0 || IsHidden()) return;
    if (!SceneMng->isInGame()) return camera->SetBoosAnimationInfo(row->BossCamera);
    auto attribute = BaseAttribute();
    if (attribute->ChangeID >= 1 || attribute->IsBirthAnimPlay != 1 || camera->IsPlayBoosAnimationState) return;
    camera->SetBoosAnimationInfo(row->BossCamera);
    // The boss's entrance comes after the dungeon's opening.
    if (!camera->IsPlayCameraAni) camera->OnPlaySpecialCameraAniamtion();
}

void Agent::OnBronCompleteCallBack() {
    if (!SelfMainPlayer) return;
    if (auto shapes = GetModelManager; shapes->IsPlayCameraAni) shapes->ChangOverCallBack();
    CurrentCameraManager()->OnAnimationComplete();
}

void Agent::NPCSay(int textID, float stayduration) {
    if (ChatBladderSay || MakeSpeechBubble()) ChatBladderSay->ShowAirBladder(Text(textID), stayduration);
}

bool Agent::MakeSpeechBubble() {
    auto displays = PanelMng ? PanelMng->PlayerUIHUDManager : nullptr;
    auto root = RootUIHUD::Root();
    if (!HUD || !displays || !displays->InstanceBladder() || !root) return false;
    auto bubble = engine::AddChild(&root->Placement(), displays->InstanceBladder());
    bubble->SetActive(true);
    ChatBladderSay = bubble->Get<UIAirBladderSay>();
    if (!ChatBladderSay) return engine::Destroy(bubble), false;
    ChatBladderSay->SetPPOffy(HudHeight());
    if (auto follower = bubble->Get<UIFollowTarget>()) {
        follower->offsetPosition = bubble->Placement().Position();
        // The follower starts in the next frame. Until then the bubble would flash up in the middle of the screen.
        follower->MoveOutOfSight();
    }
    HangUpSpeechBubble();
    return true;
}

void Agent::HangUpSpeechBubble() {
    auto pivot = engine::SceneObject::Create("NPCSayPivot", &HUD->Placement());
    auto follower = ChatBladderSay->Host().Get<UIFollowTarget>();
    if (!follower) return;
    follower->target = &pivot->Placement();
    follower->SetCurrentTarget(this);
}

float Agent::HudHeight() const {
    auto model = BaseAttribute()->ModelResInfo;
    return model ? model->HudOffy : 0;
}

bool Agent::IsQualityLow() const {
    using Level = CPlayerSettingManager::GameQualityLevel;
    return SceneMng->UserInfo()->PlayerSettingManager->GetCurrentLevel() == Level::TYPE_GAME_LEVEL_Low;
}

void Agent::SetShadowState(bool bState) {
    bool isOn = bState && !IsHidden() && BaseAttribute()->IsFlyMove();
    if (isOn && IsPlayer() && !IsQualityLow()) return;
    if (!m_ShadowSimple) m_ShadowSimple = Host().Get<engine::BlobShadow>();
    if (m_ShadowSimple) m_ShadowSimple->SetEnabled(isOn);
}

void Agent::CacheMaterials() {
    for (const auto& child : Transform->Children()) {
        auto renderer = child->Host().Get<engine::SkinnedRenderer>();
        if (!renderer) continue;
        if (!IsPlayer()) renderer->SortingOrder = 3;
        if (!renderer->SharedMaterial()) continue;
        auto info = std::make_shared<CHitEffectInfo>();
        info->Renderer = renderer;
        m_HitEffects.push_back(info);
    }
}

void Agent::SetOutLineState(EOutLineState type) {
    if (m_HitEffects.empty()) CacheMaterials();
    bool flashes = type == EOutLineState::TypeSelecting && IsMonster() && IsAlive();
    if (!flashes && type != EOutLineState::TypeDefault) return;
    for (const auto& info : m_HitEffects) {
        // A part of the suit that is not worn.
        if (!info->Renderer || !info->Renderer->SharedMaterial()) continue;
        if (flashes && !info->bPlayFinish) return;
        StopRoutine(info->Flash);
        info->bPlayFinish = true;
        info->RememberMaterial();
        info->Given = info->Renderer->OwnMaterial();
        SetLit(*info->Given, flashes);
        if (flashes && Host().ActiveInTree()) info->Flash = StartRoutine(SetMonsterState(info));
    }
}

void Agent::EndFlashes() {
    for (const auto& info : m_HitEffects) {
        if (!info->bPlayFinish) info->GiveMaterialBack();
    }
}

engine::Routine Agent::SetMonsterState(std::shared_ptr<CHitEffectInfo> info) {
    info->bPlayFinish = false;
    co_await engine::Seconds(FlashSeconds);
    info->GiveMaterialBack();
    co_await engine::Seconds(FlashSeconds);
    info->bPlayFinish = true;
}
