/*
 * Chooses by distance, angle and chance where up to three footballers wait for a throw-in, and
 * which defender goes with which attacker. Outside a throw-in, or in the wrong role, a side's
 * update only clears its state. The support update keeps its places from call to call and replaces
 * those that a defender covers, through a ThrowInSearch that lives for one call and writes
 * straight into the side's list. The marking update starts afresh each time: it ranks the
 * attackers, then deals out the nearest free defenders in that order.
 */
#pragma once
// The updates of throw_in.h. Only one source file for each match mode reads this.
#include <array>

#include "core/lists.h"
#include "core/log.h"
#include "football/match_state.h"
#include "match/pitch/match_ground.h"
#include "match/rules/throw_in.h"
#include "math/geometry2d.h"
#include "math/random.h"

// ---- places for the throwing side ----

template <class Mode> struct ThrowInSearch {
    using Player = typename Mode::Player;
    std::vector<typename ThrowInSupports<Mode>::SupportData>& found;
    const typename Mode::Team& host;
    // The members from here on are worked out in the order they stand, so `match` must come before
    // `ground` and `ball`.
    const decltype(Mode::match(host))& match = Mode::match(host);
    const MatchGroundBase& ground = *match.comGround;
    XVector2 ball = match.ball->position2D();
    bool isUp = ball.y > 0, isRight = !host.isLeft();

    /// A defender stands beside it, or on the way.
    bool isCovered(XVector2 from, XVector2 place) const {
        // Within 1.5 metres a defender covers the place from any side, under 3 metres only when he
        // stands towards `from`. Two metres in front of the place the directions agree, 0 degrees,
        // and it is covered; two metres beyond it they are opposite, 180 degrees, and it stays
        // free.
        return std::ranges::any_of(host.oppTeam->playerList, [&](const Player* defender) {
            const XVector2 his = defender->position2D();
            const XNumber distance = XVector2::Distance(his, place);
            return distance <= 1.5_x ||
                   (distance < 3 && XIntMath::Abs(Math2D::Angle_Dir2Dir(his - from, place - his)) <= 30);
        });
    }

    /// Takes the place if it is good and somebody is left for it.
    bool accept(int section, XVector2 from, XVector2 place) {
        if (ground.getMatchGroundPosition(place.x0z()) != MatchGroundPositionEnum::Inner) return false;
        if (isCovered(from, place)) return false;
        const Player* nearest = nullptr;
        XNumber least = XNumber::MaxValue;
        for (const Player* player : host.playerList) {
            const Formation& slot = player->formationCurrent;
            const bool staysBack = player->IsGk() || (slot.formationLine == FormationLine::BackLine &&
                                                      slot.formationSide == FormationSide::MiddlePosition);
            // Entries already marked invalid count too, so a man whose place was covered gets no
            // new one in this update.
            const auto isHis = [&](const auto& support) { return support.supporterID == player->ID; };
            const XNumber distance = XVector2::Distance(player->position2D(), place);
            if (staysBack || player == match.authorityController || distance >= least ||
                std::ranges::any_of(found, isHis)) continue;
            least = distance;
            nearest = player;
        }
        if (nearest) found.push_back({nearest->ID, place, section});
        return nearest;
    }

    /// Behind the thrower and ahead of him, 5 to 12 metres away.
    bool fillBeside(int section) {
        // Sections 1 and 2 get opposite signs: one looks at 30 to 60 degrees from the straight way
        // infield, the other at -60 to -30. Which is which changes with the touch line and with
        // the side's direction of play.
        const XNumber side = (isUp != isRight) == (section == 1) ? 1 : -1;
        const XVector2 inwards = ball.y < 0 ? XVector2::up : XVector2::down;
        const XNumber low = side > 0 ? 30 : -60, high = low + 30, middle = side * 45;
        const auto at = [&](XNumber angle, XNumber distance) {
            return accept(section, ball, ball + inwards.rotate(angle) * distance);
        };
        for (int i = 0; i < 10; ++i) if (at(middle, XRandom::Range(5_x, 12_x))) return true;
        for (int i = 0; i < 10; ++i) {
            // Drawn before the call, since C++ leaves the order of arguments open and two draws
            // within one call might swap.
            const XNumber angle = XRandom::Range(low, high);
            if (at(angle, XRandom::Range(5_x, 12_x))) return true;
        }
        return at(high, 12) || at(high, 5) || at(middle, 12) || at(middle, 5) || at(low, 12) || at(low, 5);
    }

    /// Farther infield, not beyond the last defenders.
    bool fillInfield() {
        const XNumber ahead = isRight ? -1 : 1, inwards = isUp ? -1 : 1;
        XVector2 from{ball.x, ball.y + inwards * 8.5_x};
        if (XIntMath::Abs(ball.x - ground.getTeamBottomXPosition(host.position)) > 15) {
            const XNumber line = host.oppTeam->GetDefenseNeedGoBackLine();
            // Places lie up to 12 metres ahead of the start, so it moves back until 12 ahead ends
            // on the line. Playing towards larger x with the line at 30 and the ball at 25, 25 +
            // 12 is 7 too far and the start becomes 18.
            if ((from.x + ahead * 12 - line) * ahead > 0) from.x = line - ahead * 12;
        }
        const XVector2 way = XVector2(0, inwards).rotate(isRight != isUp ? -45 : 45);
        for (int i = 0; i < 10; ++i) if (accept(3, from, from + way * XRandom::Range(5_x, 12_x))) return true;
        const auto at = [&](XNumber a, XNumber b) { return accept(3, from, from + XVector2(a * ahead, b * inwards)); };
        for (int i = 0; i < 10; ++i) {
            const XNumber a = XRandom::Range(0_x, 12_x);
            if (at(a, XRandom::Range(0_x, 14_x))) return true;
        }
        return at(12, 12) || at(12, 0) || at(0, 12) || at(0, 0);
    }

    void fill(int section) {
        if (section == 3) fillInfield();
        else fillBeside(section);
    }

    /// Whose ways would cross change places, unless the second way is much shorter.
    void uncross() {
        const auto way = [&](const auto& support) {
            return Math2DStruct::LineSegment{support.supportPos, host.GetPlayer(support.supporterID)->position2D()};
        };
        for (size_t i = 0; i < found.size(); ++i)
            for (size_t j = i + 1; j < found.size(); ++j) {
                const auto a = way(found[i]), b = way(found[j]);
                if (!Math2D::Point_Cross_SegmentAndSegment(a, b)) continue;
                // They still swap when the second way is up to 30 per cent shorter: 10 and 8
                // metres do, 10 and 6 do not.
                if (a.length() - b.length() <= 0.3_x * a.length()) std::swap(found[i].supportPos, found[j].supportPos);
            }
    }
};

