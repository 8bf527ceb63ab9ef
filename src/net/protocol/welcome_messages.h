#pragma once
// What a player finds after logging in, all at once; special matches, the tour of bosses, invitation codes, rank.
#include "net/protocol/achievement_messages.h"
#include "net/protocol/activity_messages.h"
#include "net/protocol/club_messages.h"
#include "net/protocol/coach_messages.h"
#include "net/protocol/footballer_messages.h"
#include "net/protocol/friend_messages.h"
#include "net/protocol/guild_messages.h"
#include "net/protocol/lineup_messages.h"
#include "net/protocol/lineup_records.h"
#include "net/protocol/mail_messages.h"
#include "net/protocol/player_records.h"
#include "net/protocol/privilege_messages.h"
#include "net/protocol/raffle_messages.h"
#include "net/protocol/result_records.h"
#include "net/protocol/task_messages.h"

namespace msg_struct {

struct battleActivityTimeInfo : Message {
    int64_t startTime = 0, endTime = 0;
    MESSAGE_PART(battleActivityTimeInfo, startTime, endTime)
};

struct LoginBattleActivityTimeInfo : Message {
    int activityType = 0;
    std::vector<battleActivityTimeInfo> entryTimes, matchTimes;
    std::string resource, activity_text;
    MESSAGE_PART(LoginBattleActivityTimeInfo, activityType, entryTimes, matchTimes, resource, activity_text)
};

struct LoginSigninInfo : Message {
    int type = 0, curDayID = 0;
    bool isGetReward = false;
    MESSAGE_PART(LoginSigninInfo, type, curDayID, isGetReward)
};

struct s2cFirstPay : Message {
    int Ret = 0, Status = 0;
    MESSAGE_PART(s2cFirstPay, (Ret, .required = true), Status)
};

struct S2CQueryInvitationCode : Message {
    struct NewbieClameInfo : Message {
        int64_t playerID = 0;
        std::string nickName;
        std::optional<common::TeamEmblem> Emblem;
        int avatarBoxID = 1;
        int64_t timestamp = 0;
        std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
        MESSAGE_PART(NewbieClameInfo, playerID, nickName, Emblem, avatarBoxID, timestamp, RoleTitleIDData)
    };
    struct ShareReward : Message {
        int share_num = 0, reward_id = 0;
        MESSAGE_PART(ShareReward, share_num, reward_id)
    };

