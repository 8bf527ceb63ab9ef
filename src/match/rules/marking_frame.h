#pragma once
// Who marks whom, anew in each frame. First defenders leave their line for opponents who threaten to get behind it,
// then the matrix gives all others a man. Whoever had a man keeps him more easily than he would get him.
//
// Both match modes decide alike. `Judges` names the `Mode`, and answers where they differ. About a footballer:
//
//     soon, basePosition, attackDir      where he will be in 200 ms, where he belongs, where his side attacks
//     runsForGoal, run                   he is a threat wherever he is; his way, and how fast he runs it
//     danger                             0 to 100. WRITES
//     isBack, isCentralBack, hasLostPosition, hasOtherJob
//     CanDefenceNoBallPlayer             he covers an attacker who has not got the ball. WRITES
//     keepsHisMan                        1 while the matrix leaves him with his man: it writes that
//     Reach                              for whom he may be taken at all
//
// and about a defending side: `focus`, the point at which it looks; `ballMove`, how far the ball's next place has moved
// in this frame; `leavesOffside`, whether its line leaves men offside when it is so far in front of its place. Then
// `score`, and `prefersSecond` of two who suit an attacker.
#include <tuple>
#include <utility>

#include "config/settings/defending.h"
#include "config/settings/team_ai.h"
#include "core/lent_list.h"
#include "core/lists.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/regions.h"
#include "match/rules/marking.h"

template <class Judges> struct MarkingRules {
    using Player = typename Judges::Mode::Player;
    using Team = typename Judges::Mode::Team;
    using J = Judges;

    static XVector2 soon(const Player& player) { return J::soon(player); }
    static XNumber apart(XNumber a, XNumber b) { return XIntMath::Abs(a - b); }
    static bool hasKept(const Player* marker) { return marker && J::keepsHisMan(*marker) == 1; }
    static bool isOnWing(const Team& team, XVector2 place) {
        using GroundDataConfig::RegionData;
        const RegionData *const right = team.GetRegion(RegionData::RightSide),
                         *const left = team.GetRegion(RegionData::LeftSide);
        return (right && right->CheckIn(place)) || (left && left->CheckIn(place));
    }

    /// He runs into the box, stands near the line, or runs at it.
    static bool CanIPoseAThreat(const Player& attacker, const Player* marker) {
        if (J::runsForGoal(attacker)) return true;
        const bool kept = hasKept(marker);
        const XNumber toLine = apart(soon(attacker).x, attacker.team->GetOffsideCursor());
        const auto [way, speed] = J::run(attacker);
        return toLine <= (kept ? 10 : 8) || (toLine <= (kept ? 12 : 10) && speed >= (kept ? 3 : 4) &&
                                             XVector2::Angle(J::attackDir(attacker), way) <= (kept ? 90 : 60));
    }

    /// How well a defender suits an attacker, 0 to 100: by the way from his place along the attack and across it.
    static XNumber CalculateScore(const Player& attacker, const Player& defender) {
        const AIParameterConfig& ai = AIParameterConfig::Singleton();
        const XVector2 base = J::basePosition(defender), way = base - attacker.position2D();
        const XVector2 ahead = J::attackDir(attacker);
        const XNumber off = XVector2::Distance(defender.position2D(), base);
        const XNumber away = ai.defenseMatrixScoreParamA.GetInterpolation(off);
        XNumber aside = ai.defenseMatrixScoreParamB.GetInterpolation(XVector2::Angle(way, ahead));
        const InterpolationConfig& near = ai.defenseMatrixScoreParamC;
        if (aside != 0) aside *= XIntMath::Interpolation(way.magnitude(), near.min, near.max, 1 / aside, near.to);
        const XNumber along = XIntMath::Abs(XVector2::Dot(way, ahead));
        const XNumber rest = XIntMath::Power(way.magnitude(), 2) - along * along;
        const XNumber across = rest > 0 ? XIntMath::Sqrt(rest) : 0;
        const auto score = [&](const InterpolationConfig& by, XNumber length) {
            return XIntMath::Clamp(J::score(by, length, away, aside), 0, 100);
        };
        return ai.defenseMatrixScoreParamN1 * score(ai.defenseMatrixScoreParamY1, along) +
               ai.defenseMatrixScoreParamN2 * score(ai.defenseMatrixScoreParamY2, across);
    }
};

