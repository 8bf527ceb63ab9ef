#pragma once
// What a match notes down for the server: it goes there with the result.
#include <array>

#include "football/match_state.h"
#include "football/player_change.h"
#include "football/sides.h"
#include "math/vectors.h"

/// The events of a match, gathered by their kinds.
struct ExBattleInfo {
    ENUM_INSIDE(EventType,
        Goal = 1, LongShootGoal, HeadGoal, FreekickGoal, PenaltyGoal, AssistGoal, Cornerkick, Freekick,
        SlidetackleSuccess, GKCatchSuccess, PassSuccess, ChangeComplete, YellowCard, RedCard, ControlballTime)
    struct Info {
        int FootballerID = 0;                          ///< his card
        std::string FootballerPosition;
        int GaolOrder = 0;                             ///< how many goals his side had, this one included
        int ControlTime = 0;                           ///< seconds with the ball
        int TriggerTime = 0;                           ///< seconds on the match clock
        FIELDS(Info, FootballerID, FootballerPosition, GaolOrder, ControlTime, TriggerTime)
    };
    struct EventInfo {
        EventType Type{};
        std::vector<Info> Infos;
        FIELDS(EventInfo, Type, Infos)
    };

    std::vector<EventInfo> EventInfos;                 ///< in the order in which each kind first happened
    FIELDS(ExBattleInfo, EventInfos)
};

/// What the user asked of his footballers in one half, by the goals that came of it.
struct MatchDetailsCommandData {
    int pass_count = 0, pass_high_count = 0, pass_through_count = 0, pass_through_high_count = 0;
    int shoot_count = 0, shoot_push_count = 0, shoot_flip_count = 0;
    int manual_switch_count = 0, slide_tackle_count = 0, side_defence_Count = 0;
    FIELDS(MatchDetailsCommandData,
        pass_count, pass_high_count, pass_through_count, pass_through_high_count, shoot_count, shoot_push_count,
        shoot_flip_count, manual_switch_count, slide_tackle_count, side_defence_Count)
};

/// A side played passively: when, and what followed.
struct PassivePlay {
    HalfType half{};
    int frame = 0, dealType = 0;
    FIELDS(PassivePlay, half, frame, dealType)
};

/// How a shot and the goalkeeper's answer went.
struct ShootDefendData {
    int shootSuccess = 0, shootPlan = 0, gk_catch = 0, gk_plan_miss = 0;
    FIELDS(ShootDefendData, shootSuccess, shootPlan, gk_catch, gk_plan_miss)
};

/// What the report needs of the shot and the pass that are on their way. The goals that play and save them fill these
/// in; once it is clear what has become of one, it goes into the report and is emptied. No rule reads them.
struct BattleRecord {
    struct LocationData {
        int player_id = 0, location = 0;               ///< a footballer's card, and his cell of the pitch
        FIELDS(LocationData, player_id, location)
    };

