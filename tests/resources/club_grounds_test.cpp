#include "resources/club_grounds.h"

#include <gtest/gtest.h>

TEST(ClubGrounds, WithoutScriptsTheClubPlaysWithWhatItHas) {
    ClubGroundModule& club = ClubGroundModule::Instance();
    EXPECT_EQ(club.GetCurBallID(), 1);
    EXPECT_EQ(club.GetCurGroundID(ClubGroundModule::GROUND_TYPE::PRACTICE), 1);
    EXPECT_FALSE(club.GetGround(7, 0, 0));
    EXPECT_EQ(club.GetGroundEffectConfig("Hall"), nullptr);
}
