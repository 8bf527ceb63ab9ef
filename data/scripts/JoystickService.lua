-- The user's own keys and gamepad buttons, as JSON; see HandButton in the program. An empty text: those that everybody has.
local JoystickService = {}
function JoystickService:CSGetUsedCustomHandButtons() return "" end
return JoystickService
