// Recorded movement, and what happens in the course of it.
#pragma once

#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/enum_names.h"
#include "engine/maths/curve.h"

namespace engine {

// How a clip goes on after its end. Default leaves that to the component that plays it, Once and ClampForever stay at
// the end, PingPong plays every second time backwards.
NAMED_ENUM(WrapMode, Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8);

// When play passes the time, the method of this name is called on the object that plays the clip.
struct ClipEvent {
    float Time = 0;  // in seconds; past the end counts as the end
    std::string Function;
    Ref<Object> Parameter = {};
};

// How one object moves: a curve for x, y and z each, or none where it stays as it is.
struct ClipTrack {
    // The path of the object below the one that plays the clip, "a/b"; empty for that one itself.
    std::string Path;
    std::vector<Curve> Position = {};
    // Euler angles, or the four parts of a quaternion.
    std::vector<Curve> Rotation = {};
    std::vector<Curve> Scale = {};
};

// Shared by all who play the clip: a change here changes it for all of them.
class Clip final : public Asset {
 public:
    Clip() = default;
    Clip(const std::string& name, float length, float frameRate = 30) : Length(length), FrameRate(frameRate) {
        Name = name;
    }

    float Length = 0;  // in seconds
    float FrameRate = 30;
    engine::WrapMode WrapMode = engine::WrapMode::Default;
    // Events of the same time come in the order of the list.
    std::vector<ClipEvent> Events;
    std::vector<ClipTrack> Tracks;
};

}  // namespace engine
