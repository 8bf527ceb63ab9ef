/*
 * Decides who chases the ball, in a short-lived Arbitration over state that lasts in GodGetBall,
 * the ball and the two teams. Pretreatment reads what the ball has done since the last decision.
 * Update then takes the first case that fits: no play, a controller or a missing candidate, a man
 * holding the ball, a man touching it, a loose ball. Each case marks the men through SetGetBall,
 * and SetAllHaveGetBallPlayer draws the teams' results from the marks. That step must come last,
 * as it stores the kick count and controller which the next decision compares with.
 */
#include "match/ball/possession.h"

#include <array>

#include "core/lists.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/ball/get_ball_contests.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/pass_receiver.h"
#include "match/game_match.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"
#include "match/team/steering.h"
#include "match/touches/contacts.h"

// Starting from the current count keeps touches made before this object existed from looking like
// a new kick.
GodGetBall::GodGetBall(GameMatch& match)
    : ballKickCount(match.ball->kickedCount), lastBallController(match.authorityController),
      kickPoint(match.ball->checkPoint), match(match) {}

bool GodGetBall::BallIsKickedThisTime() const { return ballKickCount != match.ball->kickedCount; }
bool GodGetBall::ShouldSmoothness() const {
    return lastBallController == match.authorityController && !BallIsKickedThisTime();
}

bool isAtFeet(const Football& ball) { return ball.CheckKickType(BallKickType::Dribble) || ball.CheckKickType(BallKickType::StopBall); }

// Only the path's opening piece has startTime 0. Once the ball is on a later piece it no longer
// counts, even if IsHighBallNow is still set.
bool isOverHeads(const Football& ball) {
    const PredictEquation* const flight = ball.GetPredictEquation(0);
    return ball.IsHighBallNow && flight && flight->startTime == 0;
}

bool dropsNear(const Player& player) {
    constexpr int beside = 2, near = 6, straight = 20;             // metres, degrees
    if (!isOverHeads(*player.ball)) return false;
    const XVector2 way = firstMeeting(player) - player.position2D();
    const bool isLedThere = player.HasInputDirection() && XVector2::Angle(way, player.inputWorldDirection().xz()) < straight;
    // Under 2 m neither the stick nor the opponents matter. At 4 m both do: with the stick 10
    // degrees off the way he counts as led there and the answer is false; with it 40 degrees off
    // the answer is true, unless whereTheyTakeIt finds something.
    return way.magnitude() < beside || (way.magnitude() < near && !isLedThere && !whereTheyTakeIt(player));
}

// The later of the two arrivals decides: a ball due in 1.2 s and a man due in 0.8 s give 1.2 s.
XNumber timeToBall(Player& player) {
    const XVector2 point = getGetballPoint(player);
    const XNumber rolls = player.ball->GetBallRunTimeByDistance(XVector2::Distance(player.ball->position2D(), point));
    return XIntMath::Max(rolls, getFreemoveArriveTimeTableAndSpeed(player, point, true));
}

// Two opponents are asked, their candidate and their steered man. Either may be null, and one on
// the ground is skipped. With 1.0 s of his own and a lead of 0.3, an opponent due in 1.2 s makes
// this false, one due in 1.4 s does not.
bool isFirstAtBall(Player& player, XNumber lead) {
    const XNumber least = timeToBall(player) + lead;
    return std::ranges::none_of(std::array{player.oppTeam->suitGetBallPlayer, player.oppTeam->GetControllPlayer()},
                                [&](Player* other) { return other && !IsInGround(*other) && timeToBall(*other) < least; });
}

bool isShotOnItsWay(const Football& ball) {
    constexpr XNumber slow = 8;                        // m/s
    return ball.CheckKickType(BallKickType::Shoot) && ball.curVelocity.magnitude() > slow;
}

// Takes the z at which the path meets the opponents' goal line. Without a known last kicker the
// answer is false.
bool isOurShot(const Player& player) {
    constexpr int wide = 6;                            // metres from the middle of the goal
    const Football& ball = *player.ball;
    const Player* const kicker = ball.pLastKickPlayer();
    return isShotOnItsWay(ball) && kicker && kicker->team == player.team &&
           XIntMath::Abs(ball.getPredictPosByX(player.oppTeam->GetBottomLine()).z) < wide;
}

