-- The lobby's first window.
local MainWindow = {}
function MainWindow:onAddListeners()
    self.cs:setButtonListener(self.cs:getComponent("PushButton", 0), self.play)
end
function MainWindow:play() GameManager.enterLocalBattle() end
return MainWindow
