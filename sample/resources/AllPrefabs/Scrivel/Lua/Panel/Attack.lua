-- An attack leads to an enemy in sight, where the client alone would say that none is near.

local NO_ENEMY = 5
local ATTACKS = 5 -- a fact that the player's actor knows of itself
local say = ShowSystemFlowTips
-- The enemy to be selected, and whether the button that led the player to him is still to be let go.
local enemy, is_led

local function player()
    return Ioo.SceneManager.UserInfo:GetCurPlayer()
end

function ShowSystemFlowTips(what)
    enemy = what == NO_ENEMY and player() and player().TargetMng:GetMainPlayerEnemy() or nil
    if not enemy then say(what) end
end

-- The enemy is selected in the next frame, since the client is about to give up the fight now.
table.insert(Main.updates, function()
    local me = player()
    if enemy and me then
        me.TouchInput:OnSelectAgent({enemy})
        is_led = true
    elseif me and me.SkillMng.IsManualClickSkill and not me.WorldState:GetBool(ATTACKS) then
        -- The client ends a held attack with its enemy, and on a run while nobody is near.
        if me.TargetMng:GetMainPlayerEnemy() then me:UseIsCommonAttack(true) end
    end
    enemy = nil
end)

-- Letting the button go ends the attacks, and so the way to the enemy.
table.insert(Main.starts, function()
    Widgets.OnClick(ENUM_PANEL_MAIN, "Skills/Attack", function()
        if is_led and Ioo.SceneManager.CurrentSelectAgent then player():UseIsCommonAttack(true) end
        is_led = false
    end)
end)
