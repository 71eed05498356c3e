#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/enum_names.h"

// The codes that calls to the voice engine answer, as far as the client knows them.
NAMED_ENUM(VoiceResult, Success = 0, RecordingFailed = 4100, InvalidParameter = 4103, NotInitialised = 4105,
           FileFailed = 4107, RealTimeStateError = 8193);
// How work that the engine had taken on has ended.
NAMED_ENUM(VoiceOutcome, JoinedRoom = 1, JoinTimedOut, JoinServerError, JoinUnknownError, NetworkError, LeftRoom,
           KeyObtained, KeyTimedOut, KeyServerError, KeyUnknownError, UploadDone, UploadFailed, DownloadDone,
           DownloadFailed, SpeechDone, SpeechTimedOut, SpeechServiceError, StreamedSpeechDone, StreamedSpeechTimedOut,
           StreamedSpeechServiceError, PlayingFinished, DroppedFromRoom);

// The vendor's library that records, carries and plays voices. Calls answer a VoiceResult at once; events carry a
// VoiceOutcome, and come only inside Poll, where the engine may be called again. Times are milliseconds.
class VoiceEngine {
 public:
    using Text = const std::string&;
    enum Mode { RealTime, Messages, Translation, LastMode = 4 };
    static constexpr int DefaultLanguage = 0;

    // The engine of this run.
    static std::shared_ptr<VoiceEngine> Instance();
    virtual ~VoiceEngine() = default;

    virtual int SetAppInfo(Text appId, Text appKey, Text openId) = 0;
    virtual int SetServer(Text url) = 0;
    virtual int Init() = 0;
    virtual int SetMode(int mode) = 0;
    virtual int Poll() = 0;
    virtual int Pause() = 0;
    virtual int Resume() = 0;

    virtual int ApplyMessageKey(int timeout) = 0;
    virtual int SetMaxMessageLength(int length) = 0;
    virtual int StartRecording(Text path) = 0;
    virtual int StopRecording() = 0;
    virtual int UploadRecordedFile(Text path, int timeout) = 0;
    virtual int DownloadRecordedFile(Text fileId, Text path, int timeout) = 0;
    virtual int PlayRecordedFile(Text path) = 0;
    virtual int StopPlayFile() = 0;
    virtual int SpeechToText(Text fileId, int language, int timeout) = 0;
    virtual int GetFileParam(Text path, int& bytes, float& seconds) = 0;

    virtual int JoinTeamRoom(Text room, int timeout) = 0;
    virtual int JoinNationalRoom(Text room, int role, int timeout) = 0;
    virtual int QuitRoom(Text room, int timeout) = 0;
    virtual int OpenMic() = 0;
    virtual int CloseMic() = 0;
    virtual int OpenSpeaker() = 0;
    virtual int CloseSpeaker() = 0;
    virtual int ForbidMemberVoice(int member, bool forbidden) = 0;

    virtual int TestMic() = 0;
    virtual int SetMicVolume(int volume) = 0;
    virtual int SetSpeakerVolume(int volume) = 0;
    // These methods answer a level.
    virtual int GetMicLevel() = 0;
    virtual int GetSpeakerLevel() = 0;

    engine::Multicast<int> KeyApplied;
    // Tell the path and the file id.
    engine::Multicast<int, Text, Text> Uploaded, Downloaded;
    // Tells the path.
    engine::Multicast<int, Text> Played;
    // Tells the file id and what was said.
    engine::Multicast<int, Text, Text> Transcribed;
    // Tell the room and the member.
    engine::Multicast<int, Text, int> Joined, Left, StatusChanged;
    // Tells who is speaking, and how many.
    engine::Multicast<const std::vector<int>&, int> MembersSpeak;
};
