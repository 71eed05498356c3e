// Takes what the user writes.
#pragma once

#include "engine/widgets/bound_event.h"
#include "engine/widgets/label.h"
#include "engine/widgets/touch_handler.h"

namespace engine {

// Writes into its label while its object is selected, which a click does. A caret blinks meanwhile.
class TextInput final : public Component, public TouchHandler {
 public:
    // Whether the user writes into any input.
    static bool IsWriting();

    Ref<Label> Shown;

    const std::string& Text() const { return m_Text; }
    void SetText(const std::string& text);
    BoundEvent Changed;
    // The user has pressed Enter.
    BoundEvent Submitted;

    void OnEnable() override { Show(); }
    void OnDisable() override { ShowCaret(false); }
    void Update() override;
    void OnKeys() override;

 private:
    void Show();
    void ShowCaret(bool typing);

    std::string m_Text;
    float m_Resting = 0;  // seconds since it was selected or written to
};

}  // namespace engine
