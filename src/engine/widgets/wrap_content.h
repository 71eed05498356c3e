// Makes an endless strip of a few objects.
#pragma once

#include "engine/objects/scene_object.h"

namespace engine {

class Panel;

// Stands on the content's object inside a scroll view that moves horizontally or vertically. A child that leaves the
// window on one side comes in again on the other.
class WrapContent final : public Component {
 public:
    // From one child to the next.
    int ItemSize = 100;
    // Places along the strip that may be taken, counted to the right and upwards from the first child; any when both
    // are equal.
    int MinIndex = 0, MaxIndex = 0;
    // Children far outside the window are inactive.
    bool CullsContent = true;
    // Called when a child takes a place: the child, its number among the children, and the place.
    Callback<Ref<SceneObject>, int, int> InitializeItem;

    void Start() override;
    // Happens by itself whenever the content moves.
    void Wrap();

 private:
    void Initialize(int number);

    std::vector<Ref<Transform>> m_Items;
    Ref<Panel> m_Panel;
    float Vector3::*m_Axis = &Vector3::x;
};

}  // namespace engine
