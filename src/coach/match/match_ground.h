#pragma once
// The pitch of a coach match: goals, the frame, the net, and the lines.
#include "coach/fields.h"
#include "match/pitch/match_ground.h"

struct CGameMatch;

struct CMatchGround : MatchGroundBase {
    explicit CMatchGround(CGameMatch& match);          ///< gives both sides their goals

    CGameMatch& mOwner;
    bool enable = true;                                ///< it looks at the ball at all
    bool checking = true;                              ///< goals and balls that go out count
    bool reports = true;                               ///< not any more once the match is over
    OutOfPlay out;
    bool mHasGoal = false, mNetSoundPlayed = false;    ///< since the ball was placed
    FIELDS(CMatchGround, enable, checking, reports, out, mHasGoal, mNetSoundPlayed)

    void onLogicUpdate(XNumber deltaTime);             ///< the last thing in a frame. DRAWS
    void onMsgDeploy() override;
    void onEnterMatchState(MatchStateEnum state);
    void onLeaveMatchState(MatchStateEnum state);
    TeamCamp getGoalTeamCamp(DoorType door) const;     ///< who scores there
    XNumber getGoal2TeamBottomDistance(TeamPosition side) const;   ///< from the ball along the pitch

  private:
    bool hitsFrame(XNumber deltaTime);
    bool checkDoor(GoalDoor& door, XNumber deltaTime, bool hitFrame);
    void announceGoal(CMatchTeam& scorers);
};
