// 10,000 kicks, followed to rest and asked all that a path can be asked, against the check values of the answers. Two
// implementations, written apart from each other, agree on these values: a difference in one bit of one answer is a
// match that runs apart between two phones.
//
// A check value tells that something differs, never where. To compare two machines, print a kick:
//     KICK=4711 build/release/match_tests --gtest_filter='BallGolden.*'

#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>

#include "config/settings/ball.h"
#include "config/settings/match.h"
#include "config/tables/shot.h"
#include "core/crc.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/rolling.h"
#include "math/random.h"

namespace {

// One row of answers. Values gather in ofKick as plain integers, so a single kick can still be
// printed, and finishKick then folds them into a running CRC-32. The sum starts with all bits set
// and is inverted only when it is compared, as that checksum demands.
struct Answers {
    const char* name;
    uint32_t check;
    std::vector<int> ofKick{};
    uint32_t sum = ~0u;

    // Vectors and axes call add again for their parts, so everything ends as integers in a fixed
    // order: x, y, z. Fixed-point numbers go in as raw values, which lets a difference in the last
    // bit show.
    template <class... T> void add(const T&... values) { (put(values), ...); }
    void finishKick() {
        for (const int value : ofKick)
            for (int shift = 0; shift < 32; shift += 8) {
                // Bytes are taken by shifting, lowest first, so the sum does not depend on how a
                // machine orders bytes in memory.
                sum ^= static_cast<uint32_t>(value) >> shift & 255;
                for (int bit = 0; bit < 8; ++bit) sum = sum >> 1 ^ (sum & 1 ? 0xEDB88320 : 0);
            }
        ofKick.clear();
    }

