/*
 * Answers questions about one team: which of its men fits a test or is nearest to a place, where
 * its lines run, which region holds a point and how well it can keep the ball. The searches for a
 * man go through two templates, one stopping at the first match and one keeping the smallest
 * measure, and both return null when nobody fits. Lines are x or z values on a pitch centred on
 * the origin, with signs that depend on the team's side. The attack direction and the offside line
 * are kept with their match time, so repeated calls at that moment return the same value.
 */
#include "match/team/match_team.h"

#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/rules/lines.h"

// No team gives 0, so callers need no null check of their own.
int64_t matchNumber(const MatchTeam* team) { return team ? int64_t(team->camp) : 0; }

// The colons name the type, because inside the class the bare name means this method.
SwitchMode MatchTeam::SwitchMode() const { return ::SwitchMode(info->SwitchMode); }
bool MatchTeam::IsDefenceHelp() const { return info->DefenceHelpMode == 1; }

XNumber MatchTeam::GetAutoDiffLevel(LevelType type) const {
    // The attack reads level0, while GetAutoDiffId returns dynamicAtt for the same type, so the
    // two methods can give different numbers for it.
    return type == LevelType::Attack ? autoDiff().level0 : GetAutoDiffId(type);
}

int MatchTeam::GetAutoDiffId(LevelType type) const {
    switch (type) {
        case LevelType::Attack: return autoDiff().dynamicAtt;
        case LevelType::DefControl: return autoDiff().dynamicDefControl;
        case LevelType::DefNoControl: return autoDiff().dynamicDefNoControl;
    }
    return 0;
}

// ---- footballers ----

namespace {

const Formation& slotOf(const Player& player, FormationState state) {
    switch (state) {
        case FormationState::FormationOrigion: return player.formationOrigion;
        case FormationState::FormationOrigionRuning: return player.formationOrigionRuning;
        // Any other state is answered with the place he holds now.
        default: return player.formationCurrent;
    }
}

XNumber squareTo(const Player& player, XVector3 position) {
    // Height is left out, and the root is spared because squares sort in the same order as
    // distances.
    return XVector2::DistanceSquare(player.position().xz(), position.xz());
}

}  // namespace

template <class Test> Player* MatchTeam::first(Test test) const {
    // The order of the list decides when several men fit.
    for (Player* player : playerList) if (test(*player)) return player;
    return nullptr;
}

/// The one with the smallest measure. Nothing stands for somebody who does not count.
template <class Measure> Player* MatchTeam::least(Measure measure) const {
    Player* best = nullptr;
    XNumber smallest = XNumber::MaxValue;
    for (Player* player : playerList) {
        const std::optional<XNumber> value = measure(*player);
        // An equal value does not replace the best one, so of two men equally far away the earlier
        // in the list wins.
        if (!value || *value >= smallest) continue;
        best = player;
        smallest = *value;
    }
    return best;
}

Player* MatchTeam::GetPlayer(int playerId) const {
    return first([&](const Player& player) { return player.ID == playerId; });
}

Player* MatchTeam::GetPlayer(FormationPoint running) const {
    return GetFormationPlayer(FormationState::FormationOrigionRuning, running);
}

Player* MatchTeam::GetPlayer(XGoalHeadTypeEnum goal) const {
    return first([&](const Player& player) { return player.Goal() == goal; });
}

Player* MatchTeam::GetPlayer(XVector3 place, XNumber distance) const {
    // This is the first man in the list within the distance, not necessarily the nearest, and one
    // at exactly that distance does not count.
    return first([&](const Player& player) { return XVector3::DistanceXZ(player.position(), place) < distance; });
}

Player* MatchTeam::GetFormationPlayer(FormationState state, FormationPoint point) const {
    return first([&](const Player& player) { return slotOf(player, state).formationPoint == point; });
}

Player* MatchTeam::GetFormationPlayer(FormationState state, FormationLine line, FormationSide side) const {
    return first([&](const Player& player) {
        const Formation& slot = slotOf(player, state);
        // AllLine and AllPosition match anything, so a caller can ask for a line on whichever
        // side, or for a side in whichever line.
        return (line == FormationLine::AllLine || slot.formationLine == line) &&
               (side == FormationSide::AllPosition || slot.formationSide == side);
    });
}

