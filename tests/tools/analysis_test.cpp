#include "tools/analysis.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "core/patience.h"
#include "net/http/request.h"
#include "platform/sdk.h"
#include "transport/web_server.h"

TEST(Analysis, TimesTheOutermostCallAndCountsAll) {
    XAnalysis::Keys = {"GameMatch.LogicUpdate", "Player.LogicUpdate"};
    XAnalysis::dicCalls.assign(2, {});
    for (int depth = 0; depth < 3; ++depth) XAnalysis::callBegin(0);
    usleep(10'000);
    for (int depth = 0; depth < 3; ++depth) XAnalysis::callEnd(0);
    EXPECT_EQ(XAnalysis::dicCalls[0].TotalCount, 3);
    EXPECT_GE(XAnalysis::dicCalls[0].costTime, 0.01);
    EXPECT_EQ(XAnalysis::dicCalls[0].callCount, 0);
    XAnalysis::dicCalls[0] = {.TotalCount = 1200, .costTime = 6};
    EXPECT_EQ(XAnalysis::meanOfLogicFrame(), 5);
    EXPECT_NE(XAnalysis::table().find("Player.LogicUpdate\t0\t0\n"), std::string::npos) << XAnalysis::table();
}

TEST(Analysis, ArrivesWhereItIsCollected) {
    WebServer collector(std::map<std::string, std::string>{{"/calls/", "thanks"}});
    SdkManager::data.analysis = collector.url("/calls");
    XAnalysis::dicCalls.assign(1, {});
    XAnalysis::output();
    EXPECT_TRUE(happens([&] { return collector.answered > 0; }, HttpRequest::update, 2));
    SdkManager::data = {};
}