// ---- out of the line ----

template <class Judges> struct OutOfLine : MarkingRules<Judges> {
    using Rules = MarkingRules<Judges>;
    using typename Rules::J, typename Rules::Player, typename Rules::Team;
    using Rules::apart, Rules::CalculateScore, Rules::CanIPoseAThreat, Rules::isOnWing, Rules::soon;
    using Plan = DeployByOffside<typename J::Mode>;
    using PDS = typename Plan::PDS;

    explicit OutOfLine(Plan& data) : data(data) {}

    void update() {
        for (PDS& pds : data.pdses) {
            pds.lastDefenser = pds.defenser.empty() ? nullptr : pds.defenser[0];
            pds.lastHelper = pds.defenser.size() > 1 ? pds.defenser[1] : nullptr;
            pds.defenser.clear();
        }
        data.mBallCrossLine = up(J::focus(team).x) - bear <= crossLine + (data.mBallCrossLine ? 2 : 0);
        for (PDS& pds : data.pdses) {
            pds.checkThisTime = mustBeTaken(pds);
            if (pds.checkThisTime) pds.score = J::danger(*pds.host);
        }
        sortInPlace(data.pdses, [](const PDS& pds) { return -pds.score; });
        for (PDS& pds : data.pdses)
            if (pds.checkThisTime && pds.host != opponents.GetControllPlayer()) takeMan(pds);
    }

  private:
    Plan& data;
    Team &team = data.self, &opponents = *team.oppTeam;
    const DefenceConfig& config = DefenceConfig::Singleton();
    const AIParameterConfig& ai = AIParameterConfig::Singleton();
    const XNumber crossLine = config.runtimeDefenseDeployByOffsideData_disXBallCrossLine;
    const XVector2 ball = J::Mode::match(team).ball->GetBasePosition();
    const XNumber bear = up(team.bearPressureLine), need = up(team.GetDefenseNeedGoBackLine());

    /// Metres from the own goal line.
    XNumber up(XNumber x) const { return team.isLeft() ? x - team.GetBottomLine() : team.GetBottomLine() - x; }

    bool checkDistance(const Player& player, const Player& attacker) const {
        const XVector2 way = soon(player) - soon(attacker);
        return XIntMath::Abs(way.x) <= 14 && XIntMath::Abs(way.y) <= 12 &&
               apart(J::basePosition(player).y, soon(attacker).y) <= ai.defenceOffsideParamDis_BaseY;
    }

    /// A band around the line at which he would be offside, and the one that the defence holds.
    bool isNearLine(XVector2 place, bool had) const {
        const DefenceDeploy& deploy = ai.defenceDep;
        const XNumber offside = up(opponents.GetOffsideCursor()), line = std::max(bear, need), his = up(place.x);
        if (isOnWing(team, place))
            return offside - deploy.contractSideMin - (had ? 1 : 0) <= his &&
                   his <= line + deploy.contractSideMax + (had ? 2 : 0);
        const XNumber more = had ? 2 : 0, back = deploy.contractBack(ball.x, team.OwnDoor->getCenter().x);
        return offside - deploy.contractFront - more <= his && his <= line + back + more;
    }

    bool mustBeTaken(const PDS& pds) const {
        const Player& attacker = *pds.host;
        const bool had = pds.lastDefenser;
        const XNumber more = had ? 2 : 0, ahead = up(soon(attacker).x) - bear;
        if (&attacker == J::Mode::match(team).ball->controlledPlayer()) return false;
        if (ai.runtimeDefenseDeployByOffsideDataUseThreat && !CanIPoseAThreat(attacker, pds.lastDefenser)) return false;
        if (data.mBallCrossLine && ahead <= crossLine + more) return true;
        if (ai.runtimeDefenseDeployByOffsideDataUseBearLineADAssign && J::leavesOffside(bear - need, more) &&
            ahead < config.runtimeDefenseDeployByOffsideData_disX_CrossLine - more)
            return false;                              // he stands offside, and the line leaves him there
        return apart(soon(attacker).y, ball.y) < (had ? 30 : 26) && isNearLine(soon(attacker), had);
    }

    /// The best of some men. The last one stays until somebody is better by so much.
    Player* highest(const std::vector<Player*>& men, const PDS& pds, Player* last, XNumber better,
                    bool isStrict) const {
        Player* best = nullptr;
        XNumber most = XNumber::MinValue, lasts = XNumber::MinValue;
        for (Player* const player : men) {
            const XNumber score = CalculateScore(*pds.host, *player);
            if (player == last) lasts = score;
            if (score > most) most = score, best = player;
        }
        const bool stays = lasts != XNumber::MinValue && (isStrict ? most - lasts < better : most - lasts <= better);
        return stays ? last : best;
    }

    /// `isLast`: he helped a frame ago.
    bool ICanDefenceBetter(const Player& attacker, const Player& first, const Player& other, bool isLast) const {
        const XVector2 from = soon(attacker), ahead = attacker.team->GetAttackDir(from);
        const auto along = [&](const Player& player) { return XVector2::Dot(soon(player) - from, ahead); };
        const auto cover = [&](const Player& player) {
            return along(player) - XVector2::Distance(soon(player), from + ahead * along(player));
        };
        return cover(other) - cover(first) >= config.betterDis - (isLast ? 1 : 0) ||
               (along(other) >= 0 && along(first) < 0);
    }

    /// `was`: he could help a frame ago. Who has a man of his own leaves him only from the wing.
    bool mayHelp(Player& player, const PDS& pds, const Player& first, bool was) const {
        const XNumber more = was ? 2 : 0;
        if (J::hasOtherJob(player) || !checkDistance(player, *pds.host) || data.PlayerGetNeedDefenseTarget(&player))
            return false;
        if (data.PlayerGetNeedDefenseTargetLast(&player) &&
            XIntMath::Abs(J::basePosition(player).y) < config.runtimeDefenseDeployByOffsideData_MidAreaDis - more)
            return false;
        if (J::CanDefenceNoBallPlayer(*pds.host, player)) return true;
        const bool isLast = &player == pds.lastHelper;
        const bool isFirstFar = XVector2::Distance(soon(*pds.host), soon(first)) >=
                                config.runtimeDefenseDeployByOffsideData_contractDefenceFarDis - more;
        return (isLast || (isFirstFar && CanIPoseAThreat(*pds.host, &first))) &&
               ICanDefenceBetter(*pds.host, first, player, isLast);
    }

    void callHelp(PDS& pds, const Player& first) {
        std::swap(data.lastListPlayer, data.listPlayer);
        data.listPlayer.clear();
        for (Player* const player : team.playerList)
            if (mayHelp(*player, pds, first, contains(data.lastListPlayer, player))) data.listPlayer.push_back(player);
        Player* const helper = highest(data.listPlayer, pds, pds.lastHelper,
                                       config.runtimeDefenseDeployByOffsideData_NeedHelpBetterScore, false);
        if (helper) pds.defenser.push_back(helper);
    }

    void takeMan(PDS& pds) {
        LentList free(J::Mode::match(team).lists);
        for (Player* const player : data.defensers)
            if (!J::hasOtherJob(*player) && checkDistance(*player, *pds.host) &&
                !data.PlayerGetNeedDefenseTarget(player))
                free.push_back(player);
        Player* const first =
            highest(free, pds, pds.lastDefenser, config.runtimeDefenseDeployByOffsideData_BetterScore, true);
        if (!first) return;
        pds.defenser.push_back(first);

        const XNumber more = pds.lastHelper ? 0 : 1;   // who has no helper yet does without more easily
        const XVector2 his = soon(*pds.host), way = soon(*first) - his;
        const XNumber goalSide = team.isLeft() ? -way.x : way.x;
        const bool isCovered = XIntMath::Abs(way.y) <= config.runtimeDefenseDeployByOffsideData_D_disY + more &&
                               goalSide >= config.runtimeDefenseDeployByOffsideData_E_disX - more;
        const bool isAtLine = apart(up(his.x), need) <= config.runtimeDefenseDeployByOffsideData_F_disX + 2 * more;
        if (!J::CanDefenceNoBallPlayer(*pds.host, *first) && !isOnWing(opponents, his) && !isCovered && !isAtLine)
            callHelp(pds, *first);
    }
};

