#pragma once
// Which defender does what: who comes best to a point, and who helps the one whom his side steers. Both match modes
// choose alike. `Judge` is one's `Mode`, and knows more of its footballers:
//
//     basePosition, attackSideDir, isCentralBack
//     getValidDefenceTargetPos, runTarget    where he counts as standing, and where he runs
//     CheckHas, CheckCanBe, CanDefend_Fp, canMeet, defenceLevel (0 for the best placed), stands. They WRITE
//     isFpInAreaLast                         what `IsInDefencerHelperArea` remembers
//     isInDuel, hasMarked                    with the man on whom the defence gathers; he marks him
//
// and of a defending side: `focus`, the point at which it looks; `ballMove`, how far the ball's next place has moved in
// this frame; `cannotDefend`, its steered man alone; `helperDistance` from its goal; `isBlocked`, by a man of another plan.
#include <optional>
#include <utility>

#include "config/settings/defending.h"
#include "core/lent_list.h"
#include "core/lists.h"
#include "football/kicks.h"
#include "football/sync_setting.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/regions.h"

/// Who has a job keeps it until another one is better by so much.
inline XNumber loyalty(XNumber score) { return XIntMath::Clamp(0.2_x * score, 2, 6); }

/// Whether the next of two defenders is nearer; one who has priority counts four fifths.
inline bool CompareL(XNumber current, XNumber next, bool currentHasPriority, bool nextHasPriority) {
    if (currentHasPriority && !nextHasPriority) current *= 0.8_x;
    if (nextHasPriority && !currentHasPriority) next *= 0.8_x;
    return next < current;
}

/// The one with the smallest measure; the first of equals. Nothing stands for somebody who does not count.
template <class Player, class Measure> Player* least(const std::vector<Player*>& list, Measure measure) {
    Player* best = nullptr;
    XNumber smallest = XNumber::MaxValue;
    for (Player* player : list) {
        const std::optional<XNumber> value = measure(*player);
        if (!value || *value >= smallest) continue;
        best = player;
        smallest = *value;
    }
    return best;
}

/// A ball that has gone past a defender by more than he can catch up is lost for him. `speed`: his own along its way.
inline bool isBallPast(XVector2 man, XNumber speed, XVector2 ball, XVector2 way, XVector2 attackDir) {
    const XNumber turn = XVector2::Angle(way, attackDir), ahead = XVector2::Dot(way, man - ball);
    const bool isAcross = turn > 75 && turn < 105;
    return -ahead > (isAcross ? XIntMath::Clamp(speed + XNumber::half, 0, 6) : XIntMath::Clamp(speed, 0, 5));
}

/// Nobody gets the same man again at once: the more often his side has just steered him, the longer it takes.
inline void renewSwitchPause(XNumber now, XNumber& until, int& level) {
    const XNumber late = now - until - XNumber::half * (level + 1);
    level = late >= 0 ? 0 : late >= -XNumber::half ? 1 : 2;
    until = now + SyncSetting::ms166 + SyncSetting::ms066 * level;
}

