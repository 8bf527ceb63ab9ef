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
    local moves = {
        { ActionName = "HandsOnHips", weight = 3 }, { ActionName = "Applaud", weight = 2 },
        { ActionName = "Stretch", weight = 2, CurActionPostName = "Idle1" },           -- he ends what he does first
        { ActionName = "Hop", weight = 2, PreActionName = "Stretch" },
        { ActionName = "Fist", weight = 1, PreActionName = "HandsOnHips", limitDrag = true },      -- towards who looks at him
        { ActionName = "HandsOnHips", weight = 2, onlyInHall = true },                 -- by himself, while nobody taps him
        { ActionName = "Stretch", weight = 1, onlyInHall = true },
    }
    local rows = {}
    for _, move in ipairs(moves) do
        for _, mirror in ipairs({ false, true }) do        -- the same for who stands at the right of a match's room
            local row = { ControllerName = "footballer", mirror = mirror }
            for name, value in pairs(move) do row[name] = value end
            rows[#rows + 1] = row
        end
    end
    return { configs = rows }
end

return GamePlayerService
