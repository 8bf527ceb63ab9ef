/*
 * Judges attempts of the tutorial with small objects whose `check` answers Continue, Fail or
 * Success. `getConditionById` makes those for a whole step; `crossesLine`, `staysInArea` and their
 * neighbours make those of obstacles. Goals arrive through `onGoal`, apart from `check`, so
 * conditions that need one store it until they are asked. Others compare `kickedCount` with a
 * remembered number to tell a new touch from one already judged. What has to outlast a frame sits
 * in fields, and `reset` prepares it for the next attempt.
 */
#include "match/kinds/tutorial/conditions.h"

#include "core/lists.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/pitch/ground_component.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "math/geometry2d.h"

namespace MatchNewbie {

using enum ConditionResult;

// The concrete type is known here and lost once the pointer becomes a `ConditionBase`, so this is
// the moment to store which field list belongs to the object. Conditions made another way would
// lack it.
template <class T, class... Arguments> static std::unique_ptr<T> make(Arguments&&... arguments) {
    auto made = std::make_unique<T>(std::forward<Arguments>(arguments)...);
    made->memory = T::template fieldList<>;
    return made;
}

XVector2 ConditionBase::getCheckPoint(const GameMatch& match) const {
    // The number 2 is taken first and 1 next, so neither can serve as a player's `ID` here. Where
    // no man is found, the ball's present position stands in.
    if (checkType == 2) return match.ball->GetBasePositionPre();
    const Player* const watched = checkType == 1 ? match.GetPlayTeam()->GetControllPlayer()
                                  : checkType    ? match.GetPlayer(checkType) : nullptr;
    return watched ? watched->position2D() : match.ball->position2D();
}

namespace {

// ---- of a whole step. "Own" is the side that has the ball at first ----

struct StepCondition : ConditionBase {
    FIELDS_WITH_BASE(StepCondition, ConditionBase)

  protected:
    // Nobody counts as not other, so callers may pass null. With a man given, `initPlayer` must be
    // set, which the conditions check beforehand.
    bool isOther(const Player* man) const { return man && man->camp != initPlayer->camp; }
    /// Whoever has played the ball a frame ago.
    static const Player* kicker(const Football& ball) { return ball.isKickedLastTime() ? ball.pLastKickPlayer() : nullptr; }
    // The goal meant is the one that the opponents of `initPlayer` defend.
    bool willScore(const MatchPractice_Newbie& match) const {
        return match.ball->willIntoDoor(*initPlayer->oppTeam->OwnDoor, 0);
    }
};

/// The ball gets from one own man to the next. Each pass counts.
struct Condition_Pass final : StepCondition {
    Player* checkPlayer = nullptr;                     ///< whom it must leave next
    FIELDS_WITH_BASE(Condition_Pass, StepCondition, checkPlayer)

    ConditionResult check(MatchPractice_Newbie& match) override {
        using enum BallKickType;
        constexpr BallKickType plays[] = {Pass, PassThrough, PassHigh, PassThroughHigh, StopBall, Dribble, Shoot};
        // Without a man to start from there is nothing to judge.
        if (!checkPlayer) return Continue;
        const Football& ball = *match.ball;
        Player *const holder = ball.controlledPlayer(), *const last = ball.pLastKickPlayer();
        // Moves the starting point to the receiver. After a pass from A to B the ball must leave B
        // next, so B holding it for further frames does not count again.
        const auto goesOnTo = [&](Player* mate) {
            checkPlayer = mate;
            return Success;
        };
        // A new own man has the ball under control and was not the last to kick it. This comes
        // before the failures, so a ball that reached him off a wall still counts.
        if (holder && holder != checkPlayer && !isOther(holder) && holder != last) return goesOnTo(holder);
        if (ball.CheckKickType(ObstacleWall) || isOther(holder)) return Fail;
        if (!kicker(ball)) return Continue;
        // A mate may play on at once without ever controlling the ball. His own touch then proves
        // that the pass arrived, provided it is one of `plays`.
        if (last != checkPlayer && !isOther(last) && contains(plays, ball.LastKickType())) return goesOnTo(last);
        return isOther(last) ? Fail : Continue;
    }
    void onReset() override { checkPlayer = initPlayer; }
};

/// Remembers who has scored until it is asked.
struct GoalCondition : StepCondition {
    // Empty means no goal since the last question. The conditions below take it out with
    // `std::exchange`, so one goal gives one answer.
    std::optional<TeamCamp> scorers;
    FIELDS_WITH_BASE(GoalCondition, StepCondition, scorers)
    void onGoal(TeamCamp camp) override { scorers = camp; }
    void onReset() override { scorers.reset(); }
};

// Succeeds with a goal for the side of `initPlayer`. Fails when the other side scores or gets the
// ball, or when the shot has come to nothing.
struct Condition_Shoot final : GoalCondition {
    FIELDS_WITH_BASE(Condition_Shoot, GoalCondition)

