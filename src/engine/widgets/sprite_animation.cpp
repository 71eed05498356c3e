#include "engine/widgets/sprite_animation.h"

#include "engine/objects/app.h"

namespace engine {

const std::vector<std::string>& SpriteAnimation::Frames() const {
    Ref<Sprite> sprite = Host().Get<Sprite>();
    Ref<Atlas> atlas = sprite ? sprite->Atlas() : nullptr;
    if (atlas == m_FramesOf && NamePrefix == m_FramesPrefix) return m_Frames;
    m_FramesOf = atlas;
    m_FramesPrefix = NamePrefix;
    m_Frames.clear();
    if (!atlas) return m_Frames;
    for (const AtlasSprite& picture : atlas->Sprites) {
        if (picture.Name.starts_with(NamePrefix)) m_Frames.push_back(picture.Name);
    }
    std::sort(m_Frames.begin(), m_Frames.end());
    return m_Frames;
}

void SpriteAnimation::SetFrameIndex(int index) {
    m_FrameIndex = index;
    if (index < 0 || index >= FrameCount()) return;
    Ref<Sprite> sprite = Host().Get<Sprite>();
    sprite->SetSpriteName(Frames()[size_t(index)]);
    if (Snap) sprite->ResizeToPixels();
}

void SpriteAnimation::ResetToBeginning() {
    m_IsPlaying = true;
    m_Seconds = 0;
    SetFrameIndex(0);
}

void SpriteAnimation::Update() {
    int count = FrameCount();
    if (!m_IsPlaying || count < 2 || FrameRate <= 0) return;
    float period = 1 / float(FrameRate);
    m_Seconds += App::Get().Clock.UnscaledDelta();
    // Rounding must not cost a frame.
    int steps = int(m_Seconds / period + 0.001f);
    if (steps == 0) return;
    m_Seconds -= float(steps) * period;
    int next = m_FrameIndex + steps;
    if (!Loop && next >= count - 1) {
        m_IsPlaying = false;
        next = count - 1;
    }
    SetFrameIndex(next % count);
}

}  // namespace engine