template <class Mode> void ThrowInSupports<Mode>::LogicUpdate(const typename Mode::Team& host) {
    if (!host.isAttacking || Mode::match(host).GameStateType() != MatchStateEnum::eThrowIning) return Reset();
    ThrowInSearch<Mode> search{supportDataList, host};
    bool isNew = supportDataList.empty();
    // Counts by index because `fill` appends to this very list, which may move its elements. It
    // ends because covered entries stay listed until the loop is over and `accept` takes nobody
    // who is listed, so each new entry uses up a footballer.
    for (size_t i = 0; i < supportDataList.size(); ++i) {          // new ones at the end are looked at too
        if (!search.isCovered(search.ball, supportDataList[i].supportPos)) continue;
        supportDataList[i].invalid = isNew = true;
        search.fill(supportDataList[i].section);
    }
    if (supportDataList.empty()) for (const int section : {1, 2, 3}) search.fill(section);
    // Dropped before `uncross`, or a covered place could be swapped to a man who stays.
    std::erase_if(supportDataList, [](const SupportData& support) { return support.invalid; });
    if (isNew) search.uncross();
}

// ---- markers for the others ----

template <class Mode> void ThrowInMarking<Mode>::LogicUpdate(const typename Mode::Team& host) {
    Reset();
    const auto& match = Mode::match(host);
    if (host.isAttacking || match.GameStateType() != MatchStateEnum::eThrowIning) return;

    // First come those who are far ahead and near the touch line. Each order counts half a point a place.
    struct Rated { Player* attacker; XNumber score; };
    std::array<Rated, GroundDataConfig::eleven> attackers;
    // Never more than the array holds; pairs beyond that would keep their order behind the ranked
    // ones.
    const std::span all(attackers.data(), std::min(pairs.size(), attackers.size()));
    for (size_t i = 0; i < all.size(); ++i) all[i] = {pairs[i].attacker, 0};
    const auto order = [&](auto measure) {
        sortInPlace(all, [&](const Rated& rated) {
            return std::pair(measure(rated), Mode::rankAmongEquals(*rated.attacker));
        });
    };
    // Reads each place from the array as it stands, so it must directly follow an `order`: second
    // in one and fifth in the other gives 0.5 + 2 = 2.5.
    const auto count = [&] { for (size_t i = 0; i < all.size(); ++i) all[i].score += XNumber::half * int(i); };
    const XVector2 ball = match.ball->position2D();
    const XNumber ahead = host.isLeft() ? -1 : 1, outwards = ball.y < 0 ? 1 : -1;
    order([&](const Rated& rated) { return rated.attacker->position2D().x * ahead; });
    count();
    order([&](const Rated& rated) { return rated.attacker->position2D().y * outwards; });
    count();
    order([](const Rated& rated) { return rated.score; });
    for (size_t i = 0; i < all.size(); ++i) pairs[i] = {all[i].attacker};

    // With the host on the left, a ball at y above 0 gives 10 and below 0 gives 8; on the right it
    // is the other way round.
    const int farWinger = host.isLeft() != (ball.y > 0) ? 8 : 10;
    const auto isMarked = [&](const Player& attacker) {
        const int point = int(attacker.formationCurrent.formationPoint);
        return &attacker != match.authorityController && point != 0 && point != 2 && point != 3 && point != 9 &&
               point != farWinger && XIntMath::Abs(attacker.position2D().x - host.GetDefenseNeedGoBackLine()) > 4;
    };
    const auto isFree = [&](const Player& defender) {
        const int point = int(defender.formationCurrent.formationPoint);
        return point > 4 && point != 9 && !attackerOf(&defender);
    };
    // An earlier attacker takes his nearest free defender even if a later one stands closer to
    // that man. Each choice is stored before the next attacker's turn, for `isFree` asks
    // `attackerOf` who is taken. When nobody is free, the attacker goes unmarked.
    for (Pair& pair : pairs) {
        if (!isMarked(*pair.attacker)) continue;
        XNumber least = XNumber::MaxValue;
        Player* nearest = nullptr;
        for (Player* defender : host.playerList) {
            const XNumber distance = XVector2::Distance(defender->position2D(), pair.attacker->position2D());
            if (distance >= least || !isFree(*defender)) continue;
            least = distance;
            nearest = defender;
        }
        pair.defencer = nearest;
        if (logThrowInMarking && nearest)
            XLogger::LogFormat("throw-in-obstructor: {0} target: {1}", nearest->ID, pair.attacker->ID);
    }
}
