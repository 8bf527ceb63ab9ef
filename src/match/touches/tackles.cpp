#include "match/touches/tackles.h"

#include <algorithm>

#include "config/settings/defending.h"
#include "config/settings/match.h"
#include "config/settings/tackling.h"
#include "core/keep_room.h"
#include "core/lists.h"
#include "football/sync_setting.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "math/zones.h"
#include "modules/rows_by.h"

// ---- steals ----

static int cornerOf(const StealSpeedDataConfigItem& row) {
    return row.mixParam[0] + 2 * row.mixParam[1] + 4 * row.mixParam[2];
}

void StealActionDataModule::OnGameStart() {
    const auto join = [](auto& map, int key, auto&& row, std::string_view table) {
        if (!map.insert(key, std::move(row)).second)
            throw TableError(formatText("{0}: {1} stands there twice", table, key));
    };
    keepRoom(128, animIdCheckCacheList1, animIdCheckCacheList2);
    mConfigMap.clear();
    for (auto& row : ConfigReader::ReadCSV<StealActionDataConfigItem>("match/StealActionData"))
        join(mConfigMap, row.block + 10 * row.angle, row, "match/StealActionData");
    mDictPredictSteal.clear();
    for (auto& row : ConfigReader::ReadCSV<PredictStealConfigItem>("match/PredictSteal"))
        join(mDictPredictSteal, row.type, row.idlist, "match/PredictSteal");
    mSpeedMap.clear();
    for (auto& row : ConfigReader::ReadCSV<StealSpeedDataConfigItem>("match/StealSpeedData")) {
        if (row.mixParam.size() < 3) throw TableError("match/StealSpeedData: mixParam needs three entries");
        join(mSpeedMap, 10 * row.id + cornerOf(row), row, "match/StealSpeedData");
    }
    mStealActionDirectionMap = readRowsBy(&StealActionDirectionDataConfigItem::anim, "match/StealActionDirectionData");
}

StealAngle StealActionDataModule::getAngleValue(const Player& player) {
    const Football& ball = *player.ball;
    if (ball.curVelocity.magnitude() == 0) return StealAngle::Angle_0_45_half;
    const XVector2 run = player.motionEntity.playerRealVelocity.xz();
    const XNumber angle = Math2D::Angle_Dir2Dir(run == XVector2::zero ? player.Forward2D : run, ball.curVelocity.xz());
    int above = 0;                                     // of the seven limits on its side
    for (XNumber limit = angle > 0 ? 22.5_x : -157.5_x; above < 7 && angle > limit; limit += 22.5_x) ++above;
    return StealAngle(angle > 0 ? 1 + above : 9 + above);
}

/// A search among the animations of one row.
struct StealActionDataModule::Search {
    const StealActionDataModule& tables;
    const XGoalTypeEnum goal;
    Player& player;
    const StealMode mode;
    const IntList& ids;
    Football& ball = *player.ball;
    const XVector2 meets = ball.positionAfter200ms.xz();

    /// Degrees in which it sends the ball, seen from where he looks; nothing where no table says so.
    std::optional<XNumber> direction(int id) const {
        const auto* const row = tables.mStealActionDirectionMap.find(id);
        return row ? std::optional((row->dir_min + row->dir_max) / 2) : std::nullopt;
    }

    /// Blended between the corners of the touch's box.
    XNumber kickSpeed(const Area3DResult& found) const {
        if (mode == StealMode::Pass) {
            const XVector2 to = ball.lastPassstealTargetPalyer->positionAfter200ms.xz();
            return PassActionDataModule::GetPassArriveSpeed(player, meets, to, false, PassActionDataModule::Curve::pass);
        }
        XNumber sum;
        for (int corner = 0; corner < 8; ++corner) {
            const StealSpeedDataConfigItem* const row = tables.mSpeedMap.find(10 * found.conf->id + corner);
            if (!row) continue;
            const XNumber x = corner & 1 ? found.XParam : 1 - found.XParam,
                          y = corner & 2 ? found.YParam : 1 - found.YParam,
                          z = corner & 4 ? found.ZParam : 1 - found.ZParam;
            sum += row->getSpeed(mode) * (x * y * z);
        }
        return sum;
    }

