-- Footballers of the lobby, dressed as on the pitch.
--     Figure.load(self.cs, team, card, function(man, cloth) ... end)     `team`: a row of "lobby/t_ai_team_config"
-- The figure comes in a later frame; of several that one window asks for, only the latest.
local BattleService = require("BattleService")
local ClothModuleService = require("ClothModuleService")
local ClubService = require("ClubService")
local TeamEmblemService = require("TeamEmblemService")

local Figure = {}

function Figure.coloursOf(packed)                                              -- 0xRRGGBBAA
    local colours = {}
    for i, colour in ipairs(packed) do
        local function part(bits) return (colour >> bits & 255) / 255 end
        colours[i] = { r = part(24), g = part(16), b = part(8), a = 1 }
    end
    return colours
end

-- What a man of the team wears at home, in the field or in goal. Collar and parts are the same for all, as on the pitch.
function Figure.kitOf(team, isKeeper)
    local kits = BattleService:kitsOf(team)
    local worn, usual = kits[isKeeper and 2 or 1], kits[1]
    return {
        clothId = worn.templateId, cutId = usual.templateId, neckId = usual.clothNeckId,
        colours = Figure.coloursOf(worn.colors), fontId = team.numberfont, nameFontId = team.namefont,
        sponsorId = team.sponsor_id, emblem = TeamEmblemService:picture(team.emblem_id), replaceIds = team.replaceIds,
    }
end

-- `cloth`: the figure's kit material.
function Figure.dress(cs, man, cloth, kit, card)
    local config = ClothModuleService:CSGetClothDataByFontId(kit.clothId)
    local name = config.clothes_texture2d_N
    local isClassic = config.template_type == 3
    local picture = not isClassic and LuaObsoleteHelper.GetCloth2D(name):parseWithoutCompressAndReadable(kit.colours) or nil
    local relief, gloss = ClothModuleService:feelOf(name)
    LuaObsoleteHelper.SetPlayerModelClothTexture(cloth, picture, relief, gloss, isClassic and name or "")
    cs:setHighModelClothOtherTexture(cloth, kit.emblem, nil, kit.clothId)
    cs:SetHighModelClothSponsorTex(man, kit.sponsor or ClubService:CSGetSponsorResNameById(kit.sponsorId))
    cs:SetHighModelClothSponsorColor(man, kit.colours[10])
    cs:SetHighModelClothNameAndNumTex(man, kit.fontId, card.model_number, card.cloth_name, kit.nameFontId)
    cs:SetHighModelClothNameAndNumColor(man, kit.colours[8], kit.colours[8], kit.colours[9])
end

function Figure.load(cs, team, card, callback)
    local isKeeper = card.good_at == "GK"
    local kit = Figure.kitOf(team, isKeeper)
    cs:LoadHighModel(card.high_model, isKeeper, kit.neckId, function(man) callback(man, kit) end, kit.cutId, kit.replaceIds, "")
end

-- What is destroyed goes only at the end of the frame, in which his successor is already seen.
function Figure.remove(cs, man)
    man:setActive(false)
    cs:destroy(man)
end

return Figure
