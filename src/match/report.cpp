/*
 * Collects the details of a match, per half and per team, for its report. Play calls the Save
 * methods as things happen; they look up the side through half() or GetTeamDetail and drop the
 * record when there is none. Shots and passes are begun elsewhere in tmpBRShootData and
 * tmpBRPassBallData, and completed and filed here once their result is known. The shoot plan
 * counts build on each other: the A and B count must run at the shot, because C, D and E rely on
 * the state it leaves behind.
 */
#include "match/report.h"

#include "config/settings/goalkeeping.h"
#include "core/keep_room.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/defenders.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "modules/goal_tables.h"

static int cardOf(const Player& player) { return player.info->config.ID; }
// The fraction of the property is cut off.
static int skill(const Player& player, PropertyType type) { return int(player.property->GetPropertyValue(type)); }

/// Its lists have room from the start, since no frame of play may ask for memory.
void MatchReport::initShootDetails() {
    const auto begin = [&](MatchDetailsTeamData& side, const MatchTeam& team) {
        side.team_role_id = team.info->accountIDStr;
        // This appends, so it must run once, and after the teams have their players. Whoever is
        // not in the list by then gets no row here, and GetPlayerDetails finds nothing for him.
        for (const Player* player : team.playerList) {
            side.players.push_back({.player_id = cardOf(*player), .score = player->info->config.score});
            side.players.back().position.reserve(128);
        }
        keepRoom(64, side.goalkeeper, side.shoot, side.foul, side.spmoves, side.dribble_mistake, side.stopping_mistake);
        keepRoom(512, side.dribble, side.dribbleCommon, side.stopping, side.pass, side.passFaultRelative);
        side.action_id.reserve(2048);
    };
    for (MatchDetailsData* half : {&details.first_half, &details.second_half}) {
        begin(half->team_a, *match.TeamA);
        begin(half->team_b, *match.TeamB);
        keepRoom(64, half->flagrantFoul);
    }
    details.tag = nameOf(match.matchInfo->pSyncType);
    details.accountId = match.GetPlayTeam()->info->accountID;
}

// ---- who and where ----

MatchDetailsData* MatchReport::half() {
    if (match.halfState == HalfType::FirstHalf) return &details.first_half;
    // Any other state of the match, such as the penalty battle, has no record. Callers must expect
    // null.
    return match.halfState == HalfType::SecondHalf ? &details.second_half : nullptr;
}

MatchDetailsTeamData* MatchReport::GetTeamDetail(const Player& player) {
    MatchDetailsData* const now = half();
    // The null covers both a time outside the two halves and a player without a team, so callers
    // need only one check.
    if (!now || !player.team) return nullptr;
    return player.camp == TeamCamp::A ? &now->team_a : &now->team_b;
}

MatchDetailsPlayerData* MatchReport::GetPlayerDetails(const Player& player) {
    MatchDetailsTeamData* const side = GetTeamDetail(player);
    if (!side || side->players.empty()) return nullptr;
    const auto his = std::ranges::find(side->players, cardOf(player), &MatchDetailsPlayerData::player_id);
    // The pointer leads into the list of players and holds only as long as that list does not
    // grow.
    return his == side->players.end() ? nullptr : &*his;
}

BattleRecord::LocationData MatchReport::locate(const Player& player) const {
    return {cardOf(player), match.groundData->Position2GroundLocation(player.position2D())};
}

int MatchReport::Position2ShootDetailDoorLocation(XVector3 place) const {
    // Only the height and half width are used, so the door of team A serves both ends as long as
    // they are equally large.
    const GoalDoor& door = *match.TeamA->OwnDoor;
    const XNumber high = door.Height(), wide = door.HalfWidth(), corner = wide / 5;
    // 0 stands for a place beside, above or below the goal. The posts and the bar themselves count
    // as outside.
    if (XIntMath::Abs(place.z) >= wide || place.y < 0 || place.y >= high) return 0;
    // The two goals face each other, so z is turned round for one of them. The same side of the
    // goal as seen by the shooter then gives the same number at both ends.
    const XVector2 seen{place.x > 0 ? place.z : -place.z, place.y};        // from the pitch
    const XVector2 corners[] = {{wide, high}, {-wide, high}, {wide, 0}, {-wide, 0}};
    // Corners come first and give 1 to 4 in the order of the list above, within a fifth of the
    // half width.
    for (int i = 0; i < 4; ++i) if (XVector2::Distance(seen, corners[i]) <= corner) return i + 1;
    // The rest is split into quarters: 10 and 20 in the upper half, 30 and 40 in the lower. With a
    // half width of 5 and a height of 2, a ball at height 1.5 and z 2 gives 10 where x is above 0,
    // and 20 at the other end.
    return (place.y >= high / 2 ? 10 : 30) + (seen.x > 0 ? 0 : 10);
}

