#pragma once
// What a match was like in detail, as its result takes it to the server. Cells count the squares of the pitch from 1,
// row by row; speeds, distances and places are raw fixed-point numbers; footballers stand here with their cards.
#include "football/battle_report.h"
#include "net/protocol/message.h"
#include "serialization/values.h"

namespace battle_struct {

// What the match's report has in the same form.
using ::MatchDetailsCommandData;
using ::MatchDetailsGoalKeeperData;
using ::MatchDetailsDribbleData;
using ::MatchDetailsDribbleMistakeData;
using ::MatchDetailsStopBallData;
using ::MatchDetailsStopBallMistakeData;
using ::MatchActionData;
using ::MatchSPMoveData;
using ::MatchDetailsSubsPlayerData;
using LocationData = BattleRecord::LocationData;
using IntVector3 = XVector3;
using MatchDetailsPassFaultRelative = BattleRecord::MatchDetailsPassFaultRelative;

/// A side played passively.
struct MatchDetailsNegativeMatch : Message {
    int frame = 0, dealType = 0;
    MESSAGE_PART(MatchDetailsNegativeMatch, frame, (dealType, .number = 4))
};

/// How often he did what. There is no 1.
struct MatchDetailsPlayerCount : Message {
    int controllerBall = 0, threatPass = 0, assistCount = 0, buildBattle = 0, passPlayer = 0, headGoal = 0;
    int headGoalSuccess = 0, stealCount = 0, interceptBallCount = 0, clearanceCount = 0, actionLimitSpeed_PassHead = 0;
    int actionLimitSpeed_PassHighHead = 0, actionLimitSpeed_PassHighKick = 0, actionLimitSpeed_PassKick = 0;
    int actionLimitSpeed_PassThrough = 0, actionLimitSpeed_PassThroughHigh = 0, foulCount = 0, beFoulCount = 0;
    MESSAGE_PART(MatchDetailsPlayerCount,
        (controllerBall, .number = 2), threatPass, assistCount, buildBattle, passPlayer, headGoal, headGoalSuccess,
        stealCount, interceptBallCount, clearanceCount, actionLimitSpeed_PassHead, actionLimitSpeed_PassHighHead,
        actionLimitSpeed_PassHighKick, actionLimitSpeed_PassKick, actionLimitSpeed_PassThrough,
        actionLimitSpeed_PassThroughHigh, foulCount, beFoulCount)
};

struct MatchDetailsPlayerData : Message {
    int player_id = 0;
    std::vector<int> thermal_player_packet;            ///< his cell, each second
    int run_distance = 0;
    std::string thermal_player;
    std::optional<MatchDetailsPlayerCount> playerEventCount;
    std::vector<IntVector3> position;                  ///< every 80 frames, as if his side played from the left
    int score = 0;
    MESSAGE_PART(MatchDetailsPlayerData,
        player_id, (thermal_player_packet, .packed = true), run_distance, thermal_player, playerEventCount, position,
        score)
};

/// A shot, and what the goalkeeper made of it.
struct MatchDetailsShootData : Message {
    int shoot_time = 0;
    LocationData shooter_location;
    int ball_location = 0;
    LocationData gk_location;
    std::vector<LocationData> defenders_location;
    int defend_angle = 0, shoot_type = 0, shoot_dynamics = 0, shoot_des_point = 0;
    IntVector3 ball_speed;
    int gk_resp_frame = 0, keep_ball_result = 0, result = 0, stop_by_door = 0, shooter_forward_angle = 0;
    int shooter_aread3d_id = 0, shoot_hit_result = 0, shoot_gk_plan = 0, property_shoot = 0, property_gk_saveball = 0;
    int property_gk_controlball = 0, property_gk_reaction = 0, execute_miss = 0, shoot_energy_action = 0;
    int shooter_input_angle = 0;
    MESSAGE_PART(MatchDetailsShootData,
        shoot_time, shooter_location, ball_location, gk_location, defenders_location, defend_angle, shoot_type,
        shoot_dynamics, shoot_des_point, ball_speed, gk_resp_frame, keep_ball_result, result, stop_by_door,
        shooter_forward_angle, shooter_aread3d_id, shoot_hit_result, shoot_gk_plan, property_shoot,
        property_gk_saveball, property_gk_controlball, property_gk_reaction, execute_miss, shoot_energy_action,
        shooter_input_angle)
};

/// A pass, and who got it.
struct MatchDetailsPassBallData : Message {
    int pass_ball_type = 0, pass_ball_distance = 0;
    IntVector3 pass_ball_velocity;
    int pass_ball_area3d_id = 0, pass_ball_result = 0, pass_ball_result2 = 0, player_id = 0, isBackPass = 0;
    int property_pass = 0;
    IntVector3 arrive_velocity;
    bool isOut = false, isFastPass = false, expectSuccess = false;
    MESSAGE_PART(MatchDetailsPassBallData,
        pass_ball_type, pass_ball_distance, pass_ball_velocity, pass_ball_area3d_id, pass_ball_result,
        pass_ball_result2, player_id, isBackPass, property_pass, arrive_velocity, isOut, isFastPass, expectSuccess)
};

struct MatchDetailsDribbleCommonData : Message {
    int property = 0;
    MESSAGE_PART(MatchDetailsDribbleCommonData, property)
};

struct MatchDetailsFoul : Message {
    int defend = 0;
    MESSAGE_PART(MatchDetailsFoul, defend)
};

struct MatchDetailsSubsData : Message {
    int cost_time = 0, event_time = 0;
    int type = 0;                                      ///< board opened 1, closed 2; the computer looks 3, is asked 4
    int rest_count = 0;
    std::vector<MatchDetailsSubsPlayerData> players;
    int rest_time = 0, auto_mode = 0;
    MESSAGE_PART(MatchDetailsSubsData, cost_time, event_time, type, rest_count, players, rest_time, auto_mode)
};

struct MatchDetailsTeamData : Message {
    std::string team_role_id;                          ///< the account
    std::vector<MatchDetailsPlayerData> players;
    std::vector<MatchDetailsGoalKeeperData> goalkeeper;
    std::vector<MatchDetailsShootData> shoot;
    std::vector<MatchDetailsDribbleData> dribble;
    std::vector<MatchDetailsDribbleMistakeData> dribble_mistake;
    std::vector<MatchDetailsStopBallData> stopping;
    std::vector<MatchDetailsStopBallMistakeData> stopping_mistake;
    std::vector<MatchDetailsPassBallData> pass;
    std::vector<MatchDetailsSubsData> subs;
    std::optional<MatchDetailsCommandData> command;
    std::vector<MatchDetailsFoul> foul;
    std::vector<MatchDetailsDribbleCommonData> dribbleCommon;
    std::vector<int> defendSwichDistance;
    std::vector<MatchActionData> action_id;
    int addBlendFrame = 0;
    std::vector<int> addBlend_action_id;
    std::vector<MatchDetailsPassFaultRelative> passFaultRelative;
    int shoot_plan_a_count = 0, shoot_plan_b_count = 0, shoot_plan_c_count = 0, shoot_plan_d_count = 0;
    std::vector<MatchSPMoveData> spmoves;
    int shoot_plan_e_count = 0;
    MESSAGE_PART(MatchDetailsTeamData,
        team_role_id, players, goalkeeper, shoot, dribble, dribble_mistake, stopping, stopping_mistake, pass, subs,
        command, foul, dribbleCommon, defendSwichDistance, action_id, addBlendFrame, addBlend_action_id,
        passFaultRelative, shoot_plan_a_count, shoot_plan_b_count, shoot_plan_c_count, shoot_plan_d_count, spmoves,
        shoot_plan_e_count)
};

struct MatchDetailsData : Message {
    std::vector<int> thermal_ball_packet;              ///< its cell, each second
    std::optional<MatchDetailsTeamData> team_a, team_b;
    std::string thermal_ball;
    std::vector<MatchDetailsNegativeMatch> negativeData;
    std::vector<int> flagrantFoul;                     ///< frames in which the user's side committed one
    MESSAGE_PART(MatchDetailsData,
        (thermal_ball_packet, .packed = true), team_a, team_b, thermal_ball, negativeData, flagrantFoul)
};

struct MatchDetails : Message {
    std::optional<MatchDetailsData> first_half, second_half;
    std::string tag;                                   ///< a `FrameSyncType`
    int64_t time = 0;                                  ///< when it began: ticks of 100 nanoseconds since 1970
    std::string version;
    int64_t accountId = 0;                             ///< of the user
    std::string recordFileNameInfo;
    MESSAGE_PART(MatchDetails, first_half, second_half, tag, time, version, accountId, recordFileNameInfo)
};

struct MatchDetailsPaceData : Message {
    int pace_time = 0, pace_reason = 0;
    MESSAGE_PART(MatchDetailsPaceData, pace_time, pace_reason)
};

}  // namespace battle_struct

