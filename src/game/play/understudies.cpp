#include "game/play/understudies.h"

#include "game/match/game_match.h"
#include "game/play/errand.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/input/input_commands.h"
#include "match/pitch/goal_door.h"
#include "match/team/match_team.h"

Understudies::Understudies(GameMatch& of, int seed) : match(of) {
    chance.setSeed(uint64_t(seed));
    playing = match.hook_onLogicUpdatePrePlayer.add([this](XNumber) { playFrame(); });
}

void Understudies::playFrame() {
    const MatchStateEnum state = match.GameStateType();
    if (state != MatchStateEnum::eRunning) {
        for (Player* player : match.playerList) sendTo(*player, player->position2D());     // they wait
        if (Player* const taker = whoRestarts()) {
            play(*taker);
            if (state == MatchStateEnum::eMidfielderKickoff) match.changeRunning();
        }
        return;
    }
    const Football& ball = *match.ball;
    match.authorityController = nullptr;               // nobody keeps it
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        if (match.FrameIndex % 10 == int(team->camp)) run(*team);
        const Player* const last = ball.pLastKickPlayer();
        const XNumber patience = last && last->team == team ? 0.5_x : 0.2_x;
        Player* const nearest = team->GetNearest(ball.position);
        Player* const steered = steeredByUser(*team);
        if (steered) obey(*steered);
        if (match.realTimePassed - ball.lastBeKickedTime < patience || ball.position.y > 1.5_x || !nearest) continue;
        if (nearest != steered && XVector2::Distance(nearest->position2D(), ball.position2D()) < 0.8_x) play(*nearest);
    }
}

/// After a look around.
Player* Understudies::whoRestarts() const {
    const MatchStateEnum state = match.GameStateType();
    const bool isKicked = state == MatchStateEnum::PenaltyKick
                              ? match.ball->CheckKickType(BallKickType::PenaltyKick)
                              : state != MatchStateEnum::eMidfielderKickoff && match.kickOffed;
    const bool isTime = state != MatchStateEnum::Dead && match.CurrentState()->lastTime >= 3;
    return isTime && !isKicked ? match.authorityController : nullptr;
}

/// One goes to the ball, the others keep their places.
void Understudies::run(MatchTeam& team) {
    const XVector2 ball = match.ball->GetBasePositionPre();
    const Player* const nearest = team.GetNearest(ball.x0z());
    const Player* const steered = steeredByUser(team);
    for (Player* player : team.playerList)
        if (player != steered) sendTo(*player, player == nearest ? ball : team.GetBasePosition(*player));
}

// ---- users ----

/// Whoever does nothing for a second is played for.
Player* Understudies::steeredByUser(const MatchTeam& team) {
    Player* const steered = team.GetControllPlayer();
    if (!steered || team.controllerType != ControllerType::Manual) return nullptr;
    XNumber& last = idleSince[team.camp == TeamCamp::B];
    if (steered->HasInputDirection() || steered->pInputInfo.hasCommond()) last = match.realTimePassed;
    return match.realTimePassed - last < 1 ? steered : nullptr;
}

/// He runs where the stick points and takes the ball with him. A pass or shot is played as soon as he has it.
void Understudies::obey(Player& player) {
    const Football& ball = *match.ball;
    const Execution& wish = player.executionCom;
    const XVector2 place = player.position2D(), from = ball.position2D();
    const XVector2 target = player.HasInputDirection() ? player.motionEntity.pMoveTargetPoint.xz() : place;
    const XNumber away = XVector2::Distance(place, from);
    const bool runsAtBall = XVector2::Angle(target - place, from - place) < 45 && away < 4;
    sendTo(player, runsAtBall || wish.inputGoalType == XGoalHeadTypeEnum::Top_GetBall ? from : target);
    if (away > 1.2_x || ball.position.y > 1.5_x || match.realTimePassed - ball.lastBeKickedTime < 0.2_x) return;

    XVector3 velocity;
    BallKickType kind = BallKickType::Dribble;
    switch (wish.inputGoalType) {
        using enum XGoalHeadTypeEnum;
        case Top_Pass: case Top_PassFast: case Top_PassThrough: {
            if (!wish.passNeedNow) return;
            const XVector2 way = wish.passPosition - from;
            velocity = way.normalized().x0z() * (8 + way.magnitude() / 4);
            kind = wish.inputGoalType == Top_PassThrough ? BallKickType::PassThrough : BallKickType::Pass;
            break;
        }
        case Top_PassHigh: case Top_PassThroughHigh: {
            if (!wish.passNeedNow) return;
            const XVector2 way = wish.passPosition - from;
            const XNumber up = 4 + way.magnitude() / 10, time = up / 4.9_x;
            velocity = (way / time).x0z() + XVector3(0, up, 0);
            kind = BallKickType::PassHigh;
            break;
        }
        case Top_Shoot: case Top_ShootPush: case Top_ShootFlip: case Top_Clearance: {
            if (!wish.shootNeedNow && wish.inputGoalType != Top_Clearance) return;
            const XVector2 goal = player.oppTeam->OwnDoor->getCenter();
            const XVector2 corner = goal + XVector2(0, XIntMath::Clamp(wish.shootDir.y * 5, -3, 3));
            velocity = (corner - from).normalized().x0z() * (16 + 10 * wish.shootEnergy) + XVector3(0, 6 * wish.shootEnergy, 0);
            kind = BallKickType::Shoot;
            break;
        }
        default:
            if (!player.HasInputDirection()) return;
            velocity = (target - place).normalized().x0z() * (player.motionEntity.playerRealVelocity.magnitude() + 2);
    }
    match.ball->Kick(&player, velocity);
    match.ball->SetKickType(kind).SetTargetPoint(match.ball->mBallPredictor->getEndPos());
    if (kind != BallKickType::Dribble && player.pInputInfo.pCurentCommand) player.pInputInfo.pCurentCommand->clear();
}

BallKickType Understudies::typeOfKick(BallKickType inPlay) const {
    switch (match.GameStateType()) {
        using enum BallKickType;
        case MatchStateEnum::eThrowIning: return ThrowIn;
        case MatchStateEnum::eGoalKick: return GoalKick;
        case MatchStateEnum::eCornerKick: return CornerKick;
        case MatchStateEnum::FreeKick_Direct: return FreeKick;
        case MatchStateEnum::FreeKick_InDirect: return FreeKick_InDirect;
        case MatchStateEnum::PenaltyKick: return PenaltyKick;
        default: return inPlay;
    }
}

void Understudies::play(Player& player) {
    const XVector2 from = match.ball->position2D(), goal = player.oppTeam->OwnDoor->getCenter();
    const bool shoots = XVector2::Distance(from, goal) < 25;
    XVector2 target = goal + XVector2(0, chance.Range(-5, 6));
    if (!shoots) {
        const auto& men = player.team->playerList;
        const Player* const receiver = men[size_t(chance.NextInt(int(men.size())))];
        target = receiver == &player ? goal : receiver->position2D();
    }
    const XVector2 way = target - from;
    const XNumber speed = shoots ? 22 : 8 + way.magnitude() / 4;
    const XNumber up = shoots ? chance.NextInt(6) : chance.NextInt(3) * 3;
    match.ball->Kick(&player, way.normalized().x0z() * speed + XVector3(0, up, 0));
    const BallKickType inPlay = shoots ? BallKickType::Shoot : up > 0 ? BallKickType::PassHigh : BallKickType::Pass;
    match.ball->SetKickType(typeOfKick(inPlay))
        .SetTargetPoint(match.ball->mBallPredictor->getEndPos());      // they don't know how hard it must be
}
