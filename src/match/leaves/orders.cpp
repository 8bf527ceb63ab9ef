// What a tree tells the host: how he runs, whom he has in mind, what he does next; and what it tells his team.
#include "config/tables/free_move.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/input/button_mode.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/running/free_move.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

namespace {

// Most orders are one value that is written down for others to read.
#define ORDER(Action, Type, value, place)                          \
    struct Action {                                                \
        Type value{};                                              \
        FIELDS(Action, value)                                      \
        void run(const LeafView& now) const { now.place = value; } \
    };
// The last argument is a path from the view, so an order may write to the host, to his team or to
// the match. A value the tree leaves out is that of `Type{}`: false, zero or an empty list. The
// orders with a path through `host.team` or `match` change it for everybody who reads it, not for
// this host alone.
ORDER(ActionSetRunCategoryLevel, FreeMoveCategorySpeedType, runType, host.motionEntity.moveCategorySpeed)
ORDER(ActionSetRunCategoryTrans, FreeMoveCategoryTransType, transType, host.motionEntity.moveCategoryTrans)
ORDER(ActionSetRunTensity, TensityType, type, host.motionEntity.moveTensity)
ORDER(ActionSetUseSuperStop, bool, useSuperStop, host.motionEntity.useSuperStop)
ORDER(ActionSetUseSuperTrans, bool, useSuperTrans, host.motionEntity.useSuperTrans)
ORDER(ActionSetMyInertiaMovement, int, InertiaMovement, host.motionEntity.InertiaMovement)
ORDER(ActionSetPlayerWillBeOver, bool, isPlayerWillBeOver, host.motionEntity.isPlayerWillBeOver)
ORDER(ActionSetAllocation, int, stroyId, host.motionEntity.StroyId)
ORDER(ActionSetChangeTargetPointForPassSafe, bool, value, host.executionCom.changeTargetPointForPassSafe)
ORDER(ActionSetStandDefence, bool, IsStandDefence, host.IsStandDefence)
ORDER(ActionSetDefenderHelperReserve, bool, value, host.defenderHelperReserve)
ORDER(ActionSetAlisDefender, bool, alisDefender, host.team->AlisDefender)
ORDER(ActionSetAttackStyle, std::vector<AttackStyle>, st, host.team->attackStyle)
ORDER(ActionSetGotoStealWatingTime, XNumber, x, match.gotoStealWatingTime)
#undef ORDER

// ---- what he does ----

struct ActionSetGoal {
    XGoalHeadTypeEnum goalType = XGoalHeadTypeEnum::Top_None;
    FIELDS(ActionSetGoal, goalType)
    TaskStatus run(const LeafView& now) const {
        // The place handed over is the one in executionCom at this moment, so whatever chooses it
        // has to run earlier in the tree.
        now.host.SetGoalByAI(goalType, now.host.executionCom.position);
        // Asked after the goal is set, since the answer is about that goal. A failure here does
        // not undo the goal: it sends the tree on to a second decision.
        return now.CheckNeedDone();
    }
};

// Like ActionSetGoal, but the goal follows from the kind of supply and no place is passed along.
struct ActionSetSupplyType {
    SupplyType supplyType{};
    FIELDS(ActionSetSupplyType, supplyType)
    TaskStatus run(const LeafView& now) const {
        now.host.SetGoalByAI(GetGoalBySupplyType(supplyType));
        return now.CheckNeedDone();
    }
};

struct ActionSetTrainGround_DefencePass {
    FormationPoint formationPoint{};
    FIELDS(ActionSetTrainGround_DefencePass, formationPoint)
    void run(const LeafView& now) const {
        // Written before the goal, so that the point is already there when the goal is set. Unlike
        // the two orders above, this one does not ask CheckNeedDone.
        now.host.motionEntity.trainGround_formationPoint = formationPoint;
        now.host.SetGoalByAI(XGoalHeadTypeEnum::Top_TrainGroundPass_ManualDefence);
    }
};

struct ActionSetEnergyChargingFrame {
    EnergyChargingType type = EnergyChargingType::None;
    XNumber a, b{0, 33};                               ///< seconds, of which one is drawn
    FIELDS(ActionSetEnergyChargingFrame, type, a, b)
    void run(const LeafView& now) const {
        // With None the time is zero, `a` and `b` are ignored and no random number is drawn.
        now.host.SetEnergyChargingTime(type == EnergyChargingType::None ? 0 : XRandom::Range(a, b));
        // Stored in both cases, so None also wipes out the type of an earlier order.
        now.host.executionCom.energyChargingType = type;
    }
};

// ---- how he runs ----

struct ActionSetMoveType {
    // Used when `useCategoty` is false; otherwise it is ignored.
    MoveType type = MoveType::Auto;
    bool useCategoty = false;                          ///< not `type`: what follows from his category
    FIELDS(ActionSetMoveType, type, useCategoty)
    void run(const LeafView& now) const {
        Motion& motion = now.host.motionEntity;
        // A type given directly also clears the category, so that none is left over from an
        // earlier order.
        if (!useCategoty) {
            motion.moveType = type;
            motion.moveCategory = FreeMoveCategory::None;
            return;
        }
        // The category, its trans and its speed are read from what earlier orders stored, so those
        // have to run before this one.
        const auto* const row = FreeMoveTypeMoudle::Instance().GetConfigByCategory(
            motion.moveCategory, motion.moveCategoryTrans, motion.moveCategorySpeed);
        // Tensity picks the column. The cast turns a negative one into a huge index, so a single
        // comparison guards both ends. With no row, or one that is too short, he keeps the move
        // type he had.
        if (row && size_t(motion.moveTensity) < row->tension_id.size())
            motion.moveType = MoveType(row->tension_id[size_t(motion.moveTensity)]);
    }
};

// Choosing a category also resets trans and speed to that category's initial values.
// ActionSetRunCategoryTrans and ActionSetRunCategoryLevel must therefore come after it, or their
// values are overwritten, and ActionSetMoveType with `useCategoty` comes last.
struct ActionSetRunCategory {
    FreeMoveCategory categoryType{};
    FIELDS(ActionSetRunCategory, categoryType)
    void run(const LeafView& now) const {
        Motion& motion = now.host.motionEntity;
        motion.moveCategory = categoryType;
        const auto* const category = FreeMoveTypeMoudle::Instance().getCategory(int(categoryType));
        // The two initial values are needed together. Without them the new category stands, but
        // trans and speed remain those from before.
        if (!category || category->InitialValue.size() < 2) return;
        motion.moveCategoryTrans = FreeMoveCategoryTransType(category->InitialValue[0]);
        motion.moveCategorySpeed = FreeMoveCategorySpeedType(category->InitialValue[1]);
    }
};

// ---- where he runs ----

void sendTo(const LeafView& now, XVector2 place) { now.host.motionEntity.pMoveTargetPoint = place.x0z(); }

struct ActionSetTargetPoint {
    // In pitch coordinates and passed on as it is: it is not mirrored for the side on which the
    // host plays.
    XVector2 targetPoint;
    FIELDS(ActionSetTargetPoint, targetPoint)
    void run(const LeafView& now) const { sendTo(now, targetPoint); }
};

/// With the ball along one axis of the pitch, on a line beside its middle along the other.
struct ActionSetFllowBall {
    ENUM_INSIDE(Axis, xAxis, yAxis)
    XNumber dis = 10;
    // The axis along which he keeps level with the ball; `dis` is the offset along the other.
    Axis axis = Axis::yAxis;
    FIELDS(ActionSetFllowBall, dis, axis)
    void run(const LeafView& now) const {
        const XVector2 ball = now.ball.GetBasePositionWithoutDelayTime(), place = now.host.position2D();
        // The sign follows his own position, not the ball's, so he stays in his half of that axis.
        // Exactly in the middle he gets the negative line.
        const auto lineOnHisSide = [this](XNumber his) { return his > 0 ? dis : -dis; };
        // Example with `dis` 10, him at (3, -8) and the ball at (20, 5): yAxis sends him to (10,
        // 5), xAxis to (20, -10).
        sendTo(now, axis == Axis::yAxis ? XVector2(lineOnHisSide(place.x), ball.y)
                                        : XVector2(ball.x, lineOnHisSide(place.y)));
    }
};

/// Which of three points his team matches him with.
struct ActionSetDefenderBlock {
    DefenderBlockerPoint positionType = DefenderBlockerPoint::FP;
    FIELDS(ActionSetDefenderBlock, positionType)
    void run(const LeafView& now) const {
        // The point is worked out once, when the order runs. It does not follow the attacker or
        // the base position afterwards, so the tree has to repeat the order to keep it fresh.
        now.host.motionEntity.noControllerMatchPoint = place(now);
        now.host.motionEntity.noControllerMatchPointType = int(positionType);
    }
    XVector2 place(const LeafView& now) const {
        if (positionType == DefenderBlockerPoint::FP) return GetControllerFP(now.match).controllerFP;
        if (positionType == DefenderBlockerPoint::BasePoint) return now.host.team->GetBasePosition(now.host);
        // Reached for the remaining type, the attacker he is matched with. Without one the point
        // is a default XVector2, and the type is still written.
        const Player* const attacker = now.host.team->runtimeNoControllerMatch->GetMatchAttacker(&now.host);
        return attacker ? attacker->positionAfter200ms.xz() : XVector2();
    }
};

// ---- whom he marks ----

struct ActionSetMyAITarget {
    // Which of the team's assignments supplies the man. The result replaces the former target even
    // when it is null, and ConditionNoneControlPlayerCanDefence then answers yes.
    AITargetPlayer type = AITargetPlayer::MainMarkedPlayer;
    FIELDS(ActionSetMyAITarget, type)
    void run(const LeafView& now) const { now.host.executionCom.target = target(*now.host.team, now.host); }
    Player* target(const MatchTeam& team, const Player& host) const {
        switch (type) {
            case AITargetPlayer::MainMarkedPlayer: return team.mainMarkedPlayer;
            case AITargetPlayer::RuntimeDefenseDeployByOffsideDataPlayer:
                return team.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&host);
            case AITargetPlayer::RuntimeDefenseMatrixDataPlayer:
                return team.defenseMatrixData->GetPlayerNeedDefenseTarget(&host);
            // Any value not named above ends here, at the match used while nobody is steered.
            default: return team.runtimeNoControllerMatch->GetMatchAttacker(&host);
        }
    }
};

