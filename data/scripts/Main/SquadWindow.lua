-- The footballers of a team, one at a time: his figure in its kit, how good he is and at what.
--     SquadWindow:show(team)                                 a row of "lobby/t_ai_team_config"
local TeamManageService = require("TeamManageService")

local SquadWindow = { team = ConfigReader.ReadCSV("lobby/t_ai_team_config")[1], number = 1 }
local men = 18
local boots = { "white", "red", "yellow" }                 -- data/shoes/ has them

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

-- Kits have their colours in the order of data/models/kit.material.
local function coloursOf(text)
    local colours = {}
    for hex in text:gmatch("%x+") do
        local function part(at) return tonumber(hex:sub(at, at + 1), 16) / 255 end
        colours[#colours + 1] = { r = part(1), g = part(3), b = part(5), a = 1 }
    end
    return colours
end

function SquadWindow:dress(figure, card, isKeeper)
    local kit = TeamManageService:CSGetAIClothColorConfigDataById(self.team.cloth_color)
    local colours = coloursOf(isKeeper and kit.cloth_color_gk or kit.cloth_color)
    local material = self.cs:SetUIModel(figure, self.cs:getGameObject(7), 1)
    self.cs:getComponent("DragRotate", 14).target = figure
    self.cs:SetPlayerColors(material, figure, colours)
    self.cs:SetHighModelClothNameAndNumTex(figure, 1, card.model_number, card.cloth_name)
    LuaObsoleteHelper.SetHighModelShoesByName(figure, boots[card.ID % #boots + 1])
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

    self.cs:LoadHighModel(tostring(id), function(figure)
        if self.figure then self.cs:destroy(self.figure) end
        self.figure = figure
        self:dress(figure, card, card.good_at == "GK")
    end)
end
return SquadWindow
