// What the practices measure while a footballer runs and dribbles.
#include "match/player/practice.h"

#include "football/commands.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/pass_choice.h"
#include "match/game_match.h"
#include "match/input/manual_control.h"
#include "match/running/running.h"
#include "math/geometry2d.h"

/// The end of the first strides is stamped when a run follows the start; until then the others wait.
static void measureRun(const Player& man, PracticeData_RunSpeed& r) {
    // The marks x2, x3 and x4 are stamped in turn, each guarded by its own enable flag, which is
    // cleared once the mark is final.
    const XNumber now = man.match->realTimePassed, speed = man.SpeedValue;
    const XVector2 place = man.position2D();
    if (r.enable_x2) {
        // Leaving here keeps x3 and x4 untouched, since both build on x2.
        if (r.enable_x1 || !IsFreeMoveLoopAction(man.animation.hash)) return;
        r.enable_x2 = false;
        r.v1 = speed;
        r.angle = Math2D::Angle_Dir2Dir(r.forward.xz(), man.motionEntity.playerRealVelocity.xz());
        r.x2 = now;
        r.pos_x2 = place;
    }
    // Once raised, the target stays at sprint speed even if he slows down again, and the sprint
    // mark below depends on it.
    if (speed >= r.speedUpStart) r.targetSpeed = r.sprintSpeed;
    if (r.enable_x3) {
        // The strict comparison with x2 puts the sprint at least one update after the first
        // strides, even if he is already fast enough.
        const bool sprints = now > r.x2 && r.targetSpeed >= r.sprintSpeed && speed >= r.sprintSpeed;
        // Until he sprints, x3 repeats x2, so the stretch between them reads as zero time and zero
        // distance.
        r.x3 = sprints ? now : r.x2;
        r.pos_x3 = sprints ? place : r.pos_x2;
        r.enable_x3 = !sprints;
    }
    if (r.enable_x4) {
        // A sprint is not required for arriving. If x2 is 1.0 and he comes within 0.4 of the
        // target at 3.0 without sprinting, x3 stays 1.0 and x4 becomes 3.0.
        const bool arrives = now > r.x3 && XVector2::Distance(r.targetPos, place) <= 0.4_x;
        r.x4 = arrives ? now : r.x3;
        r.pos_x4 = arrives ? place : r.pos_x3;
        r.enable_x4 = !arrives;
        // Called last, so that the receiver finds x4 and its place already filled in; the cleared
        // flag keeps it from being called again on the next update.
        if (arrives && r.callback) r.callback(r);
    }
}

/// The defender goes on until he has won the ball.
static void defendOnBench(Player& defender) {
    // Renewed on each call, before it is known whether the duel has been decided.
    SetDefenceGoal(defender);
    GameMatch& match = *defender.match;
    PracticeData_ShoveEvent& duel = *defender.practice_shoveEvent;
    // Winning the ball means that he was the last to kick it.
    if (!duel.enable_log3 || match.ball->pLastKickPlayer() != &defender) return;
    match.audience->showTip("拉扯结束！");
    duel.enable_log3 = false;
    // The opponent is looked up by his id and may be missing, hence the null check.
    for (Player* const man : {&defender, match.GetPlayer(duel.oppId)})
        if (man) man->executionCom.inputGoalType = XGoalHeadTypeEnum::Top_None;
}

// Null both without practice data and while the state is None, so callers need one check. The
// pointer leads into the player's own practice data and must not outlive it.
StealTraining* stealTraining(const Player& player) {
    PracticeData_Dribble* const trained = player.practice_dribble.get();
    return trained && trained->steal.state != StealTraining::State::None ? &trained->steal : nullptr;
}

DribbleTraining* dribbleTraining(const Player& player) {
    PracticeData_Dribble* const trained = player.practice_dribble.get();
    return trained && trained->touch.state != DribbleTraining::State::None ? &trained->touch : nullptr;
}

StopTraining* stopTraining(const Player& player) {
    PracticeData_Dribble* const trained = player.practice_dribble.get();
    return trained && trained->stop.state != StopTraining::State::None ? &trained->stop : nullptr;
}

void goOnAfterStop(Player& player, StopTraining::InputType moment) {
    StopTraining* const training = stopTraining(player);
    if (!training || training->inputType != moment) return;
    // Set before the pass is considered, so the stick is held even when no pass is to follow.
    training->holdsStick = true;
    if (moment != StopTraining::InputType::KickTime || training->passType == StopTraining::PassType::None) return;
    // The force is given in percent: 60 becomes 0.6.
    const XNumber force = XNumber(training->passForce) / 100;
    const Thumbs thumbs{player, player.match->comManual->poolOf(player.camp), {}, SyncSetting::interval};
    if (training->passType == StopTraining::PassType::PassHigh) {
        constexpr XNumber farthest = 40;
        // The target is chosen before the goal is requested, as AutoPass precedes its request in
        // the other branch.
        SelectPassHighTarget(player, force, true, true, farthest);
        thumbs.request(XGoalHeadTypeEnum::Top_PassHigh);
    } else {
        thumbs.AutoPass(force, false);
        thumbs.request(XGoalHeadTypeEnum::Top_Pass);
    }
}

void noteStealChance(Player& stealer, bool wins) {
    if (stealer.practice_dribble) stealer.practice_dribble->steal.narrowly = wins;
}

void noteShot(Player& shooter, XNumber speed) {
    // The input goal is cleared for whoever shoots, even if he has no shooting practice to record.
    shooter.executionCom.inputGoalType = XGoalHeadTypeEnum::Top_None;
    if (!shooter.practice_shoot) return;
    shooter.practice_shoot->results.kickSpeed = speed;
    shooter.practice_shoot->results.timeKick = shooter.match->realTimePassed;
}

PracticeData_RunSpeed* Player::measuredRun() const {
    // Data alone is not enough: it counts only while the match is practising this very thing.
    const bool isRunning = practice__runSpeed && match->GetPracticeType() == PracticePropertyType::RunSpeed;
    return isRunning ? practice__runSpeed.get() : nullptr;
}

void Player::measurePractice() {
    if (PracticeData_RunSpeed* const run = measuredRun()) measureRun(*this, *run);
    const bool isShoved = match->GetPracticeType() == PracticePropertyType::ShoveEvent;
    if (isShoved && ID == testedPlayer && practice_shoveEvent) defendOnBench(*this);
    if (match->GetPracticeType() != PracticePropertyType::Dribble || !practice_dribble || !practice_dribble->enable_end)
        return;
    // Only x is compared, so he may cross the end line anywhere along it: with an end at 20,
    // reaching 19.2 is enough.
    if (XIntMath::Abs(Position3D.x - practice_dribble->endPos.x) > 1) return;
    // Cleared before the callback, so if that sets the flag for another run, it stays set.
    practice_dribble->enable_end = false;
    executionCom.inputGoalType = XGoalHeadTypeEnum::Top_None;
    if (practice_dribble->arriveEndPos) practice_dribble->arriveEndPos();
}