namespace {

using Mark = WhetherGetBall;

// A man who waits counts as marked too: anything but NotGetBall gives true, and null gives false.
bool isMarked(const Player* player) { return player && player->WhetherGetBall != Mark::NotGetBall; }
bool holdsBall(const Player* player) { return player && !isTackled(*player) && player->motionEntity.isHoldingBallThisTime; }
bool isTouching(const Player* player) { return player && !isTackled(*player) && IsInTargetAnimAndTime(*player); }

bool isStumbling(const Player& player) {
    return CollisionDataModule::Instance().CheckCollisonHash(player.animation.hash);
}

/// He is busy: he steps aside, stumbles or tackles.
bool PlayerShouldNotGetBall(const Player* player) {
    using enum XGoalTypeEnum;
    constexpr XGoalTypeEnum busy[] = {Avoid, Collision, PredictSteal, SlideTackle};
    return player && (isStumbling(*player) || contains(busy, player->executionCom.mCurrentActionGoalType));
}

XNumber arrivalAtOwnPoint(Player& player) {
    return getFreemoveArriveTimeTableAndSpeed(player, getGetballPoint(player), true);
}

/// One decision.
class Arbitration {
  public:
    explicit Arbitration(GodGetBall& god)
        : god(god), match(god.match), ball(*god.match.ball), cfg(GetBallConfig::Singleton()), contests(god) {}

    // ---- what has become of the ball ----

    void Pretreatment(MatchTeam& A, MatchTeam& B) {
        // The steps build on each other: isHighBall feeds ballPathPreHard, that feeds
        // kickWithOutTarget, and all three feed ShouldGetBallNegative. The old result is saved
        // first, since SetAllHaveGetBallPlayer overwrites it at the end.
        for (MatchTeam* team : {&A, &B}) team->haveGetBallPlayerLast = team->haveGetBallPlayer;
        for (MatchTeam* team : {&A, &B})
            if (team->IsAttackStateChange()) team->isAttackStatePreLast = std::exchange(team->isAttackingPre, team->isAttacking);
        god.isHighBall = ball.IsHighBall(ball.GetPredictEquation(0));
        // Both points start at the same place. god.kickPoint then stays until the next touch,
        // while CheckPointChangeWithOutKick moves checkPoint along the path.
        if (god.BallIsKickedThisTime()) god.kickPoint = ball.checkPoint = ball.GetBasePositionPre();
        god.pointChangeWithOutKick = CheckPointChangeWithOutKick(A.superGetBall || B.superGetBall);
        for (MatchTeam* team : {&A, &B}) team->ballPathPreHard = BallPathPreHard(*team);
        if (god.BallIsKickedThisTime()) {
            const Player* const kicker = ball.pLastKickPlayer();
            // This is worked out only on a kick, so the answer holds until the next one.
            god.kickWithOutTarget = !kicker || kicker->oppTeam->ballPathPreHard || !kicker->executionCom.passTarget;
        }
        for (MatchTeam* team : {&A, &B}) team->shouldGetBallNegative = ShouldGetBallNegative(*team);
        updateReaction();
    }

    bool NoRefreshMatchState() const { return contains(cfg.noGetBallPlayerMatchStates, match.GameStateType()); }

    // ---- somebody has it, or nearly ----

    void RefAttacking(MatchTeam& att, MatchTeam& def) {
        // Nobody is weighed against anybody here: the man with the ball, or else the attackers'
        // steered man, simply goes, and a defender is marked only if he holds or touches the ball
        // himself. It also refills an empty suitGetBallPlayer from the steered men.
        att.suitGetBallPlayer = match.authorityController ? match.authorityController : att.GetControllPlayer();
        def.suitGetBallPlayer = def.GetControllPlayer();
        SetGetBall(att, att.suitGetBallPlayer, nullptr, true);
        const Player* const steered = def.GetControllPlayer();
        SetGetBall(def, holdsBall(steered) || isTouching(steered) ? def.suitGetBallPlayer : nullptr);
    }

