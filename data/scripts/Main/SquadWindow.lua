-- The footballers of a team, one at a time: his figure in its kit, how good he is and at what.
--     SquadWindow:show(team)                                 a row of "lobby/t_ai_team_config"
local Figure = require("Common/Figure")
local TeamManageService = require("TeamManageService")

local SquadWindow = { team = ConfigReader.ReadCSV("lobby/t_ai_team_config")[1], number = 1 }
local men = 18

function SquadWindow:show(team)
    self.team, self.number = team, 1
    LuaUIHelper.open("Main/SquadWindow")
end

function SquadWindow:onAddListeners()
    local function listen(place, action) self.cs:setButtonListener(self.cs:getComponent("PushButton", place), action) end
    listen(0, function() self.cs:closeSelf() end)
    listen(1, function() self:turnTo(self.number - 1) end)
    listen(2, function() self:turnTo(self.number + 1) end)
end

function SquadWindow:onStart()
    self.cs:LoadUIModelLight({ x = 35, y = -35, z = 0 }, { x = 0, y = 0, z = 0 }, "")
    self:turnTo(self.number)
end

function SquadWindow:onClose()
    if self.figure then self.cs:destroy(self.figure) end
    self.figure = nil
end

function SquadWindow:turnTo(number)
    self.number = (number - 1) % men + 1
    local id, grade, level = self.team["player" .. self.number]:match("(%d+),(%d+),(%d+)")
    id, grade, level = tonumber(id), tonumber(grade), tonumber(level)
    local card = TeamManageService:CSGetPlayerPropertyConfigData(id, level, grade, "", "")
    local mood = card.score >= 85 and "#01" or card.score >= 70 and "#02" or "#03"
    self.cs:getComponent("Label", 3).text = card.cloth_name
    self.cs:getComponent("Label", 4).text = string.format("%s   No. %d   %d %s", card.good_at, card.model_number, card.score, mood)
    self.cs:getComponent("UIStar", 6):setValue((card.score - 50) / 10)

    local values, chart = TeamManageService:GetPlayerUIPropertys(id, level, grade, 0, -1), self.cs:getComponent("HexagonImage", 5)
    for i, points in ipairs(values.points) do
        chart:SetValue(i - 1, points / 300)
        self.cs:getComponent("Label", 7 + i).text = LuaObsoleteHelper.getLocalizedText(values.names[i]) .. "\n" .. points
    end

    Figure.load(self.cs, self.team, card, function(man, kit)
        if self.figure then Figure.remove(self.cs, self.figure) end
        self.figure = man
        Figure.dress(self.cs, man, self.cs:SetUIModel(man, self.cs:getGameObject(7), 1), kit, card)
        self.cs:getComponent("DragRotate", 14).target = man
    end)
end
return SquadWindow
