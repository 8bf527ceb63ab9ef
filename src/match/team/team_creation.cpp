// How a team comes to a match: its men from the set-up, its places from the formation and the pitch.
#include "core/format.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/pitch/grounds.h"
#include "match/player/property.h"
#include "match/team/difficulty.h"
#include "match/team/match_team.h"
#include "match/team/passive_play.h"
#include "match/team/statistics.h"
#include "modules/formations.h"

using GroundDataConfig::eleven;

void MatchTeam::createTeam(TeamInfo& setUp) {
    for (auto* men : {&setUp.playerList, &setUp.benchPlayerList})
        for (auto& man : *men) if (man) man->recordConfig = man->config;       // the match will change the other one
    info = &setUp;
    formationID = setUp.formationID;
    camp = setUp.camp;
    name = setUp.name;
    position = setUp.location;
    controllerType = setUp.controllType;
    statiticsData = makeOwned<MatchStatiticsData>(camp == match->matchInfo->mySide, setUp);
    statiticsData->controllBallTime = 50;

    const AutoDifficultyModule& levels = AutoDifficultyModule::Instance();
    usersDiff = &levels.DefaultData;
    SetAiLevel(setUp.controllerAIID);
    if (controllerType == ControllerType::Manual) {    // should the computer take over, it matches the opponents
        const TeamInfo* const opponents = match->matchInfo->GetTeamInfo(oppositeCamp());
        const auto* const theirs = opponents ? levels.GetAITeamLevelById(opponents->controllerAIID) : nullptr;
        const auto* const own = levels.GetAITeamLevelById(setUp.controllerAIID);
        const auto within = [](int level, const std::vector<int>& limits) {
            return limits.size() < 2 ? level : std::min(std::max(level, limits[0]), limits[1]);
        };
        if (theirs && own) {
            _autoDiff.dynamicAtt = within(theirs->levelAtt, own->limitAtt);
            _autoDiff.dynamicDefControl = within(theirs->levelDefControl, own->limitDefControl);
        }
    }

    setFormationData();
    if (!formationLayout) throw std::runtime_error(formatText("{0}: nobody has drawn formation {1}", name, formationID));
    const GroundData& pitch = *match->groundData;
    const auto seenFromHere = [this](XVector2 place) { return isLeft() ? place : XVector2(-place.x, place.y); };
    openStartPosition = seenFromHere(pitch.openStartPosition);
    openEndPosition = seenFromHere(pitch.openEndPosition);
    for (const XVector2 place : pitch.openLinePositions) openPositionList.push_back(seenFromHere(place));
    placePenaltySpot();
    regionList = pitch.regionsFor(position, match->groundConfigData->id_anchor);
    for (auto* places : {&runtimeCornerKickOffAttackPositions, &runtimePenaltyKickAttackPosition,
                         &runtimeFreeKickAttackPosition, &runtimeFreeKickDefencePosition})
        places->assign(eleven, {});

    createPlayers();
    defaultKickBallLocationIndexes = setUp.defaultKickBallLocationIndexes;
    defaultKickBallLocationIndexes.resize(6, -1);      // a set-up may name fewer than there are in `FoulGoalType`
    if (!playerList.empty()) SetControllPlayer(playerList.front());
    passiveGameChecker = makeOwned<PassiveGameChecker>(*this);
}

void MatchTeam::createPlayers() {
    const bool isNewUser = match->IsNewGamePlayer(*this), isNewUsersRival = match->IsNewGamePlayerAI(*this);
    for (auto& man : info->playerList) {
        if (!man || man->config.ID == 0) continue;
        Player& player = *match->everybody.emplace_back(makeOwned<Player>(*this, *man));
        if (isNewUser) player.property->manager_buffer.AddBuffer(info->NewPlayerStrongCount + 3000);
        if (isNewUsersRival) player.property->manager_buffer.AddBuffer(info->NewPlayerStrongCount + 4000);
        player.executionCom.inputGoalType = XGoalHeadTypeEnum::Top_None;
        player.motionEntity.pNoCapsuleTime = SyncSetting::ms3333;
        const FormationPoint point = player.formationOrigion.formationPoint;
        if (point >= FormationPoint::One && point <= FormationPoint::Four) defencerList.push_back(&player);
        playerList.push_back(&player);
    }
}

void MatchTeam::SetAiLevel(int id) { AutoDifficultyModule::Instance().setLevel(_autoDiff, id); }

void MatchTeam::setFormationData() {
    GroundDataModule& drawn = GroundDataModule::Instance();
    const auto* const layout = drawn.GetFormationConfig(formationID);
    if (!layout) return;
    formationLayout = layout;
    kickoffAttackPositionList = layout->kickoffAttackPositionList;
    kickoffDefensePositionList = layout->kickoffDefensePositionList;
    goalKickoffAttackPositionList = layout->goalKickoffAttackPositionList;
    goalKickoffDefensePositionList = layout->goalKickoffDefensePositionList;
    cornerKickoffAttackPositionList = layout->cornerKickoffAttackPositionList;
    cornerKickoffDefensePositionList = layout->cornerKickoffDefensePositionList;
    penaltyKickAttackPositionList = layout->penaltyKickAttackPositionList;
    penaltyKickDefensePositionList = layout->penaltyKickDefensePositionList;

    const XNumber width = match->groundData->width, height = match->groundData->height;
    const auto use = [&](auto& blender, const auto& grid, int formation) {
        blender = grid;
        blender.RuntimeInit(width, height, position, FormationModule::Instance().centralBacks(formation));
    };
    use(attackPositionData, layout->attackDatumSnapSet, formationID);
    use(noDelayedAttackPositionData, layout->attackDatumSnapSet, formationID);
    use(defencePositionData, layout->defenseDatumSnapSet, formationID);
    use(noDelayedDefencePositionData, layout->defenseDatumSnapSet, formationID);
    throwInAttackPositionData = layout->throwInAttackSnapSet;
    throwInDefensePositionData = layout->throwInDefenseSnapSet;
    throwInAttackPositionData.RuntimeInit(width, height, position);
    throwInDefensePositionData.RuntimeInit(width, height, position);

    // Standard formations with back lines of three, four and five. Where one is missing, the team's own stands in.
    const auto useStandard = [&](auto& blender, int formation) {
        const auto* const standard = drawn.GetFormationConfig(formation);
        use(blender, (standard ? standard : layout)->defenseDatumSnapSet, standard ? formation : formationID);
    };
    useStandard(defencePositionData3, 34300);
    useStandard(defencePositionData4, 43300);
    useStandard(defencePositionData5, 53200);
}
