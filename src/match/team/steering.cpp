#include "match/team/steering.h"

#include "config/settings/defending.h"
#include "config/settings/switches.h"
#include "config/tables/contact.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defenders.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/input/input_commands.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/ball_questions.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/rules/helper_choice.h"
#include "match/team/defence_choice.h"
#include "match/team/lines.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/contacts.h"
#include "modules/goal_tables.h"

using enum BallKickType;

// ---- in attack ----

void SetControllerNearestExceptOneAndLastKicker(MatchTeam& team, const Player* player) {
    const Football& ball = *team.match->ball;
    if (player != team.controllPlayer && team.controllPlayer != ball.pLastKickPlayer()) return;
    Player* nearest = nullptr;
    XNumber least = XNumber::MaxValue;
    for (Player* const mate : team.playerList) {
        const XNumber distance = XVector2::Distance(mate->position2D(), ball.GetBasePositionWithoutDelayTime());
        if (mate != player && mate != team.controllPlayer && distance < least) least = distance, nearest = mate;
    }
    team.SetControllPlayer(nearest);
}

static bool isCollided(const Player& player) {
    return CollisionDataModule::Instance().CheckCollisonHash(player.MotionCurStateHash());
}
static bool isUsers(const MatchTeam& team) { return team.controllerType == ControllerType::Manual; }

/// A user's man lies on the grass after a header, and an opponent, a mate or a post has sent the ball elsewhere since.
static bool hasDived(const Player& player) {
    const Area3DDataConfigItem* const touch = player.getCurA3dCfg();
    const bool isDone = touch && touch->anim_type == TouchType::Head && player.CurMotionTime() > touch->preJudgeTime;
    const bool isOnItsWay = player.ball->pLastKickPlayer() == &player && !player.ball->CheckKickType(PostBounceKick);
    return isDone && !isOnItsWay && isUsers(*player.team) && IsInGround(player);
}
bool isKnockedOver(const Player& player) {
    return hasDived(player) || (isCollided(player) && player.motionEntity.collisionInfo.forceSize == ForceSize::Big);
}

