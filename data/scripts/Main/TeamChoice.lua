-- A list of all teams, from which the user takes one:
--     TeamChoice:ask(teams, own, opponent, function(number) ... end)     the second one is taken and cannot be chosen
local TeamManageService = require("TeamManageService")

-- ---- a row ----

local Row = {}
Row.__index = Row

function Row:onAddListeners() self.cs:setButtonListener(self.cs:getComponent("PushButton", -1), self.choose) end

function Row:onOpen()
    self.cs:getComponent("Label", 0).text = self.team.team_full_name_na
    self.cs:getComponent("Label", 1).text = tostring(self.team.ai_level)
    self.cs:getComponent("Picture", 2).filled = self.team.ai_level / 10
    self.cs:getComponent("Picture", 5).colour = self.isChosen and { r = 0.16, g = 0.45, b = 0.78, a = 1 } or { r = 0.1, g = 0.17, b = 0.26, a = 1 }
    self.cs:getComponent("PushButton", -1).usable = not self.isTaken
    self.cs:getComponent("UIAlpha", -1).Value = self.isTaken and 0.4 or 1
    local kit, place = TeamManageService:CSGetAIClothColorConfigDataById(self.team.cloth_color), 3
    for colour in kit.cloth_color:gmatch("%x+") do
        local function part(at) return tonumber(colour:sub(at, at + 1), 16) / 255 end
        self.cs:getComponent("Picture", place).colour = { r = part(1), g = part(3), b = part(5), a = 1 }
        place = place + 1
        if place > 4 then break end
    end
end

function Row:choose() self.answer(self.number) end

-- ---- the window ----

local TeamChoice = {}

function TeamChoice:ask(teams, chosen, taken, answer)
    self.teams, self.chosen, self.taken, self.answer = teams, chosen, taken, answer
    LuaUIHelper.open("Main/TeamChoice")
end

function TeamChoice:onAddListeners()
    self.cs:setButtonListener(self.cs:getComponent("PushButton", 2), function() self.cs:closeSelf() end)
end

function TeamChoice:onOpen()
    local kinds = self.cs:getComponent("UIToggle", 3)
    kinds:setFunction(function(_, kind) self:showKind(kind) end)
    kinds:display({})
end

-- All, or the strong, average or weak ones.
function TeamChoice:showKind(kind)
    local rows, first = {}, 0
    local function answer(number)
        self.cs:closeSelf()
        self.answer(number)
    end
    for number, team in ipairs(self.teams) do
        if kind == 0 or kind == (team.ai_level > 6 and 1 or team.ai_level > 3 and 2 or 3) then
            if number == self.chosen then first = #rows end
            rows[#rows + 1] = setmetatable({ prefab = self.cs:getGameObject(1), team = team, number = number, answer = answer,
                                             isChosen = number == self.chosen, isTaken = number == self.taken }, Row)
        end
    end
    local list = self.cs:getComponent("UIListContainer", 0)
    list:setLuaDatas(rows)
    list:display()
    list:goToIndex(math.max(0, first - 2))
end
return TeamChoice
