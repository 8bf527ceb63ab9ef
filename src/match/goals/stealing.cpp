// Standing tackles. Reflexes decide whether and how he goes for the ball (see stealing_reflexes.cpp); these goals carry it out.
#include "match/goals/stealing.h"

#include <algorithm>

#include "animation/avatar.h"
#include "config/settings/ball.h"
#include "config/settings/constants.h"
#include "config/settings/tackling.h"
#include "config/tables/contact.h"
#include "core/log.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/goals/kick_goal.h"
#include "match/goals/passing.h"
#include "match/input/input_commands.h"
#include "match/narrator.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/passes.h"
#include "match/touches/tackles.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"

using enum XGoalStatusEnum;

// ---- shared with other ways to win the ball ----

std::optional<XVector2> SecureStealOrInterceptKickDir(const Player& winner, XVector2 kickDir) {
    // Looks for a team mate in a cone of 30 degrees to either side of the kick, leaving out the
    // directions near the closest opponent in it. The callers use the place to choose a speed and
    // do not turn the kick towards it.
    const XVector2 from = winner.ball->position2D();
    const auto angleTo = [&](const Player& man) { return Math2D::Angle_Dir2Dir(kickDir, man.Position2D - from); };
    const auto nearest = [&](const MatchTeam& team, auto&& counts) {
        const Player* best = nullptr;
        // The start value is also the range: whoever is 10 or more away does not count. Of two at
        // the same distance the earlier in the list wins.
        XNumber least = 10;
        for (const Player* const man : team.playerList) {
            const XNumber distance = XVector2::Distance(man->Position2D, from);
            if (distance >= least || man == &winner || !counts(angleTo(*man))) continue;
            best = man;
            least = distance;
        }
        return best;
    };
    const Player* const threat = nearest(*winner.oppTeam, [](XNumber angle) { return -30 < angle && angle < 30; });
    // A threat at +10 gives low = -20 and high = 30, so mates count from -30 to -20 or at exactly
    // 30. Without a threat both are -30, and the second range covers the whole cone.
    const XNumber low = threat ? std::max(XNumber(-30), angleTo(*threat) - 30) : -30,
                  high = threat ? std::min(XNumber(30), angleTo(*threat) + 30) : -30;
    const Player* const mate = nearest(
        *winner.team, [&](XNumber angle) { return (-30 <= angle && angle <= low) || (high <= angle && angle <= 30); });
    return mate ? std::optional(mate->positionAfter200ms.xz()) : std::nullopt;
}

XNumber speedToTeamMate(const Player& winner, XVector2 place, XVector2 actionForward) {
    const Football& ball = *winner.ball;
    // Whether it is a forward pass is judged by how he faced when the action began, which the
    // caller hands in.
    const bool isForward = PassKick::IsConditionForwardKick(winner, actionForward, place, ball.position2D());
    return PassActionDataModule::Instance()
        .GetPassVelocity(winner, ball.position, place, {.forward = isForward})
        .xz()
        .magnitude();
}

XVector3 hopping(XVector3 direction, XNumber speed, XVector3 ballVelocity) {
    const bool hops = 1 <= speed && speed <= 10;
    // The lift grows with the difference between the ball's old velocity and the direction: 8
    // gives 1.92, 2 is raised to 1.2, and 10 or more stops at 2.4. Kicks slower than 1 or faster
    // than 10 stay flat.
    const XNumber lift = hops ? XIntMath::Clamp(0.24_x * (direction - ballVelocity).magnitude(), 1.2_x, 2.4_x) : 0;
    return direction * speed + XVector3::up * lift;
}

void partAfterTackle(Player& winner) {
    winner.motionEntity.pStableTime = SyncSetting::ms500;
    Player* const loser = winner.ball->controlledPlayer();
    // The ball may be loose or his own already; then there is nobody to hold off.
    if (loser && loser != &winner) loser->motionEntity.pNoCapsuleTime = SyncSetting::ms133;
}

void takeWithBody(Player& winner) {
    // No kick is made here. The sound, the request to give up control and the pause between the
    // two men are the same for standing and slide tackles.
    winner.match->playSound3D(stealSound, winner.ball->position);
    winner.match->RequestDropBallControllAuthority();
    partAfterTackle(winner);
}

bool keepsTackling(const Player& player) {
    const Player* const kicker = player.ball->pLastKickPlayer();
    // A last touch of the Capsule kind does not count as won, even if it came from his own side,
    // so he goes on after the ball.
    const bool isWon = kicker && kicker->team == player.team && !player.ball->CheckKickType(BallKickType::Capsule);
    return player.isInActionGoal(XGoalTypeEnum::AutoSteal) && (player.IsManualControll() || skillAgainstUser(*player.team) > 0) && !isWon;
}