namespace {

/// A header comes back to the goalkeeper: he catches it, and nobody steers him for that.
bool isKeeperBusy(const MatchTeam& team, Player& keeper, const Football& ball) {
    const Player* const kicker = ball.pLastKickPlayer();
    if ((&keeper != team.readyController() && &keeper != team.readyReceiver) || !kicker || kicker->team != &team ||
        !ball.lastKickData.lastKickTypeIsHeadKick)
        return false;
    const auto* const box = team.GetRegion(GroundDataConfig::RegionData::PenaltyArea);
    return !TempSwitchConfig::Singleton().tempSwitchGKIsBusy || (box && box->CheckIn(getGetballPoint(keeper)));
}

void steer(MatchTeam& team, Player* player) {
    team.SetControllPlayer(player);
    team.setReadyController(nullptr);
    team.readyControllerTime = 0;
}

/// A team-mate has just won the ball, and it stays at his feet: his user has him at once, before an opponent comes.
Player* justWonIt(const MatchTeam& team) {
    constexpr XNumber near = 1.5_x, slow = 4, high = 1, farther = 1;       // metres, m/s
    const Football& ball = *team.match->ball;
    Player* const winner = ball.pLastKickPlayer();
    if (!isUsersInPlay(team) || !team.controllPlayer || !winner ||
        winner->team != &team || winner == team.controllPlayer || winner->IsGk() || isKnockedOver(*winner) || isOwnPass(team) ||
        ball.position.y > high || ball.curVelocity.magnitude() > slow) return nullptr;
    const XNumber his = XVector2::Distance(winner->position2D(), ball.position2D());
    const bool isHis = his < near && team.GetNearest(ball.position, FormationPoint::Zero) == winner &&
                       XVector2::Distance(team.controllPlayer->position2D(), ball.position2D()) > his + farther;
    return isHis ? winner : nullptr;
}

/// His thumb is on the button of another man, maybe only since this frame, whose buttons the match takes in later.
bool asksForMan(const MatchTeam& team) {
    const GameMatch& match = *team.match;
    const InputCmd* const other = team.controllPlayer->pInputInfo.command(CmdType::Defend_Switch);
    if (!other) return false;
    const InputWord thumbs{match.getClientInput(team.camp)};
    return other->isPressing() ||
           (thumbs.button() == other->mCodeVlue && thumbs.getControllMode(match.IsMatchNewbie()) == other->mControllMode);
}

/// In play a user keeps a man who stands, unless his own side has passed: then he goes along with the ball. Whom he has asked for is
/// his for a second, anybody else for half a second, and who is at the ball until it is gone. Who asks for another man is about to get
/// him, and two would be one too many.
bool keepsHim(const MatchTeam& team) {
    constexpr XNumber near = 5;                        // metres
    if (!isUsersInPlay(team) || isKnockedOver(*team.controllPlayer) || isOwnPass(team)) return false;
    const Player& steered = *team.controllPlayer;
    const XNumber had = team.match->realTimePassed - team.switchCoolTimer;
    return asksForMan(team) || had < (steered.ID == team.manualSwitchId ? XNumber::one : XNumber::half) ||
           XVector2::Distance(steered.position2D(), team.match->ball->position2D()) < near;
}

/// Nor is he taken from his user for somebody who will be there later, or is farther from a ball on the ground. Who has played it himself is
/// done with it.
bool isLater(const MatchTeam& team, const Player& next) {
    const Player& steered = *team.controllPlayer;
    const Football& ball = *team.match->ball;
    if (isUsers(team) && isOwnPass(team) && &next == ball.pLastKickPlayer()) return true;      // it is for somebody else
    if (!isUsersInPlay(team) || isKnockedOver(steered) || ball.pLastKickPlayer() == &steered) return false;
    const auto away = [&](const Player& man) { return XVector2::Distance(man.position2D(), ball.position2D()); };
    return timeToMeet(steered) <= timeToMeet(next) || (!ball.IsHighBallNow && away(steered) <= away(next));
}

void chooseInAttack(MatchTeam& team) {
    if (!team.controllPlayer) return;
    const Football& ball = *team.match->ball;
    team.switchStickInputDirection.reset();
    team.futureController = team.futureControllerInAttBuff = team.futureControllerInAtt = nullptr;
    team.GKIsBusy = false;
    Player* const owner = team.match->authorityController;
    if (owner && owner->team == &team) return steer(team, owner);

    Player* const keeper = team.GetFormationPlayerCurrent(FormationPoint::Zero);
    if (keeper) team.GKIsBusy = isKeeperBusy(team, *keeper, ball);
    const auto isLeftAlone = [&](const Player* player) { return team.GKIsBusy && player == keeper; };
    if (!team.readyReceiver && keepsHim(team)) return team.setReadyController(nullptr);
    // Who came next in defence awaits no pass, and neither does anybody once the others have touched it.
    const Player* const passer = team.match->lastPassPlayer;
    if (isUsers(team) && !(passer && passer->team == &team)) team.setReadyController(nullptr);
    if (Player* const ready = team.readyController(); ready && team.readyControllerTime == 0) {
        if (ball.isKickedThisTime() || ball.isKickedLastTime()) team.setReadyController(nullptr);
        else if (isLeftAlone(ready)) SetControllerNearestExceptOneAndLastKicker(team, keeper);
        else steer(team, ready);
    }
    if (team.readyReceiver) {                          // of a pass: he takes over when it is on its way
        team.setReadyController(team.readyReceiver);
        team.readyControllerTime = team.IsAttackStatePreChange() ? 0 : SyncSetting::ms066;
        return;
    }
    team.readyControllerTime = XIntMath::Max(team.readyControllerTime - SyncSetting::interval, 0);
    Player* const getter = team.betterSuitGetBallPlayer;
    if (team.readyController() || !team.haveGetBallPlayer || getter == team.controllPlayer || (getter && isLater(team, *getter))) return;
    if (isLeftAlone(getter)) SetControllerNearestExceptOneAndLastKicker(team, keeper);
    else steer(team, getter);
}

}  // namespace

// ---- in defence: who comes next ----

bool IsOurTeamControllerDefendHelp(const MatchTeam& team) {
    const Player* const steered = team.controllPlayer;
    return steered && (steered->pInputInfo.isPressing(CmdType::Defend_DefendHelp) ||
                       steered->pInputInfo.isPressing(CmdType::NewPlayer_SideDefend));
}

namespace {

/// The user does not get the same man again at once: the more often he has just had him, the longer.
bool IsInCD(const Player& player) {
    return player.match->realTimePassed <= player.motionEntity.ManualSwitchReadyControllerTime;
}
void UpdateCD(Player& player) {
    Motion& motion = player.motionEntity;
    renewSwitchPause(player.match->realTimePassed, motion.ManualSwitchReadyControllerTime,
                     motion.ManualSwitchReadyControllerActiveLevel);
}

}  // namespace

