// The effects of the players' skills. The numbers and times are those of the table "skill_date".
#include <algorithm>
#include <cmath>

#include "sample/server/game.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

namespace {

// The victims of a skill: its target, all in a quarter circle ahead, all around the point aimed at, or all around the
// caster. A skill that carries its caster hits nobody.
enum class Area { Target, Ahead, AtPoint, Around, Carries };

struct SkillRule {
    U16 Id;
    Area Hits;
    float Reach, Damage, Delay, Mana;
    bool Mends = false, Stuns = false;
};

constexpr SkillRule s_Skills[] = {
    {101, Area::Target, 4, 12, 0.27f, 0},
    {102, Area::Target, 4, 14, 0.27f, 0},
    {111, Area::Ahead, 6, 30, 0.43f, 10, false, true},
    {112, Area::Around, 4, 20, 0.5f, 20, true},
    {116, Area::Carries, 0, 0, 0, 0},
    {201, Area::Target, 12, 11, 0.5f, 0},
    {202, Area::Target, 12, 13, 0.5f, 0},
    {211, Area::AtPoint, 3, 30, 0.43f, 12, false, true},
    {212, Area::Around, 4, 15, 0.5f, 25, true},
    {216, Area::Carries, 0, 0, 0, 0},
};

// The buff that gives health back, a little in each second.
constexpr int Mending = 2, MendingSeconds = 6;
constexpr float MendingHealth = 8;

bool IsHit(const SkillRule& rule, const Cast& cast, I32 id, const Place& where) {
    if (Distance(rule.Hits == Area::AtPoint ? cast.Aim : cast.From, where) > rule.Reach) return false;
    if (rule.Hits == Area::Target) return id == cast.Target;
    return rule.Hits != Area::Ahead || std::cos(Direction(cast.From, where) - cast.Direction) > 0.7f;
}

void HurtMonster(Game& game, Player& attacker, Inhabitant& monster, float damage) {
    U8 scene = monster.Where.Scene;
    monster.Health = HealthAfter(monster.Health, damage);
    if (monster.Enemy == 0) monster.Enemy = attacker.Id();
    game.Tell(scene, HealthChange(monster.ObjectId, attacker.Id(), -damage, monster.Health == 0));
    game.Tell(scene, Change(monster.ObjectId, Property::Health, monster.Health));
    if (monster.Health == 0) game.Killed(attacker, monster);
}

// The attacker's client shows it by itself.
void Stagger(Game& game, Inhabitant& monster, const Player& attacker) {
    constexpr float Seconds = 0.6f;
    monster.Goal = monster.Where;
    monster.BusyUntil = std::max(monster.BusyUntil, game.Now() + Seconds);
    game.Tell(monster.Where.Scene, Walk(monster.ObjectId, monster.Where, monster.Where), &attacker);
    game.Tell(monster.Where.Scene, Command(monster.ObjectId, Struck).Add(attacker.Id(), U8(0)), &attacker);
}

// A stunned monster does nothing, and stars turn around its head.
void Stun(Game& game, Inhabitant& monster) {
    constexpr int Stunned = 3, Seconds = 2;
    auto tell = [&game, &monster](int seconds) {
        game.SetBuff(monster.Where.Scene, monster.ObjectId, monster.Buffs, Stunned, seconds);
    };
    monster.StunnedUntil = monster.BusyUntil = game.Now() + Seconds;
    tell(Seconds);
    // Another stun may have prolonged this one.
    game.After(Seconds, [&game, &monster, tell] {
        if (monster.Health > 0 && game.Now() >= monster.StunnedUntil) tell(0);
    });
}

void Mend(Game& game, Role& role, int secondsLeft) {
    I32 id = role.ObjectId();
    Player* player = game.FindPlayer(id);
    if (!player || secondsLeft == 0 || !player->IsAlive())
        return game.SetBuff(role.Where.Scene, id, role.Buffs, Mending, 0);
    game.Tell(role.Where.Scene, HealthChange(id, id, MendingHealth, false));
    game.SetHealth(*player, role.Health + MendingHealth);
    game.After(1, [=, &game, &role] { Mend(game, role, secondsLeft - 1); });
}

void TakeEffect(Game& game, I32 caster, const SkillRule& rule, const Cast& cast) {
    Player* player = game.FindPlayer(caster);
    if (!player) return;
    for (Inhabitant& monster : game.World.Inhabitants) {
        if (monster.Kind != Kind::Monster || monster.Health <= 0) continue;
        if (!IsHit(rule, cast, monster.ObjectId, monster.Where)) continue;
        bool standsFast = monster.Fights.Blow > 0;
        if (rule.Hits != Area::Target && !standsFast) Stagger(game, monster, *player);
        HurtMonster(game, *player, monster, rule.Damage);
        if (rule.Stuns && monster.Health > 0 && !standsFast) Stun(game, monster);
    }
    for (Player& other : game.Players) {
        bool isEnemy = &other != player && other.InScene && other.IsAlive() &&
                       Game::AreEnemies(player->Character, other.Character);
        if (isEnemy && IsHit(rule, cast, other.Id(), other.Where())) game.Hurt(other, caster, rule.Damage);
    }
    if (!rule.Mends) return;
    Role& role = player->Character;
    game.SetBuff(role.Where.Scene, caster, role.Buffs, Mending, MendingSeconds);
    Mend(game, role, MendingSeconds);
}

// The player turns to the target, if there is one. Plain attacks aim at no point.
float FacingIn(Game& game, const Cast& cast) {
    const Inhabitant* monster = game.FindInhabitant(cast.Target);
    const Player* enemy = game.FindPlayer(cast.Target);
    if (cast.ByHand || (!monster && !enemy)) return cast.Direction;
    return Direction(cast.From, monster ? monster->Where : enemy->Where());
}

void BeginSkill(Game& game, Player& player, Message& action) {
    constexpr U8 Begins = 0;
    U8 phase = action.Take<U8>(), scene = player.Where().Scene;
    action.Take<U8>();
    Cast cast{TakePlace(action, scene), TakePlace(action, scene), action.Take<F32>(), action.Take<I32>(),
              action.Take<U16>()};
    action.TakeBytes(7);
    cast.ByHand = action.Take<U8>();

    auto rule = std::ranges::find(s_Skills, cast.Skill, &SkillRule::Id);
    if (phase != Begins || rule == std::end(s_Skills) || player.Character.Mana < rule->Mana) return;
    game.SetMana(player, player.Character.Mana - rule->Mana);
    player.Character.Facing = FacingIn(game, cast);
    game.Tell(scene, SkillUse(player.Id(), cast), &player);
    player.Where() = rule->Hits == Area::Carries ? cast.Aim : cast.From;
    player.ListensAt = {};
    game.After(rule->Delay, [=, &game, id = player.Id()] { TakeEffect(game, id, *rule, cast); });
}

// The skills of a profession are numbered from its hundred on.
void TellSkills(Player& player) {
    constexpr I32 Level = 1, NoRune = 0, Empty = 0;
    I32 first = 100 * player.Character.Profession;
    Message book(22055);
    book.Add(U8(7));
    for (I32 skill : {first + 1, first + 2, Empty, Empty, first + 11, first + 12, first + 16})
        book.Add(skill, Level, NoRune);
    player.Send(book);
    player.Send(Message(22685).Add(I32(2), first + 11, first + 12));
}

}  // namespace

void AddSkills(Game& game) {
    constexpr int CHANGE_FIGHT_MODE = 11048;
    game.Messages[CHANGE_FIGHT_MODE] += [&game](Player& player, Message& wish) {
        game.SetFightsPlayers(player, wish.Take<U16>() == U16(FightMode::All));
    };
    game.Appeared += TellSkills;
    game.Actions[UseSkill] += [&game](Player& player, Message& action) { BeginSkill(game, player, action); };
}

}  // namespace sample
