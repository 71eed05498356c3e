/*
 * Loads a film's clips into the pool's objects, casts the player in them and runs them in turn.
 * Load asks for one clip in a frame, and each answer is counted whether it brought a clip or not;
 * the last answer, or the end of the waiting time, starts the playback. From then on each finished
 * clip starts the next, until none is left and the end is triggered. Clear must come before a new
 * film, since the counters, the list of clips and the tickets are shared by all films.
 */
#include "story/films/sequence_manager.h"

#include "actors/agent.h"
#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/objects.h"
#include "core/tools/utility_tools.h"
#include "engine/animation/state_machine.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/rendering/blob_shadow.h"
#include "engine/sequencer/sequencer.h"
#include "models/animation/bind_model_info.h"
#include "models/look/player_change_equip.h"
#include "story/films/movie_plot_event.h"
#include "story/films/plot_model_manager.h"
#include "story/films/plot_roles.h"
#include "tables/find.h"
#include "tables/records/filmdata_info.h"
#include "world/creation/pool_manage.h"
#include "world/main_player_info.h"
#include "world/role_attribute.h"
#include "world/scene_manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Sequencer;

namespace {

// The only kind of change that there is.
constexpr int ChangeToPlayer = 1;
// For so long after a clip has begun the loading screen may still cover it.
constexpr float SecondsBehindLoadingScreen = 1;
// How many seconds to wait for the clips.
constexpr float LongestWaitForClips = 15;

CNewSpawnPool& PoolOfClips() {
    return *Ioo::SceneManager()->PoolMng->Plot;
}

void DestroyClip(const Ref<SceneObject>& clip) {
    // Failed answers reach this too, when they come after their film was dropped.
    if (!clip) return;
    clip->SetActive(false);
    PoolOfClips().DestroyObject(clip, false);
}

// The stand-in may have animations for each profession.
void HandOverAnimations(const SceneObject& actor, const CBindModelInfo& props, const SceneObject& figure, int proId) {
    auto machine = figure.Get<engine::StateMachine>();
    if (!machine || !actor.Get<engine::StateMachine>()) return;
    // Professions count from 1: with three controllers, proId 3 takes the one at index 2, and
    // proId 4 leaves the figure its own animations.
    if (proId < 1 || proId > std::ssize(props.m_AnimatorControllers)) return;
    if (auto states = props.m_AnimatorControllers[size_t(proId) - 1]) machine->SetAsset(states);
}

void HandOverProps(CBindModelInfo& props, const Ref<SceneObject>& figure) {
    props.GetBindModels();
    props.SetBindModels(figure);
    // A prop whose bone the figure lacks would be left behind in the world.
    for (const auto& prop : props.m_GameObjects) {
        if (prop && !prop->Placement().Parent()) prop->Placement().SetParent(&props.Placement());
    }
}

}  // namespace

void CSequenceManager::Play(int plotId) {
    Clear();
    StartRoutine(Load(plotId));
}

void CSequenceManager::Clear() {
    // Also stops a Load that is still waiting, so its time limit cannot strike the next film.
    StopRoutines();
    // Makes the tickets of this film void: a clip that arrives later is destroyed instead of being
    // counted for the next film.
    m_Film.End();
    m_LoadIndex = m_PlayIndex = 0;
    // The member is emptied before the loop, so nothing that is called while a clip stops can find
    // the old clips there.
    for (const Ref<Sequencer>& sequencer : std::exchange(m_Sequencers, {})) {
        if (!sequencer) continue;
        // Unsubscribed before the stop, so that stopping cannot be taken for a clip's regular end
        // and start the next one.
        sequencer->PlaybackFinished -= {this, &CSequenceManager::OnPlaybackFinished};
        if (sequencer->IsPlaying()) sequencer->Stop();
        DestroyClip(&sequencer->Host());
    }
}

bool CSequenceManager::IsPlaying() const {
    return std::ranges::any_of(m_Sequencers, [](const auto& clip) { return clip && clip->IsPlaying(); });
}

