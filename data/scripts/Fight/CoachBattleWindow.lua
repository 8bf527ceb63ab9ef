-- Over a coach match: the score, what its script has just brought, what both sides have done, and how fast it runs.
local json = require("cjson")
local CoachBattleWindow = { names = { "Home", "Away" } }
local nameA, scoreA, clock, scoreB, nameB, news, figures, speedButton, speedText, leaveButton = 0, 1, 2, 3, 4, 5, 6, 7, 8, 9
local speeds, speed = { 1, 2, 4 }, 1

-- What the script lets happen, by its events. Most only say how a side plays.
local shots = { [401] = "header", [402] = "long shot", [403] = "shot after a run", [404] = "shot", [405] = "chip" }
local others = { [101] = "throw-in", [102] = "corner", [106] = "free kick", [530] = "foul", [531] = "yellow card" }

local function seconds() return LuaObsoleteHelper.getRealtimeSinceStartup1000() / 1000 end

function CoachBattleWindow:write(place, text) self.cs:getComponent("Label", place).text = tostring(text) end

function CoachBattleWindow:onAddListeners()
    self.cs:setButtonListener(self.cs:getComponent("PushButton", speedButton), function()
        speed = speed % #speeds + 1
        LuaObsoleteHelper.SetCoachBattleTimeScale(speeds[speed])
        self:write(speedText, "x" .. speeds[speed])
    end)
    self.cs:setButtonListener(self.cs:getComponent("PushButton", leaveButton), function() LuaObsoleteHelper.EndCoachBattle(false) end)
end

function CoachBattleWindow:onOpen()
    speed = 1
    self:write(nameA, self.names[1])
    self:write(nameB, self.names[2])
    self.isShown = true
end
function CoachBattleWindow:onClose() self.isShown = false end

-- Ten times a second.
function CoachBattleWindow:refresh(data)
    if not self.isShown then return end
    local a, b = data.teamA, data.teamB
    self:write(scoreA, a.score)
    self:write(scoreB, b.score)
    self:write(clock, data.matchTime // 60 .. "'")
    local time = a.control_ball_time + b.control_ball_time
    local possession = time > 0 and 100 * a.control_ball_time // time or 50
    self:write(figures, string.format("%d  shots  %d        %d%%  possession  %d%%        %d  fouls  %d", a.shoot_count, b.shoot_count,
                                      possession, 100 - possession, a.foul_count, b.foul_count))
    if self.newsEnd and seconds() > self.newsEnd then
        self.newsEnd = nil
        self:write(news, "")
    end
end

-- Entries of the script that have come true, as a JSON list.
function CoachBattleWindow:tell(entries)
    if not self.isShown then return end
    for _, entry in ipairs(json.decode(entries)) do
        local shot, isIn = shots[entry.event2], entry.event2_result
        if entry.event1 == 105 then shot, isIn = "penalty", entry.event1_result end
        local what = shot and shot .. (isIn and ": goal!" or ": no goal") or others[entry.event1] or others[entry.event2]
        if what then
            self:write(news, string.format("%d'  %s  %s", entry.finishMatchTime // 60, self.names[entry.team + 1], what))
            self.newsEnd = seconds() + 5
        end
    end
end
return CoachBattleWindow
