#include "match/decisions/team_questions.h"

#include <algorithm>

#include "config/settings/defending.h"
#include "config/settings/passing.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/pass_receiver.h"
#include "match/decisions/through_ball.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "match/team/steering.h"
#include "math/geometry2d.h"
#include "modules/formations.h"

/// Where those are on average who hold some points of the formation.
static std::optional<XNumber> lineNow(const MatchTeam& team, IntList FormationAddedLogicConfigItem::*points) {
    const FormationAddedLogicConfigItem* const row = FormationModule::Instance().GetFormationKickerById(team.formationID);
    XNumber sum;
    int count = 0;
    for (const Player* player : team.playerList) {
        if (!row || player == team.GetControllPlayer()) continue;
        if (std::ranges::count(row->*points, int(player->formationCurrent.formationPoint)) == 0) continue;
        sum += player->position().x;
        ++count;
    }
    return count ? std::optional(sum / count) : std::nullopt;
}

XNumber GetLineByType(MatchTeam& team, LineEnum line) {
    using Row = FormationAddedLogicConfigItem;
    switch (line) {
        case LineEnum::BackLine: return team.GetBackLine();
        case LineEnum::MiddleLine: return team.GetMiddleLine();
        case LineEnum::FrontLine: return team.GetFrontLine();
        case LineEnum::BackLineNow: return lineNow(team, &Row::positionBack).value_or(0);
        case LineEnum::MiddleLineNow: return lineNow(team, &Row::positionMiddle).value_or(team.GetMiddleLine());
        case LineEnum::FrontLineNow: return lineNow(team, &Row::positionFront).value_or(team.GetFrontLine());
        case LineEnum::OurEndLine: return team.GetBottomLine();
        case LineEnum::OppEndLine: return -team.GetBottomLine();
        case LineEnum::OffLine: return team.GetOffsideCursor();
        case LineEnum::BearPressureLine: return team.bearPressureLine;
        case LineEnum::OppOffLine: return team.oppTeam->GetOffsideCursor();
        case LineEnum::NeedGoBackLine: return team.GetDefenseNeedGoBackLine();
    }
    return 0;
}

bool IsOffset(MatchTeam& team, XNumber x) {
    const XNumber line = team.GetOffsideCursor();
    return team.isLeft() ? x > line : x < line;
}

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
        if (value > most) best = player, most = value;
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
