/*
 * Plays one film from an object of its own that is marked to survive and removes itself. PlayVideo
 * creates the object and hands it the resolved path; the routine begun by Start plays the film. A
 * stored number decides whether it is shown at all.
 */
#include "update/asyn_play_video.h"

#include "assets/asset_path.h"
#include "engine/device/device.h"
#include "engine/files/file.h"
#include "engine/objects/app.h"
#include "engine/objects/scene_object.h"
#include "engine/preferences/preferences.h"

using engine::EndOfFrame;

void CAsynPlayVideo::PlayVideo(const std::string& moviePath) {
    engine::SceneObject::Create("AsynPlayVideo")->Add<CAsynPlayVideo>()->m_MoviePath = GetMoviePath(moviePath);
}

std::string CAsynPlayVideo::GetMoviePath(const std::string& moviePath) {
    std::string name = AssetPath::GetAssetBundleName(moviePath) + ".mp4";
    std::string downloaded = AssetPath::GetLocalFilePath(name);
    return engine::File::Exists(downloaded) ? downloaded : AssetPath::StreamingAssetsPath() + "/" + name;
}

void CAsynPlayVideo::Awake() {
    Host().Survive();
}

engine::Routine CAsynPlayVideo::Play() {
    constexpr const char* WasPlayed = "AsynPlayVideo";
    auto& preferences = engine::Single<engine::Preferences>();
    // This routine writes the number on one system alone. Elsewhere it leaves a 0 as it is, and a
    // later run plays the film again.
    if (preferences.GetInt(WasPlayed) == 0) {
        auto& device = engine::Single<engine::Device>();
        device.PlayFilm(m_MoviePath);
        for (int frame = 0; frame < 4; ++frame) co_await EndOfFrame();
        // Devices with this system play the video in one run only.
        if (device.OperatingSystem.find("iOS 11.") != std::string::npos) preferences.SetInt(WasPlayed, 1);
        co_await EndOfFrame();
    } else {
        co_await engine::NextFrame();
    }
    engine::Destroy(&Host());
}
