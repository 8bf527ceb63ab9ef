// The referee and his linesmen: following play, flags, cards, and their way onto the pitch and off it.
//
// The match writes into `GameMatch::pShouldRefereeType` what the referee has to show. His goals show it and move that on.
#include "animation/avatar.h"
#include "config/settings/presentation.h"
#include "config/tables/celebration.h"
#include "config/tables/free_move.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/decisions/officials.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/narrator.h"
#include "match/player/motion_records.h"
#include "match/running/running.h"
#include "modules/celebration.h"
#include "modules/relaxing.h"

using enum XGoalStatusEnum;

namespace {

bool isWalkOn(const GameMatch& match) { return match.GameStateType() == MatchStateEnum::eEntry; }
bool isWalkOff(const GameMatch& match) {
    return match.GameStateType() == MatchStateEnum::eHalfTimeBreak || match.GameStateType() == MatchStateEnum::Leave;
}

/// They come from the tunnel, stand in a row with both teams, and go to their places.
enum class WalkOn { toTheRow, inTheRow, toTheirPlaces, atTheirPlaces };
WalkOn stepOf(const GameMatch& match) {
    const StartShowConfig& show = StartShowConfig::Singleton();
    const XNumber now = match.realTimePassed;
    return now >= show.thirdStepTime     ? WalkOn::atTheirPlaces
           : now >= show.JudgeSecondTime ? WalkOn::toTheirPlaces
           : now >= show.firstStepTime   ? WalkOn::inTheRow
                                         : WalkOn::toTheRow;
}
/// He has not run there, so he need not brake.
void standAt(Player& official, XVector2 place, XVector3 forward) {
    official.TransportTo(place);
    official.setForward(forward);
    official.motionEntity.ResetSpeed(XVector3::zero);
}
void standAt(Player& official, XVector2 place) { standAt(official, place, GetDirVerticalP(place)); }

// ---- the referee's signals. He goes on with what he does ----

using NoPlace = std::optional<XVector2>;

bool standsStill(const Player& referee) { return referee.isInActionGoal(XGoalTypeEnum::FreeMoveIdle); }
void show(Player& referee, int gesture, RefereeType next) {
    if (referee.rootAniCtrl) referee.rootAniCtrl->PlayBody(gesture);
    referee.match->pShouldRefereeType = next;
}

NoPlace signalGoal(Player& referee) {
    const RefereeType wanted = referee.match->pShouldRefereeType;
    if ((wanted != RefereeType::Goal_Left && wanted != RefereeType::Goal_Right) || !standsStill(referee)) return {};
    show(referee, wanted == RefereeType::Goal_Left ? AnimationHashs::Referee_Goal_R : AnimationHashs::Referee_Goal_L,
         RefereeType::GoalIdle);
    return {};
}

/// From afar he whistles as he runs.
NoPlace signalFoul(Player& referee) {
    const GameMatch& match = *referee.match;
    if (match.pShouldRefereeType != RefereeType::Foul) return {};
    const bool isFar = XVector2::Distance(referee.position2D(), match.pShouldRefereePoint) > 15;
    if (isFar || standsStill(referee))
        show(referee, isFar ? AnimationHashs::Referee_Whistle_Run : AnimationHashs::Referee_Whistle,
             RefereeType::FoulMove);
    return {};
}

NoPlace signalEnd(Player& referee) {
    if (referee.match->pShouldRefereeType == RefereeType::Over && standsStill(referee))
        show(referee, AnimationHashs::Referee_Whistle, RefereeType::None);
    return {};
}

/// Stands before the fouler and shows him a warning, a card, or a second yellow one and then the red.
struct XGoal_FoulShowReferee final : XBaseActionGoal {
    bool onCouldExcute_AnyOne(int) override { return !mOwner->isInActionGoal(pType); }
    XGoalStatusEnum onCheckGoalStatus() override {
        GameMatch& match = *mOwner->match;
        XVector3& target = mOwner->motionEntity.pMoveTargetPoint;
        if (mOwner->isInActionGoal(pType)) {
            if (mOwner->stateMachine->pInterruptType != ActionInterruptType::Must) return eUnaccomplished;
            match.pShouldRefereeType = RefereeType::FoulMoveEnd;
            target = mOwner->position();
            return eAccomplished;
        }
        const bool isThere = XVector3::DistanceXZ(mOwner->position(), target) <= XNumber::half;
        return match.pShouldRefereeType == RefereeType::FoulShow && isThere ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override;
    void onLeave_Child() override { HideCard(); }
    void onReset() override { HideCard(); }

  private:
    void hold(ReferManCard card);
    void HideCard() { mOwner->match->handCard_referMan = ReferManCard::None; }
};

void XGoal_FoulShowReferee::hold(ReferManCard card) {
    GameMatch& match = *mOwner->match;
    match.handCard_referMan = card;
    if (card == ReferManCard::None) return;
    match.narrator->Focus(card == ReferManCard::RedCard ? NarratorEvent::RedCard : NarratorEvent::YellowCard,
                          match.mFoulSliding.player_foul);
}

void XGoal_FoulShowReferee::onExcute() {
    mOwner->MotionRevise_NoPatchTime();
    const FoulShowActionDataConfigItem* const conf = mOwner->showTypeConf;
    if (!conf) return;
    const std::vector<XVector2>& shown = conf->cardDisplay;        // each card from, to
    PlayerStateMachine& body = *mOwner->stateMachine;
    if (shown.empty()) {
        body.enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{conf->hash});
        return;
    }
    const auto hides = [this](XNumber) { HideCard(); };
    const auto decides = [this](XNumber) { hold(mOwner->match->mFoulSliding.card); };
    SimpleAnimationEventsParam events{conf->hash, shown[0].x, decides, shown[0].y, hides, {}, {}, {}, {}};
    if (shown.size() > 1) {                            // a yellow one first
        events.Hook_UpTime1 = [this](XNumber) { hold(ReferManCard::YellowCard); };
        events.UpNormalizeTime3 = shown[1].x;
        events.Hook_UpTime3 = decides;
        events.UpNormalizeTime4 = shown[1].y;
        events.Hook_UpTime4 = hides;
    }
    body.enterState(shown.size() > 1 ? PlayerStateEnum::SimpleAnimationFourEvent : PlayerStateEnum::SimpleAnimationTwoEvent,
                    events);
}

/// The fouler takes it: he complains, or hangs his head.
struct XGoal_FoulShowPlayer final : XBaseActionGoal {
    bool onCouldExcute_AnyOne(int) override { return !mOwner->isInActionGoal(pType); }
    XGoalStatusEnum onCheckGoalStatus() override {
        if (mOwner->isInActionGoal(pType)) return eUnaccomplished;
        const Player* const referee = mOwner->match->refereeMan;
        const bool hasSeen = referee && referee->showTypeConf &&
                             RelaxActionModule::Instance().IsFoulShowRefereeAction(referee->MotionCurStateHash()) &&
                             referee->MotionNorTime() >= referee->showTypeConf->canIntercepted;
        return hasSeen ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        const int reaction = RelaxActionModule::Instance().GetPlayerFoulShowHashByByType(mOwner->showType);
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{reaction});
    }
};

