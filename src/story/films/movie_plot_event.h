#pragma once

// The events of cutscenes on the bus.
struct MoviePlotEvent {
    // With a ByteBuffer that holds the film's id; a null one means the film that the main player has waiting.
    static constexpr const char* Awake = "MoviePlotEvent.Awake";
    // The scripts' panel is ready.
    static constexpr const char* Start = "MoviePlotEvent.Start";
    // The line that is shown.
    static constexpr const char* Skip = "MoviePlotEvent.Skip";
    static constexpr const char* End = "MoviePlotEvent.End";

    // Raises Awake for this film.
    static void Request(int filmId);
};
