#include "net/protocol/item_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList itemMessages = messageTypes<
    common::Int64Pair, C2SAddFootballerExp, C2STransferFootballerExp, OptionalPackageItem, C2SUseOptionalPackage,
    C2SUseItem, S2CAddFootballerExp, S2CTransferFootballerExp, footballerAdvance, S2CUseLuckyBag, S2CUseItem,
    C2SSellItem, S2CSellItem, C2SSellFootballer, S2CSellFootballer, C2SQueryUnrepeatablePack, S2CQueryUnrepeatablePack,
    C2SOpenUnrepeatablePack, S2COpenUnrepeatablePack, Source, S2CUpdateItemNumList, S2CGetResFromFootballer, S2CAddExp,
    footballerExpAndLevel, S2CAddFootballerExpInCurLineup, NumLimitItem, S2CSyncNumLimitItem, S2CSyncItemVariation,
    S2CSyncItemVariation::delta, c2sItemMix, s2cItemMix>;
