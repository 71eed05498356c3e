// What plays clips, frame by frame.
#pragma once

#include <functional>

#include "engine/animation/clip_playback.h"
#include "engine/objects/live.h"

namespace engine {

// The base of the components that play clips on their object. While it is enabled it plays in every frame.
class ClipPlayer : public Component {
 public:
    void OnEnable() override { Single<Live<ClipPlayer>>().Enter(*this); }
    void OnDisable() override { Single<Live<ClipPlayer>>().Leave(*this); }

 protected:
    // Plays on, and gathers what there is to tell: also who has been posed. Calls nobody.
    virtual void Advance(float seconds, std::vector<Ref<Transform>>& posed) = 0;

    // The changes come first, then the events of the clips.
    std::vector<std::function<void()>> m_Changes;
    std::vector<DueEvent> m_DueEvents;
    // The event that is being told, or null.
    const DueEvent* m_Told = nullptr;

 private:
    friend class Animation;
    void TellChanges();
    void RunEvents();
};

// Moves all that is animated, and only then tells of it, so that everybody finds everything in its place.
class Animation final : public FrameService {
 public:
    void OnMotion() override;

    // For tests: state machines say that they have not begun yet.
    bool HoldsMachines = false;
};

}  // namespace engine
