// Around play: both teams walk on and line up, a goal is celebrated and mourned, a half ends.
//
// Most of these send him to his place, and the next goal in the sequence runs there. Once he has arrived they play their
// part.
#include "animation/avatar.h"
#include "config/settings/presentation.h"
#include "config/tables/free_move.h"
#include "config/tables/shot.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/dance.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/pitch/goal_door.h"
#include "match/player/motion_records.h"
#include "match/running/free_move.h"
#include "match/states/breaks.h"
#include "match/team/match_team.h"
#include "match/touches/shots.h"
#include "math/random.h"
#include "modules/celebration.h"
#include "modules/relaxing.h"

using enum XGoalStatusEnum;
using A = AnimationHashs;

namespace {

/// A goal that ends in an animation.
struct Ceremony : XBaseActionGoal {
  protected:
    bool runs() const { return mOwner->isInActionGoal(pType); }
    bool isNear(XVector2 place, XNumber distance) const {
        return XVector2::Distance(mOwner->position2D(), place) <= distance;
    }
    /// The next goal brings him there.
    XGoalStatusEnum goTo(XVector2 place) {
        mOwner->motionEntity.pMoveTargetPoint = place.x0z();
        return eAccomplished;
    }
    void play(int animation) {
        mOwner->MotionRevise_NoPatchTime();
        if (animation != 0)
            mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{animation});
    }
    template <size_t N> static int drawOf(const int (&animations)[N]) { return animations[XRandom::Range(0, int(N))]; }
};

// ---- walking on ----

XVector2 walkTo(Player& player, XVector2 place) {
    player.motionEntity.pFreeMoveTempPoint = place.x0z();
    return player.motionEntity.calculateMovePosition = place;
}

/// Out of the tunnel. On his way he may wave once, or cross himself.
struct XGoal_GotoGround final : PositionGoal {
    bool isPlayerBody = false;                         ///< that has still to come
    FIELDS(XGoal_GotoGround, isPlayerBody)

    void onEnter() override { isPlayerBody = true; }
    std::optional<XVector2> target(Player& player) override {
        if (isPlayerBody && XVector2::Distance(player.position2D(), player.team->openStartPosition) >= 10 &&
            player.MotionCurStateHash() == A::hash_RunandWalk_low) {
            isPlayerBody = false;
            const int gesture = FreeMoveTypeMoudle::Instance().GetEntryBodyHash(*player.match);
            if (gesture != 0 && player.rootAniCtrl) player.rootAniCtrl->PlayBody(gesture);
        }
        return walkTo(player, player.team->openEndPosition);
    }
};

/// In a row before the stand. He greets the spectators, then loosens his limbs.
struct XGoal_GotoLine final : Ceremony {
    bool isEnter = false;                              ///< he stands there, and looks at them
    FIELDS(XGoal_GotoLine, isEnter)

    void onEnter() override {
        isEnter = false;
        const int greeting = drawOf({A::Celebrate_WaveHand_L, A::Celebrate_WaveHand_R, A::Celebrate_Applause_L,
                                     A::Celebrate_Applause_R});
        if (mOwner->rootAniCtrl) mOwner->rootAniCtrl->PlayBody(greeting);
    }
    XGoalStatusEnum onCheckGoalStatus() override {
        const XVector2 place = mOwner->team->openPositionList[size_t(mOwner->formationOrigionRuning.formationPoint)];
        const FreeMovesDataConfigItem* const run = mOwner->motionEntity.moveTypeConfig;
        goTo(walkTo(*mOwner, place));
        if (isNear(place, run ? run->disIdle : XNumber(0))) {
            if (mOwner->rootAniCtrl) mOwner->rootAniCtrl->StopBody();
            const XNumber angle = XVector2::Angle(mOwner->Forward2D, XVector2::up);
            if (angle <= 8 || angle >= 172) isEnter = true;
        }
        return isEnter ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        play(drawOf({A::Celebrate_MovableShoulder, A::Celebrate_TwistNeck_L, A::Celebrate_TwistNeck_R,
                     A::Celebrate_Swunglegs, A::Celebrate_Stand}));
    }
};

