// What a kick means for the footballers around it.
#include "config/settings/ball.h"
#include "config/settings/receiving.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "match/player/statistics.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

// Settles what a touch does to the ball and to the men around it. A touch that follows too closely
// on another man's short touch is turned into a loose ball along the run of whoever wins a contest
// of steals. The kind of kick is then read from the kicker's action or goal, opponents are tested
// on whether they can react to it, and a received pass goes into the statistics. The shared state
// is the last kicker and mLastKickType: RefreshKickType brings the kind up to date, and the other
// methods read whatever it holds when they are called.
XVector3 Football::ShortTimeKickBallCorrect(const Player* player, XVector3 velocity, XNumber deltaTime,
                                            bool isLimitGetBall) {
    const Player* const before = mLastKickPlayer;
    const FootballConfig& settings = FootballConfig::Singleton();
    using enum BallKickType;
    constexpr XNumber rolls = 5;                       // m/s
    constexpr BallKickType shortTouches[] = {Dribble, Steal, StopBall, Capsule};
    // The null checks come first because the later terms and the contest below dereference these
    // men. A second touch by the same man, or a ball already ShortTimeKickDis away from the last
    // kick, keeps its velocity.
    const bool isPoke = before && player && before != player && contains(shortTouches, mLastKickType) &&
                        (!isLimitGetBall || player->Goal() == XGoalHeadTypeEnum::Top_GetBall) &&
                        now() + deltaTime - predictStartTime < settings.ShortTimeKickTime &&
                        XVector3::Distance(lastKickData.lastKickPos, GetPredictPos(deltaTime)) < settings.ShortTimeKickDis;
    if (!isPoke) return velocity;
    const auto steals = [](const Player& man) { return man.property->GetPropertyValue(PropertyType::steals); };
    // The contest decides whose run gives the direction: if the earlier man wins, the ball leaves
    // along his way although the other one has just touched it.
    const Player& winner = PropertyFaircounterforce2::calValue(steals(*player), steals(*before)) ? *player : *before;
    const XVector3 run = winner.motionEntity.CurVelocity;
    // Below 3 his run is too slow to give a direction, so the way he faces stands in.
    const XVector3 way = (run.magnitude() < 3 ? winner.forward() : run).normalized();
    // Set ahead of both exits, so either correction leaves its time; an uncorrected kick keeps the
    // old one.
    kickTimeShortCorrect = now();
    // Pressed against the ground it hops on at their knees and heads. Where a user plays, whoever is there first can play it.
    if (isHurriedByUser(*player) || player->team->controllerType == ControllerType::Manual) return way * rolls;
    // ShortTimeKickAngle acts as a downward speed. With a velocity of 4, a ShortTimeKickSpeed of 9
    // and an angle value of 2, the ball gets 9 along the way and 2 downwards.
    return way * XIntMath::Max(velocity.magnitude(), settings.ShortTimeKickSpeed) -
           XVector3::up * settings.ShortTimeKickAngle;
}

// ---- the kind of kick ----

