// Who defends around the ball, anew in each frame.
#include <array>
#include <utility>

#include "config/settings/running.h"
#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/defenders.h"
#include "match/decisions/defending_places.h"
#include "match/decisions/supporters.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/ball_questions.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/rules/defence_areas.h"
#include "match/team/defence_choice.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/steering.h"

using enum XGoalHeadTypeEnum;

namespace {

XNumber apart(XNumber a, XNumber b) { return XIntMath::Abs(a - b); }
// The places without delay are compared between two updates. After a jump the choices below drop
// their preference for whoever was chosen before.
bool hasBallJumped(const Football& ball) {
    return XVector2::Distance(ball.GetLastBasePositionWithoutDelayTime(), ball.GetBasePositionWithoutDelayTime()) >= 6;
}
bool isBackFour(const Player& player) {
    const FormationPoint point = player.formationCurrent.formationPoint;
    // This relies on the four points following each other in the enumeration.
    return point >= FormationPoint::One && point <= FormationPoint::Four;
}

/// By his own place and by that in the formation, along the attack and across it. Near the own goal his own counts
/// more. `turn`: what is left of it for who stands behind the attacker; within a metre or two that does not matter.
XNumber scoreOf(const Player& defender, XVector2 ball, XNumber& turn) {
    if (defender.IsGk()) return 0;
    const DefenceControllerScore& c = AIParameterConfig::Singleton().defenceControllerScore;
    const MatchTeam& team = *defender.team;
    // The direction is that of the opponents' attack, so a positive distance along it means that
    // the defender is on the goal side of the ball.
    const XVector2 ahead = team.oppTeam->GetAttackDir(ball), way = defender.position2D() - ball;
    const XVector2 baseWay = GetBasePosition(defender) - ball;
    const XNumber along = XVector2::Dot(way, ahead), baseAlong = XVector2::Dot(baseWay, ahead);
    // The argument still holds the value of the last frame. Who had the full 1 keeps it within 2
    // metres of the ball, others get it within 1; farther away it falls with the angle, down to
    // 0.2.
    turn = way.magnitude() <= (turn == 1 ? 2 : 1)
               ? 1 : XIntMath::Clamp(c.defenceScoreY1pa * XVector2::Angle(ahead, way) + c.defenceScoreY1pb, 0.2_x, 1);
    const XNumber off = XVector2::Distance(defender.position2D(), team.GetDefencePosition(defender));
    // A man away from his defensive position gets less for his place in the formation. His own
    // position, in y1 and y3, is not reduced by this.
    const XNumber inPlace = XIntMath::Clamp(c.defenceScoreY2pa * off + c.defenceScoreY2pb, 0, 1);
    const auto percent = [](XNumber value) { return XIntMath::Clamp(value, 0, 100); };
    const XNumber y1 = percent((c.defenceScoreY1a * XIntMath::Abs(along) + c.defenceScoreY1b) * turn);
    const XNumber y2 = percent(c.defenceScoreY2a * XIntMath::Abs(baseAlong) + c.defenceScoreY2b) * inPlace * turn;
    // Taking away the part along the attack leaves the distance to the side.
    const XNumber y3 = percent((c.defenceScoreY3k * (way - ahead * along).magnitude() + c.defenceScoreY3b) * turn);
    const XNumber y4 =
        (c.DefenceScoreA * (baseWay - ahead * baseAlong).magnitude() + c.DefenceScoreB) * inPlace * turn;

    const XNumber toGoal = XVector2::Distance(team.OwnDoor->getCenter(), ball);
    // The four weights add up to 1 at any distance. With the ball 30 from the goal, formation is
    // 0.14 and own 0.65, so they are 0.26, 0.14, 0.39 and 0.21. At 20 or nearer own rises to 0.8,
    // and from 60 on it is 0.2.
    const XNumber formation = XIntMath::Clamp(0.006_x * toGoal - 0.04_x, 0.08_x, 0.32_x), own = 1 - 2.5_x * formation;
    return 0.4_x * own * y1 + formation * y2 + 0.6_x * own * y3 + 1.5_x * formation * y4;
}

}  // namespace

