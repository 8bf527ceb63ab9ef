-- What the club has: its balls and its pitches, one of each, and who pays for its shirts.
local ClubService = {}

function ClubService:CSGetCurBallID() return 1 end
function ClubService:CSGetBall(id) return "leather" end                    -- a file of models/balls/

function ClubService:CSGetCurGroundIDByType(type) return 1 end
function ClubService:CSGetGround(id, timestamp, timezone)                  -- the scene `res`
    return { id = 1, name = "Home", res = "pitch" }
end
function ClubService:CSGetGroundEffect(scene)                              -- files of models/effects/
    return { res = scene, effect_goal = "flags", tv_info = "screen" }
end

local sponsors = { "ferry", "bread", "tea" }
function ClubService:CSGetSponsorResNameById(id) return "sponsor_" .. (sponsors[id] or sponsors[1]) end

return ClubService