    int ret = 0;
    std::string code;
    int version = 0, share_num = 0, invited_reward = 0;
    std::vector<ShareReward> rewardList;
    std::vector<int> reward_num;
    int newbie_reward_id = 0;
    std::vector<NewbieClameInfo> newbie_claim_list;
    std::string share_url;
    MESSAGE(S2CQueryInvitationCode,
        ret, code, version, share_num, invited_reward, rewardList, reward_num, newbie_reward_id, newbie_claim_list,
        share_url)
};

struct S2CAllReplyServerAddr : Message {
    std::vector<std::string> replyList;
    MESSAGE(S2CAllReplyServerAddr, replyList)
};

/// The first picture of the lobby needs all of this, so it comes unasked and in one piece.
struct S2CNoticeAfterLogin : Message {
    std::optional<LoginSigninInfo> signin;
    std::vector<LoginBattleActivityTimeInfo> battleActivities;
    std::vector<int> uniqueRewards;
    int64_t spriteEndTime = 0;
    std::string spriteMsg;
    std::optional<S2CQueryBPInfo> BPInfo;
    std::optional<s2cGetFriendList> friendList;
    std::optional<S2CQueryAllRefreshChapter> RefreshChapter;
    std::optional<S2CQueryAchievedStages> AchievedStages;
    std::optional<S2CClubQueryAll> AllClubInfo;
    std::optional<s2cQueryAllActivities> Activities;
    std::optional<s2cFirstPay> FirstPay;
    std::optional<S2CFootballerRaffleInfo> RaffleInfo;
    std::optional<S2CFootballerLuckyPoint> LuckyPoint;
    std::optional<S2CQueryTimeTaskActivities> TimeTaskActivities;
    std::vector<s2cQueryActivityRewardInfo> RewardInfos;
    std::optional<S2CAllReplyServerAddr> ReplyAddrList;
    std::optional<common::LocalLeague> localmatchdata;
    std::optional<S2CQueryCommContract> commercialContracts;
    std::vector<S2CActivitySigninMonth> signinMonth;
    std::optional<S2CQueryFootballerIllustration> FootballerIllustration;
    std::optional<S2CFootballerLock> LockedFootballerUids;
    int ChargeLimit = 0;
    std::optional<S2CQueryNovicePrivilege> novicePrivilege;
    std::optional<S2CBanServerChat> banServerChat;
    bool IsFirstLogin = false;
    std::optional<S2COptionalRewardInit> optionalReward;
    std::vector<S2CQueryInvitationCode> invitationCode;
    std::vector<S2CQueryFootballerPromotion> footballerPromotion;
    std::optional<S2CQueryCoachMatchList> coachRank;
    std::vector<S2CQueryAllLuckyBages> allLuckyBages;
    MESSAGE(S2CNoticeAfterLogin,
        signin, battleActivities, uniqueRewards, spriteEndTime, spriteMsg, BPInfo, friendList, RefreshChapter,
        AchievedStages, AllClubInfo, Activities, FirstPay, RaffleInfo, LuckyPoint, TimeTaskActivities, RewardInfos,
        ReplyAddrList, localmatchdata, commercialContracts, signinMonth, FootballerIllustration, LockedFootballerUids,
        ChargeLimit, novicePrivilege, banServerChat, IsFirstLogin, optionalReward, invitationCode, footballerPromotion,
        coachRank, allLuckyBages)
};

struct C2SInitSpecialMatch : Message {
    int activityType = 0;
    MESSAGE(C2SInitSpecialMatch, activityType)
};

struct S2CInitSpecialMatch : Message {
    int ret = 0, activityType = 0;
    std::vector<battleActivityTimeInfo> entryTimes, matchTimes;
    std::optional<SpecialMatchData> data;
    MESSAGE(S2CInitSpecialMatch, ret, activityType, entryTimes, matchTimes, data)
};

struct C2SInitAllSpecialMatch : Message { MESSAGE(C2SInitAllSpecialMatch) };

struct SpecialMatchConfigGameData : Message {
    int timeEventID = 0, matchType = 0, score = 0, scoreReward = 0;
    MESSAGE_PART(SpecialMatchConfigGameData, timeEventID, matchType, score, scoreReward)
};

struct S2CInitAllSpecialMatch : Message {
    std::vector<LoginBattleActivityTimeInfo> battleActivities;
    std::vector<SpecialMatchConfigGameData> smc;
    MESSAGE(S2CInitAllSpecialMatch, battleActivities, smc)
};

struct C2SBossTourPlayerRankList : Message {
    int pageNo = 0, pageNum = 0;
    MESSAGE(C2SBossTourPlayerRankList, pageNo, pageNum)
};

struct S2CBossTourPlayerRankList : Message {
    std::vector<playerMinimalBriefInfo> playerData;
    int myRank = 0, myCount = 0;
    MESSAGE(S2CBossTourPlayerRankList, playerData, myRank, myCount)
};

struct C2SBossTourBossRankList : Message {
    int pageNo = 0, pageNum = 0;
    MESSAGE(C2SBossTourBossRankList, pageNo, pageNum)
};

struct S2CBossTourBossRankList : Message {
    struct boss : Message {
        int64_t index = 0;
        std::string nickName;
        int winTimes = 0;
        std::optional<common::TeamEmblem> Emblem;
        int avatarBoxID = 1;
        std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
        MESSAGE_PART(boss,
            index, nickName, winTimes, (Emblem, .number = 8), (avatarBoxID, .number = 11), RoleTitleIDData)
    };

