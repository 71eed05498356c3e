#pragma once

// The bosses of the dangerous scenes.
// Unfinished.
class CDangerSceneBossManager {
 public:
    void ClearData() {}
};
