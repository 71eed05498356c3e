-- Lists the player's roles.
SelectRole = {}

local PANEL, MOST = ENUM_PANEL_SELECTROLE, 4
local professions = {"剑客", "术士"}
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
    for i = 1, MOST do
        local role, button = LoginProtocol.roles[i], "Role" .. i
        Widgets.Find(PANEL, button).Active = role ~= nil
        if role then
            local mark = i == chosen and "▶ " or ""
            Widgets.SetText(PANEL, button, mark .. role.name .. "  " .. professions[role.profession] .. "  " .. role.level .. "级")
        end
    end
end

function SelectRole.Enter()
    LoginProtocol.Enter((LoginProtocol.roles[chosen] or LoginProtocol.roles[1]).id)
end

function SelectRole.OnBackClick()
    Widgets.Close(PANEL)
    Ioo.GameManager:ChangeAccount()
end
