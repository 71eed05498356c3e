// The engine's life, and the reports of what it answers.
#include "audio/voice_manager.h"

#include "audio/voice_engine.h"
#include "core/logger.h"
#include "engine/base/format.h"
#include "engine/log/log.h"

// The deadline is in seconds on the real-time clock. Calling this for work that is still on moves
// the deadline.
void CVoiceManager::Busy::Begin(float seconds) {
    IsOn = true;
    OverTime = engine::App::Get().Clock.RealTime() + seconds;
}

void CVoiceManager::Busy::BeginWithTimeout(int milliseconds) {
    Begin(float(milliseconds) / 1000);
}

// Answers true at most once per Begin, because End clears the flag. The deadline itself is still
// in time: work due at 10.0 is on at 10.0 and ends at the first check after it.
bool CVoiceManager::Busy::Expire() {
    if (!IsOn || engine::App::Get().Clock.RealTime() <= OverTime) return false;
    End();
    return true;
}

void CVoiceManager::Awake() {
    // A second manager goes away before it gets an engine, so its voiceEngine stays null; Update
    // and OnPause test for that.
    if (Instance()) return engine::Destroy(this);
    engine::Single<engine::Ref<CVoiceManager>>() = this;
    config = std::make_shared<CVoiceConfig>();
    voiceEngine = VoiceEngine::Instance();
}

void CVoiceManager::Update() {
    // A second manager has no engine during its one frame.
    if (!voiceEngine) return;
    // Event handlers run inside this call, so an answer that comes in the same frame as its
    // deadline is handled before the deadlines are checked.
    voiceEngine->Poll();
    for (Busy* work : {&m_GettingAuthKey, &m_Uploading, &m_Speeching, &m_Recording, &m_Downloading, &m_JoiningRoom,
                       &m_QuitingRoom}) {
        work->Expire();
    }
    // Playing is kept out of the loop because its end must also clear the ids of the playing and
    // the waiting file.
    if (m_Playing.Expire()) ForgetPlaying();
}

void CVoiceManager::OnPause(bool paused) {
    if (!voiceEngine) return;
    Log(engine::Format("Voice OnApplicationPause: {0}", paused));
    if (paused)
        voiceEngine->Pause();
    else
        voiceEngine->Resume();
}

void CVoiceManager::OnQuit() {
    if (!haveJoinRoom) return;
    if (speakerOpened) CloseSpeaker();
    if (micOpened) CloseMic();
    QuitRoom(roomName);
}

void CVoiceManager::InitEngine() {
    std::string openId = config->openId();
    if (openId.empty()) return;
    config->Init();
    m_EngineInited = true;
    currentOpenId = openId;
    ForgetDeletedFiles();
    voiceEngine->SetAppInfo(config->appId, config->appKey, openId);
    voiceEngine->SetServer(config->server);
    voiceEngine->Init();
    Subscribe();
    autoSpeech = config->autoSpeech;
    messageMode = autoSpeech ? VoiceEngine::Translation : VoiceEngine::Messages;
    voiceEngine->SetMaxMessageLength(config->maxMessageLength);
    // Entering a message mode also asks for the message key, so app info, server, Init and the
    // subscriptions have to come first.
    SetMode(messageMode);
    Logger::LogStep("游戏引擎初始化, openId" + openId);
}

void CVoiceManager::Subscribe() {
    auto once = [this](auto& event, auto handler) {
        // Removing the handler before adding it keeps a single subscription when InitEngine runs
        // again for another character; otherwise an event would be handled twice.
        event -= {this, handler};
        event += {this, handler};
    };
    once(voiceEngine->KeyApplied, &CVoiceManager::OnApplyMessageKeyComplete);
    once(voiceEngine->Uploaded, &CVoiceManager::OnUploadReccordFileComplete);
    once(voiceEngine->Downloaded, &CVoiceManager::OnDownloadRecordFileComplete);
    once(voiceEngine->Played, &CVoiceManager::OnPlayRecordFilComplete);
    once(voiceEngine->Transcribed, &CVoiceManager::OnSpeechToText);
    once(voiceEngine->Joined, &CVoiceManager::OnJoinRoomComplete);
    once(voiceEngine->Left, &CVoiceManager::OnQuitRoomComplete);
    once(voiceEngine->MembersSpeak, &CVoiceManager::OnMemberVoice);
    once(voiceEngine->StatusChanged, &CVoiceManager::OnStatusUpdate);
}

bool CVoiceManager::engineInited() const {
    return m_EngineInited && currentOpenId == config->openId();
}

void CVoiceManager::Quit() {
    if (!m_EngineInited) return;
    if (haveJoinRoom) {
        SetMode(realTimeMode);
        voiceEngine->QuitRoom(roomName, config->quitRoomTimeout);
    }
    m_EngineInited = false;
}

void CVoiceManager::SetMode(int newMode) {
    if (newMode == mode) return;
    if (mode == realTimeMode && speakerOpened) speakerOpened = micOpened = false;
    // A mode outside 0 to 4, or one that the engine refuses, leaves the field as it was.
    if (newMode < 0 || newMode > VoiceEngine::LastMode || voiceEngine->SetMode(newMode) != VoiceResult::Success) return;
    // Set before ApplyMessageKey, which calls SetMode(messageMode) itself: when the two are
    // already equal, that inner call returns at once instead of recursing.
    mode = newMode;
    if (mode == VoiceEngine::Messages || mode == VoiceEngine::Translation) ApplyMessageKey();
}

int CVoiceManager::TestMic() {
    return Result("TestMic", voiceEngine->TestMic());
}

int CVoiceManager::SetSpeakerVolume(int volume) {
    return Result("SetSpeakerVolume", voiceEngine->SetSpeakerVolume(volume));
}

int CVoiceManager::SetMicVolume(int volume) {
    return Result("SetMicVolume", voiceEngine->SetMicVolume(volume));
}

// The answer is a level, not a code. Result would report any level but 0 as an error, so it is
// left out here.
int CVoiceManager::GetSpeakerLevel() {
    return voiceEngine->GetSpeakerLevel();
}

int CVoiceManager::GetMicLevel() {
    return voiceEngine->GetMicLevel();
}

void CVoiceManager::Log(Text msg) const {
    if (logEnabled) engine::LogText(msg);
}

void CVoiceManager::LogError(Text errMsg) const {
    engine::LogError(errMsg);
}

// Passes the code through, so that callers can wrap an engine call and still branch on its answer.
// A failure is logged even while logEnabled is off.
int CVoiceManager::Result(Text methodName, int ret) const {
    Log(engine::Format("CVoiceResult.Result -> {0}, ret=={1}", methodName, ret));
    if (ret == VoiceResult::Success) return ret;
    LogError(engine::Format("VoiceError: {0}, code: {1}", engine::EnumName(VoiceResult(ret)), ret));
    onReturnErrCode(methodName, ret);
    return ret;
}

void CVoiceManager::CallbackResult(Text eventName, int code) const {
    std::string name = engine::EnumName(VoiceOutcome(code));
    Log("CVoiceResult.CallbackResult -> " + eventName + ", code==" + name);
    onEventComplete(eventName, code, name);
}
