-- On the training ground: what is practised next. Play rests while the user chooses.
local Fight_practice_pause = {}
local drills, alone = 6, 6                               -- in the order of the program's PracticeType, from 1
local present, other = { r = 0.16, g = 0.45, b = 0.78, a = 1 }, { r = 0.13, g = 0.21, b = 0.31, a = 1 }

function Fight_practice_pause:onAddListeners()
    for drill = 1, drills do
        self.cs:setButtonListener(self.cs:getComponent("PushButton", drill - 1), function()
            self.drill = drill
            LuaObsoleteHelper.SetPracticeType(drill)
            self.cs:closeSelf()
        end)
    end
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "goOn"), function() self.cs:closeSelf() end)
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "leave"), function()
        self.cs:closeSelf()
        self.drill = nil
        GameManager.changeState("Main")
    end)
end
function Fight_practice_pause:onOpen()
    LuaObsoleteHelper.SetBattleEnabled(true)
    self.cs:getGameObject2("gestures"):setActive(self.drill == alone)          -- there is time to try them
    for drill = 1, drills do
        self.cs:getComponent("Picture", drill - 1).colour = drill == (self.drill or 1) and present or other
    end
end
function Fight_practice_pause:onClose() LuaObsoleteHelper.SetBattleEnabled(false) end

-- With which one the training begins: 0 asks the user.
function Fight_practice_pause:quickStartPracticeType() return 0 end
return Fight_practice_pause
