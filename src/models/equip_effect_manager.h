#pragma once

// The glow of strengthened equipment.
// Unfinished.
class CEquipEffectManager {
 public:
    void Clear() {}
};
