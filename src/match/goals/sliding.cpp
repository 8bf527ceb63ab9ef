// Slide tackles, and stepping between the ball and the man who has it.
#include "config/settings/match.h"
#include "config/settings/tackling.h"
#include "config/tables/contact.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/goals/kick_goal.h"
#include "match/goals/stealing.h"
#include "match/narrator.h"
#include "match/player/ball_questions.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/area_checker.h"
#include "match/touches/contacts.h"
#include "match/touches/tackles.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "math/random.h"
#include "modules/goal_tables.h"

using enum XGoalStatusEnum;

namespace {

// In the slide tackles this goes into `least + (1 - least) * share`: a share of 0 leaves the
// configured least, and a share of 1 lifts the chance to 1 whatever the least is.
XNumber share(XNumber ability) { return PropertyPercentage1::calValue(ability, 1); }

// ---- slide tackles. One that has begun goes on until he gets up ----

/// Slides into the ball, and what follows when his body meets it.
template <class Base> struct Slide : Base {
    using Base::mOwner;

    // Both slide goals refuse to begin while this flag is up. A slide that ends without the get-up
    // goal has to lower it here, or no other slide could follow.
    void onLeave_Child() override { mOwner->motionEntity.needComboAnimation = false; }
    bool onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) override { return expectGoal == XGoalTypeEnum::SlideTackle_UP; }

  protected:
    // The checker hangs on the player, not on the goal. The status checks leave their finding in
    // it, onExcute reads it from there, and the get-up goal takes its settings from the same
    // object.
    Area3DChecker_SlideTackle& slide() const { return *mOwner->A3DChecker_SlideTackle; }
    void countTackle() const {
        MatchStatiticsData& report = *mOwner->team->statiticsData;
        ++report.slidingTackleCount;
        report.RecordExBattleInfo(ExBattleInfo::EventType::SlidetackleSuccess, *mOwner);
    }
    // The closure keeps `this`, so the goal has to outlive the state it is handed to. A touch with
    // the body counts as a tackle just as one with the foot does, but it gives the ball no new
    // direction or speed through kickBall.
    std::function<void()> hitsBall() {
        return [this] {
            countTackle();
            takeWithBody(*mOwner);
            mOwner->ball->SetKickType(BallKickType::SlideTackle);
        };
    }
    // Both slides begin here. Once the flag is up, their status checks answer eAccomplished until
    // it is lowered, so a slide is not started a second time over itself. `this->` is needed
    // because the base depends on the template parameter.
    template <class Param> void start(PlayerStateEnum state, Param&& param) {
        mOwner->stateMachine->enterState(state, std::forward<Param>(param));
        this->startCommand(InputStatus::Doing);
        mOwner->motionEntity.needComboAnimation = true;
    }
};

/// DRAWS when it is asked for: not everybody dares. Whose user asks for it does.
struct XGoal_SlideTackle final : Slide<XBaseKickGoal> {
    // Drawn once in onEnter and read by each status check. A draw inside the check would give him
    // a new chance every time he is asked, and in the end nearly everybody would dare.
    bool isSuccess = false;
    FIELDS(XGoal_SlideTackle, isSuccess)

    void onEnter() override {
        const XNumber least = MatchCommonConfig::Singleton().property_SlideTackle_P1;
        const XNumber tackling =
            mOwner->property->GetPropertyValue(PropertyType::tackling, SpmoveLogicId::SlideTackleSuper);
        // With a least of 0.4 and a share of 0.5 the chance is 0.4 + 0.6 * 0.5 = 0.7, passed on as
        // 70, since Success takes per cent. For a user's man the `||` stops before the draw.
        isSuccess = mOwner->IsManualControll() || XRandom::Success((least + (1 - least) * share(tackling)) * 100);
    }
    XGoalStatusEnum onCheckGoalStatus() override {
        // The cheap refusals come first, so the area is searched only for a man who dares, can
        // respond and is not sliding already.
        if (!isSuccess || CanNotResponse(*mOwner) || mOwner->motionEntity.needComboAnimation) return eAccomplished;
        return slide().Check(*mOwner).InArea ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        stopArms(*mOwner);
        slide().Execute(*mOwner);
        // Used without a test for null: onExcute relies on a status check that has just found the
        // ball in the area.
        const Area3DDataConfigItem& touch = *slide().r.conf;
        start(PlayerStateEnum::CapsuleKick,
              CapsuleKickParam{touch.animHash, touch.preJudgeTimeOut,
                               [this](XNumber kickTime) { OnKickCallback(kickTime); }, hitsBall()});
    }
    void OnKick(XNumber kickTime) override;
};

