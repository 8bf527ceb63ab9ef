/*
 * Decides whether a player can take the ball at this moment: from a carrier, out of a feint, from
 * a pass on its way or from a shot. The handlers first rule out situations by time, place and
 * angle, then in some cases draw against the player's abilities, and last ask an action data
 * module for a fitting animation. What is found goes into player.executionCom, and the return
 * value says whether to go on with it. Steals of different kinds share the autoSteal field there,
 * and both kinds of interception share interceptResult, so a later find replaces an earlier one.
 * isChasing and wouldSlideIntoBall only answer a question and store nothing.
 */
#include "match/goals/stealing_reflexes.h"

#include "config/settings/constants.h"
#include "config/settings/defending.h"
#include "config/settings/tackling.h"
#include "config/tables/contact.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/defenders.h"
#include "match/decisions/steal_chance.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/regions.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "match/touches/area_checker.h"
#include "match/touches/tackles.h"
#include "math/geometry2d.h"
#include "math/random.h"

using enum XGoalHeadTypeEnum;

namespace {

// The formulas below treat the result as a part of one: they take 1 minus it, or scale a range by
// it.
XNumber share(const Player& player, PropertyType ability) {
    return PropertyPercentage1::calValue(player.property->GetPropertyValue(ability), 1);
}
XNumber draw() { return XRandom::Range(XNumber::zero, XNumber::one); }

// ---- steals ----

bool teammateIsInAutoStealNow(const Player& player) {
    // One man of a team at a time: while a team-mate is at it, mayAutoSteal turns the others down.
    // The player himself is left out, so his own goal doesn't block him.
    return std::ranges::any_of(player.team->playerList,
                               [&](const Player* mate) { return mate != &player && mate->Goal() == Top_AutoSteal; });
}

/// The carrier has the ball at his feet, and the defender comes from its side.
bool mayAutoSteal(const Player& player, const Player* carrier) {
    using enum XGoalTypeEnum;
    constexpr XGoalTypeEnum kicks[] = {PassKick, PassHighKick, PassHighHead, ShootKick,
                                       ShootHead, PassThrough, PassThroughHigh};
    const GameMatch& match = *player.match;
    const Football& ball = *player.ball;
    // A ball kicked this recently is left alone, whoever has it.
    if (match.realTimePassed - ball.lastKickParam.beKickedTime <= SyncSetting::ms066) return false;
    if (!carrier || carrier->team == player.team ||
        (carrier->IsGk() && match.GameStateType() == MatchStateEnum::eCatchingBall) ||
        contains(kicks, carrier->executionCom.mCurrentActionGoalType)) return false;
    // Distance is measured to where the ball will be in 200 ms, not to where it is, so a ball
    // rolling towards him counts as near a little earlier.
    if (XVector2::Distance(player.position2D(), ball.positionAfter200ms.xz()) > 2 || teammateIsInAutoStealNow(player) ||
        ball.IsHighBallNow) return false;
    const XVector2 from = carrier->position2D();
    // The angle is taken at the carrier, between the defender and the ball. With the ball straight
    // in front of the carrier, a man 60 degrees to the side passes, and one at 90 degrees or
    // behind his back doesn't.
    return XVector2::Angle(player.position2D() - from, ball.position2D() - from) <= 70;
}

/// DRAWS, at least once. It is hardest from behind, and easiest when the ball comes to him.
bool succeeds(const Player& player) {
    const AutoStealConfig& config = AutoStealConfig::Singleton();
    const Football& ball = *player.ball;
    const XVector2 way = ball.curVelocity.xz();
    // Near 0 the ball rolls away from the defender, near 180 it comes at him. A ball at rest has
    // no direction, so it is counted as coming at him.
    const XNumber angle = way.magnitude() == 0 ? 180 : XVector2::Angle(ball.position2D() - player.position2D(), way);
    const bool waits = haveProtectConsciousness(player);
    const XNumber least =
        angle < 45    ? waits ? config.haveProtectConsciousness_stealRatio_back : config.stealRatio_back
        : angle < 135 ? waits ? config.haveProtectConsciousness_stealRatio_side : config.stealRatio_side
        : waits       ? config.haveProtectConsciousness_stealRatio_front
                      : config.stealRatio_front;
    // The ratio chosen above is a floor, and the steals ability fills part of what is left up to
    // 1. With a floor of 0.2 and a share of 0.5 it is 0.8 * 0.5 + 0.2 = 0.6, so 60 in 100.
    return XRandom::Success(100 * ((1 - least) * share(player, PropertyType::steals) + least));
}

// Either his goal or his kind of run is enough. It settles in handleAutoSteal whether he gets the
// three modes and the tackle at nothing, or the Auto mode alone.
bool isSentToDefend(const Player& player) {
    const XGoalHeadTypeEnum goal = player.Goal();
    const MoveType run = player.motionEntity.moveType;
    return goal == Top_ManualSteal || goal == Top_Goto_Steal || goal == Top_ManualDefence ||
           goal == Top_ManualDefenceClassic || run == MoveType::DefenderCtrlMulti || run == MoveType::DefenderCtrlMultiFast;
}

/// The first way to take it that fits. Animations that cannot fail are for everybody, others for those who may try.
StealActionResult findSteal(Player& player, std::initializer_list<StealMode> modes) {
    const StealActionDataModule& steals = StealActionDataModule::Instance();
    // All modes are asked for a guaranteed steal before any is asked for an ordinary one, so a
    // guaranteed one in the last mode goes before an ordinary one in the first. Within each round
    // the order of the list is the order of preference.
    for (const StealMode mode : modes)
        if (const auto found = steals.getGuaranteeStealResult(XGoalTypeEnum::AutoSteal, player, mode); found.CouldSteal)
            return found;
    if (!player.lastCheckCouldStealResult) return {};
    for (const StealMode mode : modes)
        if (const auto found = steals.getStealResult(XGoalTypeEnum::AutoSteal, player, mode); found.CouldSteal)
            return found;
    return {};
}

/// Who was sent to the ball may also tackle thin air.
StealActionResult findManualSteal(Player& player, const Player& carrier, bool success) {
    const AutoStealConfig& config = AutoStealConfig::Singleton();
    const XNumber away = XVector2::Distance(player.position2D(), player.ball->positionAfter200ms.xz());
    const bool mayTry = success || player.lastCheckCouldStealResult;
    // The radius shrinks as the ability grows: with dis_empty 1 and dis_empty_add 0.5, a share of
    // 0.8 gives 1.1 and a share of 0.2 gives 1.4. Inside it, a man who may not try goes straight
    // to the tackle at nothing, without looking for a real one.
    const bool misjudges =
        !mayTry && away <= config.dis_empty + config.dis_empty_add * (1 - share(player, PropertyType::steals));
    if (!misjudges) {
        const StealActionResult found = findSteal(player, {StealMode::Dribble, StealMode::Pass, StealMode::Manual});
        // He goes on to the empty tackle only if nothing was found although his last check allowed
        // it, the match is in its show state and the ball is nearer than dis_empty_far.
        if (found.CouldSteal || !player.lastCheckCouldStealResult || !player.match->isShowState ||
            away >= config.dis_empty_far) return found;
    }
    const XVector2 run = carrier.motionEntity.realVelocity;
    // How much faster he moves along the carrier's line than the carrier does. If the carrier runs
    // at 6 and he at 7 the same way, he gains 1; if he runs across that line, he gains -6. From
    // steal_speed_dot upwards he doesn't swing at nothing.
    const XNumber gains = XVector2::Dot(player.motionEntity.realVelocity, run.normalized()) - run.magnitude();
    if (gains >= config.steal_speed_dot) return {};
    return StealActionDataModule::Instance().getStealResult(XGoalTypeEnum::AutoSteal, player, StealMode::Empty);
}

}  // namespace

