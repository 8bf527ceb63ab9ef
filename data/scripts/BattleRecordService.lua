-- Recorded matches. Their files are named after the room, whose number people read out more easily with letters.
local BattleRecordService = {}

function BattleRecordService:ToNumber36(decimal)
    local digits, rest, text = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ", tonumber(decimal), ""
    repeat
        text = digits:sub(rest % 36 + 1, rest % 36 + 1) .. text
        rest = rest // 36
    until rest == 0
    return text
end

return BattleRecordService
