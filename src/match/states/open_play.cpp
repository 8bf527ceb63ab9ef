#include "match/states/open_play.h"

#include "config/settings/stamina.h"
#include "core/lists.h"
#include "football/sync_setting.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/kinds/full_match.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/report.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

using Flag = GameMatch::UpdateFlag;

void MatchState_Running::Init() {
    const XNumber whole = GameMatch::standerWholeTime, played = mOwner->wholeTime();
    deltaTick = played > 0 ? SyncSetting::interval * whole / played : SyncSetting::interval * whole;
}

void MatchState_Running::OnEnter() {
    mOwner->SetUpdateFlag(Flag::Authority, true);
    mOwner->SetUpdateFlag(Flag::TeamAttackState, true);
    mNextTime2Sound = lastTime + 10;
    lastRecordThermodymicTime = mOwner->realTimePassed - 1;        // the first entry comes at once
    mOwner->audience->changeCamera({.onlyIfNew = mOwner->IsMatchNewbie()});
    for (Player* player : mOwner->playerList) {
        if (std::exchange(player->isShowSuperCandidate, false))
            player->ShowSpmoveByLogicId(SpmoveLogicId::SuperCandidate);
        for (const int move : std::exchange(player->showGoldDefenceList, {})) player->AddShowSpmoveId(move);
    }
}

MatchBaseState::UpdateFlag MatchState_Running::OnLogicUpdate(XNumber deltaTime) {
    tireFootballers();
    mOwner->TickMatchTime(deltaTick);
    countPossession(deltaTime);
    soundCrowd();
    recordWays();
    recordDribbles();
    return UpdateFlag::Continue;
}

/// Whose upper limit has sunk far enough gets the first buff that is meant for it, in place of the one before.
void MatchState_Running::tireFootballers() {
    const auto& buffs = PhysicalPowerConfig::Singleton().useBuffs;
    for (Player* player : mOwner->playerList) {
        const auto buff =
            std::ranges::find_if(buffs, [&](const auto& row) { return player->upperPhysical <= row.physicalTrigger; });
        if (buff == buffs.end() || player->upperPhysicalBuffId == buff->buffId) continue;
        XBufferManager& manager = player->property->manager_buffer;
        if (player->upperPhysicalBuffId) manager.RemoveBuffer(player->upperPhysicalBuffId);
        manager.AddBuffer(buff->buffId);
        player->upperPhysicalBuffId = buff->buffId;
    }
}

void MatchState_Running::countPossession(XNumber deltaTime) {
    MatchTeam& attackers = *mOwner->GetAttackTeam();
    attackers.statiticsData->controllBallTime += deltaTime;
    if (attackers.controllPlayer)
        attackers.statiticsData->RecordExBattleInfoControlTime(*attackers.controllPlayer, deltaTick);
}

/// Draws also where nobody hears it, so that all kinds of match draw alike.
void MatchState_Running::soundCrowd() {
    if (lastTime < mNextTime2Sound) return;
    mNextTime2Sound = lastTime + XRandom::Range(40_x, 60_x);
    const bool cheers = XRandom::Success(50);
    if (dynamic_cast<MatchLocal_11v11*>(mOwner) && mOwner->GetPlayTeam()->isAttacking)
        mOwner->playSound2D(cheers ? 22 : 23);
}

/// For the report: where the ball and the user's men are, once a second, and how far they run.
void MatchState_Running::recordWays() {
    GameMatch& match = *mOwner;
    using enum MatchTypeEnum;
    constexpr MatchTypeEnum reported[] = {Local_11v11, Online_11v11, AI_11v11, Practice_Local, StoryStage};
    if (!contains(reported, match.matchInfo->pMatchType)) return;
    const MatchTeam& team = *match.GetPlayTeam();
    for (const Player* player : team.playerList) team.statiticsData->RecordPlayerRunDistance(*player);
    if (match.realTimePassed - lastRecordThermodymicTime < 1) return;
    lastRecordThermodymicTime += 1;
    const auto cell = [&](XVector2 place) { return match.groundData->Position2GroundLocation(place); };
    for (const Player* player : team.playerList)
        team.statiticsData->RecordThermodynamicId(*player, cell(player->position2D()));
    Football& ball = *match.ball;
    if (match.halfState == HalfType::FirstHalf) ball.thermodynamicIdListFirst.push_back(cell(ball.position2D()));
    if (match.halfState == HalfType::SecondHalf) ball.thermodynamicIdListSecond.push_back(cell(ball.position2D()));
}

/// From the frame in which somebody gets the ball until another one does.
void MatchState_Running::recordDribbles() {
    GameMatch& match = *mOwner;
    const Player* const holder = match.authorityController;
    if (brCurBallController && brCurBallController != holder) {
        const int frames = match.FrameIndex - brDribbleStartFrame;
        match.report->SaveBRDribbleDetail(*brCurBallController, brDribbleTotalDistance, frames);
        brCurBallController = nullptr;
    }
    if (!holder) return;
    if (!brCurBallController) {
        brCurBallController = holder;
        brDribbleStartFrame = match.FrameIndex;
        brDribbleTotalDistance = 0;
    } else {
        brDribbleTotalDistance += XVector3::DistanceXZ(holder->position(), holder->motionEntity.playerLastPosition);
    }
}

void MatchState_Running::OnLeave() {
    if (!mOwner->IsMatchNewbie()) mOwner->authorityController = nullptr;
    for (Player* player : mOwner->playerList) {
        player->formationCurrent = player->formationOrigionRuning;
        player->pInputInfo.clearAll();
    }
    mOwner->SetUpdateFlag(Flag::Authority, false);
    mOwner->SetUpdateFlag(Flag::TeamAttackState, false);
}
