// Runs into the box: who waits for a cross.
#include "config/settings/switches.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/rules/cross_runs.h"
#include "match/team/crosses.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

namespace {

// Tells findGapForCross, at compile time, where to read a runner's target, his speed, the ball and
// the length limits. ConditionCouldSupplyCross below passes it as the template argument.
struct Runs : FullMode {
    using Mode = FullMode;

    static auto& memory(auto& player) { return player.motionEntity; }
    static XVector2 target(const Player& player) { return player.motionEntity.pMoveTargetPoint.xz(); }
    static XVector2 wayPoint(const Player& player) { return player.motionEntity.pFreeMoveTempPoint.xz(); }
    static XVector2 basePosition(const Player& player) { return GetBasePosition(player); }
    static bool keepsToTarget(const Player& player) { return player.IsFreeMoveTypeGoal(); }
    // Only the part of his speed that brings him nearer to the target: at 6 straight towards it
    // this gives 6, square to it 0, and running away a negative number.
    static XNumber speedOnHisWay(const Player& player) {
        const XVector2 way = (target(player) - player.position2D()).normalized();
        return XVector2::Dot(player.motionEntity.realVelocity, way);
    }
    static XVector2 disturbingBall(const Team& team) {
        return TempSwitchConfig::Singleton().tempSwitchSupplyCrossDisturbBall
                   ? team.match->ball->positionAfter200ms.xz()
                   : ballBase(team);
    }
    // The limit follows the player's tactical attribute, and isOwn picks which of the two settings
    // is used for it.
    static XNumber longestCross(const Player& player, bool isOwn) {
        const SupplyCross& limits = AIParameterConfig::Singleton().supplyCross;
        const SupplyCross::SupplyCrossProperty& far =
            isOwn ? limits.disBall2PointLimitMax : limits.disBall2PointLimitMin;
        return player.property->getValueByProperty(PropertyType::tactical, far.propertyLow, far.propertyHigh,
                                                   far.valuePropertyLow, far.valuePropertyHigh);
    }
    static constexpr bool narrowedGapsMove = true;     ///< their middle counts, even when the ball is beside them
};

struct ConditionCouldSupplyCross {
    int PlayerNumber = 1;
    FIELDS(ConditionCouldSupplyCross, PlayerNumber)
    bool holds(const LeafView& now) const {
        // Both lists draw on the match's own store and live only for this call, so nothing found
        // here may be kept after the return.
        LentList runners(now.match.lists), behind(now.match.lists);
        return findGapForCross<Runs>(now.host, PlayerNumber, runners, behind);
    }
};

}  // namespace

static constexpr Leaf leaves[] = {leaf<ConditionCouldSupplyCross>};
// A const at namespace scope is private to its file unless it is declared extern. The span only
// points at the static array, which therefore has to outlive it.
extern const std::span<const Leaf> crossRunLeaves = leaves;
