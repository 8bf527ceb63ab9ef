-- What the lobby has to say: errors, news and rewards.
local NoticeService = {}
local isShown = false
function NoticeService:ShowErrorCode(id) LuaObsoleteHelper.tip_float("Error " .. id) end
function NoticeService:IsAlreadyShow() return isShown end
function NoticeService:showPassiveNotice(text) LuaObsoleteHelper.tip_float(text) end
function NoticeService:ReqNotice() isShown = true end

-- What a match has brought, in the order in which it came. The way back to the lobby waits until it has been read.
local experience = 4                                     -- the number of an item
function NoticeService:showBattleRewards(rewards)
    local names, counts = {}, {}
    local function add(kind, ids, numbers)
        for i, id in ipairs(ids) do
            local name = kind == "Item" and id == experience and "Experience" or kind .. " " .. id
            if not counts[name] then names[#names + 1] = name end
            counts[name] = (counts[name] or 0) + numbers[i]
        end
    end
    for _, reward in ipairs(rewards.rewards) do
        add("Item", reward.itemIds, reward.itemNums)
        add("Footballer", reward.FootballerIds, reward.FootballerIdNums)
    end
    for i, name in ipairs(names) do names[i] = name .. ": " .. counts[name] end
    require("Guide/Guide_opentalk"):open("You have earned\n" .. table.concat(names, ", "), function() rewards:InvokeAction() end)
end
return NoticeService
