#include "net/protocol/match_report.h"

namespace sent = battle_struct;                        // most names stand for the match's own records, too

namespace {

template <class To, class From, class Convert> std::vector<To> each(const std::vector<From>& list, Convert convert) {
    std::vector<To> made;
    made.reserve(list.size());
    for (const From& one : list) made.push_back(convert(one));
    return made;
}

/// The counts stand in the order of their kinds.
sent::MatchDetailsPlayerCount counted(const std::array<int, 18>& counts) {
    sent::MatchDetailsPlayerCount made;
    const std::span<const Field> fields = sent::MatchDetailsPlayerCount::fieldList().fields;
    for (size_t i = 0; i < counts.size(); ++i) *static_cast<int*>(fields[i].of(&made)) = counts[i];
    return made;
}

sent::MatchDetailsPlayerData footballer(const MatchDetailsPlayerData& his) {
    return {.player_id = his.player_id, .playerEventCount = counted(his.playerEventCount), .position = his.position,
            .score = his.score};
}

sent::MatchDetailsShootData shot(const BattleRecord::MatchDetailsShootData& shot) {
    const size_t defenders = shot.defender_location.player_id ? 1 : 0;
    return {.shoot_time = shot.shoot_time, .shooter_location = shot.shoot_footballer,
            .ball_location = shot.ball_location, .gk_location = shot.gk_location,
            .defenders_location = std::vector(defenders, shot.defender_location), .defend_angle = shot.defend_angle,
            .shoot_type = shot.shoot_type, .shoot_dynamics = shot.shoot_dynamics,
            .shoot_des_point = shot.shoot_des_point, .ball_speed = shot.ball_speed, .gk_resp_frame = shot.gk_resp_time,
            .keep_ball_result = shot.keep_ball_result, .result = shot.result, .stop_by_door = shot.stop_by_door,
            .shooter_forward_angle = shot.shooter_forward_angle, .shooter_aread3d_id = shot.shooter_aread3d_id,
            .shoot_hit_result = shot.shoot_hit_result, .shoot_gk_plan = shot.shoot_gk_plan,
            .property_shoot = shot.property_shoot, .property_gk_saveball = shot.property_gk_saveball,
            .property_gk_controlball = shot.property_gk_controlball, .property_gk_reaction = shot.property_gk_reaction,
            .execute_miss = shot.execute_miss, .shoot_energy_action = shot.shoot_energy_action,
            .shooter_input_angle = shot.shooter_input_angle};
}

sent::MatchDetailsPassBallData pass(const BattleRecord::MatchDetailsPassBallData& pass) {
    return {.pass_ball_type = pass.type, .pass_ball_distance = pass.distance, .pass_ball_velocity = pass.velocity,
            .pass_ball_area3d_id = pass.area3d_id, .pass_ball_result = pass.result, .pass_ball_result2 = pass.result2,
            .player_id = pass.uid, .isBackPass = pass.isBackPass, .property_pass = pass.property_pass,
            .arrive_velocity = pass.arrive_velocity, .isOut = pass.isOut, .isFastPass = pass.isFastPass,
            .expectSuccess = pass.expectSuccess};
}

sent::MatchDetailsSubsData board(const MatchDetailsSubsData& board) {
    return {.cost_time = board.cost_time, .event_time = board.event_time, .type = board.type,
            .rest_count = board.rest_count, .players = board.players, .rest_time = board.rest_time,
            .auto_mode = board.auto_mode};
}

sent::MatchDetailsFoul foul(int defend) { return {.defend = defend}; }
sent::MatchDetailsDribbleCommonData dribble(int property) { return {.property = property}; }

sent::MatchDetailsTeamData side(const MatchDetailsTeamData& side) {
    return {.team_role_id = side.team_role_id,
            .players = each<sent::MatchDetailsPlayerData>(side.players, footballer),
            .goalkeeper = side.goalkeeper,
            .shoot = each<sent::MatchDetailsShootData>(side.shoot, shot),
            .dribble = side.dribble, .dribble_mistake = side.dribble_mistake, .stopping = side.stopping,
            .stopping_mistake = side.stopping_mistake,
            .pass = each<sent::MatchDetailsPassBallData>(side.pass, pass),
            .subs = each<sent::MatchDetailsSubsData>(side.subs, board),
            .foul = each<sent::MatchDetailsFoul>(side.foul, foul),
            .dribbleCommon = each<sent::MatchDetailsDribbleCommonData>(side.dribbleCommon, dribble),
            .action_id = side.action_id, .addBlendFrame = side.addBlendFrame,
            .addBlend_action_id = side.addBlend_action_id, .passFaultRelative = side.passFaultRelative,
            .shoot_plan_a_count = side.shoot_plan_a_count, .shoot_plan_b_count = side.shoot_plan_b_count,
            .shoot_plan_c_count = side.shoot_plan_c_count, .shoot_plan_d_count = side.shoot_plan_d_count,
            .spmoves = side.spmoves, .shoot_plan_e_count = side.shoot_plan_e_count};
}

sent::MatchDetailsData half(const MatchDetailsData& half) {
    return {.team_a = side(half.team_a), .team_b = side(half.team_b), .flagrantFoul = half.flagrantFoul};
}

}  // namespace

sent::MatchDetails toMessage(const MatchDetails& report) {
    return {.first_half = half(report.first_half), .second_half = half(report.second_half), .tag = report.tag,
            .accountId = report.accountId};
}
