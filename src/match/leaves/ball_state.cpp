// Questions about the ball: who played it, how and when; where it goes, and how dangerous that is.
#include "config/settings/defending.h"
#include "config/settings/team_ai.h"
#include "core/crc.h"
#include "core/lists.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"

using GroundDataConfig::RegionData;

namespace {

// ---- who has it ----

struct ConditionBallAuthority {
    // MyCamp and OppoCamp are seen from the asking player, so with an owner present the same
    // setting gives opposite answers to the two sides.
    ENUM_INSIDE(BallCamp, MyCamp, OppoCamp, None)
    BallCamp belong{};
    FIELDS(ConditionBallAuthority, belong)
    bool holds(const LeafView& now) const {
        const Player* const owner = now.match.authorityController;
        // Without an owner None is the one answer that holds. With an owner None cannot hold,
        // because the next line yields MyCamp or OppoCamp.
        if (!owner) return belong == BallCamp::None;
        return belong == (owner->camp == now.host.camp ? BallCamp::MyCamp : BallCamp::OppoCamp);
    }
};

struct ConditionCheckAuthorId {
    int playerId = 1000;
    FIELDS(ConditionCheckAuthorId, playerId)
    bool holds(const LeafView& now) const {
        // The null test comes first because the ID is read through the pointer. With no owner the
        // answer is false, whatever playerId says.
        return now.match.authorityController && now.match.authorityController->ID == playerId;
    }
};

struct ConditionCheckAuthorityControllerTeam {
    AiConfigTeam configTeam{};
    FIELDS(ConditionCheckAuthorityControllerTeam, configTeam)
    bool holds(const LeafView& now) const {
        // Goes by controlledPlayer(), not by authorityController as the two questions above do, so
        // the answers may differ at the same moment.
        return CheckConditionCheckLastKickTeam(now.host, now.ball.controlledPlayer(), configTeam);
    }
};

struct ConditionBallControllerOriginLocation {
    FormationConfig formationConfig;  ///< of the line-up after changes of place; `state` does not count
    FIELDS(ConditionBallControllerOriginLocation, formationConfig)
    bool holds(const LeafView& now) const {
        // Looks at whoever controls the ball for the attacking team. The asking player plays no
        // part, so both sides get the same answer.
        const Player* const attacker = now.match.GetAttackTeam()->GetControllPlayer();
        // Line and side come from the settings, while the state is a constant. That is why a
        // configured `state` changes nothing. With nobody in control the answer is false.
        return attacker && IsFormation(*attacker, {FormationState::FormationOrigionRuning, formationConfig.line,
                                                   formationConfig.side});
    }
};

// ---- the last kicks ----

#define KICK(Question, start, kick)                                                     \
    struct Question {                                                                   \
        BallKickType kickType = BallKickType::start;                                    \
        FIELDS(Question, kickType)                                                      \
        bool holds(const LeafView& now) const { return now.ball.kick == kickType; }     \
    };
// Each of these three tests one member of the ball for equality, from the newest kick back to the
// third last. They differ in that member and in the default: the oldest starts from None, the
// others from Capsule.
KICK(ConditionLastKickType, Capsule, mLastKickType)
KICK(ConditionLastLastKickType, Capsule, LastLastKickType)
KICK(ConditionLastLastLastKickType, None, lastLastLastKickType)
#undef KICK

struct ConditionCheckLastKickTeam {
    AiConfigTeam configTeam{};
    FIELDS(ConditionCheckLastKickTeam, configTeam)
    bool holds(const LeafView& now) const {
        // The same helper as in ConditionCheckAuthorityControllerTeam, so configTeam means the
        // same in both. Only the player handed over differs: here it is the last kicker.
        return CheckConditionCheckLastKickTeam(now.host, now.ball.pLastKickPlayer(), configTeam);
    }
};

struct ConditionCheckLastKickTypeAndIsItHead {
    std::vector<BallKickType> kickTypes;
    FIELDS(ConditionCheckLastKickTypeAndIsItHead, kickTypes)
    bool holds(const LeafView& now) const {
        // Both must be true: the kick was a header, and its type is in the list. An empty list
        // therefore never holds.
        return now.ball.lastKickData.lastKickTypeIsHeadKick && contains(kickTypes, now.ball.LastKickType());
    }
};

/// Seconds since the last kick that counts: who carries the ball kicks it in every frame.
XNumber sinceKick(const LeafView& now) { return now.match.realTimePassed - now.ball.lastKickParam.beKickedTime; }

struct ConditionAfterKickCount {
    XNumber time;
    CompareType compare = CompareType::Equal;
    FIELDS(ConditionAfterKickCount, time, compare)
    bool holds(const LeafView& now) const {
        // The count test keeps this false until somebody has kicked. Without it the time would run
        // from the start of the match, as it does in ConditionCheckFramesPassFromLastKick.
        return now.ball.kickedCount > 0 && CompareNumber(sinceKick(now), time, compare);
    }
};

/// Before the first kick: since the match began.
struct ConditionCheckFramesPassFromLastKick {
    // Seconds in spite of the struct's name, since sinceKick() is a difference of match times.
    XNumber timeNumber;
    CompareType compareType = CompareType::Equal;
    FIELDS(ConditionCheckFramesPassFromLastKick, timeNumber, compareType)
    bool holds(const LeafView& now) const { return CompareNumber(sinceKick(now), timeNumber, compareType); }
};

/// So long ago was the last kick, or the last change of the kicker.
struct ConditionCheckMatchTimeFrame {
    int frameValue_1 = 0, frameValue_2 = 0;            ///< without effect
    XNumber timeValue_1, timeValue_2;
    FIELDS(ConditionCheckMatchTimeFrame, frameValue_1, frameValue_2, timeValue_1, timeValue_2)
    bool holds(const LeafView& now) const {
        // Either time is enough, and the first limit is inclusive while the second is not. With
        // limits 5 and 2, a kick 3 s ago by a man who became the kicker 2.5 s ago fails the first
        // test but passes the second, so it holds.
        return now.ball.kickedCount > 0 &&
               (sinceKick(now) >= timeValue_1 || now.match.realTimePassed - now.ball.timeLastKickChange > timeValue_2);
    }
};

struct ConditionTheFrameFromLastStopBallToNow {
    CompareType compareType = CompareType::Greater;
    XNumber time = 1;
    FIELDS(ConditionTheFrameFromLastStopBallToNow, compareType, time)
    bool holds(const LeafView& now) const {
        return CompareNumber(now.match.realTimePassed - now.ball.lastStopBallTime, time, compareType);
    }
};

// ---- where it goes ----

struct ConditionIsShootInDoor {
    bool checkWe = false;                              ///< his own goal
    FIELDS(ConditionIsShootInDoor, checkWe)
    bool holds(const LeafView& now) const {
        // OwnDoor is the goal a team defends, so by default this asks about the goal the host's
        // side attacks.
        return now.ball.IsShootInDoor(*(checkWe ? now.host.team : now.host.oppTeam)->OwnDoor);
    }
};

// Works in two steps: seen from above, does the predicted way cross the goal line, and if the ball
// flies, is it low enough at that point? Only the goal of the asking player's team is looked at.
struct ConditionBallWillIntoDoor {
    XNumber DisExpand;                                 ///< metres by which his goal counts as larger
    FIELDS(ConditionBallWillIntoDoor, DisExpand)
    bool holds(const LeafView& now) const {
        const GoalDoor& goal = *now.host.team->OwnDoor;
        // The second component is the z of the pitch, along the goal line. DisExpand is added
        // beyond each post, so 0.5 makes the line one metre longer in all.
        const XVector2 post{0, DisExpand}, ball = now.ball.position2D();
        const auto crossing = Math2D::Point_Cross_SegmentAndSegment(
            goal.upPosition() + post, goal.downPosition() - post, now.ball.getPredictEndPos().xz(), ball);
        // The segment ends where the ball is predicted to end, so a ball that stops short of the
        // line does not cross it and gives false.
        if (!crossing) return false;
        const PredictEquation* const flight = now.ball.GetPredictEquation(0);
        // A rolling ball has no height to check, and without an equation there is none to work
        // out. In both cases the crossing alone decides.
        if (!flight || flight->roll()) return true;
        const XNumber time = now.ball.GetBallRunTimeByDistance(XVector2::Distance(ball, *crossing));
        // Height when the ball reaches the crossing, not at its end. DisExpand raises the bar as
        // well as widening the goal: with a bar at 2.4 and DisExpand 0.5 the limit is 3.0.
        return now.ball.GetPredictPos(time).y <= goal.Height() + 0.1_x + DisExpand;
    }
};

/// It passes him, within two metres to either side.
bool passesHim(const LeafView& now) {
    const XVector2 ball = now.ball.position2D(), next = now.ball.GetBasePositionPre();
    // The line across him follows his facing, four metres from end to end. If he turns, the same
    // ball may stop or start passing him.
    const XVector2 place = now.host.position2D(), aside = now.host.right().xz() * 2;
    // A ball that stays where it is has no way to cross, hence the first test.
    return ball != next && Math2D::Point_Cross_SegmentAndSegment(place + aside, place - aside, ball, next).has_value();
}

struct ConditionBallGotoMyAngleRange {
    XNumber time = 5, from = -45, to = 45;             ///< seconds ahead; degrees from his facing, to either side
    FIELDS(ConditionBallGotoMyAngleRange, time, from, to)
    bool holds(const LeafView& now) const {
        // Only the ball is looked at ahead of time. His place and facing are those of now, so his
        // own running is not allowed for.
        const XNumber angle =
            XVector2::Angle(now.host.Forward2D, now.ball.GetPredictPos(time).xz() - now.host.position2D());
        return from <= angle && angle <= to;
    }
};

struct ConditionCheckBallInRegion {
    ENUM_INSIDE(CheckType, CurrentPosition, BasePosition)
    std::string regionName = "Match_All";
    XNumber time;                                      ///< seconds ahead
    // Counts only while `time` is 0, because a predicted place takes precedence.
    CheckType ct{};
    int hash = 0;                                      // worked out once, so not listed
    FIELDS(ConditionCheckBallInRegion, regionName, time, ct)
    void OnInit() { hash = CRCHelper::CRC32(regionName); }
    bool holds(const LeafView& now) const {
        // Looked up by the hash from OnInit, which must have run before. A later change of
        // regionName is not noticed until it runs again.
        const RegionData* const region = now.host.team->GetRegion(hash);
        const XVector2 place = time != 0                       ? now.ball.GetPredictPos(time).xz()
                               : ct == CheckType::BasePosition ? now.ball.GetBasePositionWithoutDelayTime()
                                                               : now.ball.position2D();
        // A region that the team does not find gives false.
        return region && region->CheckIn(place);
    }
};

// ---- how fast ----

struct ConditionCheckBallSpeed {
    std::string speed = "2";
    CompareType compare{};
    bool checkAttackDir = false;                       ///< only what leads towards the defended goal
    XNumber speedRef;                                  // worked out once, so not listed
    FIELDS(ConditionCheckBallSpeed, speed, compare, checkAttackDir)
    void OnInit() { speedRef = XNumber::Parse(speed); }
    bool holds(const LeafView& now) const {
        const XVector3 velocity = now.ball.curVelocity;
        // The two measures differ in more than direction: the projection leaves out height and has
        // a sign, while the magnitude includes height. For velocity (3, 4, 0) and attack direction
        // (1, 0) they are 3 and 5; a ball going back at the same pace gives -3. The direction is
        // that of the attacking team, not of the host's.
        return CompareNumber(checkAttackDir ? XVector2::Dot(velocity.xz(), now.match.GetAttackTeam()->GetAttackDir())
                                            : velocity.magnitude(),
                             speedRef, compare);
    }
};

struct ConditionCheckBallAverageSpeedOnAttackDirection {
    CompareType compare = CompareType::GreaterEqual;
    XNumber checkValue;
    bool onlyAttackTeam = false, useProjection = true;
    FIELDS(ConditionCheckBallAverageSpeedOnAttackDirection, compare, checkValue, onlyAttackTeam, useProjection)
    bool holds(const LeafView& now) const {
        const XVector2 way = now.ball.GetAverageVector2();
        // The team supplies nothing but the direction, so onlyAttackTeam has no effect when
        // useProjection is off.
        MatchTeam& team = onlyAttackTeam ? *now.match.GetAttackTeam() : *now.host.team;
        // An average way of (-4, 3) against attack direction (1, 0) counts as -4 when projected,
        // but as 5 by length, which does not tell forwards from backwards.
        return CompareNumber(useProjection ? XVector2::Dot(way, team.GetAttackDir()) : way.magnitude(), checkValue,
                             compare);
    }
};

/// Opponents carry it towards his goal, or his team towards theirs.
struct ConditionBallIsForwardByOpp {
    bool checkOurTeam = false;
    FIELDS(ConditionBallIsForwardByOpp, checkOurTeam)
    bool holds(const LeafView& now) const {
        const MatchTeam& team = checkOurTeam ? *now.host.team : *now.host.oppTeam;
        // Somebody must control the ball, but his side is not compared with `team`; the direction
        // of the ball decides. The limit comes from the defence settings, not from the leaf.
        return now.ball.controlledPlayer() && XVector2::Dot(now.ball.GetAverageVector2(), team.GetForwardDir()) >=
                                                  DefenceConfig::Singleton().needGoDefenceBackLineParameters.vBallLimit;
    }
};

struct ConditionCheckBallStabilization {
    ENUM_INSIDE(Type, both, jingzhi, yundong)          // at rest, in calm motion
    bool useSlowVersion = false;
    Type type{};
    FIELDS(ConditionCheckBallStabilization, useSlowVersion, type)
    bool holds(const LeafView& now) const {
        using Stable = BallCalmKept::StableType;
        // The ball keeps two gradings of its calm. The flag chooses which one is read and changes
        // nothing about how it is graded.
        const Stable calm = useSlowVersion ? now.ball.stableSlowType : now.ball.stableType;
        // `both` accepts whatever is not unstable; jingzhi accepts only statical, yundong only
        // motion.
        return type == Type::both ? calm != Stable::unstable
                                  : calm == (type == Type::jingzhi ? Stable::statical : Stable::motion);
    }
};

/// For how long its owner has walked with it. WRITES since when.
struct ConditionBallKeepStableTime {
    XNumber xTime;                                     ///< seconds
    CompareType type = CompareType::Less;
    FIELDS(ConditionBallKeepStableTime, xTime, type)
    bool holds(const LeafView& now) const {
        Player* const owner = now.match.GetAttackTeam()->GetControllPlayer();
        // No owner gives false for every compare type, and no time is written.
        if (!owner) return false;
        // Kept with the player, not in the leaf, so it outlasts this call and is shared by all
        // leaves of this type that ask about him.
        std::optional<XNumber>& since = owner->motionEntity.BallKeepStableTime;
        // Faster than 2 clears the start; otherwise the first call that finds him slow sets it,
        // and later calls leave it alone. The time thus runs from that call, not from the moment
        // he slowed down.
        if (owner->motionEntity.recordVelocity.magnitude() > 2) since.reset();
        else if (!since) since = now.match.realTimePassed;
        // An owner who is too fast counts as 0 seconds, so with the default Less he passes any
        // xTime above 0. If he was first found slow at 30 s, then at 33 s he counts as 3.
        return CompareNumber(since ? now.match.realTimePassed - *since : 0, xTime, type);
    }
};

// ---- how dangerous ----

/// For a goal: by its place, and by how near a man of the other side will be to it when it gets there.
struct ConditionCheckBallThreat {
    TeamType teamType = TeamType::MyTeam;              ///< whose goal
    CompareType compare{};
    std::string threatValue = "20";
    XNumber threat;                                    // worked out once, so not listed
    FIELDS(ConditionCheckBallThreat, teamType, compare, threatValue)
    void OnInit() { threat = XNumber::Parse(threatValue); }
    bool holds(const LeafView& now) const {
        const BallThreat& c = AIParameterConfig::Singleton().ballThreat;
        // Anything but MyTeam means the opponents' goal. The attackers below are then the other
        // side of that team, not necessarily the host's opponents.
        const MatchTeam& defenders = teamType == TeamType::MyTeam ? *now.host.team : *now.host.oppTeam;
        const GoalDoor& goal = *defenders.OwnDoor;
        const XVector2 base = now.ball.GetBasePositionWithoutDelayTime();
        // How long the ball needs to its base position. The men below are moved on by the same
        // time, so that both are compared at one moment.
        const XNumber time = now.ball.GetBallRunTimeByDistance(XVector2::Distance(now.ball.position2D(), base));
        const XNumber far = c.ballThreatAttackY1a * XVector2::Distance(base, goal.getCenter()) + c.ballThreatAttackY1b;
        // The wider the angle between the posts, seen from the base position, the larger the angle
        // that enters this straight-line formula.
        const XNumber open =
            c.ballThreatAttackY2a * XVector2::Angle(goal.downPosition() - base, goal.upPosition() - base) +
            c.ballThreatAttackY2b;
        XNumber nearest = XNumber::MaxValue;
        for (const Player* attacker : defenders.oppTeam->playerList) {
            // He is assumed to keep his present velocity: at 5 m/s and with 1.2 s to go he is
            // placed 6 m further on.
            const XVector2 then = attacker->position2D() + attacker->motionEntity.playerRealVelocity.xz() * time;
            // Squares are enough to find the smallest, so the root is taken once, after the loop.
            nearest = std::min(nearest, XVector2::DistanceSquare(then, base));
        }
        const XNumber near = c.ballThreatNearPa * XIntMath::Sqrt(nearest) + c.ballThreatNearPb;
        const XNumber place = c.ballThreatAttackY1weight * far + c.ballThreatAttackY2weight * open;
        // Two blends, one inside the other. If far is 30 and open 10 with weights 0.6 and 0.4,
        // place is 22; with near 40 and both outer weights 0.5 the threat is 31, which is then
        // compared with the parsed threatValue.
        return CompareNumber(c.ballThreatAttackWeight * place + c.ballThreatNearWeight * near, threat, compare);
    }
};

}  // namespace

