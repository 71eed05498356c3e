// What a tap on characters, items or the ground makes the main player do.
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/camp_relation_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill_manager.h"
#include "core/logger.h"
#include "effects/particle_info.h"
#include "effects/particle_manager.h"
#include "engine/lua/lua_value.h"
#include "features/team_manager.h"
#include "models/player_ride.h"
#include "models/player_wing.h"
#include "scene/scene_tools.h"
#include "scene/touch_input_provider.h"
#include "scripting/lua_script_mgr.h"
#include "story/missions/mission_manager.h"
#include "tables/find.h"
#include "tables/records/effect_info.h"
#include "tables/records/table_define.h"
#include "world/main_player_info.h"
#include "world/monster_attribute.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

namespace {

constexpr engine::Vector3 MarkerOffset{-0.2f, 0.2f, -0.2f};

// A mount stands for its rider.
engine::Ref<Agent> TappedActor(const engine::SceneObject& object) {
    if (auto mount = object.Get<CPlayerRide>()) return mount->Agent;
    return object.Get<Agent>();
}

CampRelationType RelationTo(const engine::Ref<Agent>& mainPlayer, const engine::Ref<Agent>& other) {
    return CampRelationManager::Instance().GetCampRelation(mainPlayer, other);
}

bool IsFought(const MonsterAttribute& monster) {
    return monster.MonsterType != ENUM_NPC_TYPE_PHONE::NPC_TYPE_NPC_PHONE &&
           monster.SecondType != MonsterSecondType::NPC_SECOND_TYPE_SUMMON;
}

void TakeAsTarget(AgentPlayer& self, const engine::Ref<Agent>& target) {
    self.AttackManager->CurrentTarget = target;
    // A step aside during the last stroke would end the fight after it.
    self.SkillMng->ESkillBreakType = SkillManager::ESkillBreak::TypeNone;
}

}  // namespace

engine::Ref<engine::SceneObject> CTouchInputProvider::CandidateOf(SceneObject& object) const {
    int layer = object.Layer();
    if (layer == CLayerMaskConst::Number("Player")) {
        auto player = engine::As<AgentPlayer>(TappedActor(object));
        if (!player) player = object.Get<AgentPlayer>();
        return player && !player->SelfMainPlayer ? &player->Host() : nullptr;
    }
    if (layer != CLayerMaskConst::Number("Monster") && layer != CLayerMaskConst::Number("Item")) return nullptr;
    return IsUntouchable(object.Get<AgentMonster>()) ? nullptr : &object;
}

bool CTouchInputProvider::IsUntouchable(const Ref<AgentMonster>& monster) const {
    if (!monster || !monster->MonsterAttribute) return false;
    const MonsterAttribute& attribute = *monster->MonsterAttribute;
    if (attribute.MonsterType == ENUM_NPC_TYPE_PHONE::NPC_TYPE_NO_INTERACTIVE_PHONE) return true;
    return attribute.MonsterType == ENUM_NPC_TYPE_PHONE::NPC_TYPE_MONST_PHONE &&
           attribute.SecondType == MonsterSecondType::NPC_SECOND_TYPE_SUMMON &&
           RelationTo(Ioo::MainPlayer(), monster) == CampRelationType::Allied;
}

void CTouchInputProvider::OnMouseClickEvent(const std::vector<Ref<SceneObject>>& agentGos) {
    auto choices = std::make_shared<std::vector<Ref<Agent>>>();
    for (const auto& object : agentGos) {
        Ref<Agent> actor = object ? TappedActor(*object) : nullptr;
        if (!actor) continue;
        if (RelationTo(Ioo::MainPlayer(), actor) == CampRelationType::Opposed) return OnMouseClick(object);
        auto monster = engine::As<AgentMonster>(actor);
        if (monster && monster->MonsterAttribute && IsFought(*monster->MonsterAttribute)) return OnMouseClick(object);
        auto player = engine::As<AgentPlayer>(actor);
        if (player && player->RoleAttribute && m_SceneMng->UserInfo()->IsCurPlayer(player->RoleAttribute->GlobalDBID))
            continue;
        if (!actor->BaseAttribute()->Name.empty() && std::ranges::count(*choices, actor) == 0)
            choices->push_back(actor);
    }

    if (choices->empty()) return;
    if (choices->size() == 1) return OnMouseClick(&choices->front()->Host());
    std::ranges::stable_sort(*choices, {}, [](const Ref<Agent>& actor) { return actor->Name(); });
    CallLua("SelectAgentPanel.Show", {choices});
}

void CTouchInputProvider::OnSelectAgent(const std::shared_ptr<engine::LuaTable>& obj) {
    auto actor = obj ? obj->Get(1).GetObject<Agent>() : nullptr;
    if (actor) OnMouseClick(&actor->Host());
}