void stopArms(Player& player) {
    // A player may be without an animation controller.
    if (player.rootAniCtrl) player.rootAniCtrl->StopBody();
}

namespace {

struct StealGoal : XBaseKickGoal {
  protected:
    // The data lies in the head goal, not in this one, so the callbacks that fire later in the
    // motion read what onExcute stored.
    GoalStateData::Steal& data() const { return *top->GetData<GoalStateData::Steal>(); }

    /// With his foot, or with his whole body where the foot does not reach the ball.
    void start() {
        // Expects `data().result` to be filled and its `conf` to be set. Without CouldKick the
        // hook for the foot stays empty, and the ball can be won with the body alone.
        const StealActionResult& steal = data().result;
        CapsuleKickParam tackle{steal.AnimationHash, steal.res.conf->preJudgeTimeOut};
        if (steal.CouldKick) tackle.Hook_BallOut = [this](XNumber kickTime) { OnKickCallback(kickTime); };
        tackle.Hook_CapsuleKick = [this] { takeWithBody(*mOwner); };
        mOwner->stateMachine->enterState(PlayerStateEnum::CapsuleKick, std::move(tackle));
    }
    /// A user's man goes on at once when the ball has been played out of his reach, or when he has only lunged at it and can take it now or
    /// is to press.
    bool isInVain(XGoalTypeEnum next) const {
        const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
        if (!mOwner->IsManualControll() || !touch) return false;
        // Time left until the foot should meet the ball: 0.5 in the table, 0.3 played and no patch
        // time leave 0.2.
        const XNumber left = touch->preJudgeTime - mOwner->CurMotionTime() + mOwner->patchTime;
        // The moment has passed. He still waits for the end of the window before he gives up, and
        // does not give up if the last kick was his.
        if (left < 0) return mOwner->CurMotionTime() > touch->preJudgeTimeOut && ball->pLastKickPlayer() != mOwner;
        // True when the last kick came after this motion began: kicked 0.2 ago, with 0.5 played.
        const bool isPlayedOn = mOwner->match->realTimePassed - ball->lastBeKickedTime < mOwner->motionPlayedTime;
        const InputCmd* const press = mOwner->pInputInfo.command(CmdType::Defend_Defend);
        const bool isToPress = press && press->isHeld;
        if (!data().result.CouldKick)
            return isPlayedOn || isToPress || (next == XGoalTypeEnum::AutoSteal && mOwner->executionCom.autoSteal.CouldKick);
        // Compares where the ball will be when the foot arrives with where it was to be met. A
        // ball played on but still in reach does not end the tackle.
        return isPlayedOn && XVector3::Distance(mOwner->motionEntity.kickBallPos, ball->GetPredictPos(left)) > touchReach(*mOwner);
    }
    void countSteal() const {
        MatchStatiticsData& report = *mOwner->team->statiticsData;
        ++report.stealCount;
        if (mOwner->formationCurrent.formationLine == FormationLine::BackLine) ++report.backStealGoalCount;
    }
    void endSteal() const {
        mOwner->match->playSound3D(stealSound, ball->position);
        mOwner->match->RequestDropBallControllAuthority();
        mOwner->match->narrator->Focus(NarratorEvent::Steal, mOwner);
    }
    XVector3 kickDirection() const { return GetMotionKickDir(*mOwner).ignoreY().normalized(); }
};

/// Against a feint. Goalkeepers parry shots with it, too.
struct XGoal_PredictSteal final : StealGoal {
    bool onCurrentGoalMustBreak(XGoalTypeEnum next) override { return !mOwner->IsGk() && isInVain(next); }
    XGoalStatusEnum onCheckGoalStatus() override { return eUnaccomplished; }
    void onExcute() override {
        data().result = mOwner->executionCom.predictResult;
        // Kept from the start, because he may turn during the tackle and the speed of a pass to a
        // team mate is judged by this facing.
        data().actionForward = mOwner->Forward2D;
        stopArms(*mOwner);
        if (data().result.CouldKick) excuteArea3dRes(*mOwner, data().result.res);
        start();
        startCommand(InputStatus::Doing);
    }
    void OnKick(XNumber kickTime) override {
        // A goalkeeper parries only with a touch that can reach the ball; everybody else goes
        // through the steal.
        if (!mOwner->IsGk()) steal(kickTime);
        else if (data().result.CouldKick && CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) parry(kickTime);
    }

