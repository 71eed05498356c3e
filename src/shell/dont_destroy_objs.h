#pragma once

#include <vector>

#include "engine/objects/scene_object.h"

// Keeps objects of a scene alive when other scenes are loaded: its own and those that the scene lists.
class CDontDestroyObjs final : public engine::Component {
 public:
    std::vector<engine::Ref<engine::SceneObject>> m_objs;

    void Start() override {
        Host().Survive();
        for (const auto& object : m_objs) {
            if (object) object->Survive();
        }
    }
};
