// What changes a team as a whole: who is steered, who has the ball, half-time, a restart.
#include <charconv>

#include "config/settings/team_ai.h"
#include "core/format.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/input/input_commands.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

using GroundDataConfig::RegionData;

/// His user pressed before he could see that the pass had left: he asked this man for another one, and not the man who gets it now. That one he
/// means with a shot, and with a high ball for which he has asked while the foot was still on its way to the pass.
static bool isPlayedAlready(const InputCmd& kick, const Player& passer) {
    constexpr XNumber moment = 0.1_x;                  // seconds
    const GameMatch& match = *passer.match;
    const XNumber pressedBefore = kick.age() - (match.realTimePassed - match.ball->lastBeKickedTime);
    const bool isForNext = kick.pEnergyType == EnergyType::Shoot || (kick.pEnergyType == EnergyType::HighPass && pressedBefore > moment);
    return match.lastPassPlayer == &passer && pressedBefore >= -moment && !isForNext;
}

void MatchTeam::SetControllPlayer(Player* player) { if (player) SetControllPlayer(player->ID); }

void MatchTeam::SetControllPlayer(int playerId) {
    const int before = pControllPlayerId.getProperty();
    Player* const next = GetPlayer(playerId);
    if (playerId == before || !next) return;
    if (controllPlayer) {                              // in a lesson he may have left `playerList` already
        constexpr XNumber range = 32;                  // metres
        const bool mayShoot = XVector2::Distance(next->position2D(), oppTeam->OwnDoor->getCenter()) < range;
        PlayerInput& input = controllPlayer->pInputInfo;
        if (InputCmdPool* const pool = std::exchange(input.pInputCommandPool, nullptr)) {
            pool->passOn(mayShoot);
            InputCmd* const kick = pool->waitingKick(true);
            if (kick && isPlayedAlready(*kick, *controllPlayer)) kick->clear();
            else if (kick) {                           // a kick for the next man goes where his user has pointed as he asked for it
                next->pInputInfo.pInputCommandPool = pool;
                next->pInputInfo.chargingInputWorld = input.chargingInputWorld;
                pool->aimedFrom = next->position2D();
            }
        }
        input.clearAll();
        controllPlayer->motionEntity.isInFirstStepBlockInDribble = false;
        controllPlayer->motionEntity.stopBallWithInput = false;
    }
    pLastControllPlayerId = before;
    controllPlayer = next;
    pControllPlayerId.setProperty(playerId);
    switchCoolTimer = match->realTimePassed;
    match->OnControllerChange();
}

void MatchTeam::updateController_minDis2Ball() {
    defenceSwitchType = 0;
    Player* nearest = nullptr;
    XNumber least = XNumber::MaxValue;
    for (Player* player : playerList) {
        const XNumber distance = XVector2::Distance(player->position2D(), match->ball->position2D());
        if (player->IsGk() || match->amIAssignedWallPlayer(*player) || distance >= least) continue;
        least = distance;
        nearest = player;
    }
    SetControllPlayer(nearest);
}

void MatchTeam::RedCardShutPlayer(const RedCardPlayer& redCard) {
    Player* const off = GetPlayer(redCard.index_id);
    if (!off) return;
    DisposePlayerRuntimeData(*off);
    oppTeam->DisposePlayerRuntimeData(*off);
    SetControllPlayer(GetNearest(match->ball->position, off));
    redCardPlayerList.push_back(int(off->info->uniqID));
    std::erase(playerList, off);                       // the next match state lends his place to somebody: see `CheckFormation`
}

Player* MatchTeam::GetGoalkeeper() const {
    Player* const keeper = GetFormationPlayerCurrent(FormationPoint::Zero);
    return keeper ? keeper : GetNearest(OwnDoor->getLineCenterPosition());
}

void MatchTeam::KickReset() {
    getballData.timeIndex = -1;
    for (Player* player : playerList) player->KickReset();
}

