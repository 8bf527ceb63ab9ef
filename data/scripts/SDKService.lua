-- Hears what the phone's services answer: {"callbackType": "OnLoginDone", "code": 0, "data": ...}.
local SDKService = {}

function SDKService:onSdkMsgCallback(message) end

-- Recording the screen. The program calls these without the table.
function SDKService.ccStartRecord() end
function SDKService.ccStopRecord(kind, keep) end
SDKService.qxStartRecord, SDKService.qxStopRecord = SDKService.ccStartRecord, SDKService.ccStopRecord      -- as the console says

return SDKService