  private:
    void steal(XNumber kickTime) {
        if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;
        countSteal();
        partAfterTackle(*mOwner);
        const XVector3 direction = kickDirection();
        const auto mate = SecureStealOrInterceptKickDir(*mOwner, direction.xz());
        // Without a free team mate the speed found together with the touch is used.
        const XNumber speed =
            mate ? speedToTeamMate(*mOwner, *mate, data().actionForward) : data().result.kickSpeed;
        kickBall(*mOwner, hopping(direction, speed, ball->curVelocity), kickTime);
        endSteal();
    }
    void parry(XNumber kickTime) {
        GameMatch& match = *mOwner->match;
        // Has to come before the new kick type is set below, which wipes out that this was a
        // penalty.
        if (ball->CheckKickType(BallKickType::PenaltyKick)) ++mOwner->team->statiticsData->bePenaltySavedCount;
        // A shot at 30 comes back at 13.5; one at 20 would give 9 and is raised to 10, one at 40
        // would give 18 and is cut to 15.
        const XNumber speed = XIntMath::Clamp(0.45_x * ball->curVelocity.magnitude(), 10, 15);
        const XVector3 direction = GetMotionKickDir(*mOwner);
        // A motion without a direction of its own leaves the ball on its line, since a zero vector
        // could not be normalised into one.
        kickBall(*mOwner, (direction == XVector3::zero ? ball->curVelocity : direction).normalized() * speed, kickTime);
        ball->SetKickType(BallKickType::CatchingBallKeepOff);
        match.playSound3D(9, ball->position);
        match.RequestDropBallControllAuthority();
        if (match.pShouldRefereeType == RefereeType::None) match.playSound2D(21);
        match.narrator->Focus(NarratorEvent::GKCatchOff, mOwner);
    }
};

/// The steal that the reflex has found, at once.
struct XGoal_AutoSteal final : StealGoal {
    bool onCurrentGoalNoBreak(XGoalTypeEnum next) override {
        const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
        // He holds on until the touch's interrupt time, unless the kick has failed or isInVain
        // lets him go.
        return keepsTackling(*mOwner) && touch && !data().isMustBreak && mOwner->animation.time < touch->interruptTime &&
               !isInVain(next);
    }
    bool onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) override;
    XGoalStatusEnum onCheckGoalStatus() override {
        if (!couldNotTouchBall(*mOwner)) return eUnaccomplished;
        // The ball is out of reach, so his target becomes the place where he stands and he does
        // not run on to an old one.
        mOwner->motionEntity.pMoveTargetPoint = mOwner->position();
        return eAccomplished;
    }
    void onLeave_Child() override { mOwner->match->isShowState = false; }
    void onExcute() override {
        // A missed kick of the try before may have set this. Left standing, it would break off the
        // new one at once.
        data().isMustBreak = false;
        data().result = mOwner->executionCom.autoSteal;
        data().speed = data().result.kickSpeed;
        // start() asks the same CouldKick, so the preparation and the hooks fit together.
        if (data().result.CouldKick) excuteArea3dRes(*mOwner, data().result.res);
        else lunge(data().result.res);
        start();
        startCommand(tacklesAtOnce(*mOwner) ? InputStatus::Wait2Do : InputStatus::Down);       // until he has it he tries again
    }
    void OnKick(XNumber kickTime) override;

  private:
    void lunge(const Area3DResult& touch) const {
        saveKickCount(*mOwner, touch);
        // The turn is spread over the time up to the touch, so he faces the right way when he gets
        // there.
        if (touch.cheatAngle != 0) mOwner->MotionRevise_DelayRotate(touch.cheatAngle, touch.conf->preJudgeTime);
    }
    void unsettle(Player& victim) const;
    XVector3 pastVictim(const Player& victim, XVector3 direction) const;
};

bool XGoal_AutoSteal::onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) {
    using enum XGoalTypeEnum;
    const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
    if (isInVain(expectGoal)) return true;
    const bool isStealing = touch && touch->anim_type != TouchType::Evade;
    // For a ball still on its old path, a goal that stops it may take over. Otherwise a fresh kick
    // by somebody else less than 3 away ends the steal.
    if (data().result.res.ballPathType == BallPathType::Old) {
        if (expectGoal == StopBall || expectGoal == ProtectedStopBall || expectGoal == StopBallHighSpeed) return true;
    } else if (const Player* const kicker = ball->pLastKickPlayer(); ball->isKickedThisTime() && kicker != mOwner) {
        if (kicker && isStealing && XVector2::Distance(kicker->Position2D, mOwner->Position2D) < 3) return true;
    }
    // An Evade touch is not ended by the time, since `isStealing` is false for it; a missed kick
    // ends that as well.
    return (isStealing && mOwner->animation.time >= touch->interruptTime) || data().isMustBreak;
}

