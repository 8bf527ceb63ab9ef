#include "match/decisions/team_questions.h"

#include <algorithm>

#include "config/settings/defending.h"
#include "config/settings/passing.h"
#include "match/ball/football.h"
#include "match/decisions/pass_receiver.h"
#include "match/decisions/through_ball.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/rules/named_lines.h"
#include "match/team/match_team.h"
#include "match/team/steering.h"
#include "math/geometry2d.h"

XNumber GetLineByType(MatchTeam& team, LineEnum line) { return lineOf(team, line); }
bool IsOffset(MatchTeam& team, XNumber x) { return isOffside(team, x); }

MatchTeam* GetAITeam(const Player& asked, AiConfigTeam team) {
    return team == AiConfigTeam::We ? asked.team : team == AiConfigTeam::Opp ? asked.oppTeam : nullptr;
}

bool CheckConditionCheckLastKickTeam(const Player& asked, const Player* kicker, AiConfigTeam team) {
    return (kicker ? kicker->team : nullptr) == GetAITeam(asked, team);
}

Player* GetPropertyMaxPlayer(const MatchTeam& team, PropertyType type, bool isClearGk) {
    Player* best = nullptr;
    XNumber most;
    for (Player* player : team.playerList) {
        if (isClearGk && player->IsGk()) continue;
        const XNumber value = player->property->GetPropertyValue(type);
        if (!best || value > most) best = player, most = value;
    }
    return best;
}

std::optional<FormationConfig> GetConditionCouldPassInit(const Player& host,
                                                         std::span<const FormationConfigSuit> places) {
    for (const FormationConfigSuit& place : places) {
        if (std::ranges::count(place.formations, host.team->formationID) == 0) continue;
        if (const Player* const player = host.team->GetFormationPlayer(place.configs)) {
            const Formation& slot = player->formationOrigion;
            return FormationConfig{FormationState::FormationOrigion, slot.formationLine, slot.formationSide};
        }
    }
    return {};
}

// ---- who will defend ----

/// Where he will get it.
static XVector2 futurePlace(Player& receiver, const Football& ball, XVector2 dir, FuturePosType type) {
    using enum FuturePosType;
    switch (type) {
        case PassThroughRadicalness: return PassThroughDecision::calculateThroughPos(receiver, true, dir);
        case PassThroughConservatism: return PassThroughDecision::calculateThroughPos(receiver, false, dir);
        case BallBaseNoDelay: return ball.GetBasePositionWithoutDelayTime();
        default: return receiver.positionAfter400ms.xz();
    }
}

FutureController GetFutureControllerInReceiver(Player& receiver, Football& ball, XVector2 dir, FuturePosType type) {
    const int now = receiver.match->FrameIndex;
    FrameCache& known = receiver.motionEntity.getFutureControllerCache(type);
    const auto& precise = PassBallConfig::Singleton().passThroughDefencerCalculate;
    const bool isOtherWay = type == FuturePosType::PassThroughRadicalness && precise.calculatePrecise &&
                            XVector2::Angle(dir, known.dir) > precise.angleLimit;
    if (Player* const controller = known.getValue(now); controller && !isOtherWay)
        return {controller, known.oppSuitGetBallPlayerFuture};

    const XVector2 target = futurePlace(receiver, ball, dir, type);
    // He meets it on its way: there the defence turns to him.
    const XVector2 place = receiver.position2D();
    const auto foot = Math2D::PointToLineSegmentVertical(place, {ball.position2D(), target});
    const bool isOnWay =
        foot && XVector2::Distance(place, *foot) <= DefenceConfig::Singleton().conf_fp.fp_dis_mainMarker2BallLine;
    MatchTeam& defenders = *receiver.oppTeam;
    const CalPassTarget::Ball pass{(target - ball.position2D()).normalized(), ball.position2D(), target,
                                   GetPassTarget_MaxAngleParam(defenders)};
    Player* const suitsBest = CalPassTarget::Choose(defenders, nullptr, pass, CalPassTarget::ChoosePlayer::SuitNoSmoothness);
    Player* const next =
        GetFutureControllerByPos(defenders, isOnWay ? place : target, nullptr, false, &receiver, false).futureCtl;
    known = {now, next ? next : defenders.GetControllPlayer(), dir, suitsBest};
    return {known.value, suitsBest};
}