// Loads one clip in a frame.
engine::Routine CSequenceManager::Load(int plotId) {
    auto film = Row<CFilmdataInfo>(plotId);
    if (!film) co_return;
    Clips clips;
    const std::array ids{film->PlotClip1, film->PlotClip2, film->PlotClip3, film->PlotClip4, film->PlotClip5,
                         film->PlotClip6, film->PlotClip7, film->PlotClip8, film->PlotClip9};
    for (int id : ids) AddPlotClip(id, clips);
    // Set before the first request, so that quick answers cannot start the film early. Only ids
    // with a row count: if three of the nine have one, three answers are awaited.
    m_PlotClipNum = clips.Count();
    if (clips.empty()) {
        // Waits a frame so that the end is not triggered from within Play.
        co_await engine::EndOfFrame();
        PlayNextOrEnd();
        co_return;
    }

    // The ticket is copied into the callback and turns false once m_Film has ended, which tells
    // late answers from awaited ones.
    auto answer = [this, mine = m_Film.Begin()](const Ref<engine::Object>& loaded, const engine::Value& id) {
        if (mine)
            CreateResourcesFinish(loaded, id.ToInt());
        else
            DestroyClip(engine::As<SceneObject>(loaded));
    };
    for (const auto& clip : clips) {
        co_await engine::EndOfFrame();
        const std::string& path = clip.second;
        // The object is named like its folder: "films/a" becomes "films/a/a". Without a slash,
        // rfind gives npos, adding 1 wraps to 0, and "a" becomes "a/a".
        PoolOfClips().BuildObj(path + "/" + path.substr(path.rfind('/') + 1), answer, clip.first);
    }

    // For a bundle that is missing or damaged no answer ever comes.
    co_await engine::Seconds(LongestWaitForClips);
    // Failed answers count as well, so only missing ones lead past this line. With two answers out
    // of three, the clips that came are played without the third.
    if (m_LoadIndex >= m_PlotClipNum) co_return;
    Logger::LogError(
        engine::Format("Expected {0} clips of the film {1}, found {2}", m_PlotClipNum, plotId, m_LoadIndex));
    // Comes before the playback: a late answer could otherwise complete the count and call
    // PlayNextOrEnd a second time.
    m_Film.End();
    PlayNextOrEnd();
}

void CSequenceManager::AddPlotClip(int plotClipId, Clips& clips) {
    auto row = plotClipId >= 1 ? Row<CFilmres>(plotClipId) : nullptr;
    if (row) clips.Add(plotClipId, row->PlotClipName);
}

void CSequenceManager::CreateResourcesFinish(const Ref<engine::Object>& loaded, int plotClipId) {
    ++m_LoadIndex;
    if (loaded) Keep(loaded, plotClipId);
    if (m_LoadIndex < m_PlotClipNum) return;
    // This only reports. PlayNextOrEnd skips clips that are gone and triggers the end when none is
    // left, for example when every load has failed.
    if (m_PlayIndex >= m_Sequencers.size() || !m_Sequencers[m_PlayIndex]) {
        Logger::LogError(engine::Format("CSequenceManager plotClipId:[{0}] m_PlayIndex:[{1}] sequencer is null.",
                                        plotClipId, m_PlayIndex));
    }
    PlayNextOrEnd();
}

void CSequenceManager::Keep(const Ref<engine::Object>& loaded, int plotClipId) {
    auto clip = engine::As<SceneObject>(loaded);
    if (!clip) return Logger::LogError("CSequenceManager::plotClipGo is null.");
    clip->Name = engine::ReplaceAll(clip->Name, "(Clone)", "");
    auto sequencer = clip->Get<Sequencer>();
    if (!sequencer) return DestroyClip(clip);

    CastPlayer(*sequencer, plotClipId);
    sequencer->PlaybackStarted += {this, &CSequenceManager::OnPlaybackStarted};
    sequencer->PlaybackFinished += {this, &CSequenceManager::OnPlaybackFinished};
    // Each clip stays hidden until PlayNextOrEnd reaches it.
    clip->SetActive(false);
    m_Sequencers.push_back(sequencer);
}

