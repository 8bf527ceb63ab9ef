-- Offers to skip what the scouting stage shows. The stage closes it when there is nothing left to skip.
local ScoutAnimeSkip = {}
function ScoutAnimeSkip:onAddListeners()
    self.cs:setButtonListener(self.cs:getComponent2("PushButton", "skip"), function() ScoutOpenController.instance:ManualSkip() end)
end
return ScoutAnimeSkip
