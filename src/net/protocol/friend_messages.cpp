#include "net/protocol/friend_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList friendMessages = messageTypes<
    common::FriendPlayerBriefInfo, common::FriendBlackInfo, common::FriendInfo, common::FriendReqInfo,
    common::FriendlyValue, c2sGetFriendList, s2cGetFriendList, c2sReqBeFriend, s2cSomeoneAddFriend,
    c2sRespSomeoneAddFriend, s2cRefuseAcceptFriend, s2cBeFriend, c2sDeleteFriend, s2cDeleteFriend, c2sJoinBlackList,
    s2cJoinBlackList, s2cFriendDeleteYou, c2sGiveFriendlyValue, s2cGiveFriendlyValue, c2sGetFriendlyValue,
    s2cGetFriendlyValue, s2cRefuseAcceptAcceptFriend, s2cGiveFriendlyValue2You, s2cRespSomeoneAddFriend,
    c2s_create_solo_room, s2c_create_solo_room, c2s_delete_solo_room, s2c_delete_solo_room, c2s_match_solo_room,
    s2cFriendInviteBattle, c2sFriendInviteBattle, c2s_local_league, s2c_local_league, s2cFriendRefuseInvite,
    s2cFriendInviteRevert, c2sSignin, s2cSignin, C2SAddBlackList, S2CAddBlackList, C2SDelBlackList, S2CDelBlackList>;