// The draw is made once, before the search, and the same outcome goes to noteStealChance and
// findManualSteal. A failed draw doesn't end it: guaranteed animations are still tried, and a man
// sent to defend may tackle thin air.
bool handleAutoSteal(Player& player) {
    const Player* const carrier = player.match->authorityController;
    if (!mayAutoSteal(player, carrier)) return false;
    const bool success = succeeds(player);
    noteStealChance(player, success);
    if (player.match->realTimePassed >= player.timecouldSteal + AutoStealConfig::Singleton().timecouldSteal)
        couldSteal(player);
    // mayAutoSteal has already turned down a null carrier, so he can be dereferenced here.
    const StealActionResult found =
        isSentToDefend(player) ? findManualSteal(player, *carrier, success) : findSteal(player, {StealMode::Auto});
    if (found.CouldSteal) player.executionCom.autoSteal = found;
    return found.CouldSteal;
}

// True if the carrier is moving away from this player along the line from him to the ball. Only
// that part of his speed counts: 3 m/s at 60 degrees to the line is 1.5, which is not yet more
// than the limit. Without a carrier nobody is chased.
bool isChasing(const Player& player) {
    constexpr XNumber away = 1.5_x;                    // m/s
    const Player* const carrier = player.match->authorityController;
    const XVector2 way = player.ball->position2D() - player.position2D();
    return carrier && XVector2::Dot(carrier->motionEntity.recordVelocity, way.normalized()) > away;
}

