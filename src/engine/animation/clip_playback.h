// How far a clip has been played.
#pragma once

#include "engine/animation/clip.h"
#include "engine/objects/scene_object.h"

namespace engine {

// An event whose time has been passed in this frame.
struct DueEvent {
    double Position;
    std::string Function;
    Ref<Object> Parameter;
    // Another clip blends in already.
    bool IsOfLeftClip = false;
};

// Runs through one clip, or through none for a while, and moves the objects that the clip has curves for.
class ClipPlayback {
 public:
    // In seconds; no clip, or one without a length, counts as one second long.
    static float LengthOf(const Ref<Clip>& clip);

    // The start is given in lengths of the clip.
    explicit ClipPlayback(float start = 0);

    // In lengths of the clip. The position goes on to count in loops, and also after the end.
    double Position() const { return m_Position; }

    // False until the first Advance.
    bool Begun() const { return m_Begun; }
    // Plays on for so many seconds of the clip, but the first time it only shows the start. The events on the way
    // become due, the start included.
    void Advance(const Ref<Clip>& clip, bool loops, double seconds, std::vector<DueEvent>& due);
    // Moves all objects to where the clip has them now; a weight below 1 moves them only that share of the way. Whoever
    // asked tells them, see Transform::TellPoses.
    void Pose(const Ref<Clip>& clip, bool loops, const SceneObject& root, float weight,
              std::vector<Ref<Transform>>& posed);

 private:
    void Bind(const Ref<Clip>& clip, const SceneObject& root);

    double m_Position;
    double m_Passed;  // events up to here have been due
    bool m_Begun = false;
    Ref<Clip> m_Bound;
    std::vector<Ref<Transform>> m_Targets;  // one for each track of m_Bound
};

}  // namespace engine
