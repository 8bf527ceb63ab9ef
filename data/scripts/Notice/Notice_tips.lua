-- What the buttons with a "?" explain, by their numbers.
local Notice_tips = {}
local texts = {
    "Draw in the middle of the screen: aside and back, a circle, or back and aside.\nThe wheel opens where a finger rests.",
    "Tap Switch, and the game picks your next man.\nBy direction: pull the button to whom you want.",
    "Walk-ons and cheers pass by themselves.",
    "A pale arrow stands over the man whom Switch would bring.",
}
function Notice_tips:Show(id) require("Guide/Guide_opentalk"):open(texts[id] or "") end
return Notice_tips
