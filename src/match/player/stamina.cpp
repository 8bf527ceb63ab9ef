// What running costs. `curPhysical` is what a footballer has left now: it comes back when he stands. `upperPhysical` is
// how far it comes back: that sinks all match long. Both are a share of 100, and a match of any length tires as much.
#include "config/settings/stamina.h"
#include "football/match_info.h"
#include "game/match/game_match.h"
#include "match/decisions/attribute_contest.h"
#include "match/player/tuned_by_ability.h"
#include "match/team/match_team.h"
#include "modules/formations.h"
#include "modules/goal_tables.h"

void Player::ResetPhysicalPower() {
    upperPhysical = curPhysical = 100;
    canSpeedUp = true;
}

// Any state not listed here, such as a break in play, makes updatePhysical lift him straight to
// his upper limit instead of draining him.
bool Player::consumePhysical() const {
    switch (match->GameStateType()) {
        using enum MatchStateEnum;
        case eRunning: case eThrowIning: case eGoalKick: case eCornerKick: case eCatchingBall: case FreeKick_InDirect:
        case FreeKick_Direct: case FreeKick_Quick: case PenaltyKick: return true;
        default: return false;
    }
}

namespace {

/// The more stamina he has, the less a run costs, and the sooner he gets his breath back.
struct Endurance { XNumber drain, refill; };

XNumber shareOfStamina(const Player& man) {
    return PropertyPercentage1::calValue(man.property->GetPropertyValue(PropertyType::sp), 1);
}

Endurance enduranceOf(const Player& man) {
    const XNumber share = shareOfStamina(man);
    const XNumber rate = getRateByProperty(PhysicalPowerConfig::Singleton().rateByProperty, *man.property);
    return {1 - share * rate, (1 - rate) + share * rate};
}

// 1 for a match of 300 seconds, 2 for one of 600. A length of zero or less gives 1, so that the
// divisions by it still work.
XNumber timeScale(XNumber wholeTime) { return wholeTime > 0 ? wholeTime / 300 : 1; }
bool isSteered(const Player& man) { return man.team->GetControllPlayer() == &man; }
XNumber tiredRate(XNumber left) {
    const PhysicalPowerConfig& config = PhysicalPowerConfig::Singleton();
    return left < config.slowDownPhysical ? config.slowDownRate : 1;
}

/// What he loses in a second, of 100.
XNumber costOf(const Player& man, const PhysicalPowerConfig::CurPhysicalTime& costs, XNumber wholeTime) {
    // A shove has one flat price, whatever his speed. If the setting were 20, a match of 600
    // seconds would take 100 / (20 * 2) = 2.5 a second.
    if (man.isInShoveEvent()) return 100 / (costs.subCurConfrontation * timeScale(wholeTime));
    const XNumber speed = man.motionEntity.playerRealVelocity.xz().magnitude(), wanted = man.pTargetMoveSpeed();
    XNumber cost = costs.subCurVel.getValue(speed, wholeTime);
    // In free movement the gap between real and wanted speed costs extra. Equal speeds are looked
    // up as slowing down, with a gap of zero.
    if (man.IsFreeMoveTypeGoal())
        cost += (speed < wanted ? costs.subCurAcc : costs.subCurDec).getValue(XIntMath::Abs(speed - wanted), wholeTime);
    return cost;
}

/// What his upper limit loses in 300 seconds.
XNumber wearOf(const Player& man, bool drains) {
    const PhysicalPowerConfig& config = PhysicalPowerConfig::Singleton();
    if (isSteered(man)) {
        // The steered man's limit sinks only in frames in which he also spent strength.
        if (!drains) return 0;
        const bool defends = InCollection(man.Goal(), HeadGoalType::ManualDefenceController);
        const auto& wear = defends ? config.upperPhysicalDefenceController : config.UpperPhysicalControl;
        return man.curPhysical > config.physicalRed ? wear.subUpperBlue : wear.subUpperRed;
    }
    if (man.match->GameStateType() != MatchStateEnum::eRunning) return 0;
    const std::vector<Player*>& men = man.team->playerList;
    const auto found = std::ranges::find(men, &man);
    // His index in the team's list picks the column of the formation's table, so the order of that
    // list matters. Whoever is not in it gets the first column.
    const size_t place = found == men.end() ? 0 : size_t(found - men.begin());
    const auto* const row = FormationModule::Instance().GetPhysicalData(man.team->info->formationID);
    return row && place < row->subMax.size() ? row->subMax[place] : 0;
}

}  // namespace

void Player::updatePhysical() {
    if (type != PlayerType::Player || match->PlayerHasInfiniteStrength()) return;
    const PhysicalPowerConfig& config = PhysicalPowerConfig::Singleton();
    const Endurance endurance = enduranceOf(*this);
    const XNumber wholeTime = match->wholeTime(), interval = SyncSetting::interval;

    XNumber drain;
    if (!consumePhysical()) {
        curPhysical = upperPhysical;
    } else {
        const auto& costs = isSteered(*this) ? config.curPhysicalControlTime : config.curPhysicalNoControlTime;
        drain = costOf(*this, costs, wholeTime) * interval * tiredRate(curPhysical) * endurance.drain;
        const XNumber refillTime = curPhysical <= config.physicalRed ? costs.addCurRed : costs.addCurBlue;
        // The refill stops at the upper limit, and also pulls him down to it if that limit has
        // sunk below what he has left.
        if (drain > 0) curPhysical = std::max(curPhysical - drain, XNumber::zero);
        else curPhysical = std::min(curPhysical + 100 / (refillTime * timeScale(wholeTime)) * endurance.refill * interval, upperPhysical);
    }

    if (wholeTime > 0) {
        const XNumber wear = wearOf(*this, drain > 0) / wholeTime * interval;
        // The match length cancels out against the line above: a wear of 30 takes 0.1 a second
        // before tiredness and endurance change it.
        const XNumber lost = wear * tiredRate(upperPhysical) * endurance.drain * timeScale(wholeTime);
        upperPhysical = std::max(upperPhysical - lost, XNumber::zero);
        const auto spirit = property->manager_spmove.GetSpmoveData(SpmoveLogicId::BattleSpirit);
        if (!spirit.empty() && spirit[0] > upperPhysical) {        // he never tires more than that
            upperPhysical = spirit[0];
            // The flag is set only while he is steered, so reaching the floor unsteered does not
            // use up the one display.
            if (isSteered(*this) && !std::exchange(isShowBattleSpirit, true)) ShowSpmoveByLogicId(SpmoveLogicId::BattleSpirit);
        }
    }
    // Two thresholds keep the answer from flickering: were they 10 and 30, a man at 20 would keep
    // whichever answer he had.
    canSpeedUp = curPhysical >= (canSpeedUp ? config.canSpeedUpMin : config.canSpeedUpMax);
    onSubsPowerChanged();
}

void Player::updatePhysicalNext() {
    if (match->IsMatchNewbie() || match->IsMatchPractice11v11()) return;
    // Closes part of the gap to 100: from 80, with addUpper 0.5 and a share of 0.5, he gains 20 *
    // 0.5 * 0.75 = 7.5. What he has left now follows only through updatePhysical.
    upperPhysical += (100 - upperPhysical) * PhysicalPowerConfig::Singleton().addUpper * ((1 + shareOfStamina(*this)) / 2);
}
