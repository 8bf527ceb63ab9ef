// What footballers do: they ask for a head goal, and say what it needs. Their goals carry it out in the same frame.
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "core/log.h"
#include "match/rules/way_out.h"
#include "match/team/statistics.h"

using enum CXGoalHeadTypeEnum;

namespace {

// ---- goals and marking ----

struct CActionSetGoal {
    // An unset goal hands Top_None to the host: the field is written on each run, so a wish set
    // earlier in the frame is replaced and not kept.
    CXGoalHeadTypeEnum goalType = Top_None;
    bool isSucceed = false;                            ///< how it shall end
    FIELDS(CActionSetGoal, goalType, isSucceed)
    void run(const CoachView& now) const {
        now.host.ExpectHeadGoalType = goalType;
        // The pass, shot and dribble leaves below ask for a head goal but leave this flag as it
        // was, so a tree that cares how the kick ends has to set it here.
        now.host.IsKickBallSuccessfully = isSucceed;
    }
};

// Chooses the man for later leaves: CActionPassBall passes to AITarget, and CActionSetMoveSpeed
// can copy his speed. Both read whatever was written last.
struct CActionSetAiTarget {
    bool isDefenseDeployByOffsideData = false;
    FIELDS(CActionSetAiTarget, isDefenseDeployByOffsideData)
    void run(const CoachView& now) const {
        const CMatchTeam& team = *now.host.team;
        // The choice may be null, and then it wipes an earlier target. Leaves that read AITarget
        // have to cope with nobody.
        now.host.AITarget = isDefenseDeployByOffsideData
                                ? team.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&now.host)
                                : team.defenseMatrixData->GetPlayerNeedDefenseTarget(&now.host);
    }
};

// ---- speed ----

struct CActionSetMoveSpeed {
    coach::MoveSpeedType speedType = coach::MoveSpeedType::Normal;
    XNumber freeValue;                                 ///< metres per second, for `Free`
    FIELDS(CActionSetMoveSpeed, speedType, freeValue)
    void run(const CoachView& now) const {
        using enum coach::MoveSpeedType;
        // For the two copying types this is the man to copy, or null if there is none just now.
        // For the others it is null by design, and the chain below sorts them out.
        const CPlayer* const copied = speedType == CopyAttacker   ? now.match.GetAttackTeam().GetControllPlayer()
                                      : speedType == CopyAITarget ? now.host.AITarget
                                                                  : nullptr;
        // What is copied is the speed he has at this moment, so the leaf must run again to follow
        // his changes. With nobody to copy, the last branch keeps the copying types away from
        // SetTargetMoveSpeed, and the host's target speed stays as it was.
        if (copied) now.host.SetTargetMoveSpeed(copied->moveSpeed);
        else if (speedType == Free) now.host.SetTargetMoveSpeed(freeValue);
        else if (speedType != CopyAttacker && speedType != CopyAITarget) now.host.SetTargetMoveSpeed(speedType);
    }
};

// Sets the pace and nothing more: neither a head goal nor a place is asked for, so other leaves
// have to give them.
struct CActionGoToFoul {
    coach::MoveSpeedType speedType = coach::MoveSpeedType::Normal;
    XNumber freeValue;
    FIELDS(CActionGoToFoul, speedType, freeValue)
    void run(const CoachView& now) const {
        if (speedType == coach::MoveSpeedType::Free) now.host.SetTargetMoveSpeed(freeValue);
        else now.host.SetTargetMoveSpeed(speedType);
    }
};

// ---- with the ball ----

