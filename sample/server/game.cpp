#include "sample/server/game.h"

#include <algorithm>
#include <utility>

#include "sample/server/connection.h"
#include "sample/server/records.h"

namespace sample {

// What each level asks for before the next, as in the table "experience".
static constexpr I64 s_ExperienceNeeded[] = {100, 220, 400, 700};

void Player::Send(const Message& message) const {
    Client->Send(message);
}

void Game::Pass(float seconds) {
    m_Now += seconds;
    while (!m_Tasks.empty() && m_Tasks.begin()->first <= m_Now) m_Tasks.extract(m_Tasks.begin()).mapped()();
    Tick(seconds);
}

void Game::After(float seconds, std::function<void()> task) {
    m_Tasks.emplace(m_Now + seconds, std::move(task));
}

Player* Game::FindPlayer(I32 objectId) {
    auto found = std::ranges::find_if(Players, [&](const Player& one) { return one.InScene && one.Id() == objectId; });
    return found == Players.end() ? nullptr : &*found;
}

Inhabitant* Game::FindInhabitant(I32 objectId) {
    auto found = std::ranges::find(World.Inhabitants, objectId, &Inhabitant::ObjectId);
    return found == World.Inhabitants.end() ? nullptr : &*found;
}

void Game::Tell(U8 scene, const Message& message, const Player* except) {
    for (const Player& player : Players) {
        if (&player != except && player.InScene && player.Where().Scene == scene) player.Send(message);
    }
}

void Game::Appear(Player& player) {
    if (std::exchange(player.InScene, true)) return;
    U8 scene = player.Where().Scene;
    player.Send(CreationOf(player.Character));
    for (const Inhabitant& one : World.Inhabitants) {
        if (one.Where.Scene != scene || one.Health <= 0) continue;
        player.Send(CreationOf(one));
        // The newcomer has not heard of the walk that the monster is on.
        if (Distance(one.Where, one.Goal) > 0) player.Send(Walk(one.ObjectId, one.Where, one.Goal, one.Runs));
    }
    for (const Player& other : Players) {
        if (&other != &player && other.InScene && other.Where().Scene == scene)
            player.Send(CreationOf(other.Character));
    }
    Tell(scene, CreationOf(player.Character), &player);
    Appeared(player);
}

void Game::Disappear(Player& player) {
    if (!player.InScene) return;
    Disappears(player);
    player.InScene = false;
    Tell(player.Where().Scene, RemovalOf(player.Id()));
}

void Game::Transfer(Player& player, const Place& to) {
    Disappear(player);
    player.Where() = to;
    player.Send(SceneToEnter(to));
}

void Game::SetHealth(Player& player, float health) {
    health = std::clamp(health, 0.0f, Role::MaxHealth);
    if (std::exchange(player.Character.Health, health) == health) return;
    Tell(player.Where().Scene, Change(player.Id(), Property::Health, health));
}

void Game::Hurt(Player& player, I32 cause, float damage) {
    float health = HealthAfter(player.Character.Health, damage);
    Tell(player.Where().Scene, HealthChange(player.Id(), cause, -damage, health <= 0));
    SetHealth(player, health);
}

void Game::SetBuff(U8 scene, I32 objectId, U8& buffs, int buff, int seconds) {
    buffs = U8(buffs & ~(1 << buff));
    for (const Message& message : BuffChange(objectId, buff, seconds, buffs)) Tell(scene, message);
    if (seconds > 0) buffs = U8(buffs | 1 << buff);
}

void Game::SetFightsPlayers(Player& player, bool fights) {
    player.Character.FightsPlayers = fights;
    Tell(player.Where().Scene, Change(player.Id(), Property::FightMode, U16(FightModeOf(player.Character))));
}

bool Game::AreEnemies(const Role& one, const Role& other) {
    // Clients protect beginners, too: as in the table "public_data".
    constexpr U8 FightingLevel = 5;
    bool isTeam = one.Team != 0 && one.Team == other.Team;
    return (one.FightsPlayers || other.FightsPlayers) && !isTeam && std::min(one.Level, other.Level) >= FightingLevel;
}

void Game::SetMana(Player& player, float mana) {
    mana = std::clamp(mana, 0.0f, Role::MaxMana);
    if (std::exchange(player.Character.Mana, mana) != mana) player.Send(Change(player.Id(), Property::Mana, mana));
}

void Game::GiveExperience(Player& player, I64 amount) {
    constexpr U8 OverTheHead = 0;
    Role& role = player.Character;
    player.Send(Message(22161).Add(amount, OverTheHead, player.Id()));
    role.Experience += amount;
    while (role.Level <= std::size(s_ExperienceNeeded) && role.Experience >= s_ExperienceNeeded[role.Level - 1]) {
        role.Experience -= s_ExperienceNeeded[role.Level++ - 1];
        Tell(role.Where.Scene, Change(player.Id(), Property::Level, U16(role.Level), CultivationLevel));
    }
    player.Send(Change(player.Id(), Property::Experience, role.Experience));
}

}  // namespace sample
