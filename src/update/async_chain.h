#pragma once

#include <queue>

#include "engine/base/callback.h"

// Actions that are run one at a time, each when the one before says so.
class CAsyncChain {
 public:
    void Enqueue(const engine::Callback<>& action) { actions.push(action); }
    void Next() {
        if (actions.empty()) return;
        engine::Callback<> action = actions.front();
        actions.pop();
        action();
    }

 private:
    std::queue<engine::Callback<>> actions;
};