/// To the man whom an earlier leaf has chosen.
struct CActionPassBall {
    coach::PassType type{};
    FIELDS(CActionPassBall, type)
    void run(const CoachView& now) const {
        CPlayer& host = now.host;
        // passTarget is written before the test, so without a chosen man an old passTarget is
        // cleared too. The head goal and passPosition then stay as earlier leaves left them.
        const CPlayer* const target = host.passTarget = host.AITarget;
        if (!target) return;
        const XVector2 place = target->position2D();
        // Writes goal and place together, so that no case can ask for a pass and leave the place
        // of an earlier one.
        const auto play = [&](CXGoalHeadTypeEnum goal, XVector2 to) {
            host.ExpectHeadGoalType = goal;
            host.passPosition = to;
        };
        switch (type) {
            using enum coach::PassType;
            case Pass:
            // Asks for just what Pass does. How the kick ends is a matter of
            // IsKickBallSuccessfully, which is not touched here.
            case PassFailed: return play(Top_Pass, place);
            case PassHigh: return play(Top_PassHigh, place);
            // Played 3 ahead of him the way he attacks: with an attack direction of (1, 0), a man
            // at (10, 5) gets the ball at (13, 5). The direction is normalized first, so its
            // length does not change the lead. The high one below has no such lead.
            case PassThrough: return play(Top_PassThrough, place + target->GetAttackDir().normalized() * 3);
            case PassThroughHigh: return play(Top_PassThroughHigh, place);
            case BigFoot: return play(Top_GK_KeeperControll, place);
            case PassToEvent1Player:
                // Low up to and including 20, high beyond it: 20 gives Top_Pass, 21 gives
                // Top_PassHigh.
                return play(XVector2::Distance(host.position2D(), place) > 20 ? Top_PassHigh : Top_Pass, place);
            // The one case that does not aim at where the man stands: the point is worked out from
            // both players.
            case PassSideOut: return play(Top_PassSideOut, getCrossPoint(host, *target));
            default: return;
        }
    }
};

struct CActionShootBall {
    coach::ShootType shootType{};
    coach::PositionType shootPointType = coach::PositionType::OppTeamGoalDoorCenter;
    XNumber shootForce = 100;
    FIELDS(CActionShootBall, shootType, shootPointType, shootForce)
    void run(const CoachView& now) const {
        // A point type that yields no place falls back to XVector2(), so the shot is still asked
        // for.
        const XVector2 aim = now.GetPositionFromType(shootPointType).value_or(XVector2());
        // Measured from the ball and not from the host, since it is the ball that has to travel
        // along this line.
        now.host.shootDirection = (aim - now.ball.position2D()).normalized();
        // Settings outside the range are cut and not refused: 130 becomes 100, -5 becomes 0.
        now.host.shootForce = XIntMath::Clamp(shootForce, 0, 100);
        // Types other than the flip and the push end as a plain Top_Shoot.
        now.host.ExpectHeadGoalType = shootType == coach::ShootType::ShootFlip   ? Top_ShootFlip
                                      : shootType == coach::ShootType::ShootPush ? Top_ShootPush
                                                                                 : Top_Shoot;
    }
};

struct CActionDribble {
    coach::DribbleType dribbleType = coach::DribbleType::Normal;
    bool uesDribbleSymmetry = true;                    ///< the point is given for a side that attacks to the right
    XVector2 dribblepoint{46.1_x, 0};
    bool couldSpeedUp = true, couldAvoid = true;
    bool usePlanArea = false, useButtomLine = false, usePlanArea2 = false, useOppPlanArea = false;
    FIELDS(CActionDribble, dribbleType, uesDribbleSymmetry, dribblepoint, couldSpeedUp, couldAvoid, usePlanArea,
           useButtomLine, usePlanArea2, useOppPlanArea)
    void run(const CoachView& now) const {
        // choose() gives direction and sprint together. Some of its ways are not of length one, or
        // are zero when there is nobody to run to, so the direction is normalized here once for
        // all of them.
        const WayOut way = choose(now);
        now.host.dribbleDirection = way.direction.normalized();
        now.host.dribbleSpeedUp = way.speedUp;
        now.host.ExpectHeadGoalType = Top_Dribble;
    }

  private:
    // Only Normal looks at the point, the zones and couldAvoid. The other types run straight at a
    // man or at a side line.
    WayOut choose(const CoachView& now) const {
        const XVector2 place = now.host.position2D();
        const auto towards = [&](const CPlayer* player) {
            return WayOut{player ? (player->position2D() - place).normalized() : XVector2(), couldSpeedUp};
        };
        switch (dribbleType) {
            using enum coach::DribbleType;
            case Normal: return towardsTarget(now);
            // Straight across the pitch to the side line on his half of it: at y = -12 the way is
            // (0, -1). Exactly in the middle, y = 0, it is (0, 1).
            case OutSidePoint: return {{0, place.y >= 0 ? 1 : -1}, couldSpeedUp};
            case OppTeamController: return towards(now.host.oppTeam->GetControllPlayer());
            case Event1Player:
                // The player is looked up in the whole match, so he may belong to either side. If
                // he is not found, towards() gives a zero direction.
                if (now.plan()) return towards(now.match.GetPlayer(now.plan()->event1_player));
                XLogger::LogError("不存在当前剧本");
                // Without a script there is no direction, and the sprint is on whatever
                // couldSpeedUp says.
                return {{}, true};
            // Leaves the switch for the line below it: he runs straight at the nearest opponent,
            // which is how the ball is to be lost.
            case Failed: break;
        }
        return towards(now.host.oppTeam->GetNearest(place));
    }

