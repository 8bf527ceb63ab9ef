#include "coach/player/defending.h"

#include "coach/ai/view.h"
#include "coach/goals/goal.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/team/coach_mode.h"
#include "coach/team/match_team.h"
#include "match/rules/defender_judgement.h"
#include "match/rules/meeting.h"
#include "match/rules/momentum.h"

/// The ball is at somebody's feet, not on its way.
static bool isCarried(const CFootball& ball) {
    return ball.CheckKickType(BallKickType::Dribble) || ball.CheckKickType(BallKickType::StopBall);
}

XVector2 GetLinePos(const CPlayer& owner, const CPlayer& attacker, XNumber ownSpeed, XVector2 referDir, XVector2 fp) {
    const CFootball& ball = *owner.match.ball;
    const XVector2 velocity = (attacker.targetMovePoint - attacker.position2D()).normalized() * attacker.moveSpeed;
    const XNumber speed =
        speedOnWay(velocity, referDir, owner.position2D() - fp, ball.CheckKickType(BallKickType::Pass));
    const bool waitsForBall = !isCarried(ball) && owner.match.GameStateType() == MatchStateEnum::eRunning;
    return Meeting{.start = fp, .way = referDir,
                   .speed = std::min(speed, CPlayerConfig::Singleton().moveSpeed.FastSpeed),
                   .delay = waitsForBall ? ball.GetBallRunTimeByDistance(XVector2::Distance(ball.position2D(), fp)) : 0}
        .with(owner.position2D(), ownSpeed);
}

namespace {

struct Judge : CoachMode {
    static XNumber now(const CPlayer& player) { return player.match.realTimePassed; }
    static const CFootball& ball(const CPlayer& player) { return *player.match.ball; }
    static XVector2 soon(const CPlayer& player) { return player.PredictPoint(); }
    static XVector2 attackFrom(const CPlayer& player) { return GetCoachFP(player); }
    static XVector2 classicPoint(CPlayer& player) { return player.GetDefencePointClassic(); }
    static XNumber sprintSpeed(const CPlayer&) { return CPlayerConfig::Singleton().moveSpeed.FastSpeed; }
    static bool isEffectiveAt(CPlayer& player, XVector2 place, bool was, bool isNearGoal, bool canBe) {
        return CheckEffectiveDefence(player, place, was, isNearGoal, canBe);
    }
    static const CPlayer* nearest(const CMatchTeam& team, XVector2 place) { return team.GetNearest(place); }
    static StableState runOf(const CPlayer& player) { return player.stableState; }
};
using Judgement = DefenderJudgement<Judge>;

}  // namespace

bool CPlayer::IsFpCloseBackLine(std::optional<XVector2> point) { return Judgement::isFpCloseBackLine(*this, point); }
bool CPlayer::CheckHas(std::optional<XVector2> point) { return Judgement::isEffective(*this, point, false); }
bool CPlayer::CheckCanBe(std::optional<XVector2> point) { return Judgement::isEffective(*this, point, true); }
XVector2 CPlayer::GetFuturePoint() const { return Judgement::futurePoint(*this); }
bool CPlayer::CanMeetAttack(XVector2 fp, bool isFp) { return Judgement::canMeet(*this, fp, isFp); }

bool CPlayer::CanDefend_Point(XVector2 point, bool isIn) {
    const XNumber depth = XIntMath::Abs(team->OwnDoor->getCenter().x - point.x);
    const XNumber near = XIntMath::Interpolation(depth, 15, 20, 4, 10);
    return Judgement::canDefend(*this, point, isIn ? near + 2 : near, isIn ? near : near + 1);
}

bool CPlayer::CanDefend_Fp(XVector2 fp) {
    const XNumber now = match.realTimePassed;
    if (std::exchange(cacheTime_defenceCanDefend, now) == now) return canDefend_fp;
    return canDefend_fp = CanDefend_Point(fp, canDefend_fp);
}

bool calConditionDefenderCannotDefence(const CMatchTeam& team, CPlayer& steered, XVector2 fp, XVector2 attackDir) {
    const bool isInDuel = steered.CurrentHeadGoalType == CXGoalHeadTypeEnum::Top_ManualSteal;
    return Judgement::cannotDefend(team, steered, fp, attackDir, steered.match.ball->GetBasePosition(),
                                   isInDuel ? team.oppTeam->GetControllPlayer() : nullptr);
}

XVector2 CPlayer::GetDefencePointClassic() {
    const XNumber now = match.realTimePassed;
    if (std::exchange(cacheTime_defencePointClassic, now) == now) return defencePointClassic;
    const CPlayer* const attacker = oppTeam->GetControllPlayer();
    if (!attacker) return defencePointClassic = {};
    const XNumber fast = CPlayerConfig::Singleton().moveSpeed.FastSpeed;
    const bool runsAtPass = team->GetControllPlayer() == this && !isCarried(*match.ball);
    const XVector2 fp = GetCoachFP(*this);
    defenceDirClassic = attacker->team->GetAttackDir(fp);
    const XVector2 point =
        GetLinePos(*this, *attacker, runsAtPass ? XIntMath::Max(7, moveSpeed) : fast, defenceDirClassic, fp);
    const bool isSameAttacker = std::exchange(attackerLast_defencePointClassic, attacker->ID) == attacker->ID;
    return defencePointClassic = withoutJump(point, fp, defenceDirClassic, disOld_defencePointClassic, isSameAttacker);
}

void CPlayer::updateDefenceActive() {
    const XVector2 velocity = (targetMovePoint - position2D()).normalized() * moveSpeed;
    updateMomentum(defenceActive, stableState, XVector2::Dot(velocity, GetAttackDir()), 18, 18);
}
