#include "ui/hud/ui_main_skill_view.h"

#include "actors/agent_player.h"
#include "combat/skills/skill.h"
#include "combat/skills/skill_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "engine/base/format.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/touch_events.h"
#include "scripting/flow_tips.h"
#include "tables/find.h"
#include "tables/records/shapeshifting_info.h"
#include "tables/records/skill_main.h"
#include "tables/records/table_define.h"
#include "ui/hud/hud_tools.h"
#include "ui/hud/ui_skill_component.h"
#include "ui/hud/ui_skill_touch.h"
#include "world/base_attribute.h"
#include "world/main_player_info.h"

using engine::EventListener;

void CUIMainSkillView::Awake() {
    using View = CUIMainSkillView;
    // The buttons wake after the bar, and add their own handlers to those set here.
    using PressHandler = engine::Callback<Object, bool>;
    auto listenerOf = [](const Button& button) { return EventListener::Of(&button->Host()); };
    if (m_NormalSkill) listenerOf(m_NormalSkill)->Press = PressHandler(this, &View::OnPressNormalSkill);
    if (m_RollSkill) listenerOf(m_RollSkill)->Press = PressHandler(this, &View::HandleSkillPress);
    if (m_CollectSkill) listenerOf(m_CollectSkill)->Click = engine::Callback<Object>(this, &View::OnClickCollectSkill);
    for (size_t i = 0; i < m_ConfigurableSkills.size(); ++i) {
        const Button& slot = m_ConfigurableSkills[i];
        if (!slot) continue;
        slot->skillIndex = int(i);
        listenerOf(slot)->Press = PressHandler(this, &View::HandleSkillPress);
        listenerOf(slot)->Drag = engine::Callback<Object, engine::Vector2>(this, &View::OnDragConfigurableSkill);
    }
    Ioo::User()->ClickCollectButton = {this, &View::OnClickCollectSkill};
    m_fUIDragDistanceSqr = Constant<float>(CTableDefine::TypeSkillTouchMoveDistanceAndroid);
}

void CUIMainSkillView::Start() {
    auto user = Ioo::User();
    user->SkillCoolDown = {this, &CUIMainSkillView::SkillCoolDown};
    user->DelegateMainPlayerMpChange = {this, &CUIMainSkillView::OnMpChanged};
    user->HideSkillTouch = {this, &CUIMainSkillView::OnDisable};
    m_Tips = {.Silence = FlowTipId("ENUM_EVENT_SKILL_TIPS1"),
              .MpLack = FlowTipId("ENUM_EVENT_SKILL_TIPS2"),
              .Cooldown = FlowTipId("ENUM_EVENT_SKILL_TIPS3"),
              .Dizzy = FlowTipId("ENUM_EVENT_SKILL_TIPS4"),
              .NoInMoveRange = FlowTipId("ENUM_EVENT_SKILL_TIPS5"),
              .ReliveTarget = FlowTipId("ENUM_EVENT_SKILL_Relive_NOTARGET"),
              .ReliveAllied = FlowTipId("ENUM_EVENT_SKILL_Relive_ALLIED"),
              .ReliveDie = FlowTipId("ENUM_EVENT_SKILL_Relive_DIE"),
              .ReliveRange = FlowTipId("ENUM_EVENT_SKILL_Relive_RANGE")};
    m_bInitSuccess = true;
}

void CUIMainSkillView::OnDisable() {
    if (!m_bInitSuccess) return;
    if (m_NormalSkillPressed) HandleNormalSkill(false);
    DropAim();
    engine::Single<engine::TouchEvents>().ClearTouches();
    m_DicFingerID.clear();
}

void CUIMainSkillView::DropAim() {
    if (m_SkillTouch) m_SkillTouch->DropAim();
}

void CUIMainSkillView::InitSkillShow() {
    auto player = Ioo::MainPlayer();
    if (!player) {
        Logger::LogError("主角不存在，隐藏普攻，翻滚，4个技能");
        hud::SetShown(m_CollectSkill, false);
        hud::SetShown(m_RollSkill, false);
        ShowNormalButton(false);
        for (const Button& slot : m_ConfigurableSkills) hud::SetShown(slot, false);
    } else if (player->BaseAttribute()->IsChangeModelState()) {
        ShowChangeModelState(*player);
    } else if (Ioo::User()->m_MainPanelShowCollectButtonsState) {
        ShowCollectState(*player);
    } else {
        ShowNormalState(*player);
    }
    // After a change of shape the player's new body does not know yet that the button is held.
    if (player && m_NormalSkillPressed && !player->SkillMng->IsManualClickSkill) HandleNormalSkill(true);
}

