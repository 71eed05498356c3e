/*
 * Drives the voice manager with a local engine in place of a voice service and checks messages,
 * rooms, settings and script access. The fixture installs the settings, sets the callbacks and
 * signs in a character, which initialises the engine. Callbacks add a line to Heard, so a test
 * compares the whole sequence of events and not just the final state. Failures are planted in the
 * engine through NextResult for what a call returns and NextOutcome for the event that follows.
 */
#include "audio/local_voice_engine.h"
#include "audio/voice_manager.h"
#include "engine/files/data_roots.h"
#include "engine/preferences/preferences.h"
#include "tests/support/game_shell.h"
#include "tests/support/log_recorder.h"
#include "tests/support/scripts.h"
#include "world/main_player_info.h"

namespace {

using Texts = std::vector<std::string>;
using Text = const std::string&;

// Some numbers are given as texts and others as plain numbers, so that the reader has to accept
// both.
std::string VoiceSettings(const std::string& speech) {
    return R"({"initparams": {"taiwan": {"appId": 12, "appKey": "k", "server": "udp://here", "speech": ")" + speech +
           R"("}}, "max_message_length": "10900", "timeout": {"applymessage": 5000, "uploadrecord": "5000",
               "downloadrecord": 5000, "jointeamroom": 5000, "quitroom": 5000, "speech": 5000}})";
}

class Voice : public testing::Test, public GameShell {
 protected:
    Voice() {
        InstallFiles({{"AllPrefabs/Configs/VoiceConfig.txt", VoiceSettings("True")}});
        Manager->SetReturnErrCodeCallback([this](Text name, int code) { Note(name, code); });
        Manager->SetUploadRecordCompleteCallback(
            [this](const auto& sent) { Note("sent " + sent->fileId, sent->fileLength); });
        Manager->SetDownloadRecordCompleteCallback(
            [this](const auto& got) { Note("got " + got->fileId, got->fileLength); });
        Manager->SetRecordedFileStartPlayCallback([this](Text id, int length) { Note("plays " + id, length); });
        Manager->SetRecordedFilePlayEndCallback([this](Text id) { Heard.push_back("ended " + id); });
        Manager->SetJoinRoomCompleteCallback([this](Text room, int member) { Note("joined " + room, member); });
        Manager->SetQuitRoomCompleteCallback([this](Text room, int member) { Note("left " + room, member); });
        Manager->SetStatusUpdateCallback([this](Text room, int member) { Note("dropped " + room, member); });
        SignIn(7);
    }
    // The id is set before InitEngine, because the engine is initialised for one character and
    // file ids begin with that character's number.
    void SignIn(uint32_t character) {
        Scene->UserInfo()->GlobalDBID = character;
        Manager->InitEngine();
        Step();
    }
    void Step(float seconds = 0.125f) { App.Step(seconds); }
    void Note(Text what, int number) { Heard.push_back(what + " " + std::to_string(number)); }
    // Taking the list empties it, so each check sees just the events since the last one.
    Texts TakeHeard() { return std::exchange(Heard, {}); }
    // The length of a message is told in milliseconds, so Send(2) is reported as 2000. The last
    // step lets the upload be answered.
    void Send(float seconds) {
        Manager->StartRecording();
        Step(seconds);
        Manager->StopRecording();
        Step();
    }

    // Sums of eighths are exact.
    bool m_HasRoundClock = (App.Clock.SetFrameTime(1), true);
    engine::Ref<CVoiceManager> Manager = Ioo::Manager()->Add<CVoiceManager>();
    // The cast is unchecked and holds only while the manager uses a LocalVoiceEngine. The
    // reference must not be used after the manager has let go of that engine.
    LocalVoiceEngine& Engine = static_cast<LocalVoiceEngine&>(*Manager->voiceEngine);
    std::string Data = engine::Single<engine::DataRoots>().Writable;
    Texts Heard;
};

}  // namespace

TEST_F(Voice, AMessageIsRecordedSentFetchedAndPlayed) {
    Send(2);
    Send(1);
    // The sender still has the file, so it plays without a download and no "got" is heard.
    EXPECT_EQ(Manager->PlayVoiceByFileId("7-1"), 0);
    Step(2);
    EXPECT_EQ(TakeHeard(), (Texts{"sent 7-1 2000", "sent 7-2 1000", "plays 7-1 2000", "ended 7-1"}));

    // Another character has none of the files.
    Scene->UserInfo()->GlobalDBID = 8;
    // The change of character alone makes the engine count as not initialised. It has to be
    // initialised again before the other character can fetch a file.
    EXPECT_FALSE(Manager->engineInited());
    SignIn(8);
    EXPECT_TRUE(Manager->engineInited());
    EXPECT_EQ(Manager->PlayVoiceByFileId("7-2"), 0);
    Step();
    EXPECT_TRUE(Manager->playing());
    Step(1);
    EXPECT_EQ(TakeHeard(), (Texts{"got 7-2 1000", "plays 7-2 1000", "ended 7-2"}));
    EXPECT_FALSE(Manager->InOfflineMode());
}

