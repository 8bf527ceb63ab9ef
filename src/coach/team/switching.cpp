// Whom a side steers. In attack the ball decides; in defence it is the man who is best placed, or will be when a pass has
// arrived.
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/defending.h"
#include "coach/settings.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "match/rules/helper_choice.h"

namespace {

// What HelperChoice asks about men and sides, answered from the coach's own classes. Some answers
// are constant here: each man has defence level 0, and no place counts as blocked.
struct Judge : CoachMode {
    static XVector2 basePosition(const CPlayer& player) { return player.GetBasePosition(); }
    static XVector2 attackSideDir(const CPlayer& player) { return player.getAttackSideDir(); }
    static bool isCentralBack(const CPlayer& player) { return player.IsCenterBack(); }
    static XVector2 getValidDefenceTargetPos(const CPlayer& player) {
        const CMatchTeam& team = *player.team;
        // Men who are steered, or are in line to be, count where they stand, and so does a man
        // with a goal other than FreeMove. The rest count where they are running to.
        const bool isWanted = &player == team.controllPlayer || &player == team.futureController ||
                              &player == team.passHighFutureController;
        return isWanted || player.CurrentActionGoalType() != CXGoalTypeEnum::FreeMove ? player.position2D()
                                                                                      : player.targetMovePoint;
    }
    static XVector2 runTarget(const CPlayer& player) { return player.targetMovePoint; }
    static bool CheckHas(CPlayer& player) { return player.CheckHas(); }
    static bool CheckCanBe(CPlayer& player) { return player.CheckCanBe(); }
    static bool CanDefend_Fp(CPlayer& player, XVector2 fp) { return player.CanDefend_Fp(fp); }
    static bool canMeet(CPlayer& player, XVector2 fp) { return player.CanMeetAttack(fp, true); }
    static int defenceLevel(const CPlayer&) { return 0; }
    static bool stands(CPlayer& player, XVector2) { return player.CheckHas(); }
    // A reference into the player, so that whoever asks can also change the flag, and it lasts
    // beyond this call.
    static bool& isFpInAreaLast(CPlayer& player) { return player.isFpInAreaLast; }
    static bool isInDuel(const CPlayer& player) {
        return player.CurrentHeadGoalType == CXGoalHeadTypeEnum::Top_ManualSteal;
    }
    static bool hasMarked(const CPlayer& player) {
        // The test for null matters: without it a man with no target would count as marking
        // whenever the opponents have no steered player.
        return player.AITarget && player.AITarget == player.oppTeam->GetControllPlayer();
    }

    static XVector2 focus(const CMatchTeam& team) { return ballBase(team); }
    static XNumber ballMove(const CMatchTeam& team) {
        return XVector2::Distance(ballBase(team), team.match.ball->GetLastBasePosition());
    }
    static bool cannotDefend(const CMatchTeam& team, CPlayer& steered, XVector2 fp) {
        return calConditionDefenderCannotDefence(team, steered, fp, team.oppTeam->GetAttackDir(fp));
    }
    static XNumber helperDistance(const CMatchTeam&) { return CGoalConfig::Singleton().defenderHelperDis; }
    static bool isBlocked(const CMatchTeam&, XVector2) { return false; }
};
using Choice = HelperChoice<Judge>;

}  // namespace

// Made anew for each update, so `now` and `fp` stay the same through all its decisions; what must
// last longer is kept in the team. The order of the fields counts, because `ball`, `now` and `fp`
// are initialised from those above them.
struct CoachSwitching {
    CMatchTeam& team;
    CMatchTeam& opponents = *team.oppTeam;
    CGameMatch& match = team.match;
    CFootball& ball = *match.ball;
    const XNumber now = match.realTimePassed;
    const XVector2 fp = ball.GetBasePosition();

    void inAttack();
    void inDefence();

  private:
    void findReady(bool useCD);
    void findFuture();
    bool SwitchManualPlayer();
    bool NeedHighBallSwitch();
    bool isPassed() const;
    // `none` leaves the choice to the usual rules, `waits` ends this update with the steered man
    // kept, and `takesOver` steers the future man at once.
    enum class Next { none, waits, takesOver };
    Next future(const CPlayer& steered) const;
};

