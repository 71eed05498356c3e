// Voice messages: recorded, sent, fetched and played.
#include "audio/voice_engine.h"
#include "audio/voice_manager.h"
#include "core/logger.h"
#include "engine/base/integers.h"
#include "engine/files/file.h"

namespace {

// Milliseconds that a file of unknown length counts as playing, and seconds that its end may be late.
constexpr int GuessedVoiceLength = 3000;
constexpr float PlayingGrace = 0.1f;

}  // namespace

bool CVoiceManager::InOfflineMode() const {
    return gettingAuthKey() || recording() || downloading() || speeching() || playing() || uploading();
}

// Does nothing once a key has been obtained or while a request is running. After a failed or
// expired request the next call asks again.
void CVoiceManager::ApplyMessageKey() {
    if (m_IsGetAuthKey || gettingAuthKey()) return;
    SetMode(messageMode);
    Result("ApplyMessageKey", voiceEngine->ApplyMessageKey(config->applyMessageTimeout));
    m_GettingAuthKey.BeginWithTimeout(config->applyMessageTimeout);
}

void CVoiceManager::OnApplyMessageKeyComplete(int code) {
    CallbackResult("OnApplyMessageKeyComplete", code);
    m_GettingAuthKey.End();
    if (code == VoiceOutcome::KeyObtained) m_IsGetAuthKey = true;
}

int CVoiceManager::SetMaxMessageLength(int msTime) {
    return Result("SetMaxMessageLength", voiceEngine->SetMaxMessageLength(msTime));
}

// The counter is shared by recordings and downloads, so their names don't collide within a run. It
// is raised before use: the first file is voice1.dat.
std::string CVoiceManager::GetFileUniqueName() {
    std::string path = config->voicePath + "/voice" + std::to_string(++recordingUniqueId) + ".dat";
    Logger::LogStep("new file name :: " + path);
    return path;
}

int CVoiceManager::StartRecording() {
    // recordingData still belongs to the last message here. Starting anew would clear the record
    // that the upload and speech events are about to hand to the scripts.
    if (uploading() || speeching()) return -1;
    SetMode(messageMode);
    CancelRecording();
    m_RecordingFileName = GetFileUniqueName();
    int code = Result("StartRecording", voiceEngine->StartRecording(m_RecordingFileName));
    // Makes the engine drop the failed attempt; the caller still gets the code of the start, not
    // of this stop.
    if (code == VoiceResult::RecordingFailed) voiceEngine->StopRecording();
    if (code != VoiceResult::Success) return code;
    // Integer division drops the part of a second: 59500 would give 59. When that deadline passes
    // only the flag goes off; StopRecording doesn't look at it and can still send the message.
    int wholeSeconds = config->maxMessageLength / 1000;
    m_Recording.Begin(float(wholeSeconds));
    recordingData->Clear();
    recordingData->filePath = m_RecordingFileName;
    recordingData->uniqueId = recordingUniqueId;
    return code;
}

// Success means that the upload has begun, not that the message was sent;
// OnUploadReccordFileComplete tells that. If the stop fails, its code is returned and nothing is
// uploaded.
int CVoiceManager::StopRecording() {
    SetMode(messageMode);
    int code = Result("StopRecording", voiceEngine->StopRecording());
    m_Recording.End();
    if (code != VoiceResult::Success) return code;
    int timeout = config->uploadRecordFileTimeout;
    code = Result("UploadRecordedFile", voiceEngine->UploadRecordedFile(m_RecordingFileName, timeout));
    // Setting the deadline after the call is early enough, since the completion event can only
    // come inside a Poll.
    if (code == VoiceResult::Success) m_Uploading.BeginWithTimeout(timeout);
    return code;
}

int CVoiceManager::CancelRecording() {
    if (!recording()) return VoiceResult::Success;
    m_Recording.End();
    SetMode(messageMode);
    // No upload follows, so the message is dropped. The code bypasses Result and is not reported
    // to the scripts.
    return voiceEngine->StopRecording();
}

void CVoiceManager::OnUploadReccordFileComplete(int code, Text filePath, Text fileId) {
    CallbackResult("OnUploadReccordFileComplete", code);
    m_Uploading.End();
    if (code != VoiceOutcome::UploadDone) return;
    if (m_OnUploadRecordComplete) {
        // Must come before fileLength is read below, because it measures the file into that field.
        RememberFile(fileId, filePath);
        recordingData->fileLength = fileLength;
        recordingData->fileId = fileId;
        recordingData->filePath = filePath;
        // The scripts get the shared record itself, not a copy. The next successful StartRecording
        // clears it, so they must take what they want to keep.
        m_OnUploadRecordComplete(recordingData);
    }
    if (autoSpeech) SpeechToText(fileId);
}

int CVoiceManager::GetFileParam(Text filepath) {
    int bytes = 0;
    float seconds = 0;
    int code = voiceEngine->GetFileParam(filepath, bytes, seconds);
    fileSize = bytes;
    // The engine measures in seconds, the field is in milliseconds: 2.5 becomes 2500.
    fileLength = engine::ToInt32(seconds * 1000);
    return Result("GetFileParam", code);
}

