// From a sound's id to a playing source.
#include "audio/music_manage.h"

#include <algorithm>

#include "actors/dynamic_object.h"
#include "assets/asset_manager.h"
#include "assets/resource_manager.h"
#include "core/ioo.h"
#include "core/logger.h"
#include "core/tools/utility_tools.h"
#include "engine/audio/audio_source.h"
#include "engine/base/format.h"
#include "tables/find.h"
#include "tables/records/game_audio.h"
#include "world/scene_manager.h"

using engine::Ref;

namespace {

constexpr const char* ClipFolder = "AllPrefabs/";
// Seconds between two starts of one sound.
constexpr float SoundSpacing = 0.3f;
constexpr int FadeOutFrames = 10;

float SoundClock() {
    return engine::App::Get().Clock.Now();
}

}  // namespace

Ref<CSceneManager> CMusicManage::SceneManager() const {
    return Ioo::SceneManager();
}

// Looks the sound up by the parent's instance id and then by Id. An idle source is played again
// through OnMusicRandom, and an entry whose source was destroyed is removed before the sound is
// loaded anew. With neither a parent nor a listener, the null parent later makes CreateAudioFinish
// give up.
void CMusicManage::LoadMusic(int Id, const Ref<SceneObject>& ParentObject, const ResCallBackHandle& CallBack) {
    if (Id == 0) return Logger::LogError("LoadMusic:::fail::Id::0");
    Ref<SceneObject> parent = ParentObject ? ParentObject : m_CurrentListener;
    auto* sounds = parent ? m_DicSceneMusicInfo.TryGet(parent->InstanceId()) : nullptr;
    if (const Instance* found = sounds ? sounds->TryGet(Id) : nullptr) {
        // A copy, since found points into the map: a callback that OnMusicRandom runs can change
        // the map, and OnMusicRandom still writes to the instance afterwards.
        Instance instance = *found;
        if (instance->m_AudioSource) {
            if (!IsAtWork(instance->m_AudioSource)) OnMusicRandom(instance, parent, CallBack);
            return;
        }
        sounds->Remove(Id);
    }
    OnReLoadMusic(Id, parent, CallBack);
}

void CMusicManage::OnLoadPlayNpcMusic(int NpcCRIDId, int MusicId) {
    Ref<CDynamicObject> npc = SceneManager()->Objects.GetSceneObj(uint32_t(NpcCRIDId));
    LoadMusic(MusicId, npc ? &npc->Host() : nullptr);
}

void CMusicManage::OnReLoadMusic(int Id, const Ref<SceneObject>& parent, const ResCallBackHandle& callback) {
    Sound row = Row<CGameAudio>(Id);
    if (!row || !IsMusicCanPlay(row->GetMusicType()) || !row->GetPlayProbability()) return;
    std::string name = row->ResourceNameOne();
    // Has to come before LoadClip: the stop also drops the category's requests from m_Awaited, and
    // would take the new one with them.
    if (!row->IsTypeOverLap()) StopMusicAndAudio(row->GetMusicType());
    LoadClip(row, name, parent, callback);
}

// Replays a sound whose source exists but is not at work. If the current source is "a" and "b" was
// made earlier on the same parent, drawing "b" plays b's source, and drawing "c" loads c.
void CMusicManage::OnMusicRandom(const Instance& instance, const Ref<SceneObject>& parent,
                                 const ResCallBackHandle& callback) {
    Sound row = instance->m_GameAudio;
    if (!row->GetPlayProbability()) return;
    if (!row->IsTypeOverLap()) StopMusicAndAudio(row->GetMusicType());
    Source source = instance->m_AudioSource;
    // IsAtWork is false for a source that is fading out, so this one may still be heard.
    source->Stop();
    if (row->GetIsProbability()) {
        m_randomName = row->ResourceNameOne();
        const Source* variant = instance->allInfoMusic->TryGet(m_randomName);
        if (source->Name() != m_randomName) source = variant ? *variant : nullptr;
    }
    if (source)
        IsPlayMusic(source, row, callback);
    else
        LoadClip(row, m_randomName, parent, callback);
    instance->CurrentTime = SoundClock();
}

