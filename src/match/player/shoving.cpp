// Two who touch: who shoves whom aside, and who gives way when they stand in one another.
#include "config/settings/constants.h"
#include "config/settings/match.h"
#include "config/tables/contact.h"
#include "config/tables/flags.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/ball_line.h"
#include "match/game_match.h"
#include "match/player/collisions.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/running/free_move.h"
#include "math/near.h"
#include "modules/goal_tables.h"

using enum XGoalHeadTypeEnum;

namespace {

constexpr XNumber reach = 0.8_x;                       // metres from which on bodies touch

XNumber strong(const Player& player) { return player.property->GetPropertyValue(PropertyType::strong); }

bool slides(const Player& player) {
    return player.isInActionGoal(XGoalTypeEnum::SlideTackle) || player.isInActionGoal(XGoalTypeEnum::SlideTackle_Fake);
}
/// Whatever he touches with his foot stays where it is for him.
void move(Player& player, XVector3 way, Player& by) {
    player.setPosition(player.position() + way);
    Motion& motion = player.motionEntity;
    motion.kickMotionOffset += way;
    motion.pBePhysicShoveTime = player.match->realTimePassed;
    motion.pBePhysicShoveByWho = &by;
}

// ---- in a duel for the ball one shoves the other aside ----

bool wannaShoveOther(const Player& player, const Player& other) {
    const auto steps = [](const Player& man) {
        return man.isInActionGoal(XGoalTypeEnum::StepBlock1) || man.isInActionGoal(XGoalTypeEnum::StepBlock2) ||
               man.isInActionGoal(XGoalTypeEnum::StopBlockInDribble);
    };
    return player.isInShoveEvent() && !isInKickAnimation(other) && !steps(player) && !steps(other);
}

/// Metres a frame, for one who is so much stronger.
XNumber longestShove(XNumber lead) {
    if (lead < -10) return 0;
    if (lead <= 30) return XIntMath::Interpolation(lead, -10, 30, 0.02_x, 0.04_x);
    if (lead <= 60) return XIntMath::Interpolation(lead, 30, 60, 0.04_x, 0.05_x);
    return XIntMath::Interpolation(lead, 60, 100, 0.05_x, 0.06_x);
}

/// Twice in each stride it is drawn anew who is stronger.
void drawStrength(Player& player, const Player& other) {
    Motion& motion = player.motionEntity;
    const XNumber share = player.MotionNorTime();
    const bool begins = share <= 0.1_x, isHalfWay = share >= XNumber::half && share <= 0.6_x;
    const bool runs = FreeMoveTypeMoudle::Instance().IsMoveStateByHash(player.animation.hash, MoveState::ForwardMove);
    if ((!begins && !isHalfWay) || (!runs && player.Goal() != Top_GetBall) || motion.isLastResultType == begins) return;
    motion.isLastResultType = begins;
    const XNumber chance = PropertyFight::Attribution_difference(
        strong(player), strong(other), MatchCommonConfig::Singleton().attributionConfig.ShoveFightConfig);
    motion.isPhysicShoveStrong = XRandom::Success(chance * 100);
}

/// Aside, until the other one is out of the way of his shoulder.
void physicShove(Player& player, Player& other) {
    Motion &mine = player.motionEntity, &his = other.motionEntity;
    if (his.isInProtectedBallState && other.SpeedValue <= 3) return;
    const XNumber now = player.match->realTimePassed;
    const bool goesOn = mine.timeShoveOther == now - SyncSetting::interval;
    const XNumber angle = XVector2::Angle(GetManualStealDribbleDir(other), player.position2D() - other.position2D());
    if (angle > (goesOn ? 135 : 105) || other.IsGKAndInPenaltyArea()) return;
    const XVector3 shoulder = player.position() + player.forward() * (reach - 0.1_x), way = other.position() - shoulder;
    if (way.magnitude() >= reach) return;

    drawStrength(player, other);
    const XNumber aside = XVector3::Dot(way, player.right()), ahead = XVector3::Dot(way, player.forward());
    const XNumber wide = XIntMath::Sqrt(reach * reach - ahead * ahead),
                  most = longestShove(strong(player) - strong(other));
    const XNumber step = !mine.isPhysicShoveStrong ? XNumber::zero
                         : aside >= 0              ? XIntMath::Min(wide - aside, most)
                                                   : XIntMath::Max(-wide - aside, -most);
    move(other, player.right() * step, player);
    mine.timeShoveOther = now;
    if (his.kickMotionOffset.magnitude() >= 0.2_x) his.pPlanRunList.clear();
}

// ---- two who stand in one another ----

enum class GivesWay { Undecided, First, Second };

/// A ball that has just been won may still count as the loser's. A user's man goes after it, and is not carried off by that one.
bool hasWonBall(const Player& player) {
    return player.Goal() == Top_GetBall && player.IsManualControll() && player.ball->pLastKickPlayer() == &player;
}

/// He plays the ball, or is about to.
bool comesFirst(const Player& player, const Player& other) {
    if (hasWonBall(player) || hasWonBall(other)) return hasWonBall(player);
    if (player.Goal() == Top_GetBall && player.match->authorityController == &player) return true;
    const auto* const touch = player.getCurA3dCfg();
    if (!touch) return false;
    if (touch->isGoalkeepers()) return true;
    return touch->isDribble() && touch->preJudgeTime / touch->totalLen >= player.MotionNorTime();
}

/// Whoever plays the ball sooner keeps his place; who evades gives way.
GivesWay whoGivesWay(const Player& first, const Player& second) {
    GivesWay answer = GivesWay::Undecided;
    const Motion &mine = first.motionEntity, &his = second.motionEntity;
    const XNumber farthest = ConstConfig::Singleton().MaxTouchBallDistance;
    if (mine.kickMotionOffset.magnitude() > farthest) answer = GivesWay::First;    // he has lost his touch anyway
    else if (his.kickMotionOffset.magnitude() > farthest) answer = GivesWay::Second;

    if (his.stepBlockSuccess) {
        answer = GivesWay::First;
    } else if (mine.stepBlockSuccess) {
        answer = GivesWay::Second;
    } else {
        const auto untilTouch = [](const Player& player) {
            const auto* const touch = player.getCurA3dCfg();
            return touch ? touch->preJudgeTimeOut - player.CurMotionTime() : XNumber(1000);
        };
        const XNumber myTime = untilTouch(first), hisTime = untilTouch(second);
        if (myTime != hisTime) answer = myTime < hisTime ? GivesWay::Second : GivesWay::First;
        if (comesFirst(first, second)) answer = GivesWay::Second;
        else if (comesFirst(second, first)) answer = GivesWay::First;
    }

    const auto evades = [](const Player& player) { return player.Goal() == Top_Avoid || player.Goal() == Top_AvoidPush; };
    if (evades(first)) answer = GivesWay::First;
    if (evades(second)) answer = GivesWay::Second;
    return answer;
}

/// How much of the way apart the second one goes, 0 or 1. Where nothing else decides it is the weaker one, and they
/// measure themselves from time to time only.
XNumber shareOfSecond(Player& first, Player& second) {
    XNumber& share = first.motionEntity.pBodyPhysicShoveValue;
    const GivesWay answer = whoGivesWay(first, second);
    if (answer != GivesWay::Undecided) return share = answer == GivesWay::Second ? 1 : 0;
    DelayPhysicShove& measured = first.delayUpdatePhysicShove;
    if (!measured.couldUpdate(&second, first.match->realTimePassed)) return share;
    const XNumber chance = PropertyFaircounterforce1::calValue(strong(first), strong(second));
    const bool wins = XRandom::Success(chance * 100);
    return share = wins && chance >= MatchCommonConfig::Singleton().strong_value ? 1 : 0;
}

void separate(Player& first, Player& second, XNumber overlap) {
    const XVector3 between = second.position() - first.position();
    const XVector3 way = between == XVector3::zero ? first.right() : between.normalized();     // even from one spot
    const XVector3 apart = way * (overlap * 10 * SyncSetting::interval);
    const XNumber share = shareOfSecond(first, second);
    move(first, -(apart * (1 - share)), second);
    move(second, apart * share, first);
}

/// They stand in one another as far as they did before one shoved.
void meet(Player& first, Player& second, XNumber distance) {
    if (wannaShoveOther(first, second)) physicShove(first, second);
    else if (wannaShoveOther(second, first)) physicShove(second, first);
    const bool isSlim = first.Goal() == Top_Avoid ||
                        InCollection(first.executionCom.mCurrentActionGoalType, ChildGoalType::IsStopBall);
    const XNumber overlap = (isSlim ? 0.4_x : 0.6_x) - distance;
    if (overlap > 0) separate(first, second, overlap);
}

}  // namespace

void updatePhysicShove(GameMatch& match) {
    if (!match.stateConfig || match.stateConfig->physicshove == 0) return;
    const auto forgets = [](Player& player) {
        if (!player.isInShoveEvent()) player.motionEntity.isPhysicShoveStrong = false;
    };
    const std::vector<Player*>& men = match.playerList;
    for (size_t i = 0; i < men.size(); ++i) {
        Player& first = *men[i];
        if (match.amIAssignedWallPlayer(first)) continue;
        forgets(first);
        for (size_t j = i + 1; j < men.size(); ++j) {
            Player& second = *men[j];
            if (isFarther(first.position(), second.position(), reach) || match.amIAssignedWallPlayer(second) || slides(first) || slides(second)) continue;
            forgets(second);
            meet(first, second, XVector3::Distance(first.position(), second.position()));
        }
    }
}

XNumber getPhysicShoveDis(const Player& player) {
    if (player.isInShoveEvent()) return 0.75_x;
    return player.motionEntity.blockOutData.inBlockState || player.match->authorityController == &player ? 0.7_x : 0.6_x;
}
