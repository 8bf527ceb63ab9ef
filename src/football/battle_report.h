#pragma once
// What a match notes down for the server: it goes there with the result.
#include "football/match_state.h"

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