// ---- the matrix ----

template <class Judges> struct Matrix : MarkingRules<Judges> {
    using Rules = MarkingRules<Judges>;
    using typename Rules::J, typename Rules::Player, typename Rules::Team;
    using Rules::apart, Rules::CalculateScore, Rules::CanIPoseAThreat, Rules::hasKept, Rules::soon;
    using Plan = DefenseMatrix<typename J::Mode>;
    using PDS = typename Plan::PDS;

    explicit Matrix(Plan& data) : data(data) {}

    void update() {
        for (PDS& pds : data.pdses) rate(pds);
        order();
        for (PDS& pds : data.pdses) {
            if (!pds.lastDefenser) continue;
            pds.isSkipTurn = keepsMan(pds);
            J::keepsHisMan(*pds.lastDefenser) = pds.isSkipTurn;
            if (pds.isSkipTurn) pds.defenser = pds.lastDefenser;
        }
        for (const bool facingOnly : {true, false}) {
            for (Player* const defender : data.defensers) offer(*defender, facingOnly);
            for (size_t place = 0; place < data.pdses.size(); ++place)
                if (!data.pdses[place].isSkipTurn) choose(place);
            for (PDS& pds : data.pdses) {
                pds.isSkipTurn = pds.defenser;
                if (!pds.defenser) pds.candicates.clear();
            }
        }
    }

  private:
    Plan& data;
    Team &team = data.self, &opponents = *team.oppTeam;
    const Player* const carrier = opponents.GetControllPlayer();
    const XNumber fp = J::focus(team).y;               ///< across the pitch

    XNumber goalSide(const Player& defender, const Player& attacker) const {
        const XNumber way = soon(defender).x - soon(attacker).x;
        return team.isLeft() ? -way : way;
    }
    const std::vector<Player*>* takers(const Player* attacker) const {
        return team.defenseDeployByOffsideData->GetPDSDefencers(attacker);
    }
    bool covers(const Player& defender, const Player& attacker, bool kept) const {
        return goalSide(defender, attacker) > (kept ? -2 : -4) &&
               apart(soon(defender).y, soon(attacker).y) < (kept ? 3 : 4);
    }

    /// An opponent at the line whom nobody takes, or not well enough, comes first.
    void rate(PDS& pds) const {
        Player& attacker = *pds.host;
        pds.lastDefenser = std::exchange(pds.defenser, nullptr);
        pds.candicates.clear();
        pds.isSkipTurn = false;
        pds.score = J::danger(attacker);
        if (CanIPoseAThreat(attacker, pds.lastDefenser)) {
            const auto* const men = takers(&attacker);
            const bool kept = hasKept(pds.lastDefenser);
            if (!men || men->empty()) pds.score += 200;
            else if (pds.lastDefenser &&
                     std::ranges::none_of(*men, [&](const Player* man) { return covers(*man, attacker, kept); }))
                pds.score += 100;
        }
        pds.isSkipAllocation = J::isCentralBack(attacker) && !J::hasLostPosition(attacker);
    }

    /// When the ball has jumped the order is new; else two change places only for a clear difference.
    void order() {
        std::vector<PDS>& all = data.pdses;
        if (J::ballMove(team) >= 6) {
            sortInPlace(all, [](const PDS& pds) { return -pds.score; });
            for (size_t i = 0; i < all.size(); ++i) all[i].priority = int(i);
            return;
        }
        sortInPlace(all, [](const PDS& pds) {
            return std::tuple(pds.lastDefenser == nullptr, pds.lastDefenser ? pds.priority : 0, -pds.score);
        });
        for (PDS& a : all)
            for (PDS& b : all)
                if (a.priority > b.priority && a.score - b.score >= 5) std::swap(a.priority, b.priority);
        sortInPlace(all, [](const PDS& pds) { return std::pair(pds.priority, -pds.score); });
    }

    /// He is still needed there: nobody else covers his man, and he himself has not got him under control anyway.
    bool keepsMan(const PDS& pds) const {
        Player &attacker = *pds.host, &marker = *pds.lastDefenser;
        const bool kept = hasKept(&marker);
        if (&attacker == carrier || apart(soon(attacker).y, fp) > (kept ? 30 : 26) || J::hasOtherJob(marker) ||
            !CanIPoseAThreat(attacker, &marker) ||
            (goalSide(marker, attacker) > (kept ? 5 : 4) && J::CanDefenceNoBallPlayer(attacker, marker)))
            return false;
        const auto* const men = takers(&attacker);
        return !men || std::ranges::none_of(*men, [&](Player* man) {
            return J::CanDefenceNoBallPlayer(attacker, *man) || covers(*man, attacker, kept);
        });
    }

    /// To all opponents in his reach. `facingOnly`: wingers and full-backs take each other.
    void offer(Player& defender, bool facingOnly) {
        if (J::hasOtherJob(defender)) return;
        bool isMarker = false;
        for (const PDS& pds : data.pdses) {
            if (pds.lastDefenser == &defender) {
                isMarker = true;
                break;
            }
            if (pds.isSkipTurn && pds.defenser == &defender) return;
        }
        const XVector2 base = J::basePosition(defender);
        const XNumber off = XVector2::Distance(base, soon(defender));
        const bool isBack = J::isBack(defender);
        if (off > (isBack ? 5 : 10) && !(isMarker && off <= (isBack ? 7 : 12))) return;

        const FormationSide side = defender.formationCurrent.formationSide;
        const typename J::Reach reach(team, defender);
        for (PDS& pds : data.pdses) {
            if (pds.isSkipTurn || pds.isSkipAllocation || pds.host == carrier) continue;
            pds.participated = apart(fp, soon(*pds.host).y) <= (pds.participated ? 30 : 28);
            if (!pds.participated) continue;
            const FormationSide his = pds.host->formationCurrent.formationSide;
            using enum FormationSide;
            if (facingOnly &&
                ((side == LeftPosition) != (his == RightPosition) || (side == RightPosition) != (his == LeftPosition)))
                continue;
            const bool isHis = pds.lastDefenser == &defender;
            const XVector2 place = pds.host->position2D();
            if (side == MiddlePosition && apart(place.y, base.y) > (isHis ? 16 : 15)) continue;
            if (reach.holds(place, isHis)) pds.candicates.push_back(&defender);
        }
    }

    /// The best candidate; but the second one when he is hardly worse, and `Judges` prefers him.
    void choose(size_t place) {
        PDS& pds = data.pdses[place];
        struct Rated { Player* player = nullptr; XNumber score = XNumber::MinValue; } leader, second;
        for (Player* const player : pds.candicates) {
            const auto isTaken = [&](const PDS& other) { return other.defenser == player; };
            if (std::any_of(data.pdses.begin(), data.pdses.begin() + std::ptrdiff_t(place), isTaken)) continue;
            const Rated rated{player, CalculateScore(*pds.host, *player)};
            if (player == pds.candicates[0]) leader = second = rated;
            else if (rated.score > leader.score) leader = rated;
            else if (rated.score > second.score) second = rated;
        }
        pds.defenser = leader.player;
        if (!second.player) return;
        const bool isHis = second.player == pds.lastDefenser;
        const XNumber margin = DefenceConfig::Singleton().runtimeDefenseMatrixData_BetterScore,
                      gap = leader.score - second.score;
        const bool isClose = gap <= margin, staysClose = isHis && gap <= margin + 4;
        if (J::prefersSecond(team, *pds.host, *leader.player, *second.player, isClose, staysClose))
            pds.defenser = second.player;
    }
};
