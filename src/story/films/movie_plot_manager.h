#pragma once

#include <memory>

#include "engine/objects/component.h"

class ByteBuffer;
struct CFilmdataInfo;
struct CPlotDialogInfo;
namespace engine {
class Sequencer;
}

// Turns the request for a film into a film that plays, and puts the world back afterwards. Requests and steps come over
// the event bus; the main player's record keeps the film's id.
class CMoviePlotManager final : public engine::Component {
 public:
    void Start() override;
    void OnDestroy() override;

    // From now on, requests wait for the next scene's main screen.
    void Clear() { IsLoadMainFinish = false; }
    // The scene is about to be left: a film that is asked for now, or is not to be seen yet, waits for the next scene.
    void PutOff();
    // The scene goes away. A film that plays in it is dropped; one that has not begun waits for the next scene.
    void BreakOff();
    // After a logout, which forgets the film's id, too: the request must not reach the next role.
    void ClearData();
    // Scripts may call this; films leave the music alone.
    void RecordMusic() {}
    void RestoreMusic() {}

    // Whether the panel has started a film. The film's clips may still load.
    bool HasBegun() const { return m_PlayingId != 0; }
    // Whether the player may go nowhere: from the moment in which the panel is asked for to the film's end.
    bool HoldsPlayer() const { return m_IsPrepared; }
    // Whether a full film has cleared the screen for itself.
    bool HasScreen() const { return m_IsScreenCleared; }

    // True from the request to the film's end.
    bool IsMoviePlot = false;
    // A request has come, and nothing is prepared yet.
    bool IsPlotAwake = false;
    // The scene has its main screen.
    bool IsLoadMainFinish = false;

 private:
    // The type of film that takes the whole screen, and whose end the servers are told.
    static constexpr int FullFilm = 1;

    template <class Visit>
    void ForEachListener(const Visit& visit);
    void OnPlotAwake(std::shared_ptr<ByteBuffer> buffer);
    void OnLoadMainFinish();
    void OnPlotStart();
    void OnPlotSkip();
    void OnPlotEnd();
    void OnShowDialog(std::shared_ptr<CPlotDialogInfo> info, engine::Ref<engine::Sequencer> sequencer, float skipTime);
    void OnHideDialog();

    void GetPlotData();
    // The film that waits for the next scene while another one may still play; 0 for none.
    int NextFilm() const;
    void ReadyPlayPlot();
    engine::Routine OpenPanel();
    void HaltPlayer() const;
    static void TellWherePlayerStands();
    void ClearScreen();
    void RestoreScreen();
    // Undoes what clips and scripts have switched off: cameras and actors.
    static void RestoreWorld();
    void AllPlotComplete(int next);
    static void OnSendMessageComplete();
    static void HideBuffEffects();
    static void ShowBuffEffects();

    std::shared_ptr<CFilmdataInfo> m_FilmDataInfo;
    // The type of the last film that had a row.
    int m_PlotType = FullFilm;
    bool m_IsPrepared = false;
    engine::Routine m_Opening;
    // The screen was cleared for a full film, which another film may have overtaken.
    bool m_IsScreenCleared = false;
    // The film that the panel has started; 0 for none.
    int m_PlayingId = 0;
    // The clip whose line is on the screen, and when the line ends.
    engine::Ref<engine::Sequencer> m_Sequencer;
    float m_SkipTime = 0;
};
