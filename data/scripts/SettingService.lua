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
    [defend] = {rest, {"Hold", -120, 120, 1.15, {"Press", 62, "hold"}}, {"Press", -270, 100, 1, {"Switch", 6}}, {"Press", -120, 290, 1, {"Tackle", 3}},
                {"Hold", -270, 260, 0.9, {"Help", 61, "hold"}}, {"Hold", -410, 90, 0.9, {"Sprint", 63, "hold"}}},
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

local function describe(button)
    local values = {}
    for i = 5, #button do
        values[#values + 1] = string.format('{"bigName": "%s", "smallName": "%s", "cmdCode": %d}', button[i][1], button[i][3] or "", button[i][2])
    end
    return string.format('{"id": 0, "layout": "%s", "scale": %g, "delayFrameCount": 0, "position": {"x": %g, "y": %g}, "alpha": 1, "values": [%s]}',
                         button[1], button[4], button[2], button[3], table.concat(values, ", "))
end

-- Every setting is a function of its name. Those that are not here are 0, or off.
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
}
-- His team brings these into a match, where they count for him alone. By their names there.
local controls = {
    SwitchMode = "switchManauaSwitch", DefenceHelpMode = "enableManaualDefendHelpMode", DefenceMode = "defenceMode",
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
for name, value in pairs(settings) do SettingService[name] = function() return settings[name] end end

-- From where play is seen: a row of match/BattleCameraConfig. The last choice holds.
function SettingService:GetCameraMode() return settings.cameraMode or 1 end
function SettingService:SetCameraMode(mode) settings.cameraMode = mode end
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
function SettingService:setMatchChatEnableState(isOn) settings.isMatchChatEnabled = isOn ~= 0 end

function SettingService:CSGetKeySetting(isDefault)
    local list = {}
    for mode = attack, lastLesson do
        local buttons = {}
        for _, button in ipairs(modes[mode] or {}) do buttons[#buttons + 1] = describe(button) end
        if modes[mode] then
            list[#list + 1] = string.format('{"keyGroup": 0, "controllMode": %d, "cmds": [%s]}', mode, table.concat(buttons, ", "))
        end
    end
    return '{"scale": 1, "stick_pos": "", "stick_scale": 0, "stick_alpha": 0, "use_fixed_stick": false, "guesture": "1", "list": ['
           .. table.concat(list, ", ") .. "]}"
end
return SettingService
