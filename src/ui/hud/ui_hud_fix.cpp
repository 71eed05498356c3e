/*
 * Sets the texts and bars of the fixed part and decides how long they stay visible. A new health
 * goes through ShowHealth, which shows the bar and then lets UpdateNameState do the same for the
 * name; under the normal rules, countdowns named after the instance hide them again. Bars, name
 * and title are hidden by alpha, so their objects stay active. Setters that can change the number
 * of text lines finish with UpdatePosition.
 */
#include "ui/hud/ui_hud_fix.h"

#include "core/ioo.h"
#include "core/tools/objects.h"
#include "engine/base/text.h"
#include "engine/widgets/label.h"
#include "engine/widgets/progress_bar.h"
#include "engine/widgets/sprite.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "tables/records/txt_info.h"
#include "ui/hud/hud_tools.h"
#include "ui/widgets/emoji_component.h"
#include "world/scene_manager.h"

using HpRule = EMonsterHpType;
using NameRule = EMonsterNameShowType;

void UIHUDFix::Awake() {
    // A display that is made while a panel hides it wakes long after it has been told the health.
    if (_progressBarHp && !m_KnowsHealth) _progressBarHp->SetValue(1);
}

void UIHUDFix::InitShow() {
    // A rule outside this range leaves the bar's alpha as it is.
    bool isKnown = ShowType >= HpRule::TypeNormal && ShowType <= HpRule::TypeShow;
    if (_progressBarHp && isKnown) _progressBarHp->SetAlpha(ShowType == HpRule::TypeShow ? 1 : 0);
    // Under TypeNormal the name starts hidden and first appears with a change of health.
    SetNameShow(NameShowType == NameRule::TypeShow);
}

// TypeHide blocks both directions, so a new health cannot bring the bar back; InitShow has set its
// alpha to 0.
void UIHUDFix::SetHpShow(bool state) {
    if (_progressBarHp && ShowType != HpRule::TypeHide) _progressBarHp->SetAlpha(state ? 1 : 0);
}

void UIHUDFix::SetHp(float hp) {
    // Each change starts the countdown afresh, so during a fight the bar stays until the last
    // change is old enough.
    if (_progressBarHp) SetShowHPTime();
    ShowHealth(hp);
}

void UIHUDFix::SetPlayerHp(float hp) {
    // The first health of an actor is shown for a while.
    hud::EndCountdown(std::to_string(InstanceId()));
    ShowHealth(hp);
}

void UIHUDFix::ShowHealth(float hp) {
    // Tells a later Awake not to overwrite this value with a full bar.
    m_KnowsHealth = true;
    SetHpShow(true);
    if (_progressBarHp) _progressBarHp->SetValue(hp);
    UpdateNameState();
}

void UIHUDFix::SetNotHitNum(float notHitNum) {
    if (!_progressBarHitNum) return;
    // The health bar appears together with the hit bar and shares its countdown.
    SetHpShow(true);
    _progressBarHitNum->SetValue(notHitNum);
    SetShowHPTime();
}

void UIHUDFix::SetNotHitNumShow(bool state) {
    hud::SetShown(_progressBarHitNum, state);
}

void UIHUDFix::SetShowHPTime() {
    if (ShowType == HpRule::TypeNormal) HideLater("", &UIHUDFix::EndHpTime);
}

void UIHUDFix::EndHpTime() {
    // The first health comes before the rules do, and must not hide a bar that is to stay.
    if (ShowType == HpRule::TypeNormal) Hide();
}

// The suffix keeps the countdowns of bar and name apart: instance 42 uses "42" and "42_name", so
// restarting one leaves the other running. Without the table row nothing is started and the widget
// stays visible.
void UIHUDFix::HideLater(const char* suffix, void (UIHUDFix::*hide)()) {
    auto showTime = Row<CTableDefine>(CTableDefine::TypeShowHPTime);
    if (showTime) hud::RestartCountdown(std::to_string(InstanceId()) + suffix, showTime->GetIntContent(), {this, hide});
}

void UIHUDFix::SetNameShow(bool state) {
    if (_labelName) _labelName->SetAlpha(state ? 1 : 0);
    if (m_LabelTittle) m_LabelTittle->SetAlpha(state ? 1 : 0);
}

void UIHUDFix::UpdateNameState() {
    if (NameShowType != NameRule::TypeNormal) return;
    SetNameShow(true);
    // Under any other rule for the bar, the name stays once it has been shown.
    if (ShowType == HpRule::TypeNormal) HideLater("_name", &UIHUDFix::HideName);
}

void UIHUDFix::SetName(const std::string& name) {
    hud::SetText(_labelName, name);
}

void UIHUDFix::SetTittle(const std::string& name) {
    hud::SetText(m_LabelTittle, name);
}

void UIHUDFix::SetTittle(int textId) {
    SetTittle(textId == 0 ? "" : Text(textId));
    UpdatePosition();
}

// A null or empty list gives an empty text, which UpdatePosition then skips.
void UIHUDFix::SetRandomAttr(const std::shared_ptr<std::vector<int>>& attrTextIds) {
    if (!m_LabelAttr) return;
    std::vector<std::string> words;
    if (attrTextIds) {
        for (int id : *attrTextIds) words.push_back(Text(id));
    }
    m_LabelAttr->SetText(engine::Join(words, " "));
    UpdatePosition();
}

void UIHUDFix::SetLiaoTianPromptState(bool state) {
    SetObjectState(m_LiaoTianPrompt, state);
}

void UIHUDFix::SetLiaoTianPromptContent(const std::string& content) {
    if (!m_LiaoTianPrompt || !m_LiaoTianPromptLabel) return;
    auto emoji = m_LiaoTianPromptLabel->Host().Get<EmojiComponent>();
    if (!emoji) return m_LiaoTianPromptLabel->SetText(content);
    // One below the label's own depth.
    emoji->emojiDepth = m_LiaoTianPromptLabel->Depth() - 1;
    emoji->SetText(content);
}

void UIHUDFix::UpdatePosition() {
    constexpr float FirstLine = 60, LineHeight = 30;
    // The PK line leaves room for its icon.
    constexpr engine::Vector3 PKLineOffset{20, 5, 0};
    engine::Vector3 place{0, FirstLine, 0};
    // Listed from the bottom up. With a guild and attributes but no title, the guild stands at 60,
    // the attributes at 90 and a PK line at (20, 125). Emptiness of the text decides, not
    // visibility, so a line that is merely hidden still takes its height.
    for (const Label& line : {m_LabelGuildName, m_LabelTittle, m_LabelAttr, m_LabelPKName}) {
        if (!line || line->Text().empty()) continue;
        line->Placement().SetLocalPosition(line == m_LabelPKName ? place + PKLineOffset : place);
        place.y += LineHeight;
    }
}

void UIHUDFix::SetFightState(bool state) {
    hud::SetShown(m_SpFightState, state);
}

void UIHUDFix::InitPetCaptureHud(int monsterID) {
    SetObjectState(m_SpriteCanCapture, Ioo::SceneManager()->IsInPetCapture(monsterID));
}