/// DRAWS: whether he also knows where to send it.
void XGoal_SlideTackle::OnKick(XNumber kickTime) {
    // Leaving here keeps a miss out of the statistics, the sound and the narration, which all come
    // further down.
    if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;
    const MatchCommonConfig& config = MatchCommonConfig::Singleton();
    if (mOwner->property->CheckSpmoveNoRatio(SpmoveLogicId::SlideTackleSuper))
        mOwner->ShowSpmoveByLogicId(SpmoveLogicId::SlideTackleSuper);
    countTackle();

    // `tackling` serves twice: it raises the chance to find a team mate, and its remainder `1 -
    // tackling` adds to the speed, so the ball runs further from a poor tackler. With a least of
    // 0.2 and a share of 0.5 the chance is 60 per cent.
    const XNumber tackling = share(ability(*mOwner, PropertyType::tackling)), least = config.property_SlideTackle_P2;
    const bool isSecure = XRandom::Success((least + (1 - least) * tackling) * 100);
    // The height goes before the length is set to 1. The other way round a steep motion would
    // leave a short horizontal vector and a kick slower than `speed`.
    const XVector3 direction = GetMotionKickDir(*mOwner).ignoreY().normalized();
    // A lost draw and a search without a result both end in nullopt, and then the speed comes from
    // the angle between kick and ball: 0 degrees give 1, 90 give 3.5 and 180 give 6, before the
    // part for poor tackling. The team mate sets the speed alone; the direction stays that of the
    // motion.
    const auto mate = isSecure ? SecureStealOrInterceptKickDir(*mOwner, direction.xz()) : std::nullopt;
    // The more the ball runs against him, the harder it bounces off.
    const XNumber speed = (mate ? speedToTeamMate(*mOwner, *mate, slide().ActionForward)
                                : 1 + XVector3::Angle(direction, ball->curVelocity) / 36) +
                          config.property_SlideTackle_S1 * (1 - tackling);
    // The loser is looked up through the player who controls the ball, so this stands ahead of the
    // kick.
    partAfterTackle(*mOwner);
    kickBall(*mOwner, hopping(direction, speed, ball->curVelocity), kickTime);
    mOwner->match->playSound3D(stealSound, ball->position);
    mOwner->match->RequestDropBallControllAuthority();
    mOwner->match->narrator->Focus(NarratorEvent::Tackle, mOwner);
}

/// The ball is out of reach; he slides all the same, and turns after it.
struct XGoal_SlideTackle_Fake final : Slide<XBaseActionGoal> {
    XGoalStatusEnum onCheckGoalStatus() override {
        // The flag covers the slide itself. It is lowered when he starts to get up, so that phase
        // needs its own test.
        if (mOwner->motionEntity.needComboAnimation || mOwner->isInActionGoal(XGoalTypeEnum::SlideTackle_UP))
            return eAccomplished;
        // Overwrites whatever the real slide's check left in `r`. A result without `conf` means
        // that no fake slide fits, and onExcute, which reads `conf` untested, is then not wanted.
        slide().r = SlideTackleActionDataModule::Instance().getFakeResult(*mOwner);
        return slide().r.conf ? eUnaccomplished : eAccomplished;
    }
    // No callback for the foot is passed, unlike in the real slide: here the ball can be won
    // through hitsBall alone, when it meets his body.
    void onExcute() override {
        stopArms(*mOwner);
        slide().Execute(*mOwner);
        const Area3DResult& found = slide().r;
        start(PlayerStateEnum::FakeSlideTackleAction,
              FakeSlideTackleActionParam{found.conf->animHash, hitsBall(), found.XParam, found.YParam});
    }
};

