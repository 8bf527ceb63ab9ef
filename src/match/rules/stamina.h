#pragma once
// What running costs. `curPhysical` is what a footballer has left now: it comes back when he stands. `upperPhysical` is
// how far it comes back: that sinks all match long. Both are a share of 100, and a match of any length tires as much.
//
// Both match modes tire alike, each by its own tuning (`Config`).
#include <algorithm>

#include "football/match_state.h"
#include "football/sync_setting.h"
#include "modules/formations.h"

/// The ball is in play, or about to be.
constexpr bool tiresIn(MatchStateEnum state) {
    switch (state) {
        using enum MatchStateEnum;
        case eRunning: case eThrowIning: case eGoalKick: case eCornerKick: case eCatchingBall: case FreeKick_InDirect:
        case FreeKick_Direct: case FreeKick_Quick: case PenaltyKick: return true;
        default: return false;
    }
}

/// Costs are tuned for a match of 300 seconds.
constexpr XNumber staminaTimeScale(XNumber wholeTime) { return wholeTime > 0 ? wholeTime / 300 : 1; }

/// What he loses in a second, of 100. `runs`: he may speed up or slow down as he likes, which costs more.
template <class Costs>
XNumber costOfRun(const Costs& costs, XNumber speed, XNumber wanted, bool runs, XNumber wholeTime) {
    const XNumber cost = costs.subCurVel.getValue(speed, wholeTime);
    const auto& change = speed < wanted ? costs.subCurAcc : costs.subCurDec;
    return runs ? cost + change.getValue(XIntMath::Abs(speed - wanted), wholeTime) : cost;
}

/// A frame of a footballer.
struct Effort {
    MatchStateEnum state;
    XNumber wholeTime;                                 ///< of the match, in seconds
    XNumber share, rate;                               ///< what his stamina is worth, 0 to 1, and how much that counts
    bool isSteered, pressesBall;
    int formationId;
};

/// `costOf` gives what he loses in a second, from his costs.
template <class Player, class Config, class CostOf>
void tire(Player& man, const Config& config, const Effort& effort, CostOf costOf) {
    const XNumber interval = SyncSetting::interval, scale = staminaTimeScale(effort.wholeTime);
    const XNumber spends = 1 - effort.share * effort.rate, recovers = (1 - effort.rate) + effort.share * effort.rate;
    const auto slower = [&](XNumber left) { return left < config.slowDownPhysical ? config.slowDownRate : 1; };

    XNumber drain;
    if (!tiresIn(effort.state)) {
        man.curPhysical = man.upperPhysical;
    } else {
        const auto& costs = effort.isSteered ? config.curPhysicalControlTime : config.curPhysicalNoControlTime;
        drain = costOf(costs) * interval * slower(man.curPhysical) * spends;
        const XNumber refillTime = man.curPhysical <= config.physicalRed ? costs.addCurRed : costs.addCurBlue;
        const XNumber refill = 100 / (refillTime * scale) * recovers * interval;
        man.curPhysical = drain > 0 ? std::max(man.curPhysical - drain, XNumber::zero)
                                    : std::min(man.curPhysical + refill, man.upperPhysical);
    }

    const auto wear = [&]() -> XNumber {               // what his upper limit loses in 300 seconds
        if (effort.isSteered) {
            if (drain <= 0) return 0;
            const auto& loss = effort.pressesBall ? config.upperPhysicalDefenceController : config.UpperPhysicalControl;
            return man.curPhysical > config.physicalRed ? loss.subUpperBlue : loss.subUpperRed;
        }
        if (effort.state != MatchStateEnum::eRunning) return 0;
        const auto& men = man.team->playerList;
        const auto found = std::ranges::find(men, &man);
        const size_t place = found == men.end() ? 0 : size_t(found - men.begin());
        const auto* const row = FormationModule::Instance().GetPhysicalData(effort.formationId);
        return row && place < row->subMax.size() ? row->subMax[place] : 0;
    };
    if (effort.wholeTime > 0) {
        const XNumber lost = wear() / effort.wholeTime * interval * slower(man.upperPhysical) * spends * scale;
        man.upperPhysical = std::max(man.upperPhysical - lost, XNumber::zero);
    }
    man.canSpeedUp = man.curPhysical >= (man.canSpeedUp ? config.canSpeedUpMin : config.canSpeedUpMax);
}

/// Half-time does him good.
template <class Player, class Config> void restAtHalfTime(Player& man, const Config& config, XNumber share) {
    man.upperPhysical += (100 - man.upperPhysical) * config.addUpper * ((1 + share) / 2);
}
