/*
 * Finds and changes objects of the scene and the widgets on them for the scripts. Most methods
 * work on what they are given and keep nothing. The grey mode of the panels is different: it
 * records the panels it has greyed in the shared instance, and the revert relies on that list.
 */
#include "actors/agent_player.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "engine/base/integers.h"
#include "engine/input/screen.h"
#include "engine/objects/scene_object.h"
#include "engine/rendering/material.h"
#include "engine/rendering/renderer.h"
#include "engine/widgets/grid.h"
#include "engine/widgets/label.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/widget_tools.h"
#include "features/tool/common_tool.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Widget;

Ref<SceneObject> CCommonTool::GetGameObject(Object parent, Text childName) {
    // A null parent is allowed. Both failures are logged with their own message and give null.
    auto child = parent ? parent->Find(childName) : nullptr;
    if (!child) Logger::LogError(parent ? "does not find child object::" + childName : "parent object does not");
    return child;
}

void CCommonTool::OnSetObjectLayerByLayerName(Text layerName) {
    Logger::LogStep("OnSetObjectLayerByLayerName ==== " + layerName);
    if (auto player = Ioo::MainPlayer()) player->MoveToLayer(layerName);
}

static engine::Pivot PivotOf(int number) {
    // Numbers from scripts are checked before the cast, as an enum would take any of them: 8
    // passes, while -1 and 9 throw.
    if (number >= engine::Pivot::TopLeft && number <= engine::Pivot::BottomRight) return engine::Pivot(number);
    throw std::out_of_range(fmt::format("expected a pivot from 0 to 8, found {}", number));
}

void CCommonTool::SetWidgetPivot(const Ref<Widget>& widget, int pivot) {
    widget->SetPivot(PivotOf(pivot));
}

void CCommonTool::SetUIGridPivot(const Ref<engine::Grid>& grid, int pivot) {
    // Without a grid the number isn't checked either, so a wrong pivot throws only when there is a
    // grid to set.
    if (grid) grid->Pivot = PivotOf(pivot);
}

std::vector<Ref<Widget>> CCommonTool::ItemsWidget(Object obj) {
    return obj->GetAllInChildren<Widget>();
}

std::vector<Ref<engine::Sprite>> CCommonTool::ItemsSprite(Object obj) {
    return obj->GetAllInChildren<engine::Sprite>();
}

std::vector<Ref<engine::Label>> CCommonTool::ItemsLabel(Object obj) {
    return obj->GetAllInChildren<engine::Label>();
}

void CCommonTool::ChangeAllChildrenDepth(const std::vector<Ref<Widget>>& widgets, int value) {
    int hundreds = engine::WrappingMultiply(value, 100);
    // The remainder keeps the order of the widgets within their hundred: with value 3, depth 245
    // becomes 345. A negative depth has a negative remainder, so -20 becomes 280.
    for (const auto& widget : widgets) widget->SetDepth(engine::WrappingAdd(hundreds, widget->Depth() % 100));
}

void CCommonTool::SetGameObjectAlpha(Object obj, float alpha) {
    for (const auto& widget : ItemsWidget(obj)) widget->SetAlpha(alpha);
}

engine::Vector3 CCommonTool::GetBoundsSize(const Ref<Transform>& transform) {
    return engine::WidgetBounds(transform).Size();
}

engine::Vector3 CCommonTool::GetResolutionValue(float x, float y, float z) {
    // The casts keep the fraction; whole numbers would give 1 instead of about 1.78. On a screen
    // with aspect 2 the vector grows by 1.125 on all three axes.
    float norm = float(Instance().m_normWidth) / float(Instance().m_normHeight);
    return engine::Vector3(x, y, z) * (engine::Single<engine::Screen>().Aspect() / norm);
}

void CCommonTool::AreaClip(Object obj, float x, float y, float z, float w, bool clipChildren) {
    obj->Walk(true, [&](const SceneObject& object) {
        auto renderer = object.Get<engine::Renderer>();
        auto material = renderer ? renderer->SharedMaterial() : nullptr;
        // Materials without this property are left alone, so the object may hold renderers of
        // other kinds.
        if (material && material->HasProperty("_AreaClip")) material->SetVector("_AreaClip", {x, y, z, w});
        // The result tells the walk whether to stop: without clipChildren it is true, and only the
        // object itself is clipped.
        return !clipChildren;
    });
}

void CCommonTool::SetPanelsGrayscaleMode(Object except) {
    // Starts from a clean list, so that a second call with another exception gives that panel its
    // colours back and records no panel twice.
    RevertPanelsGrayscaleMode();
    for (const auto& panel : engine::Panel::All()) {
        // Panels that don't show are not recorded, so the revert won't touch them.
        if (!panel || except == &panel->Host() || !panel->Host().ActiveInTree()) continue;
        panel->SetIsGrayScale(true);
        Instance().m_grayPanels.push_back(panel);
    }
}

void CCommonTool::RevertPanelsGrayscaleMode() {
    // The list is emptied before the loop, so a second revert finds nothing to do. A panel may
    // have gone since it was greyed, hence the test for null.
    for (const auto& panel : std::exchange(Instance().m_grayPanels, {})) {
        if (panel) panel->SetIsGrayScale(false);
    }
}