    /// What the script wants comes before the point.
    XVector2 target(const CoachView& now) const {
        const CMatchTeam &ours = *now.host.team, &theirs = *now.host.oppTeam;
        // Both coordinates change sign, which is a half turn of the pitch and not a mirror: for a
        // side that attacks to the left, (46.1, 5) becomes (-46.1, -5).
        XVector2 chosen = uesDribbleSymmetry && !ours.isLeft() ? -dribblepoint : dribblepoint;
        const auto centreOf = [&](const CMatchTeam& side, int zone) {
            const auto* const area = side.GetZone(zone);
            // `chosen` is captured by reference, so a zone that does not exist leaves the choice
            // made so far, not the point from the settings.
            return area ? area->Center() : chosen;
        };
        if (useButtomLine) {
            const XVector2 corner = centreOf(ours, 3), other = centreOf(ours, 11), place = now.host.position2D();
            // The nearer one to the host wins: 12 from zone 3 and 30 from zone 11 gives zone 3. On
            // a tie it is zone 11.
            chosen = XVector2::Distance(corner, place) < XVector2::Distance(other, place) ? corner : other;
        }
        const CoachScriptData* const plan = now.plan();
        // The order of these three lines is their rank, as a later flag overrides an earlier one.
        // With usePlanArea and usePlanArea2 both set, the second event's zone is taken, and the
        // first one's only if the second does not exist.
        if (plan && usePlanArea) chosen = centreOf(ours, plan->event1_zone);
        if (plan && usePlanArea2) chosen = centreOf(ours, plan->event2_zone);
        // The same zone number as for usePlanArea, but looked up as the other side counts its
        // zones.
        if (plan && useOppPlanArea) chosen = centreOf(theirs, plan->event1_zone);
        return chosen;
    }

    WayOut towardsTarget(const CoachView& now) const {
        // The line starts at the ball, not at the man, because it is the ball that has to reach
        // the target.
        const XVector2 ball = now.ball.GetBasePosition(), direct = (target(now) - ball).normalized();
        if (!couldAvoid) return {direct, couldSpeedUp};
        const CAIParamConfig::GetBallProperty& skill = CAIParamConfig::Singleton().getBallProperty;
        // The search gets the straight line as its wish and may bend it around opponents. isFast
        // needs more than 8.2, so a speed of exactly 8.2 is not fast yet.
        const WayOutSearch<CoachMode, CAIParamConfig::GetBallProperty> search{
            .host = now.host, .ball = ball, .skill = skill, .maySprint = couldSpeedUp,
            .isFast = now.host.moveSpeed > 8.2_x, .normalSpeed = skill.v_me_normal, .sprintSpeed = skill.v_me_speedup,
            .readiness = readinessFor(direct, ball - now.host.position2D())};
        const WayOut way = search.find(direct, -1, 180);
        // A zero direction means that the search found no way. He then takes the straight line
        // after all, at a sprint, even if couldSpeedUp is off.
        return way.direction == XVector2() ? WayOut{direct, true} : way;
    }
};

/// A high ball flies to somebody of his side, whom the other one did not mean.
bool isHighBallForUs(const CoachView& now) {
    const CPlayer* const kicker = now.ball.pLastKickPlayer();
    // Looked up in the host's own side, so a receiver of the other side is not found and the
    // answer is no. The camps are compared afterwards to rule out a pass from a teammate.
    const CPlayer* const receiver = now.host.team->GetPlayer(now.ball.lastKickParam.receiverID);
    return now.ball.IsHighBallNow && kicker && receiver && receiver->camp != kicker->camp;
}

// ---- the match ----

/// Wishes hold for this frame.
void foul(const CoachMatchView& now, bool card) {
    now.match.triggerFoul = true;
    // Written in both cases: a foul without a card takes back a card asked for earlier in the
    // frame, so the last wish counts.
    now.match.foulCard = card;
}

