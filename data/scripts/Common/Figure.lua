-- Footballers of the lobby, dressed as on the pitch.
--     Figure.load(self.cs, team, card, function(man, cloth) ... end)     `team`: a row of "lobby/t_ai_team_config"
-- The figure comes in a later frame; of several that one window asks for, only the latest.
local ClothModuleService = require("ClothModuleService")
local ClubService = require("ClubService")
local TeamEmblemService = require("TeamEmblemService")
local TeamManageService = require("TeamManageService")

local Figure = {}

local function coloursOf(text)
    local colours = {}
    for hex in text:gmatch("%x+") do
        local function part(at) return tonumber(hex:sub(at, at + 1), 16) / 255 end
        colours[#colours + 1] = { r = part(1), g = part(3), b = part(5), a = 1 }
    end
    return colours
end

-- What a man of the team wears, in the field or in goal. Collar and parts are the same for all, as on the pitch.
function Figure.kitOf(team, isKeeper)
    local row = TeamManageService:CSGetAIClothColorConfigDataById(team.cloth_color)
    return {
        clothId = isKeeper and row.cloth_type_gk or row.cloth_type, cutId = row.cloth_type, neckId = row.neck_id,
        colours = coloursOf(isKeeper and row.cloth_color_gk or row.cloth_color), fontId = team.numberfont, nameFontId = team.namefont,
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
