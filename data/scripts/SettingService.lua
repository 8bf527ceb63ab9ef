-- What the user has set. The buttons on the screen are kept as JSON: for each control mode (the program's ControllMode) a
-- list of buttons, each with its kind, its place from the screen's lower right corner, and up to three commands: in its
-- middle, above and below. Codes are those of JoystickService.
local attack, defend, keeper, throwIn, goalKick, corner, kickOff = 1, 2, 3, 4, 5, 6, 7
local indirect, direct, quick, penalty, penaltyDefence, wall, noSwitch = 8, 9, 10, 11, 12, 13, 14

-- kind, x, y, size, then captions and codes, with a smaller caption below where one is needed. "Empty" is only a caption.
local pass, shoot, high, through = {"Pass", 1}, {"Shoot", 2}, {"High", 3}, {"Through", 4}
local rest = {"GestureHold", 0, 0, 1, {"", 11}}        -- no button: a finger that rests on the pitch
local modes = {
    [attack] = {rest, {"HoldUp", -120, 120, 1.15, pass, {"Fast", 12}}, {"HoldUp", -410, 100, 1, through, {"Lob", 7}},
                {"HoldUpDown", -270, 320, 1, shoot, {"Chip", 8}, {"Low", 9}}, {"Hold", -120, 360, 0.9, high},
                {"Hold", -270, 90, 0.9, {"Sprint", 63, "hold"}}},
    [defend] = {rest, {"Hold", -120, 120, 1.15, {"Press", 62, "hold"}}, {"Press", -410, 90, 1, {"Switch", 6}}, {"Press", -120, 290, 1, {"Tackle", 3}},
                {"Hold", -270, 260, 0.9, {"Help", 61, "hold"}}, {"Hold", -270, 90, 0.9, {"Sprint", 63, "hold"}}},
    [keeper] = {{"Hold", -120, 120, 1.1, {"Throw", 1}}, {"Hold", -270, 110, 1, {"Kick", 3}}, {"Press", -120, 280, 0.9, {"Put down", 4}}},
    [throwIn] = {{"Hold", -120, 120, 1.1, {"Throw", 1}}},
    [goalKick] = {{"Hold", -120, 120, 1.1, pass}, {"Hold", -270, 110, 1, high}},
    [corner] = {{"Hold", -120, 120, 1.1, pass}, {"Hold", -270, 110, 1, high}, {"Press", -120, 280, 0.9, {"Come", 4}}},
    [kickOff] = {{"Press", -120, 120, 1.1, {"Kick off", 1}}},
    [indirect] = {{"Hold", -120, 120, 1.1, pass}, {"Hold", -270, 110, 1, high}},
    [direct] = {{"Hold", -120, 120, 1.1, pass}, {"Hold", -270, 110, 1, high}, {"Hold", -120, 280, 1, shoot}},
    [quick] = {{"Hold", -120, 120, 1.1, pass}},
    [penalty] = {{"Hold", -120, 120, 1.1, shoot}, {"Empty", -210, 30, 1, {"Swipe from ball to goal", 0}}},
    [wall] = {{"Press", -120, 120, 1.1, {"Switch", 2}}, {"Hold", -270, 110, 1, {"Sprint", 63}}},
}
modes[noSwitch] = modes[defend]
-- Lessons of the tutorial, each with what it teaches.
local lastLesson = 49
for mode, button in pairs({[32] = {"Sprint", 63}, [33] = pass, [34] = through, [35] = shoot, [36] = {"Press", 62}, [38] = high,
                           [39] = {"Lob", 7}, [40] = {"Chip", 8}, [41] = {"Low", 9}, [45] = shoot, [46] = {"Press", 62}, [47] = {"Help", 61}}) do
    modes[mode] = {{"Hold", -120, 120, 1.15, button}}
end
modes[37] = {{"Press", -120, 120, 1.15, {"Tackle", 3}}, {"Hold", -270, 110, 1, {"Sprint", 63}}}
modes[42] = {{"Hold", -120, 120, 1.15, pass}, {"Hold", -270, 110, 1, high}}
modes[43] = {{"Hold", -120, 120, 1.15, pass}, {"Press", -270, 110, 1, {"Come", 4}}}
for _, mode in ipairs({44, 48, 49}) do modes[mode] = {} end
modes[penaltyDefence] = {{"Empty", -210, 60, 1, {"Dive", 0, "Touch a part of the goal"}}}
-- In place of Switch: who pulls it points at the man whom he wants. The second command is that of the stick.
local function asStick(button) return {"SwitchStick", button[2], button[3], button[4], button[5], button[5]} end

local function describe(button)
    local values = {}
    for i = 5, #button do
        values[#values + 1] = string.format('{"bigName": "%s", "smallName": "%s", "cmdCode": %d}', button[i][1], button[i][3] or "", button[i][2])
    end
    return string.format('{"id": 0, "layout": "%s", "scale": %g, "delayFrameCount": 0, "position": {"x": %g, "y": %g}, "alpha": 1, "values": [%s]}',
                         button[1], button[4], button[2], button[3], table.concat(values, ", "))
end

-- Every setting is a function of its name. Those that are not here are 0, or off. These are the usual values.
local settings = {
    -- Loudness in hundredths.
    enableBattleSound = true, GetBattleSoundVolume = 100, enableBGM = true, GetBGMVolume = 60,
    IsEnableNarrtor = true, GetNarratorWho = "english", GetNarratorVolume = 100, isGoalVibrateEnabled = true,
    getControlId = 1, AutoPassToPassThrough = true, isMatchChatEnabled = true,
    DefenceFutureController = true,        -- also the man who would be steered next has an arrow over his head
    playerHeadName = 0,                    -- 1: names over heads don't fade away
    passArrow = 1, GetAdvertising = 1, GetFps = 1, GetShadowSetting = 2, useRealShadowInMatch = true,
    EnableHighEffectInBattle = true, useHighLightmapResolution = true, usePostprocessingInHall = true, usePostprocessingInBattle = true,
    enableGrassSimulator = true, grassSimulatorCameraHight = -1, grassSimulatorRadius = -1,
    SubsAutoMode = 1, switchManauaSwitch = 0, needAutoSkip = false, cameraMode = 1,
    -- Of the buttons on the screen: see CSGetKeySetting.
    fixedStick = false, moveWheel = false, switchByStick = false,
}
-- His team brings these into a match, where they count for him alone. By their names there.
local controls = {
    subsAutoMode = "SubsAutoMode", SwitchMode = "switchManauaSwitch", DefenceHelpMode = "enableManaualDefendHelpMode", DefenceMode = "defenceMode",
    responseForDirectionMode = "responseForDirectionMode", SwitchContinueMove = "SwitchContinueMove",
    HalfStateReqSwitch = "HalfStateReqSwitch", AutoPassToPassThrough = "AutoPassToPassThrough",
    passTargetSelectWeight = "passTargetSelectWeight",
}
local SettingService = {}
function SettingService:SetControlsOf(team)
    for field, name in pairs(controls) do
        local value = settings[name] or 0
        team[field] = value == true and 1 or value
    end
end
for name in pairs(settings) do SettingService[name] = function() return settings[name] end end

-- ---- what the user may choose ----

-- Each choice sets some of the values above. `later`: it holds from the next match on. `info`: a text of Notice/Notice_tips.
local function loudness(name, isOn, volume)
    local choices = { { "Off", { [isOn] = false } } }
    for percent = 20, 100, 20 do choices[#choices + 1] = { percent .. " %", { [isOn] = true, [volume] = percent } } end
    return { name = name, choices = choices }
end
local function choice(name, setting, captions, values, more)
    local row = more or {}
    row.name, row.choices = name, {}
    for i, caption in ipairs(captions) do row.choices[i] = { caption, { [setting] = values[i] } } end
    return row
end
local function switch(name, setting, more) return choice(name, setting, { "Off", "On" }, { false, true }, more) end

SettingService.pages = {
    { loudness("Music", "enableBGM", "GetBGMVolume"), loudness("Sounds", "enableBattleSound", "GetBattleSoundVolume"),
      loudness("Commentary", "IsEnableNarrtor", "GetNarratorVolume") },
    { choice("Stick", "fixedStick", { "Where the thumb lands", "Stays in its place" }, { false, true }),
      choice("Tricks", "moveWheel", { "Drawn shapes", "Wheel" }, { false, true }, { info = 1 }),
      choice("Change men", "switchByStick", { "By a tap", "By direction" }, { false, true }, { info = 2 }),
      choice("Who defends", "switchManauaSwitch", { "The game changes men", "I change men", "The game, at high balls" }, { 0, 1, 2 }, { later = true }),
      choice("Tired men", "SubsAutoMode", { "I replace them", "Replaced without me" }, { 0, 1 }, { later = true }),
      switch("Skip scenes", "needAutoSkip", { info = 3 }) },
    { choice("Pass arrow", "passArrow", { "Off", "On" }, { 0, 1 }), choice("Names", "playerHeadName", { "Fade away", "Stay" }, { 0, 1 }),
      switch("Who is next", "DefenceFutureController", { info = 4 }),
      choice("Pictures a second", "GetFps", { "30", "60" }, { 1, 2 }),
      { name = "Shadows", later = true, choices = {
          { "A spot", { GetShadowSetting = 1, useRealShadowInMatch = false } }, { "Flat", { GetShadowSetting = 2, useRealShadowInMatch = false } },
          { "Real", { GetShadowSetting = 2, useRealShadowInMatch = true } } } } },
}

-- His device keeps what he has chosen, and nothing else: what is new or has become unusual stays as it usually is.
local json, file = require("cjson"), "Settings/settings.json"
local chosen = {}
local function take(values)
    for name, value in pairs(values) do
        if type(value) == type(settings[name]) then settings[name], chosen[name] = value, value end
    end
end
local isRead, kept = pcall(json.decode, LuaResHelper.load_string(file) or "{}")
if isRead and type(kept) == "table" then take(kept) end

local choicesOf = {}
for _, page in ipairs(SettingService.pages) do
    for _, row in ipairs(page) do choicesOf[row.name] = row.choices end
end
-- The number of the choice that holds now.
function SettingService:chosenOf(name)
    for number, option in ipairs(choicesOf[name]) do
        local isSo = true
        for setting, value in pairs(option[2]) do isSo = isSo and settings[setting] == value end
        if isSo then return number end
    end
    return 1
end
local function keep(values)
    take(values)
    LuaResHelper.save_string(file, json.encode(chosen))
end
function SettingService:choose(name, number)
    keep(choicesOf[name][number][2])
    LuaObsoleteHelper.settingsChanged()
end

-- From where play is seen: a row of match/BattleCameraConfig. The last choice holds.
function SettingService:GetCameraMode() return settings.cameraMode end
function SettingService:SetCameraMode(mode) keep({ cameraMode = mode }) end
-- Matches in which a newcomer has been helped. The next one helps him less, also after the game was started anew.
local helpedMatches = "Settings/helpedMatches.txt"
function SettingService:getCountNewPlayerStrong()
    settings.helpedMatches = settings.helpedMatches or tonumber(LuaResHelper.load_string(helpedMatches) or "") or 0
    return settings.helpedMatches
end
function SettingService:setCountNewPlayerStrong()
    settings.helpedMatches = self:getCountNewPlayerStrong() + 1
    LuaResHelper.save_string(helpedMatches, tostring(settings.helpedMatches))
end
function SettingService:setMatchChatEnableState(isOn) keep({ isMatchChatEnabled = isOn ~= 0 }) end

-- `isDefault`: as everybody has them, for the lessons.
function SettingService:CSGetKeySetting(isDefault)
    local has = isDefault and {} or settings
    local list = {}
    for mode = attack, lastLesson do
        local buttons = {}
        for _, button in ipairs(modes[mode] or {}) do
            local isSwitch = mode == defend and button[5][2] == 6
            buttons[#buttons + 1] = describe(isSwitch and has.switchByStick and asStick(button) or button)
        end
        if modes[mode] then
            list[#list + 1] = string.format('{"keyGroup": 0, "controllMode": %d, "cmds": [%s]}', mode, table.concat(buttons, ", "))
        end
    end
    return string.format('{"scale": 1, "stick_pos": "", "stick_scale": 0, "stick_alpha": 0, "use_fixed_stick": %s, "guesture": "%s", "list": [%s]}',
                         has.fixedStick == true, has.moveWheel and "2" or "1", table.concat(list, ", "))
end
return SettingService
