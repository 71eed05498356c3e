#pragma once

#include <vector>

#include "engine/objects/scene_object.h"

namespace engine {
class Material;
class Panel;
class WidgetRoot;
}  // namespace engine

// Tells an effect's materials which rectangle of their scrolling list is visible, so that nothing spills over.
class CParticleUpdateUIPosition final : public engine::Component {
 public:
    // The objects whose materials are cut off.
    std::vector<engine::Ref<engine::SceneObject>> m_ListParticleSystem;
    // Where none is set, the nearest root above this object.
    engine::Ref<engine::WidgetRoot> m_UIRoot;

    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

    void Init();

 private:
    void FindPanel();
    void CancelClip();
    void UpdateClipArea();
    void OnClipMove(engine::Ref<engine::Panel> panel);
    void StopListening();
    std::vector<engine::Ref<engine::Material>> MaterialsWith(const char* property) const;

    // The nearest panel that clips softly.
    engine::Ref<engine::Panel> m_PanelMain;
    bool m_Started = false;
};
