// A log of texts, such as a chat.
#pragma once

#include <deque>

#include "engine/widgets/label.h"

namespace engine {

// Shows the newest lines that its label has room for.
class TextList final : public Component {
 public:
    Ref<Label> Shown;

    // A line may be longer than the label is wide.
    void Add(const std::string& line);

 private:
    std::deque<std::string> m_Lines;
};

}  // namespace engine
