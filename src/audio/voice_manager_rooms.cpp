// Rooms, in which players talk live.
#include "audio/voice_engine.h"
#include "audio/voice_manager.h"
#include "engine/preferences/preferences.h"

// Stands in when no room has been stored for the character, and is the second try when leaving the
// stored room fails.
static constexpr const char* DefaultVoiceRoom = "Room_default";

int CVoiceManager::JoinTeamRoom(Text room) {
    SetMode(realTimeMode);
    int code = Result("JoinTeamRoom", voiceEngine->JoinTeamRoom(room, config->joinTeamRoomTimeout));
    return OnJoinAsked(code, ROOM_TYPE_TEAM, ROLE_TYPE_ANCHOR);
}

int CVoiceManager::JoinNationalRoom(Text room, int role) {
    SetMode(realTimeMode);
    int code = Result("JoinNationalRoom", voiceEngine->JoinNationalRoom(room, role, config->joinTeamRoomTimeout));
    return OnJoinAsked(code, ROOM_TYPE_NATIONAL, role);
}

// Shared end of both join calls. Success only means that the engine accepted the request: the type
// and role are noted here, but haveJoinRoom waits for OnJoinRoomComplete.
int CVoiceManager::OnJoinAsked(int code, int type, int role) {
    // The player is still in another room: the scripts ask again once he has left it.
    if (code == VoiceResult::RealTimeStateError) TryQuitLastRoom();
    // Reached with the original error even when TryQuitLastRoom managed to ask for a quit, so the
    // scripts see that the join failed.
    if (code != VoiceResult::Success) return code;
    roomType = type;
    roleType = role;
    speakerOpened = micOpened = false;
    m_JoiningRoom.BeginWithTimeout(config->joinTeamRoomTimeout);
    return code;
}

void CVoiceManager::OnJoinRoomComplete(int code, Text room, int member) {
    CallbackResult("OnJoinRoomComplete", code);
    m_JoiningRoom.End();
    if (code != VoiceOutcome::JoinedRoom) return;
    roomName = room;
    memberId = member;
    haveJoinRoom = true;
    speakerOpened = micOpened = false;
    // Kept in the preferences so that a later run, which starts with an empty roomName, can still
    // leave this room through TryQuitLastRoom.
    engine::Single<engine::Preferences>().SetText(LastRoomKey(), room);
    m_OnJoinRoomComplete(room, member);
}

// The room's fields stay as they are until OnQuitRoomComplete hears that the room was left.
int CVoiceManager::QuitRoom(Text room) {
    SetMode(realTimeMode);
    int code = Result("QuitRoom", voiceEngine->QuitRoom(room, config->quitRoomTimeout));
    if (code == VoiceResult::Success) m_QuitingRoom.BeginWithTimeout(config->quitRoomTimeout);
    return code;
}

void CVoiceManager::OnQuitRoomComplete(int code, Text room, int member) {
    m_QuitingRoom.End();
    // The devices count as closed even when leaving failed, whereas the room itself is forgotten
    // only on LeftRoom.
    speakerOpened = micOpened = false;
    if (code != VoiceOutcome::LeftRoom) return;
    ForgetRoom();
    engine::Single<engine::Preferences>().SetText(LastRoomKey(), "");
    m_OnQuitRoomComplete(room, member);
}

void CVoiceManager::TryQuitLastRoom() {
    std::string room = engine::Single<engine::Preferences>().GetText(LastRoomKey(), DefaultVoiceRoom);
    if (room.empty()) return;
    int code = QuitRoom(room);
    // These two codes suggest that the player isn't in the stored room, so the default room is
    // tried, unless it was the one just refused.
    bool isWrongRoom = code == VoiceResult::InvalidParameter || code == VoiceResult::RealTimeStateError;
    if (isWrongRoom && room != DefaultVoiceRoom) QuitRoom(DefaultVoiceRoom);
}

std::string CVoiceManager::LastRoomKey() const {
    // The key contains the openId, so characters that share a device don't overwrite each other's
    // room.
    return "roomname:" + currentOpenId;
}

void CVoiceManager::ForgetRoom() {
    haveJoinRoom = speakerOpened = micOpened = false;
    roomName.clear();
    memberId = 0;
}

// Works the four device calls through a pointer to the engine's method. The flag changes only on
// success, so after a failed close the device still counts as open.
int CVoiceManager::SwitchDevice(Text name, int (VoiceEngine::*operation)(), bool& flag, bool open) {
    SetMode(realTimeMode);
    int code = Result(name, ((*voiceEngine).*operation)());
    if (code == VoiceResult::Success) flag = open;
    return code;
}

int CVoiceManager::OpenMic() {
    return SwitchDevice("OpenMic", &VoiceEngine::OpenMic, micOpened, true);
}

int CVoiceManager::CloseMic() {
    return SwitchDevice("CloseMic", &VoiceEngine::CloseMic, micOpened, false);
}

int CVoiceManager::OpenSpeaker() {
    return SwitchDevice("OpenSpeaker", &VoiceEngine::OpenSpeaker, speakerOpened, true);
}

int CVoiceManager::CloseSpeaker() {
    return SwitchDevice("CloseSpeaker", &VoiceEngine::CloseSpeaker, speakerOpened, false);
}

int CVoiceManager::ForbidMemberVoice(int member, bool enable) {
    SetMode(realTimeMode);
    // Despite its name, enable is passed on as the engine's forbidden argument: true silences the
    // member.
    return Result("ForbidMemberVoice", voiceEngine->ForbidMemberVoice(member, enable));
}

void CVoiceManager::OnMemberVoice(const std::vector<int>& members, int count) {
    Log("Voice Callback : OnMemberVoice::" + std::to_string(count));
    // The list is copied into shared storage, because the engine lends it by reference and the
    // scripts may hold on to it.
    m_OnMemberVoice(std::make_shared<std::vector<int>>(members), count);
}

void CVoiceManager::OnStatusUpdate(int code, Text room, int /*member*/) {
    CallbackResult("OnStatusUpdate", code);
    if (code != VoiceOutcome::DroppedFromRoom) return;
    // Must precede ForgetRoom, which sets memberId to 0. The stored room name is left alone, so
    // TryQuitLastRoom can still use it.
    m_OnStatusUpdate(room, memberId);
    ForgetRoom();
}
