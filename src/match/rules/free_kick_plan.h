/*
 * Plans one free kick by writing a place for each footballer into both teams' position lists. Far
 * from the goal the places come from the formation tables, with a few defenders moved out to cover
 * wide attackers. Near it, ten attacking and ten defending roles get places first, and then men
 * are picked for them by skill. The order counts: the taker comes before the attackers, the
 * attackers' places before the defenders', and the wall before the remaining defenders. Random
 * numbers are drawn on the way, so moving a step changes the later draws too.
 */
#pragma once
// Who takes a free kick, who stands in the wall, and where everybody else goes. Both match modes plan them alike, each
// with its own footballers.
//
// `Mode` names the classes of footballer and team, and answers for them:
//
//     expertFoot(player)              the foot with which he kicks better
//     skill(player, type)             how well he does something
//     manAt(team, line, side)         who stands there now, or null
//     keeper(team)                    or null
//     usualTaker(team, kick)          who takes such free kicks, or null
//     bestKicker(team)                who takes them else
//     isOffside(team, x)              a man of the team would be there. May write
#include <optional>
#include <vector>

#include "config/settings/set_pieces.h"
#include "core/lists.h"
#include "football/kicks.h"
#include "football/moves.h"
#include "football/properties.h"
#include "match/pitch/goal_door.h"
#include "match/rules/wall.h"
#include "math/geometry2d.h"
#include "math/random.h"
#include "math/zones.h"
#include "modules/formations.h"

/// From 40 metres on both sides keep to their formations, nearer they set up around the goal. DRAWS.
template <class Mode> struct FreeKickPlan {
    using Player = typename Mode::Player;
    using Team = typename Mode::Team;

    const GroundData& pitch;
    Team &kickTeam, &defenceTeam;
    XVector2 kickPos;
    Player* taker = nullptr;                           ///< null: the plan chooses him
    // The list belongs to the caller and is emptied at the start of each plan, also when no wall
    // is built.
    std::vector<Player*>& wall;                        ///< gets the men in it, the tallest first

    /// Writes both teams' places for this free kick.
    void make();
    // Only the length of the pitch counts, so a ball beside the corner flag is as near as one in
    // front of the goal.
    XNumber distance() const { return XIntMath::Abs(defenceTeam.OwnDoor->getCenter().x - kickPos.x); }
    bool isNear() const { return distance() < FreeKickConfig::Singleton().distance_no_kick; }

  private:
    using RegionData = GroundDataConfig::RegionData;
    // Which way a place moves off when it is too near the ball: towards the team's own end,
    // towards the other end, in its attacking direction, or across the pitch to the middle.
    enum class GivesWay { BackDir, FrontDir, AttackDir, InsideDir };           ///< as the tables number them
    using Places = std::array<XVector2, 10>;
    using Men = std::array<Player*, 10>;

    void makeFar();
    void makeNear();
    Player* chooseTaker() const;

    XVector2 gridPoint(const Team& team, int line, int row) const;
    XVector2 tablePoint(const Player& player) const;
    /// Far enough from the ball, and within the pitch.
    XVector2 keepDistance(Team& team, XVector2 place, GivesWay way) const;
    XVector2 runUpPoint() const;

    struct Extra {
        int line, side;                                ///< of the defender who gets it
        XVector2 place;
    };
    // `call` runs from 0 to 3. It picks both the search and the pair of numbers in the formation's
    // list that names the man.
    std::optional<Extra> extraDefender(int call) const;

    Places attackPlaces() const;
    Places defencePlaces(const Places& attack) const;
    Men chooseAttackers() const;
    Men chooseDefenders(int wallSize);
    void chooseWall(int size, const Men& others);
    int wallSize() const;
    void placeWallAndKeeper();

    /// The first of those who suit best; null when nobody does.
    template <class Suits, class Measure>
    static Player* best(const std::vector<Player*>& players, Suits suits, Measure measure) {
        // Only a greater measure replaces the man found so far, so of equals the earlier one in
        // the list stays. Who wants the lowest value passes it negated.
        Player* found = nullptr;
        for (Player* player : players)
            if (suits(player) && (!found || measure(*player) > measure(*found))) found = player;
        return found;
    }
    // The formation point is the index, and nothing is appended here, so the list must already be
    // long enough for each man's point.
    static void give(std::vector<XVector2>& places, const Player& player, XVector2 place) {
        places[size_t(player.formationCurrent.formationPoint)] = place;
    }
    // Negative, so that the nearer point has the greater value and fits `best`. The square is
    // enough for comparing.
    static constexpr XNumber nearest(XVector2 a, XVector2 b) { return -XVector2::DistanceSquare(a, b); }
};

