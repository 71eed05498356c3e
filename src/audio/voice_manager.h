#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "audio/voice_config.h"
#include "audio/voice_msg_data.h"
#include "engine/objects/app.h"

class VoiceEngine;

// Players talk to each other through the vendor's voice engine: by recorded messages, and live in rooms. Operations
// answer the engine's code at once, 0 for success; how they ended comes later, through the callbacks.
class CVoiceManager final : public engine::Component {
    using Text = const std::string&;
    using Message = std::shared_ptr<CVoiceMsgData>;
    using Members = std::shared_ptr<std::vector<int>>;

 public:
    static constexpr int ROOM_TYPE_NATIONAL = 1, ROOM_TYPE_TEAM = 2;
    static constexpr int ROLE_TYPE_ANCHOR = 1, ROLE_TYPE_AUDIENCE = 2;

    using MessageCallback = engine::Callback<const Message&>;
    // Gets the room and a member.
    using RoomCallback = engine::Callback<Text, int>;

    static engine::Ref<CVoiceManager> Instance() { return engine::Single<engine::Ref<CVoiceManager>>(); }

    void Awake() override;
    void Update() override;
    void OnPause(bool paused) override;
    void OnQuit() override;

    // Starts the engine for the character that is playing.
    void InitEngine();
    bool engineInited() const;
    // Leaves the room, at a return to the login.
    void Quit();
    void SetMode(int newMode);

    std::shared_ptr<VoiceEngine> voiceEngine;
    std::shared_ptr<CVoiceConfig> config;
    std::string currentOpenId;
    int mode = -1;

    // Messages.
    void ApplyMessageKey();
    // -1 while the last message is being sent or turned into text.
    int StartRecording();
    // Ends the recording and sends the message.
    int StopRecording();
    int CancelRecording();
    // Measures a file into fileSize and fileLength.
    int GetFileParam(Text filepath);
    int SpeechToText(Text fileId);
    int DownloadRecordedFile(Text fileId);
    // Fetches the message first when it is not on this device.
    int PlayVoiceByFileId(Text fileId);
    int PlayRecordedFile(Text filePath, Text fileId);
    int StopPlayFile();
    int SetMaxMessageLength(int msTime);
    std::string GetFileUniqueName();

    bool gettingAuthKey() const { return m_GettingAuthKey.IsOn; }
    bool recording() const { return m_Recording.IsOn; }
    bool uploading() const { return m_Uploading.IsOn; }
    bool downloading() const { return m_Downloading.IsOn; }
    bool speeching() const { return m_Speeching.IsOn; }
    bool playing() const { return m_Playing.IsOn; }
    // Whether any of these operations is under way.
    bool InOfflineMode() const;

    int messageMode = 1;
    bool autoSpeech = false;
    std::string waitingPlayFileId, playingFileId;
    // Bytes and milliseconds of the file that was measured last.
    int fileSize = 0, fileLength = 0;
    uint32_t recordingUniqueId = 0;
    // The same record serves every recording.
    Message recordingData = std::make_shared<CVoiceMsgData>();

    // Rooms.
    int JoinTeamRoom(Text room);
    int JoinNationalRoomByAnchor(Text room) { return JoinNationalRoom(room, ROLE_TYPE_ANCHOR); }
    int JoinNationalRoomByAudience(Text room) { return JoinNationalRoom(room, ROLE_TYPE_AUDIENCE); }
    int QuitRoom(Text room);
    // Leaves the room in which an earlier run has ended.
    void TryQuitLastRoom();
    int OpenMic();
    int CloseMic();
    int OpenSpeaker();
    int CloseSpeaker();
    int ForbidMemberVoice(int member, bool enable);

    bool joingRoom() const { return m_JoiningRoom.IsOn; }
    bool quitingRoom() const { return m_QuitingRoom.IsOn; }
    bool IsRoomWaiting() const { return joingRoom() || quitingRoom(); }

    int realTimeMode = 0;
    int roomType = 0, roleType = 0;
    bool haveJoinRoom = false;
    std::string roomName;
    int memberId = 0;
    bool speakerOpened = false, micOpened = false;

    // Microphone and speaker.
    int TestMic();
    int SetSpeakerVolume(int volume);
    int SetMicVolume(int volume);
    int GetSpeakerLevel();
    int GetMicLevel();

