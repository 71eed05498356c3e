// Rows of the sound table, and which of them are played where.
#pragma once

#include "engine/audio/audio_source.h"
#include "tables/records/game_audio.h"
#include "tests/support/sounds.h"
#include "tests/support/tables.h"

// Adds a row. Gives the path and the content of its file, for the test to install.
inline std::pair<std::string, std::string> AddSoundRow(int id) {
    CGameAudio row{};
    row.Key = uint16_t(id), row.MusicType = CTableAudio::TypeAudio, row.Music1 = fmt::format("Sound/{}", id);
    row.OverLap = 1, row.OverlapNum = 9, row.AudioStrength = row.PlayProbability = 100;
    AddRow(row);
    return {"AllPrefabs/" + row.Music1 + ".wav", ToneFile(9)};
}

// The sounds that play once all have loaded: "7 8". With an object, only the sounds on it. They are stopped.
inline std::string TakeSounds(const engine::Ref<engine::SceneObject>& on = nullptr) {
    engine::App::Get().Step(10, 0.001f);
    std::vector<std::string> ids;
    auto playing = engine::Single<engine::Live<engine::AudioSource>>().List();
    for (auto [order, source] : playing) {
        if (!source->IsPlaying() || (on && source->Placement().Parent() != &on->Placement())) continue;
        ids.push_back(source->Clip->Name);
        source->Stop();
    }
    return fmt::format("{}", fmt::join(ids, " "));
}