void MatchTeam::ResetAllPlayerAIChance() {
    for (Player* player : playerList) player->executionCom.chanceData.Reset();
}

void MatchTeam::Reset() {
    clearGroups<TeamAttack, TeamControl, TeamDefence, TeamPassing, TeamSupport, TeamScoring, TeamSetPiece>();
    setReadyController(nullptr);
    pControllMode.setProperty(ControllMode::Attack);
    for (auto* countdown : {&pGoalKeeperTimeCountDown, &pThrowInTimeCountDown, &pGoalKickTimeCountDown,
                            &pCornerKickTimeCountDown, &pFreeKickTimeCountDown, &pPenaltyKickTimeCountDown})
        countdown->setProperty(0);
    suitGetBallPlayer = betterSuitGetBallPlayer = controllPlayer;
    ResetRuntimeData();
    for (Player* player : playerList) player->Reset();
}

void MatchTeam::SetRecivePassPlayer(Player* passer, Player* passTo, XGoalTypeEnum passGoal) {
    lastPassGoalType = passGoal;
    readyReceiver = passTo;
    ++statiticsData->passCount;
    statiticsData->addGoalPassCount(passGoal);
    match->lastPassPlayer = passer;
}

/// Nobody is hurried while he aims: his last second begins when his thumbs rest. Only another person need not wait for him.
void MatchTeam::updateCountdown(XNumber deltaTime) {
    const InputWord thumbs{match->getClientInput(camp)};
    const bool aims = controllerType == ControllerType::Manual && match->matchInfo->pSyncType != FrameSyncType::PVP &&
                      (thumbs.button() || thumbs.getHVDirection() != XVector2::zero);
    for (auto* countdown : {&pGoalKeeperTimeCountDown, &pThrowInTimeCountDown, &pGoalKickTimeCountDown,
                            &pCornerKickTimeCountDown, &pFreeKickTimeCountDown, &pPenaltyKickTimeCountDown}) {
        const XNumber left = countdown->getProperty();
        const bool waits = aims && left <= 1 && countdown != &pGoalKeeperTimeCountDown;
        if (left > 0 && !waits) countdown->setProperty(left - deltaTime);
    }
}

void MatchTeam::changeSide() {
    position = isLeft() ? TeamPosition::Right : TeamPosition::Left;
    OwnDoor = &match->comGround->getDoor(position);
    for (auto* formation : {&attackPositionData, &defencePositionData, &defencePositionData3, &defencePositionData4,
                            &defencePositionData5, &noDelayedAttackPositionData, &noDelayedDefencePositionData})
        formation->ResetTeamSide();
    for (RegionData& region : regionList) region.CenterInvert();
    placePenaltySpot();
}

void MatchTeam::placePenaltySpot() {
    const XNumber toSpot = match->groundData->penaltyX;
    penaltyPosition.x = GetBottomLine() + (isLeft() ? toSpot : -toSpot);
}

// ---- winning and losing the ball ----

namespace {

bool keeperHolds(const GameMatch& match) {
    const Player* const owner = match.authorityController;
    return owner && owner->IsGk() && (owner->Goal() == XGoalHeadTypeEnum::Top_Keeper_CatchingBall ||
                                      owner->Goal() == XGoalHeadTypeEnum::Top_KeeperControll);
}

}  // namespace

void MatchTeam::SetAttackState(bool attack, bool syncAllPlayer) {
    isAttackStateLast = isAttacking;
    if (isAttacking == attack) return;
    match->IsAttackStateChange = true;
    match->onAttackStateChange(camp);
    isAttacking = attack;
    ballIsKeepFastAttacking = false;
    attackStateChangeBallPosition = match->ball->position2D();
    if (!isAttacking) {
        runtimeDefenseBackLine = GetDefenseBackLine();
        runtimeNeedGoDefenseBackLine = oppTeam ? oppTeam->GetOffsideCursor() : GetDefenseBackLine();
        lastPlayer = secondLastPlayer = nullptr;
        oppPlayerThreat = false;
        oppPlayerThreatTime = -1;
        bearPressure = BearPressure::Low;
    }
    attackStateSetTime = match->frameInfo ? match->realTimePassed : 0;
    if (!syncAllPlayer) setFollowDelays();
    else for (Player* player : playerList) player->setIsAttacking(isAttackingPre);
    needUpdateControllerAI = true;
    ResetAllPlayerAIChance();
}

