/*
 * Raises Awake with the film's id as the buffer's one integer.
 */
#include "story/films/movie_plot_event.h"

#include "core/event_dispatcher.h"
#include "net/byte_buffer.h"

void MoviePlotEvent::Request(int filmId) {
    auto buffer = std::make_shared<ByteBuffer>();
    buffer->WriteInt(filmId);
    EventDispatcher::TriggerEvent(Awake, buffer);
}
