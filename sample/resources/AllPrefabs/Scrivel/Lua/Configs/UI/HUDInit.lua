-- The head-up display of each kind of object. Here all get the same.
Configs = Configs or {}
Configs.UI = Configs.UI or {}
Configs.UI.HUDInit = {}

-- Monsters, summoned creatures, carts, players, NPCs, boxes, doors and drops.
local kinds = {1, 2, 3, 10, 11, 12, 41, 50}

function Configs.UI.HUDInit.Init()
    local manager = UIHUDManager.Instance
    manager:SetFilePath("AllPrefabs/HUD/")
    manager:AddHUD("Display")
    for _, kind in ipairs(kinds) do
        for bossType = 1, 3 do
            manager:SetHUDPrefabName(kind, bossType, "Display")
        end
    end
end
