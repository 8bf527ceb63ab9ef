// A break in which footballers are changed. It begins when play rests and a side wants it, and the match stands still
// until both are done.
#include <charconv>

#include "football/sync_setting.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/report.h"
#include "match/states/match_state.h"
#include "match/team/match_team.h"

void GameMatch::initSubstitution() {
    enableSubs = room->couldExchange();
    substitutionState.setProperty(MatchSubsState::None);
    subsCountdown.setProperty(0);
    isPve = matchInfo->pSyncType == FrameSyncType::PVE;
    subsMaxCount = room->getDefaultValueInt(SubsDefaultValue::MaxCmdCount);
    subsMinCostTime = room->getDefaultValueInt(SubsDefaultValue::MinCmdTime);
    subsInfoCrossTime = XNumber(room->getDefaultValueInt(SubsDefaultValue::InfoCrossTime)) / 1000;
    autoPowerStr = room->getDefaultValueStr(SubsDefaultValue::PowerAutoSub);
    TeamA->initSubstitution();
    TeamB->initSubstitution();
}

/// What both sides' wishes come to.
void GameMatch::changeSubsState() {
    if (substitutionState.getProperty() == MatchSubsState::Over) return;
    const SubstitutionState a = TeamA->substitutionState.getProperty(), b = TeamB->substitutionState.getProperty();
    const bool asksA = a == SubstitutionState::Requesting, asksB = b == SubstitutionState::Requesting;
    using enum MatchSubsState;
    const bool isNone = a == SubstitutionState::None && b == SubstitutionState::None;
    const MatchSubsState now = isNone ? None : asksA && asksB ? AllSubs : asksA ? TeamASubs : asksB ? TeamBSubs : Over;
    if (now == Over) subsCountdown.setProperty(0);
    substitutionState.setProperty(now);
}

void GameMatch::enterSubstitutionIfNeed() {
    if (!enableSubs || halfState == HalfType::PenaltyGoalBattle || halfState == HalfType::Over) return;
    TeamA->checkAutoSubs();
    TeamB->checkAutoSubs();
    const auto asks = [](const MatchTeam& team) {
        return team.substitutionState.getProperty() == SubstitutionState::Requesting;
    };
    if (asks(*TeamA) || asks(*TeamB)) {
        for (auto* countdown : {&subsCountdown, &TeamA->subsCountdown, &TeamB->subsCountdown})
            countdown->setProperty(0);
        playMode = PlayMode::Substitution;
        audience->openWindow("Fight_substitution_main");
        report->SaveBRSubsInfo(*GetPlayTeam(), 1);
    } else if (playMode != PlayMode::Substitution) {
        checkSubsUpDownInfo();
    }
}

void GameMatch::subsLogicUpdate(XNumber deltaTime) {
    TeamA->susbLogicUpdate(deltaTime);
    TeamB->susbLogicUpdate(deltaTime);
    if (substitutionState.getProperty() != MatchSubsState::Over) return;
    subsCountdown.setProperty(subsCountdown.getProperty() + deltaTime);
    if (subsCountdown.getProperty() < 3) return;
    report->SaveBRSubsInfo(*GetPlayTeam(), 2);
    playMode = PlayMode::Normal;
    CurrentState()->Enter();                           // it has waited for that
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) {
        const XNumber spent = team->subsCountdown.getProperty(), left = team->restSubstitutionTime.getProperty();
        if (!isPve && spent > 0)
            team->restSubstitutionTime.setProperty(std::max(left - std::max(spent, XNumber(subsMinCostTime)), 0_x));
    }
    endSubstitution();
    checkSubsUpDownInfo();
}

void GameMatch::endSubstitution() {
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) {
        team->substitutionState.setProperty(SubstitutionState::None);
        team->subsCountdown.setProperty(0);
    }
    substitutionState.setProperty(MatchSubsState::None);
}

void GameMatch::forceLeaveSubs() {
    playMode = PlayMode::Normal;
    endSubstitution();
    audience->closeWindow("Fight_substitution_main");
}

void GameMatch::checkSubsUpDownInfo() {
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) {
        if (team->subsDownInfos.empty() || team->subsUpInfos.empty()) continue;
        const auto takeFirst = [](std::vector<SubsUpDownInfo>& infos) {
            const SubsUpDownInfo first = infos.front();
            infos.erase(infos.begin());
            return first;
        };
        subsUpDownList.down = takeFirst(team->subsDownInfos);
        subsUpDownList.up = takeFirst(team->subsUpInfos);
        subsUpDownList.camp = team->camp;
        if (subsUpDownList.eventRefresh) subsUpDownList.eventRefresh();
        return;
    }
}

/// From "1800:600,5400:400": up to that second on the spectators' clock so many thousandths.
XNumber GameMatch::subsAutoPower() const {
    const char *at = autoPowerStr.data(), *const end = at + autoPowerStr.size();
    const auto next = [&](int& value) {
        const auto [stop, error] = std::from_chars(at, end, value);
        at = stop == end ? end : stop + 1;
        return error == std::errc();
    };
    for (int until = 0, share = 0; at != end && next(until) && next(share);)
        if (matchTimePassed <= until) return XNumber(share) / 1000;
    return XNumber::MaxValue;
}
