// Questions about the script's entry that is being played: whose it is, and who of it stands where it wants him.
#include "coach/ai/view.h"
#include "coach/match/game_match.h"
#include "coach/team/match_team.h"

namespace {

// Nobody or a zone number without an area gives false, so callers pass both unchecked. The number
// is looked up in the map of `side`, so the choice of side decides which part of the pitch is
// meant.
bool isInZone(const CPlayer* player, const CMatchTeam& side, int zone) {
    const auto* const area = side.GetZone(zone);
    return player && area && area->CheckIn(player->position2D());
}

using Of = int CoachScriptData::*;
// Null when nothing is being played, and also when the entry holds 0 for this role, which means
// that it names nobody. A caller for whom these two differ has to test `plan()` as well.
CPlayer* scripted(const CoachMatchView& now, Of player) {
    return now.plan() && now.plan()->*player ? now.match.GetPlayer(now.plan()->*player) : nullptr;
}
/// He is the one, or anybody may be.
bool isScripted(const CoachView& now, Of player) {
    // With 0 in the entry `wanted` is null and everybody passes; with a man in it only he does.
    // Without a plan nobody passes, which is why `plan()` is tested apart from `wanted`.
    const CPlayer* const wanted = scripted(now, player);
    return now.plan() && (!wanted || wanted == &now.host);
}
bool isWhereWanted(const CoachMatchView& now, Of player, Of zone) {
    const CPlayer* const wanted = scripted(now, player);
    // The zone is one of the wanted man's own team, whichever side he plays for. A `wanted` that
    // is not null proves that there is a plan, so it can be read here without another test.
    return wanted && isInZone(wanted, *wanted->team, now.plan()->*zone);
}

/// A penalty or a free kick comes of it: then its place is that of the second event.
bool endsInSetPiece(const CoachScriptData& plan) {
    return plan.event2 == int(CoachPlanEvent::PenaltyShoot) || plan.event2 == int(CoachPlanEvent::FreeKick);
}

// Asks about the host himself, whoever the entry names. The flag changes only whose zone map the
// number is looked up in.
struct CCondiitonIsInEvent1Zone {
    bool useOppTeamRegion = false;
    FIELDS(CCondiitonIsInEvent1Zone, useOppTeamRegion)
    bool holds(const CoachView& now) const {
        return now.plan() &&
               isInZone(&now.host, useOppTeamRegion ? *now.host.oppTeam : *now.host.team, now.plan()->event1_zone);
    }
};

// Compares numbers only: it tells which zone the entry asks for, not whether anybody stands there.
struct CConditionCheckEvent1Zone {
    CoachAreaType zone{};
    FIELDS(CConditionCheckEvent1Zone, zone)
    bool holds(const CoachMatchView& now) const { return now.plan() && now.plan()->event1_zone == int(zone); }
};

/// The other side's steered man is where the entry wants him to lose the ball.
bool isDefenderWhereWanted(const CoachView& now) {
    if (!now.plan()) return false;
    const CPlayer* const steered = now.host.oppTeam->GetControllPlayer();
    // The two branches read different maps: the second zone is one of the steered man's own side,
    // the first one of the host's side.
    if (endsInSetPiece(*now.plan())) return isInZone(steered, *now.host.oppTeam, now.plan()->event2_zone);
    // A first zone of 0 asks for no place, so it holds even if nobody is steered. The set piece
    // above has no such way out.
    return now.plan()->event1_zone == 0 || isInZone(steered, *now.host.team, now.plan()->event1_zone);
}

/// So is he himself, as the other side sees the pitch.
bool isDuelWhereWanted(const CoachView& now) {
    if (!now.plan()) return false;
    const bool isSetPiece = endsInSetPiece(*now.plan());
    const CMatchTeam& side = *now.host.oppTeam;
    const int zone = isSetPiece ? now.plan()->event2_zone : now.plan()->event1_zone;
    // Both men have to be in the same zone of the same map. With a first zone of 7 host and
    // steered opponent must both be in the opponents' zone 7; with 0, and no set piece, it holds
    // at once.
    return (!isSetPiece && zone == 0) ||
           (isInZone(&now.host, side, zone) && isInZone(side.GetControllPlayer(), side, zone));
}

struct CConditionScriptExpectPlayerIsReadyController {
    coach::AimPlayer aimPlayer = coach::AimPlayer::DefenceReadyController;
    FIELDS(CConditionScriptExpectPlayerIsReadyController, aimPlayer)
    bool holds(const CoachView& now) const {
        const CPlayer* const wanted = scripted(now, &CoachScriptData::event1_player);
        // The test for null matters: without it an entry that names nobody would match a side that
        // has no such man either.
        return wanted && wanted == now.GetAimPlayer(aimPlayer);
    }
};

bool isScriptedPlayerOurs(const CoachView& now) {
    if (!now.plan()) return false;
    // For a set piece the man of the second event decides, just as its zone does in
    // `endsInSetPiece`'s other callers.
    const Of which = endsInSetPiece(*now.plan()) ? &CoachScriptData::event2_player : &CoachScriptData::event1_player;
    const CPlayer* const wanted = scripted(now, which);
    return wanted && wanted->team == now.host.team;
}

// ---- time ----

struct CConditionCheckScriptIsOverTime {
    CompareType compare = CompareType::Greater;
    XNumber costTime = 10;
    FIELDS(CConditionCheckScriptIsOverTime, compare, costTime)
    bool holds(const CoachMatchView& now) const {
        // Without a plan the answer is false whatever `compare` asks for.
        return now.plan() && CompareNumber(now.match.planExecuteTime(), costTime, compare);
    }
};

/// How far the clock and the script have come, as shares of 1.
struct CConditionScriptTimeJudge {
    ENUM_INSIDE(ValueType, GameTime, EventTime, FirstHalfTime, SecondHalfTime)
    ValueType A = ValueType::EventTime, B = ValueType::GameTime;
    CompareType compare = CompareType::Greater;
    FIELDS(CConditionScriptTimeJudge, A, B, compare)
    bool holds(const CoachMatchView& now) const {
        // Puts both operands on one scale, so that any two can be compared. With a whole time of
        // 90 and 45 of it passed, `GameTime` is 0.5, the same as `FirstHalfTime`. `SecondHalfTime`
        // leaves the switch and gets the full 1.
        const auto value = [&](ValueType type) -> XNumber {
            switch (type) {
                case ValueType::GameTime: return now.match.matchTimePassed / CGameMatch::standerWholeTime;
                case ValueType::EventTime: return now.match.planProgress();
                case ValueType::FirstHalfTime: return XNumber::half;
                case ValueType::SecondHalfTime: break;
            }
            return 1;
        };
        return CompareNumber(value(A), value(B), compare);
    }
};

// Needs no plan: the number is kept by the match, and only an equal one passes.
struct CConditionJudgeScriptPreconditionsLog {
    int StateValue = 0;
    FIELDS(CConditionJudgeScriptPreconditionsLog, StateValue)
    bool holds(const CoachMatchView& now) const { return now.match.aiPlanParam == StateValue; }
};

/// In a passing game of the script: he has just passed the ball, and gets it back.
struct CConditionTwoTeaseOne {
    XNumber twoTeaseOneTimeLimit = 1;
    FIELDS(CConditionTwoTeaseOne, twoTeaseOneTimeLimit)
    bool holds(const CoachView& now) const {
        // The time stamp belongs to the whole team, so the first test is what singles out one man.
        // The limit itself still counts: with a stamp of 30 and a limit of 1 it holds up to and
        // including 31.
        return now.host.team->GetPlanPassMatchPlayer() == &now.host &&
               now.match.realTimePassed - now.host.team->twoTeaseOneTime <= twoTeaseOneTimeLimit;
    }
};

}  // namespace

