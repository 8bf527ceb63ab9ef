#pragma once
// What else must be known of animations.
#include "config/tables/columns.h"

/// Speeds at the start and end of an action, at the four corners of its blend. Below 32 m/s.
TABLE_ROW(ActionFitDataConfigItem,
    (std::string, name), (XNumber, hip), (XVector3, chest), (int, foot_force), (XVector3, foot_left, foot_right),
    (XVector2, vel_start_x0y0, vel_start_x0y1, vel_start_x1y0, vel_start_x1y1, vel_end_x0y0, vel_end_x0y1,
     vel_end_x1y0, vel_end_x1y1));

TABLE_ROW(ActionSpeedDataConfigItem, (std::string, name), (XNumber, ActionSpeed), (NumberList, ModiffiedSpeed));

/// The agile animations.
TABLE_ROW(AgileTimeConfigItem, (std::string, name));

/// The share of an animation after which body and head may turn to the ball, by goal.
TABLE_ROW(IKDataConfigItem, (int, goalid), (XNumber, duration));

/// Animations whose feet are left alone.
TABLE_ROW(ikup_nostable_animelistConfigItem, (std::string, anime_list));

/// When an animation may be broken off. Three lists run side by side; `timeline` rises to 1.
TABLE_ROW(InterruptDataConfigItem, (std::string, name), (NumberList, timeline), (IntList, interruptline, footline));

/// Which kinds of touch may break off a goal, before and after its kick.
TABLE_ROW(InterrupGoalListConfigItem,
    (int, goal_type), (IntList, inter_anim_type_list_before, inter_anim_type_list_after));
