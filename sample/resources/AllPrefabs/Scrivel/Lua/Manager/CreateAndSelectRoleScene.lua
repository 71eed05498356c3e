-- What is seen behind the selection of roles.
CreateAndSelectRoleScene = {}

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
