#pragma once
// The training ground: two full teams, no referee, no score. One thing is practised over and over: see `PracticeType`.
#include "match/game_match.h"

/// What is practised. Written by the user's commands; the rest when an attempt is over.
struct PracticeKept {
    XProperty<PracticeType> practiceTypeProperty;
    XProperty<int> kickIdProperty;                     ///< `ID` of the taker whom the user has chosen; 0: nobody
    XVector2 kickPos{8, 0};                            ///< of free kicks
    int defenceType = 0;                               ///< in the training of single footballers; 3: the user defends
    int aiLevel = 0;                                   ///< of the opponents, outside that training
    TeamCamp kickCamp{};                               ///< who restarts
    int cornerKickSide = 0;                            ///< 1: the corner at positive z
    bool changeSide = false, stateNeedChange = false;  ///< before the next attempt; it begins anew in this frame
    bool transitionImmediately = false;                ///< after a short pause
    XProperty<XNumber> reMatchCountdownTime;           ///< seconds until the next attempt; 0 while this one lasts
    FIELDS(PracticeKept,
        practiceTypeProperty, kickIdProperty, kickPos, defenceType, aiLevel, kickCamp, cornerKickSide, changeSide,
        stateNeedChange, transitionImmediately, reMatchCountdownTime)
};

struct MatchPractice_11v11 final : GameMatch, PracticeKept {
    MatchPractice_11v11() { kind.restsAtHalfTime = false; }
    void Back2Init() override;
    void changeRunning() override { switchMatch(MatchStateEnum::eRunning, false, false); }
    void setFoulSliding(const CollisionInfo& contact, Player& struck) override;
    void playSound3D(int, XVector3) override {}

    PracticeType GetCurPracticeType() const { return practiceTypeProperty.getProperty(); }
    bool CheckPracticeType(PracticeType type) const override { return GetCurPracticeType() == type; }
    int practiceKickerId() const override { return kickIdProperty.getProperty(); }
    void SetPracticeKickerIdOnly(int id) override { kickIdProperty.setProperty(id); }
    int GetSigleDefenceType() const override { return defenceType; }
    bool enableNarrator() const override { return false; }
    bool IsMatchPractice11v11() const override { return true; }
    bool IsTransitionUseBlack() const override { return true; }
    bool GetMapActiveState() const override { return !isSingle(); }
    bool CanGetPassBallTarget() const override { return !isSingle(); }
    bool PlayerHasInfiniteStrength() const override { return isSingle(); }

    // ---- what the user changes ----

    void SetPracticeType(PracticeType type);           ///< DRAWS the halves for free play
    void SetPracticeAILevel(int choice);               ///< 0 to 2: easy to hard; else as it was

  protected:
    void Loading() override;
    void InitCompleted() override;
    void InitCompletedLate() override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo& frame) override;
    bool executeOwnCmd(const ICommand& command) override;

  private:
    std::array<Connection, 2> heardFromPitch;

    bool isSingle() const { return CheckPracticeType(PracticeType::SingleTraining); }
    bool usersSideAttacks() const { return defenceType != 3; }
    void restart() { stateNeedChange = transitionImmediately = true; }
    /// Back to what is practised, whatever would follow in a match.
    void switchMatch(MatchStateEnum follows, bool atOnce, bool keepsCorner);
    MatchStateEnum nextAttempt(MatchStateEnum follows, bool keepsCorner);
    void deploySingleTrainning();
    bool isAttemptOver() const;
    void onGoal(TeamCamp teamCamp);
    void onKickOut(XVector2 outPoint);
};
