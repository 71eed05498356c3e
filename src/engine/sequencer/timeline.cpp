/*
 * Brings the affected object to what the latest cue asks for at a given time. A cue's clip poses
 * the object anew in each call, while its state goes to the state machine only when the cue or the
 * object's activation count has changed.
 */
#include "engine/sequencer/timeline.h"

#include "engine/animation/state_machine.h"

namespace engine {

void AnimationTimeline::Show(float time) {
    auto container = Host().GetInParents<TimelineContainer>();
    Ref<SceneObject> actor = container ? container->AffectedObject : nullptr;
    if (!actor || !actor->ActiveInTree()) return;
    auto due = Cues.end();
    for (auto cue = Cues.begin(); cue != Cues.end(); ++cue) {
        // The cues need not be sorted, and of two with the same time the later one in the list
        // wins.
        if (cue->Time <= time && (due == Cues.end() || cue->Time >= due->Time)) due = cue;
    }
    if (due == Cues.end()) return;

    float seconds = time - due->Time;
    std::vector<Ref<Transform>> posed;
    if (Ref<Clip> clip = due->Clip) {
        bool loops = clip->WrapMode == WrapMode::Loop || clip->WrapMode == WrapMode::PingPong;
        ClipPlayback(seconds / ClipPlayback::LengthOf(clip)).Pose(clip, loops, *actor, 1, posed);
    }
    // A machine forgets its state when its object is deactivated.
    int number = int(due - Cues.begin());
    if (number != m_Cue || m_Activations != actor->Activations()) {
        PlayState(*due, *actor, seconds);
        m_Cue = number;
        m_Activations = actor->Activations();
    }
    Transform::TellPoses(posed);
}

// Plays the cue's state from so many seconds into it.
void AnimationTimeline::PlayState(const AnimationCue& cue, SceneObject& actor, float seconds) const {
    auto machine = actor.Get<StateMachine>();
    if (!machine || cue.State.empty()) return;
    auto state = machine->Asset() ? machine->Asset()->Find(StateHash(cue.State)) : nullptr;
    // Counted in lengths of the clip: 3 seconds at speed 2 in a clip of 4 seconds give 1.5.
    float start = state ? seconds * state->Speed / ClipPlayback::LengthOf(state->Clip) : 0;
    // Show writes m_Cue only after this call, so the first state after StartAgain still sees -1
    // and begins without a blend.
    machine->CrossFade(cue.State, m_Cue < 0 ? 0 : cue.Blend, start);
}

}  // namespace engine
