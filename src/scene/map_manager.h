#pragma once

// What the map of the current scene tells.
// Unfinished.
class CMapManager {
 public:
    void ClearData() {}
    void SetAutoPathStopDistance() {}
};
