#include "engine/widgets/wrap_content.h"

#include "engine/base/integers.h"
#include "engine/widgets/scroll_area.h"
#include "engine/widgets/touch_events.h"
#include "engine/widgets/widget_tools.h"

namespace engine {

void WrapContent::Start() {
    m_Panel = Host().GetInParents<Panel>();
    Ref<ScrollArea> scrollView = m_Panel ? m_Panel->Host().Get<ScrollArea>() : nullptr;
    if (!scrollView || scrollView->movement > ScrollArea::Movement::Vertical) return;
    bool horizontal = scrollView->movement == ScrollArea::Movement::Horizontal;
    m_Axis = horizontal ? &Vector3::x : &Vector3::y;

    m_Items = LastingChildren(Placement());
    for (int i = 0; i < int(m_Items.size()); ++i) {
        Vector3 place;
        place.*m_Axis = float(horizontal ? i * ItemSize : -i * ItemSize);
        m_Items[size_t(i)]->SetLocalPosition(place);
        Initialize(i);
    }
    m_Panel->ClipMoved += Callback<Ref<Panel>>(Ref(this), [this](const Ref<Panel>&) { Wrap(); });
    Wrap();
}

void WrapContent::Initialize(int number) {
    const Ref<Transform>& item = m_Items[size_t(number)];
    int place = RoundToInt32(item->LocalPosition().*m_Axis / float(ItemSize));
    Guarded([&] { InitializeItem(&item->Host(), number, place); });
}

void WrapContent::Wrap() {
    if (!m_Panel || !m_Panel->Holds(Placement())) return;
    Corners window = m_Panel->CornersIn(&Placement());
    float low = window[0].*m_Axis, high = window[2].*m_Axis;
    float length = float(ItemSize) * float(m_Items.size());
    bool atAnEnd = false;
    for (int i = 0; i < int(m_Items.size()); ++i) {
        Ref<Transform> item = m_Items[size_t(i)];
        if (!item) continue;
        Vector3 position = item->LocalPosition();
        // The child moves by whole lengths of the strip, so that the strip stays around the middle of the window.
        float strips = std::nearbyint((position.*m_Axis - (low + high) / 2) / length);
        if (strips != 0) {
            float next = position.*m_Axis - strips * length;
            int place = RoundToInt32(next / float(ItemSize));
            bool allowed = MinIndex == MaxIndex || (place >= MinIndex && place <= MaxIndex);
            atAnEnd |= !allowed;
            if (allowed) {
                position.*m_Axis = next;
                item->SetLocalPosition(position);
                Initialize(i);
            }
        }
        if (!CullsContent || !item || Single<TouchEvents>().IsPressed(&item->Host())) continue;
        float at = position.*m_Axis, margin = float(ItemSize);
        item->Host().SetActive(at > low - margin && at < high + margin);
    }
    // An endless strip has no limits; a strip that has come to its end keeps to them.
    if (Ref<ScrollArea> scrollView = m_Panel->Host().Get<ScrollArea>()) scrollView->restrictWithinPanel = atAnEnd;
}

}  // namespace engine
