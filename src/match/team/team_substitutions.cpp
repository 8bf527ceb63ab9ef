// How one team changes its footballers. The objects on the pitch stay where they are: another man's card, stamina and
// bookings move in. So all that others remember of a place in the team still holds.
#include "football/commands.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "match/report.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "modules/formations.h"

void MatchTeam::initSubstitution() {
    subsCountdown.setProperty(0);
    subsRestCount = match->subsMaxCount;
    restSubstitutionTime.setProperty(match->room->getDefaultValueInt(SubsDefaultValue::MaxCmdTime));
    substitutionState.setProperty(SubstitutionState::None);
    subsAutoMode.setProperty(info->subsAutoMode);
    mainPlayers.clear();
    subPlayers.clear();
    for (Player* player : playerList) {
        player->subsIdx = int(mainPlayers.size());
        mainPlayers.push_back({player, player->info});
    }
    for (auto& man : info->benchPlayerList) if (man) subPlayers.push_back({nullptr, &*man});
    subsUpInfos.clear();
    subsDownInfos.clear();
    subsRecord.clear();
    subsLogs.clear();
    defaultKickBallLocationIndexesSub.assign(defaultKickBallLocationIndexes.size(), -1);
}

// ---- asking for a break ----

void MatchTeam::reqEnterSubs() {
    if (match->room->isPlayBack()) return;
    if (!match->isPve && subsCountdown.getProperty() >= restSubstitutionTime.getProperty())
        return match->audience->showTip("CODETEXT_SUBSTITUTION_FIGHTWINDOW_NO_TIME");
    const bool isAsking = substitutionState.getProperty() == SubstitutionState::Requesting;
    auto command = std::make_shared<CmdReqSubstitution>();
    command->camp = camp;
    command->state = isAsking ? SubstitutionState::None : SubstitutionState::Requesting;
    match->room->sendCommand(std::move(command));
}

void MatchTeam::reqSubstitution(SubstitutionState state) {
    if (state == substitutionState.getProperty()) return;
    substitutionState.setProperty(state);
    match->changeSubsState();
}

void MatchTeam::susbLogicUpdate(XNumber deltaTime) {
    if (match->isPve || substitutionState.getProperty() != SubstitutionState::Requesting) return;
    subsCountdown.setProperty(subsCountdown.getProperty() + deltaTime);
    if (subsCountdown.getProperty() >= restSubstitutionTime.getProperty()) reqSubstitution(SubstitutionState::SubsOver);
}

int MatchTeam::getSubsRestTime() const {
    return (restSubstitutionTime.getProperty() - std::max(subsCountdown.getProperty(), 0_x)).ceiling();
}

// ---- the changes ----

/// All jobs start from the team as it was before the first of them. They come from users' devices, so nothing is sure.
void MatchTeam::subsPlayer(const std::vector<SubsJob>& jobs, bool needTips) {
    const auto isPossible = [&](const SubsJob& job) {
        const size_t from = (job.type == SubsJobType::Up ? subPlayers : mainPlayers).size();
        const size_t to = (job.type == SubsJobType::Down ? subPlayers : mainPlayers).size();
        return size_t(job.fromIdx) < from && size_t(job.toIdx) < to;
    };
    if (jobs.empty() || !std::ranges::all_of(jobs, isPossible)) return;
    if (!subsRecord.empty()) subsRecord.push_back({SubsJobType::Switch});  // from 0 to 0: another exchange begins
    subsRecord.insert(subsRecord.end(), jobs.begin(), jobs.end());
    std::ranges::fill(defaultKickBallLocationIndexesSub, -1);
    std::vector<SubstitutionPlayerInfo> moved;
    for (const SubsJob& job : jobs)
        moved.push_back((job.type == SubsJobType::Up ? subPlayers : mainPlayers)[size_t(job.fromIdx)].clone());

    // Who was sent off has no place on the pitch that another man could take over: that man brings his own.
    const auto eachSwitch = [&](bool sentOff, auto change) {
        for (size_t i = 0; i < jobs.size(); ++i)
            if (jobs[i].type == SubsJobType::Switch && moved[i].redCard() == sentOff) change(jobs[i], moved[i]);
    };
    eachSwitch(true, [&](const SubsJob& job, const SubstitutionPlayerInfo& man) {
        SubstitutionPlayerInfo &from = mainPlayers[size_t(job.fromIdx)], &to = mainPlayers[size_t(job.toIdx)];
        from = to;
        if (from.role) from.role->subsIdx = job.fromIdx;
        to = man;
    });
    eachSwitch(false, [&](const SubsJob& job, const SubstitutionPlayerInfo& man) { subsMainPlayerModified(job, man); });

    size_t ups = 0, downs = 0;
    for (size_t i = 0; i < jobs.size(); ++i) {
        const SubsJob& job = jobs[i];
        if (job.type == SubsJobType::Up) {
            if (mainPlayers[size_t(job.toIdx)].redCard()) continue;
            subsMainPlayerModified(job, moved[i]);
            --subsRestCount;
            reportChange(moved[i], job.type, needTips ? &subsUpInfos : nullptr, ups++);
        } else if (job.type == SubsJobType::Down) {
            SubstitutionPlayerInfo& seat = subPlayers[size_t(job.toIdx)];
            seat = moved[i];
            if (seat.redCard()) continue;
            seat.couldFight = false;                   // who has gone off stays off
            reportChange(seat, job.type, needTips ? &subsDownInfos : nullptr, downs++);
        }
    }
    for (size_t i = 0; i < defaultKickBallLocationIndexes.size(); ++i)
        if (defaultKickBallLocationIndexesSub[i] != -1)
            defaultKickBallLocationIndexes[i] = defaultKickBallLocationIndexesSub[i];
}

