#pragma once
// The report of a match for its server: every shot, pass, duel and foul, side by side and half by half. Those who play
// note it down when it happens:
//
//     match.report->SaveBRFoulDetail(*fouler, defends);
//
// Nobody in the match reads it. In a shoot-out, and about officials, nothing is noted.
#include "football/battle_report.h"
#include "football/properties.h"

struct GameMatch;
struct MatchTeam;
struct Player;

struct MatchReport {
    MatchDetails details;
    BattleRecord::MatchDetailsShootData tmpBRShootData;   ///< see `BattleRecord`
    BattleRecord::MatchDetailsPassBallData tmpBRPassBallData;

    explicit MatchReport(const GameMatch& match) : match(match) {}
    void initShootDetails();                           ///< both sides are there

    // ---- the present half. Null: it is not reported, or he doesn't play ----

    MatchDetailsData* half();
    MatchDetailsTeamData* GetTeamDetail(const Player& player);
    MatchDetailsPlayerData* GetPlayerDetails(const Player& player);

    // ---- the ball ----

    BattleRecord::LocationData locate(const Player& player) const;
    /// What has become of the pending shot: a goal or not, and whether the goalkeeper has answered it.
    void SaveBRShootDetail(bool isGoal, bool isKept);
    /// What has become of the pending pass. Results: the receiver has it 1, a team-mate 2; an opponent's body 3, an
    /// interception 4, another opponent 5. The second one: he didn't stop it.
    void SaveBRPassBallDetail(const Player& passer, int result, int result2, XVector3 arriveSpeed, bool isOut);
    void notePassEnd(const Player& toucher);           ///< by a touch after a pass
    void SaveBRPassFaultRelative(const Player& passer, const BattleRecord::MatchDetailsPassFaultRelative& pose);
    void SaveBRGoalKeeperDetail(int keepBallResult, int keepBallArea3dId, const Player& keeper);
    void SaveBRStopBallDetail(const Player& player, int stopType, int area3dId, XVector3 before, XVector3 after);
    /// 1: it went out after his pass. 2: he took a pass of the others.
    void SaveBRStopBallMistakeDetail(const Player& player, int mistakeType);
    void SaveBRDribbleDetail(const Player& player, XNumber distance, int frameCount);
    /// Too hard, or with no speed given: in the wrong direction.
    void SaveBRDribbleMistakeDetail(const Player& player, XNumber speed, XVector3 kickForward);
    void SaveBRDribbleKickDetail(const Player& player);

    // ---- how many shots were good, and how many too good for the goalkeeper: only against the computer ----

    void SaveBRTeamShootPlanABCount(const Player& shooter);
    void SaveBRTeamShootPlanCCount(const Player& keeper, XNumber ballSpeedHor);
    void SaveBRTeamShootPlanDCount(const Player& keeper, bool isGoal);
    void SaveBRTeamShootPlanECount(const Player* toucher);

    // ---- the rest ----

    void SaveBRFoulDetail(const Player& fouler, bool defend);
    void SaveBRFlagrantFoul(const Player& fouler);
    void SaveBRTransFakeDetail(const Player& player, int actionId);
    void SaveBRTransAddBlendActionIDDetail(const Player& player, int actionId, int frames);
    void SaveBRSubsInfo(const MatchTeam& team, int type);   ///< see `MatchDetailsSubsData`
    void RecordBRSpmoveId(const Player& player, int spmoveId);

    /// The steered defender, and the one who is ready to be, can tackle. Holds for a frame. WRITES what trees do.
    std::array<bool, 2> closeDefenders();
    /// Where a ball in the goal crosses its line: the corners 1 to 4, else 10 to 40 by halves; 0 outside.
    int Position2ShootDetailDoorLocation(XVector3 place) const;

  private:
    const GameMatch& match;
    bool shootHitTheory = false;                       // the last shot was to arrive below the bar
    int last_shoot_plan_c_count_sum = 0;               // before it

    std::array<bool, 2> close{};
    int closeFrame = -1;                               // in which they were

    bool countsPlans() const;
    int hardShots();                                   // since the last one began: 0 or 1
};
