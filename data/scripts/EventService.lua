-- The season's decoration of the windows, asked for after each opening and by UIManager.Singleton:onEventEffectDataChanged().
local EventService = {}

-- Effects among the window's figures: the paths of their templates, with commas between them.
function EventService:CSGetEventEffect3D(window) return "" end

-- What this puts below the window's root ends with the window.
function EventService:CSGetEventEffect2D(window, root) end

return EventService
