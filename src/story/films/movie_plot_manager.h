#pragma once

#include <memory>

#include "engine/objects/component.h"

class ByteBuffer;
struct CFilmdataInfo;
struct CPlotDialogInfo;
namespace engine {
class Sequencer;
}

// Turns the request for a film into a film that plays, and puts the world back afterwards. All reaches it over the
// event bus; the id of the film is kept by the main player's record.
class CMoviePlotManager final : public engine::Component {
 public:
    void Start() override;
    void OnDestroy() override;

    // Requests wait for the next scene's main screen.
    void Clear() { IsLoadMainFinish = false; }
    // The scene is about to be left: what is asked for now, or is not to be seen yet, waits for the next one.
    void PutOff();
    // The scene goes away. A film that plays in it is dropped; one that has not begun waits for the next scene.
    void BreakOff();
    // After a logout, which forgets the film's id: its request must not reach the next role.
    void ClearData();
    // For the scripts: films leave the music alone.
    void RecordMusic() {}
    void RestoreMusic() {}

    // A full film has it for itself.
    bool HasScreen() const { return m_IsScreenCleared; }

    // From the request to the end.
    bool IsMoviePlot = false;
    // A request has come, and nothing is prepared yet.
    bool IsPlotAwake = false;
    // The scene has its main screen.
    bool IsLoadMainFinish = false;

 private:
    // The type that takes the whole screen, and whose end the servers are told.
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
    void ClearScreen();
    void RestoreScreen();
    // Clips and scripts switch the camera and the actors off as they like.
    static void RestoreWorld();
    void AllPlotComplete(int next);
    static void OnSendMessageComplete();
    static void HideBuffEffects();
    static void ShowBuffEffects();

    std::shared_ptr<CFilmdataInfo> m_FilmDataInfo;
    // Of the last film that had a row.
    int m_PlotType = FullFilm;
    bool m_IsPrepared = false;
    engine::Routine m_Opening;
    // For a full film, which another one may have overtaken.
    bool m_IsScreenCleared = false;
    // 0 until the panel has started one.
    int m_PlayingId = 0;
    // Whose line is on the screen, and when that ends.
    engine::Ref<engine::Sequencer> m_Sequencer;
    float m_SkipTime = 0;
};
