#include "sample/server/records.h"

#include <algorithm>

#include "sample/server/game.h"

namespace sample {

// Sides of a fight.
static constexpr U8 PlayersSide = 0, EnemySide = 4;

namespace {

struct Character {
    I32 ObjectId;
    sample::Kind Kind;
    U32 Row;
    const Place& Where;
    U8 Side;
    U16 Level;
    I32 MapRow;
    F32 RunSpeed = MonsterRunSpeed;
    U8 Layer = 0;
    I32 Shape = 0;
    float Facing = South;
    I32 Plane = 0;
};

}  // namespace

// The direction in 256 steps to the turn.
static U8 PackedFacing(float radians) {
    return U8(int(std::lround(radians / (2 * South) * 256)));
}

Message BeginObject(I32 objectId, Kind kind, U32 row, const Place& where, U8 layer, U8 secondType, float facing,
                    I32 plane) {
    Message record(21003);
    record.Add(U8(1), U8(0), U8(kind), secondType, where.Scene, objectId);
    record.Add(objectId, row, U8(0), U32(where.Scene), Packed(where.X), U16(0), Packed(where.Z));
    return record.Add(PackedFacing(facing), layer, plane);
}

static Message Begin(const Character& one) {
    Message record = BeginObject(one.ObjectId, one.Kind, one.Row, one.Where, one.Layer, 0, one.Facing, one.Plane);
    constexpr U8 StandsStill = 1, WithoutScale = 2;
    record.Add(U8(StandsStill | WithoutScale), one.Side);
    return record.Add(U8(0), U8(0), one.Level, U8(0), one.MapRow, one.Shape, one.RunSpeed, WalkSpeed, U8(0));
}

// Every group of eight buffs has a bit. The sample's are in the first of the first block.
static void AddBuffs(Message& record, U8 buffs) {
    constexpr U8 Releaser = 0;
    record.Add(U8(buffs != 0)).Repeat(7, U8(0));
    if (buffs != 0) record.Add(buffs, Releaser);
}

static void AddFighter(Message& record, float health, float maxHealth, U8 side, U8 buffs, float mana = 0,
                       bool isBorn = false) {
    constexpr F32 AttackSpeed = 1;
    record.Add(maxHealth, F32(0), health, AttackSpeed, Role::MaxMana, F32(0), mana);

    constexpr U32 ShortCountry = 0x40, HasCamp = 0x100, WithoutSecondBlock = 0x2000000;
    record.Add(ShortCountry | HasCamp | WithoutSecondBlock, U8(0));
    AddBuffs(record, buffs);
    record.Add(side);
    record.Add(U8(0), U8(0), U8(isBorn), U16(0), U8(0), U8(0));
}

Message CreationOf(const Inhabitant& one, bool isBorn) {
    if (one.Kind == Kind::Box) return BeginObject(one.ObjectId, one.Kind, one.Row, one.Where).Add(I32(0), one.MapRow);
    U8 side = one.Kind == Kind::Monster ? EnemySide : PlayersSide;
    Message record =
        Begin({one.ObjectId, one.Kind, one.Row, one.Where, side, 1, one.MapRow, MonsterRunSpeed, 0, 0, one.Facing});
    if (one.Kind == Kind::Monster) AddFighter(record, one.Health, one.MaxHealth, side, one.Buffs, 0, isBorn);
    return record;
}

static void AddEquipment(Message& record, const Outfit& outfit) {
    constexpr U8 NotStrengthened = 0;
    U32 slots = 0;
    for (auto [slot, row] : outfit.Worn) slots |= 1u << slot;
    record.Add(slots);
    for (auto [slot, row] : outfit.Worn) record.Add(U8(slot), NotStrengthened, row);
}

Message CreationOf(const Role& role) {
    const Outfit& outfit = role.Outfit;
    Message record = Begin({role.ObjectId(), Kind::Player, role.Profession, role.Where, PlayersSide, role.Level, 0,
                            RunSpeedOf(role), LayerOf(role), outfit.Shape, role.Facing, role.Plane});
    AddFighter(record, role.Health, Role::MaxHealth, PlayersSide, role.Buffs, role.Mana);

    constexpr U32 HasFightMode = 0x02;
    record.Add(HasFightMode, role.Level, role.Profession, I32(0), I32(0), I32(0), U16(FightModeOf(role)), role.Id);
    record.Add(Text<U8>{role.Name});
    AddEquipment(record, outfit);
    // Rights, formation, flight, camp, birth; then face and hair.
    record.Repeat(4, U8(0)).Add(U8(outfit.Flies)).Repeat(3, U8(0));
    record.Add(U8(1), U8(1), U32(0xffffffff), U32(0xff202020));
    record.Add(U8(outfit.IsOnLine));
    if (outfit.IsOnLine) record.Add(Outfit::LentWings, outfit.Line, U8(0), U32(outfit.SecondsOnLine * 1000));
    record.Add(U8(outfit.Rides), outfit.Mount, outfit.Power);
    // Fashion and wars.
    return record.Repeat(5, U32(0)).Add(U8(0), I32(0), I32(0));
}

Message CreationOf(const Drop& drop) {
    constexpr U8 HasOwner = 2;
    return BeginObject(drop.ObjectId, Kind::Item, drop.Item, drop.Where)
        .Add(U8(0), HasOwner, drop.Owner, Drop::Seconds);
}

Message EndOf(I32 objectId) {
    return Message(21006).Add(U8(0), objectId);
}

Message RemovalOf(I32 objectId) {
    return Message(21010).Add(objectId);
}

Message PossessionsOf(const Role& role) {
    constexpr I64 Coins = 1000, BoundCoins = 500;
    constexpr I32 Diamonds = 10, BoundDiamonds = 5, Stamina = 100;
    Message record(22018);
    record.Add(I64(0), I64(0), CultivationLevel, U16(1), Coins, BoundCoins, Diamonds, BoundDiamonds, U16(0));
    // The twelve base attributes; then percentages, and what each element does and bears.
    record.Repeat(12, F32(10)).Repeat(20, F32(0));
    record.Add(U8(0), Stamina, U8(0), U8(0), F32(0), role.Outfit.Power, I32(0), F32(0), I64(0), I64(0), I32(0), I32(0),
               U32(0));
    // Stuns and slowdowns.
    record.Repeat(10, F32(0));
    return record.Add(U8(0), U8(0), I64(0), F32(0), I32(0), I32(0)).Repeat(4, I32(0));
}

Message SceneToEnter(const Place& place) {
    // The activity is a row of the table "dungeon_data", which may have a film for the entry.
    constexpr U8 Loads = 1, Ordinary = 1, MayBeginWithFilm = 0;
    constexpr I32 NoActivity = -1, CaveRow = 3;
    bool isDungeon = place.Scene == Cave;
    return Message(21002)
        .Add(I16(place.Scene), I16(1), I32(0), place.X, F32(0), place.Z)
        .Add(Loads, isDungeon ? MayBeginWithFilm : Ordinary, isDungeon ? CaveRow : NoActivity);
}

Message Command(I32 objectId, U8 kind) {
    return Message(21007).Add(objectId, kind);
}

Message Walk(I32 objectId, const Place& from, const Place& to, bool runs) {
    return Command(objectId, Move).Add(Packed(from.X), Packed(from.Z), Packed(to.X), Packed(to.Z), U8(runs));
}

Message Halt(I32 objectId, const Place& where, U16 direction) {
    constexpr U8 FromClient = 1;
    return Command(objectId, Stop).Add(Packed(where.X), Packed(where.Z), direction, FromClient);
}

Message Gathering(I32 playerId, I32 objectId, U8 seconds) {
    constexpr U8 Gather = 18;
    return Command(playerId, Gather).Add(U8(1), objectId, U8(1), seconds, I32(0), I32(0));
}

Message SkillUse(I32 objectId, const Cast& cast) {
    Message use = Command(objectId, UseSkill);
    use.Add(U8(0), U8(0), Packed(cast.Aim.X), Packed(cast.Aim.Z), Packed(cast.From.X), Packed(cast.From.Z));
    // Every skill has one sub-skill, of its own number.
    return use.Add(cast.Direction, cast.Target, cast.Skill, U32(0), cast.Skill, U8(1), U16(0), cast.ByHand);
}

Message HealthChange(I32 objectId, I32 cause, float amount, bool dies) {
    constexpr U8 NotRebound = 1, OfHealth = 1;
    constexpr I32 Deadly = -1, Plain = 1;
    Message change = Command(objectId, Damage);
    change.Add(U8(0), NotRebound, dies ? Deadly : Plain, OfHealth, cause, amount);
    if (dies) change.Add(U16(0), U32(0));
    return change.Add(U8(0));
}

std::array<Message, 2> BuffChange(I32 objectId, int buff, int seconds, U8 others) {
    // The message's length; a bit for each group of eight buffs; then the groups that have any. The sample's buffs are
    // in the first.
    constexpr U8 Length = 20;
    Message states(0);
    U8 all = U8(others | (seconds > 0 ? 1 << buff : 0));
    states.Add(Length, U8(1)).Repeat(15, U8(0)).Add(U8(1), all, U8(0));
    return {Message(22066).Add(I32(buff), objectId, I32(seconds), U8(1)),
            ChangeToBytes(objectId, Property::States, states.Body)};
}

Message ChangeToBytes(I32 objectId, Property property, std::string_view value) {
    constexpr size_t Head = 18;
    Message change(21005);
    change.Add(U8(1), U16(Head + value.size()), U16(1), U32(0), objectId, U32(0), U16(property)).Body += value;
    return change;
}

Place TakePlace(Message& message, U8 scene) {
    // A dash may be aimed beyond the edge of the ground, also below 0. No player must be put there at the next login.
    auto take = [&] { return std::clamp(Unpacked(message.Take<I16>()), 0.2f, 99.8f); };
    return {scene, take(), take()};
}

}  // namespace sample
