// The small decisions that the match itself takes in each logic frame, and questions about its kind.
#include "match/match_steps.h"

#include "config/settings/match.h"
#include "config/settings/tackling.h"
#include "core/lists.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/steal_chance.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/property.h"
#include "match/rules/tactics_state.h"
#include "match/team/match_team.h"

void GameMatch::TickMatchTime(XNumber deltaTime) {
    matchTimePassed += deltaTime;
    const auto holdAt = [&](XNumber end, XNumber& beyond) {
        if (matchTimePassed <= end) return;
        beyond += matchTimePassed - end;
        matchTimePassed = end;
    };
    if (halfState == HalfType::FirstHalf) holdAt(standerWholeTime / 2, firstHalfOverTime);
    if (halfState == HalfType::SecondHalf) holdAt(standerWholeTime, secondHalfOverTime);
}

// ---- who attacks ----

void GameMatch::setAttackers(TeamCamp camp, bool atOnce) {
    TeamA->SetAttackState(camp == TeamCamp::A, atOnce);
    TeamB->SetAttackState(camp == TeamCamp::B, atOnce);
}

void UpdateTeamAttackState(GameMatch& match) {
    if (match.authorityController) return match.setAttackers(match.authorityController->camp);

    const Player* const kicker = match.ball->pLastKickPlayer();
    if (!kicker) return;
    const XVector2 base = match.ball->GetBasePositionWithoutDelayTime();
    const Player* own = kicker->team->GetNearest({base.x, 0, base.y});
    const Player* opp = kicker->oppTeam->GetNearest({base.x, 0, base.y});
    if (!own || !opp) return;
    switch (match.ball->LastKickType()) {
        using enum BallKickType;
        case Pass: case PassHigh: case PassThrough: case PassThroughHigh: case Shoot: case StopBall:
            return match.setAttackers(kicker->camp);
        case Clearance:                                // his side may win it back
            if (XVector2::Distance(own->position2D(), base) - XVector2::Distance(opp->position2D(), base) < 5)
                match.setAttackers(kicker->camp);
            return;
        default: return;
    }
}

// ---- who is ready for a pass ----

namespace {

bool offersHimself(const Player& player) {
    using enum XGoalHeadTypeEnum;
    const XGoalHeadTypeEnum goal = player.Goal();
    return goal == Top_SupplyCloseFront || goal == Top_SupplyCloseBack || goal == Top_SupplySafe ||
           goal == Top_SupplyLeaveBehind;
}

/// Who was ready stays so under looser limits.
bool isReady(const Player& player, bool wasReady, XVector2 base) {
    const bool holdsPlace = player.Goal() == XGoalHeadTypeEnum::Top_PositionAttack ||
                            player.Goal() == XGoalHeadTypeEnum::Top_DefenseFightBack;
    if (!holdsPlace && !offersHimself(player)) return false;
    const Motion& motion = player.motionEntity;
    const bool isThere =
        XVector2::Distance(player.position2D(), motion.pMoveTargetPoint.xz()) <= (wasReady ? 6 : 5) ||
        motion.recordVelocity.magnitude() <= (wasReady ? 4 : 2);
    return isThere && (!holdsPlace || XVector2::Distance(player.position2D(), base) <= (wasReady ? 15 : 12));
}

}  // namespace

void CalcReadyTargetPlayerList(MatchTeam& teamA, MatchTeam& teamB) {
    MatchTeam& attackers = teamA.isAttacking ? teamA : teamB;
    const XVector2 base = teamA.match->ball->GetBasePositionWithoutDelayTime();
    LentList ready(teamA.match->lists);
    for (Player* player : attackers.playerList) {
        const bool wasReady = contains(attackers.readyTargetPlayerList, player);
        if (player != attackers.controllPlayer && isReady(*player, wasReady, base)) ready.push_back(player);
    }
    teamA.readyTargetPlayerList.clear();
    teamB.readyTargetPlayerList.clear();
    attackers.readyTargetPlayerList = ready;
}

