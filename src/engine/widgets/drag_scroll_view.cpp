#include "engine/widgets/drag_scroll_view.h"

namespace engine {

void DragScrollView::OnEnable() {
    // The object may have moved to another scroll view meanwhile.
    if (m_Started && (m_FindsItself || !m_Found)) FindScrollView();
}

void DragScrollView::Start() {
    m_Started = true;
    FindScrollView();
}

void DragScrollView::FindScrollView() {
    Ref<ScrollArea> nearest = Nearest();
    if (!scrollView) scrollView = nearest;
    m_FindsItself |= scrollView == nearest;
    m_Found = scrollView;
}

// Unless a script has set a scroll view, the one above counts: scripts move items from one to another.
void DragScrollView::Follow() {
    m_FindsItself = m_FindsItself && m_Found == scrollView;
    if (m_FindsItself) m_Found = scrollView = Nearest();
}

void DragScrollView::OnPress(bool pressed) {
    if (pressed) Follow();
    if (scrollView && Running()) scrollView->Press(pressed);
    if (!pressed) Follow();
}

void DragScrollView::OnDrag(Vector2 /*delta*/) {
    if (scrollView && Running()) scrollView->Drag();
}

void DragScrollView::OnScroll(float delta) {
    Follow();
    if (scrollView && Running()) scrollView->Scroll(delta);
}

}  // namespace engine