template <class Mode> void FreeKickPlan<Mode>::make() {
    // Must come first: the wall is filled by appending, and men who are already in it are passed
    // over when defenders are chosen.
    wall.clear();
    if (isNear()) makeNear();
    else makeFar();
    // Until the ball has come down these places hold for everybody, also for who sees the other side win it.
    kickTeam.runtimeFreeKickDefencePosition = kickTeam.runtimeFreeKickAttackPosition;
    defenceTeam.runtimeFreeKickAttackPosition = defenceTeam.runtimeFreeKickDefencePosition;
}

// ---- places ----

/// Where a line of a formation and a row across the pitch meet, for a ball that lies here.
template <class Mode> XVector2 FreeKickPlan<Mode>::gridPoint(const Team& team, int line, int row) const {
    const auto& grid =
        &team == &kickTeam ? pitch.freekickPlayerLineDataBlenderAtt : pitch.freekickPlayerLineDataBlenderDef;
    const auto lines = grid.getKickLineHorizontalData(kickPos.x, pitch.width, team.position);
    const auto rows = grid.getKickLineVerticalData(kickPos.y, pitch.height, team.position);
    const XNumber x[] = {lines.gkLine, lines.bLine, lines.bmLine, lines.mline, lines.fmLine, lines.fline};
    const XNumber y[] = {rows.rRow, rows.rmRow, rows.mRow, rows.lmRow, rows.lRow};
    // The cast turns a negative number into a huge one, so a single comparison catches both ends.
    // A number outside the table gives coordinate 0, the middle of the pitch.
    return {unsigned(line) < std::size(x) ? x[line] : 0, unsigned(row) < std::size(y) ? y[row] : 0};
}

template <class Mode> XVector2 FreeKickPlan<Mode>::tablePoint(const Player& player) const {
    const Formation& slot = player.formationCurrent;
    const auto* const row = FormationModule::Instance().GetFreeKickDataById(player.team->formationID,
                                                                            slot.formationLine, slot.formationSide);
    // Without a row for his slot he stays where he is now.
    if (!row) return player.position2D();
    const XVector2 place = gridPoint(*player.team, row->position[0], row->position[1]);
    // The goalkeeper goes exactly where the table says; the distance to the ball does not move
    // him.
    return player.IsGk() ? place : keepDistance(*player.team, place, GivesWay(row->excursionType));
}

/// Two metres behind the ball, to the side of his better foot.
template <class Mode> XVector2 FreeKickPlan<Mode>::runUpPoint() const {
    const XVector2 toGoal = (defenceTeam.OwnDoor->getCenter() - kickPos).normalized();
    // Both angles are 45 degrees off the straight line back from the goal, so he stands about 1.4
    // metres back and 1.4 aside. `taker` must be set by now.
    return kickPos + toGoal.rotate(Mode::expertFoot(*taker) == FeetStatus::Left ? 135 : 225) * 2;
}

