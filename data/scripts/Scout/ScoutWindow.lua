-- The scouts have found ten footballers, and show them as crystal figures until one meets them. Whom they bring is drawn
-- here; a game with a server would ask it.
--     ScoutWindow:show(team)                                 a row of "lobby/t_ai_team_config", whose kit they try on
local Figure = require("Common/Figure")
local TeamManageService = require("TeamManageService")
local footballers = ConfigReader.ReadCSV("lobby/footballers")
local pace, metresAcross = 7, 14
local goodScore = 88
local filmLength = 4 -- seconds, before it fades
local besideHim = -380

local ScoutWindow = { team = ConfigReader.ReadCSV("lobby/t_ai_team_config")[1] }

function ScoutWindow:show(team)
    self.team = team
    LuaUIHelper.open("Scout/ScoutWindow")
end

function ScoutWindow:onAddListeners()
    local function listen(name, action) self.cs:setButtonListener(self.cs:getComponent2("PushButton", name), action) end
    listen("back", function()
        LuaUIHelper.open("Main/MainWindow")
        self.cs:closeSelf()
    end)
    listen("before", function() self:goTo(self.number - 1) end)
    listen("next", function() self:goTo(self.number + 1) end)
    listen("one", self.meetOne)
    listen("all", self.meetAll)
    listen("again", function() self:begin(false) end)
    self.cs:setUITouchListener(self.cs:getComponent2("UITouch", "finger"), function(_, at) self:drag(at) end)
    self.cs:setPressButtonListener(self.cs:getComponent2("PressButton", "finger"), function(_, isDown) if not isDown then self:endDrag() end end)
end

function ScoutWindow:onOpen()
    self.touched = nil
    self:showParts(false, false)                       -- the stage stands a frame later, and a finger may be faster
    LuaUIHelper.close("Main/MainWindow")
    if not ScoutOpenController.instance then ScoutOpenController.open("prefabs/scout/scene", true) end
end

function ScoutWindow:onStart()
    self.stage = ScoutOpenController.instance
    self:begin(true)
end

function ScoutWindow:onClose()
    self:removeMan()
    if self.stage then self.stage:Hide() end
end

function ScoutWindow:removeMan()
    if self.man then Figure.remove(self.cs, self.man) end
    self.man = nil
end

function ScoutWindow:showParts(choice, report)
    self.cs:getGameObject2("choice"):setActive(choice)
    self.cs:getGameObject2("report"):setActive(report)
    if self.touched and not choice then                -- another finger has chosen meanwhile: back to that man
        self.way = 0
        self:endDrag()
    end
end

-- Ten new men, and the camera comes in from above. Who has just come sees a film before that.
function ScoutWindow:begin(hasFilm)
    self:removeMan()
    self.stage:Hide()
    self.stage:Prepare(hasFilm and "openning" or "", true)
    self.stage:PrepareEffectRes(3)
    self.stage:EnableCamera(true)
    self.stage:ResetFocusIndex()
    self.number, self.found = self.stage:GetDefaultFocusIndex(), {}
    LuaObsoleteHelper.randomSetSeed(LuaObsoleteHelper.getServerTime())
    local function chance(low, high) return LuaObsoleteHelper.randomRange(low, high + 1) end
    for i = 1, self.stage:GetPlayerCount() do
        local id = footballers[chance(1, #footballers)].ID
        self.found[i] = TeamManageService:CSGetPlayerPropertyConfigData(id, chance(1, 5), chance(0, 3), "", "")
    end
    self:showParts(false, false)
    self.stage:SetActivePath(0)
    self.stage:SetPathMoveStopCallback(function()
        self:showParts(true, false)
        self:goTo(self.number)
    end)
    if hasFilm then LuaUIHelper.open("Scout/ScoutAnimeSkip") end
    self.stage:PlayVideo(filmLength, 0.6, 2.6, 0, not hasFilm)
end

function ScoutWindow:goTo(number)
    self.number = math.max(0, math.min(number, self.stage:GetPlayerCount() - 1))
    self.stage:EnableDragCamera(false)
    self.stage:CameraFocusOn(self.number, pace, function() self.stage:EnableDragCamera(true) end, false, false)
end

-- ---- a finger moves the camera along the row; then it goes to whom it stands nearest ----

function ScoutWindow:drag(at)
    if not self.cs:getGameObject2("choice"):active() then return end        -- the camera is on its own way
    if not self.touched then
        self.touched, self.way = at.x, 0
        self.stage:SetDragingPointDownState(true)
    end
    self.way = (at.x - self.touched) * metresAcross
    self.stage:SetDragOffset({ x = self.way, y = 0 })
end

function ScoutWindow:endDrag()
    if not self.touched then return end
    self.touched = nil
    self.stage:SetDragingPointDownState(false)
    self:goTo(self.number - math.floor(self.way / 3 + 0.5))
end

-- ---- meeting them ----

function ScoutWindow:report(first, last)
    local lines = {}
    for i = first, last do
        local card = self.found[i]
        lines[#lines + 1] = string.format("%s%s   %s %d", card.score >= goodScore and "★ " or "   ", card.cloth_name, card.good_at, card.score)
    end
    self:tell(lines, 0)
end

function ScoutWindow:tell(lines, offset)
    self.cs:getComponent2("Label", "names").text = table.concat(lines, "\n")
    self.cs:getComponent2("Box", "report").offset = { x = offset, y = 0 }
    self:showParts(false, true)
end

-- Of one man they have more to say, and he stands beside it, where his crystal was.
function ScoutWindow:describe(card)
    Figure.load(self.cs, self.team, card, function(man, kit)
        self.man = man
        if not self.cs:getGameObject2("report"):active() then return self:removeMan() end      -- the scouts are on their way again
        local place, turn = self.stage:GetPlayerPositionByIndex(self.number), { x = 0, y = 0, z = 0 }
        Figure.dress(self.cs, man, self.cs:SetUIModel(man, place, 1, turn, GameObject.find("scout").layer, true), kit, card)
    end)
    local values = TeamManageService:GetPlayerUIPropertys(card.ID, card.level, card.grade, 0, -1)
    local function text(key) return LuaObsoleteHelper.getLocalizedText(key) end
    local lines = { string.format("%s%s   %d", card.score >= goodScore and "★ " or "", card.cloth_name, card.score),
                    text("CODETEXT_PLAYER_FORMATION_" .. card.good_at), "" }
    for i, name in ipairs(values.names) do lines[#lines + 1] = text(name) .. "   " .. values.points[i] end
    self:tell(lines, besideHim)
end

function ScoutWindow:meetOne()
    local number = self.number
    local show = self.found[number + 1].score >= goodScore and self.stage.PlayChooseEffectAt or self.stage.PlayChooseEffectBlackAt
    self:showParts(false, false)
    show(self.stage, number, 1.6, function() self:describe(self.found[number + 1]) end)
end

-- The best come first.
function ScoutWindow:meetAll()
    table.sort(self.found, function(a, b) return a.score > b.score end)
    local good = 0
    for _, card in ipairs(self.found) do if card.score >= goodScore then good = good + 1 end end
    self:showParts(false, false)
    LuaUIHelper.open("Scout/ScoutAnimeSkip")
    self.stage:PlayChooseEffectAtAll(0.4, pace, 0.45, 1.2, good, 5.6, function() self:report(1, #self.found) end)
end
return ScoutWindow
