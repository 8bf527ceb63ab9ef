#pragma once
// The looks of a club: its name, kits, emblems, ball and pitch; and the pages of badges that make footballers better.
#include "net/protocol/player_records.h"

namespace msg_struct {

struct c2s_set_club_name : Message {
    std::string clubName;
    MESSAGE(c2s_set_club_name, clubName)
};

struct s2c_set_club_name : Message {
    int ret = 0;
    std::string clubName;
    MESSAGE(s2c_set_club_name, ret, clubName)
};

struct c2s_set_team_short_name : Message {
    std::string shortName;
    MESSAGE(c2s_set_team_short_name, shortName)
};

struct s2c_set_team_short_name : Message {
    int ret = 0;
    std::string shortName;
    MESSAGE(s2c_set_team_short_name, ret, shortName)
};

/// One colour each for three parts of the kit.
struct ClothColor : Message {
    int Color_1 = 0, Color_2 = 0, Color_3 = 0;
    MESSAGE_PART(ClothColor, Color_1, Color_2, Color_3)
};

struct c2s_set_cloth_color : Message {
    int clothId = 0;
    std::vector<ClothColor> ClothColorList;
    MESSAGE(c2s_set_cloth_color, clothId, ClothColorList)
};

struct s2c_set_cloth_color : Message {
    int ret = 0, clothId = 0;
    std::vector<ClothColor> ClothColorList;
    MESSAGE(s2c_set_cloth_color, ret, clothId, ClothColorList)
};

struct c2s_set_cloth_template_id : Message {
    int clothId = 0, templateId = 0;
    MESSAGE(c2s_set_cloth_template_id, clothId, templateId)
};

struct s2c_set_cloth_template_id : Message {
    int ret = 0, clothId = 0, templateId = 0;
    MESSAGE(s2c_set_cloth_template_id, ret, clothId, templateId)
};

struct c2s_set_cloth_font_id : Message {
    int clothId = 0, fontId = 0;
    MESSAGE(c2s_set_cloth_font_id, clothId, fontId)
};

struct s2c_set_cloth_font_id : Message {
    int ret = 0, clothId = 0, fontId = 0;
    MESSAGE(s2c_set_cloth_font_id, ret, clothId, fontId)
};

struct c2s_set_cloth_name_font_id : Message {
    int clothId = 0, nameFontId = 0;
    MESSAGE(c2s_set_cloth_name_font_id, clothId, nameFontId)
};

struct s2c_set_cloth_name_font_id : Message {
    int ret = 0, clothId = 0, nameFontId = 0;
    MESSAGE(s2c_set_cloth_name_font_id, ret, clothId, nameFontId)
};

struct C2SQueryClassicClothes : Message { MESSAGE(C2SQueryClassicClothes) };

struct S2CQueryClassicClothes : Message {
    int Ret = 0;
    std::vector<int> UnlockedClothes;
    MESSAGE(S2CQueryClassicClothes, (Ret, .required = true), UnlockedClothes)
};

struct C2SQueryCustomClothes : Message { MESSAGE(C2SQueryCustomClothes) };

struct S2CQueryCustomClothes : Message {
    int Ret = 0;
    std::vector<common::ClothData> Clothes;
    std::vector<int> UnlockedClothStyles, UnlockedCollars, UnlockedNameFonts, UnlockedNumberFonts, UnlockedClothes;
    MESSAGE(S2CQueryCustomClothes,
        (Ret, .required = true), Clothes, UnlockedClothStyles, UnlockedCollars, UnlockedNameFonts, UnlockedNumberFonts,
        UnlockedClothes)
};

struct C2SSaveCustomCloth : Message {
    std::vector<common::ClothData> Clothes;
    MESSAGE(C2SSaveCustomCloth, Clothes)
};

struct S2CSaveCustomCloth : Message {
    int Ret = 0;
    std::vector<common::ClothData> Clothes;
    MESSAGE(S2CSaveCustomCloth, (Ret, .required = true), Clothes)
};

struct DefaultCloth : Message {
    ENUM_INSIDE(SituationOfCloth,
        Unknown = 0, HomeNormal = 1, HomeGK = 2, AwayNormal = 3, AwayGk = 4, ThirdNoraml = 5, ThirdGK = 6)

