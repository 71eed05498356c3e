#include "ui/widgets/voice/ui_record_operate.h"

#include "audio/music_manage.h"
#include "audio/voice_manager.h"
#include "core/ioo.h"
#include "engine/base/format.h"
#include "engine/base/integers.h"
#include "engine/input/screen.h"
#include "engine/members/type_of.h"
#include "engine/widgets/event_listener.h"
#include "engine/widgets/label.h"
#include "engine/widgets/touch_events.h"
#include "scripting/lua_script_mgr.h"
#include "tables/find.h"
#include "tables/records/txt_info.h"

namespace {

// Times in seconds, and a distance in pixels of the display.
constexpr float MIN_RECORD_TIME = 0.1f, DELAY_TIME = 0.6f, SHORT_HINT_TIME = 1, MIN_DIST_DRAGCANCEL = 100;
constexpr int REMAIN_SECOND_HINT = 10;
constexpr int RemainingSecondsText = 1220;

float RecordClock() {
    return engine::App::Get().Clock.FrameTime();
}

float PointerHeight() {
    return engine::Single<engine::TouchEvents>().LastPosition().y * engine::Single<engine::Screen>().PixelSize();
}

bool MayTalkIn(int channelId) {
    engine::LuaResults answer = CallLua("ChatManager.CanChat", {channelId});
    return !answer || answer->empty() || answer->front().ToBool();
}

}  // namespace

void UIRecordOperate::RegisterButton(Object button, int channelId) {
    if (!button) return;
    m_ButtonDict[button] = channelId;
    UnRegisterButton(button);
    engine::EventListener::Of(button)->Press += {this, &UIRecordOperate::OnButtonPress};
}

void UIRecordOperate::UnRegisterButton(Object button) {
    if (auto listener = button ? button->Get<engine::EventListener>() : nullptr)
        listener->Press -= {this, &UIRecordOperate::OnButtonPress};
}

void UIRecordOperate::OnDisable() {
    // The overlay is hidden with its panel, as at a change of the scene: nobody else would ever switch the microphone
    // off.
    DropRecording();
    if (current != this) return;
    current = nullptr;
    pressed = false;
}

void UIRecordOperate::OnDestroy() {
    for (const auto& [button, channel] : m_ButtonDict) UnRegisterButton(button);
}

void UIRecordOperate::OnButtonPress(Object go, bool isPressed) {
    if (!std::exchange(inited, true)) {
        remainSecondsTxt = Text(RemainingSecondsText);
        UpdatePanelState(State::None);
    }
    if (!m_ButtonDict.contains(go) || !CVoiceManager::Instance()) return;
    if (IsHeld() && (isPressed || go != m_HeldButton)) return;
    current = this;
    pressed = isPressed;
    if (isPressed)
        Press(go);
    else
        Release();
}

// A button that has gone, or is hidden, will never tell of its release.
bool UIRecordOperate::IsHeld() const {
    return (m_RecordStarted || m_DelayStartTime > 0) && m_HeldButton && m_HeldButton->ActiveInTree();
}

void UIRecordOperate::Press(Object button) {
    auto voice = CVoiceManager::Instance();
    // A recording that the last press has left running is of no use to anybody.
    DropRecording();
    m_HeldButton = button;
    m_CurrentChannelId = m_ButtonDict[button];
    bool isBusy = voice->uploading() || voice->speeching();
    if (!isBusy) voice->recordingData->channelId = m_CurrentChannelId;
    if (!MayTalkIn(m_CurrentChannelId)) return;
    if (isBusy) return RefuseAsBusy();

    if (auto music = Ioo::MusicManager()) music->Pause();
    Host().SetActive(true);
    UpdatePanelState(State::None);
    m_DelayStartTime = DELAY_TIME;
}

// The only record belongs to the message under way, which must keep its channel.
void UIRecordOperate::RefuseAsBusy() {
    auto record = CVoiceManager::Instance()->recordingData;
    int channelUnderWay = record->channelId;
    Report(RECORD_BUSY);
    record->channelId = channelUnderWay;
    CallLua("ChatVoiceManager.VoiceUploadingTips");
}

