-- Stages of the story, and what the tutorial tells its pupils. A step is a row of match/StoryList, a set-up one of
-- match/StoryLogic; "{0}" stands for his successes, "{1}" for those that he needs.
local MultiLanguage = require("MultiLanguage")
local StageService = {}

local whistle, praise, talk = 16, 22, "Guide/Guide_opentalk"
local steps = {
    [1] = { name = "Run", info = "Run over both lines, and stay inside", info_ui = talk, opentalk = "run",
            text_failed = { "Run over both lines.", "Stay inside the marked area." } },
    [2] = { name = "Pass", info = "Passes in a row: {0} of {1}", info_ui = talk, opentalk = "pass",
            text_failed = { "The ball must get from one man to the next." } },
    [3] = { name = "Shoot", info = "Score goals: {0} of {1}", guideInfo = "Watch how it is done", info_ui = talk,
            opentalk = "shoot", summary = 1, text_failed = { "That was no goal." } },
    -- For those who want more. They need no long talks.
    [11] = { name = "Follow the arrow", info = "Pass to whom it shows: {0} of {1}" },
    [12] = { name = "Find the gap", info = "Run close, score through the yellow board" },
    [13] = { name = "The small goal", info = "Bring the ball into it" },
    [14] = { name = "Cross", info = "Run over the line, and score" },
    [15] = { name = "Defend", info = "Hold Press, and win the ball" },
    [16] = { name = "Tackle", info = "Run at him, and press Tackle early" },
    [17] = { name = "Offside", info = "He is offside: run past him, then pass" },
    [18] = { name = "Penalty", info = "Score from the spot" },
    [19] = { name = "Free kick", info = "Score past the wall" },
    [20] = { name = "Corner", info = "Find a team-mate" },
    [21] = { name = "In goal", info = "Touch a low corner: he dives there", summary = 1 },
}

-- A set-up may tell something when it follows another one in the same lesson.
local setUps = {
    [22] = { info_ui = talk, opentalk = "Now the gap is at the other side." },
}

function StageService:CSGetStoryGuideConfig(id, isSetUp)
    local told = (isSetUp and setUps or steps)[id]
    if not told then return nil end
    local all = { id = id, logName = "tutorial " .. id, whistlerId = whistle, passSoundId = praise, text_failed = {} }
    for key, value in pairs(told) do if key ~= "text_failed" then all[key] = value end end
    for _, key in ipairs({ "name", "info", "guideInfo" }) do all[key] = told[key] and MultiLanguage:translate(told[key]) end
    for i, text in ipairs(told.text_failed or {}) do all.text_failed[i] = MultiLanguage:translate(text) end
    return all
end
function StageService:canStageFailed(stage) return true end

-- ---- what the user has passed. His device keeps it ----

local tutorial, first, last = 1, 1, 3                   -- these steps lead into the game; the others follow if he likes
local successes = {}
for _, row in ipairs(ConfigReader.ReadCSV("match/StoryList")) do successes[row.id] = row.num end

local file, passed = "lessons.txt", {}
local kept = LuaResHelper.load_string(file)
for step in (kept or ""):gmatch("%d+") do passed[tonumber(step)] = true end

local function keep()
    local all = {}
    for step in pairs(passed) do all[#all + 1] = step end
    kept = table.concat(all, " ")
    LuaResHelper.save_string(file, kept)
end

-- From a match: "0" when a step begins, then how often he has succeeded, "-1" when he has failed.
function StageService:ReportLesson(step, result)
    if passed[step] or tonumber(result) < successes[step] then return end
    passed[step] = true
    keep()
end
function StageService:hasPassed(step) return passed[step] == true end
function StageService:getStageAchivementNum(stage) return stage == tutorial and passed[last] and 1 or 0 end

-- ---- lessons ----

-- He plays on from there.
function StageService:Teach(step)
    local ofTutorial = 11
    keep()
    -- A newcomer hears why he has failed. Every match asks for this, and it would take away their pause: so only now.
    self.isGuiding = step <= last and not passed[last]
    LuaObsoleteHelper.FightAStage({ stageId = tutorial, sub_stageId = step, stageType = tutorial, stageName = "Tutorial" }, ofTutorial)
    self.isGuiding = false
end

-- The first time he learns to run, pass and shoot. From then on he chooses.
function StageService:Learn()
    if not kept then return self:Teach(first) end
    local numbers, lessons = {}, {}
    for step in pairs(steps) do numbers[#numbers + 1] = step end
    table.sort(numbers)
    for place, step in ipairs(numbers) do
        local task = steps[step].info:gsub(": {0} of {1}", "")
        lessons[place] = { name = steps[step].name, task = task, isDone = passed[step] }
    end
    require("Main/TaskChoice"):ask("What will you learn?", lessons, function(place) self:Teach(numbers[place]) end)
end
return StageService
