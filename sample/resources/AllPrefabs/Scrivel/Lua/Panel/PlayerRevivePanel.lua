-- Lets a dead player get up again.
PlayerRevivePanel = {}
SceneProtocol = {}

local PANEL, REVIVE = ENUM_PANEL_PLAYERREVIVEPANEL, 11054

function PlayerRevivePanel.Start()
    Widgets.OnClick(PANEL, "Revive", function() network.Send(REVIVE) end)
end

-- No call tells of a player who comes into a scene dead, perhaps after the main screen.
table.insert(Main.updates, function()
    local user = Ioo.SceneManager.UserInfo
    local is_dead = user:GetCurPlayer() ~= nil and user.RoleAttribute.Health <= 0
    if is_dead and Ioo.PanelManager:IsOpenPanel(PANEL) ~= 1 then Widgets.Open(PANEL) end
end)

-- The server has revived the player.
function SceneProtocol.UpdatePlayerReviveData()
    Widgets.Close(PANEL)
end
