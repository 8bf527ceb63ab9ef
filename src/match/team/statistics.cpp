/*
 * Gathers what one team does in a match and turns it into look-ups, a report and log texts. Small
 * lists, keyed by footballer, goal type or event type, grow as new keys turn up, and a missing key
 * reads as zero. The detailed records need `hostIsPlayTeam`: for the other side their calls return
 * at once or find no entry for the footballer. Events are stored flat, in order, during the match.
 * Times with the ball are summed apart and must be moved among the events before `exBattleInfo`
 * groups them by type.
 */
#include "match/team/statistics.h"

#include "core/format.h"
#include "core/keep_room.h"
#include "match/game_match.h"
#include "match/team/match_team.h"

namespace {

/// The entry of a list for which a member has a value, made when it is not there.
template <class Entry, class Key> Entry& entryOf(std::vector<Entry>& list, Key Entry::* member, Key key) {
    for (Entry& entry : list) if (entry.*member == key) return entry;
    // Adding may move the whole list, so a reference from an earlier call on the same list must
    // not be used after this one.
    Entry& made = list.emplace_back();
    made.*member = key;
    return made;
}
template <class Entry, class Key, class Value>
Value valueOf(const std::vector<Entry>& list, Key Entry::* member, Key key, Value Entry::* value) {
    for (const Entry& entry : list) if (entry.*member == key) return entry.*value;
    // A missing key gives a value-initialised result, 0 for the counts, and the list stays as it
    // is.
    return {};
}

}  // namespace

MatchStatiticsData::MatchStatiticsData(bool isPlayTeam, const TeamInfo& info) : hostIsPlayTeam(isPlayTeam) {
    keepRoom(32, GoalPassCount, GoalReceiveCount, goalList, yellowCardList, redCardList);
    // The other side gets no entries in `thermodynamicDataList`, so `wayOf` finds nothing there
    // and its ways and distances are not recorded.
    if (!isPlayTeam) return;
    keepRoom(256, exBattleEvents, passivePlays, shootDefendData);
    keepRoom(32, tmpPlayerControlTimeList);
    constexpr size_t usualHalf = 300;                  // seconds: longer ones take memory while they are played
    for (const auto& player : info.playerList) {
        if (!player) continue;
        // This reference holds only until the next entry is added, so all of the footballer's
        // set-up is done within his own turn of the loop.
        ThermodynamicData& data = thermodynamicDataList.emplace_back();
        data.playerId = player->config.ID;
        keepRoom(usualHalf, data.thermodynamicIdListFirst, data.thermodynamicIdListSecond);
    }
}

void MatchStatiticsData::RecordYellowCard(int playerId) {
    // The entry type is shared with the goals, so `goalCount` holds the number of cards here.
    ++entryOf(yellowCardList, &GoalPlayerIdAndCount::playerId, playerId).goalCount;
}
void MatchStatiticsData::RecordRedCard(int playerId) {
    ++entryOf(redCardList, &GoalPlayerIdAndCount::playerId, playerId).goalCount;
}
void MatchStatiticsData::addGoalPassCount(XGoalTypeEnum goal) {
    ++entryOf(GoalPassCount, &PassCount::goal, goal).count;
}
void MatchStatiticsData::addGoalReceiveCount(XGoalTypeEnum goal) {
    ++entryOf(GoalReceiveCount, &PassCount::goal, goal).count;
}
int MatchStatiticsData::getGoalPassCount(XGoalTypeEnum goal) const {
    return valueOf(GoalPassCount, &PassCount::goal, goal, &PassCount::count);
}
int MatchStatiticsData::getGoalReceiveCount(XGoalTypeEnum goal) const {
    return valueOf(GoalReceiveCount, &PassCount::goal, goal, &PassCount::count);
}
int MatchStatiticsData::GetGoalCountByPlayerId(int card) const {
    return valueOf(goalList, &GoalPlayerIdAndCount::playerId, card, &GoalPlayerIdAndCount::goalCount);
}

