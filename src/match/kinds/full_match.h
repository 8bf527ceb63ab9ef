#pragma once
// Eleven against eleven with a referee and two linesmen: every real match.
#include "football/narrator_event.h"
#include "match/game_match.h"

/// How it goes on. Written when a half ends, a goal is scored or the ball goes out.
struct FullMatchKept {
    ENUM_INSIDE(PenaltyBattleState, None, StepSubs, Step1, Step2, Step3, ShowPenaltyList)

    TeamCamp kickCamp{};                               ///< who takes the next kick-off, or the restart that is due
    MatchTeam* team2JudgeMatchEnd = nullptr;           ///< the half ends once this side's goal is out of danger
    XNumber TimeZeroSpeed;                             ///< match time at which the ball last rested since then, or 0
    // The penalty shoot-out.
    PenaltyBattleState penaltyState = PenaltyBattleState::None;
    TeamCamp penaltyKickCamp{};                        ///< who has the next kick
    XNumber penaltySkipTime;                           ///< match time since when the list of takers is shown
    FIELDS(FullMatchKept, kickCamp, team2JudgeMatchEnd, TimeZeroSpeed, penaltyState, penaltyKickCamp, penaltySkipTime)
};

struct MatchLocal_11v11 : GameMatch, FullMatchKept {
    void Back2Init() override;                         ///< the teams walk on, or kick off at once
    void onCaughtBall(TeamCamp camp) override;
    void onMidDeploy() override;

  protected:
    void Loading() override;
    void InitCompleted() override;
    void InitCompletedLate() override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo& frame) override;

  private:
    std::array<Connection, 3> heardFromPitch;

    // ---- taking up an interrupted match: full_match_resume.cpp ----

    bool resume();                                     ///< false: there is nothing to take up
    void saveResumePoint();

    // ---- goals and balls that are out: full_match_ball.cpp ----

    void onGoal(TeamCamp teamCamp);
    void countGoal(MatchTeam& team);
    void celebrate(MatchTeam& team);
    void onGoalReplayEnd();
    void onKickOut(XVector2 outPoint);
    void countSave();
    void reportLostBall();
    void throwIn(XVector2 outPoint);
    void outOverGoalLine(XVector2 outPoint, bool isLeftGoalLine);
    void announce(NarratorEvent event, const char* text);

    // ---- the end of each half ----

    void judgeHalfEnd();
    bool IsInLeaveState();                             ///< a half that is due may end now. WRITES `TimeZeroSpeed`

    // ---- the shoot-out: full_match_shoot_out.cpp ----

    void updateShootOut();
    void startPenalty();
    void countPenaltyGoal(MatchTeam& team);
    void onPenaltyFailure();
    void NeedEndOr2NextStep(const MatchTeam& team);
};
