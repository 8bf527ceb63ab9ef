// What rows work out of their columns.
#include <algorithm>

#include "config/cells.h"
#include "config/tables/coach.h"
#include "config/tables/dribble.h"
#include "config/tables/formation.h"
#include "config/tables/free_move.h"
#include "config/tables/lobby.h"
#include "config/tables/surroundings.h"
#include "config/tables/tackle.h"
#include "core/log.h"

// ---- dribbles ----

std::pair<XNumber, XNumber> DribbleKickAreaDataConfigItem::outDirections(XNumber x, XNumber y) const {
    const auto blend = [&](int at00, int at01, int at10, int at11) {
        return (1 - x) * (1 - y) * at00 + (1 - x) * y * at01 + x * (1 - y) * at10 + x * y * at11;
    };
    return {blend(outDirection_min00, outDirection_min01, outDirection_min10, outDirection_min11),
            blend(outDirection_max00, outDirection_max01, outDirection_max10, outDirection_max11)};
}

#define KICK_SPEED(prefix) \
    XIntMath::Lerp(getKickSpeed(prefix##min_00, prefix##min_01, prefix##min_10, prefix##min_11, x, y), \
                   getKickSpeed(prefix##max_00, prefix##max_01, prefix##max_10, prefix##max_11, x, y), dirFactor)

XNumber DribbleKickAreaDataConfigItem::getKickSpeed_Low(XNumber dirFactor, XNumber x, XNumber y) const {
    return KICK_SPEED(LowSpeedmin_Dirction);
}
XNumber DribbleKickAreaDataConfigItem::getKickSpeed_Normal(XNumber dirFactor, XNumber x, XNumber y) const {
    return KICK_SPEED(DribbleSpeedmin_Dirction);
}
XNumber DribbleKickAreaDataConfigItem::getKickSpeed_SpeedUp(XNumber dirFactor, XNumber x, XNumber y) const {
    return KICK_SPEED(SpdUDribbleSpeedmin_Dirction);
}
XNumber DribbleKickAreaDataConfigItem::getKickSpeed(TarKickSpeedType type, XNumber dirFactor, XNumber x,
                                                    XNumber y) const {
    if (type == TarKickSpeedType::SpeedUp) return getKickSpeed_SpeedUp(dirFactor, x, y);
    return type == TarKickSpeedType::Normal ? getKickSpeed_Normal(dirFactor, x, y) : getKickSpeed_Low(dirFactor, x, y);
}

// ---- running ----

void FreeMovesDataConfigItem::DataExtern() {
    const auto hashOf = [](std::string_view group, std::string& animation) {
        return animationHash(group, std::exchange(animation, {}));
    };
    name = {};
    anims_forward = animationHashes("Base.", std::exchange(animName, {}));
    anims_forward_small = animationHashes("Base.", std::exchange(animSmallStepName, {}));
    anim_backmove = hashOf("Base.", backMoveName);
    anim_idle_turn_anim = hashOf("Base.", idle_turn_anim);
    anim_stands = animationHashes("Base.", std::exchange(standType, {}));
    anim_hovermoveLeft = hashOf("Base.", Hovermove_L_anim);
    anim_hovermoveRight = hashOf("Base.", Hovermove_R_anim);
    anim_crossLeft = hashOf("Base.TransMove.", Cross_L_anim);
    anim_crossRight = hashOf("Base.TransMove.", Cross_R_anim);
    anim_crossBackLeft = hashOf("Base.TransMove.", BackCross_L_anim);
    anim_crossBackRight = hashOf("Base.TransMove.", BackCross_R_anim);

    listArea.clear();
    isTransMove = false;
    for (std::string_view sector : splitAt(movetype_sector, ';')) {
        if (movetype_sector.empty()) break;            // he always runs forwards
        CellEntry of(sector);
        AreaType& area = listArea.emplace_back();
        for (int* value : {&area.in_angle1, &area.in_angle2, &area.out_angle1, &area.out_angle2, &area.moveType})
            *value = of.whole();
        isTransMove = isTransMove || area.moveType != 1;
    }
    movetype_sector = {};
}

/// A value for each direction of the legs: ahead, to a side, back, ahead or back to a side.
static XNumber byDirection(MoveState state, XNumber ahead, XNumber side, XNumber back, XNumber cross, XNumber backCross) {
    switch (state) {
        using enum MoveState;
        case Null: case Idle: case ForwardMove: return ahead;
        case LeftHoverMove: case RightHoverMove: return side;
        case BackMove: return back;
        case CrossLeft: case CrossRight: return cross;
        case CrossBackLeft: case CrossBackRight: return backCross;
        default: return 0;
    }
}

XNumber FreeMovesDataConfigItem::GetSpeedNormal(MoveState state) const {
    return byDirection(state, forwardSpeed, hovermoveSpeed, backSpeed, crossSpeed, backcrossSpeed);
}
XNumber FreeMovesDataConfigItem::GetSpeedUpgrade(MoveState state) const {
    return byDirection(state, forwardSpeedupgrade, hovermoveSpeedupgrade, backSpeedupgrade, crossSpeedupgrade,
                       backcrossSpeedupgrade);
}
XNumber FreeMovesDataConfigItem::GetSpeedSlowDown(MoveState state) const {
    if (state <= MoveState::Idle) return 0;
    return byDirection(state, slowDownSpeedForward, SlowDownSpeedHover, slowDownSpeedBackMove, slowDownSpeedCross,
                       slowDownSpeedBackCross);
}

void FreeMoveLoopActionCutinPointConfigItem::Init() {
    config_speed.clear();
    config_range.clear();
    for (std::string_view entry : splitAt(step_length, ';')) {
        CellEntry of(entry);
        StepLengthAndLength& step = config_speed.emplace_back();
        for (XNumber* value : {&step.speed, &step.stepLengthDown, &step.stepLength}) *value = of.number();
    }
    for (std::string_view entry : splitAt(cutin_point, ';')) {
        CellEntry of(entry);
        StepRange& range = config_range.emplace_back();
        for (XNumber* value : {&range.rangeDown, &range.rangeUp}) *value = of.number();
    }
    step_length = cutin_point = {};
}

// ---- formations ----

void FormationCoverConfigItem::Init() {
    listlistFormation.assign(cover.size(), {});
    for (size_t point = 0; point < cover.size(); ++point) {
        const IntList& cells = cover[point];
        if (cells.size() % 2) throw std::invalid_argument("cover" + std::to_string(point) + ": a line without a side");
        for (size_t i = 0; i < cells.size(); i += 2) {
            const FormationLine line{cells[i]};
            const FormationSide side{cells[i + 1]};
            listlistFormation[point].push_back({FormationPoint(point), line, side});
        }
    }
}

static bool isNoRule(std::string_view text) { return wholeNumber<int>(text) == -1; }

void FormationAttackTranspositionConfigItem::Init() {
    if (controller.size() < 2) throw std::invalid_argument("the controller has no cell");
    key = id * 100 + controller[0] * 10 + controller[1];
    listData.clear();
    for (const auto& line : position) {
        for (const std::string& text : line) {
            auto& data = listData.emplace_back();
            if (isNoRule(text)) continue;
            const auto groups = splitAt(text, ';');
            data.emplace();
            CellEntry first(groups[0]);
            FormationTitle& title = data->title;
            for (XNumber* value : {&title.dis_min, &title.dis_max, &title.dis_rate, &title.n}) *value = first.number();
            for (size_t i = 1; i < groups.size(); ++i) {
                constexpr int anywhere = 99;
                CellEntry of(groups[i]);
                FormationStruct& change = data->datas.emplace_back();
                change.line1 = of.as<FormationLine>();
                change.side1 = of.as<FormationSide>();
                const int line2 = of.whole(), side2 = of.whole();
                const bool free = line2 == anywhere || side2 == anywhere;
                change.line2 = free ? FormationLine::AllLine : FormationLine(line2);
                change.side2 = free ? FormationSide::AllPosition : FormationSide(side2);
            }
        }
    }
    position = {};
}

void FormationCommonTranspositionConfigItem::Init() {
    for (size_t i = 0; i < data.size(); ++i) {
        data[i].clear();
        if (isNoRule(commonTransposition[i])) continue;
        for (std::string_view group : splitAt(commonTransposition[i], ';')) {
            CellEntry of(group);
            FormationData& pair = data[i].emplace_back();
            pair.m1 = of.as<FormationLine>();
            pair.n1 = of.as<FormationSide>();
            pair.m2 = of.as<FormationLine>();
            pair.n2 = of.as<FormationSide>();
            for (XNumber* distance : {&pair.dis1, &pair.dis2, &pair.dis3, &pair.dis4}) *distance = of.number();
        }
    }
    commonTransposition = {};
}

// ---- steals ----

XNumber StealSpeedDataConfigItem::getSpeed(StealMode mode) const {
    switch (mode) {
        case StealMode::Auto: return speed_auto;
        case StealMode::Manual: return speed_manaul;
        case StealMode::Dribble: return speed_dribble;
        default: XLogger::LogError("错误的抢断类型训练值"); return 0;
    }
}

// ---- commentary ----

void NarratorEventConfigItem::InitAudios() {
    const auto clips = [](std::string_view text, size_t most) {
        IntList ids;
        if (text.empty() || text == "0") return ids;
        const auto parts = splitAt(text, ',');
        if (parts.size() <= most) for (std::string_view part : parts) ids.push_back(listedNumber(part));
        return ids;
    };
    units.clear();
    for (std::string_view way : splitAt(audiolist, '|')) {
        const auto parts = splitAt(way, ';');
        if (parts.size() != 3) continue;
        AudioUnit& unit = units.emplace_back();
        unit.prefixAudios = clips(parts[0], 2);
        unit.playerAudios = clips(parts[1], parts[1].npos);
        const auto suffix = splitAt(parts[2], ':');
        if (suffix.size() == 4) {
            unit.suffixAudios = {listedNumber(suffix[0])};
            unit.weight = listedNumber(suffix[1]);
            unit.cd = listedNumber(suffix[2]);
            unit.onlyOne = suffix[3] == "1";
        } else {
            unit.suffixAudios = clips(parts[2], 2);
            unit.weight = 100;
        }
    }
    audiolist = comment = {};
}

std::string NarratorEventConfigItem::ToString() const {
    constexpr std::string_view pattern = "type: {0}, priority: {1}, delay: {2}, cdTime: {3}, audiolist: {4}";
    return formatText(pattern, type, priority, delay, cdTime, audiolist);
}

// ---- the lobby ----

PlayerPropertyConfigData FootballerConfigItem::card() const {
    PlayerPropertyConfigData card;
    card.ID = card.narrate_id = ID;
    card.high_model = card.low_model = std::to_string(ID);       // he looks like himself, in the lobby and on the pitch
    card.name = name;
    card.cloth_name = card.name_exam = cloth_name;
    card.number = card.model_number = number;
    card.height = height;
    card.weight = weight;
    card.expert_foot = expert_foot;
    card.runActionType = card.DribbleBeat = 1;         // as most do
    card.RunPose = height > 187;                       // tall men run upright
    card.good_at = good_at;
    card.may_at = may_at;
    card.spmove_list = spmove_list;
    card.position_type = good_at == "GK";
    card.head_icon = "head_" + std::to_string(ID);
    card.FootIcon = expert_foot == 1 ? "foot_left" : "foot_right";
    const int ratings[] = {RATINGS()};
    for (int i = 0; i < static_cast<int>(PropertyType::max); ++i) {
        const PropertyType type{i};
        card.rating(type) = ratings[i];
        const Field* base = findField(card.fieldList(), "base_" + std::string(nameOf(type)));
        *static_cast<int*>(base->of(&card)) = ratings[i];
    }
    // Everybody knows the tricks; the better he dribbles, the better they are.
    card.fancy_id_list = {1, 2, 3, 4};
    card.fancy_level_list.assign(card.fancy_id_list.size(), std::clamp((dribble - 200) / 25, 0, 3));
    return card;
}

// ---- scripts of the coach mode ----

/// The numbers of each part: a line, a side, and what belongs to that place.
static std::vector<std::vector<int>> placesIn(std::string_view cell) {
    std::vector<std::vector<int>> parts;
    if (cell.empty() || cell == "0") return parts;
    for (const std::string_view part : splitAt(cell, ';')) {
        std::vector<int>& numbers = parts.emplace_back();
        for (const std::string_view number : splitAt(part, ',')) numbers.push_back(listedNumber(number));
        if (numbers.size() < 2) throw std::invalid_argument(quoted(cell) + " is no list of places");
    }
    return parts;
}

void CoachScriptReplacementConfigItem::Init() {
    const auto places = [](std::string_view cell) {
        std::vector<FormationConfig> all;
        for (const std::vector<int>& part : placesIn(cell))
            all.push_back({.line = part[0] == -1 ? FormationLine::AllLine : FormationLine(part[0]),
                           .side = part[1] == -1 ? FormationSide::AllPosition : FormationSide(part[1])});
        return all;
    };
    event1Places = places(event1_player_position);
    event2Places = places(event2_player_position);
    preferredZones.clear();
    for (const std::vector<int>& part : placesIn(limit_zone))
        preferredZones.push_back(
            {{.line = FormationLine(part[0]), .side = FormationSide(part[1])}, {part.begin() + 2, part.end()}});
}
