// Where the men of a side belong, its lines, and the areas that they guard.
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/team/match_team.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/rules/defence_areas.h"
#include "match/rules/lines.h"
#include "match/rules/restart_places.h"

// ---- in open play by the blended formation, at each restart by a layout of its own ----

XVector2 CMatchTeam::placeOf(FormationPoint location, FormationType type) const {
    if (match.baseMatchState == MatchStateEnum::eHalfTimeBreak) return {0, -40};          // they walk off
    // Both layouts lag behind the ball and are as fresh as the last followBall that got as far as
    // updating them.
    const auto& data = type == FormationType::Attack ? attackPositionData : defencePositionData;
    return placeInState(*this, match.baseMatchState, location, type, data.snapRuntime.positionList);
}

XVector2 CMatchTeam::GetBasePosition(const CPlayer& player) const {
    const FormationPoint point = player.formationCurrent.formationPoint;
    // A man's place jumps from one layout to the other as soon as his side wins or loses the
    // attack.
    return isAttacking ? GetAttackPosition(point) : GetDefencePosition(point);
}

FormationPoint CMatchTeam::GetMirrorFormationPoint(FormationPoint location) const {
    return FormationPoint(formation->MirrorIndex(int(location)));
}

XVector2 CMatchTeam::GetKickoffPosition(int index, FormationType type) const {
    const bool attack = type == FormationType::Attack;
    return kickoffPlace(attack ? formation->kickoffAttackPositionList : formation->kickoffDefensePositionList, index,
                        position);
}

XVector2 CMatchTeam::GetGoalKickFormationPosition(FormationPoint location, FormationType type) const {
    const bool attack = type == FormationType::Attack;
    const auto& places = attack ? formation->goalKickoffAttackPositionList : formation->goalKickoffDefensePositionList;
    return goalKickPlace(*formation, places, location, attack, position, match.ball->LastOutPosition.z);
}

XVector2 CMatchTeam::GetThrowInFormationPosition(FormationPoint location, FormationType type) const {
    const auto& places = type == FormationType::Attack ? throwInAttackPositionData : throwInDefensePositionData;
    return throwInPlace(*formation, places, location, position, match.ballOutPosition.z);
}

FormationPoint CMatchTeam::UpdateThrowInRuntimePositions(XVector2 ballOutPosition) {
    // Both layouts must be set before the search, which reads the attacking one through
    // GetThrowInFormationPosition. The y of this flat vector is the z of the pitch.
    throwInDefensePositionData.UpdateRuntimeSnapData(ballOutPosition.x, ballOutPosition.y);
    throwInAttackPositionData.UpdateRuntimeSnapData(ballOutPosition.x, ballOutPosition.y);
    const auto pointOf = [](const CPlayer& player) { return player.formationCurrent.formationPoint; };
    // The thrower is the man whose place in the layout is nearest to where the ball went out,
    // wherever he is standing now. Six is the answer when there is nobody to choose from.
    const CPlayer* const thrower = least([&](const CPlayer& player) -> std::optional<XNumber> {
        return XVector2::Distance(GetThrowInFormationPosition(pointOf(player), FormationType::Attack), ballOutPosition);
    });
    return thrower ? pointOf(*thrower) : FormationPoint::Six;
}

XVector2 CMatchTeam::GetPenaltyKickPosition(int index, FormationType type) const {
    const bool attack = type == FormationType::Attack;
    const XVector2 place =
        (attack ? runtimePenaltyKickAttackPosition : formation->penaltyKickDefensePositionList)[size_t(index)];
    // The layouts are drawn for a ball at negative x. For the other end both axes are turned:
    // (-40, 5) becomes (40, -5).
    return match.ball->position.x > 0 ? -place : place;
}

// Has to run before the attacking places are read. The kicker's own slot is passed over and keeps
// what it held; a man without a place in the layout gets a default vector.
void CMatchTeam::InitRuntimePeneltyKickAttackPositionList(const CPlayer& kicker) {
    for (const CPlayer* player : playerList) {
        if (player == &kicker) continue;
        const FormationPoint point = player->formationCurrent.formationPoint;
        const std::optional<size_t> place = penaltyPlace(kicker.formationCurrent.formationPoint, point);
        runtimePenaltyKickAttackPosition[size_t(point)] =
            place ? formation->penaltyKickAttackPositionList[*place] : XVector2();
    }
}

// ---- lines ----

XNumber CMatchTeam::GetBottomLine() const {
    // With a width of 100 this is -50 for the left side and 50 for the other.
    return (isLeft() ? -match.groundData->width : match.groundData->width) / 2;
}
XNumber CMatchTeam::GetLeftSideLine() const {
    // The sign is the reverse of that in GetBottomLine, because for somebody looking along
    // positive x the left hand is at positive y. A height of 68 gives 34 for the left side.
    return (isLeft() ? match.groundData->height : -match.groundData->height) / 2;
}

XNumber CMatchTeam::GetLineByType(AILineType type) {
    switch (type) {
        case AILineType::FrontLine: return GetFrontLine();
        case AILineType::MiddleLine: return GetMiddleLine();
        case AILineType::BackLine: return GetBackLine();
        case AILineType::DefenseNeedGoBackLine: return GetDefenseNeedGoBackLine();
        case AILineType::BottomLine: return GetBottomLine();
        case AILineType::OffsideCursor: return GetOffsideCursor();
        // Not worked out here: the value is the one last stored in the field.
        case AILineType::BearPressureLine: return bearPressureLine;
    }
    return 0;
}

