-- Called in every frame. The client looks for these once, when the utilities are loaded.

Frames = {
    -- Functions of other scripts for each frame, in the world and at the login.
    updates = {},
}

-- Seconds of game time, and of real time.
function Update(delta, unscaledDelta)
    for _, update in ipairs(Frames.updates) do update() end
end

function LateUpdate()
end

function FixedUpdate(delta)
end
