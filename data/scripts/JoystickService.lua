-- What the keys and gamepad buttons of everybody do, as JSON; see HandButton in the program. What a button means depends
-- on what is being played: these are the numbers of ControllMode.
local attack, defend, keeper, throwIn, goalKick, corner, kickOff = 1, 2, 3, 4, 5, 6, 7
local indirect, direct, quick, penalty, wall = 8, 9, 10, 11, 13

-- Key, gamepad button, and its code in each mode.
local buttons = {
    {"J", "A", {[attack] = 1, [defend] = 6, [keeper] = 1, [throwIn] = 1, [goalKick] = 1, [corner] = 1, [kickOff] = 1,
                [indirect] = 1, [direct] = 1, [quick] = 1, [wall] = 2}},
    {"K", "B", {[attack] = 2, [defend] = 62, [direct] = 2, [penalty] = 2}},
    {"L", "X", {[attack] = 3, [defend] = 3, [keeper] = 3, [goalKick] = 3, [corner] = 3, [indirect] = 3, [direct] = 3}},
    {"U", "Y", {[attack] = 4, [defend] = 61, [keeper] = 4, [corner] = 4}},
    {"I", "L1", {[attack] = 7}},
    {"O", "L2", {[attack] = 8}},
    {"P", "R2", {[attack] = 9}},
    {"Space", "R1", {[attack] = 63, [defend] = 63, [wall] = 63}},
    {"H", "ThumbL", {[attack] = 10}},
    {"M", "ThumbL", {[defend] = 11}},
    {"M", "", {[attack] = 11}},
    {"N", "ThumbR", {[attack] = 12}},
}

-- Lessons of the tutorial allow one kind of action each. Its button does what it does in play.
local firstLesson, lastLesson = 32, 49
local defending = {[36] = true, [37] = true, [46] = true, [47] = true}

local function describe(button)
    local commands = {}
    for mode = attack, lastLesson do
        local code = button[3][mode >= firstLesson and (defending[mode] and defend or attack) or mode]
        if code then commands[#commands + 1] = string.format('{"cm": %d, "cv": "%d"}', mode, code) end
    end
    return string.format('{"keycode": ["%s"], "joycode": ["%s"], "commands": [%s]}', button[1], button[2],
                         table.concat(commands, ", "))
end

local JoystickService = {}
-- Where the program finds them on a gamepad. It knows the triggers as buttons 10 and 11.
function JoystickService:CSGetUsedJoystickKeyMap()
    local map = {'"Horizontal": "Horizontal", "Vertical": "Vertical", '
                 .. '"Right_Horizontal": "4th_axis", "Right_Vertical": "5th_axis"'}
    for i, name in ipairs({"A", "B", "X", "Y", "L1", "R1", "Select", "Start", "ThumbL", "ThumbR", "L2", "R2"}) do
        map[i + 1] = string.format('"%s": "JoystickButton%d"', name, i - 1)
    end
    return "{" .. table.concat(map, ", ") .. "}"
end
function JoystickService:CSGetUsedCustomHandButtons()
    local all = {}
    for i, button in ipairs(buttons) do all[i] = describe(button) end
    return "[" .. table.concat(all, ", ") .. "]"
end
return JoystickService
