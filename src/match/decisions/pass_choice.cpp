#include "match/decisions/pass_choice.h"

#include <algorithm>

#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "config/settings/team_ai.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/crosses.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/pass_receiver.h"
#include "match/decisions/pass_safety.h"
#include "match/decisions/team_questions.h"
#include "match/decisions/through_ball.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "match/touches/touch_fit.h"
#include "modules/goal_tables.h"

/// He passes at once: his pass is charged far enough, or the ball is about to reach him.
static bool isQuickPass(Player& passer) {
    if (InCollection(passer.Goal(), HeadGoalType::AllPass)) return IsCanAutoKickBall(passer, XGoalTypeEnum::PassKick);
    const GameMatch& match = *passer.match;
    const Football& ball = *passer.ball;
    const auto& config = PassBallConfig::Singleton().fastKickBallConfig;
    if (ball.controlledPlayer() || match.realTimePassed - passer.executionCom.lastExcuteTime > config.fastKickExcuteTime) return false;
    const XNumber away = XVector2::Distance(ball.position2D(), passer.position2D());
    return ball.GetBallRunTimeByDistance(away) <= config.fastKickTriggerTime;
}

/// In a lesson the pupil gets whom he aims at, well placed or not, but for those to whom the lesson leads him.
static Player* chooseInLesson(const Player& passer, XVector2 theory) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    const auto& choice = config.commonChooseTarget;
    const auto& tendencies = config.newbiePassTargetTendencies;
    const auto tendency = std::ranges::find(tendencies, passer.ID, &PassBallConfig::NewbiePassTargetTendency::controllerId);
    const XVector2 from = passer.position2D();
    Player* best = nullptr;
    XNumber least;
    for (Player* const mate : passer.team->playerList) {
        const XVector2 place = mate->position2D();
        if (mate == &passer || mate->hipsHeight() < choice.hipHeight || XVector2::Distance(place, from) <= choice.limitDis ||
            XVector2::Angle(theory - from, mate->positionAfter400ms.xz() - from) > choice.limitAngle) continue;
        XNumber cost = XVector2::Distance(place, theory) * choice.weighting.getValue(XVector2::Angle(theory - from, place - theory));
        if (tendency != tendencies.end() && mate->ID == tendency->tendencyId) cost = cost * tendency->tendencyRate;
        if (best && cost >= least) continue;
        best = mate;
        least = cost;
    }
    return best;
}

XNumber besideLine(const Player& mate, XVector2 from, XVector2 stick) {
    constexpr int step = 29;                           // degrees that half a metre takes up from a metre away
    const XVector2 way = mate.position2D() - from;
    return XIntMath::Max(0, XVector2::Angle(way, stick) - step / XIntMath::Max(1, way.magnitude()));
}

/// At a set piece a user has time to aim: it is the man nearest to the line of the stick, which begins at the ball, as the arrow on the grass does.
/// Of several who stand behind each other the charge chooses, too: a tenth too far or too near weighs as much as a degree aside. A tap may be less
/// exact, and means a near man. Null: nobody is there.
static Player* chooseAtSetPiece(const Player& passer, XVector2 stick, XNumber charged, XNumber farthest) {
    constexpr int tap = 2, there = 5, nearby = 8, tenths = 10;     // metres, degrees
    const XVector2 ball = passer.ball->position2D();
    const auto aside = [&](const Player* mate) { return besideLine(*mate, ball, stick); };
    LentList mates(passer.match->lists);
    std::ranges::copy_if(passer.team->playerList, std::back_inserter(mates), [&](const Player* mate) {
        return mate != &passer && XVector2::Distance(mate->position2D(), ball) <= farthest;
    });
    if (mates.empty()) return nullptr;
    const XNumber most = aside(*std::ranges::min_element(mates, {}, aside)) + (charged <= tap ? nearby : there);
    std::erase_if(mates, [&](const Player* mate) { return aside(mate) > most; });
    return *std::ranges::min_element(mates, {}, [&](const Player* mate) {
        return aside(mate) + tenths * XIntMath::Abs(XVector2::Distance(mate->position2D(), ball) - charged) / charged;
    });
}

PassParam getAutoSelectPassTargetParam(Player& passer, XNumber energy, XNumber maxDistance, bool isPassThrough) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    // A kick flies farther than its full charge says: from a corner to whoever waits behind the box on the other side.
    const XNumber farthest = passer.match->GameStateType() == MatchStateEnum::eThrowIning ? maxDistance : maxDistance * 5 / 4;
    if (!isPassThrough) {
        const XNumber charged = energy * (maxDistance + config.commonChooseTarget.disAdd);
        maxDistance = XIntMath::Max(2, XIntMath::Min(maxDistance, charged));
    }
    const XVector2 from = passer.position2D(), direction = GetKickDirInCharging(passer).xz().normalized();
    XVector2 theory = from + direction * maxDistance;
    passer.match->audience->aimPass(&passer, direction * maxDistance);
    Player* receiver;
    if (!passer.match->kind.hasHardPasses) {
        receiver = chooseInLesson(passer, theory);
        const XNumber least = AIParameterConfig::Singleton().passDisMinNewbie;
        if (!receiver) theory = from + direction * XIntMath::Max(maxDistance, least);
    } else if (passer.IsManualControll() && passer.match->GameStateType() != MatchStateEnum::eRunning &&
               passer.pInputInfo.chargingInputWorld != XVector3::zero) {
        receiver = chooseAtSetPiece(passer, direction, maxDistance, farthest);
    } else {
        const bool isQuick = isQuickPass(passer);
        const CalPassTarget::Ball ball{
            .kickDir = direction, .fromPos = from, .theoryPoint = theory,
            .PassTarget_MaxAngleParam = isQuick ? config.PassTarget_MaxAngleParam_AutoKick : GetPassTarget_MaxAngleParam(*passer.team),
            .quickPass = isQuick, .isPassThrough = isPassThrough};
        receiver = CalPassTarget::Choose(*passer.team, &passer, ball, CalPassTarget::ChoosePlayer::PassTarget);
    }
    if (receiver && passer.pInputInfo.pInputWorldDirection() != XVector3::zero)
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
    constexpr XNumber farthest = 30;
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

void SelectPassHighTarget(Player& player, XNumber energy, bool needPass, bool useBiography, XNumber maxDistance, Player* meant) {
    const bool isBeforeGoal = !meant || player.oppTeam->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, meant->position2D());
    const Cross cross = useBiography && isBeforeGoal ? chooseCross(player, energy * 100, meant) : Cross();
    const LoftedTarget target = cross.canPass ? LoftedTarget{cross.receiver, cross.place}
                                : meant       ? LoftedTarget{meant, PassThroughHighDecision::onHisRun(player, *meant)}
                                              : chooseLoftedTarget(player, energy, maxDistance);
    Execution& execution = player.executionCom;
    execution.passNeedNow = needPass;
    execution.biographyPointType = cross.canPass ? cross.pointType : BiographyPointType::None;
    execution.passTarget = target.receiver;
    execution.passPosition = target.place;
    execution.passEnergy = energy * 100;
}
