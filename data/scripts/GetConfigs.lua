-- Tables that the program asks for by name and value.
local GetConfigs = {}

local tables = { t_ai_team_config = "lobby/t_ai_team_config" }
local FIRST, LAST, ALL, MIN, MAX = 1, 2, 3, 4, 5        -- any other number: every row that has the value

function GetConfigs:GetConfigs(configName, choice, paramName, paramValue)
    local rows = tables[configName] and ConfigReader.ReadCSV(tables[configName]) or {}
    if choice == ALL then return rows end
    if choice == MIN or choice == MAX then
        table.sort(rows, function(a, b) return a[paramName] < b[paramName] end)
        return { rows[choice == MIN and 1 or #rows] }
    end
    local found = {}
    for _, row in ipairs(rows) do
        if tostring(row[paramName]) == paramValue then found[#found + 1] = row end
    end
    if choice == FIRST or choice == LAST then return { found[choice == FIRST and 1 or #found] } end
    return found
end

return GetConfigs
