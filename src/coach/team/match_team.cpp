#include "coach/team/match_team.h"

#include "ai/tree_files.h"
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/settings.h"
#include "coach/team/calculators.h"
#include "core/format.h"
#include "match/pitch/grounds.h"
#include "match/team/statistics.h"
#include "modules/formations.h"

int64_t matchNumber(const CMatchTeam* team) { return team ? int64_t(team->camp) : 0; }

// ---- how it comes to a match ----

CMatchTeam::CMatchTeam(CGameMatch& match, TeamInfo& setUp)
    : match(match), info(setUp), camp(setUp.camp), oppositeCamp(camp == TeamCamp::A ? TeamCamp::B : TeamCamp::A),
      formationID(setUp.formationID), formation(GroundDataModule::Instance().GetFormationConfig(formationID)) {
    if (!formation) throw std::runtime_error(formatText("{0}: nobody has drawn formation {1}", info.name, formationID));
    for (auto* line : {&info.playerList, &info.benchPlayerList})
        for (auto& man : *line) if (man) man->recordConfig = man->config;      // the match will change the other one
    position = info.location;
    statiticsData = makeOwned<MatchStatiticsData>(camp == match.matchInfo.mySide, info);
    defaultKickBallLocationIndexes = info.defaultKickBallLocationIndexes;
    defaultKickBallLocationIndexes.resize(6, -1);      // a set-up may name fewer than there are in `FoulGoalType`

    const GroundData& pitch = *match.groundData;
    const auto use = [&](auto& places, const auto& drawn) {
        places = drawn;
        places.RuntimeInit(pitch.width, pitch.height, position, FormationModule::Instance().centralBacks(formationID));
    };
    use(attackPositionData, formation->attackDatumSnapSet);
    use(noDelayedAttackPositionData, formation->attackDatumSnapSet);
    use(defencePositionData, formation->defenseDatumSnapSet);
    use(noDelayedDefencePositionData, formation->defenseDatumSnapSet);
    throwInAttackPositionData = formation->throwInAttackSnapSet;
    throwInDefensePositionData = formation->throwInDefenseSnapSet;
    for (auto* places : {&throwInAttackPositionData, &throwInDefensePositionData})
        places->RuntimeInit(pitch.width, pitch.height, position);
    placePenaltySpot();
    regionList = pitch.regionsFor(position, match.groundConfigData ? match.groundConfigData->id_anchor : 0);
    for (auto* places : {&runtimeCornerKickOffAttackPositions, &runtimePenaltyKickAttackPosition,
                         &runtimeFreeKickAttackPosition, &runtimeFreeKickDefencePosition})
        places->assign(GroundDataConfig::eleven, {});

    createPlayers();
    if (!playerList.empty()) SetControllPlayer(playerList.front());
    aiTree = AICreator::createTree<CoachView>("Coach_MainTree_Controller");
    defenceCtlAiTree = AICreator::createTree<CoachView>("Coach_SwitchDefenceControllerTree");
}

CMatchTeam::~CMatchTeam() = default;

void CMatchTeam::createPlayers() {
    for (auto& man : info.playerList) {
        if (!man || man->config.ID == 0) continue;
        CPlayer& player = *men.emplace_back(makeOwned<CPlayer>(*this, *man));
        playerList.push_back(&player);
    }
}

void CMatchTeam::InitRuntimeData() {
    oppTeam = &match.GetTeam(oppositeCamp);
    for (CPlayer* player : playerList) player->oppTeam = oppTeam;
    defenseMatrixData = makeOwned<CRuntimeDefenseMatrixData>(*this);
    defenseDeployByOffsideData = makeOwned<CRuntimeDefenseDeployByOffsideData>(*this);
    runtimeCross = makeOwned<CRuntimeCross>(*this);
    runtimeSupply = makeOwned<CRuntimeSupply>(*this);
    throwInSupportData = makeOwned<CRuntimeThrowInSupportData>();
    throwInObstructData = makeOwned<CRuntimeThrowInObstructData>(*this);
}

// ---- restarts and half-time ----

void CMatchTeam::Reset() {
    clearGroups<CTeamPlay>();
    for (auto* countdown : {&pGoalKeeperTimeCountDown, &pThrowInTimeCountDown, &pGoalKickTimeCountDown,
                            &pCornerKickTimeCountDown, &pFreeKickTimeCountDown, &pPenaltyKickTimeCountDown})
        countdown->setProperty(0);
    pControllMode.setProperty(ControllMode::Attack);
    for (CPlayer* player : playerList) player->Reset();
    throwInSupportData->Reset();
    throwInObstructData->Reset();
    defenseDeployByOffsideData->Reset();
    defenseMatrixData->Reset();
}