    bool TeamAIsHoldingBall(MatchTeam& A, MatchTeam& B) {
        if (!holdsBall(A.GetControllPlayer())) return false;
        A.suitGetBallPlayer = A.GetControllPlayer();
        B.suitGetBallPlayer = B.GetControllPlayer();
        SetGetBall(A, A.suitGetBallPlayer);
        SetGetBall(B, nullptr);
        return true;
    }

    // A is tried first, but that gives A no advantage: if both steered men are touching the ball,
    // the first call already marks both.
    bool IsGettingBall(MatchTeam& A, MatchTeam& B) {
        return !god.isHighBall && (TeamAIsGettingBall(A, B) || TeamAIsGettingBall(B, A));
    }

    // ---- nobody has it ----

    void MaintainGetBall(MatchTeam& A, MatchTeam& B) {
        // This ends the matter before anybody is chosen anew, so the candidate of the last
        // decision keeps the ball to himself.
        if (contests.KickTimeNotLong(A, true)) return SetGetBall(A, A.suitGetBallPlayer);
        const XVector2 pointB = GetTeamGetBallPoint(B);
        const Player* const old = A.suitGetBallPlayer;
        SetSuitGetBallPlayer(A);
        // If the choice has not changed, a receiver whose pass is still coming is kept without
        // being weighed against the opponents. The steered man can become the candidate this way.
        // After a change of candidate the full judgement follows.
        if (A.suitGetBallPlayer == old)
            for (Player* man : {A.suitGetBallPlayer, A.GetControllPlayer()})
                if (ReceiverShouldHold(man)) {
                    A.suitGetBallPlayer = man;
                    return SetGetBall(A, man);
                }
        JudgeGetBall(A, GetTeamGetBallPoint(A), B, pointB, true);
    }

    void chooseAnew(MatchTeam& A, MatchTeam& B) {
        // Both candidates are chosen before either side is judged, because each judgement compares
        // its man with the other side's.
        SetSuitGetBallPlayer(A);
        SetSuitGetBallPlayer(B);
        const Player* const kicker = ball.pLastKickPlayer();
        if (ball.CheckKickType(BallKickType::Shoot) && kicker) {   // his own side waits what comes of it
            MatchTeam &shooters = *kicker->team, &others = *kicker->oppTeam;
            SetGetBall(shooters, shooters.suitGetBallPlayer);
            const XVector2 point = GetTeamGetBallPoint(others);
            return JudgeGetBall(others, point, shooters, GetTeamGetBallPoint(shooters), false);
        }
        // Both points are fixed here, since the first JudgeGetBall may replace A's candidate, and
        // B would then be judged against another point.
        const XVector2 pointA = GetTeamGetBallPoint(A), pointB = GetTeamGetBallPoint(B);
        JudgeGetBall(A, pointA, B, pointB, false);
        JudgeGetBall(B, pointB, A, pointA, false);
    }

    // ---- what both sides make of it ----

    void SetAllHaveGetBallPlayer(MatchTeam& A, MatchTeam& B, bool mustHaveGetBallPlayer) {
        // Each team first settles its own men, then superChaser compares the sides.
        // UpdateController has to wait for that, because force may still change haveGetBallPlayer.
        SetTeamHaveGetBallPlayer(A);
        SetTeamHaveGetBallPlayer(B);
        // From here on BallIsKickedThisTime is false until the next touch.
        god.ballKickCount = ball.kickedCount;
        god.lastBallController = match.authorityController;
        ball.superSuitGetBallPlayer = superChaser(A, B, mustHaveGetBallPlayer);
        for (MatchTeam* team : {&A, &B}) UpdateController(*team);
        // Coming last, this overrides every earlier mark, even one set by force. haveGetBallPlayer
        // stays as it was worked out before.
        for (MatchTeam* team : {&A, &B})
            for (Player* player : team->playerList)
                if (player->unStableTime > match.realTimePassed) player->WhetherGetBall = Mark::NegativeGetBall;
    }

