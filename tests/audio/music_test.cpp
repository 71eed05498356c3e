/*
 * Plays sounds through the music manager inside a game shell and checks what is heard: how many
 * sources play, at what volume and how loud the output is. A request names a table row; the file
 * is loaded over some steps and then plays from a source below the given object, which later
 * requests use again. The tests change the rows after adding them, and the manager goes by the
 * changed values. Time is moved by App.Step, so stops and new wishes can be placed exactly before,
 * during or after a load or a fade.
 */
#include "engine/audio/audio_source.h"
#include "engine/files/data_roots.h"
#include "engine/preferences/preferences.h"
#include "features/player_setting_manager.h"
#include "tables/records/game_audio.h"
#include "tests/support/game_shell.h"
#include "tests/support/log_recorder.h"
#include "tests/support/scripts.h"
#include "tests/support/sounds.h"
#include "tests/support/tables.h"
#include "world/main_player_info.h"

using engine::Ref;
using engine::SceneObject;

namespace {

constexpr int Tune = 1, Hit = 2;

class Music : public testing::Test, public GameShell {
 protected:
    // The rows come from member initialisers, which run before this body, so TuneRow can be used
    // here. The tune loops and therefore goes on until something stops it, unlike the hit.
    Music() {
        ExposeGame();
        InstallFiles({{"AllPrefabs/Sound/tune.wav", ToneFile(1)},
                      {"AllPrefabs/Sound/hit.wav", ToneFile(2)},
                      {"AllPrefabs/Sound/other.wav", ToneFile(2)},
                      {"AllPrefabs/Sound/strange.aac", "no client reads this"}});
        TuneRow->IsLoop = 1;
        App.Step(1.0f);
    }
    // The row starts at full strength, with certain playback and room for two at once. It is
    // returned so that a test can change just the field it is about.
    static std::shared_ptr<CGameAudio> AddSound(int id, CTableAudio::EMusicType type, const std::string& name) {
        CGameAudio row{};
        row.Key = uint16_t(id), row.MusicType = type, row.Music1 = name;
        row.OverlapNum = 2, row.AudioStrength = row.PlayProbability = 100;
        return AddRow(row);
    }
    // Ten steps give a load time to be answered, while only 10 ms pass, so that spacing and fades
    // hardly move.
    void Play(int id, const Ref<SceneObject>& parent = nullptr, const ResCallBackHandle& callback = nullptr) {
        Manager->LoadMusic(id, parent, callback);
        App.Step(10, 0.001f);
    }
    // Counts over all live sources of the engine, not just those of one object or one sound.
    static size_t Playing() {
        const auto& sources = engine::Single<engine::Live<engine::AudioSource>>().List();
        return size_t(std::ranges::count_if(sources, [](const auto& source) { return source.second->IsPlaying(); }));
    }

    Ref<CMusicManage> Manager = Ioo::MusicManager();
    std::shared_ptr<CGameAudio> TuneRow = AddSound(Tune, CTableAudio::TypeMusic, "Sound/tune");
    std::shared_ptr<CGameAudio> HitRow = AddSound(Hit, CTableAudio::TypeAudio, "Sound/hit");
    Ref<SceneObject> Wolf = SceneObject::Create("Wolf");
};

}  // namespace

TEST_F(Music, IsHeardAsTheTableAndTheSettingsSay) {
    ASSERT_TRUE(engine::Single<engine::Audio>().OpenBuffer());
    Play(Tune);
    // Later levels are divided by this one, so the checks hold whatever the absolute level of the
    // tone is.
    const float full = Loudness();
    ASSERT_GT(full, 0.05f);
    Manager->SetMusicVolume(0.5f);
    Manager->SetMusicEffectVolume(0.8f);
    EXPECT_NEAR(Loudness() / full, 0.5f, 0.01f);
    Manager->SetMusicIsOpen(0);
    EXPECT_LT(Loudness(), 1e-4f);

    // The wolf is 10 away from the listener with a range of 20, which halves the sound. With
    // strength 50 and effect volume 0.8 this gives 0.5 * 0.8 * 0.5 = 0.2 of the full level. The
    // music is off meanwhile, so only the hit is measured.
    HitRow->AudioStrength = 50, HitRow->AttenuationNum = 100, HitRow->MaxDistance = 20;
    Wolf->Placement().SetPosition({30, 0, 0});
    Manager->SetListenerPosition({20, 0, 0});
    Play(Hit, Wolf);
    EXPECT_NEAR(Loudness() / full, 0.5f * 0.8f * 0.5f, 0.01f);
    // A sound that does not loop is lost when its switch goes off, so switching on again leaves
    // silence. The looping tune does come back below.
    Manager->SetMusicEffectIsOpen(0);
    Manager->SetMusicEffectIsOpen(1);
    EXPECT_LT(Loudness(), 1e-4f);
    Manager->SetMusicIsOpen(1);
    EXPECT_NEAR(Loudness() / full, 0.5f, 0.01f);
}

