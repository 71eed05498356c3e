#pragma once

#include <algorithm>
#include <vector>

#include "engine/maths/curve.h"
#include "engine/objects/scene_object.h"

namespace engine {
class Panel;
class PanelSpring;
}  // namespace engine
class CUICenterOnChild;
class CUIScrollViewEx;
class ScrollWindow;

// Makes an endless strip of its children, which grow towards the middle of the window. Stands beside a
// CUICenterOnChild, in a CUIScrollViewEx that moves along one axis.
class CUIWrapContentEx final : public engine::Component {
    using Object = const engine::Ref<engine::SceneObject>&;
    using Child = engine::Ref<engine::Transform>;

 public:
    // The scale over the distance from the middle, which is 1 at the window's edges.
    engine::Curve m_CurveItemScale{std::vector<engine::Curve::Key>()};
    // The child that is chosen for the middle; and the one near it, in each frame in which the strip is scaled.
    engine::Callback<engine::Ref<engine::SceneObject>> OnCenterObject, OnUpdateCenterObject;
    int itemSize = 100;
    float m_fSpringStrength = 8;
    // The distance from one child to the next.
    int gridSize = 100;
    bool cullContent = true;
    // The places that may be taken, counted to the right and upwards; any when both are equal.
    int minIndex = 0, maxIndex = 0;
    // Gets a child, its number among the children, and its place in the strip.
    engine::Callback<Object, int, int> onInitializeItem;

    void Awake() override { maxIndex = std::max(minIndex, maxIndex); }
    void Start() override;
    void Update() override;

    void InitItem();
    // Both methods collect the children and line them up.
    void SortBasedOnScrollMovement();
    void SortAlphabetically();
    void ResetChildPositions();
    void WrapContent();
    void UpdateScale();

    // Templates bind these to items and buttons.
    void OnClickMove(Object object);
    void OnNext(Object /*object*/) { MoveBy(-float(itemSize)); }
    void OnFront(Object /*object*/) { MoveBy(float(itemSize)); }
    void OnRight(Object /*object*/) { MoveBy(-float(gridSize)); }
    void OnLeft(Object /*object*/) { MoveBy(float(gridSize)); }
    // Scrolls to a local position of the panel.
    void StartMove(const engine::Vector3& position);

 private:
    bool CacheScrollView();
    bool CollectChildren();
    ScrollWindow Window() const;
    engine::Vector3 Axis() const { return mHorizontal ? engine::Vector3::Right : engine::Vector3::Up; }
    // False when the child's new place is not allowed.
    bool Wrap(const Child& child, int index, const ScrollWindow& window);
    void Initialize(const Child& item, int index, int size);
    void UpdateItem(const Child& item, int index) { Initialize(item, index, itemSize); }
    void CenterItem(const Child& item, int index);
    void MoveBy(float way);

    void OnMove(const engine::Ref<engine::Panel>& /*panel*/) { WrapContent(); }
    void OnUpdateScale() { mNeedUpdateScale = true; }
    void OnCenter(Object object) { OnCenterObject(object); }
    void OnMoveFinish();

    // The scales that the children had when they were collected first.
    std::vector<engine::Vector3> m_ListItemScale;
    engine::Ref<CUICenterOnChild> m_UICenterOnChild;
    engine::Ref<engine::Panel> mPanel;
    engine::Ref<CUIScrollViewEx> mScroll;
    bool mHorizontal = false;
    bool mFirstTime = true;
    std::vector<Child> mChildren;
    bool mIsMoving = false;
    engine::Ref<engine::PanelSpring> mSpringPanel;
    bool mNeedUpdateScale = false;
};
