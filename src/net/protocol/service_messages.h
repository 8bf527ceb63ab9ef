/*
 * Pairs requests from the client with answers from the server, as structs that hold only data. The
 * result of a request is called errCode, retCode, ret, Ret or Code, depending on the message, so
 * shared handling cannot count on one name. The paged ranking lists follow one pattern: the
 * request names a page, and the answer brings a vector of playerMinimalBriefInfo with the asking
 * player's own figures beside it.
 */
#pragma once
// Logs, settings kept on the server, gift codes, purchases, ranking lists and phone numbers.
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"

namespace msg_struct {

struct c2sHxPushOperation : Message {
    int reqType = 0;
    std::string regid;
    MESSAGE(c2sHxPushOperation, reqType, regid)
};

struct s2cHxPushOperation : Message {
    int errCode = 0;
    MESSAGE(s2cHxPushOperation, errCode)
};

/// Something that the player did, for statistics.
struct C2SClientLog : Message {
    std::vector<KeyValueUnit> units;
    std::string name;
    // MESSAGE_AS takes a name apart from the struct's: c2s_client_log for the protocol,
    // C2SClientLog in C++. Renaming the struct must leave the first argument alone.
    MESSAGE_AS(c2s_client_log, C2SClientLog, units, name)
};

struct c2sGMSdkGetToken : Message {
    std::string pid, uid, type, lang, refer, os;
    MESSAGE(c2sGMSdkGetToken, pid, uid, type, lang, refer, os)
};

struct s2cGMSdkGetToken : Message {
    int errCode = 0;
    std::string msg;
    MESSAGE(s2cGMSdkGetToken, errCode, msg)
};

struct s2cGMSdkNoticeMsg : Message {
    std::string msg;
    MESSAGE(s2cGMSdkNoticeMsg, msg)
};

/// A code from a gift card.
struct c2sCDKey : Message {
    std::string gameid, sn;
    int rewardType = 0;
    int64_t aid = 0;
    // The number is written out because aid is fourth in the list but has number 5. Counted by its
    // place it would be 4, and the two ends would no longer agree.
    MESSAGE(c2sCDKey, gameid, sn, rewardType, (aid, .number = 5))
};

struct s2cCDKey : Message {
    int errCode = 0, retCode = 0;
    MESSAGE(s2cCDKey, errCode, retCode)
};

/// Who played as a guest keeps his team under a real account.
struct C2SBindGuest : Message {
    // The new user name comes before the old one, but the old token before the new one. All eight
    // fields are strings, so a swap compiles without complaint.
    std::string GameID, LoginChannel, Platform, NewUserName, OldUserName, OldToken, NewToken, SDKVersion;
    MESSAGE(C2SBindGuest, GameID, LoginChannel, Platform, NewUserName, OldUserName, OldToken, NewToken, SDKVersion)
};

struct S2CBindGuest : Message {
    int Ret = 0, Code = 0, SubCode = 0;
    std::string Status;
    MESSAGE(S2CBindGuest, Ret, Code, SubCode, Status)
};

/// Keeps a value on the server, or forgets it.
struct c2s_key_value : Message {
    // kAdd is 0 and type is value-initialised, so a message whose type nobody sets adds the value.
    // To forget a key, kDel must be set by hand.
    ENUM_INSIDE(KeyValueTypeE, kAdd = 0, kDel = 1)

