-- Footballers, formations and kits, as far as the program asks for them.
local TeamManageService = {}

local function byNumber(name, key)
    local rows = {}
    for _, row in ipairs(ConfigReader.ReadCSV(name)) do rows[row[key]] = row end
    return rows
end
local footballers = byNumber("lobby/footballers", "ID")
local kits = byNumber("lobby/ai_cloth_color_config", "id")

-- ---- formations: who plays where, from the goalkeeper to the front and from right to left ----

-- `type`: 1 with four men at the back, 2 with three, 3 with five. Set pieces are taken by these places of the line-up, counted from 0.
local formations = {
    { id = 43300, type = 1, name = "4-3-3", places = "GK RB CB CB LB CM CDM CM RW ST LW", penalty = 9, freeKick = 7, corner = 6 },
    { id = 34300, type = 2, name = "3-4-3", places = "GK CB CB CB RM CM CM LM RW ST LW", penalty = 9, freeKick = 6, corner = 5 },
    { id = 53200, type = 3, name = "5-3-2", places = "GK RB CB CB CB LB CM CDM CM RS LS", penalty = 9, freeKick = 8, corner = 6 },
}
local types = { "Four at the back", "Three at the back", "Five at the back" }
local lines = {
    GK = "keeper", RB = "back", CB = "back", LB = "back", RWB = "back", LWB = "back",
    CDM = "middle", RM = "middle", CM = "middle", LM = "middle", CAM = "middle",
    LW = "front", CF = "front", RW = "front", RS = "front", ST = "front", LS = "front",
}
local depths = { keeper = -410, back = -220, middle = 20, front = 280 }    -- on the drawn pitch, whose middle is 0

