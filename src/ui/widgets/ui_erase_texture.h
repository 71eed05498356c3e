#pragma once

#include "engine/objects/scene_object.h"

// Unfinished.
class CUIEraseTexture final : public engine::Component {
 public:
    float TargetProgess = 0;
    engine::Callback<> EraseMoveProgress;
};
