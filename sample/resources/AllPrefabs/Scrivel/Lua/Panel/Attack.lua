-- An attack leads to an enemy in sight, where the client alone would say that none is near.

local NO_ENEMY = 5
local ATTACKS = 5 -- a fact that the player's actor knows of itself
local say = ShowSystemFlowTips
-- The enemy to be selected, and whether the button that led the player to him is still to be let go.
local enemy, is_led
-- Whether the button was held in the last frame, and whether the player has struck since it was pressed. The latter
-- lasts until the last stroke is over.
local was_held, has_struck
-- On the way somewhere the client forgets a short press at once. The player strikes whom he comes near within so many
-- seconds.
local PATIENCE = 5
local tapped_until
-- A short press has led the player to the enemy, and is for one stroke.
local is_for_one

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
    local is_held, attacks, strikes = me.SkillMng.IsManualClickSkill, me.WorldState:GetBool(ATTACKS), me.AttackManager.IsAttacking
    -- The stroke of a short press begins after it.
    has_struck = strikes or has_struck and (is_held and was_held or not is_held and attacks)
    was_held = is_held
    if strikes or found or not me.AutoMovePath then tapped_until = nil end
    if is_for_one and strikes and not is_held then me:UseIsCommonAttack(false) end
    is_for_one = is_for_one and not strikes and not is_held
    if found then
        me.TouchInput:OnSelectAgent({found})
        is_led, is_for_one = is_held, not is_held
    elseif tapped_until then
        enemy = Clock.Now < tapped_until and me.TargetMng:GetMainPlayerEnemy() or nil
    elseif is_held and not attacks then
        -- The client ends a held attack with its enemy, by a stun, and on a run while nobody is near.
        local is_free = me.AttributeEffect.BuffManager:IsDizzyEffect() -- true without a stun
        if is_free and me.TargetMng:GetMainPlayerEnemy() then me:UseIsCommonAttack(true) end
    end
end)

-- Letting the button go ends the attacks, and so the way to the enemy. Only a tap still leads there.
table.insert(Main.starts, function()
    Widgets.OnClick(ENUM_PANEL_MAIN, "Skills/Attack", function()
        local me = player()
        if not me then return end
        has_struck = was_held and has_struck
        if is_led and not has_struck and Ioo.SceneManager.CurrentSelectAgent then
            me:UseIsCommonAttack(true)
            is_for_one = true
        elseif me.AutoMovePath and not has_struck then
            tapped_until = Clock.Now + PATIENCE
            if not me.TargetMng:GetMainPlayerEnemy() then say(NO_ENEMY) end
        end
        is_led = false
    end)
end)
