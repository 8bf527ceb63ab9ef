#pragma once
// Restarts that one man takes with everybody in his place. All of them place the ball and both sides when they begin,
// and wait until the taker has played the ball: his own goal does that.
#include "coach/states/match_state.h"
#include "football/properties.h"

struct CSetPiece : CMatchBaseState {
    using CMatchBaseState::CMatchBaseState;
    CPlayer* kickPlayer = nullptr;                     ///< who takes it
    FIELDS_WITH_BASE(CSetPiece, CMatchBaseState, kickPlayer)

  protected:
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override { kickPlayer = nullptr; }
    virtual void onKicked() {}                         ///< the ball is in play again
};

/// Each half begins with one, and play after each goal.
struct CMatchState_MidfielderKickoff final : CMatchBaseState {
    using CMatchBaseState::CMatchBaseState;
    ENUM_INSIDE(SubState, waitOpenScore, waitDeploy, waitKickoff, kickoff)
    SubState state = SubState::waitDeploy;
    XNumber startTime;                                 ///< seconds in it; `waitDeploy` counts on from the one before
    FIELDS_WITH_BASE(CMatchState_MidfielderKickoff, CMatchBaseState, state, startTime)

  protected:
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
};

struct CMatchState_ThrowIning final : CSetPiece {
    using CSetPiece::CSetPiece;

  protected:
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void onKicked() override;

  private:
    void deploy();
};

struct CMatchState_GoalKick final : CSetPiece {
    using CSetPiece::CSetPiece;

  protected:
    void OnEnter() override;

  private:
    void placeSide(CMatchTeam& team);
};

struct CMatchState_CornerKick final : CSetPiece {
    using CSetPiece::CSetPiece;

  protected:
    void OnEnter() override;

  private:
    CPlayer* chooseTaker() const;
    void placeSide(CMatchTeam& team);
};

struct CMatchState_PenaltyKick final : CSetPiece {
    using CSetPiece::CSetPiece;
    ENUM_INSIDE(SubState,
        None, Wait2UpdatePoss, Wait2Deploy, Idle, Wait2Kick, Wait2Catch, Wait2GoalKick, Wait2Cheers, Wait2Runing)
    SubState mSubState = SubState::None;
    XNumber mWaitTime;
    CPlayer* gk = nullptr;                             ///< who has to save it
    FIELDS_WITH_BASE(CMatchState_PenaltyKick, CSetPiece, mSubState, mWaitTime, gk)

    bool attackerShouldIdle() const { return mSubState != SubState::Wait2Kick; }
    // The ball has gone past the goal, or in.
    void onKickOut() { waitFor(SubState::Wait2GoalKick); }
    void onGoal() { waitFor(SubState::Wait2Cheers); }
    /// Where a shot goes that is aimed at a part of the goal: see `penaltyTarget`.
    XVector3 getShootTargetPoint(XVector2 inputPointNormal) const;

  protected:
    void OnEnter() override;
    void OnLeave() override;

  private:
    CPlayer* chooseTaker() const;
    void deploy();
    void placeSide(CMatchTeam& team);
    void waitFor(SubState next);
};

/// Direct ones follow fouls, indirect ones offsides.
struct CMatchState_FreeKick final : CSetPiece {
    using CSetPiece::CSetPiece;
    static constexpr XNumber AngleFreeKick = 60;       ///< degrees to either side of the way to the goal
    XVector3 mKickPoint;
    std::vector<CPlayer*> wallPlayers;                 ///< the tallest first
    FIELDS_WITH_BASE(CMatchState_FreeKick, CSetPiece, mKickPoint, wallPlayers)

    // A pass may go there.
    bool checkPosInRightArea_pass(XVector3 pos) const;
    bool checkPosInRightArea_passHigh(XVector3 pos) const;

  protected:
    void OnEnter() override;
    void OnLeave() override;
    void onKicked() override;

  private:
    XVector3 goal() const;                             ///< the middle of its line
    bool isTowardsGoal(XVector3 pos) const;
    void placeSide(CMatchTeam& team);
    XVector2 ballPoint() const;
};

/// Who does something best; the first of equals.
CPlayer* bestAt(const CMatchTeam& team, PropertyType type, bool withKeeper = true);