    std::vector<boss> bosses;
    MESSAGE(S2CBossTourBossRankList, bosses)
};

struct C2SBossTourGetBossInfo : Message {
    int64_t index = 0;
    MESSAGE(C2SBossTourGetBossInfo, index)
};

struct S2CBossTourGetBossInfo : Message {
    int64_t index = 0;
    std::optional<TavishTourBossInfo> boss;
    MESSAGE_AS(S2cBossTourGetBossInfo, S2CBossTourGetBossInfo, index, boss)
};

struct C2SQueryInvitationCode : Message {
    int version = 0;
    MESSAGE(C2SQueryInvitationCode, version)
};

struct C2SClaimInvitationCodeShareReward : Message {
    int version = 0, ShareNum = 0;
    MESSAGE(C2SClaimInvitationCodeShareReward, version, ShareNum)
};

struct S2CClaimInvitationCodeShareReward : Message {
    int ret = 0;
    MESSAGE(S2CClaimInvitationCodeShareReward, ret)
};

struct C2SClaminInvitationCodeNewbieReward : Message {
    int version = 0;
    std::string code;
    MESSAGE(C2SClaminInvitationCodeNewbieReward, version, code)
};

struct S2CClaminInvitationCodeNewbieReward : Message {
    int ret = 0;
    MESSAGE(S2CClaminInvitationCodeNewbieReward, ret)
};

struct C2SQueryShareURL : Message {
    int version = 0;
    std::string lang;
    MESSAGE(C2SQueryShareURL, version, lang)
};

struct S2CQueryShareURL : Message {
    int ret = 0;
    std::string URL;
    MESSAGE(S2CQueryShareURL, ret, URL)
};

struct NoticeClaimInvitationCodeNewBieReward : Message {
    int version = 0;
    int64_t claimPlayerAID = 0, claimPlayerID = 0;
    bool emulator = false;
    std::string udid;
    MESSAGE(NoticeClaimInvitationCodeNewBieReward, version, claimPlayerAID, claimPlayerID, emulator, udid)
};

struct C2SQureyRankCarnival : Message {
    int Version = 0;
    MESSAGE(C2SQureyRankCarnival, Version)
};

struct S2CRankCarnivalStar : Message {
    int Ret = 0, Type = 0, Remain = 0, Total = 0;
    MESSAGE(S2CRankCarnivalStar, Ret, Type, Remain, Total)
};

struct C2SQueryBuildFootballFieldRankList : Message {
    int pageNo = 0, pageNum = 0, version = 0;
    MESSAGE(C2SQueryBuildFootballFieldRankList, pageNo, pageNum, version)
};

struct S2CQueryBuildFootballFieldRankList : Message {
    int Ret = 0;
    std::vector<playerMinimalBriefInfo> playerData;
    int myRank = 0, myScore = 0;
    MESSAGE(S2CQueryBuildFootballFieldRankList, Ret, playerData, myRank, myScore)
};

/// How far away the phone finds a server of match rooms.
struct ReplyDelay : Message {
    std::string Addr;
    int Delay = 0;
    MESSAGE_PART(ReplyDelay, Addr, Delay)
};

struct C2SAllReplyServerAddr : Message {
    std::vector<ReplyDelay> delayList;
    MESSAGE(C2SAllReplyServerAddr, delayList)
};

/// No opponent was found for the rank match.
struct S2CRankMatchTimeOut : Message { MESSAGE(S2CRankMatchTimeOut) };

struct C2SInitRankData : Message { MESSAGE(C2SInitRankData) };

struct S2CInitRankData : Message {
    int Ret = 0, Dan = 0, StarNum = 0;
    MESSAGE(S2CInitRankData, (Ret, .required = true), Dan, StarNum)
};

struct C2SSetProtcScoreLogic : Message {
    ProtcMechanism Type{};
    MESSAGE(C2SSetProtcScoreLogic, Type)
};

struct S2CSetProtcScoreLogic : Message {
    int Ret = 0;
    ProtcMechanism Type{};
    MESSAGE(S2CSetProtcScoreLogic, Ret, Type)
};

}  // namespace msg_struct