void CMatchTeam::changeSide() {
    position = isLeft() ? TeamPosition::Right : TeamPosition::Left;
    OwnDoor = &match.comGround->getDoor(position);
    for (auto* places : {&attackPositionData, &defencePositionData, &noDelayedAttackPositionData,
                         &noDelayedDefencePositionData})
        places->ResetTeamSide();
    for (RegionData& region : regionList) region.CenterInvert();
    placePenaltySpot();
}

void CMatchTeam::placePenaltySpot() {
    const XNumber toSpot = match.groundData->penaltyX;
    penaltyPosition.x = GetBottomLine() + (isLeft() ? toSpot : -toSpot);
}

// ---- changes ----

void CMatchTeam::SetAttackState(bool attack, bool syncAllPlayer) {
    isAttackStateLast = isAttacking;
    if (isAttacking == attack) return;
    isAttacking = attack;
    match.IsAttackStateChange = true;
    match.ExcuteAttackStateChange(camp);
    if (!attack) {
        runtimeDefenseBackLine = GetDefenseNeedGoBackLine();
        lastPlayer = secondLastPlayer = nullptr;
        bearPressure = BearPressure::Low;
        oldDefenderHelper = std::exchange(defenderHelper, nullptr);
    }
    if (syncAllPlayer) for (CPlayer* player : playerList) player->isAttacking = isAttacking;
}

void CMatchTeam::SetControllPlayer(const CPlayer* player) { if (player) SetControllPlayer(player->ID); }

void CMatchTeam::SetControllPlayer(int id) {
    const int before = pControllPlayerId.getProperty();
    CPlayer* const next = GetPlayer(id);
    if (id == before || !next) return;
    pLastControllPlayerId = before;
    controllPlayer = next;
    pControllPlayerId.setProperty(id);
}

void CMatchTeam::SetRecivePassPlayer(CPlayer* passer, CPlayer* passTo) {
    readyReceiver = passTo;
    ++passer->team->PassCount;
    match.lastPassPlayer = passer;
}

void CMatchTeam::Goal(HalfType half, int count) {
    const bool isHalf = half == HalfType::FirstHalf || half == HalfType::SecondHalf;
    if (!isHalf || match.playMode != coach::PlayMode::Normal) return;
    score += count;
    ++statiticsData->goalCount;
    match.PlayHDCelebrate();
}

void CMatchTeam::updatePassSuccessRate(XNumber endRate) {
    const int passes = statiticsData->passCount;
    const XNumber shown = CCommonConfig::Singleton().passBallCheat.shown(XNumber(PassRecvCount) / passes, endRate,
                                                                         match.matchTimePassed / 60);
    statiticsData->passRecvCount = int(shown * passes);
}

// ---- its men ----

CPlayer* CMatchTeam::GetPlayer(int id) const {
    return first([&](const CPlayer& player) { return player.ID == id; });
}

CPlayer* CMatchTeam::GetPlanPassMatchPlayer() const {
    const auto& plan = match.curPlan;
    return plan && plan->event1 == int(CoachPlanEvent::PassMatch) ? GetPlayer(plan->event1_player) : nullptr;
}

CPlayer* CMatchTeam::GetFormationPlayer(FormationPoint point) const {
    return first([&](const CPlayer& player) { return player.IsFormation(point); });
}

CPlayer* CMatchTeam::GetFormationPlayer(FormationLine line, FormationSide side) const {
    return first([&](const CPlayer& player) { return player.IsFormation(line, side); });
}

CPlayer* CMatchTeam::GetNearest(XVector2 place) const { return GetNearest(place, nullptr); }

CPlayer* CMatchTeam::GetNearest(XVector2 place, const CPlayer* except) const {
    return least([&](const CPlayer& player) -> std::optional<XNumber> {
        if (&player == except) return {};
        return XVector2::DistanceSquare(player.position2D(), place);
    });
}

CPlayer* CMatchTeam::GetNearest(XVector2 place, FormationPoint except) const {
    return least([&](const CPlayer& player) -> std::optional<XNumber> {
        if (player.IsFormation(except)) return {};
        return XVector2::DistanceSquare(player.position2D(), place);
    });
}

CPlayer* CMatchTeam::GetNearestSoon(XVector2 place) const {
    return least([&](const CPlayer& player) -> std::optional<XNumber> {
        return XVector2::DistanceSquare(player.PredictPoint(), place);
    });
}
