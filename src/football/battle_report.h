#pragma once
// What a match notes down for the server: it goes there with the result.
#include "football/match_state.h"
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

/// A footballer who came on or went off.
struct changePlayerInBattle {
    int footballer_id = 0;                             ///< his card
    std::string name;
    int changeType = 0;                                ///< 1 on, 2 off
    int changeTime = 0;                                ///< milliseconds on the match clock
    FIELDS(changePlayerInBattle, footballer_id, name, changeType, changeTime)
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
    struct LocationData { int player_id = 0, location = 0; };   ///< a footballer's card, and his cell of the pitch

    struct MatchDetailsShootData {
        std::string shoot_team_roleid;                 ///< the account of the shooter's side; empty: no shot
        int shoot_time = 0;                            ///< whole seconds of match time
        LocationData shoot_footballer, gk_location;
        std::vector<LocationData> defenders_location;  ///< who marked the shooter
        int ball_location = 0;                         ///< its cell
        int defend_angle = 0, shoot_type = 0;
        int shoot_dynamics = 0, shoot_energy_action = 0;   ///< raw; 0 to 100
        int shoot_des_point = 0;                       ///< the part of the goal
        XVector3 ball_speed;
        int gk_resp_time = 0;                          ///< raw
        int keep_ball_result = 0, result = 0, stop_by_door = 0;
        int shooter_forward_angle = 0, shooter_input_angle = 0;   ///< degrees
        int shooter_aread3d_id = 0;                    ///< row of the touch
        int shoot_hit_result = 0, shoot_gk_plan = 0, execute_miss = 0;   ///< as it was drawn, see `ShootDefendData`
        int property_shoot = 0, property_gk_saveball = 0, property_gk_controlball = 0, property_gk_reaction = 0;
    };
    struct MatchDetailsPassBallData {
        std::string role_id;                           ///< the account of the passer's side; empty: no pass
        int uid = 0;                                   ///< the passer's card
        int type = 0, distance = 0;
        XVector3 velocity;
        int area3d_id = 0;                             ///< row of the touch
        int result = 0;
    };
    /// Why a pass could go wrong: the way he faced, and how his body was placed to the ball.
    struct MatchDetailsPassFaultRelative {
        int angle = 0, judgeAngle = 0;                 ///< from the touch to the pass, and the limit for it
        int hipy = 0, distance = 0, bally = 0;
    };
};
