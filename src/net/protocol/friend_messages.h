#pragma once
// Friends and those whom one would rather not meet; rooms for two, invitations to play, the local league.
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"
#include "net/protocol/result_records.h"

namespace common {

/// A friend, as the list shows him.
struct FriendPlayerBriefInfo : Message {
    int64_t playerID = 0;
    std::string nickName;
    int headPicID = 0, level = 0, danID = 0;
    bool isOnline = false;
    int64_t lastOfflineTimestamp = 0;
    int vipLevel = 0;
    std::optional<TeamEmblem> OpponentTeamEmblem;
    int avatarBoxID = 1;
    std::optional<UsedRoleTitleIDData> RoleTitleIDData;
    std::optional<lineupObj> lineup;
    std::vector<footballerInLineup> footballers;
    std::vector<CoachInLineup> coachs;
    std::optional<battleBriefStatistics> battleStatistic;
    int zone = 0;
    MESSAGE_PART(FriendPlayerBriefInfo,
        playerID, nickName, headPicID, level, danID, isOnline, lastOfflineTimestamp, vipLevel, OpponentTeamEmblem,
        avatarBoxID, RoleTitleIDData, (lineup, .number = 16), footballers, coachs, battleStatistic, zone)
};

struct FriendBlackInfo : Message {
    std::optional<FriendPlayerBriefInfo> player;
    MESSAGE_PART(FriendBlackInfo, player)
};

struct FriendInfo : Message {
    std::optional<FriendPlayerBriefInfo> player;
    bool isHavingGivenFValue = false;
    int friendSendValueStatus = 0;
    std::string alias;
    MESSAGE_PART(FriendInfo, player, isHavingGivenFValue, friendSendValueStatus, alias)
};

struct FriendReqInfo : Message {
    int64_t playerID = 0;
    std::string nickName;
    int level = 0;
    int64_t reqTimestamp = 0;
    int danID = 0;
    std::optional<TeamEmblem> OpponentTeamEmblem;
    int avatarBoxID = 1;
    std::optional<UsedRoleTitleIDData> RoleTitleIDData;
    std::optional<lineupObj> lineup;
    std::vector<footballerInLineup> footballers;
    std::vector<CoachInLineup> coachInLineup;
    MESSAGE_PART(FriendReqInfo,
        playerID, nickName, level, reqTimestamp, danID, OpponentTeamEmblem, avatarBoxID, RoleTitleIDData, lineup,
        footballers, coachInLineup)
};

struct FriendlyValue : Message {
    int64_t playerID = 0;
    int friendlyValue = 0;
    MESSAGE_PART(FriendlyValue, playerID, friendlyValue)
};

}  // namespace common

