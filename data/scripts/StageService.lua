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