TEST_F(Voice, AFailureAtAnyStepLeavesNothingBusy) {
    // With isOutcome false the call itself fails and its code is reported; with true the call
    // succeeds and the later event fails or stays away. The order of the cases matters: the first
    // PlayRecordedFile case leaves 9-1 on disk, so the second plays it without another "got". Its
    // length is 4, the size of "hush".
    const struct {
        const char* operation;
        bool isOutcome;
        int code;
        Texts heard;
    } cases[] = {
        {"StartRecording", false, 4100, {"StartRecording 4100", "StopRecording 4100"}},
        {"StopRecording", false, 9, {"StopRecording 9"}},
        {"UploadRecordedFile", false, 9, {"UploadRecordedFile 9"}},
        {"UploadRecordedFile", true, 12, {}},
        {"UploadRecordedFile", true, LocalVoiceEngine::NoEvent, {}},
        {"DownloadRecordedFile", false, 9, {"DownloadRecordedFile 9"}},
        {"DownloadRecordedFile", true, 14, {}},
        {"DownloadRecordedFile", true, LocalVoiceEngine::NoEvent, {}},
        {"PlayRecordedFile", false, 9, {"got 9-1 4", "PlayRecordedFile 9"}},
        {"PlayRecordedFile", true, LocalVoiceEngine::NoEvent, {"plays 9-1 4"}},
        {"JoinTeamRoom", false, 9, {"JoinTeamRoom 9"}},
        {"JoinTeamRoom", true, 3, {}},
        {"JoinTeamRoom", true, LocalVoiceEngine::NoEvent, {}},
    };
    engine::File::WriteText(Engine.ServiceFolder + "/9-1", "hush");
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        (c.isOutcome ? Engine.NextOutcome : Engine.NextResult)[c.operation] = c.code;
        if (c.operation[0] == 'J')
            Manager->JoinTeamRoom("team");
        else if (c.operation[0] == 'D' || c.operation[0] == 'P')
            Manager->PlayVoiceByFileId("9-1");
        else
            Send(1);
        // Six seconds exceed the timeouts of 5000 ms, so an operation whose event never comes is
        // given up before the checks.
        App.Step(3, 2.0f);
        EXPECT_EQ(TakeHeard(), c.heard);
        EXPECT_FALSE(Manager->InOfflineMode() || Manager->IsRoomWaiting() || Manager->haveJoinRoom);
    }
}

TEST_F(Voice, ARecordingWaitsForTheLastUploadAndEndsAtItsLimit) {
    // The upload gets no event and stays pending, which refuses a new recording with -1 until the
    // five seconds of its timeout are over.
    Engine.NextOutcome["UploadRecordedFile"] = LocalVoiceEngine::NoEvent;
    Send(1);
    EXPECT_EQ(Manager->StartRecording(), -1);
    Step(5);
    auto record = Manager->recordingData;
    record->channelId = 3;
    EXPECT_EQ(Manager->StartRecording(), 0);
    // Starting again during a recording is accepted as well. The record is one object used again,
    // so the 3 written above must be reset and not carried into the new message.
    EXPECT_EQ(Manager->StartRecording(), 0);
    EXPECT_EQ(record->filePath, Data + "/voice/voice3.dat");
    EXPECT_EQ(record->channelId, 0);
    Step(9.75f);
    EXPECT_TRUE(Manager->recording());
    // The recording still ran after 9.75 seconds and must have ended by itself at 10.25, without a
    // call to StopRecording.
    Step(0.5f);
    EXPECT_FALSE(Manager->recording());
    EXPECT_EQ(TakeHeard(), Texts{});
}

TEST_F(Voice, AFileIdLeadsToNoOtherFile) {
    engine::File::WriteText(Data + "/secret", "secret");
    // The folder is made first, because on POSIX systems a path with ".." can only be followed
    // through a folder that exists.
    engine::Folder::Create(Engine.ServiceFolder);
    EXPECT_EQ(Manager->PlayVoiceByFileId("../secret"), 4103);
}

TEST_F(Voice, ARoomIsJoinedAndLeft) {
    auto& preferences = engine::Single<engine::Preferences>();
    EXPECT_EQ(Manager->JoinNationalRoomByAudience("square"), 0);
    Step();
    EXPECT_EQ(Manager->OpenMic(), 0);
    EXPECT_TRUE(Manager->micOpened && Manager->haveJoinRoom);
    EXPECT_EQ(Manager->roleType, CVoiceManager::ROLE_TYPE_AUDIENCE);
    EXPECT_EQ(preferences.GetText("roomname:7"), "square");

    // Joining a second room leaves the first one.
    EXPECT_EQ(Manager->JoinTeamRoom("team"), 8193);
    Step();
    EXPECT_FALSE(Manager->micOpened || Manager->haveJoinRoom);
    // The default "none" shows that the entry is kept with an empty text and not removed.
    EXPECT_EQ(preferences.GetText("roomname:7", "none"), "");

    Manager->JoinTeamRoom("team");
    Step();
    // Here the engine ends the membership without a call to quit, and the manager must notice it
    // from the event alone.
    Engine.DropFromRoom();
    Step();
    EXPECT_FALSE(Manager->haveJoinRoom);
    Manager->TryQuitLastRoom();
    EXPECT_EQ(TakeHeard(), (Texts{"joined square 1", "JoinTeamRoom 8193", "left square 1", "joined team 1",
                                  "dropped team 1", "QuitRoom 8193", "QuitRoom 8193"}));

    Manager->JoinTeamRoom("team");
    Step();
    Manager->Quit();
    Step();
    EXPECT_FALSE(Manager->haveJoinRoom || Manager->engineInited());
}

