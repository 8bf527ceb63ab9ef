-- Stages of the story, and what the tutorial tells its pupils. A step is a row of match/StoryList, a set-up one of
-- match/StoryLogic; "{0}" stands for his successes, "{1}" for those that he needs.
local StageService = { achieved = {} }                  -- by stage: how often the user has passed it

local whistle, praise = 1, 24
local steps = {
    [1] = { name = "Run", info = "Run over both lines, and stay inside", info_ui = "Guide/Guide_opentalk", opentalk = "run",
            text_failed = { "Run over both lines.", "Stay inside the marked area." } },
    [2] = { name = "Pass", info = "Passes in a row: {0} of {1}", info_ui = "Guide/Guide_opentalk", opentalk = "pass",
            text_failed = { "The ball must get from one man to the next." } },
    [3] = { name = "Shoot", info = "Goals: {0} of {1}", guideInfo = "Watch how it is done", info_ui = "Guide/Guide_opentalk",
            opentalk = "shoot", summary = 1, text_failed = { "That was no goal." } },
    -- For those who want more. They need no long talks.
    [11] = { name = "Follow the arrow", info = "Pass to whom it shows: {0} of {1}" },
    [12] = { name = "Find the gap", info = "Score through the yellow board" },
    [13] = { name = "The small goal", info = "Bring the ball into it" },
    [14] = { name = "Cross", info = "Run over the line, and score" },
    [15] = { name = "Defend", info = "Hold Press, and win the ball" },
    [16] = { name = "Tackle", info = "Win the ball by a tackle" },
    [17] = { name = "Offside", info = "He is offside: run past him, then pass" },
    [18] = { name = "Penalty", info = "Score from the spot" },
    [19] = { name = "Free kick", info = "Score past the wall" },
    [20] = { name = "Corner", info = "Score after the corner" },
    [21] = { name = "In goal", info = "Touch a low corner of the goal: there you dive", summary = 1 },
}

function StageService:CSGetStoryGuideConfig(id, isSetUp)
    local step = not isSetUp and steps[id]
    if not step then return nil end
    local all = { id = id, logName = "tutorial " .. id, whistlerId = whistle, passSoundId = praise }
    for key, value in pairs(step) do all[key] = value end
    return all
end
function StageService:getStageAchivementNum(stage) return self.achieved[stage] or 0 end
function StageService:canStageFailed(stage) return true end
return StageService
