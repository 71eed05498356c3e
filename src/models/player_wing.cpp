// The wings as a model: their clips and effects.
#include "models/player_wing.h"

#include "actors/agent_player.h"
#include "actors/agent_player_event.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "effects/particle_effect_ex.h"
#include "effects/particle_manager.h"
#include "models/animation/animator_extend.h"
#include "models/animation/animator_manage.h"
#include "models/look/player_change_equip.h"
#include "scripting/flow_tips.h"
#include "tables/find.h"
#include "tables/records/map_info.h"
#include "tables/records/model_res_info.h"
#include "tables/records/scene_camera.h"
#include "tables/records/table_define.h"
#include "ui/hud/ui_hud.h"
#include "world/base_attribute.h"
#include "world/scene_manager.h"

namespace {

constexpr float FlyingHudRise = 1;
// The fallback for the take-off time, in seconds, handed to the table lookup in Init.
constexpr float UsualTakeOffTime = 0.8f;
constexpr float OutOfSight = 10000;

}  // namespace

void CPlayerWing::Init(const engine::Ref<Agent>& player) {
    // Leaves before any field changes, so a null player does not disturb an earlier owner.
    if (!player) return;
    m_SceneMng = Ioo::SceneManager();
    BindClips(BrObjType::CtWing);
    // Has to exist before the CrossFade below, which does nothing without it. It is built from any
    // agent, while the cast on the next line leaves m_AgentPlayer null for a monster.
    m_AnimState = std::make_shared<CAnimatorState>(*player);
    m_AgentPlayer = engine::As<AgentPlayer>(player);
    if (m_AgentPlayer) InitOwner();
    m_MapInfo = m_SceneMng->MapInfo;
    // Loaded before SetSceneLayer, which hands this row to the scene manager.
    if (m_MapInfo) m_CameraInfo = Row<CSceneCamera>(m_MapInfo->SceneCamera);
    CrossFade(CAnimatorState::EAnimationType::TypeIdle_1);
    SetSceneLayer();

    m_SysFlowTipsEventIDNoAttackFall = FlowTipId("ENUM_MSG_FALL_NO_ATTACK");
    m_SysFlowTipsEventIDNoAttackFly = FlowTipId("ENUM_MSG_FLY_NO_ATTACK");
    m_SysFlowTipsEventIDNoSceneFall = FlowTipId("ENUM_MSG_FALL_NO_SCENE");
    m_SysFlowTipsEventIDNoSceneFly = FlowTipId("ENUM_MSG_FLY_NO_SCENE");
    m_fCollectTime = Constant<float>(CTableDefine::TypeWingFlyReadTime, UsualTakeOffTime);
    InitWingEffect();
}

// Once both pointers are null, CrossFade, CreateWingEffect, SetSceneLayer and InitWingState
// without arguments return early until the next Init. The effects and the move are ended first.
void CPlayerWing::ForgetOwner() {
    RemoveWingEffect(EEffectType::TypeTakeOff);
    RemoveWingEffect(EEffectType::TypeFall);
    ClearMoveData();
    m_AgentPlayer = nullptr;
    m_AnimState = nullptr;
}

void CPlayerWing::InitOwner() {
    auto attribute = m_AgentPlayer->BaseAttribute();
    bool flies = attribute->PlayerWingFlyState == Flying;
    m_AgentPlayer->SkillMng->IsClickWing = flies;
    // The name plate sits higher over a flying player: with a HudOffy of 2 it goes to 2 + 1 = 3.
    if (flies && attribute->ModelResInfo && m_AgentPlayer->HUD)
        m_AgentPlayer->HUD->SetPosition(attribute->ModelResInfo->HudOffy + FlyingHudRise);
    // A flying player has stood in the air as on the ground while the wings were missing.
    if (flies) m_AgentPlayer->AnimManager->AnimtorState();
}

// Running effects end before the ids change, so that a reused pair of wings does not go on showing
// those of its last owner.
void CPlayerWing::InitWingEffect() {
    RemoveWingEffect(EEffectType::TypeTakeOff);
    RemoveWingEffect(EEffectType::TypeFall);
    m_EffectWingTakeOff.EffectId = Constant<int>(CTableDefine::TypeEffectIDFly);
    m_EffectWingFall.EffectId = Constant<int>(CTableDefine::TypeEffectIDDown);
}

