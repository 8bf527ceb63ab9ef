#include "match/states/whistle.h"

#include "config/settings/constants.h"
#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/ball_line.h"
#include "match/game_match.h"
#include "match/input/manual_control.h"
#include "match/narrator.h"
#include "match/pitch/ground_component.h"
#include "match/player/questions.h"
#include "match/player/statistics.h"
#include "match/report.h"
#include "match/running/arrival.h"
#include "match/states/free_kick.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "modules/goal_tables.h"
#include "modules/relaxing.h"

using Flag = GameMatch::UpdateFlag;
using GroundDataConfig::RegionData;

// ---- offside ----

void MatchState_OffSide::OnEnter() {
    mOwner->SetUpdateFlag(Flag::Authority, true);
    mOwner->playSound2D(16);
    mOwner->pShouldRefereeType = RefereeType::Foul;
    mOwner->pShouldRefereePoint = mOffSidePos.xz();
    mState = SubState::Wait2Judge;
}

MatchBaseState::UpdateFlag MatchState_OffSide::OnLogicUpdate(XNumber) {
    if (std::exchange(mState, SubState::None) == SubState::None) return UpdateFlag::Continue;
    GameMatch& match = *mOwner;
    const TeamCamp others = otherTeam().camp;
    ++kickTeam().statiticsData->offsideCount;
    if (otherTeam().IsInRegion(RegionData::GoalArea, mOffSidePos.xz())) {
        match.changeState(MatchStateEnum::eGoalKick, others);
        match.narrator->Focus(NarratorEvent::GoalKick);
    } else {
        match.UpdateRelex();
        match.changeState(MatchStateEnum::FreeKick_InDirect, others, mOffSidePos);
        match.mFoulSliding.player_foul = match.offsideDatas.player;
        match.narrator->Focus(NarratorEvent::FreeKickInDirectJudge, mOffSidePos.xz());
    }
    return UpdateFlag::Continue;
}

void MatchState_OffSide::OnLeave() {
    mOwner->SetUpdateFlag(Flag::Authority, false);
    mOwner->pShouldRefereeType = RefereeType::None;
}

// ---- a foul ----

void MatchState_FoulSliding::OnEnter() {
    mOwner->SetUpdateFlag(Flag::Authority, true);
    mSubState = SubState::Wait2Judge;
    mOwner->pShouldRefereePoint = mFoulSliding.pPosition.xz();
    goal_record = otherTeam().score;
    prepareShow(judgeCard());
}

FoulShowType MatchState_FoulSliding::judgeCard() {
    const FoulVerdict verdict = mOwner->GetFoulCard(mFoulSliding);
    card = verdict.card;
    return verdict.showType;
}

void MatchState_FoulSliding::prepareShow(FoulShowType show) const {
    if (mFoulSliding.player_foul) mFoulSliding.player_foul->showType = show;
    if (mOwner->refereeMan) mOwner->refereeMan->showTypeConf = RelaxActionModule::Instance().GetFoulShowDataByType(show);
}

MatchBaseState::UpdateFlag MatchState_FoulSliding::OnLogicUpdate(XNumber) {
    GameMatch& match = *mOwner;
    const ConstConfig& config = ConstConfig::Singleton();
    switch (mSubState) {
        case SubState::Wait2Judge: {
            const FoulShowType show = judgeCard();
            if (card == ReferManCard::None && lastTime < config.judgeDelayTimeCard) break;
            prepareShow(show);
            book();
            mSubState = SubState::JudgeCardTime;
            break;
        }
        case SubState::JudgeCardTime:
            if (lastTime >= config.judgeDelayTimeBefore) mSubState = SubState::JudgeAttackTime;
            break;
        case SubState::JudgeAttackTime: {
            const bool playsOn = isAttackBeneficial();
            if (playsOn && (lastTime < config.judgeDelayTime || isUsersChance())) {
                match.pAttackBenefit.setProperty(card == ReferManCard::YellowCard ? 2 : 1);
                break;
            }
            match.pAttackBenefit.setProperty(0);
            mSubState = playsOn ? SubState::JudgeAttackWin : SubState::JudgeDefendWin;
            break;
        }
        case SubState::JudgeAttackWin: case SubState::JudgeDefendWin:
            // Once play goes on nobody would whistle for a ball that has gone out since.
            endAdvantage(std::exchange(mSubState, SubState::None) == SubState::JudgeAttackWin && !match.comGround->out.hasOut);
            break;
        case SubState::None:                           // the fouler's side has too few men left, and has lost
            // A device that has gone admits no defeat: once the computer plays for its user, the match goes on.
            if (match.comManual->userOf(kickTeam().camp).isReplaced) restart();
            break;
    }
    return UpdateFlag::Continue;
}

