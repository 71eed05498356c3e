// Something that happens at a time of a sequencer.
#pragma once

#include <vector>

#include "engine/objects/scene_object.h"

namespace engine {

class Sequencer;

// The base of all kinds of events. One stands on a timeline container or below it, and counts while its object is
// active.
class SequenceEvent : public Component {
 public:
    // In seconds of the sequencer's time. Without a duration it ends as soon as it has fired.
    float FireTime = 0, Duration = 0;
    float EndTime() const { return FireTime + Duration; }

    // That of its container; null without one.
    Ref<SceneObject> AffectedObject() const;
    Ref<engine::Sequencer> Sequencer() const;

    virtual void FireEvent() {}
    // In every step after which it is still running.
    virtual void ProcessEvent(float /*deltaTime*/) {}
    // While it runs, the sequencer is switched off, and on again.
    virtual void PauseEvent() {}
    virtual void ResumeEvent() {}
    // The sequencer is stopped after the event has fired, whether that has ended or not.
    virtual void StopEvent() {}
    virtual void EndEvent() {}
    // The time is put back to before the event.
    virtual void UndoEvent() {}
    // The time is written while it runs: so many seconds after its own beginning.
    virtual void SetTimeByHand(float /*seconds*/) {}

    // For an editor: what else the event refers to, and a copy that shares nothing with its original.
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