// The CHandleParam is both the request and its ticket in m_Awaited. Nothing is requested while the
// row is at its limit; IsPlayMusic checks the limit again after the load, because other sounds may
// have started meanwhile.
void CMusicManage::LoadClip(const Sound& row, const std::string& name, const Ref<SceneObject>& parent,
                            const ResCallBackHandle& callback) {
    if (!IsPlayOverNum(row)) return;
    auto param = std::make_shared<CHandleParam>();
    param->EngineObject = parent;
    param->SystemObj = row;
    param->CallBackH = callback;
    param->AssetName = name;
    // A sound that can't be had is never answered for, so nobody but this list holds its request any more.
    Forget([](const Awaited& sound) { return sound.use_count() == 1; });
    m_Awaited.push_back(param);
    auto answer = [this](const Ref<engine::Object>& loaded, const Awaited& sound) {
        // A clip that nobody wants to hear any more is kept as well: all clips are given back together.
        if (loaded) AddAudioClip(ClipFolder + sound->AssetName, loaded);
        // Compares pointers, so just this request is found. A result of 0 means that a stop took
        // it off during the load, and no source is made.
        if (std::erase(m_Awaited, sound) > 0) CreateAudioFinish(loaded, sound);
    };
    Ioo::ResourceManager()->LoadResource(ClipFolder + name, {Ref(this), answer}, param);
}

// Counts the row's sounds at work on all parents. With OverlapNum 2 and one sound started at 10.0,
// a second is refused at 10.2 and allowed at 10.4; a third is refused while both are at work. Lost
// sources are dropped first, because IsAtWork dereferences them.
bool CMusicManage::IsPlayOverNum(const Sound& row) {
    auto made = m_DicAudioNum.find(row);
    if (made == m_DicAudioNum.end()) return true;
    std::erase_if(made->second, [](const Instance& instance) { return !instance->m_AudioSource; });
    int playing = 0;
    float latest = 0;
    for (const Instance& instance : made->second) {
        if (!IsAtWork(instance->m_AudioSource)) continue;
        ++playing;
        latest = std::max(latest, instance->CurrentTime);
    }
    return playing < row->OverlapNum && SoundClock() - latest > SoundSpacing;
}

// New and replayed sources both pass here. The object is switched off first, so a refusal by the
// limit or by the switch leaves it inactive.
void CMusicManage::IsPlayMusic(const Source& source, const Sound& row, const ResCallBackHandle& callback) {
    Ref<SceneObject> object = &source->Host();
    object->SetActive(false);
    // A running fade has lowered the volume and would restore it only at its end, so once it is
    // stopped the volume is computed afresh. A finished fade has already restored it.
    if (auto fade = m_FadeOuts.extract(source); fade && fade.mapped().Running()) {
        UtilityTools::StopCoroutine(fade.mapped());
        source->SetVolume(VolumeOf(*row));
    }
    if (!IsPlayOverNum(row)) return;
    bool isOn = IsSwitchedOn(row->GetMusicType());
    if (!isOn && !OutlastsSwitch(*row)) return;
    object->SetActive(true);
    source->Play();
    // Started and paused at once, so that FollowSwitch can resume it later. Until then it counts
    // as at work, and the callback is not run.
    if (!isOn) source->Pause();
    if (!isOn || !callback) return;
    auto param = std::make_shared<CHandleParam>();
    param->SystemObj = row;
    param->CallBackH = callback;
    param->AssetName = m_randomName;
    callback(object, param);
}

