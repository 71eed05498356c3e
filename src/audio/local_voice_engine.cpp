#include "audio/local_voice_engine.h"

#include <algorithm>

#include "engine/base/integers.h"
#include "engine/files/data_roots.h"
#include "engine/files/file.h"
#include "engine/objects/app.h"

namespace {

// A file holds one byte for each millisecond.
constexpr float VoiceBytesInASecond = 1000;
constexpr int OnlyMember = 1;

float TapeClock() {
    return engine::App::Get().Clock.RealTime();
}

std::optional<int> TakeOrder(std::map<std::string, int>& orders, const std::string& operation) {
    auto order = orders.extract(operation);
    return order ? std::optional(order.mapped()) : std::nullopt;
}

template <class Work>
bool FilesAllow(const Work& work) {
    try {
        return work(), true;
    } catch (const engine::FileError&) {
        return false;
    }
}

bool CopyVoice(const std::string& from, const std::string& to) {
    return FilesAllow([&] { engine::File::WriteBytes(to, engine::File::ReadBytes(from)); });
}

}  // namespace

std::shared_ptr<VoiceEngine> VoiceEngine::Instance() {
    auto& instance = engine::Single<std::shared_ptr<VoiceEngine>>();
    if (!instance) instance = std::make_shared<LocalVoiceEngine>();
    return instance;
}

LocalVoiceEngine::LocalVoiceEngine() : ServiceFolder(engine::Single<engine::DataRoots>().Writable + "/voice_service") {}

int LocalVoiceEngine::Accept(Text operation) {
    Called(operation);
    return TakeOrder(NextResult, operation).value_or(VoiceResult::Success);
}

int LocalVoiceEngine::Work(Text operation) {
    if (int code = Accept(operation)) return code;
    return m_IsInitialised ? VoiceResult::Success : VoiceResult::NotInitialised;
}

int LocalVoiceEngine::InRoom(Text operation) {
    if (int code = Work(operation)) return code;
    return m_Room.empty() ? VoiceResult::RealTimeStateError : VoiceResult::Success;
}

void LocalVoiceEngine::Finish(Text operation, int outcome, std::function<void(int)> tell) {
    outcome = TakeOrder(NextOutcome, operation).value_or(outcome);
    if (outcome != NoEvent) m_Events.push_back([outcome, tell = std::move(tell)] { tell(outcome); });
}

int LocalVoiceEngine::SetAppInfo(Text /*appId*/, Text /*appKey*/, Text openId) {
    if (int code = Accept("SetAppInfo")) return code;
    m_OpenId = openId;
    return VoiceResult::Success;
}

int LocalVoiceEngine::Init() {
    int code = Accept("Init");
    m_IsInitialised = code == VoiceResult::Success;
    return code;
}

int LocalVoiceEngine::Poll() {
    if (m_Playing && TapeClock() >= m_Playing->Time) {
        Finish("PlayRecordedFile", VoiceOutcome::PlayingFinished,
               [this, path = m_Playing->Path](int code) { Played.Raise(code, path); });
        m_Playing.reset();
    }
    for (const auto& tell : std::exchange(m_Events, {})) tell();
    return VoiceResult::Success;
}

int LocalVoiceEngine::ApplyMessageKey(int /*timeout*/) {
    if (int code = Work("ApplyMessageKey")) return code;
    Finish("ApplyMessageKey", VoiceOutcome::KeyObtained, [this](int code) { KeyApplied.Raise(code); });
    return VoiceResult::Success;
}

int LocalVoiceEngine::SetMaxMessageLength(int length) {
    if (int code = Work("SetMaxMessageLength")) return code;
    if (length <= 0) return VoiceResult::InvalidParameter;
    m_MaxLength = length;
    return VoiceResult::Success;
}

int LocalVoiceEngine::StartRecording(Text path) {
    if (int code = Work("StartRecording")) return code;
    if (m_Recording) return VoiceResult::RecordingFailed;
    m_Recording = Tape{path, TapeClock()};
    return VoiceResult::Success;
}

int LocalVoiceEngine::StopRecording() {
    std::optional<Tape> tape = std::exchange(m_Recording, std::nullopt);
    if (int code = Work("StopRecording")) return code;
    if (!tape) return VoiceResult::RecordingFailed;
    int length = std::clamp(engine::ToInt32((TapeClock() - tape->Time) * VoiceBytesInASecond + 0.5f), 0, m_MaxLength);
    std::vector<uint8_t> silence(size_t(length), 0);
    bool isWritten = FilesAllow([&] { engine::File::WriteBytes(tape->Path, silence); });
    return isWritten ? VoiceResult::Success : VoiceResult::FileFailed;
}