// ---- who wins a header ----

namespace {

const Player* jumper(const MatchTeam& team) {
    using enum XGoalHeadTypeEnum;
    for (const Player* player : team.playerList) {
        const XGoalHeadTypeEnum goal = player->Goal();
        if (goal == Top_Clearance) return player;
        if (player == team.controllPlayer && (goal == Top_Pass || goal == Top_PassHigh || goal == Top_Shoot ||
                                              goal == Top_PassThrough || goal == Top_PassThroughHigh))
            return player;
    }
    return nullptr;
}

}  // namespace

void DecisionPKResult(GameMatch& match) {
    match.TeamA->isPKWin = match.TeamB->isPKWin = true;
    if (MatchCommonConfig::Singleton().closeTeamPKWinLogic) return;
    MatchTeam &attackers = match.TeamB->isAttacking ? *match.TeamB : *match.TeamA, &defenders = match.TeamB->isAttacking ? *match.TeamA : *match.TeamB;
    const Player *attacker = jumper(attackers), *defender = jumper(defenders);
    if (!attacker && !defender) return;
    bool attackerWins = attacker;
    if (attacker && defender && match.ball->IsHighBallNow) {
        const XVector2 target = attacker->motionEntity.pMoveTargetPoint.xz();
        const auto isThere = [&](const Player* man) { return XVector2::Distance(man->position2D(), target) <= 1; };
        if (isThere(attacker) && isThere(defender)) {
            const XNumber his = attacker->property->GetPropertyValue(PropertyType::head);
            const XNumber others = defender->property->GetPropertyValue(PropertyType::head);
            attackerWins = XRandom::Success(his / (his + others) * 100);
        }
    }
    attackers.isPKWin = attackerWins;
    defenders.isPKWin = !attackerWins;
}

// ---- who goes for the ball ----

void UpdateConditionCheckGotoStealWatingTime(GameMatch& match) {
    const MatchTeam &defenders = *match.GetDefenceTeam(), &attackers = *match.GetAttackTeam();
    if (match.GameStateType() != MatchStateEnum::eRunning || defenders.controllerType == ControllerType::Manual) return;
    constexpr XNumber never = XNumber::MaxValue, longest = 13.333_x;
    const GoToStealConfig& config = GoToStealConfig::Singleton();
    const bool isKept = match.ball->curVelocity.magnitude() <= config.GoToStealBallSpeed && match.ball->kickedCount > 0 &&
                        match.realTimePassed - match.ball->lastKickParam.beKickedTime >= config.GoToStealKickBallTime;
    if (!isKept) {
        if (std::exchange(match.allowUpdate, 1) == 0) match.gotoStealWatingTime = never;
        return;
    }
    const int level = defenders.autoDiff().dynamicDefControl;
    const Player *const defender = defenders.controllPlayer, *const attacker = attackers.controllPlayer;
    if ((match.allowUpdate != 1 && defenders.dynamicDefControlLast == level) || !defender) return;
    const XVector2 place = match.ball->positionAfter200ms.xz();
    if (XVector2::Distance(place, defender->positionAfter200ms.xz()) <= 2) return;
    match.allowUpdate = 0;

    XNumber wait;
    if (match.realTimePassed - match.gotoStealLastActiveTime > match.gotoStealLogicStopTime) {
        if (!attacker) return;
        const bool isDeep = XIntMath::Abs(place.x - attackers.OwnDoor->getCenter().x) < 16;
        const XNumber byLevel[] = {never, isDeep ? 8.333_x : 11.666_x, isDeep ? 0.833_x : 0.166_x, 0};
        const XNumber way = XVector2::Distance(defender->position2D(), attacker->position2D());
        wait = level == 0 ? never : byLevel[std::clamp(level, 1, 3)] + way / 30 - SyncSetting::ms133;
    } else {
        if (match.gotoStealLastActiveTime == 0) return;
        wait = (match.gotoStealLastWatingTime / 4).floor();            // he has just tried
    }
    match.gotoStealWatingTime = match.gotoStealLastWatingTime = wait;
    match.gotoStealLogicStopTime = wait == never ? longest : std::min(longest, wait + 1.666_x);
    match.gotoStealLastActiveTime = match.realTimePassed;
}

