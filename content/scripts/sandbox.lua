-- Runs first in the sandbox of every mod.

local globals, pcall, select, setmetatable, rawget = _G, pcall, select, setmetatable, rawget

function class(name)
    local made = {}
    made.__index = made
    function made.new(class) return setmetatable({}, class) end
    return setmetatable(made, { __call = function(class) return class.new(class) end })
end

-- The class of this name: a new one, or the one that is already there.
local class = class
function behaviour(name)
    local known = rawget(globals, name)
    if known == nil then
        known = class(name)
        globals[name] = known
    end
    return known
end

-- Lua's own would run the handler where the error is raised, out of reach of all limits.
local function handle(handler, done, ...)
    if done then return true, ... end
    return false, select(2, pcall(handler, ...))
end
function xpcall(work, handler, ...) return handle(handler, pcall(work, ...)) end
