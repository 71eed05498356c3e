#include "ui/hud/ui_skill_component.h"

#include "combat/skills/skill.h"
#include "core/ioo.h"
#include "core/tools/objects.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/touch_events.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/skill_date.h"
#include "tables/records/skill_name.h"
#include "tables/records/table_define.h"
#include "ui/hud/hud_tools.h"
#include "ui/panel_id.h"
#include "ui/panel_manager.h"
#include "ui/ui_atlas_manager.h"
#include "ui/widgets/ui_button_ex.h"
#include "world/main_player_info.h"

using engine::EventListener;
using engine::Ref;
using engine::SceneObject;

namespace {

constexpr int TipDelayConstant = 3259;
// A finger that has moved farther, in pixels, does not rest any more.
constexpr float RestingDistance = 40;
constexpr float GreyBrightness = 0.6f;
constexpr int UnlockLevels[] = {CTableDefine::ShortcutSkillUnlockLevel1, CTableDefine::ShortcutSkillUnlockLevel2,
                                CTableDefine::ShortcutSkillUnlockLevel3, CTableDefine::ShortcutSkillUnlockLevel4};

}  // namespace

void CUISkillComponent::Awake() {
    hud::SetText(m_CdLabel, "");
    if (m_CdSprite) m_CdSprite->SetFillAmount(0);
    m_ButtonComponent = Host().Get<CUIButtonEx>();
    m_TipsDelayTime = Constant<float>(TipDelayConstant);
    EventListener::Of(&Host())->Press += {this, &CUISkillComponent::OnPressForTip};
}

void CUISkillComponent::OnDestroy() {
    if (auto listener = Host().Get<EventListener>()) listener->Press -= {this, &CUISkillComponent::OnPressForTip};
}

void CUISkillComponent::Init(const std::shared_ptr<Skill>& currentSkill, bool isUnlocked, bool defaultIcon) {
    auto data = currentSkill ? currentSkill->SkillDate : nullptr;
    skillId = currentSkill ? currentSkill->SkillId : 0;
    skillLevel = currentSkill ? currentSkill->SkillLv : 0;
    subSkillId = data ? data->Id : 0;
    unlocked = isUnlocked;
    if (m_Lock) ShowLock();
    if (!defaultIcon) {
        hud::SetShown(m_Icon, currentSkill && unlocked);
        if (data && unlocked) SetIcon(data->Icon);
    }
    UpdateCoolDownTime();
}

void CUISkillComponent::ShowLock() {
    hud::SetShown(m_Lock, !unlocked);
    if (unlocked || size_t(skillIndex) >= std::size(UnlockLevels)) return;
    if (m_UnlockText.empty()) m_UnlockText = TextConstant(CTableDefine::TypeUnlockTxt);
    int level = Constant<int>(UnlockLevels[skillIndex]);
    m_Lock->SetText(engine::Format("{0}{1}", level, m_UnlockText));
}

void CUISkillComponent::SetIcon(int iconId) {
    if (m_Icon && CUIAtlasManager::ShowPicture(*m_Icon, iconId)) m_Icon->ResizeToPixels();
}

void CUISkillComponent::SetIconGrey(bool isGrey) {
    if (m_Icon) SetGameObjectGreyWithValue(&m_Icon->Host(), isGrey, GreyBrightness, 0, 1, 1);
}

void CUISkillComponent::SetButtonEnabled(bool enabled) {
    if (m_ButtonComponent) m_ButtonComponent->SetEnabled(enabled);
}

void CUISkillComponent::UpdateCoolDownTime() {
    StopRoutine(std::exchange(m_CoolDown, nullptr));
    if (!Host().ActiveInTree()) return;
    auto user = Ioo::User();
    if (!user->IsCoolingDownSkill(skillId)) return EndCoolDown();
    if (m_CoolDownEffect == COOLDOWN_EFFECT::NONE) return;
    m_CoolDown =
        StartRoutine(ShowCoolDown(user->GetSkillCoolDownStartTime(skillId), user->GetSkillCoolDownOverTime(skillId)));
}

engine::Routine CUISkillComponent::ShowCoolDown(float start, float end) {
    if (m_CoolDownEffect == COOLDOWN_EFFECT::BRIGHTNESS) {
        hud::SetShown(m_Icon, false);
        hud::SetShown(m_CdSprite, true);
    }
    while (end > engine::App::Get().Clock.Now()) {
        float remaining = end - engine::App::Get().Clock.Now();
        hud::SetText(m_CdLabel, std::to_string(engine::ToInt32(std::ceil(remaining))));
        if (m_CoolDownEffect == COOLDOWN_EFFECT::LABEL && m_CdSprite)
            m_CdSprite->SetFillAmount(end > start ? remaining / (end - start) : 0);
        co_await engine::NextFrame();
    }
    EndCoolDown();
}

void CUISkillComponent::EndCoolDown() {
    hud::SetText(m_CdLabel, "");
    if (m_CoolDownEffect == COOLDOWN_EFFECT::BRIGHTNESS) {
        hud::SetShown(m_Icon, true);
        hud::SetShown(m_CdSprite, false);
    } else if (m_CoolDownEffect == COOLDOWN_EFFECT::LABEL && m_CdSprite) {
        m_CdSprite->SetFillAmount(0);
    }
}

void CUISkillComponent::OnPressForTip(const Ref<SceneObject>& object, bool pressed) {
    HideSkillTip();
    if (!pressed || object != &Host()) return;
    timerProc = Timer::Instance()->AddTimer(m_TipsDelayTime, 1, {this, &CUISkillComponent::ShowSkillTip});
    EventListener::Of(object)->Drag += {this, &CUISkillComponent::OnDragForTip};
}

void CUISkillComponent::OnDragForTip(const Ref<SceneObject>&, engine::Vector2) {
    const auto& touch = engine::Single<engine::TouchEvents>().Current();
    if (touch && touch->TotalMovement.Length() > RestingDistance) HideSkillTip();
}

void CUISkillComponent::ShowSkillTip() {
    if (skillId < 1 || subSkillId < 1) return;
    auto data = Row<SSkillDate>(subSkillId);
    if (!data || data->SkillNameId <= 0 || !Row<CSSkillName>(subSkillId)) return;
    engine::Vector3 place = m_Icon ? m_Icon->Placement().Position() : Placement().Position();
    CallLua("MainSkillTipPanel.Show", {place, skillId, subSkillId, skillLevel});
}

void CUISkillComponent::HideSkillTip() {
    if (auto panels = Ioo::PanelManager()) panels->DisablePanel(ENUM_PANEL_MAIN_SKILL_TIPS, -1, true);
    if (auto listener = Host().Get<EventListener>()) listener->Drag -= {this, &CUISkillComponent::OnDragForTip};
    if (!timerProc) return;
    if (auto timers = Timer::Instance()) timers->StopTimer(timerProc);
    timerProc = nullptr;
}
