#include "ui/screen_ratio.h"

#include <cmath>

#include "engine/input/screen.h"
#include "engine/particles/particle_system.h"
#include "engine/scenes/scene.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/widget_root.h"

void UIParticleResolutionAdaptive::Start() {
    uiRoot = engine::FindComponent<engine::WidgetRoot>();
    ps = Host().Get<engine::ParticleSystem>();
    UpdateScale();
}

void UIParticleResolutionAdaptive::Update() {
    if (engine::WidgetRoot::ScreenSize() != screenSize) UpdateScale();
}

void UIParticleResolutionAdaptive::UpdateScale() {
    if (!uiRoot || !ps) return;
    screenSize = engine::WidgetRoot::ScreenSize();
    float screen = screenSize.x / screenSize.y;
    float design = float(uiRoot->ManualWidth) / float(uiRoot->ManualHeight);
    ps->Placement().SetLocalScale(design > screen ? baseScale * (screen / design) : baseScale);
}

void MyStrech::Update() {
    const auto& screen = engine::Single<engine::Screen>();
    if (screen.Width == last_width && screen.Height == last_height) return;
    last_width = screen.Width;
    last_height = screen.Height;
    reset();
}

void MyStrech::reset() {
    const auto& screen = engine::Single<engine::Screen>();
    float ratio = (float(screen.Width) / base_width) / (float(screen.Height) / base_height);
    float scale = scale_base;
    switch (agin) {
        case Agin::Width:
            scale *= ratio;
            break;
        case Agin::Height:
            break;
        case Agin::Center:
            if (ratio < 1) scale *= ratio;
            break;
        default:
            return;
    }
    Placement().SetLocalScale({scale, scale, scale});
}

void CUIFixedPos::Start() {
    constexpr float Ratios[] = {1.7777778f, 1.3333334f};
    const auto& screen = engine::Single<engine::Screen>();
    float ratio = float(screen.Width) / float(screen.Height);
    size_t place = 0;
    while (place < std::size(Ratios) && std::abs(ratio - Ratios[place]) >= 0.01f) ++place;
    if (place < std::size(Ratios) && place < aspectRatio1LocalPos.size())
        Placement().SetLocalPosition(aspectRatio1LocalPos[place]);
}

void CUIKeepOffset::OnEnable() {
    mPanel = Host().Get<engine::Panel>();
}

void CUIKeepOffset::Update() {
    float y = Placement().LocalPosition().y + 8;
    if (mPanel && y != -mPanel->ClipOffset().y) mPanel->SetClipOffset({0, -y});
}