/// His user wanted him to defend.
static bool isToldToDefend(const Player& player) {
    constexpr CmdType orders[] = {CmdType::Defend_Defend, CmdType::Defend_DefendHelp, CmdType::Defend_DefendGo};
    return std::ranges::any_of(orders, [&](CmdType order) { return player.pInputInfo.isPressing(order); });
}

void MatchState_FoulSliding::book() const {
    const Player *const fouler = mFoulSliding.player_foul, *const struck = mFoulSliding.player_beFoul;
    if (fouler) {
        mOwner->report->SaveBRFoulDetail(*fouler, !fouler->team->isAttackOperateMode && isToldToDefend(*fouler));
        AddDataCount(*fouler, PlayerEventType::FoulCount);
    }
    if (struck) AddDataCount(*struck, PlayerEventType::BeFoulCount);
}

void MatchState_FoulSliding::endAdvantage(bool isPlayed) {
    if (!isPlayed) mOwner->playSound2D(16);
    if (mOwner->SetFoulCard(mFoulSliding.player_foul, card, isPlayed)) return;
    if (isPlayed) mOwner->changeRunning();
    else restart();
}

/// Nobody has the ball yet, and the user sees a man of his who will be there first.
bool MatchState_FoulSliding::isUsersChance() const {
    constexpr int patience = 2;                        // seconds
    const MatchTeam& fouled = otherTeam();
    Player* const first = fouled.suitGetBallPlayer;
    return fouled.controllerType == ControllerType::Manual && !mOwner->ball->controlledPlayer() && first &&
           first->Goal() != XGoalHeadTypeEnum::Top_Collision && lastTime + timeToBall(*first) < patience && isFirstAtBall(*first, 0);
}

bool MatchState_FoulSliding::isAttackBeneficial() const {
    const GameMatch& match = *mOwner;
    const FuncSwitchConfig& switches = FuncSwitchConfig::Singleton();
    if (card == ReferManCard::RedCard || switches.Toggle_CloseAttackBeneficial) return false;
    if (card == ReferManCard::YellowCard && switches.Toggle_AttackBeneficialYellow) return false;
    const MatchTeam &fouled = otherTeam(), &fouling = kickTeam();
    const XVector3 foul = mFoulSliding.pPosition;
    const Football& ball = *match.ball;
    // Before their own goal a free kick is worth more, unless the ball is already on its way out of there.
    const auto isPromising = [&](XVector3 place) { return fouled.IsInRegion(RegionData::Attack_Beneficial, place.xz()); };
    if (match.comGround->out.hasOut || (!isPromising(foul) && !isPromising(ball.getPredictEndPos()))) return false;

    // They have the ball, have scored or are about to.
    const Player* const kicker = ball.pLastKickPlayer();
    const bool wouldBePenalty = fouling.IsInRegion(RegionData::PenaltyArea, foul.xz());
    const bool isTheirs = kicker && kicker->team == &fouled;
    if (match.authorityController && match.authorityController->team == &fouled && !wouldBePenalty) return true;
    if (fouled.score > goal_record || (isUsersChance() && !wouldBePenalty)) return true;
    if (isTheirs && ball.CheckKickType(BallKickType::Shoot) && ball.IsShootInDoor(*fouling.OwnDoor)) return true;
    if (ball.controlledPlayer() || wouldBePenalty || !isTheirs || !fouled.haveGetBallPlayer) return false;

    // Or their pass will arrive.
    const Player *const own = fouled.betterSuitGetBallPlayer, *const other = fouling.betterSuitGetBallPlayer;
    if (own && other) {
        const XVector2 base = ball.GetBasePosition();
        const auto arrives = [&](const Player& player) {
            return getFreeMoveArriveTimePassThrough(player, base, true, true);
        };
        if (arrives(*own) - arrives(*other) >= PassHighConfig::Singleton().biography.judgeTime) return false;
    }
    switch (ball.LastKickType()) {
        using enum BallKickType;
        case Pass: case PassHigh: case PassThrough: case PassThroughHigh: return true;
        case StopBall: case Dribble: return !IsInGround(*kicker);
        default: return false;
    }
}

