// A back line keeps together: men fill its slots from left to right, whoever they are by the line-up.
#include "config/settings/defending.h"
#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/ball_questions.h"
#include "match/player/questions.h"
#include "match/team/lines.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "modules/formations.h"
#include "modules/goal_tables.h"

using GroundDataConfig::FormationSnapShoot;
using enum FormationSide;

namespace {

XNumber apart(XNumber a, XNumber b) { return XIntMath::Abs(a - b); }
bool defendsMan(const Player& player) { return InCollection(player.Goal(), HeadGoalType::DefenceControlelr); }

// Null tells the caller that this footballer has no place in the snapshot, and the callers test
// for it. The cast to an unsigned type turns a negative point into a huge one, so the same
// comparison catches it.
XVector2* placeIn(FormationSnapShoot& places, const Player& player) {
    const size_t point = size_t(player.formationCurrent.formationPoint);
    return point < places.positionList.size() ? &places.positionList[point] : nullptr;
}

/// He is so far from his place that the line goes on without him. Ahead of it he may be farther away.
bool isLost(const Player& player, XVector2 target, bool was) {
    const DefenceConfig& config = DefenceConfig::Singleton();
    const MatchTeam& team = *player.team;
    const XVector2 goal = team.OwnDoor->getCenter(), place = soon(player);
    // Both distances are taken from the own goal: how far away play is along the pitch, and how
    // far the man stands to the side.
    const XNumber fpToGoal = apart(GetControllerFP(*player.match).controllerFP.x, goal.x),
                  aside = apart(place.y, goal.y);
    const XNumber angle = XVector2::Angle(player.team->GetAttackDir(place), target - place);
    const XNumber factor = config.autoRunDefenceBackLine_m.GetInterpolation(angle) *
                           config.autoRunDefenceBackLine_n.GetInterpolation(fpToGoal);
    const bool isBusy = &player == team.GetControllPlayer() ||
                        (AIParameterConfig::Singleton().autoDefenceUseAIDefender && defendsMan(player));
    // A man with another job gets smaller limits near the goal, so the line gives him up sooner.
    // They shrink to 0.6 with play 20 from the goal and are whole again from 40.
    const XNumber less = isBusy ? XIntMath::Interpolation(fpToGoal, 20, 40, 0.6_x, 1) : 1;
    const auto limit = [&](const InterpolationConfig& by, XVector2 range) {
        // Who was lost in the last frame has his limits lowered by 2, which stops flicker. With a
        // limit of 8 he is lost at 8 and comes back only when he is less than 6 away.
        return XIntMath::Clamp(by.GetInterpolation(aside) * factor, range.x, range.y) * less - (was ? 2 : 0);
    };
    // He must be too far off in both directions. A man level with the line but far to the side, or
    // the reverse, still belongs to it.
    return apart(place.x, target.x) >= limit(config.autoRunDefenceBackLine_Lx, config.autoRunDefenceBackLine_disX) &&
           apart(place.y, target.y) >= limit(config.autoRunDefenceBackLine_Ly, config.autoRunDefenceBackLine_disY);
}

/// Somebody else has dropped into the middle of the line.
bool isInMidBackArea(const Player& player, bool was) {
    const MatchTeam& team = *player.team;
    const Formation& slot = player.formationCurrent;
    // The wide men of the back middle line in formation 53200 are excluded, however near the
    // middle they come.
    const bool isWideBack = team.formationID == 53200 && slot.formationLine == FormationLine::BackMiddleLine &&
                            (slot.formationSide == RightPosition || slot.formationSide == LeftPosition);
    // Entering takes a place within 2 of the line and within 4 of the middle. Once in, he stays up
    // to 6 and 30, so small moves do not change the number of men in the line from frame to frame.
    return !isWideBack && apart(team.GetDefenseNeedGoBackLine(), soon(player).x) <= (was ? 6 : 2) &&
           XIntMath::Abs(soon(player).y) <= (was ? 30 : 4);
}

/// He does not leave his man for the line: one who has dropped back goes level with it only beside an opponent.
bool IsCanUseAuto(const RuntimeAutoDefenceBackLine& line, const Player& player) {
    const MatchTeam& team = *player.team;
    const XNumber goal = team.OwnDoor->getCenter().x;
    const XNumber limit = GetBasePosition(player).x == team.GetDefenseNeedGoBackLine() ? 6 : 5;
    const auto isNear = [&](const Player* man) {
        return man && apart(soon(*man).x, goal) - apart(team.bearPressureLine, goal) <= limit;
    };
    // Only men in the list of those who dropped back are tested; for defenders the answer is yes
    // at once. With neither kind of target a man who dropped back gets no.
    return !contains(line.list_mid_back, &player) ||
           isNear(team.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&player)) ||
           isNear(team.defenseMatrixData->GetPlayerNeedDefenseTarget(&player));
}

}  // namespace