    StealActionResult among(const IntList& ids, int cheatAngle) const {
        const Area3DResult found = checkArea3D(player, goal, ids, TouchWish{.cheatAngle = cheatAngle});
        if (!found.InArea) return {};
        return {true, found.conf->animHash, found, kickSpeed(found), true, mode};
    }

    /// Into the air: the ball is not there, but his body may still meet it.
    StealActionResult empty(int cheatAngle) const {
        for (const int id : ids) {
            const Area3DDataConfigItem* const touch = Area3DDataModule::Instance().getConfig(id);
            if (!touch) continue;
            const Area3DResult found =
                checkIn(*touch, getOffset(player, touch->preJudgeTime, cheatAngle, 0, BallPathType::Normal).Pos);
            if (found.InArea) return {true, touch->animHash, found, 0, false, {}};
        }
        return {};
    }

    /// To the first team-mate to whom the way is free.
    StealActionResult toTeamMate(int cheatAngle) const {
        const AutoStealConfig& config = AutoStealConfig::Singleton();
        const std::vector<Player*>& men = player.match->playerList;
        const XVector2 ahead = player.Forward2D.rotate(cheatAngle);
        for (Player* const mate : men) {
            if (mate == &player || mate->team != player.team) continue;
            const XVector2 to = mate->positionAfter200ms.xz();
            if (XVector2::Distance(player.Position2D, to) >= config.dis_passlimit) continue;
            const Rectangle lane(meets, to, config.dis_passsafe);
            const bool isBlocked = std::ranges::any_of(men, [&](const Player* other) {
                return other->team != player.team && XVector2::Distance(other->Position2D, meets) > 1 &&
                       lane.CheckIn(other->Position2D);
            });
            if (isBlocked) continue;
            const XNumber wanted = Math2D::Angle_Dir2Dir(ahead, to - meets);
            IntList& fitting = tables.animIdCheckCacheList1;
            fitting.clear();
            for (const int id : ids)
                if (const auto leads = direction(id); leads && XIntMath::Abs(*leads - wanted) < config.angle_passlimit)
                    fitting.push_back(id);
            ball.lastPassstealTargetPalyer = mate;
            if (const StealActionResult found = among(fitting, cheatAngle); found.CouldSteal) return found;
        }
        return {};
    }

    /// Anywhere but towards his own goal, on along the ball's way, or back into play behind him.
    StealActionResult away(int cheatAngle) const {
        const AutoStealConfig& config = AutoStealConfig::Singleton();
        const XVector2 ahead = player.Forward2D.rotate(cheatAngle);
        const GoalDoor& own = *player.team->OwnDoor;
        const XNumber down = Math2D::Angle_Dir2Dir(ahead, own.downPosition() - player.Position2D),
                      up = Math2D::Angle_Dir2Dir(ahead, own.upPosition() - player.Position2D);
        const XNumber rolls = Math2D::Angle_Dir2Dir(ahead, ball.curVelDirectionH),
                      attack = Math2D::Angle_Dir2Dir(ahead, GetAttackDir(player));
        IntList &fitting = tables.animIdCheckCacheList1, &preferred = tables.animIdCheckCacheList2;
        fitting.clear();
        preferred.clear();
        for (const int id : ids) {
            const auto leads = direction(id);
            if (!leads || (std::min(down, up) <= *leads && *leads <= std::max(down, up)) ||
                XIntMath::Abs(*leads - rolls) < config.angle_limit ||
                (XIntMath::Abs(*leads - attack) >= 90 &&
                 player.match->groundData->CheckIn(meets + ahead.rotate(*leads) * 5))) continue;
            fitting.push_back(id);
            if (contains(config.steal2myself, id)) preferred.push_back(id);
        }
        const StealActionResult found = among(preferred, cheatAngle);
        return found.CouldSteal ? found : among(fitting, cheatAngle);
    }
};

