#pragma once
#include "match/states/set_pieces.h"

/// One penalty: after a foul, or as a kick of a shoot-out. The others wait outside the area, in a shoot-out far behind.
struct MatchState_PenaltyKick final : SetPiece {
    ENUM_INSIDE(SubState,
        None, Wait2UpdatePoss, Wait2Deploy, Idle, Wait2Kick, Wait2Catch, Wait2GoalKick, Wait2Cheers, Wait2Runing)
    SubState mSubState = SubState::None;
    XNumber mWaitTime;                                 ///< seconds that are left of a waiting step
    Player* gk = nullptr;                              ///< who has to save it
    bool needAutoKick = false;                         ///< the taker's time is up
    XNumber mShootBestForce;                           ///< that the user's arrow recommends, 0 to 1
    FIELDS_WITH_BASE(MatchState_PenaltyKick, SetPiece, mSubState, mWaitTime, gk, needAutoKick, mShootBestForce)

    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;

    Player* getKickPlayer() override { return kickPlayer; }
    void ChangeKickPlayer(int playerId) override;
    XVector3 fixArrowDirection(XVector3 direction) override;   ///< the stick's, as the user sees the goal
    /// Where a shot goes that is aimed at a part of the goal: 0 to 1 across and up, half a metre beside it at the ends.
    /// (0, 0): the user has not aimed.
    XVector3 getShootTargetPoint(XVector2 inputPointNormal) const;
    bool attackerShouldIdle() const { return mSubState != SubState::Wait2Kick; }
    bool mayAim() const { return mSubState == SubState::Idle || mSubState == SubState::Wait2Kick; }
    // The ball has gone past the goal, or in: what follows begins three seconds later.
    void onKickOut() { waitFor(SubState::Wait2GoalKick); }
    void onGoal() { waitFor(SubState::Wait2Cheers); }

  private:
    bool isTaken() const override;
    bool isShootOut() const;
    Player* chooseTaker() const;
    void deploy();
    void placeSide(MatchTeam& team);
    void placeTaker();
    void prepare();
    void waitForKick();
    void waitFor(SubState next);
};
