/*
 * Carries out the events of a clip: switching objects, logging a camera step, changing the fog and
 * showing lines of dialog. The fog is saved on firing and put back on undo or stop, while a line
 * goes out over the event bus as a show that is followed by a hide.
 */
#include "story/films/sequence_events.h"

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/sequencer/sequencer.h"

void SequenceAgentActiveEvent::FireEvent() {
    if (auto actor = AffectedObject()) actor->SetActive(Active);
}

void SequenceCameraEvent::FireEvent() {
    Logger::LogStep("Camera");
}

static auto FogOf(engine::RenderSettings& scene) {
    // A tuple of references, so the same function serves to read the settings and to assign them.
    // The order must match m_OldFog.
    return std::tie(scene.Fog, scene.FogColor, scene.FogMode, scene.FogStart, scene.FogEnd, scene.FogDensity);
}

void SequenceLightFogEvent::FireEvent() {
    auto& scene = engine::Single<engine::RenderSettings>();
    // Has to come before the first change, or undoing would bring back the film's own fog.
    m_OldFog = FogOf(scene);
    scene.Fog = m_Fog;
    scene.FogColor = m_FogColor;
    scene.FogMode = m_FogMode;
    if (m_FogMode == engine::FogMode::Linear) {
        scene.FogStart = m_FogStartDistance;
        scene.FogEnd = m_FogEndDistance;
    } else if (engine::IsDefinedEnum(m_FogMode)) {
        scene.FogDensity = m_FogDensity;
    }
}

void SequenceLightFogEvent::UndoEvent() {
    FogOf(engine::Single<engine::RenderSettings>()) = m_OldFog;
}

void SequencePlotDialogEvent::FireEvent() {
    // A line without a duration is neither shown nor hidden; EndEvent makes the same test.
    if (Duration <= 0) return;
    auto line = std::make_shared<CPlotDialogInfo>(CPlotDialogInfo{m_IsSkip, m_IsPlayer, m_IsShowName, m_ActorNameId,
                                                                  m_TextId, m_IsShowModel, m_ModelId, m_ModelLocation,
                                                                  m_IsPlaySound, m_SoundId});
    if (!m_SoundInfos.empty()) line->SoundInfos = std::make_shared<std::vector<DialogSoundInfo>>(m_SoundInfos);
    EventDispatcher::TriggerEvent(Events::PlotDialogEvent::Show, line, Sequencer(), EndTime());
}

void SequencePlotDialogEvent::EndEvent() {
    if (Duration > 0) EventDispatcher::TriggerEvent(Events::PlotDialogEvent::Hide);
}
