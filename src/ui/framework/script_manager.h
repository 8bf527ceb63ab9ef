#pragma once

/// The windows' manager, the parts of templates, and timers, for scripts:
///
///     UIManager.close("UI/Notice/NoticeWindow_one")
///     local timer = XTimeManager.delayCall(2, function() print("two seconds later") end)
void offerManagerToScripts();