void CMusicManage::CreateAudioFinish(const Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param) {
    Sound row = param->SystemObj.GetRecord<CGameAudio>();
    if (!row) return;
    auto clip = engine::As<engine::Sound>(loaded);
    if (!clip) {
        return Logger::LogError(
            engine::Format("audio source load fail which str1 is {0},str2 is {1},str3 is {2},str4 is {3},str5 is {4}",
                           row->Music1, row->Music2, row->Music3, row->Music4, row->Music5));
    }
    // Checked after the load, because the category may have been turned off and the parent
    // destroyed in the meantime.
    auto parent = engine::As<SceneObject>(param->EngineObject);
    if (!IsMusicCanPlay(row->GetMusicType()) || !parent) return;
    Source source = PlaySound(clip, row, parent, param->AssetName);
    if (!source) return;
    // Registered even when IsPlayMusic refused to start it, so a later LoadMusic finds the idle
    // source. A callback that asks for the same sound finds it too.
    Register(source, row, *parent);
    param->CallBackH(&source->Host(), param->SystemObj);
}

CMusicManage::Source CMusicManage::PlaySound(const Ref<engine::Object>& clip, const Sound& row,
                                             const Ref<SceneObject>& parent, const std::string& name) {
    if (row->AudioStrength == 0 || !m_CurrentListener || !m_CurrentListener->ActiveInTree()) return nullptr;
    ForgetLostSounds();
    auto object = SceneObject::Create(name, &parent->Placement());
    m_ListObjectSource.push_back(object);
    Source source = object->Add<engine::AudioSource>();
    source->Clip = engine::As<engine::Sound>(clip);
    source->Loops = row->GetMusicLoopState();
    source->Spread = 180;
    // AttenuationNum is a percentage: 25 gives a blend of 0.25.
    source->SpatialBlend = row->AttenuationNum * 0.01f;
    source->MaxDistance = row->MaxDistance;
    source->SetVolume(VolumeOf(*row));
    IsPlayMusic(source, row, nullptr);
    return source;
}

// Sounds are destroyed with their parents, and a scene may last for hours.
void CMusicManage::ForgetLostSounds() {
    if (std::erase_if(m_ListObjectSource, [](const Ref<SceneObject>& object) { return !object; }) == 0) return;
    auto isLost = [](const auto& sound) { return !sound.second->m_AudioSource; };
    for (int parent : m_DicSceneMusicInfo.Keys()) {
        const auto& sounds = m_DicSceneMusicInfo[parent];
        // A parent's entry goes when none of its sounds is left. A lost sound among live ones
        // stays until LoadMusic is next asked for it.
        if (std::all_of(sounds.begin(), sounds.end(), isLost)) m_DicSceneMusicInfo.Remove(parent);
    }
}

// Makes the source the current one for its parent and id. The instance it replaces stays in
// m_DicAudioNum, so stops, volumes and limits still reach the older source.
void CMusicManage::Register(const Source& source, const Sound& row, const SceneObject& parent) {
    Instance& current = m_DicSceneMusicInfo[parent.InstanceId()][row->Key];
    auto variants = current ? current->allInfoMusic : std::make_shared<engine::OrderedMap<std::string, Source>>();
    if (Source& variant = (*variants)[source->Name()]; !variant) variant = source;
    current = std::make_shared<CMusicBaseInfo>(CMusicBaseInfo{source, row, SoundClock(), variants});
    m_DicAudioNum[row].push_back(current);
}

void CMusicManage::AddAudioClip(const std::string& strName, const Ref<engine::Object>& clip) {
    m_DicAudioClip.Set(strName, clip);
}

std::vector<CMusicManage::Instance> CMusicManage::InstancesOf(EMusicType type) const {
    std::vector<Instance> found;
    for (const auto& [row, instances] : m_DicAudioNum) {
        if (row->GetMusicType() != type) continue;
        for (const Instance& instance : instances) {
            if (instance->m_AudioSource) found.push_back(instance);
        }
    }
    return found;
}

void CMusicManage::StopMusicAndAudio(EMusicType type) {
    Forget([type](const Awaited& sound) { return sound->SystemObj.GetRecord<CGameAudio>()->GetMusicType() == type; });
    for (const Instance& instance : InstancesOf(type)) instance->m_AudioSource->Stop();
}