/// Who has the ball, or will get it.
void CoachSwitching::inAttack() {
    team.futureController = nullptr;
    const CPlayer* const owner = match.authorityController;
    const CPlayer* const next = owner && owner->team == &team ? owner : team.readyReceiver;
    // With no owner on this side and no expected receiver, the steered man and the ready one stay
    // as they were.
    if (!next) return;
    team.SetControllPlayer(next);
    team.readyController = nullptr;
}

/// The best placed one but the steered one. The man of the script counts as nearer. `useCD`: nobody who has just been
/// steered.
void CoachSwitching::findReady(bool useCD) {
    const int wanted = match.curPlan ? match.curPlan->event1_player : 0;
    CPlayer* best = nullptr;
    XNumber bestWay, bestTargetWay;
    for (CPlayer* const player : team.playerList) {
        if (player == team.controllPlayer || player->IsGk()) continue;
        // The stamp is the moment until which he is passed over; at exactly that moment he still
        // is.
        if (useCD && now <= player->ManualSwitchReadyControllerTime) continue;
        // The ready man of the last search goes into the measure. The field is written only after
        // the loop, so all candidates are measured against the same one.
        const XNumber way = Choice::GetL(*player, team.readyController, fp, false);
        XNumber targetWay = XVector2::Distance(fp, player->targetMovePoint);
        // The script's man at 10 from the ball counts as if at 8. The factor needs somebody to
        // compare him with, so it is not applied to the first candidate.
        if (best && player->ID == wanted) targetWay *= 0.8_x;
        // The first candidate is always taken: `best` is still null then, and the two best
        // distances hold nothing to compare with.
        if (best && !CompareL(bestWay, way, bestTargetWay <= targetWay, targetWay <= bestTargetWay)) continue;
        best = player;
        bestWay = way;
        bestTargetWay = targetWay;
    }
    // The same man stands ready for a manual switch and for a high ball. When nobody qualifies,
    // both become null.
    team.readyController = team.passHighFutureController = best;
}

/// Who will be best placed once the ball has got where it is going. Nobody, when he is steered already.
void CoachSwitching::findFuture() {
    LentList listed(match.lists), favoured(match.lists);
    listed = team.playerList;
    std::erase_if(listed, [](const CPlayer* player) { return player->IsGk(); });
    CPlayer* const nearest = least(listed, [&](const CPlayer& player) {
        return std::optional(XVector2::Distance(Judge::getValidDefenceTargetPos(player), fp));
    });
    // Entries can be null, as the last one is without a script, and the same man can be in the
    // list twice.
    favoured = {nearest, team.controllPlayer, team.defenseMatrixData->GetPlayerDefenser(opponents.GetControllPlayer()),
                match.curPlan ? team.GetPlayer(match.curPlan->event1_player) : nullptr};
    // It captures by reference: a second call sees the list as narrowed below, but the same
    // favoured men and the same former future man.
    const auto choose = [&] {
        return Choice::DefenderBestDisPalyer(listed, &favoured, team.futureController, fp, false);
    };
    CPlayer *const first = choose(), *best = first;

    // The back line stays together while the attack is far: somebody else comes back, if he can.
    const DefenceConfig& config = DefenceConfig::Singleton();
    const XNumber toGoal = XIntMath::Abs(fp.x - team.OwnDoor->getCenter().x);
    if (first && first != team.controllPlayer && first->IamDF() &&
        toGoal >= config.futureControllerExpectBackDistance_disX_SecondPlayer) {
        // What stays are men outside the defence whose future point lies in a box around the ball.
        // With a limit of 10 in x, one who is 8 behind or ahead stays and one at 12 goes.
        std::erase_if(listed, [&](const CPlayer* player) {
            const XVector2 off = player->GetFuturePoint() - fp, limit = config.futureControllerExpectBackDistance;
            return player->IamDF() || XIntMath::Abs(off.x) > limit.x || XIntMath::Abs(off.y) > limit.y;
        });
        // With nobody left in the box, the first choice stands, defender or not.
        if (!listed.empty()) best = choose();
    }
    // The first choice is kept beside the final one, even when a man from further forward has
    // replaced him or he is steered already.
    team.futureController = best == team.controllPlayer ? nullptr : best;
    team.FutureControllerFirstPlayer = first;
}

bool CoachSwitching::SwitchManualPlayer() {
    // The man for a pass goes before the one who is merely ready. With neither, nothing changes
    // and the caller learns that no switch took place.
    const CPlayer* const next = team.futureController ? team.futureController : team.readyController;
    if (!next) return false;
    team.SetControllPlayer(next);
    // inDefence clears this number as soon as somebody else is steered.
    team.manualSwitchId = next->ID;
    team.futureController = nullptr;
    return true;
}

