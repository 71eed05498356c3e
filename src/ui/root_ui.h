#pragma once

#include "engine/objects/app.h"

// Publishes its object when it wakes up. A later one takes the place of an earlier one.
template <class Marker>
class RootMarker : public engine::Component {
    using Object = engine::Ref<engine::SceneObject>;

 public:
    // Null until there has been one.
    static Object Root() { return engine::Single<Slot>().Root; }

    void Awake() override { engine::Single<Slot>().Root = &Host(); }

 private:
    struct Slot {
        Object Root;
    };
};

// The camera of the widgets.
class RootUICamera final : public RootMarker<RootUICamera> {};
// What the head-up displays are below.
class RootUIHUD final : public RootMarker<RootUIHUD> {};
class RootUIPanel final : public RootMarker<RootUIPanel> {};