std::array<bool, 2> MatchReport::closeDefenders() {
    // The answer is worked out once a frame and then repeated. The exchange notes the current
    // frame and compares the one noted before, so a change of controller later in the same frame
    // is not seen.
    if (std::exchange(closeFrame, match.FrameIndex) == match.FrameIndex) return close;
    const MatchTeam& defenders = *match.GetDefenceTeam();
    const auto isClose = [](Player* man) { return man && IsEffectiveDefender(*man, AreaEffectively::Has); };
    return close = {isClose(defenders.GetControllPlayer()), isClose(defenders.readyController())};
}

// ---- the ball ----

void MatchReport::SaveBRShootDetail(bool isGoal, bool isKept) {
    MatchDetailsData* const now = half();
    // A player_id of 0 means that no shot is pending. Outside the two halves the pending one stays
    // as it is.
    if (!now || !tmpBRShootData.shoot_footballer.player_id) return;
    const bool isA = tmpBRShootData.shoot_team == TeamCamp::A;
    tmpBRShootData.result = isGoal;
    tmpBRShootData.keep_ball_result = isKept;
    (isA ? now->team_a : now->team_b).shoot.push_back(std::exchange(tmpBRShootData, {}));
}

void MatchReport::SaveBRPassBallDetail(const Player& passer, int result, int result2, XVector3 arriveSpeed,
                                       bool isOut) {
    MatchDetailsTeamData* const side = GetTeamDetail(passer);
    // A uid of 0 means that no pass is pending. The exchange below empties it, so a second call
    // for the same pass files nothing.
    if (!side || !tmpBRPassBallData.uid) return;
    const Football& ball = *match.ball;
    auto& pass = side->pass.emplace_back(std::exchange(tmpBRPassBallData, {}));
    pass.result = result;
    pass.result2 = result2;
    pass.arrive_velocity = arriveSpeed;
    pass.isOut = isOut;
    pass.property_pass = skill(passer, PropertyType::passshort);
    // These come from the last kick, so the pass must be filed before another kick replaces that
    // data.
    pass.isFastPass = ball.lastKickData.isPassFast;
    pass.expectSuccess = ball.lastKickData.safeResult == PassSafeJudgeResult::AllSafe;
}

// Tells how a pass ended from whoever touches the ball next, and files it. Result 1 is the
// intended receiver, 2 someone else of the passer's camp, and 3 to 5 an opponent.
void MatchReport::notePassEnd(const Player& toucher) {
    using enum BallKickType;
    constexpr BallKickType passes[] = {Pass, PassHigh, PassThrough, PassThroughHigh};
    constexpr XGoalTypeEnum stops[] = {XGoalTypeEnum::StopBall, XGoalTypeEnum::StopBallHighSpeed,
                                       XGoalTypeEnum::ProtectedStopBall};
    const Football& ball = *match.ball;
    const Player* const passer = ball.pLastKickPlayer();
    if (!passer || !contains(passes, ball.LastKickType())) return;
    const XGoalTypeEnum goal = toucher.executionCom.mCurrentActionGoalType;
    const auto end = [&](int result, int result2) {
        SaveBRPassBallDetail(*passer, result, result2, ball.curVelocity, false);
    };
    // The second number is 0 if the receiver merely has a touch action as his goal, else 1.
    if (toucher.ID == ball.lastKickParam.receiverID) return end(1, !InCollection(goal, ChildGoalType::IsTouchBall));
    // The passer himself also lands here if he reaches his own ball again.
    if (toucher.camp == passer->camp) return end(2, 1);
    if (contains(stops, goal)) SaveBRStopBallMistakeDetail(toucher, 2);
    const bool intercepts = goal == XGoalTypeEnum::InterceptBall_Normal || goal == XGoalTypeEnum::InterceptBall_Urgency;
    // An interception counts before the capsule: an opponent who has both gives 4, one with the
    // capsule alone 3, and one with neither 5.
    end(intercepts ? 4 : toucher.motionEntity.pUseCapsule ? 3 : 5, 0);
}

void MatchReport::SaveBRPassFaultRelative(const Player& passer,
                                          const BattleRecord::MatchDetailsPassFaultRelative& pose) {
    if (MatchDetailsTeamData* const side = GetTeamDetail(passer)) side->passFaultRelative.push_back(pose);
}

void MatchReport::SaveBRGoalKeeperDetail(int keepBallResult, int keepBallArea3dId, const Player& keeper) {
    if (MatchDetailsTeamData* const side = GetTeamDetail(keeper))
        side->goalkeeper.push_back({match.groundData->Position2GroundLocation(match.ball->position2D()), locate(keeper),
                                    keepBallResult, keepBallArea3dId});
}