/// An opponent stops it in this moment: it will not roll on as it seems.
static bool isBeingStopped(const Football& ball) {
    const Player* const kicker = ball.pLastKickPlayer();
    const Area3DDataConfigItem* const touch = kicker ? kicker->getCurA3dCfg() : nullptr;
    // The stop counts only until the animation's preJudgeTimeOut has passed. Both places are taken
    // 333 ms ahead: if the ball would by then be over a metre from the man stopping it, its
    // present path can't be relied on.
    return touch && ball.CheckKickType(BallKickType::StopBall) && kicker->CurMotionTime() < touch->preJudgeTimeOut &&
           XVector3::DistanceXZ(ball.positionAfter333ms, kicker->positionAfter333ms) > 1;
}

// Unlike handleAutoSteal, this makes no draw of its own, doesn't look at lastCheckCouldStealResult
// and asks for no guaranteed steal first. A loose ball is allowed; only a carrier of his own team
// rules it out. If nothing is found, the stored autoSteal stays as it was.
bool findAskedSteal(Player& player) {
    const Player* const carrier = player.match->authorityController;
    if ((carrier && carrier->team == player.team) || isBeingStopped(*player.ball)) return false;
    for (const StealMode mode : {StealMode::Dribble, StealMode::Pass, StealMode::Manual}) {
        const auto found = StealActionDataModule::Instance().getStealResult(XGoalTypeEnum::AutoSteal, player, mode);
        if (!found.CouldSteal) continue;
        player.executionCom.autoSteal = found;
        return true;
    }
    return false;
}

// With no carrier isChasing is false, so a loose ball goes on to the search.
bool findLunge(Player& player) {
    const Player* const carrier = player.match->authorityController;
    if ((carrier && carrier->team == player.team) || isChasing(player)) return false;
    const StealActionResult found = StealActionDataModule::Instance().getLunge(player);
    if (found.CouldSteal) player.executionCom.autoSteal = found;
    return found.CouldSteal;
}

/// A dribbler who gets to it before takes it along, and one who has just stopped it is about to play it elsewhere. For a user, who would lie on the
/// grass while play goes on, that holds for whoever is at the ball or has his foot on its way to it.
bool wouldSlideIntoBall(Player& player) {
    constexpr XNumber ahead = 0.7_x, near = 1, body = 0.6_x;       // metres
    const Area3DResult& slide = player.A3DChecker_SlideTackle->Check(player);
    if (!slide.InArea || CanNotResponse(player)) return false;
    // The slide is judged at the moment it should meet the ball, so the ball and every opponent
    // are moved forward by this same time.
    const XNumber time = slide.conf->preJudgeTime + slide.extraTime;
    const XVector2 from = player.position2D(), there = player.ball->GetPredictPos(time).xz();
    return std::ranges::none_of(player.oppTeam->playerList, [&](const Player* other) {
        const XVector2 run = other->motionEntity.recordVelocity, his = other->position2D() + run * time;
        // A negative product means that the carrier will by then have run beyond the ball's
        // predicted place. One who stands still gives 0 and doesn't count as taking it along.
        const bool takesIt = other == player.match->authorityController && XVector2::Dot(there - his, run) < 0,
                   isAtBall = IsInTargetAnimAndTime(*other) || XVector2::Distance(other->position2D(), player.ball->position2D()) < near;
        return (player.IsManualControll() && isAtBall) ||
               (takesIt && XVector2::Distance(his + run.normalized() * ahead, there) > near) ||
               Math2DStruct::Circle{his, body}.PointWithLineSegment(from, there).count > 0;
    });
}

