// Monsters stroll, notice players, chase and strike them, die, and come back.
#include <algorithm>
#include <utility>

#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

namespace {

constexpr float NoticeRange = 3.5f, ChaseRange = 12;
// Times in seconds.
constexpr float StrikeDelay = 0.3f, StrikeLength = 0.8f, StrikePause = 2, StrollPause = 6, AwayAfterDeath = 10;

void HeadFor(Game& game, Inhabitant& monster, const Place& goal, bool runs) {
    monster.Goal = goal;
    monster.Runs = runs;
    monster.Facing = Direction(monster.Where, goal);
    game.Tell(goal.Scene, Walk(monster.ObjectId, monster.Where, goal, runs));
}

// The point on the way that lies so far from its start, or else its end.
Place Toward(const Place& from, const Place& to, float distance) {
    float share = distance / std::max(Distance(from, to), distance);
    return {from.Scene, from.X + (to.X - from.X) * share, from.Z + (to.Z - from.Z) * share};
}

void Strike(Game& game, Inhabitant& monster, const Player& victim) {
    monster.Goal = monster.Where;
    monster.RestsUntil = game.Now() + StrikePause;
    monster.BusyUntil = game.Now() + StrikeLength;
    monster.Facing = Direction(monster.Where, victim.Where());
    Cast cast{victim.Where(), monster.Where, monster.Facing, victim.Id(), monster.Fights.Skill};
    game.Tell(monster.Where.Scene, SkillUse(monster.ObjectId, cast));
    game.After(StrikeDelay, [&game, &monster, id = victim.Id()] {
        Player* player = game.FindPlayer(id);
        if (!player || !player->IsAlive() || monster.Health <= 0) return;
        game.Hurt(*player, monster.ObjectId, monster.Fights.Damage);
    });
}

// A red ring tells in time how far the blow will reach.
void StrikeAround(Game& game, Inhabitant& monster) {
    constexpr int Wrath = 4, Seconds = 3;
    constexpr float Reach = 5;
    auto show = [&game, &monster](int seconds) {
        game.SetBuff(monster.Where.Scene, monster.ObjectId, monster.Buffs, Wrath, seconds);
    };
    monster.RestsUntil = monster.BusyUntil = game.Now() + Seconds + StrikeLength;
    show(Seconds);
    game.After(Seconds - StrikeDelay, [&game, &monster] {
        Cast cast{monster.Where, monster.Where, monster.Facing, 0, monster.Fights.Skill};
        if (monster.Health > 0) game.Tell(monster.Where.Scene, SkillUse(monster.ObjectId, cast));
    });
    game.After(Seconds, [&game, &monster, show] {
        if (monster.Health <= 0) return;
        show(0);
        for (Player& player : game.Players) {
            bool isHit = player.InScene && player.IsAlive() && Distance(player.Where(), monster.Where) < Reach;
            if (isHit) game.Hurt(player, monster.ObjectId, monster.Fights.Blow);
        }
    });
}

Player* EnemyOf(Game& game, Inhabitant& monster) {
    auto isPrey = [&](const Player& player) {
        if (player.Character.Outfit.Flies || player.Character.Outfit.IsOnLine) return false;
        if (Distance(player.Where(), player.ListensAt) < 1) return false;
        return player.InScene && player.IsAlive() && Distance(player.Where(), monster.Home) < ChaseRange;
    };
    Player* enemy = game.FindPlayer(monster.Enemy);
    if (enemy && isPrey(*enemy)) return enemy;
    auto noticed = std::ranges::find_if(game.Players, [&](const Player& player) {
        return isPrey(player) && Distance(player.Where(), monster.Where) < NoticeRange;
    });
    bool isAlone = noticed == game.Players.end();
    I32 before = std::exchange(monster.Enemy, isAlone ? 0 : noticed->Id());
    // After a victory the monster is as strong as ever.
    if (isAlone && before != 0 && (!enemy || !enemy->IsAlive())) {
        monster.Health = monster.MaxHealth;
        game.Tell(monster.Where.Scene, Change(monster.ObjectId, Property::Health, monster.Health));
    }
    return isAlone ? nullptr : &*noticed;
}

void Think(Game& game, Inhabitant& monster) {
    bool isRested = game.Now() >= monster.RestsUntil, stands = Distance(monster.Where, monster.Goal) < 0.01f;
    const Player* enemy = EnemyOf(game, monster);
    if (!enemy) {
        if (!isRested || !stands) return;
        // The monster strolls to and fro beside its home.
        Place goal = monster.Home;
        if (monster.Walks && Distance(monster.Where, goal) < 1) goal.Z += 2;
        monster.RestsUntil = game.Now() + StrollPause;
        if (Distance(monster.Where, goal) > 0.01f) HeadFor(game, monster, goal, false);
    } else if (Distance(monster.Where, enemy->Where()) <= monster.Fights.Reach) {
        // A stroll's pause is longer than that between two strikes.
        if (monster.RestsUntil > game.Now() + StrikePause) isRested = true;
        // A monster that ran on would run through the player.
        constexpr float LastStep = 0.05f;
        if (!stands && Distance(monster.Where, monster.Goal) > LastStep)
            return HeadFor(game, monster, Toward(monster.Where, enemy->Where(), LastStep), true);
        if (!isRested || !stands) return;
        if (monster.Fights.Blow > 0 && ++monster.Strikes % 3 == 0)
            StrikeAround(game, monster);
        else
            Strike(game, monster, *enemy);
    } else if (Distance(monster.Goal, enemy->Where()) > monster.Fights.Reach) {
        HeadFor(game, monster, Toward(enemy->Where(), monster.Where, 0.75f * monster.Fights.Reach), true);
    }
}

void Bury(Game& game, Player& killer, Inhabitant& monster) {
    game.Tell(monster.Where.Scene, EndOf(monster.ObjectId));
    game.GiveExperience(killer, monster.Fights.Experience);
    if (!monster.ComesBack) return;
    game.After(AwayAfterDeath, [&game, &monster] {
        monster.BeginAnew();
        game.Tell(monster.Where.Scene, CreationOf(monster));
    });
}

}  // namespace

void AddMonsters(Game& game) {
    game.Killed += [&game](Player& killer, Inhabitant& monster) { Bury(game, killer, monster); };
    game.Tick += [&game](float seconds) {
        for (Inhabitant& one : game.World.Inhabitants) {
            if (one.Kind != Kind::Monster || one.Health <= 0) continue;
            one.Where = Toward(one.Where, one.Goal, (one.Runs ? MonsterRunSpeed : WalkSpeed) * seconds);
            if (game.Now() >= one.BusyUntil) Think(game, one);
        }
    };
}

}  // namespace sample
