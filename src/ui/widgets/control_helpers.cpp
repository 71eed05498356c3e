/*
 * Connects three controls to what follows from their events: a faded background is switched off,
 * search text becomes a list of matches for a script, and a slider's value goes to another script.
 */
#include "ui/widgets/control_helpers.h"

#include "core/ioo.h"
#include "core/logger.h"
#include "engine/log/log.h"
#include "engine/members/type_of.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/text_input.h"
#include "features/auction_manager.h"
#include "scripting/lua_script_mgr.h"
#include "world/main_player_info.h"
#include "world/scene_manager.h"

void UIChatManager::OnTweenAlpha() const {
    auto tween = UIChatBackground ? UIChatBackground->Get<engine::AlphaTween>() : nullptr;
    // The tween may also stand at another value, as after fading in; then the background stays.
    if (tween && tween->Value() == 0) UIChatBackground->SetActive(false);
}

void CSearchInput::OnChange() const {
    auto matches = std::make_shared<std::vector<std::shared_ptr<CAuctionManager::PropTextInfo>>>();
    const std::string& text = m_SearchInput->Text();
    // An empty text skips the lookup, but the script is still called, with an empty list.
    if (!text.empty()) *matches = Ioo::User()->AuctionManager->GetPropTextInfos(text);
    CallLua("AuctionBuy.OnSearchChange", {matches});
}

void CSearchInput::OnSubmit() const {
    Logger::LogStep("OnSubmit : " + m_SearchInput->Text());
}

void UISameScreenPlayer::Change() const {
    if (m_UISlider) CallLua("PlayerSettingPanel.OnSameScreenPlayer", {m_UISlider->Value()});
}
