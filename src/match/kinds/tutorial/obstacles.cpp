/*
 * Turns rows of the barrier table into things that stand on the tutorial's pitch. `create` picks a
 * row of `kinds` by style and checks the count of numbers, and `build` then makes panels, boards,
 * small goals and conditions. Each frame `logicUpdate` first brings the state up to date, from the
 * obstacle it follows and from its own condition, and then runs the style's own work, such as
 * bouncing the ball. Conditions made here refer back to their obstacle, so it must not go before
 * them.
 */
#include "match/kinds/tutorial/obstacles.h"

#include "config/cells.h"
#include "config/settings/ball.h"
#include "core/format.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/ball/lofted_kick.h"
#include "match/ball/possession.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/pitch/ground_component.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "math/geometry2d.h"

using namespace MatchNewbie;
using enum BarrierStateEnum;

/// What makes one style different from the others.
struct ObstacleBase::Kind {
    BarrierStyleIdEnum style;
    size_t count;                                      ///< of numbers in `position`
    // Either function may be null: the style then has nothing to build, or nothing to do each
    // frame.
    void (*build)(ObstacleBase&, MatchPractice_Newbie&) = nullptr;
    void (*everyFrame)(ObstacleBase&, MatchPractice_Newbie&, XNumber deltaTime) = nullptr;
    bool hasStates = true;                             ///< else it is always the same
};

namespace {

/// What is no number counts as 0.
XNumber numberIn(std::string_view text) {
    try {
        return XNumber::Parse(text);
    } catch (const std::invalid_argument&) {
        return 0;
    }
}

// ---- panels ----

/// Upright, `low` and `high` above the ground, from one side of a point to the other. At 0 degrees it looks along x.
GoalWall panelAt(XVector2 place, XNumber angle, XNumber width, XNumber low, XNumber high) {
    // At angle 0, width 4 around (10, 5) runs from (10, 7) to (10, 3). The corners go low, high,
    // high, low, and `holdMen` relies on the first and last being at the bottom.
    const XVector2 side = XVector2::up.rotate(angle) * (width / 2), a = place + side, b = place - side;
    GoalWall panel{{a.x, low, a.y}, {a.x, high, a.y}, {b.x, high, b.y}, {b.x, low, b.y}};
    panel.onInit();
    return panel;
}

void hitPanels(ObstacleBase& one, MatchPractice_Newbie& match, XNumber) {
    for (const GoalWall& panel : one.panels) {
        if (bounceBall(panel, match)) {
            constexpr int thud = 10;
            // Read after the bounce, so it is the count that the ball has now.
            // `Condition_obstacle_block` compares it with the ball's to see that this touch came
            // off the board.
            one.bounceKick = match.ball->kickedCount;
            match.playSound2D(thud);
        }
        holdMen(panel, match);
    }
}

/// Bricks stand side by side. The row begins half a brick off its middle when their number is even.
void buildWall(ObstacleBase& one, MatchPractice_Newbie& match) {
    // A reference: the aimed angle is written back into `numbers`. It is worked out once, while
    // building, and does not turn with the ball later.
    XNumber& angle = one.numbers[3];
    if (const int aim = int(one.numbers[2]); aim == 1 || aim == 2) {   // square to the way from the ball to a goal
        const MatchTeam& owner = aim == 1 ? *match.TeamA : *match.TeamB;
        angle += Math2D::Angle_Dir2Dir(XVector2::right, owner.OwnDoor->getCenter() - match.ball->position2D());
    }
    // Without extras there is one brick; a negative number gives none.
    const int bricks = one.config.ext.empty() ? 1 : std::max(0, int(one.extra(0)));
    for (int i = 0; i < bricks; ++i) {
        // The division is between whole numbers. 3 bricks lie at 0.5, 0 and -0.5 along the row, 4
        // bricks at 0.5, 0, -0.5 and -1.
        const XNumber along = XNumber::half * ((bricks - 1) / 2) - XNumber::half * i;
        one.panels.push_back(panelAt(one.point(0) + XVector2::up.rotate(angle) * along, angle, ObstacleBase::brickWidth, 0,
                                     ObstacleBase::brickHeight));
    }
}

// ---- parts of a goal ----

GoalDoor& goalOf(MatchPractice_Newbie& match, XNumber number) { return *(number == 0 ? match.TeamA : match.TeamB)->OwnDoor; }

/// The mouth has two rows of six sections: 0 to 5 under the bar, 10 to 15 along the ground.
struct Section {
    const DoorPlane& mouth;
    int number;