struct ActionSetAiTarget {
    bool isDefenseDeployByOffsideData = false;
    FIELDS(ActionSetAiTarget, isDefenseDeployByOffsideData)
    void run(const LeafView& now) const {
        const MatchTeam& team = *now.host.team;
        // The same two sources as in ActionSetMyAITarget, chosen by a bool. Here too a null result
        // clears the old target.
        now.host.executionCom.target = isDefenseDeployByOffsideData
                                           ? team.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&now.host)
                                           : team.defenseMatrixData->GetPlayerNeedDefenseTarget(&now.host);
    }
};

// ---- his team ----

struct ActionSetControlMode {
    // Applies to the whole team, though a single host carries the order out.
    ControllMode controllMode = ControllMode::Attack;
    FIELDS(ActionSetControlMode, controllMode)
    void run(const LeafView& now) const { setButtonMode(*now.host.team, controllMode); }
};

/// To the place of a man of his team: the first who fits.
struct ActionSetFriendBasePosition {
    FormationConfig formationConfig;
    FIELDS(ActionSetFriendBasePosition, formationConfig)
    void run(const LeafView& now) const {
        const auto fits = [&](const Player* mate) { return IsFormation(*mate, formationConfig); };
        // Takes the first fit in list order. The host is not left out, so he may be sent to his
        // own place.
        const auto mate = std::ranges::find_if(now.host.team->playerList, fits);
        // If nobody fits, the target point stays as it was.
        if (mate != now.host.team->playerList.end()) sendTo(now, GetBasePositionPredict(**mate));
    }
};