// The end of either slide. It does not derive from Slide, so it neither raises the flag nor counts
// a tackle; it takes over from a running slide and plays the get-up motion.
struct XGoal_SlideTackle_UP final : XBaseActionGoal {
    // May be null, so the status check tests it before it reads the time. onExcute relies on that
    // test.
    const SlideTackleGetupDataConfigItem* getUp() const { return mOwner->A3DChecker_SlideTackle->UpCfg; }
    XGoalStatusEnum onCheckGoalStatus() override {
        const bool slides =
            mOwner->isInActionGoal(XGoalTypeEnum::SlideTackle) || mOwner->isInActionGoal(XGoalTypeEnum::SlideTackle_Fake);
        // One interval early, so that the change does not come a step late: with a time of 1.0 and
        // an interval of 0.1 he may get up from 0.9 on. The order of the `&&` matters, as
        // `getUp()->time` needs the test before it.
        return slides && getUp() && mOwner->motionPlayedTime >= getUp()->time - SyncSetting::interval ? eUnaccomplished
                                                                                                      : eAccomplished;
    }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        // From here on the flag no longer holds back another slide. The fake one still waits,
        // because it also asks whether he is getting up.
        mOwner->motionEntity.needComboAnimation = false;
        mOwner->stateMachine->enterState(PlayerStateEnum::InheritSpeedAndOnlyMust, AnimationParam{getUp()->getup_hash});
    }
};

// ---- stepping in ----

/// A defender and the man who runs with the ball.
struct Duel {
    // Holds references, so a Duel must not outlive the two players. It is built on the spot for
    // one check and then dropped.
    const Player &man, &carrier;
    // Members are initialised in the order in which they are declared: `way` needs `from` and
    // `his`, `toBall` needs `his` and `ball`. Moving one of them ahead would read a value that is
    // not set yet. The positions are those at the moment of building and do not follow the
    // players.
    const XVector2 from = man.Position2D, his = carrier.Position2D, ball = man.ball->position2D(),
                   way = from - his, toBall = (ball - his).normalized();

    /// Metres from the other one's line to the ball.
    XNumber aside() const {
        // Pythagoras on the part of `way` that runs along the line. With `way` (4, 3) and `toBall`
        // (0, 1), `along` is 3 and the result is the root of 25 - 9, that is 4. Max keeps a
        // rounding error from putting a negative number under the root.
        const XNumber along = XVector2::Dot(way, toBall);
        return XIntMath::Sqrt(XIntMath::Max(0, XVector2::Dot(way, way) - along * along));
    }
    // 0 means that the man stands exactly in the direction of the ball, 180 that he is behind the
    // carrier. aside() cannot tell these two apart, since its line runs on both ways, so the
    // checks ask for both.
    XNumber angleAtCarrier() const { return XVector2::Angle(way, ball - his); }
    /// How much faster he runs along the ball's way.
    XNumber gains() const {
        return XVector2::Dot((man.motionEntity.playerRealVelocity - carrier.motionEntity.playerRealVelocity).xz(),
                             man.ball->curVelDirectionH);
    }
    /// DRAWS: the stronger one keeps his feet.
    bool isWon() const {
        // Two calls may give two answers. The goals therefore call it once for a step and keep the
        // result.
        const auto& contest = MatchCommonConfig::Singleton().attributionConfig.StepblockConfig;
        return XRandom::Success(PropertyFight::Attribution_difference(ability(man, PropertyType::strong),
                                                                      ability(carrier, PropertyType::strong), contest) *
                                100);
    }
};

struct StepBlock : XBaseActionGoal {
    // Without this the outcome of one step would still stand when the next goal begins.
    void onLeave_Child() override { mOwner->motionEntity.stepBlockSuccess = false; }

  protected:
    // May be null while none of the others controls the ball; the status checks test it before
    // they build a Duel, and onExcute relies on them.
    Player* carrier() const { return mOwner->oppTeam->GetControllPlayer(); }
    bool defends() const { return mOwner->type == PlayerType::Player && !mOwner->team->isAttackOperateMode; }
};

/// One step to the side on which `byPlace` lies, so that he ends between the ball and the other one.
void stepBetween(Player& man, XVector2 between, XVector2 byPlace, XVector2 mix) {
    // The way is given in world axes and the animation wants it in his own, hence the two
    // projections. Facing (0, 1) with his right at (1, 0), a way of (0.5, 1) and a mix of (1, 2)
    // give an X of 0.5 and a Z of 2.
    const XVector2 way = between - man.Position2D;
    // The side depends on `byPlace` alone, not on where the step ends. An angle of exactly 0 goes
    // to the left.
    const bool toRight = Math2D::Angle_Dir2Dir(man.Forward2D, byPlace - man.Position2D) > 0;
    man.setParameter(Player::pAnim_Offset_X, XVector2::Dot(way, man.Right3D.xz()) * mix.x);
    man.setParameter(Player::pAnim_Offset_Z, XVector2::Dot(way, man.Forward2D) * mix.y);
    man.stateMachine->enterState(
        PlayerStateEnum::SimpleAnimation,
        SimpleAnimationParam{toRight ? AnimationHashs::STEAL_STEPBLOCK_R : AnimationHashs::STEAL_STEPBLOCK_L});
}

