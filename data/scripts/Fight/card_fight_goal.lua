-- The scorer's card, beside the news of his goal. The program says whose, by `templateID`, `level` and `grade`, and
-- calls Refresh for the next scorer.
local TeamManageService = require("TeamManageService")
local card_fight_goal = {}

function card_fight_goal:onOpen() self:Refresh() end

function card_fight_goal:Refresh()
    local card = TeamManageService:CSGetPlayerPropertyConfigData(self.templateID, self.level, self.grade, "", "")
    self.cs:getGameObject(-1):setActive(card ~= nil)
    if not card then return end
    self.cs:getComponent2("Label", "score").text = tostring(card.score)
    self.cs:getComponent2("Label", "place").text = card.good_at
    self.cs:getComponent2("UIStar", "stars"):setValue(card.grade / 2)
end
return card_fight_goal
