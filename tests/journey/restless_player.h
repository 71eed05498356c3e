// The hands of a player who touches anything.
#pragma once

#include <deque>
#include <random>

#include "engine/widgets/event_listener.h"
#include "tests/journey/journey.h"
#include "tests/support/settings.h"

class RestlessPlayer : public Journey {
 protected:
    explicit RestlessPlayer(unsigned seed) : Dice(seed) { PrintsStages = false; }

    int Below(int end) { return int(Dice() % unsigned(end)); }
    bool OneIn(int chances) { return Below(chances) == 0; }

    // Touches anything with one of the fingers, a key or the wheel.
    void Touch();
    void LiftFingers();
    // Gets the player into the world from wherever he is, and a few steps on. False when that can't be done.
    bool GetsAboutAgain();
    // What may keep him from that.
    static std::string Plight();
    static std::vector<engine::Ref<engine::EventListener>> Buttons();

    // Notes an event; only the last ones are kept.
    void Note(const std::string& event);

    std::mt19937 Dice;
    std::deque<std::string> Events;

 private:
    static constexpr int Fingers = 3;

    engine::Vector2 AnyPixel() { return {float(Below(1280)), float(Below(720))}; }
    void Lift(int finger);
    // Presses the first button that leads on; false when there is none.
    bool ClearsTheWay();
    bool Walks();

    bool m_IsDown[Fingers] = {};
};
