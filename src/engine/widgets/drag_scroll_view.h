// Lets the user scroll by touching what lies inside the content.
#pragma once

#include "engine/widgets/scroll_area.h"
#include "engine/widgets/touch_handler.h"

namespace engine {

// Hands the touches of its object on to a scroll view.
class DragScrollView : public Component, public TouchHandler {
 public:
    // The nearest scroll view above, until another is set.
    Ref<ScrollArea> scrollView;

    void FindScrollView();
    void OnPress(bool pressed) override;
    void OnDrag(Vector2 delta) override;
    void OnScroll(float delta) override;
    void OnEnable() override;
    void Start() override;

 protected:
    virtual Ref<ScrollArea> Nearest() const { return Host().GetInParents<ScrollView>(); }

 private:
    void Follow();

    Ref<ScrollArea> m_Found;
    bool m_FindsItself = false;
    bool m_Started = false;
};

}  // namespace engine
