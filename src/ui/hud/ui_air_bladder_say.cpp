#include "ui/hud/ui_air_bladder_say.h"

#include "engine/log/log.h"
#include "engine/tweens/tween_kinds.h"
#include "engine/widgets/label.h"
#include "ui/widgets/begin_tweens.h"
#include "ui/widgets/emoji_component.h"

void UIAirBladderSay::ShowAirBladder(const std::string& airBladderContent, float time) {
    constexpr float FadeSeconds = 1;
    if (m_npcSayContent) ShowLine(airBladderContent);
    if (m_tweenAlpha) TweenAlphaNewBegin(&m_tweenAlpha->Host(), FadeSeconds, 0, 1, time);
}

void UIAirBladderSay::ShowLine(const std::string& line) {
    if (!m_EmojiComp) m_EmojiComp = m_npcSayContent->Host().Get<EmojiComponent>();
    if (!m_EmojiComp) return m_npcSayContent->SetText(line);
    try {
        m_EmojiComp->SetContent(line);
    } catch (const std::exception& error) {
        m_npcSayContent->SetText(line);
        engine::LogText(error.what());
    }
}

void UIAirBladderSay::SetPPOffy(float ppOffy) {
    Placement().SetLocalPosition(Placement().LocalPosition() + engine::Vector3(0, ppOffy, 0));
}
