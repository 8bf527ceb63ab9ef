#include "net/protocol/player_records.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList playerRecords = messageTypes<
    common::TeamEmblem, common::RGBColor, common::ClothData, common::Guild, common::UsedRoleTitleIDData,
    common::UnlockedRoleTitleIDData, common::RoleTitleData, common::Version, common::Int32Pair, common::TaskItem,
    common::CommercialContractStor, banInfo, ItemData, CommonReward, rewardRecord, KeyValueUnit, Int32Pair, TimeBox,
    BinBox, CCFootballerLimitComb, CommercialContractConf>;