void RuntimeAutoDefenceBackLine::LogicUpdate(MatchTeam& team, FormationSnapShoot& places) {
    // The results of the last frame move to the other set before anything is cleared. The looser
    // limits below and the order of the slots are read from there, so these swaps must stay first.
    std::swap(list_lost, lostBefore);
    std::swap(list_mid_back, midBackBefore);
    std::swap(list_matchData, slotsBefore);
    for (auto* const list : {&list_lost, &list_mid_back, &list_back_cur}) list->clear();
    list_matchData.clear();
    // During an attack the lists stay empty. After one such frame the remembered lists are empty
    // too, and the next defence begins without favour for anybody.
    if (team.isAttackingPre) return;

    for (Player* const player : team.playerList) {
        if (!IamDF(*player)) {
            if (isInMidBackArea(*player, contains(midBackBefore, player))) list_mid_back.push_back(player);
            continue;
        }
        const XVector2* const target = placeIn(places, *player);
        // A defender without a place in the snapshot cannot be lost; he goes into the line.
        const bool lost = target && isLost(*player, *target, contains(lostBefore, player));
        (lost ? list_lost : list_back_cur).push_back(player);
    }
    list_back_cur.insert(list_back_cur.end(), list_mid_back.begin(), list_mid_back.end());

    // As many slots as there are men; with fewer than three all help.
    const size_t count = list_back_cur.size();
    const auto isWide = [](const Player* player) {
        const FormationSide side = player->formationCurrent.formationSide;
        return side == RightPosition || side == LeftPosition;
    };
    // The number of men picks the shape: five or more get five slots, four get four, and the rest
    // start with three.
    BackType type = count >= 5 ? BackType::Type5 : count == 4 ? BackType::Type4 : BackType::Type3;
    if (count < 3) {
        // This counts the men who are not wide. Exactly one, alone or with a wide partner, keeps
        // three slots with him as the centre; two central men, or none, get four.
        if (int(count) - int(std::ranges::count_if(list_back_cur, isWide)) != 1) type = BackType::Type4;
        list_back_cur.clear();
        // The list is built again from the whole team, lost men and attackers included. Left out
        // are the keeper, the steered man and those who are about to defend against the ball.
        for (Player* const player : team.playerList)
            if (!player->IsGk() && player != team.GetControllPlayer() &&
                !InCollection(player->executionCom.expectGoalType, HeadGoalType::DefenceControlelr))
                list_back_cur.push_back(player);
    }
    makeSlots(team, type);
    // Pairing by order needs about as many men as slots. With a refilled list, or six men for five
    // slots, distance decides who gets one.
    if (count < 3 || count > 5) fillByDistance(type);
    else fillInOrder(team);
    // Written only after the filling, because fillByDistance compares it with the new type to
    // learn whether the shape has changed.
    lastBackType = type;

    const XNumber fp = GetControllerFP(*team.match).controllerFP.x;
    // Far from the own bottom line the slots are filled but move nobody. The assignment is thus
    // already settled when play comes near.
    if (apart(fp, team.GetBottomLine()) > DefenceConfig::Singleton().autoRunDefenceBackLine_dis) return;
    for (MatchData& slot : list_matchData) {
        XVector2* const place = slot.player ? placeIn(places, *slot.player) : nullptr;
        slot.used = place && IsCanUseAuto(*this, *slot.player);
        // Only the position across the pitch comes from the slot. The depth is set for the whole
        // line by LogicNeedGoBackLine.
        if (slot.used) place->y = slot.point.y;
    }
}