template <class Mode> XVector2 FreeKickPlan<Mode>::keepDistance(Team& team, XVector2 place, GivesWay way) const {
    const FreeKickConfig& config = FreeKickConfig::Singleton();
    const XNumber least = &team == &kickTeam ? config.distance_limit_attack : config.distance_limit_defence;
    // Places keep 2 metres from each border.
    const XVector2 most = pitch.pRightUp() - XVector2(2, 2);
    const RectangleSimple inside(-most.x, most.x, -most.y, most.y);
    // One metre of tolerance: with a limit of 10, a place 9.2 metres from the ball stays. One that
    // has to move goes out to the full limit.
    if (XVector2::Distance(kickPos, place) >= least - 1 && inside.CheckIn(place)) return place;

    const Math2DStruct::Circle circle{kickPos, least};
    const XVector2 ahead = team.GetForwardDir();
    const XVector2 direction = way == GivesWay::BackDir     ? -ahead
                               : way == GivesWay::FrontDir  ? ahead
                               : way == GivesWay::AttackDir ? team.GetAttackDir(place)
                                                            : XVector2(0, kickPos.y >= 0 ? -1 : 1);
    const auto nearer = [](const Math2DStruct::Circle::PointWithLineSegmentResult& crossing, XVector2 to) {
        if (crossing.count == 0) return to;
        const bool isFirst = crossing.count == 1 || nearest(crossing.point1, to) > nearest(crossing.point2, to);
        return isFirst ? crossing.point1 : crossing.point2;
    };
    const auto wayOut = circle.PointWithLineSegment(place, direction * 100);
    // Without a crossing there is nothing to move to, and the place stays as it was.
    if (wayOut.count == 0) return place;
    XVector2 found = nearer(wayOut, place);
    if (!inside.CheckIn(found)) {                      // along the border, to where the circle meets it
        // Where a border does not meet the circle, `nearer` returns `found` itself, so the place
        // does not change.
        const auto along = [&](XVector2 a, XVector2 b) { return nearer(circle.PointWithLineSegment(a, b), found); };
        const auto goalLine = [&](XNumber x) { return along({x, -most.y}, {x, most.y}); };
        const auto touchLine = [&](XNumber y) { return along({-most.x, y}, {most.x, y}); };
        // The border at the team's own end.
        const XNumber behind = team.isLeft() ? -most.x : most.x;
        const XVector2 from = found;
        switch (way) {
            case GivesWay::BackDir: found = goalLine(behind); break;
            case GivesWay::FrontDir: found = goalLine(-behind); break;
            case GivesWay::InsideDir: found = touchLine(found.y > 0 ? most.y : -most.y); break;
            case GivesWay::AttackDir: {
                // An edge that misses the circle comes back equal to `from` and is skipped. Of the
                // others the one nearest to `from` wins; `found == from` means that none has been
                // taken yet.
                const XVector2 edges[] = {goalLine(-most.x), goalLine(most.x), touchLine(-most.y), touchLine(most.y)};
                for (const XVector2 edge : edges)
                    if (edge != from && (found == from || nearest(edge, from) > nearest(found, from))) found = edge;
                break;
            }
        }
    }
    const bool goesForward = way == GivesWay::FrontDir || way == GivesWay::AttackDir;
    // Moving forward can end offside. Then the original place is tried again, this time backwards,
    // and as that way is not a forward one, the call repeats at most once.
    return goesForward && Mode::isOffside(team, found.x) ? keepDistance(team, place, GivesWay::BackDir) : found;
}

// ---- far from the goal ----

template <class Mode> void FreeKickPlan<Mode>::makeFar() {
    std::vector<XVector2>& attack = kickTeam.runtimeFreeKickAttackPosition;
    // Everybody gets his table place first, the later taker too, because the choice below compares
    // these places and not where the men stand now.
    for (const Player* player : kickTeam.playerList) give(attack, *player, tablePoint(*player));
    if (!taker) {
        // From inside this area the goalkeeper is not considered as taker; elsewhere he is, if his
        // place is the nearest.
        const bool keeperStays = kickTeam.IsInRegion(RegionData::PenaltyArea, kickPos);
        taker = best(
            kickTeam.playerList, [&](const Player* player) { return !keeperStays || !player->IsGk(); },
            [&](const Player& player) {
                return nearest(attack[size_t(player.formationCurrent.formationPoint)], kickPos);
            });
    }
    // Replaces the table place that he got above.
    if (taker) give(attack, *taker, runUpPoint());

    // Worked out once, before the loop, since the answers do not depend on the single defender.
    const std::optional<Extra> extras[] = {extraDefender(0), extraDefender(1), extraDefender(2), extraDefender(3)};
    for (const Player* player : defenceTeam.playerList) {
        const Formation& slot = player->formationCurrent;
        // If two searches name the same man, the earlier one decides.
        const auto extra = std::ranges::find_if(extras, [&](const std::optional<Extra>& one) {
            return one && one->line == int(slot.formationLine) && one->side == int(slot.formationSide);
        });
        XVector2 place = extra == std::end(extras) ? tablePoint(*player)
                                                   : keepDistance(defenceTeam, (*extra)->place, GivesWay::BackDir);
        // After the distance rule, so the goalkeeper ends up in the middle across the pitch
        // whatever his table or an extra place says.
        if (player->IsGk()) place.y = 0;
        give(defenceTeam.runtimeFreeKickDefencePosition, *player, place);
    }
}

