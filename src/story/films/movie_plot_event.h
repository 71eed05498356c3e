#pragma once

// The events of cutscenes on the bus.
// Unfinished.
struct MoviePlotEvent {
    static constexpr const char* Awake = "MoviePlotEvent.Awake";  // ByteBuffer with the film's id
};