bool handlePredictSteal(Player& player) {
    const Football& ball = *player.ball;
    const Player* const faker = ball.lastFaker;
    const Area3DDataConfigItem* const feint = faker && faker->Goal() != Top_GetBall ? faker->getCurA3dCfg() : nullptr;
    if (!feint || feint->anim_type == TouchType::Head) return false;
    // Time until the feint's own touch. The chance is open only while that lies ahead and is no
    // more than ms200 away; once the touch is due, it is too late to guess.
    const XNumber left = feint->preJudgeTime - faker->CurMotionTime();
    if (left <= 0 || left > SyncSetting::ms200 || player.camp == faker->camp || player.Goal() == Top_PredictSteal)
        return false;
    const XVector2 fromBall = player.position2D() - ball.position2D();
    // He must be near, and on the side the ball is to be kicked to: beyond 90 degrees it would
    // leave away from him.
    if (fromBall.magnitude() > 5 || XVector2::Angle(fromBall, ball.kickDirection.xz()) > 90) return false;
    if (player.IsGk() && !player.team->IsInRegion(GroundDataConfig::RegionData::GK_Walk_Big, player.position2D()))
        return false;
    const PredictStealType type = player.property->GetPredictStealType(player.IsGk());
    // The flag is up only around this one search and has to come down whatever the search finds,
    // so no return may be put between the two assignments.
    player.motionEntity.isCanSeeFakerBallLine = true;
    const StealActionResult found =
        StealActionDataModule::Instance().getPredictStealResult(XGoalTypeEnum::PredictSteal, player, type);
    player.motionEntity.isCanSeeFakerBallLine = false;
    if (found.CouldSteal) player.executionCom.predictResult = found;
    return found.CouldSteal;
}

// ---- interceptions ----

namespace {

/// The ball comes past him, and he can see it.
bool mayIntercept(Player& player) {
    constexpr XGoalHeadTypeEnum busy[] = {Top_Clearance, Top_Pass, Top_PassHigh, Top_Shoot,
                                          Top_GetBall, Top_PassThrough, Top_PassThroughHigh, Top_ShootFlip};
    const ConstConfig& config = ConstConfig::Singleton();
    Football& ball = *player.ball;
    // Only for a ball nobody controls; a carrier is a matter for the steals above. Keepers are
    // left out.
    if (player.match->GameStateType() != MatchStateEnum::eRunning || player.IsGk() || player.match->authorityController)
        return false;
    const XVector2 place = player.position2D(), from = ball.position2D();
    if (XVector2::Angle(ball.curVelocity.xz(), player.Forward2D) < config.interceptBallAngleBallSpeed2ForwardLimit ||
        ball.position.y > config.ballHeight ||
        XVector2::Angle(player.Forward2D, from - place) > config.interceptBallAngleMyForward2Ball) return false;

    // The ball must still get as far as the meeting point, and that point must be within his
    // reach.
    const XVector2 meets = ball.GetVerticalPos(place, true), way = meets - place;
    if (XVector2::Distance(from, ball.GetBasePositionWithoutDelayTime()) < XVector2::Distance(from, meets) ||
        way.magnitude() > config.interceptBallDistance2BallLineLimit) return false;
    const XVector2 run = player.motionEntity.playerRealVelocity.xz();
    // Over 90 degrees he is running away from the meeting point. That alone doesn't rule him out,
    // but facing more than 120 degrees away from it as well does.
    if (XVector2::Angle(way, run) > 90 &&
        (XVector2::Angle(way, player.Forward2D) > 120 || XVector2::Dot(run, -way) > 2.5_x)) return false;
    const Player* const kicker = ball.pLastKickPlayer();
    return !contains(busy, player.Goal()) &&
           !(kicker && (kicker->team == player.team || XVector2::Distance(kicker->position2D(), place) < 2.5_x));
}

/// Does he read the pass? DRAWS, if there was a passer.
bool readsPass(const Player& player) {
    const Player* const kicker = player.ball->pLastKickPlayer();
    if (!kicker) return true;
    const XNumber gap =
        player.property->GetPropertyValue(PropertyType::porgress, SpmoveLogicId::ClearanceAcrobatics) -
        kicker->property->GetPropertyValue(PropertyType::view);
    // Equal values give 0.5, and the square makes the chance grow the same for either sign of the
    // gap. The sign is put back below: where the formula gives 0.7, the better reader succeeds in
    // 70 of 100 and the worse one in 30. Once it passes 1, the better one always reads it and the
    // worse one never.
    const XNumber chance = (XNumber::create_row(321) * gap * gap + 5000) / 10000, drawn = draw();
    return gap < 0 ? chance < drawn : chance >= drawn;
}

/// DRAWS up to three times: whether he reacts, whether he cares so far from his goal, and whether he reads it.
bool stressInterceptBall(Player& player) {
    const ConstConfig& config = ConstConfig::Singleton();
    Football& ball = *player.ball;
    const XNumber reaction = share(player, PropertyType::reaction), first = draw();
    const PassSafeJudgeResult safe = ball.lastKickData.safeResult;
    const bool isSafe = safe == PassSafeJudgeResult::BlockSafe || safe == PassSafeJudgeResult::AllSafe;
    // The reaction share is itself the chance to react. For a pass judged safe it is first scaled
    // by blockSageNarrow and held between 0 and 1.
    if (first > (isSafe ? XIntMath::Clamp01(reaction * config.blockSageNarrow) : reaction)) return false;
    const XNumber away = XVector3::Distance(player.position(), ball.position), most = config.canInterceptBallMaxDistance,
                  least = config.canInterceptBallMinDistance;
    // Quick reactions let him take a ball from nearer by. With limits of 5 and 20, a share of 0.6
    // needs at least 20 - 15 * 0.6 = 11 and a share of 1 only 5. Beyond the upper limit nobody
    // tries.
    if (away > most || away < least || away < most - (most - least) * reaction) return false;

    const XNumber fromGoal = XIntMath::Abs(player.position().x - player.team->GetBottomLine()), second = draw();
    // The setting is the chance that he cares: at 0.3, draws below 0.7 end it. Within 45 of his
    // own goal line he always goes on, though the number has been drawn all the same.
    if (fromGoal > 65 ? second < 1 - config.interceptBallAttackField
                      : fromGoal > 45 && second < 1 - config.interceptBallMiddleField) return false;

    const bool reads = readsPass(player);
    // This tells the two kinds of success apart. When true comes back with the flag down, he only
    // runs after the ball, and interceptResult has not been written for this attempt.
    player.motionEntity.isChooseInterceptAction = reads;
    if (reads) {
        InterceptActionResult& found = player.executionCom.interceptResult;
        found = InterceptActionDataModule::Instance().getResult(XGoalTypeEnum::InterceptBall_Normal, player);
        return found.canIntercept;
    }
    // He runs after it in vain, where somebody behind him can help.
    return teamMatesCanHelp(player) && ball.curVelocity.magnitude() >= config.canInterceptBallSpeedLimet &&
           XVector2::Distance(player.position2D(), ball.GetVerticalPos(player.position2D(), true)) >=
               config.distanceLimitFakeInterceptMin;
}

}  // namespace

