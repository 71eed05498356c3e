-- Names the player's buffs on the main screen. Those of others show only as their effects.
BuffListPanel = {}

local ENDLESS = -1

function BuffListPanel.SetPlayerBuffData(buffs)
    if Ioo.PanelManager:IsOpenPanel(ENUM_PANEL_MAIN) == 0 then return end
    local names, now = {}, Ioo.TimerManager:GetCurrentSeconds()
    for i = 0, buffs.Count - 1 do
        local row = Ioo.SceneManager.UIBuffManager:GetBuffInfo(buffs[i].BuffId)
        -- Nobody tells of an end that comes while a scene loads.
        local lasts = buffs[i].Time == ENDLESS or buffs[i].Time > now
        if row and lasts then table.insert(names, CCommonTool.GetTxtData(row.BuffTitle).m_str) end
    end
    Widgets.Tell(ENUM_PANEL_MAIN, "Player/Buffs", table.concat(names, "  "))
end

function BuffListPanel.SetOtherPlayerBuffData()
end

-- The king of the cave is about to strike all around.
local WRATH = 4
function BuffListPanel.SetBossBuffData(buffs)
    for i = 0, buffs.Count - 1 do
        if buffs[i].BuffId == WRATH then ShowSystemFlowTips("快离开红圈！ Leave the red ring: W A S D!") end
    end
end