  private:
    void put(int value) { ofKick.push_back(value); }
    void put(XNumber value) { put(value.raw); }
    void put(XVector2 value) { add(value.x, value.y); }
    void put(XVector3 value) { add(value.x, value.y, value.z); }
    void put(const FlightAxis& value) { add(value.a, value.b, value.c); }
};

// The range of one random value. Whole values are plain numbers; the others are raw 1024ths, so px
// runs from -48 to 48. The upper bound must never be drawn: row goes up to 5, but the table of
// shots ends at 4.
struct Draw { const char* name; int min, max; bool isWhole = false; };
// The order must be that of the fields in Drawn, which is filled by copying bits. Adding, removing
// or moving a line also shifts the random numbers of the kicks and with them the check values.
const Draw draws[] = {
    {"px", -49152, 49153}, {"pz", -30720, 30721}, {"py", 0, 2561}, {"speed", 0, 35841}, {"yaw", 0, 360, true},
    {"vy", -12288, 18433}, {"scale", 512, 1537}, {"row", 0, 5, true}, {"rotateType", 0, 3, true},
    {"radian", 0, 301, true}, {"goal", 0, 2, true}, {"free", 0, 2, true}, {"w", -102400, 102401},
    {"beta", -180, 181, true}, {"cx", -8192, 8193}, {"cz", -8192, 8193}, {"lift", 0, 5121}, {"u1", 0, 1025},
    {"u2", 0, 1025}, {"qx", -61440, 61441}, {"qz", -40960, 40961}, {"h", 0, 3073}, {"dis", 0, 40961}, {"t", 0, 6145},
    {"vt", 0, 12289}};
// Has one XNumber for each entry of draws, and nothing else. A different count does not compile,
// but two swapped fields would pass unnoticed and feed the wrong values.
struct Drawn {
    XNumber px, pz, py, speed, yaw, vy, scale, row, rotateType, radian, goal, free, w, beta, cx, cz, lift, u1, u2, qx,
        qz, h, dis, t, vt;
};

std::vector<XNumber> raws(std::initializer_list<int> values) {
    std::vector<XNumber> numbers;
    for (const int value : values) numbers.push_back(XNumber::create_row(value));
    return numbers;
}

// Builds a row from raw 1024ths: a speed of 15360 is 15.
ShootSpeedConfigItem shotRow(int id, std::initializer_list<int> speeds, std::initializer_list<int> air,
                             std::initializer_list<int> horizontal, std::initializer_list<int> vertical) {
    ShootSpeedConfigItem row;
    row.id = id;
    row.vRefList = raws(speeds);
    row.aAirList = raws(air);
    row.curlList_hor = raws(horizontal);
    row.curlList_ver = raws(vertical);
    return row;
}

// Each row has one more value in its air and curl lists than it has speeds: five speeds go with
// six values, and no speed with one. The id is used as an index and must be 0 to 4. The rows are
// static because kicks keep a pointer to them.
const ShootSpeedConfigItem& shotRow(int id) {
    static const ShootSpeedConfigItem rows[] = {
        shotRow(0, {}, {2048}, {512}, {102}),
        shotRow(1, {15360}, {6144, 2048}, {716, 307}, {204, -102}),
        shotRow(2, {20480, 10240}, {9216, 5120, 2048}, {921, 512, 204}, {307, 204, 0}),
        shotRow(3, {22528, 14336, 7168}, {10240, 7168, 4096, 1536}, {1024, 819, 512, 102}, {-307, 204, 102, 51}),
        shotRow(4, {24576, 19456, 14336, 9216, 5120}, {11264, 9216, 7168, 5120, 3072, 1024},
                {1024, 921, 716, 512, 307, 102}, {409, 307, 204, 102, 51, 0})};
    return rows[id];
}

// ---- What is asked of a path ----

void addSegments(Answers& answers, const BallPredictor& path) {
    // The count goes in first, so a path with a segment more or less differs even before its
    // segments do.
    answers.add(path.count);
    for (int i = 0; i < path.count; ++i) {
        const PredictEquation& segment = path.equations[i];
        answers.add(static_cast<int>(segment.type), segment.startTime, segment.duration, segment.isHigh,
                    segment.curveCount);
    }
}

// Asks at sixteenths of the path's duration, going one past the end. A negative start asks before
// time zero: for a path of 8 seconds, -1 begins at -0.5 and -8 at -4, and the last question is at
// 8.5.
template <class Ask> void atTimes(const BallPredictor& path, int from, Ask ask) {
    const XNumber duration = path.GetDuration();
    for (int sixteenth = from; sixteenth <= 17; ++sixteenth) ask(duration * sixteenth / 16);
}
void addPositions(Answers& answers, const BallPredictor& path, int from) {
    atTimes(path, from, [&](XNumber t) { answers.add(path.GetPredictPos(t)); });
}
void addSpeeds(Answers& answers, const BallPredictor& path, int from) {
    atTimes(path, from, [&](XNumber t) { answers.add(path.GetPredictVelocity(t)); });
}

// Sends one drawn kick after another through the predictor and notes the answers by topic. Nothing
// names the row that an answer belongs to: run and its helpers take rows in turn, so their calls
// must follow the order of the list below.
class Kicks {
  public:
    std::vector<Answers> rows = {
        {"segments", 0x229aefb9}, {"pieces", 0x7e2afce6}, {"positions", 0x734c5d26}, {"speeds", 0x5532d5bf},
        {"end", 0x7ebb37d9}, {"byX", 0xe02cc47b}, {"byDistance", 0x04055120}, {"nearest", 0xa2fdaaad},
        {"heights", 0x916d01ac}, {"searches", 0xe749b6a5}, {"crossings", 0x56339edc}, {"equations", 0x1a9b6f76},
        {"again_segments", 0x28621564}, {"again_positions", 0xff504c52}, {"corrected_segments", 0x4ab98cf2},
        {"corrected_positions", 0x7f33150f}, {"corrected_speeds", 0xf6ef1181}, {"calculate_len", 0xaaebd741},
        {"calculate_speed", 0x59e75da0}, {"roll_by_end", 0xd5002366}, {"kick_by_end", 0xea9f4248},
        {"cross_section", 0x56538fe8}, {"by_constant", 0xbd2dec5a}};

