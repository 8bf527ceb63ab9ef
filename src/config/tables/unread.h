#pragma once
// Rows of tables that the game itself does not read: the lobby's scripts and the tools that made the data know them.
#include "config/tables/animation.h"
#include "config/tables/camera.h"
#include "config/tables/columns.h"
#include "config/tables/pass.h"
#include "config/tables/stop_ball.h"

TABLE_ROW_AS(CameraConfigConfigItem, BattleCameraConfigConfigItem);
TABLE_ROW(ai_cloth_color_configConfigItem,
    (int, id, cloth_type, neck_id), (std::string, cloth_color), (int, cloth_type_gk, neck_id_gk),
    (std::string, cloth_color_gk));
TABLE_ROW(cloth_default_valueConfigItem,
    (int, id, template_id, font_id, nameFont_id, color1_1, color1_2, color1_3, color2_1, color2_2, color2_3, color3_1,
     color3_2, color3_3, color4_1, color4_2, color4_3, color5_1, color5_2, color5_3, color6_1, color6_2, color6_3,
     color7_1, color7_2, color7_3, color8_1, color8_2, color8_3, color9_1, color9_2, color9_3, color10_1),
    (int, color10_2, color10_3));
TABLE_ROW(emblem_configConfigItem, (int, type, id), (std::string, resource, name));
TABLE_ROW(emblem_listConfigItem,
    (int, id), (std::string, name, icon), (int, position, level, attr1), (XNumber, value1), (int, attr2),
    (XNumber, value2), (int, attr3), (XNumber, value3), (int, purchasePrice, SalePrice));
TABLE_ROW(emblem_page_openConfigItem, (int, id), (std::string, coin), (int, value));
TABLE_ROW(emblem_team_configConfigItem,
    (int, id, emblemfloor_id), (std::string, floor_color1, floor_color2), (int, emblempattern_id),
    (std::string, pattern_color1, pattern_color2), (int, emblemlist));
TABLE_ROW(emblem_unit_openConfigItem, (int, emblemposition, level, position, price));
TABLE_ROW(PlayerHighModelConfigItem,
    (std::string, modelName, root, head, cloth, arms, pants, legs, shoes, gloves, hands, body, glasses, eyes, other1,
     other2, other3, other4, other5, other6));
TABLE_ROW(PlayerLowModelConfigItem,
    (std::string, modelName, root, head, cloth, arms, pants, legs, shoes, gloves, hands, body, glasses, other1, other2,
     other3, other4, other5, other6));
TABLE_ROW(NarratorConditionConfigItem, (std::string, condition), (int, eventId));
TABLE_ROW(NarratorEventListConfigItem,
    (int, audiolist, type, weighting, single_cd), (bool, the_one), (std::string, adjective, subject));
TABLE_ROW(NarratorFunctionListConfigItem, (std::string, tag, function));
TABLE_ROW(guide_configConfigItem,
    (int, id, next_id, key_step, optional_step, match_step, guide_group),
    (std::string, content_talk, content_arrow, extra_window, guide_name));
TABLE_ROW(PassSpeedDataConfigItem, (int, id), (XNumber, height, distance, v_x, v_y, time));
TABLE_ROW_AS(passHighSpeedConfigItem, passHighHeadSpeedConfigItem);
TABLE_ROW_AS(StopBallActionCloseLineDataConfigItem, StopBallActionDataConfigItem);
TABLE_ROW_AS(StopBallThroughActionDataConfigItem, StopBallActionDataConfigItem);
TABLE_ROW(StealActionEmptyConfigItem, (int, speed, Angle), (std::string, anim_last));
TABLE_ROW_AS(FakeStealConfigItem, FakeHeadActionDataConfigItem);
TABLE_ROW_AS(FakeSlideTackleConfigItem, FakeHeadActionDataConfigItem);
TABLE_ROW(GkSavePenalty1ConfigItem, (IntList, ids_sucess, ids_catchoff));
TABLE_ROW(DribbleTrainKickAreaDataConfigItem,
    (int, id, (dribblelimit, .column = "dribblelimit ")), (bool, HighSpped),
    (int, foot, dribbleDirection_min, dribbleDirection_max, outDirection_min00, outDirection_min01, outDirection_min10,
     outDirection_min11, outDirection_max00, outDirection_max01, outDirection_max10, outDirection_max11,
     DribbleAcceleration_Normal),
    (XNumber, DribbleSpeedmin_Dirctionmin_00, DribbleSpeedmin_Dirctionmin_01, DribbleSpeedmin_Dirctionmin_10,
     DribbleSpeedmin_Dirctionmin_11, DribbleSpeedmin_Dirctionmax_00, DribbleSpeedmin_Dirctionmax_01,
     DribbleSpeedmin_Dirctionmax_10, DribbleSpeedmin_Dirctionmax_11), (int, DribbleAcceleration_SpdU),
    (XNumber, SpdUDribbleSpeedmin_Dirctionmin_00, SpdUDribbleSpeedmin_Dirctionmin_01,
     SpdUDribbleSpeedmin_Dirctionmin_10, SpdUDribbleSpeedmin_Dirctionmin_11, SpdUDribbleSpeedmin_Dirctionmax_00,
     SpdUDribbleSpeedmin_Dirctionmax_01, SpdUDribbleSpeedmin_Dirctionmax_10, SpdUDribbleSpeedmin_Dirctionmax_11),
    (bool, agile, stable), (int, TurnType, FirstChoice), (bool, autotraning));
