#pragma once

#include <cstdint>
#include <string>

// What every object of the world has: its ids, its name and where it moves. The root of all attributes.
// Unfinished.
class BaseInitData {
 public:
    virtual ~BaseInitData() = default;

    // Given by the server for as long as the object is there.
    int CRID = -1;
    // The copy of the scene in which the object is; none below 1.
    int PlaneID = 0;
    // The key of its row in the table of its kind.
    int ExcelID = 0;
    std::string Name;
    uint8_t MoveLayerMode = 0;

    bool IsFlyMove() const { return (MoveLayerMode & 0x10) == 0; }
};
