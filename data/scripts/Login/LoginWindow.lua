-- Where the game begins. Without a server there is nothing to log in to: whoever starts, plays on this device.
local LoginWindow = {}
function LoginWindow:onAddListeners()
    self.cs:setButtonListener(self.cs:getComponent("PushButton", 0), function() self:enter() end)
    SdkManager.logger:sendUILoginReachLog()
end
function LoginWindow:enter()
    self.cs:closeSelf()
    GameManager.changeState("Main")
end
return LoginWindow