void RuntimeDefenceControllerScoreRank::LogicUpdate() {
    // The entry's b goes in as the last value and comes out as the new one, so it has to survive
    // between frames.
    for (PlayerScore& entry : rankList)
        entry.score = scoreOf(*entry.p, entry.p->ball->GetBasePositionWithoutDelayTime(), entry.b);
    // The best must be in front: GetRank, GetTopScore and selectBest read the order and do not
    // search for the highest score.
    sortInPlace(rankList, [](const PlayerScore& entry) { return -entry.score; });
}

// ---- the best men in front of the ball ----

/// He is at the ball's way before it, where the attack wants to take it.
static bool canCutBall(const Player& player) {
    const Football& ball = *player.ball;
    const XVector2 from = ball.position2D(), way = GetControllerFP(*player.match).controllerFPreferDir.normalized();
    const XNumber along = XVector2::Dot(player.position2D() - from, way);
    // Who is level with the ball or behind it cannot cut its way.
    if (along <= 0) return false;
    const XNumber speed = FreeMoveConfig::Singleton().FreeMoveNormalSpeed;
    // He runs to the nearest point of the ball's way, and 0.4 of it is spared him. Standing 3 to
    // the side he has 2.6 to run, which must take less time than the ball needs to get there.
    const XNumber run = XVector2::Distance(player.position2D(), from + way * along) - 0.4_x;
    return speed > 0 && ball.GetBallRunTimeByDistance(along) > run / speed;
}

static void selectBest(const MatchTeam& team, bool withBack, std::vector<Player*>& best) {
    const auto& ranks = team.defenceControllerScoreRank->rankList;
    const auto counts = [&](const Player* player) { return withBack || !isBackFour(*player); };
    Player* const before = best.empty() ? nullptr : best[0];
    best.clear();
    // After a jump all who count are listed by rank, without asking whether they can reach the
    // ball's way.
    if (hasBallJumped(*team.match->ball)) {
        for (const auto& entry : ranks) if (counts(entry.p)) best.push_back(entry.p);
        return;
    }
    const BestControllerDefencer& limits = AIParameterConfig::Singleton().bestControllerDefencer;
    const XNumber score = before ? team.defenceControllerScoreRank->GetScore(before) : 0;
    const XNumber ballToGoal =
        XVector2::Distance(team.match->ball->GetBasePositionWithoutDelayTime(), team.OwnDoor->getCenter());
    // The former first stays in front while nobody beats him by more than x1, and only with the
    // ball at least s1 from the own goal. Nearer to the goal he has to qualify in the loop like
    // the others.
    const bool keepsFirst = before && counts(before) && ranks[0].score - score <= limits.x1 && ballToGoal >= limits.s1;
    if (keepsFirst) best.push_back(before);
    for (const auto& entry : ranks) {
        const bool isBefore = entry.p == before && ranks[0].score - score <= limits.x1;
        // Others must beat the former first by more than x1; without one they are measured against
        // 0. Who was already put in front is left out here, so that he is not listed twice.
        if (counts(entry.p) && !(keepsFirst && entry.p == before) && (isBefore || entry.score - score > limits.x1) &&
            canCutBall(*entry.p))
            best.push_back(entry.p);
    }
    // There are always two.
    for (const auto& entry : ranks) {
        if (best.size() > 1) return;
        // The former first fills a gap before men of higher rank do, and the test for membership
        // prevents repeats.
        if (before && !contains(best, before)) best.push_back(before);
        else if (!contains(best, entry.p)) best.push_back(entry.p);
    }
}

void RuntimeSelectBestDefenceController::LogicUpdate(const MatchTeam& team) {
    // Each list remembers its own first man, so the two can keep different ones. Both read the
    // ranks, which must be up to date by now.
    selectBest(team, true, bestFrontDefencerWB);
    selectBest(team, false, bestFrontDefencer);
}