// ---- the referee's ways ----

std::optional<XVector2> followPlay(Player& referee) {
    const GameMatch& match = *referee.match;
    if (isWalkOn(match) || isWalkOff(match)) return {};
    const XVector2 place = GetRefereeTargetPos(referee).xz();
    const XNumber away = XVector2::Distance(referee.position2D(), place);
    referee.motionEntity.moveType = match.GameStateType() == MatchStateEnum::Dead ? MoveType::RefereeFoulShow
                                    : away > 5                                    ? MoveType::RefereeManNormal
                                    : away < 2                                    ? MoveType::RefereeManSlow
                                                                                  : MoveType::RefereeManMid;
    return place;
}

std::optional<XVector2> walkOnReferee(Player& referee) {
    if (!isWalkOn(*referee.match)) return {};
    const XVector2 row{0, -17}, circle{4.86_x, -7.97_x};
    switch (stepOf(*referee.match)) {
        case WalkOn::toTheRow: referee.motionEntity.moveType = MoveType::Opening; return row;
        case WalkOn::inTheRow: standAt(referee, row); return {};
        case WalkOn::toTheirPlaces: return circle;
        case WalkOn::atTheirPlaces: {
            const XVector2 toBall = referee.ball->position2D() - referee.position2D();
            standAt(referee, circle, toBall.x0z());
            return {};
        }
    }
    return {};
}

std::optional<XVector2> walkOff(Player& official) {
    if (!isWalkOff(*official.match)) return {};
    official.motionEntity.moveType = MoveType::SlowNoTrans;
    return XVector2(0, -36);
}

// ---- the linesmen ----

struct LinesmanGoal : XBaseActionGoal {
  protected:
    GoalStateData::Linesman& data() const { return *top->GetData<GoalStateData::Linesman>(); }
    void play(const LinesManParam& steps) {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->stateMachine->enterState(PlayerStateEnum::eLinesman, steps);
    }
};

/// Along the touch line, level with the last defenders and with his eyes on the pitch.
struct XGoal_LinesMan final : LinesmanGoal {
    bool onCouldExcute_AnyOne(int hash) override { return hash != data().linesmanParam.anim; }
    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override {
        if (mOwner->MotionCurStateHash() != data().linesmanParam.anim) play(data().linesmanParam);
    }
};