struct CActionPlaySound2D {
    int id = 0;                                        ///< of a song; 0: silence
    FIELDS(CActionPlaySound2D, id)
    void run(const CoachMatchView& now) const { now.match.audience.playCrowd(id); }
};

struct CActionSetPreconditionsLog {
    int StateValue = 0;
    // Logs nothing, in spite of its name: the value goes into aiPlanParam of the match.
    FIELDS(CActionSetPreconditionsLog, StateValue)
    void run(const CoachMatchView& now) const { now.match.aiPlanParam = StateValue; }
};

/// What a clip has shown counts.
struct CActionSetMainDataFromHighLight {
    coach::TeamSide teamSide{};
    int addShootCount = 0, addShootHitCount = 0, addGoalCount = 0, addFoulCount = 0, addYellowCount = 0,
        addFreekickCount = 0;
    FIELDS(CActionSetMainDataFromHighLight, teamSide, addShootCount, addShootHitCount, addGoalCount, addFoulCount,
           addYellowCount, addFreekickCount)
    void run(const CoachMatchView& now) const {
        // Counts only after the clip has been shown. Nothing here remembers that it has run, and a
        // second run adds everything again, so the tree must reach it once per clip.
        if (!now.plan() || !now.plan()->highlightPlayed) return;
        CMatchTeam& scripted = now.match.GetTeam(now.plan()->teamCamp());
        // OurTeam is the side that the script is written for, not the host's or the home side.
        // Other values mean its opponent.
        CMatchTeam& team = teamSide == coach::TeamSide::OurTeam ? scripted : *scripted.oppTeam;
        MatchStatiticsData& data = *team.statiticsData;
        // The score and goalCount below get the same number, so that the result and the statistics
        // stay in step.
        team.score += addGoalCount;
        data.shootKickCount += addShootCount;
        data.shootHitCount += addShootHitCount;
        data.goalCount += addGoalCount;
        data.foulCount += addFoulCount;
        data.freeKickCount += addFreekickCount;
        // The card goes to the man who controls for that side now. The number is only tested for
        // being above zero: 1 and 3 both book him once.
        if (CPlayer* const fouler = team.GetControllPlayer(); fouler && addYellowCount > 0) {
            ++fouler->yellowCard;
            data.RecordYellowCard(fouler->ID);
        }
        if (addGoalCount > 0) now.match.PlayHDCelebrate();
    }
};

}  // namespace

// A tree finds its leaves through this table. A new struct above does nothing until it is listed
// here; short ones without settings are written as a name and a lambda.
static constexpr Leaf leaves[] = {
    leaf<CActionSetGoal>, leaf<CActionSetAiTarget>, leaf<CActionSetMoveSpeed>, leaf<CActionGoToFoul>,
    leaf<CActionPassBall>, leaf<CActionShootBall>, leaf<CActionDribble>, leaf<CActionPlaySound2D>,
    leaf<CActionSetPreconditionsLog>, leaf<CActionSetMainDataFromHighLight>,

    {"CActionCoachPassHighKeepMove", [](const CoachView& now) { return isHighBallForUs(now); }},
    {"CActionChangeController",
     [](const CoachView& now) { now.host.team->SetControllPlayer(now.host.team->defenderHelper); }},
    {"CActionChangeControllEvent1Player",
     [](const CoachMatchView& now) {
         // Null without a script or if the player is not found, and then the control stays where
         // it is. He is handed to his own team, so it works for both sides.
         const CPlayer* const wanted = now.plan() ? now.match.GetPlayer(now.plan()->event1_player) : nullptr;
         if (wanted) wanted->team->SetControllPlayer(wanted);
     }},
    {"CActionManualSwitch", [](const CoachView& now) { now.host.team->RequestManualSwitch(true); }},
    {"CActionCollisionSuccess", [](const CoachView& now) { now.match.actionCollisionSuccessPlayerId = now.host.ID; }},
    {"CActionFoul", [](const CoachMatchView& now) { foul(now, false); }},
    {"CActionFoulCard", [](const CoachMatchView& now) { foul(now, true); }},
};
// `extern` is needed because a const at namespace scope is otherwise visible in its own source
// alone. The span owns nothing, but the array behind it lives as long as the program.
extern const std::span<const Leaf> coachActionLeaves = leaves;
