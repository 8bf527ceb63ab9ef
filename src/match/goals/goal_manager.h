#pragma once
// Turns what is asked of a footballer into what he does.
//
// Once a frame he is asked for a head goal: by his reflexes, his user, his tree or the match state. The manager goes
// over to it, lets its tree choose an action, and starts that one, if the action that runs may be broken off: a pass is
// no longer stopped when the foot is at the ball, a run always is.
//
// `executionCom` shows the others how far things are: `expectGoalType` is asked for, `currentGoalType` runs. They
// differ for as long as the old action cannot be broken off.
#include "match/goals/goal_config.h"

struct XGoalManager {
    explicit XGoalManager(Player& owner, const XGoalConfig& config = XGoalConfig::load());

    Player& mOwner;
    XGoalConfig::Trees mHeadGoals;
    XGoalHeadTypeEnum currentStableGoal = XGoalHeadTypeEnum::Top_None;     ///< asked for in the last frame
    XNumber currentStableTime;                         ///< seconds for which he has stood where it sends him
    FIELDS(XGoalManager, currentStableGoal, currentStableTime)

    void onLogicUpdate(XGoalHeadTypeEnum inputGoalType);
    void Reset();
    void standBy();                                    ///< nothing is asked of him any more
    /// Null for one that the configuration does not have.
    TopGoal* GetHeadGoal(XGoalHeadTypeEnum type) const;
    /// Where a head goal would lead him; (0, 0) when nobody knows. MAY DRAW AND WRITE, like a check of its status.
    XVector2 GetGoalPosition(XGoalHeadTypeEnum type) const;

    /// Whether an action may begin in place of the one that runs.
    bool canExcuteGoal(XBaseActionGoal& next);
    /// Another action takes over the motion that runs: his foot is at the ball, and does something else with it.
    void goOnAs(XBaseActionGoal& action);
    /// A touch has to be given up: the ball has left its way, or an opponent will be there first.
    bool IsKickBreak();

  private:
    void changeHeadGoal(XGoalHeadTypeEnum type);
    void start(XBaseActionGoal& action);
    void setRunningHeadGoal();
    void SetRootPos_kickTime();
    void countStableTime();
};
