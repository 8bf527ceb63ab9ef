-- What happens when the player comes to the lobby: at the start, and after a match.
local EnterGameMainState = {}
function EnterGameMainState:openSomeUI(lastMatch, gameType, needsRank)
    LuaUIHelper.open("Main/MainWindow")
    SdkManager.logger:sendArriveGameMainLog()
end
return EnterGameMainState
