#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "audio/voice_msg_data.h"
#include "engine/objects/scene_object.h"

// Hold to talk: a chat button that is held records a voice message, and its release sends the message, unless the
// finger has slid upwards. The component's own object is the overlay that shows what happens.
class UIRecordOperate final : public engine::Component {
    using Object = const engine::Ref<engine::SceneObject>&;

 public:
    // The states of the record that the callback gets.
    static constexpr int RECORD_NO_RIGHT = -2, RECORD_BUSY = -1, RECORD_START = 1, RECORD_END = 2;
    // Whether the last touch of a chat button was a press, and the component that heard it.
    static inline bool pressed = false;
    static inline engine::Ref<UIRecordOperate> current;

    using RecordCallback = engine::Callback<const engine::Ref<UIRecordOperate>&, const std::shared_ptr<CVoiceMsgData>&>;
    RecordCallback callback;
    void SetCallback(const RecordCallback& luaFunc) { callback = luaFunc; }

    void RegisterButton(Object button, int channelId);
    void UnRegisterButton(Object button);

    void Update() override;
    void OnDisable() override;
    void OnDestroy() override;

 private:
    // Count stands for the hidden overlay.
    enum class State { None, Record, Record_WillEnd, Cancel, Short, Count };

    void OnButtonPress(Object go, bool isPressed);
    bool IsHeld() const;
    void Press(Object button);
    void RefuseAsBusy();
    void Release();
    void StartRecording();
    void FollowRecording();
    void ShowLevel(float elapsed);
    void FinishRecording();
    void CancelRecording();
    void DropRecording();
    void Report(int state);
    void Hide();
    void UpdatePanelState(State state);
    void ShowPart(const std::string& path, bool shown) const;

    // The chat buttons with their channels.
    std::unordered_map<engine::Ref<engine::SceneObject>, int> m_ButtonDict;
    // The button of the recording, and its channel.
    engine::Ref<engine::SceneObject> m_HeldButton;
    int m_CurrentChannelId = -1;

    bool inited = false;
    std::string remainSecondsTxt;
    State m_State = State::Count;
    int m_AniIndex = 0;
    bool m_RecordStarted = false;
    // The seconds left until the recording begins; -1 when none is due.
    float m_DelayStartTime = -1;
    float m_RecordStartTime = 0, m_ShortTime = 0;
    float m_StartTouchY = 0;
};