/// Degrees by which he turns for it. Only a user's man tries them all.
static constexpr int turnsForIt[] = {0, -15, 15, -30, 30};

/// Somebody stands exactly on the line from him to the ball.
static StealBlock isBlocked(const Player& player) {
    const XVector3 toBall = player.ball->position - player.Position3D, side = XVector3::Cross(toBall, XVector3::up);
    for (const Player* const opponent : player.oppTeam->playerList) {
        const XVector3 way = opponent->Position3D - player.Position3D;
        if (XVector3::Dot(way, toBall) >= 0 && XVector3::Project(way, toBall).magnitude() <= toBall.magnitude() &&
            XVector3::Project(way, side).magnitude() <= 0) return StealBlock::Block;
    }
    return StealBlock::Unblock;
}

StealActionResult StealActionDataModule::search(XGoalTypeEnum goal, Player& player, StealMode mode,
                                                bool isGuarante) const {
    const auto* const row = mConfigMap.find(int(isBlocked(player)) + 10 * int(getAngleValue(player)));
    if (!row) return {};
    const IntList& ids = row->getIds(mode, isGuarante);
    if (ids.empty()) return {};
    const Search search{*this, goal, player, mode, ids};
    for (const int cheatAngle : std::span(turnsForIt).first(player.IsManualControll() ? 5 : 3)) {
        const StealActionResult found = mode == StealMode::Dribble ? search.among(ids, cheatAngle)
                                        : mode == StealMode::Empty ? search.empty(cheatAngle)
                                        : mode == StealMode::Pass  ? search.toTeamMate(cheatAngle)
                                                                   : search.away(cheatAngle);
        if (found.CouldSteal) return found;
    }
    return {};
}

StealActionResult StealActionDataModule::getLunge(const Player& player) const {
    constexpr XNumber farthest = 0.8_x;                // metres from his foot
    StealActionResult best;
    XNumber least = farthest;
    const auto* const row = mConfigMap.find(int(StealBlock::Unblock) + 10 * int(getAngleValue(player)));
    if (!row) return best;
    for (const int id : row->getIds(StealMode::Empty)) {
        const Area3DDataConfigItem* const touch = Area3DDataModule::Instance().getConfig(id);
        if (!touch) continue;
        for (const int cheatAngle : turnsForIt) {
            BallOffset offset = getOffset(player, touch->preJudgeTime, cheatAngle, 0, BallPathType::Normal);
            offset.Size = {farthest, 0, farthest};
            Area3DResult found{.conf = touch, .cheatAngle = cheatAngle};
            if (!checkIn(*touch, offset, found) || found.ballFix.magnitude() >= least) continue;
            least = found.ballFix.magnitude();
            best = {true, touch->animHash, found, 0, false, {}};
        }
    }
    return best;
}

StealActionResult StealActionDataModule::getStealResult(XGoalTypeEnum goal, Player& player, StealMode mode) const {
    return search(goal, player, mode, false);
}
StealActionResult StealActionDataModule::getGuaranteeStealResult(XGoalTypeEnum goal, Player& player,
                                                                 StealMode mode) const {
    return search(goal, player, mode, true);
}

StealActionResult StealActionDataModule::getPredictStealResult(XGoalTypeEnum goal, Player& player,
                                                               PredictStealType type) const {
    using enum PredictStealType;
    StealActionResult result;
    const auto tryType = [&](PredictStealType tried) {
        const IntList* const ids = mDictPredictSteal.find(int(tried));
        if (!ids) return;
        const Area3DResult found = checkArea3D(player, goal, *ids, 0, false);
        result.CouldSteal = found.InArea;
        if (found.InArea) result = {true, found.conf->animHash, found, 0, tried != TyoeFour, {}};
    };
    tryType(type);
    // Who reads it well may still do what the others do. A goalkeeper's reach alone decides whether he gets there.
    if (type == TypeThree || (type == TypeOne && !result.CouldSteal)) tryType(PredictStealType(int(type) + 1));
    return result;
}

