-- What the club has: its balls and its pitches. There is one of each.
local ClubService = {}

function ClubService:CSGetCurBallID() return 1 end
function ClubService:CSGetBall(id) return "leather" end                    -- a file of models/balls/

function ClubService:CSGetCurGroundIDByType(type) return 1 end
function ClubService:CSGetGround(id, timestamp, timezone)                  -- the scene `res`
    return { id = 1, name = "Home", res = "pitch" }
end
function ClubService:CSGetGroundEffect(scene)                              -- files of models/effects/
    return { res = scene, effect_goal = "flags" }
end

return ClubService
