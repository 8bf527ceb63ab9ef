-- While a match or the lobby loads, the player reads something that helps him.
local tips = {
    "Let go of Sprint before you turn: a man who runs slowly turns sharply.",
    "The longer you hold a button, the harder the kick.",
    "Slide up or down from a button for its other kicks.",
    "A tackle that comes too late is a foul. Press first.",
    "Tired men lose duels. Ask for a change: it comes when play rests.",
}
local LoadingWindow = {}
function LoadingWindow:onOpen()
    local tip = tips[LuaObsoleteHelper.getRealtimeSinceStartup1000() % #tips + 1]
    self.cs:getComponent("Label", 1).text = require("MultiLanguage"):translate(tip)
end
return LoadingWindow
