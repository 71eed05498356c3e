-- The frame of a film, with its lines. A click skips a line, the button and the back key the whole film.
local PANEL, FULL_FILM = 144, 1
MoviePlotPanel = {}
DungeonProtocol = DungeonProtocol or {}
function DungeonProtocol.OnPlotEnd() end

local function show_line(text)
    if Ioo.PanelManager:GetPanel(PANEL) then Widgets.SetText(PANEL, "Line", text) end
end

local started = 0

function MoviePlotPanel.OnCloseClick()
    LuaEventDispatcher.TriggerEvent(MoviePlotEvent.End)
end

function MoviePlotPanel.Start()
    started = 0
    Widgets.OnClick(PANEL, "Cover", function() LuaEventDispatcher.TriggerEvent(MoviePlotEvent.Skip) end)
    Widgets.OnClick(PANEL, "Skip", MoviePlotPanel.OnCloseClick)
end

-- An open panel is not told of a film that overtakes the one that it shows.
function MoviePlotPanel.Update()
    local film = Ioo.SceneManager.UserInfo.MoviePlotID
    if film == started or film == 0 then return end
    started = film
    show_line("")
    LuaEventDispatcher.TriggerEvent(MoviePlotEvent.Start)
end

local function show_world(is_shown)
    Ioo.SceneManager.CreateBrObjectManager.ObjectParent:SetActive(is_shown)
    CCommonTool.OnSetMainCameraShow(is_shown)
end

-- The world stays in sight while the film is still being loaded: without it the screen would be black.
local is_full
function MoviePlotPanel.SetPlotType(kind)
    is_full = kind == FULL_FILM
    show_world(true)
end

-- The first line comes with the first picture. The film's actors have the scene to themselves, until the client brings
-- the others back.
function MoviePlotPanel.ShowPlotDialog(line)
    if is_full then show_world(false) end
    show_line(CCommonTool.GetTxtData(line.TextId).m_str)
end

function MoviePlotPanel.HidePlotDialog()
    show_line("")
end

-- Closes the panel for good: the next film begins with the panel's start again.
function MoviePlotPanel.ClosetPanel()
    Widgets.Close(PANEL)
    Ioo.PanelManager:DestroyPanel(PANEL)
end
