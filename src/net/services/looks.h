#pragma once
// What sides look like, from the lobby's, the computer teams' and the servers' records into a set-up, and back into messages.
#include "football/lobby_records.h"
#include "football/lobby_teams.h"
#include "football/match_info.h"
#include "net/protocol/lineup_records.h"

namespace looks {

ClothInfo clothInfo(const LuaClothData&);
ClothInfo clothInfo(const common::ClothData&);
ClothInfo clothInfo(const AITeamConfigData&);          ///< of a team that the computer leads: in the field,
ClothInfo clothInfoGK(const AITeamConfigData&);        ///< and in goal
common::ClothData back(const ClothInfo&);              ///< without the parts that the kit replaces

EmblemInfo emblemInfo(const LuaTeamEmblem&);           ///< the default one for an emblem without a number
EmblemInfo emblemInfo(const msg_struct::playerData4Battle&);
EmblemInfo emblemInfo(int emblemId);                   ///< as the lobby knows it
void back(const EmblemInfo&, msg_struct::playerData4Battle&);
void guildBack(const EmblemInfo&, msg_struct::playerData4Battle&);

inline SponsorInfo sponsorInfo(const msg_struct::playerData4Battle& side) { return {side.SponsorsID}; }
inline void back(const SponsorInfo& sponsor, msg_struct::playerData4Battle& side) { side.SponsorsID = sponsor.sponsorId; }

}  // namespace looks
