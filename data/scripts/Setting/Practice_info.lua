-- Help pages of the tutorial, by their names.
local Guide_opentalk = require("Guide/Guide_opentalk")
local Practice_info = {}
local drills = {                                         -- by the program's PracticeType, from 2
    [3] = "Swipe from the ball to a point of the goal.\nThe quicker, the harder.",
    [4] = "Touch the part of the goal that you will guard.\nDecide before he kicks.",
    [5] = "Aim with the stick. The longer you hold High, the farther it flies.\nCome brings somebody near you.",
    [6] = "Take him on: sprint past, or turn away from him.\nChoose above whether somebody defends, or you do.",
}
function Practice_info:Show(page, isFront, goOn) Guide_opentalk:open(page, goOn) end
-- `isFront`: from there one can shoot.
function Practice_info:ShowByIndex(drill, isFront, goOn)
    local freeKick = isFront and "Aim with the stick, then shoot over the wall or pass.\nSpot moves the ball."
                     or "Too far to shoot: pass, or play it high.\nSpot moves the ball."
    Guide_opentalk:open(drill == 2 and freeKick or drills[drill] or "", goOn)
end
return Practice_info
