#pragma once

// The events of cutscenes on the bus.
struct MoviePlotEvent {
    // Comes with a ByteBuffer that holds the film's id, or with null for the film that waits in the main player's
    // record.
    static constexpr const char* Awake = "MoviePlotEvent.Awake";
    // The scripts' film panel is ready.
    static constexpr const char* Start = "MoviePlotEvent.Start";
    // The player skips the line that is shown.
    static constexpr const char* Skip = "MoviePlotEvent.Skip";
    static constexpr const char* End = "MoviePlotEvent.End";

    // Raises Awake for this film.
    static void Request(int filmId);
};
