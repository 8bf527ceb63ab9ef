/*
 * Turns a run of backward and sideways passes in a team's own half into warnings, set pieces or a
 * lost match. Each pass first changes one number, the heat, which is then held against a limit.
 * Over the limit the count of offences goes up, the heat starts anew and a table picks what
 * follows. The same count also selects the start value and the limit, so both can change from one
 * offence to the next.
 */
#include "match/team/passive_play.h"

#include "config/settings/match.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

namespace {

const PassivePassConfig& settings() { return MatchCommonConfig::Singleton().passivePassConfig; }

// How much worse a pass to the back or across the pitch is. Of each table the first row that fits counts.

XNumber nearGoalFactor(XNumber toOwnGoal) {
    // The first hit wins, so the nearest band applies only if the rows run from small to large.
    // With limits 10 and 20, a ball received at 15 takes the second row; at 20 it takes none, and
    // the factor 1 leaves the heat alone.
    for (const auto& row : settings().passiveGameSeriousCoefficientScale)
        if (toOwnGoal < row.seriousPassiveGameGetBallPoint2Door) return row.seriousPassiveGame;
    return 1;
}
XNumber lateFactor(XNumber shareOfMatch) {
    // Here a value equal to the row's limit still belongs to that row.
    for (const auto& row : settings().coefficientAndMatchTime)
        if (shareOfMatch <= row.matchTime) return row.passiveCoefficientByMatchTime;
    return 1;
}
XNumber stayFactor(XNumber secondsInOwnHalf) {
    for (const auto& row : settings().coefficientAndStayTime)
        if (secondsInOwnHalf <= row.stayTime) return row.passiveCoefficientByStayTime;
    return 1;
}

}  // namespace

// Set in the body because the look-up reads `teamNegetivePassTimes`, which has its 0 by then.
PassiveGameChecker::PassiveGameChecker(MatchTeam& team) : team(team) { hotValue = HotStartValueCheck(); }

XNumber PassiveGameChecker::HotStartValueCheck() const {
    // Only an exact match of the count selects a row; any other count gets the general value.
    for (const auto& row : settings().timeAndHotValueStarts)
        if (row.times == teamNegetivePassTimes) return row.hotValueStart;
    return settings().hotValueStart;
}

XNumber PassiveGameChecker::HotValueMaxCheck() const {
    for (const auto& row : settings().timeAndHotValueStarts)
        if (row.times == teamNegetivePassTimes) return row.hotValueMax;
    return settings().hotValueMax;
}

void PassiveGameChecker::PassKickCheck(const Player& passer, const Player* receiver, XVector2 getBallPoint) {
    HotValueCalc(passer, receiver, getBallPoint);
    // Heat equal to the limit is still allowed. The limit is that of the count before this
    // offence, as `boilOver` raises it afterwards.
    if (hotValue > HotValueMaxCheck()) boilOver();
}

void PassiveGameChecker::HotValueCalc(const Player& passer, const Player* receiver, XVector2 getBallPoint) {
    const GameMatch& match = *team.match;
    const PassivePassConfig& conf = settings();
    const XNumber goal = team.OwnDoor->getCenter().x;
    const auto toGoal = [&](XNumber x) { return XIntMath::Abs(x - goal); };
    const bool isInOwnHalf = toGoal(match.ball->position.x) < match.groundData->width / 2;
    // Cooling stops at the start value: with a start of 10 and a divisor of 2, a heat of 30
    // becomes 15, then 10. A ball to nobody or to an opponent cools as well, even in the own half.
    if (!isInOwnHalf || !receiver || receiver->team != &team) {
        hotValue = XIntMath::Max(HotStartValueCheck(), hotValue / conf.hotValueDown);
        return;
    }
    // Distances from the own goal make this work at either end: from 30 to 18 is 12 backwards.
    const bool isBack = toGoal(passer.position2D().x) - toGoal(getBallPoint.x) > conf.passBackDistance;
    const bool isCross = XIntMath::Abs(getBallPoint.y - passer.position2D().y) > conf.passDistance;
    if (!isBack && !isCross) {
        hotValue = hotValue * conf.hotValueUp;
        return;
    }
    // A pass that goes both back and across counts as back.
    hotValue = hotValue * (isBack ? conf.hotValueUpBackPass : conf.hotValueUpCrossPass);
    hotValue = hotValue * nearGoalFactor(toGoal(getBallPoint.x));
    hotValue = hotValue * lateFactor(match.matchTimePassed / GameMatch::standerWholeTime);
    hotValue = hotValue * stayFactor(match.ball->GetStayTimeByTeamPosition(team.position));
}

void PassiveGameChecker::boilOver() {
    enum Deal { lostMatch = 1, penalty = 2, goalKick = 3 };   // all others are warnings
    // Raised first, since the new start value and the deal are both looked up by it.
    ++teamNegetivePassTimes;
    hotValue = HotStartValueCheck();
    const auto& deals = settings().timeAndDeal;
    const auto deal = std::ranges::find(deals, teamNegetivePassTimes, &PassivePassConfig::passiveTimeAndDeal::times);
    // With no row for this count nothing is recorded or punished, though the heat has already been
    // reset.
    if (deal == deals.end()) return;

    GameMatch& match = *team.match;
    const bool isUsers = &team == match.GetPlayTeam();
    ++team.statiticsData->negativePassTime;
    if (isUsers) team.statiticsData->passivePlays.push_back({match.halfState, match.FrameIndex, deal->dealType});
    // The records above are made even in a match that does not punish.
    if (match.matchInfo->match_negative != 1 && !settings().allMatchTypeNeed) return;
    // Only the user's side loses the match this way, and without the warning; for the other side
    // this deal ends in the warning below.
    if (isUsers && deal->dealType == lostMatch) return match.room->admitDefeatForPassivePlay(deal->key);
    if (deal->dealType == goalKick) match.changeState(MatchStateEnum::eGoalKick, team.oppositeCamp(), true);
    if (deal->dealType == penalty) match.changeState(MatchStateEnum::PenaltyKick, team.oppositeCamp(), true);
    match.audience->warnOfPassivePlay(deal->key, team, deal->timeTips);
}
