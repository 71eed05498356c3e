#pragma once

#include <string>

#include "engine/objects/component.h"

class EmojiComponent;
namespace engine {
class AlphaTween;
class Label;
}  // namespace engine

// A speech bubble over an actor.
class UIAirBladderSay final : public engine::Component {
 public:
    engine::Ref<engine::Label> m_npcSayContent;
    engine::Ref<engine::AlphaTween> m_tweenAlpha;

    // Shows the line for so many seconds, then fades it out.
    void ShowAirBladder(const std::string& airBladderContent, float time);
    // Raises the bubble.
    void SetPPOffy(float ppOffy);

 private:
    void ShowLine(const std::string& line);

    engine::Ref<EmojiComponent> m_EmojiComp;
};
