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
        .Transient<&Music::CMusicBaseInfo::m_AudioSource>("m_AudioSource")
        .Transient<&Music::CMusicBaseInfo::m_GameAudio>("m_GameAudio")
        .Transient<&Music::CMusicBaseInfo::CurrentTime>("CurrentTime")
        .Transient<&CMusicManage::CMusicBaseInfo::allInfoMusic>("allInfoMusic");
    Describe<Music>("CMusicManage")
        .Base<engine::Component>()
        .Transient<&Music::m_MusicType>("m_MusicType")
        .Transient<&Music::m_currentBaseInfo>("m_currentBaseInfo")
        .Field<&Music::volumeSpeed>("volumeSpeed")
        .Property<&Music::MusicIsOpen, &Music::SetMusicIsOpen>("MusicIsOpen")
        .Property<&Music::MusicEffectIsOpen, &Music::SetMusicEffectIsOpen>("MusicEffectIsOpen")
        .Property<&Music::MusicVolume, &Music::SetMusicVolume>("MusicVolume")
        .Property<&Music::MusicEffectVolume, &Music::SetMusicEffectVolume>("MusicEffectVolume")
        .Transient<&Music::DicMusicState>("DicMusicState")
        .Property<&Music::SceneManager>("SceneManager")
        .Method<&Music::LoadMusic>("LoadMusic", {nullptr, nullptr})
        .Method<Takes<>(&Music::Pause)>("Pause")
        .Method<Takes<float>(&Music::Pause)>("Pause")
        .Method<Takes<>(&Music::Restore)>("Restore")
        .Method<Takes<float>(&Music::Restore)>("Restore")
        .Method<&Music::SetListenerPosition>("SetListenerPosition")
        .Method<&Music::OnLoadMusic>("OnLoadMusic")
        .Method<&Music::OnLoadPlayNpcMusic>("OnLoadPlayNpcMusic")
        .Method<&Music::AddAudioClip>("AddAudioClip")
        .Method<&Music::PlayTypeMusic>("PlayTypeMusic")
        .Method<&Music::ClearData>("ClearData")
        .Method<&Music::SetMusicState>("SetMusicState")
        .Method<&Music::ClearMusicMngData>("ClearMusicMngData")
        .Method<&Music::StopMusicToId>("StopMusicToId")
        .Method<&Music::StopInstanceAllMusicByInstanceID>("StopInstanceAllMusicByInstanceID")
        .Method<&Music::GetAudioListenerVolume>("GetAudioListenerVolume");
}

static void ExposeVoiceRecords() {
    Describe<VoiceEngine>("VoiceEngine").Hidden();
    Describe<CVoiceMsgData>("CVoiceMsgData")
        .Constructor<>()
        .Transient<&CVoiceMsgData::uniqueId>("uniqueId")
        .Transient<&CVoiceMsgData::fileLength>("fileLength")
        .Transient<&CVoiceMsgData::fileId>("fileId")
        .Transient<&CVoiceMsgData::filePath>("filePath")
        .Transient<&CVoiceMsgData::speechText>("speechText")
        .Transient<&CVoiceMsgData::state>("state")
        .Transient<&CVoiceMsgData::channelId>("channelId")
        .Transient<&CVoiceMsgData::data>("data")
        .Method<&CVoiceMsgData::Clear>("Clear");
    Describe<CVoiceConfig>("CVoiceConfig")
        .Hidden()
        .Transient<&CVoiceConfig::maxMessageLength>("maxMessageLength")
        .Transient<&CVoiceConfig::applyMessageTimeout>("applyMessageTimeout")
        .Transient<&CVoiceConfig::uploadRecordFileTimeout>("uploadRecordFileTimeout")
        .Transient<&CVoiceConfig::downloadRecordFileTimeout>("downloadRecordFileTimeout")
        .Transient<&CVoiceConfig::joinTeamRoomTimeout>("joinTeamRoomTimeout")
        .Transient<&CVoiceConfig::quitRoomTimeout>("quitRoomTimeout")
        .Transient<&CVoiceConfig::speechTimeout>("speechTimeout")
        .Transient<&CVoiceConfig::voicePath>("voicePath")
        .Transient<&CVoiceConfig::autoSpeech>("autoSpeech")
        .Property<&CVoiceConfig::openId>("openId");
}

