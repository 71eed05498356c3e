/*
 * Registers the cutscene types with the engine's descriptions: the managers that run a film, its
 * roles and effects, the events on its timeline and the lines of dialogue. ExposeFilms, called
 * from ExposeStory, runs the four groups in turn. Nothing here plays a film.
 */
#include "engine/members/describe.h"
#include "exposed.h"
#include "story/films/movie_plot_event.h"
#include "story/films/movie_plot_manager.h"
#include "story/films/plot_model_manager.h"
#include "story/films/plot_roles.h"
#include "story/films/sequence_events.h"
#include "story/films/sequence_manager.h"
#include "tables/records/filmdata_info.h"

using engine::Describe;

static void ExposeFilmManagers() {
    // Only the event names are registered. Request is not among them, so it remains a helper for
    // C++ callers.
    Describe<MoviePlotEvent>("MoviePlotEvent")
        .Static<&MoviePlotEvent::Awake, &MoviePlotEvent::Start, &MoviePlotEvent::Skip, &MoviePlotEvent::End>();
    // IsMoviePlot is read-only because the manager sets it as films are asked for and end.
    // IsPlotAwake and IsLoadMainFinish are two halves of one condition: the listener for each
    // event checks the other flag before it prepares the film. Setting a flag from outside
    // therefore starts nothing by itself.
    Describe<CMoviePlotManager>("CMoviePlotManager")
        .Base<engine::Component>()
        .ReadOnly<&CMoviePlotManager::IsMoviePlot>()
        .Transient<&CMoviePlotManager::IsPlotAwake, &CMoviePlotManager::IsLoadMainFinish>()
        .Methods<&CMoviePlotManager::Clear, &CMoviePlotManager::ClearData, &CMoviePlotManager::RecordMusic,
                 &CMoviePlotManager::RestoreMusic>();
    Describe<CSequenceManager>("CSequenceManager")
        .Hidden()
        .Base<engine::Component>()
        .Methods<&CSequenceManager::Play, &CSequenceManager::Stop, &CSequenceManager::Clear>();
    Describe<CPlotModelManager>("CPlotModelManager")
        .Hidden()
        .Base<engine::Component>()
        .ReadOnly<&CPlotModelManager::FilmChanges>()
        .Property<&CPlotModelManager::Instance>()
        .Method<&CPlotModelManager::Initialize>();
}

static void ExposeFilmRoles() {
    Describe<CPlotRoleManager>("CPlotRoleManager")
        .Hidden()
        .Base<engine::Component>()
        .Fields<&CPlotRoleManager::m_AllRoleGos, &CPlotRoleManager::m_SameRoles,
                &CPlotRoleManager::m_TimelineContainers, &CPlotRoleManager::m_SameTimelineContainers>();
    Describe<CPlotRoleWing>("CPlotRoleWing").Hidden().Base<engine::Component>().Field<&CPlotRoleWing::m_IsShow>();
    Describe<MovieEffectAction>("MovieEffectAction")
        .Hidden()
        .Base<engine::Component>()
        .Field<&MovieEffectAction::m_AllEffects>()
        .Method<&MovieEffectAction::GetGameObjectByName>();
}

static void ExposeFilmEvents() {
    using Fog = SequenceLightFogEvent;
    Describe<SequenceAgentActiveEvent>("SequenceAgentActiveEvent")
        .Hidden()
        .Base<engine::SequenceEvent>()
        .Field<&SequenceAgentActiveEvent::Active>();
    // No members are listed, so only the name and the base are known for this event.
    Describe<SequenceCameraEvent>("SequenceCameraEvent").Hidden().Base<engine::SequenceEvent>();
    Describe<Fog>("SequenceLightFogEvent")
        .Hidden()
        .Base<engine::SequenceEvent>()
        .Fields<&Fog::m_Fog, &Fog::m_FogColor, &Fog::m_FogMode, &Fog::m_FogStartDistance, &Fog::m_FogEndDistance,
                &Fog::m_FogDensity>();
}

static void ExposeFilmLines() {
    using Line = SequencePlotDialogEvent;
    // The fields from m_IsSkip to m_SoundInfos have counterparts without the prefix in
    // CPlotDialogInfo below. The last four, from m_ActorName on, have none there.
    Describe<Line>("SequencePlotDialogEvent")
        .Hidden()
        .Base<engine::SequenceEvent>()
        .Fields<&Line::m_IsSkip, &Line::m_IsPlayer, &Line::m_IsShowName, &Line::m_ActorNameId, &Line::m_TextId,
                &Line::m_IsShowModel, &Line::m_ModelId, &Line::m_ModelLocation, &Line::m_IsPlaySound, &Line::m_SoundId,
                &Line::m_SoundInfos, &Line::m_ActorName, &Line::m_Text, &Line::m_SoundPath, &Line::m_PlotLength>();
    Describe<DialogSoundInfo>("DialogSoundInfo").Hidden().Field<&DialogSoundInfo::m_Id>();
    // The film manager hands this object to the scripts' MoviePlotPanel.ShowPlotDialog for each
    // line shown, so these field names are what the panel can read. Renaming one here means
    // changing the scripts too.
    Describe<CPlotDialogInfo>("CPlotDialogInfo")
        .Constructor<>()
        .Fields<&CPlotDialogInfo::IsSkip, &CPlotDialogInfo::IsPlayer, &CPlotDialogInfo::IsShowName,
                &CPlotDialogInfo::ActorNameId, &CPlotDialogInfo::TextId, &CPlotDialogInfo::IsShowModel,
                &CPlotDialogInfo::ModelId, &CPlotDialogInfo::ModelLocation, &CPlotDialogInfo::IsPlaySound,
                &CPlotDialogInfo::SoundId, &CPlotDialogInfo::SoundInfos>();
}

void ExposeFilms() {
    ExposeFilmManagers();
    ExposeFilmRoles();
    ExposeFilmEvents();
    ExposeFilmLines();
}