void MatchTeam::subsMainPlayerModified(const SubsJob& job, const SubstitutionPlayerInfo& man) {
    SubstitutionPlayerInfo& slot = mainPlayers[size_t(job.toIdx)];
    match->room->fitToPlace(*man.info, formationID, job.toIdx);
    if (Player* const player = slot.role) {
        player->switchData(*man.info, job.type, man.power, man.yellowCard);
        player->formationOrigion = FormationModule::Instance().place(formationID, FormationPoint(job.toIdx));
        player->formationCurrent = player->formationOrigionRuning = player->formationOrigion;
        if (job.type == SubsJobType::Up)
            statiticsData->RecordExBattleInfo(ExBattleInfo::EventType::ChangeComplete, *player);
    }
    if (job.type == SubsJobType::Switch) switchKickIndex(job.toIdx, job.fromIdx);
    slot.copy(man);
}

/// Who takes set pieces takes them from his new place too.
void MatchTeam::switchKickIndex(int to, int from) {
    for (size_t i = 0; i < defaultKickBallLocationIndexes.size(); ++i)
        if (defaultKickBallLocationIndexes[i] == from) defaultKickBallLocationIndexesSub[i] = to;
}

/// For the announcement, whose lines are used again, and for the server.
void MatchTeam::reportChange(const SubstitutionPlayerInfo& man, SubsJobType type, std::vector<SubsUpDownInfo>* tips,
                             size_t line) {
    const PlayerPropertyConfigData& card = man.info->config;
    if (tips) {
        if (tips->size() <= line) tips->resize(line + 1);
        (*tips)[line] = {card.name, card.model_number, card.head_icon};
    }
    subsLogs.push_back({.footballer_id = card.ID, .name = card.name, .changeType = type == SubsJobType::Up ? 1 : 2,
                        .changeTime = int(int64_t{match->matchTimePassed.raw} * 1000 / 1024)});
}

void MatchTeam::switchFormation(int formationId) {
    if (formationId == formationID) return;
    formationID = formationId;
    for (Player* player : playerList) player->switchFormation(formationId);
    setFormationData();
}

// ---- the computer changes the tired ones ----

void MatchTeam::checkAutoSubs() {
    if (subsAutoMode.getProperty() == SubsAutoMode::None || subsRestCount <= 0 ||
        substitutionState.getProperty() == SubstitutionState::Requesting) return;
    const XNumber tired = match->subsAutoPower();
    std::vector<SubsJob> jobs;
    std::vector<bool> isChosen(subPlayers.size());
    for (size_t slot = 0; slot < mainPlayers.size(); ++slot) {
        const SubstitutionPlayerInfo& man = mainPlayers[slot];
        if (man.redCard() || man.power > tired || !man.role || man.role->IsGk() ||
            man.role->property->CheckSpmove(SpmoveLogicId::BattleSpirit)) continue;
        const int left = subsRestCount - int(jobs.size()) / 2;
        if (left < 1) break;
        const std::optional<int> substitute = chooseSubstitute(int(slot), isChosen, left > 1);
        if (!substitute) continue;
        isChosen[size_t(*substitute)] = true;
        jobs.push_back({SubsJobType::Down, int(slot), *substitute});
        jobs.push_back({SubsJobType::Up, *substitute, int(slot)});
    }
    if (jobs.empty()) return;
    subsPlayer(jobs, true);
    match->report->SaveBRSubsInfo(*this, 3);
}

/// The best for a place. As long as there are more changes, one who knows the place may be a little worse.
std::optional<int> MatchTeam::chooseSubstitute(int slot, const std::vector<bool>& isChosen, bool prefersFit) const {
    struct Candidate { std::optional<int> seat; int score = 0; } fit, other;
    const std::string position =
        PlayerFormationPositionPharser::parse2str(match->room->shownPosition(formationID, FormationPoint(slot)));
    for (size_t seat = 0; seat < subPlayers.size(); ++seat) {
        if (isChosen[seat] || !subPlayers[seat].couldFight) continue;
        const PlayerPropertyConfigData& card = subPlayers[seat].info->config;
        const int score = match->room->scoreInPlace(card, formationID, slot);
        Candidate& best = prefersFit && (card.good_at == position || card.may_at == position) ? fit : other;
        if (score > best.score) best = {int(seat), score};
    }
    return fit.seat && fit.score > 0.8_x * other.score ? fit.seat : other.seat;
}