Player* MatchTeam::GetNearest(XVector3 place, const Player* ignorePlayer, FormationPoint ignorePosition) const {
    return least([&](const Player& player) -> std::optional<XNumber> {
        if (&player == ignorePlayer || player.formationCurrent.formationPoint == ignorePosition) return {};
        return squareTo(player, place);
    });
}

Player* MatchTeam::GetNearestAfter200ms(XVector3 place) const {
    return least([&](const Player& player) -> std::optional<XNumber> {
        return XVector2::DistanceSquare(player.positionAfter200ms.xz(), place.xz());
    });
}

Player* MatchTeam::GetNearest(XVector3 place, XNumber& minDistance) const {
    const auto distance = [&](const Player& player) { return XVector3::DistanceXZ(player.position(), place); };
    Player* const nearest = least([&](const Player& player) -> std::optional<XNumber> { return distance(player); });
    // The search returns only the man, so his distance is measured again; with no players it is
    // the largest number.
    minDistance = nearest ? distance(*nearest) : XNumber::MaxValue;
    return nearest;
}

Player* MatchTeam::GetFarest(XVector3 place, const Player* ignorePlayer) const {
    return least([&](const Player& player) -> std::optional<XNumber> {
        if (&player == ignorePlayer) return {};
        // The minus sign turns the search for the smallest into one for the farthest: men 5 m and
        // 20 m away measure -25 and -400, and the second wins.
        return -squareTo(player, place);
    });
}

bool MatchTeam::checkAdvanceDefenceFrame(const Player* toucher) const {
    // A predicted touch at 10.4 seen at 10.0 counts if the level allows 0.5. A predicted time that
    // has already passed counts too, as the difference is negative.
    return toucher && toucher->lastAred3DResPrejudgeTime - match->realTimePassed <= autoDiff().advanceDefenceTime;
}

void MatchTeam::setReadyController(Player* player) {
    // Naming the same man again must not drop a switch that is still pending; only a real change
    // clears both flags.
    if (player == readyController()) return;
    _readyController.setProperty(player);
    isNeedManualSwitch = isNeedTreeSwitch = false;
}

void MatchTeam::ClearFormationCurrent() {
    // Whatever places the men had exchanged are given up for those of the running line-up.
    for (Player* player : playerList) player->formationCurrent = player->formationOrigionRuning;
}

// ---- lines ----

XNumber MatchTeam::GetBottomLine() const {
    // On a pitch 105 long this is -52.5 for the left team and 52.5 for the right one.
    return (isLeft() ? -match->groundData->width : match->groundData->width) / 2;
}

XNumber MatchTeam::getLeftSideLine() const {
    // Left is meant as the team faces its attack: with a height of 68 it is 34 for the left team
    // and -34 for the other.
    return (isLeft() ? match->groundData->height : -match->groundData->height) / 2;
}

XNumber MatchTeam::GetLineByType(AILineType type) {
    switch (type) {
        case AILineType::FrontLine: return GetFrontLine();
        case AILineType::MiddleLine: return GetMiddleLine();
        case AILineType::BackLine: return GetBackLine();
        case AILineType::DefenseNeedGoBackLine: return runtimeNeedGoDefenseBackLine;
        case AILineType::BottomLine: return GetBottomLine();
        // This may renew the stored line, so the method cannot be const.
        case AILineType::OffsideCursor: return GetOffsideCursor();
        case AILineType::BearPressureLine: return bearPressureLine;
    }
    // A type not listed above gives 0, which is also the halfway line, so the result does not
    // reveal it.
    return 0;
}

XVector2 MatchTeam::GetAttackDir(XVector2 basePos) const {
    return attackDirection(basePos, oppTeam->OwnDoor->getCenter());
}

XVector2 MatchTeam::GetAttackDir() {
    if (lastAttackDirTime != match->realTimePassed) {
        lastAttackDirTime = match->realTimePassed;
        lastAttackDir = GetAttackDir(match->ball->GetLastBasePositionWithoutDelayTime());
    }
    return lastAttackDir;
}

