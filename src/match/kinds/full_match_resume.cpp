// A match that was interrupted goes on from its last resume point, and a stage may open in the middle of a match.
#include "config/settings/switches.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/kinds/full_match.h"
#include "match/kinds/set_up.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"

bool MatchLocal_11v11::resume() {
    RebattleInfo& point = matchInfo->rebattleInfo;
    if (matchInfo->stageInfo && point.start_time < 1) point = getRebattleInfo(matchInfo->mySide, *matchInfo->stageInfo);
    if (point.start_time < 1) return false;
    audience->showMinimap(true);
    audience->openChat(true);
    TeamA->initRebattleData(point.teamA);
    TeamB->initRebattleData(point.teamB);
    matchTimePassed = point.start_time * 60;
    realTimePassed = XIntMath::Interpolation(matchTimePassed, 0, standerWholeTime, 0, wholeTime());
    halfState = matchTimePassed >= standerWholeTime / 2 ? HalfType::SecondHalf : HalfType::FirstHalf;
    kickCamp = TeamCamp(point.kickCamp);

    const XVector2 place{point.ballPosX, point.ballPosZ};
    const XVector2 onPitch = groundData->LimitInside(place, ball->radius);
    ball->reset(onPitch.x0z());
    switch (point.state) {
        using enum RebattleState;
        case FreeKick: {
            const XVector3 kick = groundData->LimitInside(place, 20).x0z();
            ball->reset(kick);
            const XNumber towardsB = kickCamp == TeamCamp::B ? -place.x : place.x;         // as if side A took it
            changeState(IsFreeKickDirect(towardsB) ? MatchStateEnum::FreeKick_Direct : MatchStateEnum::FreeKick_InDirect,
                        kickCamp, kick, true);
            break;
        }
        case PenaltyKick: changeState(MatchStateEnum::PenaltyKick, kickCamp, true); break;
        case ThrowInKick: case CornerKick: case DoorKick:
            ball->LastOutPosition = onPitch.x0z();
            changeState(point.state == ThrowInKick  ? MatchStateEnum::eThrowIning
                        : point.state == CornerKick ? MatchStateEnum::eCornerKick
                                                    : MatchStateEnum::eGoalKick, kickCamp, true);
            break;
        default: changeMidFielderKickoff(kickCamp, 100);
    }
    return true;
}

/// Every set piece is a resume point. While play goes on for long without one, a throw-in for the others stands for it.
void MatchLocal_11v11::saveResumePoint() {
    const XNumber interval = FuncSwitchConfig::Singleton().intervalTimeForRebattle;
    if (realTimePassed - rebattleSyncTime <= interval) return;
    if (GameStateType() != MatchStateEnum::eRunning) rebattleSyncTime += interval;
    else saveRebattleData(MatchStateEnum::eThrowIning, GetOpponentTeam()->camp);
}
