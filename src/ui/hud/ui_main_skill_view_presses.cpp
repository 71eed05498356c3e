// What the buttons of the skill bar do.
#include "actors/agent_monster.h"
#include "actors/agent_player.h"
#include "actors/camp_relation_manager.h"
#include "behaviour/auto_fight_manager.h"
#include "combat/buffer_property_effect.h"
#include "combat/skills/attack_manager.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/widgets/touch_events.h"
#include "net/network_manager.h"
#include "scripting/flow_tips.h"
#include "tables/records/skill_date.h"
#include "ui/hud/hud_tools.h"
#include "ui/hud/ui_main_skill_view.h"
#include "ui/hud/ui_skill_component.h"
#include "ui/hud/ui_skill_touch.h"
#include "world/base_attribute.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

using engine::Format;
using engine::Ref;

namespace {

bool IsStunned(const AgentPlayer& player) {
    return !player.AttributeEffect->BuffManager->IsDizzyEffect();
}

bool HasChosenEnemy(const AgentPlayer& player) {
    return player.AttackManager->GetCurrentAttackState(AttackManager::EAttackState::TypeManualSelectEnemyTarget);
}

void AskForSkill(const std::shared_ptr<Skill>& skill) {
    Ioo::User()->AutoAttackManager->SetCurrentSkill(skill, CAutoFightManager::ESkillType::TypeSkillManual);
}

void Cast(AgentPlayer& player, int skillId) {
    if (player.AttackManager->IsAutoFight) player.SkillMng->InerruptSkill();
    player.UseSkill(skillId);
    auto skill = player.SkillMng->GetActivatedSkill(skillId);
    auto last = player.AttackManager->HisSkill;
    if (skill && skill->SkillDate && last) last->SetCommonAttackLastFire(false);
    AskForSkill(skill);
}

// The finger of the current touch; -1 while no touch is delivered.
int CurrentFinger() {
    const auto& touch = engine::Single<engine::TouchEvents>().Current();
    return touch ? touch->Id : -1;
}

}  // namespace

void CUIMainSkillView::HandleNormalSkill(bool pressed) {
    auto player = Ioo::MainPlayer();
    if (!player) {
        // A button that is let go before the player's next body has come is not held for it.
        m_NormalSkillPressed = false;
        return;
    }
    // A button that was held when the stun came can still be let go, or the attacks would go on after it.
    if (IsStunned(*player) && (pressed || !m_NormalSkillPressed)) return;
    m_NormalSkillPressed = pressed;
    player->UseIsCommonAttack(pressed);
    if (auto last = player->AttackManager->HisSkill) last->SetCommonAttackLastFire(true);
    SkillManager& book = *player->SkillMng;
    book.IsManualClickSkill = pressed;
    if (pressed) AskForSkill(HasChosenEnemy(*player) ? book.GetNextCommonSkill() : book.GetCurrentCommonSkill());
}

void CUIMainSkillView::HandleSkillPress(const Object& button, bool pressed) {
    auto player = Ioo::MainPlayer();
    if (!player) return;
    if (pressed)
        m_DicFingerID[button] = CurrentFinger();
    else if (m_DicFingerID.erase(button) == 0)
        return;
    Button slot = button->Get<CUISkillComponent>();
    if (!slot) return;
    int skillId = slot->skillId;
    if (!pressed && engine::Single<engine::TouchEvents>().IsCancelled()) {
        m_SkillPressedStates.erase(skillId);
        return DropAim();
    }
    if (!PassesChecks(*player, slot, pressed)) return;

    auto skill = player->SkillMng->GetActivatedSkill(skillId);
    if (skill) skill->SkillBreakSelectMonster = HasChosenEnemy(*player);
    if (Ioo::User()->IsInSkillPublicCdTime()) {
        if (!pressed && !HasChosenEnemy(*player)) DropAim();
        // Against a chosen enemy the skill still comes, once the stroke is over.
        else if (!SetTouchState(slot, pressed) && skill)
            AskForSkill(skill);
        return Logger::LogStep(Format("技能公共CD中::skillId::{0}", skillId));
    }
    // A refused press stays refused, even when the reason has gone by the release.
    if (std::exchange(m_SkillPressedStates[skillId], SkillState::NORMAL) != SkillState::NORMAL)
        return Logger::LogStep(Format("GetSkillPressedState(skillId) > 0::::::{0}", engine::App::Get().Clock.Now()));
    if (!SetTouchState(slot, pressed)) Cast(*player, skillId);
}

