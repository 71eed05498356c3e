// What an actor does in every frame, how it shows its life, and how it dies.
#include "actors/agent.h"
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/camp_relation_manager.h"
#include "actors/effect_requests.h"
#include "actors/target_manager.h"
#include "behaviour/action_control_manage.h"
#include "behaviour/planner/goap_manager.h"
#include "behaviour/states/animator_state_change.h"
#include "combat/damage/damage_data_info.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "engine/base/integers.h"
#include "engine/base/ref.h"
#include "engine/base/text.h"
#include "engine/cameras/camera.h"
#include "engine/input/screen.h"
#include "engine/members/type_of.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/rendering/blob_shadow.h"
#include "models/animation/animator_manage.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/model_res_info.h"
#include "tables/records/monster_info.h"
#include "tables/records/skill_data_damage.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "ui/hud/ui_hud.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::Vector3;

namespace {

// The main player sees the numbers only of his own hits and of his creatures'.
bool IsHitOfMainPlayer(const Ref<CDynamicObject>& attacker, const Ref<AgentPlayer>& mainPlayer,
                       const SDamageDataInfo& damage) {
    if (auto monster = engine::As<AgentMonster>(attacker)) {
        int crid = mainPlayer->BaseAttribute()->CRID;
        return crid >= 0 && monster->BaseAttribute()->MasterCRID == uint32_t(crid);
    }
    return attacker == mainPlayer && damage.m_bIsCheckClientDamage != 1;
}

// The shadow stays on the ground under an actor that rides, or that a flight or a blow lifts.
void LayShadowDown(const Agent& actor) {
    const auto& shadow = actor.m_ShadowSimple;
    if (!shadow || !shadow->Enabled()) return;
    const auto& feet = actor.NavMeshAgent;
    bool stands = !feet || (feet->Enabled() && !actor.GoapManager->IsHitState());
    Vector3 ground = stands ? actor.Position() : actor.GroundUnder(actor.Position(), true);
    shadow->Height = actor.Placement().Position().y - ground.y;
}

}  // namespace

void Agent::Update() {
    if (!LoadFinish) return;
    // Each call may begin the actor's next life, whose managers take the place of these.
    std::shared_ptr(AnimFsm)->Update();
    std::shared_ptr(TargetMng)->Update();
    std::shared_ptr(AnimManager)->Update();
    if (m_baseAttribute) m_baseAttribute->Update();
    std::shared_ptr(GoapManager)->Update();
    std::shared_ptr(AgentActionManager)->Update();
    LayShadowDown(*this);
    UpdateBossHud();
}

bool Agent::IsAlive() const {
    return m_baseAttribute && m_baseAttribute->Health > LeastHealth;
}

bool Agent::IsDead() const {
    return BaseAttribute()->MaxHealth > 0 && !IsAlive();
}

void Agent::OnUpdateHP() {
    auto attribute = BaseAttribute();
    if (attribute->MaxHealth > 0) {
        if (HUD) ShowHealth(attribute->GetHPRatio());
        if (SceneMng->CurrentSelectAgent == this) CallLua("Main_MiddleTop.OnUpdateTargetHp", {attribute, false});
        if (SceneMng->CurrentBossAgent == this) CallLua("Main_MiddleTop.OnUpdateTargetHp", {attribute, true});
    } else if (HUD) {
        HUD->Tell(&UIHUDFix::SetHpShow, false);
    }
    if (IsMainPlayerPet()) CallLua("Main_LeftTop.SetPetHpOut", {Ref<Agent>(this)});
}

void Agent::ShowHealth(float share) {
    auto isEnemy = [this] {
        return CampRelationManager::Instance().GetCampRelation(Ioo::MainPlayer(), this) == CampRelationType::Opposed;
    };
    if (SelfMainPlayer || IsTeamFriend(this))
        HUD->Tell(&UIHUDFix::SetPlayerHp, share);
    else if (IsNumen() || IsCt_CAMION() || IsMonster() || (IsPlayer() && isEnemy()))
        HUD->Tell(&UIHUDFix::SetHp, share);
}

void Agent::ShowNameColor() {
    if (HUD)
        HUD->Tell(&UIHUDFix::SetNameColor, CampRelationManager::Instance().GetCampRelation(Ioo::MainPlayer(), this),
                  SceneMng->SceneID);
}

void Agent::ShowRelation() {
    ShowNameColor();
    ResetSelectEffect();
}

void Agent::OnUpdateMP() {
    bool isBoss = SceneMng->CurrentBossAgent == this;
    if (SceneMng->CurrentSelectAgent == this)
        CallLua("Main_MiddleBottom.OnUpdateTargetMp", {BaseAttribute(), false});
    else if (isBoss)
        CallLua("Main_MiddleBottom.OnUpdateTargetMp", {BaseAttribute(), true});
}

void Agent::ShowDamage(const std::shared_ptr<SDamageDataInfo>& sDamageDataInfo) {
    engine::Need(sDamageDataInfo);
    const SDamageDataInfo& damage = *sDamageDataInfo;
    using enum SDamageDataInfo::BeHitState;
    int state = damage.m_nBeHitState;
    const auto& user = SceneMng->UserInfo();
    if (user->OnMultiHit) user->OnMultiHit(state, sDamageDataInfo, this);

    std::string number = std::to_string(std::abs(int64_t(engine::ToInt32(damage.m_fDamageValue))));
    std::string label;
    if (state == Absorbed || state == Missed) {
        number.clear();
        label = TextConstant(state == Absorbed ? CTableDefine::TypeXiShouTxt : CTableDefine::TypeShanBiTxt);
    }
    if (state == Deadly) SetRoleDeath(int(damage.m_nDamageID));
    if (!IsInScreen()) return;
    auto attacker = SceneMng->Objects.GetSceneObj(damage.m_wAttackerCRID);
    if (!attacker) return;
    if (IsOtherThanMainPlayer() && !IsHitOfMainPlayer(attacker, Ioo::MainPlayer(), damage)) return;

    if (damage.m_fDamageValue > 0) {
        if (HUD) HUD->AddFloatText(UIHUDFloatType::BeHeal, number, label);
        ShowHealing();
    } else if (HUD) {
        HUD->AddFloatText(state == Critical ? UIHUDFloatType::CriticalBeHit : UIHUDFloatType::BeHit, number, label);
    }
}

