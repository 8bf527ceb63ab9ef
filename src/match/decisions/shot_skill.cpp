// What a shooter's attributes are worth for a shot.
#include "config/settings/match.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/defenders.h"
#include "match/decisions/shots.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/ball_questions.h"
#include "match/player/property.h"
#include "match/team/match_team.h"

using enum XGoalTypeEnum;

static XNumber share(XNumber attribute) { return PropertyPercentage1::calValue(attribute, 1); }
static bool isHeader(XGoalTypeEnum goal) {
    return goal == ShootHead || goal == ShootHighHead || goal == ShootLowKick;
}

static XNumber abilityFor(const Player& player, XGoalTypeEnum goal) {
    const ShootConfig& config = ShootConfig::Singleton();
    if (isHeader(goal)) {
        const BallKickParam& pass = player.ball->lastKickParam;
        const XNumber head = ability(player, PropertyType::head);
        return pass.biographyPointType == BiographyPointType::None
                   ? head
                   : head + config.BiographyPassProperty_head * share(pass.BiographyPassProperty);
    }
    if (goal == ShootFreeKick) return ability(player, PropertyType::freekick);
    if (goal == PenaltyKick) return ability(player, PropertyType::penalty);
    const XNumber near = ability(player, PropertyType::shoot), far = ability(player, PropertyType::shootlong);
    const XNumber distance = XVector2::Distance(player.ball->position2D(), player.oppTeam->OwnDoor->getCenter());
    if (distance > config.dis_shootlong) return far;
    if (distance < config.dis_shoot) return near;
    const XNumber t = (config.dis_shootlong - distance) / (config.dis_shootlong - config.dis_shoot);
    return near * t + far * (1 - t);
}

/// A computer side's handicap leaves nearly all of it when it is small, and nothing from 60 on.
XNumber GetShootProperty(const Player& player, XGoalTypeEnum goal) {
    const XNumber handicap = player.IsManualControll() ? 0 : XNumber(player.team->autoDiff().level1) / 60;
    return abilityFor(player, goal) * XIntMath::Clamp01(1 - handicap * handicap);
}

/// A header is free when no defender is at him and the goalkeeper stays in his goal.
static bool isFreeHeader(const Player& player) {
    using enum XGoalHeadTypeEnum;
    const Player* const steered = player.oppTeam->GetControllPlayer();
    const XNumber away = steered ? XVector2::Distance(player.position2D(), steered->position2D()) : 1000;
    const bool isFree = !IsEffectivelyDefended(*player.match, nullptr, AreaEffectively::Has) ||
                        away >= ShootConfig::Singleton().dis_bedefend;
    const Player* const keeper = player.oppTeam->GetPlayer(FormationPoint::Zero);
    if (!keeper || keeper->Goal() == Top_Guard || keeper->Goal() == Top_GuardPoint) return isFree;
    return isFree || keeper->Goal() != Top_PredictSteal;
}

XNumber GetShootSpeedVRate(Player& player, XGoalTypeEnum goal, XNumber energy, XNumber spread) {
    const XNumber most = spread * (1 - share(GetShootProperty(player, goal)));
    const XNumber force = energy / 100, least = most * force * force;
    const XNumber rate = XRandom::Range(1 + 0.8_x * least, 1 + most);
    return isHeader(goal) && isFreeHeader(player) ? XRandom::Range(1 + 0.8_x * least, 1 + least) : rate;
}

XNumber GetShootSpeedHRate(const Player& player, XNumber rate) {
    return 1 + rate * share(ability(player, PropertyType::shootstrong));
}

ShootFactors GetShootSuccessConfig(std::span<const ShootConfig::ShootParamsConfig> conf, XNumber param) {
    if (conf.empty()) return {};
    if (param <= conf.front().param) return {conf.front().value_min, conf.front().value_max};
    if (param >= conf.back().param) return {conf.back().value_min, conf.back().value_max};
    for (size_t i = 0; i + 1 < conf.size(); ++i) {
        const auto &a = conf[i], &b = conf[i + 1];
        if (a.param <= param && param <= b.param)
            return {XIntMath::Interpolation(param, a.param, b.param, a.value_min, b.value_min),
                    XIntMath::Interpolation(param, a.param, b.param, a.value_max, b.value_max)};
    }
    return {};
}

/// The opponents' goalkeeper is elsewhere.
static bool isGoalOpen(const Player& player) {
    using enum XGoalHeadTypeEnum;
    const Player* const keeper = player.oppTeam->GetPlayer(FormationPoint::Zero);
    if (!keeper || player.match->GameStateType() != MatchStateEnum::eRunning) return false;
    const XGoalHeadTypeEnum does = keeper->Goal();
    return does != Top_Guard && does != Top_GuardPoint && does != Top_PredictSteal;
}

XNumber GetShootSuccessRate(const Player& player, XGoalTypeEnum goal, XVector2 ballBasic, int dis_deviation,
                            XNumber plan_Y) {
    if (player.team->autoDiff().level1 >= 60) return 0;
    const ShootConfig& config = ShootConfig::Singleton();
    const GoalDoor& door = *player.oppTeam->OwnDoor;
    const XNumber most = MatchCommonConfig::Singleton().property_param_O;
    const XNumber all = config.shoot_success_k * most +
                        config.shoot_success_l * most * XIntMath::Sin(config.shoot_success_m * plan_Y) +
                        config.shoot_success_n * GetShootProperty(player, goal);
    const XNumber skill = share(all);
    const auto by = [&](const std::vector<ShootConfig::ShootParamsConfig>& curve, XNumber param) {
        const ShootFactors factors = GetShootSuccessConfig(curve, param);
        return factors.down + skill * (factors.up - factors.down);
    };
    const XNumber distance = by(config.shoot_success_distance, XVector2::Distance(ballBasic, door.getCenter()));
    const XNumber pressed = player.isInShoveEvent() ? config.P2_basic - config.P2_add * (1 - skill) : 1;
    const XNumber open = isGoalOpen(player) ? config.P3_basic + config.shootSuccessEnvironment *
                                                                    share(ability(player, PropertyType::reaction))
                                            : 1;
    const XNumber angle = by(config.shoot_success_angle,
                             XVector2::Angle(door.upPosition() - ballBasic, door.downPosition() - ballBasic));
    const XNumber wide = XIntMath::Min(1, config.P5_max - config.P5_add * dis_deviation);
    return XIntMath::Clamp01(distance * pressed * open * angle * wide);
}
