// The messages with which the game server fills a scene, with everything left out that may be.
#pragma once

#include "tests/support/world.h"

using Body = std::shared_ptr<ByteBuffer>;

// For fields that stay 0.
inline std::vector<uint8_t> Zeros(size_t count) {
    return std::vector<uint8_t>(count);
}

// The beginning of every creation message: an object at (10, 1, 20) that looks straight ahead.
inline Body NewObject(BrObjType kind, uint8_t scene, int crid, uint32_t row) {
    return Message(Zeros(2), uint8_t(kind), Zeros(1), scene, crid, crid, row, uint8_t(0x01), uint32_t(scene),
                   uint16_t(200), uint16_t(20), uint16_t(400), Zeros(5));
}

inline Body NewNpc(uint8_t scene, int crid, uint32_t row, BrObjType kind = BrObjType::CtNpc) {
    constexpr float runSpeed = 4.5f, walkSpeed = 1.5f;
    return Message(NewObject(kind, scene, crid, row), uint8_t(0x03), Zeros(3), uint16_t(12), Zeros(9), runSpeed,
                   walkSpeed, Zeros(1));
}

// The monster has 80 of 100 points of health.
inline Body NewMonster(uint8_t scene, int crid, uint32_t row, BrObjType kind = BrObjType::CtMonster) {
    constexpr uint32_t noStates = 0x1000 | 0x2000000;
    return Message(NewNpc(scene, crid, row, kind), 100.0f, 0.0f, 80.0f, Zeros(16), noStates, Zeros(11));
}

inline Body NewPlayer(uint8_t scene, int crid, uint32_t row, uint32_t globalId) {
    return Message(NewMonster(scene, crid, row, BrObjType::CtPlayer), Zeros(4), uint8_t(10), Zeros(13), globalId,
                   "Name", Zeros(61));
}

inline Body NewDrop(uint8_t scene, int crid, uint32_t item, int owner) {
    return Message(NewObject(BrObjType::CtItem, scene, crid, item), Zeros(1), uint8_t(0x02), owner, 0.0f);
}

// A property update for one object.
template <class... Entries>
Body ObjectUpdate(int crid, int count, const Entries&... entries) {
    auto properties = Message(entries...);
    return Message(uint16_t(16 + properties->Length()), uint16_t(count), 0, crid, 0, properties);
}
