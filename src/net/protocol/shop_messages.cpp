/*
 * Hands the shop message types to messageTypes, which makes the one list shopMessages of them. The
 * nested BenchTestGoodData and BenchTestShopData are not named, as they occur only inside their
 * owners.
 */
#include "net/protocol/shop_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList shopMessages = messageTypes<
    C2SSendAllRestructShopData, RestructGoodData, RestructShopData, S2CSendAllRestructShopData,
    C2SQueryRestructShopData, S2CQueryRestructShopData, C2SBuyInRestructShop, S2CBuyInRestructShop,
    C2SManualRefreshShop, S2CManualRefreshShop, C2SRefreshShopQueryCanBuy, S2CRefreshShopQueryCanBuy,
    C2SQueryInstalment, Instalment, S2CQueryInstalment, C2SStartInstalment, S2CStartInstalment, C2SEnterInstalmentStage,
    S2CEnterInstalmentStage, C2SActivateFootballer, S2CActivateFootballer, C2SQueryRechargeLimit,
    S2CUpdateRechargeLimit>;