    // Kicks, asks, perhaps kicks again on the way, corrects the path and asks once more. The last
    // digit of i picks the kind of kick, and the higher digits pick the second kick and the
    // correction, so the kinds meet different sequels.
    void run(int i, Drawn d) {
        next = 0;
        const int kind = i % 10;
        // Kinds 0 to 2 and 4 to 6 start with the ball on the ground; 3 and 7 to 9 keep the drawn
        // height.
        if (kind <= 2 || (kind >= 4 && kind <= 6)) d.py = 0.11_x;
        if (kind == 0) d.vy = 0;
        if (kind == 1) d.speed /= 6, d.vy /= 6;
        // Shaped kicks from the ground must go upwards: kinds 4 and 5 divide the vertical speed to
        // get their times, and a negative one would put those times before the kick.
        if (kind == 2 || (kind >= 4 && kind <= 6)) d.vy = XIntMath::Abs(d.vy);
        const XVector3 start(d.px, d.py, d.pz);
        // Yaw is measured from the z axis towards x: 0 runs along z and 90 along x.
        const XVector3 speed(XIntMath::Sin(d.yaw) * d.speed, d.vy, XIntMath::Cos(d.yaw) * d.speed);

        BallPredictor path;
        path.Reset(start);
        kick(path, i, d, start, speed);
        askPath(path, d, start);
        // Every second block of ten, such as 10 to 19, gets another kick somewhere on its path.
        // The place is read before reset_delta changes the path, and the new kick goes off at a
        // right angle with half the speed.
        if (i / 10 % 2 == 1) {
            const XNumber moment = path.GetDuration() * d.u1;
            const XVector3 ball = path.GetPredictPos(moment);
            path.reset_delta(ball, moment);
            path.kick({speed.z / 2, XIntMath::Abs(d.vy) / 4, -speed.x / 2});
        }
        addSegments(row(), path);
        // The start position goes into the row just taken, not into a new one.
        rows[next - 1].add(path.predictStartPos);
        // Starts half a duration before zero, since a path that was reset on its way is also asked
        // about the time before that.
        addPositions(row(), path, -8);
        correct(path, i, d);
        addSegments(row(), path);
        addPositions(row(), path, -8);
        addSpeeds(row(), path, -8);
        askRolling(d);
    }

  private:
    size_t next = 0;
    // The references stay good while others are taken, because the vector of rows never grows.
    Answers& row() { return rows[next++]; }

    // Kinds 4 to 7 carry a curve, 8 a rolling setting, 9 calls calculate directly, and the rest
    // are plain kicks.
    static void kick(BallPredictor& path, int i, const Drawn& d, XVector3 start, XVector3 speed) {
        KickResult result;
        const int kind = i % 10;
        result.v = speed;
        if (kind == 4) {
            result.type = KickResult::CurveType::Banana;
            result.a = {d.cx, d.lift, d.cz};
            result.z_q = d.u1;
            result.y_q = d.u2;
            // The time to the top of the flight, with lift working against gravity: a speed of 6
            // and a lift of 3.8 give 6 / 6 = 1. Lift is at most 5, so the divisor stays above
            // zero.
            result.t0 = d.vy / -(d.lift + -9.8_x);
            // Between 1.5 and 2.5 times t0, as u1 runs from 0 to 1.
            result.t1 = result.t0 + result.t0 * (d.u1 + XNumber::half);
            result.t2 = result.t1 * d.u2;
        } else if (kind == 5) {
            result.type = KickResult::CurveType::ThroughHigh;
            // The 8 added to the lift keeps a.y well above zero, and t0 below divides by it.
            result.a = {d.cx / 8, d.lift + 8, d.cz / 8};
            result.ay2 = 8 + d.lift / 2;
            result.t0 = d.vy / result.a.y;
            result.t1 = result.t0 + result.t0 * (d.u1 + XNumber::half);
            result.w = d.w;
            result.beta = d.beta;
        } else if (kind == 6 || kind == 7) {
            result.type = KickResult::CurveType::AirDrag;
            result.data_airDrag = {
                .config = &shotRow(int(d.row)), .isFirstEquation = true, .rotateType = int(d.rotateType),
                .radian = d.radian, .data_freeKick = {}, .w = d.w, .vx_average = d.speed, .beta = d.beta,
                .realDistance = d.dis, .goal = d.goal == 0 ? XGoalTypeEnum::ShootKick : XGoalTypeEnum::ShootFreeKick};
            // Free-kick data is present in about half of these kicks, whatever the goal type says.
            if (d.free != 0) result.data_airDrag->data_freeKick = FreeKickData{10, d.cx, d.cz};
        }
        BallRollConfig hops, rotation;
        hops.needCheatJump = rotation.needAddRotation = true;
        hops.BallRollAcceleration0 = rotation.BallRollAcceleration0 = -10;
        if (kind == 9) {
            path.calculate(start, speed, nullptr, d.scale, nullptr, 0.15_x, 1, BounceSlowDown(1 + int(d.goal)), true);
            return;
        }
        // 250 is a multiple of ten, so the repeats fall on plain kicks of kind 2 only: 2, 252, 502
        // and so on. All fifteen go onto one path with no reset between them.
        for (int times = i % 250 == 2 ? 15 : 1; times > 0; --times)
            path.kick(speed, d.scale, result.type == KickResult::CurveType::None ? nullptr : &result,
                      kind != 8 ? nullptr : i % 20 == 8 ? &hops : &rotation);
    }

