-- An attack leads to an enemy in sight, where the client alone would say that none is near.

local NO_ENEMY = 5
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
    if enemy and player() then
        player().TouchInput:OnSelectAgent({enemy})
        is_led = true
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
