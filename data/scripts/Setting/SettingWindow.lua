-- What the user has set, a page for each kind, and the keys. Opened from the lobby and from the menu of a match.
local SettingService = require("SettingService")
local JoystickService = require("JoystickService")
local function translate(text) return require("MultiLanguage"):translate(text) end

-- A tap takes the next choice.
local Row = {}
Row.__index = Row
function Row:onAddListeners()
    self.cs:setButtonListener(self.cs:getComponent("PushButton", -1), function()
        local name = self.setting.name
        SettingService:choose(name, SettingService:chosenOf(name) % #self.setting.choices + 1)
        self:onOpen()
    end)
end
function Row:onOpen()
    self.cs:getComponent("Label", 0).text = translate(self.setting.name)
    self.cs:getComponent("Label", 1).text = translate(self.setting.choices[SettingService:chosenOf(self.setting.name)][1])
    self.cs:getGameObject(2):setActive(self.setting.later == true)
    self.cs:getGameObject(3):setActive(self.setting.info ~= nil)
    self.cs:getComponent("InfoButton", 3).infoID = self.setting.info or 0
end

local Key = {}
Key.__index = Key
function Key:onOpen()
    for place, text in ipairs(self.texts) do self.cs:getComponent("Label", place - 1).text = place == 3 and translate(text) or text end
end

local SettingWindow = {}
function SettingWindow:onAddListeners()
    for _, place in ipairs({ 0, 5 }) do
        self.cs:setButtonListener(self.cs:getComponent("PushButton", place), function() self.cs:closeSelf() end)
    end
end
function SettingWindow:onOpen()
    local pages = self.cs:getComponent("UIToggle", 1)
    pages:setFunction(function(_, number) self:showPage(number + 1) end)
    pages:display({})
end
function SettingWindow:showPage(number)
    local rows = {}
    for _, setting in ipairs(SettingService.pages[number] or {}) do
        rows[#rows + 1] = setmetatable({ prefab = self.cs:getGameObject(3), setting = setting }, Row)
    end
    for _, texts in ipairs(SettingService.pages[number] and {} or JoystickService:describeKeys()) do
        rows[#rows + 1] = setmetatable({ prefab = self.cs:getGameObject(4), texts = texts }, Key)
    end
    local list = self.cs:getComponent("UIListContainer", 2)
    list:setLuaDatas(rows)
    list:display()
end
return SettingWindow
