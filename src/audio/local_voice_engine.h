#pragma once

#include <functional>
#include <map>
#include <optional>

#include "audio/voice_engine.h"

// Stands in for the vendor's voice engine. It has no microphone and speaks to no server: a recording is silence of the
// right length, the service is a folder of this machine, and the player is alone in every room.
class LocalVoiceEngine final : public VoiceEngine {
 public:
    // An outcome that never comes.
    static constexpr int NoEvent = 0;

    LocalVoiceEngine();

    // The folder to which messages are sent. Clients that share it hear each other's messages.
    std::string ServiceFolder;
    // What the next call of an operation answers without doing anything, and how its next work ends, by the operation's
    // name.
    std::map<std::string, int> NextResult, NextOutcome;
    // Told the name of every operation but the poll and the levels.
    engine::Callback<Text> Called;
    // The words that are recognised in every message.
    std::string Speech;
    // Leaves the room as when the connection is lost.
    void DropFromRoom();

    int SetAppInfo(Text appId, Text appKey, Text openId) override;
    int SetServer(Text /*url*/) override { return Accept("SetServer"); }
    int Init() override;
    int SetMode(int /*mode*/) override { return Work("SetMode"); }
    int Poll() override;
    int Pause() override { return Work("Pause"); }
    int Resume() override { return Work("Resume"); }

    int ApplyMessageKey(int timeout) override;
    int SetMaxMessageLength(int length) override;
    int StartRecording(Text path) override;
    int StopRecording() override;
    int UploadRecordedFile(Text path, int timeout) override;
    int DownloadRecordedFile(Text fileId, Text path, int timeout) override;
    int PlayRecordedFile(Text path) override;
    int StopPlayFile() override;
    int SpeechToText(Text fileId, int language, int timeout) override;
    int GetFileParam(Text path, int& bytes, float& seconds) override;

    int JoinTeamRoom(Text room, int /*timeout*/) override { return Join("JoinTeamRoom", room); }
    int JoinNationalRoom(Text room, int /*role*/, int /*timeout*/) override { return Join("JoinNationalRoom", room); }
    int QuitRoom(Text room, int timeout) override;
    int OpenMic() override { return InRoom("OpenMic"); }
    int CloseMic() override { return InRoom("CloseMic"); }
    int OpenSpeaker() override { return InRoom("OpenSpeaker"); }
    int CloseSpeaker() override { return InRoom("CloseSpeaker"); }
    int ForbidMemberVoice(int /*member*/, bool /*forbidden*/) override { return InRoom("ForbidMemberVoice"); }

    int TestMic() override { return Work("TestMic"); }
    int SetMicVolume(int /*volume*/) override { return Work("SetMicVolume"); }
    int SetSpeakerVolume(int /*volume*/) override { return Work("SetSpeakerVolume"); }
    int GetMicLevel() override { return 0; }
    int GetSpeakerLevel() override { return 0; }

 private:
    // A file that is being recorded since a time, or played until a time.
    struct Tape {
        std::string Path;
        float Time;
    };

    // What every call begins with: the code for any call, for one that needs Init before it, and for one that needs a
    // room.
    int Accept(Text operation);
    int Work(Text operation);
    int InRoom(Text operation);
    // Has the event told at the next poll, with the outcome that was ordered, or with this one.
    void Finish(Text operation, int outcome, std::function<void(int)> tell);
    int Join(Text operation, Text room);
    // Empty for an id that the service would never give.
    std::string ServicePath(Text fileId) const;

    std::string m_OpenId;
    bool m_IsInitialised = false;
    int m_MaxLength = 60000;
    std::optional<Tape> m_Recording, m_Playing;
    std::string m_Room;
    std::vector<std::function<void()>> m_Events;
};
