-- Called in every frame. The client looks for these once, when the utilities are loaded.

Frames = {
    -- Functions of other scripts for each frame, in the world and at the login. They get its seconds of real time.
    updates = {},
}

-- Seconds of game time, and of real time.
function Update(delta, unscaledDelta)
    for _, update in ipairs(Frames.updates) do update(unscaledDelta) end
end

function LateUpdate()
end

function FixedUpdate(delta)
end
