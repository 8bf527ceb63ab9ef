// How somebody comes onto the pitch, how another man takes his place there, and how replays show him.
#include "animation/avatar.h"
#include "animation/motions.h"
#include "config/settings/presentation.h"
#include "core/keep_room.h"
#include "football/match_info.h"
#include "football/snapshots.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/run_to_ball.h"
#include "match/game_match.h"
#include "match/goals/goal_manager.h"
#include "match/leaves/ai_param.h"
#include "match/player/motion_state.h"
#include "match/player/property.h"
#include "match/rules/officials.h"
#include "match/running/free_move.h"
#include "match/team/match_team.h"
#include "match/touches/action_fit.h"
#include "match/touches/area_checker.h"
#include "modules/formations.h"

Player::Player(MatchTeam& team, MatchPlayerInfo& info) {
    this->team = &team;
    this->info = &info;
    camp = team.camp;
    oppositeCamp = team.oppositeCamp();
    ID = info.uniqID;
    initComponents();
    keepRoom(4, showSpmoveIds);
    keepRoom(16, motionEntity.StopBallFirstChoiceActionList);
    ResetPhysicalPower();
    enableMoveType = true;
}

Player::Player(PlayerType type, std::vector<int>& looks) {
    this->type = type;
    BattleRoom& room = *GameMatch::current->room;
    const int look = drawLook(looks);
    PlayerPropertyConfigData card = room.cardOf(look);
    if (card.ID == 0) card = room.cardOf(1);
    ownInfo = makeOwned<MatchPlayerInfo>(int(type), card, card);
    info = ownInfo.get();
    ID = int(type);
    initComponents();
}

/// A new card: what he is called and what he can do.
static Owned<PlayerProperty> abilities(Player& man) {
    man.name = man.info->config.name;
    man.propertyA = &man.info->config;
    const XNumber ratio = man.team ? man.team->info->ai_team_propertycoefficient : 1;
    auto made = makeOwned<PlayerProperty>(man.info->config, ratio, man.showGoldDefenceList);
    if (man.team) made->aiGetBall.emplace(man.team->autoDiff().level1);
    return made;
}

void Player::initComponents() {
    match = GameMatch::current;
    ball = match->ball.get();
    Motion& motion = motionEntity;
    heard = {match->onPlayerAttackPreChange.add([&motion](int id) { motion.ResetAttackCorrectData(id); }),
             match->onPlayerCurrentTopGoalChange.add([&motion](int id) { motion.ResetTopGoalChange(id); }),
             match->onMatchStateChange.add([&motion] { motion.ResetMatchStateChange(); }),
             match->onAttackStateChange.add([&motion](TeamCamp side) { motion.ResetAttackStateChange(side); })};
    motion.openingConfig = motion.moveTypeConfig = FreeMoveTypeMoudle::Instance().GetConfigByMoveType(MoveType::Opening);
    aiParam = makeOwned<AIParam>();
    property = abilities(*this);
    if (team) {
        const int formation = team->info->formationID;
        formationOrigion = FormationModule::Instance().place(formation, FormationPoint(ID % 1000));
        formationCurrent = formationOrigionRuning = formationOrigion;
        location4UI = match->room->shownPosition(formation, formationOrigion.formationPoint);
    }
    usedFoot = expertFoot();
    validDefencer.Reset();

    rootAniCtrl = QAVMotionModule::Instance().loadAvatar(ID, match->realTimePassed);
    setPosition({});
    setForward(XVector3::back);
    setScale(PlayerModelConfig::Singleton().getModelScaleByHeight(int(propertyA->height)));
    mActionFitData = makeOwned<ActionFitRes>();
    keepRoom(8, motionEntity.pPlanRunList);
    keepRoom(32, mActionFitData->fittingIds, mActionFitData->otherIds, delayUpdatePhysicShove.targets,
             delayUpdatePhysicShove.timesUpdate);
    A3DChecker_Dribble = makeOwned<Area3DChecker_Dribble>();
    A3DChecker_SlideTackle = makeOwned<Area3DChecker_SlideTackle>();
    A3DChecker_Stop = makeOwned<Area3DChecker_Stop>();
    A3DChecker_StopProtected = makeOwned<Area3DChecker_StopProtected>();
    judgePositionToPassTo = makeOwned<JudgePositionToPassTo>();
    judgeGKCatchingBallMovePoint = makeOwned<JudgeGKCatchingBallMovePoint>();
    stateMachine = makeOwned<PlayerStateMachine>(*this);
    pXGoalManager = makeOwned<XGoalManager>(*this);
    run2stopPoint = makeOwned<CommonRunToPoint>(*this, *ball, RunToPointType::StopBall);
    TransportTo({});
}

// ---- another man, another place ----

void Player::switchData(MatchPlayerInfo& info, SubsJobType type, XNumber power, int card) {
    this->info = &info;
    upperPhysical = curPhysical = power;
    yellowCard = card;
    upperPhysicalBuffId = 0;                           // the buff of the tired man has gone off with him
    property = abilities(*this);
    if (type == SubsJobType::Up && match->halfState == HalfType::SecondHalf) {
        ExecuteSpmoveBuff(SpmoveLogicId::SuperCandidate, false);
        isShowSuperCandidate = true;
    }
    if (onSubsModified) onSubsModified();
}

void Player::switchFormation(int formationId) {
    const Formation place = FormationModule::Instance().place(formationId, FormationPoint(subsIdx));
    formationOrigion = formationCurrent = formationOrigionRuning = place;
    location4UI = match->room->shownPosition(formationId, place.formationPoint);
}

// ---- replays ----

void Player::TakeSnapShootData(PlayerSnapData& data) const {
    const QAVAvatar& avatar = *rootAniCtrl;
    data.Position3D = avatar.Position3D;
    data.HipY = XNumShort(avatar.HipY);
    data.Yaw = avatar.Yaw;
    for (size_t bone = 0; bone < data.Rotations.size(); ++bone) data.Rotations[bone] = XQuat48(avatar.LocalRotations[bone]);
    data.RotationUpSpine1 = XQuat48(avatar.LocalRotation_UpSpine1);
}

static void show(QAVRenderData& pose, const PlayerSnapData& data) {
    pose.Position3D = data.Position3D;
    pose.HipY = XNumber(data.HipY);
    pose.Yaw = data.Yaw;
    pose.Rotation = XQuaternion::AngleAxisY(data.Yaw);
    for (size_t bone = 0; bone < data.Rotations.size(); ++bone) pose.LocalRotations[bone] = XQuaternion(data.Rotations[bone]);
    pose.LocalRotation_UpSpine1 = XQuaternion(data.RotationUpSpine1);
}

void Player::ApplySnapShootData(const PlayerSnapData& previous, const PlayerSnapData& current) {
    show(rootAniCtrl->LastData, previous);
    show(*rootAniCtrl, current);
    rootAniCtrl->Position2D = current.Position3D.xz();
    rootAniCtrl->HighFreqValid = false;
}