struct ActionSetIsAttackOperateMode {
    AttackOperateModeValue value = AttackOperateModeValue::False;
    FIELDS(ActionSetIsAttackOperateMode, value)
    void run(const LeafView& now) const {
        MatchTeam& team = *now.host.team;
        // Must be read before the switch, because the change is judged against it below.
        const bool before = team.isAttackOperateMode;
        switch (value) {
            case AttackOperateModeValue::True: team.isAttackOperateMode = true; break;
            case AttackOperateModeValue::False: team.isAttackOperateMode = false; break;
            // Copies the team's flag as it is now; a later change of that flag does not carry over
            // until the order runs again.
            case AttackOperateModeValue::HaveGetBallPlayer: team.isAttackOperateMode = team.haveGetBallPlayer; break;
            case AttackOperateModeValue::Hold: break;
        }
        // Runs only on the step from true to false. Repeating False does not clear the players'
        // flags again, so one set in the meantime survives.
        if (before && !team.isAttackOperateMode)
            for (Player* player : team.playerList) player->meetDefence = false;
    }
};

// ---- the spectators ----

struct ActionPlaySound2D {
    int id = 0;                                        ///< of a song; 0: silence
    FIELDS(ActionPlaySound2D, id)
    void run(const MatchView& now) const {
        // In an 11v11 practice match the crowd is not touched at all, so there an id of 0 does not
        // silence it either.
        if (!now.match.IsMatch(MatchTypeEnum::Practice_11v11)) now.match.audience->playCrowd(id);
    }
};

}  // namespace