/// DRAWS: the better he reacts, the sooner he can go for the ball again. After a user's tackle he needs half a second at least, and after
/// one against a user the longer, the better that side is.
void XGoal_AutoSteal::unsettle(Player& victim) const {
    const FootballConfig& config = FootballConfig::Singleton();
    const XNumber reaction = victim.property->GetPropertyValue(PropertyType::reaction);
    // A base of 0.5, an addition of 1 and a reaction share of 0.4 make 0.5 + 0.6 = 1.1 from now.
    victim.unStableTime = mOwner->match->realTimePassed + config.unStableTime +
                          (1 - PropertyPercentage1::calValue(reaction, 1)) * config.unStableTimeAdd;
    victim.canReact =
        PropertyFaircounterforce2::calValue(reaction, mOwner->property->GetPropertyValue(PropertyType::steals));
    const XNumber share = mOwner->IsManualControll() ? 1 : skillAgainstUser(*mOwner->team);
    // Max can only lengthen the wait: the half second is a floor for a user's tackle, scaled down
    // by the side's skill for others.
    victim.unStableTime = XIntMath::Max(victim.unStableTime, mOwner->match->realTimePassed + XNumber::half * share);
}

/// The ball goes aside, so that he does not run into it again.
XVector3 XGoal_AutoSteal::pastVictim(const Player& victim, XVector3 direction) const {
    const AutoStealConfig& config = AutoStealConfig::Singleton();
    const XVector2 run = victim.motionEntity.realVelocity;
    // Below a speed of 5 the run says little about where he is heading, so his facing is taken.
    const XVector2 his = run.magnitude() < 5 ? victim.Forward2D : run.normalized();
    const XNumber aside = Math2D::Angle_Dir2Dir(his, direction.xz());
    if (XIntMath::Abs(aside) >= config.steal_cheat_angle) return direction;
    // The wanted line lies at the full angle on the side to which the ball is going anyway. With
    // an angle of 40 and a limit of 20, a kick at 25 is turned by 15 to 40, and one at 10 needs 30
    // but gets 20 and ends at 30.
    const XVector2 wanted = his.rotate(aside > 0 ? config.steal_cheat_angle : -config.steal_cheat_angle);
    const XNumber turn = Math2D::Angle_Dir2Dir(direction.xz(), wanted), limit = config.steal_cheat_angle_limit;
    return XIntMath::Abs(turn) <= limit ? wanted.x0z() : direction.rotate(turn > 0 ? limit : -limit);
}

void XGoal_AutoSteal::OnKick(XNumber kickTime) {
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) {
        // The foot has missed. Both break tests read this flag, so he is free for the next try.
        data().isMustBreak = true;
        return;
    }
    MatchTeam& others = *mOwner->oppTeam;
    // Looked up before the kick. A user's man may tackle whoever is nearest to the ball; for the
    // others it is the man who controls it. Either way there may be nobody.
    Player* const victim = mOwner->IsManualControll() ? others.GetNearest(ball->position) : others.GetControllPlayer();
    if (victim) unsettle(*victim);
    countSteal();
    partAfterTackle(*mOwner);

    const StealMode mode = data().result.mode;
    XVector3 direction = kickDirection();
    if (victim && (mode == StealMode::Auto || mode == StealMode::Manual)) direction = pastVictim(*victim, direction);
    // In Pass mode the ball goes to the mate's place 200 ms ahead. Without a mate the direction of
    // the motion stands.
    if (const Player* const mate = ball->lastPassstealTargetPalyer; mode == StealMode::Pass && mate)
        direction = (mate->positionAfter200ms - ball->position).normalized();
    // The address goes into the kick, so this has to refer to the settings themselves and not to a
    // temporary.
    const BallRollConfig& roll = mode == StealMode::Manual ? FootballConfig::Singleton().aggravateRotateRollConfig
                                                           : ConstConfig::Singleton().rollConfig;
    kickBall(*mOwner, direction * data().speed, kickTime, {.roll = &roll});
    endSteal();
}

/// For tuning one touch: the ball lies in its box whatever he does, and he plays it.
struct XGoal_StealTrainKick final : XBaseActionGoal {
    // Filled by the status check and read by onExcute.
    Area3DResult area3dRet;
    FIELDS(XGoal_StealTrainKick, area3dRet)

