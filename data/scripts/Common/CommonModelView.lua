-- A footballer in a window of the program, which says whom it wants and in which kit, and hears when he is there.
local Figure = require("Common/Figure")
local json = require("cjson")

local CommonModelView = {}
function CommonModelView:new() return setmetatable({}, { __index = CommonModelView }) end

function CommonModelView:kit()
    local cloth, colours = json.decode(self.CSClothInfoStr), {}
    for i, packed in ipairs(cloth.BodyColors) do                               -- 0xRRGGBBAA
        local function part(bits) return (packed >> bits & 255) / 255 end
        colours[i] = { r = part(24), g = part(16), b = part(8), a = 1 }
    end
    return { clothId = cloth.TemplateID, neckId = cloth.NeckID, fontId = cloth.FontID, nameFontId = cloth.NameFontID, colours = colours,
             emblem = self.CSEmblemTex, sponsor = self.CSSponsor }
end

function CommonModelView:onOpen()
    local kit = self:kit()
    self.cs:LoadHighModel(self.CSPropertyConfig.high_model, self.isGK, kit.neckId, function(man)
        self.man, self.cloth = man, self.cs:SetUIModel(man, self.cs:getGameObject(-1), self.CSScale)
        self.onModelLoaded(man)
    end, self.CSCutId, self.CSReplaceIds, self.CSShoes)
end

function CommonModelView:displayCloth()
    local kit = self:kit()
    LuaObsoleteHelper.setClothNick(self.man, kit.neckId)
    Figure.dress(self.cs, self.man, self.cloth, kit, self.CSPropertyConfig)
end

function CommonModelView:onClose()
    if self.man then self.cs:destroy(self.man) end
    self.man = nil
end

return CommonModelView
