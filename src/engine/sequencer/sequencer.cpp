/*
 * Moves the time of sequencers and calls their events in the order in which beginnings and ends
 * fall due. In each frame OnMotion hands the clock's delta to Advance, which takes events from
 * NextDue until none is left, then processes the running ones and shows the timelines. An event
 * goes from waiting to running to ended, and stays in m_Fired meanwhile so that Stop and SetTime
 * can take it back. Since events can change the sequencer, loops over m_Fired that call them use a
 * copy, and Advance checks its state again after calls.
 */
#include "engine/sequencer/sequencer.h"

#include <algorithm>

namespace engine {

// An end is a sum, which may come out a hair after the beginning that is meant to follow it.
constexpr float EndTolerance = 1e-4f;

Ref<SceneObject> SequenceEvent::AffectedObject() const {
    auto container = Host().GetInParents<TimelineContainer>();
    return container ? container->AffectedObject : nullptr;
}

Ref<Sequencer> SequenceEvent::Sequencer() const {
    return Host().GetInParents<engine::Sequencer>();
}

void Sequencers::OnMotion() {
    // A sequencer that another one's end sets going has its first step in the next frame.
    auto playing = Single<Live<Sequencer>>().Snapshot();
    std::erase_if(playing, [](const Ref<Sequencer>& sequencer) { return !sequencer->IsPlaying(); });
    for (const Ref<Sequencer>& sequencer : playing) {
        // Asked again, since a sequencer that moved earlier in this loop may have stopped or
        // destroyed this one.
        if (sequencer && sequencer->GoesOn()) Guarded([&] { sequencer->Advance(App::Get().Clock.Delta()); });
    }
}

template <class Call>
void Sequencer::TellRunning(const Call& call) {
    for (const Ref<SequenceEvent>& event : std::vector(m_Fired)) {
        if (event && event->m_Stage == Stage::Running) Guarded([&] { call(*event); });
    }
}

void Sequencer::OnEnable() {
    Single<Live<Sequencer>>().Enter(*this);
    TellRunning([](SequenceEvent& event) { event.ResumeEvent(); });
}

void Sequencer::OnDisable() {
    Single<Live<Sequencer>>().Leave(*this);
    TellRunning([](SequenceEvent& event) { event.PauseEvent(); });
}

std::vector<Ref<TimelineContainer>> Sequencer::Containers() const {
    std::vector<Ref<TimelineContainer>> containers;
    for (const Ref<Transform>& child : Placement().Children()) {
        if (auto container = child->Host().Get<TimelineContainer>()) containers.push_back(container);
    }
    return containers;
}

// After the end the time is still at Duration, so Play finishes again at once unless Stop or
// SetTime has put the time back.
void Sequencer::Play() {
    if (std::exchange(m_Playing, true)) return;
    Ref<Sequencer> self = this;
    PlaybackStarted.Raise(self);
    if (self && GoesOn()) Advance(0);
}

void Sequencer::Stop() {
    m_Playing = false;
    m_Time = 0;
    for (const auto& timeline : Host().GetAllInChildren<AnimationTimeline>(true)) timeline->StartAgain();
    auto fired = std::exchange(m_Fired, {});
    for (auto event = fired.rbegin(); event != fired.rend(); ++event) {
        if (!*event) continue;
        (*event)->m_Stage = Stage::Waiting;
        Guarded([&] { (*event)->StopEvent(); });
    }
}

void Sequencer::SetTime(float time) {
    time = time > 0 ? std::min(time, Duration) : 0;
    bool isBackward = time < std::exchange(m_Time, time);
    for (const auto& timeline : Host().GetAllInChildren<AnimationTimeline>(true)) timeline->StartAgain();
    if (isBackward) UndoAfter(time);
    TellRunning([time](SequenceEvent& event) { event.SetTimeByHand(time - event.FireTime); });
}

void Sequencer::UndoAfter(float time) {
    auto fired = m_Fired;
    std::erase_if(m_Fired, [time](const Ref<SequenceEvent>& event) { return !event || event->FireTime > time; });
    for (auto entry = fired.rbegin(); entry != fired.rend(); ++entry) {
        SequenceEvent* event = entry->get();
        if (!event || event->m_Stage == Stage::Waiting) continue;
        // An event from 2 to 5 that has ended waits again when the time goes back to 1, runs again
        // at 3 and stays ended at 6.
        if (event->FireTime > time) {
            event->m_Stage = Stage::Waiting;
            Guarded([event] { event->UndoEvent(); });
        } else if (event->EndTime() - EndTolerance > time) {
            event->m_Stage = Stage::Running;
        }
    }
}

void Sequencer::Advance(float seconds) {
    Ref<Sequencer> self = this;
    auto goesOn = [&] { return self && GoesOn(); };
    m_Time = std::min(m_Time + seconds, Duration);
    // However long the step, all events happen in the order of their time.
    while (Ref<SequenceEvent> event = NextDue()) {
        FireOrEnd(*event);
        if (!goesOn()) return;
    }
    TellRunning([seconds](SequenceEvent& event) { event.ProcessEvent(seconds); });
    if (!goesOn()) return;
    for (const auto& timeline : Host().GetAllInChildren<AnimationTimeline>()) {
        if (timeline) timeline->Show(m_Time);
        if (!goesOn()) return;
    }
    if (m_Time < Duration) return;
    // Cleared before the listeners hear of it: one that sets the time to 0 and calls Play would
    // otherwise find the sequencer still playing, and Play would do nothing.
    m_Playing = false;
    PlaybackFinished.Raise(self);
}

Ref<SequenceEvent> Sequencer::NextDue() const {
    Ref<SequenceEvent> next;
    float earliest = 0;
    auto consider = [&](const Ref<SequenceEvent>& event, float moment) {
        // On a tie the one considered first stays, so an end comes before a beginning.
        if (!(moment <= m_Time) || (next && moment >= earliest)) return;
        next = event;
        earliest = moment;
    };
    // Running events are looked up in m_Fired and not in the tree, so they end even when their
    // object has been deactivated meanwhile.
    for (const Ref<SequenceEvent>& event : m_Fired) {
        // With A from 0 to 2 and B from 2 on, a step from 1 to 3 ends A at 1.9999 and then fires B
        // at 2.
        if (event && event->m_Stage == Stage::Running) consider(event, event->EndTime() - EndTolerance);
    }
    for (const Ref<SequenceEvent>& event : Host().GetAllInChildren<SequenceEvent>()) {
        if (event->m_Stage == Stage::Waiting) consider(event, event->FireTime);
    }
    return next;
}

void Sequencer::FireOrEnd(SequenceEvent& event) {
    if (event.m_Stage == Stage::Running) {
        event.m_Stage = Stage::Ended;
        return Guarded([&] { event.EndEvent(); });
    }
    // Entered before the call, so that a Stop inside FireEvent finds the event and calls its
    // StopEvent.
    event.m_Stage = Stage::Running;
    m_Fired.push_back(&event);
    Guarded([&] { event.FireEvent(); });
}

}  // namespace engine