    XGoalStatusEnum onCheckGoalStatus() override {
        const StealTraining* const training = stealTraining(*mOwner);
        if (!training || !training->touch || CanNotResponse(*mOwner)) return eAccomplished;
        // After the kick he no longer plays the ball: his target and the input are set to run on
        // in the wanted direction.
        if (training->state == StealTraining::State::Running) {
            mOwner->motionEntity.pDribbleTargetForward = training->targetForward;
            mOwner->pInputInfo.setInputWorldDirection(training->targetForward);
            return eAccomplished;
        }
        const Area3DDataConfigItem& box = *training->touch;
        const auto& [right, up, ahead] = training->corner;
        // The corner gives a fraction for each axis of the box: from -0.2 to 0.6, a fraction of
        // 0.5 lands at 0.2.
        const XVector3 offset(XIntMath::Lerp(box.x_min, box.x_max, right), XIntMath::Lerp(box.y_min, box.y_max, up),
                              XIntMath::Lerp(box.z_min, box.z_max, ahead));
        ball->reset(mOwner->local2World(offset));
        // The ball is put at the same offset that is tested here, so a failure means that box and
        // corner do not agree. It is logged and he does not kick.
        area3dRet = checkIn(box, offset);
        if (area3dRet.InArea) return eUnaccomplished;
        XLogger::LogError("训练中发现球的位置不在盒子范围内 请排查");
        return eAccomplished;
    }
    void onExcute() override {
        excuteArea3dRes(*mOwner, area3dRet);
        // The body hook is empty: in training nothing but the foot plays the ball.
        mOwner->stateMachine->enterState(PlayerStateEnum::CapsuleKick,
            CapsuleKickParam{.AnimationHash = area3dRet.conf->animHash, .kickTime = area3dRet.conf->preJudgeTimeOut,
                             .Hook_BallOut = [this](XNumber kickTime) { onKick(kickTime); }, .Hook_CapsuleKick = {}});
        startCommand(InputStatus::Doing);
    }

  private:
    void onKick(XNumber kickTime) {
        StealTraining* const training = stealTraining(*mOwner);
        if (!training) return;                         // it was called off
        // The status check sees this next and makes him run instead of laying the ball out again.
        // No steal is counted, so training leaves the statistics alone.
        training->state = StealTraining::State::Running;
        partAfterTackle(*mOwner);
        const XVector3 direction = GetMotionKickDir(*mOwner).ignoreY().normalized();
        kickBall(*mOwner, hopping(direction, training->kickSpeed, ball->curVelocity), kickTime);
        mOwner->match->RequestDropBallControllAuthority();
    }
};

/// Where he stands before he steals: beside the way of the man with the ball. A user's man goes straight at it.
std::optional<XVector2> besideCarrier(Player& host) {
    using enum XGoalTypeEnum;
    // Stores the place in the player and returns it in the same step, as the last line does.
    if (isPrompt(host, Rivals::All)) return host.motionEntity.calculateMovePosition = throughBall(host);
    const Player* const carrier = host.oppTeam->mainMarkedPlayer;
    if (!carrier) return {};
    constexpr XGoalTypeEnum dribbles[] = {DribbleKick,      DribbleProtect, DribbleStop,  DribbleCloseDefencer,
                                          DribbleCloseLine, DribbleGesture, DribbleNoCtrl};
    // A dribbler keeps the ball close, so its place 200 ms ahead is the centre; otherwise the
    // computed control point is.
    const XVector2 base = std::ranges::count(dribbles, carrier->executionCom.mCurrentActionGoalType)
                              ? host.ball->positionAfter200ms.xz()
                              : GetControllerFP(*host.match).controllerFP;
    const XVector2 toCarrier = (carrier->positionAfter200ms.xz() - base).normalized();
    XVector2 toHim = (host.positionAfter200ms.xz() - base).normalized();
    const XNumber angle = Math2D::Angle_Dir2Dir(toHim, toCarrier);
    // If he stands on the carrier's side of the base, the direction is replaced by one at a right
    // angle to the carrier, so that he does not wait in his way. At 90 degrees or more he keeps
    // his own.
    if (XIntMath::Abs(angle) < 90) toHim = toCarrier.rotate(angle < 0 ? -90 : 90).normalized();
    return host.motionEntity.calculateMovePosition = base + toHim * GoToStealConfig::Singleton().radius;
}

// Goto_Steal has a function that yields a place instead of a goal class, as he merely has to run
// there.
constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::PredictSteal, goalClass<XGoal_PredictSteal>},
    {XGoalTypeEnum::AutoSteal, goalClass<XGoal_AutoSteal>},
    {XGoalTypeEnum::Goto_Steal, besideCarrier},
    {XGoalTypeEnum::StealTrain, goalClass<XGoal_StealTrainKick>},
};

}  // namespace

extern const std::span<const GoalKind> stealingGoals = kinds;