    struct MatchDetailsShootData {
        TeamCamp shoot_team{};
        int shoot_time = 0;                            ///< whole seconds of match time
        LocationData shoot_footballer, gk_location;    ///< without a shooter there is no shot
        LocationData defender_location;                ///< who marked him, if anybody did
        int ball_location = 0;                         ///< its cell
        int defend_angle = 0;
        int shoot_type = 0;                            ///< 10 from play, 20 free kick, 30 corner, 40 to 60 by its goal
        int shoot_dynamics = 0, shoot_energy_action = 0;   ///< raw, of 1 and of 100
        int shoot_des_point = 0;                       ///< the part of the goal
        XVector3 ball_speed;
        int gk_resp_time = 0;                          ///< raw
        int keep_ball_result = 0, result = 0, stop_by_door = 0;
        int shooter_forward_angle = 0, shooter_input_angle = 0;   ///< raw degrees
        int shooter_aread3d_id = 0;                    ///< row of the touch
        int shoot_hit_result = 0, shoot_gk_plan = 0, execute_miss = 0;   ///< as it was drawn, see `ShootDefendData`
        int property_shoot = 0, property_gk_saveball = 0, property_gk_controlball = 0, property_gk_reaction = 0;
        FIELDS(MatchDetailsShootData,
            shoot_team, shoot_time, shoot_footballer, gk_location, defender_location, ball_location, defend_angle,
            shoot_type, shoot_dynamics, shoot_energy_action, shoot_des_point, ball_speed, gk_resp_time,
            keep_ball_result, result, stop_by_door, shooter_forward_angle, shooter_input_angle, shooter_aread3d_id,
            shoot_hit_result, shoot_gk_plan, execute_miss, property_shoot, property_gk_saveball, property_gk_controlball,
            property_gk_reaction)
    };
    struct MatchDetailsPassBallData {
        int uid = 0;                                   ///< the passer's card; 0: no pass
        /// 1 ground, 2 high, 3 through, 4 high through, 5 headed, 6 headed high, 7 a cross whose end was decided before.
        int type = 0;
        int distance = 0;                              ///< raw
        XVector3 velocity, arrive_velocity;
        int area3d_id = 0;                             ///< row of the touch
        int result = 0, result2 = 0;
        int property_pass = 0;
        bool isBackPass = false, isOut = false, isFastPass = false, expectSuccess = false;
        FIELDS(MatchDetailsPassBallData,
            uid, type, distance, velocity, arrive_velocity, area3d_id, result, result2, property_pass, isBackPass,
            isOut, isFastPass, expectSuccess)
    };
    /// Why a pass could go wrong: the way he faced, and how his body was placed to the ball. All raw.
    struct MatchDetailsPassFaultRelative {
        int angle = 0, judgeAngle = 0;                 ///< from the touch to the pass, and the limit for it
        int hipy = 0, distance = 0, bally = 0;
        FIELDS(MatchDetailsPassFaultRelative, angle, judgeAngle, hipy, distance, bally)
    };
};

// ---- the report: what each side did in each half. Footballers stand in it with their cards ----

struct MatchDetailsPlayerData {
    int player_id = 0, score = 0;
    std::array<int, 18> playerEventCount{};            ///< how often each `PlayerEventType` happened, from 1
    std::vector<XVector3> position;                    ///< every 80 frames, as if his side played from the left
    FIELDS(MatchDetailsPlayerData, player_id, score, playerEventCount, position)
};
struct MatchDetailsGoalKeeperData {
    int ball_location = 0;
    BattleRecord::LocationData gk_location;
    int keep_ball_result = 0, keep_ball_area3d_id = 0; ///< 1 held, 2 parried, 3 missed; row of the touch
    FIELDS(MatchDetailsGoalKeeperData, ball_location, gk_location, keep_ball_result, keep_ball_area3d_id)
};
struct MatchDetailsDribbleData {
    int player_id = 0, dribble_distance = 0, dribble_frame_count = 0;
    FIELDS(MatchDetailsDribbleData, player_id, dribble_distance, dribble_frame_count)
};
struct MatchDetailsDribbleMistakeData {
    int player_id = 0, dribble_speed_fit = 0, ball_out_normal_dir_mistake_rate = 0;
    XVector3 dribble_kick_forward_fit;
    int property = 0;
    FIELDS(MatchDetailsDribbleMistakeData,
        player_id, dribble_speed_fit, ball_out_normal_dir_mistake_rate, dribble_kick_forward_fit, property)
};
struct MatchDetailsStopBallData {
    int player_id = 0, stop_ball_area_id = 0, match_frame_index = 0;
    XVector3 stop_ball_velocity_fit_before, stop_ball_velocity_fit_after;
    int property_control = 0, stopball_type = 0;       ///< 1 normal, 2 protected, 3 a fast ball
    FIELDS(MatchDetailsStopBallData,
        player_id, stop_ball_area_id, match_frame_index, stop_ball_velocity_fit_before, stop_ball_velocity_fit_after,
        property_control, stopball_type)
};
struct MatchDetailsStopBallMistakeData {
    int player_id = 0, stop_mistake_type = 0, match_frame_index = 0, stop_mistake_pass_type = 0, property_control = 0;
    FIELDS(MatchDetailsStopBallMistakeData,
        player_id, stop_mistake_type, match_frame_index, stop_mistake_pass_type, property_control)
};
struct MatchDetailsSubsPlayerData {
    int id = 0, power_max = 0, yellow_card_num = 0;
    bool hadSubs = false;                              ///< he cannot play any more
    FIELDS(MatchDetailsSubsPlayerData, id, power_max, yellow_card_num, hadSubs)
};
struct MatchDetailsSubsData {
    int cost_time = 0, event_time = 0;                 ///< seconds of the match, and on its clock
    int type = 0;                                      ///< board opened 1, closed 2; the computer looks 3, is asked 4
    int rest_count = 0, rest_time = 0, auto_mode = 0;
    std::vector<MatchDetailsSubsPlayerData> players;
    FIELDS(MatchDetailsSubsData, cost_time, event_time, type, rest_count, rest_time, auto_mode, players)
};
struct MatchActionData {
    int actionId = 0, playerId = 0, frameIndex = 0;
    FIELDS(MatchActionData, actionId, playerId, frameIndex)
};
struct MatchSPMoveData {
    int spmoveId = 0, count = 0;
    FIELDS(MatchSPMoveData, spmoveId, count)
};

