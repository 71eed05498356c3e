-- The last lines of the chat: typed ones with their emojis, and spoken ones, which a click plays.
local PANEL = ENUM_PANEL_CHAT
Chat = Company.Window(PANEL)
ChatManager, ChatVoiceManager = {}, {}

-- The only channel, and a code of the table "face".
local CHANNEL, EMOJI = 1, "#face"
local is_muted = false

local function text_of(line)
    if line.voice == "" then return line.name .. ": " .. line.text end
    local state = CVoiceManager.Instance.playingFileId == line.voice and "播放中 playing" or "点击播放 click to play"
    return string.format("%s: 语音 Voice %.1f s, %s", line.name, line.length / 1000, state)
end

function Chat.Show()
    for i = 1, ChatProtocol.KEPT_LINES do
        local line = ChatProtocol.lines[i]
        LuaHelper.GetComponent(Widgets.Find(PANEL, "Line" .. i .. "/Text"), "EmojiComponent").text = line and text_of(line) or ""
    end
end

function Chat.Prepare()
    local voice = CVoiceManager.Instance
    if not voice.engineInited then voice:InitEngine() end
    voice:SetUploadRecordCompleteCallback(function(record)
        if voice.engineInited then ChatProtocol.Say("", record.fileId, record.fileLength) end
    end)
    voice:SetRecordedFileStartPlayCallback(Chat.Refresh)
    voice:SetRecordedFilePlayEndCallback(Chat.Refresh)
    LuaHelper.GetComponent(Widgets.Find(PANEL, "Recorder"), "UIRecordOperate"):RegisterButton(Widgets.Find(PANEL, "Talk"), CHANNEL)
end

function Chat.clicks.Emoji()
    local input = Widgets.Input(PANEL, "Input")
    input.Text = input.Text .. EMOJI
end

function Chat.clicks.Send()
    local input = Widgets.Input(PANEL, "Input")
    if #input.Text > ChatProtocol.LONGEST_TEXT then return ShowSystemFlowTips("太长了 That is too long") end
    if input.Text ~= "" then ChatProtocol.Say(input.Text) end
    input.Text = ""
end

for i = 1, ChatProtocol.KEPT_LINES do
    Chat.clicks["Line" .. i] = function()
        local line = ChatProtocol.lines[i]
        if line and line.voice ~= "" then CVoiceManager.Instance:PlayVoiceByFileId(line.voice) end
    end
end

-- The button asks this just before it silences the game; bringing the sound back is up to the scripts.
function ChatManager.CanChat()
    is_muted = true
    return true
end

function Chat.OnDisable()
    if is_muted then Ioo.MusicManager:Restore() end
    is_muted = false
end

function Chat.Update()
    if not UIRecordOperate.pressed then Chat.OnDisable() end
end

function ChatVoiceManager.VoiceUploadingTips()
    ShowSystemFlowTips("上一条还在发送 The last one is still on its way")
end