// Treats each asset name of the row separately: a sound at work is faded, and only if there is
// none is one loading request dropped. If "a" plays twice, a first call fades the older one and a
// second call the other, since a fading sound is no longer at work.
void CMusicManage::StopMusicToId(int id) {
    auto row = Row<CGameAudio>(id);
    if (!row) return;
    std::erase_if(m_FadeOuts, [](const auto& fade) { return !fade.second.Running(); });
    for (const std::string& name : row->GetMusicNames()) {
        if (Source source = FirstAtWork(row, name)) {
            m_FadeOuts[source] = UtilityTools::StartCoroutine(StopMusic(source, FadeOutFrames));
            continue;
        }
        auto awaited = std::ranges::find_if(m_Awaited, [&](const Awaited& sound) {
            return sound->AssetName == name && sound->SystemObj.GetRecord<CGameAudio>() == row;
        });
        if (awaited != m_Awaited.end()) m_Awaited.erase(awaited);
    }
}

CMusicManage::Source CMusicManage::FirstAtWork(const Sound& row, const std::string& name) const {
    auto made = m_DicAudioNum.find(row);
    if (made == m_DicAudioNum.end()) return nullptr;
    for (const Instance& instance : made->second) {
        const Source& source = instance->m_AudioSource;
        if (source && source->Name() == name && IsAtWork(source)) return source;
    }
    return nullptr;
}

bool CMusicManage::IsAtWork(const Source& source) const {
    auto fade = m_FadeOuts.find(source);
    return (source->IsPlaying() || source->IsPaused()) && (fade == m_FadeOuts.end() || !fade->second.Running());
}

// Lowers the volume in equal steps: from 0.8 over 10 frames it goes to 0.72, 0.64 and so on down
// to 0. The source is tested after each wait, since it may be destroyed in between.
engine::Routine CMusicManage::StopMusic(Source source, int frames) {
    if (!source) co_return;
    float whole = source->Volume();
    for (int left = frames - 1; left >= 0; --left) {
        source->SetVolume(whole * float(left) / float(frames));
        // Read back, so that the comparison after the wait is with what the source holds, even if
        // it adjusted the value.
        float lowered = source->Volume();
        co_await engine::EndOfFrame();
        if (!source) co_return;
        // The player has set another volume meanwhile.
        if (source->Volume() != lowered) whole = source->Volume();
    }
    // Switched off before the volume is restored, so that the end of the fade isn't heard at full
    // volume.
    source->Host().SetActive(false);
    source->SetVolume(whole);
}

void CMusicManage::StopInstanceAllMusicByInstanceID(const Ref<SceneObject>& ParentObject) {
    Forget([&](const Awaited& sound) { return sound->EngineObject == ParentObject; });
    const auto* sounds = ParentObject ? m_DicSceneMusicInfo.TryGet(ParentObject->InstanceId()) : nullptr;
    if (!sounds) return;
    for (const auto& [id, instance] : *sounds) {
        // Of two variants that were loaded at the same time, the later one is not in the list.
        if (instance->m_AudioSource) instance->m_AudioSource->Host().SetActive(false);
        for (const auto& [name, source] : *instance->allInfoMusic) {
            if (source) source->Host().SetActive(false);
        }
    }
}

void CMusicManage::ClearData() {
    Logger::LogStep("ClearData");
    // An answer that comes after this finds no request, and makes no source.
    m_Awaited.clear();
    // The list is emptied before its objects go. The sources are destroyed before the clips they
    // use are unloaded.
    for (const Ref<SceneObject>& object : std::exchange(m_ListObjectSource, {})) engine::DestroyNow(object);
    for (const auto& [path, clip] : std::exchange(m_DicAudioClip, {}))
        Ioo::AssetBundleManager()->UnloadAsset(path, clip);
    m_DicSceneMusicInfo.Clear();
    m_DicAudioNum.clear();
    m_FadeOuts.clear();
}

// New sounds are not made until SetCurrentListener has run again, as PlaySound needs a listener.
// The state map is a new object, so a holder of the old one no longer sees changes.
void CMusicManage::ClearMusicMngData() {
    ClearData();
    m_CurrentListener = nullptr;
    m_MusicType = MusicType::TypeNone;
    DicMusicState = std::make_shared<engine::OrderedMap<EMusicType, bool>>();
    InitMusicState();
}