    // Rewrites the mark of the whole team, so a man who is not passed in loses his; with nullptr
    // for both nobody goes.
    void SetGetBall(MatchTeam& team, Player* player1, Player* player2 = nullptr, bool shouldPositive = false) {
        for (Player* player : team.playerList) {
            const bool goes = player == player1 || player == player2;
            player->WhetherGetBall = !goes                                                        ? Mark::NotGetBall
                                     : contests.CheckPlayerPositive(team, *player, shouldPositive) ? Mark::PositiveGetBall
                                                                                                   : Mark::NegativeGetBall;
        }
    }

  private:
    GodGetBall& god;
    GameMatch& match;
    Football& ball;
    const GetBallConfig& cfg;
    const GetBallContests contests;

    /// Who takes over: nobody once the team has somebody for the ball, and the best defenders once it has lost him.
    static void UpdateController(MatchTeam& team) {
        if (!team.haveGetBallPlayerChange()) return;
        if (team.haveGetBallPlayer) {
            const Player* const next = team.readyController();
            // A successor survives only if getsUsersPass speaks for him; futureController is
            // dropped in any case.
            if (!next || !getsUsersPass(*next)) team.setReadyController(nullptr);
            team.futureController = nullptr;
        } else {
            updateReadyController_ByValidDefence(team, false);
            updateFutureController_ByValidDefence(team);
        }
    }

    /// The next place at which the ball is looked at again, once it has passed the last one.
    bool CheckPointChangeWithOutKick(bool useBallBasePre) {
        const XVector2 velocity = ball.curVelocity.xz();
        // A negative product means that the point lies behind the ball: at x = 12 with velocity
        // (5, 0) and the point at x = 10 it is -10. A ball at rest gives 0, so it never passes its
        // point.
        if (god.BallIsKickedThisTime() || XVector2::Dot(velocity, ball.checkPoint - ball.position2D()) >= 0) return false;
        if (useBallBasePre) {
            ball.checkPoint = ball.GetBasePositionPre();
            return true;
        }
        XNumber speed;
        // Without a check speed for this pace the old point stays, and the test is made again at
        // the next decision.
        if (!cfg.checkPoints.getCheckSpeed(velocity.magnitude(), speed)) return false;
        ball.checkPoint = ball.GetBallPositionBySpeed(speed, true).xz();
        return true;
    }

    /// Nobody can tell any more where the ball goes.
    bool BallPathPreHard(const MatchTeam& team) const {
        for (const auto& kick : cfg.kickTypesPreHard)
            if (ball.CheckKickType(kick.kickType) && (!kick.mustBeHighBall || god.isHighBall)) return true;
        // kickPoint is not moved along as checkPoint is, so once the ball has rolled past it the
        // path stays hard for as long as the ball rolls on.
        return (team.superGetBall && !god.BallIsKickedThisTime()) ||
               XVector2::Dot(ball.curVelDirectionH, god.kickPoint - ball.position2D()) < 0;
    }

    /// It goes to an opponent: they wait where it comes.
    bool ShouldGetBallNegative(const MatchTeam& team) const {
        const Player* const kicker = ball.pLastKickPlayer();
        // A high ball normally rules out waiting; one that an opponent has stopped is the
        // exception.
        const bool isTheirStop = ball.CheckKickType(BallKickType::StopBall) && kicker && kicker->team != &team;
        return !team.isAttackingPre && !god.kickWithOutTarget && !team.ballPathPreHard && (!god.isHighBall || isTheirStop);
    }

    /// The defence chooses anew after a kick, but after a surprising one only when it has taken that in.
    void updateReaction() {
        // isCalm needs the last decision's isInTimeDelay, so it is read before that is renewed.
        // With a timeDefDelay of 0.3 s, a surprising kick starts the delay and holds the reaction
        // back; the first decision after 0.3 s finds the delay just ended and sets reactionKick,
        // and the one after clears it. Any other kick sets it at once.
        const bool isCalm = !god.isInTimeDelay && !god.BallIsKickedThisTime();
        const auto& surprising = cfg.ballKickTypesDefWeaken;
        god.isInTimeDelay = surprising && contains(*surprising, ball.LastKickType()) &&
                            match.realTimePassed - ball.lastBeKickedTime <= cfg.timeDefDelay;
        god.reactionKick = !isCalm && !god.isInTimeDelay;
    }

