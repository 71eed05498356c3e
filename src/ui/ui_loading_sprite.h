// Widgets of the loading panel.
#pragma once

#include <vector>

#include "engine/objects/scene_object.h"
#include "engine/widgets/label.h"
#include "engine/widgets/progress_bar.h"

// Shows the progress as a ring of dots, and in percent.
class CUILoadingSprite final : public engine::Component {
 public:
    engine::Ref<engine::ProgressBar> m_spriteProgress;
    engine::Ref<engine::Label> m_Label;

    void Start() override;
    // Lights one dot for every twentieth of the progress.
    void InitShow();
    // Reads the bar that is changing at the moment.
    void GetProgressValue();

 private:
    std::vector<engine::Ref<engine::SceneObject>> m_objs;
};

// Makes the bar on its object follow another one.
class CUIKeepLoadValue final : public engine::Component {
 public:
    void Start() override { m_progressBarComponent = Host().Get<engine::ProgressBar>(); }
    void SetProgressBarValueSame(const engine::Ref<engine::ProgressBar>& go) {
        if (go && m_progressBarComponent) m_progressBarComponent->SetValue(go->Value());
    }

 private:
    engine::Ref<engine::ProgressBar> m_progressBarComponent;
};