/// As a standard formation of so many defenders has them.
void RuntimeAutoDefenceBackLine::makeSlots(const MatchTeam& team, BackType type) {
    // The shape decides both the formation that names the slots and the prepared positions from
    // which their points are read.
    const auto& [id, places] = type == BackType::Type3   ? std::pair(34300, &team.defencePositionData3)
                               : type == BackType::Type4 ? std::pair(43300, &team.defencePositionData4)
                                                         : std::pair(53200, &team.defencePositionData5);
    const auto* const formation = FormationModule::Instance().GetFormationById(id);
    // Without the formation there are no slots, so the loops that follow have nothing to do and
    // the places stay as they were.
    if (!formation) return;
    // The order matters for fillByDistance: the middle slot chooses its man first, the wide ones
    // last.
    for (const FormationSide side :
         {MiddlePosition, RightMiddlePosition, LeftMiddlePositon, RightPosition, LeftPosition})
        for (const auto& cell : formation->list) {
            // A cell holds the point, the line and the side, in this order. Shorter cells are
            // skipped before they are read.
            const bool isBack = cell.size() > 2 && (cell[1] == int(FormationLine::BackLine) ||
                                                    cell[1] == int(FormationLine::BackMiddleLine));
            if (!isBack || cell[2] != int(side) || size_t(cell[0]) >= places->snapRuntime.positionList.size()) continue;
            list_matchData.push_back({.point = places->snapRuntime.positionList[size_t(cell[0])],
                                      .line = FormationLine(cell[1]), .side = side});
            // One slot for each side at most: the first matching cell wins.
            break;
        }
}

/// Each slot takes the nearest man. Who had it keeps it unless the other is clearly nearer.
void RuntimeAutoDefenceBackLine::fillByDistance(BackType type) {
    for (MatchData& slot : list_matchData) {
        for (Player* const player : list_back_cur) {
            const XNumber distance = XVector2::Distance(soon(*player), slot.point);
            if (distance < slot.minDistance) slot.minDistance = distance, slot.player = player;
        }
        // A man who has a slot is struck off, so that the slots after it cannot take him again.
        std::erase(list_back_cur, slot.player);
    }
    // Slots of another shape do not correspond to the present ones, so after a change the nearest
    // men simply stand.
    if (type != lastBackType) return;
    for (MatchData& slot : list_matchData) {
        const auto before = std::ranges::find_if(slotsBefore, [&](const MatchData& old) {
            return old.line == slot.line && old.side == slot.side;
        });
        // The newcomer must be nearer by a fifth of the stored old distance, but by at least 2 and
        // at most 6. For an old distance of 20 that is 4: a man at 17 does not take the slot, one
        // at 16 does.
        if (before == slotsBefore.end() || !before->player || !slot.player || before->player == slot.player ||
            before->minDistance - slot.minDistance >= XIntMath::Clamp(0.2_x * before->minDistance, 2, 6))
            continue;
        slot.player = before->player;
        slot.minDistance = before->minDistance;
    }
}

/// From one touch line to the other. Men change places only when one is clearly past the other.
void RuntimeAutoDefenceBackLine::fillInOrder(const MatchTeam& team) {
    const Football& ball = *team.match->ball;
    sortInPlace(list_matchData, [](const MatchData& slot) { return -slot.point.y; });
    // The men start in the order of their slots in the last frame, and those who had none come
    // last. BattleForRank needs this order, since its margin protects whoever is already in front.
    sortInPlace(list_back_cur, [&](const Player* player) {
        return std::ranges::find(slotsBefore, player, &MatchData::player) - slotsBefore.begin();
    });
    const bool hasJumped =
        XVector2::Distance(ball.GetLastBasePositionWithoutDelayTime(), ball.GetBasePositionWithoutDelayTime()) >= 6;
    // While somebody is missing or has joined, the planned positions do not describe this line, so
    // the men are ranked by where they really are.
    const bool byPlaceNow = !list_lost.empty() || !list_mid_back.empty();
    // After a jump of the ball the margin is 0 and the order is made afresh. Otherwise two men
    // about level across the pitch would keep swapping slots.
    BattleForRank(
        list_back_cur,
        [&](const Player* player) { return byPlaceNow ? player->position2D().y : team.GetDefencePosition(*player).y; },
        hasJumped ? 0 : 2);
    // Both lists now run from high to low y, so equal indexes belong together. Both lengths are
    // checked because a formation may give fewer slots than there are men.
    for (size_t i = 0; i < list_matchData.size() && i < list_back_cur.size(); ++i)
        list_matchData[i].player = list_back_cur[i];
}

void RuntimeAutoDefenceBackLine::LogicNeedGoBackLine(const MatchTeam& team, FormationSnapShoot& places) const {
    // Lost defenders are included here: they may miss a slot across the pitch, but still get the
    // depth of the line.
    for (const Player* const player : team.playerList)
        if (IamDF(*player) || playerIsInListBackCur(player))
            if (XVector2* const place = placeIn(places, *player)) place->x = team.GetDefenseNeedGoBackLine();
}