    // ---- touching it ----

    bool TeamAIsGettingBall(MatchTeam& A, MatchTeam& B) {
        Player *const his = A.GetControllPlayer(), *const other = B.GetControllPlayer();
        if (!isTouching(his)) return false;
        A.suitGetBallPlayer = his;
        SetGetBall(A, his);
        if (isTouching(other)) {
            B.suitGetBallPlayer = other;
            SetGetBall(B, other);
            return true;
        }
        SetSuitGetBallPlayer(B);
        // What is left until preJudgeTime is how far to look ahead: 0.5 s with 0.3 s already
        // played asks for the ball 0.2 s from now.
        const XVector2 touch = ball.GetPredictPos(his->getCurA3dCfg()->preJudgeTime - his->motionPlayedTime).xz();
        Player* const suit = B.suitGetBallPlayer;
        // The candidate and the steered man are tested separately, and both go if both pass. If
        // the candidate gives up, the steered man takes his place even when he is not going
        // himself.
        Player* const first = GoOnTryingGetBall(suit, *his, touch) ? suit : nullptr;
        SetGetBall(B, first, other != suit && GoOnTryingGetBall(other, *his, touch) ? other : nullptr);
        if (!first) B.suitGetBallPlayer = other;
        return true;
    }

    /// He may still be there before the other one's foot.
    bool GoOnTryingGetBall(Player* player, const Player& other, XVector2 kickPos) const {
        // Only a side that had somebody for the ball at the last decision can go on.
        if (!player || !player->team->haveGetBallPlayerLast) return false;
        const XVector2 point = getGetballPoint(*player);
        // The product is negative when his point lies between the ball and the touch, so the ball
        // reaches him first. Otherwise distance decides: with a rate of 0.8 and the other man 2 m
        // from the touch, he must be within 1.6 m.
        return XVector2::Dot(ball.position2D() - point, kickPos - point) < 0 ||
               XVector2::Distance(player->position2D(), kickPos) <=
                   XVector2::Distance(other.position2D(), kickPos) * cfg.goOnTryingDisRate;
    }

    // ---- who of a side ----

    bool ReceiverShouldHold(const Player* player) const {
        // The pass binds its receiver only while it runs towards its target. Past the target the
        // product turns negative, and without a direction nothing is known, so he is then judged
        // like anybody else.
        const XVector2 way = ball.curVelDirectionH;
        return player && player->ID == ball.lastKickParam.receiverID &&
               (ball.isPassKickBall() || ball.CheckKickType(BallKickType::PassThrough)) && way != XVector2::zero &&
               XVector2::Dot(way, ball.lastKickParam.targetPoint2D() - ball.position2D()) >= 0;
    }

    // Attackers use their own way of choosing only while the path is readable for the opponents;
    // otherwise they choose as defenders do.
    void SetSuitGetBallPlayer(MatchTeam& team) {
        if (team.isAttacking && !team.oppTeam->ballPathPreHard) SetSuitGetBallPlayerAtt(team);
        else SetSuitGetBallPlayerDef(team);
    }
    // While matchNewbieStopUpdateController is set the old candidate stays, unless there is a
    // readyReceiver.
    void SetSuitGetBallPlayerAtt(MatchTeam& team) const {
        if (!team.matchNewbieStopUpdateController) team.suitGetBallPlayer = GetAttSuitPlayer(team);
        else if (team.readyReceiver) team.suitGetBallPlayer = team.readyReceiver;
    }
    void SetSuitGetBallPlayerDef(MatchTeam& team) const {
        using Mode = CalPassTarget::ChoosePlayer;
        const auto& choice = cfg.chooseSuitGetBallPlayer;
        // In a decision where the ball has just passed its check point untouched, even a pass gets
        // the general angle.
        const bool isPass = !god.pointChangeWithOutKick && contains(choice.usePassTargetKickTypes, ball.LastKickType());
        const CalPassTarget::Ball way{ball.curVelDirectionH, ball.position2D(), ball.checkPoint,
                                      isPass ? GetPassTarget_MaxAngleParam(team) : choice.PassTarget_MaxAngleParam};
        // This is a reference, so each assignment below writes straight into the team.
        Player*& suit = team.suitGetBallPlayer;
        // With no reaction, no passed point and no superGetBall the old candidate stays, which
        // keeps the side from wavering between two men.
        if (god.reactionKick) suit = CalPassTarget::Choose(team, nullptr, way, Mode::SuitNoSmoothness);
        else if (god.pointChangeWithOutKick || team.superGetBall)
            suit = CalPassTarget::Choose(team, nullptr, way, Mode::SuitSmoothness);
        // A busy man is replaced however he came to be chosen, but a team of one keeps him.
        if (PlayerShouldNotGetBall(suit) && team.playerList.size() > 1)
            suit = CalPassTarget::Choose(team, suit, way, Mode::SuitNoSmoothness);
    }