namespace {

struct KickOfGoal {
    XGoalHeadTypeEnum goal;
    BallKickType kick;
};
using Head = XGoalHeadTypeEnum;
// Searched by goal, and several goals share a kind. A goal without a row comes out as Other, so a
// new kicking goal needs one here.
constexpr KickOfGoal kicksOfGoals[] = {
    {Head::Top_Control, BallKickType::Dribble},
    {Head::Top_StopBall, BallKickType::StopBall},
    {Head::Top_KickOff, BallKickType::Kickoff},
    {Head::Top_ManualSteal, BallKickType::Steal},
    {Head::Top_AutoSteal, BallKickType::Steal},
    {Head::Top_InterceptBall_Normal, BallKickType::InterceptNormal},
    {Head::Top_SlideTackle, BallKickType::SlideTackle},
    {Head::Top_ThrowIn, BallKickType::ThrowIn},
    {Head::Top_Clearance, BallKickType::Clearance},
    {Head::Top_Pass, BallKickType::Pass},
    {Head::Top_PassFast, BallKickType::Pass},
    {Head::Top_StressPassBall, BallKickType::Pass},
    {Head::Top_PassHigh, BallKickType::PassHigh},
    {Head::Top_Shoot, BallKickType::Shoot},
    {Head::Top_ShootPush, BallKickType::Shoot},
    {Head::Top_ShootFlip, BallKickType::Shoot},
    {Head::Top_ShootVirtuosity, BallKickType::Shoot},
    {Head::Top_GoalKick, BallKickType::GoalKick},
    {Head::Top_CornerKick, BallKickType::CornerKick},
    {Head::Top_PassThrough, BallKickType::PassThrough},
    {Head::Top_PassThroughHigh, BallKickType::PassThroughHigh},
    {Head::Top_FreeKick, BallKickType::FreeKick},
    {Head::Top_FreeKick_PassQuickly, BallKickType::FreeKick},
    {Head::Top_PenaltyKick, BallKickType::PenaltyKick},
    {Head::Top_Pass2FreeKickArea, BallKickType::FreeKick2Point},
    {Head::Top_InterceptShootBall, BallKickType::Capsule},
};

/// Empty for a goalkeeper's save: he says himself how it ended.
std::optional<BallKickType> kickOf(const Player& kicker) {
    // The action in progress overrides the goal: PassHighHead under Top_Pass gives PassHigh, not
    // Pass.
    switch (kicker.executionCom.mCurrentActionGoalType) {
        using enum XGoalTypeEnum;
        case StopBall: case ProtectedStopBall: return BallKickType::StopBall;
        case PassHead: case PassHighKick: case PassHighHead: return BallKickType::PassHigh;
        default: break;
    }
    const Head goal = kicker.GetBasicTopGoal();
    if (goal == Head::Top_Keeper_CatchingBall) return {};
    for (const KickOfGoal& row : kicksOfGoals) if (row.goal == goal) return row.kick;
    return BallKickType::Other;
}

}  // namespace

void Football::RefreshKickType() {
    // An empty answer keeps the previous kind. mLastKickPlayer must be set before the call, since
    // it is dereferenced here.
    if (const auto kick = kickOf(*mLastKickPlayer)) setLastKickType(*kick);
}

// ---- who reacts ----

/// Team-mates see it coming. Opponents have to read it, if it is a kind of kick that can surprise them.
void Football::UpdatePlayerGetBallActive(const Player* kicker) {
    const auto& surprising = GetBallConfig::Singleton().ballKickTypesDefWeaken;
    // Without a kicker everybody is active, and the loop then leaves each man before it needs the
    // kicker's view. A null list means that any kind can surprise.
    const bool isOpen = !kicker || (surprising && !contains(*surprising, mLastKickType));
    for (Player* player : match->playerList) {
        player->getBallActive = isOpen || player->camp == kicker->camp;
        // After an AllSafe pass the opponents stay inactive without a contest.
        if (player->getBallActive || lastKickData.safeResult == PassSafeJudgeResult::AllSafe) continue;
        player->getBallActive = PropertyUnfaircounterforce2::calValue(
            player->property->GetPropertyValue(PropertyType::reaction), kicker->property->GetPropertyValue(PropertyType::view));
    }
}

// ---- the report ----

/// A pass has arrived.
void Football::countReception(Player& kicker) const {
    // `kicker` is the receiver here. His team's report takes the counts, while the PassSuccess
    // event goes to the passer's.
    MatchStatiticsData& report = *kicker.team->statiticsData;
    ++report.passRecvCount;
    report.addGoalReceiveCount(kicker.team->lastPassGoalType);
    const Player& passer = *match->lastPassPlayer;
    passer.team->statiticsData->RecordExBattleInfo(ExBattleInfo::EventType::PassSuccess, passer);
    ThreatPassCount(kicker);
    const int line = int(kicker.formationCurrent.formationLine);
    if (line >= 2 && line <= 4) ++report.midfieldersPassRecv;
    // mLastKickType must still name the pass, so the count has to come before RefreshKickType
    // takes in the receiver's own touch.
    if (mLastKickType == BallKickType::PassThrough) ++report.passThroughRecvCount;
}
