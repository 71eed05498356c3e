#include <sndfile.h>

#include "engine/audio/audio_source.h"
#include "engine/files/file.h"
#include "engine/files/temporary_folder.h"
#include "tests/support/content.h"
#include "tests/support/log_recorder.h"
#include "tests/support/sounds.h"

using namespace engine;

namespace {

class Sounds : public testing::Test {
 protected:
    Sounds() {
        SceneObject::Create("Ears")->Add<AudioListener>();
        Source->Clip = Load(ToneFile(1));
    }
    static Ref<Sound> Load(const std::string& file) { return MakeBundle({{"tone.wav", file}}).Load<Sound>("tone"); }

    // A steady tone in stereo.
    static std::vector<uint8_t> Encode(int format, int seconds) {
        TemporaryFolder folder;
        Folder::Create(folder.Path);
        const std::string path = folder.Path + "/tune";
        SF_INFO info{};
        info.samplerate = 22050, info.channels = 2, info.format = format;
        std::vector<float> tone(size_t(2 * 22050 * seconds));
        for (size_t i = 0; i < tone.size(); ++i) tone[i] = 0.3f * std::sin(float(i / 2) * 0.1f);
        SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
        sf_write_float(file, tone.data(), sf_count_t(tone.size()));
        sf_close(file);
        return File::ReadBytes(path);
    }

    App Game;
    Audio& Output = Single<Audio>();
    Ref<AudioSource> Source = SceneObject::Create("Bell")->Add<AudioSource>();
};

}  // namespace

TEST_F(Sounds, AreAsLoudAsVolumeAndDistanceSay) {
    ASSERT_TRUE(Output.OpenBuffer());
    Source->Loops = true;
    Source->Spread = 180;
    Source->MaxDistance = 20;
    EXPECT_EQ(Loudness(), 0);
    Source->Play();
    const float full = Loudness();
    ASSERT_GT(full, 0.05f);

    const struct {
        float volume, all, blend, distance, share;
    } cases[] = {
        {0.5f, 1, 0, 100, 0.5f}, {7, 1, 1, 0, 1},  {1, 0.25f, 0, 0, 0.25f}, {1, 1, 1, 5, 0.75f},
        {0.5f, 1, 1, 10, 0.25f}, {1, 1, 1, 25, 0}, {1, 1, 0.6f, 25, 0.4f},  {1, 1, 0, 0, 1},
    };
    // Together the cases take longer than the clip, which loops meanwhile.
    for (const auto& c : cases) {
        Source->SetVolume(c.volume);
        Output.SetVolume(c.all);
        Source->SpatialBlend = c.blend;
        Source->Placement().SetPosition({c.distance, 0, 0});
        EXPECT_NEAR(Loudness() / full, c.share, 0.01f) << "case " << &c - cases;
    }
    Source->Stop();
    EXPECT_LT(Loudness(), 1e-4f);
}

TEST_F(Sounds, CanBeSetToLoopWhileTheyPlay) {
    ASSERT_TRUE(Output.OpenBuffer());
    Source->Play();
    Output.Mix(0.5f);
    Source->Loops = true;
    Output.Mix(2);
    EXPECT_GT(Loudness(), 0.05f);
}

TEST_F(Sounds, ComeFromTheirSide) {
    ASSERT_TRUE(Output.OpenBuffer());
    Source->SpatialBlend = 1;
    Source->Placement().SetPosition({5, 0, 0});
    Source->Play();
    float sides[2] = {};
    std::vector<float> mix = Output.Mix(0.2f);
    for (size_t i = 0; i < mix.size(); ++i) sides[i % 2] += std::abs(mix[i]);
    EXPECT_GT(sides[1], 3 * sides[0]);
}

TEST_F(Sounds, LongOnesAreHeardToTheirEndAndAcrossAPause) {
    ASSERT_TRUE(Output.OpenBuffer());
    Source->Clip = Load(ToneFile(6));
    Source->Play();
    Game.Step(7, 1.0f);
    EXPECT_TRUE(Source->IsPlaying());
    Output.Mix(3);
    Source->Pause();
    Output.Mix(5);
    EXPECT_LT(Loudness(), 1e-4f);
    Source->Resume();
    Output.Mix(2.7f);
    EXPECT_GT(Loudness(), 0.05f);
    Output.Mix(0.3f);
    EXPECT_LT(Loudness(), 1e-4f);
    EXPECT_FALSE(Source->IsPlaying());
}