// A new order has to be entered here besides being defined, including those made by the ORDER
// macro.
static constexpr Leaf leaves[] = {
    leaf<ActionSetRunCategoryLevel>,
    leaf<ActionSetRunCategoryTrans>,
    leaf<ActionSetRunTensity>,
    leaf<ActionSetUseSuperStop>,
    leaf<ActionSetUseSuperTrans>,
    leaf<ActionSetMyInertiaMovement>,
    leaf<ActionSetPlayerWillBeOver>,
    leaf<ActionSetAllocation>,
    leaf<ActionSetChangeTargetPointForPassSafe>,
    leaf<ActionSetStandDefence>,
    leaf<ActionSetDefenderHelperReserve>,
    leaf<ActionSetAlisDefender>,
    leaf<ActionSetAttackStyle>,
    leaf<ActionSetGotoStealWatingTime>,
    leaf<ActionSetGoal>,
    leaf<ActionSetSupplyType>,
    leaf<ActionSetTrainGround_DefencePass>,
    leaf<ActionSetEnergyChargingFrame>,
    leaf<ActionSetMoveType>,
    leaf<ActionSetRunCategory>,
    leaf<ActionSetTargetPoint>,
    leaf<ActionSetFllowBall>,
    leaf<ActionSetDefenderBlock>,
    leaf<ActionSetMyAITarget>,
    leaf<ActionSetFriendBasePosition>,
    leaf<ActionSetAiTarget>,
    leaf<ActionSetControlMode>,
    leaf<ActionSetIsAttackOperateMode>,
    leaf<ActionPlaySound2D>,

    {"ActionSetBottom",  // near the goal line of the other side
     [](const LeafView& now) {
         // The goal's x is that of the other team's own door, so the place follows the direction
         // of play. His y is kept, and he runs along the pitch without drifting toward the middle.
         const XNumber goal = now.host.oppTeam->OwnDoor->getCenter().x;
         sendTo(now, {goal > 0 ? goal - 10 : goal + 5, now.host.position2D().y});
     }},
    {"ActionSetAttackerAsMyAITarget",
     [](const LeafView& now) { now.host.executionCom.target = now.host.oppTeam->GetControllPlayer(); }},
    {"ActionSetHeadYellow", [](const LeafView& now) { now.host.forceSetHeadArrowYellow = true; }},
    {"ActionResetTwoTeaseOne", [](const LeafView& now) { now.host.team->twoTeaseOneId = 0; }},
};
extern const std::span<const Leaf> orderLeaves = leaves;
