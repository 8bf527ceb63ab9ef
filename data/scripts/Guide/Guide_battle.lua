-- A hint over the match. Play goes on, or waits until the user has done what it says.
local Guide_battle = {}
function Guide_battle:onAddListeners() self.cs:getComponent("Label", 0).text = require("MultiLanguage"):translate(require("GuidanceService").hint) end
return Guide_battle
