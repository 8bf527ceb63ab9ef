#include "net/protocol/welcome_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList welcomeMessages = messageTypes<
    battleActivityTimeInfo, LoginBattleActivityTimeInfo, LoginSigninInfo, s2cFirstPay, S2CQueryInvitationCode,
    S2CAllReplyServerAddr, S2CNoticeAfterLogin, C2SInitSpecialMatch, S2CInitSpecialMatch, C2SInitAllSpecialMatch,
    SpecialMatchConfigGameData, S2CInitAllSpecialMatch, C2SBossTourPlayerRankList, S2CBossTourPlayerRankList,
    C2SBossTourBossRankList, S2CBossTourBossRankList, C2SBossTourGetBossInfo, S2CBossTourGetBossInfo,
    C2SQueryInvitationCode, C2SClaimInvitationCodeShareReward, S2CClaimInvitationCodeShareReward,
    C2SClaminInvitationCodeNewbieReward, S2CClaminInvitationCodeNewbieReward, C2SQueryShareURL, S2CQueryShareURL,
    NoticeClaimInvitationCodeNewBieReward, C2SQureyRankCarnival, S2CRankCarnivalStar,
    C2SQueryBuildFootballFieldRankList, S2CQueryBuildFootballFieldRankList, ReplyDelay, C2SAllReplyServerAddr,
    S2CRankMatchTimeOut, C2SInitRankData, S2CInitRankData, C2SSetProtcScoreLogic, S2CSetProtcScoreLogic>;