void MatchStatiticsData::RecordGoal(const Player& scorer, int goalTime, bool isOwnGoal, int score, bool isLongShoot) {
    // An own goal touches this one counter only: the scorer's tally, the firsts and the events
    // stay as they were.
    if (isOwnGoal) {
        ++ownGoalCount;
        return;
    }
    const int card = scorer.info->config.ID;
    if (GetPlayerFormationPositionSimple(scorer.location4UI) == PlayerFormationPositionSimple::FrontCourt)
        ++strikerShootGoal;
    // `goalCount` adds up what goals are worth, `realGoalCount` how many there were: one goal
    // worth 2 adds 2 and 1.
    goalCount += score;
    ++realGoalCount;
    // This and `isFirst` have to be read before `entryOf` below, which adds the scorer to the list
    // and so ends both conditions.
    if (goalList.empty()) fastGoal = {card, goalTime};
    const bool isFirst = GetGoalCountByPlayerId(card) == 0;
    const int his = entryOf(goalList, &GoalPlayerIdAndCount::playerId, card).goalCount += score;
    // The tally is compared, not the number of goals. With goals worth 1, the second brings it to
    // 2 and counts here, the third to 3 and counts below. A first goal worth 2 also reaches 2, but
    // `isFirst` keeps it out. The counter goes up only when the tests before it hold, and the time
    // is noted only if it was still 0, so later cases leave the first one alone.
    if (!isFirst && his == 2 && scoredTwiceCount++ == 0) fastScoredTwice = {card, goalTime};
    if (!isFirst && his == 3 && hatTrickCount++ == 0) fastHatTrick = {card, goalTime};

    using enum ExBattleInfo::EventType;
    // Comes after `++realGoalCount`, so that the event carries this goal's own number: the first
    // goal has order 1.
    RecordExBattleInfo(Goal, scorer);
    if (isLongShoot) RecordExBattleInfo(LongShootGoal, scorer);
    // These events are added to the plain goal, not put in its place: a long shot with the head
    // leaves three.
    switch (scorer.team->goalType) {
        case EGoalType::HeadGoal: return RecordExBattleInfo(HeadGoal, scorer);
        case EGoalType::FreeKickGoal: return RecordExBattleInfo(FreekickGoal, scorer);
        case EGoalType::PenaltyGoal: return RecordExBattleInfo(PenaltyGoal, scorer);
        default: return;
    }
}

// ---- the report to the server ----

void MatchStatiticsData::RecordExBattleInfo(ExBattleInfo::EventType type, const Player& player) {
    if (!hostIsPlayTeam) return;
    exBattleEvents.push_back({type, player.location4UI,
                              {.FootballerID = player.info->config.ID, .GaolOrder = realGoalCount,
                               .TriggerTime = player.match->matchTimePassed.floor()}});
}

void MatchStatiticsData::RecordExBattleInfoControlTime(const Player& player, XNumber deltaTime) {
    if (!hostIsPlayTeam) return;
    const int card = player.info->config.ID;
    // The position is part of the key, so a footballer who changes position gets a second sum, and
    // the time in each place stays separate.
    for (ControlBallTimeData& data : tmpPlayerControlTimeList)
        if (data.templateId == card && data.location4UI == player.location4UI) {
            data.time += deltaTime;
            return;
        }
    tmpPlayerControlTimeList.push_back({card, player.location4UI, deltaTime});
}

void MatchStatiticsData::RecordExBattleInfoControlTime() {
    if (!hostIsPlayTeam) return;
    constexpr auto type = ExBattleInfo::EventType::ControlballTime;
    // Earlier control events are dropped first, so a second call replaces them with the current
    // sums and does not report the time twice.
    std::erase_if(exBattleEvents, [](const ExBattleEvent& event) { return event.type == type; });
    // Adding half of 1024 before the shift rounds to the nearest whole number: a raw value of 1535
    // gives 1, and 1536 gives 2.
    for (const ControlBallTimeData& data : tmpPlayerControlTimeList)
        exBattleEvents.push_back({type, data.location4UI,
                                  {.FootballerID = data.templateId, .ControlTime = (data.time.raw + 512) >> 10}});
}