// ---- who stands in the way ----

namespace {

/// The way of a man who runs at the goal with the ball: where he is at the end of each of the next steps.
struct Run {
    static constexpr XNumber step = 0.25_x;            // seconds
    static constexpr size_t straight = 3;              // steps on as he runs now; then he turns to the goal
    // Twenty steps of a quarter of a second look five seconds ahead. The first place is where he
    // is after one step, not where he is now.
    std::array<XVector2, 20> places;

    explicit Run(const Player& runner) {
        const XVector2 velocity = runner.motionEntity.playerRealVelocity.xz();
        const XNumber stride = velocity.magnitude() * step;
        XVector2 place = runner.position2D();
        // The direction to the goal is taken anew from each place, so the way bends towards it.
        // The speed stays the same throughout.
        for (size_t i = 0; i < places.size(); ++i)
            places[i] = place += (i < straight ? velocity.normalized() : runner.team->GetAttackDir(place)) * stride;
    }
    /// The first place that a defender can reach a step before him; the number of places when he always comes too late.
    /// Who comes from behind is only beside him there: somebody ahead goes first.
    size_t metBy(const Player& defender) const {
        const XVector2 from = soon(defender);
        const XNumber stride = defender.property->manager_property.extension_Speed.sprintSpeed * step;
        // At index i the defender has had i steps and the runner needs i + 1. With a stride of 2
        // he covers 10 metres by index 5, in 1.25 seconds, and the runner arrives after 1.5. Who
        // is behind the first place starts at index 4, so he cannot be counted as meeting him
        // earlier.
        size_t i = XVector2::Dot(from - places[0], places[1] - places[0]) < 0 ? 4 : 0;
        while (i < places.size() && XVector2::Distance(from, places[i]) > stride * int(i)) ++i;
        return i;
    }
};

/// A user's man who runs at the goal with the ball. Computers pass before it comes to that.
const Player* runnerOf(const MatchTeam& attackers, bool wasRunning) {
    const Player* const man = attackers.GetControllPlayer();
    const Football& ball = *attackers.match->ball;
    // The ball must be at his feet and last kicked by him, in running play. A keeper does not
    // count.
    if (!man || !man->IsManualControll() || man->IsGk() || !isAtFeet(ball) || ball.pLastKickPlayer() != man ||
        attackers.match->GameStateType() != MatchStateEnum::eRunning)
        return nullptr;
    const XVector2 velocity = man->motionEntity.playerRealVelocity.xz();
    // A run begins at a speed of 4.5 with at least 3 of it towards the goal, and goes on down to 3
    // and 1. One short slowing therefore does not call the defenders off.
    const bool isRunning = velocity.magnitude() >= (wasRunning ? 3 : 4.5_x) &&
                           XVector2::Dot(velocity, GetAttackDir(*man)) >= (wasRunning ? 1 : 3);
    return isRunning ? man : nullptr;
}

}  // namespace