    /// Where the side can get it: of two men's points the nearer one.
    XVector2 GetTeamGetBallPoint(MatchTeam& team) const {
        Player *const suit = team.suitGetBallPlayer, *const steered = team.GetControllPlayer();
        if (!suit && !steered) return {};
        if (!suit || !steered || suit == steered) return getGetballPoint(suit ? *suit : *steered);
        const XVector2 pc = getGetballPoint(*steered), ps = getGetballPoint(*suit);
        // With the ball at 0, the steered man's point at 4 and the candidate's at 10, the product
        // is 4 * 6, above zero, and 4 is taken. With the two points swapped it is 10 * -6, and
        // again 4 is taken.
        return XVector2::Dot(pc - ball.position2D(), ps - pc) > 0 ? pc : ps;
    }

    // ---- one side against the other ----

    /// A user's man runs at every loose ball, so of the computers' men the nearest one does, too, whatever he was about. The
    /// better his side, the farther he comes for it. A pass is no such ball.
    Player* fighter(const MatchTeam& team) const {
        constexpr XNumber farther = 0.35_x, loose = 7; // metres, for each level; m/s
        const Player* const kicker = ball.pLastKickPlayer();
        const bool isOwnPass = kicker && kicker->team == &team && ball.lastKickIsPass();
        if (!kicker || god.isHighBall || isOwnPass || ball.curVelocity.magnitude() > loose) return nullptr;
        Player* nearest = nullptr;
        // The reach shrinks to each nearer man found. Level 10 starts at 3.5 m; level 0 reaches
        // nobody, because the comparison is strict.
        XNumber least = farther * team.autoDiff().dynamicAtt;
        for (Player* const man : team.playerList) {
            if (!isHurriedByUser(*man) || PlayerShouldNotGetBall(man)) continue;
            const XNumber away = XVector3::DistanceXZ(man->positionAfter200ms, ball.positionAfter200ms);
            if (away < least) least = away, nearest = man;
        }
        // If the goalkeeper is the nearest, nobody is sent in his place.
        return nearest && !nearest->IsGk() ? nearest : nullptr;
    }

    void JudgeGetBall(MatchTeam& A, XVector2 pointA, MatchTeam& B, XVector2 pointB, bool smoothness) {
        // This comes before the contests, so such a man goes without being weighed against the
        // opponents.
        if (Player* const man = fighter(A)) {
            A.suitGetBallPlayer = man;
            return SetGetBall(A, man);
        }
        if (!smoothness && contests.KickTimeNotLong(A, true)) return SetGetBall(A, A.suitGetBallPlayer);
        Player *const suit = A.suitGetBallPlayer, *const steered = A.GetControllPlayer();
        // In this branch only the candidate can go, and a different steered man loses his mark. An
        // attack that had nobody at the last decision gets here only on a fresh choice; otherwise
        // it is judged below like a defence, man by man.
        if (suit && B.suitGetBallPlayer && !B.ballPathPreHard && A.isAttacking && (A.haveGetBallPlayerLast || !smoothness) &&
            !PlayerShouldNotGetBall(suit)) {
            const bool goes = !contests.BeParriedToGiveUp(suit, B, contests.first(pointA, pointB)) &&
                              contests.JudgeGetBallAtt(A, pointA, B, pointB, smoothness);
            // If he gives up he loses only his mark: he stays the candidate and can be judged
            // again next time.
            return SetGetBall(A, goes ? suit : nullptr);
        }
        Player* const first = PlayerMaintainGetBall(suit, A, B, smoothness);
        // Both men are judged before SetGetBall starts, because PlayerMaintainGetBall reads the
        // marks that it rewrites.
        SetGetBall(A, first, suit == steered ? nullptr : PlayerMaintainGetBall(steered, A, B, smoothness));
        if (!first) A.suitGetBallPlayer = steered;
    }

