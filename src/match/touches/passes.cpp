#include "match/touches/passes.h"

#include <algorithm>

#include "config/settings/passing.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/goals/passing.h"
#include "match/pitch/goal_door.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "modules/rows_by.h"

// ---- tables ----

namespace {

enum GridName {
    through1, through2, through3, fast1, fast2, fast3, rotate1, rotate2, flip1, flip2, rotateFlip1, rotateFlip2
};
struct GridFile { FootballConfig::PassThroughSpeed FootballConfig::*axes; std::string_view table; };
constexpr GridFile gridFiles[] = {
    {&FootballConfig::passThrough1, "match/PassThroughSpeedData1"},
    {&FootballConfig::passThrough2, "match/PassThroughSpeedData2"},
    {&FootballConfig::passThrough3, "match/PassThroughSpeedData3"},
    {&FootballConfig::passFast1, "match/PassFastSpeedData1"},
    {&FootballConfig::passFast2, "match/PassFastSpeedData2"},
    {&FootballConfig::passFast3, "match/PassFastSpeedData3"},
    {&FootballConfig::aggravateRotate1, "match/PassThroughSpeedDataSlow1"},
    {&FootballConfig::aggravateRotate2, "match/PassThroughSpeedDataSlow2"},
    {&FootballConfig::smartFlipPass1, "match/SmartFlipPassSpeedData1"},
    {&FootballConfig::smartFlipPass2, "match/SmartFlipPassSpeedData2"},
    {&FootballConfig::aggravateRotateSmartFlipPass1, "match/AggravateRotateSmartFlipPassSpeedData1"},
    {&FootballConfig::aggravateRotateSmartFlipPass2, "match/AggravateRotateSmartFlipPassSpeedData2"}};

/// The tables for the best and for the weakest passers.
std::pair<GridName, GridName> gridsFor(const PassActionDataModule::Manner& manner) {
    if (manner.isPassFast) return {fast1, fast2};
    if (manner.smartFlip) return manner.aggravateRotate ? std::pair(rotateFlip1, rotateFlip2) : std::pair(flip1, flip2);
    return manner.aggravateRotate ? std::pair(rotate1, rotate2) : std::pair(through1, through2);
}

template <class Row> const Row* rowFor(const std::vector<Row>& rows, int direction) {
    const auto row = std::ranges::find(rows, direction, &Row::dir);
    return row == rows.end() ? nullptr : &*row;
}
template <class Row> const Row& rowAt(const std::vector<Row>& rows, int index) {
    return rows[std::min(size_t(index), rows.size() - 1)];
}

}  // namespace

void PassActionDataModule::OnGameStart() {
    for (size_t i = 0; i < grids.size(); ++i) {
        grids[i] = {gridFiles[i].axes, {}};
        for (const auto& row : ConfigReader::ReadCSV<PassThroughSpeedDataConfigItem>(gridFiles[i].table))
            grids[i].rows.push_back({row.distance, row.v_x, int16_t(row.v_y.raw), int16_t(row.time.raw)});
    }
    passActionDataConfigs = ConfigReader::ReadCSV<PassActionDataConfigItem>("match/PassActionData");
    const auto lofted = [](std::string_view table) {
        return ConfigReader::ReadCSV<PassThroughHighSpeedDataConfigItem>(table);
    };
    passThroughHighSpeedConfigs = lofted("match/PassThroughHighSpeedData");
    passHighSpeedConfigs = lofted("match/PassHighSpeedData");
    passHighLowPuntMiddle = lofted("match/PassHighLowPuntMiddle");
    passHighLowPuntBigFoot = lofted("match/PassHighLowPuntBigFoot");
    passHighSpeedDataBio = ConfigReader::ReadCSV<PassHighSpeedDataBioConfigItem>("match/PassHighSpeedDataBio");
}

// ---- along the ground ----

