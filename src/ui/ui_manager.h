#pragma once

#include "engine/objects/app.h"

// The root of the screen's widgets, which outlives the scenes.
class UIManager final : public engine::Component {
 public:
    static engine::Ref<UIManager> Instance() { return engine::Single<engine::Ref<UIManager>>(); }

    engine::Ref<engine::Transform> Root;

    void Awake() override {
        Host().Survive();
        engine::Single<engine::Ref<UIManager>>() = this;
        Root = &Placement();
    }
};