struct MatchDetailsTeamData {
    std::string team_role_id;                          ///< the account
    std::vector<MatchDetailsPlayerData> players;
    std::vector<MatchDetailsGoalKeeperData> goalkeeper;
    std::vector<BattleRecord::MatchDetailsShootData> shoot;
    std::vector<MatchDetailsDribbleData> dribble;
    std::vector<MatchDetailsDribbleMistakeData> dribble_mistake;
    std::vector<MatchDetailsStopBallData> stopping;
    std::vector<MatchDetailsStopBallMistakeData> stopping_mistake;
    std::vector<BattleRecord::MatchDetailsPassBallData> pass;
    std::vector<MatchDetailsSubsData> subs;
    std::vector<int> foul;                             ///< whether he defended, for each
    std::vector<int> dribbleCommon;                    ///< how well each who played a dribble can
    std::vector<MatchActionData> action_id;            ///< feints
    std::vector<int> addBlend_action_id;
    int addBlendFrame = 0;
    std::vector<BattleRecord::MatchDetailsPassFaultRelative> passFaultRelative;
    std::vector<MatchSPMoveData> spmoves;
    /// Shots below the bar, and between the posts too; that were too hard for the goalkeeper; how many of these ended
    /// with him or in the goal; that a footballer stopped before.
    int shoot_plan_a_count = 0, shoot_plan_b_count = 0, shoot_plan_c_count = 0, shoot_plan_d_count = 0,
        shoot_plan_e_count = 0;
    FIELDS(MatchDetailsTeamData,
        team_role_id, players, goalkeeper, shoot, dribble, dribble_mistake, stopping, stopping_mistake, pass, subs,
        foul, dribbleCommon, action_id, addBlend_action_id, addBlendFrame, passFaultRelative, spmoves,
        shoot_plan_a_count, shoot_plan_b_count, shoot_plan_c_count, shoot_plan_d_count, shoot_plan_e_count)
};
struct MatchDetailsData {
    MatchDetailsTeamData team_a, team_b;
    std::vector<int> flagrantFoul;                     ///< frames in which the user's side committed one
    FIELDS(MatchDetailsData, team_a, team_b, flagrantFoul)
};
struct MatchDetails {
    MatchDetailsData first_half, second_half;
    std::string tag;                                   ///< a `FrameSyncType`
    int64_t accountId = 0;                             ///< of the user
    FIELDS(MatchDetails, first_half, second_half, tag, accountId)
};