    /// An own goal of the others is no shot.
    void onGoal(TeamCamp camp) override {
        if (!initPlayer) return;
        // If the side has neither a shot nor a penalty in its statistics, the goal is booked for
        // the opponents, and `check` then answers Fail.
        const MatchStatiticsData& shots = *initPlayer->team->statiticsData;
        const bool hasShot = shots.shootKickCount != 0 || shots.penaltyCount != 0;
        scorers = hasShot ? camp : initPlayer->team->oppositeCamp();
    }
    ConditionResult check(MatchPractice_Newbie& match) override {
        using enum BallKickType;
        if (!initPlayer) return Continue;
        // A goal is judged before the ball, whose state after it could otherwise spoil a success.
        if (const auto goal = std::exchange(scorers, std::nullopt)) return *goal == initPlayer->camp ? Success : Fail;
        const Football& ball = *match.ball;
        if (isOther(ball.controlledPlayer()) || isOther(kicker(ball))) return Fail;
        const bool cameOff = ball.CheckKickType(PostBounceKick) || ball.CheckKickType(ObstacleWall);
        const bool isSpent = ball.CheckKickType(Shoot) && ball.curVelocity == XVector3::zero;
        // A ball off the post or a wall, or a shot that lies still, ends the attempt unless it is
        // still going to cross the line. Off the post and heading in therefore means Continue.
        return (!cameOff && !isSpent) || willScore(match) ? Continue : Fail;
    }
};

/// He wins the ball.
struct Condition_Defend final : StepCondition {
    FIELDS_WITH_BASE(Condition_Defend, StepCondition)
    ConditionResult check(MatchPractice_Newbie& match) override {
        const Football& ball = *match.ball;
        // `initPlayer` is the attacker here, so "other" is the defending side. One touch is
        // enough, control is not needed, and there is no way to fail.
        return initPlayer && (isOther(kicker(ball)) || isOther(ball.controlledPlayer())) ? Success : Continue;
    }
};

// The defending side must win the ball by a slide tackle; getting it in another way fails.
struct Condition_SlideTackle final : StepCondition {
    FIELDS_WITH_BASE(Condition_SlideTackle, StepCondition)
    ConditionResult check(MatchPractice_Newbie& match) override {
        if (!initPlayer) return Continue;
        const Football& ball = *match.ball;
        if (const Player* const tackler = kicker(ball); isOther(tackler)) {
            // Two kinds of touch may come from a tackle, and the tackler's current goal tells
            // whether it was one. If that does not fit, the attempt goes on unless his side
            // already controls the ball.
            const bool isTackle = ball.CheckKickType(BallKickType::SlideTackle) || ball.CheckKickType(BallKickType::Capsule);
            if (!isTackle) return Fail;
            if (tackler->Goal() == XGoalHeadTypeEnum::Top_SlideTackle) return Success;
        }
        return isOther(ball.controlledPlayer()) ? Fail : Continue;
    }
};

/// The goalkeeper keeps his goal clean.
struct Condition_GK final : GoalCondition {
    FIELDS_WITH_BASE(Condition_GK, GoalCondition)
    ConditionResult check(MatchPractice_Newbie& match) override {
        using enum BallKickType;
        if (!initPlayer) return Continue;
        // An empty optional equals no camp, so without a goal the check runs on. A goal for the
        // other camp is taken out too, but does not decide anything.
        if (const auto goal = std::exchange(scorers, std::nullopt); goal == initPlayer->camp) return Fail;
        const Football& ball = *match.ball;
        if (ball.isKickedLastTime()) {
            constexpr BallKickType parried[] = {CatchingBallKeepOff, Capsule, PostBounceKick};
            if (ball.CheckKickType(CatchingBallSuccess)) return Success;
            // A parried ball is a save only if it is not still on its way in. Otherwise the
            // attempt stays open until the goal falls or the danger is over.
            if (contains(parried, ball.LastKickType()) && !willScore(match)) return Success;
        }
        // A ball at rest inside the pitch is no more danger. One whose last kick type is `Reset`
        // is left out, as it may lie still without having been played.
        const bool isSpent = !ball.CheckKickType(Reset) && ball.curVelocity == XVector3::zero && match.comGround->CheckIn(ball.position);
        return isOther(ball.controlledPlayer()) || isSpent ? Success : Continue;
    }
};

/// Attack and defence: the user's side has to score first.
struct Condition_AandD final : GoalCondition {
    FIELDS_WITH_BASE(Condition_AandD, GoalCondition)
    ConditionResult check(MatchPractice_Newbie&) override {
        // The camp is compared with A itself and not with `initPlayer`, so this one works without
        // a ball player.
        const auto goal = std::exchange(scorers, std::nullopt);
        return !goal ? Continue : *goal == TeamCamp::A ? Success : Fail;
    }
};

/// An arrow shows to whom he shall pass, and the ball has to get across a line on the way there.
struct Condition_DynamicArrow final : ConditionBase {
    enum { ahead = 62 };                               // there the arrow points to where the receiver shall run
    explicit Condition_DynamicArrow(int conId) : conId(conId) {}

