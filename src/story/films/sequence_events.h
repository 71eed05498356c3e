// What happens in the clips of films, beyond what the sequencer does by itself.
#pragma once

#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "engine/rendering/render_settings.h"
#include "engine/sequencer/sequence_event.h"

// Switches the affected object on or off.
class SequenceAgentActiveEvent final : public engine::SequenceEvent {
 public:
    void FireEvent() override;

    bool Active = true;
};

// Only tells that it was reached.
class SequenceCameraEvent final : public engine::SequenceEvent {
 public:
    void FireEvent() override;
};

// Changes the scene's fog until the clip is stopped.
class SequenceLightFogEvent final : public engine::SequenceEvent {
 public:
    void FireEvent() override;
    void StopEvent() override { UndoEvent(); }
    void UndoEvent() override;

    bool m_Fog = true;
    engine::Color m_FogColor = engine::Color::Grey;
    engine::FogMode m_FogMode = engine::FogMode::ExponentialSquared;
    float m_FogStartDistance = 0, m_FogEndDistance = 300;
    float m_FogDensity = 0.01f;

 private:
    // The settings of the fog before the event, in their order.
    std::tuple<bool, engine::Color, engine::FogMode, float, float, float> m_OldFog;
};

// The side of the screen on which the speaker stands.
NAMED_ENUM(ModelLocation, ML_Left = 1, ML_Right);

// One sound of a line.
struct DialogSoundInfo {
    int m_Id = 0;
};

// A line of a film, as the scripts' panel gets it.
struct CPlotDialogInfo {
    bool IsSkip = false, IsPlayer = false, IsShowName = false;
    int ActorNameId = 0, TextId = 0;
    bool IsShowModel = false;
    int ModelId = 0, ModelLocation = 0;
    bool IsPlaySound = false;
    int SoundId = 0;
    // Null for a line without sounds.
    std::shared_ptr<std::vector<DialogSoundInfo>> SoundInfos;
};

// A line that is on the screen for the event's duration.
class SequencePlotDialogEvent final : public engine::SequenceEvent {
 public:
    void FireEvent() override;
    void EndEvent() override;

    bool m_IsSkip = false, m_IsPlayer = false, m_IsShowName = true;
    // The ids of the speaker's name and of the line in the table of texts.
    int m_ActorNameId = -1, m_TextId = -1;
    bool m_IsShowModel = true;
    int m_ModelId = -1;
    ModelLocation m_ModelLocation = ModelLocation::ML_Left;
    bool m_IsPlaySound = true;
    int m_SoundId = -1;
    std::vector<DialogSoundInfo> m_SoundInfos;

    // Notes of the clip's author.
    std::string m_ActorName, m_Text, m_SoundPath;
    float m_PlotLength = 0;
};
