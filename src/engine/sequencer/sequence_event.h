// Something that happens at a time of a sequencer.
#pragma once

#include <vector>

#include "engine/objects/scene_object.h"

namespace engine {

class Sequencer;

// The base of all kinds of events. An event stands on a timeline container or below it, and counts while its object is
// active.
class SequenceEvent : public Component {
 public:
    // In seconds of the sequencer's time. Without a duration an event ends as soon as it has fired.
    float FireTime = 0, Duration = 0;
    float EndTime() const { return FireTime + Duration; }

    // The affected object of the event's container; null without one.
    Ref<SceneObject> AffectedObject() const;
    Ref<engine::Sequencer> Sequencer() const;

    virtual void FireEvent() {}
    // Called in every step after which the event is still running.
    virtual void ProcessEvent(float /*deltaTime*/) {}
    // The sequencer is switched off while the event runs, and on again.
    virtual void PauseEvent() {}
    virtual void ResumeEvent() {}
    // The sequencer is stopped after the event has fired, whether the event has ended or not.
    virtual void StopEvent() {}
    virtual void EndEvent() {}
    // The time is put back to before the event.
    virtual void UndoEvent() {}
    // The time is written while the event runs: to so many seconds after the event's beginning.
    virtual void SetTimeByHand(float /*seconds*/) {}

    // An editor asks what else the event refers to, and for a copy that shares nothing with its original.
    virtual std::vector<Ref<Object>> AdditionalObjects() const { return {}; }
    virtual void SetAdditionalObjects(const std::vector<Ref<Object>>& /*objects*/) {}
    virtual bool HasValidAdditionalObjects() const { return true; }
    virtual void MakeUnique() {}

 private:
    friend class engine::Sequencer;
    enum class Stage { Waiting, Running, Ended };
    Stage m_Stage = Stage::Waiting;
};

}  // namespace engine
