#include "engine/widgets/widget_layout.h"

#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/widget_root.h"

namespace engine {

static constexpr int UnnamedLayer = 0;

// The camera that draws a panel also looks for what is touched, and goes by each object's layer. So widgets take the
// panel's, and so does all that names none.
static void TakeLayer(SceneObject& object, int layer) {
    if (layer != UnnamedLayer && (object.Layer() == UnnamedLayer || object.Get<Widget>())) object.SetLayer(layer);
    if (object.Get<Panel>()) layer = object.Layer();
    for (const Ref<Transform>& child : object.Placement().Children()) TakeLayer(child->Host(), layer);
}

void WidgetLayout::OnParentChanged(SceneObject& object) {
    // Panels themselves hang below the screen's root.
    Ref<Transform> above = object.Placement().Parent();
    while (above && !above->Host().Get<Panel>() && !above->Host().Get<WidgetRoot>()) above = above->Parent();
    TakeLayer(object, above ? above->Host().Layer() : UnnamedLayer);
    for (const Ref<Widget>& widget : object.GetAllInChildren<Widget>(true)) widget->FindPanel();
}

void WidgetLayout::OnDrawing() {
    CheckScreen();
    FollowAnchors();
    for (const Ref<Panel>& panel : Panels) {
        if (panel->Running()) panel->Refresh();
    }
    // Text that is drawn again may need a larger texture once more.
    constexpr int MostPasses = 3;
    int pass = 0;
    do {
        if (HasLostText()) RedrawLostText();
        for (const Ref<Panel>& panel : Panels) {
            if (panel->Running() && panel->IsOutdated()) panel->Refresh();
        }
    } while (HasLostText() && ++pass < MostPasses);
    // What fills even the greatest texture would never rest. Coarser letters need less room.
    if (HasLostText()) m_GreatestFineness = std::max(1.0f, m_GreatestFineness / 2);
}

bool WidgetLayout::HasLostText() const {
    return m_FontVersion != Single<Fonts>().TextureVersion;
}

void WidgetLayout::RedrawLostText() {
    m_FontVersion = Single<Fonts>().TextureVersion;
    for (const Ref<Panel>& panel : Panels) {
        for (const Ref<Widget>& widget : panel->Widgets()) {
            if (As<Label>(widget)) widget->Invalidate();
        }
    }
}

void WidgetLayout::FollowAnchors() {
    // A rectangle may follow others that follow others again, in any order. Two rectangles that follow each other never
    // rest.
    constexpr int MostPasses = 10;
    bool moved = true;
    for (int pass = 0; moved && pass < MostPasses; ++pass) {
        moved = false;
        for (size_t i = 0; i < Anchored.size(); ++i) moved |= Anchored[i]->FollowAnchors();
    }
}

void WidgetLayout::CheckScreen() {
    Vector2 size = WidgetRoot::ScreenSize();
    float fineness = 1;
    for (size_t i = 0; i < Roots.size(); ++i) {
        Roots[i]->UpdateScale();
        fineness = std::max(fineness, size.y / float(std::max(1, Roots[i]->ActiveHeight())));
    }
    Single<Fonts>().SetFineness(std::min(fineness, m_GreatestFineness));
    if (size == m_ScreenSize) return;
    m_ScreenSize = size;
    ++m_ViewVersion;
}

}  // namespace engine
