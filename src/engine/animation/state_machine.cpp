/*
 * Moves a machine through the states of its asset and poses their clips. Play and CrossFade only
 * store a request; the next Advance carries it out, moves the current state and, during a blend,
 * the next one, and then poses them. Events are not raised on the spot: Tell queues them in
 * m_Changes with the values of that moment. ForgetOldLife has to come before the stored state is
 * used, as that may date from before a deactivation.
 */
#include "engine/animation/state_machine.h"

#include "engine/log/log.h"
#include "engine/members/type_of.h"

namespace engine {

namespace {

// What full paths have before the group.
constexpr const char* LayerName = "Base Layer.";

// Null when no state behaviour has this name.
std::shared_ptr<StateBehaviour> MakeBehaviour(const std::string& name) {
    const ClassInfo* info = ClassInfo::Find(name);
    const ClassInfo& base = ClassOf<StateBehaviour>();
    if (!info || !info->IsA(base) || !info->InPlace) return nullptr;
    std::shared_ptr<void> made = info->InPlace->Make(nullptr);
    // Shares ownership of the whole object but points to its StateBehaviour part, which may lie at
    // another address.
    return {made, static_cast<StateBehaviour*>(info->Cast(made.get(), base))};
}

bool Loops(const MachineState& state, const Ref<Clip>& clip) {
    WrapMode mode = clip ? clip->WrapMode : WrapMode::Default;
    // The clip's own WrapMode wins: a ClampForever clip does not loop even where the state has
    // Loops set.
    return mode == WrapMode::Default ? state.Loops : mode == WrapMode::Loop || mode == WrapMode::PingPong;
}

}  // namespace

bool StateMachine::Initialized() const {
    return Host().ActiveInTree() && !Single<Animation>().HoldsMachines;
}

void StateMachine::SetAsset(const Ref<StateMachineAsset>& asset) {
    m_Asset = asset;
    // The behaviours are tied to states of the old asset, and the request was checked against it,
    // so neither may outlast it.
    m_Behaviours.reset();
    m_Request.reset();
    BeginAnew();
}

void StateMachine::BeginAnew() {
    m_Next.reset();
    m_Current.reset();
    // Without an asset, or while not running, no state is taken; OnEnable tries again.
    State state = m_Asset && Running() ? m_Asset->Default() : nullptr;
    if (state) m_Current = Playing{state, ClipPlayback(), ""};
}

void StateMachine::OnEnable() {
    ClipPlayer::OnEnable();
    ForgetOldLife();
    if (!m_Current) BeginAnew();
}

void StateMachine::ForgetOldLife() {
    if (!IsForgotten()) return;
    m_Activations = Host().Activations();
    m_Request.reset();
    BeginAnew();
}

void StateMachine::Ask(int state, std::string_view name, float blendLength, float start) {
    if (!Initialized()) return;
    // Must precede storing the request, or the next Advance would drop it together with the old
    // life.
    ForgetOldLife();
    if (HasState(state)) {
        // One request is kept, so a later call before the next Advance replaces it.
        m_Request = {state, blendLength, start};
        return;
    }
    std::string title = name.empty() ? "with the hash " + std::to_string(state) : "\"" + std::string(name) + "\"";
    LogWarning(Describe() + " has no state " + title, this);
}

void StateMachine::Advance(float seconds, std::vector<Ref<Transform>>& posed) {
    // Switched off and on again within a callback, the object may have a new life without an OnEnable.
    ForgetOldLife();
    if (m_Request) Carry(*std::exchange(m_Request, {}));
    if (!m_Current) return;

    double way = double(seconds) * double(m_Speed);
    // Counts only once the next state has begun, so in the frame in which it begins its weight is
    // still 0.
    if (m_Next && m_Next->Playback.Begun()) m_Blended += way;
    // With a length of 0.5, 0.45 blended and a way of 0.1, m_Blended becomes 0.55 and the blend
    // ends: the old state plays 0.05 more, the next one the full 0.1.
    bool ends = m_Next && m_Blended >= m_BlendLength;
    // The state that is being left plays until the blend ends, and no longer.
    PlayOn(*m_Current, ends ? way - (m_Blended - m_BlendLength) : way);
    if (m_Next) {
        // Marks what is due so far before the next state adds its own events, which must stay
        // unmarked.
        for (DueEvent& event : m_DueEvents) event.IsOfLeftClip = true;
        PlayOn(*m_Next, way);
    }
    // Before posing, so that in the last frame of a blend the new state alone is posed, with
    // weight 1.
    if (ends) EndBlend();

    auto pose = [&](Playing& playing, double weight) {
        Ref<Clip> clip = ClipOf(*playing.State);
        playing.Playback.Pose(clip, Loops(*playing.State, clip), Host(), float(weight), posed);
    };
    pose(*m_Current, 1);
    // Carry sets m_Next only for a length above 0, so this never divides by 0.
    if (m_Next) pose(*m_Next, m_Blended / m_BlendLength);
}

void StateMachine::Carry(const Request& request) {
    State state = m_Asset ? m_Asset->Find(request.State) : nullptr;
    if (!state) return;  // the asset is another one by now, or gone
    // A blend under way is cut short: its next state becomes the current one, from which the new
    // change starts.
    if (m_Next) EndBlend();

    Playing next{state, ClipPlayback(request.Start), m_Current ? m_Current->State->Group : ""};
    m_Blended = 0;
    // A blend of 0.25 from a state that lasts 2 seconds takes 0.5 seconds. Without a current state
    // there is nothing to blend from, and the change is a jump.
    m_BlendLength = m_Current ? double(request.BlendLength) * double(InfoOf(*m_Current).Length) : 0;
    if (m_BlendLength > 0) {
        m_Next = std::move(next);
    } else {
        if (m_Current) Leave(*m_Current, *state);
        m_Current = std::move(next);
    }
}

void StateMachine::EndBlend() {
    Leave(*m_Current, *m_Next->State);
    m_Current = std::move(m_Next);
    // A moved-from optional still holds a value, so it has to be emptied for the blend to count as
    // over.
    m_Next.reset();
}

void StateMachine::PlayOn(Playing& playing, double seconds) {
    const MachineState& state = *playing.State;
    // Read before Advance, which begins the playback.
    bool begins = !playing.Playback.Begun();
    Ref<Clip> clip = ClipOf(state);
    playing.Playback.Advance(clip, Loops(state, clip), seconds * double(state.Speed), m_DueEvents);
    if (begins) {
        if (state.Group != playing.LastGroup) Tell(playing, &StateBehaviour::OnGroupEnter);
        Tell(playing, &StateBehaviour::OnEnter);
        return;
    }
    Tell(playing, &StateBehaviour::OnUpdate);
    Tell(playing, &StateBehaviour::OnMove);
    Tell(playing, &StateBehaviour::OnIk);
}

void StateMachine::Leave(const Playing& playing, const MachineState& next) {
    // A state replaced before its first Advance was never told as entered, so it is not told as
    // left.
    if (!playing.Playback.Begun()) return;
    Tell(playing, &StateBehaviour::OnExit);
    if (playing.State->Group != next.Group) Tell(playing, &StateBehaviour::OnGroupExit);
}

Ref<Clip> StateMachine::ClipOf(const MachineState& state) const {
    if (ReplacedClips.empty() || !state.Clip) return state.Clip;
    auto found = ReplacedClips.find(state.Clip->Name);
    // A null replacement counts as none, and the state's own clip plays.
    return found == ReplacedClips.end() || !found->second ? state.Clip : found->second;
}

StateInfo StateMachine::CurrentState() const {
    return m_Current && !IsForgotten() ? InfoOf(*m_Current) : StateInfo();
}

StateInfo StateMachine::InfoOf(const Playing& playing) const {
    const MachineState& state = *playing.State;
    Ref<Clip> clip = ClipOf(state);
    StateInfo info;
    info.NameHash = StateHash(state.Name);
    info.PathHash = StateHash(state.Path());
    info.FullPathHash = StateHash(LayerName + state.Path());
    info.TagHash = state.Tag.empty() ? 0 : StateHash(state.Tag);
    info.NormalizedTime = float(playing.Playback.Position());
    // A clip of 3 seconds at speed 1.5 lasts 2. A speed of 0 or below counts as 1 here, which
    // avoids dividing by 0.
    info.Length = ClipPlayback::LengthOf(clip) / (state.Speed > 0 ? state.Speed : 1);
    info.Speed = state.Speed;
    info.Loops = Loops(state, clip);
    return info;
}

const StateMachine::BehaviourList& StateMachine::AllBehaviours() {
    if (m_Behaviours) return *m_Behaviours;
    // Filled in before the asset is looked at, so the list is made once, and a wrong name logged
    // once, until SetAsset drops it.
    m_Behaviours.emplace();
    if (!m_Asset) return *m_Behaviours;
    for (const State& state : m_Asset->AllStates()) {
        for (const std::string& name : state->Behaviours) {
            if (auto behaviour = MakeBehaviour(name))
                m_Behaviours->emplace_back(state, std::move(behaviour));
            else
                LogError(m_Asset->Describe() + ": expected the name of a state behaviour in the state " + state->Name +
                         ", found \"" + name + "\"");
        }
    }
    return *m_Behaviours;
}

void StateMachine::Tell(const Playing& playing, StateBehaviour::StateEvent StateBehaviour::*event) {
    for (const auto& [state, behaviour] : AllBehaviours()) {
        if (state != playing.State || !((*behaviour).*event)) continue;
        // Holds the behaviour itself, which thus survives a SetAsset that comes before the event
        // is raised.
        m_Changes.push_back([machine = Ref<StateMachine>(this), behaviour, event, info = InfoOf(playing)] {
            ((*behaviour).*event).Raise(machine, info, 0);
        });
    }
}

void StateMachine::Tell(const Playing& playing, StateBehaviour::GroupEvent StateBehaviour::*event) {
    if (playing.State->Group.empty()) return;
    for (const auto& [state, behaviour] : AllBehaviours()) {
        if (state != playing.State || !((*behaviour).*event)) continue;
        m_Changes.push_back([machine = Ref<StateMachine>(this), behaviour, event, group = playing.State->Group] {
            ((*behaviour).*event).Raise(machine, StateHash(group));
        });
    }
}

}  // namespace engine
