#pragma once
#include "config/setting.h"

/// What the console offers to developers of other servers. Each team has its own:
/// "LocalSettings/ConsoleAddresses.json".
struct ConsoleAddresses : XBaseLocalSetting<ConsoleAddresses> {
    std::string gmLoginAddressTip;                     ///< a login server: "127.0.0.1:9000"
    std::string gmLayoutAddress;                       ///< a file with the buttons of a match
    std::string gmNoticeAddressTip;                    ///< a page with news
    std::string gmTestServerListAddress, gmReleaseServerListAddress;           ///< may hold "{game_id}"
    FIELDS(ConsoleAddresses,
        gmLoginAddressTip, gmLayoutAddress, gmNoticeAddressTip, gmTestServerListAddress, gmReleaseServerListAddress)
};
