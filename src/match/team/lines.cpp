#include "match/team/lines.h"

#include <algorithm>

#include "config/settings/constants.h"
#include "config/settings/team_ai.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/pitch/ground_component.h"
#include "match/player/player.h"
#include "match/team/match_team.h"

bool RuntimeAutoDefenceBackLine::playerIsInListBackCur(const Player* player) const {
    return std::ranges::count(list_back_cur, player) > 0;
}

std::optional<FormationSide> RuntimeAutoDefenceBackLine::IsUseAutoBackBasePos(const Player& player) const {
    if (player.team->isAttackingPre) return {};
    const auto slot = std::ranges::find(list_matchData, &player, &MatchData::player);
    return slot != list_matchData.end() && slot->used ? std::optional(slot->side) : std::nullopt;
}

void RuntimeAutoAttackBackLine::Reset(const MatchTeam& team) {
    formation = team.formationID;
    oppFormation = team.oppTeam->formationID;
}

void RuntimeBoostLine::LogicUpdate(MatchTeam& team) {
    const XNumber goal = team.oppTeam->OwnDoor->getCenter().x;
    const auto distance = [&](XNumber x) { return XIntMath::Abs(x - goal); };
    XNumber front = 0, nearest = XNumber::MaxValue;
    const auto add = [&](XNumber x) { if (distance(x) < nearest) nearest = distance(front = x); };
    for (const Player* player : team.playerList) add(player->positionAfter200ms.x);
    add(team.match->ball->GetBasePositionPre().x);

    const XNumber offside = team.GetOffsideCursor();
    const XNumber beyond = AIParameterConfig::Singleton().supplyCross.disForward;
    const XNumber limit = offside + (goal > offside ? beyond : goal < offside ? -beyond : 0);
    if (nearest <= distance(limit)) front = limit;
    const XNumber now = XIntMath::Abs(front - posX) / SyncSetting::interval;
    speed = (5 * speed + (front > posX ? now : -now)) / 6;
    posX = front;
}

void RuntimeDefensiveArea::LogicUpdate(const MatchTeam& team, XNumber ballPosX) {
    const MatchGroundComponent& ground = *team.match->comGround;
    const auto* box = team.oppTeam->GetRegion(GroundDataConfig::RegionData::PenaltyArea);
    const XNumber left = ground.getTeamBottomXPosition(TeamPosition::Left);
    const XNumber back = ConstConfig::Singleton().defensiveAreaParamD;
    const XNumber from = team.isLeft() ? XIntMath::Max(ballPosX - back, left) : left;
    const XNumber to = team.isLeft() ? ground.getTeamBottomXPosition(TeamPosition::Right) : ballPosX + back;
    const Lane upper{from, to, box->ZMax(), ground.getUpLeftZ()}, lower{from, to, ground.getDownRightZ(), box->ZMin()};
    leftRegion = team.isLeft() ? upper : lower;
    middleRegion = {from, to, box->ZMin(), box->ZMax()};
    rightRegion = team.isLeft() ? lower : upper;
}

bool RuntimeDefensiveArea::CheckIn(RuntimeDefensiveAreaType type, XVector2 pos) const {
    switch (type) {
        case RuntimeDefensiveAreaType::Left: return leftRegion.CheckIn(pos);
        case RuntimeDefensiveAreaType::Middle: return middleRegion.CheckIn(pos);
        case RuntimeDefensiveAreaType::Right: return rightRegion.CheckIn(pos);
        default: return false;
    }
}
