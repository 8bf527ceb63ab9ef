-- A footballer in a window of the program, which says whom it wants and in which kit, and hears when he is there.
local Figure = require("Common/Figure")
local json = require("cjson")

local CommonModelView = {}
function CommonModelView:new() return setmetatable({}, { __index = CommonModelView }) end

function CommonModelView:kit()
    local cloth = json.decode(self.CSClothInfoStr)
    return { clothId = cloth.TemplateID, neckId = cloth.NeckID, fontId = cloth.FontID, nameFontId = cloth.NameFontID,
             colours = Figure.coloursOf(cloth.BodyColors), emblem = self.CSEmblemTex, sponsor = self.CSSponsor }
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
