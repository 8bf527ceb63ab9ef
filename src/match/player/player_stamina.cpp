// What running costs him: see `match/rules/stamina.h`.
#include "config/settings/stamina.h"
#include "football/match_info.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/player/tuned_by_ability.h"
#include "match/rules/stamina.h"
#include "match/team/match_team.h"
#include "modules/goal_tables.h"

// Restores both the upper limit and the current power to full and allows sprinting again, so he
// starts as if he had not yet run.
void Player::ResetPhysicalPower() {
    upperPhysical = curPhysical = 100;
    canSpeedUp = true;
}

bool Player::consumePhysical() const { return tiresIn(match->GameStateType()); }

static XNumber shareOfStamina(const Player& man) {
    return PropertyPercentage1::calValue(man.property->GetPropertyValue(PropertyType::sp), 1);
}

void Player::updatePhysical() {
    // Leaving here also skips the call to onSubsPowerChanged at the end.
    if (type != PlayerType::Player || match->PlayerHasInfiniteStrength()) return;
    const PhysicalPowerConfig& config = PhysicalPowerConfig::Singleton();
    const XNumber wholeTime = match->wholeTime();
    const bool isSteered = team->GetControllPlayer() == this;
    const Effort effort{match->GameStateType(), wholeTime, shareOfStamina(*this),
                        getRateByProperty(config.rateByProperty, *property), isSteered,
                        InCollection(Goal(), HeadGoalType::ManualDefenceController), team->formationID};
    tire(*this, config, effort, [&](const PhysicalPowerConfig::CurPhysicalTime& costs) {
        // A shove replaces the cost of the run instead of adding to it. The configured value
        // divides, so a larger one tires him less: 50 at a time scale of 1 costs 2, 100 costs 1.
        if (isInShoveEvent()) return 100 / (costs.subCurConfrontation * staminaTimeScale(wholeTime));
        return costOfRun(costs, motionEntity.playerRealVelocity.xz().magnitude(), pTargetMoveSpeed(),
                         IsFreeMoveTypeGoal(), wholeTime);
    });
    const auto spirit = property->manager_spmove.GetSpmoveData(SpmoveLogicId::BattleSpirit);
    // Must follow tire, which may have lowered the limit: with a floor of 60, a limit of 58 goes
    // back to 60. The current power is not raised here.
    if (wholeTime > 0 && !spirit.empty() && spirit[0] > upperPhysical) {       // he never tires more than that
        upperPhysical = spirit[0];
        // The exchange runs only while he is steered, so an unsteered man does not use up his one
        // showing.
        if (isSteered && !std::exchange(isShowBattleSpirit, true)) ShowSpmoveByLogicId(SpmoveLogicId::BattleSpirit);
    }
    onSubsPowerChanged();
}

void Player::updatePhysicalNext() {
    if (!match->kind.restsAtHalfTime) return;
    restAtHalfTime(*this, PhysicalPowerConfig::Singleton(), shareOfStamina(*this));
}
