// When a goalkeeper leaves his line for the ball.
#include "config/settings/goalkeeping.h"
#include "core/lists.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/team/match_team.h"

namespace {

JudgeGKCatchingBallMovePoint& judged(const LeafView& now) { return getJudgeGKCatchingBallMovePoint(now.host); }

/// Where the opponent will play it who goes for the ball.
std::optional<XVector2> rivalsPoint(const LeafView& now) {
    using enum XGoalHeadTypeEnum;
    constexpr XGoalHeadTypeEnum playing[] = {Top_Pass, Top_PassHigh, Top_PassThrough, Top_PassThroughHigh,
                                             Top_Shoot, Top_ShootFlip, Top_ShootPush};
    const MatchTeam& opponents = *now.host.oppTeam;
    Player* const getter = opponents.GetPlayer(Top_GetBall);
    // Whoever has the goal Top_GetBall goes before the controlled player. With neither, the result
    // is empty and canCatch leaves the rival out of the count.
    Player* const rival = getter ? getter : opponents.GetControllPlayer();
    if (!rival) return {};
    // Under the goals above, or when he is getting a ball that he can stop, pMoveTargetPoint is
    // the place already; otherwise getGetballPoint works it out.
    const bool knowsPlace = contains(playing, rival->Goal()) || (rival->Goal() == Top_GetBall && IsCanStopBall(*rival));
    return knowsPlace ? rival->motionEntity.pMoveTargetPoint.xz() : getGetballPoint(*rival);
}

/// He is at the ball first.
bool canCatch(const LeafView& now) {
    const JudgeGKCatchingBallMovePoint& his = judged(now);
    if (!his.CheckPointIsInGKActiveArea(now.host)) return false;
    const std::optional<XVector2> rivals = rivalsPoint(now);
    // No rival counts as one endlessly far off, so the difference below becomes hugely negative.
    const XNumber ahead = rivals ? XVector2::Distance(*rivals, his.startPoint) : XNumber::MaxValue;
    // Both ways are measured from his own startPoint. If he has 6 to go and the rival's point lies
    // 9 away, 6 - 9 = -3, which passes when Dis_att is above -3; the time check has still to pass
    // after that.
    return XVector2::Distance(his.movePoint, his.startPoint) - ahead < GoalKeeperConfig::Singleton().Dis_att &&
           his.CheckGK2PointTime(now.host, his.movePoint);
}

}  // namespace

static constexpr Leaf leaves[] = {
    {"ConditionGKCanCatch", [](const LeafView& now) { return canCatch(now); }},
    {"ConditionIsGKActiveareaOn", [](const LeafView& now) { return judged(now).isGKActiveAreaOn(now.host); }},
    {"ConditionIsExpendgoalOn", [](const LeafView& now) { return judged(now).isExpendgoalOn(now.host); }},
    {"ConditionIsGKInReactionFrames", [](const LeafView& now) { return judged(now).IsInReactionTime(); }},
};
// Without extern, a const at namespace scope would be visible in this file only.
extern const std::span<const Leaf> goalkeepingLeaves = leaves;
