-- Emblems: files of teamemblem/floor/ and teamemblem/pattern/, and which club has which of them in which colours.
local TeamEmblemService = {}

-- `deviant`: where the pattern lies on the floor, in pixels of 256, and how much smaller it is.
local floors = { [0] = "roundel", "roundel", "shield", "pennant" }
local deviants = { [0] = "0;0;0.72", "0;0;0.72", "0;4;0.74", "0;0;0.66" }
local patterns = { [0] = "star", "lighthouse", "hill", "star", "anchor" }

local function rgb(hex) return { r = (hex >> 16 & 255) / 255, g = (hex >> 8 & 255) / 255, b = (hex & 255) / 255, a = 1 } end
local clubs = {
    { floor = 1, pattern = 1, floorColors = { 0xF2C230, 0x1F4E9E }, patternColors = { 0xFFFFFF, 0xF2C230 } },
    { floor = 2, pattern = 2, floorColors = { 0x3A1C10, 0xF4E3C1 }, patternColors = { 0xB5542B, 0xE0A030 } },
    { floor = 3, pattern = 4, floorColors = { 0x12351F, 0x2E8B57 }, patternColors = { 0xFFFFFF, 0xE07B39 } },
    { floor = 1, pattern = 3, floorColors = { 0x2B2B33, 0xD9D9E3 }, patternColors = { 0xC22B3A, 0xFFFFFF } },
    { floor = 2, pattern = 3, floorColors = { 0xF4D35E, 0x6B2D8F }, patternColors = { 0xF4D35E, 0xFFFFFF } },
    { floor = 1, pattern = 4, floorColors = { 0x073B3A, 0x0E7C7B }, patternColors = { 0xFFFFFF, 0xD62246 } },
    { floor = 3, pattern = 2, floorColors = { 0x081C15, 0xD8F3DC }, patternColors = { 0x1B4332, 0xF4A259 } },
    { floor = 2, pattern = 4, floorColors = { 0xEF233C, 0x2B2D42 }, patternColors = { 0xFFFFFF, 0xEF233C } },
    { floor = 3, pattern = 1, floorColors = { 0x6A3500, 0xF77F00 }, patternColors = { 0xFFFFFF, 0x003049 } },
    { floor = 1, pattern = 2, floorColors = { 0x1F6FB2, 0xF1F1F1 }, patternColors = { 0x5A6675, 0x1F6FB2 } },
    { floor = 3, pattern = 3, floorColors = { 0x1A1A1A, 0xFFD23F }, patternColors = { 0x1A1A1A, 0x540D6E } },
    { floor = 2, pattern = 1, floorColors = { 0x4A2C17, 0x9C6644 }, patternColors = { 0xFFE8C2, 0xFFFFFF } },
}
local function coloursOf(list)
    local colours = {}
    for i, hex in ipairs(list) do colours[i] = rgb(hex) end
    return colours
end
local function clubOf(id) return clubs[id] or clubs[1] end

function TeamEmblemService:getEmblemConfigById(id)
    local club = clubOf(id)
    return { id = id, emblemfloor_id = club.floor, floorColor = coloursOf(club.floorColors), emblempattern_id = club.pattern,
             patternColor = coloursOf(club.patternColors), emblemlist = 1, icon_emblem = "" }
end
function TeamEmblemService:setSelfEmblemInfoById(id)
    local club = clubOf(id)
    return { ID = id, floorID = club.floor, patternID = club.pattern, floorColor = coloursOf(club.floorColors), patternColor = coloursOf(club.patternColors) }
end

function TeamEmblemService:GetEmblemConfigByIdAndType(id, type)                    -- 1 floor, 2 pattern
    local names = type == 1 and floors or patterns
    local name = names[id] or names[0]
    return { type = type, id = id, resource = name, name = name, deviant = type == 1 and (deviants[id] or deviants[0]) or "" }
end
function TeamEmblemService:GetEmblemConfigById(id) return self:GetEmblemConfigByIdAndType(id, 1) end

-- As a match's set-up has it: colours are 0xRRGGBBAA.
function TeamEmblemService:describe(id)
    local club = clubOf(id)
    local function packed(list)
        local colours = {}
        for i, hex in ipairs(list) do colours[i] = hex << 8 | 255 end
        return colours
    end
    return { ID = id, FloorID = club.floor, PatternID = club.pattern, FloorColor = packed(club.floorColors), PatternColor = packed(club.patternColors) }
end

-- As it is on shirts.
function TeamEmblemService:picture(id)
    local club = clubOf(id)
    local x, y, scale = deviants[club.floor]:match("(%-?%d+);(%-?%d+);([%d.]+)")
    return LuaObsoleteHelper.GetEmblemFloorTextureTest(floors[club.floor], patterns[club.pattern], coloursOf(club.floorColors), coloursOf(club.patternColors),
                                                       256, tonumber(x), tonumber(y), tonumber(scale))
end

return TeamEmblemService
