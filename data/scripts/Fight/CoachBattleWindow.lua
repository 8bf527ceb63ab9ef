-- Over a coach match: the score, what its script has just brought, what both sides have done, and how fast it runs.
local json = require("cjson")
local CoachBattleWindow = {}
local nameA, scoreA, clock, scoreB, nameB, news, figures, speedButton, speedText, leaveButton = 0, 1, 2, 3, 4, 5, 6, 7, 8, 9
local speeds, speed = { 1, 2, 4 }, 1

-- What the script lets happen, by its events. Most only say how a side plays.
local freeKick = 106
local shots = {
    [105] = "penalty", [freeKick] = "free kick", [401] = "header", [402] = "long shot", [403] = "shot after a run", [404] = "shot",
    [405] = "chip",
}
local fouls = { [520] = "foul: penalty", [530] = "foul", [531] = "yellow card" }
-- A side plays the ball out, and the other one gets it.
local restarts = { [101] = "throw-in", [102] = "goal kick", [505] = "throw-in" }

local function seconds() return LuaObsoleteHelper.getRealtimeSinceStartup1000() / 1000 end

function CoachBattleWindow:write(place, text) self.cs:getComponent("Label", place).text = tostring(text) end

function CoachBattleWindow:onAddListeners()
    self.cs:setButtonListener(self.cs:getComponent("PushButton", speedButton), function()
        speed = speed % #speeds + 1
        LuaObsoleteHelper.SetCoachBattleTimeScale(speeds[speed])
        self:write(speedText, "x" .. speeds[speed])
    end)
    -- A match ends with its result, also for who taps twice. Before the kick-off there is none, and a record may stop where
    -- somebody has left: who has waited in vain simply goes.
    self.cs:setButtonListener(self.cs:getComponent("PushButton", leaveButton), function()
        self.endAsked = self.endAsked or seconds()
        LuaObsoleteHelper.EndCoachBattle(self.time == 0 or seconds() - self.endAsked > 3)
    end)
end

function CoachBattleWindow:onOpen()
    speed = 1
    self.time, self.endAsked, self.newsEnd = 0, nil, nil
    self.goals, self.told = { 0, 0 }, { 0, 0 }          -- now, and when the last entry came true
    self.isShown = true
end
function CoachBattleWindow:onClose() self.isShown = false end

function CoachBattleWindow:forgetNews()
    self.newsEnd = nil
    self:write(news, "")
end

-- Ten times a second.
function CoachBattleWindow:refresh(data)
    if not self.isShown then return end
    local a, b = data.teamA, data.teamB
    self.names, self.time = { a.name, b.name }, data.matchTime
    if a.score ~= self.goals[1] or b.score ~= self.goals[2] then self:forgetNews() end
    self.goals = { a.score, b.score }
    self:write(nameA, a.name)
    self:write(nameB, b.name)
    self:write(scoreA, a.score)
    self:write(scoreB, b.score)
    self:write(clock, data.matchTime // 60 .. "'")
    local time = a.control_ball_time + b.control_ball_time
    local possession = time > 0 and (100 * a.control_ball_time + time // 2) // time or 50     -- rounded, as in the result
    self:write(figures, string.format("%d  shots  %d        %d%%  possession  %d%%        %d  fouls  %d", a.shoot_count, b.shoot_count,
                                      possession, 100 - possession, a.foul_count, b.foul_count))
    if self.newsEnd and seconds() > self.newsEnd then self:forgetNews() end
end

-- Entries of the script that have come true, as a JSON list. How a shot ended is seen by the score.
function CoachBattleWindow:tell(entries)
    if not self.isShown then return end
    for _, entry in ipairs(json.decode(entries)) do
        local event, side = entry.event2 ~= 0 and entry.event2 or entry.event1, entry.team + 1
        local what = shots[event]
        if what and self.goals[side] > self.told[side] then what = what .. ": goal!"
        elseif what and event ~= freeKick then what = what .. ": no goal" end       -- which may be a mere pass
        if restarts[event] then what, side = restarts[event], 3 - side end
        what = what or fouls[event]
        if what then
            self:write(news, string.format("%d'  %s  %s", entry.finishMatchTime // 60, self.names[side], what))
            self.newsEnd = seconds() + 5 / math.sqrt(speeds[speed])
        end
    end
    self.told = self.goals
end
return CoachBattleWindow
