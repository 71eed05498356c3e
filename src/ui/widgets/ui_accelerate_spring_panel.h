#pragma once

#include "engine/objects/scene_object.h"

// Unfinished.
class CUIAccelerateSpringPanel final : public engine::Component {
 public:
    engine::Callback<> onFinished;
};
