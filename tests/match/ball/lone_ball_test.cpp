// Kicks at the goal's frame, into the net and over each line. To follow one of them step by step (time, place, speed):
//     BALL="into the net" build/release/match_tests --gtest_filter='LoneBallOnPitch.*'
#include "match/lone_ball.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>

#include "config/tables/shot.h"
#include "match/ball/ball_on_path.h"
#include "match/pitch/grounds.h"

namespace {

// Gives the tests one pitch. It is read on first use and kept until the program ends, so the
// reference stays valid.
struct LoneBallOnPitch : testing::Test {
    static const GroundData& pitch() {
        static const GroundDataModule module = [] {
            GroundDataModule read;
            read.OnGameStart();
            return read;
        }();
        return module.groundData;
    }
};

// A kick and the events it must cause. The whole list is compared, so an extra, missing or
// misplaced event fails; an empty list means that nothing may happen.
struct Kick {
    const char* name;
    XVector3 from, velocity;
    std::vector<std::string> events;                   // what must happen, in this order
};

// The goals lie at the two ends of x. From x = 30, a sideways speed of 1 against 26 forward stays
// between the posts, while 8 goes past. A ball can leave the pitch and still touch the net, on the
// roof or from outside, and the crossing must then be reported first.
const Kick kicks[] = {
    {"into the net", {30, 0.11_x, 0}, {26, 4, 1}, {"goal", "net"}},
    {"against the post", {38, 0.11_x, 3.6_x}, {25, 3, 0}, {"post"}},
    {"against the bar", {38, 0.11_x, 1}, {25, 7.7_x, 0}, {"bar"}},
    {"beside the goal", {30, 0.11_x, 0}, {26, 4, 8}, {"OutOfRight"}},
    {"over the goal", {30, 0.11_x, 0}, {24, 9, 0}, {"OutOfRight"}},
    {"onto the roof of the net", {44, 0.11_x, 0}, {3.6_x, 9, 0}, {"OutOfRight", "net"}},
    {"into the net from outside", {49, 0.11_x, 12}, {0, 2, -15}, {"OutOfRight", "net"}},
    {"over the other goal line", {-30, 0.11_x, -20}, {-20, 3, 1}, {"OutOfLeft"}},
    {"over the upper touch line", {5, 0.11_x, 20}, {2, 4, 18}, {"OutOfTop"}},
    {"over the lower touch line", {5, 0.11_x, -20}, {2, 0, -18}, {"OutOfBottom"}},
    {"until it lies still", {0, 0.11_x, 0}, {12, 0, 5}, {}},
};

}  // namespace

TEST_F(LoneBallOnPitch, PostsNetsAndLinesAnswerIt) {
    const std::string printed = std::getenv("BALL") ? std::getenv("BALL") : "";
    for (const Kick& kick : kicks) {
        // The second ball makes the same kick from the opposite end, with place and velocity
        // turned about the middle. Only its positions are compared, since it crosses the opposite
        // lines and its events would carry other names.
        LoneBall ball{MatchGroundBase(pitch()), kick.from}, turned{MatchGroundBase(pitch()), kick.from.XZMirror()};
        ball.kick(kick.velocity);
        turned.kick(kick.velocity.XZMirror());
        XNumber time = 0, apart = 0;
        // The limit of 20 seconds ends the loop for a ball that never settles, and the check on
        // the time below then fails.
        while (!ball.isAtRest() && time < 20) {
            const XVector3 last = ball.position;
            ball.step();
            turned.step();
            time += SyncSetting::interval;
            // Turns the second ball back before measuring and keeps the largest gap of the whole
            // run, not just the last one.
            apart = XIntMath::Max(apart, XVector3::Distance(ball.position, turned.position.XZMirror()));
            if (printed != kick.name) continue;
            // The average speed over the last step, from the distance covered, so a bounce within
            // the step shows up as a mixture.
            const XVector3 speed = (ball.position - last) * SyncSetting::logic_fps;
            const std::string latest = ball.events.empty() ? "" : ball.events.back();
            std::cout << time << "  " << ball.position << "  " << speed << "  " << latest << "\n";
        }
        EXPECT_EQ(ball.events, kick.events) << kick.name;
        EXPECT_LT(time, 20) << kick.name;
        EXPECT_LE(apart, 0.1_x) << kick.name << ", turned about the middle of the pitch";
    }
}

