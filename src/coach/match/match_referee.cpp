// What the referee decides: goals, balls that go out, offsides and fouls. And how footballers keep apart.
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/player/player.h"
#include "coach/team/match_team.h"
#include "core/lists.h"
#include "football/commands.h"
#include "football/sync_setting.h"
#include "match/pitch/ground_data.h"
#include "match/rules/offside.h"
#include "match/team/statistics.h"

using RegionData = GroundDataConfig::RegionData;

namespace {

/// While play rests, a ball that rolls on counts for nothing.
bool isResting(MatchStateEnum state) {
    using enum MatchStateEnum;
    constexpr MatchStateEnum resting[] = {Dead, eThrowIning, FreeKick_InDirect, FreeKick_Direct, FreeKick_Quick, OffSide};
    return contains(resting, state);
}

bool isIn(const CMatchTeam& team, int region, XVector2 place) {
    const RegionData* const data = team.GetRegion(region);
    return data && data->CheckIn(place);
}

}  // namespace

// ---- goals and outs ----

/// Over a goal line: who defends there has played it last, or the others.
void CGameMatch::restartFromGoalLine(CPlayer& kicker, bool isLeftLine) {
    kickCamp = kicker.oppositeCamp;
    if (isLeftLine != kicker.team->isLeft()) return changeState({MatchStateEnum::eGoalKick, kickCamp});
    changeState({MatchStateEnum::eCornerKick, kickCamp, {.RealTime = realTimePassed}});
    TriggerPlanEvent(CoachActionEventType::CornerKick, &kicker);
}

void CGameMatch::onGoal(TeamCamp camp) {
    if (isResting(GameStateType())) return;
    CMatchTeam& scorers = GetTeam(camp);
    CPlayer* const kicker = ball->pLastKickPlayer();
    if (kicker && ball->CheckKickType(BallKickType::ThrowIn)) {        // straight from a throw-in it does not count
        ball->LastOutPosition = ball->position;
        return restartFromGoalLine(*kicker, ball->position.x < 0);
    }
    kickCamp = scorers.oppositeCamp;
    if (ball->CheckKickType(BallKickType::FreeKick_InDirect)) return changeState({MatchStateEnum::eGoalKick, kickCamp});
    CPlayer* const scorer = scorers.prepareGoalMan ? scorers.prepareGoalMan : kicker;
    scorers.Goal(halfState, 1);
    TriggerPlanEvent(CoachActionEventType::Goal, scorer);
    changeState({MatchStateEnum::eMidfielderKickoff, kickCamp}, XNumber::half);
}

void CGameMatch::onKickOut(XVector2 place) {
    const MatchStateEnum state = GameStateType();
    CPlayer* const kicker = ball->pLastKickPlayer();
    if (isResting(state) || !kicker) return;
    using enum MatchGroundPositionEnum;
    const MatchGroundPositionEnum side = comGround->getMatchGroundPosition(place.x0z());
    if (side == OutOfBottom || side == OutOfTop) {
        const bool isThrownIn = ball->CheckKickType(BallKickType::ThrowIn);
        if (isThrownIn && groundData->IsOut(ball->lastKickData.lastKickPos.xz(), ball->radius)) return;
        ball->LastOutPosition = place.x0z();
        kickCamp = kicker->oppositeCamp;
        changeState({MatchStateEnum::eThrowIning, kickCamp});
        TriggerPlanEvent(CoachActionEventType::ThrowIning, kicker);
    } else if (state == MatchStateEnum::eRunning || state == MatchStateEnum::PenaltyKick) {
        ball->LastOutPosition = place.x0z();
        restartFromGoalLine(*kicker, side == OutOfLeft);
    }
}

void CGameMatch::onCatchingBall(TeamCamp camp) {
    const MatchStateEnum state = GameStateType();
    if (state == MatchStateEnum::eRunning || state == MatchStateEnum::PenaltyKick)
        changeStateNow({MatchStateEnum::eCatchingBall, camp});
}

bool CGameMatch::amIAssignedWallPlayer(const CPlayer& player) const { return mStateMachine->amIWallPlayer(player); }

// ---- offside ----

void CGameMatch::forgetOffside() {
    mOffsideKicker = nullptr;
    mOffsideDatas.clear();
}

/// True: play rests.
bool CGameMatch::updateOffSide() {
    if (GameStateType() != MatchStateEnum::eRunning) forgetOffside();
    if (GameStateType() != MatchStateEnum::eRunning || !ball->isKickedThisTime()) return false;
    CPlayer* const kicker = ball->pLastKickPlayer();
    const auto offside = std::ranges::find(mOffsideDatas, kicker, &OffsideData::player);
    if (mOffsideKicker && ball->kickedCount - mOffsideKickCount <= 2 && offside != mOffsideDatas.end()) {
        const CMatchTeam& defenders = *kicker->oppTeam;
        kickCamp = defenders.camp;
        const XVector3 place = offside->OffsidePos;
        if (isIn(defenders, RegionData::GoalArea, place.xz())) changeState({MatchStateEnum::eGoalKick, kickCamp});
        else changeState({MatchStateEnum::FreeKick_InDirect, kickCamp, {.place = place}});
        TriggerPlanEvent(CoachActionEventType::Offside, kicker);
        forgetOffside();
        return true;
    }
    const BallKickType kick = ball->LastKickType();
    using enum BallKickType;
    constexpr BallKickType free[] = {GoalKick, CornerKick, ThrowIn};
    if (contains(free, kick) || (authorityController && authorityController != lastAuthorty)) {
        forgetOffside();
        return false;
    }
    // A ball that only comes off somebody changes nothing for his own side.
    const bool isOwnTouch = kick == Capsule && mOffsideKicker && kicker && mOffsideKicker->camp == kicker->camp;
    if (!kicker || kick == CatchingBallKeepOff || isOwnTouch) return false;
    mOffsideKicker = kicker;
    mOffsideKickCount = ball->kickedCount;
    mOffsideDatas.clear();
    eachOffside(*kicker, ball->position, groundData->width, [&](CPlayer& mate) {
        mOffsideDatas.push_back({&mate, realTimePassed, mate.position});
    });
    return false;
}

