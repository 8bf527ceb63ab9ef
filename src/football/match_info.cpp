/*
 * Builds a match's set-up from the process-wide defaults and the clock, and finds or changes its
 * teams afterwards. Teams and slots may be empty, so the loops test them first.
 */
#include "football/match_info.h"

#include <ctime>

#include "core/log.h"
#include "football/scene_hour.h"

void TeamInfo::setProperty(int value) {
    for (auto* list : {&playerList, &benchPlayerList})
        for (auto& player : *list)
            if (player) player->config.setValue(value);
}

TeamInfo* MatchInfo::GetTeamInfo(TeamCamp camp) {
    // Side A is asked first and wins if both have the camp.
    for (auto* team : {&teamA, &teamB})
        if (*team && (*team)->camp == camp) return &**team;
    return nullptr;
}

void MatchInfo::useRecordedCards() {
    for (auto* team : {&teamA, &teamB})
        if (*team)
            for (auto* men : {&(*team)->playerList, &(*team)->benchPlayerList})
                for (auto& man : *men) if (man) man->config = man->recordConfig;
}

SceneHour SceneHour::now() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    const int summerHours = local.tm_isdst > 0;        // they count as time, not as a zone
    // With an offset of 7200 in summer, the zone is 2 - 1 = 1 and the time gains 3600 seconds, so
    // together they still give the local hour.
    return {now + summerHours * 3600, int(local.tm_gmtoff / 3600) - summerHours};
}

MatchInfo newMatchInfo(int64_t serverTime) {
    MatchInfo info;
    info.skipOpenShow = matchDefaults.skipOpenShow;
    info.matchStartServerTime = serverTime;
    XLogger::Log("set wholeTime = " + std::to_string(matchDefaults.wholeTime));
    info.wholeTime = matchDefaults.wholeTime;
    const SceneHour hour = SceneHour::now();
    info.pSceneTimestamp = hour.timestamp;
    info.pSceneTimezone = hour.timezone;
    return info;
}
