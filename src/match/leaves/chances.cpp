// Whether a pass or a shot is worth it, and to whom the ball goes.
#include "animation/avatar.h"
#include "config/settings/constants.h"
#include "config/settings/match.h"
#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/decisions/crosses.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/supporters.h"
#include "match/decisions/team_questions.h"
#include "match/decisions/through_ball.h"
#include "match/game_match.h"
#include "match/leaves/shots.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/ball_questions.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/team/difficulty.h"
#include "match/team/match_team.h"
#include "match/touches/goalkeeping.h"
#include "match/touches/passes.h"
#include "math/zones.h"
#include "modules/formations.h"

using GroundDataConfig::RegionData;

namespace {

XVector2 ballBase(const LeafView& now) { return now.ball.GetBasePositionWithoutDelayTime(); }
XNumber depth(const Player& player, XVector2 goal) { return XIntMath::Abs(player.position2D().x - goal.x); }

// ---- what pass is wanted ----

struct WantedPass {
    XVector2 direction;                                ///< zero: any
    XNumber length;                                    ///< 0: any
};

/// The settings that all passes share. `point` is given for a team that attacks to the right. Nothing: there is nobody
/// to whom it should go. `ball`: where it will be played.
template <class Leaf>
std::optional<WantedPass> wantedPass(const Leaf& leaf, const LeafView& now, XVector2 ball, XVector2 point) {
    const MatchTeam& team = *now.host.team;
    const auto towards = [&](const Player* player) -> std::optional<WantedPass> {
        if (!player) return {};
        return WantedPass{soon(*player) - ball, XVector2::Distance(soon(*player), ballBase(now))};
    };
    switch (leaf.dirType) {
        case PassDirectionType::AttackDir: return WantedPass{now.host.team->GetAttackDir(), leaf.d0};
        case PassDirectionType::VerticalDir2OppoBottomLine: return WantedPass{team.GetForwardDir(), leaf.d0};
        case PassDirectionType::Dir2TargetPoint:
            return WantedPass{(team.isLeft() ? point : -point) - ball, leaf.d0};
        case PassDirectionType::NoneDir: return WantedPass{{}, leaf.d0};
        case PassDirectionType::MasterTargetPlayer: return towards(team.targetController);
        case PassDirectionType::TargetPlayer: {
            const auto slot = GetConditionCouldPassInit(now.host, leaf.formationConfigSuit);
            return towards(slot ? team.GetFormationPlayer(*slot) : nullptr);
        }
    }
    return WantedPass{{}, leaf.d0};
}

/// The lower, the better: a pass of the wanted length and direction, to somebody who reads the game and is not marked.
/// Near their goal markers count more.
XNumber passErrorScore(const LeafView& now, const Player& receiver, const WantedPass& wanted, int markers) {
    const auto square = [](XNumber value) { return value * value; };
    const XVector2 way = soon(receiver) - now.ball.positionAfter200ms.xz();
    const XNumber length = wanted.length == 0 ? 0 : square((wanted.length - way.magnitude()) / wanted.length);
    const XNumber turn =
        wanted.direction == XVector2() ? 0 : 1.5_x * square(XVector2::Angle(way, wanted.direction) / 180);
    const XNumber tactics = square(1 - receiver.property->GetPropertyValue(PropertyType::tactical) /
                                           MatchCommonConfig::Singleton().property_param_O);
    const XNumber toLine = XIntMath::Abs(soon(receiver).x - now.host.oppTeam->GetBottomLine());
    const XNumber marking = XIntMath::Clamp(0.038_x * toLine + 0.87_x, 1.25_x, 2);
    return (length + turn + tactics) * XIntMath::Power(marking, markers - 1);
}

// ---- who can be reached ----

/// So far from the ball, and ahead of the host as he stands to it.
bool isInView(const LeafView& now, XVector2 ball, XVector2 place, XNumber nearest, XNumber farthest, XNumber angle) {
    const XVector2 way = place - ball;
    return nearest <= way.magnitude() && way.magnitude() <= farthest &&
           XVector2::Angle(ball - now.host.position2D(), way) <= angle;
}

/// He is nearly where he wants to go: nearer, when that is before their goal.
template <class Leaf> bool isNearlyThere(const Leaf& leaf, const Player& receiver) {
    const XNumber limit = depth(receiver, receiver.oppTeam->OwnDoor->getCenter()) < 30 ? leaf.disFront : leaf.disMiddle;
    return !leaf.couldDisArrive ||
           XVector2::Distance(soon(receiver), receiver.motionEntity.pMoveTargetPoint.xz()) < limit;
}

int markersAround(const Player& receiver) {
    return int(std::ranges::count_if(receiver.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::DistanceSquare(soon(*opponent), soon(receiver)) <= 16;
    }));
}

