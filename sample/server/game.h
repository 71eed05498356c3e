// The running game as its subjects see it: the players, their requests, and what happens. Each subject (walking,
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

// A player who has been let into the world.
struct Player {
    std::shared_ptr<Connection> Client;
    Role& Character;
    bool InScene = false;  // not while its client loads
    // Where somebody has talked to the player. Until the player goes away or strikes, no monster disturbs the talk.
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

// Something that happens, with all its listeners.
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

    // The events of each message, by its id, and of each action, by its kind. Only one listener may read a message.
    std::map<int, Event<Player&, Message&>> Messages, Actions;

    // Let in, before the first scene loads; come into a scene; leaving it; gone from the game.
    Event<Player&> Entered, Appeared, Disappears, Left;
    // The client shows the main screen: once for each scene.
    Event<Player&> Ready;
    Event<Player&, Inhabitant&> Killed;
    // A player has picked up the item of this row.
    Event<Player&, U32> PickedUp;
    // Time has passed, in seconds.
    Event<float> Tick;

    // The keepsakes by name; see keepsakes.h.
    std::map<std::string, Keepsake> Keepsakes;

    // The seconds since the start.
    double Now() const { return m_Now; }
    void Pass(float seconds);
    // Runs the task later. Players may be gone by then, so the task keeps their ids.
    void After(float seconds, std::function<void()> task);

    // Null for a player who is in no scene.
    Player* FindPlayer(I32 objectId);
    Inhabitant* FindInhabitant(I32 objectId);

    // Tells everybody in the scene.
    void Tell(U8 scene, const Message& message, const Player* except = nullptr);
    void Appear(Player& player);
    void Disappear(Player& player);
    // Sends the player to another scene by way of the loading screen.
    void Transfer(Player& player, const Place& to);

    // Each change is told to all players who see it.
    void SetHealth(Player& player, float health);
    // The cause is the id of the object that hurts the player.
    void Hurt(Player& player, I32 cause, float damage);
    // The buff ends at 0 seconds. The buffs are those of the object.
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
