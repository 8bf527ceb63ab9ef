#include "net/protocol/guild_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList guildMessages = messageTypes<
    C2SQueryGuild, GuildActiveRewardData, Guild, S2CQueryGuild, C2SCreateGuild, S2CCreateGuild, ViewGuildFilter,
    C2SViewGuild, S2CViewGuild, C2SApplyGuild, S2CApplyGuild, C2SViewGuildApplication, S2CViewGuildApplication,
    C2SApproveGuildApplication, S2CApproveGuildApplication, C2SRejectGuildApplication, S2CRejectGuildApplication,
    C2SQuitGuild, S2CQuitGuild, C2SGuildKick, S2CGuildKick, C2SGuildDismissTendency, S2CGuildDismissTendency,
    C2SCancelGuildDismiss, S2CCancelGuildDismiss, C2SAlterGuildInfo, S2CAlterGuildInfo, C2SGuildAlterPosition,
    S2CGuildAlterPosition, C2SWithdrawApplication, S2CWithdrawApplication, NoticeGuildAlter, C2SAlterEmblem,
    S2CAlterEmblem, C2SGuildQueryEvent, S2CGuildQueryEvent, C2SGuildRandomApply, C2SClaimGuildWeeklyActiveReward,
    S2CClaimGuildWeeklyActiveReward, C2SQueryGuildMember, S2CQueryGuildMember, C2SQueryAllLuckyBages, LuckyBag,
    S2CQueryAllLuckyBages, C2SQuerySingleLuckyBage, S2CQuerySingleLuckyBage, C2SDrawLuckyBag, S2CDrawLuckyBag,
    NoticeNewLuckyBag, C2SQueryGuildPVPCup, CupGameRandTimeStampData, GuildPVPGameData, S2CQueryGuildPVPCup,
    C2SCreateGuildPVPCup, S2CCreateGuildPVPCup, C2SCancelGuildPVPCup, S2CCancelGuildPVPCup, S2CNoticeGuildPVPCup>;