/// Nobody is at him soon after the ball: who runs already comes the farther, the longer it is on its way. A goalkeeper
/// could only clear it.
bool isFree(const LeafView& now, const Player& mate) {
    if (mate.IsGk()) return false;
    constexpr int near = 4, ball = 15;                 // metres, m/s
    const XNumber time = XNumber::half + XVector2::Distance(soon(mate), ballBase(now)) / ball;
    return std::ranges::none_of(mate.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(soon(*opponent), soon(mate)) < near + opponent->motionEntity.recordVelocity.magnitude() * time;
    });
}

/// A user's man stands so near to the ball's way, or comes so near by the time of the kick, that he gets it. The longer it is on its
/// way, the farther he runs for it.
bool isShutOff(const LeafView& now, XVector2 to, XNumber looksAhead, XNumber wider) {
    constexpr XNumber width = 1.2_x;                   // metres to either side
    if (!isHurriedByUser(now.host)) return false;
    const XVector2 from = now.ball.positionAfter333ms.xz(), way = (to - from).normalized();
    return std::ranges::any_of(now.host.oppTeam->playerList, [&](const Player* opponent) {
        const XVector2 his = opponent->positionAfter333ms.xz() - from;
        const XNumber along = XVector2::Dot(his, way);
        return along > 0 && along < looksAhead && (his - way * along).magnitude() < width + wider * along;
    });
}

/// On the way to a mate's feet. The better the side, the farther ahead it sees that.
bool isShutOff(const LeafView& now, const Player& mate) {
    constexpr XNumber farther = 2.5_x, nearMate = 2;   // metres: for each level; who marks him shuts nothing off
    const XNumber length = XVector2::Distance(now.ball.positionAfter333ms.xz(), soon(mate));
    return isShutOff(now, soon(mate), std::min(farther * now.host.team->autoDiff().dynamicAtt, length - nearMate), 0.05_x);
}

/// A through ball goes far, and past men who are on the move: all of them look along its whole way.
bool isShutOff(const LeafView& now, const ThroughBall& through) {
    return isShutOff(now, through.place, XVector2::Distance(now.ball.positionAfter333ms.xz(), through.place), 0.15_x);
}

/// Of those whom the leaf lists, the one with the lowest score below its limit.
template <class Leaf>
Player* best(const Leaf& leaf, const LeafView& now, const std::vector<Player*>& listed, bool drawsLength) {
    std::optional<WantedPass> wanted = wantedPass(leaf, now, ballBase(now), leaf.point);
    if (!wanted) return nullptr;
    Player* chosen = nullptr;
    XNumber least = leaf.p_limit;
    for (Player* const receiver : listed) {
        if (drawsLength) wanted->length = XRandom::Range(leaf.s_min, leaf.s_max);
        const XNumber score = passErrorScore(now, *receiver, *wanted, markersAround(*receiver));
        if (score < least) least = score, chosen = receiver;
    }
    return chosen;
}

// ---- passes to feet. They WRITE the receiver ----

struct ConditionCouldPassWithMark {
    PassDirectionType dirType{};
    XNumber d0, angle_limit;
    XVector2 point;
    XNumber p_limit = 180, s_min = 6, s_max = 25;
    bool couldDisArrive = false;
    XNumber disFront = 5, disMiddle = 15;
    std::vector<FormationConfigSuit> formationConfigSuit;
    bool mustBeFree = false;
    FIELDS(ConditionCouldPassWithMark,
        dirType, d0, angle_limit, point, p_limit, s_min, s_max, couldDisArrive, disFront, disMiddle,
        formationConfigSuit, mustBeFree)

