#pragma once

#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/base/round.h"
#include "engine/objects/scene_object.h"

namespace engine {
class Sequencer;
class TimelineContainer;
}  // namespace engine

// Loads the clips of a film, puts a copy of the player's figure into them, and plays them one after the other.
// "MoviePlotEvent.End" follows the last one, also when none could be loaded.
class CSequenceManager final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;

 public:
    void Play(int plotId);
    void Stop() { Clear(); }
    // Drops the clips, also those that are still loading, without telling an end.
    void Clear();
    // A clip has begun.
    bool IsPlaying() const;

 private:
    // The clips' paths by their ids.
    using Clips = engine::OrderedMap<int, std::string>;
    // Where the figure stands: at the origin of the actor's parent, or where the actor does.
    enum class Position { Origin, OfActor };

    engine::Routine Load(int plotId);
    static void AddPlotClip(int plotClipId, Clips& clips);
    void CreateResourcesFinish(const Ref<engine::Object>& loaded, int plotClipId);
    void Keep(const Ref<engine::Object>& loaded, int plotClipId);
    static void CastPlayer(const engine::Sequencer& clip, int plotClipId);
    static void SetPlotRoleModel(engine::TimelineContainer& container, int proId, Position position);
    // Null while the player has no actor.
    static Ref<engine::SceneObject> Create3DPlayer(const Ref<engine::Transform>& parent);

    // Plays the first clip from m_PlayIndex on that is still there.
    void PlayNextOrEnd();
    void OnPlaybackStarted(Ref<engine::Sequencer> sequencer);
    void OnPlaybackFinished(Ref<engine::Sequencer> sequencer);
    static engine::Routine DeleteLoadingUI();

    // The clips in the order in which they came.
    std::vector<Ref<engine::Sequencer>> m_Sequencers;
    // How many answers have come, the failed ones too, and how many are awaited.
    size_t m_LoadIndex = 0, m_PlotClipNum = 0;
    size_t m_PlayIndex = 0;
    // Tickets for the clips that are still loading.
    engine::Round m_Film{this};
};
