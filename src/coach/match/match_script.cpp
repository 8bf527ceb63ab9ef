// How the match follows its script. The plan's tree compares the current entry with what has happened on the pitch, and
// asks for the next entry when it is done.
#include "ai/tree_files.h"
#include "coach/ai/view.h"
#include "coach/clips.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/tables.h"
#include "coach/team/match_team.h"
#include "config/settings/switches.h"
#include "core/format.h"
#include "core/lists.h"
#include "football/sync_setting.h"
#include "serialization/data_files.h"

void CGameMatch::initPlan() {
    restPlans.assign(matchInfo.coachScripts.begin(), matchInfo.coachScripts.end());
    planCount = int(restPlans.size());
    planEvents.reserve(planEventsKept);
    NextPlan();
    planTree = AICreator::createTree<CoachMatchView>("Coach_PlanTree");
}

// ---- filling in ----

namespace {

using Replacement = CoachScriptReplacementConfigItem;

/// Who may do it, by where he plays now.
std::vector<int> suitable(const CGameMatch& match, const std::vector<int>& ids,
                          const std::vector<FormationConfig>& places) {
    if (places.empty()) return ids;
    std::vector<int> fit;
    for (const int id : ids) {
        const CPlayer* const player = match.GetPlayer(id);
        if (!player) XLogger::LogErrorFormat("错误的配置 event1_player, 不存在 id:{0} 的球员", id);
        else if (player->IsFormationMatch(places)) fit.push_back(id);
    }
    return fit;
}

/// The server has left it open, or names what the table doesn't allow. A table that lists nothing allows everything.
bool isOpen(int value, const std::vector<int>& allowed) {
    return !allowed.empty() && (value == 0 || !contains(allowed, value));
}

int draw(const std::vector<int>& from) { return from[size_t(XRandom::Range(0, int(from.size())))]; }

/// The one of two zones to which he has less far.
int nearer(const CPlayer& player, int one, int other) {
    const auto distance = [&](int zone) {
        const auto* const region = player.team->GetZone(zone);
        return region ? XVector2::Distance(player.position2D(), region->Center()) : XNumber::MaxValue;
    };
    return distance(one) < distance(other) ? one : other;
}

/// DRAWS when several suit.
int randomEventPlayerZoneIds(const CGameMatch& match, int event, int playerId, const std::vector<int>& expected,
                             const std::vector<Replacement::PreferredZones>& preferred) {
    const CPlayer* const player = match.GetPlayer(playerId);
    if (!player || expected.empty()) return 0;
    std::vector<int> zones;
    if (preferred.empty()) {
        if (event == int(CoachPlanEvent::PassCenter)) return nearer(*player, 3, 11);
        if (event == int(CoachPlanEvent::SideBreak)) return nearer(*player, 6, 7);
        zones = expected;
    }
    const bool isAnyZone = expected == std::vector{0};
    std::vector<int> his;                              // with his place in the formation
    for (const auto& row : preferred)
        if (player->IsFormation(row.who)) his.insert(his.end(), row.zones.begin(), row.zones.end());
    for (const int zone : isAnyZone ? his : expected) if (isAnyZone || contains(his, zone)) addIfNotExist(zones, zone);
    return zones.empty() ? 0 : zones.size() == 1 ? zones[0] : draw(zones);
}

}  // namespace

/// What the server has left open, and whom or where the table doesn't allow.
void CGameMatch::fillIn(CoachScriptData& plan) const {
    const Replacement* const row = CCDataModule::Instance().GetCoachScriptReplacementConfig(plan.team, plan.event1);
    if (!row) return;
    const auto drawZone = [&](int event, int player, const std::vector<int>& zones) {
        return randomEventPlayerZoneIds(*this, event, player, zones, row->preferredZones);
    };
    if (plan.event1 != 0) {
        const std::vector<int> players = suitable(*this, row->event1_player, row->event1Places);
        if (isOpen(plan.event1_player, players)) plan.event1_player = draw(players);
        if (!row->event1_zone.empty()) plan.event1_zone = drawZone(plan.event1, plan.event1_player, row->event1_zone);
    }
    if (plan.event1 == 0 && plan.event2 == 0) return;
    std::vector<int> players = suitable(*this, row->event2_player, row->event2Places);
    const auto isCrosser = [&] {                       // nobody crosses to himself
        return plan.event1 == int(CoachPlanEvent::PassCenter) && plan.event2_player == plan.event1_player;
    };
    if (isOpen(plan.event2_player, players) || (!players.empty() && isCrosser())) {
        plan.event2_player = draw(players);
        if (isCrosser()) {
            std::erase(players, plan.event1_player);
            plan.event2_player = players.empty() ? 0 : draw(players);
        }
    }
    if (isOpen(plan.event2_fail, row->event2_fail)) plan.event2_fail = draw(row->event2_fail);
    if (isOpen(plan.event2_zone, row->event2_zone))    // also where any zone will do, which the table writes as 0
        plan.event2_zone = drawZone(plan.event2, plan.event2_player, row->event2_zone);
}

// ---- one entry after the other ----

