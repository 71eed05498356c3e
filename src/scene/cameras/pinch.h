// What two fingers do to a camera, or the wheel.
#pragma once

#include <cmath>

#include "engine/base/enum_names.h"
#include "engine/input/screen.h"
#include "engine/maths/vectors.h"
#include "engine/widgets/touch_events.h"

// The fingers spread (TypeBig), close (TypeSmall) or keep their distance.
NAMED_ENUM(EMoveType, TypeNone, TypeBig, TypeSmall, TypeStatic);

// In pixels of the display.
inline constexpr float PinchDeadZone = 3;

// What the wheel turns this frame, away from the player above 0, where no widget takes it.
inline float TurnsOfWheel() {
    return engine::Single<engine::TouchEvents>().Hovered() ? 0 : engine::Single<engine::Input>().Wheel();
}
// A turn of the wheel is as much as so many frames in which the fingers spread.
inline constexpr float FramesPerTurn = 3;

// From the fingers' old positions to their new ones.
inline EMoveType IsEnlarge(engine::Vector2 oP1, engine::Vector2 oP2, engine::Vector2 nP1, engine::Vector2 nP2,
                           float deadZone = PinchDeadZone) {
    float spread = (Distance(nP1, nP2) - Distance(oP1, oP2)) * engine::Single<engine::Screen>().PixelSize();
    if (std::abs(spread) < deadZone) return EMoveType::TypeStatic;
    return spread > 0 ? EMoveType::TypeBig : EMoveType::TypeSmall;
}

// The change of distance after one more frame of a pinch.
inline float ZoomAfter(EMoveType move, float zoom, float step) {
    if (move == EMoveType::TypeStatic) return 0;
    return move == EMoveType::TypeSmall ? zoom + step : zoom - step;
}
