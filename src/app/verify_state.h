#pragma once
// The program as a server without a screen, which plays matches again and says who has lied about them: see
// "net/services/verification.h".
//
//     football --boot Verify -ip 127.0.0.1 -port 6380         without these, the server that VerifyConfig names
#include "app/game_state.h"
#include "core/routine.h"
#include "football/verify_records.h"

/// Takes jobs from the list "List.Verify.<version>" of a Redis server (6.2 or later), and gives the verdicts into
/// "List.Verify.Result". The job at work lies in "List.Verify.<version>.<machine>.<process>".
struct GameVerifyState : GameStateActionBase {
    void onEnter(const std::any& param) override;

  private:
    Routine serve();
};

/// One job from a file of the folder of records. Beside it, the match is written down as one that can be watched.
struct GameJudgeState : GameStateActionBase {
    void onEnter(const std::any& param) override;

  private:
    Routine judge(std::string file);
};
