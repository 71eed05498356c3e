-- Lists the player's roles.
SelectRole = {}

local PANEL, MOST = ENUM_PANEL_SELECTROLE, 4
local PROFESSIONS = {"剑客 Sword", "术士 Mage"}
local chosen = 1

function SelectRole.Start()
    for i = 1, MOST do
        Widgets.OnClick(PANEL, "Role" .. i, function()
            chosen = i
            SelectRole.OnEnable()
        end)
    end
    Widgets.OnClick(PANEL, "Create", function()
        Widgets.Close(PANEL)
        Widgets.Open(ENUM_PANEL_CREATEROLE)
    end)
    Widgets.OnClick(PANEL, "Enter", SelectRole.Enter)
    Widgets.OnClick(PANEL, "Back", SelectRole.OnBackClick)
end

function SelectRole.OnEnable()
    if not LoginProtocol.roles[chosen] then chosen = 1 end
    for i = 1, MOST do
        local role, button = LoginProtocol.roles[i], "Role" .. i
        Widgets.Find(PANEL, button).Active = role ~= nil
        if role then
            Widgets.SetText(PANEL, button, ("%s  %s  %d级 Level %d"):format(role.name, PROFESSIONS[role.profession], role.level, role.level))
            Widgets.Find(PANEL, button .. "/Chosen").Active = i == chosen
        end
    end
    CreateAndSelectRoleScene.ShowFigure(LoginProtocol.roles[chosen].profession, LoginProtocol.roles[chosen].worn)
end

function SelectRole.Enter()
    LoginProtocol.Enter(LoginProtocol.roles[chosen].id)
end

function SelectRole.OnBackClick()
    Widgets.Close(PANEL)
    Ioo.GameManager:ChangeAccount()
end
SelectRole.OnCloseClick = SelectRole.OnBackClick
