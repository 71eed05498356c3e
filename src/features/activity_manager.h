#pragma once

// Unfinished.
class CActivityManager {
 public:
    void ClearData() {}
};