    const int conId;
    Player *from = nullptr, *to = nullptr;
    // A higher `kickedCount` later on means that the ball was played after the choice, not just
    // carried.
    int judgeSuccessBallKickedCount = 0;               ///< the ball's touches when these two were chosen
    int guideAchieveCount = 0;                         ///< how often it was carried across, while he is guided
    // Scratch space for the draw, refilled before each use, and therefore not in the field list.
    std::vector<Player*> tmpPlayers;
    FIELDS_WITH_BASE(Condition_DynamicArrow, ConditionBase, from, to, judgeSuccessBallKickedCount, guideAchieveCount)

    ConditionResult check(MatchPractice_Newbie& match) override {
        // `from` is null at the start and after a reset, which is when a new pair is chosen. `to`
        // stays null if there is no second man, and then nothing is judged.
        if (!from) initReferPlayers(match);
        if (!from || !to) return Continue;
        TutorialArrow& arrow = match.dynamicArrow;
        // Both men move, so the arrow is laid anew each frame.
        place(arrow);
        // Ends this pair: the arrow goes, both men are forgotten, and the next `check` chooses
        // again.
        const auto begin = [&](ConditionResult answer) {
            arrow.isShown = false;
            onReset();
            return answer;
        };
        const Player* const receiver = match.TeamA->readyController();
        // Comes before the gate: a ball kicked towards another receiver fails even if it has
        // crossed the line.
        if (match.ball->isKickedLastTime() && receiver && receiver != to) return begin(Fail);
        if (!hasPassedGate(match.ball->position2D())) return Continue;
        // Across the line with a touch since the choice is a pass. Without one the ball was
        // carried, which gives no success here.
        if (match.ball->kickedCount > judgeSuccessBallKickedCount) return begin(Success);
        if (match.isGuiding()) {
            arrow.isShown = false;
            // While more are needed, a new pair is drawn. With 3 needed, the first and second
            // carry draw again and the third leaves the pair standing.
            if (++guideAchieveCount < match.getNeedCompleteNum()) onReset();
        }
        return Continue;
    }
    // `guideAchieveCount` is left as it is, since it has to add up over several pairs.
    void onReset() override { from = to = nullptr; }

  private:
    /// DRAWS the receiver, from those who are not too near if there are any.
    void initReferPlayers(MatchPractice_Newbie& match) {
        constexpr XNumber tooNear = 6;
        MatchTeam& team = *match.TeamA;
        // While he is guided, the man nearest to the ball passes. Otherwise, or if there is none,
        // it is the one about to control the ball, then the one being steered.
        if (match.isGuiding()) from = team.GetNearest(match.ball->position);
        if (!from) from = team.readyController() ? team.readyController() : team.GetControllPlayer();
        if (!from) return;
        const auto draw = [&](XNumber beyond) {
            tmpPlayers.clear();
            for (Player* player : team.playerList)
                if (player != from && XVector2::Distance(player->position2D(), from->position2D()) > beyond) tmpPlayers.push_back(player);
            if (!tmpPlayers.empty()) to = tmpPlayers[size_t(XRandom::Range(0, int(tmpPlayers.size())))];
        };
        draw(tooNear);
        // Every distance is greater than -1, so this draw takes in all mates. With mates 3 and 5
        // metres away the first draw finds nobody and the second picks one of the two.
        if (!to) draw(-1);
        match.dynamicArrow.isShown = true;
        judgeSuccessBallKickedCount = match.ball->kickedCount;
    }