    XVector3 topLeft(XNumber before) const { return corner(before, 0, isUpper() ? mouth.pos03.y : middle()); }
    XVector3 downRight(XNumber before) const { return corner(before, 1, isUpper() ? middle() : mouth.pos04.y); }

  private:
    bool isUpper() const { return number <= 9; }
    XNumber middle() const { return (mouth.pos04.y + mouth.pos03.y) / 2; }
    /// `before`: metres from the goal line towards the pitch.
    XVector3 corner(XNumber before, int column, XNumber y) const {
        // Towards the pitch is a greater x at the goal on the negative side and a smaller one at
        // the other.
        const XNumber x = mouth.pos04.x < 0 ? mouth.pos04.x + before : mouth.pos04.x - before;
        // The last digit is the column, counted from `pos04`. With z from -3.6 to 3.6 a column is
        // 1.2 wide, so section 12 reaches from -1.2 to 0.
        return {x, y, mouth.pos04.z + (mouth.pos01.z - mouth.pos04.z) / 6 * (number % 10 + column)};
    }
};
constexpr XNumber beforeGoal = 0.15_x;

GoalBoard boardBetween(XVector3 topLeft, XVector3 downRight) {
    // Heights come from y and widths from z. The difference in x goes just into the centre, and
    // absolute values serve both goals, whichever way z runs.
    return {(topLeft + downRight) / 2, XIntMath::Abs(topLeft.y - downRight.y), XIntMath::Abs(topLeft.z - downRight.z)};
}

void buildTarget(ObstacleBase& one, MatchPractice_Newbie& match) {
    const Section section{goalOf(match, one.numbers[0]).GetForwardPlane(), int(one.numbers[1])};
    // The upper corner lies 0.15 before the goal line and the lower one on it. `scoresThrough`
    // measures at the x of the first.
    const XVector3 topLeft = section.topLeft(beforeGoal), downRight = section.downRight(0);
    one.board = boardBetween(topLeft, downRight);
    one.con = scoresThrough(topLeft, downRight);
}

void buildBlock(ObstacleBase& one, MatchPractice_Newbie& match) {
    const DoorPlane& mouth = goalOf(match, one.numbers[0]).GetForwardPlane();
    // The two numbers are the upper left and the lower right section, so a board may cover
    // several. 1 and 13 span three columns at full height. Both corners have the same distance
    // from the goal line, which keeps the board parallel to it.
    const GoalBoard& board = one.board = boardBetween(Section{mouth, int(one.numbers[1])}.topLeft(beforeGoal),
                                                      Section{mouth, int(one.numbers[2])}.downRight(beforeGoal));
    one.panels = {panelAt(board.center.xz(), 0, board.width, board.center.y - board.height / 2, board.center.y + board.height / 2)};
    one.con = misses(one);
}

// ---- a small goal. It is as open to the pitch's middle as the big ones ----

void buildDoor(ObstacleBase& one, MatchPractice_Newbie&) {
    const XNumber angle = one.numbers[2], half = ObstacleBase::smallGoalWidth / 2, top = ObstacleBase::smallGoalHeight;
    const auto corner = [&](XNumber behind, XNumber y, XNumber side) {
        // Corners are laid out around the origin, with depth along x and width along z, then
        // turned and moved to the obstacle's point.
        return one.point(0).x0z() + XVector3(behind, y, side).rotate(angle);
    };
    const XNumber back = ObstacleBase::smallGoalDepth;
    one.door.emplace(DoorType::LeftDoor, corner(0, 0, -half), corner(0, top, -half), corner(0, top, half), corner(0, 0, half),
                     corner(back, 0, -half), corner(back, top, -half), corner(back, top, half), corner(back, 0, half));
    one.con = scoresIn(one);
}

void watchDoor(ObstacleBase& one, MatchPractice_Newbie& match, XNumber) {
    const Football& ball = *match.ball;
    const XVector3 velocity = (ball.position - ball.lastPosition) * SyncSetting::logic_fps;
    // A goal stays noted until `ResetGoal`, and the small goal is not asked again before that.
    if (!one.hasGoal) one.hasGoal = one.door->updateBall(ball.lastPosition, ball.position, velocity);
}

// ---- a machine plays the ball in, once. Until then nobody goes for it ----

XVector2 aimOfMachine(const ObstacleBase& one, const GameMatch& match) {
    const int mode = int(one.extra(0));
    // A man who is not on the pitch counts as standing at the origin.
    const auto placeOf = [&](size_t part) {
        const Player* const player = match.GetPlayer(int(one.extra(part)));
        return player ? player->position2D() : XVector2();
    };
    // Modes 1 and 2 take one coordinate from a player, 3 takes both, and others read plain
    // numbers. "2,30,5" aims at x = 30 and at the y of player 5.
    return {mode == 1 || mode == 3 ? placeOf(1).x : one.extra(1), mode == 2 || mode == 3 ? placeOf(2).y : one.extra(2)};
}

void playBallIn(const ObstacleBase& one, GameMatch& match) {
    Football& ball = *match.ball;
    const XVector2 target = aimOfMachine(one, match);
    const auto speed = PassActionDataModule::Instance().GetPassThroughHighSpeedData(
        XVector2::Distance(target, ball.position2D()), ball.position.y, BiographyPointType::None, 0);
    const XVector3 velocity = PassActionDataModule::velocity(speed, ball.position, target);
    KickResult flight = GetPassThroughHighResult(velocity, ball.position.y, FootballConfig::Singleton().passThroughHighAccelerate, speed.ax);
    // No player is named as the kicker, and the kick asks not to be counted, as it is not a touch
    // by anybody.
    ball.Kick(nullptr, velocity, {.result = &flight, .addKickCount = false});
    constexpr int soundOfMachine = 69;
    match.playSound2D(soundOfMachine);
}

void runMachine(ObstacleBase& one, MatchPractice_Newbie& match, XNumber) {
    if (one.state == Active) {
        // Leaving Active at once is what makes it play a single ball until the state is reset.
        one.state = Success;
        playBallIn(one, match);
    }
    // Comes after the shot, so men may go for the ball from the same frame on.
    match.godGetBall->disable = one.state < Success;
}

// ---- lines and areas ----

void buildLine(ObstacleBase& one, MatchPractice_Newbie&) {
    const LineRules usual;
    // Parts that the row leaves out keep the defaults of `LineRules`. A part that is there but is
    // no number becomes 0, which is a rule of its own.
    const auto rule = [&](size_t part, int otherwise) { return int(one.extra(part, otherwise)); };
    one.con = crossesLine(one.point(0), one.point(1), one.config.target,
                          {rule(4, usual.checkSide), rule(5, usual.author), rule(6, usual.affect)});
}
/// It may still change its mind, so its state does too.
void watchLine(ObstacleBase& one, MatchPractice_Newbie&, XNumber) {
    if (one.state <= Ready) return;
    one.con->active = true;
    // `updateState` moves on just from Active. This runs after it and also turns Failure into
    // Success or back, when the line judges again.
    if (one.con->result != ConditionResult::Continue) one.state = one.con->result == ConditionResult::Success ? Success : Failure;
}

void buildFollowLine(ObstacleBase& one, MatchPractice_Newbie& match) {
    // Looked up once, while building, so the man must be in the match by then. `place` uses him as
    // well.
    one.followPlayer = match.findPlayer(int(one.numbers[0]));
    one.con = keepsPaceWith(one.followPlayer, one.config.target, {one.extra(2), int(one.extra(0)), int(one.extra(1))});
}

using enum BarrierStyleIdEnum;
// Styles are found by their first field, so the order of rows is free. The number beside it must
// fit what the builder reads: two for each point, or the numbers it takes by index.
constexpr ObstacleBase::Kind kinds[] = {
    {Quadrangle, 8, [](ObstacleBase& one, MatchPractice_Newbie&) { one.con = staysInArea(one, one.config.target); }},
    {Line, 4, buildLine, watchLine},
    {Pyramid, 2},
    {Wall, 4, buildWall, hitPanels, false},
    {Door, 3, buildDoor, watchDoor},
    {Target, 2, buildTarget},
    {Block, 3, buildBlock, hitPanels, false},
    {BallMachine, 3, nullptr, runMachine},
    {FollowLine, 1, buildFollowLine, nullptr, false},
    {AnimateLine, 4},
};

}  // namespace

