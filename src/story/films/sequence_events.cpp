#include "story/films/sequence_events.h"

#include "core/event_dispatcher.h"
#include "core/events.h"
#include "core/logger.h"
#include "engine/sequencer/sequencer.h"

void SequenceAgentActiveEvent::FireEvent() {
    if (auto actor = AffectedObject()) actor->SetActive(Active);
}

void SequenceCameraEvent::FireEvent() {
    Logger::LogError("Camera");
}

void SequenceLightFogEvent::FireEvent() {
    auto& scene = engine::Single<engine::RenderSettings>();
    m_OldFog = std::exchange(scene.Fog, m_Fog);
    m_OldFogColor = std::exchange(scene.FogColor, m_FogColor);
    scene.FogMode = m_FogMode;
    if (m_FogMode == engine::FogMode::Linear) {
        m_OldFogStartDistance = std::exchange(scene.FogStart, m_FogStartDistance);
        m_OldFogEndDistance = std::exchange(scene.FogEnd, m_FogEndDistance);
    } else if (engine::IsDefinedEnum(m_FogMode)) {
        m_OldFogDensity = std::exchange(scene.FogDensity, m_FogDensity);
    }
}

void SequenceLightFogEvent::UndoEvent() {
    auto& scene = engine::Single<engine::RenderSettings>();
    scene.Fog = m_OldFog;
    scene.FogColor = m_OldFogColor;
    scene.FogStart = m_OldFogStartDistance;
    scene.FogEnd = m_OldFogEndDistance;
    scene.FogDensity = m_OldFogDensity;
}

void SequencePlotDialogEvent::FireEvent() {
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