    /// The line lies square to the pass, some part of the way along it.
    bool hasPassedGate(XVector2 ball) const {
        // This sets the length of `side`, which does not change the answer: the test below asks
        // for the side of the endless line, not whether the ball passed between its ends.
        constexpr XNumber halfDis = 6;
        const XVector2 a = from->position2D(), b = to->position2D(), side = (b - a).normalized().cross() * halfDis;
        // Between men at x = 0 and x = 24 the line lies at 20 for number 61, at 21 for 62 and at 8
        // for 60.
        const XVector2 middle = conId == 61      ? a / 6 + b * 5 / 6
                                : conId == ahead ? a * 1 / 8 + b * 7 / 8
                                                 : a * 2 / 3 + b * 1 / 3;
        const XVector2 end = middle - side, line = middle + side - end;
        // Angles of opposite sign mean that the ball is on the other side than the passer. Zero,
        // right on the line, counts as across.
        return Math2D::Angle_Dir2Dir(line, a - end) * Math2D::Angle_Dir2Dir(line, ball - end) <= 0;
    }

    void place(TutorialArrow& arrow) const {
        XVector2 target = to->position2D();
        // Just the arrow is moved, 10 metres towards the opponents' end. `hasPassedGate` goes on
        // measuring to where the receiver stands.
        if (conId == ahead) target += (to->oppTeam->GetBottomLine() > 0 ? XVector2::right : XVector2::left) * 10;
        const XVector2 start = from->position2D(), way = target - start;
        arrow.place = (start + target) / 2;
        arrow.angle = Math2D::Angle_Dir2Dir(XVector2::right, way);
        // An eighth of the length, but at most 2: 12 metres give 1.5, and from 16 metres on it
        // stays 2.
        arrow.scale = XIntMath::Min(2, way.magnitude() / 4 / 2);
    }
};

// ---- of obstacles ----

struct Condition_Line final : ConditionBase {
    // Answers when the watched point crosses the segment from `point1` to `point2`. `rules` say
    // which way is right, which balls count and what the answer is good for.
    Condition_Line(XVector2 from, XVector2 to, LineRules rules) : point1(from), point2(to), rules(rules) {}

    const XVector2 point1, point2;
    const LineRules rules;
    // This is where the point was first seen, last judged or last excluded, not where it was a
    // frame ago. The path tested runs straight from there to now.
    std::optional<XVector2> lastPos;                   ///< of what it watches
    FIELDS_WITH_BASE(Condition_Line, ConditionBase, lastPos)

    bool affectResult() const override { return rules.affect == 1; }
    bool affectSuccess() const override { return rules.affect == 2; }
    bool affectFail() const override { return rules.affect == 3; }
    void onReset() override { lastPos.reset(); }

    ConditionResult check(MatchPractice_Newbie& match) override {
        if (!active || isDecided()) return Continue;
        const XVector2 now = getCheckPoint(match);
        const bool watchesBall = checkType == 0 || checkType == 2, isCarried = match.ball->controlledPlayer();
        if (watchesBall && ((rules.author == 1 && !isCarried) || (rules.author == 0 && isCarried))) {
            // A ball that does not count still moves the starting point along. Otherwise a
            // crossing made while it was excluded would be judged as soon as it counts again.
            lastPos = now;
            return Continue;
        }
        // The first frame after a reset just notes the place; there is no path to test yet.
        if (!lastPos) lastPos = now;
        else if (Math2D::Point_Cross_SegmentAndSegment(*lastPos, now, point1, point2)) judge(now);
        return result;
    }

