/*
 * Keeps places in a ring around the ball and, for each, a list of the men who have taken it.
 * LogicUpdate moves the ring with the ball and strikes off who no longer belongs there. BindPlayer
 * and the search by player rest on one rule: a man stands in one list at most.
 */
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "core/lists.h"
#include "match/pitch/ground_data.h"

bool CRuntimeSupply::SupplyPoint::IsBind(const CPlayer* player) const { return contains(players, player); }
void CRuntimeSupply::SupplyPoint::ClearBind(const CPlayer* player) { std::erase(players, player); }

CRuntimeSupply::CRuntimeSupply(CMatchTeam& team) : mTeam(team) {
    for (SupplyPoint& point : mListSupply) point.players.reserve(team.playerList.size());
}

/// All around the ball, but not straight ahead. Who does something else leaves his place.
void CRuntimeSupply::LogicUpdate() {
    const XVector2 ball = mTeam.match.ball->GetBasePosition(), ahead = mTeam.GetAttackDir();
    for (int i = 0; i < int(PointName::Max); ++i) {
        SupplyPoint& point = mListSupply[size_t(i)];
        // Index 0 is turned by 45 from the attack, index 3 by 180, right behind the ball; index 7
        // would reach 360, straight ahead.
        point.pos = ball + ahead.rotate(45 * (i + 1)) * 7;
        std::erase_if(point.players, [&](const CPlayer* player) {
            return !mTeam.isAttacking || player->ExpectHeadGoalType != CXGoalHeadTypeEnum::Top_SupplySafe;
        });
    }
}

CRuntimeSupply::SupplyPoint* CRuntimeSupply::GetSupplyPointByPlayer(const CPlayer* player) {
    for (SupplyPoint& point : mListSupply) if (point.IsBind(player)) return &point;
    return nullptr;
}

void CRuntimeSupply::BindPlayer(PointName name, CPlayer& player) {
    // He leaves his old place first, so binding him to the same place again does not list him
    // twice.
    if (SupplyPoint* const before = GetSupplyPointByPlayer(&player)) before->ClearBind(&player);
    GetSupplyPointByName(name).players.push_back(&player);
}

Math2DStruct::LineSegment CRuntimeSupply::GetLineByLineType(SpplyCloseLineType type) const {
    const XNumber lines[] = {mTeam.GetFrontLine(), mTeam.GetMiddleLine(), mTeam.GetMiddleBackLine(),
                             mTeam.GetBackLine()};
    // A type beyond the four lines, or a negative one, which size_t makes huge, gives x = 0.
    const XNumber x = size_t(type) < std::size(lines) ? lines[size_t(type)] : 0,
                  touchLine = mTeam.match.groundData->height / 2;
    return {{x, touchLine}, {x, -touchLine}};
}

XVector2 CRuntimeSupply::getPlayerBasePosition(FormationPoint point) const {
    const CPlayer* const player = mTeam.GetFormationPlayer(point);
    return player ? player->GetBasePosition() : XVector2();
}