TEST_F(Voice, AnOpenRoomIsClosedBeforeTheGameEnds) {
    Texts calls;
    Manager->JoinNationalRoomByAnchor("square");
    Step();
    // The planted result holds for one call, so the second OpenMic below succeeds and there is a
    // microphone to close at the end.
    Engine.NextResult["OpenMic"] = 12289;
    EXPECT_EQ(Manager->OpenMic(), 12289);
    EXPECT_EQ(Manager->OpenSpeaker() + Manager->ForbidMemberVoice(3, true), 0);
    EXPECT_TRUE(Manager->speakerOpened && !Manager->micOpened);
    EXPECT_EQ(TakeHeard(), (Texts{"joined square 1", "OpenMic 12289"}));
    Manager->OpenMic();
    Engine.Called = [&](Text operation) { calls.push_back(operation); };
    Manager->OnQuit();
    // The function refers to a local list, while the engine lives on until the fixture is torn
    // down, so it has to be taken away before the test returns.
    Engine.Called = nullptr;
    // Changes of mode are dropped from the list because only the order of closing is checked:
    // speaker and microphone first, then the room.
    std::erase(calls, "SetMode");
    EXPECT_EQ(calls, (Texts{"CloseSpeaker", "CloseMic", "QuitRoom"}));
    EXPECT_FALSE(Manager->speakerOpened || Manager->micOpened);
}

TEST_F(Voice, TheSettingsAreReadAsTexts) {
    EXPECT_EQ(Manager->config->appId, "12");
    EXPECT_EQ(Manager->config->uploadRecordFileTimeout, 5000);
    EXPECT_EQ(Manager->mode, 1);

    Manager->config->configJsonText = "{}";
    // Settings without the expected entries throw out of InitEngine, and the engine must not count
    // as initialised afterwards.
    EXPECT_ANY_THROW(SignIn(8));
    EXPECT_FALSE(Manager->engineInited());

    LogRecorder errors;
    CVoiceConfig config;
    InstallFiles({});
    // Without a file the config logs an error and goes on with built-in values, so the key is not
    // empty.
    config.Init();
    EXPECT_TRUE(errors.Has("'Configs/VoiceConfig.txt' not find!"));
    EXPECT_EQ(config.appKey.size(), 32u);
}

TEST_F(Voice, OnlyTheVoiceFolderIsEverEmptied) {
    engine::File::WriteText(Data + "/download", "kept");
    engine::File::WriteText(Data + "/voice/voice1.dat", "old");
    // The voice folder as it is after a failure.
    Manager->config->voicePath = Data;
    // Signing in empties the voice folder. The path set above points to the data folder itself, so
    // it must be formed anew before anything is deleted, or "download" would be lost.
    SignIn(8);
    EXPECT_TRUE(engine::File::Exists(Data + "/download"));
    EXPECT_TRUE(engine::Folder::List(Data + "/voice").empty());

    LogRecorder errors;
    // The root is now a plain file, so no voice folder can be made below it. Init logs the failure
    // and leaves voicePath at the root, the state imitated above.
    engine::Single<engine::DataRoots>().Writable = Data + "/download";
    Manager->config->Init();
    engine::Single<engine::DataRoots>().Writable = Data;
    EXPECT_TRUE(errors.Has("CVoiceConfig.Init "));
    EXPECT_EQ(Manager->config->voicePath, Data + "/download");
    EXPECT_EQ(engine::File::ReadText(Data + "/download"), "kept");
}

TEST_F(Voice, ScriptsGetTheTextOfAMessage) {
    // The settings are changed before the script calls InitEngine, which reads them again.
    Manager->config->configJsonText = VoiceSettings("true");
    Engine.Speech = "hello";
    RunScript(R"(local voice = CVoiceManager.Instance
                 voice:InitEngine()
                 events = {}
                 voice:SetEventCompleteCallback(function(name, code) table.insert(events, name .. code) end)
                 voice:SetSpeechToTextCallback(function(data) said = data.speechText .. data.fileLength end))");
    Send(1);
    // The upload is answered first and the speech after it, so one more step is needed. The text
    // is followed by 1000, the length of one second.
    Step();
    EXPECT_EQ(RunScript("return said, table.concat(events, ' '), CVoiceManager.ROOM_TYPE_TEAM"),
              "hello1000, OnUploadReccordFileComplete11 OnSpeechToText15, 2");
}