/// He is about to pass or shoot: the ball won't be near the place any more.
static bool kicksItAway(const Player& owner) {
    const XGoalTypeEnum does = owner.executionCom.mCurrentActionGoalType;
    return isInKickAnimation(owner) &&
           (InCollection(does, ChildGoalType::IsPassOrThrough) || InCollection(does, ChildGoalType::IsShoot));
}

/// While they have the ball near the place they need not wait for everybody.
std::optional<QuickFreeKick> MatchState_FoulSliding::quickFreeKick() const {
    Player* const owner = mOwner->authorityController;
    if (!owner || owner->team != &otherTeam() || kicksItAway(*owner)) return {};
    const XVector3 foul = mFoulSliding.pPosition, end = mOwner->ball->getPredictEndPos();
    Player* const nearest = otherTeam().GetNearest(foul);
    const XNumber distance = XVector3::DistanceXZ(foul, end);
    // Within 3 m nobody minds, and rolling it back takes too long. But the ball has to stay there.
    const bool stays = !isReachingForBall(*owner) && !mOwner->groundData->IsOut(end.xz());
    if (distance <= (stays ? 3 : 1)) return QuickFreeKick{nullptr, owner, end};
    if (distance <= 10 && nearest != owner) return QuickFreeKick{owner, nearest, foul};
    if (distance <= 3) return QuickFreeKick{owner, owner, foul};
    return {};
}

void MatchState_FoulSliding::restart() {
    GameMatch& match = *mOwner;
    const TeamCamp others = otherTeam().camp;
    const XVector3 foul = mFoulSliding.pPosition;
    const std::optional<QuickFreeKick> quick = quickFreeKick();
    ++otherTeam().statiticsData->PassiveFoulCount;
    ++kickTeam().statiticsData->foulCount;
    if (otherTeam().IsInRegion(RegionData::GoalArea, foul.xz())) {
        match.UpdateRelex();
        match.changeState(MatchStateEnum::eGoalKick, others);
        match.narrator->Focus(NarratorEvent::GoalKick);
    } else if (kickTeam().IsInRegion(RegionData::PenaltyArea, foul.xz())) {
        match.UpdateRelex();
        match.changeState(MatchStateEnum::PenaltyKick, others);
        match.narrator->Focus(NarratorEvent::PenaltyJudge);
    } else if (quick && card == ReferManCard::None) {
        match.changeState(MatchStateEnum::FreeKick_Quick, others, *quick);
        match.narrator->Focus(NarratorEvent::FreeKickQuickJudge, foul.xz());
    } else {
        if (!quick) match.UpdateRelex();
        match.changeState(MatchStateEnum::FreeKick_Direct, others, foul);
        match.narrator->Focus(NarratorEvent::FreeKickDirectJudge, foul.xz());
    }
}

void MatchState_FoulSliding::OnLeave() {
    mOwner->pAttackBenefit.setProperty(0);
    mOwner->SetUpdateFlag(Flag::Authority, false);
}