PassActionDataModule::SpeedData PassActionDataModule::Grid::find(XVector3 ballPos, XVector2 passPosition,
                                                                 XNumber ahSpeed) const {
    if (rows.empty()) return {};
    const FootballConfig::PassThroughSpeed& g = FootballConfig::Singleton().*axes;
    const XNumber distance =
        XIntMath::Clamp(XVector2::Distance(ballPos.xz(), passPosition), g.distance_min, g.distance_max);
    const XNumber height = XIntMath::Clamp(ballPos.y, g.height_min, g.height_max);
    const XNumber speed = XIntMath::Clamp(ahSpeed, g.speed_min, g.speed_max);
    const int distances = ((g.distance_max - g.distance_min) / g.distance_interval).floor() + 1;
    const int speeds = ((g.speed_max - g.speed_min) / g.speed_interval).floor() + 1;
    const int base = ((speed - g.speed_min) / g.speed_interval).floor() +
                     ((height - g.height_min) / g.height_interval).floor() * distances * speeds;
    const XNumber step = (distance - g.distance_min) / g.distance_interval;

    const auto number = [](int16_t raw) { return XNumber::create_row(raw); };
    const PassSpeedData& low = rowAt(rows, base + speeds * step.floor());
    if (distance >= g.distance_max) return {number(low.time), low.v_x, number(low.v_y)};
    const PassSpeedData& high = rowAt(rows, base + speeds * step.ceiling());
    const XNumber share = XIntMath::InverseLerp(low.distance, high.distance, distance);
    return {XIntMath::Lerp(number(low.time), number(high.time), share), XIntMath::Lerp(low.v_x, high.v_x, share),
            XIntMath::Lerp(number(low.v_y), number(high.v_y), share)};
}

static XNumber shortPass(const Player& player) { return player.property->GetPropertyValue(PropertyType::passshort); }
static XNumber scalpelOf(const Player& player) {
    const auto data = player.property->manager_spmove.GetSpmoveData(SpmoveLogicId::ScalpelSpeed);
    return data.empty() ? 0 : data.front();
}

/// A user's pass ahead rolls on past its man, who can run on with it: he would have to come back for one that dies before him.
/// And a user's man runs at every pass: the better a side is, the harder it plays them past him. Not before its own goal: the goalkeeper
/// could only look after such a ball.
static XNumber haste(const Player& player, XVector2 to) {
    constexpr XNumber harder = 1.2_x, most = 6, firm = 5;          // m/s at the receiver: for each level above the first, at all, a user's
    constexpr XNumber ownArea = 20;                    // metres
    if (player.IsManualControll())
        return firm * XIntMath::Clamp01(XVector2::Dot((to - player.position2D()).normalized(), player.team->GetForwardDir()));
    if (!isHurriedByUser(player) || XVector2::Distance(to, player.team->OwnDoor->getCenter()) < ownArea) return 0;
    return std::min(harder * (player.team->autoDiff().dynamicAtt - 1), most);
}

XNumber PassActionDataModule::GetPassArriveSpeed(const Player& player, XVector2 ballPos, XVector2 passPosition,
                                                 bool aggravateRotate, Curve curve) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    const auto& speeds = curve == Curve::fast ? config.passFastArrivedSpeeds
                         : curve == Curve::pass ? aggravateRotate ? config.passArrivedSpeedsAggravateRotate : config.passArrivedSpeeds
                         : aggravateRotate ? config.passThroughArrivedSpeedsAggravateRotate
                                           : config.passThroughArrivedSpeeds;
    return speeds.getValue(XVector2::Distance(ballPos, passPosition), shortPass(player), scalpelOf(player)) + haste(player, passPosition);
}

XNumber PassActionDataModule::GetFailureArrivedSpeed(XNumber distance, const Player& kicker, bool isPassFast) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    return (isPassFast ? config.vFailureFastArrivedSpeeds : config.vFailureArrivedSpeeds)
        .getValue(distance, shortPass(kicker), scalpelOf(kicker));
}

