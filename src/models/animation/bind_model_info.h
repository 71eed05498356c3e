#pragma once

#include <string>
#include <vector>

#include "engine/animation/state_machine_asset.h"
#include "engine/objects/scene_object.h"

// Sits on the stand-in for the player in a cutscene, and hands its props over to the player's real model.
class CBindModelInfo final : public engine::Component {
 public:
    // Takes the props off their bones.
    void GetBindModels();
    // Puts them on the bones of the same names.
    void SetBindModels(const engine::Ref<engine::SceneObject>& target);

    std::vector<engine::Ref<engine::SceneObject>> m_GameObjects;
    // One controller for each profession.
    std::vector<engine::Ref<engine::StateMachineAsset>> m_AnimatorControllers;

 private:
    struct ModelInfo {
        engine::Ref<engine::SceneObject> item;
        std::string parentName;
        engine::Vector3 localPosition;
        engine::Quaternion localRotation;
        engine::Vector3 localScale;
    };
    std::vector<ModelInfo> m_ModelInfos;
};