void CVoiceManager::RememberFile(Text fileId, Text filePath) {
    // Measures the file even when its id is already known, because the callers read fileLength
    // afterwards.
    GetFileParam(filePath);
    m_LocalFiles.try_emplace(fileId, LocalFile{filePath, fileLength});
}

void CVoiceManager::ForgetDeletedFiles() {
    std::erase_if(m_LocalFiles, [](const auto& file) { return !engine::File::Exists(file.second.Path); });
}

int CVoiceManager::SpeechToText(Text fileId) {
    SetMode(messageMode);
    if (mode == realTimeMode) SetMode(messageMode);
    int timeout = config->speechTimeout;
    int code = Result("SpeechToText", voiceEngine->SpeechToText(fileId, VoiceEngine::DefaultLanguage, timeout));
    if (code == VoiceResult::Success) m_Speeching.BeginWithTimeout(timeout);
    return code;
}

// The scripts are called whatever the code is. They can tell success from failure by
// onEventComplete, which CallbackResult has called just before.
void CVoiceManager::OnSpeechToText(int code, Text /*fileId*/, Text text) {
    CallbackResult("OnSpeechToText", code);
    m_Speeching.End();
    if (!m_OnSpeechToText) return;
    recordingData->speechText = text;
    m_OnSpeechToText(recordingData);
}

int CVoiceManager::PlayVoiceByFileId(Text fileId) {
    if (auto known = m_LocalFiles.find(fileId); known != m_LocalFiles.end()) {
        if (PlayRecordedFile(std::string(known->second.Path), fileId) == VoiceResult::Success)
            return VoiceResult::Success;
    }
    // Tells OnDownloadRecordFileComplete to play this file on arrival. There is one such place, so
    // a later request for another message replaces it, and the earlier file is fetched but not
    // played.
    waitingPlayFileId = fileId;
    SetMode(messageMode);
    return DownloadRecordedFile(fileId);
}

int CVoiceManager::DownloadRecordedFile(Text fileId) {
    SetMode(messageMode);
    int timeout = config->downloadRecordFileTimeout;
    int code = Result("DownloadRecordedFile", voiceEngine->DownloadRecordedFile(fileId, GetFileUniqueName(), timeout));
    if (code == VoiceResult::Success) m_Downloading.BeginWithTimeout(timeout);
    return code;
}

void CVoiceManager::OnDownloadRecordFileComplete(int code, Text filePath, Text fileId) {
    CallbackResult("OnDownloadRecordFileComplete", code);
    m_Downloading.End();
    if (code != VoiceOutcome::DownloadDone) return;
    RememberFile(fileId, filePath);
    // A fresh record, because recordingData may be in use by the player's own recording while a
    // download ends.
    auto message = std::make_shared<CVoiceMsgData>();
    message->fileId = fileId;
    message->filePath = filePath;
    message->fileLength = fileLength;
    m_OnDownloadRecordComplete(message);
    if (fileId != waitingPlayFileId) return;
    waitingPlayFileId.clear();
    PlayRecordedFile(filePath, fileId);
}

int CVoiceManager::PlayRecordedFile(Text filePath, Text fileId) {
    SetMode(messageMode);
    // Any code but 0 counts as true here, so a failure leaves playingFileId and the deadline
    // untouched.
    if (int code = Result("PlayRecordedFile", voiceEngine->PlayRecordedFile(filePath))) return code;
    playingFileId = fileId;
    auto known = m_LocalFiles.find(fileId);
    bool isKnown = known != m_LocalFiles.end();
    int length = isKnown ? known->second.Length : GuessedVoiceLength;
    // A known file of 2500 ms gets 2.6 seconds, an unknown one the guessed 3.1. The scripts are
    // still told the measured length of an unknown file.
    m_Playing.Begin(float(length) / 1000 + PlayingGrace);
    if (!isKnown) GetFileParam(filePath);
    m_OnRecordedFileStartPlay(fileId, isKnown ? length : fileLength);
    return VoiceResult::Success;
}

void CVoiceManager::OnPlayRecordFilComplete(int code, Text /*filePath*/) {
    CallbackResult("OnPlayRecordFilComplete", code);
    m_Playing.End();
    // The id is cleared before the callback runs. If the scripts start the next message from
    // inside it, the new id is kept.
    m_OnRecordedFilePlayEnd(std::exchange(playingFileId, ""));
}

int CVoiceManager::StopPlayFile() {
    SetMode(messageMode);
    int code = Result("StopPlayFile", voiceEngine->StopPlayFile());
    // Also forgets the waiting file, so a download that is still under way will be stored but not
    // played.
    ForgetPlaying();
    return code;
}

void CVoiceManager::ForgetPlaying() {
    m_Playing.End();
    playingFileId.clear();
    waitingPlayFileId.clear();
}