    SituationOfCloth Type{};
    int ClothID = 0;
    MESSAGE_PART(DefaultCloth, (Type, .required = true), (ClothID, .required = true))
};

/// Which kit is worn when.
struct C2SSetDefaultCloth : Message {
    std::vector<DefaultCloth> Clothes;
    MESSAGE(C2SSetDefaultCloth, Clothes)
};

struct S2CSetDefaultCloth : Message {
    int Ret = 0;
    std::vector<DefaultCloth> Clothes;
    MESSAGE(S2CSetDefaultCloth, (Ret, .required = true), Clothes)
};

struct C2SSetJerseySponsor : Message {
    int ClothID = 0, SponsorID = 0;
    MESSAGE(C2SSetJerseySponsor, (ClothID, .required = true), SponsorID)
};

struct S2CSetJerseySponsor : Message {
    int Ret = 0;
    MESSAGE(S2CSetJerseySponsor, (Ret, .required = true))
};

struct C2SQueryTeamEmblems : Message { MESSAGE(C2SQueryTeamEmblems) };

struct S2CQueryTeamEmblems : Message {
    int Ret = 0;
    std::vector<int> UnlockedTeamEmblems;
    MESSAGE(S2CQueryTeamEmblems, (Ret, .required = true), UnlockedTeamEmblems)
};

struct C2SQueryCustomTeamEmblems : Message { MESSAGE(C2SQueryCustomTeamEmblems) };

struct S2CQueryCustomTeamEmblems : Message {
    int Ret = 0;
    std::vector<common::TeamEmblem> CustomEmblems;
    std::vector<int> UnlockedTeamEmblemPlates, UnlockedTeamEmblemPatterns;
    MESSAGE(S2CQueryCustomTeamEmblems,
        (Ret, .required = true), CustomEmblems, UnlockedTeamEmblemPlates, UnlockedTeamEmblemPatterns)
};

struct C2SSaveCustomTeamEmblem : Message {
    common::TeamEmblem Emblem;
    MESSAGE(C2SSaveCustomTeamEmblem, (Emblem, .required = true))
};

struct S2CSaveCustomTeamEmblem : Message {
    int Ret = 0;
    std::optional<common::TeamEmblem> Emblem;
    MESSAGE(S2CSaveCustomTeamEmblem, (Ret, .required = true), Emblem)
};

struct C2SSetDefaultTeamEmblem : Message {
    int ID = 0;
    MESSAGE(C2SSetDefaultTeamEmblem, (ID, .required = true))
};

struct S2CSetDefaultTeamEmblem : Message {
    int Ret = 0, ID = 0;
    MESSAGE(S2CSetDefaultTeamEmblem, (Ret, .required = true), ID)
};

struct C2SQueryEmoticons : Message { MESSAGE(C2SQueryEmoticons) };

struct S2CQueryEmoticons : Message {
    int Ret = 0;
    std::vector<int> UnlockedEmoticons;
    MESSAGE(S2CQueryEmoticons, (Ret, .required = true), UnlockedEmoticons)
};

struct C2SSaveEmoticons : Message {
    std::vector<int> Emoticons;
    MESSAGE(C2SSaveEmoticons, Emoticons)
};

struct S2CSaveEmoticons : Message {
    int Ret = 0;
    std::vector<int> Emoticons;
    MESSAGE(S2CSaveEmoticons, (Ret, .required = true), Emoticons)
};

struct C2SSetDefaultFootballField : Message {
    int FieldID = 0;
    MESSAGE(C2SSetDefaultFootballField, FieldID)
};

struct S2CSetDefaultFootballField : Message {
    int Ret = 0, FieldID = 0;
    MESSAGE(S2CSetDefaultFootballField, (Ret, .required = true), FieldID)
};

struct C2SSetDefaultBall : Message {
    int BallID = 0;
    MESSAGE(C2SSetDefaultBall, BallID)
};

struct S2CSetDefaultBall : Message {
    int Ret = 0, BallID = 0;
    MESSAGE(S2CSetDefaultBall, (Ret, .required = true), BallID)
};

ENUM(ClubItemType,
    UnKnown = 0, Cloth = 1, ClothStyle = 2, Sponsor = 3, Emblem = 4, EmblemPlate = 5, EmblemPattern = 6, Emoticon = 7,
    Field = 8, Ball = 9, Collar = 10, NameFont = 11, NumberFont = 12, AvatarBox = 13, RoleTitleBox = 14,
    RoleTitlePrefix = 15, roleTitleSuffix = 16, SoccerShoes = 17)

struct UnlockedItem : Message {
    ClubItemType Type{};
    std::vector<ItemData> Items;
    std::vector<int> itemsIDs;
    MESSAGE_PART(UnlockedItem, (Type, .required = true), Items, itemsIDs)
};

struct S2CUpdateUnlockedItem : Message {
    std::vector<UnlockedItem> UnlockedItems;
    MESSAGE(S2CUpdateUnlockedItem, UnlockedItems)
};

struct C2SClubQueryAll : Message { MESSAGE(C2SClubQueryAll) };

/// Everything that the player may choose from. The numbers leave room in each block.
struct S2CClubQueryAll : Message {
    std::vector<int> UnlockedEmoticons;
    std::vector<common::ClothData> Clothes;
    std::vector<int> UnlockedClothStyles, UnlockedCollars, UnlockedNameFonts, UnlockedNumberFonts, UnlockedClothes;
    std::vector<int> UnlockedBalls, UnlockedFields, UnlockedTeamEmblems;
    std::vector<common::TeamEmblem> CustomEmblems;
    std::vector<int> UnlockedTeamEmblemPlates, UnlockedTeamEmblemPatterns, UnlockedSponsor, UnlockedAvatarBoxIDList;
    std::optional<common::UnlockedRoleTitleIDData> UnlockedRoleTitleIDData;
    std::vector<common::RoleTitleData> RoleTitleTimeData;
    std::vector<int> UnlockedSoccerShoesList;
    MESSAGE(S2CClubQueryAll,
        UnlockedEmoticons, (Clothes, .number = 11), UnlockedClothStyles, UnlockedCollars, UnlockedNameFonts,
        UnlockedNumberFonts, UnlockedClothes, (UnlockedBalls, .number = 21), (UnlockedFields, .number = 31),
        (UnlockedTeamEmblems, .number = 41), CustomEmblems, UnlockedTeamEmblemPlates, UnlockedTeamEmblemPatterns,
        (UnlockedSponsor, .number = 51), (UnlockedAvatarBoxIDList, .number = 61),
        (UnlockedRoleTitleIDData, .number = 71), RoleTitleTimeData, (UnlockedSoccerShoesList, .number = 81))
};

struct C2SQuerySponsor : Message { MESSAGE(C2SQuerySponsor) };

struct S2CQuerySponsor : Message {
    int Ret = 0;
    std::vector<int> UnlockedSponsor;
    MESSAGE(S2CQuerySponsor, (Ret, .required = true), UnlockedSponsor)
};

struct C2SQueryFootballField : Message { MESSAGE(C2SQueryFootballField) };

struct S2CQueryFootballField : Message {
    int Ret = 0;
    std::vector<int> UnlockedFields;
    MESSAGE(S2CQueryFootballField, (Ret, .required = true), UnlockedFields)
};

struct C2SQueryBall : Message { MESSAGE(C2SQueryBall) };

struct S2CQueryBall : Message {
    int Ret = 0;
    std::vector<int> UnlockedBalls;
    MESSAGE(S2CQueryBall, (Ret, .required = true), UnlockedBalls)
};

struct c2sBuyEmblemHole : Message {
    int emblemposition = 0;
    MESSAGE_AS(c2s_buy_emblem_hole, c2sBuyEmblemHole, emblemposition)
};

struct s2cBuyEmblemHole : Message {
    int ret = 0, emblemposition = 0, goldcoin = 0;
    MESSAGE_AS(s2c_buy_emblem_hole, s2cBuyEmblemHole, ret, emblemposition, (goldcoin, .number = 5))
};

struct c2sEquipEmblem : Message {
    int emblem_page_id = 0, emblem_hole_pos = 0, emblem_id = 0;
    MESSAGE_AS(c2s_equip_emblem, c2sEquipEmblem, emblem_page_id, emblem_hole_pos, emblem_id)
};

struct s2cEquipEmblem : Message {
    int ret = 0, emblem_page_id = 0, emblem_hole_pos = 0, emblem_id = 0;
    MESSAGE_AS(s2c_equip_emblem, s2cEquipEmblem, ret, (emblem_page_id, .number = 3), emblem_hole_pos, emblem_id)
};

struct c2sSellEmblem : Message {
    int emblem_id = 0;
    MESSAGE_AS(c2s_sell_emblem, c2sSellEmblem, emblem_id)
};

/// A page with holes for badges.
struct EmblemPageData : Message {
    int EmblemCombinationId = 0;
    std::string EmblemCombinationName;
    bool Open = false;
    std::vector<int> EmblemIds;
    MESSAGE_PART(EmblemPageData, EmblemCombinationId, EmblemCombinationName, Open, EmblemIds)
};

struct s2cSellEmblem : Message {
    int ret = 0, emblem_id = 0, emblem_count = 0, emblemDebris_count = 0;
    std::vector<EmblemPageData> EmblemPage;
    MESSAGE_AS(s2c_sell_emblem, s2cSellEmblem,
        ret, (emblem_id, .number = 3), emblem_count, emblemDebris_count, EmblemPage)
};

struct EmblemData : Message {
    int EmblemIds = 0, EmblemCount = 0;
    MESSAGE_PART(EmblemData, EmblemIds, EmblemCount)
};

struct c2sSellMultiEmblem : Message {
    std::vector<EmblemData> emblemDatas;
    MESSAGE_AS(c2s_sell_multi_emblem, c2sSellMultiEmblem, emblemDatas)
};

struct s2cSellMultiEmblem : Message {
    int ret = 0;
    std::vector<EmblemData> emblems;
    int debris = 0;
    MESSAGE_AS(s2c_sell_multi_emblem, s2cSellMultiEmblem, ret, emblems, debris)
};

struct c2sBuyEmblem : Message {
    int emblem_id = 0;
    MESSAGE_AS(c2s_buy_emblem, c2sBuyEmblem, emblem_id)
};

struct s2cBuyEmblem : Message {
    int ret = 0, emblem_id = 0, emblem_count = 0, debris_count = 0;
    MESSAGE_AS(s2c_buy_emblem, s2cBuyEmblem, ret, (emblem_id, .number = 3), emblem_count, debris_count)
};

struct c2sUnEquipEmblem : Message {
    int emblem_page_id = 0, emblem_hole_pos = 0;
    MESSAGE_AS(c2s_unequip_emblem, c2sUnEquipEmblem, emblem_page_id, emblem_hole_pos)
};

struct s2cUnEquipEmblem : Message {
    int ret = 0, emblem_page_id = 0, emblem_hole_pos = 0;
    MESSAGE_AS(s2c_unequip_emblem, s2cUnEquipEmblem, ret, (emblem_page_id, .number = 3), emblem_hole_pos)
};

struct c2s_set_emblempage_name : Message {
    int emblempage_id = 0;
    std::string name;
    MESSAGE(c2s_set_emblempage_name, emblempage_id, name)
};

struct s2c_set_emblempage_name : Message {
    int ret = 0, emblempage_id = 0;
    std::string name;
    MESSAGE(s2c_set_emblempage_name, ret, (emblempage_id, .number = 3), name)
};

struct c2s_set_emblempage_id : Message {
    int emblempage_id = 0;
    MESSAGE(c2s_set_emblempage_id, emblempage_id)
};

struct s2c_set_emblempage_id : Message {
    int ret = 0, emblem_id = 0;
    MESSAGE(s2c_set_emblempage_id, ret, (emblem_id, .number = 3))
};

struct c2s_unequip_all_emblem : Message {
    int emblem_page_id = 0;
    MESSAGE(c2s_unequip_all_emblem, emblem_page_id)
};

struct s2c_unequip_all_emblem : Message {
    int ret = 0, emblem_page_id = 0;
    MESSAGE(s2c_unequip_all_emblem, ret, emblem_page_id)
};

}  // namespace msg_struct
