-- The first script. The program calls these functions of Global when they are there:
--     OnGameStart()  Update()  LateUpdate()  FixedUpdate()  OnApplicationPause(paused)
--     OnGameQuit()   logout()  OnResRelease(instanceId)
-- Services are the other scripts of this folder: each returns a table, and the program calls its functions by name.
Global = {
    search_paths = {},                                  -- further folders with scripts
}

-- The server's clock, until a login sets it: matches on this device are dated by it.
function Global.OnGameStart() LuaObsoleteHelper.setServerTime(os.time()) end
