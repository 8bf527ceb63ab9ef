#pragma once
// What stands or lies on the pitch in a lesson: marked areas and lines, cones, walls, boards in a goal, small goals, the
// machine that plays the ball in. Each is a row of the table "match/StoryBarrier".
//
// Those of one group form a chain: until somebody has done what it asks for, an obstacle's state follows from that of the
// one before it. `presentation/lesson_marks.h` shows them and reads them only.
#include "config/tables/story.h"
#include "match/kinds/tutorial/conditions.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/match_wall.h"
#include "match/pitch/quadrangle.h"

ENUM(BarrierStyleIdEnum,
    Quadrangle = 1, Line = 2, Pyramid = 3, Wall = 4, Door = 5, Target = 6, Block = 7, BallMachine = 8, FollowLine = 9,
    AnimateLine = 11)
ENUM(BarrierStateEnum, Standby, Ready, Active, Success, Failure)

/// A board in a goal: some sections of its mouth.
struct GoalBoard { XVector3 center; XNumber height, width; };

struct ObstacleBase {
    struct Kind;

    // Measures in metres that walls and small goals have, whoever builds or shows them.
    static constexpr XNumber brickWidth = XNumber::half, brickHeight = 1.8_x;
    static constexpr XNumber smallGoalWidth = 2, smallGoalHeight = 1.2_x, smallGoalDepth = 0.8_x;

    /// Null for styles that nobody knows, and for a row whose numbers are not those of its style: that one is logged.
    static std::unique_ptr<ObstacleBase> create(const StoryBarrierConfigItem& row);

    const StoryBarrierConfigItem& config;
    const Kind& kind;
    BarrierStyleIdEnum style() const { return BarrierStyleIdEnum(config.styleId); }
    const ObstacleBase* preObstacle = nullptr;         ///< before it in its group
    std::unique_ptr<MatchNewbie::ConditionBase> con;   ///< null: it asks for nothing

    // ---- what it is on the pitch. It never changes, but for a line that follows somebody ----

    std::vector<XNumber> numbers;                      ///< of `position`: points are x and z, angles degrees
    std::vector<GoalWall> panels;                      ///< from which balls and men come off
    std::optional<GoalDoor> door;
    GoalBoard board;
    Player* followPlayer = nullptr;
    XVector2 point(size_t index) const { return {numbers[2 * index], numbers[2 * index + 1]}; }
    XVector2 place() const;                            ///< lines and areas are drawn from the middle of the pitch
    std::optional<Quadrangle> rect() const;            ///< of a marked area
    TeamCamp scorers() const;                          ///< who scores in a small goal
    /// Parts of `ext`: a switch is on unless it is 0.
    bool isSwitchedOn(size_t index) const;
    XNumber extra(size_t index, XNumber usual = 0) const;

    // ---- what changes ----

    BarrierStateEnum state = BarrierStateEnum::Active;
    bool isShown = true;                               ///< some are seen only while the match is paused, or only then not
    bool hasGoal = false;                              ///< a small goal: the ball is in, and no other one counts
    int bounceKick = -1;                               ///< the ball's touches after it came off the panels
    FIELDS(ObstacleBase, state, isShown, hasGoal, bounceKick)

    void setPreObstacle(const ObstacleBase* pre);
    void build(MatchPractice_Newbie& match);           ///< once, when the ball has been placed
    void resetState();                                 ///< a new attempt
    void logicUpdate(XNumber deltaTime, MatchPractice_Newbie& match);
    void showPause(bool isPaused);
    void ResetGoal();

  private:
    ObstacleBase(const StoryBarrierConfigItem& row, const Kind& kind, std::vector<XNumber> numbers);
    BarrierStateEnum followed() const;                 // the state that follows from the one before it
    void updateState();
};

/// A new velocity when the ball will have gone through the panel by the next frame: it turns before that. The first of
/// its kind that a man's last step has led into holds him.
bool bounceBall(const GoalWall& panel, GameMatch& match);
void holdMen(const GoalWall& panel, GameMatch& match);
