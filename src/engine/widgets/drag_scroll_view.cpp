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

void DragScrollView::OnPress(bool pressed) {
    if (m_FindsItself && m_Found != scrollView) {
        m_Found = scrollView;
        m_FindsItself = false;
    }
    if (!scrollView || !Running()) return;
    scrollView->Press(pressed);
    if (!pressed && m_FindsItself) m_Found = scrollView = Nearest();
}

void DragScrollView::OnDrag(Vector2 /*delta*/) {
    if (scrollView && Running()) scrollView->Drag();
}

void DragScrollView::OnScroll(float delta) {
    if (scrollView && Running()) scrollView->Scroll(delta);
}

}  // namespace engine