TABLE_ROW(DribbleSpeedDataConfigItem, (XNumber, distance, time, speed, speed_fast));
TABLE_ROW(FreeMoveBlendTreeDataConfigItem,
    (int, id, condition), (XNumber, angle_low, angle_high), (std::string, name),
    (IntList, is_moveState_start, is_moveState_end, is_speedType_start, is_speedType_end));
TABLE_ROW(UrgencyStopActionConfigItem, (std::string, animName), (XNumber, angle_min, angle_max), (int, feet, rotate));
TABLE_ROW(BodyAnimationConfigItem, (std::string, name), (XNumber, durTime));
TABLE_ROW(BallInOutDataConfigItem, (std::string, name), (XNumber, ballInNormalizeTime, ballOutNormalizeTime));
TABLE_ROW_AS(ActionFitData_fixedConfigItem, ActionFitDataConfigItem);
TABLE_ROW(AnimationClipExportConfigItem, (std::string, name));
TABLE_ROW(AnimationClipMapSourceConfigItem, (int, aim_moveState), (std::string, idle, slow, normal, highspeed));
TABLE_ROW(AnimationClipMapSource2ConfigItem, (std::string, name), (int, animtype));
TABLE_ROW(ExitTimeConfigItem, (std::string, name, exittime));
TABLE_ROW(IKLockFootConfigItem, (std::string, name), (XNumber, left_begin, left_end, right_begin, right_end));
TABLE_ROW(LevelDefControlConfigItem, (int, levelDefControl, levelValue));
TABLE_ROW(LevelDefNoControlConfigItem, (int, levelDefNoControl, levelValue));
TABLE_ROW(buff_dataConfigItem, (int, id), (std::string, attr_list));
TABLE_ROW(PlayerAttributeConfigItem, (int, id), (std::string, res), (int, offset));
TABLE_ROW(QorShootTrainShootPosConfigItem, (int, id), (XVector2, shootPos), (XNumber, onGoalLimit));
TABLE_ROW(SpeedLimitTrainConfigItem, (int, id, hAngle), (XNumber, vAngle));
TABLE_ROW(practice_infoConfigItem, (int, id, order, next_id), (std::string, info_content));
TABLE_ROW(account_expConfigItem, (int, level, exp, total_exp), (IntList, mail_id_list), (int, post_id));
TABLE_ROW(account_headiconConfigItem, (int, id), (std::string, icon));
TABLE_ROW(growth_configConfigItem, (int, level, lv_reward_id, lv_task_1, lv_task_2), (std::string, icon, icon_on));
TABLE_ROW(vip_configConfigItem,
    (int, vip_lv, vip_exp, arena_friend_limit, arena_friendreceive_limit, iteam_capacity, reward_id, card_capacity));
TABLE_ROW(title_dataConfigItem,
    (int, id), (std::string, effect, name, desc, icon), (int, lv), (std::string, attr_change));
TABLE_ROW(reward_configConfigItem,
    (int, id), (std::string, item_list, footballer_list, card_list), (int, account_exp, footballer_exp),
    (std::string, source));