void updateReadyController_ByValidDefence(MatchTeam& team, bool useCD) {
    const XVector2 fp = GetControllerFP(*team.match).controllerFP;
    struct Rated { Player* player = nullptr; int level = 0; XNumber way, targetWay; };
    Rated best;
    for (Player* const player : team.playerList) {
        if (player == team.controllPlayer || player->IsGk() || (useCD && IsInCD(*player))) continue;
        const Rated rated{player, getValidDefenceLevel(*player), GetL(*player, team.readyController(), fp, false),
                          XVector2::Distance(fp, player->motionEntity.pMoveTargetPoint.xz())};
        const bool isBetter =
            !best.player || rated.level < best.level ||
            (rated.level == best.level &&
             CompareL(best.way, rated.way, best.targetWay <= rated.targetWay, rated.targetWay <= best.targetWay));
        if (isBetter) best = rated;
    }
    team.setReadyController(best.player);
}

void updateFutureController_ByValidDefence(MatchTeam& team) {
    const FutureCtlResult next = GetFutureControllerByPos(team, GetControllerFP(*team.match).controllerFP,
                                                          team.futureController, true, team.mainMarkedPlayer, true);
    team.futureController = next.futureCtl;
    team.FutureControllerFirstPlayer = next.firstPlayer;
}

/// A man from farther up who runs back and comes to the attack in time. Who was chosen before may be a little off.
static bool comesBack(Player& player, XVector2 basePos, bool isChosen) {
    const Motion& motion = player.motionEntity;
    const XNumber speed = motion.recordVelocity.magnitude();
    const XVector2 wanted = GetDefencePointClassic(player) - soon(player);
    const bool isSlow = player.isInActionGoal(XGoalTypeEnum::FreeMoveStop) || speed <= (isChosen ? 3.5_x : 3);
    const bool runsThere = speed >= (isChosen ? 2.5_x : 3) &&
                           XVector2::Angle(motion.recordVelocity, wanted) <= (isChosen ? 60 : 45);
    const bool turnsThere = motion.isInVagueRange && XVector2::Angle(motion.pMoveTargetPoint.xz() - soon(player),
                                                                     wanted) <= (isChosen ? 60 : 30);
    const XVector2 off = GetFuturePoint(player) - basePos;
    const XVector2 limit = DefenceConfig::Singleton().futureControllerExpectBackDistance;
    return (isSlow || runsThere || turnsThere) && XIntMath::Abs(off.x) <= limit.x && XIntMath::Abs(off.y) <= limit.y;
}

FutureCtlResult GetFutureControllerByPos(MatchTeam& team, XVector2 basePos, Player* curFutureCtl, bool useFCInAtt,
                                         const Player* markedPlayer, bool useDefenceLevel) {
    LentList listed(team.match->lists), favoured(team.match->lists);   // judging a defender may lead back here
    int least = std::numeric_limits<int>::max();
    Player* nearest = nullptr;
    XNumber leastWay = XNumber::MaxValue;
    for (Player* const player : team.playerList) {
        if (player->IsGk()) continue;
        const int level = useDefenceLevel ? getValidDefenceLevel(*player) : 0;
        if (level < least) listed.clear(), least = level;
        if (level == least) listed.push_back(player);
        const XNumber way = XVector2::Distance(getValidDefenceTargetPos(*player), basePos);
        if (way < leastWay) leastWay = way, nearest = player;
    }
    favoured.assign({nearest, useFCInAtt ? team.futureControllerInAtt : nullptr, team.controllPlayer,
                     team.defenseMatrixData->GetPlayerDefenser(markedPlayer)});
    if (const auto* const markers = team.defenseDeployByOffsideData->GetPDSDefencers(markedPlayer))
        favoured.insert(favoured.end(), markers->begin(), markers->end());

    const auto choose = [&] { return DefenderBestDisPalyer(listed, &favoured, curFutureCtl, basePos, false); };
    const auto unlessSteered = [&](Player* player) { return player == team.controllPlayer ? nullptr : player; };
    const auto isInBackLine = [&](Player* player) {
        return team.runtimeAutoDefenceBackLine->playerIsInListBackCur(player);
    };
    Player* const first = choose();
    FutureCtlResult result{unlessSteered(first), first};
    // The back line stays together while the attack is far: somebody else comes back, if he can.
    const XNumber toGoal = XIntMath::Abs(basePos.x - team.OwnDoor->getCenter().x);
    if (result.futureCtl && isInBackLine(first) &&
        toGoal >= DefenceConfig::Singleton().futureControllerExpectBackDistance_disX_SecondPlayer) {
        listed.clear();
        for (Player* const player : team.playerList)
            if (!player->IsGk() && !isInBackLine(player) && comesBack(*player, basePos, player == curFutureCtl))
                listed.push_back(player);
        if (!listed.empty()) result.futureCtl = unlessSteered(choose());
    }
    return result;
}

