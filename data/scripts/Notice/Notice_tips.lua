-- What the buttons with a "?" explain, by their numbers.
local Notice_tips = {}
local texts = {
    "Shapes are drawn in the middle of the screen, seen from where he runs:\naside and back to the other side, a circle, back and aside.\n"
    .. "The wheel opens where your finger rests, and has a trick in each direction.",
    "Tap Switch, and the game picks your next man.\nBy direction: pull the button to whom you want.",
    "Walk-ons and cheers pass by themselves.",
    "A pale arrow stands over the man whom Switch would bring.",
}
function Notice_tips:Show(id) require("Guide/Guide_opentalk"):open(texts[id] or "") end
return Notice_tips
