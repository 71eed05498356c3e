// The running game as its subjects see it: who plays, what they ask for, and what happens. Each subject (walking,
// fighting, ...) is a file with one function that enters its rules here; subjects.h lists them.
#pragma once

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <vector>

#include "sample/server/world.h"

namespace sample {

class Connection;

// Kinds of what a client's character does, and of the commands that tell it to the others.
enum Action : U8 { Stop = 0, Move = 2, UseSkill = 3, Revive = 14, SetPlace = 28, Damage = 62, Struck = 77 };

// Somebody who has been let in.
struct Player {
    std::shared_ptr<Connection> Client;
    Role& Character;
    bool InScene = false;  // not while its client loads
    // Where somebody has talked to him. Until he goes away or strikes, no monster disturbs them.
    Place ListensAt = {};

    I32 Id() const { return Character.ObjectId(); }
    Place& Where() const { return Character.Where; }
    bool IsAlive() const { return Character.Health > 0; }
    void Send(const Message& message) const;
};

// A part of what outlasts the servers.
struct Keepsake {
    std::function<nlohmann::json()> Write;
    std::function<void(const nlohmann::json&)> Read;
};

// Something that happens, with all who want to know of it.
template <class... Values>
class Event {
 public:
    void operator+=(std::function<void(Values...)> listener) { m_Listeners.push_back(std::move(listener)); }
    void operator()(Values... values) const {
        for (const auto& listener : m_Listeners) listener(values...);
    }

 private:
    std::vector<std::function<void(Values...)>> m_Listeners;
};

class Game {
 public:
    explicit Game(sample::World& world) : World(world) {}

    sample::World& World;
    std::list<Player> Players;

    // By the id of the client's message, and by the kind of its action. One listener may read each.
    std::map<int, Event<Player&, Message&>> Messages, Actions;

    // Let in, before the first scene loads; come into a scene; leaving it; gone from the game.
    Event<Player&> Entered, Appeared, Disappears, Left;
    // The client shows the main screen: once for each scene.
    Event<Player&> Ready;
    Event<Player&, Inhabitant&> Killed;
    // With the item's row.
    Event<Player&, U32> PickedUp;
    // With the seconds since the last time.
    Event<float> Tick;

    // By name; see keepsakes.h.
    std::map<std::string, Keepsake> Keepsakes;

    // In seconds since the start.
    double Now() const { return m_Now; }
    void Pass(float seconds);
    // Whoever the task is about may be gone by then: it keeps ids, not players.
    void After(float seconds, std::function<void()> task);

    // Null for one who is in no scene.
    Player* FindPlayer(I32 objectId);
    Inhabitant* FindInhabitant(I32 objectId);

    // To everybody in the scene.
    void Tell(U8 scene, const Message& message, const Player* except = nullptr);
    void Appear(Player& player);
    void Disappear(Player& player);
    // By way of the loading screen.
    void Transfer(Player& player, const Place& to);

    // Each of these tells all who have to know.
    void SetHealth(Player& player, float health);
    // By the object of this id.
    void Hurt(Player& player, I32 cause, float damage);
    // Over at 0 seconds. The buffs are those of the object.
    void SetBuff(U8 scene, I32 objectId, U8& buffs, int buff, int seconds);
    void SetFightsPlayers(Player& player, bool fights);
    // Among players.
    static bool AreEnemies(const Role& one, const Role& other);
    void SetMana(Player& player, float mana);
    void GiveExperience(Player& player, I64 amount);

 private:
    double m_Now = 0;
    std::multimap<double, std::function<void()>> m_Tasks;
};

}  // namespace sample
