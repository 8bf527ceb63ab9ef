-- A few words to the opponent: one button opens the list of them. What either side says is seen for a moment, below its name.
local json, BattleService = require("cjson"), require("BattleService")
local ChatService, MultiLanguage = require("ChatService"), require("MultiLanguage")
local chantview = { canExchange = false, menu = {} }
local moment = 3                                         -- seconds

function chantview:onAddListeners()
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "open"), function() self:showList(not self.isListOpen) end)
    for number, text in ipairs(ChatService.phrases) do
        self.cs:getComponent2("Label", "p" .. number .. "Text").text = MultiLanguage:translate(text)
        self.cs:setButtonListener(self.cs:getComponent2("PushButton", "p" .. number), function()
            LuaObsoleteHelper.sendMatchChat(number)
            self:hideEmojiList()
        end)
    end
end

function chantview:onOpen()
    self.isOpen, self.timers = true, {}
    self:hideEmojiList()
    self.isHome = json.decode(BattleService.roomInfoStr or "{}").holding == true
    for _, side in ipairs({ "home", "guest" }) do self.cs:getGameObject2(side):setActive(false) end
end
function chantview:onClose()
    self.isOpen = false
    for _, timer in pairs(self.timers) do XTimeManager.cancelCall(timer) end
end

-- The list and the pause menu would lie over each other.
function chantview:showList(isShown)
    self.isListOpen = isShown
    self.cs:getGameObject2("list"):setActive(isShown)
    if isShown then for _, part in ipairs(self.menu) do if part.setActive then part:setActive(false) end end end
end
function chantview:hideEmojiList() if self.isOpen then self:showList(false) end end
function chantview:setMatchPauseMenuObject(...) self.menu = { ... } end

function chantview:say(text, isSelf)
    if not self.isOpen then return end
    local side = isSelf == self.isHome and "home" or "guest"
    local bubble = self.cs:getGameObject2(side)
    self.cs:getComponent2("Label", side .. "Text").text = MultiLanguage:translate(text)
    bubble:setActive(true)
    if self.timers[side] then XTimeManager.cancelCall(self.timers[side]) end
    self.timers[side] = XTimeManager.delayCallUnscale(moment, function() bubble:setActive(false) end)
end
return chantview
