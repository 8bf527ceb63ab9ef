-- The footballers who stand behind the lobby's first window. Windows that need the room send them away for a while.
local ModelMainView = {}
local function setActive(active)
    for _, name in ipairs({ "captain", "winger", "keeper", "ball" }) do
        local figure = GameObject.find("hall/" .. name)
        if figure then figure:setActive(active) end
    end
end
function ModelMainView:hide() setActive(false) end
function ModelMainView:show() setActive(true) end
return ModelMainView
