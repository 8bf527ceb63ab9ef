// The records that scripts can make, and what they can do with them beside reading and writing fields.
#include "football/footballer_card.h"
#include "football/lobby_looks.h"
#include "football/lobby_news.h"
#include "football/lobby_records.h"
#include "football/lobby_teams.h"
#include "football/match_info.h"
#include "scripting/script_class.h"

void offerLobbyRecords() {
    offerRecords<
        DefaultValueData, MatchStageInfo, SimplePlayerData, FormationConfigData, EmblemConfigData,
        EmblemConfigNew, EmblemTeamConfigData, PlayerUIPropertys, SpmoveConfigItem, PlayerUIAnimationConfigData,
        PlayerUIAnimationConfigDataList, AIClothColorConfigData, iphonex_devicesConfigData, StoryGuideConfigData,
        ModelUnitData, MatchChatMsg, LuaValueInfo>();
    offerRecord<PlayerPropertyConfigData>({method<&PlayerPropertyConfigData::scale>("scale")});
    offerRecord<FormationUIConfigData>({method<&FormationUIConfigData::SetVectorValue>("SetVectorValue"),
                                        method<&FormationUIConfigData::SetFormationPosition>("SetFormationPosition")});
    offerRecord<ClothConfigData>({method<&ClothConfigData::GetClothTexture2D>("GetClothTexture2D"),
                                  method<&ClothConfigData::SetVectorValue>("SetVectorValue")});
    offerRecord<RefereeClothColors>({method<&RefereeClothColors::setColor>("setColor")});
    offerRecord<MatchChatData>({method<&MatchChatData::addList>("addList")});
    offerRecord<BattleRewardData4Lua>({method<&BattleRewardData4Lua::HasRewards>("HasRewards"),
                                       method<&BattleRewardData4Lua::InvokeAction>("InvokeAction"),
                                       method<&BattleRewardData4Lua::release>("release"),
                                       method<&BattleRewardData4Lua::addReward>("addReward"),
                                       method<&BattleRewardData4Lua::addRewardFootballerId>("addRewardFootballerId")});
    offerRecord<BattleRewardData4Lua::RewardData>({}, "BattleRewardData4Lua.RewardData");
}