XGoalStatusEnum XGoal_LinesMan::onCheckGoalStatus() {
    using A = AnimationHashs;
    if (isWalkOn(*mOwner->match) || isWalkOff(*mOwner->match)) return eAccomplished;
    const XVector2 target = GetLinesManPos(*mOwner), way = target - mOwner->position2D();
    const XNumber distance = way.magnitude();
    const int now = mOwner->MotionCurStateHash();
    LinesManParam& steps = data().linesmanParam;
    if (distance <= (now == A::hash_linesman_Stand ? 1 : 0.4_x)) {
        steps.anim = A::hash_linesman_Stand;
    } else {
        const bool isToHisRight = IsLeftLinesman(*mOwner) ? way.x <= 0 : way.x >= 0;
        steps.anim = isToHisRight ? A::hash_linesman_right : A::hash_linesman_left;
        const LinesmanMoveType type = distance < 3   ? LinesmanMoveType::Slow
                                      : distance > 5 ? LinesmanMoveType::Normal
                                                     : LinesmanMoveType::Mid;
        if (const auto* const row = LinesmanMovesDataMoudle::Instance().GetConfigByMoveType(int(type))) {
            steps.targetSpeed = row->crossSpeed;
            steps.addSpeed = row->addSpeed;
            steps.slowSpeed = row->slowSpeed;
        }
        mOwner->motionEntity.pMoveTargetPoint = target.x0z();
    }
    const bool wasMoving = now == A::hash_linesman_left || now == A::hash_linesman_right;
    const bool turnsBack = wasMoving && steps.anim != now;
    if (mOwner->SpeedValue > 2 && (turnsBack || steps.anim == A::hash_linesman_Stand)) mOwner->setTargetMoveSpeed(2);
    return eUnaccomplished;
}

/// Out, offside: the flag goes up once, then he stands until play goes on.
struct XGoal_OutSideRaiseFlag final : LinesmanGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        using A = AnimationHashs;
        if (isWalkOn(*mOwner->match) || isWalkOff(*mOwner->match)) return eAccomplished;
        const RaiseFlagType flag = GetRaiseFlagType(*mOwner);
        if (flag == RaiseFlagType::None) return eAccomplished;
        constexpr int signals[] = {A::hash_linesman_OutSideRaiseRight, A::hash_linesman_OutSideRaiseLeft,
                                   A::hash_linesman_Side_Corner, A::hash_linesman_Side_OffSide};
        data().m_Param.AnimationHash = data().isRaiseFlag ? A::hash_linesman_Stand : signals[int(flag)];
        return eUnaccomplished;
    }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        if (data().isRaiseFlag && mOwner->MotionCurStateHash() == data().m_Param.AnimationHash) return;    // he stands already
        data().isRaiseFlag = true;
        mOwner->stateMachine->enterState(PlayerStateEnum::eLinesmanRaiseFlag, data().m_Param);
    }
    void onLeave_Child() override { data().isRaiseFlag = false; }
};

struct XGoal_LinesManEnter final : LinesmanGoal {
    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override { play({.anim = AnimationHashs::hash_linesman_Stand}); }
};

XGoalStatusEnum XGoal_LinesManEnter::onCheckGoalStatus() {
    if (!isWalkOn(*mOwner->match)) return eAccomplished;
    Motion& motion = mOwner->motionEntity;
    const int side = IsLeftLinesman(*mOwner) ? -1 : 1;
    const XVector2 tunnel{side * 2, -23}, row{side * 1.2_x, -17}, line{side * 24, GetLinesManPosZ(*mOwner)};
    switch (stepOf(*mOwner->match)) {
        case WalkOn::toTheRow: {
            motion.moveType = MoveType::Opening;
            if (motion.pMoveTargetPoint.xz() == row) break;
            const bool isOut = XVector2::Distance(mOwner->position2D(), tunnel) <= 0.8_x;
            motion.pMoveTargetPoint = (isOut ? row : tunnel).x0z();
            break;
        }
        case WalkOn::toTheirPlaces:
            motion.moveType = MoveType::RefereeManNormalNoTrans;
            motion.pMoveTargetPoint = line.x0z();
            break;
        case WalkOn::inTheRow: standAt(*mOwner, row); return eUnaccomplished;
        case WalkOn::atTheirPlaces: standAt(*mOwner, line); return eUnaccomplished;
    }
    return eAccomplished;
}

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::RefereeGoalJudge, signalGoal},
    {XGoalTypeEnum::RefereeFoulJudge, signalFoul},
    {XGoalTypeEnum::RefereeOverJudge, signalEnd},
    {XGoalTypeEnum::RefereeFoulShow, goalClass<XGoal_FoulShowReferee>},
    {XGoalTypeEnum::FoulShowPlayer, goalClass<XGoal_FoulShowPlayer>},
    {XGoalTypeEnum::RefereeMovePre, followPlay},
    {XGoalTypeEnum::RefereeEnter, walkOnReferee},
    {XGoalTypeEnum::LinesAndRefereeOutGround, walkOff},
    {XGoalTypeEnum::Linesman, goalClass<XGoal_LinesMan>},
    {XGoalTypeEnum::OutsideRaiseFlag, goalClass<XGoal_OutSideRaiseFlag>},
    {XGoalTypeEnum::LinesmanEnter, goalClass<XGoal_LinesManEnter>},
};

}  // namespace

extern const std::span<const GoalKind> officiatingGoals = kinds;
