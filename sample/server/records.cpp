#include "sample/server/records.h"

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
};

}  // namespace

// What all records of characters begin with.
static Message Begin(const Character& one) {
    Message record(21003);
    record.Add(U8(1), U8(0), U8(one.Kind), U8(0), one.Where.Scene, one.ObjectId);

    constexpr U8 WithoutDirection = 1;
    record.Add(one.ObjectId, one.Row, WithoutDirection, U32(one.Where.Scene));
    record.Add(Packed(one.Where.X), U16(0), Packed(one.Where.Z), U8(0), I32(0));

    constexpr U8 StandsStill = 1, WithoutScale = 2;
    record.Add(U8(StandsStill | WithoutScale), one.Side);

    constexpr F32 RunSpeed = 5, WalkSpeed = 2;
    return record.Add(U8(0), U8(0), one.Level, U8(0), one.MapRow, U32(0), RunSpeed, WalkSpeed, U8(0));
}

static void AddFighter(Message& record, float health, float maxHealth, U8 side) {
    constexpr F32 AttackSpeed = 1, Magic = 100;
    record.Add(maxHealth, F32(0), health, AttackSpeed, Magic, F32(0), Magic);

    constexpr U32 ShortCountry = 0x40, HasCamp = 0x100, WithoutStates = 0x1000 | 0x2000000;
    record.Add(ShortCountry | HasCamp | WithoutStates, U8(0), side);
    // It has been there before: no birth is shown.
    record.Add(U8(0), U8(0), U8(0), U16(0), U8(0), U8(0));
}

Message CreationOf(const Inhabitant& one) {
    U8 side = one.Kind == Kind::Monster ? EnemySide : PlayersSide;
    Message record = Begin({one.ObjectId, one.Kind, one.Row, one.Where, side, 1, one.MapRow});
    if (one.Kind == Kind::Monster) AddFighter(record, one.Health, one.MaxHealth, side);
    return record;
}

Message CreationOf(const Role& role) {
    constexpr F32 Health = 200;
    Message record = Begin({role.ObjectId(), Kind::Player, role.Profession, role.Where, PlayersSide, role.Level, 0});
    AddFighter(record, Health, Health, PlayersSide);

    constexpr U32 Plain = 0, NoEquipment = 0;
    record.Add(Plain, role.Level, role.Profession, I32(0), I32(0), I32(0), role.Id, Text<U8>{role.Name}, NoEquipment);
    // Rights, formation, flight, camp, birth; then face and hair.
    record.Repeat(8, U8(0)).Add(U8(1), U8(1), U32(0xffffffff), U32(0xff202020));
    // Neither flying nor riding.
    record.Add(U8(0), U8(0), I32(0), F32(100));
    // Fashion and wars.
    return record.Repeat(5, U32(0)).Add(U8(0), I32(0), I32(0));
}

Message RemovalOf(I32 objectId) {
    return Message(21010).Add(objectId);
}

Message PossessionsOf(const Role& role) {
    constexpr I64 Coins = 1000, BoundCoins = 500;
    constexpr I32 Diamonds = 10, BoundDiamonds = 5, Stamina = 100;
    Message record(22018);
    record.Add(I64(0), I64(0), U16(role.Level), U16(1), Coins, BoundCoins, Diamonds, BoundDiamonds, U16(0));
    // The twelve base attributes; then percentages, and what each element does and bears.
    record.Repeat(12, F32(10)).Repeat(20, F32(0));
    record.Add(U8(0), Stamina, U8(0), U8(0), F32(0), F32(100), I32(0), F32(0), I64(0), I64(0), I32(0), I32(0), U32(0));
    // Stuns and slowdowns.
    record.Repeat(10, F32(0));
    return record.Add(U8(0), U8(0), I64(0), F32(0), I32(0), I32(0)).Repeat(4, I32(0));
}

Message SceneToEnter(const Place& place) {
    constexpr U8 Loads = 1, Ordinary = 1;
    constexpr I32 NoActivity = -1;
    return Message(21002)
        .Add(I16(place.Scene), I16(1), I32(0), place.X, F32(0), place.Z)
        .Add(Loads, Ordinary, NoActivity);
}

Message Command(I32 objectId, U8 kind) {
    return Message(21007).Add(objectId, kind);
}

Message Walk(I32 objectId, const Place& from, const Place& to) {
    return Command(objectId, 2).Add(Packed(from.X), Packed(from.Z), Packed(to.X), Packed(to.Z), U8(0));
}

Message HealthOf(I32 objectId, float health) {
    constexpr U16 Length = 22, Health = 13;
    return Message(21005).Add(U8(1), Length, U16(1), U32(0), objectId, U32(0), Health, health);
}

}  // namespace sample