/// Where the outer attackers come farther across than the defence reaches, one more man goes there.
template <class Mode> auto FreeKickPlan<Mode>::extraDefender(int call) const -> std::optional<Extra> {
    // The outermost attacker of two lines on one side, and the outermost defender but for a line.
    struct Search { int line1, line2, exceptLine; bool isLeft, defenceIsLeft; };
    constexpr Search searches[] = {{4, 5, 1, true, false},
                                   {4, 5, 1, false, true},
                                   {2, 3, 3, true, false},
                                   {2, 3, 3, false, true}};
    const Search& search = searches[call];
    // Searches the rows of the table, not the footballers; `team` only decides which grid turns
    // the numbers into a place. A higher row number lies farther left, and of equal ones the first
    // stays.
    const auto outermost = [&](const Team& team, auto suits, bool isLeft) -> std::optional<XVector2> {
        const FormationFreeKickPlayersPositionConfigItem* found = nullptr;
        for (const auto& row : FormationModule::Instance().list_FormationFreeKickPlayersPosition)
            if (suits(row.position[0]) &&
                (!found || (isLeft ? row.position[1] > found->position[1] : row.position[1] < found->position[1])))
                found = &row;
        if (!found) return {};
        return gridPoint(team, found->position[0], found->position[1]);
    };
    const auto on = [](int line) { return [line](int other) { return other == line; }; };
    const auto a = outermost(kickTeam, on(search.line1), search.isLeft);
    const auto b = outermost(kickTeam, on(search.line2), search.isLeft);
    const auto defender = outermost(
        defenceTeam, [&](int line) { return line != search.exceptLine; }, search.defenceIsLeft);
    // One of the two attacking lines is enough, but without a defender there is nothing to compare
    // with.
    if ((!a && !b) || !defender) return {};
    const auto turn = [&](XVector2 place) { return Math2D::Angle_Dir2Dir(defenceTeam.GetForwardDir(), place); };
    // With both lines found, the larger angle wins on the left and the smaller one on the right.
    // On the left, 120 against 100 degrees takes `a`, on the right `b`.
    const XVector2 attacker = !a ? *b : !b ? *a : (turn(*a) > turn(*b)) != search.isLeft ? *b : *a;

    // How many metres the attacker is farther out than the defender, positive on either side. With
    // the left team defending against the other one's left, a defender at -18 and an attacker at
    // -22 give 4, which is more than 2 and calls for a man.
    const XNumber beyond = defenceTeam.isLeft() == search.isLeft ? defender->y - attacker.y : attacker.y - defender->y;
    const auto* const parts = FormationModule::Instance().GetFreeKickKickerData(defenceTeam.formationID);
    // Each search owns two entries, the line and the side. Search 3 reads entries 6 and 7, so the
    // list needs eight for it.
    const size_t man = size_t(call) * 2;
    constexpr int nobody = 99;
    if (beyond <= 2 || !parts || parts->supplementDef.size() < man + 2 || parts->supplementDef[man] == nobody ||
        parts->supplementDef[man + 1] == nobody) return {};
    // He stands as deep as the attacker, but no farther across than the outermost defender.
    return Extra{parts->supplementDef[man], parts->supplementDef[man + 1], {attacker.x, defender->y}};
}

// ---- near the goal ----

template <class Mode> void FreeKickPlan<Mode>::makeNear() {
    // Before anything else: `chooseAttackers` leaves the taker out, and `runUpPoint` reads him.
    if (!taker) taker = chooseTaker();
    const Places attack = attackPlaces();
    const Men attackers = chooseAttackers();
    for (const Player* player : kickTeam.playerList) {
        // The index of a man in `attackers` is also the index of his place. Who has no role, such
        // as the goalkeeper, follows the table. An empty slot matches nobody.
        const auto slot = std::ranges::find(attackers, player);
        give(kickTeam.runtimeFreeKickAttackPosition, *player,
             player == taker                ? runUpPoint()
             : slot != attackers.end() ? attack[size_t(slot - attackers.begin())]
                                            : tablePoint(*player));
    }

    const Places defence = defencePlaces(attack);
    const Men defenders = chooseDefenders(wallSize());
    for (const Player* player : defenceTeam.playerList) {
        // The men in the wall and the goalkeeper have no slot here; they get their places in the
        // last step.
        const auto slot = std::ranges::find(defenders, player);
        if (slot != defenders.end())
            give(defenceTeam.runtimeFreeKickDefencePosition, *player, defence[size_t(slot - defenders.begin())]);
    }
    placeWallAndKeeper();
}

