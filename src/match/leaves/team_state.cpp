// Questions about teams: attack or defence, how they play, and whom they have chosen for what.
#include "config/settings/switches.h"
#include "config/tables/contact.h"
#include "core/lists.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/decisions/defenders.h"
#include "match/decisions/defending_places.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/input/input_commands.h"
#include "match/leaves/leaf_view.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/team/defence_choice.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

namespace {

/// His team, or the other one.
const MatchTeam& teamOf(const LeafView& now, bool other) { return other ? *now.host.oppTeam : *now.host.team; }

// ---- attack or defence ----

struct ConditionAttackState {
    AttackState state{};
    bool usingTeamState = false, usingPreset = true, checkOppPreset = false;   ///< the last counts before the others
    FIELDS(ConditionAttackState, state, usingTeamState, usingPreset, checkOppPreset)
    bool holds(const LeafView& now) const {
        const MatchTeam& team = *now.host.team;
        const bool attacks = checkOppPreset ? now.host.oppTeam->haveGetBallPlayer : usingTeamState ? team.isAttacking
                             : usingPreset  ? team.isAttackingPre : now.host.isAttacking();
        return attacks == (state == AttackState::Attack);
    }
};

struct ConditionHaveGetBallPlayer {
    bool checkMyTeam = true;
    FIELDS(ConditionHaveGetBallPlayer, checkMyTeam)
    bool holds(const LeafView& now) const { return teamOf(now, !checkMyTeam).haveGetBallPlayer; }
};

struct ConditionCheckIsAttackOperateMode {
    bool checkOpp = false;
    FIELDS(ConditionCheckIsAttackOperateMode, checkOpp)
    bool holds(const LeafView& now) const { return teamOf(now, checkOpp).isAttackOperateMode; }
};

#define GOALKEEPER_IS_BUSY(Question)                                                    \
    struct Question {                                                                   \
        bool checkOpp = false;                                                          \
        FIELDS(Question, checkOpp)                                                      \
        bool holds(const LeafView& now) const { return teamOf(now, checkOpp).GKIsBusy; }\
    };
GOALKEEPER_IS_BUSY(ConditionGKIsBusy)
GOALKEEPER_IS_BUSY(ConditionGKIsBusyForTeam)
#undef GOALKEEPER_IS_BUSY

struct ConditionCheckMyOperation {
    bool isAttack = true;
    FIELDS(ConditionCheckMyOperation, isAttack)
    bool holds(const LeafView& now) const { return now.host.team->isAttackOperateMode == isAttack; }
};

struct ConditionCheckMyAttheat {
    CompareType compareType = CompareType::Equal;
    XNumber value;                                     ///< how hot the attack is, 0 to 100
    FIELDS(ConditionCheckMyAttheat, compareType, value)
    bool holds(const LeafView& now) const {
        const MatchTeam &ours = *now.host.team, &theirs = *now.host.oppTeam;
        const bool weAttack = ours.isAttackingPre || (!theirs.isAttackingPre && ours.isAttacking);
        return CompareNumber(teamOf(now, !weAttack).attheat, value, compareType);
    }
};

struct ConditionCheckAttackTeamControllerSpeed {
    CompareType compare = CompareType::GreaterEqual;
    XNumber checkValue;
    bool speedOnAttackDir = false;
    FIELDS(ConditionCheckAttackTeamControllerSpeed, compare, checkValue, speedOnAttackDir)
    bool holds(const LeafView& now) const {
        const Player* const attacker = now.match.GetAttackTeam()->GetControllPlayer();
        if (!attacker) return false;
        const XVector2 velocity = attacker->motionEntity.playerRealVelocity.xz();
        return CompareNumber(speedOnAttackDir ? XVector2::Dot(velocity, GetAttackDir(*attacker)) : velocity.magnitude(),
                             checkValue, compare);
    }
};

struct ConditionAttackReadyPlayerCount {
    CompareType compareType = CompareType::Equal;
    int count = 0;
    FIELDS(ConditionAttackReadyPlayerCount, compareType, count)
    bool holds(const LeafView& now) const {
        return CompareNumber(int(teamOf(now, !now.host.team->isAttacking).readyTargetPlayerList.size()), count,
                             compareType);
    }
};

// ---- how it plays ----

struct ConditionCheckAttackStyle {
    AttackStyle st = AttackStyle::OpportunisticAttack;
    FIELDS(ConditionCheckAttackStyle, st)
    bool holds(const LeafView& now) const { return contains(now.host.team->attackStyle, st); }
};

struct ConditionCheckBearPressure {
    BearPressure bearPressure = BearPressure::High;
    bool checkOpp = false;
    FIELDS(ConditionCheckBearPressure, bearPressure, checkOpp)
    bool holds(const LeafView& now) const { return teamOf(now, checkOpp).bearPressure == bearPressure; }
};

struct ConditionCheckDefenceType {
    int mode = 0;
    FIELDS(ConditionCheckDefenceType, mode)
    bool holds(const LeafView& now) const { return now.host.team->info->DefenceMode == mode; }
};

struct ConditionCheckMyFormation {
    std::vector<int> formationIDs;
    FIELDS(ConditionCheckMyFormation, formationIDs)
    bool holds(const LeafView& now) const { return contains(formationIDs, now.host.team->formationID); }
};

struct ConditionTeamLeftRightSide {
    TeamPosition position{};
    FIELDS(ConditionTeamLeftRightSide, position)
    bool holds(const LeafView& now) const { return now.host.team->position == position; }
};

struct ConditionCheckAITeamLevelId {
    int aiTeamLevelId = 0;
    LevelType type{};
    FIELDS(ConditionCheckAITeamLevelId, aiTeamLevelId, type)
    bool holds(const LeafView& now) const { return now.host.team->GetAutoDiffId(type) == aiTeamLevelId; }
};

/// What a practice wants of him; for the footballer whom side A steers the team knows it.
struct ConditionCheckAILogicId {
    int aiLogicId = -1;
    FIELDS(ConditionCheckAILogicId, aiLogicId)
    bool holds(const LeafView& now) const {
        const bool isSteered = now.host.camp == TeamCamp::A && now.host.team->GetControllPlayer() == &now.host;
        return (isSteered ? now.host.team->aiLogicIdForController : now.host.aiLogicId) == aiLogicId;
    }
};

struct ConditionCheckTrunkState {
    ENUM_INSIDE(TrunkState, TrunkExist, TrunkCount)
    TrunkState state{};
    FIELDS(ConditionCheckTrunkState, state)
    bool holds(const LeafView& now) const {
        return state == TrunkState::TrunkExist ? now.host.team->isTrunk_Exist : now.host.team->isTrunk_Count;
    }
};

// ---- its men ----

struct ConditionCheckMyTeamTopGoals {
    std::vector<XGoalHeadTypeEnum> goals;
    CompareType compareType{};
    int number = 0;
    FIELDS(ConditionCheckMyTeamTopGoals, goals, compareType, number)
    bool holds(const LeafView& now) const {
        const auto count = std::ranges::count_if(now.host.team->playerList, [&](const Player* mate) {
            return mate != &now.host && !mate->IsGk() && contains(goals, mate->Goal());
        });
        return CompareNumber(int(count), number, compareType);
    }
};

/// How many of his team play on his side of the pitch.
struct ConditionCheckPlayerNumOfMySide {
    int Num = 2;
    CompareType compareType = CompareType::Equal;
    bool isClearController = true;                     ///< without the steered one
    FIELDS(ConditionCheckPlayerNumOfMySide, Num, compareType, isClearController)
    bool holds(const LeafView& now) const {
        const MatchTeam& team = *now.host.team;
        const auto count = std::ranges::count_if(team.playerList, [&](const Player* mate) {
            return mate->formationCurrent.formationSide == now.host.formationCurrent.formationSide &&
                   !(isClearController && mate == team.GetControllPlayer());
        });
        return CompareNumber(int(count), Num, compareType);
    }
};

struct ConditionIsSelectPlayer {
    ENUM_INSIDE(SelectPlayerType, Controller, ReadyController, FutureController, SuitGetBallPlayer,
                PassHighFutureController, BetterSuitGetBallPlayer, DefenderBlocker, FutureControllerFirstPlayer,
                LastController, CutsOff, Covers)
    SelectPlayerType selectType{};
    FIELDS(ConditionIsSelectPlayer, selectType)
    bool holds(const LeafView& now) const { return selected(*now.host.team) == &now.host; }