void MatchReport::SaveBRStopBallDetail(const Player& player, int stopType, int area3dId, XVector3 before,
                                       XVector3 after) {
    MatchDetailsTeamData* const side = GetTeamDetail(player);
    if (!side) return;
    if (stopType != 1) before = after = {};            // only a normal one is fitted
    side->stopping.push_back({cardOf(player), area3dId, match.FrameIndex, before, after,
                              skill(player, PropertyType::controlball), stopType});
}

void MatchReport::SaveBRStopBallMistakeDetail(const Player& player, int mistakeType) {
    MatchDetailsTeamData* const side = GetTeamDetail(player);
    int pass = 0;
    switch (match.ball->LastKickType()) {
        case BallKickType::Pass: case BallKickType::PassThroughHigh: pass = 1; break;
        case BallKickType::PassHigh: pass = 2; break;
        case BallKickType::PassThrough: pass = 3; break;
        // A ball that did not come from a pass leaves no stopping mistake.
        default: return;
    }
    if (side) side->stopping_mistake.push_back({cardOf(player), mistakeType, match.FrameIndex, pass,
                                                skill(player, PropertyType::controlball)});
}

void MatchReport::SaveBRDribbleDetail(const Player& player, XNumber distance, int frameCount) {
    // The raw value inside the XNumber is stored, so a reader has to convert it back.
    if (MatchDetailsTeamData* const side = GetTeamDetail(player))
        side->dribble.push_back({cardOf(player), distance.raw, frameCount});
}

void MatchReport::SaveBRDribbleMistakeDetail(const Player& player, XNumber speed, XVector3 kickForward) {
    const XNumber chance = player.property->manager_property.extension_Dribble.DribbleMistakeRatio;
    if (MatchDetailsTeamData* const side = GetTeamDetail(player))
        side->dribble_mistake.push_back({cardOf(player), speed.raw, chance.raw, kickForward,
                                         skill(player, PropertyType::dribble)});
}

void MatchReport::SaveBRDribbleKickDetail(const Player& player) {
    if (MatchDetailsTeamData* const side = GetTeamDetail(player))
        side->dribbleCommon.push_back(skill(player, PropertyType::dribble));
}

// ---- good shots ----

bool MatchReport::countsPlans() const {
    // In other kinds of match the plan counts stay as they are.
    return match.IsMatch(MatchTypeEnum::Local_11v11) || match.IsMatch(MatchTypeEnum::AI_11v11);
}

int MatchReport::hardShots() {
    const MatchDetailsData* const now = half();
    if (!now) return 0;
    // Counts the C shots of both teams since the latest shot began. With counts of 2 and 1 and a
    // noted sum of 3 this gives 0; the next C makes it 1.
    return now->team_a.shoot_plan_c_count + now->team_b.shoot_plan_c_count - last_shoot_plan_c_count_sum;
}

void MatchReport::SaveBRTeamShootPlanABCount(const Player& shooter) {
    MatchDetailsTeamData* const side = GetTeamDetail(shooter);
    if (!side || !countsPlans()) return;
    const GoalDoor& door = *shooter.oppTeam->OwnDoor;
    XNumber time;
    // Where the ball will cross the goal line; time is filled in by the call.
    const XVector3 crossing = match.ball->GetBallPredictPosByBottomLine(door.getCenter().x, time);
    const Player* const keeper = shooter.oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero);
    // A shot that was meant to go wide still counts as on target if the keeper carries
    // roll_shoot_success.
    const bool isMeantToMiss =
        shooter.executionCom.shoot_isOutDoor && !(keeper && keeper->executionCom.roll_shoot_success);
    const bool isBelowBar = time > 0 && crossing.y < door.Height();
    // Kept beyond this call: C and E count nothing for a shot that fails here.
    shootHitTheory = isBelowBar && !isMeantToMiss;
    side->shoot_plan_a_count += shootHitTheory;
    // A goes by what the shot was meant to do, B by where the ball is heading. A shot not meant to
    // miss that crosses below the bar but wide of the post adds to A and not to B.
    side->shoot_plan_b_count += isBelowBar && XIntMath::Abs(crossing.z) < door.HalfWidth();
    // Adding the difference makes the noted sum equal to the present one, so hardShots() starts at
    // 0 for this shot. It also holds in a new half, where the counts begin again: with 3 noted and
    // 0 now, 3 plus -3 gives 0.
    last_shoot_plan_c_count_sum += hardShots();
}

