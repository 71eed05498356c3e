#pragma once

#include "behaviour/actor_part.h"

// Tells the servers where the main player walks: from where he was at the last report to where he will be soon.
class MoveReports : ActorPart {
 public:
    explicit MoveReports(Agent& agent) : ActorPart(agent) {}

    // The first report. All look so many units ahead.
    void Begin(int moveNum);
    // Called in every frame. A player who has moved is reported four times a second, and on a sharp turn.
    void SendServerMove();

 private:
    void SetInitPos();
    void EnableSendMoveMsg();
    engine::Vector3 PredictTarget() const;
    // The farthest of the unit steps before the first cell that can't be entered.
    engine::Vector3 ProbeAhead(const engine::Vector3& direction) const;

    int m_iMoveNum = 0;
    // Place and direction at the last report, and when the next is due.
    engine::Vector3 m_fMoveStartPosition;
    float m_fStartYaw = 0;
    float m_fMoveStartTime = 0;
};
