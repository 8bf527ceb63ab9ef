#include "match/decisions/pass_choice.h"

#include "config/settings/passing.h"
#include "game/match/game_match.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/pass_receiver.h"
#include "match/team/match_team.h"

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
