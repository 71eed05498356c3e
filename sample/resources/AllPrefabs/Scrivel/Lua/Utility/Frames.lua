-- Called in every frame. The client looks for these once, when the utilities are loaded.

-- Seconds of game time, and of real time.
function Update(delta, unscaledDelta)
end

function LateUpdate()
end

function FixedUpdate(delta)
end