// ---- interceptions ----

void InterceptActionDataModule::OnGameStart() {
    mDit_normal = readRowsBy(&InterceptActionDataConfigItem::faceToball, "match/InterceptActionData");
    list_urgency.clear();
    for (auto& row : ConfigReader::ReadCSV<InterceptUrgencyActionDataConfigItem>("match/InterceptUrgencyActionData"))
        if (const int key = row.faceToball + 10 * row.ballLineType; !list_urgency.insert(key, std::move(row.anim)).second)
            throw TableError(formatText("match/InterceptUrgencyActionData: {0} stands there twice", key));
    interceptBallActiveActionArea3DList.clear();
    interceptBallActiveActionKickBallSpeedList.clear();
    for (const auto& row :
         ConfigReader::ReadCSV<InterceptBallActiveActionDataConfigItem>("match/InterceptBallActiveActionData")) {
        interceptBallActiveActionArea3DList.push_back(row.id);
        interceptBallActiveActionKickBallSpeedList.push_back(row.kickBallSpeed);
    }
    list_interceptShoot =
        readRowsBy<InterceptShootActionDataConfigItem>(&InterceptShootActionDataConfigItem::faceToball, "match/InterceptShootActionData");
}

int InterceptActionDataModule::GetFaceToBall(const Player& player) {
    Football& ball = *player.ball;
    const XVector2 place = player.Position2D, ahead = player.Forward2D, way = ball.curVelocity.xz();
    XVector2 meets = Math2D::Point_Cross_LineAndLine(place, ahead, ball.position2D(), way)
                         .value_or(ball.GetVerticalPos(place, false));
    meets += ball.curVelocity.normalized().xz() * 0.1_x;
    if (XVector2::Distance(meets, place) > XVector2::Distance(ball.position2D(), place)) meets = ball.position2D();
    const XNumber across = XVector2::Angle(ahead, way);
    if (across > 75 && across < 105) return 5;
    const int angle = Math2D::Angle_Dir2Dir360(ahead, meets - place).floor();
    return angle <= 45 ? 1 : angle <= 90 ? 2 : angle < 270 ? -1 : angle <= 315 ? 3 : 4;
}

int InterceptActionDataModule::GetFaceToBallInShoot(const Player& player) {
    const Football& ball = *player.ball;
    const XVector2 toGoal = (player.team->OwnDoor->getCenter() - ball.position2D()).normalized();
    const XVector2 meets =
        ball.positionAfter166ms.xz() + toGoal * DefenceConfig::Singleton().interceptShootBasicPoint2Ball;
    const XNumber angle = Math2D::Angle_Dir2Dir(player.Forward2D, meets - player.Position2D);
    const XNumber turn = XIntMath::Abs(angle);
    if (turn >= 90) return -1;
    return (turn < 30 ? 1 : turn < 60 ? 2 : 3) + (angle > 0 ? 0 : 3);
}

static InterceptActionResult checkResult(XGoalTypeEnum goal, const IntList& ids, Player& player) {
    const Area3DResult found = checkArea3D(player, goal, ids, 0, false);
    if (!found.InArea) return {};
    return {true, true, found.conf->animHash, found, found.conf->speedLimitMax};
}

static InterceptActionResult checkCrossResult(const IntList* ids, Player& player) {
    const Area3DDataConfigItem* const touch =
        ids ? Area3DDataModule::Instance().getConfig(checkArea3D_empty(player, *ids)) : nullptr;
    if (!touch) return {};
    const Area3DResult middle{.XParam = XNumber::half, .YParam = XNumber::half, .ZParam = XNumber::half, .conf = touch};
    return {true, false, touch->animHash, middle, touch->speedLimitMax};
}

