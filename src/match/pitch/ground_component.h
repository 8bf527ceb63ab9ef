#pragma once
// The pitch of a running match. It watches the ball and tells of goals, of balls that leave the pitch, and of penalties
// that come to nothing. Each is told once until the ball is placed anew.
#include "core/event.h"
#include "match/fields.h"
#include "match/pitch/match_ground.h"

struct GameMatch;

struct GroundWatchKept {
    bool enable = true;                                ///< off while a goalkeeper holds the ball
    bool checking = true;                              ///< goals and balls out of play count; only in open play
    bool mHasGoal = false;
    OutOfPlay out;
    bool hasCanJudgeShootFailure = false;              ///< a penalty is under way
    bool mNetSoundPlayed = false;
    FIELDS(GroundWatchKept, enable, checking, mHasGoal, out, hasCanJudgeShootFailure, mNetSoundPlayed)
};

struct MatchGroundComponent final : MatchGroundBase, GroundWatchKept {
    explicit MatchGroundComponent(GameMatch& match);   ///< gives both teams their goals

    Event<TeamCamp> pHandlerOnGoal;                    ///< who scored
    Event<XVector2> pHandlerOnKickOut;                 ///< where the ball is
    Event<> pHandlerOnPenaltyFailure;

    void onMsgDeploy() override;
    void onLogicUpdate(XNumber deltaTime);             ///< late in the frame, when the ball has moved on. May DRAW
    void onEnterMatchState(MatchStateEnum state);
    void onLeaveMatchState(MatchStateEnum state);
    void releaseHooks();
    TeamCamp getGoalTeamCamp(DoorType door) const;     ///< who attacks it
    XNumber getGoal2TeamBottomDistance(TeamPosition side) const;   ///< from the ball to a goal line

  private:
    bool checkPosts(XNumber deltaTime);
    bool checkDoor(GoalDoor& door, XNumber deltaTime, bool isGoalPost);
    void announceGoal(MatchTeam& scorers);
    void checkOut();

    GameMatch& match;
};
