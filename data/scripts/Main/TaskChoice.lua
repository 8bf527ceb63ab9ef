-- Things to do, from which the user takes one:
--     TaskChoice:ask("What will you practise?", tasks, function(number) ... end)
-- A task has a `name`, a `task` that says what he will have to do, and a mark if it `isDone`.
local function translate(text) return require("MultiLanguage"):translate(text) end
local Row = {}
Row.__index = Row
function Row:onAddListeners() self.cs:setButtonListener(self.cs:getComponent("PushButton", -1), self.choose) end
function Row:onOpen()
    self.cs:getComponent("Label", 0).text = translate(self.name)
    self.cs:getComponent("Label", 1).text = translate(self.task)
    self.cs:getGameObject(2):setActive(self.isDone == true)
end
function Row:choose() self.answer(self.number) end

local TaskChoice = {}
function TaskChoice:ask(title, tasks, answer)
    self.title, self.tasks, self.answer = title, tasks, answer
    LuaUIHelper.open("Main/TaskChoice")
end

function TaskChoice:onAddListeners()
    self.cs:setButtonListener(self.cs:getComponent("PushButton", 2), function() self.cs:closeSelf() end)
end

function TaskChoice:onOpen()
    self.cs:getComponent("Label", 3).text = translate(self.title)
    local columns, rowHeight, around = 2, 84, 120              -- the list ends softly
    self.cs:getComponent("Box", 4).extra = { x = 920, y = around + math.ceil(#self.tasks / columns) * rowHeight }
    local rows = {}
    for number, task in ipairs(self.tasks) do
        local function answer()
            self.cs:closeSelf()
            self.answer(number)
        end
        rows[number] = setmetatable({ prefab = self.cs:getGameObject(1), number = number, answer = answer,
                                      name = task.name, task = task.task, isDone = task.isDone }, Row)
    end
    local list = self.cs:getComponent("UIListContainer", 0)
    list:setLuaDatas(rows)
    list:display()
end
return TaskChoice