void CUIMainSkillView::ShowNormalButton(bool shown) {
    if (!shown && m_NormalSkillPressed) HandleNormalSkill(false);
    hud::SetShown(m_NormalSkill, shown);
    SetObjectState(m_NormalSkillBg, shown);
}

void CUIMainSkillView::InitNormalButton(AgentPlayer& player) {
    auto skill = player.SkillMng->GetSkill(SkillIndexPlayer::SkillSerial1);
    if (skill && m_NormalSkill) m_NormalSkill->Init(skill, true, false);
}

void CUIMainSkillView::ShowNormalState(AgentPlayer& player) {
    hud::SetShown(m_CollectSkill, false);
    hud::SetShown(m_RollSkill, true);
    ShowNormalButton(true);
    SetObjectState(m_GodSkill, true);
    auto roll = player.SkillMng->GetSkill(SkillIndexPlayer::SkillRoll);
    if (!roll) return;
    if (m_RollSkill) m_RollSkill->Init(roll, true, true);
    InitNormalButton(player);
    FillSlots(player, *Ioo::User()->ShortcutSkills);
}

void CUIMainSkillView::ShowCollectState(AgentPlayer& player) {
    hud::SetShown(m_CollectSkill, true);
    hud::SetShown(m_RollSkill, true);
    ShowNormalButton(true);
    FillSlots(player, *Ioo::User()->ShortcutSkills);
}

void CUIMainSkillView::ShowChangeModelState(AgentPlayer& player) {
    hud::SetShown(m_CollectSkill, false);
    hud::SetShown(m_RollSkill, false);
    SetObjectState(m_GodSkill, false);
    auto shape = Row<CShapeshiftingInfo>(player.BaseAttribute()->ChangeID);
    bool hasSkills = shape && shape->IsUseSkill();
    ShowNormalButton(hasSkills || !shape);
    if (hasSkills) InitNormalButton(player);
    FillSlots(player, hasSkills ? shape->GetSkillList() : std::vector<int>());
}

void CUIMainSkillView::FillSlots(AgentPlayer& player, const std::vector<int>& skillIds) {
    for (size_t i = 0; i < m_ConfigurableSkills.size(); ++i) {
        const Button& slot = m_ConfigurableSkills[i];
        bool isUsed = i < skillIds.size();
        if (slot && isUsed) {
            int id = skillIds[i], before = slot->skillId;
            slot->Init(id > 0 ? player.SkillMng->GetActivatedSkill(id) : nullptr, id >= 0, false);
            // Whoever holds the slot has pressed another skill than it has now.
            if (slot->skillId != before && m_DicFingerID.erase(&slot->Host()) > 0) DropAim();
        }
        hud::SetShown(slot, isUsed);
    }
    OnMpChanged();
}

void CUIMainSkillView::OnMpChanged() {
    auto player = Ioo::MainPlayer();
    for (const Button& slot : m_ConfigurableSkills) {
        if (!slot || slot->skillId < 1) continue;
        if (!Row<SSkillMain>(slot->skillId)) {
            Logger::LogError(engine::Format("技能配置表skill_main中Id为{0}配置为空", slot->skillId));
        } else if (player) {
            bool isUsable = player->SkillMng->GetReticentSkill(slot->skillId) && player->IsAttackByMp(slot->skillId);
            slot->SetIconGrey(!isUsable);
            slot->SetButtonEnabled(isUsable);
        }
    }
}

void CUIMainSkillView::SkillCoolDown(int skillId, float) {
    auto holdsIt = [&](const Button& button) { return button && button->skillId == skillId; };
    if (holdsIt(m_RollSkill)) return m_RollSkill->UpdateCoolDownTime();
    auto slot = std::ranges::find_if(m_ConfigurableSkills, holdsIt);
    if (slot != m_ConfigurableSkills.end()) (*slot)->UpdateCoolDownTime();
}