/// For nobody in particular the curve of the best passers counts.
static XNumber bestOf(const PassBallConfig::PassArrivedSpeeds& speeds, XNumber distance) {
    return speeds.passArrivedSpeeds.empty() ? 0 : speedAt(speeds.passArrivedSpeeds.back().dis2Speed, distance);
}
XNumber PassActionDataModule::GetPassArriveSpeed(XVector2 ballPos, XVector2 passPosition, XNumber scalpel,
                                                 bool aggravateRotate) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    return bestOf(aggravateRotate ? config.passArrivedSpeedsAggravateRotate : config.passArrivedSpeeds,
                  XVector2::Distance(ballPos, passPosition)) + scalpel;
}

static XNumber slowedDown(XNumber speed, XVector3 ballPos, XVector2 passPosition) {
    const auto& config = PassBallConfig::Singleton().passSafePosition;
    const XNumber less = speed - config.speedSlowDown.getValue(XVector2::Distance(ballPos.xz(), passPosition));
    return std::min(speed, std::max(less, config.speedSlowDownMin));
}

/// The better he passes, the more the first table counts and the less goes wrong. But a user's pass is as hard as its man needs it: out of a turn
/// it could be a third harder, and went past him and off the pitch.
PassActionDataModule::SpeedData PassActionDataModule::blend(const Player& player, XVector3 ballPos,
                                                            XVector2 passPosition, XNumber arriveSpeed,
                                                            const Manner& manner) const {
    const auto [best, weakest] = gridsFor(manner);
    const SpeedData good = grids[best].find(ballPos, passPosition, arriveSpeed);
    const SpeedData weak = grids[weakest].find(ballPos, passPosition, arriveSpeed);
    const FootballConfig& config = FootballConfig::Singleton();
    const XNumber skill = PropertyPercentage1::calValue(shortPass(player), 1);
    const auto varied = [&](XNumber good, XNumber weak, XNumber least, XNumber most, XNumber backwards) {
        const XNumber speed = skill * good + (1 - skill) * weak;
        const XNumber error = player.IsManualControll() ? 0 : std::max(least, 1 - skill) * most * (manner.forward ? 1 : backwards);
        return speed * (1 + error * XRandom::Range(XNumber(-1), XNumber(1)));
    };
    SpeedData result = good;
    result.v_x = varied(good.v_x, weak.v_x, config.P_x_min, config.P_x, config.passbackrate_x);
    result.v_y = varied(good.v_y, weak.v_y, config.P_y_min, config.P_y, config.passbackrate_y);
    return result;
}

PassActionDataModule::SpeedData PassActionDataModule::GetPassSpeedData(const Player& player, XVector3 ballPos,
                                                                       XVector2 passPosition,
                                                                       const Manner& manner) const {
    if (manner.isFault) {
        const XNumber speed =
            GetFailureArrivedSpeed(XVector2::Distance(ballPos.xz(), passPosition), player, manner.isPassFast);
        return grids[manner.isPassFast ? fast3 : through3].find(ballPos, passPosition, speed);
    }
    const Curve curve = manner.isPassFast ? Curve::pass : Curve::through;              // what makes it hard is its table
    XNumber speed = GetPassArriveSpeed(player, ballPos.xz(), passPosition, manner.aggravateRotate, curve);
    if (manner.slowDown) speed = slowedDown(speed, ballPos, passPosition);
    return blend(player, ballPos, passPosition, speed, manner);
}

XVector3 PassActionDataModule::GetPassThroughVelocity(const Player& player, XVector3 ballPos, XVector2 passPosition,
                                                      XNumber arriveSpeed, const Manner& manner) const {
    const SpeedData data = manner.isFault ? GetPassSpeedData(player, ballPos, passPosition, manner)
                                          : blend(player, ballPos, passPosition, arriveSpeed, manner);
    return velocity(data, ballPos, passPosition);
}