template <class Mode> auto FreeKickPlan<Mode>::chooseTaker() const -> Player* {
    using enum FoulGoalType;
    constexpr std::pair<int, FoulGoalType> areas[] = {{RegionData::FarFreeKick, farawayFreeKickLocationIndex},
                                                      {RegionData::LeftFreeKick, leftFreeKickLocationIndex},
                                                      {RegionData::RightFreeKick, rightFreeKickLocationIndex}};
    for (const auto& [area, kick] : areas) {
        if (!kickTeam.IsInRegion(area, kickPos)) continue;
        if (Player* const player = Mode::usualTaker(kickTeam, kick)) return player;
        // Only the first area that holds the ball is asked. If it has no usual taker, the best
        // kicker takes the kick, even if a later area holds the ball too.
        break;
    }
    return Mode::bestKicker(kickTeam);
}

/// Two stay back, four go for the ball, one comes short, one waits at the edge of the area and two beside the wall.
/// DRAWS four times.
template <class Mode> auto FreeKickPlan<Mode>::attackPlaces() const -> Places {
    const FormationModule& formations = FormationModule::Instance();
    const auto lines = pitch.freekickPlayerLineDataBlenderAtt.getKickLineHorizontalData(
        kickPos.x, pitch.width, kickTeam.position);
    // `side` is the half in which the ball lies, so a negative factor puts a man in the other one.
    // With the ball 13 metres off the middle, the three far-post men come to about 5, 6 and 7
    // metres across from it.
    const XNumber y = kickPos.y, side = y >= 0 ? 1 : -1, off = XIntMath::Abs(y);
    const auto beforeGoal = [&](XNumber across) {
        return XVector2(XRandom::Range(lines.fline - 1, lines.fline + 1), across);
    };

    // The first two stay at zero if the formation has no such pair or no row matches it.
    Places places{};
    if (const auto* const parts = formations.GetFreeKickKickerData(kickTeam.formationID))
        for (size_t i = 0; i < 2 && parts->backMust.size() >= i * 2 + 2; ++i)
            for (const auto& row : formations.list_FormationFreeKickPlayersPosition)
                if (row.player[0] == parts->backMust[i * 2] && row.player[1] == parts->backMust[i * 2 + 1]) {
                    places[i] = gridPoint(kickTeam, row.position[0], row.position[1]);
                    break;
                }
    // Towards the far post, the farther the nearer to the middle the ball lies.
    for (int i = 0; i < 3; ++i)
        places[size_t(2 + i)] = beforeGoal(side * XIntMath::Clamp(0.077_x * off - (6.002_x + i), -6 - i, -4 - i));
    // On the ball's side: 20 metres off the middle gives about 2.2. Up to 7 metres off, the
    // formula does not apply and he stands 13 out.
    places[5] = beforeGoal(side * (off > 7 ? XIntMath::Clamp(0.308_x * off - 4.008_x, 0, 4) : 13));
    places[6] = {kickPos.x, y < 14 ? y - 10 : y + 10};
    places[7] = {lines.fmLine, (places[2].y * 5 + places[5].y) / 4};
    const XVector2 goal = defenceTeam.OwnDoor->getCenter(), toGoal = (goal - kickPos).normalized();
    // Is the ball at least 10 metres farther from the goal than the front line? Then two men fit
    // beside the wall, 30 degrees to either side of the way to the goal. With 28 metres for the
    // ball and 11 for the line it is 17, so they do.
    if (XIntMath::Abs(goal.x - kickPos.x) - XIntMath::Abs(goal.x - lines.fline) >= 10) {
        places[8] = kickPos + toGoal.rotate(side * -30) * 10;
        places[9] = kickPos + toGoal.rotate(side * 30) * 10;
    } else {
        // Too little room before the goal, so both fall back to lines behind the front. With the
        // ball 13 metres off the middle, one stands about 2 metres across on its side and the
        // other about 5 on the far side.
        places[8] = {lines.bmLine, side * (0.154_x * off - 0.004_x)};
        places[9] = {lines.mline, side * (0.385_x * off - 10.010_x)};
    }
    // Last, when all places are known: the first two give way backwards, the others towards the
    // middle.
    for (size_t i = 0; i < places.size(); ++i)
        places[i] = keepDistance(kickTeam, places[i], i < 2 ? GivesWay::BackDir : GivesWay::InsideDir);
    return places;
}