ExBattleInfo MatchStatiticsData::exBattleInfo() const {
    ExBattleInfo report;
    for (const auto& [type, position, info] : exBattleEvents) {
        // Groups appear in the order in which their type first occurred, and events within a group
        // keep their own order. The reference is used up before the next `entryOf` can move the
        // groups.
        auto& infos = entryOf(report.EventInfos, &ExBattleInfo::EventInfo::Type, type).Infos;
        infos.push_back(info);
        // The name is written into the copy in the report; the stored event keeps the position
        // itself.
        infos.back().FootballerPosition = nameOf(position);
    }
    return report;
}

MatchStatiticsData::ThermodynamicData* MatchStatiticsData::wayOf(const Player& player) {
    for (ThermodynamicData& data : thermodynamicDataList)
        if (data.playerId == player.info->config.ID) return &data;
    return nullptr;
}

void MatchStatiticsData::RecordThermodynamicId(const Player& player, int cell) {
    ThermodynamicData* const way = wayOf(player);
    if (!way) return;
    // In any other state of the match the cell is dropped.
    if (player.match->halfState == HalfType::FirstHalf) way->thermodynamicIdListFirst.push_back(cell);
    if (player.match->halfState == HalfType::SecondHalf) way->thermodynamicIdListSecond.push_back(cell);
}

/// Only a run counts, from its second frame on.
void MatchStatiticsData::RecordPlayerRunDistance(const Player& player) {
    ThermodynamicData* const way = wayOf(player);
    // Leaving here without touching `lastFrameIndex` is what breaks a run off: the gap in frames
    // shows it next time.
    if (!way || player.motionEntity.CurSpeedValue <= 2) return;
    const GameMatch& match = *player.match;
    // A larger gap means that he was slow in between, so the way from the old position must not
    // count. If he runs in frames 10 and 11 and again from 21, frame 21 only notes where he is,
    // and frame 22 adds the first distance.
    if (match.FrameIndex - way->lastFrameIndex <= 1) {
        const XNumber distance = XVector2::Distance(way->lastPosition, player.position2D());
        if (match.halfState == HalfType::FirstHalf) way->runDistanceFirst += distance;
        if (match.halfState == HalfType::SecondHalf) way->runDistanceSecond += distance;
    }
    way->lastPosition = player.position2D();
    way->lastFrameIndex = match.FrameIndex;
}

/// What the user asked for, by what his footballer makes of it; null for what is not counted.
int* MatchStatiticsData::commandCounter(const Player& player, MatchDetailsCommandData& half) {
    using enum XGoalHeadTypeEnum;
    const XGoalHeadTypeEnum asked = player.Goal();
    // Tested before the check for the controlled man, so it counts for any footballer of the team.
    // The comparison with the last goal that ran counts a spell of side defence once, when it
    // begins, and not again while it goes on.
    if (asked == Top_SideDefence && player.executionCom.pLastRunningHeadGoalType != Top_SideDefence)
        return &half.side_defence_Count;
    if (player.team->controllPlayer != &player) return nullptr;
    switch (player.executionCom.mCurrentActionGoalType) {
        using Goal = XGoalTypeEnum;
        case Goal::ShootKick: case Goal::ShootHead: return &half.shoot_count;
        case Goal::ShootHighKick: case Goal::ShootHighHead: return &half.shoot_flip_count;
        case Goal::ShootPush: case Goal::ShootLowKick: return &half.shoot_push_count;
        case Goal::SlideTackle: case Goal::SlideTackle_Fake: return &half.slide_tackle_count;
        case Goal::PassKick: return &half.pass_count;
        case Goal::PassHighKick: return &half.pass_high_count;
        case Goal::PassThrough: return &half.pass_through_count;
        case Goal::PassThroughHigh: return &half.pass_through_high_count;
        // A header alone does not tell which command led to it, so the goal asked for decides
        // between the counters. If that fits neither, nothing is counted.
        case Goal::PassHead:
            return asked == Top_PassThrough ? &half.pass_through_count : asked == Top_Pass ? &half.pass_count : nullptr;
        case Goal::PassHighHead:
            return asked == Top_PassThroughHigh ? &half.pass_through_high_count
                 : asked == Top_PassHigh ? &half.pass_high_count : nullptr;
        // The fake can stand in for a pass or a shot, so it goes to the counter of what was asked.
        case Goal::FakeHeadKick:
            return asked == Top_Pass ? &half.pass_count
                 : asked == Top_PassHigh ? &half.pass_high_count
                 : asked == Top_Shoot ? &half.shoot_count
                 : asked == Top_ShootPush ? &half.shoot_push_count
                 : asked == Top_PassThrough ? &half.pass_through_count
                 : asked == Top_ShootFlip ? &half.shoot_flip_count : nullptr;
        default: return nullptr;
    }
}