struct XGoal_StepBlock1 final : StepBlock {
    bool onCurrentGoalNoBreak(XGoalTypeEnum) override { return true; }
    XGoalStatusEnum onCheckGoalStatus() override {
        // The test for a carrier has to stay in this chain, as the Duel below dereferences him.
        if (!defends() || !PropertyPercentage2::calValue(ability(*mOwner, PropertyType::steals), 0,
                                                         ability(*mOwner, PropertyType::porgress), 1) ||
            !carrier()) return eAccomplished;
        const Duel duel{*mOwner, *carrier()};
        const XNumber hisBall = XVector2::Distance(duel.his, duel.ball), aside = duel.aside();
        // The ball must be clear of the carrier, and the man beside its line and a little faster.
        // Carrier at (0, 0), ball at (0, 1.7), man at (0.8, 0.9): the ball is 1.7 away, the man
        // 0.8 aside and about 42 degrees off, which fits if he gains more than 0.1 and faces
        // within 20 degrees of the line.
        const bool fits = hisBall > 1.3_x && hisBall < 2.1_x && aside >= 0.4_x && aside <= 1.1_x && duel.gains() > 0.1_x &&
                          duel.angleAtCarrier() <= 95 && XVector2::Angle(duel.toBall, mOwner->Forward2D) < 20;
        return fits ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        // Drawn when the step begins, not in the status check, which may be asked many times
        // before it says yes.
        mOwner->motionEntity.stepBlockSuccess = Duel{*mOwner, *carrier()}.isWon();
        const XVector2 his = carrier()->positionAfter333ms.xz(), there = ball->positionAfter333ms.xz();
        // The goal is 0.7 from the ball towards the carrier, both taken 333 ms ahead: ball (0, 2)
        // and carrier (0, 0) give (0, 1.3). The foot is chosen by the side of the carrier.
        stepBetween(*mOwner, there + (his - there).normalized() * 0.7_x, his, XVector2::one);
    }
};

struct XGoal_StepBlock2 final : StepBlock {
    XNumber timeStep2;                                 ///< match time at which it last began
    // This and `tempData` pass from the status check to onExcute and belong together: the draw
    // decides which list of steps is searched.
    bool tempSuccess = false;
    Area2DResult tempData;
    FIELDS(XGoal_StepBlock2, timeStep2, tempSuccess)

    void onEnter() override { tempSuccess = false; }
    bool onCurrentGoalNoBreak(XGoalTypeEnum) override;
    bool onCurrentGoalMustBreak(XGoalTypeEnum expectGoal) override { return expectGoal != pType; }
    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->MotionRevise_ForwardApprox();
        // The draw from the check is used again. A new one could say that he won while the
        // movement for losing plays.
        mOwner->motionEntity.stepBlockSuccess = tempSuccess;
        mOwner->setParameter(Player::pAnim_Offset_X, tempData.XParam);
        mOwner->setParameter(Player::pAnim_Offset_Z, tempData.ZParam);
        mOwner->stateMachine->enterState(PlayerStateEnum::StepBlockCheat,
                                         StepBlockParam{tempData.conf->hash, carrier(), tempData.conf->time});
    }
};

/// As long as he stays at him, or has just begun.
bool XGoal_StepBlock2::onCurrentGoalNoBreak(XGoalTypeEnum) {
    if (const Player* const other = carrier()) {
        const Duel duel{*mOwner, *other};
        const XVector2 his = other->motionEntity.playerRealVelocity.xz();
        // His speed along the carrier's way less the carrier's own speed. Against a carrier at 6,
        // a man at 5.5 has a lead of -0.5 and stays; at 4.5 it is -1.5 and he lets go.
        const XNumber lead =
            XVector2::Dot(mOwner->motionEntity.playerRealVelocity.xz(), his.normalized()) - his.magnitude();
        if (duel.way.magnitude() <= 0.7_x && duel.angleAtCarrier() < 120 && lead > -1) return true;
    }
    // Reached also when nobody controls the ball any more, so a step just begun is not dropped for
    // that.
    return mOwner->MotionNorTime() <= 0.15_x;
}