// ---- what a ball and a man do at a panel ----

bool bounceBall(const GoalWall& panel, GameMatch& match) {
    Football& ball = *match.ball;
    // Looks ahead from where the ball is to where it will be one step later, so that it turns
    // before it gets through.
    if (!panel.crossWall(ball.position, ball.GetPredictPos(SyncSetting::interval))) return false;
    // Read before the ball is reset. Half the speed is lost: 20 metres a second come back as 10.
    const XVector3 velocity = panel.inverseDir(ball.curVelocity) * XNumber::half;
    ball.reset(ball.position);
    ball.Kick(nullptr, velocity);
    // `Condition_Pass` and `Condition_Shoot` recognise a rebound by this type.
    ball.SetKickType(BallKickType::ObstacleWall);
    return true;
}

void holdMen(const GoalWall& panel, GameMatch& match) {
    constexpr XNumber band = XNumber::half;            // metres on either side
    const XVector3 foot = (panel.Pos01 + panel.Pos04) / 2;
    for (Player* player : match.playerList) {
        const XVector3 last = player->motionEntity.playerLastPosition, now = player->position(), from = now - foot;
        // Who has not moved needs no holding, and who is beyond the ends passes by. At width 3, a
        // man 1.4 from the middle gives 2.8 and is held; at 1.6 it is 3.2 and he goes on.
        if (last == now || XIntMath::Abs(2 * XVector3::Dot(from, panel.right)) > panel.width) continue;
        if (XIntMath::Abs(XVector3::Dot(from, panel.normal)) > band) continue;
        // Of his last step just the part along the panel remains, so he slides along it: 0.2 along
        // and 0.1 across becomes 0.2 along.
        player->TransportTo((last + XVector3::Project(now - last, panel.right)).xz());
        // The direction stored points from the man towards the panel, on either side of it.
        const bool isBehind = XVector3::Dot(player->position() - foot, panel.normal) < 0;
        player->obstacleWallBlockData = {(isBehind ? panel.normal : -panel.normal).xz(), match.realTimePassed};
    }
}

