// Plays a piece of a film.
#pragma once

#include "engine/objects/live.h"
#include "engine/sequencer/sequence_event.h"
#include "engine/sequencer/timeline.h"

namespace engine {

// Runs through its time on the game's clock, and lets the timelines and events of its containers follow. Everything
// that the sequencer calls may stop it, write its time, deactivate it or destroy it.
class Sequencer final : public Component {
 public:
    // In seconds.
    float Duration = 10;
    Multicast<Ref<Sequencer>> PlaybackStarted, PlaybackFinished;

    // Plays from the present time on, and events that are due then happen inside the call. Harmless while the sequencer
    // plays.
    void Play();
    // Back to the time 0. The events that have fired are stopped, the latest first; also after the sequencer has
    // finished.
    void Stop();
    bool IsPlaying() const { return m_Playing; }

    float Time() const { return m_Time; }
    // Forward, events that are passed happen in the next step. Backward, events after the time are undone at once.
    void SetTime(float time);

    // Its children, in their order.
    std::vector<Ref<TimelineContainer>> Containers() const;

    void OnEnable() override;
    void OnDisable() override;

 private:
    friend class Sequencers;
    using Stage = SequenceEvent::Stage;

    void Advance(float seconds);
    // The event whose beginning or end is the earliest that is due; null when there is none.
    Ref<SequenceEvent> NextDue() const;
    void FireOrEnd(SequenceEvent& event);
    void UndoAfter(float time);
    template <class Call>
    void TellRunning(const Call& call);
    bool GoesOn() const { return m_Playing && Running(); }

    bool m_Playing = false;
    float m_Time = 0;
    // In the order in which the events fired.
    std::vector<Ref<SequenceEvent>> m_Fired;
};

// Moves all sequencers that play.
class Sequencers final : public FrameService {
 public:
    void OnMotion() override;
};

}  // namespace engine
