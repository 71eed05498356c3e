-- An attack leads to an enemy in sight, where the client alone would say that none is near.

local NO_ENEMY = 5
local ATTACKS = 5 -- a fact that the player's actor knows of itself
local say = ShowSystemFlowTips
-- The enemy to be selected, and whether the button that led the player to him is still to be let go.
local enemy, is_led
-- Whether the button was held in the last frame, and whether the player has struck since it was pressed. The latter
-- lasts until the last stroke is over.
local was_held, has_struck

local function player()
    return Ioo.SceneManager.UserInfo:GetCurPlayer()
end

function ShowSystemFlowTips(what)
    local me = what == NO_ENEMY and player()
    -- Who lets the button go as his enemy falls has had enough.
    if me and has_struck and not me.SkillMng.IsManualClickSkill then return end
    enemy = me and me.TargetMng:GetMainPlayerEnemy() or nil
    if not enemy then say(what) end
end

-- The enemy is selected in the next frame, since the client is about to give up the fight now.
table.insert(Main.updates, function()
    local me, found = player(), enemy
    enemy = nil
    if not me then return end
    local is_held, attacks = me.SkillMng.IsManualClickSkill, me.WorldState:GetBool(ATTACKS)
    if is_held then
        has_struck = was_held and has_struck or me.AttackManager.IsAttacking
    else
        has_struck = has_struck and attacks
    end
    was_held = is_held
    if found then
        me.TouchInput:OnSelectAgent({found})
        is_led = true
    elseif is_held and not attacks then
        -- The client ends a held attack with its enemy, by a stun, and on a run while nobody is near.
        local is_free = me.AttributeEffect.BuffManager:IsDizzyEffect() -- true without a stun
        if is_free and me.TargetMng:GetMainPlayerEnemy() then me:UseIsCommonAttack(true) end
    end
end)

-- Letting the button go ends the attacks, and so the way to the enemy. Only a tap still leads there.
table.insert(Main.starts, function()
    Widgets.OnClick(ENUM_PANEL_MAIN, "Skills/Attack", function()
        has_struck = was_held and has_struck
        if is_led and not has_struck and Ioo.SceneManager.CurrentSelectAgent then player():UseIsCommonAttack(true) end
        is_led = false
    end)
end)
