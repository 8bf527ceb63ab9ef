-- Quick words between two players in a match. They travel as numbers, so everybody reads them in his own language.
local ChatService = { phrases = { "Good luck!", "Well played!", "What a goal!", "That was close.", "Thanks for the match!" } }

-- `state` and `score` say where the match stands, for lobbies that keep a record of what was said.
function ChatService:showMatchChantInfo(words, state, score)
    local text = self.phrases[words.chatId]
    if text then require("Fight/chantview"):say(text, words.isSelf) end
end
return ChatService