/// Once for each high ball: to who can meet it, when he has to run or to brake, or the steered one waits.
bool CoachSwitching::NeedHighBallSwitch() {
    CPlayer* const next = team.passHighFutureController;
    const XNumber sinceKick = now - ball.lastBeKickedTime;
    // The kick count marks a ball as dealt with. After a switch at count 12, nothing more happens
    // here until the count changes with another kick.
    const bool wasChanged = ball.kickedCount == team.passHighFutureControllerBallKickCount;
    if (!next || !ball.IsHighBallNow || sinceKick < 0.4_x || wasChanged) return false;
    XNumber fall;
    // `fall` is filled by this call. It is compared with the time since the kick, so it must be
    // read as counted from there.
    const XVector2 landing = ball.GetBouncePointByIndex(0, fall);
    // The lower bound avoids a division by zero. For a man standing still 5 away it gives a run of
    // about 5000, so he counts as having to run at once.
    const XNumber run = XVector2::Distance(landing, next->position2D()) / XIntMath::Max(0.001_x, next->moveSpeed);
    // With a fall at 2 and a run of 1.5 he would have to start at 0.5; the margin ms333 brings
    // that forward.
    const bool mustRun = sinceKick >= fall - run - SyncSetting::ms333;
    const bool mustBrake =
        IsConditionInNeedStopArea(*next, next->GetDefencePointClassic(), next->isConditionInNeedStopArea);
    // When there is no hurry, a steered man faster than 3 is left to his run; at 3 or slower he
    // hands over.
    if (!mustRun && !mustBrake && team.controllPlayer->moveSpeed > 3) return false;
    team.SetControllPlayer(next);
    team.passHighFutureControllerBallKickCount = ball.kickedCount;
    return true;
}

bool CoachSwitching::isPassed() const {
    using enum BallKickType;
    // Only these kinds of kick count, and only while the ball is not high; high balls go through
    // NeedHighBallSwitch.
    constexpr BallKickType passes[] = {Pass, PassThrough, HandThrow, GoalKick, CornerKick, Kickoff, FreeKick};
    return !ball.IsHighBallNow && contains(passes, ball.LastKickType());
}

/// After a pass of the other side: it has got past the steered one, or somebody is better placed where it goes.
CoachSwitching::Next CoachSwitching::future(const CPlayer& steered) const {
    const CPlayer *const kicker = ball.pLastKickPlayer(), *const next = team.futureController;
    // Anything but a low pass by an opponent, or having no future man, leaves the matter to the
    // usual rules.
    if (!isPassed() || !kicker || kicker->team != &opponents || !next) return Next::none;
    const CBallKickParam& kick = ball.lastKickParam;
    // Nothing is decided right after the kick, nor when the steered man was neither of the two
    // controllers noted in the kick.
    if (now - kick.beKickedTime <= SyncSetting::ms100 ||
        (&steered != kick.defenceController && &steered != kick.attackController))
        return Next::waits;

    const XVector2 from = ball.position2D(), way = ball.curVelDirectionH.normalized(), his = steered.position2D();
    // His present speed, but turned towards his target, whichever way he is moving now.
    const XVector2 velocity = (steered.targetMovePoint - his).normalized() * steered.moveSpeed;
    // Only his speed along the ball's way counts. If the ball goes along (1, 0), a velocity of (3,
    // 4) gives 3, and one of (-4, 0) gives 0 instead of a negative speed.
    if (isBallPast(his, XIntMath::Max(XVector2::Dot(way, velocity), 0), from, way, opponents.GetAttackDir()))
        return Next::takesOver;
    const bool isNextBack = next->formationCurrent.formationLine == FormationLine::BackLine;
    // A centre back hands over to anybody who is not one. Any other man hands over to somebody
    // from the back line.
    if (steered.IsCenterBack() ? !next->IsCenterBack() : isNextBack) return Next::takesOver;
    // The distance from him to the line of the ball, not to the ball. From (0, 0) along (1, 0), a
    // man at (6, 12) has his nearest point at (6, 0): 12 is more than 10, so the other takes over.
    const bool isFarAside = XVector2::Distance(his, from + way * XVector2::Dot(way, his - from)) > 10;
    // Near the own goal, less than 20 away along x, there is no waiting either.
    return isFarAside || XIntMath::Abs(team.OwnDoor->getCenter().x - fp.x) < 20 ? Next::takesOver : Next::waits;
}

