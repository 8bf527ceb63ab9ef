#include "football/sync_setting.h"

#include "core/log.h"

void SyncSetting::set(int ms) {
    if (ms < 1) {
        XLogger::LogErrorFormat("a logic frame cannot last {0}ms", ms);
        return;
    }
    XLogger::LogErrorFormat("设置逻辑帧间隔为 : {0}ms", ms);
    interval = XNumber::create(0, ms);
    logic_fps = XNumber::one / interval;
    scale = interval * 30;
}
