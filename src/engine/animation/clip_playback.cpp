#include "engine/animation/clip_playback.h"

#include <cmath>

#include "engine/maths/interpolation.h"

namespace engine {

namespace {

// In lengths of a clip: rounding must neither lose an event nor make it late by a frame.
constexpr double Hair = 1e-5;
// In seconds: a shorter clip would run through thousands of loops in each frame.
constexpr float ShortestLength = 0.001f;
// In lengths of a clip: beyond, loops can no longer be counted.
constexpr float FarthestStart = 1e6f;
// In lengths of a clip and in one frame, however fast it plays: each loop calls all events.
constexpr double FarthestAdvance = 100;

bool PlaysBack(const Clip& clip, double loop) {
    return clip.WrapMode == WrapMode::PingPong && std::fmod(loop, 2) == 1;
}

Vector3 VectorAt(const std::vector<Curve>& curves, float time) {
    return {curves[0].Evaluate(time), curves[1].Evaluate(time), curves[2].Evaluate(time)};
}

Quaternion RotationAt(const std::vector<Curve>& curves, float time) {
    if (curves.size() == 3) return Quaternion::Euler(VectorAt(curves, time));
    glm::quat rotation(curves[3].Evaluate(time), curves[0].Evaluate(time), curves[1].Evaluate(time),
                       curves[2].Evaluate(time));
    return glm::normalize(rotation);
}

// Lerp does not quite reach its end.
template <class T>
T Toward(const T& from, const T& to, float weight) {
    return weight < 1 ? Lerp(from, to, weight) : to;
}

void Move(const ClipTrack& track, float time, float weight, Transform& target) {
    Vector3 position = target.LocalPosition(), scale = target.LocalScale();
    Quaternion rotation = target.LocalRotation();
    if (track.Position.size() == 3) position = Toward(position, VectorAt(track.Position, time), weight);
    if (track.Rotation.size() == 3 || track.Rotation.size() == 4)
        rotation = glm::normalize(glm::quat(Toward(rotation, RotationAt(track.Rotation, time), weight)));
    if (track.Scale.size() == 3) scale = Toward(scale, VectorAt(track.Scale, time), weight);
    target.PoseUntold(position, rotation, scale);
}

}  // namespace

float ClipPlayback::LengthOf(const Ref<Clip>& clip) {
    return clip && clip->Length >= ShortestLength ? clip->Length : 1;
}

ClipPlayback::ClipPlayback(float start)
    : m_Position(std::abs(start) <= FarthestStart ? start : 0), m_Passed(m_Position - Hair) {}

void ClipPlayback::Advance(const Ref<Clip>& clip, bool loops, double seconds, std::vector<DueEvent>& due) {
    double length = LengthOf(clip);
    if (std::exchange(m_Begun, true)) m_Position += std::min(FarthestAdvance, seconds / length);
    double until = m_Position + Hair, passed = std::exchange(m_Passed, until);
    if (!clip || clip->Events.empty() || passed == until) return;

    ptrdiff_t before = ptrdiff_t(due.size());
    double first = loops ? std::max(0.0, std::floor(passed)) : 0, last = loops ? std::floor(until) : 0;
    for (double loop = first; loop <= last; ++loop) {
        for (const ClipEvent& event : clip->Events) {
            double place = std::clamp(double(event.Time) / length, 0.0, 1.0);
            if (PlaysBack(*clip, loop)) place = 1 - place;
            // Where a ping-pong clip turns round, the loop before has passed the event.
            if (clip->WrapMode == WrapMode::PingPong && loop > 0 && place == 0) continue;
            double position = loop + place;
            if (position > passed && position <= until) due.push_back({position, event.Function, event.Parameter});
        }
    }
    std::stable_sort(due.begin() + before, due.end(),
                     [](const DueEvent& a, const DueEvent& b) { return a.Position < b.Position; });
}

void ClipPlayback::Pose(const Ref<Clip>& clip, bool loops, const SceneObject& root, float weight,
                        std::vector<Ref<Transform>>& posed) {
    if (!clip || clip->Tracks.empty()) return;
    if (clip != m_Bound) Bind(clip, root);
    double loop = loops ? std::floor(m_Position) : 0;
    double place = std::clamp(m_Position - loop, 0.0, 1.0);
    float time = float(PlaysBack(*clip, loop) ? 1 - place : place) * clip->Length;
    for (size_t i = 0; i < std::min(m_Targets.size(), clip->Tracks.size()); ++i) {
        if (m_Targets[i]) Move(clip->Tracks[i], time, weight, *m_Targets[i]);
    }
    posed.insert(posed.end(), m_Targets.begin(), m_Targets.end());
}

void ClipPlayback::Bind(const Ref<Clip>& clip, const SceneObject& root) {
    m_Bound = clip;
    m_Targets.clear();
    for (const ClipTrack& track : clip->Tracks) m_Targets.push_back(root.Placement().Find(track.Path));
}

}  // namespace engine
