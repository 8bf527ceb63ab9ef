/*
 * Joins the coach mode to the match modules and turns an ordinary set-up into one for a coach
 * match. Joining has to come before the modules start, an order startCoachModules keeps.
 * coachSetUp needs both done, as it takes the match length from the settings and the script rows
 * from CoachModule.
 */
#include "coach/set_up.h"

#include "coach/ai/view.h"
#include "coach/clips.h"
#include "coach/settings.h"
#include "coach/tables.h"
#include "football/scene_hour.h"
#include "match/headless/played_match.h"

void joinCoachMode() {
    // The initialiser of a local static runs once, so repeated calls do nothing. The comma
    // operators fix the order: settings, modules, leaves.
    [[maybe_unused]] static const bool joined = (addCoachSettings(), joinCoachModules(), registerCoachLeaves(), true);
}

void startCoachModules() {
    joinCoachMode();
    startMatchModules();
}

CMatchInfo coachSetUp(const MatchInfo& setUp) {
    CMatchInfo coach;
    coach.pSceneId = setUp.pSceneId;
    coach.pBallId = setUp.pBallId;
    const SceneHour hour = SceneHour::now();
    coach.pSceneTimestamp = hour.timestamp;
    coach.pSceneTimezone = hour.timezone;
    coach.wholeTime = CCommonConfig::Singleton().matchTime;
    coach.mySide = setUp.mySide;
    coach.kickoffSide = setUp.kickoffSide;
    coach.pRandomSeed = setUp.pRandomSeed;
    coach.teamA = setUp.teamA;
    coach.teamB = setUp.teamB;
    for (const CoachTemporaryScriptConfigItem& row : CoachModule::Instance().plans)
        coach.coachScripts.push_back({
            row.chapter, row.team, row.event1, row.event1_result, row.event1_player, row.event1_zone, row.event2,
            row.event2_result, row.event2_player, row.event2_fail, row.event2_zone, row.highlight});
    coach.expectData = {7573, 8900, 9392};
    return coach;
}