TEST_F(Music, ASoundIsMadeOnceAndPlaysAgainFromWhereItIs) {
    std::vector<engine::Value> told;
    ResCallBackHandle tell = [&](const Ref<engine::Object>&, const engine::Value& param) { told.push_back(param); };
    Play(Hit, Wolf, tell);
    Play(Hit, Wolf, tell);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].GetRecord<CGameAudio>(), HitRow);

    Manager->StopInstanceAllMusicByInstanceID(Wolf);
    EXPECT_EQ(Playing(), 0u);
    // No step follows: the source made earlier is still below the wolf, so the sound starts and
    // the callback runs within this call.
    Manager->LoadMusic(Hit, Wolf, tell);
    EXPECT_EQ(Playing(), 1u);
    ASSERT_EQ(told.size(), 2u);
    // The callback gets the bare row after a first load, but a CHandleParam with the row in
    // SystemObj when the source is used again. A receiver has to handle both.
    EXPECT_EQ(told[1].GetRecord<CHandleParam>()->SystemObj.GetRecord<CGameAudio>(), HitRow);
    EXPECT_EQ(Wolf->Placement().ChildCount(), 1);

    Manager->ClearData();
    EXPECT_EQ(Wolf->Placement().ChildCount(), 0);
    Play(Hit, Wolf);
    EXPECT_EQ(Playing(), 1u);
}

TEST_F(Music, IsNotHeardWhenItIsStoppedBeforeItComes) {
    // With answers five frames late, the single step before each stop leaves the load pending,
    // which is the case under test.
    engine::Single<engine::LoadQueue>().FramesUntilAnswer = [](const std::string&) { return 5; };
    AddSound(3, CTableAudio::TypeMusic, "Sound/other")->TypeOverlap = 1;
    auto isHeard = [&] {
        // Thirty steps are far more than the five a load takes, so silence afterwards means the
        // late answer was dropped, not that it is still to come.
        App.Step(30, 0.02f);
        auto source = Wolf->GetInChildren<engine::AudioSource>();
        return source && source->IsPlaying();
    };
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"by its id", [&] { Manager->StopMusicToId(Tune); }},
        {"with its object", [&] { Manager->StopInstanceAllMusicByInstanceID(Wolf); }},
        {"by other music", [&] { Manager->LoadMusic(3); }},
        {"with the scene", [&] { Manager->ClearData(); }}};
    for (const auto& [way, stop] : ways) {
        Manager->LoadMusic(Tune, Wolf);
        App.Step();
        stop();
        EXPECT_FALSE(isHeard()) << way;
        // A stop may cancel the pending request but must not outlive it: the same request made
        // afterwards is heard.
        Manager->LoadMusic(Tune, Wolf);
        EXPECT_TRUE(isHeard()) << way;
        Manager->ClearData();
    }
}

TEST_F(Music, OneSoundKeepsItsSpacingAndItsNumber) {
    const struct {
        float wait;
        size_t playing;
    } requests[] = {{0, 1}, {0.2f, 1}, {0.2f, 2}, {0.5f, 2}, {1.2f, 2}};
    // The waits add up, so the requests come at about 0, 0.21, 0.42, 0.93 and 2.14 seconds. The
    // second is too close to the first and is refused, and the third is accepted. The fourth finds
    // two playing already, which is OverlapNum. Each request has its own object, so both limits
    // belong to the sound and not to its caller.
    for (const auto& request : requests) {
        App.Step(request.wait);
        Play(Hit, SceneObject::Create("Boar"));
        EXPECT_EQ(Playing(), request.playing) << "request " << &request - requests;
    }
}

