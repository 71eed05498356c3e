/*
 * Decides by chance whether a sound plays and which clip it uses, and lists its clips, taking an
 * empty name or "0" as no clip.
 */
#include "tables/records/game_audio.h"

#include <algorithm>

#include "engine/objects/app.h"

namespace {

bool IsClip(const std::string& name) {
    return !name.empty() && name != "0";
}

}  // namespace

// Even a probability of 0 plays once in a hundred times.
bool CGameAudio::GetPlayProbability() const {
    return engine::App::Get().Random.Range(0, 100) <= PlayProbability;
}

const std::string& CGameAudio::ResourceNameOne() const {
    if (!GetIsProbability()) return Music1;
    const std::string* variants[] = {&Music2, &Music3, &Music4, &Music5};
    // Music1 is not in the draw but is the fallback: with only Music1 and Music2 filled, indexes 1
    // to 3 all end at Music1.
    const std::string& chosen = *variants[engine::App::Get().Random.Range(0, 4)];
    return IsClip(chosen) ? chosen : Music1;
}

std::vector<std::string> CGameAudio::GetMusicNames() const {
    std::vector<std::string> names;
    for (const std::string* name : {&Music1, &Music2, &Music3, &Music4, &Music5}) {
        // Names are compared by text, so a clip entered in two columns is listed once, at its
        // first place.
        bool isNew = std::find(names.begin(), names.end(), *name) == names.end();
        if (IsClip(*name) && isNew) names.push_back(*name);
    }
    return names;
}
