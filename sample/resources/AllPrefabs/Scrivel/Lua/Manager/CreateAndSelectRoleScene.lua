-- The scene behind the selection of roles.
CreateAndSelectRoleScene = {}

-- The figures by the number of their profession.
local FIGURES = {"Swordsman", "Mage"}

-- Shows the figure of the profession, or none. The role's clothes, by part, take the place of the figure's own.
function CreateAndSelectRoleScene.ShowFigure(profession, worn)
    for number, name in ipairs(FIGURES) do
        local figure = LoginManager.Instance.Host.Transform:Find(name)
        -- Switched on together, the clothes move like the figure.
        figure.Host.Active = false
        for part, is_worn in pairs(worn or {Weapon = false, Body = false, Wings = false}) do
            local own = figure:Find(part)
            if own then own.Host.Active = not is_worn end
            figure:Find("Worn" .. part).Host.Active = is_worn
        end
        figure.Host.Active = number == profession
    end
end

local function look(creates)
    local cameras = LoginManager.Instance
    cameras.CreateRoleCamera.Active = creates
    cameras.SelectRoleCamera.Active = not creates
end

function CreateAndSelectRoleScene.CreateRoleStart()
    look(true)
end

function CreateAndSelectRoleScene.SelectRoleStart()
    look(false)
end

-- The cameras need nothing made or taken down.
function CreateAndSelectRoleScene.Init()
end

function CreateAndSelectRoleScene.ShutDown()
end
