// How hard must a pass be played? The game looks it up in grids, which are computed here by playing passes with the
// game's own ball until they fit.
#include "tools/tables/passes.h"

#include "config/table.h"
#include "config/tables/goalkeeper.h"
#include "config/tables/pass.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/lofted_kick.h"

namespace {

constexpr XNumber fastest = 32;                        // a faster ball could step over a goal line within a frame

/// The smallest speed that is enough, to a few millimetres a second.
template <class Enough> XNumber leastSpeed(Enough enough) {
    XNumber low = 0, high = fastest;
    while (high.raw - low.raw > 4) {
        const XNumber middle = (low + high) / 2;
        (enough(middle) ? high : low) = middle;
    }
    return high;
}

/// All points of an axis; the game counts its steps in the same way.
std::vector<XNumber> axis(XNumber min, XNumber max, XNumber interval) {
    std::vector<XNumber> points;
    for (int step = 0; step <= ((max - min) / interval).floor(); ++step) points.push_back(min + interval * step);
    return points;
}

// ---- Along the ground ----

std::string groundPasses(const FootballConfig::PassThroughSpeed& g, const BallRollConfig& rolling, XNumber lift) {
    std::vector<PassThroughSpeedDataConfigItem> rows;
    BallPredictor path;
    for (const XNumber height : axis(g.height_min, g.height_max, g.height_interval))
        for (const XNumber distance : axis(g.distance_min, g.distance_max, g.distance_interval))
            for (const XNumber wanted : axis(g.speed_min, g.speed_max, g.speed_interval)) {
                XNumber time, arrival;
                const auto play = [&](XNumber speed) {
                    path.Reset({0, height, 0});
                    path.kick({speed, lift, 0}, 1, nullptr, &rolling);
                    time = path.GetPredictTimeByDistance(distance);
                    arrival = path.getEndPos().x < distance ? 0 : path.GetPredictVelocity(time).xz().magnitude();
                    return arrival >= wanted;
                };
                const XNumber speed = leastSpeed(play);
                play(speed);
                rows.push_back({distance, wanted, speed, lift, time, arrival, height});
            }
    return tableText(rows);
}

// ---- Through the air ----

struct LoftedPass {
    XNumber (FootballConfig::PassThroughHighSpeed::*angle)(XNumber distance) const;
    FootballConfig::PassThroughHighAccelerate FootballConfig::*slowing;
};
using Angles = FootballConfig::PassThroughHighSpeed;
constexpr LoftedPass through{&Angles::GetAngle1, &FootballConfig::passThroughHighAccelerate},
    aCross{&Angles::GetAngle2, &FootballConfig::passMiddleAccelerate},
    lowCross{&Angles::GetAngle3, &FootballConfig::passMiddleCardAccelerate},
    lowThrough{&Angles::GetAngle4, &FootballConfig::passThroughHighAccelerate};

/// The pass that comes down after a distance: its speed, and the path.
struct Lofted { XVector3 velocity; XNumber ax; BallPredictor path; };
Lofted playLofted(const LoftedPass& pass, XNumber height, XNumber distance) {
    const FootballConfig& settings = FootballConfig::Singleton();
    const auto& g = settings.passThroughHigh;
    const XNumber angle = (g.*pass.angle)(distance);
    Lofted played{{}, g.axLerp.GetInterpolation(distance), {}};
    const auto play = [&](XNumber speed) {
        played.velocity = {speed * XIntMath::Cos(angle), speed * XIntMath::Sin(angle), 0};
        KickResult kick = GetPassThroughHighResult(played.velocity, height, settings.*pass.slowing, played.ax);
        played.path.Reset({0, height, 0});
        played.path.kick(played.velocity, 1, &kick);
        return played.path.equations[0].endPos.x >= distance;
    };
    play(leastSpeed(play));
    return played;
}

std::string loftedPasses(const LoftedPass& pass) {
    std::vector<PassThroughHighSpeedDataConfigItem> rows;
    const auto& g = FootballConfig::Singleton().passThroughHigh;
    for (const XNumber height : axis(g.ball_height_min, g.ball_height_max, g.ball_height_interval))
        for (const XNumber distance : axis(g.distance_min, g.distance_max, g.distance_interval)) {
            const Lofted played = playLofted(pass, height, distance);
            const PredictEquation& flight = played.path.equations[0];
            rows.push_back({height, distance, flight.endPos.x, played.velocity.x, played.velocity.y, flight.duration,
                            flight.GetSpeed(flight.duration).x, played.ax});
        }
    return tableText(rows);
}

/// A cross for a header must be aimed beyond the footballer: the ball passes him at the height of his head.
std::string crossesBeyondTheirAim() {
    constexpr XNumber head = 1.8_x;
    std::vector<PassHighSpeedDataBioConfigItem> rows;
    const auto& g = FootballConfig::Singleton().passThroughHigh;
    for (const XNumber height : axis(g.ball_height_min, g.ball_height_max, g.ball_height_interval)) {
        std::vector<XNumber> distances = axis(g.distance_min_bio, g.distance_max_bio, g.distance_interval);
        distances.pop_back();                          // the game counts one less here
        for (const XNumber distance : distances) {
            XNumber beyond = 0;
            for (int round = 0; round < 4; ++round) {  // each brings it nearer: a farther pass falls a little flatter
                const Lofted played = playLofted(aCross, height, distance + beyond);
                const PredictEquation& flight = played.path.equations[0];
                XNumber time;
                beyond = flight.endPos.x - flight.GetPositionByHeight(head, time, true).x;
            }
            rows.push_back({height, distance, beyond});
        }
    }
    return tableText(rows);
}

// ---- From a goalkeeper's hands ----

/// Where a throw bounces first, and where again.
std::string handThrows() {
    std::vector<GKHandThrowSpeedDataConfigItem> rows;
    const auto& g = FootballConfig::Singleton().gkHandThrowBalSpeed;
    BallPredictor path;
    for (const XNumber height : axis(g.ball_height_min, g.ball_height_max, g.ball_height_interval))
        for (const XNumber distance : axis(g.distance_min, g.distance_max, g.distance_interval)) {
            const XNumber angle = g.GetAngle(distance), cos = XIntMath::Cos(angle), sin = XIntMath::Sin(angle);
            XVector3 throws;
            const auto play = [&](XNumber speed) {
                const XNumber thrown = std::min(speed, g.vx_max / cos);        // nobody throws harder
                throws = {thrown * cos, thrown * sin, 0};
                path.Reset({0, height, 0});
                path.kick(throws);
                return path.equations[0].endPos.x >= distance;
            };
            play(leastSpeed(play));
            const PredictEquation &first = path.equations[0], &second = path.equations[1];
            rows.push_back({height, distance, first.endPos.x, second.endPos.x, throws.x, throws.y, first.duration,
                            first.duration + second.duration, first.GetSpeed(first.duration).x,
                            second.GetSpeed(second.duration).x});
        }
    return tableText(rows);
}

const FootballConfig& ball() { return FootballConfig::Singleton(); }
const BallRollConfig& plain() { return ConstConfig::Singleton().rollConfig; }
const BallRollConfig& fast() { return ConstConfig::Singleton().rollConfigPassFast; }
const BallRollConfig& spun() { return ball().aggravateRotateRollConfig; }

}  // namespace

