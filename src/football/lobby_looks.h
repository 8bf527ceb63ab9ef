#pragma once
// What the lobby's scripts know of looks: kits, emblems, cards, figures, screens and buttons.
#include "football/controls.h"
#include "serialization/values.h"

/// Where a kit's pictures are, and where emblem, numbers, name and sponsor go on the shirt.
struct ClothConfigData {
    int template_id = 0, template_type = 0;
    std::string clothes_texture2d_N, clothes_texture2d_S, clothes_texture2d_E;
    vec2 upemblem, downemblem, upnum, downnum, backname, sponpor;
    float upemblem_scale = 0, downemblem_scale = 0, upnum_scale = 0, downnum_scale = 0, backname_scale = 0, sponsor_scale = 0;
    int upemlbem_rotate = 0, downemblem_rotate = 0, upnum_rotate = 0, downnum_rotate = 0, backname_rotate = 0, sponsor_rotate = 0;
    vec4 mat_teamemblem_up, mat_teamemblem_down, mat_teamsponsor;
    std::vector<int> battle_colorbar;
    vec4 mat_name, mat_num_up, mat_num_down;

    /// The picture of the kind "N", "S" or "E"; empty for others.
    std::string GetClothTexture2D(std::string_view clothType) const;
    /// Sets one of the vectors by its name. Anything else changes nothing.
    void SetVectorValue(std::string_view key, float x, float y, float z, float w);

    FIELDS(ClothConfigData,
        template_id, template_type, clothes_texture2d_N, clothes_texture2d_S, clothes_texture2d_E, upemblem, downemblem,
        upnum, downnum, backname, sponpor, upemblem_scale, downemblem_scale, upnum_scale, downnum_scale, backname_scale,
        sponsor_scale, upemlbem_rotate, downemblem_rotate, upnum_rotate, downnum_rotate, backname_rotate, sponsor_rotate,
        mat_teamemblem_up, mat_teamemblem_down, mat_teamsponsor, battle_colorbar, mat_name, mat_num_up, mat_num_down)
};

/// The kit of a team that the computer leads.
struct AIClothColorConfigData {
    int id = 0, cloth_type = 0, neck_id = 0;
    std::string cloth_color;
    int cloth_type_gk = 0, neck_id_gk = 0;
    std::string cloth_color_gk;
    FIELDS(AIClothColorConfigData, id, cloth_type, neck_id, cloth_color, cloth_type_gk, neck_id_gk, cloth_color_gk)
};

struct EmblemConfigData {
    int type = 0, id = 0;
    std::string resource, name, deviant;
    FIELDS(EmblemConfigData, type, id, resource, name, deviant)
};

struct EmblemConfigNew {
    int ID = 0, floorID = 0, patternID = 0;
    std::vector<colour> floorColor, patternColor;
    FIELDS(EmblemConfigNew, ID, floorID, patternID, floorColor, patternColor)
};

struct EmblemTeamConfigData {
    int id = 0, emblemfloor_id = 0;
    std::vector<colour> floorColor;
    int emblempattern_id = 0;
    std::vector<colour> patternColor;
    int emblemlist = 0;
    std::string icon_emblem;
    FIELDS(EmblemTeamConfigData, id, emblemfloor_id, floorColor, emblempattern_id, patternColor, emblemlist, icon_emblem)
};

/// A footballer's attributes as windows show them.
struct PlayerUIPropertys {
    std::vector<int> points;
    std::vector<std::string> names;
    std::vector<colour> colors;
    FIELDS(PlayerUIPropertys, points, names, colors)
};

/// A special move as windows show it.
struct SpmoveConfigItem {
    int id = 0;
    std::string name, info, icon, bg, gesture_icon;
    int active_spmove = 0;
    FIELDS(SpmoveConfigItem, id, name, info, icon, bg, gesture_icon, active_spmove)
};

/// The frames and colours of a footballer's card.
struct PlayerCardConfigData {
    int id = 0;
    std::string bigcard_icon1, bigcard_icon2, bigcard_color1, bigcard_color2;
    std::string fightcard_icon1, fightcard_icon2, fightcard_color1, fightcard_color2, bigcard_color3;
    std::string midcard_icon1, midcard_icon2, midcard_color1, midcard_chose, smallcard_icon1, info_panel_quality_bg;
    FIELDS(PlayerCardConfigData,
        id, bigcard_icon1, bigcard_icon2, bigcard_color1, bigcard_color2, fightcard_icon1, fightcard_icon2,
        fightcard_color1, fightcard_color2, bigcard_color3, midcard_icon1, midcard_icon2, midcard_color1, midcard_chose,
        smallcard_icon1, info_panel_quality_bg)
};

struct PlayerUIConfigData {
    std::string midCardSelectBg, lineupPos;
    FIELDS(PlayerUIConfigData, midCardSelectBg, lineupPos)
};

/// What figures do in the showroom.
struct PlayerUIAnimationConfigData {
    std::string ControllerName, CurActionName, CurActionPostName, PreActionName, ActionName, type;
    bool mirror = false;
    int weight = 0;
    bool onlyInHall = false, limitDrag = false;
    FIELDS(PlayerUIAnimationConfigData,
        ControllerName, CurActionName, CurActionPostName, PreActionName, ActionName, type, mirror, weight, onlyInHall,
        limitDrag)
};

struct PlayerUIAnimationConfigDataList {
    std::vector<PlayerUIAnimationConfigData> configs;
    FIELDS(PlayerUIAnimationConfigDataList, configs)
};

/// The parts of a figure.
struct ModelUnitData {
    std::string name, resMesh, resMat;
    FIELDS(ModelUnitData, name, resMesh, resMat)
};

/// Which edges of a device's screen no button may touch.
struct iphonex_devicesConfigData {
    std::string deviceModel;
    int left = 0, right = 0, up = 0, down = 0;
    FIELDS(iphonex_devicesConfigData, deviceModel, left, right, up, down)
};

// ---- the buttons on the screen, as their user has laid them out ----

using LuaCmdValue = CmdValue;

struct LuaLayout {
    int id = 0;
    std::string layout;
    float scale = 0;
    int delayFrameCount = 0;
    vec2 position;
    float alpha = 0;
    std::vector<CmdValue> values;
    FIELDS(LuaLayout, id, layout, scale, delayFrameCount, position, alpha, values)
};

struct LuaCmdTables {
    int keyGroup = 0, controllMode = 0;
    std::vector<LuaLayout> cmds;
    FIELDS(LuaCmdTables, keyGroup, controllMode, cmds)
};

struct key_function {
    float scale = 0;
    std::string stick_pos;
    float stick_scale = 0, stick_alpha = 0;
    bool use_fixed_stick = false;
    std::vector<LuaCmdTables> list;
    std::string guesture;
    FIELDS(key_function, scale, stick_pos, stick_scale, stick_alpha, use_fixed_stick, list, guesture)
};
