// Everybody to where the set-up of an attempt wants him. Who takes no part waits beside the pitch.
#include "config/cells.h"
#include "core/log.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/pitch/ground_component.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

using enum XGoalHeadTypeEnum;

namespace {

/// The columns of one side.
struct SideColumns {
    const IntList &playerIds, &AIs, &contorller;
    const PointList &positions, &playerFace;

    /// Where he stands in these lists; nothing when he has no place there.
    std::optional<size_t> indexOf(const Player& player) const {
        const auto found = std::ranges::find(playerIds, int(player.formationOrigionRuning.formationPoint));
        const size_t index = size_t(found - playerIds.begin());
        return index < playerIds.size() && index < positions.size() ? std::optional(index) : std::nullopt;
    }
};

SideColumns columnsOf(const StoryLogicConfigItem& row, TeamCamp camp) {
    if (camp == TeamCamp::A) return {row.a_playerIds, row.a_AIs, row.a_contorller, row.a_positions, row.a_playerFace};
    return {row.b_playerIds, row.b_AIs, row.b_contorller, row.b_positions, row.b_playerFace};
}

/// At an angle to the ball, or, with a first value from 1 on, to the direction of x.
XVector3 facing(XVector3 toBall, const PointList& faces, size_t turn) {
    if (turn >= faces.size()) return toBall;
    return (faces[turn].x < 1 ? toBall : XVector3::right).rotate(faces[turn].y);
}

}  // namespace

void MatchPractice_Newbie::setAll() {
    Reset();
    authorityController = nullptr;
    setBall();
    playerList.clear();
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) {
        setTeam(*team);
        playerList.insert(playerList.end(), team->playerList.begin(), team->playerList.end());
    }
    setOthers();
    audience->resetCamera();
}

void MatchPractice_Newbie::setBall() {
    ball->reset(runningConfigEx->ballPos.x0z());
    authorityController = nullptr;
}

/// A lesson may begin with the ball beside the pitch: then nobody can score yet, and the camera looks at the user's man.
void MatchPractice_Newbie::setOthers() {
    comGround->checking = comGround->CheckIn(ball->position);
    lessonAudience->followInPlay(comGround->checking ? nullptr : GetPlayTeam()->GetControllPlayer());
}

void MatchPractice_Newbie::setTeam(MatchTeam& team) {
    const bool isOwn = team.camp == TeamCamp::A;
    const SideColumns columns = columnsOf(*runningConfigEx, team.camp);
    team.Reset();
    if (isOwn) team.controllerType = needMatchGuide ? ControllerType::AI : ControllerType::Manual;
    team.statiticsData->shootKickCount = team.statiticsData->penaltyCount = 0;
    const bool isFixed = columns.contorller.size() == 2;
    int& frames = isOwn ? teamASwitchModeUpdateDelayTime : teamBSwitchModeUpdateDelayTime;
    frames = isFixed ? columns.contorller[1] : 0;

    Player* steered = nullptr;
    team.playerList.clear();
    for (Player* player : isOwn ? cachedTeamAPlayers : cachedTeambPlayers) {
        const std::optional<size_t> index = columns.indexOf(*player);
        const auto toBall = [&] { return (ball->position - player->position()).xz().x0z().normalized(); };
        player->Reset();
        player->pInputInfo.clearAll();
        player->resting = !index;
        if (index) {
            player->aiLogicId = *index < columns.AIs.size() ? columns.AIs[*index] : 0;
            player->TransportTo(columns.positions[*index]);
            player->motionEntity.newbieInitPosition = columns.positions[*index];
            player->setForward(facing(toBall(), columns.playerFace, team.playerList.size()));
            const bool isChosen = !isFixed || int(player->formationOrigionRuning.formationPoint) == columns.contorller[0];
            if (!steered && isChosen) steered = player;
            team.playerList.push_back(player);
        } else {
            player->TransportTo({0, -50});
            player->motionEntity.newbieInitPosition.reset();
            player->setForward(toBall());
        }
        player->renderRotation = XQuaternion::AngleAxisY(player->yaw());   // he doesn't turn there, he stands there
        player->motionEntity.targetForward = toBall();
        player->motionEntity.pMoveTargetPoint = player->position();
        player->executionCom.inputGoalType = Top_None;
    }
    if (!steered && !team.playerList.empty()) steered = team.playerList.front();
    team.aiLogicIdForController = !isOwn && steered ? steered->aiLogicId : needMatchGuide ? runningConfigEx->aControllerAI : 0;
    team.SetControllPlayer(steered);
    team.matchNewbieStopUpdateController = frames != 0;
}

/// "1:7" is the man of side A in place 7, "2" whom side B steers. Without him it is whom the user steers.
Player* MatchPractice_Newbie::getControlBallPlayer() const {
    const auto parts = splitAt(runningConfigEx->author, ':');
    const std::optional<int> side = wholeNumber<int>(parts[0]);
    const MatchTeam* const team = side == 1 ? TeamA.get() : side == 2 ? TeamB.get() : nullptr;
    Player* found = nullptr;
    if (team && parts.size() == 1) found = team->GetControllPlayer();
    if (team && parts.size() == 2) found = team->GetFormationPlayerCurrent(FormationPoint(wholeNumber<int>(parts[1]).value_or(0)));
    if (!found) XLogger::LogWarning("[ERROR] MatchNewbie.csv author 字段配置错误");
    return found ? found : TeamA->GetControllPlayer();
}

void MatchPractice_Newbie::initTeamCornerKickPosition(MatchTeam& team) {
    const SideColumns columns = columnsOf(*runningConfigEx, team.camp);
    for (const Player* player : team.camp == TeamCamp::A ? cachedTeamAPlayers : cachedTeambPlayers)
        if (const auto index = columns.indexOf(*player))
            team.runtimeCornerKickOffAttackPositions[size_t(player->formationOrigionRuning.formationPoint)] = columns.positions[*index];
}
