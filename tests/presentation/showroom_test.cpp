// Figures and lawns that are only looked at.
#include "presentation/showroom.h"

#include <gtest/gtest.h>

#include <set>

#include "presentation/grass_detail.h"

TEST(Showroom, WhatAFigureDoesNextFollowsOnWhatItDoesNow) {
    const HighModelAnimatorController::Rows rows = {
        {.ActionName = "hop", .weight = 3}, {.ActionName = "wave", .weight = 1},
        {.CurActionName = "hop", .ActionName = "rest", .weight = 2},
        {.ActionName = "yawn", .weight = 9, .onlyInHall = true}};
    const auto chosen = [&](const char* now, bool onlyInHall, int drawn) {
        int all = 0;
        const auto draw = [&](int sum) { return all = sum, drawn; };
        const auto* const row = HighModelAnimatorController::choose(rows, now, false, onlyInHall, draw);
        return (row ? row->ActionName : "nothing") + " of " + std::to_string(all);
    };
    EXPECT_EQ(chosen("", false, 2), "hop of 6");
    EXPECT_EQ(chosen("hop", false, 3), "wave of 6");
    EXPECT_EQ(chosen("hop", false, 4), "rest of 6");
    EXPECT_EQ(chosen("wave", false, 3), "wave of 4");
    EXPECT_EQ(chosen("wave", true, 0), "yawn of 9");
}

TEST(Grass, StandsStillWhileTheCameraMovesAndIsNotSeenFromAbove) {
    const GrassSimulator grass;
    engine::View view;
    view.fov = 40;
    view.position = {10, 2.4f, 5};
    view.rotation = quat::euler({10, 40, 0});
    const auto places = [&] {
        std::set<std::tuple<float, float, float>> found;
        for (const mat4& each : grass.tufts(view)) found.insert({each.w.x, each.w.z, std::round(each.x.x)});
        return found;
    };
    const auto before = places();
    view.position.x += 0.3f;
    const auto after = places();
    EXPECT_GT(before.size(), 150u) << "half a circle of seven metres, four tufts a square metre";
    EXPECT_LT(before.size(), 330u);
    size_t same = 0;
    for (const auto& each : after) same += before.contains(each);
    EXPECT_GT(same, before.size() * 9 / 10);
    view.position.y = 9;
    EXPECT_TRUE(places().empty());
}
