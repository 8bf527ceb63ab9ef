#pragma once
// What the match asks the lobby's scripts for. Scripts fill these by the names of their fields.
#include "football/formation.h"
#include "math/vectors.h"
#include "serialization/values.h"

#define ELEVEN(name) \
    name##1, name##2, name##3, name##4, name##5, name##6, name##7, name##8, name##9, name##10, name##11
#define SLOT_POSITION(c, name) FormationPosition name{};

/// A value that the game's designers may change.
struct DefaultValueData {
    int id = 0, type = 0, intvalue = 0;
    float floatvalue = 0;
    std::string stringvalue;
    FIELDS(DefaultValueData, id, type, intvalue, floatvalue, stringvalue)
};

/// Who takes the set pieces of a formation, unless the player chose others.
struct FormationConfigData {
    int id = 0;
    int default_penalty_player = 0, default_frontfreekick_player = 0, default_backfreekick_player = 0;
    int default_leftcorner_player = 0, default_rightcorner_player = 0, default_farfreekick_player = 0;
    FIELDS(FormationConfigData,
        id, default_penalty_player, default_frontfreekick_player, default_backfreekick_player,
        default_leftcorner_player, default_rightcorner_player, default_farfreekick_player)
};

/// The eleven slots of a formation: where they lie on the formation screen, and which positions they are.
struct FormationUIConfigData {
    int id = 0;
    std::string name, type_name;
    int typeId = 0;
    XVector2 ELEVEN(p), ELEVEN(sp);
    EACH(SLOT_POSITION, , ELEVEN(pt))
    std::string ELEVEN(pts);                           ///< the positions' names as they are shown

    // Slots are counted from 0, and one that does not exist lies far away and has no position.
    XVector2 GetPositionByIndex(int index) const;
    XVector2 GetSPositionByIndex(int index) const;
    FormationPosition GetPlayerFormationPositionByIndex(int index) const;
    std::string GetPlayerFormationPositionStrByIndex(int index) const;

    // For scripts, which name the coordinates "p1" to "sp11" and count slots from 1. Anything else changes nothing.
    void SetVectorValue(std::string_view key, float x, float y);
    void SetFormationPosition(int slot, std::string_view position);

    FIELDS(FormationUIConfigData, id, name, type_name, typeId, ELEVEN(p), ELEVEN(sp), ELEVEN(pt), ELEVEN(pts))
};

/// A team that the computer leads.
struct AITeamConfigData {
    int id = 0, ai_level = 0, ai_team_level_id = 0;
    float ai_team_propertycoefficient = 0;
    int ai_formation_id = 0;
    std::string team_full_name_na, team_full_name;     ///< the second where the language is simplified Chinese
    int cloth_color = 0, emblem_id = 0, sponsor_id = 0, numberfont = 0, namefont = 0, avatar_box = 0, ball_id = 0;
    int playground_id = 0;
    std::string ELEVEN(player), player12, player13, player14, player15, player16, player17, player18;
    std::vector<int> replaceIds;
    int titleBoxId = 0, titlePrefixId = 0, titleSuffixId = 0;
    FIELDS(AITeamConfigData,
        id, ai_level, ai_team_level_id, ai_team_propertycoefficient, ai_formation_id, team_full_name_na, team_full_name,
        cloth_color, emblem_id, sponsor_id, numberfont, namefont, avatar_box, ball_id, playground_id, ELEVEN(player),
        player12, player13, player14, player15, player16, player17, player18, replaceIds, titleBoxId, titlePrefixId,
        titleSuffixId)
};

/// The rules of a kind of game. All are 1 for yes, except the length.
struct MatchPropertyConfig {
    int match_type = 0;
    int stop = 0, emoji = 0, exchange = 0, distantview = 0, penalty = 0, quit = 0, trusteeship = 0, giveup = 0;
    int matchtime = 0;                                 ///< seconds
    int hide_btn = 0, match_negative = 0, playback_restart = 0, dynamic_ai_enable = 0;
    FIELDS(MatchPropertyConfig,
        match_type, stop, emoji, exchange, distantview, penalty, quit, trusteeship, giveup, matchtime, hide_btn,
        match_negative, playback_restart, dynamic_ai_enable)
};

/// A step of the tutorial.
struct StoryGuideConfigData {
    int id = 0;
    std::string name, logName, info, info_ui, guideInfo;
    std::vector<std::string> text_failed;
    int summary = 0;
    std::string opentalk;
    int musicId = 0, whistlerId = 0, passSoundId = 0;
    FIELDS(StoryGuideConfigData,
        id, name, logName, info, info_ui, guideInfo, text_failed, summary, opentalk, musicId, whistlerId, passSoundId)
};

/// The referee's kit, which differs from both teams'.
struct RefereeClothColors {
    int clothId = 1;
    std::vector<colour> colors = std::vector(10, colour::white());
    void setColor(int index, float r, float g, float b);                     ///< 0 to 255
    FIELDS(RefereeClothColors, clothId, colors)
};
