#pragma once

#include <string>

#include "engine/widgets/debug_overlay.h"
#include "models/animation/motion_manager.h"

// A tool for makers of models. On a model, it offers buttons that play the model's attacks, and shows the frame.
class CPlayAnimatorDemo final : public engine::OverlayComponent {
 public:
    void Start() override;
    void Update() override;
    void OnOverlay(engine::DebugOverlay& overlay) override;

    float GetAnimationLength(const std::string& name) const;
    engine::Routine PlayAttack();
    engine::Routine PlayHit();

    bool mirror = false;
    bool rotate = false;

 private:
    void OnBegin(const CMotionManager::Animation& animation);
    void OnEnd(const CMotionManager::Animation& animation);
    void OnLoop(const CMotionManager::Animation& animation);
    void ShowFrame(engine::DebugOverlay& overlay);

    engine::Ref<CMotionManager> motionControl;
    int m_iCurrentFrame = 0;
    float m_fStartTime = 0, m_fEndTime = 0;
    std::string m_strCurrentAnimationName;
};
