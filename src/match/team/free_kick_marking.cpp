// Who marks whom when a free kick is taken against a team.
#include "core/lists.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/ball_questions.h"
#include "match/player/questions.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

namespace {

/// Where he stands for free kicks.
XVector2 setPlace(const Player& player, const std::vector<XVector2>& places) {
    // A negative point becomes a huge number in the cast and fails the comparison, so such a
    // player counts as standing in his place already.
    const size_t point = size_t(player.formationCurrent.formationPoint);
    return point < places.size() ? places[point] : player.position2D();
}

/// From the attacker, and from his way to the goal.
struct Closeness {
    // `toWay` is how far he stands to the side of the attacker's way, which needs `ahead` to have
    // length 1. For an offset of (3, 4) and a way along x, the distance is 5 and `toWay` 4, which
    // is good and has the value 0.4 * 5 + 0.6 * 4 = 4.4.
    XNumber distance, toWay;
    explicit Closeness(const Player& attacker, const Player& defender) {
        const XVector2 off = defender.position2D() - attacker.position2D(), ahead = GetAttackDir(attacker);
        distance = off.magnitude();
        toWay = (off - ahead * XVector2::Dot(off, ahead)).magnitude();
    }
    bool isGood() const { return distance < 10 && toWay < 5; }
    XNumber value() const { return 0.4_x * distance + 0.6_x * toWay; }
};

/// The nearest of some men who count; the last one stays until another is better by far.
template <class Counts, class Measure>
Player* nearest(const std::vector<Player*>& men, Player* last, Counts counts, Measure measure) {
    Player* best = nullptr;
    XNumber least = XNumber::MaxValue;
    for (Player* const player : men) {
        // Who does not count gets the greatest value, which is never less than `least`, so he
        // cannot become the best. If nobody counts, `best` stays null.
        const XNumber value = counts(*player) ? measure(*player) : XNumber::MaxValue;
        if (value < least) least = value, best = player;
    }
    if (!last || last == best || !contains(men, last)) return best;
    // If the last one measures 10, another needs 3 or less to replace him. He also stays when
    // nobody counts, even if he no longer counts himself, provided that he is still among `men`.
    return best && measure(*last) - least >= 0.7_x * measure(*last) ? best : last;
}

}  // namespace