    /// The man himself, if he goes for it or goes on.
    Player* PlayerMaintainGetBall(Player* player, MatchTeam& A, MatchTeam& B, bool smoothness) const {
        if (!player) return nullptr;
        const XVector2 pointB = GetTeamGetBallPoint(B), own = getGetballPoint(*player);
        // A man already on his way stops only if he is parried. A newcomer, a busy man or a fresh
        // choice has to pass the whole of JudgeGetBallDef.
        const bool goesOn = smoothness && isMarked(player) && !PlayerShouldNotGetBall(player)
                                ? !contests.BeParriedToGiveUp(player, B, contests.first(own, pointB))
                                : contests.JudgeGetBallDef(player, A, own, B, pointB, smoothness);
        return goesOn ? player : nullptr;
    }

    /// Of two team-mates who both go, the one who is clearly later lets the other one have it.
    void SetTeamHaveGetBallPlayer(MatchTeam& team) const {
        Player *const suit = team.suitGetBallPlayer, *const steered = team.GetControllPlayer();
        team.betterSuitGetBallPlayer = suit;
        team.haveGetBallPlayer = isMarked(suit);
        if (!suit || !isMarked(steered)) return;
        // Once both are marked the steered man comes first, and he keeps that place unless he is
        // clearly later.
        team.betterSuitGetBallPlayer = steered;
        team.haveGetBallPlayer = true;
        const auto& compete = cfg.teammatesCompete;
        if (suit == steered || !isMarked(suit) || !compete.shouldCompete) return;
        const XNumber his = arrivalAtOwnPoint(*steered), other = arrivalAtOwnPoint(*suit);
        // With a needed lead of 0.2 s, a steered man due in 1.5 s gives way to a candidate due in
        // 1.2 s. At 1.3 s neither gives way, and both keep their marks.
        if (his - other >= compete.timeLeadSuit.getValue(other)) {
            steered->WhetherGetBall = Mark::NotGetBall;
            team.betterSuitGetBallPlayer = suit;
        } else if (other - his >= compete.timeLeadControl.getValue(his)) {
            suit->WhetherGetBall = Mark::NotGetBall;
            team.suitGetBallPlayer = steered;
        }
    }

    /// Somebody has to get it, so a side sends its man even if he has given it up.
    static Player* force(MatchTeam& team, bool mustHaveGetBallPlayer) {
        // Callers pass a team with a candidate. SetTeamHaveGetBallPlayer has then filled
        // betterSuitGetBallPlayer, so it is not null here.
        team.haveGetBallPlayer = mustHaveGetBallPlayer;
        if (!mustHaveGetBallPlayer) return nullptr;
        team.betterSuitGetBallPlayer->WhetherGetBall = Mark::PositiveGetBall;
        return team.betterSuitGetBallPlayer;
    }