  private:
    const Player* selected(const MatchTeam& team) const {
        switch (selectType) {
            case SelectPlayerType::Controller: return team.GetControllPlayer();
            case SelectPlayerType::ReadyController: return team.readyController();
            case SelectPlayerType::FutureController: return team.futureController;
            case SelectPlayerType::SuitGetBallPlayer: return team.suitGetBallPlayer;
            case SelectPlayerType::PassHighFutureController: return team.PassHighFutureController;
            case SelectPlayerType::BetterSuitGetBallPlayer: return team.betterSuitGetBallPlayer;
            case SelectPlayerType::DefenderBlocker: return team.runtimeDefenderBlcoker->GetDefenderBlocker();
            case SelectPlayerType::FutureControllerFirstPlayer: return team.FutureControllerFirstPlayer;
            case SelectPlayerType::LastController: return team.GetPlayer(team.pLastControllPlayerId);
            case SelectPlayerType::CutsOff: return team.runtimeDefenderBlcoker->cutsOff;
            case SelectPlayerType::Covers: return team.runtimeDefenderBlcoker->covers;
        }
        return nullptr;
    }
};

struct ConditionPlayerIsControlledByAI {
    ENUM_INSIDE(CheckType, Host, SelfCtl, OppCtl)
    CheckType type{};
    FIELDS(ConditionPlayerIsControlledByAI, type)
    bool holds(const LeafView& now) const {
        if (type == CheckType::Host) return !runsForUser(now.host);
        return teamOf(now, type == CheckType::OppCtl).controllerType != ControllerType::Manual;
    }
};

struct ConditionTeamControllerLocation {
    FormationConfig formationConfig;
    FIELDS(ConditionTeamControllerLocation, formationConfig)
    bool holds(const LeafView& now) const {
        const Player* const steered = now.host.team->GetControllPlayer();
        return steered && IsFormation(*steered, formationConfig);
    }
};

/// WRITES him down as the receiver.
struct ConditionPassToPlayerId {
    int playerId = 1000;
    FIELDS(ConditionPassToPlayerId, playerId)
    bool holds(const LeafView& now) const {
        Player* const receiver = now.host.team->GetPlayer(playerId);
        if (receiver) now.host.executionCom.passTarget = receiver;
        return receiver;
    }
};

/// The kind of touch that the steered footballer plays.
struct ConditionCheckControllerAreaTypes {
    std::vector<int> typeIds;
    FIELDS(ConditionCheckControllerAreaTypes, typeIds)
    bool holds(const LeafView& now) const {
        const Player* const steered = now.host.team->GetControllPlayer();
        const auto* const touch = steered ? steered->getCurA3dCfg() : nullptr;
        return touch && contains(typeIds, int(touch->anim_type));
    }
};

/// The user holds a button, or has asked for a tackle that is still to come.
bool isPressing(const LeafView& now, CmdType command) {
    const Player* const steered = now.host.team->GetControllPlayer();
    const InputCmd* const asked = steered ? steered->pInputInfo.command(command) : nullptr;
    return asked && (asked->isPressing() || asked->pStatus == InputStatus::Wait2Do);
}

struct ConditionCheckControllerCmd {
    CmdType cmdType = CmdType::Defend_DefendGo;
    FIELDS(ConditionCheckControllerCmd, cmdType)
    bool holds(const LeafView& now) const { return isPressing(now, cmdType); }
};

// ---- parts in defence ----

/// Where the defender stands in the formation who is best placed, or will be steered next.
struct ConditionCheckBestDefenserInFrontLocation {
    ENUM_INSIDE(TargetPlayer, BestFrontDefencerWB, DefenceReadyController)
    FormationState state{};
    FormationLine line = FormationLine::AllLine;
    FormationSide side = FormationSide::AllPosition;
    TargetPlayer targetPlayerLocation{};
    FIELDS(ConditionCheckBestDefenserInFrontLocation, state, line, side, targetPlayerLocation)
    bool holds(const LeafView& now) const {
        const MatchTeam& defenders = *now.match.GetDefenceTeam();
        const std::vector<Player*>& best = defenders.selectBestDefenceController->bestFrontDefencerWB;
        const Player* const target = targetPlayerLocation == TargetPlayer::DefenceReadyController
                                         ? defenders.readyController()
                                     : best.empty() ? nullptr
                                                    : best[0];
        return target && IsFormation(*target, {state, line, side});
    }
};

struct ConditionCheckDefenceSwitchType {
    ENUM_INSIDE(SwitchType, None, ManualSwitch, FutureControllerSwitch, PassHighSwitch, DefenderHelperSwitch)
    SwitchType defenceSwitchType{};                    ///< how the steered footballer was last changed
    FIELDS(ConditionCheckDefenceSwitchType, defenceSwitchType)
    bool holds(const LeafView& now) const {
        return !now.host.team->isAttackOperateMode && now.host.team->defenceSwitchType == int(defenceSwitchType);
    }
};

struct ConditionCheckMyDefenceLevel {
    int level = 1;
    CompareType compareType = CompareType::Equal;
    FIELDS(ConditionCheckMyDefenceLevel, level, compareType)
    bool holds(const LeafView& now) const { return CompareNumber(getValidDefenceLevel(now.host), level, compareType); }
};

struct ConditionCheckMyPlayerWillBeOver {
    bool isHost = true;                                ///< else the centre-back beside him
    FIELDS(ConditionCheckMyPlayerWillBeOver, isHost)
    bool holds(const LeafView& now) const {
        const Player* const player = isHost ? &now.host : GetNearMidCB(now.host);
        return player && player->motionEntity.isPlayerWillBeOver;
    }
};

/// A computer side goes to win the ball.
bool hasWaited(const GameMatch& match) {
    return match.realTimePassed - match.gotoStealLastActiveTime >= match.gotoStealWatingTime;
}

Player* takenByOffside(const Player& defender) {
    return defender.team->defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&defender);
}

}  // namespace

