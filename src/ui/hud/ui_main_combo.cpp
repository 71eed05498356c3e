// The main screen's counter of hits in a row.
#include "actors/agent_player.h"
#include "combat/damage/damage_data_info.h"
#include "core/ioo.h"
#include "engine/assets/instantiate.h"
#include "engine/tweens/tween_group.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/sprite.h"
#include "tables/find.h"
#include "tables/records/table_define.h"
#include "ui/hud/hud_tools.h"
#include "ui/hud/ui_main.h"
#include "world/base_attribute.h"

namespace {

constexpr float ComboDigitStep = -38;
constexpr const char* ComboDigitPrefix = "UI_ZJM_LianJi_COMBO_10";

bool CountsForCombo(int beHitState, const SDamageDataInfo& damage, const engine::Ref<Agent>& damaged) {
    using enum SDamageDataInfo::BeHitState;
    auto player = Ioo::MainPlayer();
    auto attribute = player ? player->BaseAttribute() : nullptr;
    if (!attribute || damage.m_wAttackerCRID != uint32_t(attribute->CRID) || damaged == player) return false;
    return beHitState != Missed && (beHitState != Deadly || damage.IsPlayer) && damage.m_fDamageValue != 0;
}

}  // namespace

void CUIMain::InitMultiHit() {
    m_startMultiHitShowNum = Constant<int>(CTableDefine::MultiHitStartNum);
    m_multiHitMaxNum = Constant<int>(CTableDefine::MultiHitMaxNum);
    m_disappearMultiHitShowTime = Constant<int>(CTableDefine::MultiHitDisappearTime);
    if (m_MultiHitNum) startXPos = m_MultiHitNum->Placement().LocalPosition();
    HideMultiHit();
}

void CUIMain::HideMultiHit() {
    hud::SetShown(m_MultiHit, false);
    m_currentMultiHitNum = 0;
}

void CUIMain::OnMultiHitAdd(int beHitState, const std::shared_ptr<SDamageDataInfo>& damage,
                            const engine::Ref<Agent>& damaged) {
    if (!damage || !CountsForCombo(beHitState, *damage, damaged)) return;
    hud::RestartCountdown("ShowMultiHit", m_disappearMultiHitShowTime, {this, &CUIMain::HideMultiHit});
    if (m_currentMultiHitNum < m_multiHitMaxNum) ++m_currentMultiHitNum;
    if (m_currentMultiHitNum >= m_startMultiHitShowNum) ShowMultiHit();
}

void CUIMain::ShowMultiHit() {
    if (!m_MultiHit || !m_MultiHitNum) return;
    std::string now = std::to_string(m_currentMultiHitNum), before = std::to_string(m_currentMultiHitNum - 1);
    std::ranges::reverse(now);
    std::ranges::reverse(before);
    while (m_multiHitNums.size() < now.size()) AddComboDigit();

    for (size_t place = 0; place < m_multiHitNums.size(); ++place) {
        const auto& [sprite, tween] = m_multiHitNums[place];
        hud::SetShown(sprite, place < now.size());
        if (!sprite || place >= now.size()) continue;
        // The digits that have changed belong to the group that jumps, and lie in front.
        bool hasChanged = place >= before.size() || before[place] != now[place];
        if (tween) tween->Group = hasChanged ? 1 : 0;
        sprite->SetDepth(hasChanged ? 3 : 2);
        sprite->SetSpriteName(std::string(ComboDigitPrefix) + now[place]);
        sprite->ResizeToPixels();
    }
    hud::SetShown(m_MultiHit, true);
    m_MultiHit->Play();
}

void CUIMain::AddComboDigit() {
    size_t place = m_multiHitNums.size();
    Object digit = engine::Instantiate(&m_MultiHitNum->Host(), m_MultiHitNumParentTrans);
    digit->Name = std::to_string(place);
    digit->Placement().SetLocalPosition(startXPos + engine::Vector3(ComboDigitStep * float(place), 0, 0));
    digit->Placement().SetLocalScale(engine::Vector3::One);
    m_multiHitNums.push_back({digit->Get<engine::Sprite>(), digit->Get<engine::ScaleTween>()});
}
