-- What the keys and gamepad buttons of everybody do, as JSON; see HandButton in the program. What a button means depends
-- on what is being played: these are the numbers of ControllMode.
local attack, defend, keeper, throwIn, goalKick, corner, kickOff = 1, 2, 3, 4, 5, 6, 7
local indirect, direct, quick, penalty, wall = 8, 9, 10, 11, 13

-- Key, gamepad button, its code in each mode, and what it does with the ball and without it. At a set piece that has no such kick it
-- does what comes nearest, for some that is what another key does: nobody presses a kick there and wants nothing.
local buttons = {
    {"J", "A", {[attack] = 1, [defend] = 6, [keeper] = 1, [throwIn] = 1, [goalKick] = 1, [corner] = 1, [kickOff] = 1,
                [indirect] = 1, [direct] = 1, [quick] = 1, [penalty] = 2, [wall] = 2}, "Pass / another man"},
    {"K", "B", {[attack] = 2, [defend] = 62, [keeper] = 3, [throwIn] = 1, [goalKick] = 3, [corner] = 3, [kickOff] = 1,
                [indirect] = 3, [direct] = 2, [quick] = 1, [penalty] = 2}, "Shoot / press"},
    {"L", "X", {[attack] = 3, [defend] = 3, [keeper] = 3, [throwIn] = 1, [goalKick] = 3, [corner] = 3, [kickOff] = 1,
                [indirect] = 3, [direct] = 3, [quick] = 1, [penalty] = 2}, "High pass / tackle"},
    {"U", "Y", {[attack] = 4, [defend] = 61, [keeper] = 4, [throwIn] = 1, [goalKick] = 1, [corner] = 4, [kickOff] = 1,
                [indirect] = 1, [direct] = 1, [quick] = 1, [penalty] = 2}, "Through ball / help me"},
    {"I", "L1", {[attack] = 7}, "High through ball", "L"},
    {"O", "L2", {[attack] = 8}, "Chip", "K"},
    {"P", "R2", {[attack] = 9}, "Low shot", "K"},
    {"Space", "R1", {[attack] = 63, [defend] = 63, [wall] = 63}, "Sprint"},
    {"H", "ThumbL", {[attack] = 10}, "Shield the ball"},
    {"M", "ThumbL", {[defend] = 11}, "Run on / hurry back"},
    {"M", "", {[attack] = 11}},
    {"N", "ThumbR", {[attack] = 12}, "Fast pass", "J"},
}

for _, button in ipairs(buttons) do
    for _, other in ipairs(buttons) do
        if other[1] == button[5] then
            for mode = keeper, penalty do button[3][mode] = other[3][mode] end
        end
    end
end

-- Lessons of the tutorial allow one kind of action each. Its button does what it does in play.
local firstLesson, lastLesson = 32, 49
local defending = {[36] = true, [37] = true, [46] = true, [47] = true}

-- These go on when the mode changes. A kick, or another man, has to be asked for anew: whoever presses an opponent doesn't
-- want a shot as soon as a man of his gets the ball.
local held = {[10] = true, [11] = true, [61] = true, [62] = true, [63] = true}

local function describe(button)
    local commands = {}
    for mode = attack, lastLesson do
        local code = button[3][mode >= firstLesson and (defending[mode] and defend or attack) or mode]
        if code then commands[#commands + 1] = string.format('{"cm": %d, "cv": "%d%s"}', mode, code, held[code] and "" or ",1") end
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
-- For the settings: rows of key, gamepad button and what they do.
function JoystickService:describeKeys()
    local rows = { { "W A S D", "stick", "Run, and aim" } }
    for _, button in ipairs(buttons) do
        if button[4] then rows[#rows + 1] = { button[1], (button[2]:gsub("Thumb(.)", "%13")), button[4] } end
    end
    return rows
end
return JoystickService