void Agent::ShowHealing() {
    int id = Constant<int>(CTableDefine::TypeRecoverBloodID);
    ShowEffect(EffectUnderActor(*this, id));
}

bool Agent::IsInScreen() {
    if (!MainCamera) return false;
    m_VecCurrentScreenPos = MainCamera->WorldToScreen(Position());
    const auto& screen = engine::Single<engine::Screen>();
    return m_VecCurrentScreenPos.x >= 0 && m_VecCurrentScreenPos.x <= float(screen.Width) &&
           m_VecCurrentScreenPos.y >= 0 && m_VecCurrentScreenPos.y <= float(screen.Height);
}

void Agent::SetRoleDeath(int iDamageID) {
    FinishOrders();
    m_Order.reset();
    if (m_baseAttribute) m_baseAttribute->Health = 0;
    OnUpdateHP();
    OnUpdateMP();
    SetDeathFly(iDamageID);
    DealMainPanelHud();
    OnHideSelectEffect();
    if (HUD) HUD->HideBy(DisplayHider::Death);
    OnSetPlayerNavMesh();
}

void Agent::SetDeathFly(int iDamageID) {
    if (m_IsDeathFlying) return;
    // An actor that is killed before its birth has begun would wait for that for ever.
    WorldState->SetWsProperty(PropKey::InBorn, false);
    if (!IsMonster() || !FlyAway(iDamageID)) WorldState->SetWsProperty(PropKey::EventType, GoapEventType::Died);
}

const std::shared_ptr<MonsterInfo>& Agent::MonsterRow() {
    if (!m_currentMonsterInfo) m_currentMonsterInfo = Row<MonsterInfo>(BaseAttribute()->ExcelID);
    return m_currentMonsterInfo;
}

bool Agent::FlyAway(int iDamageID) {
    auto damage = Row<SSkillDataDamage>(iDamageID);
    auto row = MonsterRow();
    auto mainPlayer = Ioo::MainPlayer();
    if (!row || !damage || !mainPlayer || !row->IsDeadHitFly()) return false;

    GoapManager->SetGoapState(PropKey::TypeFightHitFlight, true, false);
    // The state takes the duration as a share of its clip.
    auto state = CurrentAnimState();
    float clip = state ? state->GetAnimationPlayTime(CAnimatorState::EAnimationType::TypeAttackHitFlight_1) : 0;
    float duration = clip > 0 ? row->GetDeadHitFlyDistance() * damage->SkillFly / clip : 0;
    SkillMng->BeKnockedFrom(mainPlayer->Position() - Position(), row->FlySpeed, duration);
    WorldState->SetWsProperty(PropKey::TypeFightHitFlight, true);
    m_IsDeathFlying = true;
    FadeoutAfterFlight();
    return true;
}

void Agent::FadeoutAfterFlight() {
    auto model = BaseAttribute()->ModelResInfo;
    Fadeout(model ? model->GetHitFlightTime() : 0);
}

void Agent::OnDieEnd() {
    SetRoleDeath(0);
    if (WorldState->GetBool(PropKey::TypeFightHitFlight)) return FadeoutAfterFlight();
    auto state = CurrentAnimState();
    Fadeout(state ? AnimManager->GetAnimationLength(state->GetAnimationName(CAnimatorState::EAnimationType::TypeDeath))
                  : 0);
}

void Agent::Fadeout(float fadeoutTime) {
    // A timed call comes also while the actor is hidden.
    CallAfter(&Agent::OnRelease, fadeoutTime);
}

bool Agent::IsSummon() const {
    return BaseAttribute()->SecondType == MonsterSecondType::NPC_SECOND_TYPE_SUMMON;
}

bool Agent::IsPlayerSummon() const {
    auto* monster = dynamic_cast<const AgentMonster*>(this);
    return monster && monster->MonsterAttribute && monster->MonsterAttribute->FormPos != 255;
}

bool Agent::IsMainPlayerPet() const {
    if (!IsSummon()) return false;
    auto answer = CallLua("PetManager.IsSamePet", {BaseAttribute()->CRID});
    return answer && !answer->empty() && engine::LowerCase(answer->front().ToText()) == "true";
}

std::vector<std::pair<Ref<AgentMonster>, Ref<CDynamicObject>>> Agent::MonstersWithMasters() const {
    std::vector<std::pair<Ref<AgentMonster>, Ref<CDynamicObject>>> found;
    for (const auto& [crid, object] : *SceneMng->Objects.CreateSceneObjs) {
        auto monster = engine::As<AgentMonster>(object);
        if (!monster) continue;
        if (auto master = SceneMng->Objects.GetSceneObj(monster->BaseAttribute()->MasterCRID))
            found.push_back({monster, master});
    }
    return found;
}

bool Agent::SetIsNumen() const {
    for (const auto& [monster, master] : MonstersWithMasters()) {
        auto player = engine::As<AgentPlayer>(master);
        if (player && player->SelfMainPlayer) return true;
    }
    return false;
}

void Agent::OnUpDateNumenHpColor() {
    for (const auto& [monster, master] : MonstersWithMasters()) {
        if (monster && engine::As<AgentPlayer>(master)) monster->InitMonsterNameColor();
    }
}
