#include "match/trees.h"

#include "ai/tree_files.h"
#include "config/settings/presentation.h"
#include "config/settings/switches.h"
#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/game_match.h"
#include "match/leaves/ai_param.h"
#include "match/leaves/leaf_view.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "modules/formations.h"

void MatchTrees::load() {
    controllerMode = AICreator::createTree<LeafView>("MatchTeamControllerMode");
    steered = AICreator::createTree<LeafView>("MainTree_Controller");
    others = AICreator::createTree<LeafView>("MainTree_NoController");
    defenceController = AICreator::createTree<LeafView>("SwitchDefenceControllerTree");
    moveType = AICreator::createTree<LeafView>("PlayerMoveType");
    if (!FuncSwitchConfig::Singleton().Toggle_CloseAudienceSound)
        music = AICreator::createTree<MatchView>("Music_Atmosphere");
}

// ---- who is steered ----

static void ask(const MatchTrees::Tree& tree, Player* player) {
    if (tree && player) tree->OnUpdate(LeafView(*player));
}

void UpdateAI_ControllerMode(GameMatch& match) {
    if (!match.CheckUpdateFlag(GameMatch::UpdateFlag::OperateMode)) return;
    ask(match.trees.controllerMode, match.TeamA->GetControllPlayer());
    ask(match.trees.controllerMode, match.TeamB->GetControllPlayer());
}

void UpdateAI(MatchTeam& team) {
    Player* const steered = team.GetControllPlayer();
    if (!steered || team.match->IsMatch(MatchTypeEnum::Practice_Defense)) return;
    steered->executionCom.mainGoalValid = false;
    steered->executionCom.secondaryGoalType.reset();
    ask(team.match->trees.steered, steered);
    team.needUpdateControllerAI = false;
}

void updateDefenceController(Player& player) {
    if (player.match->IsMatch(MatchTypeEnum::Practice_1) || player.match->IsMatch(MatchTypeEnum::Practice_StopBall)) return;
    ask(player.match->trees.defenceController, &player);
    player.team->needUpdateControllerAI = true;
}

// ---- all others ----

void UpdateAi(Player& player) {
    Execution& execution = player.executionCom;
    execution.biographyPointType = BiographyPointType::None;
    execution.passNeedNow = execution.mainGoalValid = false;
    execution.secondaryGoalType.reset();
    if (player.aiParam) player.aiParam->Init();
    ask(player.match->trees.others, &player);
}