void CTouchInputProvider::OnMouseClick(const Ref<SceneObject>& go) {
    if (!m_SceneMng) return;
    m_SceneMng->UserInfo()->MissionManager->ForgetTrace();
    Ref<Agent> actor = go ? go->Get<Agent>() : nullptr;
    if (go && !actor && go->Get<CPlayerRide>()) {
        actor = TappedActor(*go);
        if (!actor) return;
    }
    auto self = Ioo::MainPlayer();
    if (!self) return;

    if (auto monster = engine::As<AgentMonster>(actor)) ClickMonster(*self, monster);
    if (auto player = engine::As<AgentPlayer>(actor)) ClickPlayer(*self, player);
    if (m_bMove) WalkToTarget(*self);
}

void CTouchInputProvider::ClickMonster(AgentPlayer& self, const Ref<AgentMonster>& monster) {
    if (!monster->MonsterAttribute) return;
    switch (monster->MonsterAttribute->MonsterType) {
        case ENUM_NPC_TYPE_PHONE::NPC_TYPE_NPC_PHONE:
        case ENUM_NPC_TYPE_PHONE::NPC_TYPE_GATHER_PHONE:
        case ENUM_NPC_TYPE_PHONE::NPC_TYPE_MACHINE_DOOR:
            m_SceneMng->UserInfo()->SetAutoSeekEffectIsOn(false);
            if (!m_bUpdateCameraSuccess) self.SetMovePath(monster->Position(), monster);
            break;
        case ENUM_NPC_TYPE_PHONE::NPC_TYPE_MONST_PHONE:
            TakeAsTarget(self, monster->MonsterAttribute->GetUnBatableState() ? nullptr : monster);
            break;
        default:
            break;
    }
    m_SceneMng->OnSetSelectAgentTarget(monster, false);
}

void CTouchInputProvider::ClickPlayer(AgentPlayer& self, const Ref<AgentPlayer>& player) {
    if (player->SelfMainPlayer) return;
    CampRelationType relation = RelationTo(&self, player);
    if (relation != CampRelationType::Opposed || player->IsAlive()) {
        self.AttackManager->CurrentSelectTarget = player;
        TakeAsTarget(self, player);
        m_SceneMng->OnSetSelectAgentTarget(player, false);
    }
    if (relation == CampRelationType::Allied) m_SceneMng->ShowPlayerHud(player->RoleAttribute);
}

void CTouchInputProvider::WalkToTarget(AgentPlayer& self) {
    if (self.PlayerWingOpen && !self.PlayerWingOpen->IsCanClickMove()) return;
    auto attacks = self.AttackManager;
    attacks->SetSkillBreakState(SkillManager::ESkillBreak::TypeMoveClickTouch, nullptr);
    if (attacks->IsReachTarget()) return;

    InitTargetEffect();
    auto user = m_SceneMng->UserInfo();
    user->SetAutoSeekEffectIsOn(false);
    if (auto player = user->GetCurPlayer()) player->DelCamionFollow();
    user->AutoAttackManager->EnableMoveTime();
    user->TeamManager->EnableFollowTime();
    self.SetSeekTarget(m_SceneMng->SceneID, m_vecTarget);
    // The seek has switched it on again, and a walk that the player began himself shows none.
    user->SetAutoSeekEffectIsOn(false);
}

void CTouchInputProvider::MakeMarkerRequest() {
    int effectId = Constant<int>(CTableDefine::EDefineContentID::TypeSelecTargetEffect);
    auto effect = Row<EffectInfo>(effectId);
    if (!effect) return;
    m_effectInfo = std::make_shared<CParticleInfo>(effect);
    m_effectInfo->ESingPlace = ENUM_SING_PLACE::SING_PLACE_SOLE_CENTER;
    m_effectInfo->MainPlayerTrigger = true;
    m_effectInfo->HCreateAfterFun = {this, &CTouchInputProvider::OnAddSelectTargetEffect};
}

void CTouchInputProvider::InitTargetEffect() {
    if (!m_effectInfo) return;
    // The request is read later, when the next tap may have come.
    auto request = std::make_shared<CParticleInfo>(*m_effectInfo);
    request->CreateFunParam = m_vecTarget;
    m_SceneMng->ParticleMng->BuildParticle(request);
}

bool CTouchInputProvider::OnAddSelectTargetEffect(const engine::Value& pParamObj, uint32_t /*iKey*/,
                                                  const Ref<SceneObject>& pObj) {
    if (!pObj) {
        Logger::LogError("OnAddFastFootLEffect  fail");
        return false;
    }
    pObj->Placement().SetPosition(pParamObj.Get<engine::Vector3>() + MarkerOffset);
    return true;
}
