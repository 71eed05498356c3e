/*
 * Describes the classes of the sequencer to the engine, with the fields, properties and methods
 * that can be reached through their description, and a lower limit for some of the values.
 */
#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/sequencer/sequencer.h"

namespace engine {

void ExposeSequencer() {
    // IsPlaying has no setter, and Time is written through SetTime, so a written time is clamped
    // and the events after it are undone.
    Describe<Sequencer>("Sequencer")
        .Base<Component>()
        .Field<&Sequencer::Duration>("Duration", AtLeast(0))
        .Property<&Sequencer::IsPlaying>()
        .Property<&Sequencer::Time, &Sequencer::SetTime>()
        .Methods<&Sequencer::Play, &Sequencer::Stop>();
    Describe<TimelineContainer>("TimelineContainer")
        .Base<Component>()
        .Fields<&TimelineContainer::Index, &TimelineContainer::AffectedObject>();
    Describe<AnimationCue>("AnimationCue")
        .Fields<&AnimationCue::Time, &AnimationCue::State>()
        .Field<&AnimationCue::Blend>("Blend", AtLeast(0))
        .Field<&AnimationCue::Clip>();
    Describe<AnimationTimeline>("AnimationTimeline").Base<Component>().Field<&AnimationTimeline::Cues>();
    Describe<SequenceEvent>("SequenceEvent")
        .Base<Component>()
        .Field<&SequenceEvent::FireTime>()
        .Field<&SequenceEvent::Duration>("Duration", AtLeast(0));
}

}  // namespace engine