// Good passers play as in the first table of a kind, weak ones as in the second: their ball hops. The third is for
// passes that fail. Flipped passes fly over a leg.
static constexpr ComputedTable tables[] = {
    {"match/GKHandThrowSpeedData", handThrows},
    {"match/PassThroughSpeedData1", [] { return groundPasses(ball().passThrough1, plain(), 0); }},
    {"match/PassThroughSpeedData2", [] { return groundPasses(ball().passThrough2, plain(), 1.2_x); }},
    {"match/PassThroughSpeedData3", [] { return groundPasses(ball().passThrough3, plain(), 1.2_x); }},
    {"match/PassFastSpeedData1", [] { return groundPasses(ball().passFast1, fast(), 0); }},
    {"match/PassFastSpeedData2", [] { return groundPasses(ball().passFast2, fast(), 1.2_x); }},
    {"match/PassFastSpeedData3", [] { return groundPasses(ball().passFast3, fast(), 1.2_x); }},
    {"match/PassThroughSpeedDataSlow1", [] { return groundPasses(ball().aggravateRotate1, spun(), 0); }},
    {"match/PassThroughSpeedDataSlow2", [] { return groundPasses(ball().aggravateRotate2, spun(), 1.2_x); }},
    {"match/SmartFlipPassSpeedData1", [] { return groundPasses(ball().smartFlipPass1, plain(), 3.5_x); }},
    {"match/SmartFlipPassSpeedData2", [] { return groundPasses(ball().smartFlipPass2, plain(), 4); }},
    {"match/AggravateRotateSmartFlipPassSpeedData1",
     [] { return groundPasses(ball().aggravateRotateSmartFlipPass1, spun(), 3.5_x); }},
    {"match/AggravateRotateSmartFlipPassSpeedData2",
     [] { return groundPasses(ball().aggravateRotateSmartFlipPass2, spun(), 4); }},

    {"match/PassThroughHighSpeedData", [] { return loftedPasses(through); }},
    {"match/PassHighSpeedData", [] { return loftedPasses(aCross); }},
    {"match/PassHighLowPuntMiddle", [] { return loftedPasses(lowCross); }},
    {"match/PassHighLowPuntBigFoot", [] { return loftedPasses(lowThrough); }},
    {"match/PassHighSpeedDataBio", crossesBeyondTheirAim},
};
std::span<const ComputedTable> passTables() { return tables; }