XGoalStatusEnum XGoal_StepBlock2::onCheckGoalStatus() {
    const AutoStealConfig& config = AutoStealConfig::Singleton();
    Player* const other = carrier();
    const XNumber now = mOwner->match->realTimePassed;
    // A carrier who is in a step or a collision of his own is left alone, so the two do not step
    // against each other.
    if (!defends() || !other || other->isInActionGoal(XGoalTypeEnum::StepBlock2) ||
        other->isInActionGoal(XGoalTypeEnum::Collision)) return eAccomplished;
    const Duel duel{*mOwner, *other};
    // The angle at the carrier may be wider for a better man: a setting of 20 and a share of 0.5
    // allow 110 degrees instead of 100.
    const XNumber reach = 100 + config.steoblock2AngleWithProperty * share(ability(*mOwner, PropertyType::porgress));
    if (duel.aside() > 2.2_x || other->motionEntity.recordVelocity.magnitude() < config.steoblock2OppSpeedLimit ||
        XVector2::Angle(duel.toBall, mOwner->Forward2D) >= 30 || now < timeStep2 + config.steoblock2time ||
        duel.angleAtCarrier() >= reach) return eAccomplished;
    // Drawn after all the cheaper conditions, because the result picks the list of steps to
    // search.
    tempSuccess = duel.isWon();
    const StepBlockModule& steps = StepBlockModule::Instance();
    tempData = cheatArea2D(*mOwner, tempSuccess ? steps.ids_success : steps.ids_failure, *other);
    if (!tempData.InArea) return eAccomplished;
    // Set after a step has been found. A search in vain does not start the waiting time.
    timeStep2 = now;
    return eUnaccomplished;
}

/// Who has the ball, or is nearer to a loose one, shields it from a man beside him.
struct XGoal_StepBlockInDribble final : StepBlock {
    using Config = MatchCommonConfig;

    // Nothing but a collision ends the shielding early by this answer.
    bool onCurrentGoalNoBreak(XGoalTypeEnum goal) override { return goal != XGoalTypeEnum::Collision; }
    XGoalStatusEnum onCheckGoalStatus() override {
        const Player* const other = carrier();
        // hasParted has a side effect, so its place in the chain counts: it is asked when the
        // setting is on and there is an opponent to measure against.
        if (!Config::Singleton().useDribbleProtectBall || !other || !hasParted(*other)) return eAccomplished;
        // He would stand for a second while the ball rolls on, and a user's man would have it by then.
        if (mOwner->IsManualControll() || other->IsManualControll()) return eAccomplished;
        const Duel duel{*mOwner, *other};
        if (!isNear(duel) || !isBetween(duel)) return eAccomplished;
        if (duel.gains() < 2.5_x && duel.angleAtCarrier() <= 95 && XVector2::Angle(duel.toBall, mOwner->Forward2D) < 90)
            return eUnaccomplished;
        // He is near and between them but no longer suits the step, so the mark that he shields is
        // taken back.
        mOwner->motionEntity.isInStepBlockInDribble = false;
        return eAccomplished;
    }
    void onExcute() override {
        const Config& config = Config::Singleton();
        // The second flag outlasts the step: onLeave_Child lowers the first one alone, and
        // hasParted the other once the two are apart.
        mOwner->motionEntity.isInStepBlockInDribble = mOwner->motionEntity.isInFirstStepBlockInDribble = true;
        // The same place serves as target and as side, so he steps to where he will stand. In
        // StepBlock1 the side follows the opponent instead.
        const XVector2 place = between(carrier()->positionAfter333ms.xz(), ball->positionAfter333ms.xz());
        stepBetween(*mOwner, place, place, {config.useDirblleProtectMixScaleX, config.useDirblleProtectMixScaleZ});
    }
    void onLeave_Child() override { mOwner->motionEntity.isInStepBlockInDribble = false; }

  private:
    static XVector2 between(XVector2 his, XVector2 there) {
        return there + (his - there).normalized() * Config::Singleton().useDribbleProtectCalculateDistance;
    }
    /// Once for each meeting.
    bool hasParted(const Player& other) const {
        // With a leave range of 3, a distance of 2 keeps the flag up. At 3.5 it falls, yet this
        // call still answers false; the next check may begin a new step.
        bool& isFirst = mOwner->motionEntity.isInFirstStepBlockInDribble;
        if (!isFirst) return true;
        const XNumber apart = XVector2::Distance(mOwner->Position2D, other.Position2D);
        if (apart > Config::Singleton().useDribbleProtectBallLeaveRange) isFirst = false;
        return false;
    }
    bool isNear(const Duel& duel) const;
    bool isAheadOfHim(const Player& other) const;
    bool isBetween(const Duel& duel) const;
};

