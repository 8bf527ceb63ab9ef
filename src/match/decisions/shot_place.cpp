// Where in the goal mouth, or beside it, a shot is sent.
//
// The goal line is divided into cells of half a metre. The shot lands in one of those around the aim, and the goalkeeper
// decides which of them count: those near him when he gets to the ball, the others when he is beaten.
#include <algorithm>
#include <array>

#include "football/commands.h"
#include "match/ball/football.h"
#include "match/decisions/shots.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/ball_questions.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/shots.h"
#include "math/geometry2d.h"

namespace {

constexpr XNumber cellWidth = 0.488_x;

XNumber distance(XVector2 a, XVector2 b) { return XVector2::Distance(a, b); }
int cellsBetween(XVector2 a, XVector2 b) { return (distance(a, b) / cellWidth).floor(); }

/// Cells among which a draw decides.
struct Cells {
    std::array<XNumber, 32> weights;
    std::array<int, 32> cells;
    int count = 0;

    void add(int cell, XNumber weight) {
        if (count == int(cells.size())) return;
        cells[size_t(count)] = cell;
        weights[size_t(count++)] = weight;
    }
    /// DRAWS. Without any cell: `otherwise`.
    int choose(int otherwise) const {
        const int index = GetIndex({weights.data(), size_t(count)});
        return index < 0 ? otherwise : cells[size_t(index)];
    }
};

/// From cell to cell, with a gap where a beaten goalkeeper stands.
struct Window {
    int first, last, gapFrom = 1, gapTo = 0;
    bool leavesOut(int cell) const { return gapFrom <= cell && cell <= gapTo; }
};

class GoalMouthShot {
  public:
    GoalMouthShot(Player& shooter, XVector2 from, XVector2 kickDir, XNumber energy, XNumber plan_Y)
        : shooter(shooter), from(from), kickDir(kickDir), energy(energy), plan_Y(plan_Y) {
        if (keeper) keeperAt = keeperPoint();
        const XNumber edge = goal.downPosition().y;
        isOut = XIntMath::Abs(aim.y) > XIntMath::Abs(edge);
        if (isOut) {
            const XNumber aside =
                XIntMath::Min(XIntMath::Abs(aim.y - edge), XIntMath::Abs(aim.y - goal.upPosition().y));
            deviation = (aside / cellWidth).ceiling();
        }
    }
    ShootPlace draw(XGoalTypeEnum kind) {
        const XNumber chance = GetShootSuccessRate(shooter, kind, from, deviation, plan_Y);
        isSuccess = XRandom::Success(100 * chance);
        shooter.executionCom.shoot_isOutDoor = isOut;
        const XVector2 place = clearOfThePosts(!isOut ? inside() : isSuccess ? pulledInside() : aim);
        return {shooter.IsManualControll() ? place : towardsTheEmptyMiddle(place), isSuccess};     // his user has chosen a corner
    }

  private:
    const ShootConfig& config = ShootConfig::Singleton();
    Player& shooter;
    const GoalDoor& goal = *shooter.oppTeam->OwnDoor;
    const Player* const keeper = shooter.oppTeam->GetPlayer(FormationPoint::Zero);
    const XVector2 from, kickDir;
    const XNumber energy, plan_Y;
    const XVector2 middle = goal.getCenter();
    /// The post to the shooter's left, and the other one; and the way from the middle to the first.
    const XVector2 post1 = shooter.team->isLeft() ? goal.upPosition() : goal.downPosition(),
                   post2 = shooter.team->isLeft() ? goal.downPosition() : goal.upPosition(),
                   toPost1 = (post1 - middle).normalized();
    const XVector2 aim = Math2D::Point_Cross_SengmentAndLine(from, from + kickDir * 100, goal.downPosition(),
                                                             goal.downPosition() - goal.upPosition())
                             .value_or(middle);
    XVector2 keeperAt = middle;                        ///< on the goal line, as the shooter sees him
    bool isOut = false, isSuccess = false;
    int deviation = 0;                                 ///< cells by which he aims wide

    bool isInMouth(XVector2 place) const { return XIntMath::Abs(place.y) < XIntMath::Abs(goal.downPosition().y); }
    XVector2 keeperPoint() const {
        const XVector2 up = goal.upPosition(), down = goal.downPosition(), toKeeper = keeper->position2D() - from;
        if (const auto crossing = Math2D::Point_Cross_SengmentAndLine(up, down, from, toKeeper)) return *crossing;
        return XVector2::Angle(down - from, toKeeper) < XVector2::Angle(up - from, toKeeper) ? down : up;
    }

