-- What the program asks about its player and about the numbers that designers may change.
local GamePlayerService = {}

local defaultValues = {}
for _, row in ipairs(ConfigReader.ReadCSV("lobby/default_value")) do defaultValues[row.id] = row end

function GamePlayerService:getDefaultvalueconfig(id) return defaultValues[id] end

-- Which characters a text field takes: a list of {"use": true, "rule": "regular expression"}. Empty: all.
function GamePlayerService:CSGetInputValidConfigData() return "" end

-- The edges of a screen that no button may touch; nothing for a plain rectangle.
function GamePlayerService:CSGetIphoneXConfigData(deviceModel) return nil end

-- What figures do in the showroom when somebody taps them: states of xplayable/config.json. After each they may do any other.
function GamePlayerService:CSGetPlayerUIAnimationConfigDataList()
    local rows, weights = {}, { HandsOnHips = 3, Stretch = 2, Hop = 2, Applaud = 2, Fist = 1 }
    for name, weight in pairs(weights) do
        for _, mirror in ipairs({ false, true }) do        -- the same for who stands at the right of a match's room
            rows[#rows + 1] = { ControllerName = "footballer", ActionName = name, weight = weight, mirror = mirror }
        end
    end
    return { configs = rows }
end

return GamePlayerService
