#include "engine/widgets/toggle.h"

namespace engine {

void Toggle::SetValue(bool value) {
    if (std::exchange(m_Value, value) == value || !Host().InScene()) return;
    Show();
    Changed.Raise(this);
}

void Toggle::OnClick() {
    if (Running()) SetValue(!m_Value);
}

void Toggle::Show() {
    if (Mark) Mark->SetActive(m_Value);
}

}  // namespace engine