// ---- fouls come when the script wants one ----

/// True: play rests. The steered defender has fouled the steered attacker.
bool CGameMatch::updateFoulSliding() {
    const bool isWanted = std::exchange(triggerFoul, false), isCard = std::exchange(foulCard, false);
    if (!isWanted || (curPlan && curPlan->highlightPlayed)) return false;
    CMatchTeam &defenders = GetDefenceTeam(), &attackers = *defenders.oppTeam;
    CPlayer *const fouler = defenders.GetControllPlayer(), *const struck = attackers.GetControllPlayer();
    if (!fouler || !struck) return false;
    if (isCard) {
        ++fouler->yellowCard;
        defenders.statiticsData->RecordYellowCard(fouler->ID);
    }
    ++defenders.statiticsData->foulCount;
    kickCamp = attackers.camp;
    TriggerPlanEvent(CoachActionEventType::Foul, fouler);
    const XVector2 place = struck->position2D();
    if (isIn(attackers, RegionData::GoalArea, place)) changeState({MatchStateEnum::eGoalKick, kickCamp});
    else if (isIn(defenders, RegionData::PenaltyArea, place)) changeState({MatchStateEnum::PenaltyKick, kickCamp});
    else changeState({MatchStateEnum::FreeKick_Direct, kickCamp, {.place = struck->position}});
    audience.playSound2D(16);
    return true;
}

// ---- bodies ----

/// Who runs straight at somebody would be pushed back for ever: he is pushed past him.
static void push(CPlayer& man, XVector2 way) {
    const bool isHeadOn = XVector2::Angle(man.targetMovePoint - man.position2D(), way) > 165;
    man.MoveTo(man.position2D() + (isHeadOn ? way.Rotate(60) : way));
}

/// Who stands too close to another gives way: the weaker one. Nobody moves the steered attacker or who has just won a duel,
/// and a goalkeeper's own side does not move him, but for who has the ball.
void CGameMatch::updatePhysicShove() {
    constexpr XNumber room = 1.68_x;
    const CPlayer* kept = actionCollisionSuccessPlayerId == 0 ? nullptr : GetPlayer(actionCollisionSuccessPlayerId);
    if (!kept) kept = GetAttackTeam().GetControllPlayer();
    for (size_t i = 0; i < playerList.size(); ++i) {
        CPlayer& first = *playerList[i];
        if (amIAssignedWallPlayer(first)) continue;
        for (size_t j = i + 1; j < playerList.size(); ++j) {
            CPlayer& second = *playerList[j];
            const XNumber distance = XVector3::Distance(first.position, second.position);
            if (distance >= room || amIAssignedWallPlayer(second)) continue;
            const XVector2 way = (second.position2D() - first.position2D()).normalized() *
                                 ((room - distance) * (7 * SyncSetting::interval));
            const bool isStronger = first.propertyA().strong > second.propertyA().strong;
            const bool isOwn = first.team == second.team;
            const auto firmness = [&](const CPlayer& man) { return &man == kept ? 2 : isOwn && man.IsGk() ? 1 : 0; };
            const int more = firmness(first) - firmness(second);
            if (more > 0 || (more == 0 && isStronger)) push(second, way);
            else push(first, -way);
        }
    }
}

// ---- trying set pieces ----

void CGameMatch::execute(const ICommand& command) {
    const auto* const test = dynamic_cast<const CCmdFreeKickTest*>(&command);
    if (!test) return;
    CPlayer* const kicker = GetPlayer(test->id_kicker);
    const TeamCamp camp = test->kickCamp, other = camp == TeamCamp::A ? TeamCamp::B : TeamCamp::A;
    switch (test->freeKickType) {
        using enum CCmdFreeKickTest::FreeKickType;
        case InDirect: return changeState({MatchStateEnum::FreeKick_InDirect, camp, {.place = test->point}});
        case Direct: return changeState({MatchStateEnum::FreeKick_Direct, camp, {.place = test->point}});
        case CornerKick: return changeState({MatchStateEnum::eCornerKick, camp});
        case GoalKick: return changeState({MatchStateEnum::eGoalKick, camp});
        case PenaltyKick: return changeState({MatchStateEnum::PenaltyKick, camp});
        case FoulSliding:
            if (kicker) changeState({MatchStateEnum::FreeKick_InDirect, other, {.place = kicker->position}});
            return;
        case Offside:
            if (!kicker) return;
            mOffsideKicker = kicker;
            mOffsideKickCount = ball->kickedCount;
            mOffsideDatas = {{kicker, realTimePassed, kicker->position}};
    }
}
