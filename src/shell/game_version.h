/*
 * Keeps one label up to date with the version and listens for requests to show it between Start
 * and OnDestroy.
 */
#pragma once

#include "engine/objects/scene_object.h"

namespace engine {
class Label;
}

// The label that shows the version.
class GameVersion final : public engine::Component {
 public:
    engine::Ref<engine::Label> m_VersionLabel;

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    void OnShowVersion(bool show);
};