namespace {

/// Something has happened that he should not sleep through.
bool hasNews(const Player& man, bool operatedBefore) {
    const MatchTeam& team = *man.team;
    const GameMatch& match = *man.match;
    return (team.isControllerChange && man.ID == team.pLastControllPlayerId) || &man == team.suitGetBallPlayer || man.IsGk() ||
           match.IsAttackStateChange || match.IsMatchStateChange || team.isAttackOperateMode != operatedBefore ||
           (man.Goal() != XGoalHeadTypeEnum::Top_SupplyPuncture && placeAhead(man));
}

/// Those who run ahead beside the ball also decide whenever one of them does who depends on the man with it.
bool isTurnAhead(const Player& man) {
    if (man.Goal() != XGoalHeadTypeEnum::Top_SupplySideFront) return false;
    const auto* const formation = FormationModule::Instance().GetFormationKickerById(man.team->formationID);
    if (!formation) return false;
    const std::vector<int>& ahead = formation->positionSupplySideFront;
    const auto is = [&](int point, size_t place) { return place < ahead.size() && ahead[place] == point; };
    const Player* const steered = man.team->GetControllPlayer();
    const int point = int(man.formationCurrent.formationPoint), his = steered ? int(steered->formationCurrent.formationPoint) : 0;
    return is(point, 0) || is(point, 1) || (is(point, 2) && is(his, 0)) || (is(point, 3) && is(his, 1));
}

/// Seconds after a pass for which he keeps to his way: longer, the more he would have to turn.
XNumber keepsWayAfterPass(const Player& man) {
    const Football& ball = *man.ball;
    const bool isPass = ball.CheckKickType(BallKickType::Pass) || ball.CheckKickType(BallKickType::PassHigh);
    if (!isPass || man.ID == man.team->twoTeaseOneId) return 0;
    const Motion& motion = man.motionEntity;
    const XVector2 place = man.position2D(), wanted = motion.pTargetPointAI.xz() - place;
    const XVector2 base = ball.GetBasePositionWithoutDelayTime();
    const auto within = [&](XVector2 way, XNumber angle) {
        return XVector2::Angle(way, wanted) <= angle ? SyncSetting::ms133 : SyncSetting::ms333;
    };
    if (XVector3::Distance(man.position(), motion.pMoveTargetPoint) <= 0.4_x)
        return within(man.SpeedValue <= 1 ? man.Forward2D : motion.playerRealVelocity.xz(), 90);
    if (man.Goal() == XGoalHeadTypeEnum::Top_DefenseFightBack)
        return XVector2::Distance(ball.position2D(), base) <= 4 ? 0 : XNumber::MaxValue;
    const XVector2 kick = ball.lastKickData.lastKickPos.xz();
    if (XVector2::Dot(man.positionAfter200ms.xz() - kick, base - kick) < 0) return SyncSetting::ms333;
    return within(motion.pMoveTargetPoint.xz() - place, 45);
}

/// While a pass is on its way, a run that crosses the way of the man with the ball stays as it is.
void lockTargetPoint(Player& man, bool hasNews, bool getsPass) {
    Motion& motion = man.motionEntity;
    const bool keeps = getsPass || man.match->realTimePassed - man.ball->lastBeKickedTime < keepsWayAfterPass(man);
    motion.isLockTargetPointLast = motion.isLockTargetPoint;
    motion.isLockTargetPoint =
        !hasNews && keeps && !IsTargetPointNoBlockController(man, motion.pMoveTargetPoint.xz(), true, false);
    if (!motion.isLockTargetPoint || motion.isLockTargetPointLast) return;
    motion.pLockFreeMoveTargetPoint = motion.pMoveTargetPoint;
    motion.pLockFreeMoveGoal = man.Goal();
}

}  // namespace

void UpdateHelpAI(GameMatch& match, bool operateA, bool operateB) {
    const MatchStateEnum state = match.GameStateType();
    const int turns = std::max(int(AIParameterConfig::Singleton().AILoopTime / SyncSetting::interval), 1);
    const int turn = int(match.realTimePassed / SyncSetting::interval) % turns;
    for (size_t place = 0; place < match.playerList.size(); ++place) {
        Player& man = *match.playerList[place];
        const MatchTeam& team = *man.team;
        if (!man.enableAI) continue;
        if (state == MatchStateEnum::Dead) {
            UpdateAi(man);
        } else if (state == MatchStateEnum::eEntry) {  // one after another they walk on
            const int before = int(man.formationOrigionRuning.formationPoint);
            if (match.realTimePassed >= StartShowConfig::Singleton().walkInterval * before) UpdateAi(man);
        } else if (&man != team.GetControllPlayer() && !awaitsUser(man)) {
            const bool must = hasNews(man, team.camp == TeamCamp::A ? operateA : operateB);
            const bool getsPass = &man == team.passTargetBeforeGet;
            const bool isTurn = int(place) % turns == turn || isTurnAhead(man);
            lockTargetPoint(man, must, getsPass);
            if (must || (isTurn && !getsPass)) UpdateAi(man);
        }
    }
}

void updateMoveType(Player& player) {
    if (player.enableMoveType && player.match->GetPracticeType() != PracticePropertyType::RunSpeed)
        ask(player.match->trees.moveType, &player);
}

// ---- the match itself ----

void UpdateMusicAI(GameMatch& match) {
    if (match.trees.music) match.trees.music->OnUpdate(MatchView(match));
}
