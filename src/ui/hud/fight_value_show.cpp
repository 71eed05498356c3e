#include "ui/hud/fight_value_show.h"

#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "core/tools/utility_tools.h"
#include "effects/play_effect_type.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/grid.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "ui/hud/hud_tools.h"
#include "ui/panel_id.h"
#include "ui/widgets/tween_position_ex.h"
#include "world/main_player_info.h"

namespace {

// The digit at a place, counted from the units; 0 above the highest one.
int DigitAt(const std::string& number, int place) {
    if (size_t(place) >= number.size()) return 0;
    char digit = number[number.size() - 1 - size_t(place)];
    return digit == '-' ? 0 : digit - '0';
}

// The end is told a frame later: the next notice may open the popup again, which is still being closed now.
engine::Routine TellEndSoon() {
    co_await engine::NextFrame();
    if (auto user = Ioo::User()) user->PlayEffectFinish(PLAYEFFECTTYPE::FIGHTVALUE);
}

void ClosePowerPopup() {
    if (auto panels = Ioo::PanelManager()) panels->DisablePanel(ENUM_PANEL_FIGHTVALUESHOWPANEL, -1, true);
}

}  // namespace

void CFightValueShow::Start() {
    // The popup may be hidden again as soon as its module has started. One that is made ahead of time has no notice,
    // and so no end to report.
    m_IsAwaited = PanelParameter.GetRecord<CFightTable>() != nullptr;
    BaseLua::Start();
    m_IsCreated = true;
    InitAllInfo();
}

void CFightValueShow::OnEnable() {
    if (m_IsCreated) InitAllInfo();
}

void CFightValueShow::OnDisable() {
    BaseLua::OnDisable();
    if (std::exchange(m_IsAwaited, false)) ReportEnd();
}

void CFightValueShow::ReportEnd() {
    if (!engine::App::Get().Quitting()) UtilityTools::StartCoroutine(TellEndSoon());
}

bool CFightValueShow::IsComplete() const {
    return m_Highlabel && m_Lowlabel && m_highAlpha && m_lowAlpha && m_highPosition && m_lowPosition && m_tableComp &&
           m_ZhanLiSprite && !NumObjs.empty();
}

void CFightValueShow::InitAllInfo() {
    m_IsAwaited = true;
    if (!IsComplete()) {
        Logger::LogError("missing gameObject in this prefab");
        return ClosePowerPopup();
    }
    // With nothing new to show, the popup has to close again, too.
    m_IsFinishing = false;
    if (!InitData(PanelParameter)) return;
    ResetShow();
    ResetPosAndTween();
}

bool CFightValueShow::InitData(const engine::Value& obj) {
    PanelParameter = obj;
    m_FightTable = obj.GetRecord<CFightTable>();
    if (!m_FightTable || m_FightTable->changeValue == 0) return false;
    int64_t value = m_FightTable->fightValue, change = m_FightTable->changeValue;
    m_NeedShowFightValue = std::to_string(value);
    m_changeValue = std::to_string(std::abs(change));
    m_BeforeFightValue = std::to_string(std::abs(value - change));
    if (m_NeedShowFightValue.size() <= MostDigits) return true;
    Logger::LogError("fightvalue is too large which digit is more than 7nums");
    return false;
}

void CFightValueShow::ResetShow() {
    m_curCountDigits = m_framesCurDigit = 0;
    m_Time = 0;
    m_FightValue = m_NeedShowFightValue;
    m_IsHigher = m_FightTable->isHigher;
    int places = std::min(MostDigits, int(NumObjs.size()));
    m_length = std::min(places, int(std::max(m_FightValue.size(), m_BeforeFightValue.size())));
    m_curRollDigit = m_IsHigher ? 0 : m_length - 1;
    for (int place = 0; place < places; ++place) {
        if (place < m_length) ShowDigit(place, DigitAt(m_BeforeFightValue, place));
        SetObjectState(NumObjs[size_t(place)], place < m_length);
    }
}

void CFightValueShow::ResetPosAndTween() {
    hud::SetShown(m_Highlabel, false);
    hud::SetShown(m_Lowlabel, false);
    (m_IsHigher ? m_highAlpha : m_lowAlpha)->ToBeginning();
    (m_IsHigher ? m_highPosition : m_lowPosition)->ToBeginning();
    (m_IsHigher ? m_Highlabel : m_Lowlabel)->SetText(m_changeValue);

    const auto& highest = NumObjs[size_t(m_length - 1)];
    m_ZhanLiSprite->LeftAnchor.Target = m_ZhanLiSprite->RightAnchor.Target = highest ? &highest->Placement() : nullptr;
    m_ZhanLiSprite->ResetAnchors();
    m_ZhanLiSprite->UpdateAnchors();
    m_tableComp->Arrange();
}

void CFightValueShow::Update() {
    if (!IsComplete()) return;
    m_Time += engine::App::Get().Clock.Delta();
    if (m_Time <= m_DelayTime) return;
    hud::SetShown(m_IsHigher ? m_Highlabel : m_Lowlabel, true);
    if (m_curCountDigits < m_length && ++m_framesCurDigit >= m_FrameNumChangeNext) {
        m_framesCurDigit = 0;
        RollStep();
    }
    if (m_curCountDigits >= m_length && !std::exchange(m_IsFinishing, true)) StartRoutine(Finish());
}

void CFightValueShow::RollStep() {
    int direction = m_IsHigher ? 1 : -1;
    int digit = m_curNums[size_t(m_curRollDigit)];
    if (digit != DigitAt(m_FightValue, m_curRollDigit)) return ShowDigit(m_curRollDigit, (digit + direction + 10) % 10);
    ++m_curCountDigits;
    m_curRollDigit += direction;
}

void CFightValueShow::ShowDigit(int place, int digit) {
    m_curNums[size_t(place)] = digit;
    if (const auto& object = NumObjs[size_t(place)]) hud::SetText(object->Get<engine::Label>(), std::to_string(digit));
}

engine::Routine CFightValueShow::Finish() {
    m_lowAlpha->PlayForward();
    m_highPosition->PlayForward();
    m_lowPosition->PlayForward();
    m_highAlpha->PlayForward();
    co_await engine::Seconds(m_WaitTime);
    ClosePowerPopup();
    if (std::exchange(m_IsAwaited, false)) ReportEnd();
}