XVector3 PassActionDataModule::GetPassVelocity(const Player& player, XVector3 ballPos, XVector2 passPosition,
                                               const Manner& manner) const {
    const Curve curve = manner.isPassFast ? Curve::fast : Curve::pass;
    XNumber speed = GetPassArriveSpeed(player, ballPos.xz(), passPosition, manner.aggravateRotate, curve);
    if (manner.slowDown) speed = slowedDown(speed, ballPos, passPosition);
    return GetPassThroughVelocity(player, ballPos, passPosition, speed, manner);
}

PassActionDataModule::SpeedData PassActionDataModule::GetPassSpeedData(XVector3 ballPos, XVector2 passPosition,
                                                                       XNumber scalpel, const Manner& manner) const {
    if (manner.isFault) {
        const XNumber distance = XVector2::Distance(ballPos.xz(), passPosition);
        const XNumber speed = bestOf(PassBallConfig::Singleton().vFailureArrivedSpeeds, distance) + scalpel;
        return grids[through3].find(ballPos, passPosition, speed);
    }
    XNumber speed = GetPassArriveSpeed(ballPos.xz(), passPosition, scalpel, manner.aggravateRotate);
    if (manner.slowDown) speed = slowedDown(speed, ballPos, passPosition);
    return GetPassThroughSpeedData(ballPos, passPosition, speed, manner.aggravateRotate, manner.smartFlip);
}

PassActionDataModule::SpeedData PassActionDataModule::GetPassThroughSpeedData(
    XVector3 ballPos, XVector2 passPosition, XNumber arriveSpeed, bool aggravateRotate, bool smartFlip) const {
    const Manner manner{.aggravateRotate = aggravateRotate, .smartFlip = smartFlip};
    return grids[gridsFor(manner).first].find(ballPos, passPosition, arriveSpeed);
}

XVector3 PassActionDataModule::velocity(const SpeedData& data, XVector3 ballPos, XVector2 passPosition) {
    const XVector2 way = (passPosition - ballPos.xz()).normalized();
    return {way.x * data.v_x, data.v_y, way.y * data.v_x};
}

// ---- through the air ----

PassActionDataModule::SpeedData PassActionDataModule::GetPassThroughHighSpeedData(
    XNumber distance, XNumber height, BiographyPointType biographyPointType, int isCard) const {
    const auto isOneOf = [&](auto... moves) { return ((isCard == int(moves)) || ...); };
    const LoftedRows& rows =
        biographyPointType == BiographyPointType::None
            ? isOneOf(1, SpmoveLogicId::PassLowEquation, SpmoveLogicId::ShootLowEquation) ? passHighLowPuntBigFoot
                                                                                          : passThroughHighSpeedConfigs
        : biographyPointType == BiographyPointType::Success
            ? isOneOf(1, SpmoveLogicId::PassCrossAccurate) ? passHighLowPuntMiddle : passHighSpeedConfigs
            : passThroughHighSpeedConfigs;
    if (rows.empty()) return {};
    const FootballConfig::PassThroughHighSpeed& g = FootballConfig::Singleton().passThroughHigh;
    const XNumber h = XIntMath::Clamp(height, g.ball_height_min, g.ball_height_max);
    const XNumber d = XIntMath::Clamp(distance, g.distance_min, g.distance_max);
    const int distances = ((g.distance_max - g.distance_min) / g.distance_interval).floor() + 1;
    const int base = ((h - g.ball_height_min) / g.ball_height_interval).floor() * distances;
    const XNumber step = (d - g.distance_min) / g.distance_interval;
    const auto& low = rowAt(rows, base + step.floor());
    if (d >= g.distance_max) return {low.time, low.v_x, low.v_y, low.ax};
    const auto& high = rowAt(rows, base + step.ceiling());
    const XNumber share = XIntMath::InverseLerp(low.distance, high.distance, d);
    return {low.time, XIntMath::Lerp(low.v_x, high.v_x, share), XIntMath::Lerp(low.v_y, high.v_y, share),
            low.ax == high.ax ? low.ax : XIntMath::Lerp(low.ax, high.ax, share)};
}

