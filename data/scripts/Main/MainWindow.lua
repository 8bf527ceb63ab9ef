-- The lobby's first window: the user chooses two teams, leads the first one, and plays.
local BattleService = require("BattleService")
local SquadWindow = require("Main/SquadWindow")
local TeamChoice = require("Main/TeamChoice")
local teams = ConfigReader.ReadCSV("lobby/t_ai_team_config")
local own, opponent = 1, 2

local MainWindow = {}
function MainWindow:onAddListeners()
    local function listen(place, action) self.cs:setButtonListener(self.cs:getComponent("PushButton", place), action) end
    listen(0, self.play)
    listen(1, self.changeOwn)
    listen(3, self.changeOpponent)
    listen(5, self.practise)
    listen(6, function() SquadWindow:show(teams[own]) end)
    listen(8, self.learn)
    self:showTeams()
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "drills"), self.drill)
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "scout"), function() LuaUIHelper.open("Scout/ScoutWindow") end)
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "coach"), self.watch)
end

function MainWindow:showTeams()
    self.cs:getComponent("Label", 2).text = teams[own].team_full_name_na
    self.cs:getComponent("Label", 4).text = teams[opponent].team_full_name_na
end

function MainWindow:changeOwn()
    TeamChoice:ask(teams, own, opponent, function(number) own = number self:showTeams() end)
end
function MainWindow:changeOpponent()
    TeamChoice:ask(teams, opponent, own, function(number) opponent = number self:showTeams() end)
end

local localLeague, asStrong = 101, 2
function MainWindow:play()
    BattleService:TakeTeam(teams[own].id)
    LuaObsoleteHelper.startLocalFight(teams[opponent].id, true, localLeague)
end
function MainWindow:watch()
    BattleService:PrepareCoachMatch(teams[own].id, teams[opponent].id)
    LuaObsoleteHelper.CoachBattle()
end
function MainWindow:drill()
    BattleService:TakeTeam(teams[own].id)
    LuaUIHelper.open("Main/DrillWindow")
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