template <class Mode> auto FreeKickPlan<Mode>::chooseAttackers() const -> Men {
    Men men{};
    // Reads `men` while it is being filled, so nobody gets two roles, and an earlier slot has the
    // first choice.
    const auto isFree = [&](const Player* player) {
        return player != taker && !player->IsGk() && !contains(men, player);
    };
    const auto* const parts = FormationModule::Instance().GetFreeKickKickerData(kickTeam.formationID);
    for (size_t slot = 0; slot < men.size(); ++slot) {
        if (slot < 2) {                                // who heads worst stays back
            // Without data for the formation these two slots stay empty; their men remain free for
            // the later ones.
            if (!parts) continue;
            const IntList& points = slot == 0 ? parts->supplementAtt_BR : parts->supplementAtt_BL;
            const auto suits = [&](const Player* player) {
                return isFree(player) && contains(points, int(player->formationCurrent.formationPoint));
            };
            const auto worst = [](const Player& player) { return -Mode::skill(player, PropertyType::head); };
            men[slot] = best(kickTeam.playerList, suits, worst);
        } else {
            // Slots 2 to 6 get the best headers who are left, 7 to 9 the best at crossing.
            const PropertyType type = slot < 7 ? PropertyType::head : PropertyType::passcross;
            men[slot] = best(kickTeam.playerList, isFree,
                             [&](const Player& player) { return Mode::skill(player, type); });
        }
    }
    return men;
}

/// One waits for a counter-attack, the others stand between their men and the goal. DRAWS eighteen times.
template <class Mode> auto FreeKickPlan<Mode>::defencePlaces(const Places& attack) const -> Places {
    const XNumber least = FreeKickConfig::Singleton().distance_limit_defence;
    // 1 or -1 along the pitch, towards the goal that they defend.
    const XNumber goalwards = -defenceTeam.GetForwardDir().x;
    const auto behind = [&](XVector2 man, XNumber from, XNumber to, XNumber low, XNumber high) {
        // A statement of its own, so that x is drawn before y; as two arguments of one call their
        // order would be open. For the left team and a man at -40, 0.5 to 1.5 gives -40.5 to
        // -41.5.
        const XNumber x = man.x + goalwards * XRandom::Range(from, to);
        return XVector2(x, XRandom::Range(man.y + low, man.y + high));
    };
    Places places{};
    // Takes the first row of the front line that is far enough from the ball. If none is, the
    // place stays at zero.
    for (int row = 0; row < 5 && places[0] == XVector2::zero; ++row) {
        constexpr int frontLine = 5;
        const XVector2 place = gridPoint(defenceTeam, frontLine, row);
        if (XVector2::Distance(place, kickPos) > least) places[0] = place;
    }
    // Shifted by one: places 1 to 5 cover the attackers 2 to 6.
    for (size_t i = 1; i <= 5; ++i) places[i] = behind(attack[i + 1], 0.5_x, 1.5_x, -0.75_x, 0.75_x);
    // A second man for attacker 4, who goes farthest across; place 3 covers him already. This one
    // stands on the side away from the ball.
    places[6] = kickPos.y >= 0 ? behind(attack[4], 0.5_x, 1.5_x, -1.5_x, -0.75_x)
                               : behind(attack[4], 0.5_x, 1.5_x, 0.75_x, 1.5_x);
    for (size_t i = 7; i <= 9; ++i) places[i] = behind(attack[i], 3, 5, -0.75_x, 0.75_x);
    for (size_t i = 1; i < places.size(); ++i) places[i] = keepDistance(defenceTeam, places[i], GivesWay::BackDir);
    return places;
}

