#include "match/running/arrival.h"

#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "config/tables/contact.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "match/running/arrival_times.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

XNumber GetInterruptAheadTime(const Player& man, XNumber timeInterruptAhead) {
    XNumber time = XIntMath::Min(timeInterruptAhead, man.animation.length - man.animation.time);
    if (const Area3DDataConfigItem* const touch = man.getCurA3dCfg())
        time = XIntMath::Max(0, XIntMath::Min(time, touch->totalLen - touch->preJudgeTimeOut - SyncSetting::ms066));
    return time;
}

Freed getLeftTime(const Player& man, bool ahead33ms) {
    const FreeMoveConfig& settings = FreeMoveConfig::Singleton();
    const XVector2 from = ahead33ms ? man.GetPredictPosition(SyncSetting::ms066).xz() : man.position2D();
    if (!contains(settings.inferGoalTypeEnums, man.executionCom.mCurrentActionGoalType)) return {0, from};
    XNumber time = (1 - man.animation.share()) * man.animation.length;
    if (ahead33ms) time = XIntMath::Max(0, time - SyncSetting::ms033);
    if (time != 0) time = GetInterruptAheadTime(man, settings.interruptAheadTime);
    return {time, from + man.motionEntity.playerRealVelocity.xz().normalized() * man.SpeedValue * time};
}

namespace {

/// What all times of a run begin with.
struct RunThere {
    RunSituation run;
    XNumber left;                                      ///< seconds until he may begin
    XNumber slower;                                    ///< seconds that a slow sprint costs him on a long way

    RunThere(const Player& man, XVector2 target, bool refProperty, bool ahead33ms) {
        const FreeMoveConfig& settings = FreeMoveConfig::Singleton();
        const auto [time, from] = getLeftTime(man, ahead33ms);
        const XNumber sprint = man.property->manager_property.extension_Speed.sprintSpeed;
        const bool isEqual = FuncSwitchConfig::Singleton().Toggle_FreeMoveFarDistanceSpeed;
        const Motion& motion = man.motionEntity;
        left = time;
        run = {motion.moveState, man.SpeedValue, XVector2::Distance(from, target), Math2D::Angle_Dir2Dir(man.Forward2D, target - from),
               motion.feetStatus, isEqual ? settings.freeMovePredictSpeed : sprint};
        const XNumber beyond = run.distance - settings.FreeMoveAddSpeed_R;
        if (refProperty && beyond > 0 && man.match->kind.runsByAbility)
            slower = XIntMath::Max(0, beyond / sprint - beyond / settings.FreeMoveSpeedUpSpeed);
    }
    XNumber negative() const { return times().getArrivePointTimeNegative(run) + left; }
    XNumber passThrough() const { return times().getArrivePointTimePassThrough(run) + left + slower; }
    XNumber passThroughReal() const { return times().getArrivePointTimePassThroughReal(run) + left + slower; }

  private:
    static const FreeMoveVagueTopGoalModule& times() { return FreeMoveVagueTopGoalModule::Instance(); }
};

}  // namespace

XNumber getFreeMoveArriveTimeNegative(const Player& man, XVector2 target, bool ahead33ms) {
    return RunThere(man, target, false, ahead33ms).negative();
}
XNumber getFreeMoveArriveTimePassThrough(const Player& man, XVector2 target, bool refProperty, bool ahead33ms) {
    return RunThere(man, target, refProperty, ahead33ms).passThrough();
}
XNumber getFreeMoveArriveTimePassThroughReal(const Player& man, XVector2 target, bool refProperty, bool ahead33ms) {
    return RunThere(man, target, refProperty, ahead33ms).passThroughReal();
}
XNumber earliestArrival(const Player& man, XVector2 target, bool refProperty, bool ahead33ms) {
    const RunThere there(man, target, refProperty, ahead33ms);
    return XIntMath::Min(there.passThrough(), there.negative());
}

XNumber getFreemoveArriveTimeTable(const Player& man, XVector2 target, bool ahead33ms) {
    const Football& ball = *man.ball;
    const Player* const kicker = ball.pLastKickPlayer();
    const bool isForHim = man.team->readyController() == &man && kicker && kicker->camp == man.camp &&
                          ball.CheckKickType(BallKickType::PassThrough);
    const bool runsThrough = man.motionEntity.moveType == MoveType::RunInTime || isForHim ||
                             ball.CheckKickType(BallKickType::PassThroughHigh);
    return runsThrough ? getFreeMoveArriveTimePassThrough(man, target, false, ahead33ms)
                       : earliestArrival(man, target, false, ahead33ms);
}

XNumber getFreemoveArriveTimeTableAndSpeed(const Player& man, XVector2 target, bool isUseTable) {
    XNumber speed = man.property->manager_property.extension_Speed.sprintSpeed;
    const XVector2 way = target - man.position2D();
    if (!FreeMoveConfig::Singleton().noUsePassThroughAmend) {
        const Player* const kicker = man.ball->pLastKickPlayer();
        const auto& rates = PassBallConfig::Singleton().arriveFrame;
        const bool isThrough = man.ball->isPassThroughKickBall() && kicker && kicker->team == man.team;
        const auto& rate = isThrough ? rates.passThroughSpeedRate : rates.noPassThroughSpeedRate;
        const bool waits = man.WhetherGetBall == WhetherGetBall::NotGetBall && man.team->shouldGetBallNegative;
        speed *= waits ? rate.getMiddle() : rate.getValue(XVector2::Angle(man.motionEntity.playerRealVelocity.xz(), way));
    }
    const XNumber time = XVector2::Distance(man.position2D(), target) / speed;
    return isUseTable ? XIntMath::Max(time, getFreemoveArriveTimeTable(man, target, false)) : time;
}

XVector2 ForesightPositionBySpeed(const Player& man, XNumber time) {
    return man.position2D() + man.motionEntity.playerRealVelocity.xz() * time;
}

XVector2 expectDir(const Player& man) {
    const Motion& motion = man.motionEntity;
    const XVector2 way = motion.pMoveTargetPoint.xz() - man.position2D(), run = motion.realVelocity;
    const XNumber near = motion.moveTypeConfig ? motion.moveTypeConfig->disIdle : 0;
    if (man.IsFreeMoveTypeGoal() && way.magnitude() > near) return way.normalized();
    return run.magnitude() > FreeMoveConfig::Singleton().FreeMoveSpeedType_Slow ? run.normalized() : man.Forward2D;
}
