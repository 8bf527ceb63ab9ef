-- Guides for newcomers. In the lobby there are none yet; the tutorial shows what to do.
local json, MultiLanguage, StageService = require("cjson"), require("MultiLanguage"), require("StageService")
local GuidanceService = {}
function GuidanceService:CheckHallGuide(delay) return false end
function GuidanceService:needCheckPatch() return true end

-- Some functions of the lobby open with a lesson that the user has passed. All others are open.
local locked = {}
for _, row in ipairs(ConfigReader.ReadCSV("lobby/function_open")) do locked[row.id] = row end
function GuidanceService:IsFunctionOpened(id) return not locked[id] or StageService:hasPassed(locked[id].stage_id) end
function GuidanceService:CSGetFunctionOpenConfig(id)
    local row = locked[id]
    return row and json.encode({ id = id, stage_id = row.stage_id, describe = MultiLanguage:translate(row.describe) }) or ""
end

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
function GuidanceService:IsGuidingMatchStep() return StageService.isGuiding == true end
function GuidanceService:FinishGuideMatchStep(isPassed) end
function GuidanceService:ShowSummarize(id, goOn) require("Guide/Guide_opentalk"):open("end_of_tutorial", goOn) end
return GuidanceService