bool handleInterceptBall_Normal(Player& player) {
    // A man already sent to the line needs no draw here and skips the tests of mayIntercept. If no
    // animation fits him, he is judged like everybody else.
    if (player.Goal() == Top_InterceptOnLine) {        // he has run there for it
        const auto found = InterceptActionDataModule::Instance().getInterceptBallActiveActionDataResult(
            XGoalTypeEnum::InterceptOnLine, player);
        if (found.ret.canIntercept) {
            player.executionCom.interceptResult = found.ret;
            player.motionEntity.isChooseInterceptAction = true;
            return true;
        }
    }
    return mayIntercept(player) && stressInterceptBall(player);
}

bool handleInterceptShoot(Player& player) {
    using enum XGoalTypeEnum;
    constexpr XGoalTypeEnum shots[] = {ShootKick, ShootHighKick, ShootPush, ShootLowKick};
    const DefenceConfig& config = DefenceConfig::Singleton();
    const Player* const shooter = player.oppTeam->GetControllPlayer();
    if (!shooter || !contains(shots, shooter->executionCom.mCurrentActionGoalType)) return false;
    const Area3DDataConfigItem* const touch = shooter->getCurA3dCfg();
    // Once the shot's touch is over by more than interceptShootOverTime it is too late, and only
    // the team's nearest man to the shooter may try.
    if (!touch || shooter->animation.share() > touch->preJudgeTime + config.interceptShootOverTime ||
        player.team->GetNearest(shooter->position(), FormationPoint::Zero) != &player) return false;

    const XVector2 place = player.position2D(), ball = player.ball->position2D(), his = shooter->position2D();
    const XVector2 goal = player.team->OwnDoor->getCenter();
    const XNumber away = XVector2::Distance(place, ball);
    // He has to face the ball, be no farther from his own goal than the ball is, and be no farther
    // from the ball than from the shooter. The shooter in turn must be facing that goal closely
    // enough.
    if (XVector2::Angle(player.Forward2D, ball - place) >= config.interceptShootAngleLimit ||
        XVector2::Distance(ball, goal) < XVector2::Distance(place, goal) || away >= config.interceptShootDistanceLimit ||
        away > XVector2::Distance(place, his) ||
        XVector2::Angle(shooter->Forward2D, goal - his) > config.interceptShootOppAngleLimit) return false;
    const InterceptActionResult found = InterceptActionDataModule::Instance().getResult_InterceptShoot(player);
    if (found.canIntercept) player.executionCom.interceptResult = found;
    return found.canIntercept;
}
