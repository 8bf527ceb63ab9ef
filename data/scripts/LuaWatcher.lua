-- Takes the new functions of a script that somebody has just written. Whoever holds its table has them at once.
local LuaWatcher = {}
function LuaWatcher:OnFileChanged(path, module, folder)
    local new = dofile(path)
    local file = module:gsub("%.", "/")
    for _, name in ipairs({ module, file, folder .. "/" .. file }) do
        local old = package.loaded[name]
        if type(old) == "table" and type(new) == "table" then
            for key, value in pairs(new) do old[key] = value end
        end
    end
    print(path .. " was read anew")
end
return LuaWatcher
