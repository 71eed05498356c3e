-- A short press of the attack button is a click on the enemy whom the player fights, or else on one in sight. A button that
-- is held strikes until it is let go. The client alone would strike once, and only whom it finds near.

local NO_ENEMY = 5
local STANDS, ATTACKS = 4, 5 -- facts that the player's actor knows of itself
local ENEMY_CHOSEN = 2 -- a state of his attacks
local SHORT = 0.4 -- seconds of a short press
local STROKE = 0.7 -- seconds for which a stroke holds the player, whatever he steers
local say = ShowSystemFlowTips
local is_down, pressed_at

-- The player, while he can fight.
local function fighter()
    local me = Ioo.SceneManager.UserInfo:GetCurPlayer()
    return me and me.IsAlive and me.AttributeEffect.BuffManager:IsDizzyEffect() and me -- true without a stun
end

local function in_sight(me)
    return me.TargetMng:GetMainPlayerEnemy()
end

local function click(me, enemy)
    if not enemy then return say(NO_ENEMY) end
    -- A click on whom is selected already does nothing.
    Ioo.SceneManager:OnSetCancelManualSelectTarget(true)
    me.TouchInput:OnSelectAgent({enemy})
end

-- Steering ends every fight. Whoever runs up to an enemy steers until he sees himself strike.
local function is_steering()
    local way = LuaHelper.GetComponent(Widgets.Find(ENUM_PANEL_MAIN, "Joystick"), "CUIJoystick"):GetMovementDir()
    return way.x ~= 0 or way.z ~= 0
end

-- The client ends a held attack with its enemy, by a stun, and while nobody is near.
local function strike_on(me)
    if me.WorldState:GetBool(ATTACKS) or not in_sight(me) then return end
    -- On the way somewhere he strikes whom he comes near.
    if me.WorldState:GetBool(STANDS) then click(me, in_sight(me)) else me:UseIsCommonAttack(true) end
end

function ShowSystemFlowTips(what)
    local me = what == NO_ENEMY and fighter()
    -- The button leads the player to an enemy in sight.
    if not (me and me.SkillMng.IsManualClickSkill and in_sight(me)) then say(what) end
end

table.insert(Main.updates, function()
    local me = fighter()
    if not me then return end
    local was_down = is_down
    is_down = me.SkillMng.IsManualClickSkill
    if is_down then
        if not was_down then
            pressed_at = Clock.Now
            -- The client would give up the enemy for the press as soon as the stroke is over.
            Ioo.SceneManager.UserInfo.AutoAttackManager:ClearUseSkill()
        end
        strike_on(me)
    elseif pressed_at then
        local is_over = Clock.Now - pressed_at >= (was_down and SHORT or STROKE)
        if not is_over and is_steering() and in_sight(me) then return end
        local is_chosen = me.AttackManager:GetCurrentAttackState(ENEMY_CHOSEN)
        pressed_at = nil
        if is_over then
            Ioo.SceneManager:OnSetCancelManualSelectTarget(true)
        else
            click(me, is_chosen and Ioo.SceneManager.CurrentSelectAgent or in_sight(me))
        end
    end
end)
