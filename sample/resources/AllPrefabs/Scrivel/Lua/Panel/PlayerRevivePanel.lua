-- Lets a dead player get up again.
PlayerRevivePanel = {}
SceneProtocol = {}

local PANEL, REVIVE = ENUM_PANEL_PLAYERREVIVEPANEL, 11054

function PlayerRevivePanel.Start()
    Widgets.OnClick(PANEL, "Revive", function() network.Send(REVIVE) end)
end

function PlayerRevivePanel.OpenForTheDead()
    if Ioo.SceneManager.UserInfo.RoleAttribute.Health <= 0 then Widgets.Open(PANEL) end
end

-- One may come into a scene dead.
table.insert(Main.starts, PlayerRevivePanel.OpenForTheDead)

-- The server has revived the player.
function SceneProtocol.UpdatePlayerReviveData()
    Widgets.Close(PANEL)
end
