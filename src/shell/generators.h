#pragma once

#include "engine/objects/component.h"

// Generators stand in scenes and make the objects that live for the whole run, unless there is one already.

// Makes the game shell's object in its first frame.
class GlobalGenerator final : public engine::Component {
 public:
    void Start() override;
};

class UpdateGenerator final : public engine::Component {
 public:
    void Awake() override;
};