#define TEAM_FLAG(Question, flag) {#Question, [](const LeafView& now) { return bool(now.host.team->flag); }}

static constexpr Leaf leaves[] = {
    leaf<ConditionAttackState>,
    leaf<ConditionHaveGetBallPlayer>,
    leaf<ConditionCheckIsAttackOperateMode>,
    leaf<ConditionGKIsBusy>, leaf<ConditionGKIsBusyForTeam>, leaf<ConditionCheckMyOperation>,
    leaf<ConditionCheckMyAttheat>,
    leaf<ConditionCheckAttackTeamControllerSpeed>,
    leaf<ConditionAttackReadyPlayerCount>,
    leaf<ConditionCheckAttackStyle>,
    leaf<ConditionCheckBearPressure>,
    leaf<ConditionCheckDefenceType>,
    leaf<ConditionCheckMyFormation>,
    leaf<ConditionTeamLeftRightSide>,
    leaf<ConditionCheckAITeamLevelId>,
    leaf<ConditionCheckAILogicId>,
    leaf<ConditionCheckTrunkState>,
    leaf<ConditionCheckMyTeamTopGoals>,
    leaf<ConditionCheckPlayerNumOfMySide>,
    leaf<ConditionIsSelectPlayer>,
    leaf<ConditionPlayerIsControlledByAI>,
    leaf<ConditionTeamControllerLocation>,
    leaf<ConditionPassToPlayerId>,
    leaf<ConditionCheckControllerAreaTypes>,
    leaf<ConditionCheckControllerCmd>,
    leaf<ConditionCheckBestDefenserInFrontLocation>,
    leaf<ConditionCheckDefenceSwitchType>,
    leaf<ConditionCheckMyDefenceLevel>,
    leaf<ConditionCheckMyPlayerWillBeOver>,

    TEAM_FLAG(ConditionBallIsKeepFastAttacking, ballIsKeepFastAttacking),
    TEAM_FLAG(ConditionCheckAlisDefender, AlisDefender),
    TEAM_FLAG(ConditionIsFurtherControllerExist, futureController),
    TEAM_FLAG(ConditionOurTeamExistReadyController, readyController()),

    {"ConditionPassTargetShouldLock",
     [](const LeafView& now) { return PassTargetShouldLock(now.host, now.ball.position2D()); }},
    {"ConditionIsReceiver", [](const LeafView& now) { return now.host.team->readyReceiver == &now.host; }},
    {"ConditionIsPassTargetBeforeGet",
     [](const LeafView& now) { return now.host.team->passTargetBeforeGet == &now.host; }},
    {"ConditionMyWaitPlayerExist",
     [](const LeafView& now) { return now.host.team->GetPlayer(now.host.waitPlayerId) != nullptr; }},
    {"ConditionUseBlindPass", [](const LeafView&) { return DebugSwichConfig::Singleton().useBlindPass; }},
    {"ConditionCheckExistAttFutureController",
     [](const LeafView& now) {
         const Player* const attacker = now.GetAttackTeam().GetControllPlayer();
         return attacker && attacker->motionEntity.AttackFutureController();
     }},
    {"ConditionIsReadyController",  // the best defender in front of the attack will be steered next
     [](const LeafView& now) {
         const std::vector<Player*>& best = now.host.team->selectBestDefenceController->bestFrontDefencerWB;
         return !best.empty() && best[0] == now.host.team->readyController();
     }},
    {"ConditionValidDefenceLevel",  // the one who will be steered next stands no worse
     [](const LeafView& now) {
         Player *const steered = now.host.team->GetControllPlayer(), *const next = now.host.team->readyController();
         return steered && next && getValidDefenceLevel(*steered) >= getValidDefenceLevel(*next);
     }},

    {"ConditionAmIBestAuxiliaryDefender",
     [](const LeafView& now) { return now.GetDefenseTeam().bestAuxiliaryDefender == &now.host; }},
    {"ConditionCheckIamDefenderHelperReserve", [](const LeafView& now) { return now.host.defenderHelperReserve; }},
    {"ConditionCheckDefenderHasDirInput", [](const LeafView& now) { return now.TeamControllerHasDirInput(); }},
    {"ConditionCheckKeepDefenceNoneController",
     [](const LeafView& now) { return now.host.motionEntity.keepDefenceNoneController == 1; }},
    {"ConditionCheckIamNeedKeepDis", [](const LeafView& now) { return IsNeedKeepDis(now.host); }},
    {"ConditionCallingBestDefender",
     [](const LeafView& now) {
         return isPressing(now, CmdType::Defend_DefendHelp) || isPressing(now, CmdType::NewPlayer_SideDefend);
     }},
    {"ConditiconCheckMyNeighbourCBHasTarget",
     [](const LeafView& now) {
         const Player* const neighbour = GetNearMidCB(now.host);
         return neighbour && takenByOffside(*neighbour);
     }},
    {"ConditionCBHasAITarget",
     [](const LeafView& now) {
         return std::ranges::any_of(now.host.team->playerList,
                                    [](const Player* mate) { return IsMiddleBacker(*mate) && takenByOffside(*mate); });
     }},
    {"ConditionCheckGotoStealWatingFrame", [](const LeafView& now) { return hasWaited(now.match); }},
    {"ConditionCheckGotoStealWatingTime", [](const LeafView& now) { return hasWaited(now.match); }},   // its older name
};
#undef TEAM_FLAG
extern const std::span<const Leaf> teamStateLeaves = leaves;