    bool holds(const LeafView& now) const {
        LentList listed(now.match.lists);
        bool isSomebodySlow = false;
        for (Player* const mate : now.host.team->playerList) {
            if (mate == &now.host || !now.match.groundData->CheckIn(soon(*mate)) ||
                !isInView(now, ballBase(now), mate->position2D(), s_min, s_max, angle_limit))
                continue;
            isSomebodySlow |= mate->pTargetMoveSpeed() <= 3.5_x;
            if (isNearlyThere(*this, *mate) && !isShutOff(now, *mate) && (!mustBeFree || isFree(now, *mate))) listed.push_back(mate);
        }
        if (!isSomebodySlow || listed.empty()) return false;
        const bool isBlind = DebugSwichConfig::Singleton().useBlindPass && dirType != PassDirectionType::TargetPlayer &&
                             dirType != PassDirectionType::MasterTargetPlayer;
        Player* const receiver = best(*this, now, listed, isBlind);
        if (!receiver || (!now.ball.IsHighBallNow && !receiverIsSafe(*receiver, now.host))) return false;
        now.host.executionCom.target = receiver;
        return true;
    }
};

struct ConditionCouldPassHighWithMark {
    PassDirectionType dirType{};
    XNumber d0, angle_limit;
    XVector2 point;
    XNumber p_limit = 180, s_min = 15, s_max = 30;
    std::vector<FormationConfigSuit> formationConfigSuit;
    FIELDS(ConditionCouldPassHighWithMark, dirType, d0, angle_limit, point, p_limit, s_min, s_max, formationConfigSuit)

    bool holds(const LeafView& now) const {
        LentList listed(now.match.lists);
        for (Player* const mate : now.host.team->playerList)
            if (mate != &now.host && !mate->IsGKAndInPenaltyArea() && staysOnPitch(*mate) &&
                isInView(now, ballBase(now), mate->position2D(), s_min, s_max, angle_limit))
                listed.push_back(mate);
        Player* const receiver = best(*this, now, listed, false);
        if (receiver) now.host.executionCom.target = receiver;
        return receiver;
    }

  private:
    static bool staysOnPitch(const Player& mate) {
        const XVector2 ahead = mate.motionEntity.playerRealVelocity.xz().normalized();
        const GroundData& pitch = *mate.match->groundData;
        return pitch.CheckIn(soon(mate)) &&
               pitch.CheckIn(soon(mate) + ahead * PassBallConfig::Singleton().positionToPassTo_s1);
    }
};

// ---- through balls ----

/// Opponents ahead of the ball, in the direction of the run: the farther from their goal, the wider they count.
int markersAhead(const LeafView& now, const Player& receiver, XVector2 run) {
    const XNumber toLine = XIntMath::Abs(soon(receiver).x - now.host.oppTeam->GetBottomLine());
    const XNumber reach = XIntMath::Clamp(0.2_x * toLine + 5, 8, 15);
    const XNumber angle = XIntMath::Clamp(0.571_x * toLine + 1.435_x, 10, 30);
    const XVector2 ball = now.ball.positionAfter200ms.xz();
    return int(std::ranges::count_if(now.host.oppTeam->playerList, [&](const Player* opponent) {
        const XVector2 way = soon(*opponent) - ball;
        return way.sqrMagnitude() <= reach * reach && XVector2::Angle(run, way) < angle;
    }));
}