// ---- what tactics go by ----

void GameMatch::updateBaseMatchState() { followMatchState(*this); }

// ---- resets and sounds ----

void GameMatch::Reset() {
    clearGroups<MatchAuthority, MatchOffside, MatchGoToSteal>();
    judgeWin_Never = false;
    ball->reset({});
    TeamA->Reset();
    TeamB->Reset();
}

void GameMatch::OnControllerChange() {
    for (Player* const player : playerList) couldSteal(*player);   // all look at another man now
    isShowState = false;
}

void GameMatch::KickReset() {
    TeamA->KickReset();
    TeamB->KickReset();
}

void GameMatch::clearAllInput() { for (Player* player : playerList) player->pInputInfo.clearAll(); }

void GameMatch::playSound3D(int soundId, XVector3 position) {
    if (!isFastReach) audience->playSound3D(soundId, position, ball->lastKickData.lastKickVelocity.magnitude());
}
void GameMatch::playSound2D(int soundId) { if (!isFastReach) audience->playSound2D(soundId); }

// ---- what kind of match it is ----

namespace {

bool isGame(const MatchInfo& info, GameType game) {
    return info.pGameType == game || int(info.pGameType) == -int(game);
}

/// Games in which a new player is helped.
bool helpsNewPlayers(const MatchInfo& info) {
    using enum GameType;
    constexpr GameType games[] = {MatchAI, RankAI, TestRankAI, CupRound1AI, CupRound2AI, CupRound3AI, Match, Rank,
                                  StoryStage, LocalLeague1};
    return info.pSyncType != FrameSyncType::PVP && contains(games, info.pGameType);
}

bool isNew(const MatchTeam& team) {
    return team.info->NewPlayerStrongCount < MatchCommonConfig::Singleton().countNewPlayerStrong;
}

}  // namespace

bool GameMatch::isSpecialMatchGoldBall() const { return isGame(*matchInfo, GameType::SpecialMatchGoldBall); }
bool GameMatch::isSpecialMatchLongRangeShot() const { return isGame(*matchInfo, GameType::SpecialMatchLongRangeShot); }
bool GameMatch::needShowLongShootTips(const Player& player) const {
    const MatchStateEnum state = GameStateType();
    const bool isPlayed = state == MatchStateEnum::eRunning || state == MatchStateEnum::eCornerKick ||
                          state == MatchStateEnum::FreeKick_Direct;
    const MatchTeam& team = *GetPlayTeam();
    return isSpecialMatchLongRangeShot() && halfState < HalfType::PenaltyGoalBattle && playMode == PlayMode::Normal &&
           isPlayed && team.isAttacking && &player == team.controllPlayer &&
           !team.oppTeam->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, player.position2D());
}
bool GameMatch::IsNeedCheckNewPlayerStrong() const { return helpsNewPlayers(*matchInfo); }
bool GameMatch::IsNewGamePlayer(const MatchTeam& team) const {
    return team.info->controllType == ControllerType::Manual && helpsNewPlayers(*matchInfo) && isNew(team);
}
bool GameMatch::IsNewGamePlayerAI(const MatchTeam& team) const {
    return team.info->controllType == ControllerType::AI && helpsNewPlayers(*matchInfo) && isNew(team);
}
bool GameMatch::IsFreeKickDirect(XNumber kickPosX) const {
    return XIntMath::Abs(kickPosX - TeamB->GetBottomLine()) <= 40;
}
