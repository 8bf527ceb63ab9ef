-- What a match is made of. The program also reads these fields, which the lobby fills before it starts a match:
--     roomInfoStr, ownTeamInfoStr, oppTeamInfoStr, coachBattleStr, coachScriptStr, coachExpectData   JSON texts
--     ownTeamFootballers, oppTeamFootballers                                                         lists of cards
local json = require("cjson")
local TeamManageService = require("TeamManageService")
local TeamEmblemService = require("TeamEmblemService")
local ClothModuleService = require("ClothModuleService")
local GetConfigs = require("GetConfigs")
local SettingService = require("SettingService")
local CoachBattleWindow = require("Fight/CoachBattleWindow")
local coachWindow = "Fight/CoachBattleWindow"

local BattleService = { coachBattleData = { teamA = {}, teamB = {} }, ownTeamFootballers = {}, oppTeamFootballers = {} }

-- ---- the rules of a kind of game ----

local rules = {}
for _, row in ipairs(ConfigReader.ReadCSV("lobby/match_property_config")) do rules[row.match_type] = row end

-- A game against the computer has the negative number of its game.
function BattleService:GetMatchConfig(gameType)
    local rule = rules[math.abs(gameType)] or rules[0]
    local text = {}
    for _, name in ipairs({ "stop", "emoji", "exchange", "distantview", "penalty", "quit", "trusteeship", "giveup", "matchtime",
                            "hide_btn", "match_negative", "playback_restart", "dynamic_ai_enable" }) do
        text[name] = rule[name]
    end
    text.match_type = gameType
    return json.encode(text)
end

-- "own goals, theirs, whether the computer is held back, by how many goals it may differ". It adapts to the score, but no
-- further than its own level allows: who chooses a weak opponent shall meet one.
function BattleService:CSComputeExpectedScore(ownScore, opponentScore, gameType)
    local lead = (ownScore - opponentScore) // 5
    return string.format("%d,%d,1,1", math.max(0, 1 + lead), math.max(0, 1 - lead))
end

-- ---- teams that the computer leads ----

-- Number, name and sponsor lie on both colours of a shirt. If theirs can't be told from both, they get the first ink that can,
-- or the best one.
local function printOn(colors, inks)
    local function split(colour) return { r = (colour >> 24) / 255, g = (colour >> 16 & 255) / 255, b = (colour >> 8 & 255) / 255 } end
    local function distance(a, b) return ClothModuleService:GetDistance(split(a), split(b)) end
    local best, enough = -1, ClothModuleService:GetColorSimilarThreshold()
    for _, ink in ipairs({ colors[8], table.unpack(inks) }) do
        local nearest = math.min(distance(ink, colors[1]), distance(ink, colors[2]))
        if best < enough and nearest > best then best, colors[8], colors[10] = nearest, ink, ink end
    end
end