/// Who could run on to one: neither goalkeeper nor centre-backs. WRITES him down.
template <class Leaf, class Test>
Player* chooseRunner(const Leaf& leaf, const LeafView& now, XVector2 ball, const WantedPass& wanted, Test test) {
    Player* chosen = nullptr;
    XNumber least = leaf.p_limit;
    for (Player* const mate : now.host.team->playerList) {
        const FormationPoint point = mate->formationCurrent.formationPoint;
        if (mate == &now.host || point == FormationPoint::Zero || point == FormationPoint::Two ||
            point == FormationPoint::Three || isShutOff(now, *mate))
            continue;
        const XVector2 run = GetThroughDirection(*mate);
        if (XVector2::Angle(mate->Forward2D, run) > leaf.angle_limit_receiver || !test(*mate) ||
            !isInView(now, ball, soon(*mate), leaf.s_min, leaf.s_max, leaf.angle_limit_passer))
            continue;
        const XNumber score = passErrorScore(now, *mate, wanted, markersAhead(now, *mate, run));
        if (score < least) least = score, chosen = mate;
    }
    if (chosen) now.host.executionCom.passTarget = chosen;
    return chosen;
}

struct ConditionCouldPassThroughHighWithMark {
    PassDirectionType dirType{};
    XNumber d0 = 25, angle_limit_passer = 90, angle_limit_receiver = 45;
    XVector2 point;
    XNumber p_limit = 1, s_min = 10, s_max = 35;
    std::vector<FormationConfigSuit> formationConfigSuit;
    FIELDS(ConditionCouldPassThroughHighWithMark,
        dirType, d0, angle_limit_passer, angle_limit_receiver, point, p_limit, s_min, s_max, formationConfigSuit)

    bool holds(const LeafView& now) const {
        const XVector2 ball = now.ball.GetBasePositionPre();
        const auto wanted = wantedPass(*this, now, ball, point);
        Player* const runner =
            wanted ? chooseRunner(*this, now, ball, *wanted, [](const Player&) { return true; }) : nullptr;
        if (runner)
            now.host.executionCom.passPosition =
                PassThroughHighDecision::CalculateThroughPosition(now.host, runner, XNumber::half, true);
        return runner;
    }
};

struct ConditionCouldPassThroughWithMark {
    bool couldDisArrive = false;
    XNumber disFront = 5, disMiddle = 15;
    PassDirectionType dirType{};
    XNumber d0 = 15, angle_limit_passer = 90, angle_limit_receiver = 45, p_limit = 1, s_min = 6, s_max = 25;
    XVector2 targetPoint;
    bool ignoreSafety = false;
    std::vector<FormationConfigSuit> formationConfigSuit;
    FIELDS(ConditionCouldPassThroughWithMark,
        couldDisArrive, disFront, disMiddle, dirType, d0, angle_limit_passer, angle_limit_receiver, p_limit, s_min,
        s_max, targetPoint, ignoreSafety, formationConfigSuit)

    bool holds(const LeafView& now) const {
        const auto wanted = wantedPass(*this, now, ballBase(now), targetPoint);
        if (!wanted) return false;
        const XNumber leastSpeed = PassBallConfig::Singleton().passThroughDecisionParams.v_receiver_type_min_v - 1;
        Player* const runner = chooseRunner(*this, now, ballBase(now), *wanted, [&](const Player& mate) {
            return isNearlyThere(*this, mate) && XVector2::Dot(mate.motionEntity.playerRealVelocity.xz(),
                                                               wanted->direction.normalized()) > leastSpeed;
        });
        if (!runner) return false;
        const ThroughBall through = PassThroughDecision::CalculateThroughPosition(now.host, runner);
        const XVector2 toBall = now.ball.positionAfter200ms.xz() - through.place;
        if (isShutOff(now, through)) return false;
        return (through.isSafe || ignoreSafety) && XVector2::Angle(toBall, soon(*runner) - through.place) >= 3;
    }
};

// ---- restarts. They WRITE the receiver ----