// Any state other than Flying or Landed returns before the look is touched. Flying shows the
// fashion wings after the take-off call, Landed hides them after the landing call.
void CPlayerWing::InitWingState() {
    if (!m_AgentPlayer) return;
    uint8_t state = m_AgentPlayer->BaseAttribute()->PlayerWingFlyState;
    if (state == Flying)
        m_AgentPlayer->WingFlight();
    else if (state == Landed)
        m_AgentPlayer->WingFall();
    else
        return;
    if (auto look = m_AgentPlayer->PlayerChangerEquip) look->SetScenePlayerFashionWing(state == Flying);
}

void CPlayerWing::InitWingState(bool bState) {
    // Parking moves the wings to 10000 on each local axis and does not deactivate them, so this
    // alone does not trigger their enabling or disabling.
    Placement().SetLocalPosition(bState ? Vector3::Zero : Vector3::One * OutOfSight);
}

void CPlayerWing::CrossFade(CAnimatorState::EAnimationType type) {
    // Scripts may take the manager away.
    if (AnimManager && m_AnimState) AnimManager->CrossFade(m_AnimState->GetAnimationName(type), 0, 0, true);
}

bool CPlayerWing::IsMainPlayers() const {
    return m_AgentPlayer && m_AgentPlayer->SelfMainPlayer;
}

void CPlayerWing::SetSceneAndPlayer() {
    // Reads the state of flight from the player's attributes, so the new state must be stored
    // there before this method is called.
    SetSceneLayer();
    CancelAttackTarget();
    CrossFade(CAnimatorState::EAnimationType::TypeWingFly);
}

void CPlayerWing::SetSceneLayer() {
    // The cull distances belong to the one camera of the scene; the wings of other players must
    // not change them.
    if (!IsMainPlayers()) return;
    uint8_t state = m_AgentPlayer->BaseAttribute()->PlayerWingFlyState;
    if (state == Flying) m_SceneMng->SetCameraLayerCullDistanceFly(m_CameraInfo);
    if (state == Landed) m_SceneMng->SetCameraLayerCullDistanceGround(m_CameraInfo);
}

void CPlayerWing::CancelAttackTarget() {
    if (IsMainPlayers() && m_AgentPlayer->AgentPlayerEvent) m_AgentPlayer->AgentPlayerEvent->SetLoseTarget();
}

CPlayerWing::CWingEffect* CPlayerWing::EffectOf(EEffectType type) {
    if (type == EEffectType::TypeTakeOff) return &m_EffectWingTakeOff;
    return type == EEffectType::TypeFall ? &m_EffectWingFall : nullptr;
}

void CPlayerWing::CreateWingEffect(EEffectType type) {
    CWingEffect* effect = EffectOf(type);
    if (!effect || !m_AgentPlayer) return;
    auto request = EffectOn(&m_AgentPlayer->Placement(), effect->EffectId, ENUM_SING_PLACE::SING_PLACE_FootSteps_New,
                            ENUM_ASS_OBJ_TYPE::ASS_OBJ_TYPE_BIRTH);
    // Without a request nothing is shown, and an effect that is already running stays as it is.
    if (!request) return;
    request->MainPlayerTrigger = IsMainPlayers();
    effect->Effect.Show(request);
}

void CPlayerWing::RemoveWingEffect(EEffectType type) {
    // Init comes here before anything has been shown, so ending has to work on an idle slot too.
    // Types without an effect are ignored.
    if (CWingEffect* effect = EffectOf(type)) effect->Effect.End();
}

void CPlayerWing::AddEffectByAnimation(const CAnimatorBaseEvent& event, const std::string& /*animName*/) {
    // Unlike the mount, the wings keep no record of played effects, so each event plays its
    // entries again.
    for (const CAnimatorEffectEvent& entry : event.EffectDataList) PlayClipEffect(entry);
}

void CPlayerWing::OnEnable() {
    // The materials are set up before the effect objects become active. Empty entries in the
    // template's lists are skipped here and below.
    for (const auto& effect : m_ListWingParticle) {
        if (effect) effect->InitMaterial();
    }
    SetEffectState(true);
}

void CPlayerWing::SetEffectState(bool bState) {
    for (const auto& object : m_ObjectWingEffect) {
        if (object) object->SetActive(bState);
    }
}

void CPlayerWing::SetWingEffectState() {
    // Wings without particles are not toggled at all, so an inactive host stays inactive.
    if (m_ListWingParticle.empty()) return;
    // Both calls are needed: passing through the inactive state restarts the effects, and the host
    // ends up active whatever it was before.
    Host().SetActive(false);
    Host().SetActive(true);
}

void CPlayerWing::SetWingDeath() {
    for (const auto& effect : m_ListWingParticle) {
        if (effect) effect->PlayAgain();
    }
    // Only the effect objects are hidden, not the wings; the next OnEnable activates them again.
    SetEffectState(false);
}
