-- Guides for newcomers. In the lobby there are none yet, and every function is open; the tutorial shows what to do.
local GuidanceService = {}
function GuidanceService:CheckHallGuide(delay) return false end
function GuidanceService:needCheckPatch() return true end
function GuidanceService:IsFunctionOpened(id) return true end

-- ---- during a match of the tutorial ----

local window = "Guide/Guide_battle"
GuidanceService.hints = {
    [2] = "Now to the next line: push the stick",
    [3] = "Hold Shoot, and let go",
}
function GuidanceService:ShowBattleGuide(id)
    self.hint = self.hints[id] or ""
    LuaUIHelper.open(window)
end
function GuidanceService:CloseBattleGuide() LuaUIHelper.close(window) end
function GuidanceService:IsGuidingMatchStep() return require("StageService").isGuiding == true end
function GuidanceService:FinishGuideMatchStep(isPassed) end
function GuidanceService:ShowSummarize(id, goOn) require("Guide/Guide_opentalk"):open("end_of_tutorial", goOn) end
return GuidanceService
