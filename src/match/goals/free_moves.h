#pragma once
// Running without the ball: a sequence of goals, which `Top_FreeMoves` in the trees shows in its order.
//
//     FreeMovePre          where he runs to in this frame: round others, onside, on the pitch
//     FreeMoveDataDeal     how: kind of run, speed, direction of his legs
//     FreeMoveStop         the first of these that has to do something begins its motion:
//     FreeMoveIdle         he brakes hard, he is there,
//     FreeMoveMulti        he steps round his point with his eyes elsewhere,
//     FreeMoveTransMoves   or he runs
//
// The first two write what they find into the record that all goals below a head goal share, `GoalStateData::FreeMove`.
#include "match/goals/goal.h"
#include "match/goals/goal_data.h"

struct Motion;

struct XGoal_FreeMoveBase : XBaseActionGoal {
    void onEnter() override;
    void onSaveInput() override;                       ///< his way now, to see later whether it has changed

  protected:
    GoalStateData::FreeMove& data() const;
    Motion& motion() const;

    /// Whether he may break off the touch that he plays, once the ball has left his foot. Nothing when he plays none.
    std::optional<bool> FreeMoveAfterKickBreakRule() const;
    /// The stride that he is in leads over to the planned change without a jump.
    bool IsConfortable() const;
    /// The run that begins may not be replaced for a while, unless it is only the old one again.
    void setShutActionTime();
    void noteExpectedSpeed(FreeMoveSpeedType aim);
};

// ---- shared with the dribble goals ----

/// The ball has left his foot, and the touch goes on to turn a user's man away from where the stick points by now.
bool turnsAstray(const Player& man);
/// He may break off a dribble: the ball has left his foot, straight ahead, or he turns astray.
bool CheckCanBreakDribble(const Player& owner);
/// Who turns right round turns by the side on which the ball is.
XNumber GetCorrectAngle(const Player& owner, XVector2 forward, XNumber paramAngle);
/// He has to be there soon, for his team's sake. WRITES as the judgement of defenders does.
bool IsUrgencyAction(Player& owner, bool useDefence);
/// A number for a change, for reports.
int GetActionId(MoveState start, MoveState end, FreeMoveSpeedType startSpeed, FreeMoveSpeedType endSpeed, int angle);
