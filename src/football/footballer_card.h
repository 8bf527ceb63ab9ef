#pragma once
// Everything that the match and its windows know about one footballer.
#include "football/properties.h"
#include "math/number.h"
#include "serialization/exact_values.h"

// A footballer's 33 ratings, in the order of `PropertyType`.
#define RATINGS(prefix) \
    prefix##strong, prefix##sp, prefix##accelerate, prefix##speed, prefix##jump, prefix##flexible, prefix##balance, \
    prefix##tackling, prefix##dribble, prefix##controlball, prefix##mark, prefix##steals, prefix##passcross, \
    prefix##passshort, prefix##passlong, prefix##shoot, prefix##shootlong, prefix##shoothigh, prefix##shootstrong, \
    prefix##radian, prefix##head, prefix##freekick, prefix##penalty, prefix##tactical, prefix##station, prefix##view, \
    prefix##reaction, prefix##porgress, prefix##gk_bigfoot, prefix##gk_saveball, prefix##gk_controlball, \
    prefix##gk_station, prefix##gk_reaction
#define RATING_MEMBER(c, name) int name = 0;

/// A footballer's card. Each team of a match has its own copies, so that changes never reach the lobby's cards.
struct PlayerPropertyConfigData {
    int ID = 0;                                        ///< of the card's template
    std::string name;                                  ///< shown where the language is simplified Chinese
    int narrate_id = 0;                                ///< by which the commentary knows him
    std::string cloth_name;                            ///< on the shirt, and shown in all other languages
    std::string name_exam;                             ///< shown in audit mode
    int number = 0, model_number = 0;                  ///< on the shirt; on the shirt of the model
    std::string high_model, low_model, head_icon, half_icon, edition_icon;
    int card_id = 0;
    std::vector<int> spmove_list;                      ///< special moves
    std::vector<int> fancy_id_list, fancy_level_list;  ///< gesture moves and the level of each
    XNumber height, weight;
    int runActionType = 0, expert_foot = 0;
    std::string good_at, may_at;                       ///< his best and second position
    int position_type = 0;                             ///< 1: goalkeeper
    EACH(RATING_MEMBER, , RATINGS())                   ///< as they count in this match
    EACH(RATING_MEMBER, , RATINGS(base_))
    int DribbleBeat = 0, RunPose = 0;
    std::vector<int> same_id;                          ///< other cards of the same man
    std::string cloth_type;
    int score = 0, viewScore = 0, level = 0, grade = 0;
    // What only windows show.
    std::string midCardSelectBg, FootIcon, qualityBgSmall;
    std::vector<std::string> bestList, betterList, goodList;
    std::vector<int> gkPoints, notGkPoints;

    int& rating(PropertyType type);
    int rating(PropertyType type) const { return const_cast<PlayerPropertyConfigData*>(this)->rating(type); }
    bool isGoodAtGK() const { return position_type == 1; }

    /// Raises one of the 66 ratings by its name, up to `cap`. Unknown names change nothing.
    void setPropertyValue(std::string_view key, int value, int addValue, int cap);
    /// Multiplies the ratings and rounds them towards zero, up to `cap`. The base ratings stay.
    void scale(XNumber ratio, int cap);
    void LimitParam(int cap);
    /// Sets all ratings; -1 changes nothing.
    void setValue(int value);

    static constexpr bool storedAsValue = true;
    FIELDS(PlayerPropertyConfigData,
        ID, name, narrate_id, cloth_name, name_exam, number, model_number, high_model, low_model, head_icon, half_icon,
        edition_icon, card_id, spmove_list, height, weight, runActionType, expert_foot, good_at, may_at, position_type,
        RATINGS(), RATINGS(base_), same_id, cloth_type, score, viewScore, level, grade, FootIcon, qualityBgSmall,
        RunPose, DribbleBeat, midCardSelectBg, bestList, betterList, goodList, gkPoints, notGkPoints, fancy_id_list,
        fancy_level_list)
};
