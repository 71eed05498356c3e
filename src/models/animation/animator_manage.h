#pragma once

#include <string>

#include "engine/base/callback.h"
#include "models/animation/motion_manager.h"

class CAnimatorExtend;

// The animation of one actor, wing or mount. Binds the owner to the CMotionManager on its model, and applies the
// extension to the model's clips. Without a CMotionManager every answer is false or 0.
class CAnimatorManage : public engine::Referable {
 public:
    using EventHandleUpdateAnimtorState = engine::Callback<>;

    // Wings and mounts get their extension here, actors in `Initialize`.
    explicit CAnimatorManage(CDynamicObject& owner);
    CAnimatorManage(const CAnimatorManage&) = delete;
    ~CAnimatorManage();

    void Initialize();
    void Update() {}

    // The mount of a rider plays the clip too. The answer is always false.
    bool CrossFade(const std::string& name, float fadeLength, float start, bool mirror);
    // The seconds of a clip at its speed: all of it, or up to a frame. 0 for an unknown clip.
    float GetAnimationLength(const std::string& name) const;
    float GetAnimationLength(const std::string& name, float frame) const;
    // Whether the clip plays without root bones.
    bool IsCameraIn(const std::string& name) const;
    bool IsPlaying(const std::string& name) const;
    // For whoever is being told an event: the clip's end has been told already, and another one blends in.
    bool TellsOfLeftClip() const;

    const engine::Ref<CMotionManager>& GetAnimatorManager() const { return MotionManager; }

    engine::Ref<CMotionManager> MotionManager;
    // Has the standing or walking actor choose its clip again.
    EventHandleUpdateAnimtorState AnimtorState;

 private:
    CMotionManager::Animation Find(const std::string& name) const;
    void InitAnimExtension(const std::string& fileName, const std::string& handler);
    void Subscribe();
    void Unsubscribe();
    void OnAnimationBegin(const CMotionManager::Animation& animation);
    void OnAnimationEnd(const CMotionManager::Animation& animation);
    void TellModel(const std::string& message, const CMotionManager::Animation& animation) const;

    engine::Ref<Agent> m_Agent;
    engine::Ref<CAnimatorExtend> _animExtension;
};