XNumber PassActionDataModule::GetPassHighSpeedBioDistance(XNumber height, XNumber distance) const {
    if (passHighSpeedDataBio.empty()) return 0;
    const FootballConfig::PassThroughHighSpeed& g = FootballConfig::Singleton().passThroughHigh;
    const XNumber h = XIntMath::Clamp(height, g.ball_height_min, g.ball_height_max);
    const XNumber d = XIntMath::Clamp(distance, g.distance_min_bio, g.distance_max_bio);
    const int steps = ((g.distance_max_bio - g.distance_min_bio) / g.distance_interval).floor();
    const int row = ((h - g.ball_height_min) / g.ball_height_interval).floor() * steps +
                    ((d - g.distance_min_bio) / g.distance_interval).floor();
    return rowAt(passHighSpeedDataBio, row).distanceLeft;
}

// ---- the animation ----

/// Looks at the target as he will once he has turned, and gives its eighth.
static int aim(const Player& player, XVector2 position, int cheatAngle, PassActionResult& result) {
    result.animForward = getCheatForward(player, cheatAngle).xz();
    result.animDir = position - getKickBallPos(player);
    result.angleParam = Math2D::Angle_Dir2Dir(result.animForward, result.animDir);
    return AngleToDrection(result.angleParam);
}

static bool fits(Player& player, XGoalTypeEnum goal, const IntList& ids, const TouchWish& wish,
                 PassActionResult& result) {
    const Area3DResult found = checkArea3D(player, goal, ids, wish);
    result.canPass = found.InArea;
    if (!found.InArea) return false;
    result.res = found;
    result.config = found.conf;
    return true;
}

/// A ball that runs across his way, with a slow opponent behind it: he has time for a long movement.
static bool CheckNeedMaxTime(const Player& player, XVector2 position) {
    const auto& config = PassBallConfig::Singleton().useLongPassAction;
    const Football& ball = *player.ball;
    const XVector2 velocity = ball.curVelocity.xz(), way = position - ball.position2D();
    const XNumber speed = velocity.magnitude();
    if (speed < config.speedLimit) return false;
    const XNumber angle = XVector2::Angle(velocity, way);
    for (const Player* const opponent : player.oppTeam->playerList) {
        const XVector2 toHim = opponent->Position2D - ball.position2D();
        if (toHim.magnitude() > config.disLimit || XVector2::Angle(way, toHim) > config.angleDefencerLimit) continue;
        const XNumber slower = speed - XVector2::Dot(opponent->motionEntity.recordVelocity, velocity.normalized());
        if (slower >= config.speedDiffLimit && angle >= config.angleBallLimit && angle <= 180 - config.angleBallLimit)
            return true;
    }
    return false;
}

const PassActionDataConfigItem* PassActionDataModule::getAnims(int direction) const {
    return rowFor(passActionDataConfigs, direction);
}

