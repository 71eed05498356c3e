-- Vectors, colours and their like. The client makes them with New and reads them with Get; it knows them by their class.

local function define(name, ...)
    local fields, count = {...}, select("#", ...)
    local type = {class = name}
    type.__index = type
    _G[name] = type

    -- Numbers that are left out are 0.
    function type.New(...)
        local value = setmetatable({}, type)
        for i = 1, count do
            value[fields[i]] = (select(i, ...)) or 0
        end
        return value
    end

    function type:Get()
        local values = {}
        for i = 1, count do
            values[i] = self[fields[i]]
        end
        return unpack(values, 1, count)
    end

    function type.__eq(a, b)
        for i = 1, count do
            if a[fields[i]] ~= b[fields[i]] then return false end
        end
        return true
    end

    function type:__tostring()
        local texts = {}
        for i = 1, count do
            texts[i] = tostring(self[fields[i]])
        end
        return name .. "(" .. table.concat(texts, ", ") .. ")"
    end
    return type, fields
end

local function define_vector(name, ...)
    local type, fields = define(name, ...)

    -- Part by part; a number stands for all parts.
    local function combine(change)
        return function(a, b)
            local result = type.New()
            for _, field in ipairs(fields) do
                result[field] = change(tonumber(a) or a[field], tonumber(b) or b[field])
            end
            return result
        end
    end
    type.__add = combine(function(a, b) return a + b end)
    type.__sub = combine(function(a, b) return a - b end)
    type.__mul = combine(function(a, b) return a * b end)
    type.__div = combine(function(a, b) return a / b end)

    function type.__unm(vector)
        return vector * -1
    end
end

define_vector("Vector2", "x", "y")
define_vector("Vector3", "x", "y", "z")
define_vector("Vector4", "x", "y", "z", "w")
define("Quaternion", "x", "y", "z", "w")
define("Color", "r", "g", "b", "a")
define("Ray", "origin", "direction")
define("Bounds", "center", "size")
define("Raycast", "collider", "distance", "point")
define("Touch", "fingerId", "position", "phase")

-- A colour that doesn't say how clear it is can be seen.
local new_color = Color.New
function Color.New(r, g, b, a)
    return new_color(r, g, b, a or 1)
end
