// Takes what the user writes.
#pragma once

#include "engine/widgets/bound_event.h"
#include "engine/widgets/label.h"

namespace engine {

// Writes into its label while its object is selected, which a click does.
class TextInput final : public Component {
 public:
    Ref<Label> Shown;

    const std::string& Text() const { return m_Text; }
    void SetText(const std::string& text);
    BoundEvent Changed;
    // The user has pressed Enter.
    BoundEvent Submitted;

    void OnEnable() override { Show(); }
    void Update() override;

 private:
    void Show();

    std::string m_Text;
};

}  // namespace engine