/// The receiver of a kick that his goalkeeper, or somebody at a goal kick, plays upfield. A target stays as long as it
/// will do; else DRAWS.
template <class Test> bool chooseUpfield(const LeafView& now, XNumber nearest, XNumber farthest, Test isSafe) {
    const XVector2 goal = now.host.oppTeam->OwnDoor->getCenter(), ball = ballBase(now);
    LentList listed(now.match.lists);
    for (Player* const mate : now.host.team->playerList) {
        const XNumber distance = XVector2::Distance(mate->position2D(), ball);
        if (mate->IsGk() || mate == &now.host || depth(*mate, goal) >= XIntMath::Abs(ball.x - goal.x) ||
            distance < nearest || distance > farthest || !isSafe(*mate, distance))
            continue;
        if (mate == now.host.executionCom.target) return true;
        listed.push_back(mate);
    }
    if (listed.empty()) return false;
    now.host.executionCom.target = listed[size_t(XRandom::Range(0, int(listed.size())))];
    return true;
}

/// Nobody cuts it off on the ground.
bool isServedSafely(const LeafView& now, const Player& mate, XNumber speed) {
    const XVector2 place = PlayerReciveBallPosition(mate, now.host);
    const auto scalpel = now.host.property->manager_spmove.GetSpmoveData(SpmoveLogicId::ScalpelSpeed);
    const PassActionDataModule& passes = PassActionDataModule::Instance();
    const XNumber harder = scalpel.empty() ? 0 : scalpel.front();
    const XNumber time = passes.GetPassSpeedData(now.ball.position, place, harder, {}).time;
    return IsBallPathSafe(*now.host.oppTeam, ballBase(now), place, speed, time, 0, 0);
}

/// The same for a long throw, which flies over heads where it is higher than 2.3 m.
bool isThrownSafely(const LeafView& now, const Player& mate, XNumber speed, XNumber distance) {
    const XNumber height = now.ball.position.y, g = -ConstConfig::Singleton().GravityValue;
    const auto thrown = GKDataModule::Instance().GetGKHandThrowSpeedData(height, distance, false);
    const XNumber depth = thrown.v_y * thrown.v_y + 2 * g * (height - 2.3_x);
    const XNumber root = depth < 0 ? 0 : XIntMath::Sqrt(depth), ahead = depth < 0 ? 0 : thrown.v_x;
    return IsBallPathSafe(*now.host.oppTeam, ballBase(now), PlayerReciveBallPosition(mate, now.host), speed,
                          distance / thrown.v_x, ahead * (thrown.v_y - root) / g, ahead * (thrown.v_y + root) / g);
}

/// Nobody is at him before the ball: the longer it flies, the more room he needs. Until the goalkeeper lets it go all run on.
bool hasRoom(const Player& mate, XNumber distance) {
    const XNumber room = 4 + distance / 10;
    const auto then = [](const Player& player) { return player.position2D() + player.motionEntity.playerRealVelocity.xz(); };
    return std::ranges::none_of(mate.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(soon(*opponent), soon(mate)) < room || XVector2::Distance(then(*opponent), then(mate)) < room;
    });
}

struct ConditionCouldGoalKick {
    ENUM_INSIDE(Type, Pass, PassHigh)
    Type type = Type::PassHigh;
    XNumber d_min = 1, d_max = 30;
    bool needsRoom = false;
    FIELDS(ConditionCouldGoalKick, type, d_min, d_max, needsRoom)
    bool holds(const LeafView& now) const {
        const XNumber speed = AIParameterConfig::Singleton().ConditionGoalKick_Param_V;
        return chooseUpfield(now, d_min, d_max, [&](const Player& mate, XNumber distance) {
            if (needsRoom && !hasRoom(mate, distance)) return false;
            return type == Type::PassHigh || isServedSafely(now, mate, speed);
        });
    }
};

struct ConditionCouldKeeperControl {
    ENUM_INSIDE(Type, ThrowBall, BigFoot)
    Type type = Type::ThrowBall;
    XNumber d_min = 1, d_max = 30;
    bool needsRoom = false;
    FIELDS(ConditionCouldKeeperControl, type, d_min, d_max, needsRoom)
    bool holds(const LeafView& now) const {
        const XNumber speed = AIParameterConfig::Singleton().ConditionKeeperControl_Param_V;
        return chooseUpfield(now, d_min, d_max, [&](const Player& mate, XNumber distance) {
            if (needsRoom && !hasRoom(mate, distance)) return false;
            if (type == Type::BigFoot) return true;
            return distance <= 15 ? isServedSafely(now, mate, speed) : isThrownSafely(now, mate, speed, distance);
        });
    }
};

