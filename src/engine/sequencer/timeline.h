// What a sequencer does with one object.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/clip.h"
#include "engine/objects/scene_object.h"

namespace engine {

// What the affected object does from a time on, until the next cue.
struct AnimationCue {
    float Time = 0;
    // A state of the object's state machine, and the blend into it in lengths of the state before.
    std::string State = {};
    float Blend = 0;
    // Or a clip whose curves move the object, as a camera is moved. The clip's events are not called.
    Ref<engine::Clip> Clip = {};
};

// Animates the affected object of the container that it stands on or below.
class AnimationTimeline final : public Component {
 public:
    std::vector<AnimationCue> Cues;

    // Takes up the cue that is due anew, with whatever object the container has now.
    void StartAgain() { m_Cue = -1; }

 private:
    friend class Sequencer;
    void Show(float time);
    void PlayState(const AnimationCue& cue, SceneObject& actor, float seconds) const;

    // The cue whose state plays, and the life of the object in which it does.
    int m_Cue = -1;
    int m_Activations = 0;
};

// A child of a sequencer, with the timelines and events of one object. Inactive, it is left out.
class TimelineContainer final : public Component {
 public:
    // What a container is called.
    static std::string NameFor(const SceneObject& affected) { return "Timelines for " + affected.Name; }

    int Index = 0;
    Ref<SceneObject> AffectedObject;

    std::vector<Ref<AnimationTimeline>> Timelines() const { return Host().GetAllInChildren<AnimationTimeline>(true); }
};

}  // namespace engine
