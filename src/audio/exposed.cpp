#include "exposed.h"

#include "audio/music_manage.h"
#include "audio/voice_engine.h"
#include "audio/voice_manager.h"
#include "engine/audio/audio_source.h"
#include "engine/members/describe.h"
#include "world/scene_manager.h"

using engine::Describe;
using engine::Takes;

static void ExposeMusic() {
    using Music = CMusicManage;
    Describe<Music::CMusicBaseInfo>("CMusicManage.CMusicBaseInfo")
        .Hidden()
        .Transient<&Music::CMusicBaseInfo::m_AudioSource, &Music::CMusicBaseInfo::m_GameAudio,
                   &Music::CMusicBaseInfo::CurrentTime, &CMusicManage::CMusicBaseInfo::allInfoMusic>();
    Describe<Music>("CMusicManage")
        .Base<engine::Component>()
        .Transient<&Music::m_MusicType, &Music::m_currentBaseInfo, &Music::DicMusicState>()
        .Field<&Music::volumeSpeed>()
        .Property<&Music::MusicIsOpen, &Music::SetMusicIsOpen>()
        .Property<&Music::MusicEffectIsOpen, &Music::SetMusicEffectIsOpen>()
        .Property<&Music::MusicVolume, &Music::SetMusicVolume>()
        .Property<&Music::MusicEffectVolume, &Music::SetMusicEffectVolume>()
        .Property<&Music::SceneManager>()
        .Method<&Music::LoadMusic>("LoadMusic", {nullptr, nullptr})
        .Methods<Takes<>(&Music::Pause), Takes<float>(&Music::Pause), Takes<>(&Music::Restore),
                 Takes<float>(&Music::Restore), &Music::SetListenerPosition, &Music::OnLoadMusic,
                 &Music::OnLoadPlayNpcMusic, &Music::AddAudioClip, &Music::PlayTypeMusic, &Music::ClearData,
                 &Music::SetMusicState, &Music::ClearMusicMngData, &Music::StopMusicToId,
                 &Music::StopInstanceAllMusicByInstanceID, &Music::GetAudioListenerVolume>();
}

static void ExposeVoiceRecords() {
    Describe<VoiceEngine>("VoiceEngine").Hidden();
    Describe<CVoiceMsgData>("CVoiceMsgData")
        .Constructor<>()
        .Transient<&CVoiceMsgData::uniqueId, &CVoiceMsgData::fileLength, &CVoiceMsgData::fileId,
                   &CVoiceMsgData::filePath, &CVoiceMsgData::speechText, &CVoiceMsgData::state,
                   &CVoiceMsgData::channelId, &CVoiceMsgData::data>()
        .Method<&CVoiceMsgData::Clear>();
    Describe<CVoiceConfig>("CVoiceConfig")
        .Hidden()
        .Transient<&CVoiceConfig::maxMessageLength, &CVoiceConfig::applyMessageTimeout,
                   &CVoiceConfig::uploadRecordFileTimeout, &CVoiceConfig::downloadRecordFileTimeout,
                   &CVoiceConfig::joinTeamRoomTimeout, &CVoiceConfig::quitRoomTimeout, &CVoiceConfig::speechTimeout,
                   &CVoiceConfig::voicePath, &CVoiceConfig::autoSpeech>()
        .Property<&CVoiceConfig::openId>();
}

static void ExposeVoiceManager() {
    using Voice = CVoiceManager;
    Describe<Voice>("CVoiceManager")
        .Base<engine::Component>()
        .Static<&Voice::ROOM_TYPE_TEAM, &Voice::ROOM_TYPE_NATIONAL, &Voice::ROLE_TYPE_ANCHOR,
                &Voice::ROLE_TYPE_AUDIENCE>()
        .Properties<&Voice::Instance, &Voice::engineInited, &Voice::gettingAuthKey, &Voice::playing, &Voice::uploading,
                    &Voice::recording, &Voice::downloading, &Voice::speeching, &Voice::joingRoom, &Voice::quitingRoom>()
        .ReadOnly<&Voice::voiceEngine, &Voice::currentOpenId, &Voice::config, &Voice::mode, &Voice::onReturnErrCode,
                  &Voice::onEventComplete, &Voice::messageMode, &Voice::autoSpeech, &Voice::waitingPlayFileId,
                  &Voice::playingFileId, &Voice::fileSize, &Voice::fileLength, &Voice::recordingUniqueId,
                  &Voice::recordingData, &Voice::realTimeMode, &Voice::haveJoinRoom, &Voice::roomName, &Voice::roleType,
                  &Voice::memberId>()
        .Transient<&Voice::logEnabled, &Voice::roomType, &Voice::speakerOpened, &Voice::micOpened>()
        .Methods<&Voice::InitEngine, &Voice::Quit, &Voice::SetMode, &Voice::ApplyMessageKey, &Voice::StartRecording,
                 &Voice::StopRecording, &Voice::CancelRecording, &Voice::GetFileParam, &Voice::SpeechToText,
                 &Voice::DownloadRecordedFile, &Voice::PlayVoiceByFileId, &Voice::StopPlayFile, &Voice::JoinTeamRoom,
                 &Voice::JoinNationalRoomByAnchor, &Voice::JoinNationalRoomByAudience, &Voice::QuitRoom,
                 &Voice::OpenMic, &Voice::CloseMic, &Voice::OpenSpeaker, &Voice::CloseSpeaker,
                 &Voice::ForbidMemberVoice, &Voice::TestMic, &Voice::SetSpeakerVolume, &Voice::SetMicVolume,
                 &Voice::GetSpeakerLevel, &Voice::GetMicLevel, &Voice::SetMaxMessageLength, &Voice::InOfflineMode,
                 &Voice::IsRoomWaiting, &Voice::SetReturnErrCodeCallback, &Voice::SetEventCompleteCallback,
                 &Voice::SetUploadRecordCompleteCallback, &Voice::SetDownloadRecordCompleteCallback,
                 &Voice::SetRecordedFileStartPlayCallback, &Voice::SetRecordedFilePlayEndCallback,
                 &Voice::SetSpeechToTextCallback, &Voice::SetJoinRoomCompleteCallback,
                 &Voice::SetQuitRoomCompleteCallback, &Voice::SetMemberVoiceCallback, &Voice::SetStatusUpdateCallback,
                 &Voice::Log, &Voice::LogError>();
}

void ExposeAudio() {
    ExposeMusic();
    ExposeVoiceRecords();
    ExposeVoiceManager();
}