/// DRAWS one of the three to whom his formation plays the kick-off, else the fourth.
struct ConditionCouldKickOff {
    XNumber possiblity0 = 0.3_x, possiblity1 = 0.4_x, possiblity2 = 0.3_x;
    FIELDS(ConditionCouldKickOff, possiblity0, possiblity1, possiblity2)
    bool holds(const LeafView& now) const {
        const MatchTeam& team = *now.host.team;
        const auto* const formation = FormationModule::Instance().GetFormationKickerById(team.formationID);
        const auto at = [&](size_t i) {
            const bool isKnown = formation && i < formation->positionKickOffReceiver.size();
            return isKnown ? team.GetFormationPlayerCurrent(FormationPoint(formation->positionKickOffReceiver[i]))
                           : nullptr;
        };
        const XNumber chances[] = {at(0) ? possiblity0 : 0, at(1) ? possiblity1 : 0, at(2) ? possiblity2 : 0};
        XNumber drawn = XRandom::Range(XNumber(0), XNumber(1));
        size_t chosen = 0;
        for (; chosen < 3 && drawn >= chances[chosen]; ++chosen) drawn -= chances[chosen];
        now.host.executionCom.target = at(chosen) ? at(chosen) : at(3);
        return true;
    }
};

/// WRITES where the goalkeeper dives at a penalty: to the side of the kick when he shall save it, else DRAWS.
bool chooseDive(const LeafView& now) {
    if (now.host.isInExpectGoal(XGoalHeadTypeEnum::Top_PenaltyCatch)) return true;
    XVector2& dive = now.host.executionCom.penaltyInputPoint;
    if (AutoDifficultyModule::Instance().AIAutoPenltyKick(now.match)) {
        const Player* const kicker = now.host.oppTeam->GetControllPlayer();
        dive = {0.8_x, kicker && kicker->executionCom.penaltyKickTargetPoint.z >= 0 ? -0.2_x : 0.2_x};
    } else {
        dive.x = XRandom::Range(0.001_x, XNumber(1));
        dive.y = XRandom::Range(0.001_x, XNumber(1));
    }
    return true;
}

/// WRITES to whom he crosses, and where to. Without anybody in mind he does it only from the goal line.
bool couldCross(const LeafView& now) {
    Execution& execution = now.host.executionCom;
    const XVector2 ball = now.ball.positionAfter200ms.xz();
    const MatchTeam& defence = *now.host.oppTeam;
    if (!execution.target && XIntMath::Abs(ball.x - defence.OwnDoor->getCenter().x) >= 3) {
        if (!now.host.pInputInfo.pIsCharging()) return false;
        execution.energyChargingType = EnergyChargingType::None;
        return true;
    }
    const XVector2 aim = execution.target ? execution.target->position2D() : defence.penaltyPosition;
    const XNumber force = XIntMath::Clamp((XVector2::Distance(ball, aim) - 10) / 0.3_x, 0, 100);
    const Cross cross = chooseCross(now.host, force);
    if (!cross.canPass) return false;
    execution.target = cross.receiver;
    execution.position = cross.place;
    return true;
}

// ---- shots ----

