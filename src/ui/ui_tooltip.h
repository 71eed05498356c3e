#pragma once

#include "engine/base/value.h"
#include "engine/widgets/event_listener.h"

// Asks the scripts to show a tooltip when its widget is tapped. One is shown at a time.
class CUITooltip final : public engine::EventListener {
    using Tooltip = engine::Ref<CUITooltip>;

 public:
    using OnTooltip = engine::Callback<const Tooltip&, bool>;

    // The scripts' callback that shows and hides tooltips.
    static OnTooltip& onTooltip();
    // The tooltip that is shown; null without one.
    static Tooltip current();
    // Shows a tooltip in the place of the current one; null hides that.
    static bool ShowTooltip(const Tooltip& tooltip);
    // The tooltip of an object, added at the first call.
    static Tooltip Get(const engine::Ref<engine::SceneObject>& go) { return go->GetOrAdd<CUITooltip>(); }

    // The panel that shows the tooltip.
    int panelId = 0;
    // What the tooltip says.
    engine::Value data;
    // Where the widget was tapped last, in the world of the widgets.
    engine::Vector3 position;

    void Awake() override;
    void OnDisable() override;
    void OnDestroy() override;

 private:
    void OnTap(engine::Ref<engine::SceneObject> go);
};

// Closes its panel at once unless it was opened for the current tooltip.
class CUITooltipPanel final : public engine::Component {
 public:
    void Start() override;
};
