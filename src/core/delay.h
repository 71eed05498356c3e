#pragma once

#include "engine/objects/scene_object.h"

// Hides its object when it starts, and shows it after a time.
class Delay final : public engine::Component {
 public:
    float delayTime = 1;

    void Start() override {
        Host().SetActive(false);
        CallAfter(&Delay::Show, delayTime);
    }

 private:
    void Show() { Host().SetActive(true); }
};