    /// `reach`: the farthest cell that counts anyway; `side`: the goalkeeper's cell, `away` its distance.
    Window narrowed(Window window, int reach, int side, int away) const {
        if (!keeper) return window;
        if (!keeper->catchsuccessValue && !keeper->catchoffValue) {
            window.gapFrom = side - config.dis_GKlose;
            window.gapTo = side + config.dis_GKlose;
            return window;
        }
        const int near = keeper->catchsuccessValue ? config.dis_GKcatchsuccess : config.dis_GKcatchOff;
        if (away > reach + near) return window;
        return {std::max(window.first, side - near), std::min(window.last, side + near)};
    }
    /// What the goalkeeper adds to a cell's weight, for his distance from the aim.
    struct KeeperTerms {
        XNumber near, spread;
        XNumber at(int square) const { return near + spread * square * square; }
    };
    KeeperTerms keeperTerms(int away, XNumber factor) const {
        const XNumber most = config.dis_gk2d_max, counted = XIntMath::Min(most, away);
        return {(counted - most) * plan_Y * config.g_0, (most - counted) * plan_Y * factor};
    }
    bool isNearKeeper(int square) const { return XNumber(square) <= config.d * config.d; }

    /// Aimed wide, but well: it comes back inside the nearer post.
    XVector2 pulledInside() const {
        const bool isSecond = XVector2::Angle(kickDir, post1 - from) > XVector2::Angle(kickDir, post2 - from);
        const XVector2 post = isSecond ? post2 : post1, inwards = isSecond ? toPost1 : -toPost1;
        const int away = cellsBetween(keeperAt, post),
                  side = XIntMath::Abs(keeperAt.y) > XIntMath::Abs(goal.downPosition().y) ? -away : away;
        const int more = keeper && keeper->catchoffValue ? config.outdoor_dis_deviation_add : 1;
        const int last = std::min(config.outdoor_i_max, more + deviation);
        const Window window = narrowed({0, last}, config.outdoor_i_max, side, away);
        const KeeperTerms terms = keeperTerms(away, config.h_0);
        Cells cells;
        for (int i = window.first; i <= window.last; ++i) {
            if (window.leavesOut(i)) continue;
            const int fromMiddle = ((3.66_x - cellWidth * i) / cellWidth).floor();
            XNumber weight = XIntMath::Max(
                0, 10 - deviation * (0.2_x - plan_Y / 100) * (fromMiddle * fromMiddle - 49));
            const int square = (i - away) * (i - away);
            if (isNearKeeper(square)) weight = XIntMath::Max(0, weight + terms.at(square));
            cells.add(i, weight);
        }
        const int cell = cells.choose(window.first - 1);
        const XNumber part = XRandom::Range(0_x, 1_x);
        return post + inwards * ((cell + part) * cellWidth);
    }

    /// Cells around the aim in which it may land. A user who aims at a corner sees it fly there, also when the goalkeeper gets to it. If he
    /// shoots first time it may stray, but only to the post, and not to the man in the middle.
    Window aroundAim(int toFirst, int toSecond, int side, int away) const {
        const int reach = config.indoor_i_max;
        if (!isSteeredInPlay(shooter) || !keeper || !keeper->catchoffValue)
            return narrowed({std::max(-reach, -toSecond), std::min(reach, toFirst)}, reach, side, away);
        const int strays = playedBefore(shooter).kicker != &shooter;
        return toFirst < toSecond ? Window{0, std::min(strays, toFirst)} : Window{-std::min(strays, toSecond), 0};
    }

    XVector2 inside() const {
        const int toFirst = cellsBetween(aim, post1), toSecond = cellsBetween(aim, post2),
                  away = cellsBetween(keeperAt, aim);
        const bool isTowardsFirst = distance(keeperAt, post1) <= distance(aim, post1);
        const Window window = aroundAim(toFirst, toSecond, isTowardsFirst ? away : -away, away);
        const int keeperCell = XVector2::Dot(keeperAt - aim, toPost1) > 0 ? away : -away;
        const KeeperTerms terms = keeperTerms(away, config.h_1);
        Cells cells;
        for (int i = window.first; i <= window.last; ++i) {
            if (window.leavesOut(i)) continue;
            XNumber weight = XIntMath::Max(0, 100 + (plan_Y - 30) * XNumber::half * i * i);
            const int square = (i - keeperCell) * (i - keeperCell);
            if (isNearKeeper(square)) weight = XIntMath::Max(0.01_x, weight + terms.at(square));
            cells.add(i, weight);
        }
        const int cell = cells.choose(window.first - 1);
        XNumber least = (cell - XNumber::half) * cellWidth, most = (cell + XNumber::half) * cellWidth;
        if (!isSuccess && toFirst <= 1) {              // a bad one near a post goes wide
            least = distance(aim, post1);
            most = 2.5_x * cellWidth;
        }
        if (!isSuccess && toSecond <= 1) {
            least = -2.5_x * cellWidth;
            most = -distance(aim, post2);
        }
        if (distance(middle, from) > config.dis_shootunsuccesslong && energy > config.energy_shootunsuccesslong) {
            least = toFirst < toSecond ? distance(aim, post1) : -4.5_x;
            most = toFirst < toSecond ? 4.5_x : -distance(aim, post2);
        }
        const XVector2 place = aim + toPost1 * XRandom::Range(least, most);
        return isInMouth(place) ? place : place + (middle - place).normalized() * 0.3_x;
    }

    XVector2 clearOfThePosts(XVector2 place) const {
        const XNumber least = config.dis_polarPoint;
        if (distance(place, post1) < least && XVector2::Dot(post1 - place, (post1 - middle).normalized()) > 0)
            place = post1 - toPost1 * least;
        if (distance(place, post2) < least && XVector2::Dot(post2 - place, (post2 - middle).normalized()) > 0)
            place = post2 + toPost1 * least;
        return place;
    }

