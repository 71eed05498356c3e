-- What is seen behind the selection of roles.
CreateAndSelectRoleScene = {}

-- By the number of the profession.
local FIGURES = {"Swordsman", "Mage"}

-- Nobody when there is no such profession.
function CreateAndSelectRoleScene.ShowFigure(profession)
    for number, name in ipairs(FIGURES) do
        LoginManager.Instance.Host.Transform:Find(name).Host.Active = number == profession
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