TEST(BallPath, ShapedKicksAreTheSameFromTheOtherEnd) {
    // The kicks keep a pointer to this row, so it has to outlive the paths made from it. Two
    // speeds go with three values in each of the other lists.
    ShootSpeedConfigItem row;
    row.vRefList = {20, 12};
    row.aAirList = {9, 5, 2};
    row.curlList_hor = {0.9_x, 0.6_x, 0.3_x};
    row.curlList_ver = {0.3_x, 0.2_x, 0};
    const XVector3 start(20, 0.11_x, 8), speed(22, 7, -6);
    // Builds one shaped kick, either as given or turned about the middle. Everything with a
    // direction must be turned: start, velocity, acceleration and the angle beta. Times and plain
    // amounts stay the same.
    const auto path = [&](KickResult::CurveType type, bool turned) {
        KickResult kick;
        kick.type = type;
        kick.v = turned ? speed.XZMirror() : speed;
        const bool isBanana = type == KickResult::CurveType::Banana;
        kick.a = isBanana ? XVector3(0, 2, 4) : XVector3(-2, 9, 1);
        if (turned) kick.a = kick.a.XZMirror();
        kick.ay2 = 8;
        kick.z_q = kick.y_q = XNumber::half;
        // The vertical speed of 7 divided by the acceleration of each shape: 7 / (9.8 - 2) is
        // about 0.9 for Banana, and 7 / 9 about 0.78 for the others.
        kick.t0 = isBanana ? 0.9_x : 0.78_x;
        kick.t1 = 1.7_x, kick.t2 = 1;
        kick.w = 60;
        // Half a turn for an angle: 40 becomes -140.
        kick.beta = turned ? 40 - 180 : 40;
        kick.data_airDrag = {.config = &row, .isFirstEquation = true, .rotateType = 1, .radian = 280,
                             .data_freeKick = {}, .w = kick.w, .vx_average = 20, .beta = kick.beta,
                             .realDistance = 26, .goal = XGoalTypeEnum::ShootKick};
        BallPredictor path;
        path.Reset(turned ? start.XZMirror() : start);
        path.kick(kick.v, 1, &kick);
        return path;
    };
    using enum KickResult::CurveType;
    for (const auto type : {Banana, ThroughHigh, AirDrag}) {
        const BallPredictor one = path(type, false), other = path(type, true);
        // Without this, a path with no duration would skip the loop below and pass with nothing
        // compared.
        EXPECT_GT(one.GetDuration(), 2);
        for (XNumber t = 0; t < one.GetDuration(); t += 0.1_x) {
            // The allowance of 0.1 leaves room for rounding, which need not come out alike in both
            // directions.
            const XVector3 here = one.GetPredictPos(t), there = other.GetPredictPos(t).XZMirror();
            EXPECT_LE(XVector3::Distance(here, there), 0.1_x) << nameOf(type) << " after " << t;
        }
    }
}

// Answers about a path are kept, and none may outlive a change of it.
TEST(BallOnPath, IsSearchedAnewWhenItsPathHasChanged) {
    BallPredictor path;
    path.Reset({0, 0.11_x, 0});
    path.kick({12, 3, 0});
    // A new searcher is made for each question, so an answer kept from one question to the next
    // has to lie outside it.
    const auto timeTo = [](const BallPredictor& of) { return BallOnPath{of, 0, {0, 0.11_x, 0}}.GetBallRunTimeByDistance(9); };
    XNumber last = timeTo(path);
    // Each way of changing a path once. They run in this order on the same path, so each builds on
    // what the one before left.
    const std::function<void()> changes[] = {
        [&] { path.cheatKick({3, 0, 0}, 0, 0.5_x); },
        [&] { path.cheatOffset(path.GetPredictPos(0.1_x), {3, 0, 0}, 0.1_x, 0.3_x); },
        [&] { path.cheatAngle(90, path.GetEquation(0.3_x)); },
        [&] { path.reset_delta({2, 0.11_x, 0}, 0.2_x), path.kick({20, 0, 0}); },
        [&] { path.Reset({0, 0.11_x, 0}), path.kick({15, 0, 0}); }};
    for (const auto& change : changes) {
        change();
        // A copy made after the change that has not been asked anything yet: its answer is the one
        // a new search gives.
        BallPredictor asNew;
        asNew.copyFrom(path);
        // Makes sure the change matters for this distance. If the time stayed the same, an
        // outdated answer could not be told from a new one.
        EXPECT_NE(timeTo(path), last) << &change - changes;
        // The index in the message tells which of the changes failed.
        EXPECT_EQ(timeTo(path), timeTo(asNew)) << &change - changes;
        last = timeTo(path);
    }
}
