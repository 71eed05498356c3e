#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "assets/handle_param.h"
#include "engine/base/enum_names.h"
#include "engine/base/ordered_map.h"
#include "engine/objects/scene_object.h"
#include "tables/kinds/music_type.h"

class CSceneManager;
struct CGameAudio;
namespace engine {
class AudioSource;
}

// Plays all music and all sound effects, by their ids in the sound table. A sound is a child of the object that it is
// heard from, and is kept there for the next time.
class CMusicManage final : public engine::Component {
    template <class T>
    using Ref = engine::Ref<T>;
    using SceneObject = engine::SceneObject;
    using Source = Ref<engine::AudioSource>;
    using Sound = std::shared_ptr<CGameAudio>;
    using EMusicType = CTableAudio::EMusicType;

 public:
    NAMED_ENUM(MusicType, TypeNone, TypeAudioScenePlay);
    NAMED_ENUM(ENUM_MUSIC_IS_OPEN, MUSIC_TYPE_CLOSE, MUSIC_TYPE_OPEN);

    // One sound on one object.
    struct CMusicBaseInfo {
        Source m_AudioSource;
        Sound m_GameAudio;
        // When the sound was made, or last asked to play again.
        float CurrentTime = 0;
        // The variants made so far, by asset name. A variant that takes another one's place shares its list.
        std::shared_ptr<engine::OrderedMap<std::string, Source>> allInfoMusic;
    };

    void Start() override;

    // Plays a sound on an object, or on the listener. The callback gets the sound's object: with the row when the
    // object is new, with a CHandleParam when it plays again. Nothing happens while the sound is playing there.
    void LoadMusic(int Id, const Ref<SceneObject>& ParentObject = nullptr, const ResCallBackHandle& CallBack = nullptr);
    void OnLoadMusic(int Id) { LoadMusic(Id); }
    // Plays an actor's sound; on the listener when there is no such actor.
    void OnLoadPlayNpcMusic(int NpcCRIDId, int MusicId);
    // Of the sounds with this id that are heard, fades out the one that was made first.
    void StopMusicToId(int id);
    // Silences all sounds that play on the object.
    void StopInstanceAllMusicByInstanceID(const Ref<SceneObject>& ParentObject);
    // Keeps a clip until all sounds are cleared.
    void AddAudioClip(const std::string& strName, const Ref<engine::Object>& clip);
    // Scripts may ask, but no source is kept by type.
    Source PlayTypeMusic(MusicType /*type*/) const { return {}; }
    Ref<CSceneManager> SceneManager() const;

    // The player's settings: switches are 0 or 1, volumes 0 to 1. A long sound that plays, or is asked for, while its
    // switch is off goes on when that is on again.
    int MusicIsOpen() const { return m_musicIsOpen; }
    void SetMusicIsOpen(int isOpen);
    int MusicEffectIsOpen() const { return m_musicEffectIsOpen; }
    void SetMusicEffectIsOpen(int isOpen);
    float MusicVolume() const { return m_MusicVolume; }
    void SetMusicVolume(float volume);
    float MusicEffectVolume() const { return m_MusicEffectVolume; }
    void SetMusicEffectVolume(float volume);

    // Whether new sounds of a category are loaded at all; kept in the preferences. Sounds that are loaded play on.
    std::shared_ptr<engine::OrderedMap<EMusicType, bool>> DicMusicState =
        std::make_shared<engine::OrderedMap<EMusicType, bool>>();
    void SetMusicState(EMusicType type, bool bState);

    void SetCurrentListener();
    void SetListenerPosition(const engine::Vector3& pos);
    // Fade all sound down and up. Of two requests in one direction, the second is carried out at once.
    void Pause(float minVolume);
    void Restore(float maxVolume);
    // Set all sound to silence and to full volume, at once.
    void Pause();
    void Restore();
    float GetAudioListenerVolume() const;
    // The step of a fade in each frame.
    float volumeSpeed = 0.1f;

    // Takes all sounds and their clips away.
    void ClearData();
    // Forgets the listener as well.
    void ClearMusicMngData();

    // For scripts.
    MusicType m_MusicType = MusicType::TypeNone;
    std::shared_ptr<CMusicBaseInfo> m_currentBaseInfo;

 private:
    using Instance = std::shared_ptr<CMusicBaseInfo>;

    void OnReLoadMusic(int Id, const Ref<SceneObject>& parent, const ResCallBackHandle& callback);
    void OnMusicRandom(const Instance& instance, const Ref<SceneObject>& parent, const ResCallBackHandle& callback);
    void LoadClip(const Sound& row, const std::string& name, const Ref<SceneObject>& parent,
                  const ResCallBackHandle& callback);
    void CreateAudioFinish(const Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param);
    Source PlaySound(const Ref<engine::Object>& clip, const Sound& row, const Ref<SceneObject>& parent,
                     const std::string& name);
    void ForgetLostSounds();
    void Register(const Source& source, const Sound& row, const SceneObject& parent);
    // The gate through which every source starts.
    void IsPlayMusic(const Source& source, const Sound& row, const ResCallBackHandle& callback);
    // Whether one more of the row may start now.
    bool IsPlayOverNum(const Sound& row);
    bool IsMusicCanPlay(EMusicType type) const;
    bool IsSwitchedOn(EMusicType type) const;
    // Whether the sound goes on after a silence: music and loops do, a short sound is over.
    static bool OutlastsSwitch(const CGameAudio& row);
    void FollowSwitch(EMusicType type);
    float VolumeOf(const CGameAudio& row) const;
    // All sounds of a category whose sources are still there, also those that another variant has replaced.
    std::vector<Instance> InstancesOf(EMusicType type) const;
    void StopMusicAndAudio(EMusicType type);
    // Whether the sound is heard, or paused until its category is switched on. One that fades out is over.
    bool IsAtWork(const Source& source) const;
    // Of the row's sounds with this asset that are at work, the one that was made first; null when there is none.
    Source FirstAtWork(const Sound& row, const std::string& name) const;
    engine::Routine StopMusic(Source source, int frames);

    void InitMusicState();
    void SetAudioSourceVolume(EMusicType type);
    // The direction is -1 or 1.
    void FadeListener(int direction, float target);
    engine::Routine RunListenerFade(int direction, float target);
    void SetListenerVolume(float volume);
    void StopVolumeCoroutine();

    // The sounds that are still loading. A stop takes its sound off this list, so that it isn't heard later.
    using Awaited = std::shared_ptr<CHandleParam>;
    std::vector<Awaited> m_Awaited;
    template <class Match>
    void Forget(const Match& match) {
        std::erase_if(m_Awaited, match);
    }
    int m_musicIsOpen = 1, m_musicEffectIsOpen = 1;
    float m_MusicVolume = 1, m_MusicEffectVolume = 1;
    Ref<SceneObject> m_CurrentListener;
    // The objects of the sounds, in the order in which they were made.
    std::vector<Ref<SceneObject>> m_ListObjectSource;
    engine::OrderedMap<std::string, Ref<engine::Object>> m_DicAudioClip;
    // The sounds by their parent's instance id, then by sound id.
    engine::OrderedMap<int, engine::OrderedMap<int, Instance>> m_DicSceneMusicInfo;
    // All sounds that were made of a row.
    std::unordered_map<Sound, std::vector<Instance>> m_DicAudioNum;
    // The sounds that fade out.
    std::unordered_map<Source, engine::Routine> m_FadeOuts;
    // The variant that was drawn last.
    std::string m_randomName;
    engine::Routine m_VolumeCoroutine;
    // The direction of the last fade.
    int m_VolumeState = 0;
};