/// A team turns round man by man: those near the ball at once, others later.
void MatchTeam::setFollowDelays() {
    const PlayerDelayAttackStateParam& delays = AIParameterConfig::Singleton().delayAtt;
    const XVector2 base = match->ball->GetBasePositionWithoutDelayTime(), ball = match->ball->position2D();

    // Beyond the offside line that is nearer to the ball they follow sooner.
    const XNumber ownLine = GetOffsideCursor(), oppLine = oppTeam->GetOffsideCursor();
    const bool nearerToOpps = XIntMath::Abs(ball.x - oppLine) < XIntMath::Abs(ball.x - ownLine);
    const XNumber bottom = (nearerToOpps ? *this : *oppTeam).GetBottomLine(), line = nearerToOpps ? oppLine : ownLine;
    attackStateDelayX =
        XIntMath::Max((XIntMath::Abs(ball.x - bottom) - XIntMath::Abs(line - bottom)) * 0.25_x, 0);

    const bool slower =
        IsInRegion(RegionData::PenaltyAreaBig, base) || IsInRegion(RegionData::PenaltyAreaBig_Defence, base);
    const bool atOnce = keeperHolds(*match);
    for (Player* player : playerList) {
        XNumber delay = 0;
        if (!atOnce && player != controllPlayer)
            delay = XIntMath::Max(
                XIntMath::Min(
                    delays.parametersByBallBaseNoDelay.getValue(XVector2::Distance(player->position2D(), base)),
                    delays.parametersByBallNow.getValue(XVector2::Distance(player->position2D(), ball))), 0);
        player->attackStateChangeDelay = slower ? delay * 1.5_x : delay;
    }
}

// ---- the score ----

void MatchTeam::Goal(HalfType halfType, int counts) {
    if (match->playMode == PlayMode::Normal) {
        const Player* const scorer = prepareGoalMan ? prepareGoalMan : match->ball->pLastKickPlayer();
        if (halfType != HalfType::PenaltyGoalBattle) {
            score += counts;
            statiticsData->realScore += counts;
            match->room->reportScore(match->FrameIndex, match->TeamA->score, match->TeamB->score);
        }
        if (scorer) recordGoal(*scorer, halfType == HalfType::PenaltyGoalBattle);
        match->narrator->FocusGoal(*this);
    }
    FireScoreEvent();
}

void MatchTeam::recordGoal(const Player& scorer, bool isShootOut) {
    const bool isOwnGoal = scorer.team != this;
    const char* const text = isOwnGoal    ? "CODETEXT_BALLTE_CONDITION_GOAL_WULONG"
                             : isShootOut ? "CODETEXT_BALLTE_CONDITION_GOAL_PENALTY"
                                          : "CODETEXT_BALLTE_CONDITION_GOAL";
    const bool isFromAfar = !oppTeam->IsInRegion(RegionData::PenaltyArea, scorer.motionEntity.kickBallPos.xz());
    const char* const kind =
        !isShootOut && match->isSpecialMatchGoldBall()                        ? "CODETEXT_SPECIALMATCH_MATCHTYPE3"
        : !isShootOut && match->isSpecialMatchLongRangeShot() && isFromAfar ? "CODETEXT_SPECIALMATCH_MATCHTYPE2"
                                                                              : "CODETEXT_SPECIALMATCH_MATCHTYPE1";
    const std::string time = isShootOut && !isOwnGoal ? "" : match->clockText();
    goalInfoList.push_back({time, isOwnGoal || isShootOut ? formatText("{0}({1})", scorer.name, text) : scorer.name});
    match->showBattleInfo({.type = text, .time = time, .team = this, .show = isOwnGoal ? 1 : 2, .goalType = kind,
                           .footballer = scorer.info}, &scorer);
}