TEST_F(Sounds, PlayByTheRealClockWithoutADevice) {
    LogRecorder log;
    EXPECT_FALSE(Output.OpenDevice("no device has this name"));
    EXPECT_EQ(log.Texts.size(), 1u);

    Game.Clock.TimeScale = 0;
    const struct {
        float pitch;
        bool loops;
        float seconds;
        bool plays;
    } cases[] = {{1, false, 0.9f, true}, {1, false, 1.1f, false}, {2, false, 0.6f, false}, {1, true, 9, true}};
    for (const auto& c : cases) {
        Source->Pitch = c.pitch;
        Source->Loops = c.loops;
        Source->Play();
        Game.Step(c.seconds);
        EXPECT_EQ(Source->IsPlaying(), c.plays) << "case " << &c - cases;
    }
    Source->Host().SetActive(false);
    Source->Host().SetActive(true);
    EXPECT_FALSE(Source->IsPlaying());
}

TEST_F(Sounds, EndWithTheirClipOrTheirObject) {
    ASSERT_TRUE(Output.OpenBuffer());
    auto other = SceneObject::Create("Horn")->Add<AudioSource>();
    other->Clip = Load(ToneFile(1));
    other->Play();
    Source->Play();
    EXPECT_GT(Loudness(), 0.05f);
    DestroyNow(Source->Clip);
    DestroyNow(&other->Host());
    EXPECT_FALSE(Source->IsPlaying());
    EXPECT_LT(Loudness(), 1e-4f);
}

// The scripts of a panel are the first to hear that it opens.
TEST_F(Sounds, BeginWhileTheirObjectWakesUp) {
    struct Script final : Component {
        void OnEnable() override { Host().GetInChildren<AudioSource>()->Play(); }
    };
    Ref<SceneObject> window = SceneObject::Create("Window");
    window->SetActive(false);
    window->Add<Script>();
    Source->Placement().SetParent(&window->Placement());
    for (int time = 0; time < 2; ++time) {
        window->SetActive(true);
        EXPECT_TRUE(Source->IsPlaying());
        window->SetActive(false);
        EXPECT_FALSE(Source->IsPlaying());
    }
}

TEST_F(Sounds, DamagedOnesAreMissingWithOneLineInTheLog) {
    std::string manyChannels = ToneFile(1);
    manyChannels[22] = 6;
    for (const std::string& file : {std::string(), std::string("OggS and no more"), ToneFile(1).substr(0, 30),
                                    ToneFile(1).substr(0, 44), manyChannels}) {
        LogRecorder log;
        EXPECT_FALSE(Load(file)) << file.size();
        EXPECT_EQ(log.Texts.size(), 1u) << file.size();
    }
}

TEST_F(Sounds, OggFilesLoopAndDamagedOnesDoNoHarm) {
    constexpr int ogg = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    std::vector<uint8_t> bytes = Encode(ogg, 3);
    auto play = [&](size_t size) {
        Source->Clip = MakeBundle({{"tune.ogg", std::string(bytes.begin(), bytes.begin() + size)}}).Load<Sound>("tune");
        Source->Play();
        Output.Mix(4);
    };

    ASSERT_TRUE(Output.OpenBuffer());
    Source->Loops = true;
    play(bytes.size());
    EXPECT_EQ(Source->Clip->Length, 3);
    EXPECT_NEAR(Loudness(), 0.3f / std::sqrt(2.0f), 0.02f);
    for (size_t size : {bytes.size() - 10, bytes.size() / 2}) {
        LogRecorder log;
        play(size);
        EXPECT_EQ(log.Texts.size(), Source->Clip ? 0u : 1u) << size;
    }

    LogRecorder log;
    bytes = Encode(ogg, 7);
    bytes[bytes.size() * 6 / 10] ^= 0xFF;
    play(bytes.size());
    ASSERT_TRUE(Source->Clip);
    Output.Mix(12);
    EXPECT_EQ(log.Texts.size(), 1u) << "damage in the middle";
}

TEST_F(Sounds, Mp3FilesHaveTheirLengthAndLoop) {
    const std::vector<uint8_t> bytes = Encode(SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 3);
    Source->Clip = MakeBundle({{"tune.mp3", std::string(bytes.begin(), bytes.end())}}).Load<Sound>("tune");
    ASSERT_TRUE(Source->Clip);
    EXPECT_EQ(Source->Clip->Length, 3);
    ASSERT_TRUE(Output.OpenBuffer());
    Source->Loops = true;
    Source->Play();
    Output.Mix(4);
    EXPECT_NEAR(Loudness(), 0.3f / std::sqrt(2.0f), 0.02f);
}