// A lambda's parameter tells what its question needs: `CoachMatchView` where the match is enough,
// `CoachView` where there has to be a host.
static constexpr Leaf leaves[] = {
    leaf<CCondiitonIsInEvent1Zone>,
    leaf<CConditionCheckEvent1Zone>,
    leaf<CConditionScriptExpectPlayerIsReadyController>,
    leaf<CConditionCheckScriptIsOverTime>,
    leaf<CConditionScriptTimeJudge>,
    leaf<CConditionJudgeScriptPreconditionsLog>,
    leaf<CConditionTwoTeaseOne>,

    {"CConditionIsInEvent2Zone",
     [](const CoachView& now) { return now.plan() && isInZone(&now.host, *now.host.team, now.plan()->event2_zone); }},
    {"CConditionEvent1PlayerInEvent1Zone",
     [](const CoachMatchView& now) {
         return isWhereWanted(now, &CoachScriptData::event1_player, &CoachScriptData::event1_zone);
     }},
    {"CConditionEvent2PlayerInEvent2Zone",
     [](const CoachMatchView& now) {
         return isWhereWanted(now, &CoachScriptData::event2_player, &CoachScriptData::event2_zone);
     }},
    {"CConditionEvent1PlayerIsBallController",
     [](const CoachMatchView& now) {
         // Unlike `isScripted`, an entry that names nobody fails here, also while nobody controls
         // the ball and both pointers would be null.
         const CPlayer* const wanted = scripted(now, &CoachScriptData::event1_player);
         return wanted && wanted == now.match.authorityController;
     }},
    {"CConditionIsEvent1Player", [](const CoachView& now) { return isScripted(now, &CoachScriptData::event1_player); }},
    {"CConditionIsEvent2Player", [](const CoachView& now) { return isScripted(now, &CoachScriptData::event2_player); }},
    {"CConditionDefenderInEvent1Zone", [](const CoachView& now) { return isDefenderWhereWanted(now); }},
    {"CConditionOppControllerIsInEvent1Zone", [](const CoachView& now) { return isDuelWhereWanted(now); }},
    {"CConditionScriptPlayerIsTheSameTeamToMe", [](const CoachView& now) { return isScriptedPlayerOurs(now); }},
    {"CConditionScriptsTeamIsMyTeam",
     [](const CoachView& now) { return now.plan() && now.plan()->teamCamp() == now.host.team->camp; }},
    {"CConditionHasPlayedHighLight",
     [](const CoachMatchView& now) { return now.plan() && now.plan()->highlightPlayed; }},
};
// A const at namespace scope is private to its file unless it is declared `extern`; without the
// word `registerCoachLeaves` could not link to it.
extern const std::span<const Leaf> coachScriptLeaves = leaves;
