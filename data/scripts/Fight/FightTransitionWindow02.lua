-- A banner between two phases of a coach match, which waits for a second. It hides by itself.
local FightTransitionWindow02 = { path = "Fight/FightTransitionWindow02" }
local texts = { "Full time", "Second half", "Half-time" }

function FightTransitionWindow02:ShowState(state)
    self.text = require("MultiLanguage"):translate(texts[state])
    LuaUIHelper.close(self.path)
    LuaUIHelper.open(self.path)
end
function FightTransitionWindow02:onOpen() self.cs:getComponent("Label", 0).text = self.text end
return FightTransitionWindow02