InterceptActionResult InterceptActionDataModule::getResult(XGoalTypeEnum goal, Player& player) const {
    const auto* const row = mDit_normal.find(GetFaceToBall(player));
    return row ? checkResult(goal, row->anim, player) : InterceptActionResult();
}

InterceptActionResult InterceptActionDataModule::getCrossResult(Player& player) const {
    const int side = GetFaceToBall(player);
    const PredictEquation* const path = player.ball->GetPredictEquation(0);
    if (side == -1) return {};
    const bool isLow = !path || path->GetHighestPosition().y < 1;
    return checkCrossResult(list_urgency.find(side + (isLow ? 10 : 20)), player);
}

InterceptActionResult InterceptActionDataModule::getResult_InterceptShoot(Player& player) const {
    const auto* const row = list_interceptShoot.find(GetFaceToBallInShoot(player));
    return checkCrossResult(row ? &row->anim : nullptr, player);
}

InterceptActionDataModule::Active InterceptActionDataModule::getInterceptBallActiveActionDataResult(
    XGoalTypeEnum goal, Player& player) const {
    const IntList& ids = interceptBallActiveActionArea3DList;
    const InterceptActionResult found = checkResult(goal, ids, player);
    if (!found.canIntercept) return {};
    return {found, interceptBallActiveActionKickBallSpeedList[size_t(
                       std::ranges::find(ids, found.res.conf->id) - ids.begin())]};
}

// ---- slide tackles ----

void SlideTackleActionDataModule::OnGameStart() {
    rows = ConfigReader::ReadCSV<SlideTackleActionDataConfigItem>("match/SlideTackleActionData");
    rows.resize(std::min(rows.size(), size_t(2)));     // others do not count
    list_slideTackleActions.clear();
    for (const auto& row : rows)
        for (const int id : row.anims)
            if (const auto* const touch = Area3DDataModule::Instance().getConfig(id))
                list_slideTackleActions.push_back({touch, &row});
    mDictGetUp = readRowsBy(&SlideTackleGetupDataConfigItem::id, "match/SlideTackleGetupData");
    fakeSlideTackleActionConfigs =
        ConfigReader::ReadCSV<SlideTackleFakeActionDataConfigItem>("match/SlideTackleFakeActionData");
}

/// The better he tackles, the longer he can still turn.
static XNumber EndTime_Property(const Player& player, XNumber time) {
    const XNumber percent = 100 * player.property->GetPropertyValue(PropertyType::steals) /
                            MatchCommonConfig::Singleton().property_param_O;
    if (percent < 70) return time - SyncSetting::ms066;
    if (percent < 80) return time - SyncSetting::ms033;
    return percent < 90 ? time : time + SyncSetting::ms033;
}

Area3DResult SlideTackleActionDataModule::getFakeResult(Player& player) const {
    const XVector2 toBall = player.ball->positionAfter200ms.xz() - player.Position2D;
    const XNumber angle = Math2D::Angle_Dir2Dir(player.Forward2D, toBall), distance = toBall.magnitude();
    const bool isFast = player.motionEntity.playerRealVelocity.magnitude() >= 5.5_x;
    const int side = angle > 90 ? 5 : angle >= 45 ? 3 : angle > 0 ? 1 : angle >= -45 ? 7 : angle > -90 ? 9 : 11;
    const int away = distance <= 1.5_x ? 1 : distance <= 3 ? 2 : 3;

    const auto& all = fakeSlideTackleActionConfigs;
    const auto row = std::ranges::find_if(
        all, [&](const auto& one) { return one.dis_id == away && one.id / 3 == side + (isFast ? 1 : 0); });
    if (row == all.end()) return {};
    const auto entry = [&](const NumberList& times) {
        return times.empty() ? XNumber(0) : times[std::min(size_t(row - all.begin()), times.size() - 1)];
    };
    return {.InArea = true,
            .XParam = entry(row->start_time),
            .YParam = EndTime_Property(player, entry(row->end_time)),
            .conf = Area3DDataModule::Instance().getConfig(checkArea3D_empty(player, row->anims))};
}
