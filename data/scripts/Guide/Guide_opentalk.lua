-- Tells the user something, and goes on when he has read it.
local Guide_opentalk = {}
local talks = {
    run = "Push the stick and run over both lines.\nThe match waits for you in between.",
    pass = "Point the stick at a team-mate\nand press Pass. Do it twice in a row.",
    shoot = "Hold Shoot: the longer, the harder.\nLet go before the bar is full.",
    end_of_tutorial = "You can run, pass and score.\nThat is all it takes to win a match.",
}

function Guide_opentalk:open(talk, goOn)
    self.text, self.goOn = require("MultiLanguage"):translate(talks[talk] or talk), goOn
    LuaUIHelper.open("Guide/Guide_opentalk")
end
function Guide_opentalk:onAddListeners()
    self.cs:getComponent("Label", 0).text = self.text or ""
    self.cs:setButtonListener(self.cs:getComponent("PushButton", 1), function() self.cs:closeSelf() end)
end
function Guide_opentalk:onClose()
    local goOn = self.goOn
    self.goOn = nil
    if goOn then goOn() end
end
return Guide_opentalk
