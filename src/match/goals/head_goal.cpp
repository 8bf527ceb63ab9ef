#include "match/goals/head_goal.h"

#include "match/ball/football.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/supporters.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/player/player.h"
#include "match/team/crosses.h"
#include "match/team/match_team.h"
#include "match/touches/contacts.h"

int64_t matchNumber(const TopGoal* goal) { return goal ? int(goal->type) : 0; }
int64_t matchNumber(const XBaseGoal* goal) { return goal ? int(goal->pType) : 0; }
int64_t matchNumber(const BlockData* block) { return block ? block->anim : 0; }

TopGoal::TopGoal(Player* host, XGoalHeadTypeEnum type) : host(host), type(type) {
    using enum XGoalHeadTypeEnum;
    using namespace GoalStateData;
    switch (type) {
        case Top_StopBall: case Top_GetBall: case Top_StressStopBall: dribbleData.emplace(); break;
        case Top_KickOff: case Top_Pass: case Top_PassFast: case Top_PassHigh: case Top_PassThrough:
        case Top_PassThroughHigh: case Top_FreeKick_PassQuickly: case Top_Pass2FreeKickArea: case Top_StressPassBall:
            data.emplace<Pass>();
            dribbleData.emplace();                     // until he can play it he takes the ball with him
            break;
        case Top_GoalKick: case Top_CornerKick:
            data.emplace<Pass>().needInstepKick = true;
            shootData.emplace();
            break;
        case Top_FreeKick:
            data.emplace<Pass>().needInstepKick = true;
            [[fallthrough]];
        case Top_PenaltyKick: shootData.emplace().needInstepKick = true; break;
        case Top_Shoot: case Top_ShootPush: case Top_ShootFlip: case Top_ShootVirtuosity:
            shootData.emplace();
            dribbleData.emplace();
            break;
        case Top_ManualSteal: shoveData.emplace(); [[fallthrough]];
        case Top_PredictSteal: case Top_AutoSteal: data.emplace<Steal>(); break;
        case Top_Run2Shove: shoveData.emplace(); break;
        case Top_InterceptBall_Normal: case Top_InterceptShootBall: data.emplace<Intercept>(); break;
        case Top_Clearance: dribbleData.emplace(); [[fallthrough]];
        case Top_GK_ComeOut: data.emplace<Clearance>(); break;
        case Top_KeeperControll: data.emplace<KeeperControl>(); break;
        case Top_ThrowIn: case Top_ThrowIn_CatchBall: case Top_ThrowIn_Support: case Top_ThrowIn_Obstruct:
            data.emplace<ThrowIn>();
            break;
        case Top_KeepAwayBall: data.emplace<KeepBall>(); break;
        case Top_Linesman: data.emplace<Linesman>(); break;
        case Top_Celebrate_Defence: data.emplace<Celebrate_Defence>(); break;
        case Top_Crouching: data.emplace<Crouching>(); break;
        default: break;
    }
}

bool TopGoal::mayDribble() const {
    if (!dribbleData) return false;
    if (!shootData && !std::holds_alternative<GoalStateData::Clearance>(data)) return true;
    // Into a shot he runs. But none fits a ball that lies at his feet or beside him: he pushes it on first.
    const Football& ball = *host->ball;
    if (XVector2::Distance(ball.position2D(), host->Position2D) >= 1) return false;
    // Nor does any go where he came from: whom a user points back turns with the ball, instead of trotting behind it.
    return (host->SpeedValue < 1 && ball.curVelocity.magnitude() < 1) ||
           XVector2::Angle(host->Forward2D, host->motionEntity.pDribbleTargetForward.xz()) > 90;
}

void TopGoal::Enter() {
    startTime = host->match->realTimePassed;
    goal->onEnter();
}

XGoalStatusEnum TopGoal::Update() {
    reseted = false;
    return goal->onCheckGoalStatus();
}

void TopGoal::Reset() {
    if (std::exchange(reseted, true)) return;
    startTime = 0;
    std::visit([]<class T>(T& record) { if constexpr (HasFields<T>) record.Reset(); }, data);
    freemoveData.Reset();
    if (shootData) shootData->Reset();
    if (dribbleData) dribbleData->Reset();
}

XVector2 TopGoal::GetMovePosition() {
    using enum XGoalHeadTypeEnum;
    switch (type) {
        case Top_SupplyCloseFront: case Top_SupplyCloseBack: case Top_SupplySafe: case Top_SupplySideFront:
            return {};
        case Top_SupplyCross: {
            if (const auto place = placeOnBreak(*host)) return *place;
            const auto* region = host->team->runtimeCross->GetBindRegion(host);
            return region ? region->center : XVector2();
        }
        case Top_SupplyFrontal: return host->motionEntity.pMoveTargetPoint.xz();
        case Top_ResetPosition: case Top_PositionAttack: case Top_DefenseFightBack:
            return host->team->GetBasePosition(*host);
        default: return goal->getGoalPosition().value_or(XVector2());
    }
}

// ---- comparing ----

void eachGroup(const TopGoal& goal, const std::function<void(const Record&, const void*)>& visit) {
    const auto single = [&]<class T>(const T& record) { visit(T::fieldList(), &record); };
    single(goal);
    single(goal.freemoveData);
    std::visit([&]<class T>(const T& record) { if constexpr (HasFields<T>) single(record); }, goal.data);
    if (goal.shootData) single(*goal.shootData);
    if (goal.dribbleData) single(*goal.dribbleData);
    if (goal.shoveData) single(*goal.shoveData);
    for (const XBaseGoal* remembers : goal.remembering) visit(remembers->kind->memory(), remembers);
}
