// The commands with which an actor's planner asks its action states to do one thing.
#pragma once

#include <array>
#include <deque>
#include <memory>
#include <unordered_set>

#include "behaviour/planner/prop_key.h"
#include "behaviour/states/motion_type.h"
#include "engine/base/ref.h"
#include "engine/maths/vectors.h"

class Agent;
class CDynamicObjectAction;

// The pool of commands that all actors share.
class CDynamicObjectActionManage {
 public:
    NAMED_ENUM(ActionType, Stand, MoveTo, TypeWalk, TypeFightMove, TypeFightTarget, TypeFightOver, TypeBeat, TypeDie,
               TypeAviate, TypeBirth, TypeGather, TypeFlyFall, TypeFightKonckMotionless, TypeFightKnockBack,
               TypeFightKnockFlight, TypeFightKnockFlySky, TypeFightArriveTarget, TypeKnockWalk, TypeFightToStand,
               TypeFlyPrepare, Count);

    // A live command, with the fields of its last use; null for a kind that doesn't exist.
    static std::shared_ptr<CDynamicObjectAction> Create(ActionType type);
    template <class Command>
    static std::shared_ptr<Command> Create() {
        return std::static_pointer_cast<Command>(Create(Command::Kind));
    }
    static void Return(const std::shared_ptr<CDynamicObjectAction>& action);

    std::array<std::deque<std::shared_ptr<CDynamicObjectAction>>, ActionType::Count> UnusedActions;
    std::unordered_set<std::shared_ptr<CDynamicObjectAction>> ActionsInAction;
};

// The state that plays a command ends it; by that the planner learns that its step is over.
class CDynamicObjectAction {
 public:
    using ActionType = CDynamicObjectActionManage::ActionType;
    NAMED_ENUM(EState, Enable, Success, Failed, Unused);

    explicit CDynamicObjectAction(ActionType type) : Type(type) {}
    virtual ~CDynamicObjectAction() = default;

    bool IsEnable() const { return _status == EState::Enable; }
    bool IsSuccess() const { return _status == EState::Success; }
    bool IsFailed() const { return _status == EState::Failed; }
    bool IsUnused() const { return _status == EState::Unused; }
    void SetActive() { _status = EState::Enable; }
    void SetSuccess() { _status = EState::Success; }
    void SetFailed() { _status = EState::Failed; }
    void SetUnused() { _status = EState::Unused; }

    const ActionType Type;

 private:
    EState _status = EState::Enable;
};

// The base of the one class that each kind has.
template <CDynamicObjectAction::ActionType Of>
struct CommandOfKind : CDynamicObjectAction {
    static constexpr ActionType Kind = Of;
    CommandOfKind() : CDynamicObjectAction(Of) {}
};

// The command to stand. Only a walk takes it, and stops.
struct CDynamicObjectActionStand final : CommandOfKind<CDynamicObjectAction::ActionType::Stand> {
    // The fact that ended the walk.
    PropKey EBreakMoveType = PropKey::Invalid;
};

struct CDynamicObjectActionMoveTo final : CommandOfKind<CDynamicObjectAction::ActionType::MoveTo> {
    NAMED_ENUM(EFollwType, None, JumpToPos, Goto, Speedup, Speeddown);
    NAMED_ENUM(EMoveType, Forward, Backward, StrafeLeft, StrafeRight);

    EFollwType FollowType = EFollwType::None;
    MotionType Motion = MotionType::None;
    EMoveType MoveType = EMoveType::Forward;
    engine::Vector3 FinalPosition;
    engine::Vector3 FinalDir;
};

// What a hit leaves in the command that answers it.
struct HitCause {
    engine::Ref<Agent> Attacker;
    engine::Vector3 Impuls;
};
struct CDynamicObjectActionBeat final : CommandOfKind<CDynamicObjectAction::ActionType::TypeBeat>, HitCause {};
struct CDynamicObjectActionDie final : CommandOfKind<CDynamicObjectAction::ActionType::TypeDie>, HitCause {};

struct CDynamicObjectActionFightArriveTarget final
    : CommandOfKind<CDynamicObjectAction::ActionType::TypeFightArriveTarget> {
    engine::Vector3 VecFinalPosition;
    engine::Vector3 VecCurrentDir;
};

using CDynamicObjectActionWalk = CommandOfKind<CDynamicObjectAction::ActionType::TypeWalk>;
using CDynamicObjectActionFightMove = CommandOfKind<CDynamicObjectAction::ActionType::TypeFightMove>;
using CDynamicObjectActionFightTarget = CommandOfKind<CDynamicObjectAction::ActionType::TypeFightTarget>;
using CDynamicObjectActionFightOver = CommandOfKind<CDynamicObjectAction::ActionType::TypeFightOver>;
using CDynamicObjectActionAviate = CommandOfKind<CDynamicObjectAction::ActionType::TypeAviate>;
using CDynamicObjectActionBirth = CommandOfKind<CDynamicObjectAction::ActionType::TypeBirth>;
using CDynamicObjectActionGather = CommandOfKind<CDynamicObjectAction::ActionType::TypeGather>;
using CDynamicObjectActionFlyFall = CommandOfKind<CDynamicObjectAction::ActionType::TypeFlyFall>;
using CDynamicObjectActionFightKnockMotionless =
    CommandOfKind<CDynamicObjectAction::ActionType::TypeFightKonckMotionless>;
using CDynamicObjectActionFightKnockBack = CommandOfKind<CDynamicObjectAction::ActionType::TypeFightKnockBack>;
using CDynamicObjectActionFightKnockFlight = CommandOfKind<CDynamicObjectAction::ActionType::TypeFightKnockFlight>;
using CDynamicObjectActionFightKnockFlySky = CommandOfKind<CDynamicObjectAction::ActionType::TypeFightKnockFlySky>;
using CDynamicObjectActionFightKnockWalk = CommandOfKind<CDynamicObjectAction::ActionType::TypeKnockWalk>;
using CDynamicObjectActionFightToStand = CommandOfKind<CDynamicObjectAction::ActionType::TypeFightToStand>;
using CDynamicObjectActionFlyPrepare = CommandOfKind<CDynamicObjectAction::ActionType::TypeFlyPrepare>;

// The command as that class; null for none, or one of another kind.
template <class Command>
std::shared_ptr<Command> CommandAs(const std::shared_ptr<CDynamicObjectAction>& action) {
    return std::dynamic_pointer_cast<Command>(action);
}
