#include "engine/widgets/text_input.h"

#include "engine/objects/scene_object.h"
#include "engine/widgets/touch_events.h"

namespace engine {

bool TextInput::IsWriting() {
    const Ref<SceneObject>& selected = Single<TouchEvents>().Selected();
    Ref<TextInput> input = selected ? selected->Get<TextInput>() : nullptr;
    return input && input->Running();
}

void TextInput::SetText(const std::string& text) {
    if (text == m_Text) return;
    m_Text = text;
    if (!Host().InScene()) return;
    Show();
    Changed.Raise(this);
}

void TextInput::Show() {
    if (Shown) Shown->SetText(m_Text);
}

void TextInput::ShowCaret(bool typing) {
    constexpr float blinkSeconds = 1;
    if (!typing || !Single<Input>().TypedText().empty()) m_Resting = 0;
    if (Shown) Shown->SetShowsCaret(typing && std::fmod(m_Resting, blinkSeconds) < blinkSeconds / 2);
    m_Resting += App::Get().Clock.UnscaledDelta();
}

static void TakeBackCharacter(std::string& text) {
    auto isContinued = [](char byte) { return (byte & 0xC0) == 0x80; };
    while (!text.empty() && isContinued(text.back())) text.pop_back();
    if (!text.empty()) text.pop_back();
}

void TextInput::Update() {
    ShowCaret(Single<TouchEvents>().Selected() == &Host());
}

void TextInput::OnKeys() {
    if (!Running()) return;
    const Input& input = Single<Input>();
    std::string text = m_Text;
    for (char byte : input.TypedText()) {
        if (byte == '\b')
            TakeBackCharacter(text);
        else
            text += byte;
    }
    SetText(text);
    if (input.WentDown(Key::Enter)) Submitted.Raise(this);
}

}  // namespace engine
