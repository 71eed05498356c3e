#pragma once

#include "engine/objects/app.h"

// A root component publishes its object when it wakes up, in the place of an earlier one.
template <class Marker>
class RootMarker : public engine::Component {
    using Object = engine::Ref<engine::SceneObject>;

 public:
    // The published object; null until there has been one.
    static Object Root() { return engine::Single<Slot>().Root; }

    void Awake() override { engine::Single<Slot>().Root = &Host(); }

 private:
    struct Slot {
        Object Root;
    };
};

// The camera of the widgets.
class RootUICamera final : public RootMarker<RootUICamera> {};
// The object below which the head-up displays stand.
class RootUIHUD final : public RootMarker<RootUIHUD> {};
class RootUIPanel final : public RootMarker<RootUIPanel> {};
