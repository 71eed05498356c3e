-- Makes a new role.
CreateRole = {}

local PANEL = ENUM_PANEL_CREATEROLE
-- The professions in the order of their numbers.
local PROFESSIONS = {
    {button = "Swordsman", story = "山中练剑十年，下山只为一碗面。\nStrikes at arm's length, and bears a lot."},
    {button = "Mage", story = "守着药炉长大，会和竹子说话。\nCasts from afar, at one or at many."},
}
-- Names are made of two parts: any first part goes with any last one.
local FIRST = {{"清", "Qing"}, {"云", "Yun"}, {"小", "Xiao"}, {"听", "Ting"}, {"星", "Xing"}, {"春", "Chun"},
               {"秋", "Qiu"}, {"白", "Bai"}, {"明", "Ming"}, {"安", "An"}, {"南", "Nan"}, {"远", "Yuan"}}
local LAST = {{"竹", "zhu"}, {"溪", "xi"}, {"雨", "yu"}, {"月", "yue"}, {"风", "feng"}, {"山", "shan"},
              {"雪", "xue"}, {"石", "shi"}, {"松", "song"}, {"叶", "ye"}, {"舟", "zhou"}, {"禾", "he"}}
local profession = 1

local function choose(number)
    profession = number
    for i, one in ipairs(PROFESSIONS) do
        Widgets.Find(PANEL, one.button .. "/Chosen").Active = i == number
    end
    Widgets.SetText(PANEL, "Story", PROFESSIONS[number].story)
    CreateAndSelectRoleScene.ShowFigure(number)
end

-- The client's dice falls differently in each run, that of the scripts does not.
local function draw_name()
    local first, last = FIRST[Util.Random(1, #FIRST + 1)], LAST[Util.Random(1, #LAST + 1)]
    Widgets.Propose(PANEL, "Name", first[1] .. last[1] .. " " .. first[2] .. last[2])
end

function CreateRole.Start()
    for i, one in ipairs(PROFESSIONS) do
        Widgets.OnClick(PANEL, one.button, function() choose(i) end)
    end
    Widgets.OnClick(PANEL, "Dice", draw_name)
    Widgets.OnClick(PANEL, "Create", CreateRole.Create)
    Widgets.OnClick(PANEL, "Back", CreateRole.OnBackClick)
    draw_name()
end

function CreateRole.OnEnable()
    choose(profession)
end

function CreateRole.Update()
    Widgets.TakeTyped(PANEL, "Name")
end

function CreateRole.Create()
    local name = Widgets.TakeTyped(PANEL, "Name")
    if #name > LoginProtocol.LONGEST_NAME then
        return ParameterToMessageTextBox.Show("这个名字太长了。 That name is too long.")
    end
    LoginProtocol.Create(profession, name)
end

function CreateRole.OnBackClick()
    Widgets.Close(PANEL)
    if #LoginProtocol.roles > 0 then
        Widgets.Open(ENUM_PANEL_SELECTROLE)
    else
        CreateRole.OnBackToLogin()
    end
end
CreateRole.OnCloseClick = CreateRole.OnBackClick

function CreateRole.OnBackToLogin()
    Widgets.Close(PANEL)
    Ioo.GameManager:ChangeAccount()
end
