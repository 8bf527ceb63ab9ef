#include <gtest/gtest.h>

#include "config/settings/constants.h"
#include "config/settings/defending.h"
#include "config/settings/passing.h"

using Lob = PassBallConfig::KickBallSpeedCalculateParams;

TEST(TuningValues, ALobsSpeedFollowsFromItsLengthAndStaysWithinItsBounds) {
    // A kick of 20 m at 15 m/s lands after 1.333 s, so it must rise at 6.5 m/s; one from 2 m up needs less.
    const Lob::Param plain{0.5_x, 5, 30, 5, 2, 0}, crossed{0.5_x, 5, 10, 12, 2, 0}, flat{0.5_x, 5, 30, 5, 0.1_x, 0};
    const struct { XNumber d, h; Lob::Param param; int v1, t, v2; } cases[] = {
        {20, 0, plain, 15360, 1365, 6689}, {20, 2, plain, 15360, 1365, 5237},
        {20, 0, crossed, 12288, 1707, 8364}, {20, 0, flat, 15360, 1365, 1530},
        {0, 0, plain, 0, 0, 0},            {-3, 0, plain, 0, 0, 0},
    };
    ConstConfig::set({});
    for (const auto& [d, h, param, v1, t, v2] : cases) {
        const Lob::Result kick = Lob::calculate(d, h, param);
        EXPECT_EQ((std::array{kick.v1.raw, kick.t.raw, kick.v2.raw}), (std::array{v1, t, v2})) << d << " " << h;
    }
}

TEST(TuningValues, ArrivalSpeedsFollowDistanceAndSkill) {
    const PassBallConfig::PassArrivedSpeeds speeds{{{60, {{10, 4}, {30, 8}}}, {100, {{10, 6}}}}};
    const struct { XNumber dis, property, correction; int raw; } cases[] = {
        {20, 50, 0, 6 * 1024}, {40, 60, 0, 8 * 1024}, {20, 80, 0, 6 * 1024}, {10, 80, 1, 6 * 1024}, {5, 200, 0, 6 * 1024},
    };
    for (const auto& [dis, property, correction, raw] : cases)
        EXPECT_EQ(speeds.getValue(dis, property, correction).raw, raw) << dis << " " << property;
    EXPECT_EQ(PassBallConfig::PassArrivedSpeeds().getValue(10, 60), 0);
}

TEST(TuningValues, AReceiverWhoIsEarlyNeedsLessTimeWithTheBall) {
    const PassBallConfig::UnhurriedTime time{{0, 90, 1, 0}, {0, 0, 0.5_x, 0.5_x}, 1, 0, 0, 0.5_x};
    const struct { XVector2 defender; XNumber receiver; BallKickType kick; XNumber spare; } cases[] = {
        {{9, 0}, 1.5_x, BallKickType::Pass, 0.5_x},
        {{-9, 0}, 1.5_x, BallKickType::Pass, -0.5_x},                // the defender comes from the other side
        {{9, 0}, 0.5_x, BallKickType::Pass, 0.5_x},
        {{9, 0}, 0.5_x, BallKickType::PassThrough, 1},               // he runs onto it
    };
    for (const auto& [defender, receiver, kick, expected] : cases) {
        XNumber spare;
        EXPECT_EQ(time.getUnhurriedTime({0, 0}, {5, 0}, defender, receiver, 2, 1, kick, spare), expected > 0);
        EXPECT_EQ(spare, expected);
    }
}

TEST(TuningValues, AWildcardMatchesEveryLineOrSide) {
    DefenceConfig defence;
    defence.locations_PassLine = {{FormationLine::BackLine, FormationSide::AllPosition},
                                  {FormationLine::AllLine, FormationSide::MiddlePosition}};
    EXPECT_TRUE(defence.IsInLocationsPassLine(FormationLine::BackLine, FormationSide::LeftPosition));
    EXPECT_TRUE(defence.IsInLocationsPassLine(FormationLine::FrontLine, FormationSide::MiddlePosition));
    EXPECT_FALSE(defence.IsInLocationsPassLine(FormationLine::FrontLine, FormationSide::LeftPosition));
    EXPECT_FALSE(defence.IsInLocationsBreakThrough(FormationLine::BackLine, FormationSide::MiddlePosition));
}