/// DRAWS who waits for the counter-attack.
template <class Mode> auto FreeKickPlan<Mode>::chooseDefenders(int wallSize) -> Men {
    Men men{};
    const auto* const parts = FormationModule::Instance().GetFreeKickKickerData(defenceTeam.formationID);
    if (parts && parts->counterattack.size() >= 2) {
        // The list holds pairs of line and side, so a draw of 2 reads entries 4 and 5. With fewer
        // than two entries nothing is drawn and slot 0 stays empty.
        const size_t pair = size_t(XRandom::Range(0, int(parts->counterattack.size() / 2))) * 2;
        const FormationLine line{parts->counterattack[pair]};
        const FormationSide side{parts->counterattack[pair + 1]};
        men[0] = Mode::manAt(defenceTeam, line, side);
    }
    // After the man for the counter-attack, who must not end up in the wall, and before the rest,
    // so that the tallest are still free.
    chooseWall(wallSize, men);
    const auto isFree = [&](const Player* player) {
        return !player->IsGk() && !contains(men, player) && !contains(wall, player);
    };
    // The best by `station` takes the first slot. With ten outfield men, four in the wall and one
    // up front, five are left for slots 1 to 5, and the places 6 to 9 stay empty.
    for (size_t slot = 1; slot < men.size(); ++slot)
        men[slot] = best(defenceTeam.playerList, isFree,
                         [](const Player& player) { return Mode::skill(player, PropertyType::station); });
    return men;
}

template <class Mode> int FreeKickPlan<Mode>::wallSize() const {
    const FreeKickConfig& config = FreeKickConfig::Singleton();
    // The first limit that is reached decides, so they must fall from row to row. The wall is
    // largest at middle distance and smaller again close to the goal, down to 2 below the last
    // limit.
    const std::pair<XNumber, int> sizes[] = {
        {config.distanceFar_two_player, 0}, {config.distanceFar_three_player, 2}, {config.distance_four_player, 3},
        {config.distanceNear_three_player, 4}, {config.distanceNear_two_player, 3}};
    for (const auto& [from, size] : sizes) if (distance() >= from) return size;
    return 2;
}

template <class Mode> void FreeKickPlan<Mode>::chooseWall(int size, const Men& others) {
    const auto isFree = [&](const Player* player) {
        return !player->IsGk() && !contains(others, player) && !contains(wall, player);
    };
    const auto height = [](const Player& player) { return player.info->config.height; };
    // Each round takes the tallest man not yet in the wall, which puts them in order. When nobody
    // is free any more, the wall stays shorter.
    for (int i = 0; i < size; ++i)
        if (Player* const player = best(defenceTeam.playerList, isFree, height)) wall.push_back(player);
}

/// The goalkeeper covers the half of the goal that the wall leaves open.
template <class Mode> void FreeKickPlan<Mode>::placeWallAndKeeper() {
    std::vector<XVector2>& places = defenceTeam.runtimeFreeKickDefencePosition;
    const GoalDoor& goal = *defenceTeam.OwnDoor;
    if (!wall.empty()) {
        const WallLine line = placeWall(kickPos, goal.getCenter(), pitch);
        // The index in the wall is the position along it, so the tallest gets position 0.
        for (size_t man = 0; man < wall.size(); ++man) give(places, *wall[man], line.place(int(man)));
    }
    const Player* const keeper = Mode::keeper(defenceTeam);
    if (!keeper) return;
    // Only the coordinate across the pitch changes below; how far he stands off his line comes
    // from the table. With the ball in one of the two regions he stays in the middle, wall or not.
    // Otherwise he goes halfway from the centre to one post: a post 3.66 metres off puts him 1.83
    // off. Without a wall the table's place holds.
    XVector2 place = tablePoint(*keeper);
    if (kickTeam.IsInRegion(RegionData::Biography_Origin_L, kickPos) ||
        kickTeam.IsInRegion(RegionData::Biography_Origin_R, kickPos))
        place.y = 0;
    else if (!wall.empty())
        place.y = (goal.getCenter().y + (kickPos.y >= 0 ? goal.downPosition() : goal.upPosition()).y) / 2;
    give(places, *keeper, place);
}
