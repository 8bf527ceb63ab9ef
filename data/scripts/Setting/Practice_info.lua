-- Help pages of the tutorial, by their names.
local Guide_opentalk = require("Guide/Guide_opentalk")
local Practice_info = {}
function Practice_info:Show(page, isFront, goOn) Guide_opentalk:open(page, goOn) end
return Practice_info
