/*
 * Defines what client and server say to each other about choosing line-ups, raising footballers
 * and handling tactic cards. A c2s struct is a request and an s2c struct an answer or a notice;
 * where an answer has a result code, it is the first field. The macro at the end of each struct
 * lists the fields, and that list, not the declarations, sets their numbers: counting starts at 1,
 * and .number jumps ahead, from where counting goes on. Moving a name within the macro therefore
 * changes the format for both ends.
 */
#pragma once
// Line-ups, how footballers get better, and the tactic cards that they carry.
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"

namespace msg_struct {

struct c2sOpenLineUp : Message {
    int id = 0;
    // MESSAGE_AS takes the message's name apart from the struct's, as c2s_open_lineup and
    // c2sOpenLineUp are spelled differently. Where MESSAGE is used, one spelling serves for both,
    // so renaming such a struct renames the message too.
    MESSAGE_AS(c2s_open_lineup, c2sOpenLineUp, id)
};

struct s2cOpenLineUp : Message {
    int ret = 0, id = 0;
    std::string coin_type;
    int coin = 0;
    std::string name;
    int formation_id = 0;
    // Number 2 is left out: ret is 1, id 3, coin_type 4, coin 5, name 6 and formation_id 7.
    MESSAGE_AS(s2c_open_lineup, s2cOpenLineUp, ret, (id, .number = 3), coin_type, coin, name, formation_id)
};

struct c2s_footballer_enter_lineup : Message {
    int lineupId = 0, pos = 0, footballerUId = 0;
    MESSAGE(c2s_footballer_enter_lineup, lineupId, pos, footballerUId)
};

struct s2c_footballer_enter_lineup : Message {
    int ret = 0, lineupId = 0, pos = 0, footballerUId = 0;
    MESSAGE(s2c_footballer_enter_lineup, ret, (lineupId, .number = 3), pos, footballerUId)
};

/// Two footballers change places.
struct c2s_set_footballer_lineup_pos : Message {
    int lineupId = 0, pos_1 = 0, footballerUId_1 = 0, pos_2 = 0, footballerUId_2 = 0;
    MESSAGE(c2s_set_footballer_lineup_pos, lineupId, pos_1, footballerUId_1, pos_2, footballerUId_2)
};

struct s2c_set_footballer_lineup_pos : Message {
    int ret = 0, lineupId = 0, pos_1 = 0, footballerUId_1 = 0, pos_2 = 0, footballerUId_2 = 0;
    // lineupId is number 3 here but 1 in the request, and footballerUId_2 is 7 against 5. The two
    // structs can't stand in for each other, even with ret set aside.
    MESSAGE(s2c_set_footballer_lineup_pos, ret, (lineupId, .number = 3), pos_1, footballerUId_1, pos_2, footballerUId_2)
};

struct c2s_set_formation_id : Message {
    int lineup_id = 0, formation_id = 0;
    MESSAGE(c2s_set_formation_id, lineup_id, formation_id)
};

struct s2c_set_formation_id : Message {
    int ret = 0, lineup_id = 0, formation_id = 0;
    MESSAGE(s2c_set_formation_id, ret, (lineup_id, .number = 3), formation_id)
};

struct c2s_set_lineup_id : Message {
    int lineup_id = 0;
    MESSAGE(c2s_set_lineup_id, lineup_id)
};

struct s2c_set_lineup_id : Message {
    int ret = 0, lineup_id = 0;
    MESSAGE(s2c_set_lineup_id, ret, (lineup_id, .number = 3))
};

struct C2SSaveLineup : Message {
    // Optional, so that a request without a line-up stays different from one whose line-up has
    // formation 0 and empty lists.
    std::optional<common::lineupObj> lineup;
    MESSAGE(C2SSaveLineup, lineup)
};

struct S2CSaveLineup : Message {
    int ret = 0;
    std::optional<common::lineupObj> lineup;
    int LineupScoreTop = 0;
    MESSAGE(S2CSaveLineup, ret, lineup, LineupScoreTop)
};

/// Others are given up for a higher grade, which may fail.
struct c2s_footballer_upgrade : Message {
    int footballerUId = 0;
    // Single copies by their FootballerUID, not cards: two copies of the same card have to be told
    // apart here.
    std::vector<int> costFootballerUIDs;
    std::vector<ItemData> replaceItems;
    int addPoints = 0, needPoints = 0;
    MESSAGE(c2s_footballer_upgrade, footballerUId, costFootballerUIDs, replaceItems, addPoints, needPoints)
};

struct s2c_footballer_upgrade : Message {
    // Both grades are sent, so a receiver can see whether the grade moved without remembering the
    // old one: 3 and 3 is no rise, 3 and 4 is one.
    int ret = 0, footballerUID = 0, footballerOldGrade = 0, footballerNewGrade = 0;
    std::vector<int> unlockSkills, costFootballerUIDs;
    std::vector<ItemData> failReturnItems;
    int curLuckyPoint = 0;
    MESSAGE(s2c_footballer_upgrade,
        ret, footballerUID, footballerOldGrade, footballerNewGrade, unlockSkills, costFootballerUIDs, failReturnItems,
        curLuckyPoint)
};

struct C2SFootballerUpLevel : Message {
    // One itemId with its count, so two kinds of item need two requests.
    int footballerUid = 0, itemId = 0, itemNum = 0;
    MESSAGE(C2SFootballerUpLevel, footballerUid, itemId, itemNum)
};

struct S2CFootballerUpLevel : Message {
    int ret = 0, footballerUid = 0, footballerLevel = 0, footballerRelativeExp = 0;
    MESSAGE(S2CFootballerUpLevel, ret, footballerUid, footballerLevel, footballerRelativeExp)
};

struct C2SFootballerAdvanceLevel : Message {
    int footballerUid = 0, itemId = 0, itemNum = 0;
    MESSAGE(C2SFootballerAdvanceLevel, footballerUid, itemId, itemNum)
};

struct S2CFootballerAdvanceLevel : Message {
    int ret = 0, footballerUid = 0, advanceLevel = 0;
    MESSAGE(S2CFootballerAdvanceLevel, ret, footballerUid, advanceLevel)
};

// A notice without a result code and without a request of the same name. It carries whole
// FootballerData records, not just the fields that changed.
struct S2CSyncFootballerChange : Message {
    std::vector<FootballerData> Footballers;
    MESSAGE(S2CSyncFootballerChange, Footballers)
};

struct C2SFootballerLock : Message {
    int Op = 0;
    std::vector<int> Uids;
    MESSAGE(C2SFootballerLock, Op, Uids)
};

struct S2CFootballerLock : Message {
    int Ret = 0;
    std::vector<int> Locked;
    MESSAGE(S2CFootballerLock, Ret, Locked)
};

/// As far as the items go.
struct C2SFootballerLevelUpToMax : Message {
    int UID = 0;
    MESSAGE(C2SFootballerLevelUpToMax, UID)
};

struct S2CFootballerLevelUpToMax : Message {
    // Two pairs of level and progress: Level with RelativeExp, as after C2SFootballerUpLevel, and
    // AdLevel with RelativeAdPoint for the advance level.
    int Ret = 0, UID = 0, Level = 0, RelativeExp = 0, AdLevel = 0, RelativeAdPoint = 0;
    MESSAGE(S2CFootballerLevelUpToMax, Ret, UID, Level, RelativeExp, AdLevel, RelativeAdPoint)
};

struct c2sQueryAllTacticCards : Message { MESSAGE(c2sQueryAllTacticCards) };

/// A card that a footballer carries.
struct TacticCard : Message {
    int ID = 0;
    // 64 bits wide, unlike ID. Card numbers in the other messages, such as CardUIDs and
    // CardGrid::CardUID, have the same width and mustn't be narrowed to int.
    int64_t UniqueID = 0;
    int Level = 0, FootballerUID = 0, Exp = 0;
    // The numbers are 1, 2, 5, 8 and 9: Level jumps to 5, FootballerUID to 8, and Exp follows it.
    // The first three are required, the last two may be missing.
    MESSAGE_PART(TacticCard,
        (ID, .required = true), (UniqueID, .required = true), (Level, .number = 5, .required = true),
        (FootballerUID, .number = 8), Exp)
};

struct s2cQueryAllTacticCards : Message {
    int Ret = 0;
    std::vector<TacticCard> Cards;
    MESSAGE(s2cQueryAllTacticCards, (Ret, .required = true), Cards)
};

struct c2sEquipTacticCards : Message {
    int FootballerUID = 0;
    std::vector<common::CardGrid> Cards;
    MESSAGE(c2sEquipTacticCards, (FootballerUID, .required = true), Cards)
};

struct s2cEquipTacticCards : Message {
    int Ret = 0, FootballerUID = 0;
    std::vector<common::CardGrid> Cards;
    MESSAGE(s2cEquipTacticCards, (Ret, .required = true), (FootballerUID, .required = true), Cards)
};

struct c2sUnEquipTacticCards : Message {
    // An int, not a bool, and required even when Cards already names the cards to take off.
    int FootballerUID = 0, UnEquipAll = 0;
    std::vector<common::CardGrid> Cards;
    MESSAGE(c2sUnEquipTacticCards, (FootballerUID, .required = true), (UnEquipAll, .required = true), Cards)
};

struct s2cUnEquipTacticCards : Message {
    int Ret = 0, FootballerUID = 0;
    std::vector<common::CardGrid> Cards;
    MESSAGE(s2cUnEquipTacticCards, (Ret, .required = true), (FootballerUID, .required = true), Cards)
};

struct c2sUpLevelTacticCard : Message {
    int64_t CardUID = 0;
    MESSAGE(c2sUpLevelTacticCard, (CardUID, .required = true))
};

struct s2cUpLevelTacticCard : Message {
    int Ret = 0;
    // Optional, so an answer can carry Ret alone without a card made up of zeros.
    std::optional<TacticCard> Card;
    MESSAGE(s2cUpLevelTacticCard, (Ret, .required = true), Card)
};

struct c2sResolveTacticCard : Message {
    std::vector<int64_t> CardUIDs;
    MESSAGE(c2sResolveTacticCard, CardUIDs)
};

struct s2cResolveTacticCard : Message {
    int Ret = 0;
    std::vector<int64_t> CardUIDs;
    MESSAGE(s2cResolveTacticCard, (Ret, .required = true), CardUIDs)
};

// Has no Ret, since it tells of cards and doesn't answer a request.
struct s2cAddTacticCard : Message {
    std::vector<TacticCard> Cards;
    MESSAGE(s2cAddTacticCard, Cards)
};

}  // namespace msg_struct