void MatchTeam::GiveUp() {
    score = 0;
    statiticsData->giveUp = true;
    oppTeam->score = std::max(3, oppTeam->score);
}

// ---- taking up a match that was interrupted ----

static std::optional<int> wholeNumberIn(std::string_view text) {
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

/// The record keeps its memory: in a long spell of open play it is filled anew from time to time.
void MatchTeam::saveRebattleData(RebattleTeamInfo& into) const {
    into.score = score;
    into.scoreInfos.resize(goalInfoList.size());
    for (size_t i = 0; i < goalInfoList.size(); ++i)
        into.scoreInfos[i].assign(goalInfoList[i].time).append("|").append(goalInfoList[i].scorer);
    const auto save = [](std::vector<KeyValue>& cards, const std::vector<GoalPlayerIdAndCount>& list) {
        cards.clear();
        for (const auto& entry : list) cards.push_back({entry.playerId, entry.goalCount});
    };
    save(into.yellowCards, statiticsData->yellowCardList);
    save(into.redCards, statiticsData->redCardList);
    into.subsInfo.jobs = subsRecord;
    into.subsInfo.restTime = restSubstitutionTime.getProperty();
    into.subsInfo.autoMode = subsAutoMode.getProperty();
}

void MatchTeam::initRebattleData(const RebattleTeamInfo& from) {
    score = statiticsData->goalCount = statiticsData->shootKickCount = statiticsData->shootHitCount = from.score;
    FireScoreEvent();
    for (const std::string& text : from.scoreInfos) {
        const size_t bar = text.find('|');
        if (bar == std::string::npos) continue;
        const std::string first = text.substr(0, bar), second = text.substr(bar + 1);
        // A stage names a place in the formation and a minute, a resume point the time and the scorer.
        const std::optional<int> point = wholeNumberIn(first);
        if (!point) goalInfoList.push_back({first, second});
        else if (const Player* const scorer = GetFormationPlayerCurrent(FormationPoint(*point)))
            goalInfoList.push_back({formatText("{0:D2}'00\"", wholeNumberIn(second).value_or(0)), scorer->name});
    }
    subsAutoMode.setProperty(from.subsInfo.autoMode);
    restSubstitutionTime.setProperty(from.subsInfo.restTime);
    for (auto at = from.subsInfo.jobs.begin(), all = from.subsInfo.jobs.end(); at != all;) {
        const auto end = std::find(at, all, SubsJob{SubsJobType::Switch});
        subsPlayer({at, end}, false);
        at = end == all ? end : end + 1;
    }
    // A card goes with the man, not with the body that he took over when he came on. Null: he is not on the pitch.
    const auto book = [&](int man, int cards) {
        for (auto* slots : {&mainPlayers, &subPlayers})
            for (SubstitutionPlayerInfo& slot : *slots) if (slot.info->uniqID == man) slot.yellowCard = cards;
        const auto found = std::ranges::find(playerList, man, [](const Player* player) { return player->info->uniqID; });
        return found == playerList.end() ? nullptr : *found;
    };
    for (const KeyValue& card : from.yellowCards) {
        statiticsData->yellowCardList.push_back({card.key, card.value});
        if (Player* const player = book(card.key, card.value)) player->yellowCard = card.value;
    }
    for (const KeyValue& card : from.redCards) {
        statiticsData->redCardList.push_back({card.key, card.value});
        const Player* const player = book(card.key, 2);
        if (!player) continue;
        match->redCardData.index_id = player->ID;
        match->redCardData.index_math = int(std::ranges::find(match->playerList, player) - match->playerList.begin());
        match->RedCardShutPlayer();
    }
}