    KeyValueTypeE type{};
    std::string key, value;
    MESSAGE(c2s_key_value, type, key, value)
};

struct s2c_key_value : Message {
    int ret = 0;
    std::string key, curValue;
    MESSAGE(s2c_key_value, ret, key, curValue)
};

/// A correction of the scripts.
struct s2c_hotfix : Message {
    int version = 0;
    std::string content;
    MESSAGE(s2c_hotfix, version, content)
};

struct c2sVipGetGiftPacket : Message {
    int getLevel = 0;
    MESSAGE(c2sVipGetGiftPacket, getLevel)
};

struct s2cVipGetGiftPacket : Message {
    int errCode = 0;
    MESSAGE(s2cVipGetGiftPacket, errCode)
};

/// A purchase has been delivered.
struct S2CNoticeChargeOrderShip : Message {
    std::string ConsumeSN, GoodsID;
    int64_t RoleID = 0;
    std::string PayChannel;
    int PayYuanbao = 0, FreeYuanbao = 0, PayMoney = 0;
    std::string PayCurrency, Sn;
    int TotalPaidYuanbao = 0, TotalMonthCard = 0;
    int64_t OrderInitTime = 0;
    MESSAGE(S2CNoticeChargeOrderShip,
        ConsumeSN, GoodsID, RoleID, PayChannel, PayYuanbao, FreeYuanbao, PayMoney, PayCurrency, Sn, TotalPaidYuanbao,
        TotalMonthCard, OrderInitTime)
};

// Holds complete notices of the kind above, which is also a message in its own right, so a new
// field there reaches both.
struct S2CNoticeChargeOrderShips : Message {
    std::vector<S2CNoticeChargeOrderShip> orders;
    MESSAGE(S2CNoticeChargeOrderShips, orders)
};

struct c2sQueryFirstPay : Message { MESSAGE(c2sQueryFirstPay) };

struct c2sClaimFirstPayReward : Message {
    std::vector<ItemData> Props, Footballers;
    MESSAGE(c2sClaimFirstPayReward, Props, Footballers)
};

struct c2s_set_cloth_nick_id : Message {
    int clothID = 0, nickID = 0;
    MESSAGE(c2s_set_cloth_nick_id, clothID, nickID)
};

struct s2c_set_cloth_nick_id : Message {
    int ret = 0, clothID = 0, nickID = 0;
    MESSAGE(s2c_set_cloth_nick_id, ret, clothID, nickID)
};

struct c2sRankListRankElo : Message {
    int pageNo = 0, pageNum = 0;
    MESSAGE(c2sRankListRankElo, pageNo, pageNum)
};

// myRank and myElo stand apart from the list because the requested page need not contain the
// asking player.
struct s2cRankListRankElo : Message {
    std::vector<playerMinimalBriefInfo> playerData;
    int myRank = 0, myElo = 0;
    MESSAGE(s2cRankListRankElo, playerData, myRank, myElo)
};

// This list is asked for without a page, and its answer names a subRankListIndex instead of the
// player's own rank.
struct c2sRankListRankGroupElo : Message { MESSAGE(c2sRankListRankGroupElo) };

struct s2cRankListRankGroupElo : Message {
    int subRankListIndex = 0;
    std::vector<playerMinimalBriefInfo> playerData;
    MESSAGE(s2cRankListRankGroupElo, subRankListIndex, playerData)
};

struct c2sATKRankList : Message {
    int pageNo = 0, pageNum = 0;
    MESSAGE(c2sATKRankList, pageNo, pageNum)
};

struct s2cATKRankList : Message {
    std::vector<playerMinimalBriefInfo> playerData;
    int myRank = 0, myATK = 0;
    MESSAGE(s2cATKRankList, playerData, myRank, myATK)
};

struct c2sShootHitRankList : Message {
    int pageNo = 0, pageNum = 0;
    MESSAGE(c2sShootHitRankList, pageNo, pageNum)
};

struct s2cShootHitRankList : Message {
    std::vector<playerMinimalBriefInfo> playerData;
    int myRank = 0, shootHitCount = 0, completeCount = 0;
    MESSAGE(s2cShootHitRankList, playerData, myRank, shootHitCount, completeCount)
};

struct c2sAverageShootHitRankList : Message {
    int pageNo = 0, pageNum = 0;
    MESSAGE(c2sAverageShootHitRankList, pageNo, pageNum)
};

// averageShootHit is an int, so a fraction has to be rounded or scaled before it is stored here.
struct s2cAverageShootHitRankList : Message {
    std::vector<playerMinimalBriefInfo> playerData;
    int myRank = 0, averageShootHit = 0, completeCount = 0;
    MESSAGE(s2cAverageShootHitRankList, playerData, myRank, averageShootHit, completeCount)
};

// The difficulty is part of the request and returns in the answer, so lists for different
// difficulties can be kept apart.
struct c2sLocalMatchNetGoalRankList : Message {
    int pageNo = 0, pageNum = 0, difficulty = 0;
    MESSAGE(c2sLocalMatchNetGoalRankList, pageNo, pageNum, difficulty)
};

struct s2cLocalMatchNetGoalRankList : Message {
    std::vector<playerMinimalBriefInfo> playerData;
    int myRank = 0, netGoal = 0, difficulty = 0;
    MESSAGE(s2cLocalMatchNetGoalRankList, playerData, myRank, netGoal, difficulty)
};

struct C2SQueryMobile : Message { MESSAGE(C2SQueryMobile) };

struct S2CQueryMobile : Message {
    int Ret = 0;
    std::string Msg, MobileNum;
    int LoginType = 0;
    int64_t LastRewardTime = 0;
    int RewardGap = 0, RewardID = 0;
    MESSAGE(S2CQueryMobile, Ret, Msg, MobileNum, LoginType, LastRewardTime, RewardGap, RewardID)
};

struct C2SSendSMS : Message {
    std::string MobileNum;
    MESSAGE(C2SSendSMS, MobileNum)
};

struct S2CSendSMS : Message {
    int Ret = 0;
    std::string Msg;
    MESSAGE(S2CSendSMS, Ret, Msg)
};

// Comes after C2SSendSMS in the order of calls, since it needs the code which that message asks
// for.
struct C2SUpdateMobile : Message {
    std::string MobileNum, SMSCode;
    MESSAGE(C2SUpdateMobile, MobileNum, SMSCode)
};

// RewardGap and RewardID are not repeated here as they are in S2CQueryMobile, so a client that
// needs them has to keep the values from the query.
struct S2CUpdateMobile : Message {
    int Ret = 0;
    std::string Msg, MobileNum;
    int64_t LastRewardTime = 0;
    MESSAGE(S2CUpdateMobile, Ret, Msg, MobileNum, LastRewardTime)
};

struct C2SQueryAasInfo : Message { MESSAGE(C2SQueryAasInfo) };

struct S2CQueryAasInfo : Message {
    int Ret = 0;
    std::string AasInfoRes, RoleEnterRes;
    MESSAGE(S2CQueryAasInfo, Ret, AasInfoRes, RoleEnterRes)
};

}  // namespace msg_struct
