-- The squad's window, with the footballers of the tool for figures.
local SquadWindow = require("Main/SquadWindow")

local PlayerList = setmetatable({}, { __index = SquadWindow })
function PlayerList:onStart()
    self.team, self.number = require("scriptcode/ModelEditPlayers").team, 1
    SquadWindow.onStart(self)
end
return PlayerList