    Player* superChaser(MatchTeam& A, MatchTeam& B, bool mustHaveGetBallPlayer) const {
        if (!A.suitGetBallPlayer && !B.suitGetBallPlayer) return nullptr;
        if (!A.suitGetBallPlayer || !B.suitGetBallPlayer) return force(A.suitGetBallPlayer ? A : B, mustHaveGetBallPlayer);
        MatchTeam& attackers = A.isAttacking ? A : B;
        if (!A.haveGetBallPlayer && !B.haveGetBallPlayer) return force(attackers, mustHaveGetBallPlayer);
        if (!A.haveGetBallPlayer || !B.haveGetBallPlayer) return (A.haveGetBallPlayer ? A : B).betterSuitGetBallPlayer;
        Player &a = *A.betterSuitGetBallPlayer, &b = *B.betterSuitGetBallPlayer;
        const XVector2 pointA = getGetballPoint(a), pointB = getGetballPoint(b);   // in this order: the ball's path remembers them
        // Above zero favours A: with B's point 9 m from the ball and A's 6 m, the lead is 3. Equal
        // distances are settled by the men's arrival times, and a tie there goes to the attackers.
        XNumber lead = XVector2::Distance(ball.position2D(), pointB) - XVector2::Distance(ball.position2D(), pointA);
        if (lead == 0)
            lead = getFreemoveArriveTimeTableAndSpeed(b, pointB, true) - getFreemoveArriveTimeTableAndSpeed(a, pointA, true);
        return lead > 0 ? &a : lead < 0 ? &b : attackers.betterSuitGetBallPlayer;
    }
};

}  // namespace

void GodGetBall::Update(MatchTeam& A, MatchTeam& B) {
    Arbitration now(*this);
    now.Pretreatment(A, B);
    const bool isPlayed = !disable && !now.NoRefreshMatchState();
    // Even without play the last step below still runs, so the kick count keeps up and a touch
    // during a break does not look new afterwards.
    if (!isPlayed) {
        now.SetGetBall(A, nullptr);
        now.SetGetBall(B, nullptr);
    } else if (match.authorityController || !A.suitGetBallPlayer || !B.suitGetBallPlayer) {
        now.RefAttacking(A.isAttacking ? A : B, A.isAttacking ? B : A);
    } else if (!now.TeamAIsHoldingBall(A, B) && !now.TeamAIsHoldingBall(B, A) && !now.IsGettingBall(A, B)) {
        if (ShouldSmoothness()) {
            now.MaintainGetBall(A, B);
            // B is judged second and so already meets A's new candidate.
            now.MaintainGetBall(B, A);
        } else {
            now.chooseAnew(A, B);
        }
    }
    now.SetAllHaveGetBallPlayer(A, B, isPlayed);
}

// Only the candidate and the marks change here. haveGetBallPlayer and the other results wait for
// the next Update, which may choose somebody else.
void GodGetBall::SetOneInTeamGetBall(MatchTeam& team, int playerId) {
    Player* const player = team.GetPlayer(playerId);
    if (!player) return;
    team.suitGetBallPlayer = player;
    Arbitration(*this).SetGetBall(team, player, nullptr, true);
}

// ---- who will attack ----

static void updateTeam(MatchTeam& A, const MatchTeam& B) {
    if (A.IsAttackStateChange()) return;               // it follows at once
    A.isAttackStatePreLast = A.isAttackingPre;
    const Player* const steered = A.GetControllPlayer();
    // A stumbling steered man freezes the forecast, though the previous one has already been
    // stored.
    if (steered && isStumbling(*steered)) return;
    // Only a one-sided chase turns the forecast to attack. If both sides have a man on a low ball,
    // the last forecast stands.
    if (!A.haveGetBallPlayer) A.isAttackingPre = false;
    else if (A.match->ball->IsHighBallNow) A.isAttackingPre = A.isAttacking;
    else if (!B.haveGetBallPlayer) A.isAttackingPre = true;
}

void GodAttackStatePre::update(MatchTeam& teamA, MatchTeam& teamB) {
    // GodGetBall::Update fills these, so it has to run first. If either side lacks one, both
    // forecasts stay as they are.
    if (!teamA.betterSuitGetBallPlayer || !teamB.betterSuitGetBallPlayer) return;
    updateTeam(teamA, teamB);
    updateTeam(teamB, teamA);
}

XVector2 GodValidDefence::getAttackGetBallPoint(const GameMatch& match) {
    Player* const marked = match.GetAttackTeam()->mainMarkedPlayer;
    if (!marked) return {};
    const BallKickType kick = match.ball->LastKickType();
    // The test relies on the order of BallKickType: whatever stands between Pass and
    // PassThroughHigh counts as a pass.
    const bool isPass = kick >= BallKickType::Pass && kick <= BallKickType::PassThroughHigh;
    return isPass ? getGetballPoint(*marked) : match.ball->GetBasePositionWithoutDelayTime();
}