// ---- in defence: the choice ----

namespace {

struct NextForUser {
    MatchTeam& team;
    bool& treeAsks;            ///< the defence's own tree wants another footballer: that waits for the next choice
    GameMatch& match = *team.match;
    Football& ball = *match.ball;
    Player& steered = *team.controllPlayer;
    const BallKickParam& kick = ball.lastKickParam;
    const DefenceConfig& config = DefenceConfig::Singleton();
    const XNumber now = match.realTimePassed, elapsed = now - team.switchCoolTimer;
    const bool isHigh = ball.IsHighBallNow;
    const bool isPassed = !isHigh && (isOneOf(ball.LastKickType(), Pass, PassThrough, HandThrow, GoalKick, CornerKick,
                                              Kickoff, FreeKick) ||
                                      (isUsers(team) && isOneOf(ball.LastKickType(), FreeKick_InDirect, ThrowIn)));

    Player* dribbler = nullptr;                        ///< of the others
    XVector3 hisWay;                                   ///< towards the goal, in m/s: back he does not run far
    std::optional<XVector2> taken;                     ///< where one of them takes the ball that nobody has
    static constexpr XNumber run = 7, longest = 4, reach = 2;          ///< of everybody: m/s, seconds, metres

    void make();

  private:
    template <class... Kinds>
    static bool isOneOf(BallKickType kick, Kinds... kinds) {
        return ((kick == kinds) || ...);
    }
    void take(Player* player, int why) {
        if (isLater(team, *player)) return;
        team.SetControllPlayer(player);
        updateReadyController_ByValidDefence(team, false);
        team.futureController = nullptr;
        team.defenceSwitchType = why;
    }
    void SwitchManualPlayer();
    void switchByStick();
    void switchByHand();
    void lookAhead();
    std::optional<XVector2> whereHeTakesIt(const Player& rival) const;
    bool isBeyond(const Player& mate, XVector2 place) const {              ///< seen from his own goal
        constexpr int level = 2;                       // metres
        return XVector2::Dot(mate.position2D() - place, team.GetForwardDir()) > level;
    }
    XNumber timeToHelp(const Player& mate) const;
    bool isUnseen() const;
    Player* pointedAt() const;
    Player* nextToBall(bool isAsked) const;
    void followBall();
    bool hasLostBall() const;
    bool isWishForThisMan() const;
    bool isTooSoon() const;
    enum class Next { none, waits, takesOver };
    Next future() const;
};

void NextForUser::SwitchManualPlayer() {
    Player* const next = team.futureController ? team.futureController : team.readyController();
    if (!next) return;
    team.SetControllPlayer(next);
    team.manualSwitchId = next->ID;
    team.futureController = nullptr;
}

/// The user points at a team-mate: the nearest of those in that direction, else the one least aside of it.
void NextForUser::switchByStick() {
    const XVector2 direction = *std::exchange(team.switchStickInputDirection, std::nullopt);
    Player *nearest = nullptr, *straightest = nullptr;
    XNumber leastWay = XNumber::MaxValue, leastAngle = 90;
    for (Player* const mate : team.playerList) {
        if (mate->IsGk() || mate == &steered) continue;
        const XNumber angle = XVector2::Angle(direction, soon(*mate) - steered.position2D());
        const XNumber way = XVector2::Distance(mate->position2D(), steered.position2D());
        if (angle <= 20 && way < leastWay) leastWay = way, nearest = mate;
        if (angle < leastAngle || (angle == 90 && !straightest)) leastAngle = angle, straightest = mate;
    }
    if (!straightest) return;
    team.setReadyController(nearest ? nearest : straightest);
    team.futureController = nullptr;                   // the user knows better whom he wants
    SwitchManualPlayer();
}

/// Who has the ball, or will.
void NextForUser::lookAhead() {
    Player* const kicker = ball.pLastKickPlayer();
    const bool isAtFeet = kicker && kicker->team != &team && isOneOf(ball.LastKickType(), Dribble, StopBall) &&
                          XVector2::Distance(kicker->position2D(), ball.position2D()) < 2;
    dribbler = match.authorityController ? match.authorityController : isAtFeet ? kicker : nullptr;
    Player* const rival = team.oppTeam->haveGetBallPlayer ? team.oppTeam->betterSuitGetBallPlayer : nullptr;
    if (!dribbler && rival) taken = whereHeTakesIt(*rival);
    const XVector3 run = dribbler ? dribbler->motionEntity.playerRealVelocity : XVector3();
    if (XVector2::Dot(run.xz(), team.GetForwardDir()) < 0) hisWay = run;
}

/// Where he can be first. The place that he makes for is no help: until he knows how he takes it, that is where it would come to rest.
std::optional<XVector2> NextForUser::whereHeTakesIt(const Player& rival) const {
    constexpr XNumber step = 0.1_x, leg = 1;           // seconds, metres
    for (XNumber time = 0; time < longest; time += step) {
        const XVector3 place = ball.GetPredictPos(time);
        if (place.y < reach && XVector2::Distance(soon(rival), place.xz()) <= leg + run * time) return place.xz();
    }
    return std::nullopt;
}

/// How soon he can do something about the ball, in seconds: at the man who runs with it, or as it rolls and flies until an opponent takes
/// it, or until it is off the pitch. His own way counts half once more: several may be there before it comes down. Their pass flies past a
/// man whom his user has not seen yet, and who is on the wrong side of the one who takes it has to catch up.
XNumber NextForUser::timeToHelp(const Player& mate) const {
    constexpr XNumber step = 0.2_x, catchesUp = 1;         // seconds
    const XNumber unseen = &mate == &steered || dribbler ? 0 : blink;
    const Player* const kicker = ball.pLastKickPlayer();
    const bool isTheirs = kicker && kicker->team != &team;
    const XVector2 from = ball.position2D();
    for (XNumber time = 0;; time += step) {
        XVector3 place = dribbler ? dribbler->position() + hisWay * time : ball.GetPredictPos(time);
        const bool isTaken = taken && XVector2::Distance(place.xz(), from) >= XVector2::Distance(*taken, from);
        if (isTaken) place = taken->x0z();
        const XNumber own = XVector2::Distance(soon(mate), place.xz()) / run;
        if (time < longest && match.groundData->CheckIn(place.xz()) && (place.y >= reach || own + (isTaken ? 0 : unseen) > time)) continue;
        return XIntMath::Max(time, own) + own / 2 + (isTaken && isTheirs && isBeyond(mate, *taken) ? catchesUp : 0);
    }
}

/// The game has changed his man by itself, so shortly before he pressed "another man" that he had not seen it.
bool NextForUser::isUnseen() const {
    const InputCmd* const other = steered.pInputInfo.command(CmdType::Defend_Switch);
    const XNumber held = other && other->pStatus == InputStatus::Done ? other->pDurationDown : 0;
    return steered.ID != team.manualSwitchId && elapsed - held <= blink;
}

/// At whom the user points, him he gets, however far he is. A thumb is not exact, and the first degrees beside him say most: of those about there he
/// rather means one who is soon at the ball, and of two in one line the nearer. Among those who are all far from it nobody is sooner. Who points at the
/// ball itself means whoever is next there, and nobody by name. He has pointed where he saw them, a moment ago. Just after their pass the game often
/// changes his man as he presses: then he has pointed from the one whom he saw, and may have meant the one who has come.
Player* NextForUser::pointedAt() const {
    constexpr int close = 25, far = 25;                // degrees, metres: so far off counts as a second later at the ball
    constexpr XNumber few = 1.5_x;                     // degrees: so few beside him do, too
    constexpr XNumber moment = 0.1_x, rather = 2.5_x, never = 100;     // seconds: a mate is meant so much rather than the ball
    constexpr int late = 9;                            // seconds: who needs longer to the ball can do nothing about it soon
    const XVector2 stick = steered.pInputInfo.chargingInputWorld.xz();
    if (!isUsers(team) || stick == XVector2()) return nullptr;
    const Player* const before = isUnseen() ? team.GetPlayer(team.pLastControllPlayerId) : nullptr;
    const Player& seen = before ? *before : steered;
    const auto misses = [&](XVector2 place, XVector2 run) {
        const XVector2 way = place - seen.position2D() - (run - seen.motionEntity.recordVelocity) * moment;
        const XNumber angle = XVector2::Angle(way, stick);
        return angle > close ? never : XIntMath::Sqrt(angle / few);
    };
    Player* meant = nullptr;
    XNumber least = never, soonest = never;
    for (Player* const mate : team.playerList) {
        if (mate == &seen || mate->IsGk() || isKnockedOver(*mate)) continue;
        const XNumber time = XIntMath::Min(timeToHelp(*mate), late);
        const XNumber distance = XVector2::Distance(mate->position2D(), seen.position2D());
        const XNumber off = misses(mate->position2D(), mate->motionEntity.recordVelocity) + distance / far + time;
        if (off < least) least = off, meant = mate;
        soonest = XIntMath::Min(soonest, time);
    }
    return misses(ball.position2D(), ball.curVelocity.xz()) + soonest + rather < least ? nullptr : meant;
}

/// Who can do something about the ball first. A user who asks for him gets one between the dribbler and the goal rather than one who would
/// have to catch up, and if he asks again the next one who still matters.
Player* NextForUser::nextToBall(bool isAsked) const {
    constexpr XNumber matters = 1, again = 0.5_x;      // seconds
    if (!isUsers(team) || ball.kickedCount == 0) return nullptr;
    const auto isBehind = [&](const Player& mate) { return isAsked && dribbler && isBeyond(mate, dribbler->position2D()); };
    Player *first = nullptr, *next = nullptr;
    XNumber least, leastNext;
    for (Player* const mate : team.playerList) {
        if (mate == &steered || mate->IsGk() || isKnockedOver(*mate)) continue;
        const XNumber time = (isAsked ? timeToMeet(*mate) : timeToHelp(*mate)) + (isBehind(*mate) ? matters : 0);
        if (!first || time < least) least = time, first = mate;
        const bool isNew = now > mate->motionEntity.ManualSwitchReadyControllerTime + again;
        if (isNew && (!next || time < leastNext)) leastNext = time, next = mate;
    }
    return isAsked && next && leastNext < least + matters ? next : first;
}

void NextForUser::switchByHand() {
    team.defenceSwitchType = 1;
    if (team.switchStickInputDirection) {
        switchByStick();
        return;
    }
    Player* const meant = pointedAt();
    if (Player* const next = meant ? meant : nextToBall(true)) {
        UpdateCD(steered);
        team.setReadyController(next);
        team.futureController = nullptr;
    } else {
        updateReadyController_ByValidDefence(team, true);
    }
    if (team.readyController()) UpdateCD(*team.readyController());
    SwitchManualPlayer();
    updateReadyController_ByValidDefence(team, false);
    if (team.SwitchMode() == SwitchMode::Auto) team.statiticsData->RecordCommandDataManualSwitch(match.halfState);
}

/// Somebody of his team has just won it, or is better placed to get it.
bool NextForUser::hasLostBall() const {
    const bool isWon = ball.isKickedLastTime() &&
                       isOneOf(ball.LastKickType(), SlideTackle, InterceptPass, InterceptNormal, Capsule) &&
                       XVector2::Distance(steered.position2D(), ball.GetBasePositionWithoutDelayTime()) > 4;
    return team.betterSuitGetBallPlayer &&
           (isWon || (team.haveGetBallPlayer && &steered != team.betterSuitGetBallPlayer));
}

/// The user, or the trees, have only just got this one. A hard collision puts him out of play.
bool NextForUser::isTooSoon() const {
    if (isKnockedOver(steered)) return false;
    const XNumber pause = steered.ID != team.manualSwitchId ? config.autoSwitchAfterAutoCoolTime
                          : isPassed                        ? config.autoSwitchAfterManualCoolTime_Pass
                          : isHigh                          ? config.autoSwitchAfterManualCoolTime_PassHigh
                                                            : config.autoSwitchAfterManualCoolTime_Dribble;
    return elapsed <= pause;
}

/// After a pass of the other side: it has got past the steered one, or somebody is better placed where it goes.
NextForUser::Next NextForUser::future() const {
    const Player *const kicker = ball.pLastKickPlayer(), *const next = team.futureController;
    if (!isPassed || !kicker || kicker->team != team.oppTeam || !next) return Next::none;
    if (now - kick.beKickedTime <= SyncSetting::ms100 ||
        kicker->lastAred3DResPrejudgeTime + SyncSetting::interval - now > team.autoDiff().advanceDefenceTime ||
        (&steered != kick.defenceController && &steered != kick.attackController))
        return Next::waits;

    const XVector2 from = ball.position2D(), way = ball.curVelDirectionH;
    const XNumber along = XVector2::Dot(way, steered.position2D() - from);         // below 0: the ball is past him
    const XNumber speed = XIntMath::Max(XVector2::Dot(steered.motionEntity.realVelocity, way), 0);
    const XVector2 attackDir = team.oppTeam->GetAttackDir(ball.GetBasePositionWithoutDelayTime());
    if (isBallPast(steered.position2D(), speed, from, way, attackDir)) return Next::takesOver;

    const bool isCentreBack = IsMiddleBacker(steered);
    if (isCentreBack ? !IsMiddleBacker(*next) : next->formationCurrent.formationLine == FormationLine::BackLine)
        return Next::takesOver;
    const XNumber fpToGoal = XIntMath::Abs(team.OwnDoor->getCenter().x - GetControllerFP(match).controllerFP.x);
    const bool isFarAside = XVector2::Distance(steered.position2D(), from + way * along) > 10;
    return fpToGoal < 20 || isFarAside || getValidDefenceLevel(steered) >= 2 ? Next::takesOver : Next::waits;
}

/// The user asks for another man, but the game has given him this one for the same reason, hardly before he pressed the button.
bool NextForUser::isWishForThisMan() const {
    if (!team.isNeedManualSwitch || !isUsers(team) || team.switchStickInputDirection || !isUnseen()) return false;
    const Player* const meant = pointedAt();
    return !meant || meant == &steered;
}

/// By itself the game gives a user only somebody who can do something clearly sooner. Who calls for help against a dribbler keeps his man, and
/// a pass of his own side takes only the passer from him. In the moment of a kick nobody knows who is sooner, and who lies on the grass
/// needs a second to get up.
void NextForUser::followBall() {
    const bool lies = isKnockedOver(steered);
    const bool isForMate = isOwnPass(team) && ball.pLastKickPlayer() != &steered;
    if (isForMate || now - ball.lastBeKickedTime < SyncSetting::ms166 || (dribbler && !lies && IsOurTeamControllerDefendHelp(team))) return;
    const XNumber sooner = lies ? -1 : dribbler ? 1.5_x : XNumber::half;       // seconds
    Player* const next = nextToBall(false);
    if (next && timeToHelp(*next) + sooner < timeToHelp(steered)) take(next, 2);
}

void NextForUser::make() {
    if (steered.ID != team.manualSwitchId) team.manualSwitchId = 0;
    if (isUsers(team)) lookAhead();
    if (ball.kickedCount == 0) return;
    if (isPassed && (ball.isKickedLastTime() || &steered == kick.defenceController)) {
        updateFutureController_ByValidDefence(team);
        team.defenceSwitchType = 0;
    }
    if (isWishForThisMan()) team.isNeedManualSwitch = false, team.manualSwitchId = steered.ID;
    if (elapsed >= config.manualSwitchCoolTime && (team.isNeedManualSwitch || team.isNeedTreeSwitch) &&
        ((team.isNeedManualSwitch && isUsers(team)) || !NoManualSwitchInHighBall(team, ball, 2.5_x))) {
        if (team.isNeedManualSwitch) return switchByHand();
        // The tree's choice is an automatic one: it counts as no wish of the user's, and the next one need not wait for long.
        if (Player* const next = team.futureController ? team.futureController : team.readyController()) return take(next, 0);
    }

    const bool isRunning = match.GameStateType() == MatchStateEnum::eRunning;
    if (!(isRunning && team.SwitchMode() == SwitchMode::Auto) && !(isHigh && team.SwitchMode() == SwitchMode::High))
        return;
    if (keepsHim(team)) return;
    if (hasLostBall()) return take(team.betterSuitGetBallPlayer, 0);
    if (isTooSoon()) return;
    if (isUsers(team)) return followBall();
    const Next next = future();
    if (next == Next::takesOver) return take(team.futureController, 2);
    const bool stays = next == Next::waits || team.haveGetBallPlayer || IsOurTeamControllerDefendHelp(team);
    if (stays && !isCollided(steered)) return;
    if ((isRunning && !isHigh) || !NeedHighBallSwitch(team, ball)) {
        team.isNeedManualSwitch = false;
        updateDefenceController(steered);
        treeAsks = team.isNeedManualSwitch;
    }
    updateReadyController_ByValidDefence(team, false);
}

void chooseInDefence(MatchTeam& team, bool& treeAsks) {
    const GameMatch& match = *team.match;
    Football& ball = *match.ball;
    Player* const helper = team.defenderHelper;
    const bool userAsks = team.isNeedManualSwitch && isUsersInPlay(team);      // elsewhere the match asks, too
    ActionChangeController(team);
    ActionChangeOldDefenderHelper(team, helper);
    HighBallSwitch(team, ball);
    team.GKIsBusy = false;
    if (ball.isKickedThisTime() && ball.CheckKickType(Pass))
        team.futureControllerInAtt = team.futureControllerInAttBuff;
    updateReadyController_ByValidDefence(team, false);
    team.isNeedManualSwitch |= userAsks;               // he wants another man, though the next one has just changed
    const MatchStateEnum state = match.GameStateType();
    if (state == MatchStateEnum::eReplay || state == MatchStateEnum::OffSide) return;
    if (team.controllPlayer) NextForUser{team, treeAsks}.make();
    else team.manualSwitchId = 0;
}

/// Scenes and some practices choose for themselves.
bool mayChoose(const MatchTeam& team) {
    using enum MatchStateEnum;
    const GameMatch& match = *team.match;
    const MatchStateEnum state = match.GameStateType();
    return state != eEntry && state != Dead && state != eHalfTimeBreak && state != PenaltyKick && state != Cheers &&
           state != Leave && !team.matchNewbieStopUpdateController &&
           !match.CheckPracticeType(PracticeType::SingleTraining) && !match.IsMatch(MatchTypeEnum::Practice_Property);
}

bool goesForBall(const MatchTeam& team) {
    const Player* const getter = team.betterSuitGetBallPlayer;
    return getter ? getter->WhetherGetBall != WhetherGetBall::NotGetBall : team.isAttackingPre;
}

}  // namespace