    /// From near he plays it past a goalkeeper who leaves the middle open.
    XVector2 towardsTheEmptyMiddle(XVector2 place) const {
        const XVector2 toKeeper = keeper ? keeper->position2D() - from : XVector2();
        const XNumber open = XIntMath::Interpolation(keeper ? distance(keeper->position2D(), from) : 0, 0,
                                                     config.angle_dis_shootemptycenter,
                                                     config.angleup_shootemptycenter, config.angle_shootemptycenter);
        XNumber best = XNumber::MaxValue;
        for (int metres = 2; metres >= 0; --metres) {
            if (!isInMouth(place) || distance(middle, from) >= config.dis_shootemptycenter) continue;
            const XVector2 moved = place + (middle - place).normalized() * metres;
            if (keeper && XVector2::Angle(moved - from, toKeeper) <= open) continue;
            const XNumber turn = XIntMath::Max(45, XVector2::Angle(moved - from, shooter.Forward2D));
            if (turn >= best) continue;
            best = turn;
            place = moved;
        }
        return place;
    }
};

}  // namespace

int GetIndex(std::span<const XNumber> list_pi) {
    const XNumber drawn = XRandom::Range(0_x, 1_x);
    XNumber total, sum;
    for (const XNumber weight : list_pi) total += weight;
    for (size_t i = 0; i < list_pi.size(); ++i) {
        sum += list_pi[i];
        if (drawn < sum / total) return int(i);
    }
    return int(list_pi.size()) - 1;
}

ShootPlace GetShootPoint(XGoalTypeEnum goal, Player& player, XVector2 ballBasic, XVector2 kickDir, XNumber kickEnergy,
                         XNumber plan_Y) {
    return GoalMouthShot(player, ballBasic, kickDir, kickEnergy, plan_Y).draw(goal);
}

XVector2 GetShootFreeKickShootPoint(XGoalTypeEnum goal, const Player& player, XVector2 ballPos, XVector2 kickDir,
                                    XNumber kickEnergy) {
    constexpr XNumber limit = 60;                      // a free kick may be aimed so far aside of the goal
    const XVector2 middle = player.oppTeam->OwnDoor->getCenter();
    const XNumber angle = XVector2::Angle180(kickDir, middle - ballPos);
    const XNumber most = XIntMath::Clamp(limit - angle, 0, 2 * limit),
                  least = XIntMath::Clamp(-limit - angle, -2 * limit, 0);
    const ShootSpeedConfigItem* const row = ShootSpeedModule::Instance().GetConfigByType(goal, player);
    const XNumber usual = !row ? 0
                               : XIntMath::Max(XIntMath::Min((row->s_a * distance(ballPos, middle) - row->s_b) *
                                                                 (row->F_a * kickEnergy - row->F_b),
                                                             row->s_Z_max),
                                               row->s_Z_min);
    const XNumber spread = player.IsManualControll() ? usual / 2 : usual;  // a user sees where he has aimed
    const XNumber yaw = XRandom::Range(XIntMath::Max(least, -spread), XIntMath::Min(most, spread));
    const XVector2 direction = kickDir.rotate(yaw);
    return player.match->groundData->CalcCrossPoint({ballPos, ballPos + direction * 100}).value_or(middle);
}

XVector2 ShootPointCorrect(Player& player, const Player* oppGk, XVector2 point, int roll) {
    using enum XGoalHeadTypeEnum;
    const ShootConfig& config = ShootConfig::Singleton();
    const GoalDoor& goal = *player.oppTeam->OwnDoor;
    if (!oppGk || XIntMath::Abs(point.y) >= XIntMath::Abs(goal.upPosition().y)) return point;
    const XGoalHeadTypeEnum does = oppGk->Goal();
    if (does != Top_Guard && does != Top_GuardPoint && does != Top_PredictSteal) return point;
    const XNumber toUp = XIntMath::Abs(point.y - goal.upPosition().y),
                  toDown = XIntMath::Abs(point.y - goal.downPosition().y);
    const XVector2 post = toUp < toDown ? goal.upPosition() : goal.downPosition(),
                   outwards(0, XIntMath::Sign(post.y));
    const XNumber aside = std::min(toUp, toDown);

    const bool isDead = aside <= config.dis_deadPoint;
    if (!isDead && aside > (player.match->IsNewGamePlayer(*player.team) ? 4 : config.dis_normalPoint)) return point;
    const bool isMoved = isDead ? roll == 1 : roll == 2;
    if (isMoved)
        point = post - outwards * (isDead ? XRandom::Range(config.dis_deadPoint, config.dis_normalPoint)
                                          : XRandom::Range(0.2_x, config.dis_deadPoint));
    PracticeData_Shoot* const bench = player.practice_shoot.get();
    if (bench && player.match->GetPracticeType() == PracticePropertyType::Shoot)
        ++(isDead == isMoved ? bench->results.countCorrectGK : bench->results.countCorrectDeadCorner);
    return point;
}
