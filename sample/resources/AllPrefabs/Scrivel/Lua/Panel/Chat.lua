-- The last lines of the chat: typed ones with their emojis, and spoken ones, which a click plays.
local PANEL = ENUM_PANEL_CHAT
Chat = Company.Window(PANEL)
ChatManager, ChatVoiceManager = {}, {}

-- The only channel, and a code of the table "face".
local CHANNEL, EMOJI = 1, "#face"
local is_muted = false

local function text_of(line)
    if line.voice == "" then return line.name .. ": " .. line.text end
    return string.format("%s: 语音 Voice %.1f s", line.name, line.length / 1000)
end

-- Where the lines begin, how much room they have, and the room around each text.
local TOP, ROOM, MARGIN, GAP = 198, 240, 14, 4

-- A line that comes while the chat is closed stands on the main screen for so many seconds, from when it can be read.
local SECONDS = 10
local news, news_until = "", 0

-- Shows as many of the last lines as there is room for.
function Chat.Show()
    news = ""
    local heights = {}
    for i, line in ipairs(ChatProtocol.lines) do
        local is_playing = CVoiceManager.Instance.playingFileId == line.voice
        local state = line.voice == "" and "" or is_playing and ", 播放中 playing" or ", 点击播放 click to play"
        local text = Widgets.Find(PANEL, "Line" .. i .. "/Text")
        LuaHelper.GetComponent(text, "EmojiComponent").text = text_of(line) .. state
        heights[i] = LuaHelper.GetComponent(text, "Label").Height + MARGIN
    end
    local first, room = #heights + 1, ROOM
    while first > 1 and heights[first - 1] + GAP <= room do
        first = first - 1
        room = room - heights[first] - GAP
    end
    local top = TOP
    for i = 1, ChatProtocol.KEPT_LINES do
        local line = Widgets.Find(PANEL, "Line" .. i)
        line.Active = i >= first and i <= #heights
        if line.Active then
            LuaHelper.GetComponent(line, "Sprite").Height = heights[i]
            line.Transform.LocalPosition = Vector3.New(0, top - heights[i] / 2, 0)
            top = top - heights[i] - GAP
        end
    end
end

function Chat.Take(line)
    if Ioo.PanelManager:IsOpenPanel(PANEL) == 1 then return Chat.Show() end
    news, news_until = text_of(line):gsub(EMOJI, ":)"), nil
end

table.insert(Main.updates, function()
    if not news_until and Ioo.PanelManager:IsOpenPanel(ENUM_PANEL_LOADING) ~= 1 then news_until = Clock.Now + SECONDS end
    Widgets.Tell(ENUM_PANEL_MAIN, "Said", news_until and Clock.Now < news_until and news or "")
end)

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
    if #input.Text > ChatProtocol.LONGEST_TEXT then return ParameterToMessageTextBox.Show("太长了。 That is too long.") end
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
