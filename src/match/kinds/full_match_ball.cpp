// What a full match makes of goals, and of balls that leave the pitch.
#include "config/settings/ball.h"
#include "config/settings/shooting.h"
#include "match/appeals.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/kinds/full_match.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/player/statistics.h"
#include "match/report.h"
#include "match/states/set_pieces.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

using enum BallKickType;
using GroundDataConfig::RegionData;

void MatchLocal_11v11::announce(NarratorEvent event, const char* text) {
    narrator->Focus(event);
    showBattleInfo({.type = text, .team = GetTeam(kickCamp)});
}

// ---- the ball is in the goal ----

void MatchLocal_11v11::onGoal(TeamCamp teamCamp) {
    switch (GameStateType()) {
        using enum MatchStateEnum;
        case Dead: case eThrowIning: case OffSide: return;
        case FreeKick_InDirect: case FreeKick_Direct: case FreeKick_Quick: return;
        case MatchStateEnum::FoulSliding: if (mFoulSliding.pTeamCamp == teamCamp) return; break;
        default: break;
    }
    MatchTeam& team = *GetTeam(teamCamp);
    if (ball->CheckKickType(FreeKick_InDirect)) {
        kickCamp = team.oppositeCamp();
        ball->LastOutPosition = ball->position;
        changeState(MatchStateEnum::eGoalKick, kickCamp);
        return announce(NarratorEvent::GoalKick, "CODETEXT_BALLTE_CONDITION_GOALKICK");
    }
    if (ball->CheckKickType(ThrowIn)) return outOverGoalLine(ball->position2D(), ball->position.x < 0);
    countGoal(team);
    if (halfState == HalfType::PenaltyGoalBattle) countPenaltyGoal(team);
    else if (playMode == PlayMode::Normal) celebrate(team);
}

void MatchLocal_11v11::countGoal(MatchTeam& team) {
    Player* const scorer = team.prepareGoalMan ? team.prepareGoalMan : ball->pLastKickPlayer();
    const bool isOwnGoal = scorer && scorer->team != &team, isShootOut = halfState == HalfType::PenaltyGoalBattle;
    const bool isLongShot =
        scorer && !isOwnGoal && !isShootOut &&
        !scorer->oppTeam->IsInRegion(RegionData::NotShootFar, scorer->motionEntity.kickBallPos.xz());
    const int counts = isLongShot && isSpecialMatchLongRangeShot() ? ShootConfig::Singleton().goal_PenaltyArea : 1;
    if (isLongShot) ++team.statiticsData->longShootGoalCount;
    team.Goal(halfState, counts);
    kickCamp = team.oppositeCamp();
    if (const Player* const keeper = team.oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero))
        report->SaveBRTeamShootPlanDCount(*keeper, true);
    if (isShootOut || playMode != PlayMode::Normal) return;

    report->SaveBRShootDetail(true, false);
    ++team.oppTeam->statiticsData->fumbleCount;
    if (!scorer) return;
    scorer->team->statiticsData->RecordGoal(*scorer, int(matchTimePassed), isOwnGoal, 1, isLongShot);
    const bool isAssisted = team.assistGoalMan && !isOwnGoal &&
                            ball->lastBeKickedTime - team.assistGoalTime <= FootballConfig::Singleton().assistTimeLimit;
    if (isAssisted) {
        team.statiticsData->RecordExBattleInfo(ExBattleInfo::EventType::AssistGoal, *team.assistGoalMan);
        AddDataCount(*team.assistGoalMan, PlayerEventType::AssistCount);
    }
    if (team.goalType == EGoalType::FreeKickGoal) ++team.statiticsData->freeKickGoalCount;
    if (team.goalType == EGoalType::CornerGoal) ++team.statiticsData->cornerKickGoalCount;
    if (team.goalType == EGoalType::PenaltyGoal) ++team.statiticsData->penaltyGoalCount;
    if (!isOwnGoal) takeMoment(MomentType::Goal, *scorer);
}

/// The goal is shown again while the scorers celebrate. Then the others kick off.
void MatchLocal_11v11::celebrate(MatchTeam& team) {
    if (!isFastReach) audience->vibrate();
    pShouldRefereeType = team.isLeft() ? RefereeType::Goal_Left : RefereeType::Goal_Right;
    const bool isPenalty = GameStateType() == MatchStateEnum::PenaltyKick;
    const bool isCorner = ball->CheckKickType(CornerKick) || ball->LastLastKickType == CornerKick ||
                          ball->lastLastLastKickType == CornerKick;
    const ReplayType replay = isPenalty                     ? ReplayType::PenaltyKick
                              : isCorner                    ? ReplayType::CornerKick
                              : ball->CheckKickType(FreeKick) ? ReplayType::FreeKickGoal
                                                            : ReplayType::GoalKick;
    EnterABListPlay(replay, isPenalty ? 7.2_x : 7, realTimePassed, [this] { onGoalReplayEnd(); });
    changeState(MatchStateEnum::Cheers, kickCamp, isPenalty ? 3_x : 1_x);
    narrator->Focus(NarratorEvent::GoalReplayEnter);
}

