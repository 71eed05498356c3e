#pragma once

#include "engine/objects/scene_object.h"

// Unfinished.
class CUIWrapContentEx final : public engine::Component {
 public:
    engine::Callback<engine::Ref<engine::SceneObject>> OnCenterObject, OnUpdateCenterObject;
};
