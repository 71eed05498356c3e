-- Makes a new role.
CreateRole = {}

local PANEL = ENUM_PANEL_CREATEROLE
local stories = {"山中练剑十年，下山只为一碗面。", "守着药炉长大，会和竹子说话。"}
local first_names, last_names = {"陆", "沈", "云", "顾"}, {"小满", "清秋", "知夏", "听雨", "望舒"}
local profession = 1

local function choose(number)
    profession = number
    Widgets.SetText(PANEL, "Story", stories[number])
end

local function draw_name()
    Widgets.Input(PANEL, "Name").Text = first_names[math.random(#first_names)] .. last_names[math.random(#last_names)]
end

function CreateRole.Start()
    Widgets.OnClick(PANEL, "Swordsman", function() choose(1) end)
    Widgets.OnClick(PANEL, "Mage", function() choose(2) end)
    Widgets.OnClick(PANEL, "Dice", draw_name)
    Widgets.OnClick(PANEL, "Create", CreateRole.Create)
    Widgets.OnClick(PANEL, "Back", CreateRole.OnBackClick)
    choose(1)
    draw_name()
end

function CreateRole.Create()
    local name = Widgets.Input(PANEL, "Name").Text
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

function CreateRole.OnBackToLogin()
    Widgets.Close(PANEL)
    Ioo.GameManager:ChangeAccount()
end