std::string LocalVoiceEngine::ServicePath(Text fileId) const {
    // Ids come from other players, and must not lead out of the folder.
    bool isOurs = !fileId.empty() && fileId.find_first_not_of("0123456789-") == fileId.npos;
    return isOurs ? ServiceFolder + "/" + fileId : "";
}

int LocalVoiceEngine::UploadRecordedFile(Text path, int /*timeout*/) {
    if (int code = Work("UploadRecordedFile")) return code;
    if (!engine::File::Exists(path)) return VoiceResult::FileFailed;
    std::string fileId;
    int number = 0;
    do fileId = m_OpenId + "-" + std::to_string(++number);
    while (engine::File::Exists(ServicePath(fileId)));
    int outcome = CopyVoice(path, ServicePath(fileId)) ? VoiceOutcome::UploadDone : VoiceOutcome::UploadFailed;
    Finish("UploadRecordedFile", outcome, [this, path, fileId](int code) { Uploaded.Raise(code, path, fileId); });
    return VoiceResult::Success;
}

int LocalVoiceEngine::DownloadRecordedFile(Text fileId, Text path, int /*timeout*/) {
    if (int code = Work("DownloadRecordedFile")) return code;
    if (ServicePath(fileId).empty()) return VoiceResult::InvalidParameter;
    int outcome = CopyVoice(ServicePath(fileId), path) ? VoiceOutcome::DownloadDone : VoiceOutcome::DownloadFailed;
    Finish("DownloadRecordedFile", outcome, [this, path, fileId](int code) { Downloaded.Raise(code, path, fileId); });
    return VoiceResult::Success;
}

int LocalVoiceEngine::PlayRecordedFile(Text path) {
    if (int code = Work("PlayRecordedFile")) return code;
    if (!engine::File::Exists(path)) return VoiceResult::FileFailed;
    m_Playing = Tape{path, TapeClock() + float(engine::File::Length(path)) / VoiceBytesInASecond};
    return VoiceResult::Success;
}

int LocalVoiceEngine::StopPlayFile() {
    if (int code = Work("StopPlayFile")) return code;
    m_Playing.reset();
    return VoiceResult::Success;
}

int LocalVoiceEngine::SpeechToText(Text fileId, int /*language*/, int /*timeout*/) {
    if (int code = Work("SpeechToText")) return code;
    int outcome =
        engine::File::Exists(ServicePath(fileId)) ? VoiceOutcome::SpeechDone : VoiceOutcome::SpeechServiceError;
    Finish("SpeechToText", outcome, [this, fileId](int code) {
        Transcribed.Raise(code, fileId, code == VoiceOutcome::SpeechDone ? Speech : "");
    });
    return VoiceResult::Success;
}

int LocalVoiceEngine::GetFileParam(Text path, int& bytes, float& seconds) {
    if (int code = Work("GetFileParam")) return code;
    if (!engine::File::Exists(path)) return VoiceResult::FileFailed;
    bytes = int(engine::File::Length(path));
    seconds = float(bytes) / VoiceBytesInASecond;
    return VoiceResult::Success;
}

int LocalVoiceEngine::Join(Text operation, Text room) {
    if (int code = Work(operation)) return code;
    if (room.empty()) return VoiceResult::InvalidParameter;
    if (!m_Room.empty()) return VoiceResult::RealTimeStateError;
    Finish(operation, VoiceOutcome::JoinedRoom, [this, room](int code) {
        if (code == VoiceOutcome::JoinedRoom) m_Room = room;
        Joined.Raise(code, room, OnlyMember);
    });
    return VoiceResult::Success;
}

int LocalVoiceEngine::QuitRoom(Text room, int /*timeout*/) {
    if (int code = InRoom("QuitRoom")) return code;
    if (room != m_Room) return VoiceResult::InvalidParameter;
    Finish("QuitRoom", VoiceOutcome::LeftRoom, [this, room](int code) {
        if (code == VoiceOutcome::LeftRoom) m_Room.clear();
        Left.Raise(code, room, OnlyMember);
    });
    return VoiceResult::Success;
}

void LocalVoiceEngine::DropFromRoom() {
    Finish("DropFromRoom", VoiceOutcome::DroppedFromRoom,
           [this, room = std::exchange(m_Room, "")](int code) { StatusChanged.Raise(code, room, 0); });
}
