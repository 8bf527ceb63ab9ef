#include "net/protocol/club_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList clubMessages = messageTypes<
    c2s_set_club_name, s2c_set_club_name, c2s_set_team_short_name, s2c_set_team_short_name, ClothColor,
    c2s_set_cloth_color, s2c_set_cloth_color, c2s_set_cloth_template_id, s2c_set_cloth_template_id,
    c2s_set_cloth_font_id, s2c_set_cloth_font_id, c2s_set_cloth_name_font_id, s2c_set_cloth_name_font_id,
    C2SQueryClassicClothes, S2CQueryClassicClothes, C2SQueryCustomClothes, S2CQueryCustomClothes, C2SSaveCustomCloth,
    S2CSaveCustomCloth, DefaultCloth, C2SSetDefaultCloth, S2CSetDefaultCloth, C2SSetJerseySponsor, S2CSetJerseySponsor,
    C2SQueryTeamEmblems, S2CQueryTeamEmblems, C2SQueryCustomTeamEmblems, S2CQueryCustomTeamEmblems,
    C2SSaveCustomTeamEmblem, S2CSaveCustomTeamEmblem, C2SSetDefaultTeamEmblem, S2CSetDefaultTeamEmblem,
    C2SQueryEmoticons, S2CQueryEmoticons, C2SSaveEmoticons, S2CSaveEmoticons, C2SSetDefaultFootballField,
    S2CSetDefaultFootballField, C2SSetDefaultBall, S2CSetDefaultBall, UnlockedItem, S2CUpdateUnlockedItem,
    C2SClubQueryAll, S2CClubQueryAll, C2SQuerySponsor, S2CQuerySponsor, C2SQueryFootballField, S2CQueryFootballField,
    C2SQueryBall, S2CQueryBall, c2sBuyEmblemHole, s2cBuyEmblemHole, c2sEquipEmblem, s2cEquipEmblem, c2sSellEmblem,
    EmblemPageData, s2cSellEmblem, EmblemData, c2sSellMultiEmblem, s2cSellMultiEmblem, c2sBuyEmblem, s2cBuyEmblem,
    c2sUnEquipEmblem, s2cUnEquipEmblem, c2s_set_emblempage_name, s2c_set_emblempage_name, c2s_set_emblempage_id,
    s2c_set_emblempage_id, c2s_unequip_all_emblem, s2c_unequip_all_emblem>;