void PassActionDataModule::selectFor(XGoalTypeEnum goal, Player& player, XVector2 position, XNumber kickSpeed,
                                     PassActionResult& result, int cheatAngle) const {
    using enum XGoalTypeEnum;
    const int direction = aim(player, position, cheatAngle, result);
    const PassActionDataConfigItem* const row = getAnims(direction);
    if (!row)
        return XLogger::LogError(formatText("can not find PassActionData config, dir: {0} dis: {1}", direction,
                                            XVector2::Distance(player.ball->position2D(), position).ToString()));
    const bool isQuick = IsCanAutoKickBall(player, goal);
    const auto test = [&](const IntList& ids, bool needMaxTime = false) {
        const TouchWish wish{kickSpeed, cheatAngle, PassKick::IsPlaceGoal(player), needMaxTime, isQuick};
        if (!fits(player, goal, ids, wish, result)) return false;
        result.quickPass |= isQuick || stopTraining(player);
        return true;
    };
    const bool swings = player.isInActionGoal(PassKick) || player.isInActionGoal(PassThrough) || player.isInActionGoal(PassFast);
    if (swings && !kicksAtOnce(player)) {
        test(row->changeanims);
        return;
    }
    if ((goal == PassKick || goal == PassThrough) && player.property->CheckSpmoveNoRatio(SpmoveLogicId::BackPass) &&
        test(row->backPassAnims)) {
        result.spmoveId = SpmoveLogicId::BackPass;
        return;
    }
    if (goal == PassFast) {
        test(row->animsPassFast);
        return;
    }
    constexpr XNumber tap = 15;                        // metres: so far it takes no swing, and his user sees it leave at once
    const bool isTap = kicksAtOnce(player) && XVector2::Distance(player.Position2D, position) < tap;
    if ((isTap || isRushed(player)) && test(row->emanims)) return;
    if (!test(row->anims, CheckNeedMaxTime(player, position)) && (kicksAtOnce(player) || CheckEmergency(player)))
        test(row->emanims);
}

PassActionResult PassActionDataModule::SelectAnimationByPosition(XGoalTypeEnum goal, Player& player, XVector2 position,
                                                                 XNumber kickSpeed) const {
    PassActionResult result;
    tryCheatAngles([&](int angle) {
        selectFor(goal, player, position, kickSpeed, result, angle);
        return result.canPass;
    });
    return result;
}

PassActionResult PassActionDataModule::SelectKickoffAnimationByPlayer(const Player& player,
                                                                      const Player& target) const {
    const XVector2 way = target.Position2D - player.ball->position2D();
    const int direction = AngleToDrection(Math2D::Angle_Dir2Dir(player.Forward2D, way));
    const int id = direction == 5 ? 2003 : direction == 6 ? 2004 : direction == 8 ? 2001 : 2005;
    const Area3DDataConfigItem* const touch = Area3DDataModule::Instance().getConfig(id);
    if (!touch) return {};
    const XVector3 offset = getOffset(player, touch->preJudgeTime, 0, 0, BallPathType::Normal).Pos;
    PassActionResult result{.res = checkIn(*touch, offset), .config = touch};
    if (!result.res.InArea) result.res = {.XParam = offset.x, .YParam = offset.y, .ZParam = offset.z, .conf = touch};
    return result;
}

// ---- lofted passes ----

void PassHighActionDataModule::OnGameStart() {
    configs = ConfigReader::ReadCSV<PassHighActionDataConfigItem>("match/PassHighActionData");
    passCenterConfigs = ConfigReader::ReadCSV<PassCenterActionDataConfigItem>("match/PassCenterActionData");
}
const PassHighActionDataConfigItem* PassHighActionDataModule::getAnims(int direction) const {
    return rowFor(configs, direction);
}
const PassCenterActionDataConfigItem* PassHighActionDataModule::getAnimsBio(int direction) const {
    return rowFor(passCenterConfigs, direction);
}

PassActionResult PassHighActionDataModule::SelectAnimationByPosition(
    XGoalTypeEnum goal, Player& player, XVector2 position, XNumber kickSpeed, BiographyPointType biographyPointType,
    bool needInstepKick) const {
    PassActionResult result;
    tryCheatAngles([&](int angle) {
        const int direction = aim(player, position, angle, result);
        result.angleParam = 0;
        const TouchWish wish{kickSpeed, angle, needInstepKick};
        const auto test = [&](const auto* row) {
            if (row && isRushed(player) && fits(player, goal, row->emanims, wish, result)) return true;
            if (row && (fits(player, goal, row->anims, wish, result) ||
                        (CheckEmergency(player) && fits(player, goal, row->emanims, wish, result)))) return true;
            // Rather than turn first, he lifts it with a touch for passes along the ground.
            const auto* const low = kicksAtOnce(player) ? PassActionDataModule::Instance().getAnims(direction) : nullptr;
            return low && (fits(player, goal, low->anims, wish, result) || fits(player, goal, low->emanims, wish, result));
        };
        return biographyPointType == BiographyPointType::None ? test(getAnims(direction))
                                                              : test(getAnimsBio(direction));
    });
    result.quickPass = result.canPass && (IsCanAutoKickBall(player, goal) || stopTraining(player));
    return result;
}

