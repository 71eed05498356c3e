// The state machine, which plays what a model does.
#pragma once

#include <optional>

#include "engine/animation/clip_player.h"
#include "engine/animation/state_behaviour.h"
#include "engine/animation/state_machine_asset.h"

namespace engine {

// Is in one state of its asset, whose clip it plays, and changes to others by a jump or a blend. Forgets the state when
// its object is deactivated, and begins anew with the default one.
class StateMachine final : public ClipPlayer {
 public:
    Ref<StateMachineAsset> Asset() const { return m_Asset; }
    // The machine begins anew with the default state of the asset.
    void SetAsset(const Ref<StateMachineAsset>& asset);
    // Clips that are played in the place of those with these names.
    std::unordered_map<std::string, Ref<Clip>> ReplacedClips;

    // A factor for all clips; 0 holds the machine still, as everything below 0 does.
    float Speed() const { return m_Speed; }
    void SetSpeed(float speed) { m_Speed = speed > 0 ? speed : 0; }
    // Whether the machine rests while no camera sees it. Stored only: it never rests.
    int Culling = 0;

    // While its object is active.
    bool Initialized() const;
    bool HasState(int state) const { return m_Asset && m_Asset->Find(state); }
    bool HasState(std::string_view name) const { return HasState(StateHash(name)); }

    // Play and CrossFade take effect when animation is due next, and also restart a state that is playing. The start is
    // given in lengths of the new clip, the length of the blend in lengths of the current state.
    void Play(int state, float start = 0) { Ask(state, {}, 0, start); }
    void Play(std::string_view name, float start = 0) { Ask(StateHash(name), name, 0, start); }
    void CrossFade(int state, float length, float start = 0) { Ask(state, {}, length, start); }
    void CrossFade(std::string_view name, float length, float start = 0) { Ask(StateHash(name), name, length, start); }

    // For whoever is being told an event: its clip has been left, and will not come to its end.
    bool TellsOfLeftClip() const { return m_Told && (m_Told->IsOfLeftClip || m_Request); }

    // During a blend the state that is being left. All values are 0 when there is no state.
    StateInfo CurrentState() const;

    // The behaviours of one class, in the order of the states.
    template <class T>
    std::vector<std::shared_ptr<T>> Behaviours() {
        std::vector<std::shared_ptr<T>> found;
        for (const auto& [state, behaviour] : AllBehaviours()) {
            if (auto one = std::dynamic_pointer_cast<T>(behaviour)) found.push_back(one);
        }
        return found;
    }

    void OnEnable() override;

 protected:
    void Advance(float seconds, std::vector<Ref<Transform>>& posed) override;

 private:
    using State = StateMachineAsset::State;
    struct Request {
        int State;
        float BlendLength, Start;
    };
    struct Playing {
        StateMachine::State State;
        ClipPlayback Playback;
        // The group of the state before.
        std::string LastGroup;
    };
    using BehaviourList = std::vector<std::pair<State, std::shared_ptr<StateBehaviour>>>;

    void Ask(int state, std::string_view name, float blendLength, float start);
    void BeginAnew();
    // Whether the state below is from before the object was last deactivated.
    bool IsForgotten() const { return m_Activations != Host().Activations(); }
    void ForgetOldLife();
    void Carry(const Request& request);
    void PlayOn(Playing& playing, double seconds);
    void Leave(const Playing& playing, const MachineState& next);
    void EndBlend();

    Ref<Clip> ClipOf(const MachineState& state) const;
    StateInfo InfoOf(const Playing& playing) const;
    const BehaviourList& AllBehaviours();
    void Tell(const Playing& playing, StateBehaviour::StateEvent StateBehaviour::*event);
    void Tell(const Playing& playing, StateBehaviour::GroupEvent StateBehaviour::*event);

    Ref<StateMachineAsset> m_Asset;
    std::optional<BehaviourList> m_Behaviours;
    float m_Speed = 1;
    int m_Activations = 0;  // of its object, when the state below was taken
    std::optional<Request> m_Request;
    std::optional<Playing> m_Current, m_Next;
    double m_Blended = 0, m_BlendLength = 0;  // in seconds
};

}  // namespace engine
