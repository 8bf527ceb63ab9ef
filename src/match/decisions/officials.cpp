#include "match/decisions/officials.h"

#include "config/tables/celebration.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

// ---- the referee ----

namespace {

/// Out of the way of footballers who stand around him.
XVector2 clearOfOthers(const Player& referee) {
    const XVector2 here = referee.position2D();
    const bool hasArrived = here == referee.motionEntity.pMoveTargetPoint.xz();
    LentList near(referee.match->lists);
    for (Player* player : referee.match->playerList)
        if (XVector2::Distance(player->position2D(), here) < (hasArrived ? 3 : 5)) near.push_back(player);
    if (near.empty()) return here;
    if (near.size() == 1) {
        const XVector2 other = near[0]->position2D();
        return other + (here - other).normalized() * 5;
    }
    // The first gap between them, going round from the first one.
    const int step = 360 / int(near.size()), half = step / 2;
    const XVector2 first = (near[0]->position2D() - here).normalized();
    for (int gap = 0; gap < int(near.size()); ++gap) {
        const XVector2 way = first.rotate(half + gap * step);
        const auto isFree = [&](const Player* other) {
            return XVector2::Angle(way, other->position2D() - here) >= half;
        };
        if (std::ranges::all_of(near, isFree)) return here + way * 5;
    }
    return here;
}

XVector2 placeDuringPlay(Player& referee) {
    const XVector2 here = referee.position2D(), base = referee.ball->GetBasePosition();
    if (referee.match->GameStateType() == MatchStateEnum::eMidfielderKickoff) return here;
    const XVector2 fromBase = here - base, way = base - referee.ball->position2D();
    if (way != XVector2::zero && XVector2::Angle(fromBase, way) < 30) {        // the ball comes at him
        const XNumber turn = Math2D::Angle_Dir2Dir(fromBase, way);
        return base + fromBase.rotate(turn >= 0 ? turn - 60 : turn + 60);
    }
    bool& changes = referee.motionEntity.refereeShouldFarOrNearBall;
    const XNumber distance = XVector2::Distance(here, base);
    changes = distance > (changes ? 22 : 25) || distance < (changes ? 18 : 15);
    return changes ? base + fromBase.normalized() * 20 : clearOfOthers(referee);
}

}  // namespace

XVector3 GetRefereeTargetPos(Player& referee) {
    const GameMatch& match = *referee.match;
    const XVector3 here = referee.position();
    switch (match.pShouldRefereeType) {
        using enum RefereeType;
        case Goal_Left: case Goal_Right: case GoalIdle: case Foul: case FoulMoveEnd: case Over: return here;
        case FoulMove: case FoulShow: {
            const XVector3 foul = match.mFoulSliding.pPosition;
            const FoulShowActionDataConfigItem* const show = referee.showTypeConf;
            return show ? foul + (here - foul).normalized() * show->distanceToPoint : here;
        }
        default: break;
    }
    XVector2 place = placeDuringPlay(referee);
    if (const auto* const area = match.TeamA->GetRegion(GroundDataConfig::RegionData::RefereeArea)) {
        place.x = XIntMath::Clamp(place.x, area->XMin(), area->XMax());
        place.y = XIntMath::Clamp(place.y, area->ZMin(), area->ZMax());
    }
    const XVector2 way = place - here.xz();
    return (way.magnitude() > 5 ? here.xz() + way.normalized() * 5 : place).x0z();
}

// ---- linesmen ----

bool IsLeftLinesman(const Player& linesman) { return linesman.ID == 0; }

XNumber GetLinesManPosZ(const Player& linesman) {
    const XNumber outside = linesman.match->groundData->height / 2 + 1;
    return IsLeftLinesman(linesman) ? outside : -outside;
}

XVector2 GetLinesManPos(const Player& linesman) {
    const GameMatch& match = *linesman.match;
    if (GetRaiseFlagType(linesman) != RaiseFlagType::None) return linesman.position2D();
    const bool isLeft = IsLeftLinesman(linesman);
    const XNumber goalLine = match.groundData->width / 2, inwards = isLeft ? 1 : -1;
    XNumber x = match.GetTeam(isLeft ? TeamPosition::Left : TeamPosition::Right)->oppTeam->GetOffsideCursor();
    for (const Player* player : match.playerList) {
        if (XVector2::Distance(player->position2D(), linesman.position2D()) > 1) continue;
        const bool isBehindGoal = x * inwards <= -goalLine - 2;    // he makes room, towards the goal while there is any
        x += (isBehindGoal ? 2 : -2) * inwards;
        break;
    }
    x = isLeft ? XIntMath::Clamp(x, 1 - goalLine, 0) : XIntMath::Clamp(x, 0, goalLine - 1);
    return {x, GetLinesManPosZ(linesman)};
}

RaiseFlagType GetRaiseFlagType(const Player& linesman) {
    const GameMatch& match = *linesman.match;
    const MatchBaseState* const state = match.CurrentState();
    if (!state) return RaiseFlagType::None;
    const bool isHisHalf = match.GetTeam(state->GetKickCamp())->oppTeam->isLeft() == IsLeftLinesman(linesman);
    using enum RaiseFlagType;
    switch (state->myType) {
        case MatchStateEnum::eThrowIning: return isHisHalf ? OutSideRaiseRightHand : OutSideRaiseLeftHand;
        case MatchStateEnum::eCornerKick: return isHisHalf ? SideCorner : None;
        case MatchStateEnum::Dead:
            if (match.lastMatchState != MatchStateEnum::OffSide) return None;
            [[fallthrough]];
        case MatchStateEnum::eGoalKick: return isHisHalf ? None : SideOffSide;
        default: return None;
    }
}