/// Counts the current entry as done, and tells the windows.
void CGameMatch::closePlan() {
    if (!curPlan || isEmptyPlan) return;
    const CoachScriptData& plan = *curPlan;
    completedPlanCount += 1;
    if (plan.event1 != 0) ++completedNotNullPlanCount;
    if (curPlanOverTime || (plan.event1 == 0 && plan.event2 == 0)) return;
    const auto place = [&](int id) {
        const CPlayer* const player = id == 0 ? nullptr : GetPlayer(id);
        return player ? player->posIdx : -1;
    };
    finishedPlan4UI.push_back({
        plan.chapter, plan.team, plan.event1, plan.event1_result, place(plan.event1_player), plan.event1_zone,
        plan.event2, plan.event2_result, place(plan.event2_player), plan.event2_fail, plan.event2_zone, plan.highlight,
        int(matchTimePassed)});
}

void CGameMatch::NextPlan() {
    noteEventAxis();
    closePlan();
    curPlanOverTime = false;
    needUpdatePlan = true;
    aiPlanParam = 0;
    secondEventTime = 0;
    planChangedTime = realTimePassed;
    isEmptyPlan = std::exchange(forceNextIsEmptyPlan, false);
    curPlan.reset();
    if (isEmptyPlan) {
        curPlan.emplace();
    } else if (!restPlans.empty()) {
        curPlan = restPlans.front();
        restPlans.pop_front();
        curPlan->highlightPlayed = false;
        fillIn(*curPlan);
        XLogger::LogFormat("切换剧本 chapter:{0}, team:{1}, event1:{2}, highlight:{3}", curPlan->chapter,
                           nameOf(curPlan->teamCamp()), curPlan->event1, curPlan->highlight);
        // Asked once for each entry, since a kind without clips is logged; it is played out.
        if (curPlan->highlight != 0 && audience.showsClips()) CoachModule::Instance().GetPlayback(curPlan->highlight);
    }
    TriggerPlanEvent(CoachActionEventType::NextPlan, nullptr);
}

void CGameMatch::updatePlan() {
    if (!curPlan || (curPlan->event1 != 0 && !needUpdatePlan)) return;
    needUpdatePlan = false;
    planTree->OnUpdate(CoachMatchView(*this));
}

XNumber CGameMatch::planProgress() const { return planCount <= 0 ? XNumber::one : completedPlanCount / planCount; }
XNumber CGameMatch::planExecuteTime() const { return curPlan ? realTimePassed - planChangedTime : XNumber(); }
int CGameMatch::planChangeFrameIndex() const { return int(planChangedTime / SyncSetting::interval); }

// ---- what happens on the pitch ----

void CGameMatch::TriggerPlanEvent(CoachActionEventType type, CPlayer* player) {
    if (planEvents.size() == planEventsKept) planEvents.erase(planEvents.begin());
    if (!player) {
        if (type != CoachActionEventType::NextPlan) XLogger::LogWarning("TriggerPlanEvent Player 为空");
        return;
    }
    planEvents.push_back({type, player->ID, player->position2D(), FrameIndex});
    needUpdatePlan = true;
    onCoachActionEvent(type, player);
}

void CGameMatch::TrigglePlanKick(CXGoalHeadTypeEnum goal, CPlayer& player) {
    using enum CXGoalHeadTypeEnum;
    using Event = CoachActionEventType;
    static constexpr std::pair<CXGoalHeadTypeEnum, Event> events[] = {
        {Top_PassThrough, Event::PassThrough}, {Top_PassThroughHigh, Event::PassHighThrough},
        {Top_PassHigh, Event::PassHigh},       {Top_Pass, Event::Pass},
        {Top_Shoot, Event::Shoot},             {Top_ShootPush, Event::ShootPush},
        {Top_ShootFlip, Event::ShootFlip},     {Top_Dribble, Event::Dribble},
        {Top_ManualSteal, Event::ManualSteal}, {Top_SlidingSuccess, Event::SlidingSuccess}};
    const bool isLong = XVector3::DistanceXZ(ball->position, ball->lastKickParam.targetPoint) >=
                        CScriptEventConfig::Singleton().dis_LongPass;
    if (isLong && (goal == Top_Pass || goal == Top_PassHigh)) TriggerPlanEvent(Event::LongPass, &player);
    for (const auto& [kick, event] : events) if (kick == goal) TriggerPlanEvent(event, &player);
}

// ---- for developers: how long each entry took ----

void CGameMatch::noteEventAxis() {
    if (!curPlan || !DebugSwichConfig::Singleton().Coach_Display_EventAxis) return;
    sbPlanEventsAxis += formatText("{0}\t{1}\t{2}\t{3}\n", curPlan->chapter, nameOf(CoachPlanEvent(curPlan->event1)),
                                   realTimePassed, realTimePassed - planChangedTime);
}

void CGameMatch::writeEventAxis() const {
    if (sbPlanEventsAxis.empty()) return;
    const std::string file = ResPath::Logs + "教练模式验收日志.csv";
    const std::string before = XFile::Exists(file) ? XFile::ReadAllText(file).value_or("") + "\n" : "";
    XFile::WriteAllText(file, before + "事件id\t事件名\t事件结束时间\t事件耗时\n" + sbPlanEventsAxis);
}
