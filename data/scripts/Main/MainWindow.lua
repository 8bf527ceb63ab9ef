-- The lobby's first window: the user chooses two teams, leads the first one, and plays.
local BattleService = require("BattleService")
local teams = ConfigReader.ReadCSV("lobby/t_ai_team_config")
local own, opponent = 1, 2

local MainWindow = {}
function MainWindow:onAddListeners()
    local function listen(place, action) self.cs:setButtonListener(self.cs:getComponent("PushButton", place), action) end
    listen(0, self.play)
    listen(1, self.changeOwn)
    listen(3, self.changeOpponent)
    listen(5, self.practise)
    listen(6, self.learn)
    self:showTeams()
end

function MainWindow:showTeams()
    self.cs:getComponent("Label", 2).text = teams[own].team_full_name_na
    self.cs:getComponent("Label", 4).text = teams[opponent].team_full_name_na
end

-- The next team that the other side has not taken.
local function after(team, taken)
    local next = team % #teams + 1
    return next == taken and next % #teams + 1 or next
end
function MainWindow:changeOwn()
    own = after(own, opponent)
    self:showTeams()
end
function MainWindow:changeOpponent()
    opponent = after(opponent, own)
    self:showTeams()
end

local localLeague, asStrong = 101, 2
function MainWindow:play()
    BattleService:TakeTeam(teams[own].id)
    LuaObsoleteHelper.startLocalFight(teams[opponent].id, true, localLeague)
end
function MainWindow:practise()
    BattleService:TakeTeam(teams[own].id)
    LuaObsoleteHelper.StartPracticeFight(asStrong, teams[opponent].ai_team_level_id)
end
function MainWindow:learn()
    local tutorial, ofTutorial, first = 1, 11, 1
    BattleService:TakeTeam(teams[own].id)
    LuaObsoleteHelper.FightAStage({ stageId = first, sub_stageId = first, stageType = tutorial, stageName = "Tutorial" }, ofTutorial)
end
return MainWindow
