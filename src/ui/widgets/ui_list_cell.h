#pragma once

#include <string>

#include "engine/base/enum_names.h"
#include "engine/maths/shapes.h"
#include "engine/objects/component.h"
#include "engine/widgets/touch_handler.h"

class UIListCell;
class UIListView;

// Hands the touches of one collider inside a cell on to the list.
class UIListCellTrigger : public engine::Component, public engine::TouchHandler {
 public:
    engine::Ref<UIListView> listView;
    engine::Ref<UIListCell> listCell;

    void OnDragStart() override;
    void OnDragEnd() override;
    void OnClick() override;
    void OnPress(bool pressed) override;
    void OnScroll(float turns) override;
    // A cell that scrolls out of view under the finger never hears of the drag's end.
    void OnDisable() override { m_Dragging = false; }

 private:
    bool m_Dragging = false;
};

// Shows one item of a list after another. A cell is as large as its widgets and its padding.
class UIListCell final : public UIListCellTrigger {
 public:
    NAMED_ENUM(State, Normal, Selected, Disabled);
    // When the cell measures itself: after each fill, also in every frame, or never.
    NAMED_ENUM(SizeMode, Once, Update, Custom);

    std::string cellStyle;
    // So many cells are made when the list wakes.
    int precreateCount = 0;
    // The measured bounds, in the cell's own space.
    engine::Bounds m_Bounds;
    // Left, top, right and bottom.
    engine::Vector4 padding;
    SizeMode sizeMode = SizeMode::Once;
    bool updateBoundsOnInit = true;
    // Whether the widgets follow their anchors before the cell is measured.
    bool m_RequireUpdateWidgets = false;
    // The objects that show the states; each may be missing.
    engine::Ref<engine::SceneObject> m_NormalState, m_SelectedState, m_DisabledState;

    // The cell is bound to an item. A free cell remembers its last item, and takes that back without being filled
    // again.
    bool actived = false;
    int dataIndex = -1;
    // The generation of the list's data to which the index belongs.
    int checksum = 0;

    State state() const { return m_State; }
    // The state shows from the next frame on.
    void SetState(State state);
    void SetIntState(int state);
    engine::Bounds bounds() const;
    engine::Vector2 size() const;
    void UpdateBounds();
    // Moves the padded top left corner.
    void SetPosition(float x, float y);

    void Awake() override;
    void Start() override;
    void Update() override;

 private:
    void UpdateWidgets() const;

    State m_State = State::Normal;
    // The state objects wait to be switched.
    bool m_Dirty = false;
};