// ---- headers ----

void PassHeadActionDataModule::OnGameStart() {
    passHeadActionDataConfigList = ConfigReader::ReadCSV<PassHeadActionDataConfigItem>("match/PassHeadActionData");
    mEmptyMap = readRowsBy(&FakeHeadActionDataConfigItem::dir, "match/FakeHeadActionData");
}

PassActionResult PassHeadActionDataModule::SelectAnimation(XGoalTypeEnum goal, Player& player, XVector2 position,
                                                           XNumber kickSpeed) const {
    PassActionResult result;
    tryCheatAngles([&](int angle) {
        const auto* const row = rowFor(passHeadActionDataConfigList, headedTo(player, aim(player, position, angle, result)));
        return row && fits(player, goal, row->anims, {kickSpeed, angle}, result);
    });
    result.quickPass = result.canPass && IsCanAutoKickBall(player, goal);
    return result;
}

PassActionResult PassHeadActionDataModule::getFakeResult(Player& player, int key) const {
    const FakeHeadActionDataConfigItem* const row = mEmptyMap.find(key);
    if (!row || row->anim_params.size() < 3) return {};
    const Area3DDataConfigItem* const touch =
        Area3DDataModule::Instance().getConfig(checkArea3D_empty(player, row->anims));
    const XNumber jump = PropertyPercentage1::calValue(player.property->GetPropertyValue(PropertyType::jump), 1);
    PassActionResult result{.canPass = touch != nullptr, .config = touch};
    result.res = {.XParam = row->anim_params[0] * jump, .YParam = row->anim_params[1] * jump,
                  .ZParam = row->anim_params[2] * jump, .conf = touch};
    return result;
}

template <class Row> static OrderedMap<int, Row> readHeaders(std::string_view table) {
    OrderedMap<int, Row> byKey;
    for (Row& row : ConfigReader::ReadCSV<Row>(table)) {
        const int key = PassHighHeadActionDataModule::GetID(row.dir, row.force);
        if (!byKey.insert(key, std::move(row)).second)
            throw TableError(formatText("{0}: a direction stands there twice", table));
    }
    return byKey;
}

void PassHighHeadActionDataModule::OnGameStart() {
    configItemDict = readHeaders<PassHeadHighActionDataConfigItem>("match/PassHeadHighActionData");
    passHeadCenterConfigItemDict = readHeaders<PassHeadCenterActionDataConfigItem>("match/PassHeadCenterActionData");
}

PassActionResult PassHighHeadActionDataModule::SelectAnimationByPosition(XGoalTypeEnum goal, Player& player,
                                                                         XVector2 position,
                                                                         BiographyPointType biographyPointType,
                                                                         XNumber kickSpeed) const {
    const int force = Distance2Force(XVector2::Distance(getKickBallPos(player), position));
    PassActionResult result;
    tryCheatAngles([&](int angle) {
        const int key = GetID(headedTo(player, aim(player, position, angle, result)), force);
        const auto test = [&](const auto* row) {
            return row && fits(player, goal, row->anims, {kickSpeed, angle}, result);
        };
        return biographyPointType == BiographyPointType::None ? test(configItemDict.find(key))
                                                              : test(passHeadCenterConfigItemDict.find(key));
    });
    result.quickPass = result.canPass && IsCanAutoKickBall(player, goal);
    return result;
}