void MatchReport::SaveBRTeamShootPlanCCount(const Player& keeper, XNumber ballSpeedHor) {
    MatchDetailsTeamData* const side = GetTeamDetail(keeper);
    // Once hardShots() is no longer 0 this shot has its C, so a later call does not count it
    // twice.
    if (!side || !countsPlans() || !shootHitTheory || hardShots()) return;
    if (!match.ball->CheckKickType(BallKickType::Shoot)) return;
    const GoalKeeperConfig& limits = GoalKeeperConfig::Singleton();
    const bool isHeader = match.ball->lastKickData.lastKickTypeIsHeadKick;
    // The lower of the two limits decides: with 20 and 25 a ball at 22 counts. The count goes to
    // the keeper's side, not the shooter's.
    side->shoot_plan_c_count += ballSpeedHor >= std::min(limits.GetGKCatchSuccessBallSpeed(isHeader),
                                                         limits.GetGKCatchOffBallSpeed(isHeader));
}

/// It has ended with him, or in his goal without him.
void MatchReport::SaveBRTeamShootPlanDCount(const Player& keeper, bool isGoal) {
    MatchDetailsTeamData* const side = GetTeamDetail(keeper);
    const bool hasSaved = keeper.catchsuccessValue || keeper.catchoffValue;
    // Needs a shot already counted as C. A save without a goal counts, and so does a goal without
    // a save; a ball that ends with neither, or with both, does not.
    if (side && countsPlans() && hasSaved != isGoal && hardShots() == 1) ++side->shoot_plan_d_count;
}

void MatchReport::SaveBRTeamShootPlanECount(const Player* toucher) {
    const Player* const shooter = match.ball->pLastKickPlayer();
    if (!toucher || toucher->IsGk() || !countsPlans() || !shootHitTheory) return;
    // Only a touch by the other camp counts, and the keeper was ruled out above.
    if (!shooter || shooter->camp == toucher->camp) return;
    MatchDetailsData* const now = half();
    if (!now || !match.ball->CheckKickType(BallKickType::Shoot) || hardShots()) return;
    // Unlike C and D this goes to the side of the shooter. It is for shots on target that have not
    // become a C.
    ++(shooter->camp == TeamCamp::A ? now->team_a : now->team_b).shoot_plan_e_count;
}

// ---- the rest ----

void MatchReport::SaveBRFoulDetail(const Player& fouler, bool defend) {
    if (MatchDetailsTeamData* const side = GetTeamDetail(fouler)) side->foul.push_back(defend);
}

void MatchReport::SaveBRFlagrantFoul(const Player& fouler) {
    // The team statistics count every such foul, even outside the two halves, while the frame is
    // noted only for the play team.
    ++fouler.team->statiticsData->flagrantFoulTime;
    MatchDetailsData* const now = half();
    if (now && fouler.team == match.GetPlayTeam()) now->flagrantFoul.push_back(match.FrameIndex);
}

void MatchReport::SaveBRTransFakeDetail(const Player& player, int actionId) {
    if (MatchDetailsTeamData* const side = GetTeamDetail(player))
        side->action_id.push_back({actionId, player.ID, match.FrameIndex});
}

void MatchReport::SaveBRTransAddBlendActionIDDetail(const Player& player, int actionId, int frames) {
    MatchDetailsTeamData* const side = GetTeamDetail(player);
    if (!side) return;
    side->addBlend_action_id.push_back(actionId);
    // The ids are listed one by one, but their frames are added up into a single sum.
    side->addBlendFrame += frames;
}

void MatchReport::SaveBRSubsInfo(const MatchTeam& team, int type) {
    MatchDetailsData* const now = half();
    if (!now || &team != match.GetPlayTeam()) return;
    auto& subs = (team.camp == TeamCamp::A ? now->team_a : now->team_b).subs.emplace_back();
    // Both times are cut to whole units. The empty braces at the end are the list of players,
    // filled below.
    subs = {int(match.realTimePassed), int(match.matchTimePassed), type, team.subsRestCount,
            int(team.restSubstitutionTime.getProperty()), int(team.subsAutoMode.getProperty()), {}};
    // Places without a footballer are passed over, so the list can be shorter than mainPlayers.
    for (const SubstitutionPlayerInfo& man : team.mainPlayers)
        if (man.info) subs.players.push_back({man.info->config.ID, int(man.power), man.yellowCard, !man.couldFight});
}

void MatchReport::RecordBRSpmoveId(const Player& player, int spmoveId) {
    MatchDetailsTeamData* const side = GetTeamDetail(player);
    if (!side || spmoveId < 1) return;
    const auto move = std::ranges::find(side->spmoves, spmoveId, &MatchSPMoveData::spmoveId);
    // One entry per move: the same id three times gives a single entry with a count of 3.
    if (move == side->spmoves.end()) side->spmoves.push_back({spmoveId, 1});
    else ++move->count;
}
