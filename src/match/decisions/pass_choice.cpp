#include "match/decisions/pass_choice.h"

#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "game/match/game_match.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/pass_receiver.h"
#include "match/decisions/pass_safety.h"
#include "match/decisions/team_questions.h"
#include "match/decisions/touch_fit.h"
#include "match/team/match_team.h"
#include "modules/passes.h"

/// The ball is on its way to him, and he will pass it on at once.
static bool isQuickPass(const Player& passer) {
    const Football& ball = *passer.ball;
    if (passer.match->authorityController == &passer) return passer.pInputInfo.pEnergy() > 0.95_x;
    if (passer.match->authorityController) return false;
    const auto& config = PassBallConfig::Singleton().fastKickBallConfig;
    if (passer.match->realTimePassed - passer.executionCom.lastExcuteTime > config.fastKickExcuteTime) return false;
    const XNumber away = XVector2::Distance(ball.position2D(), passer.position2D());
    return ball.GetBallRunTimeByDistance(away) <= config.fastKickTriggerTime;
}

PassParam getAutoSelectPassTargetParam(Player& passer, XNumber energy, XNumber maxDistance, bool isPassThrough) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    if (!isPassThrough) {
        const XNumber charged = energy * (maxDistance + config.commonChooseTarget.disAdd);
        maxDistance = XIntMath::Max(2, XIntMath::Min(maxDistance, charged));
    }
    const PlayerInput& input = passer.pInputInfo;
    const XVector3 aimed = input.chargingInputWorld == XVector3::zero ? passer.Forward3D : input.chargingInputWorld;
    const XVector2 direction = aimed.xz().normalized(), theory = passer.position2D() + direction * maxDistance;
    passer.match->audience->aimPass(&passer, direction * maxDistance);
    const bool isQuick = isQuickPass(passer);
    const CalPassTarget::Ball ball{
        .kickDir = direction, .fromPos = passer.position2D(), .theoryPoint = theory,
        .PassTarget_MaxAngleParam = isQuick ? config.PassTarget_MaxAngleParam_AutoKick : GetPassTarget_MaxAngleParam(*passer.team),
        .quickPass = isQuick, .isPassThrough = isPassThrough};
    Player* const receiver =
        CalPassTarget::Choose(*passer.team, &passer, ball, CalPassTarget::ChoosePlayer::PassTarget);
    if (receiver && input.pInputWorldDirection() != XVector3::zero)
        passer.executionCom.passActionTmpPlayerWithInputDir = receiver;
    return {receiver, theory.x0z()};
}

Player* CorrectPassTarget(Player& passer, Player* passTarget) {
    if (!passTarget || !FuncSwitchConfig::Singleton().useNewPassChoosePlayer) return passTarget;
    const XVector2 from = passer.ball->GetBasePositionWithoutDelayTime(),
                   line = passTarget->positionAfter200ms.xz() - from, ahead = line.normalized(),
                   aims = GetKickDirInCharging(passer).xz();
    const XNumber length = line.magnitude();
    const auto isSafe = [&](Player& receiver) {
        const FutureController opponents =
            GetFutureControllerInReceiver(receiver, *passer.ball, {}, FuturePosType::Pass);
        const XVector2 place = receiver.positionAfter200ms.xz();
        const XVector3 velocity = PassActionDataModule::Instance().GetPassVelocity(passer, passer.ball->position, place, {});
        return PassSafeJudge(passer, opponents, {place, receiver, FuturePosType::Pass, &velocity}) ==
               PassSafeJudgeResult::AllSafe;
    };
    const bool isPathSafe = isSafe(*passTarget);
    const XNumber width = isPathSafe ? XIntMath::Clamp(0.1_x * length, 1, 2) : XIntMath::Clamp(0.5_x * length, 2, 4),
                  band = isPathSafe ? XIntMath::Clamp(0.3_x * length, 2, 6) : XIntMath::Clamp(0.35_x * length, 4, 10);
    XNumber nearest = XNumber::MaxValue;
    for (Player* const mate : passer.team->playerList) {
        if (mate == &passer || mate == passTarget) continue;
        const XVector2 way = mate->position2D() - from;
        const XNumber along = XVector2::Dot(way, ahead),
                      aside = XIntMath::Max(0, way.sqrMagnitude() - along * along);
        if (along >= nearest || aside >= width * width) continue;
        const bool isBetter =
            isPathSafe ? length - band < along && along < length
                       : along < length + band && along > XIntMath::Max(length - band, 0) &&
                             XVector2::Angle(mate->positionAfter200ms.xz() - from, aims) <= 30 && isSafe(*mate);
        if (!isBetter) continue;
        passTarget = mate;
        nearest = along;
    }
    return passTarget;
}

void SelectThrowInTarget(Player& player, XNumber energy, bool manual) {
    constexpr XNumber farthest = 20;
    Player* target = nullptr;
    if (manual) {
        const PassParam aimed = getAutoSelectPassTargetParam(player, energy, farthest, false);
        target = aimed.targetPlayer ? aimed.targetPlayer
                                    : player.team->GetNearest(aimed.targetPos, &player, FormationPoint::Zero);
    } else {
        target = player.team->GetNearest(player.position(), &player);
    }
    if (!target) return;
    player.executionCom.passTarget = target;
    player.executionCom.passPosition = PlayerReciveBallPosition(*target, player);
}

void SelectPassHighTarget(Player& player, XNumber energy, bool needPass, XNumber maxDistance) {
    const LoftedTarget target = chooseLoftedTarget(player, energy, maxDistance);
    Execution& execution = player.executionCom;
    execution.passNeedNow = needPass;
    execution.biographyPointType = BiographyPointType::None;
    execution.passTarget = target.receiver;
    execution.passPosition = target.place;
    execution.passEnergy = energy * 100;
}