static void ExposeVoiceManager() {
    using Voice = CVoiceManager;
    Describe<Voice>("CVoiceManager")
        .Base<engine::Component>()
        .Static<&Voice::ROOM_TYPE_TEAM>("ROOM_TYPE_TEAM")
        .Static<&Voice::ROOM_TYPE_NATIONAL>("ROOM_TYPE_NATIONAL")
        .Static<&Voice::ROLE_TYPE_ANCHOR>("ROLE_TYPE_ANCHOR")
        .Static<&Voice::ROLE_TYPE_AUDIENCE>("ROLE_TYPE_AUDIENCE")
        .Property<&Voice::Instance>("Instance")
        .Property<&Voice::engineInited>("engineInited")
        .Property<&Voice::gettingAuthKey>("gettingAuthKey")
        .Property<&Voice::playing>("playing")
        .Property<&Voice::uploading>("uploading")
        .Property<&Voice::recording>("recording")
        .Property<&Voice::downloading>("downloading")
        .Property<&Voice::speeching>("speeching")
        .Property<&Voice::joingRoom>("joingRoom")
        .Property<&Voice::quitingRoom>("quitingRoom")
        .ReadOnly<&Voice::voiceEngine>("voiceEngine")
        .ReadOnly<&Voice::currentOpenId>("currentOpenId")
        .ReadOnly<&Voice::config>("config")
        .ReadOnly<&Voice::mode>("mode")
        .ReadOnly<&Voice::onReturnErrCode>("onReturnErrCode")
        .ReadOnly<&Voice::onEventComplete>("onEventComplete")
        .ReadOnly<&Voice::messageMode>("messageMode")
        .ReadOnly<&Voice::autoSpeech>("autoSpeech")
        .ReadOnly<&Voice::waitingPlayFileId>("waitingPlayFileId")
        .ReadOnly<&Voice::playingFileId>("playingFileId")
        .ReadOnly<&Voice::fileSize>("fileSize")
        .ReadOnly<&Voice::fileLength>("fileLength")
        .ReadOnly<&Voice::recordingUniqueId>("recordingUniqueId")
        .ReadOnly<&Voice::recordingData>("recordingData")
        .ReadOnly<&Voice::realTimeMode>("realTimeMode")
        .ReadOnly<&Voice::haveJoinRoom>("haveJoinRoom")
        .ReadOnly<&Voice::roomName>("roomName")
        .ReadOnly<&Voice::roleType>("roleType")
        .ReadOnly<&Voice::memberId>("memberId")
        .Transient<&Voice::logEnabled>("logEnabled")
        .Transient<&Voice::roomType>("roomType")
        .Transient<&Voice::speakerOpened>("speakerOpened")
        .Transient<&Voice::micOpened>("micOpened")
        .Method<&Voice::InitEngine>("InitEngine")
        .Method<&Voice::Quit>("Quit")
        .Method<&Voice::SetMode>("SetMode")
        .Method<&Voice::ApplyMessageKey>("ApplyMessageKey")
        .Method<&Voice::StartRecording>("StartRecording")
        .Method<&Voice::StopRecording>("StopRecording")
        .Method<&Voice::CancelRecording>("CancelRecording")
        .Method<&Voice::GetFileParam>("GetFileParam")
        .Method<&Voice::SpeechToText>("SpeechToText")
        .Method<&Voice::DownloadRecordedFile>("DownloadRecordedFile")
        .Method<&Voice::PlayVoiceByFileId>("PlayVoiceByFileId")
        .Method<&Voice::StopPlayFile>("StopPlayFile")
        .Method<&Voice::JoinTeamRoom>("JoinTeamRoom")
        .Method<&Voice::JoinNationalRoomByAnchor>("JoinNationalRoomByAnchor")
        .Method<&Voice::JoinNationalRoomByAudience>("JoinNationalRoomByAudience")
        .Method<&Voice::QuitRoom>("QuitRoom")
        .Method<&Voice::OpenMic>("OpenMic")
        .Method<&Voice::CloseMic>("CloseMic")
        .Method<&Voice::OpenSpeaker>("OpenSpeaker")
        .Method<&Voice::CloseSpeaker>("CloseSpeaker")
        .Method<&Voice::ForbidMemberVoice>("ForbidMemberVoice")
        .Method<&Voice::TestMic>("TestMic")
        .Method<&Voice::SetSpeakerVolume>("SetSpeakerVolume")
        .Method<&Voice::SetMicVolume>("SetMicVolume")
        .Method<&Voice::GetSpeakerLevel>("GetSpeakerLevel")
        .Method<&Voice::GetMicLevel>("GetMicLevel")
        .Method<&Voice::SetMaxMessageLength>("SetMaxMessageLength")
        .Method<&Voice::InOfflineMode>("InOfflineMode")
        .Method<&Voice::IsRoomWaiting>("IsRoomWaiting")
        .Method<&Voice::SetReturnErrCodeCallback>("SetReturnErrCodeCallback")
        .Method<&Voice::SetEventCompleteCallback>("SetEventCompleteCallback")
        .Method<&Voice::SetUploadRecordCompleteCallback>("SetUploadRecordCompleteCallback")
        .Method<&Voice::SetDownloadRecordCompleteCallback>("SetDownloadRecordCompleteCallback")
        .Method<&Voice::SetRecordedFileStartPlayCallback>("SetRecordedFileStartPlayCallback")
        .Method<&Voice::SetRecordedFilePlayEndCallback>("SetRecordedFilePlayEndCallback")
        .Method<&Voice::SetSpeechToTextCallback>("SetSpeechToTextCallback")
        .Method<&Voice::SetJoinRoomCompleteCallback>("SetJoinRoomCompleteCallback")
        .Method<&Voice::SetQuitRoomCompleteCallback>("SetQuitRoomCompleteCallback")
        .Method<&Voice::SetMemberVoiceCallback>("SetMemberVoiceCallback")
        .Method<&Voice::SetStatusUpdateCallback>("SetStatusUpdateCallback")
        .Method<&Voice::Log>("Log")
        .Method<&Voice::LogError>("LogError");
}

void ExposeAudio() {
    ExposeMusic();
    ExposeVoiceRecords();
    ExposeVoiceManager();
}