/// His side gathers in a circle before the kick-off.
struct XGoal_GotoCircle final : PositionGoal {
    XVector2 pos;
    FIELDS(XGoal_GotoCircle, pos)

    void onEnter() override {
        const StartShowConfig& show = StartShowConfig::Singleton();
        const MatchTeam& team = *mOwner->team;
        const XVector2 centre = team.isLeft() ? show.gotoCirclePoint : -show.gotoCirclePoint;
        const XNumber step = XNumber(360) / int(team.playerList.size());
        const XVector2 home = team.OwnDoor->getCenter().normalized();
        pos = centre + home.rotate(step * int(mOwner->formationOrigionRuning.formationPoint)) * show.gotoCircleDistance;
    }
    std::optional<XVector2> target(Player&) override { return pos; }
};

/// Hops and stretches until the ball is played, with his eyes on it.
struct XGoal_WarmUpDance final : Ceremony {
    XGoalStatusEnum onCheckGoalStatus() override {
        const XVector2 toBall = ball->position2D() - mOwner->position2D();
        return XVector2::Angle(mOwner->Forward2D, toBall) <= 20 ? eUnaccomplished : goTo(mOwner->position2D());
    }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->stateMachine->changeState(PlayerStateEnum::eWarmUp, mOwner->match->comDance->getDanceInfo());
    }
};

/// While a free kick is prepared the goalkeeper tells his wall where to stand.
struct XGoal_GKDance final : Ceremony {
    int currentIndex = 0;                              ///< the next gesture
    FIELDS(XGoal_GKDance, currentIndex)

    void onEnter() override { currentIndex = 0; }
    bool onCouldExcute_AnyOne(int) override { return !runs(); }
    XGoalStatusEnum onCheckGoalStatus() override {
        const bool isThere = isNear(mOwner->motionEntity.pMoveTargetPoint.xz(), XNumber::half);
        return mOwner->IsGk() && isThere ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        const auto& gestures = ShootingNoGoalModule::Instance().GetGKRemindHashs();
        if (gestures.empty()) return;
        if (currentIndex >= int(gestures.size())) currentIndex = 0;
        play(gestures[size_t(currentIndex++)].hash);
    }
};

// ---- after a goal ----

struct XGoal_Celebrate_Attack_GetScore final : Ceremony {
    bool onCouldExcute_AnyOne(int) override { return !runs(); }
    XGoalStatusEnum onCheckGoalStatus() override {
        if (runs()) return eUnaccomplished;
        const MatchTeam& others = *mOwner->oppTeam;
        if (others.IsInRegion(GroundDataConfig::RegionData::GoalDoorArea, mOwner->position2D()))   // round the post first
            return goTo(XVector2(others.OwnDoor->downPosition().x, mOwner->position2D().y) + others.GetForwardDir());
        const XVector2 place = mOwner->team->cheerPoint;
        return isNear(place, 3) ? eUnaccomplished : goTo(place);
    }
    void onExcute() override {
        const auto* const cheers = dynamic_cast<const MatchState_Cheers*>(mOwner->match->CurrentState());
        play(cheers ? cheers->celebrate_hash : 0);
    }
};

/// Runs to the scorer, or waits for him where he will come by.
struct XGoal_Celebrate_Attack_Player final : Ceremony {
    XNumber dis_p2t;                                   ///< metres before the point at which they gather
    FIELDS(XGoal_Celebrate_Attack_Player, dis_p2t)

    void onEnter() override { dis_p2t = XRandom::Range(0_x, 1_x); }
    bool onCouldExcute_AnyOne(int) override { return !runs(); }
    XGoalStatusEnum onCheckGoalStatus() override {
        if (runs()) return eUnaccomplished;
        const Player* const scorer = mOwner->match->celebratePlayer;
        if (!scorer) return eAccomplished;
        const XVector2 here = mOwner->position2D(), centre = mOwner->team->cheerPoint,
                       before = centre + (here - centre).normalized() * dis_p2t;
        const bool waits = XVector2::Distance(here, before) < XVector2::Distance(scorer->position2D(), centre);
        const XVector2 place = waits ? here : before;
        const bool celebrates = scorer->isInActionGoal(XGoalTypeEnum::Celebrate_GetScorePlayer);
        return celebrates && isNear(place, 3) && isNear(before, 5) ? eUnaccomplished : goTo(place);
    }
    void onExcute() override { play(CelebrateModule::Instance().GetActionPlayerAttacker()); }
};

