/*
 * Keeps calls that wait for a moment in game time or real time, and makes them once they are due.
 * Cancelling only marks an entry as over; BeginPhase alone erases entries and fixes how many of
 * them RunDue goes through. So a call made by RunDue may schedule or cancel others without
 * shifting the entries that are still to run.
 */
#include "engine/routines/timed_calls.h"

#include "engine/objects/app.h"

namespace engine {

namespace {
double Time(bool real) {
    const Clock& clock = App::Get().Clock;
    return real ? clock.PreciseFrameTime() : clock.PreciseNow();
}
}  // namespace

void TimedCalls::Schedule(const Ref<Component>& host, const std::string& key, Callback<> call, float first,
                          float period, bool realTime) {
    double due = Time(realTime) + std::max(0.0, double(first));
    // The entry lives on the heap, so the reference that Run holds stays good when a call
    // schedules another and the vector grows.
    m_Entries.push_back(
        std::make_unique<Entry>(Entry{host, key, std::move(call), due, double(period), realTime, false}));
}

void TimedCalls::Cancel(const Component& host, const std::string& key) {
    for (const auto& entry : m_Entries) {
        if (entry->Host.get() == &host && entry->Key == key) entry->Over = true;
    }
}

void TimedCalls::CancelAll(const Component& host) {
    for (const auto& entry : m_Entries) {
        if (entry->Host.get() == &host) entry->Over = true;
    }
}

bool TimedCalls::IsPending(const Component& host, const std::string& key) const {
    return std::any_of(m_Entries.begin(), m_Entries.end(), [&](const auto& entry) {
        return !entry->Over && entry->Host.get() == &host && entry->Key == key;
    });
}

void TimedCalls::BeginPhase() {
    std::erase_if(m_Entries, [](const auto& entry) { return entry->Over || !entry->Host; });
    m_InPhase = m_Entries.size();
}

void TimedCalls::RunDue() {
    for (size_t i = 0; i < m_InPhase; ++i) Run(*m_Entries[i]);
}

void TimedCalls::Run(Entry& entry) {
    double now = Time(entry.RealTime);
    // With a period of 0.1, due at 1.0 and now at 1.25, game time calls for 1.0, 1.1 and 1.2; real
    // time calls once and is next due at 1.35.
    while (!entry.Over && entry.Host && entry.Due <= now + Clock::Tolerance) {
        entry.Over = entry.Period < 0;
        entry.Due += std::max(0.0, entry.Period);
        // In game time a long frame makes up for every missed call; in real time, or without a period, one is enough.
        bool single = entry.RealTime || entry.Period < Clock::Tolerance;
        if (single && entry.Due <= now + Clock::Tolerance) entry.Due = now + std::max(0.0, entry.Period);
        Guarded([&] { entry.Call(); });
        if (single) return;
    }
}

}  // namespace engine