bool XGoal_StepBlockInDribble::isNear(const Duel& duel) const {
    const Config& config = Config::Singleton();
    const XNumber speed = mOwner->motionEntity.CurSpeedValue, apart = duel.way.magnitude(),
                  mine = XVector2::Distance(duel.from, duel.ball), theirs = XVector2::Distance(duel.his, duel.ball);
    if (duel.carrier.Goal() == XGoalHeadTypeEnum::Top_Collision || speed < config.useDribbleProtectSpeedMin ||
        speed > config.useDribbleProtectSpeedMax || apart > config.useDribbleProtectDistanceMy2Opp) return false;
    const XNumber reach = config.useDribbleProtectSpuperGetBallDistanceLimit;
    // With the ball at his feet he shields it from an opponent who is close but not on top of it.
    // A ball that is not his must be within reach of both, and he at least as near to it as the
    // other.
    if (ball->controlledPlayer() == mOwner) {
        if (theirs > config.useDribbleProtectOppDistanceLimit || (apart < 1 && theirs < 1) || !isAheadOfHim(duel.carrier))
            return false;
    } else if (mine > reach || theirs > reach || mine > theirs) {
        return false;
    }
    const XNumber turn = XVector2::Angle(mOwner->Forward2D, duel.ball - duel.from);
    // The allowed distance to the opponent shrinks as he looks away from the ball: with a reach of
    // 2 it is 2 when he faces it, 1 at 45 degrees and 0 at 90.
    return apart <= XIntMath::Interpolation(turn, 0, 90, reach, 0);
}

/// The place between them lies far enough ahead of him for the step.
bool XGoal_StepBlockInDribble::isAheadOfHim(const Player& other) const {
    const Config& config = Config::Singleton();
    const XVector2 place = between(other.positionAfter166ms.xz(), ball->positionAfter166ms.xz());
    const XNumber ahead = XVector2::Dot(place - mOwner->Position2D, mOwner->Forward2D);
    if (InCollection(mOwner->executionCom.mCurrentActionGoalType, ChildGoalType::DribbleTouchBall)) return ahead >= 1;
    // Max keeps the range from turning round when his target speed lies below the least speed.
    const XNumber least = config.useDribbleProtectSpeedMin, most = XIntMath::Max(mOwner->pTargetMoveSpeed(), least);
    // The faster he runs, the further ahead the place must be: with a setting of 0.5 it is 1 at
    // the least speed, 1.25 half way and 1.5 at the target speed.
    return ahead >= 1 + config.useDribbleProtectActionBlendLimt *
                            XIntMath::Interpolation(mOwner->motionEntity.CurSpeedValue, least, most, 0, 1);
}

bool XGoal_StepBlockInDribble::isBetween(const Duel& duel) const {
    const Config& config = Config::Singleton();
    const XNumber aside = duel.aside(), mine = XVector2::Distance(duel.from, duel.ball);
    const XVector2 fromBall = duel.from - duel.ball;
    // The nearer he is to the ball, the more squarely he must be behind its run. With limits of
    // 120 and 60 and a reach of 2, a man 1 away needs 90 degrees.
    const XNumber least = XIntMath::Interpolation(mine, 0, config.useDribbleProtectSpuperGetBallDistanceLimit,
                                                  config.useDribbleProtectBallSpeedAndBall2MyAngleLimitMax,
                                                  config.useDribbleProtectBallSpeedAndBall2MyAngleLimitMin);
    // Seen from the ball, both lie in nearly the same direction and he is the nearer one: he
    // shields it already and needs no step.
    const bool isThere =
        XVector2::Angle(fromBall, duel.his - duel.ball) < 15 && mine < XVector2::Distance(duel.his, duel.ball);
    return aside >= 0.1_x && aside <= 1.1_x && !isThere && XVector2::Angle(fromBall, ball->curVelDirectionH) >= least &&
           XVector2::Angle(mOwner->Forward2D, duel.carrier.Forward2D) <= 90;
}

// ---- shoulder to shoulder ----

