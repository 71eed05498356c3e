#include "engine/exposed.h"
#include "engine/animation/simple_animation.h"
#include "engine/animation/state_machine.h"
#include "engine/members/describe.h"

namespace engine {

static void ExposeClips() {
    DescribeEnum<WrapMode>("WrapMode");
    Describe<ClipEvent>("ClipEvent")
        .Field<&ClipEvent::Time>("Time")
        .Field<&ClipEvent::Function>("Function")
        .Field<&ClipEvent::Parameter>("Parameter");
    Describe<ClipTrack>("ClipTrack")
        .Field<&ClipTrack::Path>("Path")
        .Field<&ClipTrack::Position>("Position")
        .Field<&ClipTrack::Rotation>("Rotation")
        .Field<&ClipTrack::Scale>("Scale");
    Describe<Clip>("Clip")
        .Base<Asset>()
        .Field<&Clip::Length>("Length")
        .Field<&Clip::FrameRate>("FrameRate")
        .Field<&Clip::WrapMode>("WrapMode")
        .Field<&Clip::Events>("Events")
        .Field<&Clip::Tracks>("Tracks");
    Describe<SimpleAnimation>("SimpleAnimation")
        .Base<Component>()
        .Field<&SimpleAnimation::Clip>("Clip")
        .Field<&SimpleAnimation::PlaysAutomatically>("PlaysAutomatically")
        .Property<&SimpleAnimation::IsPlaying>("IsPlaying")
        .Method<&SimpleAnimation::Play>("Play");
}

static void ExposeStates() {
    Describe<MachineState>("MachineState")
        .Field<&MachineState::Name>("Name")
        .Field<&MachineState::Group>("Group")
        .Field<&MachineState::Clip>("Clip")
        .Field<&MachineState::Speed>("Speed", AtLeast(0))
        .Field<&MachineState::Loops>("Loops")
        .Field<&MachineState::Tag>("Tag")
        .Field<&MachineState::Behaviours>("Behaviours");
    Describe<StateMachineAsset>("StateMachineAsset")
        .Base<Asset>()
        .Field<&StateMachineAsset::Clips>("Clips")
        .Field<&StateMachineAsset::States>("States")
        .Field<&StateMachineAsset::DefaultState>("DefaultState");
    Describe<StateInfo>("StateInfo")
        .ReadOnly<&StateInfo::NameHash>("NameHash")
        .ReadOnly<&StateInfo::PathHash>("PathHash")
        .ReadOnly<&StateInfo::FullPathHash>("FullPathHash")
        .ReadOnly<&StateInfo::NormalizedTime>("NormalizedTime")
        .ReadOnly<&StateInfo::Length>("Length")
        .ReadOnly<&StateInfo::Speed>("Speed")
        .ReadOnly<&StateInfo::SpeedFactor>("SpeedFactor")
        .ReadOnly<&StateInfo::TagHash>("TagHash")
        .ReadOnly<&StateInfo::Loops>("Loops");
    Describe<StateBehaviour>("StateBehaviour")
        .Transient<&StateBehaviour::OnEnter>("OnEnter")
        .Transient<&StateBehaviour::OnUpdate>("OnUpdate")
        .Transient<&StateBehaviour::OnExit>("OnExit")
        .Transient<&StateBehaviour::OnMove>("OnMove")
        .Transient<&StateBehaviour::OnIk>("OnIk")
        .Transient<&StateBehaviour::OnGroupEnter>("OnGroupEnter")
        .Transient<&StateBehaviour::OnGroupExit>("OnGroupExit");
}

void ExposeAnimation() {
    ExposeClips();
    ExposeStates();
    using Text = std::string_view;
    Describe<StateMachine>("StateMachine")
        .Base<Component>()
        .Look(ClassInfo::Look::Yes)
        .AuthoredProperty<&StateMachine::Asset, &StateMachine::SetAsset>("Asset")
        .AuthoredProperty<&StateMachine::Speed, &StateMachine::SetSpeed>("Speed")
        .Field<&StateMachine::ReplacedClips>("ReplacedClips")
        .Field<&StateMachine::Culling>("Culling")
        .Property<&StateMachine::Initialized>("Initialized")
        .Property<&StateMachine::CurrentState>("CurrentState")
        .Method<Takes<int>(&StateMachine::HasState)>("HasState")
        .Method<Takes<Text>(&StateMachine::HasState)>("HasState")
        .Method<Takes<int, float>(&StateMachine::Play)>("Play", {0.0f})
        .Method<Takes<Text, float>(&StateMachine::Play)>("Play", {0.0f})
        .Method<Takes<int, float, float>(&StateMachine::CrossFade)>("CrossFade", {0.0f})
        .Method<Takes<Text, float, float>(&StateMachine::CrossFade)>("CrossFade", {0.0f})
        .Method<&StateHash>("StateHash");
}

}  // namespace engine
