// What running costs him: see `match/rules/stamina.h`.
#include "match/rules/stamina.h"

#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/tables.h"
#include "coach/team/match_team.h"
#include "match/decisions/attribute_contest.h"
#include "modules/abilities.h"

static XNumber shareOfStamina(const CPlayer& man) { return PropertyPercentage1::calValue(man.propertyA().sp, 1); }

/// Below it the special move of those who never give up does not let him sink.
static XNumber leastUpperLimit(const CPlayer& man) {
    const int move = int(SpmoveLogicId::BattleSpirit);
    const std::vector<int>& owned = man.propertyA().spmove_list;
    // Without the move, without its row, or with a row that has no numbers, the floor is 0, and
    // that lifts no limit of zero or more.
    if (std::ranges::find(owned, move) == owned.end()) return 0;
    const auto* const row = SpmoveModule::Instance().GetConfig(move);
    return row && !row->param_Xnumber.empty() ? row->param_Xnumber[0] : 0;
}

void CPlayer::updatePhysical() {
    const CPhysicalPowerConfig& config = CPhysicalPowerConfig::Singleton();
    const XNumber wholeTime = match.wholeTime();
    const bool pressesBall =
        CCDataModule::Instance().CheckGoalType(CurrentHeadGoalType, HeadGoalType::ManualDefenceController);
    const Effort effort{match.GameStateType(), wholeTime, shareOfStamina(*this),
                        config.rateByProperty.getRateByProperty(propertyA().sp), team->GetControllPlayer() == this,
                        pressesBall, team->formationID};
    // tire passes in the cost table to charge. The lambda adds what belongs to this man: his
    // present speed, the speed he wants, and whether he is in free movement.
    tire(*this, config, effort, [&](const CPhysicalPowerConfig::CurPhysicalTime& costs) {
        const bool runs = CurrentActionGoalType() == CXGoalTypeEnum::FreeMove;
        return costOfRun(costs, moveSpeed, targetMoveSpeed, runs, wholeTime);
    });
    // This has to follow tire, so that a limit pushed under the floor is lifted again. With a
    // floor of 60, a limit of 58 ends at 60 and one of 75 stays. When the match has no length the
    // floor is not applied.
    if (wholeTime > 0) upperPhysical = std::max(upperPhysical, leastUpperLimit(*this));
}

void CPlayer::updatePhysicalNext() { restAtHalfTime(*this, CPhysicalPowerConfig::Singleton(), shareOfStamina(*this)); }
