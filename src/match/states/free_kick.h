#pragma once
// Free kicks. Far from the goal everybody keeps to his formation; near it both sides set up as for a corner, and some
// stand in a wall.
#include "match/states/set_pieces.h"

/// Direct ones follow fouls, indirect ones offsides: from these a shot does not count. It is entered with the ball's
/// place.
struct MatchState_FreeKick final : SetPiece, ISetParam<XVector3> {
    static constexpr XNumber AngleFreeKick = 60;       ///< degrees to either side of the way to the goal
    ENUM_INSIDE(SubState, None, Wait2Kick)
    SubState mSubState = SubState::None;
    XVector3 mKickPoint;
    std::vector<Player*> wallPlayers;                  ///< the tallest first
    XNumber mShootBestForce;                           ///< that the user's arrow recommends, 0 to 1
    FIELDS_WITH_BASE(MatchState_FreeKick, SetPiece, mSubState, mKickPoint, wallPlayers, mShootBestForce)

    void setParam(XVector3 where) override;
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;

    Player* getKickPlayer() override { return kickPlayer; }
    XVector3 getKickPoint() override { return mKickPoint; }
    std::span<Player* const> getWallPlayers() override { return wallPlayers; }
    bool checkPosInRightArea_pass(XVector3 pos) override;
    bool checkPosInRightArea_passHigh(XVector3 pos) override;
    void ChangeKickPlayer(int playerId) override;
    XVector3 fixArrowDirection(XVector3 direction) override;

  private:
    bool isDirect() const { return myType == MatchStateEnum::FreeKick_Direct; }
    XVector3 goal() const;                             ///< the middle of its line
    bool isTowardsGoal(XVector3 pos) const;
    Player* planPlaces(Player* taker);
    void placeTeam(MatchTeam& team);
    void placeTaker(FeetStatus foot);
    void showAim();
};

/// What the quick free kick is entered with.
struct QuickFreeKick {
    Player* passPlayer = nullptr;                      ///< has the ball, and plays it to the place of the foul
    Player* kickPlayer = nullptr;                      ///< takes it from there
    XVector3 kickPos;
    bool oldIsDirectFreeKick = false;                  ///< it is, when nobody has kicked in time
    FIELDS(QuickFreeKick, passPlayer, kickPlayer, kickPos, oldIsDirectFreeKick)
};

/// Nobody moves to any place, and nobody waits. After five seconds it becomes an ordinary free kick.
struct MatchState_FreeKick_Quick final : MatchBaseState, ISetParam<QuickFreeKick> {
    ENUM_INSIDE(SubState, None, Wait2Pass, Wait2Kick)
    SubState mSubState = SubState::None;
    QuickFreeKick mData;
    FIELDS_WITH_BASE(MatchState_FreeKick_Quick, MatchBaseState, mSubState, mData)

    void setParam(QuickFreeKick kick) override { mData = kick; }
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    Player* getKickPlayer() override { return mData.kickPlayer; }
    XVector3 getKickPoint() override { return mData.kickPos; }
    Player* getPassPlayer() override { return mSubState == SubState::Wait2Pass ? mData.passPlayer : nullptr; }
    bool shouldPass2Point(const Player& player) { return &player == getPassPlayer(); }

  private:
    void waitForKick();
    void change2OldMode();
};
