#pragma once
// Restarts that one man takes with everybody in his place: throw-in, goal kick, corner. Free kicks and penalties, which
// derive from `SetPiece` too, have headers of their own.
//
// All of them place the ball and both sides in their first frame, and wait until the taker has played the ball. None
// plays it for him: when his time is up, his side's countdown tells the user's input or his tree.
#include <functional>

#include "football/camera_state.h"
#include "football/moves.h"
#include "match/states/match_state.h"

struct SetPiece : MatchBaseState {
    Player* kickPlayer = nullptr;                      ///< who takes it
    FIELDS_WITH_BASE(SetPiece, MatchBaseState, kickPlayer)

  protected:
    bool mNeedResetCamera = false;                     ///< the user's camera looks along his arrow

    /// He has the ball, and his side steers him.
    void take(Player* taker);
    /// His arrow lies on the ground before the ball.
    void aim(XVector3 ball, XVector3 towards);
    void lookAlongAim();                               ///< the stick's axes are those of a picture behind the arrow
    /// The user who takes it himself looks along the arrow, and the stick's axes turn with him until the kick.
    void followAim(CameraStateEnum camera);
    /// Once a frame while he aims. The arrow goes as soon as the taker has chosen his kick.
    void updateAim(bool hasChosen);
    void resetCamera();
    /// The user wants another taker: the curtain falls for that. By then the kick may have been taken, or its time be up.
    void changeTaker(std::function<void()> change);
    void showControls();                               ///< again, once the picture is that of the kick
    virtual bool isTaken() const;
    /// The nearest direction that is no more than `most` degrees from `middle`.
    static XVector3 limitAim(XVector3 middle, XVector3 direction, XNumber most);

  private:
    void showMap(bool shown);
};

/// The ball lies where it went out, at least three metres from the goal line. The man whose place is nearest throws it.
struct MatchState_ThrowIning final : SetPiece {
    ENUM_INSIDE(SubState, delay, waitKicking, kicking)
    SubState state = SubState::delay;
    FIELDS_WITH_BASE(MatchState_ThrowIning, SetPiece, state)

    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;

  private:
    void deploy();
    void placeSides(const Player* thrower);
};

/// The goalkeeper kicks from the side of his goal on which the ball went out.
struct MatchState_GoalKick final : SetPiece {
    ENUM_INSIDE(SubState, delay, waitKicking, kicking)
    SubState state = SubState::delay;
    FIELDS_WITH_BASE(MatchState_GoalKick, SetPiece, state)

    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;
    XVector3 fixArrowDirection(XVector3 direction) override;   ///< 60 degrees from the way to the other goal

  private:
    void deploy();
    void placeSide(MatchTeam& team);
};

/// What the state `eCornerKick` is entered with.
struct CornerKickParam {
    bool NeedReplay = false;                           ///< how the ball went out is shown again first
    XNumber RealTime;                                  ///< match time of that
    FIELDS(CornerKickParam, NeedReplay, RealTime)
};

struct MatchState_CornerKick final : SetPiece, ISetParam<CornerKickParam> {
    ENUM_INSIDE(SubState, replay, delay, waitKicking, kicking)
    SubState state = SubState::delay;
    CornerKickParam mParam;
    FIELDS_WITH_BASE(MatchState_CornerKick, SetPiece, state, mParam)

    void setParam(CornerKickParam param) override { mParam = param; }
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;
    Player* getKickPlayer() override { return kickPlayer; }
    void ChangeKickPlayer(int playerId) override;
    XVector3 fixArrowDirection(XVector3 direction) override;   ///< into the pitch, 45 degrees from the goal line

  private:
    Player* chooseTaker() const;
    void deploy();
    void placeSides();
    void placeTaker(FeetStatus foot);
    XVector3 ballPoint() const;
};