static void choose(MatchTeam& team, bool& treeAsks) {
    const Football& ball = *team.match->ball;
    team.kickedCount = ball.kickedCount;
    Player* const before = team.controllPlayer;
    // Who asks for another man gets him, though one of his side may already be on his way to the ball.
    const bool asks = team.isNeedManualSwitch && isUsersInPlay(team);
    // For a moment everybody may still make for a ball that an opponent has touched just before his pass. Its receiver is known only now.
    const bool hasPassed = isUsers(team) && team.readyReceiver;
    const bool attacks = !asks && (hasPassed || goesForBall(team) ||
                                   (team.isAttacking && (ball.isKickedThisTime() || !goesForBall(*team.oppTeam))));
    if (Player* const winner = justWonIt(team)) {
        steer(team, winner);
    } else if (attacks) {
        chooseInAttack(team);
    } else {
        team.controller_auto_before = before;
        chooseInDefence(team, treeAsks);
        team.controller_auto_after = team.controllPlayer;
        std::vector<Player*>& best = team.selectBestDefenceController->bestFrontDefencerWB;
        if (best.size() >= 2 && best[0] != team.controllPlayer) {
            team.BestDefenceX2 = best[0]->ID;
            best[0] = team.controllPlayer;
        }
    }
    team.isControllerChange = team.controllPlayer != before;
    if (!team.isControllerChange) return;
    team.needUpdateControllerAI = true;
    team.ResetAllPlayerAIChance();
    team.ClearFormationCurrent();
}

