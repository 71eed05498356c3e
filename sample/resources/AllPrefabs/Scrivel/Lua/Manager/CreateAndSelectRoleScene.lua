-- What is seen behind the selection of roles.
CreateAndSelectRoleScene = {}

-- By the number of the profession.
local FIGURES = {"Swordsman", "Mage"}

-- Nobody when there is no such profession. What the role wears, by part, takes the place of the figure's own.
function CreateAndSelectRoleScene.ShowFigure(profession, worn)
    for number, name in ipairs(FIGURES) do
        local figure = LoginManager.Instance.Host.Transform:Find(name)
        figure.Host.Active = number == profession
        for part, is_worn in pairs(worn or {Weapon = false, Body = false, Wings = false}) do
            local own = figure:Find(part)
            if own then own.Host.Active = not is_worn end
            figure:Find("Worn" .. part).Host.Active = is_worn
        end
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