void MatchLocal_11v11::onGoalReplayEnd() {
    pShouldRefereeType = RefereeType::None;
    if (isSpecialMatchGoldBall() && halfState != HalfType::PenaltyGoalBattle) TerminateAndLeave();
    else changeMidFielderKickoff(kickCamp, 100);
}

// ---- the ball is out ----

void MatchLocal_11v11::onKickOut(XVector2 outPoint) {
    countSave();
    if (GameStateType() == MatchStateEnum::eRunning) reportLostBall();
    onPenaltyFailure();
    switch (GameStateType()) {
        using enum MatchStateEnum;
        case Dead: case eThrowIning: case OffSide: return;
        case FreeKick_InDirect: case FreeKick_Direct: case FreeKick_Quick: return;
        default: break;
    }
    const MatchGroundPositionEnum where = comGround->getMatchGroundPosition(outPoint.x0z());
    const bool isLeft = where == MatchGroundPositionEnum::OutOfLeft;
    const bool isRight = where == MatchGroundPositionEnum::OutOfRight;
    if (isLeft || isRight) narrator->Focus(NarratorEvent::BallOutsideOfBottomLine);
    if (halfState == HalfType::PenaltyGoalBattle || !ball->pLastKickPlayer()) return;
    if (!isLeft && !isRight) return throwIn(outPoint);
    if (GameStateType() == MatchStateEnum::eRunning || GameStateType() == MatchStateEnum::PenaltyKick)
        outOverGoalLine(outPoint, isLeft);
}

void MatchLocal_11v11::reportLostBall() {
    report->SaveBRShootDetail(false, false);
    const Player* const kicker = ball->pLastKickPlayer();
    if (!kicker) return;
    report->SaveBRPassBallDetail(*kicker, 2, 1, ball->curVelocity, true);
    report->SaveBRStopBallMistakeDetail(*kicker, 1);
}

/// A goalkeeper has turned it round the post.
void MatchLocal_11v11::countSave() {
    const auto isSave = [](const Player* kicker, BallKickType kick) {
        return kicker && kicker->IsGk() && (kick == CatchingBallKeepOff || kick == Clearance || kick == Capsule);
    };
    const Player* const last = ball->pLastKickPlayer();
    const Player* const keeper = isSave(last, ball->LastKickType())                          ? last
                                 : isSave(ball->lastLastKickPlayer, ball->LastLastKickType) ? ball->lastLastKickPlayer
                                                                                            : nullptr;
    if (!keeper) return;
    ++keeper->team->statiticsData->divingSaveCount;
    keeper->team->statiticsData->RecordExBattleInfo(ExBattleInfo::EventType::GKCatchSuccess, *keeper);
}

void MatchLocal_11v11::throwIn(XVector2 outPoint) {
    // A throw that never comes onto the pitch is no news.
    if (ball->CheckKickType(ThrowIn) && groundData->IsOut(ball->kickPoint, ball->radius)) return;
    ball->LastOutPosition = outPoint.x0z();
    kickCamp = ball->pLastKickPlayer()->team->oppositeCamp();
    UpdateRelex();
    changeState(MatchStateEnum::eThrowIning, kickCamp);
    narrator->Focus(NarratorEvent::ThrowinBall);
    claimBall(*this, outPoint, 5);
}

/// Behind their own goal it is a corner for the others, else a goal kick. So it is with a throw-in that goes straight
/// into a goal.
void MatchLocal_11v11::outOverGoalLine(XVector2 outPoint, bool isLeftGoalLine) {
    const Player& kicker = *ball->pLastKickPlayer();
    const BallKickType kick = ball->LastKickType();
    ball->LastOutPosition = outPoint.x0z();
    kickCamp = kicker.team->oppositeCamp();
    UpdateRelex();
    if (isLeftGoalLine != kicker.team->isLeft()) {
        changeState(MatchStateEnum::eGoalKick, kickCamp);
        announce(NarratorEvent::GoalKick, "CODETEXT_BALLTE_CONDITION_GOALKICK");
    } else {
        const bool isSave = kick == CatchingBallKeepOff || (kick == Capsule && kicker.IsGk());
        const CornerKickParam how{.NeedReplay = isSave, .RealTime = realTimePassed};
        if (isSave) changeStateNoDead(MatchStateEnum::eCornerKick, kickCamp, how);
        else changeState(MatchStateEnum::eCornerKick, kickCamp, how);
        announce(NarratorEvent::CornerKick, "CODETEXT_BALLTE_CONDITION_CORNER");
    }
    if (kick == ThrowIn) return;
    claimBall(*this, outPoint, 5);
    if (isLeftGoalLine != kicker.team->isLeft() && XIntMath::Abs(outPoint.y) <= kicker.team->OwnDoor->Width())
        takeMoment(MomentType::ShootOff, kicker);
}