namespace msg_struct {

struct c2sGetFriendList : Message { MESSAGE(c2sGetFriendList) };

struct s2cGetFriendList : Message {
    std::vector<common::FriendInfo> friends;
    std::vector<common::FriendBlackInfo> blackList;
    std::vector<common::FriendReqInfo> reqList;
    int todayGetFriendValue = 0;
    MESSAGE(s2cGetFriendList, friends, blackList, reqList, todayGetFriendValue)
};

struct c2sReqBeFriend : Message {
    int64_t playerID = 0;
    std::string name;
    MESSAGE(c2sReqBeFriend, playerID, name)
};

struct s2cSomeoneAddFriend : Message {
    std::optional<common::FriendReqInfo> player;
    MESSAGE(s2cSomeoneAddFriend, player)
};

/// How it went with a request or an invitation. There is no 4.
ENUM(FriendRefuseReason,
    Success = 0, RefuseAddFriend = 1, Offline = 2, InBattle = 3, OpFriendsNumLimit = 5, NotFriend = 6,
    DifferentVersion = 7, RevertInvite = 8, MyFriendsNumLimit = 9, AlreadyFriend = 10, RefuseFriendInvite = 11,
    AlreadyInviteYou = 12, AlreadyInviteHim = 13, SomePeopleListFull = 14)

struct c2sRespSomeoneAddFriend : Message {
    int type = 0;
    int64_t playerID = 0;
    FriendRefuseReason reason{};
    MESSAGE(c2sRespSomeoneAddFriend, type, playerID, reason)
};

struct s2cRefuseAcceptFriend : Message {
    FriendRefuseReason reason{};
    int64_t playerID = 0;
    MESSAGE(s2cRefuseAcceptFriend, reason, playerID)
};

struct s2cBeFriend : Message {
    std::optional<common::FriendInfo> friend_;
    MESSAGE(s2cBeFriend, (friend_, .name = "friend"))
};

struct c2sDeleteFriend : Message {
    int64_t playerID = 0;
    MESSAGE(c2sDeleteFriend, playerID)
};

struct s2cDeleteFriend : Message {
    int64_t playerID = 0;
    std::string name;
    MESSAGE(s2cDeleteFriend, playerID, name)
};

struct c2sJoinBlackList : Message {
    int64_t playerID = 0;
    MESSAGE(c2sJoinBlackList, playerID)
};

struct s2cJoinBlackList : Message {
    int errCode = 0;
    MESSAGE(s2cJoinBlackList, errCode)
};

struct s2cFriendDeleteYou : Message {
    int64_t playerID = 0;
    MESSAGE(s2cFriendDeleteYou, playerID)
};

struct c2sGiveFriendlyValue : Message {
    std::vector<int64_t> players;
    MESSAGE(c2sGiveFriendlyValue, players)
};

struct s2cGiveFriendlyValue : Message {
    std::vector<int64_t> successfulPlayers;
    MESSAGE(s2cGiveFriendlyValue, successfulPlayers)
};

struct c2sGetFriendlyValue : Message {
    std::vector<int64_t> players;
    MESSAGE(c2sGetFriendlyValue, players)
};

struct s2cGetFriendlyValue : Message {
    std::vector<common::FriendlyValue> successfulPlayers;
    MESSAGE(s2cGetFriendlyValue, successfulPlayers)
};

struct s2cRefuseAcceptAcceptFriend : Message {
    FriendRefuseReason reason{};
    int64_t playerID = 0;
    MESSAGE(s2cRefuseAcceptAcceptFriend, reason, playerID)
};

/// One friend, whatever the name of the field says.
struct s2cGiveFriendlyValue2You : Message {
    int64_t players = 0;
    int value = 0;
    std::string level, viplv, name;
    MESSAGE(s2cGiveFriendlyValue2You, players, value, level, viplv, name)
};

struct s2cRespSomeoneAddFriend : Message {
    FriendRefuseReason errCode{};
    int type = 0;
    MESSAGE(s2cRespSomeoneAddFriend, errCode, type)
};

struct c2s_create_solo_room : Message {
    int reqType = 0;
    int64_t friendID = 0;
    std::vector<int> clientSettings;                   ///< as in `playerData4Battle`
    MESSAGE(c2s_create_solo_room, (reqType, .number = 3), friendID, (clientSettings, .number = 6))
};

struct s2c_create_solo_room : Message {
    int ret = 0;
    int64_t roomShowId = 0;
    std::string replySrvAddr;
    int reqType = 0;
    int64_t friendID = 0;
    MESSAGE(s2c_create_solo_room, ret, roomShowId, replySrvAddr, reqType, friendID)
};

struct c2s_delete_solo_room : Message {
    int reqType = 0;
    int64_t opPlayerID = 0;
    MESSAGE(c2s_delete_solo_room, reqType, opPlayerID)
};

struct s2c_delete_solo_room : Message {
    int ret = 0;
    GameType gameType{};
    MESSAGE(s2c_delete_solo_room, ret, gameType)
};

struct c2s_match_solo_room : Message {
    int64_t roomId = 0;
    int reqType = 0;
    std::vector<int> clientSettings;
    MESSAGE(c2s_match_solo_room, roomId, (reqType, .number = 4), (clientSettings, .number = 6))
};

struct s2cFriendInviteBattle : Message {
    int64_t roomID = 0, playerID = 0;
    std::string nickName;
    int level = 0, danID = 0;
    std::optional<common::Version> ver;
    MESSAGE(s2cFriendInviteBattle, roomID, playerID, nickName, level, danID, ver)
};

struct c2sFriendInviteBattle : Message {
    int64_t playerID = 0;
    FriendRefuseReason reason{};
    MESSAGE(c2sFriendInviteBattle, playerID, reason)
};

struct c2s_local_league : Message {
    int reqType = 0, level = 0, id = 0, leagueTurn = 0;
    std::optional<common::LocalLeaguePlayerBattleResult> battle;
    MESSAGE(c2s_local_league, reqType, level, id, leagueTurn, battle)
};

struct s2c_local_league : Message {
    int ret = 0, reqType = 0;
    std::optional<common::LocalLeague> data;
    MESSAGE(s2c_local_league, ret, reqType, (data, .number = 4))
};

struct s2cFriendRefuseInvite : Message {
    int64_t playerID = 0;
    FriendRefuseReason reason{};
    MESSAGE(s2cFriendRefuseInvite, playerID, reason)
};

struct s2cFriendInviteRevert : Message {
    FriendRefuseReason reason{};
    int64_t playerID = 0;
    MESSAGE(s2cFriendInviteRevert, reason, playerID)
};

struct c2sSignin : Message {
    int type = 0;
    MESSAGE(c2sSignin, type)
};

struct s2cSignin : Message {
    int errCode = 0, type = 0, curDayID = 0;
    bool isGetReward = false;
    MESSAGE(s2cSignin, errCode, type, curDayID, isGetReward)
};

struct C2SAddBlackList : Message {
    int64_t id = 0;
    MESSAGE(C2SAddBlackList, id)
};

struct S2CAddBlackList : Message {
    int errCode = 0;
    int64_t id = 0;
    std::string name;
    std::optional<common::TeamEmblem> teamEm;
    int avatarBoxID = 0;
    std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
    MESSAGE(S2CAddBlackList, errCode, id, name, teamEm, avatarBoxID, RoleTitleIDData)
};

struct C2SDelBlackList : Message {
    int64_t id = 0;
    MESSAGE(C2SDelBlackList, id)
};

struct S2CDelBlackList : Message {
    int64_t id = 0;
    MESSAGE(S2CDelBlackList, id)
};

}  // namespace msg_struct