template <class Judge> struct HelperChoice {
    using J = Judge;
    using Player = typename J::Player;
    using Team = typename J::Team;
    using List = std::vector<Player*>;

    /// What a metre towards `place` counts: half for somebody in front of the attack, the whole for others.
    static XNumber common_a(const Player& player, XVector2 place, bool useTarget, bool isMul) {
        const XVector4 ramp = DefenceConfig::Singleton().AnisotropyParam2;
        const XVector2 from = useTarget ? J::getValidDefenceTargetPos(player) : player.position2D();
        const XNumber angle = XVector2::Angle(from - place, player.oppTeam->GetAttackDir(place));
        const XNumber weight = XIntMath::Interpolation(angle, ramp.x, ramp.z, ramp.y, ramp.w);
        return isMul && J::hasMarked(player) ? weight * 0.8_x : weight;
    }
    /// His way to a point, as it counts for defenders: shorter for the last choice.
    static XNumber GetL(const Player& player, const Player* last, XVector2 point, bool useBasePoint) {
        const XVector2 place = useBasePoint ? J::basePosition(player) : J::soon(player);
        const XNumber distance = XVector2::Distance(place, point) * common_a(player, point, false, false);
        return &player == last ? distance - loyalty(distance) : distance;
    }
    /// The nearest to a point, with the last choice and those of `preferred` ahead.
    static Player* DefenderBestDisPalyer(const List& list, const List* preferred, const Player* last, XVector2 point,
                                         bool useBasePoint) {
        return least(list, [&](Player& player) -> std::optional<XNumber> {
            const XNumber distance = GetL(player, last, point, useBasePoint);
            return preferred && contains(*preferred, &player) ? distance * 0.8_x : distance;
        });
    }
    /// His team has given him a man to mark.
    static bool IsExactAccess(const Player& player) {
        return player.team->defenseMatrixData->GetPlayerNeedDefenseTarget(&player) ||
               player.team->defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&player);
    }

    /// Who meets a high ball on a man: the nearest to it, and sooner one in front of his run.
    static Player* highBallDefender(const Team& team, XVector2 his, XVector2 run) {
        const XVector2 fp = J::focus(team);
        return least(team.playerList, [&](const Player& player) -> std::optional<XNumber> {
            if (player.IsGk()) return {};
            const XNumber angle = XVector2::Angle(run, J::soon(player) - his);
            return XVector2::Distance(fp, J::soon(player)) * XIntMath::Interpolation(angle, 30, 90, 0.6_x, 1);
        });
    }

    // ---- for a defending side, once a frame and in this order ----

    static void ActionChangeController(Team& team) {   ///< WRITES its `defenderHelper`
        Player* const steered = team.GetControllPlayer();
        if (team.defenderHelper == steered) team.defenderHelper = nullptr;
        if (!team.oppTeam->GetControllPlayer() || !steered) return;
        const XVector2 fp = J::focus(team), dir = team.oppTeam->GetAttackDir(fp);
        team.isInDefenceFightBack = runsBack(team);
        const bool passesDuel =
            J::isInDuel(*steered) && XVector2::Dot(J::match(team).ball->curVelDirectionH, dir) > 0;
        const Attack attack{team, *steered, fp, J::cannotDefend(team, *steered, fp), passesDuel};
        team.isDefenceBlockerEmergency = isEmergency(attack);
        if (team.isDefenceBlockerEmergency) helpInEmergency(attack);
        else helpCalmly(attack);
    }
    /// WRITES its `oldDefenderHelper`: he goes on until the new one is there.
    static void ActionChangeOldDefenderHelper(Team& team, Player* lastDefenderHelper) {
        Player* const steered = team.GetControllPlayer();
        if (J::ballMove(team) > 6) {
            team.oldDefenderHelper = nullptr;
            return;
        }
        if (!team.oppTeam->GetControllPlayer() || !steered) return;
        const Player* const helper = team.defenderHelper;
        const auto hasArrived = [](const Player& player) {
            const XVector2 way = J::soon(player) - J::runTarget(player);
            return XIntMath::Abs(way.x) < 2 && XIntMath::Abs(way.y) < 0.4_x;
        };
        const bool isOnHisWay = !helper || !hasArrived(*helper);
        if (!J::cannotDefend(team, *steered, J::focus(team)) || !isOnHisWay) {
            team.oldDefenderHelper = nullptr;
        } else if (lastDefenderHelper) {
            if (!J::CheckCanBe(*lastDefenderHelper)) team.oldDefenderHelper = nullptr;
            else if (!team.oldDefenderHelper && lastDefenderHelper != helper)
                team.oldDefenderHelper = lastDefenderHelper;
        }
    }

  private:
    /// The attack as a defence sees it now.
    struct Attack {
        Team& team;                                    ///< who defends
        Player& steered;
        XVector2 fp;
        bool cannotDefend, passesDuel;                 ///< the steered one is not enough; he loses a duel
        bool isCarried() const {
            const auto& ball = *J::match(team).ball;
            return ball.CheckKickType(BallKickType::Dribble) || ball.CheckKickType(BallKickType::StopBall);
        }
    };

    /// `place` lies in the area in which he may help. WRITES the answer.
    static bool IsInDefencerHelperArea(Player& host, XVector2 place) {
        bool& isIn = J::isFpInAreaLast(host);
        const bool wasIn = std::exchange(isIn, false);
        const XVector2 way = place - J::basePosition(host);
        const XNumber ahead = XVector2::Dot(way, host.team->GetForwardDir()),
                      aside = XVector2::Dot(way, J::attackSideDir(host));
        const Formation& slot = host.formationCurrent;
        const bool isMidfield =
            slot.formationLine == FormationLine::BackMiddleLine || slot.formationLine == FormationLine::MiddleLine;
        const bool isCentral = slot.formationSide >= FormationSide::RightMiddlePosition &&
                               slot.formationSide <= FormationSide::LeftMiddlePositon;
        const XNumber length = wasIn ? 12 : 10, width = isMidfield && isCentral ? (wasIn ? 10 : 8) : (wasIn ? 7 : 6);
        return isIn = XIntMath::Abs(ahead) <= length && XIntMath::Abs(aside) <= width;
    }
    /// The one whose place in the formation is nearest to `fp`, of those in whose area it lies; `lastBest` counts 2
    /// metres less. WRITES as the test above.
    static Player* AreaBestFit(const List& list, const Player* ignore, const Player* lastBest, XVector2 fp) {
        return least(list, [&](Player& player) -> std::optional<XNumber> {
            if (&player == ignore || !IsInDefencerHelperArea(player, fp)) return {};
            const XNumber distance =
                XVector2::Distance(J::basePosition(player), fp) * common_a(player, fp, false, false);
            return &player == lastBest ? distance - 2 : distance;
        });
    }

    /// Whom `GetDefenceArray` leaves out.
    struct HelperRules {
        bool whoMarks = false, whoIsOutside = false, whoComesLate = false, whoCannotDefend = false,
             whoPlaysAhead = false;
    };
    static bool mayHelp(Player& player, XVector2 fp, HelperRules without) {
        const Team& team = *player.team;
        if (&player == team.GetControllPlayer() || player.IsGk() || J::match(team).amIAssignedWallPlayer(player))
            return false;
        if (XIntMath::Abs(J::basePosition(player).y - fp.y) > (&player == team.defenderHelper ? 30 : 25)) return false;
        const bool playsAhead = player.formationCurrent.formationLine >= FormationLine::FrontMiddleLine;
        if (without.whoPlaysAhead && (playsAhead || J::isCentralBack(player))) return false;
        if (without.whoMarks && IsExactAccess(player)) return false;
        if (without.whoIsOutside && !IsInDefencerHelperArea(player, fp)) return false;
        if (without.whoCannotDefend && !J::CanDefend_Fp(player, fp)) return false;
        return !without.whoComesLate || J::canMeet(player, fp);
    }
    /// Defenders who may help: those who stand best between attacker and goal. WRITES as the tests that it makes.
    static void GetDefenceArray(List& found, Team& team, XVector2 fp, HelperRules without) {
        int lowest = INT32_MAX;
        for (Player* player : team.playerList) {
            if (!mayHelp(*player, fp, without)) continue;
            const int level = J::defenceLevel(*player);
            if (level < lowest) found.clear();
            if (level > lowest) continue;
            lowest = level;
            found.push_back(player);
        }
    }

    /// Several of the back lines are far from their places.
    static bool runsBack(const Team& team) {
        const auto isAway = [&](const Player* player) {
            const FormationLine line = player->formationCurrent.formationLine;
            return player != team.GetControllPlayer() &&
                   (line == FormationLine::BackLine || line == FormationLine::BackMiddleLine) &&
                   XIntMath::Abs(player->position2D().x - J::basePosition(*player).x) >=
                       (team.isInDefenceFightBack ? 8 : 10);
        };
        return std::ranges::count_if(team.playerList, isAway) > 1;
    }

    static bool isEmergency(const Attack& attack) {
        const Team& team = attack.team;
        const DefenceConfig& config = DefenceConfig::Singleton();
        const XNumber wider = team.isDefenceBlockerEmergency ? 2 : 0, goal = team.OwnDoor->getCenter().x;
        const XNumber depth = XIntMath::Abs(attack.fp.x - goal),
                      line = XIntMath::Abs(team.oppTeam->GetOffsideCursor() - goal);
        const auto* const middle = team.GetRegion(GroundDataConfig::RegionData::Middle_All);
        if (middle && middle->CheckIn(attack.fp) &&
            (team.isInDefenceFightBack || depth <= J::helperDistance(team) + wider ||
             depth - line <= config.defenceBlocker_dis_CrossLine + wider))
            return true;
        return attack.cannotDefend && attack.isCarried() &&
               XVector2::Distance(attack.fp, J::soon(attack.steered)) >= config.defenceBlocker_dis_FarAway - wider;
    }

    /// The middle before the goal is open: whoever stands best helps.
    static void helpInEmergency(const Attack& attack) {
        Team& team = attack.team;
        if (J::isBlocked(team, attack.fp)) return;
        Player* const helper = team.defenderHelper;
        if (helper && !J::isCentralBack(*helper) && J::CheckHas(*helper) && !IsExactAccess(*helper)) return;

        LentList list(J::match(team).lists);
        GetDefenceArray(list, team, attack.fp, {});
        if (attack.passesDuel || !J::stands(attack.steered, attack.fp)) {
            team.defenderHelper = team.oldBestPlayer =
                DefenderBestDisPalyer(list, nullptr, team.oldBestPlayer, attack.fp, false);
            return;
        }
        Player* const best = AreaBestFit(list, &attack.steered, team.areaBestPlayer, attack.fp);
        const bool isNeededElsewhere = best && (IsExactAccess(*best) || J::isCentralBack(*best));
        team.defenderHelper = isNeededElsewhere ? nullptr : best;
        if (!isNeededElsewhere) team.areaBestPlayer = best;
    }

    static void helpCalmly(const Attack& attack) {
        Team& team = attack.team;
        HelperRules rules{.whoMarks = true, .whoIsOutside = true, .whoPlaysAhead = true};
        if (!attack.passesDuel && J::CheckHas(attack.steered)) {
            if (!team.defenderHelper) return;
            if (!J::isCentralBack(attack.steered)) {
                if (!attack.isCarried() || J::isCentralBack(*team.defenderHelper)) team.defenderHelper = nullptr;
                return;
            }
        } else if (attack.cannotDefend) {
            rules = {.whoIsOutside = true, .whoCannotDefend = true};
        } else if (!J::canMeet(attack.steered, attack.fp)) {
            rules = {.whoIsOutside = true, .whoComesLate = true};
        }
        LentList list(J::match(team).lists);
        GetDefenceArray(list, team, attack.fp, rules);
        team.defenderHelper = team.areaBestPlayer = AreaBestFit(list, &attack.steered, team.areaBestPlayer, attack.fp);
    }
};