namespace msg_struct {

struct BattleRecordShootData : Message {
    struct footballerLocation : Message {
        int uid = 0, location = 0;
        footballerLocation() {}
        MESSAGE_PART(footballerLocation, uid, location)
    };
    struct ballSpeedInfo : Message {
        int x = 0, y = 0, z = 0;
        ballSpeedInfo() {}
        MESSAGE_PART(ballSpeedInfo, x, y, z)
    };

    std::string roleID;
    int shootTime = 0;
    std::optional<footballerLocation> shootFootballer;
    int ballLocation = 0;
    std::optional<footballerLocation> gkLocation;
    std::vector<footballerLocation> defendLocation;
    int defendAngle = 0, shootType = 0, shootDynamics = 0, shootDesPoint = 0;
    std::optional<ballSpeedInfo> ballSpeed;
    int gkResponFrameNum = 0, keepBallResult = 0, result = 0, stopByDoor = 0, shooterForwardAngle = 0;
    int shooterArea3dID = 0;
    MESSAGE_PART(BattleRecordShootData,
        roleID, shootTime, shootFootballer, ballLocation, gkLocation, defendLocation, defendAngle, shootType,
        shootDynamics, shootDesPoint, ballSpeed, gkResponFrameNum, keepBallResult, result, stopByDoor,
        shooterForwardAngle, shooterArea3dID)
};

/// The match as the lobby reports it. Fields with a d in front are about the opponent.
struct c2sBattleRecord : Message {
    struct teamDetail : Message {
        int footballerUID = 0, footballerID = 0;
        std::string footballerName;
        int score = 0, level = 0, upgradeLevel = 0;
        std::string position;
        MESSAGE_PART(teamDetail, footballerUID, footballerID, footballerName, score, level, upgradeLevel, position)
    };
    struct battleResult : Message {
        int shootKickCount = 0, shootHitCount = 0, passCount = 0, passRecvRatio = 0, dropPassCount = 0;
        int dropPassRatio = 0, fancyCount = 0, stealCount = 0, slidingTackleCount = 0, offsideCount = 0;
        int penaltyCount = 0, foulCount = 0, yellowCardCount = 0, redCardCount = 0, freeKickCount = 0;
        int freeKickGoalCount = 0, cornerBallCount = 0, cornerBallGoalCount = 0;
        bool admitDefeat = false;
        battleResult() {}
        MESSAGE_PART(battleResult,
            shootKickCount, shootHitCount, passCount, passRecvRatio, dropPassCount, dropPassRatio, fancyCount,
            stealCount, slidingTackleCount, offsideCount, penaltyCount, foulCount, yellowCardCount, redCardCount,
            freeKickCount, freeKickGoalCount, cornerBallCount, cornerBallGoalCount, admitDefeat)
    };
    struct RewardItem : Message {
        int itemID = 0;
        int64_t itemNum = 0;
        MESSAGE_PART(RewardItem, itemID, itemNum)
    };