void CoachSwitching::inDefence() {
    // Read before ActionChangeController runs, because the step after it needs the helper from
    // before.
    CPlayer* const helper = team.defenderHelper;
    Choice::ActionChangeController(team);
    Choice::ActionChangeOldDefenderHelper(team, helper);
    findReady(false);
    using enum MatchStateEnum;
    const MatchStateEnum state = match.GameStateType();
    if (state == eReplay || state == OffSide || state == FoulSliding) return;

    CPlayer* const steered = team.controllPlayer;
    // The search runs in the moment of the kick, and later only while the steered man is the
    // defender noted in that kick. Otherwise the earlier future man stays.
    if (isPassed() && (ball.isKickedLastTime() || steered == ball.lastKickParam.defenceController)) findFuture();
    if (!steered || steered->ID != team.manualSwitchId) team.manualSwitchId = 0;
    if (!steered) return;

    // The wish lasts for one frame, since CMatchTeam::LogicUpdate clears it afterwards. One that
    // falls into the cool time is not made up for later.
    if (team.needManualSwitch && now - team.switchCoolTimer >= CAIParamConfig::Singleton().manualSwitchCoolTime) {
        // First a search that leaves out men on pause, so that repeated switches move on to
        // others. The second search, without pauses, is needed because the steered man may have
        // changed and must not be the ready one as well.
        findReady(true);
        if (CPlayer* const ready = team.readyController)
            renewSwitchPause(now, ready->ManualSwitchReadyControllerTime,
                             ready->ManualSwitchReadyControllerActiveLevel);
        const bool hasSwitched = SwitchManualPlayer();
        findReady(false);
        if (hasSwitched) return;
    }
    // Outside running play, only a high ball is followed any further.
    if (!ball.IsHighBallNow && state != eRunning) return;

    const Next next = future(*steered);
    if (next == Next::waits) return;
    // Without a decision on a pass, running play with a low ball goes straight to the behaviour
    // tree. In the other cases the high ball switch is tried first, and the tree runs only if that
    // did not switch.
    if (next == Next::takesOver) team.SetControllPlayer(team.futureController);
    else if ((state == eRunning && !ball.IsHighBallNow) || !NeedHighBallSwitch())
        team.defenceCtlAiTree->OnUpdate(CoachView(*steered));
    // Somebody else may be steered by now, so the ready man is looked for again.
    findReady(false);
    if (next == Next::takesOver) team.futureController = nullptr;
}

void HighBallSwitch(CMatchTeam& team) {
    using enum CXGoalHeadTypeEnum;
    // Cleared first, so every early return below leaves nobody named.
    team.passHighFutureController = nullptr;
    const CFootball& ball = *team.match.ball;
    const CPlayer *const passer = team.oppTeam->GetControllPlayer(), *const steered = team.GetControllPlayer();
    // The same stamp that NeedHighBallSwitch sets: once it has switched for this kick, nobody is
    // named for it again.
    if (!passer || !steered || ball.kickedCount == team.passHighFutureControllerBallKickCount) return;
    const bool isPlayedHigh =
        passer->CurrentHeadGoalType == Top_PassHigh || passer->CurrentHeadGoalType == Top_PassThroughHigh;
    if (!ball.IsHighBallNow && !(isPlayedHigh && ball.lastKickParam.receiverID == steered->ID)) return;
    const XVector2 his = steered->PredictPoint(), way = steered->targetMovePoint - his;
    // Within 0.6 of his target his own direction says little, so the direction in which the
    // opponents attack is used.
    const XVector2 run = way.magnitude() > 0.6_x ? way.normalized() : team.oppTeam->GetAttackDir();
    team.passHighFutureController = Choice::highBallDefender(team, his, run);
}

void UpdateControllPlayer(CMatchTeam& team) {
    using enum MatchStateEnum;
    const MatchStateEnum state = team.match.GameStateType();
    // In these states nobody is chosen, and the fields of the last choice stay as they are.
    if (state == eEntry || state == Dead || state == eHalfTimeBreak || state == PenaltyKick || state == Cheers ||
        state == Leave)
        return;
    CoachSwitching choice{team};
    if (team.isAttacking) choice.inAttack();
    else choice.inDefence();
}