bool CUIMainSkillView::PassesChecks(AgentPlayer& player, const Button& slot, bool pressed) {
    int skillId = slot->skillId;
    if (skillId <= 0) {
        Logger::LogStep(
            Format(skillId == 0 ? "此技能栏{0}未装备技能" : "此技能栏{0}技能栏未解锁", slot->skillIndex + 1));
        return false;
    }
    std::optional<Refusal> refusal = FindRefusal(player, skillId);
    // A dead player's skill would follow his revival.
    if (!refusal && player.IsAlive() && IsReliveUse(player, skillId, pressed) &&
        player.SkillMng->IsUseMustExistTargetSkill(Ioo::SceneManager()->CurSelectAlliedPlayer, skillId, pressed))
        return true;
    if (refusal) m_SkillPressedStates[skillId] = pressed ? refusal->State : SkillState::NORMAL;
    if (refusal && !pressed) ShowSystemFlowTips(refusal->Tip);
    if (!pressed) DropAim();
    return false;
}

std::optional<CUIMainSkillView::Refusal> CUIMainSkillView::FindRefusal(AgentPlayer& player, int skillId) const {
    if (Ioo::User()->IsCoolingDownSkill(skillId)) return Refusal{SkillState::COOLINGDOWN, m_Tips.Cooldown};
    if (!player.SkillMng->GetReticentSkill(skillId))
        return Refusal{SkillState::SILENCE, IsStunned(player) ? m_Tips.Dizzy : m_Tips.Silence};
    if (!player.IsAttackByMp(skillId)) return Refusal{SkillState::MPLACK, m_Tips.MpLack};
    return std::nullopt;
}

bool CUIMainSkillView::IsReliveUse(AgentPlayer& player, int skillId, bool tip) const {
    auto skill = player.SkillMng->GetActivatedSkill(skillId);
    if (!skill || skill->SkillType != ST_Relive) return true;
    auto refuse = [&](int tipId) {
        if (tip) ShowSystemFlowTips(tipId);
        return false;
    };
    auto scene = Ioo::SceneManager();
    Ref<AgentPlayer> ally = scene->CurSelectAlliedPlayer;
    if (!ally) return refuse(scene->CurrentSelectAgent ? m_Tips.ReliveAllied : m_Tips.ReliveTarget);
    if (ally == &player || CampRelationManager::Instance().GetCampRelation(&player, ally) != CampRelationType::Allied ||
        !player.IsTeamFriend(ally))
        return refuse(m_Tips.ReliveAllied);
    if (ally->IsAlive()) return refuse(m_Tips.ReliveDie);
    float reach = skill->SkillDate ? skill->SkillDate->PlayDistance : 0;
    return Distance(player.Position(), ally->Position()) <= reach || refuse(m_Tips.ReliveRange);
}

bool CUIMainSkillView::SetTouchState(const Button& slot, bool pressed) {
    if (pressed) {
        Ref<Agent> target;
        std::shared_ptr<Skill> skill;
        Ioo::MainPlayer()->SkillMng->SetCurrentClickSkill(slot->skillId, target, skill);
        if (m_SkillTouch) m_SkillTouch->OpenTouchState(slot->touchPosObject, target, skill);
        return true;
    }
    if (!m_SkillTouch) return false;
    bool isOutOfReach = false;
    bool isCancelled = m_SkillTouch->CloseSkillState(isOutOfReach);
    if (isOutOfReach) ShowSystemFlowTips(m_Tips.NoInMoveRange);
    return isCancelled;
}

void CUIMainSkillView::OnDragConfigurableSkill(const Object& button, engine::Vector2 delta) {
    auto finger = m_DicFingerID.find(button);
    bool isPressed = finger != m_DicFingerID.end();
    Logger::Log(
        Format("OnDragConfigurableSkill::::delta::::{0}::::pressed::::{1}::::finger::::{2}::::squared::::{3}"
               "::::above 4::::{4}::::joystick::::{5}",
               delta, isPressed, isPressed ? finger->second : -1, delta.SquaredLength(), delta.SquaredLength() > 4,
               bool(m_SkillTouch)));
    if (delta.SquaredLength() > m_fUIDragDistanceSqr && m_SkillTouch && isPressed && finger->second == CurrentFinger())
        m_SkillTouch->UpdateDirection(false);
}

constexpr float PauseBetweenLooks = 0.5f;

void CUIMainSkillView::OnClickCollectSkill(const Object&) {
    auto item = Ioo::User()->m_CurCollectItem;
    auto attribute = item ? item->BaseAttribute() : nullptr;
    if (!attribute) return;
    Ioo::NetworkManager()->SendTouchMsgToServer(attribute->CRID, item->Position().x, item->Position().z, 0);
    hud::SetShown(m_CollectSkill, false);
    RestartRepeating(&CUIMainSkillView::OfferCollectAgain, AgentPlayer::GatheringBegins, PauseBetweenLooks);
}

// The gathering may have been broken off, or the item may be one of several.
void CUIMainSkillView::OfferCollectAgain() {
    auto player = Ioo::MainPlayer();
    if (player && player->IsGathering()) return;
    CancelCalls(&CUIMainSkillView::OfferCollectAgain);
    if (Ioo::User()->m_MainPanelShowCollectButtonsState) InitSkillShow();
}

void CUIMainSkillView::ShowSystemFlowTips(int tipId) {
    if (tipId >= 1) ShowFlowTip(tipId);
}