/// Two who run into each other: one pushes past, the other one gives way. A user's man does not lean on him while the ball
/// is taken away: he goes on round him.
struct XGoal_BlockOut final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override {
        const GoalStateData::FreeMove& data = top->freemoveData;
        mOwner->MotionRevise_NoPatchTime();
        mOwner->setParameter(Player::pMoveDirection, data.blockAngleParam);
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{data.blockCfg->anim});
    }
    // The configuration belongs to one encounter; the next one looks for its own.
    void onLeave_Child() override { top->freemoveData.blockCfg = nullptr; }

  private:
    void calNextAnim(int type, XNumber newAngle) {
        GoalStateData::FreeMove& data = top->freemoveData;
        // Keeps the running movement while the angle stays inside its outer limits, so that small
        // changes do not restart it. `blockAngleParam` keeps its old value then, too.
        if (data.blockCfg && mOwner->isInActionGoal(pType) &&
            XIntMath::inAngleRange(newAngle, data.blockCfg->config.directionmin_out, data.blockCfg->config.directionmax_out))
            return;
        data.blockCfg = BlockOutModule::Instance().GetBlockOutAnim(type, newAngle.floor());
        data.blockAngleParam = newAngle;
    }
};

XGoalStatusEnum XGoal_BlockOut::onCheckGoalStatus() {
    // exchange reads the request and clears it in one go, so it stops him once. It comes first in
    // the `||` and is therefore cleared for a user's man as well.
    if (std::exchange(top->freemoveData.isNeedBlockRelease, false) || mOwner->IsManualControll()) return eAccomplished;
    const BlockOutData& block = mOwner->motionEntity.blockOutData;
    const Player* const other = block.blocked ? block.blocked : block.blocker;
    if (!other) return eAccomplished;

    const XNumber mine = ability(*mOwner, PropertyType::strong), his = ability(*other, PropertyType::strong);
    // With equal strength each of the two takes himself for the stronger one when his own goal is
    // asked. The branches below therefore test `mine != his` before one pushes the other out of
    // his way.
    const bool isStronger = mine >= his;
    const Player &strong = isStronger ? *mOwner : *other, &weak = isStronger ? *other : *mOwner;
    const auto way = [](const Player& man) { return man.motionEntity.pMoveTargetPoint.xz() - man.Position2D; };
    const auto angle = [](const Player& from, const Player& to) {
        return Math2D::Angle_Dir2Dir(from.Forward2D, to.Position2D - from.Position2D);
    };
    // Does the stronger man's way to his target cut a circle of half a metre round the weaker one?
    const bool isOnWay = Math2DStruct::Circle{weak.Position2D, XNumber::half}
                             .PointWithLineSegment(strong.Position2D, strong.motionEntity.pMoveTargetPoint.xz())
                             .count >= 1;
    const bool strongStands = way(strong).magnitude() <= 0.2_x, weakStands = way(weak).magnitude() <= 0.2_x;
    // Type 1 is for the stronger one, 0 for the weaker and 2 for two who stand. In this first case
    // both use the angle as the stronger one sees it; in the others each uses his own.
    if (isOnWay && mine != his && !strongStands) calNextAnim(isStronger, angle(strong, weak));
    else if (strongStands && weakStands) calNextAnim(2, angle(*mOwner, *other));
    else calNextAnim(isStronger, isStronger ? angle(strong, weak) : angle(weak, strong));
    return top->freemoveData.blockCfg ? eUnaccomplished : eAccomplished;       // else he would wait for a movement that is not there
}

// Pairs each kind with what carries it out. The array has static storage, so the span made from it
// below stays valid.
constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::SlideTackle, goalClass<XGoal_SlideTackle>},
    {XGoalTypeEnum::SlideTackle_Fake, goalClass<XGoal_SlideTackle_Fake>},
    {XGoalTypeEnum::SlideTackle_UP, goalClass<XGoal_SlideTackle_UP>},
    {XGoalTypeEnum::StepBlock1, goalClass<XGoal_StepBlock1>},
    {XGoalTypeEnum::StepBlock2, goalClass<XGoal_StepBlock2>},
    {XGoalTypeEnum::StopBlockInDribble, goalClass<XGoal_StepBlockInDribble>},
    {XGoalTypeEnum::BlockOut, goalClass<XGoal_BlockOut>},
};

}  // namespace

// A const at namespace scope is local to its file by default; `extern` lets others link to it.
extern const std::span<const GoalKind> tacklingGoals = kinds;
