-- What the lobby has to say: errors, news and rewards.
local NoticeService = {}
local isShown = false
function NoticeService:ShowErrorCode(id) LuaObsoleteHelper.tip_float("Error " .. id) end
function NoticeService:IsAlreadyShow() return isShown end
function NoticeService:showPassiveNotice(text) LuaObsoleteHelper.tip_float(text) end
function NoticeService:ReqNotice() isShown = true end
return NoticeService