  private:
    /// It tells its answer once. One that counts only one way may still change its mind to that.
    bool isDecided() const {
        if (result == Continue) return false;
        // With `affect` 2 a failure is not final: it is repeated each frame until a crossing the
        // right way turns it into Success. With 3 it is the other way round.
        return rules.affect == 2 ? result == Success : rules.affect == 3 ? result == Fail : true;
    }
    void judge(XVector2 now) {
        const auto sideOf = [&](XVector2 point) { return Math2D::Angle_Dir2Dir(point2 - point1, point - point1); };
        const XNumber before = sideOf(*lastPos), after = sideOf(now);
        if (before * after >= 0) return;               // it has only touched the line
        // Example with `checkSide` 1: from an angle of 30 to one of -20 the product is negative,
        // so the line was crossed, and -20 after it means Success. The way back gives Fail. With
        // `checkSide` 0 the sign before the crossing counts, so both answers swap.
        const bool isRight = rules.checkSide == 1 ? after < 0 : rules.checkSide == 0 ? before < 0 : true;
        result = isRight ? Success : Fail;
        lastPos = now;
    }
};

// Fails in each frame in which the watched point is outside while the area is on, and has no
// success of its own. The obstacle must be a quadrangle, as `rect` is empty for other styles.
struct Condition_obstacle_rect final : ConditionBase {
    explicit Condition_obstacle_rect(const ObstacleBase& area) : area(area) {}
    const ObstacleBase& area;
    FIELDS_WITH_BASE(Condition_obstacle_rect, ConditionBase)
    ConditionResult check(MatchPractice_Newbie& match) override {
        return !active || area.rect()->checkIn(getCheckPoint(match)) ? Continue : Fail;
    }
};

struct Condition_obstacle_block final : ConditionBase {
    explicit Condition_obstacle_block(const ObstacleBase& board) : board(board) {}
    const ObstacleBase& board;
    int judgeReferBallKickedCount = 0;                 ///< the touch for which it has failed
    FIELDS_WITH_BASE(Condition_obstacle_block, ConditionBase, judgeReferBallKickedCount)
    ConditionResult check(MatchPractice_Newbie& match) override {
        const Football& ball = *match.ball;
        const bool isStopped = ball.CheckKickType(BallKickType::Other) || board.bounceKick == ball.kickedCount;
        // One touch fails once. If touch 7 came off the board, 7 is remembered and later frames
        // with the same count answer Continue.
        if (!isStopped || judgeReferBallKickedCount == ball.kickedCount) return Continue;
        judgeReferBallKickedCount = ball.kickedCount;
        return Fail;
    }
    void onReset() override { judgeReferBallKickedCount = 0; }
};

// Waits for a goal, then asks whether the ball went through one part of the mouth. The answer
// stays the same until the reset.
struct Condition_obstacle_target final : ConditionBase {
    Condition_obstacle_target(XVector3 topLeft, XVector3 downRight) : topLeftPoint(topLeft), downRightPoint(downRight) {}
    const XVector3 topLeftPoint, downRightPoint;
    bool isGoal = false;
    XVector3 ballLastPos, ballPos;                     ///< of the goal
    FIELDS_WITH_BASE(Condition_obstacle_target, ConditionBase, isGoal, ballLastPos, ballPos)

    void onGoal(TeamCamp) override;
    void onReset() override { isGoal = false; }
    ConditionResult check(MatchPractice_Newbie&) override {
        if (!isGoal) return Continue;
        const XVector3 way = ballPos - ballLastPos;
        const XNumber along = topLeftPoint.x - ballLastPos.x;
        // Follows the ball's last step to the plane of `topLeftPoint`. From (50, 1, 0) to (54, 2,
        // 2) with the plane at x = 52, `along` is 2, so y = 2 * 1 / 4 + 1 = 1.5 and z = 2 * 2 / 4
        // + 0 = 1.
        const XNumber y = along * way.y / way.x + ballLastPos.y, z = along * way.z / way.x + ballLastPos.z;
        // Which z is the smaller depends on the goal, so they are sorted. The heights are not:
        // `topLeftPoint` must be the upper corner.
        const auto [low, high] = std::minmax(topLeftPoint.z, downRightPoint.z);
        return y >= downRightPoint.y && y <= topLeftPoint.y && z >= low && z <= high ? Success : Fail;
    }
};
// Both positions are stored at once, because the ball may be elsewhere by the next `check`. The
// call brings no match along, hence `GameMatch::current`.
void Condition_obstacle_target::onGoal(TeamCamp) {
    const Football& ball = *GameMatch::current->ball;
    isGoal = true;
    ballLastPos = ball.lastPosition;
    ballPos = ball.position;
}

struct Condition_obstacle_door final : ConditionBase {
    explicit Condition_obstacle_door(ObstacleBase& smallGoal) : smallGoal(smallGoal) {}
    ObstacleBase& smallGoal;
    bool hasGoal = false;                              ///< and it has been told
    FIELDS_WITH_BASE(Condition_obstacle_door, ConditionBase, hasGoal)
    ConditionResult check(MatchPractice_Newbie&) override {
        // The left side is tested first, so its own `hasGoal` is set just when the obstacle has
        // one. Success is told once although the obstacle keeps its goal.
        return smallGoal.hasGoal && !std::exchange(hasGoal, true) ? Success : Continue;
    }
    void onReset() override {
        hasGoal = false;
        // The obstacle must forget its goal too, or the next attempt would succeed at once with
        // the old one.
        smallGoal.ResetGoal();
    }
};

/// It decides nothing for the attempt: later obstacles and trees read its result.
struct Condition_obstacle_followline final : ConditionBase {
    Condition_obstacle_followline(Player* followed, FollowLineRules rules) : followPlayer(followed), rules(rules) {}
    Player* const followPlayer;
    const FollowLineRules rules;
    bool selfActive = false;                           ///< the first obstacle has been passed
    FIELDS_WITH_BASE(Condition_obstacle_followline, ConditionBase, selfActive)