-- A record of the formation, with its men side by side in their lines.
local function layOut(formation)
    local layout = FormationUIConfigData.New()
    layout.id, layout.name, layout.type_name, layout.typeId = formation.id, formation.name, types[formation.type], formation.type
    local men = {}
    for place in formation.places:gmatch("%a+") do
        men[#men + 1] = place
        men[lines[place]] = (men[lines[place]] or 0) + 1
    end
    local placed = {}
    for slot, place in ipairs(men) do
        local line = lines[place]
        placed[line] = (placed[line] or 0) + 1
        local across = ((placed[line] - 0.5) / men[line] - 0.5) * 480
        layout:SetFormationPosition(slot, place)
        layout:SetVectorValue("p" .. slot, depths[line], across)
        layout:SetVectorValue("sp" .. slot, depths[line], across)
    end
    return layout
end

local layouts = {}
for _, formation in ipairs(formations) do
    formations[formation.id], layouts[formation.id] = formation, layOut(formation)
end

function TeamManageService:CSGetFormationUIConfigData(id) return layouts[id] end

function TeamManageService:CSGetFormationUIConfigDataList()
    local list = {}
    for i, formation in ipairs(formations) do list[i] = layouts[formation.id] end
    return list
end

function TeamManageService:CSGetFormationConfig(id)
    local formation = formations[id]
    if not formation then return nil end
    return {
        id = id, default_penalty_player = formation.penalty, default_frontfreekick_player = formation.freeKick,
        default_backfreekick_player = formation.freeKick, default_farfreekick_player = formation.freeKick,
        default_leftcorner_player = formation.corner, default_rightcorner_player = formation.corner,
    }
end

local function placeIn(formationId, slot)                -- slot: from 0
    local layout = layouts[formationId]
    return layout and slot >= 0 and slot <= 10 and layout["pts" .. slot + 1] or ""
end

-- ---- footballers ----

local decisive = {
    keeper = { "gk_saveball", "gk_station", "gk_reaction", "gk_controlball", "gk_bigfoot", "jump" },
    back = { "tackling", "mark", "steals", "strong", "head", "station" },
    middle = { "passshort", "passlong", "view", "controlball", "dribble", "sp" },
    front = { "shoot", "speed", "dribble", "head", "reaction", "shootstrong" },
}

local function average(card, names)
    local sum = 0
    for _, name in ipairs(names) do sum = sum + card[name] end
    return sum // #names
end

-- Referees and linesmen: they have cards like footballers, though nobody ever signs them.
local officials = {
    { name = "Odran Vell", height = 184 }, { name = "Tibor Askelund", height = 178 }, { name = "Ruy Camberon", height = 191 },
}
local function official(id)
    local card = PlayerPropertyConfigData.New()
    card.ID, card.name, card.cloth_name, card.height = id, officials[id].name, officials[id].name, officials[id].height
    card.high_model, card.low_model, card.runActionType, card.expert_foot = "referee_" .. id, "referee_" .. id, 1, 2
    for _, rating in ipairs({ "speed", "accelerate", "sp", "flexible", "balance", "reaction" }) do card[rating] = 200 end
    return card
end

-- The other places of his line.
local function placesBeside(first, second)
    local places = {}
    for place, line in pairs(lines) do
        if line == lines[first] and place ~= first and place ~= second then places[#places + 1] = place end
    end
    return places
end

-- A footballer's card. Level and grade make him better; where he has not learnt to play, he is worse.
local function cardOf(templateID, level, grade, place)
    if officials[templateID] then return official(templateID) end
    local row = footballers[templateID]
    if not row then return nil end
    local card = row:card()
    card.level, card.grade = level, grade
    local share = 1 + 0.002 * (level - 1) + 0.02 * grade
    if place ~= "" and place ~= card.good_at then share = share * (place == card.may_at and 0.97 or 0.9) end
    card:scale(share, 300)
    card.score = average(card, decisive[lines[place ~= "" and place or card.good_at]]) // 3     -- of 100
    card.viewScore = card.score
    card.qualityBgSmall = "quality_" .. (card.score >= 85 and "gold" or card.score >= 75 and "silver" or "bronze")
    card.bestList, card.betterList, card.goodList = { card.good_at }, { card.may_at }, placesBeside(card.good_at, card.may_at)
    return card
end

function TeamManageService:CSGetPlayerPropertyConfigData(templateID, level, grade, place, coach)
    return cardOf(templateID, level, grade, place)
end

function TeamManageService:CSGetPlayerPropertyValue(templateID, level, grade, name)
    local card = cardOf(templateID, level, grade, "")
    return card and card[name]
end

-- { footballer, grade, level, formation, place }
function TeamManageService:CSGetPlayerScoreInLineup(asked)
    local card = cardOf(asked[1], asked[3], asked[2], placeIn(asked[4], asked[5]))
    return card and card.score
end

-- { formation, then footballer, grade and level of each }: how good the front, the middle, the back and all eleven are.
function TeamManageService:CSGetLineupAverageScores(asked, isReal)
    local sums, counts = { front = 0, middle = 0, back = 0, all = 0 }, { front = 0, middle = 0, back = 0, all = 0 }
    for slot = 0, math.min(10, (#asked - 1) // 3 - 1) do
        local place = placeIn(asked[1], slot)
        local card = cardOf(asked[2 + slot * 3], asked[4 + slot * 3], asked[3 + slot * 3], place)
        if card then
            local line = lines[place] == "keeper" and "back" or lines[place] or "middle"
            for _, group in ipairs({ line, "all" }) do
                sums[group], counts[group] = sums[group] + card.score, counts[group] + 1
            end
        end
    end
    local scores = {}
    for i, group in ipairs({ "front", "middle", "back", "all" }) do scores[i] = sums[group] // math.max(1, counts[group]) end
    return scores
end

-- Until there is a squad to choose from, the user plays with the first team.
function TeamManageService:GetSelfLineupAverageScore(isReal)
    local team = ConfigReader.ReadCSV("lobby/t_ai_team_config")[1]
    local asked = { team.ai_formation_id }
    for i = 1, 11 do
        for number in team["player" .. i]:gmatch("%d+") do asked[#asked + 1] = tonumber(number) end
    end
    return self:CSGetLineupAverageScores(asked, isReal)[4]
end

local function scoreColour(score)
    return score >= 85 and { r = 1, g = 0.8, b = 0.2, a = 1 } or score >= 75 and { r = 0.4, g = 0.9, b = 0.5, a = 1 }
        or { r = 0.9, g = 0.9, b = 0.9, a = 1 }
end

function TeamManageService:CSGetScoreColor(templateID)
    local card = cardOf(templateID, 1, 0, "")
    return scoreColour(card and card.score or 0)
end

-- The six corners of the diagram on a footballer's card.
local diagram = {
    { "CODETEXT_SPEED", "speed", "accelerate" }, { "CODETEXT_SHOOT", "shoot", "shootstrong" },
    { "CODETEXT_PASS", "passshort", "passlong" }, { "CODETEXT_DRIBBLE", "dribble", "controlball" },
    { "CODETEXT_DEFENCE", "tackling", "mark" }, { "CODETEXT_STRONG", "strong", "sp" },
}
function TeamManageService:GetPlayerUIPropertys(templateID, level, grade, formationID, slot)
    local card = cardOf(templateID, level, grade, placeIn(formationID, slot))
    local points, names, colors = {}, {}, {}
    for i, corner in ipairs(card and diagram or {}) do
        points[i], names[i] = average(card, { corner[2], corner[3] }), corner[1]       -- 300 is the best
        colors[i] = scoreColour(points[i] // 3)
    end
    return { points = points, names = names, colors = colors }
end

-- Texts that hold a footballer each. Of two with the same number, the later one takes the next that is free.
function TeamManageService:CSGetModelNumbers(texts)
    local numbers, taken = {}, {}
    for i, text in ipairs(texts) do
        local row = footballers[require("cjson").decode(text).FootballerID]
        local number = row and row.number or 1
        while taken[number] do number = number % 99 + 1 end
        numbers[i], taken[number] = number, true
    end
    return numbers
end

-- Special moves: rows of match/SpmoveConfig.
local moveNames = {
    [999] = "Trickster", [1009] = "Low volley", [1010] = "Flying header", [1011] = "Backheel", [1013] = "Crosses",
    [1014] = "One touch", [1015] = "Firm pass", [1016] = "Flat long ball", [1019] = "Header", [1020] = "Long shot",
    [1022] = "First-time shot", [1023] = "Overhead kick", [1027] = "Overhead clearance", [1029] = "Never tired",
    [1030] = "Super sub", [1031] = "Long throw", [1032] = "Low punt", [1035] = "Free kicks",
    [1036] = "Penalty killer", [1037] = "Penalties", [1038] = "Scalpel", [1039] = "Rock", [1040] = "Innocent face",
    [1041] = "Sliding tackle", [1042] = "Elbows", [1043] = "Sweeper", [1044] = "Stays on his line",
    [1045] = "Sees everything",
}
local movePictures = { [1020] = "spmove_1020", [1022] = "spmove_1022" }
function TeamManageService:GetStuntConfigById(id)
    local icon = movePictures[id] or "star"
    return { id = id, name = moveNames[id] or "", icon = icon, bg = "spmove_bg", gesture_icon = icon, active_spmove = 1 }
end

-- ---- kits ----

function TeamManageService:CSGetAIClothColorConfigDataById(id) return kits[id] end

-- The referee's shirt is the one that differs most from both teams. Shorts and socks are dark with each of them.
local refereeKits = { { 155, 224, 74 }, { 240, 220, 60 }, { 220, 70, 130 }, { 90, 200, 220 } }
function TeamManageService:CSGetRefereeClothDatas(clothA, colorsA, clothB, colorsB)
    local best, farthest = refereeKits[1], -1
    for _, kit in ipairs(refereeKits) do
        local nearest = math.huge
        for _, shirt in ipairs({ colorsA[1], colorsB[1] }) do
            local distance = math.abs(shirt.r - kit[1] / 255) + math.abs(shirt.g - kit[2] / 255) + math.abs(shirt.b - kit[3] / 255)
            nearest = math.min(nearest, distance)
        end
        if nearest > farthest then best, farthest = kit, nearest end
    end
    local chosen = RefereeClothColors.New()
    local ink = 2 * best[1] + 4 * best[2] + best[3] > 900 and 20 or 235
    for _, i in ipairs({ 0, 4, 6 }) do chosen:setColor(i, best[1], best[2], best[3]) end      -- also the shorts' stripe and the socks' tops
    for _, i in ipairs({ 1, 2, 3, 5 }) do chosen:setColor(i, 38, 40, 45) end
    for i = 7, 9 do chosen:setColor(i, ink, ink, ink) end                  -- what is printed
    return chosen
end

return TeamManageService