void CSequenceManager::CastPlayer(const Sequencer& clip, int plotClipId) {
    auto user = Ioo::User();
    const auto* changes = user->PlotModelManager->FilmChanges.TryGet(plotClipId);
    // Without rows in the table the clip keeps its own actors, even if it carries a
    // CPlotRoleManager.
    if (!changes) return;
    int proId = user->RoleAttribute->ProID;

    if (auto roles = clip.Host().Get<CPlotRoleManager>()) {
        // Actors shared by all professions come first. Only when there are none is the
        // profession's own actor looked up, which also switches off those of the others. A clip
        // with a CPlotRoleManager never gets to the indexes of the table.
        auto shared = roles->GetPlotRoleTimelineContainers();
        for (const auto& container : shared) SetPlotRoleModel(*container, proId, Position::OfActor);
        auto own = shared.empty() ? roles->GetPlotRoleTimelineContainer(proId) : nullptr;
        if (own) SetPlotRoleModel(*own, proId, Position::Origin);
        return;
    }
    for (const auto& change : *changes) {
        for (const auto& container : clip.Containers()) {
            if (container->Index != change->PlotClipIndex) continue;
            if (change->ChangeTpye == ChangeToPlayer)
                SetPlotRoleModel(*container, proId, Position::OfActor);
            else
                Logger::LogError("其它模型暂时没有加载！！！！！！");
        }
    }
}

void CSequenceManager::SetPlotRoleModel(engine::TimelineContainer& container, int proId, Position position) {
    Ref<SceneObject> actor = container.AffectedObject;
    if (!actor) return;
    const engine::Transform& place = actor->Placement();
    Ref<SceneObject> figure = Create3DPlayer(place.Parent());
    if (!figure) return Logger::LogError("创建主角模型Bug！！！！！！");

    // The wing needs the figure, but its model may come later, so the request can go out before
    // the figure is placed.
    if (auto wing = actor->Get<CPlotRoleWing>()) wing->SetWingModel(figure);
    auto props = actor->Get<CBindModelInfo>();
    if (props) HandOverAnimations(*actor, *props, *figure, proId);
    SetLayer(figure, "Plot");
    figure->Name = actor->Name;
    // Only the position depends on the choice; rotation and scale are the actor's in both cases.
    // They are local values, which fit because the figure was made under the actor's parent.
    figure->Placement().SetLocalPosition(position == Position::Origin ? engine::Vector3::Zero : place.LocalPosition());
    figure->Placement().SetLocalRotation(place.LocalRotation());
    figure->Placement().SetLocalScale(place.LocalScale());
    if (props) HandOverProps(*props, figure);

    actor->SetActive(false);
    container.AffectedObject = figure;
    // The timelines start again only after the container points to the figure, so that they take
    // it up instead of the hidden actor.
    for (const auto& timeline : container.Timelines()) timeline->StartAgain();
}

Ref<SceneObject> CSequenceManager::Create3DPlayer(const Ref<engine::Transform>& parent) {
    auto scene = Ioo::SceneManager();
    auto player = engine::As<Agent>(scene->Objects.GetSceneObj(uint32_t(scene->UserInfo()->RoleAttribute->CRID)));
    Ref<SceneObject> figure = player ? CPlayerChangeEquip::CopyFigure(*player, parent) : nullptr;
    // Removed at once, not at the end of the frame, so the copy never shows this shadow in the
    // film.
    if (figure) engine::DestroyNow(figure->Get<engine::BlobShadow>());
    return figure;
}

void CSequenceManager::PlayNextOrEnd() {
    while (m_PlayIndex < m_Sequencers.size() && !m_Sequencers[m_PlayIndex]) ++m_PlayIndex;
    if (m_PlayIndex >= m_Sequencers.size()) return EventDispatcher::TriggerEvent(MoviePlotEvent::End);
    Ref<Sequencer> sequencer = m_Sequencers[m_PlayIndex];
    sequencer->Host().SetActive(true);
    // Switching the clip on can run scripts that destroy it, hence the second test.
    if (sequencer) sequencer->Play();
}

void CSequenceManager::OnPlaybackStarted(Ref<Sequencer> /*sequencer*/) {
    UtilityTools::StartCoroutine(DeleteLoadingUI());
}

void CSequenceManager::OnPlaybackFinished(Ref<Sequencer> sequencer) {
    // The finished clip stays in the list until Clear, so the index has to move on. After the last
    // of three clips it goes from 2 to 3, and the end is triggered.
    ++m_PlayIndex;
    // Stopping lets events such as SequenceLightFogEvent take back their changes before the next
    // clip begins.
    sequencer->Stop();
    sequencer->Host().SetActive(false);
    PlayNextOrEnd();
}

engine::Routine CSequenceManager::DeleteLoadingUI() {
    co_await engine::Seconds(SecondsBehindLoadingScreen);
    EventDispatcher::TriggerEvent(Events::UIEvent::DeleteLoadingUI);
}
