-- One thing is practised with a few footballers, over and over.
local DrillWindow = {}
local drills = {0, 1, 8, 14, 21}                        -- in the order of the buttons, by the program's MatchTypeEnum
local usualLevel = 8

function DrillWindow:onAddListeners()
    local function listen(place, action) self.cs:setButtonListener(self.cs:getComponent("PushButton", place), action) end
    for place, drill in ipairs(drills) do
        listen(place - 1, function() LuaObsoleteHelper.StartDrill(drill, usualLevel) end)
    end
    listen(#drills, function() self.cs:closeSelf() end)
end
return DrillWindow