void UIRecordOperate::Release() {
    m_DelayStartTime = -1;
    if (!std::exchange(m_RecordStarted, false)) return;
    if (m_State == State::Cancel || engine::Single<engine::TouchEvents>().IsCancelled()) return CancelRecording();
    if (RecordClock() - m_RecordStartTime >= MIN_RECORD_TIME) return FinishRecording();
    m_ShortTime = RecordClock();
    UpdatePanelState(State::Short);
}

void UIRecordOperate::Update() {
    if (m_DelayStartTime > 0) {
        CVoiceManager::Instance()->GetMicLevel();
        m_DelayStartTime -= engine::App::Get().Clock.UnscaledDelta();
        if (m_DelayStartTime <= 0) StartRecording();
    }
    if (m_RecordStarted) FollowRecording();
    if (m_State == State::Short && RecordClock() - m_ShortTime > SHORT_HINT_TIME) CancelRecording();
}

void UIRecordOperate::StartRecording() {
    if (CVoiceManager::Instance()->StartRecording() != 0) return;
    m_RecordStarted = true;
    m_StartTouchY = PointerHeight();
    m_RecordStartTime = RecordClock();
    UpdatePanelState(State::Record);
    Report(RECORD_START);
}

void UIRecordOperate::FollowRecording() {
    float elapsed = RecordClock() - m_RecordStartTime;
    float millisecondsLeft = float(CVoiceManager::Instance()->config->maxMessageLength) - elapsed * 1000;
    int secondsLeft = engine::ToInt32(std::floor(millisecondsLeft / 1000));
    if (PointerHeight() - m_StartTouchY > MIN_DIST_DRAGCANCEL)
        UpdatePanelState(State::Cancel);
    else
        UpdatePanelState(secondsLeft < REMAIN_SECOND_HINT ? State::Record_WillEnd : State::Record);

    if (m_State != State::Cancel) ShowLevel(elapsed);
    if (millisecondsLeft <= 0) return FinishRecording();
    if (auto countdown = m_State == State::Record_WillEnd ? Host().Find("RecordBox/WillEndLabel") : nullptr)
        countdown->Get<engine::Label>()->SetText(engine::Format(remainSecondsTxt, secondsLeft));
}

void UIRecordOperate::ShowLevel(float elapsed) {
    constexpr int Bars = 6;
    // How many bars show in each tenth of a second.
    constexpr int AniOrders[] = {1, 2, 3, 4, 5, 6, 3, 4, 5, 6};
    for (int bar = 1; bar <= Bars; ++bar)
        ShowPart("RecordBox/Sprite" + std::to_string(bar), bar <= AniOrders[m_AniIndex]);
    m_AniIndex = std::max(0, engine::ToInt32(elapsed * 10) % 10);
}

void UIRecordOperate::FinishRecording() {
    m_RecordStarted = false;
    Hide();
    if (CVoiceManager::Instance()->StopRecording() == 0) Report(RECORD_END);
}

void UIRecordOperate::CancelRecording() {
    CVoiceManager::Instance()->CancelRecording();
    Hide();
}

// Drops a recording that runs, is about to start, or was too short. The overlay stays.
void UIRecordOperate::DropRecording() {
    m_DelayStartTime = -1;
    if (!std::exchange(m_RecordStarted, false) && m_State != State::Short) return;
    if (auto voice = CVoiceManager::Instance()) voice->CancelRecording();
    UpdatePanelState(State::None);
}

void UIRecordOperate::Report(int state) {
    auto record = CVoiceManager::Instance()->recordingData;
    record->channelId = m_CurrentChannelId;
    record->state = state;
    callback(this, record);
}

void UIRecordOperate::Hide() {
    UpdatePanelState(State::Count);
    Host().SetActive(false);
}

void UIRecordOperate::UpdatePanelState(State state) {
    if (std::exchange(m_State, state) == state) return;
    ShowPart("Bg", state != State::None);
    ShowPart("RecordBox", state == State::Record || state == State::Record_WillEnd);
    ShowPart("RecordBox/Label", state == State::Record);
    ShowPart("RecordBox/WillEndLabel", state == State::Record_WillEnd);
    ShowPart("CancelBox", state == State::Cancel);
    ShowPart("ShortBox", state == State::Short);
}

void UIRecordOperate::ShowPart(const std::string& path, bool shown) const {
    if (auto part = Host().Find(path)) part->SetActive(shown);
}
