#pragma once

// Unfinished.
class CGuildManager {
 public:
    void ClearData() {}
};
