// Switches, volumes and the listener.
#include "audio/music_manage.h"
#include "core/ioo.h"
#include "engine/audio/audio.h"
#include "engine/audio/audio_source.h"
#include "engine/preferences/preferences.h"

namespace {

constexpr int FadeDown = -1, FadeUp = 1;

// A type other than TypeMusic gets the key of TypeAudio. The keys name saved preferences, so
// renaming one would lose the player's choice.
const char* StateKeyOf(CTableAudio::EMusicType type) {
    return type == CTableAudio::TypeMusic ? "TypeMusic" : "TypeAudio";
}

// Passing the target counts as reaching it, since a fade step can jump over it.
bool HasReached(float volume, int direction, float target) {
    return direction == FadeDown ? volume <= target : volume >= target;
}

}  // namespace

void CMusicManage::Start() {
    InitMusicState();
    SetCurrentListener();
}

void CMusicManage::SetMusicIsOpen(int isOpen) {
    // Stored first, because FollowSwitch reads it through IsSwitchedOn.
    m_musicIsOpen = isOpen;
    FollowSwitch(CTableAudio::TypeMusic);
}

void CMusicManage::SetMusicEffectIsOpen(int isOpen) {
    m_musicEffectIsOpen = isOpen;
    FollowSwitch(CTableAudio::TypeAudio);
}

// IsPlayMusic and FollowSwitch share this rule, so a sound started while its switch is off is
// treated like one that was already playing.
bool CMusicManage::OutlastsSwitch(const CGameAudio& row) {
    return row.MusicType == CTableAudio::TypeMusic ||
           (row.MusicType == CTableAudio::TypeAudio && row.GetMusicLoopState());
}

void CMusicManage::FollowSwitch(EMusicType type) {
    bool isOn = IsSwitchedOn(type);
    for (const Instance& instance : InstancesOf(type)) {
        engine::AudioSource& source = *instance->m_AudioSource;
        if (isOn)
            source.Resume();
        else if (OutlastsSwitch(*instance->m_GameAudio))
            source.Pause();
        else
            source.Stop();
    }
}

// A category other than these two counts as off. OutlastsSwitch refuses it as well, so IsPlayMusic
// doesn't start it.
bool CMusicManage::IsSwitchedOn(EMusicType type) const {
    return (type == CTableAudio::TypeMusic && m_musicIsOpen == ENUM_MUSIC_IS_OPEN::MUSIC_TYPE_OPEN) ||
           (type == CTableAudio::TypeAudio && m_musicEffectIsOpen == ENUM_MUSIC_IS_OPEN::MUSIC_TYPE_OPEN);
}

void CMusicManage::SetMusicVolume(float volume) {
    // The new value is stored before the comparison, so VolumeOf already uses it. An unchanged
    // value leaves the sources alone.
    if (std::exchange(m_MusicVolume, volume) != volume) SetAudioSourceVolume(CTableAudio::TypeMusic);
}

void CMusicManage::SetMusicEffectVolume(float volume) {
    if (std::exchange(m_MusicEffectVolume, volume) != volume) SetAudioSourceVolume(CTableAudio::TypeAudio);
}

void CMusicManage::SetAudioSourceVolume(EMusicType type) {
    for (const Instance& instance : InstancesOf(type)) {
        // This reaches sounds that are fading out too; StopMusic notices the change and fades on
        // from the new volume.
        instance->m_AudioSource->SetVolume(VolumeOf(*instance->m_GameAudio));
    }
}

// A row volume of 0.8 with a player volume of 0.5 gives 0.4.
float CMusicManage::VolumeOf(const CGameAudio& row) const {
    if (row.MusicType == CTableAudio::TypeMusic) return row.GetAudioSourceVolume() * m_MusicVolume;
    if (row.MusicType == CTableAudio::TypeAudio) return row.GetAudioSourceVolume() * m_MusicEffectVolume;
    return 1;
}

void CMusicManage::InitMusicState() {
    if (!DicMusicState) return;
    DicMusicState->Clear();
    for (EMusicType type : {CTableAudio::TypeMusic, CTableAudio::TypeAudio}) {
        DicMusicState->Add(type, engine::Single<engine::Preferences>().GetInt(StateKeyOf(type), 1) != 0);
    }
}

void CMusicManage::SetMusicState(EMusicType type, bool bState) {
    if (!DicMusicState || !DicMusicState->Contains(type)) return;
    DicMusicState->Set(type, bState);
    auto& preferences = engine::Single<engine::Preferences>();
    preferences.SetInt(StateKeyOf(type), bState);
    preferences.Save();
}

// A category without an entry may play, which also holds before InitMusicState has filled the map.
bool CMusicManage::IsMusicCanPlay(EMusicType type) const {
    const bool* state = DicMusicState ? DicMusicState->TryGet(type) : nullptr;
    return !state || *state;
}

// Keeps a listener that is still there, then prefers the engine's current one, and makes its own
// under the shell as a last resort. Without a shell it stays null, and a later call can try again.
void CMusicManage::SetCurrentListener() {
    if (m_CurrentListener) return;
    if (auto listener = engine::AudioListener::Current()) {
        m_CurrentListener = &listener->Host();
    } else if (auto shell = Ioo::Manager()) {
        m_CurrentListener = SceneObject::Create("Listener", &shell->Placement());
        m_CurrentListener->Add<engine::AudioListener>();
    }
}

void CMusicManage::SetListenerPosition(const engine::Vector3& pos) {
    if (m_CurrentListener) m_CurrentListener->Placement().SetPosition(pos);
}

float CMusicManage::GetAudioListenerVolume() const {
    return engine::Single<engine::Audio>().Volume();
}

void CMusicManage::Pause(float minVolume) {
    FadeListener(FadeDown, minVolume);
}

void CMusicManage::Restore(float maxVolume) {
    FadeListener(FadeUp, maxVolume);
}

void CMusicManage::Pause() {
    SetListenerVolume(0);
}

void CMusicManage::Restore() {
    SetListenerVolume(1);
}

void CMusicManage::SetListenerVolume(float volume) {
    // Stopped first, or the next step of a running fade would change the volume again.
    StopVolumeCoroutine();
    engine::Single<engine::Audio>().SetVolume(volume);
}

void CMusicManage::StopVolumeCoroutine() {
    StopRoutine(std::exchange(m_VolumeCoroutine, nullptr));
}

// Pause(0.2) at volume 1 starts a fade; a second Pause(0.2) sets 0.2 at once, while Restore(1)
// stops the fade and starts one upwards. A volume already at or past the target is set to the
// target exactly.
void CMusicManage::FadeListener(int direction, float target) {
    if (m_VolumeState == direction || HasReached(GetAudioListenerVolume(), direction, target)) {
        return SetListenerVolume(target);
    }
    StopVolumeCoroutine();
    m_VolumeState = direction;
    m_VolumeCoroutine = StartRoutine(RunListenerFade(direction, target));
}

// Ends with the first step that passes the target.
engine::Routine CMusicManage::RunListenerFade(int direction, float target) {
    auto& audio = engine::Single<engine::Audio>();
    while (!HasReached(audio.Volume(), direction, target)) {
        // The last step is not cut to the target: from 0.55 down to 0.3 in steps of 0.1, the
        // volume goes to 0.45, 0.35 and 0.25, and stays there.
        audio.SetVolume(audio.Volume() + float(direction) * volumeSpeed);
        // Ends the fade at 0 or 1 even if the target lies beyond.
        if (HasReached(audio.Volume(), direction, direction == FadeDown ? 0 : 1)) break;
        co_await engine::NextFrame();
    }
}
