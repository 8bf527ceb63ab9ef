#pragma once
#include <functional>
#include <string>

/// What `Notice::advanceWin` is opened with. Its switch says that the user does not want to be asked again.
struct EarlyWinNotice {
    std::string content;
    std::function<void(bool accepts, bool neverAgain)> answer;
};
