#pragma once

#include "engine/objects/app.h"

// Marks the root object of the game's camera.
class RootGameCamera final : public engine::Component {
 public:
    // The root that woke last.
    static engine::Ref<engine::SceneObject>& Root() { return engine::Single<Slot>().Root; }

    void Awake() override { Root() = &Host(); }

 private:
    struct Slot {
        engine::Ref<engine::SceneObject> Root;
    };
};
