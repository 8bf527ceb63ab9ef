// Standing between an opponent and the ball.
#include "config/settings/running.h"
#include "config/tables/flags.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/player/collisions.h"
#include "match/player/questions.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

static bool isAllowed(const GameMatch& match) { return match.stateConfig && match.stateConfig->block != 0; }
static bool blocks(const Player& player) { return player.isInActionGoal(XGoalTypeEnum::BlockOut); }

/// Who does so already may go on a little longer in each respect.
bool judgeGoToBlockOutState(Player& player) {
    const Football& ball = *player.ball;
    if (!isAllowed(*player.match) || player.SpeedValue > 3 || player.IsGk() || IsInGround(player) ||
        XVector3::Distance(player.position(), ball.position) > (blocks(player) ? 1 : 0.7_x) ||
        XVector2::Angle(player.Forward2D, ball.position2D() - player.position2D()) > 90) return false;
    if (needKeepBall(player)) return true;
    if (!player.isInActionGoal(XGoalTypeEnum::DribblePlanMove) && !player.IsFreeMoveTypeGoal()) return true;
    const XNumber way = XVector3::Distance(player.position(), player.motionEntity.pMoveTargetPoint);
    const bool wantsBall = InCollection(player.Goal(), HeadGoalType::WantBall);
    if (blocks(player)) return way < (wantsBall ? 1.3_x : 1.5_x);
    return way < (wantsBall ? 0.8_x : 1) && player.IsFreeMoveTypeGoal();
}

/// He stands where the other one wants to go, or on the way there.
static bool isInWayOf(const Player& player, const Player& other) {
    const XVector3 place = player.position(), from = other.position(), to = other.motionEntity.pMoveTargetPoint;
    const XNumber apart = XVector3::Distance(place, from);
    if (apart > (blocks(other) ? 1 : 0.7_x)) return false;
    const XNumber widest = apart < 0.75_x ? 90 : blocks(other) ? 120 : 60;
    if (XVector3::Angle(to - from, place - from) >= widest) return false;
    if (XVector3::Distance(to, place) <= 0.6_x) return true;
    std::optional<XVector2> in, out;
    Math2D::Cross_CircleAndSegment(place.xz(), 0.6_x, from.xz(), to.xz(), in, out);
    return in || out;
}

void updateBlockOut(GameMatch& match) {
    for (Player* player : match.playerList) {
        BlockOutData& data = player->motionEntity.blockOutData;
        data.GoToBlockState = judgeGoToBlockOutState(*player);
        data.inBlockState = false;
        data.blocker = data.blocked = nullptr;
    }
    if (!isAllowed(match)) return;
    const XNumber fastest = FreeMoveConfig::Singleton().blockOutSpeed;
    for (Player* player : match.playerList) {
        BlockOutData& mine = player->motionEntity.blockOutData;
        if (!mine.GoToBlockState) continue;
        for (Player* other : match.playerList) {
            BlockOutData& his = other->motionEntity.blockOutData;
            if (other->camp == player->camp || other->IsGk() || IsInGround(*other) || other->SpeedValue > fastest ||
                his.blocker || other->Goal() == XGoalHeadTypeEnum::Top_Goto_Steal || !isInWayOf(*player, *other)) continue;
            his.targetPos = other->motionEntity.pMoveTargetPoint;
            mine.blocked = other;
            his.blocker = player;
            mine.inBlockState = his.inBlockState = true;
            break;
        }
    }
}
