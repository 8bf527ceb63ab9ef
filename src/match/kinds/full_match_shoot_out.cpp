// A drawn match that needs a winner: five penalties each in turns, then one each until one side is ahead.
#include "match/audience.h"
#include "match/kinds/full_match.h"
#include "match/narrator.h"
#include "match/states/dead_pause.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

/// One step a frame. First a list of the takers is shown, until both sides want to go on.
void MatchLocal_11v11::updateShootOut() {
    switch (penaltyState) {
        using enum PenaltyBattleState;
        case StepSubs: {
            RedCardShutPlayer();
            penaltyState = Step1;
            const int takers = int(std::min(TeamA->playerList.size(), TeamB->playerList.size()));
            TeamA->UpdatePenaltyPlayers(takers);
            TeamB->UpdatePenaltyPlayers(takers);
            penaltySkipTime = realTimePassed;
            narrator->Focus(NarratorEvent::PGB_Enter);
            break;
        }
        case Step1:
            mStateMachine->changeState(MatchStateEnum::Dead, TeamCamp::A, 0, DeadPause());
            penaltyState = ShowPenaltyList;
            audience->openWindow("Penaltykicklist");
            break;
        case ShowPenaltyList:
            if (!(wantsToSkip(TeamCamp::A) && wantsToSkip(TeamCamp::B)) && realTimePassed - penaltySkipTime <= 7) break;
            penaltyKickCamp = TeamCamp::A;
            penaltyState = Step2;
            audience->closeWindow("Penaltykicklist");
            break;
        case Step2: {
            penaltyState = Step3;
            const DeadPause pause{.endTime = 1.5_x, .state = MatchStateEnum::PenaltyKick,
                                  .callback = [this] { startPenalty(); }};
            mStateMachine->changeState(MatchStateEnum::Dead, penaltyKickCamp, int(MatchStateEnum::PenaltyKick), pause);
            break;
        }
        case Step3: case None: break;                  // a kick is under way
    }
}

void MatchLocal_11v11::startPenalty() {
    MatchTeam& team = *GetTeam(penaltyKickCamp);
    ++team.penaltyBattleCount;
    audience->showPenaltyKick(team.camp, team.penaltyBattleCount);
    penaltyKickCamp = team.oppositeCamp();
    mStateMachine->changeState(MatchStateEnum::PenaltyKick, team.camp, int(MatchStateEnum::PenaltyKick));
}

void MatchLocal_11v11::countPenaltyGoal(MatchTeam& team) {
    const int kick = team.penaltyBattleCount;
    if (kick > 5) {
        team.penaltyGoal2.setProperty(true);
        ++team.penaltyGoal2Score;
    } else if (kick >= 1) {                            // a decimal digit for each of the first five
        constexpr int digits[] = {10000, 1000, 100, 10, 1};
        team.penaltyGoal1.setProperty((kick == 1 ? 0 : team.penaltyGoal1.getProperty()) + digits[kick - 1]);
    }
    team.penaltyBattleScoreProperty.setProperty(++team.penaltyBattleScore);
    ++team.statiticsData->penaltyGoalCount;
    NeedEndOr2NextStep(team);
}

/// May be told more than once for one kick, and also after a goal.
void MatchLocal_11v11::onPenaltyFailure() {
    if (halfState != HalfType::PenaltyGoalBattle || penaltyState != PenaltyBattleState::Step3) return;
    MatchTeam& team = *GetTeam(penaltyKickCamp)->oppTeam;
    if (team.penaltyBattleCount > 5) team.penaltyGoal2.setProperty(false);
    else team.penaltyGoal1.setProperty(team.penaltyGoal1.getProperty());
    NeedEndOr2NextStep(team);
}

void MatchLocal_11v11::NeedEndOr2NextStep(const MatchTeam& team) {
    if (penaltyState != PenaltyBattleState::Step3) return;
    const MatchTeam& others = *team.oppTeam;
    // Neither side can be caught up with any more.
    const auto isBeyond = [](const MatchTeam& ahead, const MatchTeam& behind) {
        return ahead.penaltyBattleScore > behind.penaltyBattleScore + 5 - behind.penaltyBattleCount;
    };
    if (team.penaltyBattleCount <= 5 && (isBeyond(team, others) || isBeyond(others, team))) return TerminateAndLeave();
    if (team.camp == TeamCamp::B && team.penaltyBattleCount >= 5) {    // a round is complete
        const bool isFifth = team.penaltyBattleCount == 5;
        if (isFifth ? team.penaltyBattleScore != others.penaltyBattleScore
                    : team.penaltyGoal2Score != others.penaltyGoal2Score) return TerminateAndLeave();
        if (isFifth) audience->showSuddenDeath();
    }
    penaltyKickCamp = team.oppositeCamp();
    penaltyState = PenaltyBattleState::Step2;
}

void MatchLocal_11v11::onCaughtBall(TeamCamp camp) {
    if (halfState == HalfType::PenaltyGoalBattle) onPenaltyFailure();
    else GameMatch::onCaughtBall(camp);
}