void RuntimeDefenderBlocker::cutOff(const MatchTeam& team) {
    // Both are cleared at once, so each early return leaves nobody assigned. The old ones are kept
    // here only for the preferences below.
    Player *const first = std::exchange(cutsOff, nullptr), *const second = std::exchange(covers, nullptr);
    if (team.isAttackOperateMode || team.controllerType != ControllerType::AI) return;
    // A man who cut off the way in the last frame also tells runnerOf that the run was already
    // going on.
    const Player* const runner = runnerOf(*team.oppTeam, first);
    if (!runner) return;
    const Run run(*runner);
    size_t soonest = run.places.size();
    for (Player* const player : team.playerList) {
        if (player->IsGk()) continue;
        // Last frame's man counts as one step earlier, so another must be clearly sooner to
        // replace him. Who always comes too late has 20 and is not chosen, but the former man
        // counts as 19 and may stay.
        const size_t met = run.metBy(*player), counted = player == first && met > 0 ? met - 1 : met;
        if (counted >= soonest) continue;
        soonest = counted;
        cutsOff = player;
    }
    if (!cutsOff) return;
    // He goes one step farther along the run than the count says, but not past the last place.
    cutOffPlace = run.places[std::min(soonest + 1, run.places.size() - 1)];
    const XVector2 home = team.OwnDoor->getCenter() - cutOffPlace;
    // The second man stands 6 metres behind, towards the goal, or halfway if the goal is nearer
    // than 12. With 8 metres left he stands at 4.
    coverPlace = cutOffPlace + home.normalized() * XIntMath::Min(6, home.magnitude() / 2);
    XNumber least = 20;                                // metres: nobody comes from farther away
    for (Player* const player : team.playerList) {
        // Who covered before gets 2 metres off, so he keeps the job against somebody only slightly
        // nearer and may come from just under 22.
        const XNumber way = XVector2::Distance(soon(*player), coverPlace) - (player == second ? 2 : 0);
        if (player->IsGk() || player == cutsOff || way >= least) continue;
        least = way;
        covers = player;
    }
}

void RuntimeDefenderBlocker::Update(MatchTeam& team) {
    // This comes before the return for attacking teams, because it must clear the two men when the
    // team wins the ball. The blocker below is left as he is.
    cutOff(team);
    if (team.isAttackOperateMode) return;
    const XVector2 fp = GetControllerFP(*team.match).controllerFP;
    const XNumber goal = team.OwnDoor->getCenter().x;
    const Player* const attacker = team.oppTeam->mainMarkedPlayer;
    LentList free(team.match->lists), marking(team.match->lists);
    for (Player* const player : team.playerList) {
        if (player == team.GetControllPlayer() || player->IsGk()) continue;
        const bool blocks = player->Goal() == Top_DefenderBlock;
        // Play must be farther from the goal than his base position, by up to 12. With his place
        // 20 away, play at 30 suits him and at 33 only if he blocks already, since he is allowed
        // 14.
        const XNumber ahead = apart(fp.x, goal) - apart(GetBasePosition(*player).x, goal), margin = blocks ? 3 : 2;
        const DefenceAreaResult area = GetDefenceActiveArea(*player);
        if (ahead < 0 || ahead > (blocks ? 14 : 12) || !area.HasValue() || area.getYmin() - margin > fp.y ||
            area.getYmax() + margin < fp.y)
            continue;
        // Outside his own area he is still considered if he can defend against the main attacker,
        // or if there is no such attacker.
        if (!area.CheckInExtend(soon(*player), blocks ? 2 : 0) && attacker &&
            !CanDefenceNoBallPlayer(*attacker, *player))
            continue;
        if (!IsExactAccess(*player)) free.push_back(player);
        else if (!IsEffectivelyDefended(*team.match, player, AreaEffectively::Has)) marking.push_back(player);
    }
    // Men who already mark somebody are used only if nobody is free. The present blocker is handed
    // over so that the choice can take him into account.
    defenderBlocker = DefenderBestDisPalyer(free.empty() ? marking : free, nullptr, defenderBlocker, fp, true);
}

// ---- who helps the steered one ----