    void askPath(BallPredictor& path, const Drawn& d, XVector3 start) {
        addSegments(row(), path);
        Answers& pieces = row();
        for (int i = 0; i < path.count; ++i)
            for (int j = 0; j < path.equations[i].curveCount; ++j) {
                const ShootSolution& piece = path.equations[i].curves[j];
                pieces.add(piece.duration, piece.tFrom, piece.tTo, piece.fX, piece.fY, piece.fZ);
            }
        addPositions(row(), path, -1);
        addSpeeds(row(), path, -1);

        Answers& endRow = row();
        const XVector3 end = path.getEndPos();
        endRow.add(path.GetDuration(), end, path.getAirCount(path.GetDuration() / 2));
        // The number of segments varies, so the questions are limited to the first six, and to the
        // first four further down.
        for (int i = 0; i < std::min(path.count, 6); ++i) endRow.add(path.isRollBall(i));

        const XNumber middle = (start.x + end.x) / 2;
        row().add(path.getPosByX(d.qx), path.getPosByX(start.x), path.getPosByX(middle));
        row().add(path.GetPredictTimeByDistance(d.dis), path.GetPredictTimeByDistance(d.dis / 8));

        // The step is 7/1024 on each axis. Asking for two points this close, one after the other,
        // shows whether the second gets an answer of its own.
        const XVector2 beside(d.px + d.cx, d.pz + d.cz), step(XNumber::create_row(7), XNumber::create_row(7));
        Answers& nearest = row();
        for (const XVector2 point : {XVector2(d.qx, d.qz), beside, beside + step, end.xz() + XVector2(d.cx, d.cz)})
            nearest.add(path.GetVerticalPos(point));

        // The three rows are taken from left to right, as separate declarations would be, so they
        // must stay in the order of the list.
        Answers &heights = row(), &searches = row(), &crossings = row();
        for (int i = 0; i < std::min(path.count, 4); ++i) {
            const PredictEquation& segment = path.equations[i];
            heights.add(segment.GetHighestTime(), segment.GetHighestPosition());
            XNumber time;
            for (const bool isFalling : {true, false}) {
                // The time found comes back through the second argument and is noted together with
                // the place.
                const XVector3 there = segment.GetPositionByHeight(d.h, time, isFalling);
                heights.add(there, time);
            }
            const XVector3 there = segment.GetPositionByX(middle, time);
            searches.add(there, time, segment.GetVerticalPos(beside));
            crossings.add(segment.IsCrossEquation(beside, {d.cz, d.cx}), segment.GetAxisTime(1, beside.x),
                          segment.GetAxisTime(2, d.h), segment.GetAxisTime(3, beside.y),
                          segment.IsExistBeforeEquation());
        }
        Answers& equations = row();
        // Turns a pointer into an index, as addresses differ from run to run. A segment that is
        // not on the path, or none at all, counts as -1.
        const auto slot = [&](const PredictEquation* segment) {
            for (int i = 0; i < path.count; ++i) if (&path.equations[i] == segment) return i;
            return -1;
        };
        equations.add(slot(path.GetEquation(d.t)), slot(path.GetEquation(d.t, 1)));
    }

