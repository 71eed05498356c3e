#pragma once

#include <vector>

#include "engine/objects/component.h"

// Shows one item of a list.
// Unfinished.
class UIListCell final : public engine::Component {
 public:
    int dataIndex = 0;
};

// A long list of which only the visible part has cells.
// Unfinished.
class UIListView final : public engine::Component {
 public:
    using OnInit =
        engine::Callback<const engine::Ref<UIListView>&, const engine::Ref<UIListCell>&, const engine::Value&>;
    using OnTouchEvent = engine::Callback<const engine::Ref<UIListView>&, const engine::Ref<UIListCell>&,
                                          const engine::Ref<engine::SceneObject>&>;
    // Fills a cell.
    OnInit onInit;
    OnTouchEvent onClick;

    void AddData(const engine::Value& data) { m_Values.push_back(data); }
    void RemoveAll() { m_Values.clear(); }
    // Nil outside the list.
    engine::Value GetData(int index) const {
        return index >= 0 && size_t(index) < m_Values.size() ? m_Values[size_t(index)] : engine::Value();
    }
    // Scrolls until the item is in view.
    void LookAt(int /*index*/, bool /*autoSelect*/) {}

 private:
    std::vector<engine::Value> m_Values;
};