void updateControllPlayer(MatchTeam& team) {
    bool treeAsks = false;
    const bool isAsked = team.isNeedManualSwitch;
    if (mayChoose(team)) choose(team, treeAsks);
    if (isAsked) team.switchStickInputDirection.reset();       // it may come a frame before the wish, and serves no other
    team.isNeedManualSwitch = false;
    team.isNeedTreeSwitch = treeAsks;
}

// ---- what both teams make of it ----

/// While a pass is played the defence turns to its receiver, as early as it reads the game.
void UpdateMainMarkedPlayer(MatchTeam& team) {
    const GameMatch& match = *team.match;
    const Football& ball = *match.ball;
    team.pLastMainMaker = team.mainMarkedPlayer;
    if (match.GameStateType() == MatchStateEnum::eRunning) {
        Player* const receiver =
            team.controllPlayer ? team.controllPlayer->motionEntity.AttackFutureController() : nullptr;
        if (receiver) {
            if (team.checkAdvanceDefenceFrame(match.authorityController)) team.mainMarkedPlayer = receiver;
            else if (match.authorityController) team.mainMarkedPlayer = match.authorityController;
            return;
        }
        Player* const kicker = ball.pLastKickPlayer();
        if (kicker && ball.LastKickType() >= Pass && ball.LastKickType() <= PassThroughHigh) {
            const MatchTeam& theirs = *kicker->team;
            Player* const next = theirs.readyController() ? theirs.readyController() : theirs.controllPlayer;
            team.mainMarkedPlayer = team.checkAdvanceDefenceFrame(kicker) ? next : kicker;
            return;
        }
    }
    team.mainMarkedPlayer = (match.TeamB->isAttackOperateMode ? match.TeamB : match.TeamA)->controllPlayer;
}

void updatePassTargetBeforeGet(MatchTeam& team) {
    const Player* const steered = team.controllPlayer;
    const bool passes = steered && InCollection(steered->Goal(), HeadGoalType::AllPass);
    Player* const target = passes ? steered->executionCom.passTarget : nullptr;
    team.passTargetBeforeGet = target == team.readyController() ? nullptr : target;
}
