#include "engine/exposed.h"
#include "engine/animation/simple_animation.h"
#include "engine/animation/state_machine.h"
#include "engine/members/describe.h"

namespace engine {

static void ExposeClips() {
    DescribeEnum<WrapMode>("WrapMode");
    Describe<ClipEvent>("ClipEvent").Fields<&ClipEvent::Time, &ClipEvent::Function, &ClipEvent::Parameter>();
    Describe<ClipTrack>("ClipTrack")
        .Fields<&ClipTrack::Path, &ClipTrack::Position, &ClipTrack::Rotation, &ClipTrack::Scale>();
    Describe<Clip>("Clip")
        .Base<Asset>()
        .Fields<&Clip::Length, &Clip::FrameRate, &Clip::WrapMode, &Clip::Events, &Clip::Tracks>();
    Describe<SimpleAnimation>("SimpleAnimation")
        .Base<Component>()
        .Fields<&SimpleAnimation::Clip, &SimpleAnimation::PlaysAutomatically>()
        .Property<&SimpleAnimation::IsPlaying>()
        .Method<&SimpleAnimation::Play>();
}

static void ExposeStates() {
    Describe<MachineState>("MachineState")
        .Fields<&MachineState::Name, &MachineState::Group, &MachineState::Clip>()
        .Field<&MachineState::Speed>("Speed", AtLeast(0))
        .Fields<&MachineState::Loops, &MachineState::Tag, &MachineState::Behaviours>();
    Describe<StateMachineAsset>("StateMachineAsset")
        .Base<Asset>()
        .Fields<&StateMachineAsset::Clips, &StateMachineAsset::States, &StateMachineAsset::DefaultState>();
    Describe<StateInfo>("StateInfo")
        .ReadOnly<&StateInfo::NameHash, &StateInfo::PathHash, &StateInfo::FullPathHash, &StateInfo::NormalizedTime,
                  &StateInfo::Length, &StateInfo::Speed, &StateInfo::SpeedFactor, &StateInfo::TagHash,
                  &StateInfo::Loops>();
    Describe<StateBehaviour>("StateBehaviour")
        .Transient<&StateBehaviour::OnEnter, &StateBehaviour::OnUpdate, &StateBehaviour::OnExit,
                   &StateBehaviour::OnMove, &StateBehaviour::OnIk, &StateBehaviour::OnGroupEnter,
                   &StateBehaviour::OnGroupExit>();
}

void ExposeAnimation() {
    ExposeClips();
    ExposeStates();
    using Text = std::string_view;
    Describe<StateMachine>("StateMachine")
        .Base<Component>()
        .Look(ClassInfo::Look::Yes)
        .AuthoredProperty<&StateMachine::Asset, &StateMachine::SetAsset>()
        .AuthoredProperty<&StateMachine::Speed, &StateMachine::SetSpeed>()
        .Fields<&StateMachine::ReplacedClips, &StateMachine::Culling>()
        .Properties<&StateMachine::Initialized, &StateMachine::CurrentState>()
        .Methods<Takes<int>(&StateMachine::HasState), Takes<Text>(&StateMachine::HasState), &StateHash>()
        .Method<Takes<int, float>(&StateMachine::Play)>("Play", {0.0f})
        .Method<Takes<Text, float>(&StateMachine::Play)>("Play", {0.0f})
        .Method<Takes<int, float, float>(&StateMachine::CrossFade)>("CrossFade", {0.0f})
        .Method<Takes<Text, float, float>(&StateMachine::CrossFade)>("CrossFade", {0.0f});
}

}  // namespace engine
