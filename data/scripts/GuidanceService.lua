-- Guides for newcomers: none yet. Every function is open.
local GuidanceService = {}
function GuidanceService:CheckHallGuide(delay) return false end
function GuidanceService:needCheckPatch() return true end
function GuidanceService:IsFunctionOpened(id) return true end
return GuidanceService
