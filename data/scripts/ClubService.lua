-- What the club has: its ball and its pitches, and who pays for its shirts.
local ClubService = {}

function ClubService:CSGetCurBallID() return 1 end
function ClubService:CSGetBall(id) return "leather" end                    -- a file of models/balls/

local home, training = { id = 1, name = "Home", res = "pitch" }, { id = 2, name = "Training ground", res = "training" }    -- scenes
local byNight = { id = 1, name = "Home", res = "pitch_night" }
function ClubService:CSGetCurGroundIDByType(type) return type == 1 and home.id or training.id end     -- 2: training, 3: the tutorial
function ClubService:CSGetGround(id, timestamp, timezone)                  -- seconds since 1970 as a text; "0": by day
    local seconds = tonumber(timestamp) or 0
    local hour = (seconds // 3600 + timezone) % 24
    if id == training.id then return training end
    return seconds > 0 and (hour >= 19 or hour < 7) and byNight or home
end
function ClubService:CSGetGroundEffect(scene)                              -- files of models/effects/
    if scene == training.res then return end                               -- where nobody watches
    return { res = scene, effect_goal = "flags,paper_rain", tv_info = "screen", extra_window = "UI/Fight/FightExtra_Home",
             player_shadow_type = scene == byNight.res and 2 or 1 }            -- 2: four faint ones, of floodlights
end

local sponsors = { "ferry", "bread", "tea" }
function ClubService:CSGetSponsorResNameById(id) return "sponsor_" .. (sponsors[id] or sponsors[1]) end

-- What a club has earned: a frame around its emblem, and a title of two words in a box.
function ClubService:getHeadFreamNameById(id) return id > 0 and "headframe_ring" or "" end
local prefixes, suffixes = { "Proud", "Young", "Feared" }, { "challengers", "wanderers", "champions" }
local inks = { "FFFFFF", "FFD27A" }                                        -- RRGGBB
function ClubService:GetTitleBox(id) return id > 0 and "titlebox_plain" or "" end
function ClubService:GetTitleBoxBg(id) return "" end
function ClubService:GetTitlePartical(id) return "" end
function ClubService:BoxTextColor(id) return inks[id] or inks[1] end
function ClubService:TitleIsGuild(id) return false end
function ClubService:GetTitleText(id)                                      -- suffixes have numbers from 101
    return id > 100 and (suffixes[id - 100] or "") or prefixes[id] and prefixes[id] .. " " or ""
end

return ClubService