void RuntimeDefenceFreeKickData::LogicUpdate(MatchTeam& team) {
    const GameMatch& match = *team.match;
    const MatchStateEnum state = match.GameStateType();
    if (state != MatchStateEnum::FreeKick_InDirect && state != MatchStateEnum::FreeKick_Direct &&
        state != MatchStateEnum::FreeKick_Quick)
        return Reset();
    if (team.isAttacking) return;
    // The pairs of the last frame move to `before`, where the wider limits for those already
    // marked look them up. The swap has to come ahead of the clearing, or they would be lost.
    std::swap(pairs, before.pairs);
    pairs.clear();
    lineDefencers.clear();
    specialPlayer = nullptr;

    MatchTeam& kicking = *team.oppTeam;
    const Player* const kicker = match.getAssignedKickPlayer();
    const XVector2 goal = team.OwnDoor->getCenter();
    const XNumber line = kicking.GetOffsideCursor();
    const auto toGoal = [&](const Player& player) { return XVector2::Distance(player.position2D(), goal); };
    const auto toLine = [&](const Player* player) { return XIntMath::Abs(soon(*player).x - line); };
    // Without a kicker everybody counts as behind the ball.
    const auto isBehindBall = [&](const Player& player) { return !kicker || toGoal(player) < toGoal(*kicker); };
    const auto off = [&](const Player* player) {
        return XVector2::Distance(setPlace(*player, kicking.runtimeFreeKickAttackPosition), soon(*player));
    };

    // Attackers at the line, the nearest first, then those who have left their places, the farthest first.
    for (Player* const player : kicking.playerList) {
        const bool had = before.defencerOf(player);
        // An attacker who was marked is kept up to 20 from the line, a new one is taken up to 15.
        // At 18 he thus stays listed but is not added, which stops him from flickering in and out.
        if (player != kicker && !player->IsGk() && isBehindBall(*player) && toLine(player) <= (had ? 20 : 15))
            pairs.push_back({player});
    }
    // Parts the list into its two kinds. The first is sorted before the second is added, so the
    // order of one does not disturb the other.
    const size_t atLine = pairs.size();
    sortInPlace(pairs, [&](const Pair& pair) {
        return std::pair(toLine(pair.attacker), XVector2::Distance(soon(*pair.attacker), {line, 0}));
    });
    for (Player* const player : kicking.playerList) {
        const bool had = before.defencerOf(player), isListed = std::ranges::count(pairs, player, &Pair::attacker) > 0;
        if (player != kicker && !player->IsGk() && isBehindBall(*player) && !isListed && off(player) >= (had ? 6 : 10))
            pairs.push_back({player});
    }
    sortInPlace(pairs, atLine, [&](const Pair& pair) { return -off(pair.attacker); });

    // Without a wall, who stands at the line holds it.
    const bool hasWall = match.hadWallPlayer();
    LentList free(team.match->lists);
    for (Player* const player : team.playerList) {
        // The man whom the user steers is left out, so he is never told to mark anybody.
        if (player == team.GetControllPlayer() || player->IsGk() || !isBehindBall(*player)) continue;
        if (hasWall && match.amIAssignedWallPlayer(*player)) continue;
        // Who marked somebody in the last frame must be much closer to the line to be made a
        // holder, so that he does not drop his man for passing near it.
        const bool holds = !hasWall && toLine(player) < (before.attackerOf(player) ? XNumber::half : 2);
        (holds ? lineDefencers : free).push_back(player);
    }

    // The order of the pairs is their priority: a defender who is given away leaves `free`, and
    // later pairs choose among the rest. A pair may end without a defender.
    for (Pair& pair : pairs) {
        const Player& attacker = *pair.attacker;
        Player* const last = before.defencerOf(&attacker);
        const auto isGood = [&](const Player& player) { return Closeness(attacker, player).isGood(); };
        const auto closeness = [&](const Player& player) { return Closeness(attacker, player).value(); };
        const auto isNear = [&](const Player& player) {
            return XVector3::Distance(player.positionAfter200ms, attacker.positionAfter200ms) <=
                   (&player == last ? 15 : 8);
        };
        // Measured from the defender's own place and not from where he is, so the choice does not
        // take him far out of the formation.
        const auto fromPlace = [&](const Player& player) {
            return XVector2::Distance(setPlace(player, team.runtimeFreeKickDefencePosition), soon(attacker));
        };
        // One good man is enough to judge by closeness. Otherwise those who will soon be near are
        // taken, within 8 for a new man and 15 for the last one.
        const bool isSomebodyGood = std::ranges::any_of(free, [&](const Player* player) { return isGood(*player); });
        pair.defencer =
            isSomebodyGood ? nearest(free, last, isGood, closeness) : nearest(free, last, isNear, fromPlace);
        std::erase(free, pair.defencer);
    }

    // The first of each kind is not left alone.
    for (const size_t first : {size_t(0), atLine}) {
        if (first >= pairs.size() || pairs[first].defencer) continue;
        const auto all = [](const Player&) { return true; };
        // No last man is passed, so the nearest holder is taken outright. He then leaves the line,
        // so the other kind cannot get him as well.
        pairs[first].defencer = nearest(lineDefencers, nullptr, all, [&](const Player& player) {
            return XVector2::Distance(soon(player), soon(*pairs[first].attacker));
        });
        std::erase(lineDefencers, pairs[first].defencer);
    }
    // The marker nearest to the kicker becomes `specialPlayer`; without a kicker or any marker it
    // stays null.
    XNumber least = XNumber::MaxValue;
    for (const Pair& pair : pairs) {
        if (!pair.defencer || !kicker) continue;
        const XNumber way = XVector2::Distance(pair.defencer->position2D(), kicker->position2D());
        if (way < least) least = way, specialPlayer = pair.defencer;
    }
}
