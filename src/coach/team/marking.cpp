// Who marks whom in the coach match: see match/rules/marking_frame.h.
#include "match/rules/marking_frame.h"

#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"

namespace {

struct Judges {
    using Mode = CoachMode;

    static XVector2 soon(const CPlayer& player) { return player.PredictPoint(); }
    static XVector2 basePosition(const CPlayer& player) { return player.GetBasePosition(); }
    static XVector2 attackDir(const CPlayer& player) { return player.team->GetAttackDir(player.position2D()); }
    static bool runsForGoal(const CPlayer& player) { return CoachMode::runsToCross(&player); }
    struct Run { XVector2 way; XNumber speed; };
    static Run run(const CPlayer& player) { return {player.targetMovePoint - player.position2D(), player.moveSpeed}; }
    static XNumber danger(const CPlayer& player) { return passScore(player, attackScore(player)); }
    static bool isBack(const CPlayer& player) { return player.IamDF(); }
    static bool isCentralBack(const CPlayer& player) { return player.IsCenterBack(); }
    static bool hasLostPosition(const CPlayer& player) { return player.HasLostedPosition(); }
    static bool hasOtherJob(const CPlayer& player) {
        return player.IsGk() || &player == player.team->GetControllPlayer();
    }
    static bool CanDefenceNoBallPlayer(const CPlayer& attacker, CPlayer& defender) {
        int& memory = defender.canDefenceNoBallPlayer;
        const int bit = int(1u << (attacker.ID % 1000 & 31));
        const XVector2 his = soon(attacker);
        const bool can = coversOffTheBall(his, attacker.team->GetAttackDir(his), soon(defender), memory & bit);
        memory = can ? memory | bit : memory & ~bit;
        return can;
    }
    static int& keepsHisMan(CPlayer& player) { return player.keepDefenceNoneController; }
    static int keepsHisMan(const CPlayer& player) { return player.keepDefenceNoneController; }
    struct Reach {                                     // the whole pitch
        Reach(const CMatchTeam&, const CPlayer&) {}
        static bool holds(XVector2, bool) { return true; }
    };

    static XNumber ballMove(const CMatchTeam& team) {
        return XVector2::Distance(team.match.ball->GetLastBasePosition(), team.match.ball->GetBasePosition());
    }
    static XVector2 focus(const CMatchTeam& team) { return team.match.ball->GetBasePosition(); }
    static bool leavesOffside(XNumber, XNumber) { return true; }

    static XNumber score(const InterpolationConfig& by, XNumber length, XNumber away, XNumber aside) {
        return by.GetInterpolation(length) * away * aside;
    }
    static bool prefersSecond(const CMatchTeam&, const CPlayer&, const CPlayer&, const CPlayer&, bool isClose,
                              bool staysClose) {
        return isClose || staysClose;
    }
};

}  // namespace

void CRuntimeDefenseDeployByOffsideData::LogicUpdate() { OutOfLine<Judges>{*this}.update(); }
void CRuntimeDefenseMatrixData::LogicUpdate() { Matrix<Judges>{*this}.update(); }
