#pragma once
// A ball alone on the pitch, frame by frame as in a match: it follows its path, and posts, nets and lines answer it.
#include "football/sync_setting.h"
#include "match/ball/ball_predictor.h"
#include "match/pitch/match_ground.h"

struct LoneBall {
    MatchGroundBase ground;
    XVector3 position;
    BallPredictor path{};
    XNumber now = 0;                                   // since the last touch, of whatever kind
    bool hasGoal = false;
    OutOfPlay out{};
    std::vector<std::string> events{};                 // what happened, in order; of the net only the first touch

    void kick(XVector3 velocity, KickResult* result = nullptr) {
        path.Reset(position);
        path.kick(velocity, 1, result);
        now = 0;
    }
    bool isAtRest() const { return path.GetPredictVelocity(now) == XVector3::zero; }

    void step() {
        const XNumber frame = SyncSetting::interval, radius = ConstConfig::Singleton().BallRadius;
        const XVector3 last = position;
        position = path.GetPredictPos(now + frame);
        const XVector3 velocity = (position - last) * SyncSetting::logic_fps;

        const auto post = findPost(ground, last, position);
        if (post) {
            const XNumber touch = frame * post->share;
            goOn(post->at, bounceOffPost(path.GetPredictVelocity(now + touch), *post), touch);
            events.push_back(post->isBar ? "bar" : "post");
        }
        for (GoalDoor* door : {&ground.leftDoor, &ground.rightDoor}) {
            if (XIntMath::Abs(position.x) <= 40) break;
            if (!hasGoal && door->updateBall(last, position, velocity) && !out.hasOut) {
                hasGoal = true;
                events.push_back("goal");
            }
            if (post) continue;
            if (const auto net = touchNet(*door, hasGoal, {last, position, velocity, radius, frame})) {
                goOn(net->from, net->velocity, net->time);
                if (events.empty() || events.back() != "net") events.push_back("net");
            }
        }
        now += frame;

        const XNumber beyond = radius;                 // the whole ball must be over the line
        const bool isOut = !ground.rect.CheckInExtend(position.xz(), beyond);
        if (!hasGoal && out.isNews(isOut, false))
            events.push_back(std::string(nameOf(ground.getMatchGroundPosition(position))));
    }

  private:
    /// From a touch within this frame.
    void goOn(XVector3 from, XVector3 velocity, XNumber time) {
        path.reset_delta(from, now + time);
        path.kick(velocity);
        now = -time;
        position = path.GetPredictPos(SyncSetting::interval - time);
    }
};