TEST_F(Music, RefusedRequestsPlayNothingAndTellNobody) {
    LogRecorder errors(engine::LogKind::Error);
    ResCallBackHandle fail = [](const Ref<engine::Object>&, const engine::Value&) { ADD_FAILURE(); };
    Play(0, Wolf, fail);
    Play(77, Wolf, fail);
    AddSound(3, CTableAudio::TypeAudio, "Sound/strange");
    Play(3, Wolf, fail);
    TuneRow->AudioStrength = 0;
    Play(Tune, Wolf, fail);
    // The load is left unanswered here, so the wolf is destroyed while it is pending. The answer
    // then finds no object to play from and must not reach the callback.
    Manager->LoadMusic(Hit, Wolf, fail);
    engine::DestroyNow(Wolf);
    App.Step(10);
    Manager->ClearMusicMngData();
    Play(Hit, nullptr, fail);
    EXPECT_EQ(Playing(), 0u);
    EXPECT_TRUE(errors.Has("LoadMusic:::fail::Id::0"));
    EXPECT_TRUE(errors.Has("audio source load fail which str1 is Sound/strange,str2 is ,str3 is ,str4 is ,str5 is "));
}

TEST_F(Music, NewMusicStopsTheOld) {
    AddSound(3, CTableAudio::TypeMusic, "Sound/other")->TypeOverlap = 1;
    Play(Tune, Wolf);
    Play(Hit);
    Play(3);
    // The two are the hit and the new tune. TypeOverlap 1 makes the new music end the old, and
    // leaves effects alone.
    EXPECT_EQ(Playing(), 2u);
    EXPECT_FALSE(Wolf->GetInChildren<engine::AudioSource>()->IsPlaying());
}

TEST_F(Music, EveryVariantFollowsTheSettings) {
    HitRow->IsProbability = 1, HitRow->Music2 = HitRow->Music3 = "Sound/other", HitRow->Music4 = "0";
    // The fixed seed makes the choice of variant repeatable, and twenty rounds are enough for both
    // files to be chosen.
    App.Random.Seed(1);
    for (int round = 1; round <= 20; ++round) {
        Manager->SetMusicEffectVolume(float(round) / 20);
        Play(Hit, Wolf);
        ASSERT_EQ(Playing(), 1u);
        // The first source in the list need not be the one that plays, so a change of volume has
        // to reach the silent ones as well.
        auto* source = engine::Single<engine::Live<engine::AudioSource>>().List().begin()->second;
        EXPECT_FLOAT_EQ(source->Volume(), float(round) / 20);
        Manager->SetMusicEffectIsOpen(0);
        ASSERT_EQ(Playing(), 0u);
        Manager->SetMusicEffectIsOpen(1);
    }
    // There is one source for each different file: Music2 and Music3 share theirs, and "0" gets
    // none.
    EXPECT_EQ(Wolf->Placement().ChildCount(), 2);
}

TEST_F(Music, GoesOnAfterItsSwitchWasOffUnlessItWasStoppedOrOver) {
    AddSound(3, CTableAudio::TypeMusic, "Sound/other")->TypeOverlap = 1;
    AddSound(4, CTableAudio::TypeAudio, "Sound/hit")->IsLoop = 1;
    // Sources are named after their files and listed in the order of the live list, each followed
    // by a space. The expected text has to follow that order and spacing.
    auto isHeard = [&](const char* name) {
        std::string names;
        for (const auto& [id, source] : engine::Single<engine::Live<engine::AudioSource>>().List())
            if (source->IsPlaying()) names += source->Host().Name + " ";
        return names == name ? testing::AssertionSuccess() : testing::AssertionFailure() << "heard is " << names;
    };
    // The tune is over, since the other tune has taken its place.
    Play(Tune);
    Play(3);
    Play(Hit, Wolf);
    Play(4, Wolf);
    Manager->SetMusicIsOpen(0);
    Manager->SetMusicEffectIsOpen(0);
    EXPECT_TRUE(isHeard(""));
    Manager->SetMusicIsOpen(1);
    Manager->SetMusicEffectIsOpen(1);
    // Tune 3 and the looping sound 4 return. Sounds 2 and 4 use the same file, but the hit does
    // not loop, so its name appears once.
    EXPECT_TRUE(isHeard("Sound/other Sound/hit "));

    // While the music is off, one tune is asked for and another one stopped.
    Manager->SetMusicIsOpen(0);
    Manager->StopMusicToId(3);
    App.Step(20);
    // A request made while the switch is off is remembered and starts when the music is switched
    // on, whereas the stopped tune 3 stays away.
    Play(Tune);
    Manager->SetMusicIsOpen(1);
    EXPECT_TRUE(isHeard("Sound/tune Sound/hit "));
}