    ConditionResult check(MatchPractice_Newbie& match) override {
        // Once the last obstacle has been passed, the verdict is withdrawn and the line no longer
        // matters.
        if (selfActive && match.hasPassedObstacle(rules.obstacleIdEnd)) {
            result = Continue;
            return Continue;
        }
        if (!selfActive) {
            const ObstacleBase* const first = match.getObstacleById(rules.obstacleId);
            if (!first || !first->con) return Continue;
            // From the first success on it stays active, even if that obstacle's result changes
            // later.
            selfActive = first->con->result == Success;
            if (!selfActive) result = Continue;
        }
        if (selfActive && followPlayer) judge(getCheckPoint(match).x);
        return Continue;
    }
    void onReset() override { selfActive = false; }

  private:
    /// Right behind the line he has time to catch up.
    void judge(XNumber x) {
        const bool toTheRight = followPlayer->forward().x > 0;
        const XNumber line = followPlayer->position().x;
        // With the line at x = 20 and an offset of 3, facing right: below 20 is Fail, above 23 is
        // Success. Facing left: above 20 is Fail, below 17 is Success. In between the earlier
        // result stands.
        const XNumber low = toTheRight ? line : line - rules.lazyOffset, high = toTheRight ? line + rules.lazyOffset : line;
        if (x < low) result = toTheRight ? Fail : Success;
        else if (x > high) result = toTheRight ? Success : Fail;
    }
};

}  // namespace

// ---- making them ----

bool judgesOffside(int conId) { return conId == 8; }

std::unique_ptr<ConditionBase> getConditionById(int conId, Player* ballPlayer) {
    const auto of = [&]<class T>(std::unique_ptr<T> condition) -> std::unique_ptr<ConditionBase> {
        // The ball player has to be set before `reset`, since `Condition_Pass` copies him there as
        // the first man whom the ball must leave.
        condition->initPlayer = ballPlayer;
        condition->reset();
        return condition;
    };
    switch (conId) {
        case 1: case 8: return of(make<Condition_Pass>());     // the second one also minds offsides
        case 2: return of(make<Condition_Shoot>());
        case 3: return of(make<Condition_Defend>());
        case 4: return of(make<Condition_SlideTackle>());
        case 5: return of(make<Condition_GK>());
        case 7: return of(make<Condition_AandD>());
        // This one finds its own two men at its first `check`, so the ball player is not passed
        // on.
        case 60: case 61: case 62: return make<Condition_DynamicArrow>(conId);
        default: return nullptr;
    }
}

static std::unique_ptr<ConditionBase> watching(int checkType, std::unique_ptr<ConditionBase> condition) {
    condition->checkType = checkType;
    return condition;
}
std::unique_ptr<ConditionBase> crossesLine(XVector2 from, XVector2 to, int checkType, LineRules rules) {
    return watching(checkType, make<Condition_Line>(from, to, rules));
}
std::unique_ptr<ConditionBase> staysInArea(const ObstacleBase& area, int checkType) {
    return watching(checkType, make<Condition_obstacle_rect>(area));
}
std::unique_ptr<ConditionBase> misses(const ObstacleBase& board) { return make<Condition_obstacle_block>(board); }
std::unique_ptr<ConditionBase> scoresThrough(XVector3 topLeft, XVector3 downRight) {
    return make<Condition_obstacle_target>(topLeft, downRight);
}
std::unique_ptr<ConditionBase> scoresIn(ObstacleBase& smallGoal) { return make<Condition_obstacle_door>(smallGoal); }
std::unique_ptr<ConditionBase> keepsPaceWith(Player* followed, int checkType, FollowLineRules rules) {
    // A negative offset would put `low` above `high` in `judge`.
    rules.lazyOffset = XIntMath::Abs(rules.lazyOffset);
    return watching(checkType, make<Condition_obstacle_followline>(followed, rules));
}

}  // namespace MatchNewbie
