-- The kits that there are, how they are printed, and which of them one can tell apart.
local ClothModuleService = {}

-- Where something is printed: its middle and its size, in shares of the kit's picture. The front is at 0.75 of its width,
-- the back at 0.25; a metre is all of its width, or half of its height. Legs have half of the width each, their front at a quarter of it.
local function place(x, y, wide, high) return { x = 1 / wide, y = 1 / high, z = 0.5 - x / wide, w = 0.5 - y / high } end
local layout = {
    mat_teamemblem_up = place(0.825, 0.265, 0.085, 0.0425), mat_teamemblem_down = place(0.63, 0.573, 0.07, 0.035),
    mat_teamsponsor = place(0.75, 0.2, 0.21, 0.034),
    mat_name = place(0.25, 0.285, 0.36, 0.026), mat_num_up = place(0.25, 0.205, 0.28, 0.105), mat_num_down = place(0.13, 0.573, 0.085, 0.035),
}

-- Files of clothes/clothes/. Those in two colours look like their mixture from afar.
local patterns = { "plain", "stripes", "sash", "hoops", "halves", "quarters" }
local isFinished = { quarters = true }                   -- a picture of clothes/classic/, whatever colours the club has
-- Colours of the kit, counted from 0, in the strips beside a team's name.
local strips = { plain = { 0, 1 }, stripes = { 0, 1, 0 }, sash = { 0, 1 }, hoops = { 0, 1, 0 }, halves = { 0, 1 }, quarters = { 0, 1 } }
local isMixed = { stripes = true, hoops = true, halves = true, quarters = true }

function ClothModuleService:CSGetClothDataByFontId(id)
    local pattern = patterns[id] or patterns[1]
    local kit = { template_id = id, template_type = isFinished[pattern] and 3 or 1, clothes_texture2d_N = pattern, clothes_texture2d_S = pattern, clothes_texture2d_E = pattern,
                  battle_colorbar = strips[pattern] }
    for name, where in pairs(layout) do kit[name] = where end
    return kit
end

-- Some cloth has relief, and some shines: pictures of the same name in clothes/normal/ and clothes/gloss/.
local hasRelief, hasGloss = { stripes = true }, { sash = true }
function ClothModuleService:feelOf(pattern) return hasRelief[pattern] and pattern or "", hasGloss[pattern] and pattern or "" end

-- Letters are as wide as their pictures.
function ClothModuleService:CSGetFontWidthByFontId(font, character) return 0 end
function ClothModuleService:CSGetNameFontWidthByFontId(font, character) return 0 end

-- Shirts with this collar, below "cloth/" of a figure's folder; {0} is his build.
local necks = { "{0}_round", "{0}_polo" }
function ClothModuleService:CSGetNeckResName(id, isLong) return necks[id] and necks[id] .. (isLong and "_long" or "") or "" end

-- Parts of figures that a kit brings along, in place of the footballer's own. A team names them by number, in the column
-- "replaced parts" of its row; some belong to a cut.
local parts = { { name = "pants", resMesh = "pants/trousers", resMat = "cloth/kit" }, { name = "pants", resMesh = "pants/knee", resMat = "cloth/kit" } }
local partOfCut = { quarters = 2 }
function ClothModuleService:CSGetModelUnitDataById(id, isLowModel) return parts[id] end
function ClothModuleService:CSGetModelUnitDataByClothId(id, isLowModel) return parts[partOfCut[patterns[id]]] end

-- ---- kits that are alike ----

-- As eyes see it: green counts most. Black and white are 765 apart.
function ClothModuleService:GetDistance(a, b)
    local r, g, bl = a.r - b.r, a.g - b.g, a.b - b.b
    return 255 * math.sqrt(2 * r * r + 4 * g * g + 3 * bl * bl)
end
function ClothModuleService:GetColorSimilarThreshold() return 130 end

local function fromAfar(colours, pattern)
    local first, second = colours[1] or { r = 1, g = 1, b = 1 }, colours[2]
    if not isMixed[pattern] or not second then return first end
    return { r = (first.r + second.r) / 2, g = (first.g + second.g) / 2, b = (first.b + second.b) / 2 }
end
function ClothModuleService:CSGetNeedClothCompareDistance(coloursA, coloursB, kitA, kitB)
    return self:GetDistance(fromAfar(coloursA, patterns[kitA]), fromAfar(coloursB, patterns[kitB]))
end
function ClothModuleService:CSIsClothColorSimiliar(coloursA, coloursB, kitA, kitB)
    return self:CSGetNeedClothCompareDistance(coloursA, coloursB, kitA, kitB) < self:GetColorSimilarThreshold()
end
function ClothModuleService:IsClothColorSimiliar(coloursA, coloursB) return self:CSIsClothColorSimiliar(coloursA, coloursB, 1, 1) end

return ClothModuleService