XNumber CMatchTeam::GetOffsideCursor() {
    // Worked out once for each moment of match time. Later calls in the same moment get the same
    // line, even if somebody has moved in between.
    if (lastGetOffsideCursorTime != match.realTimePassed) {
        lastGetOffsideCursorTime = match.realTimePassed;
        LastTwo defenders(oppTeam->position);
        // The goalkeeper is not left out, since offside goes by the last two opponents whoever
        // they are.
        for (const CPlayer* player : oppTeam->playerList) defenders.add(player->position.x);
        lastOffsideCursor = defenders.offsideLine(match.ball->position.x, match.groundData->width / 2);
    }
    return lastOffsideCursor;
}

XVector2 CMatchTeam::GetAttackDir(XVector2 from) const { return attackDirection(from, oppTeam->OwnDoor->getCenter()); }

XVector2 CMatchTeam::GetAttackDir() {
    if (!controllPlayer) return lastAttackDir = GetForwardDir();
    // Kept for the moment, not for the man: if another is steered within the same moment, the
    // direction found first still holds.
    if (lastAttackDirTime != match.realTimePassed) {
        lastAttackDirTime = match.realTimePassed;
        lastAttackDir = GetAttackDir(controllPlayer->PredictPoint());
    }
    return lastAttackDir;
}

/// The real line goes with the defenders when all of them are on one side of where the formation wants it.
void CMatchTeam::updateRealBackLine() {
    realBackLine = GetBackLine();
    if (isAttacking) return;
    // The bounds start the wrong way round, so with no defender in the list `low` stays above
    // `high` and the formation's line is kept.
    XNumber low = XNumber::MaxValue, high = XNumber::MinValue;
    for (const CPlayer* player : playerList) {
        if (!player->IamDF()) continue;
        low = XIntMath::Min(low, player->PredictPoint().x);
        high = XIntMath::Max(high, player->PredictPoint().x);
    }
    // With defenders from -25 to -18, a wanted line of -30 becomes -25; with defenders from -35 to
    // -18 it stays at -30.
    if (low <= high) realBackLine = XIntMath::Clamp(realBackLine, low, high);
}

// ---- guarded areas ----

namespace {

/// Only while his side defends. On a flank, in front of the back lines, he has a lane, too.
template <class Area> DefenceAreaResult guarded(const CMatchTeam& team, const CPlayer& player, Area area) {
    if (team.isAttacking) return {};
    const Formation& slot = player.formationCurrent;
    const FormationSide side = slot.formationSide;
    const bool isWide = side == FormationSide::RightPosition || side == FormationSide::LeftPosition;
    const bool isBack =
        slot.formationLine == FormationLine::BackLine || slot.formationLine == FormationLine::BackMiddleLine;
    // The area is built around his place in the defending layout, not around where he stands. A
    // man on the right of a forward line gets a lane on the right; one on the right of the back
    // line gets none.
    return area(GuardedPlace{team.GetDefencePosition(slot.formationPoint), team.position, side,
                             isWide && !isBack ? std::optional(side) : std::nullopt, team.bearPressureLine});
}

XNumber defendedGoal(const CMatchTeam& team) { return team.match.GetDefenceTeam().OwnDoor->getCenter().x; }

}  // namespace

DefenceAreaResult CMatchTeam::GetPlayerDefenceActiveArea(const CPlayer& player) const {
    // This area depends on his place and side alone; the other two also take in the ball and the x
    // of the defended goal.
    return guarded(*this, player, [](const GuardedPlace& place) { return place.active(); });
}
DefenceAreaResult CMatchTeam::GetPlayerDefenceTriggeringArea(const CPlayer& player) const {
    return guarded(*this, player, [&](const GuardedPlace& place) {
        return place.triggering(match.ball->GetBasePosition(), defendedGoal(*this));
    });
}
DefenceAreaResult CMatchTeam::GetPlayerDefenceDispenseArea(const CPlayer& player) const {
    return guarded(*this, player, [&](const GuardedPlace& place) {
        return place.dispense(match.ball->GetBasePosition(), defendedGoal(*this));
    });
}

// ---- parts of the pitch ----

const CMatchTeam::RegionData* CMatchTeam::GetRegion(int nameHash) const {
    // The result points into the list itself, so it must not be kept across a change of that list.
    // An unknown name gives null.
    const auto found = std::ranges::find(regionList, nameHash, &RegionData::nameHash);
    return found == regionList.end() ? nullptr : &*found;
}

const CMatchTeam::RegionData* CMatchTeam::GetZone(int zone) const {
    static constexpr int names[] = {
        CRCHelper::CRC32("Coach_All"), CRCHelper::CRC32("Coach_1"), CRCHelper::CRC32("Coach_2"),
        CRCHelper::CRC32("Coach_3"), CRCHelper::CRC32("Coach_4"), CRCHelper::CRC32("Coach_5"),
        CRCHelper::CRC32("Coach_6"), CRCHelper::CRC32("Coach_7"), CRCHelper::CRC32("Coach_8"),
        CRCHelper::CRC32("Coach_9"), CRCHelper::CRC32("Coach_10"), CRCHelper::CRC32("Coach_11")};
    // Zone 0 is the whole, Coach_All, and 1 to 11 are the numbered parts. A negative zone turns
    // into a huge size_t and so gives null, just like 12.
    return size_t(zone) < std::size(names) ? GetRegion(names[zone]) : nullptr;
}