/// Those who let it in.
struct XGoal_Celebrate_Defence final : Ceremony {
    GoalStateData::Celebrate_Defence& data() const { return *top->GetData<GoalStateData::Celebrate_Defence>(); }

    void onEnter() override { data().anim = CelebrateModule::Instance().GetCelebrateDefenceHash(mOwner->IsGk()); }
    bool onCouldExcute_AnyOne(int hash) override { return !runs() && Ceremony::onCouldExcute_AnyOne(hash); }
    XGoalStatusEnum onCheckGoalStatus() override {
        const auto& now = mOwner->animation;
        if (runs() && now.time >= now.length - SyncSetting::interval) data().isFirstPlay = false;
        return data().isFirstPlay ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override { play(data().anim); }
};

/// Squats down, and gets up when he is wanted elsewhere.
struct XGoal_Crouching final : Ceremony {
    enum State { notYet, isDown, getsUp, isDone };
    int& state() const { return top->GetData<GoalStateData::Crouching>()->playState; }

    void onEnter() override { state() = notYet; }
    XGoalStatusEnum onCheckGoalStatus() override {
        if (state() == getsUp && mOwner->MotionNorTime() >= 0.8_x) state() = isDone;
        return state() == isDone ? eAccomplished : eUnaccomplished;
    }
    void onExcute() override {
        if (state() == notYet) {
            mOwner->stateMachine->enterState(PlayerStateEnum::CrouchingDown, AnimationParam{A::CrouchingStart_loop});
            state() = isDown;
        } else if (state() == isDown && !isNear(mOwner->motionEntity.pMoveTargetPoint.xz(), 2)) {
            mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{A::CrouchingStart});
            state() = getsUp;
        }
    }
};

// ---- the end of a half ----

/// He takes the result as it is, once.
struct XGoal_FinalRelax final : Ceremony {
    bool& hasShown() const { return mOwner->motionEntity.isPlayEndRelaxAction; }

    bool onCouldExcute_AnyOne(int hash) override { return !runs() && Ceremony::onCouldExcute_AnyOne(hash); }
    XGoalStatusEnum onCheckGoalStatus() override {
        if (hasShown()) return eAccomplished;
        if (!runs()) {
            const XVector2 place = mOwner->motionEntity.finalTargetPoint;
            return isNear(place, 2) ? eUnaccomplished : goTo(place);
        }
        hasShown() = mOwner->stateMachine->pInterruptType == ActionInterruptType::Must;
        return hasShown() ? eAccomplished : eUnaccomplished;
    }
    void onLeave_Child() override { hasShown() = true; }
    void onExcute() override {
        const GameMatch& match = *mOwner->match;
        play(RelaxActionModule::Instance().GetFinalRelax(mOwner->team->score, mOwner->oppTeam->score,
                                                         match.GameStateType() == MatchStateEnum::eHalfTimeBreak));
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::GotoGround, goalClass<XGoal_GotoGround>},
    {XGoalTypeEnum::GotoLine, goalClass<XGoal_GotoLine>},
    {XGoalTypeEnum::GotoCircle, goalClass<XGoal_GotoCircle>},
    {XGoalTypeEnum::WarmUpDance, goalClass<XGoal_WarmUpDance>},
    {XGoalTypeEnum::GoalKeeper_Remind, goalClass<XGoal_GKDance>},
    {XGoalTypeEnum::Celebrate_GetScorePlayer, goalClass<XGoal_Celebrate_Attack_GetScore>},
    {XGoalTypeEnum::Celebrate_NeedTeamPlayer, goalClass<XGoal_Celebrate_Attack_Player>},
    {XGoalTypeEnum::Celebrate_Defence, goalClass<XGoal_Celebrate_Defence>},
    {XGoalTypeEnum::Crouching, goalClass<XGoal_Crouching>},
    {XGoalTypeEnum::FinalRelax, goalClass<XGoal_FinalRelax>},
};

}  // namespace

extern const std::span<const GoalKind> ceremonyGoals = kinds;
