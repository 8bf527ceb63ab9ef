// What the users' commands do to the match. They come inside frames, so that every device carries them out in the same
// one, and for the same side: the one whose input brought them.
#include "football/commands.h"

#include <set>

#include "core/log.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/input/manual_control.h"
#include "match/pitch/ground_data.h"
#include "match/pitch/grounds.h"
#include "match/states/free_kick.h"
#include "match/team/match_team.h"

namespace {

bool isAgainstPerson(const GameMatch& match) { return match.matchInfo->pSyncType == FrameSyncType::PVP; }
MatchTeam& other(GameMatch& match, TeamCamp side) { return *match.GetTeam(side)->oppTeam; }

void setController(MatchTeam& team, ControllerType controller) {
    if (std::exchange(team.controllerType, controller) == controller) return;
    for (Player* player : team.playerList) player->pInputInfo.clearAll();
    if (controller == ControllerType::Manual) team.ActiveInputSoon = true;
}

void execute(GameMatch& match, TeamCamp side, const CmdAutoControl& command) {
    if (!command.isOwnerTeam && isAgainstPerson(match)) match.comManual->userOf(other(match, side).camp).mayBeReplaced = true;
    else setController(command.isOwnerTeam ? *match.GetTeam(side) : other(match, side),
                       command.isOn ? ControllerType::AI : ControllerType::Manual);
}

/// Against a person the level comes with the computer that replaces him.
void execute(GameMatch& match, TeamCamp side, const CmdChangeAILevel&) {
    if (!isAgainstPerson(match)) other(match, side).SetAiLevel(match.matchInfo->unSyncAILevel);
}

void execute(GameMatch& match, TeamCamp, const CmdSwitchStickInput& command) {
    constexpr int switchStick = 6;
    if (command.data / 10 % 100 != switchStick) return;
    const int side = command.data % 10;
    if (side != int(TeamCamp::A) && side != int(TeamCamp::B)) return;
    match.GetTeam(TeamCamp(side))->SetManualSwitchStickDirection(command.direction);
}

/// Only who takes the set piece may choose the man for it.
void execute(GameMatch& match, TeamCamp side, const CmdReqChangePlayerId& command) {
    MatchBaseState* const state = match.CurrentState();
    if (state && state->GetKickCamp() == side) state->ChangeKickPlayer(command.playerId);
}

void execute(GameMatch& match, TeamCamp, const CmdThrowInTest& command) {
    Player* const thrower = match.GetPlayer(command.playerId);
    if (!thrower) return;
    const XNumber touchLine = match.groundData->height / 2;
    const XVector3 target(command.xPosition, 3, command.isUpSide ? touchLine : -touchLine);
    const XVector3 way = target - match.ball->position2D().x0z();
    match.ball->Kick(thrower, way.normalized() * 10, {.addKickCount = false});
}

void execute(GameMatch& match, TeamCamp, const CmdReqSubstitution& command) {
    using enum SubstitutionState;
    MatchTeam& team = *match.GetTeam(command.camp);
    const bool isBreak = match.playMode == PlayMode::Substitution, asks = team.substitutionState.getProperty() == Requesting;
    const bool hasTime = match.isPve || team.restSubstitutionTime.getProperty() > 0;
    if ((command.state == Requesting && hasTime) || (command.state == None && !isBreak) || (command.state == SubsOver && isBreak && asks))
        team.reqSubstitution(command.state);
}
void execute(GameMatch& match, TeamCamp, const CmdSubsAutoMode& command) {
    MatchTeam& team = *match.GetTeam(command.camp);
    if (team.subsAutoMode.getProperty() == command.mode) return;
    team.subsAutoMode.setProperty(command.mode);
}

/// As the board makes them: who leaves a place or a seat gives it to somebody. Who has gone off stays on the bench. Who was sent
/// off stays on the pitch's side of the board, and never moves into the goal.
bool isPossible(const MatchTeam& team, const CmdSubsJobs& command) {
    std::set<std::pair<bool, int>> left, taken;        // is it on the bench, and which
    int ups = 0;
    for (const SubsJob& job : command.jobs) {
        const bool isUp = job.type == SubsJobType::Up, isDown = job.type == SubsJobType::Down;
        const std::vector<SubstitutionPlayerInfo>& men = isUp ? team.subPlayers : team.mainPlayers;
        if (size_t(job.fromIdx) >= men.size()) return false;
        const SubstitutionPlayerInfo& man = men[size_t(job.fromIdx)];
        if ((isUp && !man.couldFight) || (man.redCard() && (isDown || job.toIdx == 0))) return false;
        if (!isUp && !isDown && (job.type != SubsJobType::Switch || job.fromIdx == job.toIdx)) return false;
        left.emplace(isUp, job.fromIdx);
        taken.emplace(isDown, job.toIdx);
        ups += isUp;
    }
    return left.size() == command.jobs.size() && left == taken && ups <= team.subsRestCount &&
           GroundDataModule::Instance().GetFormationConfig(command.formationId);
}

void execute(GameMatch& match, TeamCamp, const CmdSubsJobs& command) {
    MatchTeam& team = *match.GetTeam(command.camp);
    if (match.playMode != PlayMode::Substitution || !isPossible(team, command))
        return XLogger::LogErrorFormat("side {0}'s changes are passed over, as no board makes them", nameOf(command.camp));
    team.subsPlayer(command.jobs, true);
    team.switchFormation(command.formationId);
}

void execute(GameMatch& match, TeamCamp, const CmdCards& command) {
    Player* const struck = match.GetPlayer(command.playerId);
    Player* const fouler = match.GetPlayer(command.playerIdFoul);
    if (!struck || !fouler) return;
    match.setFoulSliding({.foulPosition = fouler->position(), .player = fouler}, *struck);
    match.SetFoulCard(fouler, command.card, false);
}

/// Tries a set piece.
void execute(GameMatch& match, TeamCamp, const CmdFreeKickTest& command) {
    Player *const kicker = match.GetPlayer(command.id_kicker), *const receiver = match.GetPlayer(command.id_receiver);
    MatchTeam& team = *match.GetTeam(command.kickCamp);
    switch (command.freeKickType) {
        using enum CmdFreeKickTest::FreeKickType;
        case InDirect: return match.changeState(MatchStateEnum::FreeKick_InDirect, team.camp, command.point);
        case Direct: return match.changeState(MatchStateEnum::FreeKick_Direct, team.camp, command.point);
        case CornerKick: return match.changeState(MatchStateEnum::eCornerKick, team.camp);
        case GoalKick: return match.changeState(MatchStateEnum::eGoalKick, team.camp);
        case PenaltyKick: return match.changeState(MatchStateEnum::PenaltyKick, team.camp);
        case Quick:
            if (kicker && receiver)
                match.changeState(MatchStateEnum::FreeKick_Quick, team.camp, QuickFreeKick{receiver, kicker, command.point});
            return;
        case FoulSliding:
            if (team.playerList.size() > 1 && team.oppTeam->playerList.size() > 1)
                match.setFoulSliding({.foulPosition = command.point, .player = team.oppTeam->playerList[1]}, *team.playerList[1]);
            return;
        case Offside: {
            if (!kicker) return;
            const XNumber now = match.realTimePassed;
            match.offsideDatas = {kicker, now, command.point};
            match.changeState(MatchStateEnum::OffSide, team.camp, match.offsideDatas);
            match.audience->showOffsideLine(command.point.x, now - SyncSetting::ms3333, now);
        }
    }
}

/// A changed phone may claim that its opponent has gone. He keeps his side while his thumbs move, and gets it back with the
/// first touch.
void watchUser(GameMatch& match, const FrameInfo& frame, MatchTeam& team) {
    constexpr int patience = 100;                      // frames: 5 s
    UserPresence& user = match.comManual->userOf(team.camp);
    const uint32_t word = frame.getOperation(team.camp);
    const bool acts = frame.getCommand(team.camp) || word != std::exchange(user.lastWord, word);
    user.quietFrames = acts ? 0 : user.quietFrames + 1;
    if (user.isReplaced && acts) {
        user.isReplaced = false;
        team._autoDiff = user.ownLevel;
        setController(team, ControllerType::Manual);
    } else if (user.mayBeReplaced && user.quietFrames >= patience && team.controllerType == ControllerType::Manual) {
        user.isReplaced = true;
        user.ownLevel = team._autoDiff;
        team.SetAiLevel(match.matchInfo->unSyncAILevel);
        setController(team, ControllerType::AI);
    }
}

/// Carries out a command if it is one of these.
template <class... Commands> void executeOneOf(GameMatch& match, TeamCamp side, const ICommand& command) {
    const auto tryOne = [&]<class Command>(const Command* one) {
        if (one) execute(match, side, *one);
        return one != nullptr;
    };
    (void)(tryOne(dynamic_cast<const Commands*>(&command)) || ...);
}

}  // namespace

void GameMatch::executeCmd(const FrameInfo& frame, TeamCamp side) {
    if (isAgainstPerson(*this)) watchUser(*this, frame, *GetTeam(side));
    const ICommand* const command = frame.getCommand(side);
    if (!command) return;
    if (isAgainstPerson(*this) && isForged(*command, side, true))
        return XLogger::LogErrorFormat("the command of side {0} is passed over, as no window sends it: {1}", nameOf(side),
                                       frame.ToString());
    if (!executeOwnCmd(*command))
        executeOneOf<CmdAutoControl, CmdChangeAILevel, CmdCards, CmdSwitchStickInput, CmdReqChangePlayerId,
                     CmdReqSubstitution, CmdSubsAutoMode, CmdSubsJobs, CmdFreeKickTest, CmdThrowInTest>(*this, side,
                                                                                                       *command);
}
