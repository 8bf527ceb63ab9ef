// What a team's update works out once a frame, beside its own fields.
#include "core/keep_room.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/player/player.h"
#include "match/rules/defence_areas.h"
#include "match/team/crosses.h"
#include "match/team/defence_choice.h"
#include "match/team/lines.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"

void MatchTeam::InitRuntimeData() {
    defenseMatrixData = makeOwned<RuntimeDefenseMatrixData>(*this);
    defenceCornerKickData = makeOwned<RuntimeDefenceCornerKickData>(*this);
    defenceFreeKickData = makeOwned<RuntimeDefenceFreeKickData>();
    defenseDeployByOffsideData = makeOwned<RuntimeDefenseDeployByOffsideData>(*this);
    throwInSupportData = makeOwned<RuntimeThrowInSupportData>();
    throwInObstructData = makeOwned<RuntimeThrowInObstructData>(*this);
    defenceControllerScoreRank = makeOwned<RuntimeDefenceControllerScoreRank>(*this);
    selectBestDefenceController = makeOwned<RuntimeSelectBestDefenceController>();
    runtimeDefensiveAreaData = makeOwned<RuntimeDefensiveArea>();
    runtimeSupply = makeOwned<RuntimeSupply>();
    runtimeCross = makeOwned<RuntimeCross>(*this);
    runtimeAutoDefenceBackLine = makeOwned<RuntimeAutoDefenceBackLine>();
    runtimeAutoAttackBackLine = makeOwned<RuntimeAutoAttackBackLine>(*this);
    runtimeBoostLine = makeOwned<RuntimeBoostLine>();
    runtimeDefenderBlcoker = makeOwned<RuntimeDefenderBlocker>();
    runtimeNoControllerMatch = makeOwned<RuntimeNoControllerMatch>(*this);

    const size_t men = playerList.size();
    for (auto& record : defenseMatrixData->pdses) keepRoom(men, record.candicates);
    for (auto& record : defenseDeployByOffsideData->pdses) keepRoom(men, record.defenser);
    keepRoom(men, defenseDeployByOffsideData->listPlayer, defenseDeployByOffsideData->lastListPlayer);
    for (auto& place : runtimeSupply->mListSupply) keepRoom(men, place.players);
    keepRoom(men, selectBestDefenceController->bestFrontDefencer, selectBestDefenceController->bestFrontDefencerWB,
             throwInSupportData->supportDataList, readyTargetPlayerList, prepareStopBallData);
    RuntimeAutoDefenceBackLine& line = *runtimeAutoDefenceBackLine;
    keepRoom(men, line.list_matchData, line.list_back_cur, line.list_lost, line.list_mid_back, line.slotsBefore,
             line.lostBefore, line.midBackBefore);
}

void MatchTeam::ResetRuntimeData() {
    defenseMatrixData->Reset();
    defenseDeployByOffsideData->Reset();
    throwInSupportData->Reset();
    throwInObstructData->Reset();
    defenceControllerScoreRank->Reset();
    selectBestDefenceController->Reset();
    runtimeDefensiveAreaData->Reset();
    defenceCornerKickData->Reset();
    defenceFreeKickData->Reset();
    runtimeAutoAttackBackLine->Reset(*this);
}

void MatchTeam::DisposePlayerRuntimeData(const Player& player) {
    defenseMatrixData->DisposePlayer(&player);
    defenseDeployByOffsideData->DisposePlayer(&player);
    throwInObstructData->DisposePlayer(&player);
    defenceControllerScoreRank->DisposePlayer(&player);
    defenceCornerKickData->Reset();
    defenceFreeKickData->Reset();
}

namespace {

/// Only defenders guard a place.
template <class Ask> DefenceAreaResult ifDefending(const MatchTeam& team, const Player& player, Ask ask) {
    if (team.isAttacking) return {};
    const auto [point, line, side] = player.formationCurrent;
    const bool isWide = side == FormationSide::RightPosition || side == FormationSide::LeftPosition;
    const bool isBack = line == FormationLine::BackLine || line == FormationLine::BackMiddleLine;
    const auto laneSide = isWide && !isBack ? std::optional(side) : std::nullopt;
    return ask(GuardedPlace{team.GetDefencePosition(player), team.position, team.GetDefenceCalRealSide(player),
                            laneSide, team.bearPressureLine});
}

}  // namespace

FormationSide MatchTeam::GetDefenceCalRealSide(const Player& player) const {
    return runtimeAutoDefenceBackLine->IsUseAutoBackBasePos(player).value_or(player.formationCurrent.formationSide);
}

DefenceAreaResult MatchTeam::GetPlayerDefenceActiveArea(const Player& player) const {
    return ifDefending(*this, player, [](const GuardedPlace& place) { return place.active(); });
}

DefenceAreaResult MatchTeam::GetPlayerDefenceTriggeringArea(const Player& player) const {
    return ifDefending(*this, player, [&](const GuardedPlace& place) {
        return place.triggering(match->ball->GetBasePosition(), match->GetDefenceTeam()->OwnDoor->getCenter().x);
    });
}

DefenceAreaResult MatchTeam::GetPlayerDefenceDispenseArea(const Player& player) const {
    return ifDefending(*this, player, [&](const GuardedPlace& place) {
        return place.dispense(match->ball->GetBasePosition(), match->GetDefenceTeam()->OwnDoor->getCenter().x);
    });
}