    std::string matchType, matchName, matchID, reason, matchStartDatetime, upateDatetime;
    int capacity = 0;
    std::vector<teamDetail> homeDetails;
    int rank = 0, leftRank = 0, star = 0, leftStar = 0;
    std::string dAccountID, dRoleID, dRoleName;
    int dRoleLevel = 0, dRoleVip = 0, dCapacity = 0;
    std::vector<teamDetail> awayDetails;
    int dRank = 0, dLeftScore = 0, dStar = 0, dLeftStar = 0, endState = 0, matchHome = 0, matchAway = 0;
    std::optional<battleResult> details;
    int matchStyle1 = 0, matchType1 = 0, matchPoint1 = 0;
    std::string formation, d_formation;
    int cupID = 0, myEloScore = 0, opEloScore = 0, myWaitTime = 0, opWaitTime = 0;
    std::vector<RewardItem> rewardItems;
    std::vector<BattleRecordShootData> shootDetails;
    MESSAGE(c2sBattleRecord,
        matchType, matchName, matchID, reason, matchStartDatetime, upateDatetime, capacity, homeDetails, rank, leftRank,
        star, leftStar, dAccountID, dRoleID, dRoleName, dRoleLevel, dRoleVip, dCapacity, awayDetails, dRank, dLeftScore,
        dStar, dLeftStar, endState, matchHome, matchAway, details, matchStyle1, matchType1, matchPoint1, formation,
        d_formation, cupID, myEloScore, opEloScore, myWaitTime, opWaitTime, rewardItems, shootDetails)
};

}  // namespace msg_struct