    static void correct(BallPredictor& path, int i, const Drawn& d) {
        const XNumber from = path.GetDuration() * d.u2, length = path.GetDuration() * d.u1 / 4;
        const XVector3 by(d.cx / 16, d.lift / 64, d.cz / 16);
        // Changes every twenty kicks, while the second kick comes and goes every ten, so each
        // correction meets paths with and without one.
        switch (i / 20 % 3) {
            case 0: path.cheatKick(by, from, from + length); break;
            case 1: path.cheatAngle(d.yaw, path.GetEquation(from)); break;
            case 2: path.cheatOffset(path.GetPredictPos(from), by, from, length); break;
        }
    }

    // These questions need no path, only the drawn numbers.
    void askRolling(const Drawn& d) {
        const BallRollConfig grass;
        row().add(BallRollCalculator::calculate_len(d.speed, d.t, grass));
        row().add(BallRollCalculator::calculate_speed(d.dis, d.t, grass));
        row().add(BallRollCalculator::GetBallRollSpeedByEndSpeed(d.dis, d.vt));
        // The same question put to the other class. Each has its own row and check value, and the
        // two are not required to agree.
        row().add(KickBallSpeedPredictor::GetBallRollSpeedByEndSpeed(d.dis, d.vt));
        const auto roll = KickBallSpeedPredictor::GetCrossSectionBallRollSpeed(
            d.dis, d.t, d.vt, d.vt / 2, -7.75_x, -0.9_x, d.t / 4, d.dis / 8);
        row().add(roll.v01, roll.v02, roll.vt1, roll.vt2);
        const XNumber middle = XNumber::create_row(-3225);
        row().add(BallPredictor::getDistance(d.speed, d.vt, middle),
                  BallPredictor::getSpeed(d.speed, middle, d.dis / 8));
    }
};

/// The values hold for the settings' defaults, whatever the files say.
template <class... Setting> struct Defaults {
    // Applies the defaults for as long as the object lives and reloads the settings when the test
    // is left, by whatever way.
    Defaults() { (Setting::set({}), ...); }
    ~Defaults() { (Setting::reload(), ...); }
};

}  // namespace

TEST(BallGolden, TenThousandKicks) {
    const Defaults<ConstConfig, FootballConfig, MatchCommonConfig> defaults;
    const char* const printed = std::getenv("KICK");
    Kicks kicks;
    // The fixed seed makes the kicks repeatable. All values are drawn for every kick, even those
    // its kind does not use, so the kind does not shift the numbers of later kicks.
    XRandom::setSeed(8);
    for (int i = 0; i < 10000; ++i) {
        XNumber values[std::size(draws)];
        for (size_t n = 0; n < std::size(draws); ++n) {
            const int value = XRandom::Range(draws[n].min, draws[n].max);
            values[n] = draws[n].isWhole ? XNumber(value) : XNumber::create_row(value);
        }
        kicks.run(i, std::bit_cast<Drawn>(values));
        // Must come before finishKick, which empties the lists. Values are printed raw, except the
        // draws that are whole. The run goes on afterwards, so the check values are still
        // compared.
        if (printed && i == std::atoi(printed)) {
            for (size_t n = 0; n < std::size(draws); ++n)
                std::cout << draws[n].name << ' ' << (draws[n].isWhole ? int(values[n]) : values[n].raw) << '\n';
            for (const Answers& row : kicks.rows) {
                std::cout << row.name;
                for (const int value : row.ofKick) std::cout << ' ' << value;
                std::cout << '\n';
            }
        }
        for (Answers& row : kicks.rows) row.finishKick();
    }
    // The inversion completes the CRC. On a difference the message gives the row and, in hex, the
    // value that was found.
    for (const Answers& row : kicks.rows) EXPECT_EQ(~row.sum, row.check) << row.name << std::hex << ' ' << ~row.sum;
}