XNumber MatchTeam::GetOffsideCursor() {
    // Men who move later at the same match time do not change the answer; whoever needs that must
    // call GetOffsideCursor2.
    if (lastGetOffsideCursorTime != match->realTimePassed) {
        lastGetOffsideCursorTime = match->realTimePassed;
        lastOffsideCursor = GetOffsideCursor2();
    }
    return lastOffsideCursor;
}

XNumber MatchTeam::GetOffsideCursor2() const {
    // The opponents' men make this line, and no keeper is singled out: whoever stands deepest
    // takes the last place.
    LastTwo defenders(oppTeam->position);
    for (const Player* player : oppTeam->playerList) defenders.add(player->position().x);
    return defenders.offsideLine(match->ball->position.x, match->groundData->width / 2);
}

XNumber MatchTeam::GetOffsideCursor_After200ms() const {
    // Here the team's own men are measured, where they will be in 200 ms, and the ball plays no
    // part.
    LastTwo defenders(position);
    for (const Player* player : playerList) defenders.add(player->positionAfter200ms.x);
    return defenders.second;
}

XNumber MatchTeam::GetOffside_speed() const {
    LastTwo defenders(position);
    const Player *last = nullptr, *second = nullptr;
    for (const Player* player : playerList) {
        const LastTwo::Place place = defenders.add(player->position().x);
        // The former last man becomes the second, so the pointers keep step with the numbers. For
        // the left team, men at -30, -50 and -40 end with -50 last and -40 second.
        if (place == LastTwo::Place::last) second = std::exchange(last, player);
        if (place == LastTwo::Place::second) second = player;
    }
    if (!second) return 0;
    const XNumber speed = second->motionEntity.recordVelocity.x;
    // A positive speed means that the line drops back towards the team's own goal, on either side.
    return isLeft() ? -speed : speed;
}

// ---- parts of the pitch ----

const GroundDataConfig::RegionData* MatchTeam::GetRegion(int nameHash) const {
    for (const GroundDataConfig::RegionData& region : regionList) if (region.nameHash == nameHash) return &region;
    return nullptr;
}

const GroundDataConfig::RegionData* MatchTeam::GetRegion(std::string_view regionName) const {
    // Regions are found by hash, so the list must carry hashes made by this same function.
    return GetRegion(CRCHelper::CRC32(regionName));
}

/// The other team sees its own penalty area in the same place, before the other goal.
XNumber MatchTeam::GetPlayerSecruityControllBallValue(const Player& player) const {
    const XVector2 ball = match->ball->position2D(), way = player.position2D() - ball;
    const XNumber distance = way.magnitude();
    XNumber from = 45, to = 315;                       // nobody who is nearer stands within these angles of his way
    for (const Player* other : match->playerList) {
        const XVector2 his = other->position2D() - ball;
        // Men of both teams narrow the gap, but nobody farther from the ball than he is.
        if (other == &player || his.magnitude() > distance) continue;
        XNumber angle = XVector2::Angle180(way, his);
        if (angle < 0) angle += 360;
        if (angle < from) from = angle;
        else to = XIntMath::Max(to, angle);
    }
    const XNumber gap = 360 - (to - from), off = distance - 15;
    // Fifteen metres with nobody near the way gives 100 + 100 = 200. At 30 m the first part falls
    // to 0. A man 10 degrees off the way cuts the gap from 90 to 55 degrees, which is worth about
    // 61. There is no lower bound, so at 45 m even a free man scores -200.
    return 100 - off * off / 2.25_x + gap / 90 * 100;
}

XNumber MatchTeam::GetSecurityControlBallValue() const {
    XNumber sum;
    for (const Player* player : playerList)
        if (player != controllPlayer) sum += GetPlayerSecruityControllBallValue(*player);
    return sum;
}

bool MatchTeam::IsInRegion(int nameHash, XVector2 place) const {
    const auto* const region = GetRegion(nameHash);
    // An unknown region holds no point.
    return region && region->CheckIn(place);
}

bool MatchTeam::IsInPenltyArea(XVector2 place) const {
    constexpr int area = GroundDataConfig::RegionData::PenaltyArea;
    // Either team's area counts; without an opponent only the team's own is looked at.
    return IsInRegion(area, place) || (oppTeam && oppTeam->IsInRegion(area, place));
}