    // What the scripts want to hear of.
    void SetReturnErrCodeCallback(const engine::Callback<Text, int>& callback) { onReturnErrCode = callback; }
    void SetEventCompleteCallback(const engine::Callback<Text, int, Text>& callback) { onEventComplete = callback; }
    void SetUploadRecordCompleteCallback(const MessageCallback& callback) { m_OnUploadRecordComplete = callback; }
    void SetDownloadRecordCompleteCallback(const MessageCallback& callback) { m_OnDownloadRecordComplete = callback; }
    void SetRecordedFileStartPlayCallback(const engine::Callback<Text, int>& callback) {
        m_OnRecordedFileStartPlay = callback;
    }
    void SetRecordedFilePlayEndCallback(const engine::Callback<Text>& callback) { m_OnRecordedFilePlayEnd = callback; }
    void SetSpeechToTextCallback(const MessageCallback& callback) { m_OnSpeechToText = callback; }
    void SetJoinRoomCompleteCallback(const RoomCallback& callback) { m_OnJoinRoomComplete = callback; }
    void SetQuitRoomCompleteCallback(const RoomCallback& callback) { m_OnQuitRoomComplete = callback; }
    void SetMemberVoiceCallback(const engine::Callback<const Members&, int>& callback) { m_OnMemberVoice = callback; }
    void SetStatusUpdateCallback(const RoomCallback& callback) { m_OnStatusUpdate = callback; }

    // Told of most calls that fail, with the code, and of most events, with the code and its name.
    engine::Callback<Text, int> onReturnErrCode;
    engine::Callback<Text, int, Text> onEventComplete;

    bool logEnabled = false;
    void Log(Text msg) const;
    void LogError(Text errMsg) const;
    // Reports the code of a call, and answers it.
    int Result(Text methodName, int ret) const;
    void CallbackResult(Text eventName, int code) const;

 private:
    // Work that the engine has taken on. It counts as over at its deadline, even when no event says so.
    struct Busy {
        bool IsOn = false;
        float OverTime = 0;

        void Begin(float seconds);
        void BeginWithTimeout(int milliseconds);
        void End() { *this = {}; }
        // Ends work whose deadline has passed; true when this call did.
        bool Expire();
    };
    struct LocalFile {
        std::string Path;
        int Length;
    };

    void Subscribe();
    void OnApplyMessageKeyComplete(int code);
    void OnUploadReccordFileComplete(int code, Text filePath, Text fileId);
    void OnDownloadRecordFileComplete(int code, Text filePath, Text fileId);
    void OnPlayRecordFilComplete(int code, Text filePath);
    void OnSpeechToText(int code, Text fileId, Text text);
    void RememberFile(Text fileId, Text filePath);
    void ForgetDeletedFiles();
    void ForgetPlaying();

    int JoinNationalRoom(Text room, int role);
    int OnJoinAsked(int code, int type, int role);
    void OnJoinRoomComplete(int code, Text room, int member);
    void OnQuitRoomComplete(int code, Text room, int member);
    void OnMemberVoice(const std::vector<int>& members, int count);
    void OnStatusUpdate(int code, Text room, int member);
    int SwitchDevice(Text name, int (VoiceEngine::*operation)(), bool& flag, bool open);
    void ForgetRoom();
    std::string LastRoomKey() const;

    bool m_EngineInited = false;
    bool m_IsGetAuthKey = false;
    Busy m_GettingAuthKey, m_Recording, m_Uploading, m_Downloading, m_Speeching, m_Playing;
    Busy m_JoiningRoom, m_QuitingRoom;
    // The voice files on this device, by file id.
    std::unordered_map<std::string, LocalFile> m_LocalFiles;
    std::string m_RecordingFileName;

    MessageCallback m_OnUploadRecordComplete, m_OnDownloadRecordComplete, m_OnSpeechToText;
    engine::Callback<Text, int> m_OnRecordedFileStartPlay;
    engine::Callback<Text> m_OnRecordedFilePlayEnd;
    RoomCallback m_OnJoinRoomComplete, m_OnQuitRoomComplete, m_OnStatusUpdate;
    engine::Callback<const Members&, int> m_OnMemberVoice;
};