TABLE_ROW(active_rewardConfigItem, (int, id, type, active_point, reward_id), (std::string, info));
TABLE_ROW(task_configConfigItem,
    (int, id, main_type), (std::string, name, icon, info), (int, reward_id, type, request), (std::string, task_args),
    (int, next_id, lv, default_enable, once_task, show_progress), (std::string, Interface_jump));
TABLE_ROW(mail_configConfigItem,
    (int, id), (std::string, sender_name, title, content), (int, reward_id, auto_delete), (std::string, url, btn_text));
TABLE_ROW(post_configConfigItem, (int, id, world, personal, post, horn), (std::string, content));
TABLE_ROW(match_chatConfigItem, (int, id), (std::string, message), (int, message_icon));
TABLE_ROW(default_valueConfigItem, (int, id, type, intvalue), (XNumber, floatvalue), (std::string, stringvalue));
TABLE_ROW(tacticscard_configConfigItem, (int, id), (std::string, name, icon));
TABLE_ROW(eventConfigItem, (int, id), (int64_t, end_time), (std::string, title, content));
TABLE_ROW(event_local_matchConfigItem, (int, id, version), (std::string, reward_id, reason_name));
TABLE_ROW(time_eventConfigItem,
    (int, id, time_type), (std::string, start_date, start_time, end_date, end_time), (int, event_type),
    (std::string, event_params));
TABLE_ROW(ladder_battle_eventConfigItem, (int, id, odds), (std::string, content, content_params));
TABLE_ROW(ladder_buy_timeConfigItem, (int, buy_time, bought_number), (std::string, price));
TABLE_ROW(ladder_rewardConfigItem,
    (int, order_start, order_end, type, settlement_reward, battle_reward, battle_gold_reward_base));
TABLE_ROW(rank_configConfigItem,
    (int, id), (std::string, name, icon), (int, star_need, rank_reward, settlement_reward));
TABLE_ROW(rank_placement_configConfigItem, (int, wins, start_rank));
TABLE_ROW(localmatchConfigItem,
    (int, match_id, battle_type), (std::string, match_name, match_icon, cup_icon, condition), (int, score),
    (IntList, reward_id, team));
TABLE_ROW(localmatch_newsConfigItem, (int, newsid, news_type), (std::string, news_icon, content));
TABLE_ROW(localmatch_scoreConfigItem,
    (int, id, score_type, weight), (std::string, match_score, winteam_score, loseteam_score));
TABLE_ROW(Scout_configConfigItem, (int, id, type, reward_id, reward_num, odds));
TABLE_ROW(Scout_pack_configConfigItem, (int, id), (std::string, content, name, desc, icon));
TABLE_ROW(footballer_quality_grade_dataConfigItem,
    (int, quality, grade, next_grade_need_num, max_num), (std::string, item_cost));
TABLE_ROW(sell_player_configConfigItem, (int, quality, grade, expcard_num, transfer_point_base));
TABLE_ROW(train_configConfigItem,
    (int, id, type, effect_pos, train_lv), (std::string, name, info, icon), (int, obj, unlock_level, next_id),
    (std::string, lvup_cost, attr, attr_add));
TABLE_ROW(lineup_default_valueConfigItem,
    (int, id, formation_id, position1, position2, position3, position4, position5, position6, position7, position8,
     position9, position10, position11));
TABLE_ROW(error_code_mapConfigItem, (int, id), (std::string, chn, eng));
TABLE_ROW_AS(event_rankConfigItem, event_local_matchConfigItem);
// These have no packed form.
TABLE_ROW(cloth_template_configConfigItem, (int, id), (std::string, template_name1, template_name2, template_name3));
TABLE_ROW(GkSaveAreaConfigItem,
    (int, id, areaJudgeType), (std::string, holdTreeNameList, blockTreeNameList, missTreeNameList));
TABLE_ROW(AnimationClipMapConfigItem, (std::string, src_name, clip_name));
TABLE_ROW(MatchingBaseRewardConfigItem, (int, level, MatchingBaseExp, MatchingBaseCopper, MatchingBaseEmblemChip));
TABLE_ROW(shopItemTypeConfigItem, (std::string, TypeName, Class), (int, Type));
TABLE_ROW(lineuppage_openConfigItem, (int, id), (std::string, typeName), (int, cost));
TABLE_ROW(ErrorCodeMapConfigItem, (int, id), (std::string, error_name, chn, eng));