TEST_F(Music, StopsAlsoForAnotherCallerThanTheFirst) {
    auto boar = SceneObject::Create("Boar");
    // The order matters, since the second fate destroys the wolf that the first one still needs.
    const std::pair<const char*, std::function<void()>> fates[] = {
        {"is silent", [&] { Manager->StopInstanceAllMusicByInstanceID(Wolf); }},
        {"is gone", [&] { engine::DestroyNow(Wolf); }}};
    for (const auto& [fate, befall] : fates) {
        Play(Tune, Wolf);
        // Half a second satisfies the spacing, so that the request for the boar is not refused.
        App.Step(0.5f);
        Play(Tune, boar);
        befall();
        ASSERT_EQ(Playing(), 1u) << fate;
        Manager->StopMusicToId(Tune);
        // Stopping by id fades out, so silence is checked after twelve steps and not at once.
        App.Step(12);
        EXPECT_EQ(Playing(), 0u) << fate;
    }
}

TEST_F(Music, FadesOutAndKeepsItsVolumeForTheNextTime) {
    Play(Tune, Wolf);
    auto source = Wolf->GetInChildren<engine::AudioSource>();
    Manager->StopMusicToId(Tune);
    App.Step(4);
    EXPECT_NEAR(source->Volume(), 0.5f, 0.01f);
    // Half the volume is gone after four steps, so a fade takes about eight. A second stop must
    // not begin it anew: that would last until step twelve, while silence is checked at step
    // eleven.
    Manager->StopMusicToId(Tune);
    App.Step(7);
    EXPECT_FALSE(source->IsPlaying());
    App.Step(20);
    // The source is used again, so it must get its volume back after the fade, or the next play
    // would be silent.
    EXPECT_EQ(source->Volume(), 1);

    Manager->LoadMusic(Tune, Wolf);
    Manager->StopMusicToId(Tune);
    App.Step(4);
    // A volume set in the middle of a fade must neither wake the sound nor be overwritten by the
    // volume from before the fade.
    Manager->SetMusicVolume(0.25f);
    App.Step(20);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(source->Volume(), 0.25f);
}

// Asked for are the tune and, more quietly, the same tune by another id: + asks for a sound, - stops it, and . lets a
// moment pass. The last wish for each counts.
TEST_F(Music, IsHeardAsItWasLastWished) {
    constexpr int QuietTune = 3;
    AddSound(QuietTune, CTableAudio::TypeMusic, "Sound/tune")->AudioStrength = 50;
    // One tune at a time for this id means that the volumes tell who is heard: 1 is the tune, 0.5
    // the quiet one. In "+1 . +3 . -1" both share a file, yet stopping the first leaves the second
    // at 0.5. In "+1 . -3" the stop names an id nobody asked for and changes nothing.
    TuneRow->OverlapNum = 1;
    const struct {
        std::string wishes;
        std::vector<float> heard;
    } cases[] = {
        {"+1 . -1 +1", {1}},     {"+1 . -1 . +1", {1}},          {"+1 . -1 +1 . -1 +1", {1}}, {"+1 . -1 +1 -1", {}},
        {"+1 -1 +1 . -1", {}},   {"+1 . -1 +wolf", {1}},         {"+1 . +3 . -3", {1}},       {"+1 . +3 . -1", {0.5f}},
        {"+3 . +1 . -3 -1", {}}, {"+1 . +3 . -1 -3 +3", {0.5f}}, {"+1 +3 -3", {1}},           {"+1 . -3", {1}},
    };
    for (const auto& [wishes, heard] : cases) {
        std::istringstream words(wishes);
        for (std::string wish; words >> wish;) {
            if (wish == ".")
                App.Step(4, 0.02f);
            else if (wish == "+wolf")
                Manager->LoadMusic(Tune, Wolf);
            else if (wish[0] == '+')
                Manager->LoadMusic(wish[1] - '0');
            else
                Manager->StopMusicToId(wish[1] - '0');
        }
        // The steps let pending loads and fades finish, so that volumes are compared at rest.
        App.Step(20, 0.02f);
        std::vector<float> volumes;
        for (const auto& [id, source] : engine::Single<engine::Live<engine::AudioSource>>().List())
            if (source->IsPlaying()) volumes.push_back(source->Volume());
        EXPECT_EQ(volumes, heard) << wishes;
        Manager->ClearData();
    }
}

