#pragma once

class Agent;
class CSceneManager;

// Turns an actor into another shape and back.
// Unfinished.
class CChangeModelManager {
 public:
    CChangeModelManager(Agent& /*agent*/, CSceneManager& /*scene*/) {}

    void SetChangeTime(float /*time*/) {}
    void SetChangeModelID(int /*changeId*/) {}
};
