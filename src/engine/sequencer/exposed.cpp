#include "engine/exposed.h"
#include "engine/members/describe.h"
#include "engine/sequencer/sequencer.h"

namespace engine {

void ExposeSequencer() {
    Describe<Sequencer>("Sequencer")
        .Base<Component>()
        .Field<&Sequencer::Duration>("Duration", AtLeast(0))
        .Property<&Sequencer::IsPlaying>("IsPlaying")
        .Property<&Sequencer::Time, &Sequencer::SetTime>("Time")
        .Method<&Sequencer::Play>("Play")
        .Method<&Sequencer::Stop>("Stop");
    Describe<TimelineContainer>("TimelineContainer")
        .Base<Component>()
        .Field<&TimelineContainer::Index>("Index")
        .Field<&TimelineContainer::AffectedObject>("AffectedObject");
    Describe<AnimationCue>("AnimationCue")
        .Field<&AnimationCue::Time>("Time")
        .Field<&AnimationCue::State>("State")
        .Field<&AnimationCue::Blend>("Blend", AtLeast(0))
        .Field<&AnimationCue::Clip>("Clip");
    Describe<AnimationTimeline>("AnimationTimeline").Base<Component>().Field<&AnimationTimeline::Cues>("Cues");
    Describe<SequenceEvent>("SequenceEvent")
        .Base<Component>()
        .Field<&SequenceEvent::FireTime>("FireTime")
        .Field<&SequenceEvent::Duration>("Duration", AtLeast(0));
}

}  // namespace engine