/// How many degrees of the goal, seen from the ball, nobody covers.
XNumber openAngle(const LeafView& now) {
    const XVector2 ball = ballBase(now);
    const auto range = now.host.oppTeam->OwnDoor->GetShootSuccessRange(now.host.team->position, true);
    const XVector2 post1 = range.door_down_minZ.xz(), post2 = range.door_down_maxZ.xz();
    const auto turn = [](XVector2 from, XVector2 to) { return -XVector2::Angle180(from, to); };
    XVector2 start = post1 - ball, end = post2 - ball;
    if (turn(end, start) > 0) std::swap(start, end);
    const XNumber whole = XIntMath::Abs(turn(start, end));
    if (whole == 0) return 0;

    LentList between(now.match.lists);                 // in the order in which a sweep meets them
    const auto angleOf = [&](const Player* player) { return turn(start, soon(*player) - ball); };
    for (Player* const player : now.match.playerList) {
        if (player == &now.host || !Math2D::IsPointInTriangle(soon(*player), ball, post1, post2)) continue;
        if (XVector2::Distance(soon(*player), ball) < XNumber::half) return 0;
        between.insert(std::ranges::upper_bound(between, angleOf(player), {}, angleOf), player);
    }
    XNumber open;
    XVector2 edge = start;
    for (const Player* const player : between) {
        const XVector2 way = soon(*player) - ball;
        const XNumber half = XIntMath::Asin10(5 / way.magnitude());    // he is half a metre wide to either side
        open += XIntMath::Max(turn(edge, way.rotate(-half)), 0);
        edge = way.rotate(half);
    }
    return between.empty() ? whole : open + XIntMath::Max(turn(edge, end), 0);
}

/// A chip to the middle of the goal flies over the goalkeeper: he is not under it where it is between 3 metres on its
/// way up and 4.5 metres on its way down.
bool canChip(const LeafView& now) {
    const XVector2 ball = ballBase(now), way = now.host.oppTeam->OwnDoor->getCenter() - ball;
    const XNumber gravity = -ConstConfig::Singleton().GravityValue, from = now.ball.radius;
    const XNumber speed = XIntMath::Min(0.12_x * way.magnitude() + 8.4_x, 12);
    const XNumber rise = gravity * way.magnitude() / 2 / speed;
    if (rise * rise / (2 * gravity) + from <= 4.5_x) return false;
    const auto root = [&](XNumber height) { return XIntMath::Sqrt(rise * rise - 2 * gravity * (height - from)); };
    const XVector2 perSecond = way.normalized() * speed;
    const Rectangle under(ball + perSecond * ((rise - root(3)) / gravity),
                          ball + perSecond * ((rise + root(4.5_x)) / gravity), 1.5_x);
    const Player* const keeper = now.host.oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero);
    return !keeper || !under.CheckIn(soon(*keeper));
}

struct ConditionCouldShoot {
    XNumber shootGetScoreRatio = 0.65_x;               ///< without effect
    XNumber couldShootValue = 20;                      ///< degrees of the goal that must be open
    ShootType shootType = ShootType::Shoot;
    FIELDS(ConditionCouldShoot, shootGetScoreRatio, couldShootValue, shootType)
    bool holds(const LeafView& now) const {
        GetShootForce(now.host);                       // for its draws: all later ones depend on them
        return shootType == ShootType::ShootFlip ? canChip(now) : openAngle(now) >= couldShootValue;
    }
};

// ---- resting ----

/// All may relax until the first one has shown his gesture.
bool mayRelax(const LeafView& now) {
    std::vector<int>& resting = now.match.relaxList;
    if (std::ranges::count(resting, now.host.ID) == 0) return false;
    const bool isDone = now.host.isInActionGoal(XGoalTypeEnum::Relax) && now.host.rootAniCtrl->IsInEndTime();
    if (isDone) resting.clear();
    return !isDone;
}

}  // namespace

static constexpr Leaf leaves[] = {
    leaf<ConditionCouldPassWithMark>, leaf<ConditionCouldPassHighWithMark>, leaf<ConditionCouldPassThroughWithMark>,
    leaf<ConditionCouldPassThroughHighWithMark>, leaf<ConditionCouldGoalKick>, leaf<ConditionCouldKeeperControl>,
    leaf<ConditionCouldKickOff>, leaf<ConditionCouldShoot>,

    {"ConditionCouldBiographyPass", [](const LeafView& now) { return couldCross(now); }},
    {"ConditionCouldKeeperCatchingBallForPenaltyKick", [](const LeafView& now) { return chooseDive(now); }},
    {"ConditionIsCanSelectRelaxAction", [](const LeafView& now) { return now.match.GetRelaxAction(now.host) != 0; }},
    {"ConditionCouldRelax", [](const LeafView& now) { return mayRelax(now); }},
};
extern const std::span<const Leaf> chanceLeaves = leaves;