TEST_F(Music, TheListenerFadesOnlyWhenTheDirectionChanges) {
    Manager->Pause(0.35f);
    EXPECT_NEAR(Manager->GetAudioListenerVolume(), 0.9f, 1e-4f);
    // The volume moves by a tenth at once and with each step, and stops at the first value that is
    // not above the target: from 0.4 it goes to 0.3, below the 0.35 asked for.
    App.Step(20);
    EXPECT_NEAR(Manager->GetAudioListenerVolume(), 0.3f, 1e-4f);
    // The listener is paused already, so the new volume is set without a fade. Restoring turns the
    // direction and fades again: 0.6 at once, 0.8 after two steps.
    Manager->Pause(0.5f);
    EXPECT_EQ(Manager->GetAudioListenerVolume(), 0.5f);
    Manager->Restore(1);
    App.Step(2);
    EXPECT_NEAR(Manager->GetAudioListenerVolume(), 0.8f, 1e-4f);
    Manager->Pause();
    App.Step(2);
    EXPECT_EQ(Manager->GetAudioListenerVolume(), 0);
}

TEST_F(Music, AStoredStateKeepsNewMusicAwayInTheNextRunToo) {
    Play(Tune);
    Manager->SetMusicState(CTableAudio::TypeMusic, false);
    EXPECT_EQ(Playing(), 1u);
    // A new Preferences object reads the folder afresh, so the value must have been written to
    // disk by now. The tune that was playing goes on, for the state bars only new music.
    EXPECT_EQ(engine::Preferences(engine::Single<engine::DataRoots>().Writable).GetInt("TypeMusic", 1), 0);

    Manager->ClearData();
    // A second manager takes the place of the next run: it knows of the state only through what
    // was stored.
    Manager = Wolf->Add<CMusicManage>();
    App.Step();
    Play(Tune);
    EXPECT_EQ(Playing(), 0u);
    Play(Hit);
    EXPECT_EQ(Playing(), 1u);
}

TEST_F(Music, ThePlayersSettingsOfTheLastRunAreTakenUp) {
    auto& stored = engine::Single<engine::Preferences>();
    stored.SetInt("IsOpenMusic", 0);
    stored.SetFloat("isOpenMusicEffectVolumeString", 0.25f);
    // The stored values must be there before this call, which hands them to the music manager. The
    // one sound then playing is the hit, at the stored effect volume.
    Scene->UserInfo()->PlayerSettingManager->InitSettingData();
    Play(Tune);
    Play(Hit, Wolf);
    EXPECT_EQ(Playing(), 1u);
    EXPECT_EQ(Wolf->GetInChildren<engine::AudioSource>()->Volume(), 0.25f);
}

TEST_F(Music, ScriptsPlayItAndSetIt) {
    RunScript(R"(local music = Ioo.MusicManager
                 music.MusicVolume = 0.5
                 music:LoadMusic(1, nil, function(object, row) heard = object.Name .. " " .. row.Key end)
                 music:Pause())");
    // The script leaves its result in the global "heard", which the next script reads once the
    // load has been answered.
    App.Step(10);
    EXPECT_EQ(RunScript("local m = Ioo.MusicManager return heard, m.MusicVolume, m:GetAudioListenerVolume()"),
              "Sound/tune 1, 0.5, 0");
}