void MatchStatiticsData::RecordCommandData(const Player& player) {
    const HalfType half = player.match->halfState;
    if (!hostIsPlayTeam || half == HalfType::Over) return;
    // Once the match is over nothing gets here, so every state but the first half goes to the
    // second half's data.
    auto& data = half == HalfType::FirstHalf ? commandData_firstHalf : commandData_secondHalf;
    if (int* counter = commandCounter(player, data)) ++*counter;
}

void MatchStatiticsData::RecordCommandDataManualSwitch(HalfType half) {
    if (hostIsPlayTeam)
        ++(half == HalfType::FirstHalf ? commandData_firstHalf : commandData_secondHalf).manual_switch_count;
}

// ---- for developers ----

std::string MatchStatiticsData::ToString() const {
    std::string text = "controllBallTime: " + controllBallTime.ToString();
    // Both helpers append to `text` by reference, so the order of the calls below is the order of
    // the lines.
    const auto add = [&](const char* name, int value) { text += formatText("\n {0}: {1}", name, value); };
    const auto addTime = [&](const char* name, const GoalPlayerIdAndTime& first) {
        text += formatText("\n {0}: playerId: {1} goalTime: {2}", name, first.playerId, first.goalTime);
    };
    const auto addList = [&](const std::vector<GoalPlayerIdAndCount>& list, const char* what) {
        for (const auto& entry : list)
            text += formatText("\t\tplayerId: {0} {1}: {2}\n", entry.playerId, what, entry.goalCount);
    };
// The member's name serves as label and as value, so a renamed counter changes the text too. A new
// counter shows up only once it is added to the list below.
#define COUNTER(c, name) add(#name, name);
    EACH(COUNTER, , goalCount, fumbleCount, ownGoalCount, shootKickCount, shootHitCount, passCount, passRecvCount,
        negativePassTime, flagrantFoulTime, freeKickCount, freeKickGoalCount, cornerKickGoalCount, penaltyCount,
        penaltyGoalCount, bePenaltyCount, bePenaltySavedCount, offsideCount, foulCount, stealCount, slidingTackleCount,
        scoredTwiceCount, hatTrickCount)
#undef COUNTER
    addTime("fastGoal", fastGoal);
    addTime("fastScoredTwice", fastScoredTwice);
    addTime("fastHatTrick", fastHatTrick);
    text += "\n goalList: ";
    addList(goalList, "goalCount");
    text += formatText(" spMoveCount: {0}\n passThroughCount: {1}\n", spMoveCount, passThroughCount);
    addList(yellowCardList, "yellowCard");
    addList(redCardList, "redCard");
    return text;
}

std::string MatchStatiticsData::getGoalPassCountLog(TeamCamp camp) const {
    std::string text = formatText("队伍{0} 传球次数统计结果\n", nameOf(camp));
    // Goes by the passes played: a type that was only received gets no line, and one never
    // received shows 0.
    for (const PassCount& pass : GoalPassCount)
        text += formatText("Type:{0}, PassCount:{1}, RecvCount:{2}\n", nameOf(pass.goal), pass.count,
                           getGoalReceiveCount(pass.goal));
    return text;
}