void RuntimeAutoDefenceBackLine::updateRealBackLine(MatchTeam& team) const {
    team.realBackLine = team.isAttackingPre ? team.GetBackLine() : team.GetDefenseNeedGoBackLine();
    if (team.isAttackingPre || list_back_cur.empty()) return;
    const XNumber line = team.realBackLine;
    const auto x = [](const Player* player) { return player->positionAfter200ms.x; };
    const XNumber low = x(std::ranges::min(list_back_cur, {}, x)), high = x(std::ranges::max(list_back_cur, {}, x));
    // A positive product means that all men are on the same side of the planned line, which then
    // moves to the nearest of them. With the line at -30 and men from -27 to -22 it becomes -27;
    // with men on both sides it stays.
    if ((low - line) * (high - line) > 0) team.realBackLine = low > line ? low : high;
}

// ---- corrections for goals ----

XVector2 RuntimeAutoDefenceBackLine::fixPositionWithKeepMiddle(const Player& player, XVector2 position) const {
    const MatchTeam& team = *player.team;
    const FormationSide side = team.GetDefenceCalRealSide(player);
    if (team.isAttackingPre || (side != RightMiddlePosition && side != MiddlePosition && side != LeftMiddlePositon))
        return position;
    const DefenceConfig& config = DefenceConfig::Singleton();
    const XNumber base = team.GetDefencePosition(player).y, most = config.fixPositionWithKeepMiddle_dis_yMatch;
    // Any number of men other than three or four uses the reach for five.
    const XNumber reach = list_back_cur.size() == 4   ? config.fixPositionWithKeepMiddle_dis_yBaseType4
                          : list_back_cur.size() == 3 ? config.fixPositionWithKeepMiddle_dis_yBaseType3
                                                      : config.fixPositionWithKeepMiddle_dis_yBaseType5;
    // He stays near his defensive place and also near the middle of the pitch. With a place at 5,
    // a reach of 8 and a most of 12 he may be between -3 and 12.
    const XNumber low = XIntMath::Max(base - reach, -most), high = XIntMath::Min(base + reach, most);
    return {position.x, position.y < low ? low : position.y > high ? high : position.y};
}

XVector2 RuntimeAutoDefenceBackLine::fixPositionWithRelativeDistance(Player& player, XVector2 position) const {
    // An empty line counts as alone too, so there is no neighbour to keep away from.
    const bool isAlone = std::ranges::all_of(list_back_cur, [&](const Player* other) { return other == &player; });
    if (player.team->isAttackingPre || !IamDF(player) || isAlone) return position;
    const DefenceConfig& config = DefenceConfig::Singleton();
    int& memory = player.lastNeighbor4FixPositoinWithRelativeDistance;
    // The neighbours are remembered as single bits of one number. ID 1007 is bit 7 as the lower
    // neighbour and bit 23 as the upper one.
    const auto bit = [](const Player& other, int more) { return int(1u << ((other.ID % 100 + more) % 32)); };
    const Player *below = nullptr, *above = nullptr;   // in the line beside him, by their z
    XNumber leastBelow = XNumber::MaxValue, leastAbove = XNumber::MaxValue;
    for (const Player* const other : list_back_cur) {
        const XVector2 way = soon(*other) - soon(player);
        const XNumber limit =
            config.fixPositionWithRelativeDistance_Neighbour_disX + ((memory & bit(*other, 0)) ? 2 : 0);
        if (other == &player || XIntMath::Abs(way.x) > limit) continue;
        const XNumber middle =
            config.fixPositionWithRelativeDistance_Neighbour_disY + ((memory & bit(*other, 16)) ? 1 : 0);
        const bool isBelow = way.y <= middle;
        XNumber& least = isBelow ? leastBelow : leastAbove;
        // Only the nearest man on each side is kept as a neighbour.
        if (XIntMath::Abs(way.y) >= least) continue;
        least = XIntMath::Abs(way.y);
        (isBelow ? below : above) = other;
    }
    // The memory is replaced at each call that gets this far, so the method changes the footballer
    // although it only returns a position.
    memory = (below ? bit(*below, 0) : 0) | (above ? bit(*above, 16) : 0);
    const XNumber room = config.fixPositionWithRelativeDistance_dis_yNeighbour;
    // The lower neighbour is tested first and wins if there is too little room for both. With a
    // room of 5 and him at 0, a wish for 3 becomes 5.
    if (below && position.y < soon(*below).y + room) return {position.x, soon(*below).y + room};
    if (above && position.y > soon(*above).y - room) return {position.x, soon(*above).y - room};
    return position;
}