// ---- all of them ----

std::unique_ptr<ObstacleBase> ObstacleBase::create(const StoryBarrierConfigItem& row) {
    const auto kind = std::ranges::find(kinds, BarrierStyleIdEnum(row.styleId), &Kind::style);
    if (kind == std::end(kinds)) return nullptr;
    std::vector<XNumber> numbers;
    // An empty cell gives no numbers at all, which fits none of the styles. A row with the wrong
    // count is logged and gives null; an unknown style gives null silently.
    if (!row.position.empty()) for (const std::string_view part : splitAt(row.position, ',')) numbers.push_back(numberIn(part));
    if (numbers.size() == kind->count) return std::unique_ptr<ObstacleBase>(new ObstacleBase(row, *kind, std::move(numbers)));
    XLogger::LogErrorFormat("match/StoryBarrier {0}: position needs {1} numbers", row.id, int(kind->count));
    return nullptr;
}

ObstacleBase::ObstacleBase(const StoryBarrierConfigItem& row, const Kind& kind, std::vector<XNumber> given)
    : config(row), kind(kind), numbers(std::move(given)) {
    const auto isState = [](int entry) { return entry >= int(Standby) && entry <= int(Failure); };
    // Five entries, one for each state that the obstacle it follows can be in. A wrong entry is
    // just reported here; `followed` reads it as Active.
    if (row.state.size() == 5 && !std::ranges::all_of(row.state, isState))
        XLogger::LogErrorFormat("StoryBarrier.csv state 配置错误: {0}", row.id);
}

