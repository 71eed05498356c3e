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
    Describe<MoviePlotEvent>("MoviePlotEvent")
        .Static<&MoviePlotEvent::Awake>("Awake")
        .Static<&MoviePlotEvent::Start>("Start")
        .Static<&MoviePlotEvent::Skip>("Skip")
        .Static<&MoviePlotEvent::End>("End");
    Describe<CMoviePlotManager>("CMoviePlotManager")
        .Base<engine::Component>()
        .ReadOnly<&CMoviePlotManager::IsMoviePlot>("IsMoviePlot")
        .Transient<&CMoviePlotManager::IsPlotAwake>("IsPlotAwake")
        .Transient<&CMoviePlotManager::IsLoadMainFinish>("IsLoadMainFinish")
        .Method<&CMoviePlotManager::Clear>("Clear")
        .Method<&CMoviePlotManager::ClearData>("ClearData")
        .Method<&CMoviePlotManager::RecordMusic>("RecordMusic")
        .Method<&CMoviePlotManager::RestoreMusic>("RestoreMusic");
    Describe<CSequenceManager>("CSequenceManager")
        .Hidden()
        .Base<engine::Component>()
        .Method<&CSequenceManager::Play>("Play")
        .Method<&CSequenceManager::Stop>("Stop")
        .Method<&CSequenceManager::Clear>("Clear");
    Describe<CPlotModelManager>("CPlotModelManager")
        .Hidden()
        .Base<engine::Component>()
        .ReadOnly<&CPlotModelManager::FilmChanges>("FilmChanges")
        .Property<&CPlotModelManager::Instance>("Instance")
        .Method<&CPlotModelManager::Initialize>("Initialize");
}

static void ExposeFilmRoles() {
    Describe<CPlotRoleManager>("CPlotRoleManager")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CPlotRoleManager::m_AllRoleGos>("m_AllRoleGos")
        .Field<&CPlotRoleManager::m_SameRoles>("m_SameRoles")
        .Field<&CPlotRoleManager::m_TimelineContainers>("m_TimelineContainers")
        .Field<&CPlotRoleManager::m_SameTimelineContainers>("m_SameTimelineContainers");
    Describe<CPlotRoleWing>("CPlotRoleWing")
        .Hidden()
        .Base<engine::Component>()
        .Field<&CPlotRoleWing::m_IsShow>("m_IsShow");
    Describe<MovieEffectAction>("MovieEffectAction")
        .Hidden()
        .Base<engine::Component>()
        .Field<&MovieEffectAction::m_AllEffects>("m_AllEffects")
        .Method<&MovieEffectAction::GetGameObjectByName>("GetGameObjectByName");
}

static void ExposeFilmEvents() {
    using Fog = SequenceLightFogEvent;
    Describe<SequenceAgentActiveEvent>("SequenceAgentActiveEvent")
        .Hidden()
        .Base<engine::SequenceEvent>()
        .Field<&SequenceAgentActiveEvent::Active>("Active");
    Describe<SequenceCameraEvent>("SequenceCameraEvent").Hidden().Base<engine::SequenceEvent>();
    Describe<Fog>("SequenceLightFogEvent")
        .Hidden()
        .Base<engine::SequenceEvent>()
        .Field<&Fog::m_Fog>("m_Fog")
        .Field<&Fog::m_FogColor>("m_FogColor")
        .Field<&Fog::m_FogMode>("m_FogMode")
        .Field<&Fog::m_FogStartDistance>("m_FogStartDistance")
        .Field<&Fog::m_FogEndDistance>("m_FogEndDistance")
        .Field<&Fog::m_FogDensity>("m_FogDensity");
}

static void ExposeFilmLines() {
    using Line = SequencePlotDialogEvent;
    Describe<Line>("SequencePlotDialogEvent")
        .Hidden()
        .Base<engine::SequenceEvent>()
        .Field<&Line::m_IsSkip>("m_IsSkip")
        .Field<&Line::m_IsPlayer>("m_IsPlayer")
        .Field<&Line::m_IsShowName>("m_IsShowName")
        .Field<&Line::m_ActorNameId>("m_ActorNameId")
        .Field<&Line::m_TextId>("m_TextId")
        .Field<&Line::m_IsShowModel>("m_IsShowModel")
        .Field<&Line::m_ModelId>("m_ModelId")
        .Field<&Line::m_ModelLocation>("m_ModelLocation")
        .Field<&Line::m_IsPlaySound>("m_IsPlaySound")
        .Field<&Line::m_SoundId>("m_SoundId")
        .Field<&Line::m_SoundInfos>("m_SoundInfos")
        .Field<&Line::m_ActorName>("m_ActorName")
        .Field<&Line::m_Text>("m_Text")
        .Field<&Line::m_SoundPath>("m_SoundPath")
        .Field<&Line::m_PlotLength>("m_PlotLength");
    Describe<DialogSoundInfo>("DialogSoundInfo").Hidden().Field<&DialogSoundInfo::m_Id>("m_Id");
    Describe<CPlotDialogInfo>("CPlotDialogInfo")
        .Constructor<>()
        .Field<&CPlotDialogInfo::IsSkip>("IsSkip")
        .Field<&CPlotDialogInfo::IsPlayer>("IsPlayer")
        .Field<&CPlotDialogInfo::IsShowName>("IsShowName")
        .Field<&CPlotDialogInfo::ActorNameId>("ActorNameId")
        .Field<&CPlotDialogInfo::TextId>("TextId")
        .Field<&CPlotDialogInfo::IsShowModel>("IsShowModel")
        .Field<&CPlotDialogInfo::ModelId>("ModelId")
        .Field<&CPlotDialogInfo::ModelLocation>("ModelLocation")
        .Field<&CPlotDialogInfo::IsPlaySound>("IsPlaySound")
        .Field<&CPlotDialogInfo::SoundId>("SoundId")
        .Field<&CPlotDialogInfo::SoundInfos>("SoundInfos");
}

void ExposeFilms() {
    ExposeFilmManagers();
    ExposeFilmRoles();
    ExposeFilmEvents();
    ExposeFilmLines();
}