void updateAuxiliaryDefender(MatchTeam& team) {
    const auto set = [&](Player* player) {
        team.bestAuxiliaryDefender = player;
        const int id = player ? player->ID : 0;
        // The property is written only when the man changes; 0 stands for nobody.
        if (team.bestAuxiliaryDefenderProperty.getProperty() != id) team.bestAuxiliaryDefenderProperty.setProperty(id);
    };
    if (team.isAttackOperateMode) return set(nullptr);
    GameMatch& match = *team.match;
    const auto mayLeave = [&](const Player& player) {  // the back line stays
        return !match.kind.backLineStays || player.formationCurrent.formationLine != FormationLine::BackLine;
    };
    Player* const old = team.bestAuxiliaryDefender;
    Player* best = team.readyController();
    // The next man to be steered is the natural helper. The search by distance runs only without
    // him, or when he has to stay in the back line.
    if (!best || !mayLeave(*best)) {
        const XVector2 fp = GetControllerFP(match).controllerFP;
        // Without a former helper the distance is 999, so that anybody found is far enough ahead
        // of it to be taken.
        const XNumber oldWay = old ? XVector2::Distance(soon(*old), fp) : 999;
        XNumber least = XNumber::MaxValue;
        best = nullptr;
        for (Player* const player : team.playerList) {
            const XNumber way = XVector2::Distance(soon(*player), fp);
            if (player->IsGk() || player == team.GetControllPlayer() || !mayLeave(*player) || way >= least) continue;
            least = way;
            best = player;
        }
        const bool isCarried = match.ball->CheckKickType(BallKickType::Dribble);
        // While the ball is dribbled, a new man must be nearer by half the old distance, but by at
        // least 2 and at most 6. With the old one at 8 he needs to be at 4 or less. In other play
        // the nearest is taken at once.
        if (isCarried && oldWay - least < XIntMath::Clamp(XNumber::half * oldWay, 2, 6)) best = old;
    }
    // When help is called for and the steered man has just changed, the former helper stays,
    // whatever was found above.
    const bool isCalled = IsOurTeamControllerDefendHelp(team) && old &&
                          team.pLastControllPlayerId != team.pControllPlayerId.getProperty();
    set(isCalled ? old : best);
}

// ---- opponents whom nobody else takes ----

/// The most dangerous first; somebody passes another one only by more than 5 points, unless the ball has jumped.
void RuntimeNoControllerMatch::Update(const MatchTeam& team) {
    if (team.isAttackOperateMode) return;
    // Attackers who are no longer in the other team go first, since the rating below uses each of
    // them.
    std::erase_if(pairs, [&](const Pair& pair) { return !contains(team.oppTeam->playerList, pair.attacker); });
    const XNumber margin = hasBallJumped(*team.match->ball) ? 0 : 5;
    rated.clear();                                     // once each, since everybody is compared with everybody
    // Rated after the removal and from the same pairs, so that the search in the comparison finds
    // an entry for each attacker.
    for (const Pair& pair : pairs) rated.push_back({pair.attacker, passScore(*pair.attacker, attackScore(*pair.attacker))});
    BattleForRank(
        pairs, [&](const Pair& pair) { return std::ranges::find(rated, pair.attacker, &Rated::attacker)->danger; }, margin);

    const XNumber goal = team.OwnDoor->getCenter().x;
    LentList free(team.match->lists);
    for (Pair& pair : pairs) {
        if (pair.attacker->IsGk() || pair.attacker == team.oppTeam->GetControllPlayer()) continue;
        const XVector2 his = soon(*pair.attacker);
        // The list starts empty for each attacker, and a chosen man is not struck off, so he may
        // be named for more than one.
        free.clear();
        for (Player* const player : team.playerList) {
            const bool blocks = player->Goal() == Top_DefenderBlock;
            // The same test of depth as for the blocker, with 10 instead of 12, and 12 instead of
            // 14 for who blocks now.
            const XNumber ahead = apart(his.x, goal) - apart(GetBasePosition(*player).x, goal), margin = blocks ? 3 : 2;
            if (ahead < 0 || ahead > (blocks ? 12 : 10) || player == team.GetControllPlayer() || player->IsGk() ||
                IsMiddleBacker(*player) || IsExactAccess(*player))
                continue;
            const DefenceAreaResult area = GetDefenceActiveArea(*player);
            // Across the pitch the attacker must be within the man's area, widened by 2, or by 3
            // for a blocker.
            if (area.HasValue() && area.getYmin() - margin <= his.y && his.y <= area.getYmax() + margin)
                free.push_back(player);
        }
        // If nobody is suitable the attacker is left without a defender. Otherwise the former one
        // is handed over with the candidates.
        pair.defencer = free.empty() ? nullptr : OldBestPlayer2(free, pair.defencer);
    }
}