// Questions with settings are listed as types; those without follow as a name and a lambda. A
// lambda takes LeafView if it needs the asking player, and MatchView if the match and the ball are
// enough.
static constexpr Leaf leaves[] = {
    leaf<ConditionBallAuthority>,
    leaf<ConditionCheckAuthorId>,
    leaf<ConditionCheckAuthorityControllerTeam>,
    leaf<ConditionBallControllerOriginLocation>,
    leaf<ConditionLastKickType>,
    leaf<ConditionLastLastKickType>,
    leaf<ConditionLastLastLastKickType>,
    leaf<ConditionCheckLastKickTeam>,
    leaf<ConditionCheckLastKickTypeAndIsItHead>,
    leaf<ConditionAfterKickCount>,
    leaf<ConditionCheckFramesPassFromLastKick>,
    leaf<ConditionCheckMatchTimeFrame>,
    leaf<ConditionTheFrameFromLastStopBallToNow>,
    leaf<ConditionIsShootInDoor>,
    leaf<ConditionBallWillIntoDoor>,
    leaf<ConditionBallGotoMyAngleRange>,
    leaf<ConditionCheckBallInRegion>,
    leaf<ConditionCheckBallSpeed>,
    leaf<ConditionCheckBallAverageSpeedOnAttackDirection>,
    leaf<ConditionBallIsForwardByOpp>,
    leaf<ConditionCheckBallStabilization>,
    leaf<ConditionBallKeepStableTime>,
    leaf<ConditionCheckBallThreat>,

    {"ConditionIsHighBall", [](const MatchView& now) { return now.ball.IsHighBallNow; }},
    {"ConditionIsBallHasController", [](const MatchView& now) { return now.ball.controlledPlayer() != nullptr; }},
    {"ConditionIsControllBall", [](const LeafView& now) { return now.match.authorityController == &now.host; }},
    {"ConditionBallWillOverMe", [](const LeafView& now) { return passesHim(now); }},
    {"ConditionBallBasicPosSame",  // footballers have noticed where it goes
     [](const MatchView& now) { return now.ball.GetBasePosition() == now.ball.GetBasePositionWithoutDelayTime(); }},
    {"ConditionIsMyTeamKick",
     [](const LeafView& now) {
         // Compares camps, where the next question compares team pointers. Both are false while
         // there is no last kicker.
         return now.ball.pLastKickPlayer() && now.ball.pLastKickPlayer()->camp == now.host.camp;
     }},
    {"ConditionCheckLastKickPlayerIsOurs",
     [](const LeafView& now) {
         return now.ball.pLastKickPlayer() && now.ball.pLastKickPlayer()->team == now.host.team;
     }},
    {"ConditionBallLastKickerChange",
     [](const MatchView& now) {
         // Two different kickers in a row stay different until the next kick, so
         // isKickedThisTime() limits the answer to the kick itself.
         return now.ball.isKickedThisTime() && now.ball.pLastKickPlayer() != now.ball.lastLastKickPlayer;
     }},
    {"ConditionBallLastKickTypeChange",
     [](const MatchView& now) {
         // Goes by the type alone: one man who kicks twice in different ways counts, two men who
         // kick in the same way do not.
         return now.ball.isKickedThisTime() && now.ball.LastKickType() != now.ball.LastLastKickType;
     }},
    {"ConditionPassChangeToPassThrough", [](const MatchView& now) { return now.ball.lastKickData.isPass2PassThrough; }},
    {"ConditionLastStopBallPlayerIsController",
     [](const MatchView& now) {
         // The ball remembers who stopped it by ID, so IDs are compared here and not pointers.
         // Without a controller it is false.
         return now.match.authorityController && now.match.authorityController->ID == now.ball.lastStopBallId;
     }},
    {"ConditoinIsLastKickDefenceController",
     [](const LeafView& now) { return now.ball.lastKickParam.defenceController == &now.host; }},
};
// A const at namespace scope is visible only in its own file unless declared extern. The span owns
// nothing; it stays valid because the array is static.
extern const std::span<const Leaf> ballStateLeaves = leaves;
