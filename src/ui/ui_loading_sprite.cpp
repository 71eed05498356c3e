/*
 * Collects dots by name and lights as many as the bar's value asks for; Start must run before
 * InitShow, which otherwise finds no dots.
 */
#include "ui/ui_loading_sprite.h"

#include <cmath>

#include "core/logger.h"

void CUILoadingSprite::Start() {
    constexpr int Dots = 20;
    for (int i = 0; i < Dots; ++i) {
        if (auto dot = Host().Find(std::to_string(i)))
            m_objs.push_back(dot);
        else
            Logger::LogError("loading进度圈存在不存在的对象");
    }
}

void CUILoadingSprite::InitShow() {
    // Rounds up: a value of 0.12 gives 2.4, so three dots light.
    float lit = std::ceil(float(double(m_spriteProgress->Value()) / 0.05));
    for (size_t i = 0; i < m_objs.size(); ++i) m_objs[i]->SetActive(float(i) < lit);
}

void CUILoadingSprite::GetProgressValue() {
    auto bar = engine::ProgressBar::Current;
    if (bar && m_Label) m_Label->SetText(std::to_string(std::lrint(bar->Value() * 100)));
}