-- Kits 1, 3 and 5 are for the field, 2, 4 and 6 for the goal. Away from home the first two colours change places; the third kit is dark.
function BattleService:kitsOf(team)
    local look = TeamManageService:CSGetAIClothColorConfigDataById(team.cloth_color)
    local all = {}
    for i = 1, 6 do
        local isKeeper = i % 2 == 0
        local colors = {}
        for colour in (look and (isKeeper and look.cloth_color_gk or look.cloth_color) or ""):gmatch("%x+") do
            colors[#colors + 1] = tonumber(colour .. "FF", 16)
        end
        local inks = { colors[8], colors[3], 0xFFFFFFFF, 0x101010FF }
        if i == 5 then                                         -- all dark, with the shirt's colour on it
            for _, k in ipairs({ 1, 4, 6 }) do colors[k + 1] = colors[1] end
            for _, k in ipairs({ 1, 4, 6 }) do colors[k] = colors[3] end
            for k = 8, 10 do colors[k] = 0xFFFFFFFF end
        elseif i > 2 and not isKeeper then
            for _, k in ipairs({ 1, 4, 6 }) do colors[k], colors[k + 1] = colors[k + 1], colors[k] end     -- shirt, shorts, socks
            colors[8], colors[9], colors[10] = colors[2], colors[5], colors[2]                           -- and what is printed on them
        end
        if not isKeeper and look and look.cloth_type ~= 1 then printOn(colors, inks) end                 -- 1: one colour
        all[i] = {
            Id = i, templateId = look and (isKeeper and look.cloth_type_gk or look.cloth_type) or 1, colors = colors,
            clothNeckId = look and (isKeeper and look.neck_id_gk or look.neck_id) or 1,
            fontId = team.numberfont, nameFontId = team.namefont, sponsorId = team.sponsor_id,
            replaceIds = team.replaceIds[1] and team.replaceIds,     -- JSON would write an empty list as a record
        }
    end
    return all
end

function BattleService:BuildAITeamInfo(id)
    local team = GetConfigs:GetConfigs("t_ai_team_config", 1, "id", tostring(id))[1]
    if not team then return "" end
    local footballers, starters, bench = {}, {}, {}
    self.oppTeamFootballers = {}
    for i = 1, 18 do
        local footballer, grade, level = team["player" .. i]:match("(%d+),(%d+),(%d+)")
        footballer, grade, level = tonumber(footballer), tonumber(grade), tonumber(level)
        footballers[i] = { FootballerUID = i, FootballerID = footballer, FootballerGrade = grade, FootballerLevel = level, Number = i }
        self.oppTeamFootballers[i] = TeamManageService:CSGetPlayerPropertyConfigData(footballer, level, grade, "", "")
        table.insert(i <= 11 and starters or bench, i)
    end
    return json.encode({
        accountIDStr = "0", name = team.team_full_name_na, shortName = team.team_full_name_na, level = team.ai_level,
        controllType = 1, controllerAIID = team.ai_team_level_id, localmatchTeamID = id, subsAutoMode = 1,
        avatarBoxID = team.avatar_box, ballID = team.ball_id, fieldID = team.playground_id,
        clothes = json.encode(self:kitsOf(team)), emblem = json.encode(TeamEmblemService:describe(team.emblem_id)),
        lineup = json.encode({ formationId = team.ai_formation_id, footballerUid = starters, understudyUid = bench }),
        footballers = json.encode(footballers),
        titleBoxId = team.titleBoxId, titlePrefixId = team.titlePrefixId, titleSuffixId = team.titleSuffixId,
    })
end

-- Until there is a squad to choose from, the user leads one of these teams. Level 0 is his: on Autoplay it is about as good as
-- its opponents.
function BattleService:TakeTeam(id)
    local team = json.decode(self:BuildAITeamInfo(id))
    team.controllType, team.controllerAIID = 0, 0
    SettingService:SetControlsOf(team)
    self.ownTeamInfoStr, self.ownTeamFootballers = json.encode(team), self.oppTeamFootballers
end

-- ---- the coach mode ----

-- Without a server it is played on the script of the tables, and its statistics show what such a match is like.
function BattleService:PrepareCoachMatch(own, opponent)
    self:TakeTeam(own)
    self.oppTeamInfoStr = self:BuildAITeamInfo(opponent)
    self.coachBattleStr = json.encode({ holding = true, randomSeed = os.time() % 100000, Ball = 1, FootballField = 1 })
    self.coachExpectData = json.encode({ TeamAControlRate = 5200, TeamAPassRate = 8200, TeamBPassRate = 7800 })
end

function BattleService:OnCoachBattleEnter()
    LuaUIHelper.open(coachWindow)
end
function BattleService:RefreshCoachBattleView() CoachBattleWindow:refresh(self.coachBattleData) end
function BattleService:RefreshCoachBattleEventView(entries) CoachBattleWindow:tell(entries) end
-- The window with the result leads back to the lobby.
function BattleService:OnCoachBattleEnd(isRecord)
    LuaUIHelper.close(coachWindow)
    LuaUIHelper.close("Fight/FightTransitionWindow02")
end
function BattleService:BuildCoachBattleInEditor() end

return BattleService