bool ObstacleBase::isSwitchedOn(size_t index) const {
    const auto parts = splitAt(config.ext, ',');
    // On is the rule: a missing part counts as on, and just the exact text "0" turns it off.
    return index >= parts.size() || parts[index] != "0";
}
XNumber ObstacleBase::extra(size_t index, XNumber usual) const {
    const auto parts = splitAt(config.ext, ',');
    // `usual` stands in for a part that is missing, not for one that cannot be read, which gives
    // 0.
    return config.ext.empty() || index >= parts.size() ? usual : numberIn(parts[index]);
}

XVector2 ObstacleBase::place() const {
    switch (style()) {
        case Pyramid: case Wall: case Door: case BallMachine: return point(0);
        case Target: case Block: return board.center.xz();
        // Just x means something for this line, since it reaches across the whole pitch.
        case FollowLine: return {followPlayer ? followPlayer->position().x : 0, 0};
        default: return {};
    }
}

std::optional<::Quadrangle> ObstacleBase::rect() const {
    if (style() != BarrierStyleIdEnum::Quadrangle) return {};
    return ::Quadrangle{point(0), point(1), point(2), point(3)};
}

/// One that belongs to nobody is there for the user.
TeamCamp ObstacleBase::scorers() const { return !config.ext.empty() && extra(0) == 0 ? TeamCamp::B : TeamCamp::A; }

void ObstacleBase::build(MatchPractice_Newbie& match) {
    if (kind.build) kind.build(*this, match);
    if (!con) return;
    con->refObstacleId = config.id;
    // The line to keep pace with has no states of its own, so it does not wait for one.
    con->active = state > Ready || style() == FollowLine;
}

// ---- its state ----

BarrierStateEnum ObstacleBase::followed() const {
    // The other one's state is the index. `setPreObstacle` keeps the pointer just when there are
    // five entries, which makes this access valid.
    const int entry = config.state[size_t(preObstacle->state)];
    return entry >= int(Standby) && entry <= int(Failure) ? BarrierStateEnum(entry) : Active;
}

void ObstacleBase::setPreObstacle(const ObstacleBase* pre) {
    preObstacle = config.state.size() == 5 ? pre : nullptr;
    if (preObstacle) state = followed();
}

void ObstacleBase::updateState() {
    // Up to Active it goes along with the obstacle before it. Success and Failure stay, whatever
    // that one does, until `resetState`.
    if (state <= Active && preObstacle) state = followed();
    if (!con) return;
    // Judged after following: if the other obstacle has just taken it out of Active, its
    // condition's result does not count in this frame.
    if (state == Active && con->result != ConditionResult::Continue)
        state = con->result == ConditionResult::Success ? Success : Failure;
    con->active = state > Ready;
}

void ObstacleBase::resetState() {
    // Reads the present state of the obstacle it follows, so that one should be reset first.
    // Otherwise an old Success there could carry over into the new attempt.
    state = preObstacle ? followed() : Active;
    if (!con) return;
    con->reset();
    con->active = state > Ready;
}

void ObstacleBase::logicUpdate(XNumber deltaTime, MatchPractice_Newbie& match) {
    // States come first, so a ball machine that has just become Active shoots in the same frame.
    if (kind.hasStates) updateState();
    if (kind.everyFrame) kind.everyFrame(*this, match, deltaTime);
}

void ObstacleBase::showPause(bool isPaused) {
    enum { always, onlyInPlay, onlyInPauses };
    // While Active, `onlyInPlay` shows it when not paused and `onlyInPauses` when paused. In other
    // states the latter is hidden, and the rest keep `isShown` as it was.
    if (state == Active && config.showPause != always) isShown = isPaused == (config.showPause == onlyInPauses);
    else if (config.showPause == onlyInPauses) isShown = false;
}

void ObstacleBase::ResetGoal() {
    hasGoal = false;
    if (door) door->reset();
}
