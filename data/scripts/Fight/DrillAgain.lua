-- In the menu of a drill, beside "Leave": the same one from its beginning.
local DrillAgain = {}
local drills, usualLevel = { 0, 1, 2, 8, 14 }, 8         -- the program's MatchTypeEnum, as in the lobby's list

function DrillAgain:new() return setmetatable({}, { __index = self }) end
function DrillAgain:Start()
    for _, kind in ipairs(drills) do if LuaObsoleteHelper.IsInMatchByType(kind) then self.kind = kind end end
    self.gameObject:setActive(self.kind ~= nil)
end
function DrillAgain:PointerClick() LuaObsoleteHelper.StartDrill(self.kind, usualLevel) end
return DrillAgain
