-- The lobby's first window: the user chooses two teams, leads the first one, and plays.
local BattleService = require("BattleService")
local Figure = require("Common/Figure")
local ScoutWindow = require("Scout/ScoutWindow")
local SquadWindow = require("Main/SquadWindow")
local StageService = require("StageService")
local TaskChoice = require("Main/TaskChoice")
local TeamChoice = require("Main/TeamChoice")
local TeamManageService = require("TeamManageService")
local teams = ConfigReader.ReadCSV("lobby/t_ai_team_config")
local own, opponent = 1, 2

-- Both are remembered, also after the game was started anew: their ids stand in a file.
local file = "Settings/teams.txt"
local kept = { (LuaResHelper.load_string(file) or ""):match("^(%d+) (%d+)$") }
for number, team in ipairs(teams) do
    if tostring(team.id) == kept[1] then own = number end
    if tostring(team.id) == kept[2] then opponent = number end
end
local function keep() LuaResHelper.save_string(file, teams[own].id .. " " .. teams[opponent].id) end

-- On a narrow screen the camera steps back, until it sees all three again.
local function stepBack()
    local camera, usual, nearest = GameObject.find("hall/camera"), 16 / 9, 5.25
    if not camera then return end
    local at = camera:localPosition()
    at.z = -0.35 - nearest * math.max(1, usual * Screen.height / Screen.width)
    camera:setLocalPosition(at)
end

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
    stepBack()
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "drills"), self.drill)
    self.cs:setButtonListener(self.cs:getComponent2("FunctionButton", "scout"), function() ScoutWindow:show(teams[own]) end)
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "coach"), self.watch)
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "settings"), function() LuaUIHelper.open("Setting/SettingWindow") end)
    local cup = self.cs:getComponent2("Switch", "cup")
    cup.value = self.isCup == true
    self.cs:setToggleValueChangedLisener(cup, function(_, isOn) self.isCup = isOn end)
end

function MainWindow:showTeams()
    self.cs:getComponent("Label", 2).text = teams[own].team_full_name_na
    self.cs:getComponent("Label", 4).text = teams[opponent].team_full_name_na
    local first = GameObject.find("hall/captain")
    if first and (self.shown ~= own or first:childCount() == 0) then         -- after a match the scene is a new one
        self.shown = own
        self:showMan(1)
    end
end

-- Beside the menu wait the goalkeeper and two others of the user's team, where the scene has places for them.
local places, slots = { "captain", "winger", "keeper" }, { 10, 8, 1 }
function MainWindow:showMan(number)
    local place = places[number] and GameObject.find("hall/" .. places[number])
    if not place then return end
    local id = tonumber(teams[own]["player" .. slots[number]]:match("%d+"))
    local card = TeamManageService:CSGetPlayerPropertyConfigData(id, 1, 0, "", "")
    Figure.load(self.cs, teams[own], card, function(man, kit)
        if place:childCount() > 0 then Figure.remove(self.cs, place:childAt(0)) end
        local turn = place:localEuler()
        local cloth = self.cs:SetUIModel(man, place:position(), 1, { x = 0, y = turn.y - 180, z = 0 }, place.layer, true)
        Figure.dress(self.cs, man, cloth, kit, card)
        man:setParent(place, true)
        self:showMan(number + 1)
    end)
end

function MainWindow:changeOwn()
    TeamChoice:ask(teams, own, opponent, function(number) own = number keep() self:showTeams() end)
end
function MainWindow:changeOpponent()
    TeamChoice:ask(teams, opponent, own, function(number) opponent = number keep() self:showTeams() end)
end

local localLeague, localCup, asStrong = 101, 102, 2      -- in the cup a draw leads to penalties
function MainWindow:play()
    BattleService:TakeTeam(teams[own].id)
    LuaObsoleteHelper.startLocalFight(teams[opponent].id, true, self.isCup and localCup or localLeague)
end
function MainWindow:watch()
    BattleService:PrepareCoachMatch(teams[own].id, teams[opponent].id)
    self.cs:closeSelf()                                  -- else the match would load behind it, without a word
    LuaObsoleteHelper.CoachBattle()
end

-- One thing is practised with a few footballers, over and over. `kind`: the program's MatchTypeEnum.
local drills = {
    { kind = 0, name = "Face the goalkeeper", task = "Run at him with the ball, and score" },
    { kind = 1, name = "Dribbling", task = "Take the ball along, and turn with it" },
    { kind = 2, name = "Passing", task = "Point the stick at a team-mate, and pass" },
    { kind = 8, name = "In goal", task = "Save the shots: he dives by himself" },
    { kind = 14, name = "Defending", task = "Hold Press, and stay at his heels" },
}
function MainWindow:drill()
    local usualLevel = 8
    TaskChoice:ask("What will you practise?", drills, function(number)
        BattleService:TakeTeam(teams[own].id)
        LuaObsoleteHelper.StartDrill(drills[number].kind, usualLevel)
    end)
end
function MainWindow:practise()
    BattleService:TakeTeam(teams[own].id)
    LuaObsoleteHelper.StartPracticeFight(asStrong, teams[opponent].ai_team_level_id)
end
function MainWindow:learn()
    BattleService:TakeTeam(teams[own].id)
    StageService:Learn()
end
return MainWindow
